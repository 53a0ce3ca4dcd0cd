import type { Call, Handler, Row } from './world.ts'

const paging = ['pageNo', 'pageSize', 'page', 'limit']
const beginnings = ['startTime', 'beginTime', 'startDay', 'beginDay']
const endings = ['endTime', 'endDay']

interface Search {
  /** Fields that one search text may match, by the parameter that carries it. */
  text?: Record<string, string[]>
  /** The field that times are about when the records have none of the parameter's name. */
  time?: string
  /** Parameters that say something else than "this field has this value". */
  ignore?: string[]
  /** Narrows the records before anything else. */
  where?: (row: Row, call: Call) => boolean
  /** What a row looks like in the list. */
  show?: (row: Row, call: Call) => Row
}

/** Lists arrive as they are in a body, joined by commas in a query. */
export const listOf = (value: unknown): string[] =>
  (Array.isArray(value) ? value : String(value ?? '').split(',')).map(String).filter(Boolean)

const isTime = (text: string) => /^\d{4}-\d\d(-\d\d( \d\d:\d\d(:\d\d)?)?)?$/.test(text)

/** A day and a month contain the moments within them. Some requests write minutes without their zero. */
function isWithin(moment: unknown, ...limits: [from?: string, to?: string]) {
  const text = String(moment ?? '')
  const [start = '', end = ''] = limits.map((limit) => limit?.replace(/:(\d):/, ':0$1:').slice(0, text.length))
  return text !== '' && text.slice(0, start.length) >= start && text.slice(0, end.length) <= end
}

/** Names and plates are found by a part of them. */
const isName = (field: string) => /name$|No$/i.test(field)

function fits(row: Row, key: string, value: unknown, { text = {}, time = 'createTime' }: Search): boolean {
  if (text[key]) return text[key].some((field) => String(row[field] ?? '').includes(String(value)))
  const wanted = listOf(value)
  if (wanted.every(isTime)) {
    const field = key in row ? key : time
    return !(field in row) || isWithin(row[field], wanted[0], wanted[wanted.length - 1])
  }
  // `assetIds` asks for the records whose `assetId` is one of them.
  const field = [key, key.replace(/s$/, '')].find((name) => name in row)
  return (
    !field || listOf(row[field]).some((own) => wanted.some((one) => (isName(field) ? own.includes(one) : own === one)))
  )
}

/**
 * The records that fit what was asked: one of the given values, a part of a name, a time or a range of times in any field.
 * Parameters that the records know nothing about are ignored.
 */
export function search(name: string, options: Search, call: Call): Row[] {
  const { params, world } = call
  const { time = 'createTime', ignore = [], where, show } = options
  const [from, to] = [beginnings, endings].map((names) => names.map((key) => params[key]).find(Boolean))
  const others = new Set([...paging, ...beginnings, ...endings, ...ignore])
  const filters = Object.entries(params).filter(([key, value]) => listOf(value).length && !others.has(key))
  const rows = world
    .table(name)
    .filter(
      (row) =>
        (!where || where(row, call)) &&
        ((!from && !to) || !(time in row) || isWithin(row[time], from, to)) &&
        filters.every(([key, value]) => fits(row, key, value, options)),
    )
  return show ? rows.map((row) => show(row, call)) : rows
}

/** One page of the records that fit; without a size it holds all of them. */
export const page =
  (name: string, options: Search = {}): Handler =>
  (call) => {
    const rows = search(name, options, call)
    const { pageNo = call.params.page ?? 1, pageSize = call.params.limit ?? (rows.length || 1) } = call.params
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
