import { toCanvas } from 'qrcode'
import { expect, vi } from 'vitest'
import { drawPicture } from '@/device/pictures'
import { button } from './app'
import { until } from './platform'

export async function photo(width = 60, height = 80, draw = (_: CanvasRenderingContext2D) => {}) {
  const path = await drawPicture(width, height, (canvas) => {
    canvas.fillStyle = '#3a7'
    canvas.fillRect(0, 0, width, height)
    draw(canvas)
  })
  return new File([await (await fetch(path)).blob()], 'photo.jpg', { type: 'image/jpeg' })
}

/** Answers the phone's picture chooser with the given files. An iPhone forgets one that is in no page. */
export function choosePictures(...files: File[]) {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    if (!this.isConnected) return
    const list = new DataTransfer()
    files.forEach((file) => list.items.add(file))
    this.files = list.files
    this.onchange!(new Event('change'))
  })
}

/** Takes a photo with one of the pickers of a form; some show it first. */
export async function takePhoto(picker = 0) {
  const taken = () => document.querySelectorAll('[aria-label=删除照片]')
  const before = taken().length
  choosePictures(await photo(600, 800))
  await button('添加照片').nth(picker).click()
  await until(() => {
    ;(button('使用照片').elements()[0] as HTMLElement | undefined)?.click()
    expect(taken()).toHaveLength(before + 1)
  })
}

async function drawCode(text: string) {
  const canvas = document.createElement('canvas')
  await toCanvas(canvas, text, { width: 400, margin: 4 })
  return canvas
}

/** A picture of a code. */
export const codePhoto = async (text: string) =>
  new File([await (await fetch((await drawCode(text)).toDataURL())).blob()], 'code.png', { type: 'image/png' })

/** Holds a code in front of the camera. */
export async function showCode(text: string) {
  const canvas = await drawCode(text)
  const stream = canvas.captureStream()
  // A canvas gives a picture only when something is drawn on it.
  const timer = setInterval(() => {
    canvas.getContext('2d')!.fillRect(0, 0, 1, 1)
    if (!stream.active) clearInterval(timer)
  }, 50)
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(stream)
}
