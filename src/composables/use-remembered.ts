import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { mentionFailure } from '@/common/failure'
import { onNetworkChange, storage } from '@/device'
import { whileShown } from '@/runtime'
import { store } from '@/store'
import type { Loadable } from './use-latest'

/**
 * A part of a tab: it shows what was known last time, and asks anew whenever the tab comes into view. What it knows belongs
 * to the project company that the user works for.
 */
export function useRemembered<T>(key: string, initial: T, question: () => Promise<T | undefined>) {
  const place = () => `${key} ${store.state.companyModel.id ?? ''}`
  const recall = () => storage.get<T>(place())

  const known = shallowRef(recall())
  const loading = ref(false)
  const failed = ref(false)
  let shownPlace = place()
  let latest = 0

  async function reload() {
    const own = ++latest
    const asked = place()
    const login = store.state.loginModel
    const isCurrent = () => own === latest && login === store.state.loginModel
    if (asked !== shownPlace) known.value = recall()
    shownPlace = asked
    loading.value = true
    try {
      const answer = (await question()) ?? initial
      if (!isCurrent()) return
      known.value = answer
      failed.value = false
      storage.set(asked, answer)
    } catch (error) {
      if (!isCurrent()) return
      failed.value = true
      mentionFailure(error)
    } finally {
      if (own === latest) loading.value = false
    }
  }

  whileShown(() => {
    const stops = [
      watch(place, reload, { immediate: true }),
      onNetworkChange((isOnline) => isOnline && failed.value && void reload()),
    ]
    return () => stops.forEach((stop) => stop())
  })
  return reactive({
    data: computed(() => known.value ?? initial),
    loading,
    failed,
    answered: computed(() => known.value !== undefined),
    reload,
  }) as Omit<Loadable, 'reload'> & { data: T; reload: () => Promise<void> }
}
