import type { Table } from './tables.ts'
import { listOf, type Call, type Handler, type Row } from './world.ts'

const paging = ['pageNo', 'pageSize', 'page', 'limit']
const beginnings = ['startTime', 'beginTime', 'startDay', 'beginDay']
const endings = ['endTime', 'endDay']

export interface Search {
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

/** Adds up a field of some rows, or what is worked out for each; what a row lacks counts nothing. */
export const sum = <T>(rows: readonly T[], amount: keyof T | ((row: T) => unknown)) =>
  rows.reduce((total, row) => total + Number((typeof amount === 'function' ? amount(row) : row[amount]) || 0), 0)

const isTime = (text: string) => /^\d{4}-\d\d(-\d\d( \d\d:\d\d(:\d\d)?)?)?$/.test(text)

/** A day and a month contain the moments within them. Some requests write minutes without their zero. */
function isWithin(moment: unknown, ...limits: [from?: string, to?: string]) {
  const text = String(moment ?? '')
  const [start = '', end = ''] = limits.map((limit) => limit?.replace(/:(\d):/, ':0$1:').slice(0, text.length))
  return text !== '' && text.slice(0, start.length) >= start && text.slice(0, end.length) <= end
}

/** Names and plates are found by a part of them. */
const isName = (field: string) => /name$|No$/i.test(field)

/**
 * The records that fit what was asked: one of the given values, a part of a name, a time or a range of times in any field.
 * Parameters that no record knows are ignored.
 */
export function search(name: Table, options: Search, call: Call): Row[] {
  const { params, world } = call
  const { text = {}, time = 'createTime', ignore = [], where, show } = options
  const [since] = Object.values(params).flatMap(listOf).filter(isTime).sort()
  const records = world.table(name, since)
  const known = new Set(records.flatMap(Object.keys))
  const fits: ((row: Row) => boolean)[] = []

  const [from, to] = [beginnings, endings].map((names) => names.map((key) => params[key]).find(Boolean))
  if ((from || to) && known.has(time)) fits.push((row) => isWithin(row[time], from, to))

  const others = new Set([...paging, ...beginnings, ...endings, ...ignore])
  for (const [key, value] of Object.entries(params)) {
    const wanted = listOf(value)
    if (!wanted.length || others.has(key)) continue
    // `assetIds` asks for the records whose `assetId` is one of them.
    const field = [key, key.replace(/s$/, '')].find((one) => known.has(one))
    if (text[key]) {
      fits.push((row) => text[key]!.some((one) => String(row[one] ?? '').includes(String(value))))
    } else if (wanted.every(isTime)) {
      const moment = field ?? time
      if (known.has(moment)) fits.push((row) => isWithin(row[moment], wanted[0], wanted[wanted.length - 1]))
    } else if (field) {
      const isFound = (own: string) => wanted.some((one) => (isName(field) ? own.includes(one) : own === one))
      fits.push((row) => listOf(row[field]).some(isFound))
    }
  }

  const rows = records.filter((row) => fits.every((fit) => fit(row)) && (!where || where(row, call)))
  return show ? rows.map((row) => show(row, call)) : rows
}

/** One page of some rows; without a size it holds all of them. */
export function pageOf(rows: Row[], params: Row) {
  const { pageNo = params.page ?? 1, pageSize = params.limit ?? (rows.length || 1) } = params
  return { list: rows.slice((pageNo - 1) * pageSize, pageNo * pageSize), total: rows.length }
}

/** One page of the records that fit. */
export const page =
  (name: Table, { show, ...options }: Search = {}): Handler =>
  (call) => {
    const { list, total } = pageOf(search(name, options, call), call.params)
    return { list: show ? list.map((row) => show(row, call)) : list, total }
  }

export const all =
  (name: Table, options: Search = {}): Handler =>
  (call) =>
    search(name, options, call)

export const get =
  (name: Table, key = 'id'): Handler =>
  ({ world, params }) =>
    world.get(name, params[key])

export const create =
  (name: Table, complete: (call: Call) => Row = () => ({})): Handler =>
  (call) =>
    call.world.add(name, { ...call.params, ...complete(call) }).id

export const update =
  (name: Table): Handler =>
  ({ world, params }) => {
    Object.assign(world.get(name, params.id), params)
    return true
  }

export const remove =
  (name: Table): Handler =>
  ({ world, params }) => {
    world.remove(name, world.get(name, params.id))
    return true
  }
