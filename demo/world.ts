import type { WebSocket } from 'ws'
import { owners, type RecordOf, type Row, type Table } from './tables.ts'
import { date, day, time } from './times.ts'

export type { Row }
export const isRecord = (value: unknown): value is Row => typeof value === 'object' && value !== null

/** Lists arrive as they are in a body, joined by commas in a query. */
export const listOf = (value: unknown): string[] =>
  (Array.isArray(value) ? value : String(value ?? '').split(',')).map(String).filter(Boolean)

/** What a handler is told about a request. */
export interface Call {
  world: World
  method: string
  path: string
  /** Query and body together, whichever way the operation sends them. */
  params: Row
  /** What stands in the place of "*" in the route. */
  tail: string
  /** The signed-in staff member. */
  user: Row
  /** The address under which the caller knows this platform. */
  address: string
  /** The file of an upload. */
  file?: { name: string; type: string; bytes: Buffer }
}

/** Answers the `data` of the envelope. */
export type Handler = (call: Call) => unknown
export type Routes = Record<string, Handler>

/** A refusal that the user is told about. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 500,
  ) {
    super(message)
  }
}

export interface ReceivedRequest {
  method: string
  path: string
  params: Row
  headers: Record<string, string>
}

/** How a test makes the platform misbehave, for requests whose path contains a text. */
export interface Disturbance {
  path: string
  /** How many requests it meets; without a number all of them. */
  times?: number
  /** In milliseconds. What has to happen before an answer may take longer than that: `silent` waits for it. */
  delay?: number
  status?: number
  code?: number
  msg?: string
  /** What was asked is done, and the answer gets lost. */
  lost?: boolean
  /** The connection stays open, and no answer comes before the disturbances change. */
  silent?: boolean
  /** What records lack is null: every list and nested record, or everything in them but ids. Without both they are empty. */
  lacks?: 'lists' | 'fields' | 'everything'
  /** Every number is written as a text, or every text that reads as a number is one. */
  writes?: 'texts' | 'numbers'
}

/** Whoever has left is still known, by the records that they are in. */
export const isEmployed = ({ leftOn }: Row) => !leftOn || leftOn > date()

/** Other names of fields, and fields that say what another record holds. */
type Aliases = Record<string, string | ((row: Row) => unknown)>

/** One platform with records of its own. */
export class World {
  readonly tables = new Map<Table, Row[]>()
  readonly requests: ReceivedRequest[] = []
  /** Operations that were asked for and that no area answers. */
  readonly unanswered = new Set<string>()
  readonly sockets = new Set<WebSocket>()
  disturbances: Disturbance[] = []
  /** Lets the answers go that a disturbance holds back. */
  readonly heldBack: (() => void)[] = []
  /** When it began to live; what lies before that is made up. */
  readonly begun = time()
  /** When somebody last wanted something of it. */
  askedAt = Date.now()
  private readonly aliases = new Map<Table, Aliases>()
  private readonly waiting = new Map<Table, () => void>()
  private readonly coming: { day: string; happen: () => void }[] = []
  private readonly pasts = new Map<Table, { since: string; tell: (from: string, until: string) => Row[] }>()
  private readonly company: string = ''
  /** What has been picked out for a company since the last request began. */
  private readonly seen = new Map<string, Row[]>()
  /** The same by owners. */
  private readonly groups = new Map<Table, Map<unknown, Row[]>>()
  private lastId = 1000
  private seed = 7

  /** The same platform as a project company sees it; without one nothing is narrowed. */
  seenBy(company?: unknown): World {
    this.lookAnew()
    return Object.assign(Object.create(this) as World, { company: String(company ?? '') })
  }

  /** Somebody wants something of it. What was left for a day that has come happens first. */
  wake() {
    this.askedAt = Date.now()
    for (const one of this.coming.filter(({ day }) => day <= date())) {
      this.coming.splice(this.coming.indexOf(one), 1)
      one.happen()
    }
  }

  /** Something happens on a day, or at once when that has come. */
  on(day: string, happen: () => void) {
    if (day <= date()) happen()
    else this.coming.push({ day, happen })
  }

  private lookAnew() {
    this.seen.clear()
    this.groups.clear()
  }

  /** All records of one kind, newest first. Those that reach far back do so at least to the day or month that is named. */
  every<Name extends Table>(name: Name, since?: string): RecordOf<Name>[] {
    this.waiting.get(name)?.()
    if (!this.tables.has(name)) this.tables.set(name, [])
    const past = this.pasts.get(name)
    if (past && since && since < past.since) {
      const until = past.since
      const from = [`${since.slice(0, 7)}-01`, date(-365 * day)].sort()[1]!
      past.since = from < until ? from : until
      this.fill(name, past.tell(past.since, until))
    }
    return this.tables.get(name) as RecordOf<Name>[]
  }

  /** The records that name somebody as their owner. */
  ownedBy<Name extends Table>(name: Name, id: unknown, since?: string): RecordOf<Name>[] {
    const rows: Row[] = this.every(name, since)
    let groups = this.groups.get(name)
    if (!groups) {
      const [field] = owners[name]!
      this.groups.set(name, (groups = new Map<unknown, Row[]>()))
      for (const row of rows) if (!groups.get(row[field])?.push(row)) groups.set(row[field], [row])
    }
    return (groups.get(id) ?? []) as RecordOf<Name>[]
  }

  /** Those that lists and figures are about: the company's own, and nobody who has left. */
  table<Name extends Table>(name: Name, since?: string): RecordOf<Name>[] {
    this.every(name, since)
    const key = `${name} ${this.company}`
    if (this.company && owners[name] && !this.seen.has(key))
      this.seen.set(
        key,
        this.every(name).filter((row) => !this.isForeign(name, row)),
      )
    const rows = (this.seen.get(key) ?? this.every(name)) as RecordOf<Name>[]
    return name === 'staff' ? rows.filter(isEmployed) : rows
  }

  private isForeign(name: Table, row: Row): boolean {
    const [field, owner] = owners[name] ?? []
    if (!field || !row[field]) return false
    if (!owner) return String(row[field]) !== this.company
    const about = this.find(owner, row[field])
    return about !== undefined && this.isForeign(owner, about)
  }

  /** Tables with thousands of records are filled when somebody first looks into one of them. */
  fillLater(names: Table[], fill: (world: World) => void) {
    const fillAll = () => {
      for (const name of names) this.waiting.delete(name)
      fill(this)
    }
    for (const name of names) this.waiting.set(name, fillAll)
  }

  /** What was before a day is told from the month on that somebody asks for, but for a year at most. */
  tellLater(name: Table, since: string, tell: (from: string, until: string) => Row[]) {
    this.pasts.set(name, { since, tell })
  }

  nextId = () => String(++this.lastId)

  /**
   * Takes records in over their order. Operations know some fields under other names, or read them from another record; each
   * value is stored once.
   */
  fill(name: Table, rows: Row[], aliases = this.aliases.get(name) ?? {}) {
    this.aliases.set(name, aliases)
    this.every(name).push(...rows.map((row) => this.known(name, row)))
    this.lookAnew()
  }

  private known(name: Table, row: Row): Row {
    for (const [alias, source] of Object.entries(this.aliases.get(name) ?? {})) {
      // A new record may bring its value under the other name alone.
      if (typeof source === 'string') row[source] ??= row[alias]
      const property =
        typeof source === 'string'
          ? { get: () => row[source] as unknown, set: (value: unknown) => void (row[source] = value) }
          : { get: () => source(row), set: () => {} }
      Object.defineProperty(row, alias, { enumerable: true, configurable: true, ...property })
    }
    return row
  }

  /** What is added while a company looks is the company's own, unless it says otherwise. */
  add(name: Table, row: Row): Row {
    const own = this.company && owners[name]?.[0] === 'companyId' && { companyId: Number(this.company) }
    const stored = this.known(name, { id: this.nextId(), createTime: time(), ...own, ...row })
    this.every(name).unshift(stored)
    this.lookAnew()
    return stored
  }

  remove(name: Table, row: Row) {
    const rows: Row[] = this.every(name)
    rows.splice(rows.indexOf(row), 1)
    this.lookAnew()
  }

  find<Name extends Table>(name: Name, id: unknown): RecordOf<Name> | undefined {
    return this.every(name).find((row) => String(row.id) === String(id))
  }

  get<Name extends Table>(name: Name, id: unknown): RecordOf<Name> {
    const row = this.find(name, id)
    if (!row) throw new Refusal('记录不存在')
    return row
  }

  /** The records with these ids, in their order. */
  some<Name extends Table>(name: Name, ids: unknown): RecordOf<Name>[] {
    return listOf(ids).flatMap((id) => this.find(name, id) ?? [])
  }

  /** The same numbers in every world, so that two worlds are alike. */
  random = () => {
    this.seed = (this.seed * 16807) % 2147483647
    return this.seed / 2147483647
  }
  pick = <T>(list: readonly T[]): T => list[Math.floor(this.random() * list.length)]!
  between = (low: number, high: number) => Math.floor(low + this.random() * (high - low + 1))

  notify(message: Row): number {
    for (const socket of this.sockets) socket.send(JSON.stringify(message))
    return this.sockets.size
  }
}

/** The middle of the demo city. */
export const center = { lat: 31.2304, lng: 121.4737 }
