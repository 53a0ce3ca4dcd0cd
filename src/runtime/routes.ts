import type { Component } from 'vue'

/** How a page's window differs from an ordinary one. */
export interface PageWindow {
  /** The page below stays visible; the value is the length of the fade-in in milliseconds. */
  overlay?: number
  background?: string
  /** An edge swipe does not close the page. */
  noSwipe?: boolean
}

export type PageModule = { default: Component }

export interface Tab {
  path: string
  text: string
  icon: string
  selectedIcon: string
}

export interface Routes {
  /** Loaders by route path; the file tree is the table. */
  pages: Record<string, () => Promise<PageModule>>
  windows: Record<string, PageWindow>
  tabs: readonly Tab[]
}

let routes: Routes = { pages: {}, windows: {}, tabs: [] }
const loaded = new Map<string, Component>()

export function useRoutes(table: Routes) {
  routes = table
}

export const hasPage = (path: string) => path in routes.pages
export const tabs = () => routes.tabs
export const isTab = (path: string) => routes.tabs.some((tab) => tab.path === path)
export const windowOf = (path: string): PageWindow => routes.windows[path] ?? {}
export const loadedPage = (path: string) => loaded.get(path)
export const allPaths = () => Object.keys(routes.pages)

export async function loadPage(path: string): Promise<Component> {
  const known = loaded.get(path)
  if (known) return known
  const page = (await routes.pages[path]!()).default
  loaded.set(path, page)
  return page
}
