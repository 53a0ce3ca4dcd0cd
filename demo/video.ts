import { readFileSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import type { WebSocket } from 'ws'
import { date, time } from './times.ts'
import type { Routes, World } from './world.ts'

export const readMedia = (name: string) => readFileSync(new URL(`media/${name}`, import.meta.url))

/** The pictures of the clip, each with its time in milliseconds. */
function readTags(clip: Buffer) {
  const tags: { time: number; bytes: Buffer }[] = []
  for (let at = 13; at < clip.length;) {
    const end = at + 15 + clip.readUIntBE(at + 1, 3)
    tags.push({ time: clip.readUIntBE(at + 4, 3), bytes: clip.subarray(at, end) })
    at = end
  }
  return tags
}

/** Sends the clip again and again at the pace at which it was taken. */
function stream(send: (bytes: Buffer) => void): () => void {
  const clip = readMedia('clip.flv')
  const [configuration, ...pictures] = readTags(clip)
  const length = pictures[pictures.length - 1]!.time + 100
  send(clip.subarray(0, 13))
  send(configuration!.bytes)
  const begun = Date.now()
  let sent = 0
  const timer = setInterval(() => {
    for (;;) {
      const { time, bytes } = pictures[sent % pictures.length]!
      const due = time + Math.floor(sent / pictures.length) * length
      // The first second comes at once, so that the picture appears at once.
      if (due > Date.now() - begun + 1000) return
      const picture = Buffer.from(bytes)
      picture.writeUIntBE(due & 0xffffff, 4, 3)
      picture[7] = due >>> 24
      send(picture)
      sent++
    }
  }, 50)
  return () => clearInterval(timer)
}

/** The same as a file without an end: the clip's one fragment comes again and again, each time a little later. */
function streamFile(send: (bytes: Buffer) => void): () => void {
  const clip = readMedia('clip.mp4')
  const [begin, end] = ['moof', 'mfra'].map((box) => clip.indexOf(box) - 4) as [number, number]
  const [length, unitsPerMillisecond] = [6100, 30]
  let sent = 0
  const sendNext = () => {
    const fragment = Buffer.from(clip.subarray(begin, end))
    fragment.writeBigUInt64BE(BigInt(sent++ * length * unitsPerMillisecond), fragment.indexOf('tfdt') + 8)
    send(fragment)
  }
  send(clip.subarray(0, begin))
  // Browsers begin to play after some dozen kilobytes.
  for (let count = 0; count < 10; count++) sendNext()
  const timer = setInterval(sendNext, length)
  return () => clearInterval(timer)
}

const streams: Record<string, [type: string, begin: typeof stream]> = {
  'live.flv': ['video/x-flv', stream],
  'live/clip.mp4': ['video/mp4', streamFile],
}

/** Browsers can only jump in a file of which they get the part that they ask for. */
function sendFile(file: Buffer, request: IncomingMessage, response: ServerResponse) {
  const { range } = request.headers
  const [, from, to] = /^bytes=(\d+)-(\d*)/.exec(range ?? '') ?? []
  const [begin, end] = [Number(from ?? 0), Number(to || file.length - 1)]
  const part = { 'content-range': `bytes ${begin}-${end}/${file.length}` }
  response.writeHead(range ? 206 : 200, { 'content-type': 'video/mp4', ...(range && part) })
  response.end(file.subarray(begin, end + 1))
}

/** The cameras' streams: a plain file, or one that goes on until nobody listens. */
export function answerVideo(path: string, request: IncomingMessage, response: ServerResponse) {
  if (path === 'clip.mp4') return sendFile(readMedia(path), request, response)
  if (path === 'player.js') return response.setHeader('content-type', 'text/javascript').end(readMedia(path))
  const live = streams[path]
  if (!live) return response.end('closed')
  response.writeHead(200, { 'content-type': live[0] })
  request.on(
    'close',
    live[1]((bytes) => response.write(bytes)),
  )
}

/** The same over a websocket, on which the viewer can also say something. */
export function streamTo(world: World, socket: WebSocket) {
  socket.on(
    'close',
    stream((bytes) => socket.send(bytes)),
  )
  socket.on('message', (message) =>
    world.requests.push({
      method: 'SOCKET',
      path: '/server-video/live',
      params: JSON.parse(String(message)),
      headers: {},
    }),
  )
}

/** A hub through which vehicles send what their cameras have recorded. */
export function answerHub(path: string, response: ServerResponse) {
  response.end(JSON.stringify(path === 'negotiate' ? { ConnectionToken: 'a+b/c=' } : { Response: 'started' }))
}

export function joinHub(socket: WebSocket) {
  const send = (message: object) => socket.send(JSON.stringify(message))
  send({ C: '1', S: 1, M: [] })
  socket.on('message', (message) => {
    const { A: values, I: call } = JSON.parse(String(message))
    const items = [{ StartTime: `${date()} 08:00:00`, EndTime: `${date()} 08:30:00` }]
    send({ I: String(call) })
    if (values[0]) send({ C: '2', M: [{ H: 'GpsHub', M: 'HandlerVehiclePlayList', A: [[{ MediaListItems: items }]] }] })
  })
}

/** Cameras 1 to 3 come in the three forms. */
const forms = ['live/clip.mp4', 'live.flv', 'live']

function addressOf(address: string, channel: unknown, isRecorded = false) {
  const form = isRecorded && channel === 1 ? 'clip.mp4' : forms[(Number(channel) - 1) % 3]!
  return `${form === 'live' ? address.replace('http', 'ws') : address}/server-video/${form}`
}

const closing = (address: string, channel: unknown) => `${address}/server-video/close?channel=${String(channel)}`

export const videoRoutes: Routes = {
  'GET /app-api/app-master/equipment-monitor-car/getEquipmentCar'({ world, params }) {
    const car = world.get('cars', params.assetId)
    const hasCamera = car.carStatus === 1
    return {
      equipmentNo: `VIDEO${car.id}`,
      equipmentName: `${car.carNo}车载监控`,
      thirdSys: 21,
      accStatus: hasCamera ? 1 : 0,
      ...(hasCamera && { point1Channel: 1, point2Channel: 2, point4Channel: 3 }),
    }
  },
  'POST /admin-api/master/equipment-monitor-car/getPlayUrl'({ world, params }) {
    const car = world.get('cars', String(params.deviceSerial).replace('VIDEO', ''))
    if (!params.channelNo) return []
    const day = String(params.startTime).slice(0, 10)
    const hours = Array.from({ length: 24 }, (_, hour) => `${day} ${String(hour).padStart(2, '0')}`)
    return hours
      .map((hour) => ({
        deviceName: car.carNo,
        startTime: `${hour}:00:00`,
        stopTime: `${hour}:59:59`,
        playAddress: `${car.id}/${hour}`,
      }))
      .filter(({ startTime }) => startTime < time())
      .filter(({ startTime, stopTime }) => stopTime >= params.startTime && startTime <= params.stopTime)
  },
  'POST /admin-api/master/equipment-monitor-car/getPlayRequest': ({ address, params }) => ({
    playAddress: addressOf(address, params.channelNo, true),
    closeAddress: closing(address, params.channelNo),
  }),
  'POST /app-api/app-master/equipment-monitor-car/getLiveUrl': ({ address, params }) => [
    { hlsPlayAddress: addressOf(address, params.channelNo), closeAddress: closing(address, params.channelNo) },
  ],
}
