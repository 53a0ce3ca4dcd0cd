import type { Params } from '@/network/request'
import { bringCode, usePage } from '@/runtime'
import type { Id } from '@/store'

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
        if (!(await isOpen(id))) throw code.goneOn
        return remove({ id })
      },
      about: () => id,
      done: '删除成功',
      leave: false,
    })
  }
}
