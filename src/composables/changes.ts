import { nextTick, ref, watch } from 'vue'
import { hasValue } from '@/common/js/util'
import { today } from '@/common/period'
import type { Params, RequestError } from '@/network/request'
import { toast, type Page } from '@/runtime'
import type { Id } from '@/store'
import type { Loadable } from './use-latest'

/** They count what has been changed on the platform, by the user and by others: everything that lists records watches them. */
const changes = ref(0)
const news = ref(0)

/** `useSubmit` and `useRemoval` call it by themselves. */
export const noteChange = () => void changes.value++

/** Somebody else has changed something. */
export const noteNews = () => void news.value++

/**
 * What has failed may have arrived, or somebody else may have been faster: the lists show how things stand. What got no
 * answer may also arrive later, so those that are out of sight ask once more when the user comes back to look.
 */
export function noteFailure({ lost, isVerdict }: RequestError) {
  if (lost || isVerdict) noteChange()
  if (lost) void nextTick(noteNews)
}

/**
 * Runs after each change, and when a new day has begun, until the page or component that called it is gone. It hears
 * whether the user has made the change.
 */
export const onChange = (listener: (isOwn: boolean) => void) =>
  watch([changes, news, today], ([count], [before]) => listener(count !== before))

/**
 * Keeps answers true that are no lists: each stays until the new one is there. Not for what a form is filled from. What is
 * about today alone has been emptied by the new day, and asks by itself.
 */
export function followChanges(...answers: Loadable[]) {
  const renew = (some: Loadable[]) => some.forEach(({ reload }) => reload({ isQuiet: true }))
  watch([changes, news], () => renew(answers))
  watch(today, () => nextTick(() => renew(answers.filter(({ answered }) => answered))))
}

/**
 * The same for what a page is about, which can hold the form that changes it. What others have done shows when the user
 * acts, so that nothing goes from under their fingers.
 */
export const followOwnChanges = ({ reload }: Loadable) => onChange((isOwn) => isOwn && reload({ isQuiet: true }))

/** Somebody else has been faster, or the user on another phone. */
export const goneOn: RequestError = { errMsg: '该记录已处理', isVerdict: true }

/** What has gone on since it was listed takes no entries any more: its form closes before anybody fills it in. */
export function giveUp(page: Page) {
  toast.info(goneOn.errMsg)
  noteChange()
  page.close()
}

/** The record that a list has led to. Where the platform has none any more, somebody else has deleted it: the list is old. */
export async function recordOf<T>(answer: Promise<{ data?: T }>) {
  const { data } = await answer.catch((error: RequestError) => {
    if (error.isVerdict) noteNews()
    throw error
  })
  if (!data) noteNews()
  return data
}

/**
 * Asks the platform whether a record still stands where a list had it: lists are hours old, and several people share them.
 * Undefined for one that has no id yet, and where the answer does not say. For `isOpen` of `useSubmit`, and for
 * `useRemoval`; `holds` looks at a record that is there already, for `useStored`.
 */
export function stillAt<T extends object>(
  load: (parameter: Params) => Promise<{ data?: T }>,
  field: keyof T,
  ...states: readonly number[]
) {
  const holds = (record?: T) => (hasValue(record?.[field]) ? states.includes(Number(record![field])) : undefined)
  const ask = async (id?: Id) => (hasValue(id) ? holds((await load({ id })).data) : undefined)
  return Object.assign(ask, { holds })
}
