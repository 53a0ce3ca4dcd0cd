import { computed, reactive, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'
import { showFailure } from '@/common/failure'
import { hasValue } from '@/common/js/util'
import { toast } from '@/runtime'

export interface TreeNode<T> {
  id: string
  data: T
  level: number
  children: TreeNode<T>[]
  /** Brings the children of a large tree when the node is first opened. */
  load?: () => Promise<TreeNode<T>[]>
}

type Id = string | number

/** Builds nodes from records that hold their children. */
export function nestedTree<T extends object>(
  records: readonly T[],
  idOf: (record: T) => Id,
  childrenOf: (record: T) => readonly T[] | undefined,
  level = 0,
): TreeNode<T>[] {
  return records.map((data) => ({
    id: String(idOf(data)),
    data,
    level,
    children: nestedTree(childrenOf(data) ?? [], idOf, childrenOf, level + 1),
  }))
}

/**
 * Builds nodes from a flat list. A record whose parent is missing, or that is its own ancestor, becomes a root, so that
 * none gets lost. Some have no id, and nothing below them.
 */
export function flatTree<T extends { id?: Id; parentId?: Id | null }>(records: readonly T[]): TreeNode<T>[] {
  const nodes = new Map(
    records.map((data, index) => {
      const id = hasValue(data.id) ? String(data.id) : `row ${index}`
      return [id, { id, data, level: 0, children: [] as TreeNode<T>[] }]
    }),
  )
  const parentOf = (node: TreeNode<T>) => nodes.get(String(node.data.parentId ?? ''))
  const isOwnAncestor = (node: TreeNode<T>) => {
    const passed = new Set([node])
    for (let above = parentOf(node); above; above = parentOf(above)) {
      if (above === node) return true
      if (passed.has(above)) return false
      passed.add(above)
    }
    return false
  }

  const roots: TreeNode<T>[] = []
  for (const node of nodes.values()) (isOwnAncestor(node) ? roots : (parentOf(node)?.children ?? roots)).push(node)
  const setLevel = (level: number) => (node: TreeNode<T>) => {
    node.level = level
    node.children.forEach(setLevel(level + 1))
  }
  roots.forEach(setLevel(0))
  return roots
}

/** Which nodes are open, and the rows that can be seen because of it. */
export function useTree<T>(roots: MaybeRefOrGetter<TreeNode<T>[]>) {
  const closed = shallowRef(new Set<string>())

  function* visible(nodes: readonly TreeNode<T>[]): Generator<TreeNode<T>> {
    for (const node of nodes) {
      yield node
      if (!closed.value.has(node.id)) yield* visible(node.children)
    }
  }

  const loading = new Set<TreeNode<T>>()
  async function loadBelow(node: TreeNode<T>) {
    if (loading.has(node)) return
    loading.add(node)
    try {
      node.children = await node.load!().finally(toast.loading())
      node.load = undefined
      closed.value = new Set(closed.value)
    } catch (error) {
      showFailure(error)
    }
    loading.delete(node)
  }

  return reactive({
    rows: computed(() => [...visible(toValue(roots))]),
    isOpen: (node: TreeNode<T>) => !node.load && !closed.value.has(node.id),
    toggle(node: TreeNode<T>) {
      if (node.load) return void loadBelow(node)
      const next = new Set(closed.value)
      if (!next.delete(node.id)) next.add(node.id)
      closed.value = next
    },
    /** Closes every node below the given level. */
    closeBelow(level: number) {
      const next = new Set<string>()
      const walk = (nodes: readonly TreeNode<T>[]) => {
        for (const node of nodes) {
          if (node.level >= level) next.add(node.id)
          walk(node.children)
        }
      }
      walk(toValue(roots))
      closed.value = next
    },
  })
}
