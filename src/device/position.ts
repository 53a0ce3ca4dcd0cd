import { Capacitor, registerPlugin } from '@capacitor/core'
import gcoord from 'gcoord'
import { permissions } from './permissions'
import { iPhone } from './phone'
import { system } from './system'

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
function fromSystem({ coords }: Pick<GeolocationPosition, 'coords'>): DevicePosition {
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

/** Why there is no position, in words for people. */
export class PositionError extends Error {
  constructor(
    message: string,
    /** Only the settings can change it. */
    readonly isRefused: boolean,
    /** The app may only know the region. */
    readonly isRough = false,
  ) {
    super(message)
  }
}

const refused = () => new PositionError('没有定位权限', true)
const notFound = (message = '无法获取定位') => new PositionError(message, false)

const reason = (error: GeolocationPositionError) =>
  error.code === error.PERMISSION_DENIED ? refused() : notFound(error.code === error.TIMEOUT ? '定位超时' : undefined)

const precise = { enableHighAccuracy: true, timeout: 20_000 }

/** The iPhone's own service spares the user the web view's second question. It knows no time limit. */
async function askIPhone(): Promise<DevicePosition> {
  const { geolocation, positionAccuracy } = iPhone
  const permission = await geolocation.requestPermissions().catch(() => undefined)
  if (permission?.location !== 'granted') throw refused()
  if (!(await positionAccuracy.get()).isExact) throw new PositionError('没有精确定位权限', true, true)
  let clock: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<never>((_, reject) => {
    clock = setTimeout(() => reject(notFound('定位超时')), precise.timeout)
  })
  try {
    return fromSystem(await Promise.race([geolocation.getCurrentPosition(precise), late]))
  } catch (error) {
    // The plug-in stops listening to the phone after a failure, until a watch has ended.
    void geolocation.clearWatch({ id: '' })
    throw error instanceof PositionError ? error : notFound()
  } finally {
    clearTimeout(clock)
  }
}

/** One position, measured now. Fails with a `PositionError`. */
export async function getPosition(options: PositionOptions = {}): Promise<DevicePosition> {
  if (Capacitor.isPluginAvailable('m-amap-location')) {
    const found = await locationPlugin.getLocation(options).catch(() => undefined)
    if (found?.latitude && found.longitude) return found
    throw (await permissions.isGranted('android.permission.ACCESS_FINE_LOCATION'))
      ? notFound(found?.errMsg || undefined)
      : refused()
  }
  if (system.os === 'ios') return askIPhone()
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
  onFailure: (error: PositionError) => void = () => {},
) {
  const watch = navigator.geolocation.watchPosition(
    (position) => onPosition(fromSystem(position)),
    (error) => onFailure(reason(error)),
    precise,
  )
  return () => navigator.geolocation.clearWatch(watch)
}
