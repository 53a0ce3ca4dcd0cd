/*
 * Gives a staff-flow status its colour type and dictionary text; a status missing from the table
 * gets type 1.
 */
import { dictTypes, getSystemDictText } from '@/common/js/dictionary'
import type { State } from '@/components/list/state-colors'

const types: Record<number, number> = { 4: 3, 5: 2, 6: 3, 7: 3, [-1]: 3, [-2]: 3 }

/** How a resignation stands. */
export const leaveState = (status = 0): State => ({
  type: types[status] ?? 1,
  title: getSystemDictText(dictTypes.systemStaffFlowStatus, status),
})
