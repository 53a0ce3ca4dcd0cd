import dayjs from 'dayjs'
import type { Id } from '@/store'

/** One camera of a vehicle, as the vendors know it; their channels count from 1. */
export interface Camera {
  equipmentNo: string
  channelNo: Id
}

export interface TimeSpan {
  startTime: string
  stopTime: string
}

const query = (values: Record<string, unknown>) =>
  Object.entries(values)
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
    .join('&')

/** "YYMMDDHHmmss" */
const digits = (time: string) => dayjs(time).format('YYMMDDHHmmss')

function secondOfDay(time: string) {
  const at = dayjs(time)
  return at.hour() * 3600 + at.minute() * 60 + at.second()
}

/** Vendor 20: a web interface with a token from the platform; its channels count from 0. */
export const standardVendor = {
  search(server: string, token: string, { equipmentNo, channelNo }: Camera, { startTime, stopTime }: TimeSpan) {
    const day = dayjs(startTime)
    const file = {
      DevIDNO: equipmentNo,
      LOC: 1,
      CHN: Number(channelNo) - 1,
      YEAR: day.format('YYYY'),
      MON: day.format('MM'),
      DAY: day.format('DD'),
      RECTYPE: -1,
      FILEATTR: 2,
      BEG: secondOfDay(startTime),
      END: secondOfDay(stopTime),
      ARM1: 0,
      ARM2: 0,
      RES: 0,
      STREAM: 0,
      STORE: 0,
      jsession: token,
    }
    return `http://${server}:8088/StandardApiAction_getVideoFileInfo.action?${query(file)}`
  },
  /** The address of a found file lacks the token. */
  file: (address: string, token: string) => address.replace('jsession=', () => `jsession=${token}`),
  live: (server: string, token: string, { equipmentNo, channelNo }: Camera) =>
    `http://${server}:6604/3/3?${query({ AVType: 1, jsession: token, DevIDNO: equipmentNo, Channel: Number(channelNo) - 1, Stream: 1 })}`,
}

/** Vendors 21 and 40: websockets that are told account and digest in their address. */
const socketAddress = (kind: string, [server, account = '', digest]: readonly string[], uuid: string, camera: Camera) =>
  `ws://${server}:9988/${kind}/${encodeURI(account)}*${digest}/${uuid}/_${camera.equipmentNo}/${camera.channelNo}`
export const socketVendor = {
  recorded: (account: readonly string[], uuid: string, camera: Camera, { startTime, stopTime }: TimeSpan) =>
    `${socketAddress('his_tmn_play', account, uuid, camera)}/2/0/1/0/0/${digits(startTime)}/${digits(stopTime)}`,
  live: (account: readonly string[], uuid: string, camera: Camera) =>
    `${socketAddress('real_play', account, uuid, camera)}/1`,
}

/** Vendor 22: requests with the token of a login, answered with the address of a websocket. */
const media = (origin: string, name: string, { equipmentNo, channelNo }: Camera, more: object = {}) =>
  `${origin}/web_api/v1/media/${name}?${query({ vehicleNo: equipmentNo, channelNo, ...more })}`
export const accountVendor = {
  login: ([origin, userName, password]: readonly string[]) =>
    `${origin}/basic_api/v1/login?${query({ userName, password })}`,
  recorded: (origin: string, camera: Camera, { startTime, stopTime }: TimeSpan) =>
    media(origin, 'history_video', camera, {
      startTime: dayjs(startTime).unix(),
      endTime: dayjs(stopTime).unix(),
      mediaType: 2,
    }),
  live: (origin: string, camera: Camera) => media(origin, 'realtime_video', camera),
  stop: (origin: string, camera: Camera) => media(origin, 'ctrl_history_video', camera, { ctrlType: 2 }),
}

/** Vendor 60: the platform asks the vehicle, which then sends to the hub. */
export const hubVendor = {
  recorded: (hub: string, { equipmentNo, channelNo }: Camera) =>
    `ws://${hub}:7072/websocket/${equipmentNo}_${channelNo}.video`,
  live: (hub: string, { equipmentNo, channelNo }: Camera) =>
    `ws://${hub}:7070/websocket/${equipmentNo}_${channelNo}.video`,
}
