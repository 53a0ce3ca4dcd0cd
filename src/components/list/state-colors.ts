import { getSystemDictText } from '@/common/js/dictionary'

/** How records stand: 1 blue, 2 green, 3 red, 4 grey, 5 orange. */
const colors: Record<string, { color: string; background: string }> = {
  2: { color: '#13B97D', background: '#E5F3EE' },
  3: { color: '#FF4747', background: '#FFEFEF' },
  4: { color: '#999999', background: '#EEEEEE' },
  5: { color: '#FF7A00', background: '#FEF4E8' },
}
const blue = { color: '#237AE4', background: '#E9F3FE' }

export const stateColors = (type: number | string = 1) => colors[type] ?? blue

/** How a record stands, as its card and its detail page show it. */
export interface State {
  type: number
  title: string
}

/** How records stand by a code of a dictionary type; a code that has no colour of its own is blue. */
export const statesOf =
  (dictType: string, colorTypes: Record<string, number>, unknown = '') =>
  (code: unknown): State => ({
    type: colorTypes[String(code)] ?? 1,
    title: getSystemDictText(dictType, code) || unknown,
  })
