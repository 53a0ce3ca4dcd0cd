// Renders the packed pictures and the shells' icons as PNG files; run it after changing anything under pictures/.
import { mkdir } from 'node:fs/promises'
import { dirname } from 'node:path'
import { chromium } from 'playwright'
import { browserPath } from '../build/browser.mjs'
import { appIcon } from '../pictures/glyphs.mjs'
import { packed, wide } from '../pictures/packed.mjs'

const browser = await chromium.launch({ executablePath: browserPath() })
const page = await browser.newPage()

async function draw(path, svg, width, ground = 'transparent') {
  const file = new URL(`../${path}.png`, import.meta.url).pathname
  await mkdir(dirname(file), { recursive: true })
  await page.setContent(`<style>body{margin:0;background:${ground}}svg{display:block;width:${width}px}</style>${svg}`)
  await page.locator('svg').screenshot({ path: file, omitBackground: true })
}

for (const [path, svg] of Object.entries(packed)) await draw(`public/static/images/${path}`, svg, 96)
for (const [path, svg] of Object.entries(wide)) await draw(`public/static/images/${path}`, svg, 750)

const round = 'M48 0a48 48 0 1 0 .1 0z'
const densities = { mdpi: 1, hdpi: 1.5, xhdpi: 2, xxhdpi: 3, xxxhdpi: 4 }
for (const [density, scale] of Object.entries(densities)) {
  const directory = `android/app/src/main/res/mipmap-${density}`
  await draw(`${directory}/ic_launcher`, appIcon(), 48 * scale)
  await draw(`${directory}/ic_launcher_round`, appIcon(round), 48 * scale)
  await draw(`${directory}/ic_launcher_foreground`, appIcon('', 1.7), 108 * scale)
}
const assets = 'ios/App/App/Assets.xcassets'
await draw(`${assets}/AppIcon.appiconset/AppIcon-512@2x`, appIcon(), 1024)
for (const name of ['', '-1', '-2'])
  await draw(`${assets}/Splash.imageset/splash-2732x2732${name}`, appIcon('M33 33h30v30H33z', 0.9), 1366, '#fff')
await draw('public/icon', appIcon(), 192)
await browser.close()
