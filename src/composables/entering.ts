import type { Page } from '@/runtime'

/** What is on its way into the form of a page, and a way to wait for all of it. */
function arrivals() {
  const things = new WeakMap<Page, Promise<unknown>>()
  return {
    add: (page: Page, thing: Promise<unknown>) => void things.set(page, Promise.allSettled([things.get(page), thing])),
    all: async (page: Page) => void (await things.get(page)),
  }
}

/** Nothing is sent without these. */
export const entries = arrivals()
/** These have some seconds. */
export const proposals = arrivals()
