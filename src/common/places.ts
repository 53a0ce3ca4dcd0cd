import { $util } from './js/util'

export interface Point {
  lat: number
  lng: number
}

/** A record with a place, as the platform sends it: its numbers may be texts, or missing. */
export interface Located {
  lat?: number | string
  lng?: number | string
}

/**
 * Where a record is, whatever its fields are called. Nobody works at the edge of the world: a 0 stands for a place that
 * is not known.
 */
export function pointOf(record?: object): Point | undefined {
  const held = (record ?? {}) as Record<string, unknown>
  const lat = Number(held.lat ?? held.latitude ?? held.assetLat)
  const lng = Number(held.lng ?? held.lon ?? held.longitude ?? held.assetLng)
  return lat > 0 && lat < 90 && lng > 0 && lng <= 180 ? { lat, lng } : undefined
}

/** The places of those records that have one. */
export const pointsOf = (records: readonly object[] = []) => records.flatMap((record) => pointOf(record) ?? [])

/** Whether a place lies within an outline. */
export const isInside = ({ lat, lng }: Point, outline: readonly Located[] = []) =>
  $util.isPointInPolygon(
    lng,
    lat,
    pointsOf(outline).map((corner) => ({ latitude: corner.lat, longitude: corner.lng })),
  )

export type Box = Pick<DOMRect, 'left' | 'top' | 'right' | 'bottom'>

/** The part of a frame that nothing covers, and in which a shape can be drawn largest. */
export function freeSpace(frame: Box, covers: readonly Box[], shape = { width: 1, height: 1 }): Box {
  const inside = covers
    .map(({ left, top, right, bottom }) => ({
      left: Math.max(left, frame.left),
      top: Math.max(top, frame.top),
      right: Math.min(right, frame.right),
      bottom: Math.min(bottom, frame.bottom),
    }))
    .filter(({ left, top, right, bottom }) => left < right && top < bottom)
  const edges = (side: keyof Box, opposite: keyof Box) => [frame[side], ...inside.map((cover) => cover[opposite])]

  let best = frame
  let bestScale = 0
  for (const left of edges('left', 'right'))
    for (const top of edges('top', 'bottom'))
      for (const right of edges('right', 'left'))
        for (const bottom of edges('bottom', 'top')) {
          const scale = Math.min((right - left) / shape.width, (bottom - top) / shape.height)
          const isFree = inside.every(
            (cover) => cover.left >= right || cover.right <= left || cover.top >= bottom || cover.bottom <= top,
          )
          if (scale > bestScale && isFree) [best, bestScale] = [{ left, top, right, bottom }, scale]
        }
  return best
}
