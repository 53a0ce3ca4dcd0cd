/** What a page is opened with: texts and numbers as they are, records and lists as JSON. */
export type PageParams = Record<string, unknown>

const toText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value))

/** A text that was never encoded stands for itself. */
export const decodeText = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Addresses come from the platform's menus, from pushes and from hosted web pages as well as from pages. */
export function parseAddress(address: string): { path: string; query: Record<string, string> } {
  const mark = address.indexOf('?')
  const path = mark < 0 ? address : address.slice(0, mark)
  const query: Record<string, string> = {}
  if (mark >= 0) {
    // Web pages are opened with their own address written out as it is, "&" and all.
    const [pairs = '', webAddress] = address.slice(mark + 1).split(/(?:^|&)url=(?=https?:\/\/)(.*)$/s)
    if (webAddress) query.url = webAddress
    for (const pair of pairs.split('&')) {
      const equals = pair.indexOf('=')
      if (equals < 0) {
        if (pair) query[decodeText(pair)] = ''
      } else {
        query[decodeText(pair.slice(0, equals))] = decodeText(pair.slice(equals + 1))
      }
    }
  }
  return { path: path.startsWith('/') ? path : `/${path}`, query }
}

/** Absent values stay absent, so that a page's own default applies. */
export function paramTexts(params: PageParams): Record<string, string> {
  return Object.fromEntries(
    Object.entries(params)
      .filter(([, value]) => value !== undefined && value !== null)
      .map(([name, value]) => [name, toText(value)]),
  )
}

export function formatAddress(path: string, params: PageParams = {}): string {
  const pairs = Object.entries(paramTexts(params)).map(([name, text]) => `${name}=${encodeURIComponent(text)}`)
  return pairs.length ? `${path}${path.includes('?') ? '&' : '?'}${pairs.join('&')}` : path
}

/** What the opener handed over, read by name. */
export class PageQuery {
  constructor(private readonly texts: Readonly<Record<string, string>>) {}

  has(name: string) {
    return name in this.texts
  }

  text(name: string, otherwise = '') {
    return this.texts[name] ?? otherwise
  }

  /** A record handed over as JSON; undefined when it is missing or damaged. */
  record<T extends object>(name: string): T | undefined {
    const value = this.json(name)
    return value && typeof value === 'object' && !Array.isArray(value) ? (value as T) : undefined
  }

  list<T>(name: string): T[] {
    const value = this.json(name)
    return Array.isArray(value) ? (value as T[]) : []
  }

  /** Which records have been handed over, by id or whole. */
  ids(): string {
    const ids = Object.entries(this.texts).map(([name, text]) =>
      /id$/i.test(name) ? text : this.record<{ id?: unknown }>(name)?.id,
    )
    return ids.filter(Boolean).join()
  }

  all(): Record<string, string> {
    return { ...this.texts }
  }

  private json(name: string): unknown {
    try {
      return JSON.parse(this.texts[name] ?? 'null')
    } catch {
      return undefined
    }
  }
}
