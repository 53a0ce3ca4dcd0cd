import { computed, shallowRef } from 'vue'
import { thisMonth, today } from '@/common/period'

/**
 * The day ("YYYY-MM-DD") or month ("YYYY-MM") that a page is about. Today and this month go with the clock: a page that was
 * left open overnight does not show yesterday as today. Another one that was chosen stays. Forms keep the day they show.
 */
export function usePeriod(start: string) {
  const follow = (period: string) => [today, thisMonth].find((current) => current() === period) ?? (() => period)
  const chosen = shallowRef(follow(start))
  return computed({
    get: () => chosen.value(),
    set: (period) => (chosen.value = follow(period)),
  })
}
