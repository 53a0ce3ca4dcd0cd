import { Capacitor, registerPlugin } from '@capacitor/core'
import gcoord from 'gcoord'

/** Where the phone is, in GCJ-02 like every coordinate of the app. */
export interface DevicePosition {
  latitude: number
  longitude: number
  speed?: number | null
  accuracy?: number
  altitude?: number | null
  verticalAccuracy?: number | null
  horizontalAccuracy?: number
  address?: Partial<Record<'province' | 'city' | 'district' | 'street' | 'poiName', string>>
}

export interface PositionOptions {
  geocode?: boolean
  isLocationCacheEnable?: boolean
  isOnceLocationLatest?: boolean
}

interface LocationPlugin {
  getLocation(options: PositionOptions): Promise<DevicePosition & { errMsg?: string }>
}

const locationPlugin = registerPlugin<LocationPlugin>('m-amap-location')

/** The system's positions are WGS-84, some hundred metres off on the maps that the platform uses. */
function fromSystem({ coords }: GeolocationPosition): DevicePosition {
  const [longitude, latitude] = gcoord.transform([coords.longitude, coords.latitude], gcoord.WGS84, gcoord.GCJ02) as [
    number,
    number,
  ]
  const { speed, accuracy, altitude, altitudeAccuracy } = coords
  return {
    latitude,
    longitude,
    speed,
    accuracy,
    altitude,
    verticalAccuracy: altitudeAccuracy,
    horizontalAccuracy: accuracy,
  }
}

const reason = (error: GeolocationPositionError) =>
  new Error(
    error.code === error.PERMISSION_DENIED
      ? '没有定位权限'
      : error.code === error.TIMEOUT
        ? '定位超时'
        : '无法获取定位',
  )

const precise = { enableHighAccuracy: true, timeout: 20_000 }

/** One position, measured now. Fails with a text for people. */
export async function getPosition(options: PositionOptions = {}): Promise<DevicePosition> {
  if (Capacitor.isPluginAvailable('m-amap-location')) {
    const found = await locationPlugin.getLocation(options)
    if (!found.latitude || !found.longitude) throw new Error(found.errMsg || '无法获取定位')
    return found
  }
  return new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      (position) => resolve(fromSystem(position)),
      (error) => reject(reason(error)),
      precise,
    ),
  )
}

/** Reports every change until the returned function is called. */
export function watchPosition(
  onPosition: (position: DevicePosition) => void,
  onFailure: (error: Error) => void = () => {},
) {
  const watch = navigator.geolocation.watchPosition(
    (position) => onPosition(fromSystem(position)),
    (error) => onFailure(reason(error)),
    precise,
  )
  return () => navigator.geolocation.clearWatch(watch)
}
