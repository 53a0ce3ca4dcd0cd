import { useLatest } from '@/composables/use-latest'
import { APICar, type WorkSituation } from '@/network/apis/car'
import type { MonitorTarget } from './vehicle'

/** The vehicle's figures of a span of time; the platform knows them by its terminal, which not every opener names. */
export const useWorkSituation = ({ deviceNum }: MonitorTarget, span: () => readonly [string, string]) =>
  useLatest<WorkSituation>(async () => {
    if (!deviceNum) return {}
    const [beginTime, endTime] = span()
    return (await APICar.carControlWorkStatus({ deviceNum, beginTime, endTime })).data ?? {}
  })
