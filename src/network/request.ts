import { httpRequest, isOnline, system, uploadFile, type HttpAnswer, type Progress } from '@/device'
import { store, type Id } from '@/store'
import { networkEnve } from './config'
import { asTyped } from './numbers'

/** Every answer of the platform; one that holds nothing has no data. */
export interface Envelope<T = unknown> {
  code: number
  msg: string
  data?: T
}

/** What every failed call ends in; the text is meant for people. */
export interface RequestError {
  errMsg: string
  code?: number
  /** The platform itself has refused; otherwise the call did not get through. */
  isVerdict?: boolean
  /** No answer has come, though this may have been done all the same. */
  lost?: Effect
}

/**
 * What an operation does beside answering, each time that it is sent: it changes something, which a second time changes
 * nothing, or it makes another record, bill or handling.
 */
export type Effect = 'change' | 'record'

export type Params = Record<string, unknown>

export interface RequestOptions {
  path: string
  parameter?: Params
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE'
  /** Laid over the login headers; without one the method decides the content type. */
  header?: Record<string, string>
  baseURL?: string
  timeout?: number
  /** It is sent even when the app closes meanwhile. */
  keepalive?: boolean
  /** Without it the method decides: a GET does nothing, everything else changes something. */
  effect?: Effect
}

const json = 'application/json'
const form = 'application/x-www-form-urlencoded'

/** Whether a refusal means that the login has ended. */
export const isLoginExpired = (code?: number) => [1002000006, 1002000008, 401].includes(Number(code))

const statusTexts: Record<number, string> = {
  404: '您所请求的资源无法找到',
  405: '客户端请求中的方法被禁止',
  408: '服务器等待客户端发送的请求时间过长，超时',
  414: '请求的URI过长，服务器无法处理',
  500: '服务器内部错误',
  503: '服务器不可用',
}

let ownCompany: Id | undefined

/**
 * Sends for a company that need not be the chosen one any more: what outlives its page is still about the one in which it
 * began.
 */
export function inCompany<T>(company: Id | undefined, send: () => Promise<T>): Promise<T> {
  ownCompany = company
  try {
    // The headers are read before anything is waited for.
    return send()
  } finally {
    ownCompany = undefined
  }
}

/** The login headers, as they are at this moment. */
export function baseHeader(): Record<string, string> {
  const { loginModel, companyModel } = store.state
  const text = (value: unknown) => String(value ?? '')
  return {
    Authorization: `Bearer ${text(loginModel.accessToken)}`,
    'tenant-id': text(loginModel.tenant?.id),
    'Company-Id': text(ownCompany ?? companyModel.id),
    'dept-id': text(loginModel.deptId),
    'post-id': text(loginModel.postId),
    'X-App-Os': { ios: 'IOS', android: 'Android', '': '' }[system.os],
    'X-App-Os-Version': system.osVersion,
    'X-App-Version': system.appVersion,
    'X-Device-Id': system.deviceId,
    'Accept-Language': system.language,
  }
}

/** Name=value pairs; a list is one value, its elements joined by commas. */
function pairs(parameter: Params) {
  const present = Object.entries(parameter).filter(([, value]) => value !== undefined && value !== null)
  return new URLSearchParams(present.map(([name, value]) => [name, String(value)])).toString()
}

const fail = (errMsg: string, code?: number, more: Partial<RequestError> = {}): never => {
  throw { errMsg, code, ...more } satisfies RequestError
}

/**
 * The transport's answer, or its failure as a record. Whoever has signed in meanwhile has not asked: what another person was
 * doing must not go on in their name.
 */
async function reached(answer: Promise<HttpAnswer>, more?: Partial<RequestError>): Promise<HttpAnswer> {
  const { owner } = store.state
  const found = await answer.catch((error: Error) => error)
  if (owner && owner !== store.state.owner) fail('', 401)
  return found instanceof Error ? fail(found.message || '系统异常', undefined, more) : found
}

/** Records write null for what they lack; the app knows one kind of nothing. Keys and places in lists stay. */
function withoutNull(value: unknown): unknown {
  if (value === null) return undefined
  if (typeof value === 'object') {
    const record = value as Record<string, unknown>
    for (const key in record) record[key] = asTyped(key, withoutNull(record[key]))
  }
  return value
}

/** Where there is no record, some answer one that holds nothing. */
const isBlank = (data: unknown) =>
  data instanceof Object && !Array.isArray(data) && Object.values(data).every((value) => value === undefined)

function readEnvelope(text: string): Partial<Envelope> {
  try {
    const envelope = withoutNull(JSON.parse(text)) as Partial<Envelope>
    if (isBlank(envelope.data)) envelope.data = undefined
    return typeof envelope === 'object' ? envelope : {}
  } catch {
    return {}
  }
}

export async function request<T = unknown>(options: RequestOptions): Promise<Envelope<T>> {
  const { path, parameter = {}, method = 'GET', timeout, keepalive } = options
  const { effect = method === 'GET' ? undefined : 'change' } = options
  const header =
    options.header && Object.keys(options.header).length
      ? options.header
      : { 'Content-Type': method === 'POST' || method === 'PUT' ? json : form }
  const address = (options.baseURL || networkEnve.baseURL().basic) + path
  const query = method === 'GET' ? pairs(parameter) : ''
  const token = store.state.loginModel.accessToken
  // Without a network nothing goes out.
  const lost = isOnline() ? effect : undefined

  const { status, text } = await reached(
    httpRequest({
      url: query ? `${address}${path.includes('?') ? '&' : '?'}${query}` : address,
      method,
      headers: { ...baseHeader(), ...header },
      body:
        method === 'GET' ? undefined : header['Content-Type'] === form ? pairs(parameter) : JSON.stringify(parameter),
      timeout: timeout || 60_000,
      keepalive,
    }),
    { lost },
  )
  if (status !== 200) {
    // A gateway has given up; what lies behind it may go on.
    const isLost = status === 502 || status === 504
    fail(`${statusTexts[status] ?? '系统异常'} statusCode: ${status}`, status, isLost ? { lost } : {})
  }

  const envelope = readEnvelope(text)
  const code = Number(envelope.code ?? NaN)
  if (isLoginExpired(code)) {
    // A late answer to an earlier login says nothing about the present one.
    if (token && token === store.state.loginModel.accessToken) store.commit('logout', true)
    fail(envelope.msg ?? '', code)
  }
  if (code !== 0 && code !== 200) fail(envelope.msg || '系统异常', envelope.code, { isVerdict: 'code' in envelope })
  return envelope as Envelope<T>
}

export interface UploadOptions {
  path: string
  filePath: string
  parameter?: Record<string, string>
  onProgress?: (progress: Progress) => void
}

/** Stores a file on the platform; it can be aborted while it runs. */
export function startUpload<T = unknown>({ path, filePath, parameter, onProgress }: UploadOptions) {
  const { answer, abort } = uploadFile({
    url: networkEnve.baseURL().basic + path,
    path: filePath,
    field: 'file',
    fields: parameter,
    headers: baseHeader(),
    onProgress,
  })
  const read = async () => {
    const { status, text } = await reached(answer)
    if (status !== 200) fail(`${statusTexts[status] ?? '上传失败'} statusCode: ${status}`, status)
    const envelope = readEnvelope(text)
    // What has been stored is known by its id alone.
    if (envelope.code !== 0 || !envelope.data)
      fail(envelope.msg || '系统异常', envelope.code, { isVerdict: 'code' in envelope })
    return envelope as Envelope<T> & { data: T }
  }
  return { answer: read(), abort }
}

export const upload = <T = unknown>(options: UploadOptions) => startUpload<T>(options).answer
