/*
 * Loads the sites of one vehicle and, for work type 4, its collection points within a span, and
 * joins both into one list of markers. Sites come first and are left out while isPlanOnly is set.
 * The vehicle is taken from the target once, so another one needs another call.
 */
import { computed, type Ref, type WatchSource } from 'vue'
import { siteMarkers, type MapMarker } from '@/common/map-layers'
import type { MonitorTarget } from '@/common/vehicle'
import { useLatest } from '@/composables/use-latest'
import { APICar, type CollectPoint } from '@/network/apis/car'

const isDone = ({ planCollectionCount = 0, alreadyCollectionCount = 0 }: CollectPoint) =>
  planCollectionCount === alreadyCollectionCount

interface Options {
  /** What a tap on a collection point does. */
  open: (point: CollectPoint) => void
  isPlanOnly?: Ref<boolean>
  /**
   * Passed on for the points alone, since the request for sites does not depend on the span.
   */
  watched?: WatchSource[]
}

/** The sites that serve a vehicle and, for a collecting one, the points of its plan, as markers. */
export function usePlaces(
  { assetId, lineWorkType }: MonitorTarget,
  span: () => readonly [string, string],
  { open, isPlanOnly, watched }: Options,
) {
  const sites = useLatest(async () => (await APICar.carControlPoint1({ assetId })).data ?? [])
  const points = useLatest(async () => {
    // Other vehicles get an empty list without a request.
    if (lineWorkType !== 4) return []
    const [beginTime, endTime] = span()
    return (await APICar.carControlScheduPoint1({ assetId, beginTime, endTime, queryType: 1 })).data ?? []
  }, watched)

  const markers = computed<MapMarker[]>(() => [
    ...(isPlanOnly?.value ? [] : siteMarkers(sites.data)),
    ...(points.data ?? []).map((point) => ({
      lat: point.lat,
      lng: point.lng,
      id: point.id,
      icon: `/static/images/car/car_point_syd${isDone(point) ? 1 : 2}.png`,
      tap: () => open(point),
    })),
  ])
  return { markers, loads: [sites, points] }
}
