import { vi } from 'vitest'
import type { Disturbance } from '../demo/world'
import { openPage, relaunch } from '@/runtime'
import { layers } from '@/runtime/layers'
import { allPaths, isTab } from '@/runtime/page-table'
import { pressBack, topPage } from '@/runtime/stack'
import { openAs } from './app'

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/** Waits until a check has held for a moment: what has just been drawn may still ask for something. */
async function becomes(check: () => boolean, patience = 5000, moment = 0) {
  const begun = performance.now()
  for (let held = begun; performance.now() - begun < patience; await wait(10)) {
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

/** The first shows what the start has loaded, and nothing without it; the other is never opened. */
const emptyPages = [
  '/pages/advert/advert',
  '/pages/subpages/safe-manager/safe-hazards-handler-evaluate/safe-hazards-handler-evaluate',
]

/**
 * Opens every page with no record handed over, waits until it has asked for all it wants and has drawn it, and goes back.
 * Answers what went wrong: an error, a page that shows nothing or waits for ever, one that cannot be left.
 */
export async function openEveryPage(...disturbances: Disturbance[]) {
  const faults: string[] = []
  let path = ''
  const report = (...details: unknown[]) => faults.push(`${path}: ${details.map(String).join(' ').slice(0, 300)}`)
  vi.spyOn(console, 'error').mockImplementation(report)
  vi.spyOn(console, 'warn').mockImplementation(report)
  const over = new AbortController()
  const listen = (type: string, tell: (event: never) => unknown) =>
    addEventListener(type, (event) => report(tell(event as never)), { signal: over.signal })
  listen('error', ({ message }: ErrorEvent) => message)
  listen(
    'unhandledrejection',
    ({ reason }: PromiseRejectionEvent) => (reason as Error)?.stack ?? JSON.stringify(reason),
  )

  const { world } = await openAs('manager', '/pages/home/my-to-do-list/my-to-do-list')
  const isQuiet = watchRequests()
  await world.disturb(...disturbances)

  for (path of allPaths().filter((one) => !emptyPages.includes(one))) {
    // More of them would only make the test late.
    if (faults.length > 20) break
    if (isTab(path)) relaunch(path)
    else openPage(path)
    const page = topPage.value
    const isOpen = () => topPage.value === page
    // A sheet stands above the page that it belongs to.
    const find = (selector: string) => [
      ...document.querySelectorAll<HTMLElement>(`:is([data-path="${path}"], body > [role=dialog]) ${selector}`),
    ]
    const isDrawn = () => find(':not(header, header *)').some((element) => holdsSomething(element) && isShown(element))
    if (!(await becomes(() => !isOpen() || (isQuiet() && isDrawn()), 5000, 40))) report('shows nothing')
    else if (!(await becomes(() => !find('[role=progressbar]').some(isShown)))) report('waits for ever')
    const nonsense = /undefined|NaN|Invalid Date|\[object/.exec(
      find('')
        .map(({ textContent }) => textContent)
        .join(),
    )
    if (nonsense) report(`shows "${nonsense[0]}"`)

    for (const question of [...layers.questions]) question.resolve(false)
    if (isOpen() && !isTab(path)) {
      const arrow = find('[aria-label=返回]').find(isShown)
      if (arrow) arrow.click()
      else pressBack('phone')
      if (!(await becomes(() => !isOpen(), 1000))) report('cannot be left')
    }
    relaunch('/pages/profile/profile')
  }
  await becomes(isQuiet)
  over.abort()
  vi.restoreAllMocks()
  return { faults, world }
}
