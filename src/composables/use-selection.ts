import { computed, reactive, shallowRef } from 'vue'

type Key = string | number

/**
 * What the user has chosen, kept by id: it survives searching, loading further pages and being handed in by the opener.
 * A single choice can be changed but not taken back.
 */
export function useSelection<T extends object>(chosen: T[], { multiple = false, key = 'id' as keyof T } = {}) {
  const keyOf = (row: T) => String(row[key] as Key)
  const items = shallowRef(new Map(chosen.map((row) => [keyOf(row), row])))

  return reactive({
    items: computed(() => [...items.value.values()]),
    has: (row: T) => items.value.has(keyOf(row)),
    toggle(row: T) {
      const next = new Map(multiple ? items.value : [])
      if (!next.delete(keyOf(row))) next.set(keyOf(row), row)
      items.value = next
    },
    clear: () => (items.value = new Map()),
  })
}
