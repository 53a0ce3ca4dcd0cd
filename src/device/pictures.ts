import { bringCode } from '@/runtime/code'
import { say } from '@/runtime/message'
import { onBackOfScreen } from '@/runtime/stack'
import { fromSensor } from './upright'

/** The longest side that a field photo needs; larger ones take minutes to send with bad reception. */
const longestSide = 1600

export type PictureSource = 'album' | 'camera'

export interface PictureChoice {
  count?: number
  sources?: readonly PictureSource[]
}

function chooseFiles({ count = 1, sources = ['album', 'camera'] }: PictureChoice): Promise<File[]> {
  // WebKit clears an input away that is in no page, and the chosen photo with it.
  const input = document.body.appendChild(document.createElement('input'))
  input.hidden = true
  input.type = 'file'
  input.accept = 'image/*'
  input.multiple = count > 1
  if (!sources.includes('album')) input.capture = 'environment'
  return new Promise<File[]>((resolve) => {
    input.onchange = () => {
      const files = [...(input.files ?? [])]
      // No phone knows how many there may be.
      if (files.length > count) say(`最多可选${count}张图片，其余${files.length - count}张未添加`)
      resolve(files.slice(0, count))
    }
    input.oncancel = () => resolve([])
    input.click()
  }).finally(() => input.remove())
}

export async function loadPicture(path: string): Promise<HTMLImageElement> {
  const picture = new Image()
  picture.crossOrigin = 'anonymous'
  picture.src = path
  await picture.decode()
  return picture
}

/** Asking the style sheet takes a while, and a map has thousands of labels. */
const colors = new Map<string, string>()

/** A canvas knows no variables of the style sheet, only the colours that they stand for. */
export function canvasColor(color: string): string {
  const [, variable] = /^var\((.+)\)$/.exec(color) ?? []
  if (!variable) return color
  if (!colors.has(variable)) colors.set(variable, getComputedStyle(document.documentElement).getPropertyValue(variable))
  return colors.get(variable)!
}

/** Draws on a canvas and keeps the result as a JPEG file. */
export async function drawPicture(
  width: number,
  height: number,
  draw: (context: CanvasRenderingContext2D) => void | Promise<void>,
  quality = 0.8,
): Promise<string> {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  await draw(canvas.getContext('2d')!)
  const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
  if (!file) throw new Error('图片处理失败')
  return URL.createObjectURL(file)
}

/** A large photo is decoded beside the page, which would stand still for seconds. iOS 14 does not know how. */
async function decode(photo: Blob): Promise<ImageBitmap | HTMLImageElement> {
  try {
    return await createImageBitmap(photo)
  } catch {
    const path = URL.createObjectURL(photo)
    return loadPicture(path).finally(() => URL.revokeObjectURL(path))
  }
}

async function compress(file: File): Promise<string> {
  const { photo, turns } = await fromSensor(file).catch(() => ({ photo: file, turns: 0 }))
  const picture = await decode(photo)
  const [width, height] = turns % 2 ? [picture.height, picture.width] : [picture.width, picture.height]
  const scale = Math.min(1, longestSide / Math.max(width, height))
  const isReady = scale === 1 && !turns && file.type === 'image/jpeg'
  const small = isReady
    ? URL.createObjectURL(file)
    : await drawPicture(Math.round(width * scale), Math.round(height * scale), (context) => {
        // Digits stay legible, and the file gets smaller.
        context.imageSmoothingQuality = 'high'
        context.scale(scale, scale)
        context.translate(width / 2, height / 2)
        context.rotate((turns * Math.PI) / 2)
        context.drawImage(picture, -picture.width / 2, -picture.height / 2)
      })
  // Two of them are more than a cheap phone can hold.
  if ('close' in picture) picture.close()
  return small
}

/**
 * Lets the user take or choose pictures: where the compressed ones are, undefined in place of an unreadable one. That takes
 * a cheap phone seconds; how many there will be is told at once.
 */
export async function pickPictures(
  choice: PictureChoice = {},
  onChosen?: (count: number) => void,
): Promise<(string | undefined)[]> {
  const files = await chooseFiles(choice)
  if (files.length) onChosen?.(files.length)
  const paths = []
  // One after the other: together they are more than a cheap phone can hold.
  for (const file of files) paths.push(await compress(file).catch(() => undefined))
  return paths
}

export async function pictureSize(path: string) {
  const { naturalWidth: width, naturalHeight: height } = await loadPicture(path)
  return { width, height }
}

/** Shows pictures full screen, to be enlarged and swiped. */
export async function previewPictures(images: string[], startPosition = 0) {
  const code = await bringCode(() => import('./picture-preview'))
  if (!code) return
  const preview = code.showImagePreview({ images, startPosition, closeable: true, onClose: () => release() })
  const release = onBackOfScreen(() => preview.close())
}
