import dayjs from 'dayjs'
import { getSystemDictText } from '@/common/js/dictionary'
import { hasValue } from '@/common/js/util'

interface Writing<T> {
  unit?: string
  /** The field is a code of this dictionary type. */
  dict?: string
  /** The field is a time, written by this pattern. */
  time?: string
  /** The field with the number that a tap dials. */
  phone?: keyof T & string
}

export type DetailRow<T> = readonly [
  title: string,
  field: (keyof T & string) | ((record: T) => unknown),
  writing?: Writing<T>,
]

export function rowText<T extends object>(record: T, [, field, writing = {}]: DetailRow<T>, missing = '--'): string {
  const value = typeof field === 'function' ? field(record) : record[field]
  if (!hasValue(value)) return missing
  if (writing.dict) return getSystemDictText(writing.dict, value) || missing
  if (writing.time) return dayjs(value as string | number).format(writing.time)
  return `${value}${writing.unit ?? ''}`
}
