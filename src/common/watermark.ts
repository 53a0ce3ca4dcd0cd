/*
 * Draws a photo anew with the time, date, weekday, address, coordinates, a caption and a badge on
 * it. The photo is loaded first, because its proportions choose the layout; the drawing itself is
 * a callback given to drawPicture, whose result is returned. The steps share the canvas's font and
 * fill colour, and text is measured in the font set last, so their order matters.
 */
import { canvasColor, drawPicture, loadPicture } from '@/device'
import { settings } from '@/settings'
import { clockOf, dayOf, now, weekdayOf } from './period'

export interface Stamp {
  address: string
  lat: string
  lng: string
}

/** Narrow photos of tall screens have room for larger letters. */
const layouts = {
  tall: {
    time: 40,
    timeY: 80,
    barY: 52,
    bar: 31,
    text: 14,
    dateY: 62,
    weekY: 83,
    addressY: 110,
    line: 20,
    logo: [92, 25],
    logoY: 100,
    captionY: 55,
  },
  normal: {
    time: 30,
    timeY: 40,
    barY: 20,
    bar: 20,
    text: 12,
    dateY: 26,
    weekY: 40,
    addressY: 60,
    line: 18,
    logo: [80, 22],
    logoY: 60,
    captionY: 20,
  },
} as const

const font = (size: number, weight = '400') => `normal ${weight} ${size}px sans-serif`

/** Lines no wider than the given width, broken between characters. */
export function breakLines(text: string, width: number, widthOf: (text: string) => number): string[] {
  const lines: string[] = []
  let line = ''
  for (const character of text) {
    // A character wider than the whole width still gets its own line, since an empty line is never
    // pushed. At 10 per character and a width of 30, "abcd" becomes "abc" and "d".
    if (line && widthOf(line + character) > width) {
      lines.push(line)
      line = ''
    }
    line += character
  }
  return line ? [...lines, line] : lines
}

/** Writes time, place and the verification caption on a photo; answers where the new one is. */
export async function drawWatermark(path: string, { address, lat, lng }: Stamp): Promise<string> {
  const photo = await loadPicture(path)
  const { naturalWidth, naturalHeight } = photo
  const ratio = devicePixelRatio
  const [width, height] = [naturalWidth / ratio, naturalHeight / ratio]
  // A photo of 1080 by 2400 has 0.45 and is tall; one of 1080 by 1440 has 0.75 and is normal.
  const layout = layouts[width / height < 0.5 ? 'tall' : 'normal']
  // Read once, so that clock, date and weekday agree even at midnight.
  const time = now()

  return drawPicture(
    naturalWidth,
    naturalHeight,
    (canvas) => {
      // The photo goes on before the scaling, pixel for pixel; everything after it is measured in
      // layout units.
      canvas.drawImage(photo, 0, 0)
      canvas.scale(ratio, ratio)
      Object.assign(canvas, { shadowOffsetY: ratio, shadowColor: '#000000', fillStyle: '#ffffff' })

      canvas.font = font(layout.time, 'bold')
      const clock = clockOf(time)
      // Has to be measured while the bold clock font is set: the bar and the date are placed by
      // it.
      const beside = canvas.measureText(clock).width
      canvas.fillText(clock, 20, layout.timeY)
      canvas.fillStyle = '#2BC36B'
      canvas.fillRect(25 + beside, layout.barY, 4, layout.bar)

      canvas.fillStyle = '#ffffff'
      canvas.font = font(layout.text)
      canvas.fillText(dayOf(time), 35 + beside, layout.dateY)
      canvas.fillText(weekdayOf(time), 35 + beside, layout.weekY)

      const widthOf = (text: string) => canvas.measureText(text).width
      const lines = breakLines(address, width - 40, widthOf)
      lines.forEach((line, index) => canvas.fillText(line, 19.5, layout.addressY + index * layout.line))
      const caption = settings.photoCaption
      canvas.fillText(caption, (width - widthOf(caption)) / 2, height - layout.captionY)

      canvas.font = font(12)
      // The coordinates follow the last address line: three lines in the normal layout give 60 + 2
      // × 18 + 18 = 114. An empty address counts as one line.
      const below = layout.addressY + Math.max(0, lines.length - 1) * layout.line + 18
      canvas.fillText(`${lat}°N, ${lng}°E`, 19.5, below)

      const [badgeWidth, badgeHeight] = layout.logo
      drawBadge(canvas, width / 2 - 46, height - layout.logoY, badgeWidth, badgeHeight)
    },
    0.6,
  )
}

function drawBadge(canvas: CanvasRenderingContext2D, x: number, y: number, width: number, height: number) {
  // Keeps the centred alignment and the badge's font from reaching later drawing.
  canvas.save()
  canvas.fillStyle = canvasColor('var(--theme)')
  canvas.fillRect(x, y, width, height)
  canvas.fillStyle = '#ffffff'
  canvas.font = font(height * 0.55, 'bold')
  Object.assign(canvas, { textAlign: 'center', textBaseline: 'middle' })
  canvas.fillText(settings.appName, x + width / 2, y + height / 2)
  canvas.restore()
}
