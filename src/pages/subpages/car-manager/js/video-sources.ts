/*
 * Finds out how to stream a vehicle's cameras, recorded or live. videoSource picks a vendor's own
 * source if vendorServer names a server, and the platform's otherwise; the caller then asks that
 * source for a stream by channel. Some sources must send requests before they have an address,
 * while the one for vendors 21 and 40 only composes it. Tokens and the camera played before live
 * in the closure of one source, so a new source starts without them.
 */
import { isFlv, type VideoStream } from '@/components/media/stream'
import { httpRequest, randomId, system } from '@/device'
import { APICar, type CarNode, type VideoEquipment } from '@/network/apis/car'
import { settings } from '@/settings'
import type { Id } from '@/store'
import { accountVendor, hubVendor, socketVendor, standardVendor, type Camera, type TimeSpan } from './vendor-addresses'
import { videoFailure } from './video'

/** A stream that somebody has to be told about when nobody watches it any more. */
export interface CameraStream extends VideoStream {
  end?: () => void
}

/** Where the streams of one vehicle's cameras come from; an answer without a stream means that the camera is offline. */
interface VideoSource {
  recorded: (channelNo: Id, clip: TimeSpan) => Promise<CameraStream | undefined>
  live: (channelNo: Id) => Promise<CameraStream | undefined>
  /** A camera's stream stays open while another one is watched, and is asked for once. */
  isLasting?: boolean
}

type Address = string | undefined

/**
 * Without a url there is no stream, and closeAddress is then not called either.
 */
function platformStream(url: Address, closeAddress: Address, isLive: boolean): CameraStream | undefined {
  // Nobody waits for the answer to a farewell.
  const end = () => void (closeAddress && httpRequest({ url: closeAddress }).catch(() => undefined))
  return url ? { url, isLive, isFlv: isFlv({ url }), end } : undefined
}

const platform = ({ equipmentNo }: VideoEquipment, car?: CarNode): VideoSource => ({
  isLasting: true,
  // Works in two steps: the clips within the span are listed, then the first one's playAddress is
  // exchanged for the address to play and the one that closes it.
  async recorded(channelNo, { startTime, stopTime }) {
    const camera = { deviceSerial: equipmentNo, channelNo }
    const { data: clips } = await APICar.carControlVideoList({ ...camera, startTime, stopTime, quality: '2' })
    if (!clips?.[0]) throw { errMsg: '无回放数据' }
    const { data } = await APICar.getPlayRequest({ ...camera, playAddress: clips[0].playAddress })
    return platformStream(data?.playAddress, data?.closeAddress, false)
  },
  async live(channelNo) {
    // Live pictures are asked for by the car's own device number, the video one first, and not by
    // equipmentNo as recordings are.
    const deviceSerial = car?.deviceNumVideo || car?.deviceNum
    const { data: streams } = await APICar.getLiveVideoUrl({ deviceSerial, channelNo, quality: 2 })
    return platformStream(streams?.[0]?.hlsPlayAddress, streams?.[0]?.closeAddress, true)
  },
})

async function askVendor<T>(url: string, headers?: Record<string, string>): Promise<T> {
  // Parsing stands inside the try, so an answer that is not JSON fails like a request that got
  // none.
  try {
    return JSON.parse((await httpRequest({ url, headers })).text) as T
  } catch {
    throw videoFailure
  }
}

const standard = (cameraOf: (channelNo: Id) => Camera, [server = '']: readonly string[]): VideoSource => {
  const fetchToken = async () => (await APICar.getEquipmentSession({ thirdSys: 20 })).data?.accessToken ?? ''
  let liveToken = ''
  return {
    async recorded(channelNo, clip) {
      const token = await fetchToken()
      const search = standardVendor.search(server, token, cameraOf(channelNo), clip)
      const { files } = await askVendor<{ files?: { PlaybackUrl: string }[] }>(search)
      return files?.[0] && { url: standardVendor.file(files[0].PlaybackUrl, token), isFlv: true }
    },
    async live(channelNo) {
      // Fetched once per source; an empty token is not kept, so the next call asks again.
      liveToken ||= await fetchToken()
      return { url: standardVendor.live(server, liveToken, cameraOf(channelNo)), isLive: true, isFlv: true }
    },
  }
}

/**
 * Addresses are composed without asking anybody, so this source never answers undefined for an
 * offline camera.
 */
const socket = (cameraOf: (channelNo: Id) => Camera, account: readonly string[]): VideoSource => ({
  async recorded(channelNo, clip) {
    const uuid = randomId()
    const farewell = { cmd: 'his_tmn_ctr', uuid, ctr: 2 }
    return { url: socketVendor.recorded(account, uuid, cameraOf(channelNo), clip), farewell }
  },
  live: async (channelNo) => ({ url: socketVendor.live(account, randomId(), cameraOf(channelNo)), isLive: true }),
})

const account = (cameraOf: (channelNo: Id) => Camera, login: readonly string[]): VideoSource => {
  const [origin = ''] = login
  let token = ''
  async function ask(url: string) {
    // Logs in on the first request and keeps the token for later ones, live and recorded alike; a
    // login that gave none is repeated next time.
    token ||= (await askVendor<{ data?: { token?: string } }>(accountVendor.login(login))).data?.token ?? ''
    return askVendor<{ data?: { wsFlv?: string } }>(url, { Authorization: `Bearer ${token}` })
  }
  return {
    async recorded(channelNo, clip) {
      const camera = cameraOf(channelNo)
      const url = (await ask(accountVendor.recorded(origin, camera, clip))).data?.wsFlv
      return url ? { url, end: () => void ask(accountVendor.stop(origin, camera)).catch(() => undefined) } : undefined
    },
    async live(channelNo) {
      const url = (await ask(accountVendor.live(origin, cameraOf(channelNo)))).data?.wsFlv
      return url ? { url, isLive: true } : undefined
    },
  }
}

const hub = (cameraOf: (channelNo: Id) => Camera, [IP = '']: readonly string[]): VideoSource => {
  let before: Partial<Camera> = {}
  return {
    async recorded(channelNo, { startTime, stopTime }) {
      const camera = cameraOf(channelNo)
      // The camera played before is sent along, null for the first. After channel 1, a call for
      // channel 3 sends ProChanelNo 1. It is replaced before the request goes out, so a failed
      // call counts too.
      const { equipmentNo: ProPhoneNum = null, channelNo: ProChanelNo = null } = before
      before = camera
      const { data } = await APICar.yxVideoPlayback({
        PhoneNum: camera.equipmentNo,
        ChanelNo: channelNo,
        ProPhoneNum,
        ProChanelNo,
        MediaType: 0,
        CodeType: 1,
        CmdType: 9,
        StorageType: 1,
        PlayType: 0,
        PlaySpeed: 0,
        TcpPort: 7073,
        IP,
        StartTime: startTime,
        EndTime: stopTime,
      })
      return data ? { url: hubVendor.recorded(IP, camera) } : undefined
    },
    async live(channelNo) {
      const camera = cameraOf(channelNo)
      const { data } = await APICar.yxEntranceMedia({
        PhoneNum: camera.equipmentNo,
        Chanel: channelNo,
        OrderType: 201,
        MediaType: 0,
        CodeType: 1,
        TcpPort: 7071,
        IP,
      })
      return data ? { url: hubVendor.live(IP, camera), isLive: true } : undefined
    },
  }
}

/**
 * Every entry takes the same two arguments, a function from channel to camera and the parts of the
 * setting. A vendor with a server in the settings needs an entry here, since videoSource does not
 * check for one.
 */
const vendors: Record<number, typeof standard> = { 20: standard, 21: socket, 22: account, 40: socket, 60: hub }

/** The vendor's server, which only the Android app reaches by itself. */
export const vendorServer = (thirdSys = 0) => (system.os === 'android' && settings.videoServers[thirdSys]) || ''

export function videoSource(equipment: VideoEquipment, car?: CarNode): VideoSource {
  const { thirdSys = 0, equipmentNo = '' } = equipment
  const server = vendorServer(thirdSys)
  if (!server) return platform(equipment, car)
  // The setting is split at commas: for vendors 21 and 40, 'a,b,c' gives server a, account b and
  // digest c.
  return vendors[thirdSys]!((channelNo) => ({ equipmentNo, channelNo }), server.split(','))
}
