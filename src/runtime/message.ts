import { shallowRef } from 'vue'

interface Message {
  text: string
  /** It answers a tap. */
  isAnswer: boolean
}

/** The short text that lies over everything. */
export const message = shallowRef<Message>()

const readingTime = 2000
let waiting: Message | undefined
let timer: ReturnType<typeof setTimeout> | undefined

function show(next?: Message) {
  clearTimeout(timer)
  message.value = next
  if (next) timer = setTimeout(showWaiting, readingTime)
}

function showWaiting() {
  show(waiting)
  waiting = undefined
}

/** What answers a tap is there at once, whatever else is being said. */
export function say(text: string) {
  if (text) show({ text, isAnswer: true })
}

/**
 * What nobody has asked for waits until such an answer has been read: whoever never saw "提交成功" would send it all again.
 * Only the latest of it is said.
 */
export function mention(text: string) {
  if (!text) return
  const next = { text, isAnswer: false }
  if (message.value?.isAnswer) waiting = next
  else show(next)
}

/** The next try makes the answer to the last one old. */
export function forgetAnswer() {
  if (message.value?.isAnswer) showWaiting()
}
