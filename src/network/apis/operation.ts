import { request, type Params, type RequestOptions } from '../request'

/*
 * The tables beside this file are the platform's contract with its apps. They are complete, and what no page calls today
 * stays in them.
 */

/** One page of a longer list. */
export interface Rows<T> {
  list?: T[]
  total?: number
}

export const formBody = { 'Content-Type': 'application/x-www-form-urlencoded' }
export const jsonBody = { 'Content-Type': 'application/json' }

type Method = RequestOptions['method']

const operation =
  (method: Method) =>
  <T = unknown>(path: string) =>
  (parameter?: Params) =>
    request<T>({ path, method, parameter })

export const get = operation('GET')
export const post = operation('POST')
export const put = operation('PUT')
export const remove = operation('DELETE')

/** The caller's second argument is, or chooses, the end of the path. */
const operationAt =
  (method: Method) =>
  <T = unknown>(stem: string, end = (tail: string) => tail) =>
  (parameter?: Params, tail = '') =>
    request<T>({ path: stem + end(tail), method, parameter })

export const getAt = operationAt('GET')
export const postAt = operationAt('POST')
export const putAt = operationAt('PUT')

/** A record that has an id is updated, another is created. */
export const save =
  <T = unknown>(stem: string) =>
  (parameter: Params) => {
    const isStored = String(parameter.id ?? '') !== ''
    return request<T>({ path: stem + (isStored ? 'update' : 'create'), method: isStored ? 'PUT' : 'POST', parameter })
  }

/** The caller names the step: "create" makes a record, every other step changes it. */
export const saveAs =
  <T = unknown>(stem: string) =>
  (parameter: Params, step: string) =>
    request<T>({ path: stem + step, method: step === 'create' ? 'POST' : 'PUT', parameter })
