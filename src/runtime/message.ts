import { computed, shallowReactive, watch } from 'vue'

interface Message {
  text: string
}

/** What is being said, and how much is being sent. */
export const said = shallowReactive({
  /** It answers a tap. */
  answer: undefined as Message | undefined,
  /** Nobody has asked for it. */
  aside: undefined as Message | undefined,
  sendings: 0,
})

/**
 * The short text that lies over everything. What nobody has asked for waits until an answer has been read: whoever never
 * saw "提交成功" would send it all again. It also waits for what is being sent, whose answer it would seem to be.
 */
export const message = computed(() => said.answer ?? (said.sendings ? undefined : said.aside))

const readingTime = 2000
watch(
  message,
  (shown, _, onCleanup) => {
    if (!shown) return
    const role = shown === said.answer ? 'answer' : 'aside'
    const timer = setTimeout(() => (said[role] = undefined), readingTime)
    onCleanup(() => {
      clearTimeout(timer)
      // What an answer or a new try takes from the screen does not come back.
      if (said[role] === shown) said[role] = undefined
    })
  },
  { flush: 'sync' },
)

/** What answers a tap is there at once, whatever else is being said. */
export function say(text: string) {
  if (text) said.answer = { text }
}

/** Only the latest of it is said. */
export function mention(text: string) {
  if (text) said.aside = { text }
}

/** A new try makes the answer to the last one old. The function that it returns is called when it has ended. */
export function beginTry() {
  said.sendings++
  said.answer = undefined
  // Its own answer comes first.
  return () => void setTimeout(() => said.sendings--)
}
