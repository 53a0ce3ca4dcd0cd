import { showFailure } from '@/common/failure'
import type { RequestError } from '@/network/request'
import { ask, emitApp, toast, usePage, type Page, type PageParams, type Question } from '@/runtime'
import { noteChange } from './changes'

export interface Submission<T> {
  /** Says what is missing; nothing is asked or sent then. */
  check?: () => string | undefined | false
  /** The question before it is sent; an empty text asks nothing. Who has more to ask answers whether to go on. */
  ask?: Question | string | (() => Promise<boolean>)
  /**
   * Uploads and sends. What has been uploaded before is not uploaded again after a failure. The answer is false when the
   * user would rather not, once they know more: then nothing follows.
   */
  send: () => Promise<T | false>
  /** Said while it is being sent. */
  meanwhile?: () => string
  /** Said when it has been sent; an empty text says nothing. */
  done?: string
  /** An event of the app, which hosted web pages may hear too. */
  emit?: string
  /** How the page is left: after so many milliseconds, with pages below it, for another page; false stays. */
  leave?: { after?: number; pages?: number; to?: string; params?: PageParams } | false
  /** What else follows, before the page is left. */
  then?: (answer: T) => void | Promise<void>
}

/** A page sends one thing at a time: a bill that has just been held cannot be handed in as another one. */
const busyPages = new WeakSet<Page>()

/**
 * The road of everything that is written: check, ask, cover the screen, send, say so, make lists ask anew, leave. The page is
 * busy from the first tap until it has gone, so nothing is sent twice, and a failure leaves it as it was.
 */
export function useSubmit<T>(submission: Submission<T>) {
  const { check, ask: question = '是否提交？', send, meanwhile, done = '提交成功', then } = submission
  const { emit, leave = {} } = submission
  const page = usePage()
  const isWanted = () => (typeof question === 'function' ? question() : !question || ask(question))

  async function go({ after = 1000, pages, to, params }: Exclude<typeof leave, false>) {
    await new Promise((resolve) => setTimeout(resolve, after))
    if (to) page.replace(to, params)
    else page.close(pages)
  }

  async function run() {
    const missing = check?.()
    if (missing) return toast.info(missing)
    let uncover = () => {}
    try {
      if (!(await isWanted())) return
      uncover = toast.sending(meanwhile?.())
      const answer = await send()
      uncover()
      if (answer === false) return
      if (done) toast.info(done)
      noteChange()
      if (emit) emitApp(emit)
      await then?.(answer)
      if (leave) await go(leave)
    } catch (error) {
      // Somebody else may have been faster: the lists show how things stand, and the form stays.
      if ((error as RequestError).isVerdict) noteChange()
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
