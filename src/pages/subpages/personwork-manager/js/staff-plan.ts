import dayjs from 'dayjs'
import { dayAfter, weekdays } from '@/common/period'
import type { UsualWork, WorkShift } from '@/network/apis/person-manager'
import type { StaffMember } from '@/network/apis/user-manager'
import type { WorkRange } from './work-range'

/** A day of the week, or of a cycle that starts over and over. */
export interface PlanDay {
  name: string
  weekDay?: number
  serialDay?: number
  /** 1 is a day off. */
  rest: number
}

/** What the first step of a new plan hands to the second. */
export interface StaffPlanForm {
  title: string
  span: [first: string, last: string]
  panType: string
  /** 1 repeats a week, 2 a cycle. */
  classType: number
  shift: WorkShift
  fixWorkDay: PlanDay[]
  roundWorkDay: PlanDay[]
}

/** Somebody in a new plan; without a range until theirs is known. */
export interface PlannedPerson extends StaffMember, UsualWork, Partial<WorkRange> {
  taskTypeId?: string
}

export const workWeek = (): PlanDay[] =>
  weekdays.map((name, index) => ({ name: `周${name}`, weekDay: index + 1, rest: 0 }))

/** A cycle of so many days. Those that it has already stay as they are; of the others every sixth is a day off. */
export const workCycle = (length: number, days: readonly PlanDay[] = []): PlanDay[] =>
  Array.from({ length }, (_, index) => {
    const serialDay = index + 1
    return days[index] ?? { name: `第${serialDay}天`, serialDay, rest: serialDay % 6 ? 0 : 1 }
  })

/** The first day on which somebody works; a plan can begin with days off. */
export function firstWorkDay({ span, classType, fixWorkDay, roundWorkDay }: StaffPlanForm) {
  const [first, last] = span
  const [pattern, begin] = classType === 1 ? [fixWorkDay, dayjs(first).day() + 6] : [roundWorkDay, 0]
  const daysOff = pattern.findIndex((_, index) => !pattern[(begin + index) % pattern.length]!.rest)
  const day = dayAfter(first, Math.max(daysOff, 0))
  return day > last ? first : day
}
