import { watch, type Ref } from 'vue'
import { showFailure } from '@/common/failure'
import { hasValue } from '@/common/js/util'
import { isLoginExpired, type RequestError } from '@/network/request'
import { ask, emitApp, openPage, toast, usePage, type Page, type PageParams, type Question } from '@/runtime'
import { goneOn, noteChange, noteFailure } from './changes'
import { allEntered } from './entering'
import { uploadsLeft } from './photos'
import { showEntry } from './use-period'

export interface Submission<T> {
  /** Says what is missing; nothing is asked or sent then. */
  check?: () => string | undefined | false
  /** The question before it is sent; an empty text asks nothing. Who has more to ask answers whether to go on. */
  ask?: Question | string | (() => Promise<boolean>)
  /**
   * Uploads, then reads the form and sends it. What has been uploaded before is not uploaded again after a failure. The
   * answer is false when the user would rather not, once they know more: then nothing follows.
   */
  send: () => Promise<T | false>
  /**
   * Looks whether it has been done: what came of it, false where it has not, undefined where nobody can tell. It decides
   * what follows a try that got no answer. Without it the user is asked before something is made a second time.
   */
  find?: () => Promise<T | false | undefined>
  /**
   * Whether the stored record still waits for this; undefined where it is new. It is asked right before each sending: what
   * has gone on elsewhere is not sent from an old view. After a try without an answer it stands in for `find`.
   */
  isOpen?: () => Promise<boolean | undefined>
  /** Said when it does not. */
  gone?: string
  /** The site, vehicle or record that it is about, where the page can turn to another one. */
  about?: () => unknown
  /**
   * The `hostId` of the page on which the form began, where it has several. The user can go back to that and on again, and
   * nobody knows any better by then whether it has been sent.
   */
  begunOn?: string
  /**
   * What is entered for this one alone, each with what the next one begins with. A page that stays begins anew once this has
   * been sent. It also does when the user turns to another while nobody knows whether it has; what they have entered since
   * that try is about the next one then, and stays.
   */
  next?: () => [Ref, unknown][]
  /** The page with the records that are made here, where it is not the one that follows. */
  records?: string
  /** The moment under which this one is listed there. A list that is open shows it then; without one it stays as it is. */
  moment?: () => string | undefined
  /** It moves a machine: no list gets old by it, and whoever wants it again means it. */
  isCommand?: boolean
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

type Next = Submission<unknown>['next']
const entriesOf = (next: Next) =>
  (next?.() ?? []).map(([{ value }]): unknown => (Array.isArray(value) ? [...(value as unknown[])] : value))
function beginNext(next: Next, sent: unknown[]) {
  next?.().forEach(([entry, empty], index) => {
    const gone = sent[index]
    if (Array.isArray(gone)) entry.value = (entry.value as unknown[]).filter((one) => !gone.includes(one))
    else if (entry.value === gone) entry.value = empty
  })
}

/** What may have arrived though no answer came, by its form and what it was about, with what was entered for it. */
const doubts = new Map<string, { lost: RequestError['lost']; entered: unknown[] }>()
const nameOf = ({ hostId }: Page, { begunOn = hostId }: { begunOn?: string }, subject: unknown) =>
  `${begunOn} ${subject}`

/** What cannot be read would be missing in the record, although it stands in the form. */
function wrongEntry({ hostId }: Page) {
  const field = document.querySelector<HTMLElement>(`#${hostId} [aria-invalid='true']`)
  field?.focus()
  return field && '请输入数字'
}

/** Sends what a page has to send, with all that `useSubmit` promises. */
export async function submitFrom<T>(page: Page, submission: Submission<T>) {
  if (busyPages.has(page)) return
  busyPages.add(page)
  await run(page, submission).finally(() => busyPages.delete(page))
}

async function run<T>(page: Page, submission: Submission<T>) {
  const { check, about, next, isCommand } = submission
  await Promise.resolve(allEntered(page)).finally(toast.loading())
  const missing = check?.() || wrongEntry(page)
  if (missing) return toast.info(missing)

  const matter = nameOf(page, submission, about?.())
  const doubt = doubts.get(matter)
  let sent: Sent<T> | undefined
  try {
    sent = await attempt(submission, doubt?.lost)
  } catch (error) {
    const { lost, isVerdict, errMsg } = error as RequestError
    if (lost && !isCommand) doubts.set(matter, { lost, entered: entriesOf(next) })
    if (!isCommand) noteFailure(error as RequestError)
    if (lost) toast.info('没有收到答复，可能已提交成功')
    else showFailure(doubt && isVerdict ? { errMsg: `上次提交可能已成功。${errMsg}` } : error)
  }
  if (!sent) return
  doubts.delete(matter)
  await goOn(page, submission, sent)
}

interface Sent<T> {
  answer: T
  /** What an earlier try seems to have done. */
  found?: string
}

/** Finds out what has become of the last try, asks the user, and sends; undefined when they would rather not. */
async function attempt<T>(submission: Submission<T>, doubt: RequestError['lost']): Promise<Sent<T> | undefined> {
  const { send, find, isOpen, gone = goneOn.errMsg, meanwhile = uploadText } = submission
  function covered<A>(act: () => Promise<A>) {
    const uncover = toast.sending(meanwhile)
    return act().finally(uncover)
  }

  const found = doubt && (find || isOpen) ? await covered(() => look(submission)) : undefined
  // That a record has gone on says nothing about who has done it.
  if (found) return { answer: found, found: find ? '上次提交已成功，本次未重复提交' : `上次提交可能已成功。${gone}` }
  if (!(await isWanted(submission, doubt === 'record' && found === undefined))) return undefined
  const answer = await covered(async () => {
    // Without `find`, that has just been asked.
    if ((!doubt || find) && (await told(isOpen)) === false) throw { ...goneOn, errMsg: gone }
    return send()
  })
  return answer === false ? undefined : { answer }
}

/** The platform's word counts; no answer says nothing. Without a login nothing more is sent. */
async function told<A>(question?: () => Promise<A>) {
  try {
    return await question?.()
  } catch (error) {
    const { isVerdict, code } = error as RequestError
    if (isVerdict || isLoginExpired(code)) throw error
    return undefined
  }
}

/** Who asks only whether a record is open wants no answer of what has been done. */
async function look<T>({ find, isOpen }: Submission<T>): Promise<T | false | undefined> {
  if (find) return told(find)
  const waits = await told(isOpen)
  return waits === undefined ? undefined : !waits && ({} as T)
}

const recordsOf = <T>({ records, leave }: Submission<T>) => records ?? (leave ? leave.to : undefined)

async function isWanted<T>(submission: Submission<T>, mayExist: boolean) {
  const { ask: question = '是否提交？', moment } = submission
  const records = recordsOf(submission)
  const sendAgain: Question = {
    title: '可能已提交成功',
    content: '上次提交没有收到答复，重新提交可能会产生重复的记录。',
    confirmText: '重新提交',
    look: records ? { text: '查看记录', open: () => openPage(records, { entered: moment?.() }) } : undefined,
  }
  if (mayExist && !(await ask(sendAgain))) return false
  return typeof question === 'function' ? question() : mayExist || !question || ask(question)
}

/** Nothing that follows a success can make a failure of it. */
async function goOn<T>(page: Page, submission: Submission<T>, { answer, found }: Sent<T>) {
  const { done = '提交成功', isCommand, emit, moment, next, then, leave = {} } = submission
  toast.info(found ?? done)
  if (!isCommand) noteChange()
  if (emit) emitApp(emit)
  const entered = moment?.()
  const address = recordsOf(submission)
  if (address && entered) showEntry({ address, moment: entered })
  if (!leave) beginNext(next, entriesOf(next))
  await then?.(answer)
  if (!leave) return
  const { after = 1000, pages, to, params } = leave
  await new Promise((resolve) => setTimeout(resolve, after))
  if (to) page.replace(to, { entered, ...params })
  else page.close(pages)
}

/**
 * The road of everything that is written: wait for what is still being entered, check, ask, cover the screen, send, say so,
 * make lists ask anew, leave. The page is busy from the first tap until it has gone, so nothing is sent twice, and a failure
 * leaves it as it was.
 */
export function useSubmit<T>(submission: Submission<T>) {
  const page = usePage()
  const { about, next } = submission
  let last: unknown
  if (about && next)
    watch(about, (subject, before) => {
      // As long as nothing is chosen, it can still be the same one.
      last = hasValue(before) ? before : last
      const doubt = doubts.get(nameOf(page, submission, last))
      if (doubt && hasValue(subject) && subject !== last) beginNext(next, doubt.entered)
    })
  return () => submitFrom(page, submission)
}
