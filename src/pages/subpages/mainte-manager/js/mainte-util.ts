import { dictTypes } from '@/common/js/dictionary'
import { statesOf } from '@/common/record'

export const applyStatusInfo = statesOf(dictTypes.assetApplyApproveStatus, { 2: 2, 3: 3 }, '未知')
export const registerStatusInfo = statesOf(dictTypes.assetRegisterApproveStatus, { 0: 5, 2: 2, 3: 3 }, '未知')
export const inspectionStatusInfo = statesOf(dictTypes.assetInspectRegisterStatus, { 1: 2 }, '未知')
