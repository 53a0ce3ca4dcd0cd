import { computed, reactive, shallowRef } from 'vue'

type Key = string | number

export interface Selection<T> {
  readonly items: T[]
  has: (row: T) => boolean
  toggle: (row: T) => void
  clear: () => void
}

/** What ends a choice says how many have been chosen, since some of them can be out of sight. */
export const counted = (text: string, count: number) => (count ? `${text}(${count})` : text)

/**
 * What the user has chosen, kept by id: it survives searching, loading further pages and being handed in by the opener.
 * A record that was handed in comes back as it was, also when it has been left out for a while: the opener may know more
 * about it than the list. A single choice can be changed but not taken back.
 */
export function useSelection<T extends object>(chosen: T[], { multiple = false, key = 'id' as keyof T } = {}) {
  const keyOf = (row: T) => String(row[key] as Key)
  const handedIn = new Map(chosen.map((row) => [keyOf(row), row]))
  const items = shallowRef(handedIn)

  return reactive({
    items: computed(() => [...items.value.values()]),
    has: (row: T) => items.value.has(keyOf(row)),
    toggle(row: T) {
      const next = new Map(multiple ? items.value : [])
      if (!next.delete(keyOf(row))) next.set(keyOf(row), handedIn.get(keyOf(row)) ?? row)
      items.value = next
    },
    clear: () => (items.value = new Map()),
  }) as Selection<T>
}
