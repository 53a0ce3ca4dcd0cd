import type { WebSocket } from 'ws'
import { listOf } from './engine.ts'
import { time } from './times.ts'

// Records are as loose as the platform's own; the app's types say what its pages read.
export type Row = Record<string, any> // eslint-disable-line @typescript-eslint/no-explicit-any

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
  delay?: number
  status?: number
  code?: number
  msg?: string
  /** What was asked is done, and the answer gets lost. */
  lost?: boolean
  /** The connection stays open and no answer comes. */
  silent?: boolean
  /** What records lack is null: every list and nested record, or everything in them but ids. */
  lacks?: 'lists' | 'fields'
}

/** One platform with records of its own. */
export class World {
  readonly tables = new Map<string, Row[]>()
  readonly requests: ReceivedRequest[] = []
  /** Operations that were asked for and that no area answers. */
  readonly unanswered = new Set<string>()
  readonly sockets = new Set<WebSocket>()
  disturbances: Disturbance[] = []
  /** When somebody last wanted something of it. */
  askedAt = Date.now()
  private readonly aliases = new Map<string, Record<string, string>>()
  private readonly waiting = new Map<string, () => void>()
  private lastId = 1000
  private seed = 7

  /** The records of one kind, newest first. */
  table(name: string): Row[] {
    this.waiting.get(name)?.()
    if (!this.tables.has(name)) this.tables.set(name, [])
    return this.tables.get(name)!
  }

  /** Tables with thousands of records are filled when somebody first looks into one of them. */
  fillLater(names: string[], fill: (world: World) => void) {
    const fillAll = () => {
      for (const name of names) this.waiting.delete(name)
      fill(this)
    }
    for (const name of names) this.waiting.set(name, fillAll)
  }

  nextId = () => String(++this.lastId)

  /** Takes records in over their order. Operations know some fields under other names; each value is stored once. */
  fill(name: string, rows: Row[], aliases: Record<string, string> = {}) {
    this.aliases.set(name, aliases)
    this.table(name).push(...rows.map((row) => this.known(name, row)))
  }

  private known(name: string, row: Row): Row {
    for (const [alias, field] of Object.entries(this.aliases.get(name) ?? {})) {
      const property = { get: () => row[field] as unknown, set: (value: unknown) => void (row[field] = value) }
      Object.defineProperty(row, alias, { enumerable: true, configurable: true, ...property })
    }
    return row
  }

  add(name: string, row: Row): Row {
    const stored = this.known(name, { id: this.nextId(), createTime: time(), ...row })
    this.table(name).unshift(stored)
    return stored
  }

  find(name: string, id: unknown): Row | undefined {
    return this.table(name).find((row) => String(row.id) === String(id))
  }

  get(name: string, id: unknown): Row {
    const row = this.find(name, id)
    if (!row) throw new Refusal('记录不存在')
    return row
  }

  /** The records with these ids, in their order. */
  some(name: string, ids: unknown): Row[] {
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
