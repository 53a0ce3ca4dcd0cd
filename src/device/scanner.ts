/*
 * Reads codes from still pictures and from the live camera, through one reader that is loaded on
 * first use. `scanCode` lets one scanner run at a time and leaves the work to `scan`, which builds
 * the screen and waits on a single promise. A code from the video, a code from the album, the
 * close button and the back action all settle that promise, and the cleanup after it runs once.
 */
import { bringCode } from '@/runtime/code'
import { onBackOfScreen } from '@/runtime/stack'
import { openCamera, type LiveCamera } from './camera'
import { readFile } from './files'
import { pickPictures } from './pictures'

const loadReader = async () => {
  const [{ prepareZXingModule, readBarcodes }, { default: wasm }] = await Promise.all([
    import('zxing-wasm/reader'),
    import('zxing-wasm/reader/zxing_reader.wasm?url'),
  ])
  // Points the library to the wasm file that the bundler emitted, which must happen before the
  // first reading.
  prepareZXingModule({ overrides: { locateFile: () => wasm } })
  return readBarcodes
}
let reader: ReturnType<typeof loadReader> | undefined

/** The text of the first code in a picture. */
export async function readCode(picture: Blob | ImageData): Promise<string | undefined> {
  reader ??= loadReader()
  // A failed load is forgotten so that the next call tries again; this call still fails at the
  // await below.
  reader.catch(() => (reader = undefined))
  const codes = await (await reader)(picture, { tryHarder: true, maxNumberOfSymbols: 1 })
  return codes[0]?.text || undefined
}

/** Looks for codes in a running video, a few times a second, until the returned function is called. */
export function watchCodes(video: HTMLVideoElement, onCode: (code: string) => void): () => void {
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d', { willReadFrequently: true })!
  let stopped = false

  async function look() {
    if (stopped) return
    // Shrinks the longer side to 800 at most: 1600 by 1200 gives 0.5, so 800 by 600. Small videos
    // keep their size, and the final 1 prevents a division by zero before the video has a size.
    const scale = Math.min(1, 800 / Math.max(video.videoWidth, video.videoHeight, 1))
    canvas.width = video.videoWidth * scale
    canvas.height = video.videoHeight * scale
    if (canvas.width && canvas.height) {
      context.drawImage(video, 0, 0, canvas.width, canvas.height)
      const code = await readCode(context.getImageData(0, 0, canvas.width, canvas.height)).catch(() => undefined)
      // The user may have closed the scanner during the reading, so `stopped` is checked again.
      if (code && !stopped) onCode(code)
    }
    // The pause starts after a reading has ended, so two never overlap.
    setTimeout(look, 150)
  }

  void look()
  return () => (stopped = true)
}

const view = `
  <video></video>
  <div class="scan-screen__frame"></div>
  <p role="status">将二维码放入框内</p>
  <nav><button name="close">关闭</button><button name="album">相册</button><button name="torch">手电筒</button></nav>`

let isScanning = false

/** Scans one code full screen; undefined when the user closed the scanner, and for a second tap while it opens. */
export async function scanCode({ onlyFromCamera = false } = {}): Promise<string | undefined> {
  if (isScanning) return undefined
  isScanning = true
  return scan(onlyFromCamera).finally(() => (isScanning = false))
}

async function scan(onlyFromCamera: boolean): Promise<string | undefined> {
  if (!(await bringCode(() => import('./scanner.css')))) return undefined
  const screen = Object.assign(document.createElement('div'), { className: 'scan-screen', innerHTML: view })
  const video = screen.querySelector('video')!
  const hint = screen.querySelector('p')!
  const button = (name: string) => screen.querySelector<HTMLButtonElement>(`[name=${name}]`)!
  button('album').hidden = onlyFromCamera
  document.body.append(screen)

  let camera: LiveCamera | undefined
  let torch = false
  let stopWatching = () => {}
  let release = () => {}
  const code = await new Promise<string | undefined>((resolve) => {
    release = onBackOfScreen(() => resolve(undefined))
    button('close').onclick = () => resolve(undefined)
    // Without a camera the optional chain skips its argument too, and `torch` keeps its value.
    button('torch').onclick = () => void camera?.setTorch((torch = !torch)).catch(() => {})
    button('album').onclick = async () => {
      const picked = await pickPictures({ sources: ['album'] })
      if (!picked.length) return
      const found = picked[0] && (await readCode(await readFile(picked[0])).catch(() => undefined))
      if (found) resolve(found)
      else hint.textContent = '图片中没有识别到二维码'
    }
    stopWatching = watchCodes(video, resolve)
    openCamera(video).then(
      (opened) => {
        camera = opened
        // The screen was closed before the camera opened; the cleanup below had no camera to stop
        // then.
        if (!screen.isConnected) camera.stop()
      },
      () => (hint.textContent = '无法打开相机'),
    )
  })
  stopWatching()
  release()
  screen.remove()
  camera?.stop()
  return code
}
