import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { now } from '@/common/period'
import { openPage, relaunch } from '@/runtime'
import { layers, shownIndicator } from '@/runtime/layers'
import { message, said } from '@/runtime/message'
import { topPage, type PageEntry } from '@/runtime/stack'
import type { Table } from '../demo/tables'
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

/** What can be tapped under this name; it fails as long as there is nothing, or something lies over it. */
function target(name: string) {
  const found = name === 'first' ? (top().getByRole('checkbox').elements()[0] as HTMLElement) : named(name)
  if (!found) throw new Error(`not on the page: ${name}`)
  found.scrollIntoView({ block: 'center' })
  const { x, y, width, height } = found.getBoundingClientRect()
  expect(found.contains(document.elementFromPoint(x + width / 2, y + height / 2))).toBe(true)
  expect(found.closest(':disabled')).toBeNull()
  return found
}
const tap = (name: string) => target(name).click()

async function take(step: string) {
  const [name, value] = step.split('=') as [string, string?]
  if (name.startsWith('photo')) return takePhoto(Number(name.slice(5)))
  if (value === undefined) return until(() => tap(name))
  if (/^\d\d:\d\d$/.test(value)) return setTime(name, value)
  const field = () =>
    top()
      .getByLabelText(titled(name))
      .or(top().getByPlaceholder(titled(name)))
  await until(() => expect(field().elements(), name).not.toEqual([]))
  await field().first().fill(value)
}

/**
 * Taps what sends and answers what is asked, until it is over; nothing is knowingly sent twice. After a lost answer a detail
 * may show by itself that it is done, and has no form any more. Answers what it was that kept it from being sent again.
 */
async function send(name: string, isAgain = false) {
  let form: PageEntry | undefined
  said.answer = undefined
  return until(async () => {
    const { text = '' } = message.value ?? {}
    // "请等待上传成功" is no success.
    if (/^[^请]*成功(，|$)/.test(text) || (form && topPage.value !== form)) return undefined
    const [question] = layers.questions
    if (question?.title === '可能已提交成功') {
      await button('取消').click()
      return question.confirmText
    }
    if (question) await confirm()
    else if (!shownIndicator()) {
      if (isAgain && !named(name)) return undefined
      tap(name)
    }
    form ??= topPage.value
    throw new Error(`not sent yet: ${text}`)
  })
}

/** What has to be known or stored before a record is sent. */
const needed = [
  '/file/upload',
  'staffLeaveCheck',
  'getIsSchedulingPlanItem',
  'staff-leave/create',
  'sel-company-or-tenant-code',
]

/** A stay in a snow field is offered only until it has been registered. */
const once = /进出记录/

/** The records that come of a form, without their times. */
async function fill(heading: string, steps: string, trouble: 'lost' | 'late' | 'unanswered') {
  const [user, address, path, ...tables] = heading.split(', ') as [string, string, string, ...Table[]]
  const world = newWorld()
  await openAs(user, '/pages/subpages/profile/about-me/about-me', {}, world)
  const stored = async () => (await Promise.all(tables.map((table) => world.records(table)))).flat()
  const before = new Map((await stored()).map((row) => [row.id, JSON.stringify(row)]))
  const begun = now()
  const entries = steps.split(' > ')
  const last = entries.pop()!
  async function enter() {
    // Most pages have a directory of their own name.
    openPage(`/pages/subpages/${address.replace(/^[^/]*\/([^/?]*)(?=$|\?)/, '$&/$1')}`)
    for (const entry of entries) await take(entry)
  }
  if (trouble === 'lost') await world.disturb({ path, lost: true, times: 1 })
  if (trouble === 'late') await world.disturb({ path }, { path: '', delay: 1500 })
  await enter()
  await until(() => target(last))
  if (trouble === 'unanswered')
    await world.disturb(...[path, ...needed].map((path) => ({ path })), { path: '', silent: true })
  await send(last)
  if (trouble === 'lost' && (await send(last, true)) && !once.test(steps)) {
    // Nobody knows any better in a form that has been left and opened anew.
    relaunch('/pages/profile/profile')
    await until(() => expect(document.querySelectorAll('.page')).toHaveLength(1))
    await enter()
    expect(await send(last)).toBe('继续提交')
  }
  expect(await world.requests(path)).not.toEqual([])
  await world.disturb()
  const made = (await stored()).filter((row) => {
    const known = before.get(row.id)
    // What lists of earlier months have asked for is new as well, but not made here.
    return known ? known !== JSON.stringify(row) : String(row.createTime) >= begun
  })
  return JSON.parse(JSON.stringify(made).replace(/ \d\d:\d\d:\d\d|\d{13}/g, '')) as object[]
}

/**
 * Fills each form in three times: as fast as a person can, with the answer lost and sent again, also in a form that is opened
 * anew; with every answer late; and with no answer to what is only asked to be sure. What the platform has then is the same.
 *
 * A form takes two lines: who opens which page, the operation that writes, and the tables of its records; then what the
 * person does there. "name=value" enters a text, or a time like "08:00"; "photo" takes one, "photo1" with the second picker;
 * "first" ticks what a list begins with; anything else is tapped, and the last tap sends.
 */
export function testForms(table: string) {
  const lines = table.trim().split(/\n\s*/)
  const forms = lines.flatMap((line, index) => (index % 2 ? [] : [[line, lines[index + 1]!] as const]))
  test.each(forms)('%s', async (heading, steps) => {
    const repeated = await fill(heading, steps, 'lost')
    expect(repeated).not.toEqual([])
    expect(await fill(heading, steps, 'late')).toEqual(repeated)
    expect(await fill(heading, steps, 'unanswered')).toEqual(repeated)
  })
}
