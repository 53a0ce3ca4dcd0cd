import type { StaffMember } from '@/network/apis/user-manager'

/** What somebody thinks of a report before anything is done about it. */
export interface Review {
  inspect: string
  /** What is wrong with the report. */
  judgement?: string
  /** Who sees to it. */
  person?: Pick<StaffMember, 'id' | 'name' | 'mobile'>
}

export const isJudged = (inspect: unknown) => String(inspect) === '2'

/** Only what the form shows counts: what is wrong, or who sees to it. */
export const outcomeOf = ({ inspect, judgement, person }: Review): Omit<Review, 'inspect'> =>
  isJudged(inspect) ? { judgement } : { person }
