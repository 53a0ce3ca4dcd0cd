import type { Page } from '@/runtime'

const arrivals = new WeakMap<Page, Promise<unknown>>()

/** Something is on its way into the form of a page: nothing is sent without it. */
export const enters = (page: Page, thing: Promise<unknown>) =>
  void arrivals.set(page, Promise.allSettled([arrivals.get(page), thing]))

export const allEntered = (page: Page) => arrivals.get(page)
