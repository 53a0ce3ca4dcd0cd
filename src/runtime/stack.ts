import { computed, ref, shallowReactive, shallowRef, watch, type Component, type Ref, type ShallowRef } from 'vue'
import { PageQuery, paramTexts, parseAddress, type PageParams } from './address'
import { say } from './message'
import { completeRoutes, hasPage, isTab, loadPage, loadedPage, windowOf, type PageWindow } from './page-table'

/** What an opener does with the answers of the page it opens, by the answer's name. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each answer has a payload type of its own
export type Answers = Record<string, (payload: any) => void>

/** Where "back" came from: the arrow in the page's bar, or the phone (key, gesture, browser button). */
export type BackSource = 'bar' | 'phone'

/** Answers true to keep the page open. */
export type BackGuard = (source: BackSource) => boolean | void

export interface PageEntry {
  readonly id: number
  readonly path: string
  readonly query: PageQuery
  readonly window: PageWindow
  readonly component: ShallowRef<Component | undefined>
  /** The page's code could not be loaded. */
  readonly failed: Ref<boolean>
  readonly answers: Answers
  /** The page that hears its answers. */
  readonly listener: PageEntry | undefined
  readonly guards: BackGuard[]
  readonly onClosed: (() => void)[]
  readonly openedAt: number
}

type Motion = 'forward' | 'back' | 'none'

const state = shallowReactive({
  tab: undefined as PageEntry | undefined,
  /** Tabs that have been shown since the login; they stay alive. */
  tabs: [] as readonly PageEntry[],
  /** The pages above the tab; without a tab the first one is the ground. */
  pages: [] as readonly PageEntry[],
  motion: 'none' as Motion,
})
export const pageStack: Readonly<typeof state> = state

const last = <T>(list: readonly T[]) => list[list.length - 1]

export const topPage = computed(() => last(state.pages) ?? state.tab)

/** The page that a question is from. */
export const askingPage = () => last(state.pages.filter(({ window }) => !window.asksNothing)) ?? state.tab

/** For what follows from a late answer: whether the user has neither opened nor left a page since. */
export function stay() {
  const { pages } = state
  return () => state.pages === pages
}

/** A page is in view while only overlays lie above it. */
export function isInView(entry: PageEntry) {
  const index = state.pages.indexOf(entry)
  if (index < 0 && state.tab !== entry) return false
  return state.pages.slice(index + 1).every((above) => above.window.overlay !== undefined)
}

let nextId = 1

function createEntry(address: string, params: PageParams, answers: Answers): PageEntry | undefined {
  const { path, query } = parseAddress(address)
  // The platform's menus name pages that this version of the app does not have.
  if (!hasPage(path)) {
    say('该功能暂未开放')
    return undefined
  }
  const entry: PageEntry = {
    id: nextId++,
    path,
    query: new PageQuery({ ...query, ...paramTexts(params) }),
    window: windowOf(path),
    component: shallowRef(loadedPage(path)),
    failed: ref(false),
    answers,
    listener: Object.keys(answers).length ? topPage.value : undefined,
    guards: [],
    onClosed: [],
    openedAt: Date.now(),
  }
  if (!entry.component.value) loadEntry(entry)
  return entry
}

/** The page stands in the stack while its code is still on the way, so pages open in the order they were asked for. */
export function loadEntry(entry: PageEntry) {
  entry.failed.value = false
  loadPage(entry.path).then(
    (component) => (entry.component.value = component),
    () => (entry.failed.value = true),
  )
}

function announceClosed(gone: readonly PageEntry[]) {
  for (const entry of gone) for (const closed of entry.onClosed) closed()
}

function setPages(pages: readonly PageEntry[], motion: Motion) {
  const gone = state.pages.filter((entry) => !pages.includes(entry))
  state.motion = motion
  state.pages = pages
  announceClosed(gone)
}

/** A second tap while the page is still sliding in must not open it twice. */
function isRepeatedTap(entry: PageEntry) {
  const top = topPage.value
  return (
    top !== undefined &&
    top.path === entry.path &&
    entry.openedAt - top.openedAt < 500 &&
    JSON.stringify(top.query.all()) === JSON.stringify(entry.query.all())
  )
}

/** Opens a page on top of the current one. An unknown path opens nothing. */
export function openPage(address: string, params: PageParams = {}, answers: Answers = {}): PageEntry | undefined {
  const entry = createEntry(address, params, answers)
  if (!entry || isRepeatedTap(entry)) return undefined
  if (isTab(entry.path)) {
    switchTab(entry.path)
    return undefined
  }
  setPages([...state.pages, entry], 'forward')
  return entry
}

/**
 * Opens a page in place of another one, which is done with: it closes also where the new one does not exist. A page that
 * the user has left meanwhile is not replaced by anything.
 */
export function replacePage(address: string, params: PageParams = {}, done = topPage.value) {
  const index = done === state.tab ? state.pages.length : state.pages.indexOf(done!)
  if (index < 0) return
  const entry = createEntry(address, params, {})
  if (entry) setPages([...state.pages.slice(0, index), entry, ...state.pages.slice(index + 1)], 'none')
  else closePage(done!)
}

/** Closes every page, the kept tabs too, and starts anew. */
export function relaunch(address: string, params: PageParams = {}) {
  const entry = createEntry(address, params, {})
  if (!entry) return
  const tab = isTab(entry.path)
  // From the tabs every page can be reached.
  if (tab) completeRoutes().catch(() => {})
  const { tabs } = state
  state.tabs = tab ? [entry] : []
  state.tab = tab ? entry : undefined
  setPages(tab ? [] : [entry], 'none')
  announceClosed(tabs)
}

export function switchTab(path: string) {
  const entry = state.tabs.find((tab) => tab.path === path) ?? createEntry(path, {}, {})
  if (!entry) return
  if (!state.tabs.includes(entry)) state.tabs = [...state.tabs, entry]
  state.tab = entry
  setPages([], 'none')
}

/**
 * Closes a page and, with a larger delta, those below it. A page that has already gone closes nothing, and pages that
 * were opened above it meanwhile stay. The ground is never closed.
 */
export function closePage(entry: PageEntry, delta = 1) {
  const index = state.pages.indexOf(entry)
  if (index < 0) return
  const from = Math.max(index + 1 - delta, state.tab ? 0 : 1)
  setPages([...state.pages.slice(0, from), ...state.pages.slice(Math.max(index + 1, from))], 'back')
}

/** Runs when a page has closed, and the one that it may have handed something to, too. */
export function onPageDone(page: PageEntry, done: () => void) {
  if (state.pages.includes(page) || state.tabs.includes(page)) page.onClosed.push(() => onPageDone(page, done))
  else if (page.listener) onPageDone(page.listener, done)
  else done()
}

/** Something that is open over one page, or over all of them. */
interface Layer {
  close: () => void
  page?: PageEntry
}
const layers = shallowReactive(new Set<Layer>())
let leaveApp = () => {}

/** What a page has open stays with it when another page covers it. */
export const topLayer = computed(() => last([...layers].filter(({ page }) => !page || page === topPage.value)))

const canClosePage = computed(() => state.pages.length > (state.tab ? 0 : 1))
export const canGoBack = computed(() => topLayer.value !== undefined || canClosePage.value)

/** Until the returned function is called, "back" means what has just been opened (a question, a sheet, a scanner). */
export function onBackOfLayers(close: () => void, page?: PageEntry) {
  const layer = { close, page }
  layers.add(layer)
  return () => void layers.delete(layer)
}

/** The same for what covers the whole screen: it goes when another page opens, which nobody would see. */
export function onBackOfScreen(close: () => void) {
  const release = onBackOfLayers(close)
  const stop = watch(topPage, close)
  return () => {
    release()
    stop()
  }
}

export function onLeaveApp(leave: () => void) {
  leaveApp = leave
}

/**
 * Every way back ends here: the bar's arrow, the phone's key, the edge swipe and the browser's button. It takes away what
 * lies on top, and nothing else.
 */
export function pressBack(source: BackSource, delta = 1) {
  if (topLayer.value) return topLayer.value.close()
  const top = topPage.value
  if (!top || [...top.guards].reverse().some((guard) => guard(source) === true)) return
  if (canClosePage.value) closePage(top, delta)
  else leaveApp()
}
