import { reactive, shallowReactive, type MaybeRefOrGetter } from 'vue'
import { beginTry, mention, say } from './message'
import { askingPage, isInView, onBackOfLayers, topPage, type PageEntry } from './stack'

export interface Question {
  title: string
  content?: string
  confirmText?: string
  confirmColor?: string
  cancelText?: string
  cancelColor?: string
  /** Without "cancel" the user can only confirm. */
  showCancel?: boolean
  /** Something to look at first; it takes the question away. */
  look?: { text: string; open: () => unknown }
  /** Answers it where the user has not. */
  otherwise?: Promise<boolean>
  /** It is about the app, whichever page is open. */
  isGlobal?: boolean
}

interface OpenQuestion extends Question {
  resolve(confirmed: boolean): void
  /** The page that has asked; the question waits while another one is on top. */
  owner: PageEntry | undefined
}

interface Indicator {
  text: MaybeRefOrGetter<string>
  blocking: boolean
  /** The page that was on top; the indicator shows only while that page does. */
  owner: PageEntry | undefined
}

/** What lies over all pages; the layer host draws it. */
export const layers = reactive({
  explanation: undefined as { title: string; content: string } | undefined,
  questions: shallowReactive(new Set<OpenQuestion>()),
  indicators: shallowReactive(new Set<Indicator>()),
})

function showIndicator(text: Indicator['text'], blocking: boolean) {
  const owner = topPage.value
  const indicator = { text, blocking, owner }
  layers.indicators.add(indicator)
  const hide = () => void layers.indicators.delete(indicator)
  owner?.onClosed.push(hide)
  return hide
}

export const shownIndicator = () =>
  [...layers.indicators].filter(({ owner }) => !owner || isInView(owner)).sort((a, b) => +b.blocking - +a.blocking)[0]

export const shownQuestions = () => [...layers.questions].filter(({ owner }) => !owner || owner === topPage.value)

/** Short messages and indicators. Each indicator is hidden by the function that showing it returned. */
export const toast = {
  info: say,
  /** Not the answer to a tap: it waits until that has been read. */
  aside: mention,
  loading: (text = '') => showIndicator(text, false),
  /** Covers the screen, so that nothing can be tapped meanwhile. */
  maskLoading: (text = '') => showIndicator(text, true),
  /** Covers the screen while something is being sent. "Back" waits too: whoever left now would not see it fail. */
  sending(text: Indicator['text'] = '') {
    const end = beginTry()
    const hide = showIndicator(text, true)
    const release = onBackOfLayers(() => {}, topPage.value)
    return () => {
      release()
      hide()
      end()
    }
  },
}

/** Tells why the system is about to ask for something; it stays beside the system's own question until it is hidden. */
export function explain(title: string, content: string) {
  layers.explanation = { title, content }
  return () => (layers.explanation = undefined)
}

/** Asks the user; answers whether they confirmed. A question goes with its page. */
export function ask(question: Question | string): Promise<boolean> {
  const asked: Question = typeof question === 'string' ? { title: question } : question
  const owner = asked.isGlobal ? undefined : askingPage()
  return new Promise((answer) => {
    const open: OpenQuestion = {
      ...asked,
      owner,
      resolve(confirmed) {
        layers.questions.delete(open)
        release()
        answer(confirmed)
      },
    }
    layers.questions.add(open)
    // Where there is only one answer, "back" gives it.
    const leave = () => open.resolve(open.showCancel === false)
    const release = onBackOfLayers(leave, owner)
    owner?.onClosed.push(leave)
    void open.otherwise?.then(open.resolve)
  })
}
