import { dictTypes, getSystemDictText } from '@/common/js/dictionary'
import type { State } from '@/common/record'

/** What was wrong with a clock-in or clock-out. */
export const abnormalText = (status: unknown) => getSystemDictText(dictTypes.personworkAttendantExceptionType, status)

const types: Record<string, number> = { 1: 2, 2: 3, 3: 3 }

/** How the request to set a day right was decided. */
export const replacementState = (status: unknown): State => ({
  type: types[String(status)] ?? 1,
  title: getSystemDictText(dictTypes.attendantAbnormalProStatus, status) || '-',
})
