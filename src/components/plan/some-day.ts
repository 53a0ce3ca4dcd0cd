import { dayAfter } from '@/common/period'

/**
 * Whether there is a plan in a span, where the platform tells it for one day at a time. Most plans are made for some weeks;
 * nobody looks further ahead.
 */
export const onSomeDay =
  (isPlanned: (day: string) => Promise<boolean>) =>
  async (first: string, last: string): Promise<boolean | undefined> => {
    const end = dayAfter(first, 31)
    for (let day = first; day <= last && day < end; day = dayAfter(day, 1)) if (await isPlanned(day)) return true
    return last < end ? false : undefined
  }
