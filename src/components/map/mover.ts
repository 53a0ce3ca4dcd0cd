import * as leaflet from 'leaflet'
import type { Point } from '@/common/places'

/** One thing on the map that moves: its picture turns with its way, its label stays level. */
export interface MapMover extends Point {
  icon: string
  label?: string
  /** People do not turn. */
  isUpright?: boolean
}

/** Shows the moving thing of a map, and moves it. */
export class Mover {
  private marker?: leaflet.Marker
  private shown?: MapMover
  private frame = 0

  constructor(private readonly map: leaflet.Map) {}

  stop = () => cancelAnimationFrame(this.frame)

  place = (mover?: MapMover) => {
    this.stop()
    const { marker, shown } = this
    this.shown = mover
    // The same thing elsewhere only moves there, without a flash.
    if (mover && marker && mover.icon === shown?.icon && mover.label === shown.label) {
      marker.setLatLng(mover)
      return
    }
    marker?.remove()
    this.marker = mover && this.draw(mover)
  }

  private draw(mover: MapMover) {
    const element = document.createElement('div')
    const picture = Object.assign(new Image(), { src: mover.icon })
    const label = Object.assign(document.createElement('span'), { textContent: mover.label ?? '' })
    element.append(label, picture)
    const icon = leaflet.divIcon({ html: element, className: 'map-mover', iconSize: [0, 0] })
    return leaflet.marker(mover, { icon, interactive: false, keyboard: false }).addTo(this.map)
  }

  /** Moves it along a straight line. Resolves on arrival, and never when it was moved elsewhere meanwhile. */
  glide(to: Point, duration: number): Promise<void> {
    this.stop()
    const { marker, shown } = this
    if (!marker) return Promise.resolve()
    const from = marker.getLatLng()
    const [north, east] = [to.lat - from.lat, (to.lng - from.lng) * Math.cos((to.lat * Math.PI) / 180)]
    const picture = marker.getElement()?.querySelector('img')
    // The picture looks to the right; to the left it is mirrored, or it would stand on its head.
    if (picture && !shown?.isUpright && (north || east))
      picture.style.transform = `rotate(${Math.atan2(east, north) - Math.PI / 2}rad) scaleY(${east < 0 ? -1 : 1})`
    const begun = performance.now()
    return new Promise((resolve) => {
      const step = (now: number) => {
        const part = duration ? Math.min(1, Math.max(0, (now - begun) / duration)) : 1
        marker.setLatLng([from.lat + (to.lat - from.lat) * part, from.lng + (to.lng - from.lng) * part])
        if (part < 1) this.frame = requestAnimationFrame(step)
        else resolve()
      }
      step(begun)
    })
  }
}
