import { getPosition, permissions, type DevicePosition, type PositionOptions } from '@/device'
import { APICommon } from '@/network/apis/common'
import { toast } from '@/runtime'
import { offerSettings } from './permission-desc'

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

/** Why there is no position, to be shown in place of the address. */
export interface LocationFailure {
  errorMessage: string
}

/** The parts that weather and forms need, read from an address in one line. */
function partsOf(text: string): DevicePosition['address'] {
  const [, province, city, district, street] =
    /^(.{2,7}?(?:省|自治区|市))?(.{2,7}?(?:市|州|盟|地区))?(.{1,7}?(?:区|县|旗|市))?(.*)$/.exec(text)!
  return province ? { province, city: city ?? province, district, street } : undefined
}

/** The phone may know the address; otherwise the platform is asked. */
async function withAddress(position: DevicePosition): Promise<LocationResult> {
  const { address, latitude, longitude } = position
  if (address?.province) {
    const { province, city, district, street, poiName } = address
    return { ...position, fullAddress: [province, city, district, street, poiName].join('') }
  }
  const answer = await APICommon.locationGeocode({ lat: latitude, lng: longitude }).catch(() => undefined)
  const fullAddress = answer?.data?.formatted_address ?? ''
  return { ...position, address: partsOf(fullAddress), fullAddress }
}

async function getNewLocation(options: PositionOptions = {}): Promise<LocationResult> {
  try {
    return await withAddress(await getPosition(options))
  } catch (error) {
    if ((await permissions.authorization('location')) === 'denied') {
      void offerSettings({ title: '定位失败', content: '你没有开启定位权限，是否去开启？' })
      throw { errorMessage: '定位失败，未获取到定位信息' } satisfies LocationFailure
    }
    const { message } = error as Error
    toast.info(message)
    throw { errorMessage: message } satisfies LocationFailure
  }
}

/** One position with its address, measured for each call. */
export const locationService = {
  /** A failure has told the user already. */
  getLocation: () => getNewLocation({ geocode: true, isLocationCacheEnable: false, isOnceLocationLatest: false }),
  getNewLocation,
  /** For what nobody has asked for, such as the weather: a failure bothers nobody. */
  findLocation: () => getPosition({ geocode: true }).then(withAddress, () => undefined),
}
