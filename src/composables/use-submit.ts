import { nextTick, watch, type Ref } from 'vue'
import { showFailure } from '@/common/failure'
import { ifTold, inTime } from '@/common/in-time'
import { hasValue } from '@/common/js/util'
import { clockOf } from '@/common/period'
import type { RequestError } from '@/network/request'
import { ask, emitApp, openPage, stay, toast, usePage, type Page, type PageParams, type Question } from '@/runtime'
import { store } from '@/store'
import { goneOn, noteChange, noteFailure } from './changes'
import { entries, proposals } from './entering'
import { uploadsLeft } from './photos'
import { settled, type Loadable } from './use-latest'
import { showEntry } from './use-period'

export interface Submission<T> {
  /** What the form loads is waited for, for some seconds, and asked for again where it has failed; then it is sent without. */
  awaits?: () => readonly Loadable[]
  /** The same for what the record cannot do without. */
  needs?: () => readonly Loadable[]
  /** What the user has to look through, like check items: if it comes only now, they see it first. */
  reads?: () => readonly Loadable[]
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
   * Whether the stored record still waits for this; false only where the record itself says that it does not. It is asked
   * right before each sending: what has gone on elsewhere is not sent from an old view. After a try without an answer it
   * stands in for `find`.
   */
  isOpen?: () => Promise<boolean | undefined>
  /** Said when it does not. */
  gone?: string
  /** The site, vehicle or person that it is about, where that is not the record which the page was handed. */
  about?: () => unknown
  /** The name of the site at which this is booked. The questions say it: people go on with the form open. */
  site?: () => string | undefined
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

/** A try that may have arrived though no answer came, with what was entered for it. */
interface Doubt {
  effect: RequestError['lost']
  hostId: string
  at: number
  entered: unknown[]
}
/** By the person, the form and what it was about. */
const doubts = new Map<string, Doubt>()
const matterOf = ({ path }: Page, subject: unknown) => `${store.state.owner} ${path} ${subject}`

const hour = 3_600_000
/** Only a success ends it; in a form that has been opened anew it is another matter after a while. */
function doubtOf({ hostId }: Page, matter: string) {
  const doubt = doubts.get(matter)
  return doubt && (doubt.hostId === hostId || Date.now() - doubt.at < hour) ? doubt : undefined
}

/** What cannot be read would be missing in the record, although it stands in the form. */
function wrongEntry({ hostId }: Page) {
  const field = document.querySelector<HTMLElement>(`#${hostId} [aria-invalid='true']`)
  field?.focus()
  return field && '请输入数字'
}

/** Until the position that the user has asked for is there, the form holds the former one. */
const isMeasuring = ({ hostId }: Page) => document.querySelector(`#${hostId} [data-measuring='true']`)

/** Sends what a page has to send, with all that `useSubmit` promises. */
export async function submitFrom<T>(page: Page, submission: Submission<T>) {
  if (busyPages.has(page)) return
  busyPages.add(page)
  await run(page, submission).finally(() => busyPages.delete(page))
}

/** Lets the form fill; says what is still missing in it, or has not been seen by the user. */
async function fill<T>(page: Page, { awaits, needs, reads }: Submission<T>) {
  await entries.all(page)
  const needed = needs?.() ?? []
  const unread = (reads?.() ?? []).filter(({ answered }) => !answered)
  /** What is asked about a position begins when that has come. */
  async function located() {
    await proposals.all(page)
    await nextTick()
    await settled([needs, reads, awaits].flatMap((some) => some?.() ?? []).filter(({ loading }) => loading))
  }
  await inTime(Promise.all([settled([...needed, ...unread, ...(awaits?.() ?? [])]), located()]))
  if (unread.some(({ answered }) => answered)) return '检查内容已加载，请核对后提交'
  const missing = needed.find(({ answered }) => !answered)
  return missing && (missing.loading ? '信息加载中，请稍后提交' : '信息加载失败，请重新提交')
}

async function run<T>(page: Page, submission: Submission<T>) {
  const { check, about, next, isCommand } = submission
  const isStill = stay()
  const waiting = await fill(page, submission).finally(toast.loading())
  // Whoever has gone on to another page meanwhile does not send from there.
  if (!isStill()) return
  const missing = waiting || (isMeasuring(page) && '定位中，请稍后提交') || check?.() || wrongEntry(page)
  if (missing) return toast.info(missing)

  const matter = matterOf(page, about ? about() : page.query.ids())
  const doubt = doubtOf(page, matter)
  let sent: Sent<T> | undefined
  try {
    sent = await attempt(page, submission, doubt)
  } catch (error) {
    const { lost, isVerdict, errMsg } = error as RequestError
    if (lost && !isCommand)
      doubts.set(matter, { effect: lost, hostId: page.hostId, at: Date.now(), entered: entriesOf(next) })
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
async function attempt<T>(page: Page, submission: Submission<T>, doubt?: Doubt): Promise<Sent<T> | undefined> {
  const { send, find, isOpen, gone = goneOn.errMsg, meanwhile = uploadText } = submission
  function covered<A>(act: () => Promise<A>) {
    const uncover = toast.sending(meanwhile)
    return act().finally(uncover)
  }

  const found = doubt && (find || isOpen) ? await covered(() => look(submission)) : undefined
  // That a record has gone on says nothing about who has done it.
  if (found) return { answer: found, found: find ? '上次提交已成功，本次未重复提交' : `上次提交可能已成功。${gone}` }
  const mayExist = doubt?.effect === 'record' && found === undefined
  if (!(await isWanted(page, submission, mayExist ? doubt : undefined))) return undefined
  const answer = await covered(async () => {
    // Without `find`, that has just been asked.
    if (isOpen && (!doubt || find) && (await inTime(isOpen())) === false) throw { ...goneOn, errMsg: gone }
    return send()
  })
  return answer === false ? undefined : { answer }
}

/** Who asks only whether a record is open wants no answer of what has been done. */
async function look<T>({ find, isOpen }: Submission<T>): Promise<T | false | undefined> {
  if (find) return ifTold(find())
  const waits = await ifTold(isOpen!())
  return waits === undefined ? undefined : !waits && ({} as T)
}

const recordsOf = <T>({ records, leave }: Submission<T>) => records ?? (leave ? leave.to : undefined)

async function isWanted<T>({ hostId }: Page, submission: Submission<T>, doubt?: Doubt) {
  const { site, ask: question = { title: '是否提交？', content: site?.() }, moment } = submission
  if (doubt) {
    // In a form that has been opened anew this can as well be the next one.
    const [content, confirmText] =
      doubt.hostId === hostId
        ? ['上次提交没有收到答复，重新提交可能会产生重复的记录。', '重新提交']
        : [`${clockOf(doubt.at)}的提交没有收到答复，可能已经成功。如果是另一次，请继续提交。`, '继续提交']
    const records = recordsOf(submission)
    const isMeant = await ask({
      title: '可能已提交成功',
      content: [site?.(), content].filter(Boolean).join('\n'),
      confirmText,
      look: records ? { text: '查看记录', open: () => openPage(records, { entered: moment?.() }) } : undefined,
    })
    if (!isMeant) return false
  }
  return typeof question === 'function' ? question() : Boolean(doubt) || !question || ask(question)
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
      const doubt = doubts.get(matterOf(page, last))
      if (doubt?.hostId !== page.hostId || !hasValue(subject) || subject === last) return
      beginNext(next, doubt.entered)
      // Whoever comes back to the last one later begins anew there, too.
      doubt.hostId = ''
    })
  return () => submitFrom(page, submission)
}
