import { onScopeDispose } from 'vue'
import { foreground } from '@/runtime/page'

/**
 * Asks every second until the page closes, also while another page covers it, but not while the app is out of sight. A slow
 * answer is waited for: a browser has few connections, and questions that pile up would keep the release of a button waiting
 * behind them. A failure is silent.
 */
export function usePolling(question: () => Promise<unknown>) {
  let isOpen = false
  const ask = async () => {
    if (isOpen || !foreground.value) return
    isOpen = true
    await question().catch(() => {})
    isOpen = false
  }
  const timer = setInterval(ask, 1000)
  onScopeDispose(() => clearInterval(timer))
  void ask()
}
