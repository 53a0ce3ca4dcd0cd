// Measures the production build in a real browser, on a processor slowed four times, against the demo platform.
import { gzipSync } from 'node:zlib'
import { openBuiltApp } from './built-app.mjs'

const { address, platform, page, signIn, close } = await openBuiltApp({
  outDir: 'bench/dist',
  rollupOptions: { input: ['index.html', 'bench/map.html'] },
})
const devtools = await page.context().newCDPSession(page)
const slow = (rate) => devtools.send('Emulation.setCPUThrottlingRate', { rate })

/** Scripts and styles as they travel, since the last time it was asked. */
let loaded = []
page.on('response', (response) => {
  if (['script', 'stylesheet'].includes(response.request().resourceType())) loaded.push(response.body().catch(() => ''))
})
async function weight() {
  const bodies = await Promise.all(loaded)
  loaded = []
  return bodies.reduce((sum, body) => sum + gzipSync(body).length, 0) / 1000
}

const rows = []
const note = (what, value, budget, unit) =>
  rows.push({
    what,
    measured: `${Number(value.toPrecision(3))} ${unit}`,
    budget: `${budget} ${unit}`,
    ok: value <= budget ? '✓' : '✗',
  })

const control = (command, body) =>
  fetch(`${platform}/control/${command}`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(body),
  })

/** The longest frame while something moves on the screen. */
async function longestFrame(move) {
  await page.evaluate(() => {
    let last = performance.now()
    window.longest = 0
    window.watching = true
    requestAnimationFrame(function frame(now) {
      window.longest = Math.max(window.longest, now - last)
      last = now
      if (window.watching) requestAnimationFrame(frame)
    })
  })
  await move()
  return page.evaluate(() => ((window.watching = false), window.longest))
}

const scroll = (distance, speed = 3000) =>
  devtools.send('Input.synthesizeScrollGesture', {
    x: 180,
    y: 500,
    yDistance: -distance,
    speed,
    gestureSourceType: 'touch',
  })

// Until the sign-in page shows.
await page.goto(address)
await page.getByLabel('登录账号').waitFor()
note('scripts and styles until the login page shows, compressed', await weight(), 80, 'kB')

// A typical list.
await signIn('manager')
await page.getByRole('button', { name: '工作台' }).click()
const entry = page.getByRole('button', { name: '离职登记' })
await entry.waitFor()
await page.waitForLoadState('networkidle')
await weight()
await entry.click()
const cards = page.locator('.paged-list__row')
await cards.first().waitFor()
await page.waitForLoadState('networkidle')
note('what a typical list page adds when first opened', await weight(), 15, 'kB')

// The same page again: the middle one of several times.
const goBack = async () => {
  await page.getByRole('button', { name: '返回' }).click()
  await page.waitForTimeout(500)
}
await slow(4)
const openings = []
for (let time = 0; time < 5; time++) {
  await goBack()
  openings.push(
    await entry.evaluate(async (button) => {
      const begun = performance.now()
      button.click()
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
      while (!document.querySelector('[data-path$="personal-leave-list"] header'))
        await new Promise(requestAnimationFrame)
      return performance.now() - begun
    }),
  )
}
note('open a page that is already loaded', openings.sort((a, b) => a - b)[2], 50, 'ms')

// A long list.
await slow(1)
const leave = { flowStatus: 2, staffName: '王小明', postName: '保洁员', deptId: '11', leaveTime: '2026-01-01' }
for (let count = 0; count < 3000; count += 100) {
  await Promise.all(Array.from({ length: 100 }, () => control('add', { table: 'leaves', row: leave })))
}
await goBack()
await entry.click()
await cards.first().waitFor()
const loadRows = (count) =>
  page.evaluate(async (count) => {
    const list = document.querySelector('.paged-list')
    while (list.querySelectorAll('.paged-list__row').length < count) {
      list.scrollTop = list.scrollHeight
      await new Promise((resolve) => setTimeout(resolve, 20))
    }
  }, count)
await loadRows(600)
await slow(4)
note('load page after page beyond 600 rows: longest frame', await longestFrame(() => loadRows(700)), 100, 'ms')
await slow(1)
await loadRows(3000)
await slow(4)
note('scroll through 3,000 rows: longest frame', await longestFrame(() => scroll(-6000)), 50, 'ms')

// Playback at its highest speed.
await slow(1)
await goBack()
const press = (name) => page.getByRole('button', { name }).first().click()
for (const name of ['轨迹回放', /项目部/, /洒水车/, /东A/, '确定', /速度/]) await press(name)
await page.waitForTimeout(1000)
// The long list would be cleared away while something else is measured.
await devtools.send('HeapProfiler.collectGarbage')
await slow(4)
await press('8X')
await page.waitForTimeout(500)
note('playback at 8X: longest frame', await longestFrame(() => page.waitForTimeout(3000)), 50, 'ms')

// A busy map.
await slow(1)
await page.goto(`${address}bench/map.html`)
await page.locator('.leaflet-tile-loaded').first().waitFor()
await page.waitForTimeout(500)
await slow(4)
note('map with 2,000 labels, 1,000 lines, 20,000 fixes: drawn', await page.evaluate(() => window.draw()), 1000, 'ms')
await page.waitForTimeout(500)

const touch = (type, x) =>
  devtools.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x, y: 400 }] })
await touch('touchStart', 300)
await touch('touchMove', 290)
const drag = async () => {
  for (let x = 285; x > 60; x -= 5) {
    await touch('touchMove', x)
    await page.waitForTimeout(12)
  }
}
note('drag it: longest frame', await longestFrame(drag), 50, 'ms')
await touch('touchMove', 60)
await page.waitForTimeout(200)
const settle = async () => {
  await touch('touchEnd')
  await page.waitForTimeout(600)
}
note('lift the finger: longest frame until it has settled', await longestFrame(settle), 200, 'ms')

console.table(rows)
await close()
// How fast it is depends on the machine, how large it is does not.
process.exit(rows.some(({ budget, ok }) => budget.endsWith('kB') && ok === '✗') ? 1 : 0)
