/*
 * Paints lines, circles and markers onto one canvas over a Leaflet map and finds the marker under
 * a tap. Places become fractions of the world's width, then layer points at the current zoom;
 * markers are painted over circles, and circles over lines. Each paint reads the drawing afresh
 * and records the boxes that markerAt searches, so taps are answered from the last picture
 * painted. Paths, icons and label widths are cached for the whole module, shared by its painters.
 */
import type { Map as LeafletMap } from 'leaflet'
import type { MapCircle, MapLine, MapMarker } from '@/common/map-layers'
import { pointOf, pointsOf, type Located, type Point } from '@/common/places'
import { canvasColor } from '@/device'
import type { Id } from '@/store'

export interface Drawing {
  markers: readonly MapMarker[]
  lines: readonly MapLine[]
  circles: readonly MapCircle[]
  selected?: Id
}

/** Where a place lies on the whole world's map, from 0 to 1. */
const project = ({ lat, lng }: Point): [number, number] => {
  // Web Mercator: latitude 0 and longitude 90 give [0.75, 0.5]. Towards a pole the logarithm grows
  // without bound, so latitudes have to stay short of 90.
  const sine = Math.sin((lat * Math.PI) / 180)
  return [lng / 360 + 0.5, 0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)]
}

/** Projecting a long line takes a while, and lines do not change. */
const paths = new WeakMap<readonly Located[], Float64Array>()

/**
 * The path is kept by the identity of the array: points changed within it do not show, a new array
 * does. x and y alternate in it.
 */
function pathOf(points: readonly Located[]) {
  let path = paths.get(points)
  if (!path) {
    path = new Float64Array(pointsOf(points).flatMap(project))
    paths.set(points, path)
  }
  return path
}

const icons = new Map<string, HTMLImageElement>()

function iconOf(src: string, redraw: () => void) {
  let icon = icons.get(src)
  if (!icon) {
    icon = new Image()
    icon.src = src
    icons.set(src, icon)
  }
  // Thousands of markers may wait for one picture; as redraw is the same function each time, a
  // painter is registered only once.
  if (!icon.complete) icon.addEventListener('load', redraw, { once: true })
  return icon.naturalWidth ? icon : undefined
}

/** Measuring texts takes a while, and there are thousands. */
const labels = new Map<string, { lines: string[]; width: number }>()
const lineHeight = 16

/**
 * The key is the text alone, so the widths hold only as long as paint sets one and the same font
 * before any label is measured.
 */
function measure(context: CanvasRenderingContext2D, label: string) {
  let measured = labels.get(label)
  if (!measured) {
    const lines = label.split('\n')
    measured = { lines, width: Math.max(...lines.map((line) => context.measureText(line).width)) }
    labels.set(label, measured)
  }
  return measured
}

/**
 * Draws everything that lies on the map onto one canvas: thousands of markers and tens of thousands of points then cost
 * one picture, which the map moves along while it is dragged.
 */
export class Painter {
  private boxes: { marker: MapMarker; left: number; top: number; right: number; bottom: number }[] = []
  private frame = 0

  constructor(
    private readonly map: LeafletMap,
    private readonly canvas: HTMLCanvasElement,
    private readonly drawing: () => Drawing,
  ) {}

  /** Several changes at once are drawn once. */
  readonly redraw = () => {
    cancelAnimationFrame(this.frame)
    this.frame = requestAnimationFrame(this.paint)
  }

  stop() {
    cancelAnimationFrame(this.frame)
  }

  /** The topmost marker at a point of the map, or else one that was missed by little: people wear gloves. */
  markerAt(x: number, y: number): MapMarker | undefined {
    // Boxes are kept in layer points, which stay true while the map is dragged between two paints.
    const { x: left, y: top } = this.map.containerPointToLayerPoint([x, y])
    const fromTop = [...this.boxes].reverse()
    // A tap 5 points beside a box finds it in the second round only, so a box that really holds
    // the point wins over a higher one nearby.
    const within = (reach: number) =>
      fromTop.find(
        (box) =>
          left >= box.left - reach && left <= box.right + reach && top >= box.top - reach && top <= box.bottom + reach,
      )
    return (within(0) ?? within(8))?.marker
  }

  readonly paint = () => {
    const { map, canvas } = this
    const context = canvas.getContext('2d')!
    context.save()
    // Clearing ignores whatever transform the canvas carries, so all of its pixels go; restore
    // brings the transform back for drawing.
    context.setTransform(1, 0, 0, 1, 0, 0)
    context.clearRect(0, 0, canvas.width, canvas.height)
    context.restore()

    // The world's width in points: 2048 at zoom 3. Longitude 90 on the equator is then at x 1536,
    // before the pixel origin is taken off.
    const scale = 256 * 2 ** map.getZoom()
    const origin = map.getPixelOrigin()
    const toLayer = (x: number, y: number) => [x * scale - origin.x, y * scale - origin.y] as const
    const { min, max } = this.bounds()
    const { lines, circles, markers, selected } = this.drawing()

    context.lineJoin = context.lineCap = 'round'
    for (const line of lines) this.paintLine(context, line, toLayer)
    for (const { radius, color, fill, ...center } of circles) {
      const place = pointOf(center)
      if (!place) continue
      const [x, y] = toLayer(...project(place))
      // The map stretches away from the equator. At latitude 60 the world is half as many metres
      // round, so 100 metres at zoom 16 make about 84 points, not 42.
      const metres = 40_075_016 * Math.cos((place.lat * Math.PI) / 180)
      context.beginPath()
      context.arc(x, y, (radius / metres) * scale, 0, 2 * Math.PI)
      this.finish(context, color, 2, fill)
    }

    this.boxes = []
    context.font = '12px sans-serif'
    context.textAlign = 'center'
    context.textBaseline = 'middle'
    // The selected one lies on top.
    for (const isSelected of [false, true])
      for (const marker of markers) {
        const place = (String(marker.id) === String(selected)) === isSelected && pointOf(marker)
        if (!place) continue
        const [x, y] = toLayer(...project(place))
        if (x > min.x && x < max.x && y > min.y && y < max.y) this.paintMarker(context, marker, x, y, isSelected)
      }
  }

  /** What the canvas covers, in the map's own points. */
  private bounds() {
    const frame = this.map.getContainer().getBoundingClientRect()
    const box = this.canvas.getBoundingClientRect()
    const min = this.map.containerPointToLayerPoint([box.left - frame.left, box.top - frame.top])
    return { min, max: { x: min.x + box.width, y: min.y + box.height } }
  }

  private paintLine(
    context: CanvasRenderingContext2D,
    { points, color, width = 4, dash = [], fill }: MapLine,
    toLayer: (x: number, y: number) => readonly [number, number],
  ) {
    const path = pathOf(points)
    // An infinite distance makes the first point count as visible, so the path starts with moveTo.
    let [lastX, lastY] = [Infinity, Infinity]
    context.beginPath()
    for (let index = 0; index < path.length; index += 2) {
      // Distance runs from the last point drawn, so short steps add up: of points 1 apart, each
      // third one is drawn. The last is kept to end the line in its place.
      const [x, y] = toLayer(path[index]!, path[index + 1]!)
      // Steps that nobody could see are left out.
      const isVisible = Math.abs(x - lastX) + Math.abs(y - lastY) > 2 || index === path.length - 2
      if (!isVisible) continue
      if (index) context.lineTo(x, y)
      else context.moveTo(x, y)
      ;[lastX, lastY] = [x, y]
    }
    if (fill) context.closePath()
    context.setLineDash(dash)
    this.finish(context, color, width, fill)
    // The context is shared, and circles drawn later would otherwise be dashed.
    context.setLineDash([])
  }

  private finish(context: CanvasRenderingContext2D, color: string, width: number, fill?: string) {
    if (fill) {
      context.fillStyle = fill
      context.fill()
    }
    context.strokeStyle = color
    context.lineWidth = width
    context.stroke()
  }

  private paintMarker(context: CanvasRenderingContext2D, marker: MapMarker, x: number, y: number, isSelected: boolean) {
    const { icon, selectedSize, anchor = 1, label, isLabelShown } = marker
    let { width = 36, height = 42 } =
      isSelected && selectedSize ? { width: selectedSize, height: selectedSize } : marker
    const picture = icon && iconOf(icon, this.redraw)
    if (picture) {
      // A picture keeps its shape, whatever room it is given.
      const scale = Math.min(width / picture.naturalWidth, height / picture.naturalHeight)
      ;[width, height] = [picture.naturalWidth * scale, picture.naturalHeight * scale]
    }
    // An anchor of 1 sets the bottom edge on the place, 0.5 the middle.
    const top = y - height * anchor
    if (picture) context.drawImage(picture, x - width / 2, top, width, height)
    // What neither says nor does anything lets taps through.
    if (marker.tap || label)
      this.boxes.push({ marker, left: x - width / 2, right: x + width / 2, top, bottom: top + height })
    if (label && (isLabelShown || isSelected)) this.paintLabel(context, marker, label, x, top - 2)
  }

  private paintLabel(
    context: CanvasRenderingContext2D,
    { labelColor = '#333333', labelBackground = '#ffffff' }: MapMarker,
    label: string,
    x: number,
    bottom: number,
  ) {
    const { lines, width } = measure(context, label)
    // Two lines take 2 × 16 + 4 = 36 points: with the bottom at 56 the box starts at 20, and the
    // first line is centred at 30.
    const top = bottom - lines.length * lineHeight - 4
    context.fillStyle = labelBackground
    context.fillRect(x - width / 2 - 6, top, width + 12, bottom - top)
    context.fillStyle = canvasColor(labelColor)
    lines.forEach((line, index) => context.fillText(line, x, top + 2 + lineHeight * (index + 0.5)))
  }
}
