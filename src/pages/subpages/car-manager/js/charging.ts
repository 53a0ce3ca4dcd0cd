import dayjs from 'dayjs'
import { monthRange } from '@/common/period'

/** The platform's charging records want the minutes of a time without a leading zero. */
export function chargingRange(month: string) {
  const [beginTime, endTime] = monthRange(month).map((time) => dayjs(time).format('YYYY-MM-DD HH:m:ss'))
  return { beginTime, endTime }
}
