/*
 * Asks three questions about one station, each in its own polling loop, so a slow answer to one
 * does not hold up the others. Without an equipment number nothing is asked and the refs keep
 * their first values.
 */
import { reactive, ref, shallowRef } from 'vue'
import { APIMobileStation, type StationFault, type StationRun } from '@/network/apis/mobile-station'
import { usePolling } from './use-polling'

/** What a station reports from second to second, and each new fault of it. */
export function useLiveStation(mqttEquipmentNo?: string) {
  const run = shallowRef<StationRun>()
  const faultCount = ref(0)
  const fault = shallowRef<StationFault>()
  const isFaultShown = ref(false)

  if (mqttEquipmentNo) {
    const station = { mqttEquipmentNo }
    usePolling(async () => (run.value = (await APIMobileStation.runningScreen(station)).data))
    usePolling(async () => (faultCount.value = Number((await APIMobileStation.falutCount(station)).data ?? 0)))
    usePolling(async () => {
      const { data } = await APIMobileStation.newFalut(station)
      // No new fault keeps the last one; isFaultShown is only ever set to true here, so hiding it
      // is up to the caller.
      if (!data) return
      fault.value = data
      isFaultShown.value = true
    })
  }
  return reactive({ run, faultCount, fault, isFaultShown })
}
