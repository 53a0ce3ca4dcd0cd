import dayjs from 'dayjs'

/** How the platform reads a span of time: its first and last second. */
const span = (first: dayjs.Dayjs, last: dayjs.Dayjs) =>
  [first.startOf('day'), last.endOf('day')].map((time) => time.format('YYYY-MM-DD HH:mm:ss')) as [string, string]

export const thisMonth = () => dayjs().format('YYYY-MM')
/** This moment, as the platform writes it. */
export const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss')
export const today = () => dayjs().format('YYYY-MM-DD')
/** The day of a moment, which the platform writes in words or in milliseconds; a missing one has none. */
export const dayOf = (moment?: string | number) => (moment ? dayjs(moment).format('YYYY-MM-DD') : '')
export const monthRange = (month: string) => span(dayjs(month).startOf('month'), dayjs(month).endOf('month'))
export const dayRange = (first: string, last = first) => span(dayjs(first), dayjs(last))
/** The span that a month ("YYYY-MM") or a day stands for. */
export const periodRange = (period: string) => (period.length > 7 ? dayRange(period) : monthRange(period))

/** The first and last of so many days that begin tomorrow. */
export const comingDays = (count: number): [first: string, last: string] => [
  dayAfter(today(), 1),
  dayAfter(today(), count),
]
export const dayAfter = (day: string, days: number) => dayjs(day).add(days, 'day').format('YYYY-MM-DD')

/** The whole weeks from that of one day to that of another, each from Monday to Sunday. */
export function weeksOf(first: string, last = first): string[][] {
  const weeks: string[][] = []
  let monday = dayAfter(first, -((dayjs(first).day() + 6) % 7))
  for (; monday <= last; monday = dayAfter(monday, 7))
    weeks.push([0, 1, 2, 3, 4, 5, 6].map((day) => dayAfter(monday, day)))
  return weeks
}

export const mondayOf = (day: string) => weeksOf(day)[0]![0]!

/** A week's number and its year: it belongs to the one in which its Thursday lies. */
export function weekNumber(monday: string) {
  const thursday = dayjs(monday).add(3, 'day')
  return { year: thursday.year(), week: Math.floor(thursday.diff(thursday.startOf('year'), 'day') / 7) + 1 }
}
