import { showFailure } from '@/common/failure'
import { ask, toast, usePage, type Page } from '@/runtime'

export interface Submission<T> {
  /** Says what is missing; nothing is asked or sent then. */
  check?: () => string | undefined | false
  /** The question before it is sent; an empty text asks nothing. */
  ask?: string
  /** Uploads and sends. What has been uploaded before is not uploaded again after a failure. */
  send: () => Promise<T>
  done?: string
  /** What follows instead of telling the opener and leaving. */
  then?: (answer: T) => void | Promise<void>
}

/** A page sends one thing at a time: a bill that has just been held cannot be handed in as another one. */
const busyPages = new WeakSet<Page>()

/**
 * The road of everything that is written: check, ask, cover the screen, send, say so, tell the opener, leave. The page is
 * busy from the first tap until it has gone, so nothing is sent twice, and a failure leaves it as it was.
 */
export function useSubmit<T>({ check, ask: question = '是否提交？', send, done = '提交成功', then }: Submission<T>) {
  const page = usePage()

  const leave = () => {
    page.answer('refreshList')
    return page.closeSoon()
  }

  async function run() {
    const missing = check?.()
    if (missing) return toast.info(missing)
    if (question && !(await ask(question))) return
    const uncover = toast.maskLoading()
    try {
      const answer = await send()
      uncover()
      if (done) toast.info(done)
      await (then ? then(answer) : leave())
    } catch (error) {
      showFailure(error)
    } finally {
      uncover()
    }
  }

  return async () => {
    if (busyPages.has(page)) return
    busyPages.add(page)
    await run().finally(() => busyPages.delete(page))
  }
}
