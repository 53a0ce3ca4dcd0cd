// Draws the short clip that the demo platform streams: a camera above a road, with a clock. Run it after changing it.
import { mkdir, writeFile } from 'node:fs/promises'
import { chromium } from 'playwright'
import { browserPath } from '../build/browser.mjs'

async function record() {
  const [width, height, rate, seconds] = [320, 180, 10, 6]
  const canvas = Object.assign(document.body.appendChild(document.createElement('canvas')), { width, height })
  const context = canvas.getContext('2d')

  function draw(frame) {
    const fill = (color, ...shape) => {
      context.fillStyle = color
      context.fillRect(...shape)
    }
    fill('#9cc4e4', 0, 0, width, 80)
    fill('#6f7a82', 0, 80, width, 100)
    for (let line = -1; line < 7; line++) fill('#f5f5f0', line * 60 + ((frame * 12) % 60), 126, 34, 6)
    fill('#2f8f5b', ((frame * 5) % (width + 60)) - 60, 92, 56, 26)
    fill('#111', 0, 0, 92, 20)
    context.fillStyle = '#fff'
    context.font = '14px monospace'
    context.fillText(`CAM 00:0${Math.floor(frame / rate)}`, 6, 15)
  }

  // The plain file.
  const recorder = new MediaRecorder(canvas.captureStream(rate), { mimeType: 'video/mp4;codecs=avc1' })
  const parts = []
  recorder.ondataavailable = ({ data }) => parts.push(data)
  recorder.start()
  for (let frame = 0; frame < rate * seconds; frame++) {
    draw(frame)
    await new Promise((resolve) => setTimeout(resolve, 1000 / rate))
  }
  await new Promise((resolve) => {
    recorder.onstop = resolve
    recorder.stop()
  })
  const mp4 = [...new Uint8Array(await new Blob(parts).arrayBuffer())]

  // The same pictures as FLV.
  const flv = [0x46, 0x4c, 0x56, 1, 1, 0, 0, 0, 9, 0, 0, 0, 0]
  const bytes = (number, count) => Array.from({ length: count }, (_, at) => (number >>> (8 * (count - 1 - at))) & 255)
  const tag = (time, isKey, packet, data) => {
    const body = [isKey ? 0x17 : 0x27, packet, 0, 0, 0, ...data]
    flv.push(9, ...bytes(body.length, 3), ...bytes(time, 3), 0, 0, 0, 0, ...body, ...bytes(body.length + 11, 4))
  }
  const encoder = new VideoEncoder({
    error: (error) => console.error(error),
    output(chunk, metadata) {
      const data = new Uint8Array(chunk.byteLength)
      chunk.copyTo(data)
      if (metadata.decoderConfig) tag(0, true, 0, new Uint8Array(metadata.decoderConfig.description))
      tag(chunk.timestamp / 1000, chunk.type === 'key', 1, data)
    },
  })
  encoder.configure({
    codec: 'avc1.42E01E',
    width,
    height,
    bitrate: 150_000,
    framerate: rate,
    latencyMode: 'realtime',
    avc: { format: 'avc' },
  })
  for (let frame = 0; frame < rate * seconds; frame++) {
    draw(frame)
    const picture = new VideoFrame(canvas, { timestamp: (frame * 1_000_000) / rate })
    encoder.encode(picture, { keyFrame: frame % rate === 0 })
    picture.close()
  }
  await encoder.flush()
  return { mp4, flv }
}

const browser = await chromium.launch({ executablePath: browserPath() })
const page = await browser.newPage()
page.on('console', (message) => console.log(message.text()))
// Encoding is only open to pages of this machine.
await page.route('**/*', (route) => route.fulfill({ contentType: 'text/html', body: '' }))
await page.goto('http://localhost/')
const files = await page.evaluate(record)
const directory = new URL('../demo/media/', import.meta.url)
await mkdir(directory, { recursive: true })
for (const [type, content] of Object.entries(files))
  await writeFile(new URL(`clip.${type}`, directory), Uint8Array.from(content))
await browser.close()
