import { pointOf, type Point } from '@/common/places'
import { openMapApp } from '@/device'

/** The action of a card that shows the way to a place in the phone's map app; what has no place has no way. */
export function wayTo(record: object | undefined, word: string, name?: string, address?: string) {
  const place = pointOf(record)
  const open = ({ lat: latitude, lng: longitude }: Point) => openMapApp({ latitude, longitude, name, address })
  return place ? [[word, () => open(place)] as const] : []
}
