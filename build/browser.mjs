import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const places = [
  ...(process.env.PATH ?? '').split(delimiter),
  '/Applications/Google Chrome.app/Contents/MacOS',
  'C:\\Program Files\\Google\\Chrome\\Application',
]
const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'Google Chrome', 'chrome.exe']

/** The browser for tests and measurements: the one named in CHROME_PATH, else one that is installed. */
export const browserPath = () =>
  process.env.CHROME_PATH ||
  places.flatMap((place) => names.map((name) => join(place, name))).find((path) => existsSync(path))
