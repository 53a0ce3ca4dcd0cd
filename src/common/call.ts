import { toast } from '@/runtime'
import { $util } from './js/util'

/** Calls somebody; who has no number is said to have none. */
export const call = (number?: string | number | null, missing = '暂无手机号码') =>
  number ? $util.makePhoneCall(number) : toast.info(missing)
