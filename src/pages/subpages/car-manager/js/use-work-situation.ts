import type { WatchSource } from 'vue'
import type { MonitorTarget } from '@/common/vehicle'
import { useLatest } from '@/composables/use-latest'
import { APICar, type WorkSituation } from '@/network/apis/car'

/** The vehicle's figures of a span of time; the platform knows them by its terminal, which not every opener names. */
export const useWorkSituation = (
  { deviceNum }: MonitorTarget,
  span: () => readonly [string, string],
  watched?: WatchSource[],
) =>
  useLatest<WorkSituation | undefined>(async () => {
    if (!deviceNum) return undefined
    const [beginTime, endTime] = span()
    return (await APICar.carControlWorkStatus({ deviceNum, beginTime, endTime })).data ?? {}
  }, watched)
