import { onScopeDispose, reactive, shallowRef, toRefs, watch, type Ref, type WatchSource } from 'vue'
import { mentionFailure } from '@/common/failure'
import { inTime } from '@/common/in-time'
import { onReconnect } from './on-reconnect'

/** What a page shows while its answer is on the way, has come, or has failed. */
export interface Loadable {
  loading: boolean
  /** The last attempt failed; an answer to the same question that came before it stays. */
  failed: boolean
  /** There is an answer, which may say that there is nothing. */
  answered: boolean
  /** A failure is told, unless nobody has asked for it. */
  reload: (how?: { isQuiet?: boolean }) => void
}

/** The answer is there and holds something. */
export function holdsAnswer({ answered, data }: Loadable & { data?: unknown }) {
  const isEmpty = data === undefined || data === null || (typeof data === 'object' && !Object.keys(data).length)
  return answered && !isEmpty
}

/** Waits, for some seconds, until these have been answered or have failed; what has failed before is asked again. */
export async function settled(answers: readonly Loadable[]) {
  for (const { answered, loading, reload } of answers) if (!answered && !loading) reload({ isQuiet: true })
  const isLoading = () => answers.some(({ loading }) => loading)
  if (isLoading()) await inTime(new Promise<void>((resolve) => void watch(isLoading, () => resolve(), { once: true })))
}

/**
 * Asks now and whenever one of the watched values changes. Only the answer to the latest question counts; answers to
 * older ones, and those that come after the page has gone, are dropped. Asked again, a question keeps its answer until
 * the new one is there; another question empties it at once, so that nothing stands under the wrong name. What has failed
 * is asked again when the network or the login returns. A question about today watches `today`, unless a form is filled
 * from its answer.
 */
export function useLatest<T>(question: () => Promise<T>, watched: WatchSource[] = [], { silent = false } = {}) {
  const data = shallowRef<T>()
  const state = reactive({ loading: false, failed: false, answered: false })
  let latest = 0

  async function reload({ isQuiet = silent } = {}) {
    const own = ++latest
    state.loading = true
    try {
      const answer = await question()
      if (own !== latest) return
      data.value = answer
      state.answered = true
      state.failed = false
    } catch (error) {
      if (own !== latest) return
      state.failed = true
      if (!isQuiet) mentionFailure(error)
    }
    state.loading = false
  }

  onScopeDispose(() => latest++)
  // One that is being asked again already may fill a form that the user goes on with, and must not answer twice.
  onReconnect(() => state.failed && !state.loading && void reload({ isQuiet: true }))
  watch(watched, () => {
    data.value = undefined
    state.answered = state.failed = false
    void reload()
  })
  void reload()
  return reactive({ data, ...toRefs(state), reload }) as Loadable & { data: Ref<T | undefined>['value'] }
}
