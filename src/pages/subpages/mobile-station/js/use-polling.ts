import { onScopeDispose } from 'vue'

/**
 * Asks every second until the page closes, also while another page covers it: several questions one after the other, which
 * take a single connection together. A slow answer is waited for; questions that pile up would keep the release of a button
 * waiting behind them. A failure is silent.
 */
export function usePolling(...questions: (() => Promise<unknown>)[]) {
  let isOpen = false
  const ask = async () => {
    if (isOpen) return
    isOpen = true
    for (const question of questions) await question().catch(() => {})
    isOpen = false
  }
  const timer = setInterval(ask, 1000)
  onScopeDispose(() => clearInterval(timer))
  void ask()
}
