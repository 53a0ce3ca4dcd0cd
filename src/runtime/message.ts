import { shallowReactive } from 'vue'

/** Short texts that lie over everything, one at a time: the first is shown, the others wait. */
export const messages = shallowReactive<string[]>([])

let since = 0
let timer: ReturnType<typeof setTimeout> | undefined

/** Another text waits for a moment: whoever never read "提交成功" below the next failure would send it all again. */
export function say(text: string) {
  if (!text) return
  if (messages[messages.length - 1] !== text) messages.push(text)
  if (messages.length === 1) since = performance.now()
  wait()
}

function wait() {
  clearTimeout(timer)
  const end = since + (messages.length > 1 ? 1000 : 2000)
  timer = setTimeout(() => {
    messages.shift()
    since = performance.now()
    if (messages.length) wait()
  }, end - performance.now())
}
