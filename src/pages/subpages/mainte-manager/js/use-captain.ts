import { computed, ref, type Ref } from 'vue'
import type { Application } from '@/network/apis/mainte'
import type { Id } from '@/store'

/** The bill that the signed-in person has to decide on. */
export interface Approval {
  id: Id
  processId: Id
}

/** A number that the platform has stored as 0 has never been filled in; a 0 that somebody typed has. */
const isFilled = (value: unknown) => value !== 0 && value !== undefined && value !== null && value !== ''

/** The fleet captain completes an application before deciding on it. */
export function useCaptain<A extends Application>(bill: Ref<A>, method: keyof A) {
  const isCaptain = ref(false)
  return {
    isCaptain,
    isComplete: computed(() => {
      const { repairShop, expectFee, expectTime } = bill.value
      return !isCaptain.value || [bill.value[method], repairShop, expectFee, expectTime].every(isFilled)
    }),
  }
}
