import type { Id } from '@/store'
import { dictTypes, getSystemDictText } from './js/dictionary'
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

/** How a record stands: the word for it, and the kind of its colours. */
export interface State {
  /** 1 blue, 2 green, 3 red, 4 grey, 5 orange, 6 a stronger orange. */
  type: number
  title: string
}

const colors: Record<string, { color: string; background: string }> = {
  2: { color: 'var(--success)', background: '#E5F3EE' },
  3: { color: 'var(--danger)', background: '#FFEFEF' },
  4: { color: 'var(--text-faint)', background: '#EEEEEE' },
  5: { color: 'var(--warning)', background: '#FEF4E8' },
  6: { color: 'var(--warning)', background: 'rgba(255, 122, 0, 0.15)' },
}
const blue = { color: 'var(--theme)', background: 'var(--theme-pale)' }

export const stateColors = (type: number | string = 1) => colors[type] ?? blue

/** The colour of a state that is one of a record's rows, where only what differs from the ordinary stands out. */
export const wordColor = ({ type }: State) => (type === 1 ? 'var(--text-soft)' : stateColors(type).color)
export const stateRow = (name: string, state: State): CardRow => [name, state.title, { color: wordColor(state) }]

/** How records stand by a code of a dictionary type. Codes without a colour of their own have that of `other`, or blue. */
export const statesOf =
  (dictType: string, types: Record<string, number>, unknown = '') =>
  (code: unknown): State => ({
    type: types[String(code)] ?? types.other ?? 1,
    title: getSystemDictText(dictType, code) || unknown,
  })

export const accidentStatusInfo = statesOf(dictTypes.safeAccidentStatus, { 3: 3, 7: 3, 10: 3, 14: 4 }, '未知')
export const carState = statesOf('asset_info-car_status', { 1: 2, other: 5 }, '--')
export const filingState = statesOf('car_oil_confirm_result', { 2: 2, 3: 3 })

/** How urgent a staff alarm is. Only numbers are levels that have colours. */
export const alarmLevel = (level: unknown): State => ({
  type: level === 2 ? 6 : level === 3 ? 3 : 1,
  title: getSystemDictText('staff-alarm_level', level) || '--',
})
