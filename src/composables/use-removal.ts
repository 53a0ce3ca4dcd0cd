import type { Params, RequestError } from '@/network/request'
import { bringCode, usePage } from '@/runtime'
import type { Id } from '@/store'
import { goneOn } from './changes'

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
  return async ({ id }: { id: Id }) => {
    // Most people only read a list.
    const code = await bringCode(() => import('./use-submit'))
    await code?.submitFrom(page, {
      ask: question,
      async send() {
        if (!(await isOpen(id))) throw goneOn
        return remove({ id }).catch(async (error: RequestError) => {
          // Whoever tried again would hit the next row, which has taken the place of this one.
          const isGone = error.lost && !(await isOpen(id).catch(({ isVerdict }: RequestError) => !isVerdict))
          if (!isGone) throw error
          return {}
        })
      },
      about: () => id,
      done: '删除成功',
      leave: false,
    })
  }
}
