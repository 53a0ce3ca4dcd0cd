/*
 * Finds the Vue components below src by their file names and uses that map twice: the build
 * resolves tags through it, and a declaration file lists it for the type checker. The map is read
 * once when the module loads; under the dev server an added or deleted component replaces it and
 * rewrites the declarations.
 */
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { basename, relative, resolve } from 'node:path'
import type { Plugin } from 'vite'
import { homes } from './homes.mjs'

const src = resolve(import.meta.dirname, '../src')

/**
 * The first letter gets no hyphen: DropdownMenu becomes dropdown-menu.
 */
const kebab = (name: string) => name.replace(/(?!^)([A-Z])/g, '-$1').toLowerCase()
const pascal = (tag: string) => tag.replace(/(?:^|-)(\w)/g, (_, letter: string) => letter.toUpperCase())

/** Which file each tag stands for: components are known by their file's name, wherever below `components/` it lies. */
function findComponents() {
  const files = new Map<string, string>()
  for (const [prefix, home] of [['', ''], ...Object.entries(homes)] as const) {
    const directory = resolve(src, home, 'components')
    if (!existsSync(directory)) continue
    for (const path of readdirSync(directory, { recursive: true, encoding: 'utf8' })) {
      if (!path.endsWith('.vue')) continue
      // A car-cell.vue in the home of cm becomes cm-car-cell; the shared directory has no prefix,
      // so its tags are the bare file names.
      const tag = (prefix && `${prefix}-`) + basename(path, '.vue')
      const file = relative(src, resolve(directory, path)).replace(/\\/g, '/')
      // Without this check the map would silently keep the last file of that name.
      if (files.has(tag)) throw new Error(`Two components are called <${tag}>: ${files.get(tag)} and ${file}`)
      files.set(tag, file)
    }
  }
  return files
}
let components = findComponents()

/** Resolver of the build: pages use components without importing them. */
export function resolveComponent(name: string) {
  if (name.startsWith('Van')) {
    const directory = kebab(name.slice(3))
    return { name: name.slice(3), from: `vant/es/${directory}/index`, sideEffects: `vant/es/${directory}/style/index` }
  }
  const file = components.get(kebab(name))
  return file && `@/${file}`
}

/** Tells the type checker which component each tag stands for. */
function writeComponentTypes() {
  const lines = [...components].map(([tag, file]) => `    ${pascal(tag)}: (typeof import('./${file}'))['default']`)
  const text = `// Written by the build from the component directories.
export {}

declare module 'vue' {
  export interface GlobalComponents {
${lines.sort().join('\n')}
  }
}
`
  const target = resolve(src, 'components.d.ts')
  // The lines are sorted, so the order in which directories are read makes no difference, and an
  // unchanged text is not written again.
  if (!existsSync(target) || readFileSync(target, 'utf8') !== text) writeFileSync(target, text)
}

export function componentTypes(): Plugin {
  const update = (path: string) => {
    if (!path.endsWith('.vue')) return
    components = findComponents()
    writeComponentTypes()
  }
  return {
    name: 'component-types',
    buildStart: writeComponentTypes,
    configureServer: ({ watcher }) => void watcher.on('add', update).on('unlink', update),
  }
}
