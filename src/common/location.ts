import { getPosition, type DevicePosition, type PositionError, type PositionOptions } from '@/device'
import { APICommon } from '@/network/apis/common'
import { toast } from '@/runtime'
import { store } from '@/store'
import { inTime } from './in-time'
import { offerSettings } from './js/permission-desc'
import { $util } from './js/util'
import type { Point } from './places'

export interface LocationResult extends DevicePosition {
  /** The whole address in one line; empty when nobody knows it. */
  fullAddress: string
}

/** A place as forms send it and photos show it. */
export const placeOf = ({ latitude, longitude, fullAddress }: LocationResult) => ({
  address: fullAddress,
  lat: latitude.toFixed(6),
  lng: longitude.toFixed(6),
})

/** Why there is no position. */
export interface LocationFailure {
  /** To be shown in place of the address. */
  errorMessage: string
  /** The phone's own words, which hosted pages read. */
  errMsg: string
  /** The user has refused it; only the settings can change that. */
  isRefused: boolean
}

/** The parts that weather and forms need, read from an address in one line. Four cities are provinces of their own. */
export function addressParts(text: string): DevicePosition['address'] {
  const [, province, city, district, street] =
    /^([^市区县]{2,7}?(?:省|自治区))?([^区县]{1,10}?(?:市|自治州|盟|地区))?(.{1,9}?(?:区|县|旗|市))?(.*)$/.exec(text)!
  const widest = province ?? city
  return widest ? { province: widest, city: city ?? widest, district, street } : undefined
}

/** Where the address was told last, and by which platform: whoever has hardly moved since is still there. */
let last: (Point & { login: object; address: Promise<string> }) | undefined
const metresAround = 20

function keep(point: Point, address: Promise<string>) {
  const place = (last = { ...point, address, login: store.state.loginModel })
  // What could not be had is asked for again.
  void address.then((text) => !text && last === place && (last = undefined))
  return address
}

/** The platform's address of a place, however late it comes; empty when there is none, or no network. */
export function addressAt(point: Point): Promise<string> {
  const isKnown = last?.login === store.state.loginModel && $util.getDistance(last, point) < metresAround
  if (last && isKnown) return last.address
  const answer = APICommon.locationGeocode({ ...point }).then(({ data }) => data?.formatted_address ?? '')
  return keep(
    point,
    answer.catch(() => ''),
  )
}

/** The phone may know the address; otherwise the platform is asked. */
async function withAddress(position: DevicePosition): Promise<LocationResult> {
  const { address, latitude: lat, longitude: lng } = position
  const point = { lat, lng }
  if (address?.province) {
    const { province, city, district, street, poiName } = address
    const fullAddress = [province, city, district, street, poiName].join('')
    void keep(point, Promise.resolve(fullAddress))
    return { ...position, fullAddress }
  }
  // A position counts without its address.
  const fullAddress = (await inTime(addressAt(point))) ?? ''
  return { ...position, address: addressParts(fullAddress), fullAddress }
}

const settingsFor = {
  position: { title: '定位失败', content: '你没有开启定位权限，是否去开启？' },
  accuracy: { title: '你没有开启精确定位，是否去开启？', content: '点击位置，打开精确位置' },
}

/** Tells the user why there is no position, unless the caller would rather be quiet. */
async function locate(options: PositionOptions, isQuiet = false): Promise<LocationResult> {
  const position = await getPosition(options).catch(({ message, isRefused, isRough }: PositionError) => {
    if (isRefused && !isQuiet) void offerSettings(settingsFor[isRough ? 'accuracy' : 'position'])
    else if (!isQuiet) toast.aside(message)
    const errorMessage = isRefused ? '定位失败，未获取到定位信息' : message
    throw { errorMessage, errMsg: message, isRefused } satisfies LocationFailure
  })
  return withAddress(position)
}

const fresh = { geocode: true, isLocationCacheEnable: false, isOnceLocationLatest: false }

/** One position with its address, measured for each call. Fails with a `LocationFailure`. */
export const locationService = {
  /** Quiet is for pages that ask again and again, or before anybody has asked for it. */
  getLocation: ({ isQuiet = false } = {}) => locate(fresh, isQuiet),
  getNewLocation: (options: PositionOptions = {}) => locate(options),
  /** Undefined where nobody needs to know why, such as for the weather. */
  findLocation: () => locate(fresh, true).catch(() => undefined),
}
