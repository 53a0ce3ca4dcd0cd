import { computed, nextTick, onScopeDispose, reactive, ref, shallowRef, watch, type WatchSource } from 'vue'
import { mentionFailure } from '@/common/failure'
import { hasValue } from '@/common/js/util'
import type { Rows } from '@/network/apis/operation'
import type { Envelope } from '@/network/request'
import { usePage } from '@/runtime'
import { onChange } from './changes'
import { onReconnect } from './on-reconnect'
import { useTabInView } from './tab-in-view'
import type { Loadable } from './use-latest'

export type PageRequest = { pageNo: number; pageSize: number }

/** The platform answers a page of rows, or the whole list at once; a page may also hand over bare rows. */
export type ListAnswer<T> = T[] | Envelope<Rows<T> | T[]>

export interface PagedList<T = unknown> {
  readonly rows: T[]
  /** What each row is known by, also when it comes again. */
  readonly keys: (string | number)[]
  /** How many there are on all pages, where the platform says so; unknown until the present question is answered. */
  readonly total?: number
  readonly loading: boolean
  readonly failed: boolean
  /** The rows answer another question than the one that is asked now. */
  readonly outdated: boolean
  /** The user has changed something since the rows came. */
  readonly changed: boolean
  /** Changes with the question that the rows answer. */
  readonly question: number
  /** There is nothing more to load. */
  readonly complete: boolean
  /** Begins anew with the first page, and with what stands above the list. */
  refresh: () => Promise<void>
  more: () => Promise<void>
  /** Asks again for what has failed. */
  retry: () => Promise<void>
}

interface ListOptions<T> {
  pageSize?: number
  /** Totals and the like above the list: they are asked anew with it, and a failure of theirs shows. */
  above?: Loadable | readonly Loadable[]
  /** Failures show in the list alone. */
  silent?: boolean
  /** Tells the rows apart where their ids do not. */
  key?: (row: T) => unknown
}

const idOf = (row: unknown) => (row as { id?: unknown } | null)?.id

/**
 * A list that loads page by page. Changing a watched value starts again at the first page; the old rows stay until the
 * new ones are there, and go when those do not come. When something has been changed on the platform, the pages that were
 * loaded are asked for again, and exchanged when all are there, so that nobody loses their place; a row that is as it was
 * stays the same object. What others have changed can wait until the page is shown. In a tab it loads when the tab is
 * first shown; what could not load catches up when it is shown again, or when the network returns.
 */
export function usePagedList<T>(
  load: (page: PageRequest) => Promise<ListAnswer<T>>,
  watched: WatchSource | WatchSource[] = [],
  { pageSize = 20, above, silent = false, key: nameOf = idOf }: ListOptions<T> = {},
): PagedList<T> {
  const rows = shallowRef(new Map<string | number, T>())
  const total = ref(0)
  const loading = ref(false)
  const failed = ref(false)
  const complete = ref(false)
  const inView = useTabInView()
  const { shown } = usePage()
  const totals = [above ?? []].flat()
  let areTotalsOld = false
  let pageNo = 0
  let failedPage = 1
  let latest = 0

  /** Counts what makes the rows old: another question, and changes on the platform. */
  const version = ref(1)
  /** The versions with which the present question began, that the rows have, and that has been asked for last. */
  const question = ref(1)
  const answered = ref(0)
  let asked = 0
  const outdated = computed(() => answered.value < question.value)

  /** The version that the user has made last. */
  const own = ref(0)
  const isChangeMissing = () => answered.value < own.value

  /** Asks for some pages; they come after those before them, in place of all others. */
  async function loadPages(first: number, last = first, isQuiet = silent): Promise<void> {
    const turn = ++latest
    const asking = version.value
    const next = new Map(first === 1 ? [] : rows.value)
    let reached = first - 1
    let isWhole = false
    let count = 0
    loading.value = true
    if (first === 1) asked = asking
    try {
      while (!isWhole && reached < last) {
        const answer = await load({ pageNo: ++reached, pageSize })
        if (turn !== latest) return
        const data = Array.isArray(answer) ? { list: answer } : answer.data
        const { list: page = [], total: all } = Array.isArray(data) ? { list: data } : (data ?? {})
        count = Number(all) || 0
        // As many rows as have gone meanwhile have moved to the pages before, where nobody would see them.
        if (first > 1 && count < total.value) return await loadPages(1, last, isQuiet)
        // Rows move on to the next page when somebody adds one meanwhile.
        const known = new Set(next.keys())
        for (const row of page) {
          const name = nameOf(row)
          let key = hasValue(name) ? String(name) : next.size
          if (known.has(key)) continue
          while (next.has(key)) key += '+'
          const old = rows.value.get(key)
          next.set(key, old && JSON.stringify(old) === JSON.stringify(row) ? old : row)
        }
        const isKnown = next.size === known.size && reached * pageSize >= count
        isWhole = Array.isArray(data) || page.length < pageSize || isKnown
      }
      rows.value = next
      total.value = count
      complete.value = isWhole
      pageNo = reached
      failed.value = false
      if (first === 1) answered.value = asking
    } catch (error) {
      if (turn !== latest) return
      failed.value = true
      failedPage = first
      if (first === 1) asked = 0
      if (outdated.value) rows.value = new Map()
      if (!isQuiet) mentionFailure(error)
      if (isChangeMissing()) setTimeout(() => turn === latest && shown.value && inView.value && askAgain(), 5000)
    }
    loading.value = false
  }

  /** Rows that answer the question are exchanged behind the user's back, and stay where that fails. */
  const reload = (isQuiet = silent) => loadPages(1, pageNo || 1, isQuiet)
  const retry = async (isQuiet = silent) => {
    if (failed.value) await (failedPage === 1 ? reload(isQuiet) : loadPages(failedPage, failedPage, isQuiet))
  }
  /** Nobody waits for it: who would rather tap for another try can do so meanwhile. */
  function askAgain() {
    for (const { failed, loading, reload } of totals) if (failed && !loading) reload({ isQuiet: true })
    void reload(true)
    loading.value = false
  }
  function catchUp() {
    if (!inView.value || asked === version.value) return
    if (areTotalsOld) for (const { reload } of totals) reload({ isQuiet: true })
    areTotalsOld = false
    void reload(silent || !outdated.value)
  }

  watch(watched, () => {
    question.value = ++version.value
    complete.value = false
    pageNo = 0
    void nextTick(catchUp)
  })
  onChange((isOwn) => {
    version.value++
    areTotalsOld = true
    if (isOwn) own.value = version.value
    // A new day may change the question, too: then both are one.
    if (isOwn || shown.value) void nextTick(catchUp)
  })
  watch([inView, shown], catchUp, { immediate: true })
  onReconnect(() => void retry(true))
  onScopeDispose(() => latest++)

  return reactive({
    rows: computed(() => [...rows.value.values()]),
    keys: computed(() => [...rows.value.keys()]),
    total: computed(() => (outdated.value ? undefined : total.value)),
    loading,
    outdated,
    changed: computed(isChangeMissing),
    question,
    failed: computed(() => failed.value || totals.some(({ failed }) => failed)),
    complete,
    refresh() {
      for (const { reload } of totals) reload()
      return loadPages(1)
    },
    async more() {
      if (!loading.value && !failed.value && !complete.value) await loadPages(pageNo + 1)
    },
    async retry() {
      for (const { failed, reload } of totals) if (failed) reload()
      await retry()
    },
  }) as PagedList<T>
}
