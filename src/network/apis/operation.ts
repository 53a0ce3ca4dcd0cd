import { isStored, request, type Params, type RequestOptions } from '../request'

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
  (method: Method, creates?: boolean) =>
  <T = unknown>(path: string) =>
  (parameter?: Params) =>
    request<T>({ path, method, parameter, creates })

export const get = operation('GET')
export const post = operation('POST')
/** Makes a record, each time that it is called. */
export const create = operation('POST', true)
export const put = operation('PUT')
export const remove = operation('DELETE')

/** The caller's second argument is, or chooses, the end of the path. */
const operationAt =
  (method: Method, creates?: boolean) =>
  <T = unknown>(stem: string, end = (tail: string) => tail) =>
  (parameter?: Params, tail = '') =>
    request<T>({ path: stem + end(tail), method, parameter, creates })

export const getAt = operationAt('GET')
export const postAt = operationAt('POST')
export const createAt = operationAt('POST', true)
export const putAt = operationAt('PUT')
/** Changes a record that has an id, and makes one of what has none. */
export const submitAt = operationAt('PUT', true)

/** A record that has an id is updated, another is created. */
export const save =
  <T = unknown>(stem: string) =>
  (parameter: Params) =>
    isStored(parameter)
      ? request<T>({ path: `${stem}update`, method: 'PUT', parameter })
      : request<T>({ path: `${stem}create`, method: 'POST', parameter, creates: true })

/** The caller names the step: "create" makes a record, every other step changes it. */
export const saveAs =
  <T = unknown>(stem: string) =>
  (parameter: Params, step: string) =>
    request<T>({ path: stem + step, method: step === 'create' ? 'POST' : 'PUT', parameter, creates: true })
