import { computed, type Ref } from 'vue'
import { useLatest } from '@/composables/use-latest'
import { APICar } from '@/network/apis/car'
import { collectMarkers, siteMarkers } from './layers'
import type { MonitorTarget } from './vehicle'

/** The sites that serve a vehicle and, for a collecting one, the points of its plan, as markers. */
export function usePlaces(
  { assetId, lineWorkType }: MonitorTarget,
  span: () => readonly [string, string],
  isPlanOnly?: Ref<boolean>,
) {
  const sites = useLatest(async () => (await APICar.carControlPoint1({ assetId })).data ?? [])
  const points = useLatest(async () => {
    if (lineWorkType !== 4) return []
    const [beginTime, endTime] = span()
    return (await APICar.carControlScheduPoint1({ assetId, beginTime, endTime, queryType: 1 })).data ?? []
  })
  return {
    markers: computed(() => [
      ...(isPlanOnly?.value ? [] : siteMarkers(sites.data ?? [])),
      ...collectMarkers(points.data ?? []),
    ]),
    pointOf: (id: unknown) => points.data?.find((point) => point.id === id),
    reload() {
      sites.reload()
      points.reload()
    },
  }
}
