import { afterEach, vi } from 'vitest'
import type { Table } from '../demo/tables'
import type { Disturbance, ReceivedRequest } from '../demo/world'

/** Waits until a check holds, for as long as a busy machine may need. */
export const until = <T>(check: () => T | Promise<T>) => vi.waitFor(check, { timeout: 15_000 })

/** Each holds some 10 MB, and a run of all tests needs thousands. */
const begun: string[] = []
afterEach(() => begun.splice(0).forEach((address) => navigator.sendBeacon(`${address}/control/end`)))

/** A demo platform of a test's own, over real HTTP, and the ways to look into it and to disturb it. */
export function newWorld() {
  const address = `${location.origin}/w/${crypto.randomUUID()}`
  begun.push(address)

  async function control<T>(command: string, params: object = {}): Promise<T> {
    const headers = { 'content-type': 'application/json' }
    const answer = await fetch(`${address}/control/${command}`, {
      method: 'POST',
      headers,
      body: JSON.stringify(params),
    })
    return (await answer.json()) as T
  }

  return {
    address,
    unanswered: () => control<string[]>('unanswered'),
    requests: (path = '') => control<ReceivedRequest[]>('requests', { path }),
    records: <T = Record<string, unknown>>(table: Table) => control<T[]>('records', { table }),
    add: (table: Table, row: object) => control('add', { table, row }),
    disturb: (...list: Disturbance[]) => control('disturb', { list }),
    /** Lets late answers come, and gives the app time to do something wrong with them. */
    async calm() {
      await control('disturb', { list: [] })
      await new Promise((resolve) => setTimeout(resolve, 200))
    },
    notify: (message: object) => control('notify', { message }),
  }
}

export type TestWorld = ReturnType<typeof newWorld>

/** What the platform has been asked to do at some address, as its parameters. */
export const sent = async <T = ReceivedRequest['params']>(world: TestWorld, path: string) =>
  (await world.requests(path)).map(({ params }) => params as T)
