import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin } from 'vite'

const src = resolve(import.meta.dirname, '../src')

/** A tag says where its component lives: `cm-car-cell` belongs to the vehicle pages, `d-navbar` to everybody. */
const homes: Record<string, string> = {
  h: 'pages/home',
  w: 'pages/workbench',
  m: 'pages/message',
  b: 'pages/subpages/board',
  em: 'pages/subpages/event-manager',
  pm: 'pages/subpages/personwork-manager',
  sm: 'pages/subpages/safe-manager',
  mm: 'pages/subpages/mainte-manager',
  cm: 'pages/subpages/car-manager',
  am: 'pages/subpages/asset-manager',
  plm: 'pages/subpages/personal-manager',
  se: 'pages/subpages/sanitation-env',
  ms: 'pages/subpages/mobile-station',
  bm: 'pages/subpages/barrier-manager',
  com: 'pages/subpages/course-manager',
  my: 'pages/subpages/profile',
}

const kebab = (name: string) => name.replace(/(?!^)([A-Z])/g, '-$1').toLowerCase()
const pascal = (tag: string) => tag.replace(/(?:^|-)(\w)/g, (_, letter: string) => letter.toUpperCase())

/** The file behind a tag, relative to src/. */
export function componentFile(name: string): string | undefined {
  const tag = kebab(name)
  const [prefix = '', ...rest] = tag.split('-')
  const home = homes[prefix]
  const own = rest.join('-')
  const file = home ? `${home}/components/${own}/${own}.vue` : `components/${tag}/${tag}.vue`
  return existsSync(resolve(src, file)) ? file : undefined
}

/** Resolver of the build: pages use components without importing them. */
export function resolveComponent(name: string) {
  if (name.startsWith('Van')) {
    const directory = kebab(name.slice(3))
    return { name: name.slice(3), from: `vant/es/${directory}/index`, sideEffects: `vant/es/${directory}/style/index` }
  }
  const file = componentFile(name)
  return file && `@/${file}`
}

/** Tells the type checker which component each tag stands for. */
function writeComponentTypes() {
  const tags = Object.entries({ '': '', ...homes }).flatMap(([prefix, home]) => {
    const directory = resolve(src, home, 'components')
    return existsSync(directory) ? readdirSync(directory).map((name) => (prefix ? `${prefix}-${name}` : name)) : []
  })
  const lines = tags.flatMap((tag) => {
    const file = componentFile(pascal(tag))
    return file ? [`    ${pascal(tag)}: (typeof import('./${file}'))['default']`] : []
  })
  const text = `// Written by the build from the component directories.
export {}

declare module 'vue' {
  export interface GlobalComponents {
${lines.sort().join('\n')}
  }
}
`
  const target = resolve(src, 'components.d.ts')
  if (!existsSync(target) || readFileSync(target, 'utf8') !== text) writeFileSync(target, text)
}

export function componentTypes(): Plugin {
  return {
    name: 'component-types',
    buildStart: writeComponentTypes,
    configureServer: ({ watcher }) => void watcher.on('add', writeComponentTypes).on('unlink', writeComponentTypes),
  }
}
