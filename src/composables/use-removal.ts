import type { Params } from '@/network/request'
import { usePage } from '@/runtime'
import type { Id } from '@/store'
import { goneOn, submitFrom } from './use-submit'

/**
 * Deletes a record after the user has confirmed it. What has gone on since the list was asked for stays, and so does
 * everything of which nobody can tell.
 */
export function useRemoval(
  remove: (parameter: Params) => Promise<unknown>,
  isOpen: (id: Id) => Promise<boolean | undefined>,
  question = '是否删除',
) {
  const page = usePage()
  return ({ id }: { id: Id }) =>
    submitFrom(page, {
      ask: question,
      async send() {
        if (!(await isOpen(id))) throw goneOn
        return remove({ id })
      },
      about: () => id,
      done: '删除成功',
      leave: false,
    })
}
