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
