import { ref } from 'vue'

/** The short text that lies over everything; a new one replaces it. */
export const message = ref('')

let timer: ReturnType<typeof setTimeout> | undefined

export function say(text: string, duration = 2000) {
  clearTimeout(timer)
  message.value = text
  timer = setTimeout(() => (message.value = ''), duration)
}
