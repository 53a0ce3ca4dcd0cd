import type { StaffMember } from '@/network/apis/user-manager'

/** What a search for events is narrowed to. */
export interface EventFilter {
  state?: string
  managerUser?: StaffMember
  startDate: string
  endDate: string
}
