import { dictTypes } from '@/common/js/dictionary'
import { statesOf } from '@/common/record'
import { stillAt } from '@/composables/changes'
import type { MainteRule } from '@/network/apis/mainte'
import type { Params } from '@/network/request'
import type { Id } from '@/store'

export const applyStatusInfo = statesOf(dictTypes.assetApplyApproveStatus, { 2: 2, 3: 3 }, '未知')
/** A bill can be changed, handed in and deleted until it has been handed in, and again when it has been refused. */
export const isEditable = (load: (parameter: Params) => Promise<{ data?: { status?: number } }>) =>
  stillAt(load, 'status', 0, 3)

/** Whether an application is about a rule. It may write the rule's id as a text, and the rule itself as a number. */
export const covers = (ruleIds: readonly Id[] = [], { id }: MainteRule) =>
  ruleIds.some((one) => String(one) === String(id))

export const registerStatusInfo = statesOf(dictTypes.assetRegisterApproveStatus, { 0: 5, 2: 2, 3: 3 }, '未知')
export const inspectionStatusInfo = statesOf(dictTypes.assetInspectRegisterStatus, { 1: 2 }, '未知')
