import dayjs from 'dayjs'
import { dayOf, today, weekdayOf } from '@/common/period'

const near: Record<number, string> = { 0: '今天', 1: '明天', 2: '后天' }

export interface Day {
  week: string
  date: string
}

/** What a day is called: by its distance when it is near, else by its weekday. */
export const dayWord = (date: string) => near[dayjs(date).diff(today(), 'day', true)] ?? weekdayOf(date)

/** The hour after noon still counts as morning. */
export const halfDayWord = (time: string) => (Number(time.slice(0, 2)) <= 12 ? '上午' : '下午')

/** The days from the first of this month until today, or until 99 days from now. */
export function reportDays(isMaxToday: boolean): Day[] {
  const today = dayjs().startOf('day')
  const first = 1 - today.date()
  return Array.from({ length: (isMaxToday ? 0 : 99) - first + 1 }, (_, index) => {
    const date = dayOf(today.add(first + index, 'day'))
    return { week: dayWord(date), date }
  })
}
