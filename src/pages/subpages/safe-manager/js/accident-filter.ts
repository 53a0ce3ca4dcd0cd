/** What a list of accidents is narrowed to. */
export interface AccidentFilter {
  /** A code of their status. */
  state?: string
  startDate: string
  endDate: string
}
