import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import { browserPath } from './build/browser.mjs'
import app from './vite.config.ts'

/** The browser's clock is the platform's, also where a test run shifts the hour with a time zone like `TZ=XXX-6`. */
const west = new Date().getTimezoneOffset() / 60
const { timeZone = `Etc/GMT${west < 0 ? '' : '+'}${west}` } = Intl.DateTimeFormat().resolvedOptions()

export default mergeConfig(
  app,
  defineConfig({
    test: {
      include: ['tests/**/*.test.ts'],
      // Each step has a patience of its own, which only a fault uses up; together they take as long as the machine needs.
      testTimeout: 120_000,
      // What a busy machine has made too late is tried again; a real fault fails each time.
      retry: 2,
      // More of them would only make the run late.
      bail: 20,
      // A browser page wants more than one core; with a page for each core they wait for one another.
      maxWorkers: '50%',
      // Before each try: what the one before has replaced would count in the next.
      restoreMocks: true,
      expect: { poll: { timeout: 15_000 } },
      browser: {
        enabled: true,
        headless: true,
        screenshotFailures: false,
        viewport: { width: 375, height: 812 },
        provider: playwright({
          actionTimeout: 15_000,
          launchOptions: {
            executablePath: browserPath(),
            args: [
              '--use-fake-device-for-media-stream',
              '--use-fake-ui-for-media-stream',
              '--disable-background-networking',
            ],
          },
          contextOptions: {
            reducedMotion: 'reduce',
            locale: 'zh-CN',
            timezoneId: timeZone,
            permissions: ['geolocation'],
            geolocation: { latitude: 31.2304, longitude: 121.4737 },
          },
        }),
        instances: [{ browser: 'chromium' }],
      },
    },
  }),
)
