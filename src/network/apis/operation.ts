import { request, type Effect, type Params, type RequestOptions } from '../request'

/*
 * The tables beside this file are the platform's contract with its apps. They are complete, and what no page calls today
 * stays in them. What they call a number arrives as one, also where the platform writes a text. That goes by the
 * field's name, for all answers at once: a table that calls it a text ends it everywhere (`build/number-fields.ts`).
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
  (method: Method, effect?: Effect) =>
  <T = unknown>(path: string) =>
  (parameter?: Params) =>
    request<T>({ path, method, parameter, effect })

export const get = operation('GET')
/** Sets something going, although it is asked for like a question. */
export const command = operation('GET', 'change')
export const post = operation('POST')
/** Makes a record, each time that it is called. */
export const create = operation('POST', 'record')
export const put = operation('PUT')
/** Hands a record in: each time there is another bill, or another handling of it. */
export const handIn = operation('PUT', 'record')
export const remove = operation('DELETE')

/** The caller's second argument is, or chooses, the end of the path. */
const operationAt =
  (method: Method, effect?: Effect) =>
  <T = unknown>(stem: string, end = (tail: string) => tail) =>
  (parameter?: Params, tail = '') =>
    request<T>({ path: stem + end(tail), method, parameter, effect })

export const getAt = operationAt('GET')
export const postAt = operationAt('POST')
export const createAt = operationAt('POST', 'record')
export const putAt = operationAt('PUT')

/** A record that has an id is known to the platform. */
const isStored = ({ id }: Params) => String(id ?? '') !== ''

/** A record that has an id is updated, another is created. */
export const save =
  <T = unknown>(stem: string) =>
  (parameter: Params) =>
    isStored(parameter)
      ? request<T>({ path: `${stem}update`, method: 'PUT', parameter })
      : request<T>({ path: `${stem}create`, method: 'POST', parameter, effect: 'record' })

/** The caller names the step. Only "update" leaves a stored record the one that it is: every other step makes something. */
const stepAt =
  (methodOf: (step: string) => Method) =>
  <T = unknown>(stem: string) =>
  (parameter: Params, step: string) => {
    const effect = step === 'update' && isStored(parameter) ? 'change' : 'record'
    return request<T>({ path: stem + step, method: methodOf(step), parameter, effect })
  }

export const saveAs = stepAt((step) => (step === 'create' ? 'POST' : 'PUT'))
export const submitAt = stepAt(() => 'PUT')
