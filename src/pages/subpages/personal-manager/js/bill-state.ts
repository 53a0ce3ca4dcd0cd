import { dictTypes } from '@/common/js/dictionary'
import { statesOf } from '@/common/record'
import { stillAt } from '@/composables/changes'
import { APIPersonal } from '@/network/apis/personal'

const colors = { 4: 3, 5: 2, 6: 3, 7: 3 }

/** How it stands that somebody joins or leaves. */
export const billState = statesOf(dictTypes.systemStaffFlowStatus, colors)
/** In lists -1 and -2 are red as well. */
export const billRowState = statesOf(dictTypes.systemStaffFlowStatus, { ...colors, [-1]: 3, [-2]: 3 })

/** Whether a leaving has not been handed in yet. */
export const isLeaveDraft = stillAt(APIPersonal.leaveRegisterDetail, 'flowStatus', 1)
