import { nextTick, watch } from 'vue'
import { canGoBack, pressBack, topPage } from './stack'

/**
 * Makes the browser's back button work like a phone's back key. The pages themselves stay out of the history and the
 * address: while there is something to go back from, one extra entry stands in the history to catch the button.
 */
export function useBrowserHistory() {
  let guarded = history.state === 'guard'
  /** How many entries there were when the guard was put up, and when it was last put on top of those that followed. */
  let base = history.length
  let top = base
  let isReturning = false

  const update = () => {
    // A step back is slow. An entry that was added meanwhile would be left with it, and the next one would leave the app.
    if (isReturning) return
    // Links within a hosted web page add entries of their own. Without that page they would catch the button for nothing.
    const isBuried = guarded && history.length !== top
    if (isBuried || (canGoBack.value && !guarded)) {
      history.pushState('guard', '')
      top = history.length
      if (!guarded) base = top
    }
    if (canGoBack.value === guarded) return
    guarded = canGoBack.value
    if (guarded) return
    isReturning = true
    history.go(base - 1 - top)
  }

  addEventListener('popstate', () => {
    if (isReturning) {
      isReturning = false
      update()
      return
    }
    guarded = history.state === 'guard'
    top = 0
    pressBack('phone')
    void nextTick(update)
  })
  // The history is slow, and a page that opens is drawn first.
  watch([canGoBack, topPage], () => requestAnimationFrame(() => setTimeout(update)), { immediate: true })
}
