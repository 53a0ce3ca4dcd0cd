import { getSystemDictText } from '@/common/js/dictionary'
import { hasValue } from '@/common/js/util'
import { dayOf } from '@/common/period'
import { shownText, type RowLook } from '@/common/record'

interface Writing<T> extends Omit<RowLook, 'color'> {
  unit?: string
  /** The field is a code of this dictionary type. */
  dict?: string
  /** The field is a moment of which only the day counts. */
  isDay?: boolean
  /** The field with the number that a tap dials. */
  phone?: keyof T & string
  /** A tap shows the record's place in the phone's map app. */
  map?: boolean
  color?: string | ((record: T) => string | undefined)
}

export type DetailRow<T> = readonly [
  title: string,
  field: (keyof T & string) | ((record: T, index: number) => unknown),
  writing?: Writing<T>,
]

/** A column of a table is written like a row; it may have its own width, and a tap on its cells may do something. */
export type Column<T> = readonly [
  title: string,
  field: DetailRow<T>[1],
  look?: Writing<T> & { width?: string; tap?: (record: T) => unknown },
]

function write(value: unknown, { dict, isDay, unit = '' }: Writing<never>) {
  if (dict) return getSystemDictText(dict, value)
  return isDay ? dayOf(value as string | number) : `${value}${unit}`
}

export function rowText<T extends object>(record: T, row: DetailRow<T>, missing?: string, index = 0): string {
  const [, field, writing = {}] = row
  const value = typeof field === 'function' ? field(record, index) : record[field]
  return shownText(hasValue(value) ? write(value, writing) : '', writing.missing ?? missing)
}

export const rowColor = <T extends object>(record: T, [, , { color } = {}]: DetailRow<T>) =>
  typeof color === 'function' ? color(record) : color
