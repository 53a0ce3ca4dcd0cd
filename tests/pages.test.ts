/*
 * Runs the shared test over every page, then asks the world it returns for requests left
 * unanswered, and checks that the menu leads to known pages.
 */
import { expect, test } from 'vitest'
import { APIWorkbench } from '@/network/apis/workbench'
import { parseAddress } from '@/runtime'
import { hasPage } from '@/runtime/page-table'
import { openAs } from './app'
import { testEveryPage } from './every-page'

const world = testEveryPage()

// Needs the page tests above to have run, since their requests are the ones looked up.
test('the demo platform has answered every page', async () => {
  expect(await world.unanswered()).toEqual([])
})

test('menu entries name pages', async () => {
  await openAs('manager', '/pages/home/my-to-do-list/my-to-do-list')
  const sections = (await APIWorkbench.menu()).data!
  const paths = sections
    .flatMap(({ children = [] }) => children)
    .map(({ component, path }) => parseAddress(`${component}${path}`).path)
  // One entry scans a gate's code and opens the page of that gate.
  expect(paths.filter((path) => !hasPage(path))).toEqual(['/pages/subpages/barrier-manager/remote-open/scan-unlock'])
})
