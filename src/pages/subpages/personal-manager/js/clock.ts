import dayjs from 'dayjs'
import { dayOf, momentOf, today } from '@/common/period'
import { APIPersonManager, type ClockTimeRange } from '@/network/apis/person-manager'
import type { RequestError } from '@/network/request'
import { ownStaffId } from '@/store'

const at = (time: string) => dayjs(momentOf(time)).valueOf()

/** A shift window with the day that it belongs to, which may be yesterday or tomorrow. */
export type DayRange = ClockTimeRange & { workDay: string }

/**
 * Some platforms refuse a day without shifts: for another day than today the answer is undefined then. One whose shifts are
 * known is not refused for that, but because the platform is busy.
 */
export async function rangesOf(workDay: string, known?: DayRange[]): Promise<DayRange[] | undefined> {
  try {
    const { data } = await APIPersonManager.clockDetail({ staffId: ownStaffId(), workDay })
    return (data ?? []).map((range) => ({ ...range, workDay }))
  } catch (error) {
    if (workDay === today() || known || !(error as RequestError).isVerdict) throw error
    return undefined
  }
}

/** The ids are those of the plan: each night has the same ones. */
export const isSameRange = (one: ClockTimeRange, other: ClockTimeRange) =>
  one.durationId === other.durationId &&
  one.durationItemId === other.durationItemId &&
  one.beginTime === other.beginTime

export const holds = (range: ClockTimeRange, now: number) =>
  at(range.upWorkBeforeTime) < now && now < at(range.downWorkAfterTime)

/**
 * The shift window that counts now: the last one that holds, otherwise the one whose start is nearest. Whoever has worked
 * and can go clocks out first, and a shift of tomorrow waits until today's have been clocked out of.
 */
export function rangeAt(ranges: readonly DayRange[], now: number): DayRange | undefined {
  const today = dayOf(now)
  const holding = ranges.filter((range) => holds(range, now))
  const ending = holding.find(
    ({ beginAttendantTime, endAttendantTime, downWorkBeforeTime }) =>
      beginAttendantTime && !endAttendantTime && at(downWorkBeforeTime) < now,
  )
  const isAtWork = holding.some(({ workDay, endAttendantTime }) => workDay === today && !endAttendantTime)
  const due = isAtWork ? holding.filter(({ workDay }) => workDay <= today) : holding
  const away = (range: DayRange) => Math.abs(at(range.upWorkBeforeTime) - now)
  return ending ?? due[due.length - 1] ?? [...ranges].sort((one, other) => away(one) - away(other))[0]
}

export interface ClockState {
  text: string
  color: 'grey' | 'green' | 'orange' | 'blue'
  /** What a tap sends: 1 clocks in, 2 clocks out. Without it a tap does nothing. */
  clickType?: 1 | 2
  /** Asked before it is sent. */
  question?: string
  isDone?: boolean
}

const clockIn = { text: '上班打卡', clickType: 1 } as const
const clockOut = { text: '下班打卡', clickType: 2 } as const

/** What the time allows. Clocking out needs no earlier clock-in, which may have been forgotten. */
function stateAt(range: ClockTimeRange, now: number): ClockState {
  const tolerance = (range.floatTime ?? 0) * 60_000
  if (range.endAttendantTime) return { text: '已签退', color: 'blue', isDone: true }
  if (now >= at(range.downWorkAfterTime)) return { text: clockOut.text, color: 'grey' }
  if (now > at(range.downWorkBeforeTime))
    return now < at(range.endTime) - tolerance
      ? { ...clockOut, color: 'orange', question: '未到下班签退时间，确认是否现在签退？' }
      : { ...clockOut, color: 'green' }
  if (range.beginAttendantTime) return { text: '已签到', color: 'blue', isDone: true }
  if (now <= at(range.upWorkBeforeTime) || now >= at(range.upWorkAfterTime))
    return { text: clockIn.text, color: 'grey' }
  return { ...clockIn, color: now < at(range.beginTime) + tolerance ? 'green' : 'orange' }
}

/** What the clock button offers; outside the attendance areas it only says what it is for. */
export function clockState(range: ClockTimeRange | undefined, now: number, isInside: boolean): ClockState {
  const state: ClockState = range ? stateAt(range, now) : { text: '', color: 'grey' }
  return isInside || !state.clickType ? state : { text: state.text, color: 'grey' }
}

const greetings = [
  [1, '晚上好'],
  [8, '早上好'],
  [11, '上午好'],
  [13, '中午好'],
  [19, '下午好'],
] as const

export const greeting = (hour: number) => greetings.find(([until]) => hour < until)?.[1] ?? '晚上好'
