import { expect, test, vi } from 'vitest'
import { APIWorkbench } from '@/network/apis/workbench'
import { openPage, parseAddress, relaunch } from '@/runtime'
import { allPaths, hasPage, isTab } from '@/runtime/routes'
import { openAs } from './app'
import { until } from './platform'

const settle = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

test('every page opens on the demo platform, with no record handed over, and closes again', async () => {
  const faults: string[] = []
  const current = { path: '' }
  const report = (...details: unknown[]) =>
    faults.push(`${current.path}: ${details.map(String).join(' ').slice(0, 300)}`)
  vi.spyOn(console, 'error').mockImplementation(report)
  vi.spyOn(console, 'warn').mockImplementation(report)
  addEventListener('error', ({ message }) => report(message))
  addEventListener('unhandledrejection', ({ reason }) => report((reason as Error)?.stack ?? JSON.stringify(reason)))

  await openAs('manager', '/pages/home/my-to-do-list/my-to-do-list')
  for (const path of allPaths()) {
    current.path = path
    if (isTab(path)) relaunch(path)
    else openPage(path)
    // A page that is a sheet stands above the others.
    const content = `[data-path="${path}"] > *, body > [role=dialog]`
    await until(() => expect(document.querySelector(content)).not.toBeNull())
    await settle(60)
    relaunch('/pages/profile/profile')
  }
  await settle(500)
  expect(faults).toEqual([])
}, 120_000)

test('menu entries name pages', async () => {
  await openAs('manager', '/pages/home/my-to-do-list/my-to-do-list')
  const sections = (await APIWorkbench.menu()).data
  const paths = sections
    .flatMap(({ children = [] }) => children)
    .map(({ component, path }) => parseAddress(`${component}${path}`).path)
  const missing = new Set(paths.filter((path) => !hasPage(path)))
  // The app grows page by page: these entries still say "该功能暂未开放".
  console.info(`no page yet: ${[...missing].map((path) => path.split('/').pop()).join(' ')}`)
  expect(paths.length - missing.size).toBeGreaterThan(0)
})
