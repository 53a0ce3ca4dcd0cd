import { execSync, spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

/** Runs a command in the project and shows its output; answers whether it succeeded. */
const run = (command) => spawnSync(command, { cwd: root, stdio: 'inherit', shell: true }).status === 0

/** Runs a program of an installed package in place of this script. */
export function become(program, ...args) {
  process.exit(
    spawnSync(process.execPath, [`${root}node_modules/${program}`, ...args], { cwd: root, stdio: 'inherit' }).status ??
      1,
  )
}

function stop(message) {
  console.error(`\n${message}\n`)
  process.exit(1)
}

/** Installs the packages when there are none or the list has changed. */
export function ensurePackages() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) stop(`Node.js 20.19 or newer is needed; this is ${process.version}.`)
  const installed = `${root}node_modules/.package-lock.json`
  if (existsSync(installed) && statSync(installed).mtime >= statSync(`${root}package-lock.json`).mtime) return
  console.log('Installing packages …')
  if (!run('npm install --no-audit --no-fund --loglevel=error')) {
    stop('The packages could not be installed. Is the network there? Try again, or run "npm install" to see more.')
  }
}

const isRoot = process.getuid?.() === 0
const succeeds = (command) => {
  try {
    execSync(command, { stdio: 'ignore' })
    return true
  } catch {
    return false
  }
}

/** Tests run in a real browser: the Chrome or Chromium that is there, otherwise one is installed. */
export async function ensureBrowser() {
  const { chromium } = await import('playwright')
  const { browserPath } = await import('../build/browser.mjs')
  if (browserPath() || existsSync(chromium.executablePath())) return
  console.log('Installing a browser for the tests …')
  if (run('npx playwright install chromium')) return
  if (
    isRoot &&
    succeeds('apt-get --version') &&
    run('apt-get update -qq && apt-get install -y -qq chromium fonts-noto-cjk')
  )
    return
  stop('The tests need Chrome or Chromium. Install one, or name its program in CHROME_PATH, and run "npm test" again.')
}
