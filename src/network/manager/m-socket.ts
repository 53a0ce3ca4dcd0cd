import { toast } from '@/runtime'
import { networkEnve } from '../config'

interface SocketConfig {
  /** A complete websocket address to use in place of the chosen server's. */
  baseURL?: string
  path: string
}

const heartbeatText = JSON.stringify({ code: 1001 })
const heartbeatTime = 10_000
const reconnectTime = 5_000
const connectTime = 60_000
const maxReconnects = 11

/**
 * A websocket that stays open: it sends a heartbeat, connects again after a drop, and gives up after eleven attempts in a
 * row, until its owner opens it again. Nobody knows what was said while it was not open.
 */
export class SocketManager {
  private socket?: WebSocket
  private heartbeat?: ReturnType<typeof setInterval>
  private timer?: ReturnType<typeof setTimeout>
  private reconnects = 0
  private attempts = 0

  constructor(
    private readonly config: SocketConfig,
    private readonly callback: (text: string) => void,
    /** Called when it is open, unless the very first attempt has succeeded. */
    private readonly onReturn = () => {},
  ) {
    this.connect()
  }

  /** Connects anew at once, whatever has become of the last connection. */
  open() {
    this.close()
    this.reconnects = 0
    this.connect()
  }

  send(text: string) {
    try {
      this.socket?.send(text)
    } catch (error) {
      toast.aside((error as Error).message)
    }
  }

  close() {
    this.stopTimers()
    const { socket } = this
    this.socket = undefined
    // Browsers keep the codes below 3000 for themselves and know none above 4999.
    socket?.close(4999, '自动断开')
  }

  private connect() {
    const base = this.config.baseURL ?? networkEnve.baseURL().basic.replace(/^http/, 'ws')
    const isFirst = this.attempts++ === 0
    let socket: WebSocket
    try {
      socket = new WebSocket(base + this.config.path)
    } catch (error) {
      toast.aside((error as Error).message)
      this.reconnect()
      return
    }
    this.socket = socket
    this.timer = setTimeout(() => socket.close(), connectTime)
    socket.onopen = () => {
      this.stopTimers()
      this.reconnects = 0
      this.heartbeat = setInterval(() => this.send(heartbeatText), heartbeatTime)
      if (!isFirst) this.onReturn()
    }
    socket.onmessage = ({ data }) => this.callback(String(data))
    socket.onclose = () => {
      if (socket !== this.socket) return
      this.stopTimers()
      this.reconnect()
    }
  }

  private reconnect() {
    if (this.reconnects++ < maxReconnects) this.timer = setTimeout(() => this.connect(), reconnectTime)
    else this.close()
  }

  private stopTimers() {
    clearInterval(this.heartbeat)
    clearTimeout(this.timer)
  }
}
