import { stillAt } from '@/composables/still-at'
import { APIPersonal } from '@/network/apis/personal'

/** Whether a resignation has not been handed in yet. */
export const isLeaveDraft = stillAt(APIPersonal.leaveRegisterDetail, 'flowStatus', 1)
