import { watch } from 'vue'
import { topLayer, topPage } from './stack'

/** How long it takes to see what has changed under a finger, and how far a finger in a glove strays. */
const moment = 300
const fingertip = 32

let appearedAt = 0
watch([topLayer, topPage], () => (appearedAt = performance.now()), { flush: 'post' })

let taps = 0
/** For what comes late: whether the user has tapped nothing else since. */
export function untouched() {
  const before = taps
  return () => taps === before
}

let isFinger = false
let isStray = false
let last = { control: null as EventTarget | null, x: 0, y: 0, time: 0 }

const controlOf = (target: EventTarget | null) => (target as Element | null)?.closest?.('button, a, label') ?? target

/**
 * Whether a tap is the second one of a double tap. A mouse has its clicks counted by the browser; for fingers the time of
 * the tap itself decides, however late a busy phone comes to it.
 */
const isAgain = ({ detail, clientX, clientY, timeStamp }: MouseEvent) =>
  isFinger
    ? timeStamp - Math.max(last.time, appearedAt) < moment && Math.hypot(clientX - last.x, clientY - last.y) < fingertip
    : detail > 1

document.addEventListener('pointerdown', ({ pointerType }) => (isFinger = pointerType === 'touch'), true)
document.addEventListener(
  'mousedown',
  (event) => {
    const control = controlOf(event.target)
    isStray = isAgain(event) && control !== last.control
    last = {
      control: isStray ? last.control : control,
      x: event.clientX,
      y: event.clientY,
      time: event.timeStamp,
    }
  },
  true,
)

/**
 * A second tap is meant for what the first one hit. Where something else lies by now (the question that has just appeared,
 * the next row of a list), it counts for nothing.
 */
document.addEventListener(
  'click',
  (event) => {
    if (!isStray) {
      if ((event.target as Element).closest('button, a, label, input, textarea')) taps++
      return
    }
    isStray = false
    event.preventDefault()
    event.stopImmediatePropagation()
  },
  true,
)
