/*
 * Readies packages and a browser, then hands over to Vitest.
 */
import { become, ensureBrowser, ensurePackages } from './setup.mjs'

ensurePackages()
await ensureBrowser()
become('vitest/vitest.mjs', 'run', ...process.argv.slice(2))
