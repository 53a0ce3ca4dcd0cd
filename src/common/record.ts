import type { Id } from '@/store'
import { getSystemDictText } from './js/dictionary'
import { hasValue } from './js/util'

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

/** How records stand: 1 blue, 2 green, 3 red, 4 grey, 5 orange. */
const colors: Record<string, { color: string; background: string }> = {
  2: { color: '#13B97D', background: '#E5F3EE' },
  3: { color: '#FF4747', background: '#FFEFEF' },
  4: { color: '#999999', background: '#EEEEEE' },
  5: { color: '#FF7A00', background: '#FEF4E8' },
}
const blue = { color: '#237AE4', background: '#E9F3FE' }

export const stateColors = (type: number | string = 1) => colors[type] ?? blue

/** How a record stands, as its card and its detail page show it. */
export interface State {
  type: number
  title: string
}

/** How records stand by a code of a dictionary type; a code that has no colour of its own is blue. */
export const statesOf =
  (dictType: string, colorTypes: Record<string, number>, unknown = '') =>
  (code: unknown): State => ({
    type: colorTypes[String(code)] ?? 1,
    title: getSystemDictText(dictType, code) || unknown,
  })
