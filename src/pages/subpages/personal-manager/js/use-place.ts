import { computed, reactive, ref, shallowRef, type Ref } from 'vue'
import { locationService, placeOf, type LocationFailure } from '@/common/location'
import { useRefresh } from '@/composables/use-refresh'

/** Somebody who has walked on since then, or switched the position off, may be anywhere. */
const validity = 60_000

/** Where the user stands, asked again every ten seconds. A refused position is asked about once. */
export function usePlace(now: Ref<number>) {
  const found = shallowRef<ReturnType<typeof placeOf> & { time: number }>()
  const failure = ref('')
  let isAsking = false

  async function locate(isQuiet = false) {
    if (isAsking) return
    isAsking = true
    const time = Date.now()
    try {
      found.value = { ...placeOf(await locationService.getLocation({ isQuiet })), time }
      failure.value = ''
    } catch (error) {
      failure.value = (error as LocationFailure).errorMessage
    }
    isAsking = false
  }

  void locate()
  useRefresh(() => void locate(true), 10_000)
  return reactive({
    found,
    failure,
    isValid: computed(() => found.value !== undefined && now.value - found.value.time < validity),
    locate: () => void locate(),
  })
}
