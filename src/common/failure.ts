import type { RequestError } from '@/network/request'
import { toast } from '@/runtime'

/** Tells the user why a call failed. Anything but a failed call is a fault of ours and goes to the console as well. */
export function showFailure(error: unknown) {
  const { errMsg } = error as Partial<RequestError>
  if (errMsg === undefined) console.error(error)
  toast.info(errMsg || '系统异常')
}
