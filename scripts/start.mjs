/*
 * Brings the packages up to date, then hands over to Vite.
 */
import { become, ensurePackages } from './setup.mjs'

ensurePackages()
become('vite/bin/vite.js', '--open', ...process.argv.slice(2))
