import { pointOf } from '@/common/places'
import { openMapApp } from '@/device'

/** Shows a record's place in the phone's map app; undefined where there is no place to show. */
export function mapOf(record: object | undefined, name?: string, address?: string) {
  const place = pointOf(record)
  return place && (() => openMapApp({ latitude: place.lat, longitude: place.lng, name, address }))
}

/** The action of a card that shows the way to a place; what has no place has no way. */
export function wayTo(record: object | undefined, word: string, name?: string, address?: string) {
  const open = mapOf(record, name, address)
  return open ? [[word, open] as const] : []
}
