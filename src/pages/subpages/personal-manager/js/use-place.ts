import { computed, reactive, ref, shallowRef, type Ref } from 'vue'
import { locationService, placeOf, type LocationFailure } from '@/common/location'
import { useRefresh } from '@/composables/use-refresh'

/** Somebody who has walked on since then, or switched the position off, may be anywhere. */
const validity = 60_000

/** Where the user stands, asked again every ten seconds. A refused position is asked about once. */
export function usePlace(now: Ref<number>) {
  const found = shallowRef<ReturnType<typeof placeOf> & { time: number }>()
  const failure = ref('')
  /** Where the user was when they last wanted to see it: a map that they have moved since then stays. */
  const center = shallowRef<typeof found.value>()
  let isWanted = false
  let isAsking = false

  async function locate(isQuiet = false) {
    isWanted ||= !isQuiet
    if (isAsking) return
    isAsking = true
    const time = Date.now()
    try {
      found.value = { ...placeOf(await locationService.getLocation({ isQuiet })), time }
      failure.value = ''
      if (isWanted) center.value = found.value
      isWanted = false
    } catch (error) {
      failure.value = (error as LocationFailure).errorMessage
    }
    isAsking = false
  }

  void locate()
  useRefresh(() => void locate(true), 10_000)
  return reactive({
    found,
    center,
    failure,
    isValid: computed(() => found.value !== undefined && now.value - found.value.time < validity),
    locate: () => void locate(),
  })
}
