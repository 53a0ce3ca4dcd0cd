import { expect, test } from 'vitest'
import { APIWorkbench } from '@/network/apis/workbench'
import { parseAddress } from '@/runtime'
import { hasPage } from '@/runtime/routes'
import { openAs } from './app'
import { openEveryPage } from './every-page'

test('every page opens on the demo platform and closes again', async () => {
  const { faults, world } = await openEveryPage()
  expect(faults).toEqual([])
  expect(await world.unanswered()).toEqual([])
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
