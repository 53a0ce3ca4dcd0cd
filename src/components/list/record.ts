import { hasValue } from '@/common/js/util'
import type { Id } from '@/store'

/** What can be done with a record: the word on its button, and what a tap does. What takes something away can be red. */
export type Action = readonly [name: string, act: () => unknown, color?: string]

/** How a row differs from the others, on a card as in a detail. */
export interface RowLook {
  /** Shown in place of a value that is missing. */
  missing?: string
  color?: string
  /** Said when somebody is to be called who has no number. */
  noPhone?: string
}

/** What a row shows: 0 is a value, an empty text is none. */
export const shownText = (value: unknown, missing = '--') => (hasValue(value) ? String(value) : missing)

export interface CardRowLook extends RowLook {
  /** The number that a tap dials; present also when the person has none. */
  phone?: Id | undefined
  /** Shows the place that the row names on a map. */
  map?: () => unknown
}
export type CardRow = readonly [title: string, value: unknown, look?: CardRowLook]

/** A figure that can be opened shows what it counts. */
export type Figure = readonly [title: string, value: unknown, look?: RowLook & { open?: (() => unknown) | undefined }]
