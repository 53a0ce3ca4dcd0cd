import { ref } from 'vue'

/** The short text that lies over everything. */
export const message = ref('')

const waiting = new Set<string>()
let since = 0
let timer: ReturnType<typeof setTimeout> | undefined

/** Another text waits for a moment: whoever never read "提交成功" below the next failure would send it all again. */
export function say(text: string) {
  if (text === message.value) since = performance.now()
  else waiting.add(text)
  turn()
}

function turn() {
  clearTimeout(timer)
  const left = since + (waiting.size ? 1000 : 2000) - performance.now()
  if (message.value && left > 0) return void (timer = setTimeout(turn, left))
  const [next = ''] = waiting
  waiting.delete(next)
  message.value = next
  since = performance.now()
  if (next) turn()
}
