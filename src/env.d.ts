/// <reference types="vite/client" />
/// <reference types="vant" />

declare const __APP_VERSION__: string
/**
 * These constants are only declared here; the build has to put in their values.
 */
declare const __APP_VERSION_CODE__: number
declare const __NUMBER_FIELDS__: string[]

/**
 * Merges with Vite's interface of the same name. Each of these fields is optional, so code that
 * reads one must expect undefined.
 */
interface ImportMetaEnv {
  readonly VITE_SERVER?: string
  readonly VITE_SERVER_KX?: string
  readonly VITE_PICTURE_SERVER?: string
  readonly VITE_MAP_TILES?: string
  readonly VITE_SATELLITE_TILES?: string
  readonly VITE_VIDEO_20?: string
  readonly VITE_VIDEO_21?: string
  readonly VITE_VIDEO_22?: string
  readonly VITE_VIDEO_40?: string
  readonly VITE_VIDEO_60?: string
  readonly VITE_CAMERA_PLAYER?: string
  readonly VITE_USER_AGREEMENT?: string
  readonly VITE_PRIVACY_POLICY?: string
  readonly VITE_DEMO_ACCOUNTS?: object[]
}
