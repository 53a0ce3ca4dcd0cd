export interface HttpRequest {
  url: string
  method?: string
  headers?: Record<string, string>
  body?: string
  /** Milliseconds until the request has failed, the whole answer included. */
  timeout?: number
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

interface Transfer<T> {
  url: string
  method: string
  headers?: Record<string, string>
  body?: XMLHttpRequestBodyInit
  timeout: number
  responseType?: XMLHttpRequestResponseType
  onSent?: (progress: Progress) => void
  onReceived?: (progress: Progress) => void
  read: (request: XMLHttpRequest) => T
}

const watcher = (report?: (progress: Progress) => void) =>
  report &&
  ((event: ProgressEvent) =>
    report({
      percent: event.total ? Math.round((event.loaded / event.total) * 100) : 0,
      received: event.loaded,
      total: event.total,
    }))

/** One exchange with a server. It ends exactly once: with an answer of any status, or with an error for people. */
function transfer<T>({
  url,
  method,
  headers = {},
  body,
  timeout,
  responseType = '',
  onSent,
  onReceived,
  read,
}: Transfer<T>) {
  const request = new XMLHttpRequest()
  const answer = new Promise<T>((resolve, reject) => {
    try {
      request.open(method, url)
    } catch {
      reject(new Error('地址无效'))
      return
    }
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.responseType = responseType
    request.timeout = timeout
    request.onload = () => resolve(read(request))
    request.onerror = () => reject(new Error('网络连接失败，请检查网络'))
    request.ontimeout = () => reject(new Error('请求超时，请稍后重试'))
    request.onabort = () => reject(new Error('已取消'))
    request.upload.onprogress = watcher(onSent) ?? null
    request.onprogress = watcher(onReceived) ?? null
    request.send(body)
  })
  return { answer, abort: () => request.abort() }
}

const asText = (request: XMLHttpRequest): HttpAnswer => ({ status: request.status, text: request.responseText })

export async function httpRequest({ method = 'GET', timeout = 60_000, ...request }: HttpRequest): Promise<HttpAnswer> {
  return transfer({ ...request, method, timeout, read: asText }).answer
}

export interface FileUpload {
  url: string
  /** Where the phone has the file. */
  path: string
  /** The form field that carries it. */
  field: string
  fields?: Record<string, string>
  headers?: Record<string, string>
  timeout?: number
  onProgress?: (progress: Progress) => void
}

export function uploadFile({ url, path, field, fields = {}, headers, timeout = 60_000, onProgress }: FileUpload) {
  let stop: () => void = () => {}
  const stopped = new Promise<never>((_, reject) => (stop = () => reject(new Error('已取消'))))
  const send = async () => {
    const file = await (await fetch(path)).blob()
    const form = new FormData()
    for (const [name, value] of Object.entries(fields)) form.append(name, value)
    form.append(field, file, `${Date.now()}.${file.type.split('/')[1] ?? 'jpg'}`)
    const sent = transfer({ url, method: 'POST', headers, body: form, timeout, onSent: onProgress, read: asText })
    stop = sent.abort
    return sent.answer
  }
  return { answer: Promise.race([send(), stopped]), abort: () => stop() }
}

export interface FileDownload {
  url: string
  headers?: Record<string, string>
  timeout?: number
  onProgress?: (progress: Progress) => void
}

/** Fetches a file; its path can be shown, opened, saved or uploaded. */
export function downloadFile({ url, headers, timeout = 60_000, onProgress }: FileDownload) {
  const { answer, abort } = transfer({
    url,
    method: 'GET',
    headers,
    timeout,
    responseType: 'blob',
    onReceived: onProgress,
    read: ({ status, response }) => ({ status, path: URL.createObjectURL(response as Blob) }),
  })
  return { file: answer, abort }
}
