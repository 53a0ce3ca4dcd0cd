import { nextTick, watch } from 'vue'
import { canGoBack, pressBack } from './stack'

/**
 * Makes the browser's back button work like a phone's back key. The pages themselves stay out of the history and the
 * address: while there is something to go back from, one extra entry stands in the history to catch the button.
 */
export function useBrowserHistory() {
  let guarded = history.state === 'guard'
  let ownSteps = 0

  const update = () => {
    if (canGoBack.value === guarded) return
    guarded = canGoBack.value
    if (guarded) {
      history.pushState('guard', '')
    } else {
      ownSteps++
      history.back()
    }
  }

  addEventListener('popstate', () => {
    if (ownSteps) {
      ownSteps--
      return
    }
    guarded = false
    pressBack('phone')
    void nextTick(update)
  })
  // The history is slow, and a page that opens is drawn first.
  watch(canGoBack, () => requestAnimationFrame(() => setTimeout(update)), { immediate: true })
}
