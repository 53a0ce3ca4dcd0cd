import type { Call, Handler, Row } from './world.ts'

const notFields = new Set(['pageNo', 'pageSize', 'page', 'limit', 'startTime', 'beginTime', 'endTime', 'createTime'])

interface Search {
  /** Fields that one search text may match, by the parameter that carries it. */
  text?: Record<string, string[]>
  /** The field that time ranges are about. */
  time?: string
  /** Parameters that say something else than "this field has this value". */
  ignore?: string[]
  /** Narrows the records before anything else. */
  where?: (row: Row, call: Call) => boolean
  /** What a row looks like in the list. */
  show?: (row: Row, call: Call) => Row
}

const isPresent = (value: unknown) => value !== undefined && value !== null && value !== ''
const contains = (value: unknown, text: unknown) => String(value ?? '').includes(String(text))

/** The records that fit what was asked: equal fields, search texts, time ranges; unknown parameters are ignored. */
export function search(
  name: string,
  { text = {}, time = 'createTime', ignore = [], where, show }: Search,
  call: Call,
): Row[] {
  const { params, world } = call
  const [first, last] = String(params.createTime ?? '').split(',')
  const from = params.startTime || params.beginTime || first
  const to = params.endTime || last
  const filters = Object.entries(params).filter(
    ([key, value]) => isPresent(value) && !notFields.has(key) && !ignore.includes(key),
  )
  const rows = world
    .table(name)
    .filter(
      (row) =>
        (!where || where(row, call)) &&
        (!from || !row[time] || row[time] >= from) &&
        (!to || !row[time] || row[time] <= to) &&
        filters.every(([key, value]) =>
          text[key]
            ? text[key].some((field) => contains(row[field], value))
            : !(key in row) || String(row[key]) === String(value),
        ),
    )
  return show ? rows.map((row) => show(row, call)) : rows
}

/** One page of the records that fit. */
export const page =
  (name: string, options: Search = {}): Handler =>
  (call) => {
    const { pageNo = call.params.page ?? 1, pageSize = call.params.limit ?? 10 } = call.params
    const rows = search(name, options, call)
    return { list: rows.slice((pageNo - 1) * pageSize, pageNo * pageSize), total: rows.length }
  }

export const all =
  (name: string, options: Search = {}): Handler =>
  (call) =>
    search(name, options, call)

export const get =
  (name: string, key = 'id'): Handler =>
  ({ world, params }) =>
    world.get(name, params[key])

export const create =
  (name: string, complete: (call: Call) => Row = () => ({})): Handler =>
  (call) =>
    call.world.add(name, { ...call.params, ...complete(call) }).id

export const update =
  (name: string): Handler =>
  ({ world, params }) => {
    Object.assign(world.get(name, params.id), params)
    return true
  }

export const remove =
  (name: string): Handler =>
  ({ world, params }) => {
    const rows = world.table(name)
    rows.splice(rows.indexOf(world.get(name, params.id)), 1)
    return true
  }
