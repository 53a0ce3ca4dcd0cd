import dayjs from 'dayjs'

/** How the platform reads a span of time: its first and last second. */
const span = (first: dayjs.Dayjs, last: dayjs.Dayjs) =>
  [first.startOf('day'), last.endOf('day')].map((time) => time.format('YYYY-MM-DD HH:mm:ss')) as [string, string]

export const thisMonth = () => dayjs().format('YYYY-MM')
export const today = () => dayjs().format('YYYY-MM-DD')
export const monthRange = (month: string) => span(dayjs(month).startOf('month'), dayjs(month).endOf('month'))
export const dayRange = (first: string, last = first) => span(dayjs(first), dayjs(last))
/** The span that a month ("YYYY-MM") or a day stands for. */
export const periodRange = (period: string) => (period.length > 7 ? dayRange(period) : monthRange(period))
