import type { Component } from 'vue'

/** How a page's window differs from an ordinary one. */
export interface PageWindow {
  /** The page below stays visible; the value is the length of the fade-in in milliseconds. */
  overlay?: number
  background?: string
  /** An edge swipe does not close the page. */
  noSwipe?: boolean
  /** It asks nothing itself: a question that comes meanwhile is one of the page below, and waits with that. */
  asksNothing?: boolean
}

export type PageModule = { default: Component }

export interface Tab {
  path: string
  text: string
  icon: string
  selectedIcon: string
}

/** Loaders by route path; the file tree is the table. */
export type PageTable = Record<string, () => Promise<PageModule>>

export interface Routes {
  pages: PageTable
  /** Brings the table of the pages that nobody needs at the start. */
  more?: () => Promise<PageTable>
  windows: Record<string, PageWindow>
  tabs: readonly Tab[]
}

/** Names the pages by their files: `./pages/login/login.vue` is `/pages/login/login`. */
export const pageTable = (files: PageTable): PageTable =>
  Object.fromEntries(Object.entries(files).map(([file, load]) => [file.slice(1, -'.vue'.length), load]))

let routes: Routes = { pages: {}, windows: {}, tabs: [] }
const loaded = new Map<string, Component>()

export function useRoutes(table: Routes) {
  routes = table
}

let rest: Promise<void> | undefined
/** Loads what is still missing of the table; asked again, only what has failed. */
export async function completeRoutes() {
  rest ??= routes
    .more?.()
    .then((pages) => void (routes = { ...routes, pages: { ...routes.pages, ...pages }, more: undefined }))
    .finally(() => (rest = undefined))
  await rest
}

/** Until the table is complete every path may be one of those that are missing. */
export const hasPage = (path: string) => path in routes.pages || routes.more !== undefined
export const tabs = () => routes.tabs
export const isTab = (path: string) => routes.tabs.some((tab) => tab.path === path)
export const windowOf = (path: string): PageWindow => routes.windows[path] ?? {}
export const loadedPage = (path: string) => loaded.get(path)

export async function loadPage(path: string): Promise<Component> {
  const known = loaded.get(path)
  if (known) return known
  if (!routes.pages[path]) await completeRoutes()
  const page = (await routes.pages[path]!()).default
  loaded.set(path, page)
  return page
}

export const replaced = '应用已更新，请刷新后使用'

/**
 * In a browser an open app can outlive its version: the server then has no code any more for pages that were not opened
 * before, and trying again is in vain.
 */
export async function isReplaced(): Promise<boolean> {
  const own = document.querySelector<HTMLScriptElement>('script[type=module][src]')!.src
  const { ok, status, headers } = await fetch(own, { method: 'HEAD', cache: 'no-store' })
  return status === 404 || (ok && !headers.get('content-type')?.includes('javascript'))
}
