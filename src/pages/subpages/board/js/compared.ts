import type { ChartSeries } from '@/components/chart/series'
import type { Compared } from '@/network/apis/board'

/** Counts of a period beside those of the one before it, each place for the same thing. */
interface Comparison {
  names: string[]
  now: number[]
  before: number[]
}

/** Whichever order the platform answers in, and whether or not something occurred in both periods. */
export function compare<T extends { count?: number }>(
  { today, yesterday }: Compared<T> = {},
  nameOf: (row: T) => unknown,
  order?: (one: string, other: string) => number,
): Comparison {
  const counts = [today, yesterday].map(
    (rows) => new Map((rows ?? []).map((row) => [String(nameOf(row) ?? '-'), row.count ?? 0])),
  )
  const names = [...new Set(counts.flatMap((known) => [...known.keys()]))]
  if (order) names.sort(order)
  const [now, before] = counts.map((known) => names.map((name) => known.get(name) ?? 0))
  return { names, now: now!, before: before! }
}

export const comparedSeries = (
  { now, before }: Comparison,
  [name, nameBefore]: readonly string[],
  look: ChartSeries['look'],
): ChartSeries[] => [
  { name: name!, color: '#3F95FF', values: now, look },
  { name: nameBefore!, color: '#13B97D', values: before, look },
]
