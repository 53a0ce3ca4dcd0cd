import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { mentionFailure } from '@/common/failure'
import { today } from '@/common/period'
import { onNetworkChange, storage } from '@/device'
import { whileShown } from '@/runtime'
import { store } from '@/store'
import type { Loadable } from './use-latest'

/**
 * A part of a tab: it shows what was known last time, and asks anew whenever the tab comes into view, and on a new day. What
 * it knows belongs to the project company that the user works for, and to the day: figures of yesterday say nothing about
 * today. Menus last.
 */
export function useRemembered<T>(
  key: string,
  initial: T,
  question: () => Promise<T | undefined>,
  { lasts = false } = {},
) {
  const place = () => `${key} ${store.state.companyModel.id ?? ''}`
  const subject = () => (lasts ? place() : `${place()} ${today()}`)
  const recall = () => (lasts || storage.get(`${place()} day`) === today() ? storage.get<T>(place()) : undefined)

  const known = shallowRef(recall())
  const loading = ref(false)
  const failed = ref(false)
  let shown = subject()
  let latest = 0

  async function reload() {
    const own = ++latest
    const asked = { subject: subject(), place: place(), day: today() }
    const login = store.state.loginModel
    const isCurrent = () => own === latest && login === store.state.loginModel
    if (asked.subject !== shown) known.value = recall()
    shown = asked.subject
    loading.value = true
    try {
      const answer = (await question()) ?? initial
      if (!isCurrent()) return
      known.value = answer
      failed.value = false
      storage.set(asked.place, answer)
      if (!lasts) storage.set(`${asked.place} day`, asked.day)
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
      watch(subject, reload, { immediate: true }),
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
