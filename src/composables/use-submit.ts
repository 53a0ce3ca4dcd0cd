import { showFailure } from '@/common/failure'
import type { RequestError } from '@/network/request'
import { ask, emitApp, openPage, toast, usePage, type Page, type PageParams, type Question } from '@/runtime'
import { noteChange, noteFailure } from './changes'
import { allEntered } from './entering'
import { uploadsLeft } from './photos'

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
  /**
   * Looks whether it has been done, where an earlier answer was lost; then it is not sent again. Without it the user is
   * asked before the same record could be made a second time.
   */
  find?: () => Promise<T | false>
  /** The page with the records that are made here, where it is not the one that follows. */
  records?: string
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

const uploadText = () => (uploadsLeft.value ? `图片上传中，还剩${uploadsLeft.value}张` : '')

/** A page sends one thing at a time: a bill that has just been held cannot be handed in as another one. */
const busyPages = new WeakSet<Page>()

/** What has been sent from them may have arrived, though no answer came. */
const uncertainPages = new WeakMap<Page, RequestError['lost']>()

const sendAgain = (records?: string): Question => ({
  title: '可能已提交成功',
  content: '上次提交没有收到答复，重新提交可能会产生重复的记录。',
  confirmText: '重新提交',
  look: records ? { text: '查看记录', open: () => openPage(records) } : undefined,
})

/**
 * The road of everything that is written: wait for what is still being entered, check, ask, cover the screen, send, say so,
 * make lists ask anew, leave. The page is busy from the first tap until it has gone, so nothing is sent twice, and a failure
 * leaves it as it was.
 */
export function useSubmit<T>(submission: Submission<T>) {
  const { check, ask: question = '是否提交？', send, meanwhile, done = '提交成功', then } = submission
  const { find, emit, leave = {}, records = (leave && leave.to) || undefined } = submission
  const page = usePage()

  async function isWanted() {
    const mayExist = !find && uncertainPages.get(page) === 'record'
    if (mayExist && !(await ask(sendAgain(records)))) return false
    return typeof question === 'function' ? question() : mayExist || !question || ask(question)
  }

  async function go({ after = 1000, pages, to, params }: Exclude<typeof leave, false>) {
    await new Promise((resolve) => setTimeout(resolve, after))
    if (to) page.replace(to, params)
    else page.close(pages)
  }

  async function run() {
    await Promise.resolve(allEntered(page)).finally(toast.loading())
    const missing = check?.()
    if (missing) return toast.info(missing)
    let uncover = () => {}
    try {
      if (!(await isWanted())) return
      uncover = toast.sending(meanwhile ?? uploadText)
      const answer = (find && uncertainPages.has(page) && (await find())) || (await send())
      uncover()
      if (answer === false) return
      uncertainPages.delete(page)
      if (done) toast.info(done)
      noteChange()
      if (emit) emitApp(emit)
      await then?.(answer)
      if (leave) await go(leave)
    } catch (error) {
      const { lost } = error as RequestError
      if (lost) uncertainPages.set(page, lost)
      noteFailure(error as RequestError)
      if (lost === 'record') toast.info('没有收到答复，可能已提交成功')
      else showFailure(error)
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
