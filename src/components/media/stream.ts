import { settings } from '@/settings'

/** What a camera shows, or has recorded. */
export interface VideoStream {
  url: string
  isLive?: boolean
  /** Sent to the server over the stream's own websocket before it is closed. */
  farewell?: object
  /** The address says nothing about it: vendors stream FLV under any name. */
  isFlv?: boolean
  /** The permission to see it, where the cloud service's own player shows it. */
  token?: string
}

export const isFlv = ({ url, isFlv }: VideoStream) => isFlv || /^wss?:|\.flv(\?|$)/.test(url)

/** FLV is put together in the page, which iPhones learned with iOS 17.1. */
const canPlayFlv = () => Boolean(window.MediaSource ?? (window as { ManagedMediaSource?: unknown }).ManagedMediaSource)

/** Why a stream cannot be shown here, however often it is tried. */
export function obstacleTo(stream: VideoStream) {
  if (stream.token !== undefined) return undefined
  if (/^(?!https?:|wss?:)[\w+.-]+:\/\//.test(stream.url)) return '该摄像头的视频无法在此播放'
  return isFlv(stream) && !canPlayFlv() ? '播放该视频需要 iOS 17.1 或更高版本' : undefined
}

/** A camera at a gate or a site: where its live picture is, and the permission to see it. */
export interface FixedCamera {
  accessToken?: string
  liveAddress?: string
}

/** The address is all that a browser can be given, so the permission travels in it. */
export function cameraStream({ accessToken, liveAddress }: FixedCamera = {}): VideoStream | undefined {
  if (!liveAddress) return undefined
  if (settings.cameraPlayer) return { url: liveAddress, isLive: true, token: accessToken ?? '' }
  const permission = accessToken ? `accessToken=${encodeURIComponent(accessToken)}` : ''
  const link = permission && (liveAddress.includes('?') ? '&' : '?')
  return { url: liveAddress + link + permission, isLive: true }
}
