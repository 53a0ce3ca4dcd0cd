import { dictTypes, getSystemDictText } from '@/common/js/dictionary'
import type { State } from '@/components/list/state-colors'

const stateOf =
  (dictType: string, types: Record<string, number>) =>
  (status: unknown): State => ({
    type: types[String(status)] ?? 1,
    title: getSystemDictText(dictType, status) || '未知',
  })

export const applyStatusInfo = stateOf(dictTypes.assetApplyApproveStatus, { 2: 2, 3: 3 })
export const registerStatusInfo = stateOf(dictTypes.assetRegisterApproveStatus, { 0: 5, 2: 2, 3: 3 })
export const inspectionStatusInfo = stateOf(dictTypes.assetInspectRegisterStatus, { 1: 2 })
