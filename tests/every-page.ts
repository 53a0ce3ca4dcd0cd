import { expect, test, vi } from 'vitest'
import { routes } from '@/routes'
import { openPage, relaunch } from '@/runtime'
import { layers } from '@/runtime/layers'
import { isTab } from '@/runtime/page-table'
import { pressBack, topPage } from '@/runtime/stack'
import { subpages } from '@/subpages'
import type { Disturbance } from '../demo/world'
import { openAs } from './app'
import { newWorld } from './platform'

/** Longer than a page takes on any machine: only a fault uses it up. */
const patience = 15_000

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/** Waits until a check has held for a moment: what has just been drawn may still ask for something. */
async function becomes(check: () => boolean, moment = 0, time = patience) {
  const begun = performance.now()
  for (let held = begun; performance.now() - begun < time; await wait(10)) {
    if (!check()) held = performance.now()
    else if (performance.now() - held >= moment) return true
  }
  return false
}

/** Counts the requests that are under way, where all of them pass. */
function watchRequests() {
  let pending = 0
  const ask = window.fetch
  vi.spyOn(window, 'fetch').mockImplementation((...request) => {
    pending++
    return ask(...request).finally(() => pending--)
  })
  return () => pending === 0
}

const isShown = (element: Element) => element.checkVisibility()
const holdsSomething = (element: Element) =>
  element.matches('img, canvas, video, iframe, input, textarea') ||
  [...element.childNodes].some((node) => node.nodeType === Node.TEXT_NODE && node.textContent!.trim())

// A sheet stands above the page that it belongs to.
const find = (path: string, selector = '') => [
  ...document.querySelectorAll<HTMLElement>(`:is([data-path="${path}"], body > [role=dialog]) ${selector}`),
]
const isDrawn = (path: string) =>
  find(path, ':not(header, header *)').some((element) => holdsSomething(element) && isShown(element))

const open = (path: string) => (isTab(path) ? relaunch(path) : openPage(path))

/** The first shows what the start has loaded, and nothing without it; the other is never opened. */
const emptyPages = [
  '/pages/advert/advert',
  '/pages/subpages/safe-manager/safe-hazards-handler-evaluate/safe-hazards-handler-evaluate',
]
const paths = Object.keys({ ...routes.pages, ...subpages }).filter((path) => !emptyPages.includes(path))

/**
 * Opens every page with no record handed over, waits until it has asked for all it wants and has drawn it, and goes back.
 * A page fails that raises an error, shows nothing, waits for ever or cannot be left.
 */
export function testEveryPage(...disturbances: Disturbance[]) {
  const world = newWorld()

  test.each(paths)('%s', async (path) => {
    const faults: string[] = []
    const report = (...details: unknown[]) => faults.push(details.map(String).join(' ').slice(0, 300))
    vi.spyOn(console, 'error').mockImplementation(report)
    vi.spyOn(console, 'warn').mockImplementation(report)

    await world.disturb()
    await openAs('manager', '/pages/profile/profile', {}, world)
    await world.disturb(...disturbances)
    const isQuiet = watchRequests()

    open(path)
    const page = topPage.value
    const isOpen = () => topPage.value === page
    if (!(await becomes(() => !isOpen() || (isQuiet() && isDrawn(path)), 40))) report('shows nothing')
    else if (!(await becomes(() => !find(path, '[role=progressbar]').some(isShown)))) report('waits for ever')
    if (find(path, '.page__failed').length) report('cannot be loaded or drawn')
    const nonsense = /undefined|NaN|Invalid Date|\[object/.exec(
      find(path)
        .map(({ textContent }) => textContent)
        .join(),
    )
    if (nonsense) report(`shows "${nonsense[0]}"`)

    for (const question of [...layers.questions]) question.resolve(false)
    if (isOpen() && !isTab(path)) {
      const arrow = find(path, '[aria-label=返回]').find(isShown)
      if (arrow) arrow.click()
      else pressBack('phone')
      if (!(await becomes(() => !isOpen()))) report('cannot be left')
    }
    await becomes(isQuiet)
    expect(faults).toEqual([])
  })
  return world
}

/** Opens every page with a disturbance and without it: it says the same, but for lines that may change. */
export function testSameWords(disturbance: Disturbance, mayChange = /^$/) {
  const world = newWorld()

  test.each(paths)('%s', async (path) => {
    await world.disturb()
    await openAs('manager', '/pages/profile/profile', {}, world)
    const isQuiet = watchRequests()
    const lines = () => find(path).flatMap((element) => element.innerText.split('\n'))
    async function findMissing(expected: readonly string[], ...disturbances: Disturbance[]) {
      await world.disturb(...disturbances)
      open(path)
      const missing = () => expected.filter((line) => !lines().includes(line))
      await becomes(() => missing().length === 0, 0, 2000)
      const found = missing()
      await close()
      return found
    }
    async function close() {
      for (const question of [...layers.questions]) question.resolve(false)
      relaunch('/pages/profile/profile')
      await becomes(() => isQuiet() && !find(path).length, 0, 2000)
    }

    open(path)
    const page = topPage.value
    await becomes(() => topPage.value !== page || (isQuiet() && isDrawn(path)), 80)
    const calm = lines().filter((line) => !mayChange.test(line))
    await close()
    const missing = await findMissing(calm, disturbance)
    // Clocks and vehicles go on meanwhile: what counts is what is there again.
    const gone = missing.length ? await findMissing(missing) : []
    expect(missing.filter((line) => !gone.includes(line))).toEqual([])
  })
}
