import { computed, ref, shallowRef } from 'vue'
import { thisMonth, today } from '@/common/period'
import { emitApp, onAppEvent, parseAddress, usePage } from '@/runtime'

interface Entry {
  /** The page that lists it. */
  address: string
  moment: string
}

/** Shows a list that is open the day or month in which the record stands that somebody has just entered. */
export const showEntry = (entry: Entry) => emitApp('entry', entry)

/**
 * The day ("YYYY-MM-DD") or month ("YYYY-MM") that a page is about. Today and this month go with the clock: a page that was
 * left open overnight does not show yesterday as today. Another one that was chosen stays. Forms keep the day they show.
 */
export function usePeriod(start: string) {
  const { path, query } = usePage()
  const follow = (period: string) => [today, thisMonth].find((current) => current() === period) ?? (() => period)
  const within = (moment: string, { length }: string) => follow(moment.slice(0, length))
  const chosen = shallowRef(within(query.text('entered') || start, start))
  onAppEvent<Entry>('entry', ({ address, moment }) => {
    if (parseAddress(address).path === path) chosen.value = within(moment, chosen.value())
  })
  return computed({
    get: () => chosen.value(),
    set: (period) => (chosen.value = follow(period)),
  })
}

/** The tab that a page opens with, as its address says; later the one in which a record stands that has just been entered. */
export function useTab(first = 0) {
  const { path, query } = usePage()
  const tab = ref(Number(query.text('tab', String(first))))
  onAppEvent<Entry>('entry', ({ address }) => {
    const entry = parseAddress(address)
    if (entry.path === path) tab.value = Number(entry.query.tab ?? 0)
  })
  return tab
}
