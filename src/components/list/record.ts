import type { Id } from '@/store'

/** What can be done with a record: the word on its button, and what a tap does. */
export type Action = readonly [name: string, act: () => unknown]

/** How a row of a card differs from the others. */
export interface RowLook {
  /** Shown in place of a value that is missing. */
  missing?: string
  color?: string
  /** The number that a tap dials; present also when the person has none. */
  phone?: Id | undefined
}

export type CardRow = readonly [title: string, value: unknown, look?: RowLook]
