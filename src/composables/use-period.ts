import { computed, shallowRef } from 'vue'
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
  const within = (moment: string) => follow(moment.slice(0, start.length))
  const chosen = shallowRef(within(query.text('entered') || start))
  onAppEvent<Entry>('entry', ({ address, moment }) => {
    if (parseAddress(address).path === path) chosen.value = within(moment)
  })
  return computed({
    get: () => chosen.value(),
    set: (period) => (chosen.value = follow(period)),
  })
}
