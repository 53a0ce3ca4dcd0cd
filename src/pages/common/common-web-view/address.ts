import { decodeText } from '@/runtime'

const isJson = (text: string) => {
  try {
    JSON.parse(text)
    return true
  } catch {
    return false
  }
}

/**
 * The address that is loaded: of its query only `params` is kept, encoded once whether it was so once or twice. A record
 * may hold encoded texts of its own, which stay as they are.
 */
export function hostedAddress(url: string): string {
  const [address = ''] = url.split('?')
  const [, params] = /[?&]params=([^&]*)/.exec(url) ?? []
  if (params === undefined) return address
  const text = decodeText(params)
  return `${address}?params=${encodeURIComponent(isJson(text) ? text : decodeText(text))}`
}
