import { dateFormatter, periodRange } from '@/common/period'

/** The platform's charging records want the minutes of a time without a leading zero. */
export function chargingRange(month: string) {
  const [beginTime, endTime] = periodRange(month).map((time) => dateFormatter(time, 'YYYY-MM-DD HH:m:ss'))
  return { beginTime, endTime }
}
