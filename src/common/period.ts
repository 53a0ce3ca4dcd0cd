import dayjs from 'dayjs'
import { ref } from 'vue'

type Moment = dayjs.ConfigType

/** A moment, which the platform writes in words or in milliseconds, by a pattern; a missing one has no text. */
export const dateFormatter = (moment: Moment, pattern = 'YYYY-MM-DD') =>
  moment ? dayjs(/^\d{13}$/.test(String(moment)) ? Number(moment) : moment).format(pattern) : ''
export const dayOf = (moment: Moment) => dateFormatter(moment)
export const monthOf = (moment: Moment) => dateFormatter(moment, 'YYYY-MM')
export const clockOf = (moment: Moment) => dateFormatter(moment, 'HH:mm')
export const timeOf = (moment: Moment) => dateFormatter(moment, 'HH:mm:ss')
/** As the platform writes moments. */
export const momentOf = (moment: Moment) => dateFormatter(moment, 'YYYY-MM-DD HH:mm:ss')

export const now = () => momentOf(Date.now())

/** The day as it was last looked at; a phone that has slept looks when it is taken up again. */
const day = ref('')
const look = () => void (day.value = dayOf(Date.now()))
look()
setInterval(look, 20_000)
document.addEventListener('visibilitychange', look)

/** Whoever shows or watches these hears of a new day. */
export const today = () => (day.value, dayOf(Date.now()))
export const thisMonth = () => (day.value, monthOf(Date.now()))
export const yearsFromNow = (years: number) => dayOf(dayjs().add(years, 'year'))

/** The first and last day of a month ("YYYY-MM"), or of a day alone. */
export const periodDays = (period: string): [first: string, last: string] =>
  period.length > 7 ? [period, period] : [`${period}-01`, dayOf(dayjs(period).endOf('month'))]
/** How the platform reads a span of days: its first and last second. */
export const dayRange = (first: string, last = first): [begin: string, end: string] => [
  `${dayOf(first)} 00:00:00`,
  `${dayOf(last)} 23:59:59`,
]
/** The span that a month or a day stands for. */
export const periodRange = (period: string) => dayRange(...periodDays(period))

/** What the days are called, from Monday. */
export const weekdays = [...'一二三四五六日']
export const weekdayOf = (day: string) => `星期${weekdays[dayjs(day).day() - 1] ?? '天'}`

/** The first and last of so many days that begin tomorrow. */
export const comingDays = (count: number): [first: string, last: string] => [
  dayAfter(today(), 1),
  dayAfter(today(), count),
]
/** So many days that begin tomorrow, whichever day it has become meanwhile; or a first and a last day. */
export type PlanSpan = number | [first: string, last: string]
export const daysOfSpan = (span: PlanSpan) => (typeof span === 'number' ? comingDays(span) : span)

export const dayAfter = (day: string, days: number) => dayOf(dayjs(day).add(days, 'day'))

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
