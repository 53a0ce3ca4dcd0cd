import { reactive, shallowReactive } from 'vue'
import { isInView, onBackOfLayers, topPage, type PageEntry } from './stack'

export interface Question {
  title: string
  content?: string
  confirmText?: string
  cancelText?: string
  /** Without "cancel" the user can only confirm. */
  showCancel?: boolean
}

interface OpenQuestion extends Question {
  resolve(confirmed: boolean): void
}

interface Indicator {
  text: string
  blocking: boolean
  /** The page that was on top; the indicator shows only while that page does. */
  owner: PageEntry | undefined
}

/** What lies over all pages; the layer host draws it. */
export const layers = reactive({
  message: '',
  explanation: undefined as { title: string; content: string } | undefined,
  questions: [] as OpenQuestion[],
  indicators: shallowReactive(new Set<Indicator>()),
})

let messageTimer: ReturnType<typeof setTimeout> | undefined

function info(text: string, duration = 2000) {
  clearTimeout(messageTimer)
  layers.message = text
  messageTimer = setTimeout(() => (layers.message = ''), duration)
}

function showIndicator(text: string, blocking: boolean) {
  const owner = topPage.value
  const indicator = { text, blocking, owner }
  layers.indicators.add(indicator)
  const hide = () => void layers.indicators.delete(indicator)
  owner?.onClosed.push(hide)
  return hide
}

export const shownIndicator = () =>
  [...layers.indicators].filter(({ owner }) => !owner || isInView(owner)).sort((a, b) => +b.blocking - +a.blocking)[0]

/** Short messages and indicators. Each indicator is hidden by the function that showing it returned. */
export const toast = {
  info,
  loading: (text = '') => showIndicator(text, false),
  /** Covers the screen, so that nothing can be tapped meanwhile. */
  maskLoading: (text = '') => showIndicator(text, true),
}

/** Tells why the system is about to ask for something; it stays beside the system's own question until it is hidden. */
export function explain(title: string, content: string) {
  layers.explanation = { title, content }
  return () => (layers.explanation = undefined)
}

/** Asks the user; answers whether they confirmed. */
export function ask(question: Question | string): Promise<boolean> {
  return new Promise((resolve) => {
    const open: OpenQuestion = {
      ...(typeof question === 'string' ? { title: question } : question),
      resolve(confirmed) {
        layers.questions.splice(layers.questions.indexOf(this), 1)
        resolve(confirmed)
      },
    }
    layers.questions.push(open)
  })
}

onBackOfLayers(() => {
  const question = layers.questions[layers.questions.length - 1]
  if (question && question.showCancel !== false) question.resolve(false)
  return question !== undefined
})
