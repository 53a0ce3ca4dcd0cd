import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { now } from '@/common/period'
import { openPage } from '@/runtime'
import { layers, shownIndicator } from '@/runtime/layers'
import { forgetAnswer, message } from '@/runtime/message'
import { topPage, type PageEntry } from '@/runtime/stack'
import type { Table } from '../demo/tables'
import type { Disturbance } from '../demo/world'
import { button, confirm, openAs, setTime } from './app'
import { takePhoto } from './pictures'
import { newWorld, until } from './platform'

const isShown = (element: Element) => element.checkVisibility()
/** What lies on top: a question, a sheet or the page. */
const top = () => {
  const candidates = document.querySelectorAll(`[data-path="${topPage.value!.path}"], [role=dialog]`)
  return page.elementLocator([...candidates].filter(isShown).at(-1)!)
}

/** Some names have a star or a picture before them. */
const titled = (name: string) => new RegExp(`^\\s*\\*?${name.replace(/[.()+]/g, '\\$&')}`)
const named = (name: string) =>
  top()
    .getByText(titled(name))
    .elements()
    .find((element) => !element.matches('h1 *:not(button *)')) as HTMLElement | undefined

/** Taps what can be seen under this name; it fails as long as there is nothing, or something lies over it. */
function tap(name: string) {
  const target = name === 'first' ? (top().getByRole('checkbox').elements()[0] as HTMLElement) : named(name)!
  target.scrollIntoView({ block: 'center' })
  const { x, y, width, height } = target.getBoundingClientRect()
  expect(target.contains(document.elementFromPoint(x + width / 2, y + height / 2))).toBe(true)
  expect(target.closest(':disabled')).toBeNull()
  target.click()
}

async function take(step: string) {
  const [name, value] = step.split('=') as [string, string?]
  if (name.startsWith('photo')) return takePhoto(Number(name.slice(5)))
  if (value === undefined) return until(() => tap(name))
  if (/^\d\d:\d\d$/.test(value)) return setTime(name, value)
  const field = () =>
    top()
      .getByLabelText(titled(name))
      .or(top().getByPlaceholder(titled(name)))
  await until(() => expect(field().elements()).not.toEqual([]))
  await field().first().fill(value)
}

/**
 * Taps what sends and answers what is asked, until it is over; nothing is knowingly sent twice. After a lost answer a detail
 * may show by itself that it is done, and has no form any more.
 */
async function send(name: string, isAgain = false) {
  let form: PageEntry | undefined
  forgetAnswer()
  await until(async () => {
    const { text = '' } = message.value ?? {}
    // "请等待上传成功" is no success.
    if (/^[^请]*成功(，|$)/.test(text) || (form && topPage.value !== form)) return
    const [question] = layers.questions
    if (question?.confirmText === '重新提交') return button('取消').click()
    if (question) await confirm()
    else if (!shownIndicator()) {
      if (isAgain && !named(name)) return
      tap(name)
    }
    form ??= topPage.value
    throw new Error(`not sent yet: ${text}`)
  })
}

/** The records that come of a form, without their times. */
async function fill(heading: string, steps: string, ...trouble: Disturbance[]) {
  const [user, address, , ...tables] = heading.split(', ') as [string, string, string, ...Table[]]
  const world = newWorld()
  await openAs(user, '/pages/subpages/profile/about-me/about-me', {}, world)
  const stored = async () => (await Promise.all(tables.map((table) => world.records(table)))).flat()
  const before = new Map((await stored()).map((row) => [row.id, JSON.stringify(row)]))
  const begun = now()
  await world.disturb(...trouble)
  // Most pages have a directory of their own name.
  openPage(`/pages/subpages/${address.replace(/^[^/]*\/([^/?]*)(?=$|\?)/, '$&/$1')}`)
  const entries = steps.split(' > ')
  const last = entries.pop()!
  for (const entry of entries) await take(entry)
  await send(last)
  if (trouble.some(({ lost }) => lost)) await send(last, true)
  for (const { path } of trouble) expect(await world.requests(path)).not.toEqual([])
  const made = (await stored()).filter((row) => {
    const known = before.get(row.id)
    // What lists of earlier months have asked for is new as well, but not made here.
    return known ? known !== JSON.stringify(row) : String(row.createTime) >= begun
  })
  return JSON.parse(JSON.stringify(made).replace(/ \d\d:\d\d:\d\d|\d{13}/g, '')) as object[]
}

/**
 * Fills each form in twice: as fast as a person can, with the answer lost and sent again; and with every answer late. What
 * the platform has then is the same.
 *
 * A form takes two lines: who opens which page, the operation that writes, and the tables of its records; then what the
 * person does there. "name=value" enters a text, or a time like "08:00"; "photo" takes one, "photo1" with the second picker;
 * "first" ticks what a list begins with; anything else is tapped, and the last tap sends.
 */
export function testForms(table: string) {
  const lines = table.trim().split(/\n\s*/)
  const forms = lines.flatMap((line, index) => (index % 2 ? [] : [[line, lines[index + 1]!] as const]))
  test.each(forms)('%s', async (heading, steps) => {
    const path = heading.split(', ')[2]!
    const repeated = await fill(heading, steps, { path, lost: true, times: 1 })
    expect(repeated).not.toEqual([])
    expect(await fill(heading, steps, { path }, { path: '', delay: 1500 })).toEqual(repeated)
  })
}
