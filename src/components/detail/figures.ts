import { $util } from '@/common/js/util'
import type { DetailRow } from '@/components/detail/rows'

/** A statistic's figure with its unit: two decimals at most, and 0 where there is none. */
export const figure = (value: unknown, unit: string) => `${$util.keepTwoDecimal(value)}${unit}`

export const figureRow = <T>(title: string, field: keyof T, unit: string, look?: { color: string }): DetailRow<T> => [
  title,
  (record) => figure(record[field], unit),
  look,
]
