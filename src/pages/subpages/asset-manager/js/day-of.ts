import { $util } from '@/common/js/util'

/** The day of a moment; a missing one has none. */
export const dayOf = (moment?: string | number) => (moment ? $util.dateFormatter(moment) : '')
