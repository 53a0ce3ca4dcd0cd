import type { StaffMember } from '@/network/apis/user-manager'
import type { DictEntry } from '@/store'

/** What a search for events is narrowed to. */
export interface EventFilter {
  state?: DictEntry
  managerUser?: StaffMember
  startDate: string
  endDate: string
}
