import { readFileSync } from 'node:fs'
import { dirname, relative, resolve } from 'node:path'
import { homes } from './homes.mjs'

const src = resolve(import.meta.dirname, '../src')

/** Each layer may use those before it, never those after it. */
const layers = ['runtime', 'device', 'store', 'network', 'common', 'composables', 'components', 'pages']

const inSource = (file) => relative(src, file).replace(/\\/g, '/')
const layerOf = (path) => layers.indexOf(path.split('/')[0])
const packageOf = (path) => /^pages\/(subpages\/)?[^/]+\//.exec(path)?.[0]
const isPage = (path) => path.startsWith('pages/') && path.endsWith('.vue') && !path.includes('/components/')

/** Why one file may not use another; undefined when it may. */
function objection(own, used) {
  if (layerOf(own) < 0 || layerOf(used) < 0) return undefined
  if (layerOf(used) > layerOf(own)) return `src/${layers[layerOf(own)]} lies below src/${layers[layerOf(used)]}.`
  if (isPage(used)) return 'Pages meet through routes.'
  if (packageOf(used) !== packageOf(own) && used.startsWith('pages/')) return 'What two packages need moves down.'
  return undefined
}

/** Watches over the layers, whichever way a file names another one: by import, by relative path or by tag. */
export const oneWay = {
  create(context) {
    const own = inSource(context.filename)
    const check = (node, used) => {
      const message = objection(own, used)
      if (message) context.report({ node, message })
    }
    const checkImport = ({ source }) => {
      if (typeof source?.value !== 'string' || !/^(@\/|\.)/.test(source.value)) return
      const file = source.value.startsWith('@/')
        ? resolve(src, source.value.slice(2))
        : resolve(dirname(context.filename), source.value)
      check(source, inSource(file))
    }
    const script = {
      ImportDeclaration: checkImport,
      ImportExpression: checkImport,
      ExportNamedDeclaration: checkImport,
      ExportAllDeclaration: checkImport,
    }
    const checkTag = (node) => {
      const home = homes[/^(\w+)-/.exec(node.rawName)?.[1] ?? '']
      if (home) check(node, `${home}/components/${node.rawName}.vue`)
    }
    const { defineTemplateBodyVisitor } = context.sourceCode.parserServices
    return defineTemplateBodyVisitor ? defineTemplateBodyVisitor({ VElement: checkTag }, script) : script
  },
}

/** The neighbours that a file of the demo platform imports. */
const neighboursOf = (file) =>
  [...readFileSync(file, 'utf8').matchAll(/ from '(\.\/[^']+\.ts)'/g)].map(([, path]) => resolve(dirname(file), path))

function leadsTo(from, wanted, seen = new Set()) {
  if (from === wanted) return true
  if (seen.has(from)) return false
  seen.add(from)
  return neighboursOf(from).some((file) => leadsTo(file, wanted, seen))
}

/** The demo's files have an order, too: none is needed by what it imports. */
export const noCircle = {
  create: (context) => ({
    ImportDeclaration({ source }) {
      const used = resolve(dirname(context.filename), source.value)
      if (source.value.startsWith('./') && leadsTo(used, context.filename))
        context.report({ node: source, message: 'This file is imported by what it imports.' })
    },
  }),
}
