// Renders the packed pictures as PNG files; run it after changing pictures/packed.mjs.
import { mkdir } from 'node:fs/promises'
import { dirname } from 'node:path'
import { chromium } from 'playwright'
import { browserPath } from '../build/browser.mjs'
import { packed } from '../pictures/packed.mjs'

const browser = await chromium.launch({ executablePath: browserPath() })
const page = await browser.newPage({ deviceScaleFactor: 2 })
for (const [path, svg] of Object.entries(packed)) {
  const file = new URL(`../public/static/images/${path}.png`, import.meta.url).pathname
  await mkdir(dirname(file), { recursive: true })
  await page.setContent(`<style>body{margin:0}svg{display:block;width:48px}</style>${svg}`)
  await page.locator('svg').screenshot({ path: file, omitBackground: true })
}
await browser.close()
