import { dayRange, today } from '@/common/period'
import { openPage } from '@/runtime'

/** The events of today, whichever day it is by now. */
export function openEventsOfToday() {
  const [startDate, endDate] = dayRange(today())
  openPage('/pages/subpages/board/event-heat-board/board-event-list/board-event-list', { type: 1, startDate, endDate })
}
