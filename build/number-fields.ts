import { readdirSync, readFileSync } from 'node:fs'
import { resolve } from 'node:path'

const src = resolve(import.meta.dirname, '../src')
const tables = resolve(src, 'network/apis')

/** Codes that mean something else where the platform writes them as texts. */
const codes = /^(status|jobStatus|approvalStatus|\w*billStatus|alarmLevel|eventState|typeNum)$/i

/**
 * The fields that the tables of the platform's operations call numbers, and nowhere texts. Some records keep a word as their
 * type, which no number is taken for.
 */
export function numberFields(): string[] {
  const files = readdirSync(tables, { recursive: true, encoding: 'utf8' }).filter((path) => path.endsWith('.ts'))
  const text = [resolve(src, 'store/index.ts'), ...files.map((path) => resolve(tables, path))]
    .map((path) => readFileSync(path, 'utf8'))
    .join('\n')
  const fieldsOf = (type: string) =>
    new Set([...text.matchAll(new RegExp(`(\\w+)\\??: ${type}\\b(?! \\|)`, 'g'))].map(([, name]) => name!))
  const texts = fieldsOf('string')
  return [...fieldsOf('number')].filter((name) => !codes.test(name) && (!texts.has(name) || name === 'type'))
}
