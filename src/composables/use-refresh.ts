import { onPageReturn, whileShown } from '@/runtime'

/** Keeps a live page fresh: refreshes at every interval while it is in view, and at once when it comes back into view. */
export function useRefresh(refresh: () => void, interval = 60_000) {
  onPageReturn(refresh)
  whileShown(() => {
    const timer = setInterval(refresh, interval)
    return () => clearInterval(timer)
  })
}
