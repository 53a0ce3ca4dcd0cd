/*
 * Judges a swipe by its two ends alone: touchstart remembers a touch that may become one, touchend
 * measures it and leaves the rest to pressBack.
 */
import type { Directive } from 'vue'
import { canGoBack, pressBack, topPage } from './stack'

const edge = 24
const distance = 80

/** A swipe from the left edge goes back, as on phones that have no back key. */
export const edgeSwipe: Directive<HTMLElement> = {
  mounted(element) {
    let start: Touch | undefined
    element.addEventListener(
      'touchstart',
      ({ touches }) => {
        const touch = touches[0]!
        // A second finger makes the length 2, which also drops a swipe already begun.
        const fromEdge = touches.length === 1 && touch.clientX - element.getBoundingClientRect().left < edge
        start = fromEdge && canGoBack.value && !topPage.value?.window.noSwipe ? touch : undefined
      },
      { passive: true },
    )
    element.addEventListener('touchend', ({ changedTouches }) => {
      const touch = changedTouches[0]!
      // From x 10 to 95 is 85, enough unless the finger also moved 80 or more up or down.
      if (start && touch.clientX - start.clientX > distance && Math.abs(touch.clientY - start.clientY) < distance) {
        pressBack('phone')
      }
      start = undefined
    })
  },
}
