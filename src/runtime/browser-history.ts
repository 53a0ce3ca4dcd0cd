import { nextTick, watch } from 'vue'
import { canGoBack, pressBack } from './stack'

/**
 * Makes the browser's back button work like a phone's back key. The pages themselves stay out of the history and the
 * address: while there is something to go back from, one extra entry stands in the history to catch the button.
 */
export function useBrowserHistory() {
  let guarded = history.state === 'guard'
  let isReturning = false

  const update = () => {
    // A step back is slow. An entry that was added meanwhile would be left with it, and the next one would leave the app.
    if (isReturning || canGoBack.value === guarded) return
    guarded = canGoBack.value
    if (guarded) {
      history.pushState('guard', '')
    } else {
      isReturning = true
      history.back()
    }
  }

  addEventListener('popstate', () => {
    if (isReturning) {
      isReturning = false
      update()
      return
    }
    guarded = false
    pressBack('phone')
    void nextTick(update)
  })
  // The history is slow, and a page that opens is drawn first.
  watch(canGoBack, () => requestAnimationFrame(() => setTimeout(update)), { immediate: true })
}
