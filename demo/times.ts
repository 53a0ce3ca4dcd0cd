import dayjs, { type ManipulateType } from 'dayjs'

export const minute = 60_000
export const hour = 60 * minute
export const day = 24 * hour

/** A new world writes thousands of times, for which a formatter is too slow. */
function write(moment: number): string {
  const on = new Date(moment)
  const [month, day, ...rest] = [on.getMonth() + 1, on.getDate(), on.getHours(), on.getMinutes(), on.getSeconds()].map(
    (part) => String(part).padStart(2, '0'),
  )
  return `${on.getFullYear()}-${month}-${day} ${rest.join(':')}`
}

/** The moment that is being told of, while a new world lives through its past. */
let told: number | undefined
export const now = () => told ?? Date.now()

/** What is done here was done at an earlier moment, and is written down with its time. */
export function backAt<T>(moment: string, act: () => T): T {
  told = dayjs(moment).valueOf()
  try {
    return act()
  } finally {
    told = undefined
  }
}

/** A time as the platform writes it, so many milliseconds from now. */
export const time = (offset = 0) => write(now() + offset)
export const date = (offset = 0) => time(offset).slice(0, 10)

/** The days from so many before today to so many after it. */
export const days = (before = 1, after = 30) =>
  Array.from({ length: before + after + 1 }, (_, index) =>
    dayjs()
      .add(index - before, 'day')
      .format('YYYY-MM-DD'),
  )

/**
 * So many moments back from now, one every so often and none in the future. At least some lie within this month (or day),
 * however young it is.
 */
export function past(count: number, every: number, unit: ManipulateType = 'month', some = 3): string[] {
  const now = Date.now()
  const begun = dayjs().startOf(unit).valueOf()
  return Array.from({ length: count }, (_, index) => {
    const moment = now - (index + 1) * every
    return write(index < some ? Math.max(moment, begun + ((now - begun) * (some - index)) / (some + 1)) : moment)
  })
}

/** The moments from the begin of one day to that of another, one every so often, the latest first. */
export function between(from: string, until: string, every: number): string[] {
  const [begin, end] = [from, until].map((one) => dayjs(one).valueOf()) as [number, number]
  return Array.from({ length: Math.floor((end - begin) / every) }, (_, index) => write(end - (index + 0.5) * every))
}

/** So long after a moment. */
export const shifted = (moment: string, length: number) => write(dayjs(moment).valueOf() + length)
/** The same, but not in the future. */
export const after = (moment: string, length: number) => write(Math.min(Date.now(), dayjs(moment).valueOf() + length))
