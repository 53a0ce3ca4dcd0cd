import { onScopeDispose, reactive, shallowRef, toRefs, watch, type Ref, type WatchSource } from 'vue'
import { showFailure } from '@/common/failure'

/** What a page shows while its answer is on the way, has come, or has failed. */
export interface Loadable {
  loading: boolean
  /** The last attempt failed; the answer before it stays. */
  failed: boolean
  reload: () => void
}

/**
 * Asks now and whenever one of the watched values changes. Only the answer to the latest question counts; answers to
 * older ones, and those that come after the page has gone, are dropped.
 */
export function useLatest<T>(question: () => Promise<T>, watched: WatchSource[] = []) {
  const data = shallowRef<T>()
  const state = reactive({ loading: false, failed: false })
  let latest = 0

  async function reload() {
    const own = ++latest
    state.loading = true
    try {
      const answer = await question()
      if (own !== latest) return
      data.value = answer
      state.failed = false
    } catch (error) {
      if (own !== latest) return
      state.failed = true
      showFailure(error)
    }
    state.loading = false
  }

  onScopeDispose(() => latest++)
  watch(watched, reload)
  void reload()
  return reactive({ data, ...toRefs(state), reload }) as Loadable & { data: Ref<T | undefined>['value'] }
}
