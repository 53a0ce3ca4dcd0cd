import { httpRequest } from '@/device'

interface Message {
  /** Calls of ours, by the hub's name, the method's and its arguments. */
  M?: { M: string; A: unknown[] }[]
}

/**
 * A client of a SignalR 2 hub over its websocket: it calls methods of the hub and hears those that the hub calls here.
 * Calls wait for the connection, and fail with it.
 */
export function connectHub(address: string, name: string, methods: Record<string, (...values: never[]) => void>) {
  const data = encodeURIComponent(JSON.stringify([{ name: name.toLowerCase() }]))
  const common = `clientProtocol=1.5&connectionData=${data}`
  let socket: WebSocket | undefined
  let isClosed = false
  let calls = 0

  async function connect() {
    const { text } = await httpRequest({ url: `${address}/negotiate?${common}`, timeout: 15_000 })
    const token = encodeURIComponent((JSON.parse(text) as { ConnectionToken: string }).ConnectionToken)
    const query = `transport=webSockets&connectionToken=${token}&${common}`
    if (isClosed) throw new Error('closed')
    const connection = (socket = new WebSocket(`${address.replace(/^http/, 'ws')}/connect?${query}`))
    connection.onmessage = ({ data: message }) => {
      for (const { M: method, A: values } of (JSON.parse(String(message)) as Message).M ?? [])
        methods[method]?.(...(values as never[]))
    }
    await new Promise((resolve, reject) => {
      connection.onopen = resolve
      connection.onclose = reject
    })
    await httpRequest({ url: `${address}/start?${query}`, timeout: 15_000 })
    return connection
  }

  const connected = connect()
  connected.catch(() => undefined)
  return {
    connected,
    async invoke(method: string, ...values: unknown[]) {
      const connection = await connected
      connection.send(JSON.stringify({ H: name.toLowerCase(), M: method, A: values, I: calls++ }))
    },
    close() {
      isClosed = true
      socket?.close()
    },
  }
}
