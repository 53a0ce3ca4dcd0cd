import { decodeText } from '@/runtime'

/** The address that is loaded: of its query only `params` is kept, encoded once however often it was before. */
export function hostedAddress(url: string): string {
  const [address = ''] = url.split('?')
  const [, params] = /[?&]params=([^&]*)/.exec(url) ?? []
  return params === undefined ? address : `${address}?params=${encodeURIComponent(decodeText(decodeText(params)))}`
}
