import { computed } from 'vue'
import { pointOf, type Point } from '@/common/places'

/**
 * Where the record of a page lies, for the middle of a map. It stays the same when the record is asked for anew, so that
 * the map stays where the user has moved it.
 */
export const steadyPoint = (place: () => object | undefined) =>
  computed<Point | undefined>((before) => {
    const point = pointOf(place())
    return point?.lat === before?.lat && point?.lng === before?.lng ? before : point
  })
