import { chromium } from 'playwright'
import { build, preview } from 'vite'
import { browserPath } from '../build/browser.mjs'
import { ensureBrowser } from './setup.mjs'

/** Builds the app and opens a phone's browser that knows a demo platform of its own, and nobody who is signed in. */
export async function openBuiltApp(options = {}) {
  await ensureBrowser()
  const { output } = await build({ logLevel: 'warn', build: options })
  const server = await preview({ logLevel: 'warn', build: options })
  const address = server.resolvedUrls.local[0]
  const platform = `${address}w/built`

  const browser = await chromium.launch({ executablePath: browserPath() })
  const page = await browser.newPage({ viewport: { width: 375, height: 812 }, hasTouch: true, locale: 'zh-CN' })
  await page.addInitScript((server) => localStorage.setItem('ServiceIPKey', JSON.stringify(server)), platform)

  async function signIn(username) {
    await page.getByLabel('登录账号').fill(username)
    await page.getByLabel('登录密码').fill('123456')
    await page.getByRole('checkbox').check()
    await page.getByRole('button', { name: /^登/ }).click()
    await page.getByRole('button', { name: '工作台' }).waitFor()
  }

  async function close() {
    await browser.close()
    await server.close()
  }

  return { output, address, platform, page, signIn, close }
}
