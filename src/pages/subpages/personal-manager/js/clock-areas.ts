/*
 * Turns attendance areas into shapes for a map and tells from the same shapes whether a place lies
 * in one of them. Type 1 is read as a circle around the area's point, another type as the outline
 * in gpsFence.
 */
import { $util } from '@/common/js/util'
import { areaLooks, type MapCircle, type MapLine } from '@/common/map-layers'
import { isInside, pointOf, pointsOf, type Point } from '@/common/places'
import type { AttendanceArea } from '@/network/apis/person-manager'

/** Where somebody may clock in, as a map draws it. */
interface ClockAreas {
  circles: (MapCircle & Point)[]
  lines: MapLine[]
}

function cornersOf(outline = ''): Point[] {
  try {
    const corners: unknown = JSON.parse(outline)
    return Array.isArray(corners) ? pointsOf(corners as object[]) : []
  } catch {
    return []
  }
}

/** An area whose outline is damaged is left out; the others still count. */
export function readAreas(areas: readonly AttendanceArea[]): ClockAreas {
  const read: ClockAreas = { circles: [], lines: [] }
  for (const area of areas) {
    const center = pointOf(area)
    const points = cornersOf(area.gpsFence)
    if (area.type !== 1 && points.length) read.lines.push({ points, width: 2, ...areaLooks.blue })
    // A radius that is missing or no number becomes 0: the circle stays in the list, but isWithin
    // passes over it.
    if (area.type === 1 && center)
      read.circles.push({ ...center, radius: Number(area.rangeRice) || 0, ...areaLooks.blue })
  }
  return read
}

/**
 * One shape is enough, and the edge of a circle still counts as inside.
 */
export const isWithin = ({ circles, lines }: ClockAreas, place: Point) =>
  circles.some((circle) => circle.radius > 0 && $util.getDistance(circle, place) <= circle.radius) ||
  lines.some(({ points }) => isInside(place, points))
