import { useLatest } from '@/composables/use-latest'
import { APICar } from '@/network/apis/car'
import type { MonitorTarget } from './vehicle'

/** The vehicle's figures of a span of time. */
export const useWorkSituation = ({ deviceNum }: MonitorTarget, span: () => readonly [string, string]) =>
  useLatest(async () => {
    const [beginTime, endTime] = span()
    return (await APICar.carControlWorkStatus({ deviceNum, beginTime, endTime })).data ?? {}
  })
