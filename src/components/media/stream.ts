/** What a camera shows, or has recorded. */
export interface VideoStream {
  url: string
  isLive?: boolean
  /** Sent to the server over the stream's own websocket before it is closed. */
  farewell?: object
  /** The address says nothing about it: vendors stream FLV under any name. */
  isFlv?: boolean
}

export const isFlv = ({ url, isFlv }: VideoStream) => isFlv || /^wss?:|\.flv(\?|$)/.test(url)

/** FLV is put together in the page, which iPhones learned with iOS 17.1. */
export const canPlay = (stream: VideoStream) =>
  !isFlv(stream) || Boolean(window.MediaSource ?? (window as { ManagedMediaSource?: unknown }).ManagedMediaSource)

/** A camera at a gate or a site: where its live picture is, and the permission to see it. */
export interface FixedCamera {
  accessToken?: string
  liveAddress?: string
}

/** A picture's address is all that a player can be given, so the permission travels in it. */
export function cameraStream({ accessToken, liveAddress }: FixedCamera = {}): VideoStream | undefined {
  if (!liveAddress) return undefined
  const permission = accessToken ? `accessToken=${encodeURIComponent(accessToken)}` : ''
  const link = permission && (liveAddress.includes('?') ? '&' : '?')
  return { url: liveAddress + link + permission, isLive: true }
}
