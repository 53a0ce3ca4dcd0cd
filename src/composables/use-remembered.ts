import { reactive, ref, shallowRef } from 'vue'
import { showFailure } from '@/common/failure'
import { storage } from '@/device'
import { onPageShow } from '@/runtime'

/** A part of a tab: it shows what was known last time, and asks anew whenever the tab comes into view. */
export function useRemembered<T>(key: string, initial: T, question: () => Promise<T | undefined>) {
  const data = shallowRef<T>(storage.get<T>(key) ?? initial)
  const loading = ref(false)
  let latest = 0

  async function reload() {
    const own = ++latest
    loading.value = true
    try {
      const answer = (await question()) ?? initial
      if (own !== latest) return
      data.value = answer
      storage.set(key, answer)
    } catch (error) {
      showFailure(error)
    } finally {
      if (own === latest) loading.value = false
    }
  }

  onPageShow(() => void reload())
  return reactive({ data, loading, reload })
}
