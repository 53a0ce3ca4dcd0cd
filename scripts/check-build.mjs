// Builds the app and opens a page of each kind: some faults exist in the build alone.
import { openBuiltApp } from './built-app.mjs'

const { output, address, page, signIn, close } = await openBuiltApp()

function fail(...fault) {
  console.error('The built app fails:', ...fault)
  process.exit(1)
}
page.on('pageerror', (error) => fail(error))
page.on('console', (message) => message.type() === 'error' && fail(message.text(), message.location().url))

await page.goto(address)
await signIn('manager')

const vehicle = [/项目部/, /洒水车/, /东A/, '确定']
/** What is pressed one after the other from the start on, and what shows then. */
const ways = [
  [['工作台', '离职登记', '详情'], 'text=离职原因'],
  [['工作台', '离职登记', '新建离职', '请选择离职人员'], 'role=searchbox'],
  [['工作台', '轨迹回放', ...vehicle], '.leaflet-tile-loaded'],
  [['工作台', '视频监控', ...vehicle], '.live-video:not(:has(.live-video__state))'],
  [['看板', '热力事件看板'], 'canvas'],
]
for (const [names, shown] of ways) {
  await page.goto(address)
  for (const name of names) {
    const word = page.getByText(name, { exact: typeof name === 'string' })
    await word.filter({ visible: true }).first().click()
  }
  await page.locator(shown).first().waitFor()
}

// All other pages at least load.
const files = output.filter(({ isDynamicEntry }) => isDynamicEntry).map(({ fileName }) => address + fileName)
await page.evaluate((files) => Promise.all(files.map((file) => import(file))), files)
await close()
