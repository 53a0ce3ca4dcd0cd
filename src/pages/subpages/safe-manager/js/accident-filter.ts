import type { DictEntry } from '@/store'

/** What a list of accidents is narrowed to. */
export interface AccidentFilter {
  state?: DictEntry
  startDate: string
  endDate: string
}
