import { dictTypes } from '@/common/js/dictionary'
import { statesOf } from '@/common/record'

/** How an accident stands. */
export const accidentStatusInfo = statesOf(dictTypes.safeAccidentStatus, { 3: 3, 7: 3, 10: 3, 14: 4 }, '未知')
