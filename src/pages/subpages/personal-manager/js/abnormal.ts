import { dictTypes, getSystemDictText } from '@/common/js/dictionary'
import { statesOf } from '@/common/record'

/** What was wrong with a clock-in or clock-out. */
export const abnormalText = (status: unknown) => getSystemDictText(dictTypes.personworkAttendantExceptionType, status)

/** How the request to set a day right was decided. */
export const replacementState = statesOf(dictTypes.attendantAbnormalProStatus, { 1: 2, 2: 3, 3: 3 }, '-')
