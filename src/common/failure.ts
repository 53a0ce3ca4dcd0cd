import { isLoginExpired, type RequestError } from '@/network/request'
import { ask, toast } from '@/runtime'

/**
 * Why a call failed. Anything but a failed call is a fault of ours and goes to the console as well. That the login has ended
 * is told by a question of its own.
 */
function reasonOf(error: unknown) {
  const { errMsg, code } = error as Partial<RequestError>
  if (errMsg === undefined) console.error(error)
  return errMsg || (isLoginExpired(code) ? '' : '系统异常')
}

/** Tells the user that what they have just done has failed. */
export const showFailure = (error: unknown) => toast.info(reasonOf(error))

/** Tells them of what the app has asked for by itself. */
export const mentionFailure = (error: unknown) => toast.aside(reasonOf(error))

/** Says why a photo of a face is no use; what the platform explains at length waits until it has been read. */
export function showFaceFailure(error: unknown) {
  const { code, errMsg } = error as Partial<RequestError>
  if (code === 491) void ask({ title: '系统提示', content: errMsg, showCancel: false })
  else showFailure(error)
}
