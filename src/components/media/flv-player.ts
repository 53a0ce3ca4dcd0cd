/*
 * Plays FLV through mpegts.js with one of two loaders: a websocket for ws and wss addresses,
 * fetchStream for the rest. The player opens the loader, which passes on each piece with its place
 * in the stream and then reports the end or an error; the player's errors reach the caller through
 * fail. The function that playFlv returns destroys the player.
 */
import mpegts from 'mpegts.js'
import { fetchStream } from '@/device'
import type { VideoStream } from './stream'

mpegts.LoggingControl.enableAll = false

/** Reads a stream from a websocket, on which the server also talks and wants to be told when nobody watches any more. */
const socketLoader = ({ farewell, isLive }: VideoStream) =>
  class extends mpegts.BaseLoader {
    private socket?: WebSocket
    private received = 0

    constructor() {
      super('socket')
    }

    override open({ url = '' }: { url?: string }) {
      this._status = mpegts.LoaderStatus.kConnecting
      const socket = (this.socket = new WebSocket(url))
      socket.binaryType = 'arraybuffer'
      socket.onopen = () => (this._status = mpegts.LoaderStatus.kBuffering)
      socket.onmessage = ({ data }: MessageEvent<unknown>) => {
        // Text messages are the server's talk and not part of the video, so their bytes are not
        // counted.
        if (!(data instanceof ArrayBuffer)) return
        this.received += data.byteLength
        // After pieces of 100 and 50 bytes the second call gets start 100 and total 150.
        this.onDataArrival(data, this.received - data.byteLength, this.received)
      }
      socket.onclose = ({ wasClean }) => {
        // Only a recording that closes cleanly has ended; a live stream that stops is broken off,
        // however politely.
        const isOver = wasClean && !isLive
        this._status = isOver ? mpegts.LoaderStatus.kComplete : mpegts.LoaderStatus.kError
        if (isOver) this.onComplete(0, this.received - 1)
        // The package's own types ask for the table of errors in place of one of them.
        else this.onError(mpegts.LoaderErrors.EARLY_EOF as never, { code: -1, msg: '' })
      }
    }

    override abort() {
      const { socket } = this
      if (!socket) return
      // Taken off first, or the close asked for here would be reported as an error or an end.
      socket.onmessage = socket.onclose = null
      // A socket that is still connecting would throw on send.
      if (farewell && socket.readyState === WebSocket.OPEN) socket.send(JSON.stringify(farewell))
      socket.close()
      this._status = mpegts.LoaderStatus.kComplete
    }
  }

/** Hands a stream on while it still arrives, in the phone shells as well. */
class HttpLoader extends mpegts.BaseLoader {
  private readonly reading = new AbortController()

  constructor() {
    super('http')
  }

  override open({ url = '' }: { url?: string }) {
    this._status = mpegts.LoaderStatus.kConnecting
    void this.read(url).catch((error: Error) => {
      // Aborting makes the pending read fail, which is no error to report.
      if (this.reading.signal.aborted) return
      this._status = mpegts.LoaderStatus.kError
      this.onError(mpegts.LoaderErrors.EXCEPTION as never, { code: -1, msg: error.message })
    })
  }

  private async read(url: string) {
    const { ok, status, body } = await fetchStream(url, { signal: this.reading.signal })
    if (!ok || !body) throw new Error(`${status}`)
    this._status = mpegts.LoaderStatus.kBuffering
    const reader = body.getReader()
    let received = 0
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      const start = received
      received += part.value.byteLength
      this.onDataArrival(part.value.buffer, start, received)
    }
    this._status = mpegts.LoaderStatus.kComplete
    // The range includes its last byte: 150 bytes are 0 to 149.
    this.onComplete(0, received - 1)
  }

  override abort() {
    this.reading.abort()
    this._status = mpegts.LoaderStatus.kComplete
  }
}

/** Plays an FLV stream; answers how to end it. */
export function playFlv(element: HTMLVideoElement, stream: VideoStream, fail: () => void) {
  const { url, isLive } = stream
  // The player is told isLive for recordings too; whether it chases the newest picture depends on
  // the stream itself.
  const player = mpegts.createPlayer(
    { type: 'flv', url, isLive: true, cors: true, hasAudio: false, hasVideo: true },
    {
      enableStashBuffer: false,
      fixAudioTimestampGap: false,
      autoCleanupSourceBuffer: true,
      liveBufferLatencyChasing: isLive,
      customLoader: /^wss?:/.test(url) ? socketLoader(stream) : HttpLoader,
    },
  )
  player.on(mpegts.Events.ERROR, fail)
  player.attachMediaElement(element)
  player.load()
  return () => player.destroy()
}
