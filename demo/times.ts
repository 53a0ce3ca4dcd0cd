import dayjs, { type ManipulateType } from 'dayjs'

export const day = 24 * 60 * 60_000

const write = (moment: dayjs.ConfigType) => dayjs(moment).format('YYYY-MM-DD HH:mm:ss')

/** A time as the platform writes it, so many milliseconds from now. */
export const time = (offset = 0) => write(Date.now() + offset)
export const date = (offset = 0) => time(offset).slice(0, 10)

/** The days from so many before today to so many after it. */
export const days = (before = 1, after = 30) =>
  Array.from({ length: before + after + 1 }, (_, index) =>
    dayjs()
      .add(index - before, 'day')
      .format('YYYY-MM-DD'),
  )

/**
 * So many moments of this day, month or year up to now, the newest first. They are never in the future, and on the first
 * of a month they lie closer together.
 */
export function soFar(unit: ManipulateType, count: number): string[] {
  const begun = dayjs().startOf(unit).valueOf()
  const gone = Date.now() - begun
  return Array.from({ length: count }, (_, index) => write(begun + (gone * (count - index)) / count))
}
