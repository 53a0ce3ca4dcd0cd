import { showFailure } from '@/common/failure'
import type { Params, RequestError } from '@/network/request'
import { ask, toast } from '@/runtime'
import type { Id } from '@/store'
import { noteChange, noteFailure } from './changes'

/** Deletes a record after the user has confirmed it. */
export function useRemoval(remove: (parameter: Params) => Promise<unknown>, question = '是否删除') {
  return async ({ id }: { id: Id }) => {
    if (!(await ask(question))) return
    const uncover = toast.sending()
    try {
      await remove({ id })
      toast.info('删除成功')
      noteChange()
    } catch (error) {
      noteFailure(error as RequestError)
      showFailure(error)
    } finally {
      uncover()
    }
  }
}
