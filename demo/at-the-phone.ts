import { blocksTo, crossing, distance, type Place } from './city.ts'
import { center, isRecord, type Handler, type Row, type Routes } from './world.ts'

/** Moves every position in a record by so many degrees. */
function moved(value: unknown, north: number, east: number): unknown {
  if (Array.isArray(value)) return value.map((entry) => moved(entry, north, east))
  if (!isRecord(value)) return value
  const move = (key: string, held: unknown) => {
    const way = /^lat$|Lat$/.test(key) ? north : /^(lng|lon)$|Lng$/.test(key) ? east : undefined
    return way === undefined || !held ? moved(held, north, east) : Number(held) + way
  }
  return Object.fromEntries(Object.entries(value).map(([key, held]) => [key, move(key, held)]))
}

const placeOf = (user: Row): Place => user.lastPlace ?? center

/** Answers as if the middle of the city lay somewhere else, and understands what is said of it there. */
const elsewhere =
  (middleFor: (user: Row) => Place) =>
  (handler: Handler): Handler =>
  (call) => {
    // Whoever is watched on a live map is where the platform sees them.
    if ((call.params.staffId ?? call.user.id) !== call.user.id) return handler(call)
    const { lat, lng } = middleFor(call.user)
    const [up, right] = [lat - center.lat, lng - center.lng]
    if (!up && !right) return handler(call)
    return moved(handler({ ...call, params: moved(call.params, -up, -right) as Row }), up, right)
  }

/**
 * The demo is used all over the world, and its streets are everywhere: the middle of the round lies at the crossing that is
 * nearest to the phone, and so does the user's own way.
 */
export const atThePhone = elsewhere((user) => {
  const [east, north] = blocksTo(placeOf(user)).map(Math.round) as [number, number]
  return crossing(east, north)
})

/** How far somebody can go before the city comes after them, in metres. */
const reach = 4000

/** Sites stay where they are while somebody walks from one to the other. */
export const aroundThePhone = elsewhere((user) => {
  const here = placeOf(user)
  return (user.cityMiddle = [center, user.cityMiddle, here].find((place) => place && distance(place, here) < reach))
})
export const allAroundThePhone = (routes: Routes): Routes =>
  Object.fromEntries(Object.entries(routes).map(([route, handler]) => [route, aroundThePhone(handler)]))
