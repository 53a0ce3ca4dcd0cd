import { ref } from 'vue'
import { whileShown } from '@/runtime'

const now = ref(Date.now())
let users = 0
let timer: ReturnType<typeof setInterval> | undefined

const tick = () => (now.value = Date.now())

/** The time in milliseconds, to the second: one clock for all count-downs, at rest while none is in view. */
export function useNow() {
  // The clock may have been at rest since yesterday.
  tick()
  whileShown(() => {
    tick()
    if (users++ === 0) timer = setInterval(tick, 1000)
    return () => {
      if (--users === 0) clearInterval(timer)
    }
  })
  return now
}
