import { nextTick, watch } from 'vue'
import { layers } from './layers'
import { canGoBack, pressBack } from './stack'

/**
 * Makes the browser's back button work like a phone's back key. The pages themselves stay out of the history and the
 * address: while there is something to go back from, one extra entry stands in the history to catch the button.
 */
export function useBrowserHistory() {
  let guarded = history.state === 'guard'
  let ownSteps = 0

  const update = () => {
    const needed = canGoBack.value || layers.questions.length > 0
    if (needed === guarded) return
    guarded = needed
    if (needed) {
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
  watch([canGoBack, () => layers.questions.length], update, { immediate: true })
}
