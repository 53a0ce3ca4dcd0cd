/**
 * Who works when and where: one record for each person and day, in the table "plan items". A day without one is free. Plans
 * write these records; live maps, clocking in, the attendance of a month and the list of the day all read them.
 */
export interface PlanItem {
  id: string
  staffId: string
  /** "YYYY-MM-DD". */
  workDay: string
  /** The shift, a record of "shifts". */
  durationId: string
  /** What is done, as codes of `personwork_work_plan-work_type` with commas between them. */
  workTypes: string
  /** The grids and sites of the work range, as ids with commas between them; they are also the places to clock in at. */
  gridIds: string
  sanitationIds: string
  /** When and where the person clocked in and out. Change an item in place, so that it keeps them. */
  beginAttendantTime?: string
  beginAttendantAddress?: string
  endAttendantTime?: string
  endAttendantAddress?: string
}
