import { readFile } from './files'
import { system } from './system'

export interface HttpRequest {
  url: string
  method?: string
  headers?: Record<string, string>
  body?: string
  /** Milliseconds until the request has failed, the whole answer included. */
  timeout?: number
  /** It is sent even when the app closes meanwhile, and once more when it fails at first. */
  keepalive?: boolean
}

export interface HttpAnswer {
  status: number
  text: string
}

export interface Progress {
  percent: number
  received: number
  total: number
}

const unreached = () => new Error('网络连接失败，请检查网络')

/**
 * Runs an exchange with a server until it ends, is aborted or its time is over. The phone's own request layer knows
 * neither a limit nor an end before the answer, so the clock is ours and a late answer reaches nobody. A file that moves
 * has its whole time again with each piece.
 */
function exchange<T>(timeout: number, run: (signal: AbortSignal, extend: (more?: number) => void) => Promise<T>) {
  const controller = new AbortController()
  let end: (reason: string) => void
  const ended = new Promise<never>((_, reject) => {
    end = (reason) => {
      reject(new Error(reason))
      controller.abort()
    }
  })
  let clock: ReturnType<typeof setTimeout>
  const extend = (more = 0) => {
    clearTimeout(clock)
    clock = setTimeout(() => end('请求超时，请稍后重试'), timeout + more)
  }
  extend()
  const answer = Promise.race([run(controller.signal, extend), ended]).finally(() => clearTimeout(clock))
  return { answer, abort: () => end('已取消') }
}

export function httpRequest({ url, timeout = 60_000, keepalive, ...request }: HttpRequest): Promise<HttpAnswer> {
  return exchange(timeout, async (signal) => {
    // What is asked twice is meant twice: one question opens a gate.
    const send = (keepalive = false) => fetch(url, { ...request, keepalive, signal, cache: 'no-store' })
    try {
      // Up to Chrome 80, what is kept alive must not have headers of its own.
      const answer = await (keepalive ? send(true).catch(() => send()) : send())
      const text = await answer.text()
      return { status: answer.status, text }
    } catch {
      throw unreached()
    }
  }).answer
}

interface Transfer {
  url: string
  method: string
  headers?: Record<string, string>
  body?: FormData
  responseType?: XMLHttpRequestResponseType
  onSent?: (progress: Progress) => void
  onReceived?: (progress: Progress) => void
}

const watcher = (report?: (progress: Progress) => void) =>
  report &&
  ((event: ProgressEvent) =>
    report({
      percent: event.total ? Math.round((event.loaded / event.total) * 100) : 0,
      received: event.loaded,
      total: event.total,
    }))

/** Moves a file and tells how far it is. */
const transfer = (
  signal: AbortSignal,
  { url, method, headers = {}, body, responseType = '', onSent, onReceived }: Transfer,
) =>
  new Promise<XMLHttpRequest>((resolve, reject) => {
    if (signal.aborted) return
    const request = new XMLHttpRequest()
    try {
      request.open(method, url)
    } catch {
      return reject(new Error('地址无效'))
    }
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.responseType = responseType
    request.onload = () => resolve(request)
    request.onerror = () => reject(unreached())
    request.upload.onprogress = watcher(onSent) ?? null
    request.onprogress = watcher(onReceived) ?? null
    signal.onabort = () => request.abort()
    request.send(body)
  })

/** Bytes in a millisecond. */
const slowestRate = 10

export interface FileUpload {
  url: string
  /** Where the phone has the file. */
  path: string
  /** The form field that carries it. */
  field: string
  fields?: Record<string, string>
  headers?: Record<string, string>
  timeout?: number
  /** The phone's own request layer never reports any. */
  onProgress?: (progress: Progress) => void
}

export function uploadFile({ url, path, field, fields = {}, headers, timeout = 60_000, onProgress }: FileUpload) {
  return exchange(timeout, async (signal, extend): Promise<HttpAnswer> => {
    const file = await readFile(path)
    // Where no progress is reported, a large file may take longer.
    extend(file.size / slowestRate)
    const onSent = (progress: Progress) => {
      extend()
      onProgress?.(progress)
    }
    const body = new FormData()
    for (const [name, value] of Object.entries(fields)) body.append(name, value)
    body.append(field, file, `${Date.now()}.${file.type.split('/')[1] ?? 'jpg'}`)
    const sent = await transfer(signal, { url, method: 'POST', headers, body, onSent })
    return { status: sent.status, text: sent.responseText }
  })
}

export interface FileDownload {
  url: string
  headers?: Record<string, string>
  timeout?: number
  onProgress?: (progress: Progress) => void
}

/** Fetches a file; its path can be shown, opened, saved or uploaded. */
export function downloadFile({ url, headers, timeout = 60_000, onProgress }: FileDownload) {
  const { answer, abort } = exchange(timeout, async (signal, extend) => {
    const { status, response } = await transfer(signal, {
      url,
      method: 'GET',
      headers,
      responseType: 'blob',
      onReceived(progress) {
        extend()
        onProgress?.(progress)
      },
    })
    return { status, path: URL.createObjectURL(response as Blob) }
  })
  return { file: answer, abort }
}

/**
 * Reads an answer while it still arrives. The iPhone's own request layer hands it over only when it is complete, which a
 * live stream never is; the web view's obeys the other server's rules about origins.
 */
export const fetchStream: typeof fetch = (...request) => {
  const { CapacitorWebFetch } = window as { CapacitorWebFetch?: typeof fetch }
  return system.os === 'ios' && CapacitorWebFetch ? CapacitorWebFetch(...request) : fetch(...request)
}

/** Fails where the server of a web page cannot be reached; what it answers is the page's own matter. */
export function reachPage(url: string): Promise<unknown> {
  const { answer, abort } = exchange(60_000, (signal) => fetchStream(url, { mode: 'no-cors', signal }))
  return answer.finally(abort)
}
