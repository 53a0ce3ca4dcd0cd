import dayjs, { type ManipulateType } from 'dayjs'

export const minute = 60_000
export const hour = 60 * minute
export const day = 24 * hour

const write = (moment: dayjs.ConfigType) => dayjs(moment).format('YYYY-MM-DD HH:mm:ss')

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
 * So many moments back from now, one every so often and none in the future. At least three lie within this month (or day),
 * however young it is.
 */
export function past(count: number, every: number, unit: ManipulateType = 'month'): string[] {
  const now = Date.now()
  const begun = dayjs().startOf(unit).valueOf()
  return Array.from({ length: count }, (_, index) => {
    const moment = now - (index + 1) * every
    return write(index < 3 ? Math.max(moment, begun + ((now - begun) * (3 - index)) / 4) : moment)
  })
}

/** So long after a moment, but not in the future. */
export const after = (moment: string, length: number) => write(Math.min(Date.now(), dayjs(moment).valueOf() + length))
