import dayjs from 'dayjs'

const weekdays = ['星期天', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']
const near: Record<number, string> = { 0: '今天', 1: '明天', 2: '后天' }

export interface Day {
  week: string
  date: string
}

/** The days from the first of this month until today, or until 99 days from now. */
export function reportDays(isMaxToday: boolean): Day[] {
  const today = dayjs().startOf('day')
  const first = 1 - today.date()
  return Array.from({ length: (isMaxToday ? 0 : 99) - first + 1 }, (_, index) => {
    const day = today.add(first + index, 'day')
    return { week: near[first + index] ?? weekdays[day.day()]!, date: day.format('YYYY-MM-DD') }
  })
}
