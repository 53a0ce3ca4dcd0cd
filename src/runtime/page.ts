import { computed, inject, onMounted, onScopeDispose, ref, watch, type InjectionKey, type Ref } from 'vue'
import type { PageParams, PageQuery } from './address'
import {
  closePage,
  onBackOfLayers,
  onPageDone,
  openPage,
  replacePage,
  topPage,
  type BackGuard,
  type PageEntry,
} from './stack'

/** The page that a component belongs to. */
export interface Page {
  readonly path: string
  /** What the opener handed over. */
  readonly query: PageQuery
  /** The page can be seen and the app is in the foreground. */
  readonly shown: Readonly<Ref<boolean>>
  /** No other page lies above it, not even one that leaves it in view. */
  readonly isTop: Readonly<Ref<boolean>>
  /** Hands a result to the page that opened this one. It may be called several times, and nobody need listen. */
  answer(name: string, payload?: unknown): void
  /** Closes this page, wherever it stands, and with a larger delta those below it. Closing twice is harmless. */
  close(delta?: number): void
  /** Hands over what the opener has asked for, and closes the page. */
  closeWith(name: string, payload: unknown): void
  /** Closes it after a moment, so that the user can read what has happened. */
  closeSoon(delay?: number): Promise<void>
  /** Opens another page in its place, unless the user has left it meanwhile. */
  replace(address: string, params?: PageParams): void
  /** Runs when nobody can need any more what was made for it: it has closed, and so has whoever hears its answers. */
  onDone(done: () => void): void
  /** The id of the element around it. What is open over a page is put there, so that it goes out of sight with it. */
  readonly hostId: string
}

export const pageKey: InjectionKey<Page & { entry: PageEntry }> = Symbol('page')

/** Whether the app is in the foreground. Coming back shows the page again, so that live pages refresh at once. */
export const foreground = ref(true)
document.addEventListener('visibilitychange', () => (foreground.value = document.visibilityState === 'visible'))

export function createPage(entry: PageEntry, shown: Ref<boolean>): Page & { entry: PageEntry } {
  return {
    entry,
    shown,
    isTop: computed(() => topPage.value === entry),
    path: entry.path,
    hostId: `page-${entry.id}`,
    query: entry.query,
    answer: (name, payload) => entry.answers[name]?.(payload),
    close: (delta) => closePage(entry, delta),
    closeWith(name, payload) {
      entry.answers[name]?.(payload)
      closePage(entry)
    },
    replace: (address, params) => replacePage(address, params, entry),
    onDone: (done) => onPageDone(entry, done),
    async closeSoon(delay = 1000) {
      await new Promise((resolve) => setTimeout(resolve, delay))
      closePage(entry)
    },
  }
}

function currentPage() {
  const page = inject(pageKey)
  if (!page) throw new Error('only pages and their components have a page')
  return page
}

export const usePage = (): Page => currentPage()

/** Runs while the page is in view: what `start` returns is called when the page is covered, left or closed. */
export function whileShown(start: () => void | (() => void)) {
  const { shown } = currentPage()
  onMounted(() =>
    watch(
      shown,
      (isShown, _, onCleanup) => {
        const stop = isShown && start()
        if (stop) onCleanup(stop)
      },
      { immediate: true, flush: 'post' },
    ),
  )
}

/** Runs each time the page comes into view, the first time included. */
export const onPageShow = (show: () => void) => whileShown(() => void show())

/** Runs each time the page comes back into view: what it asked for when it opened is still fresh. */
export function onPageReturn(show: () => void) {
  let isOpen = false
  onPageShow(() => {
    if (isOpen) show()
    isOpen = true
  })
}

/** Asked before "back" closes the page; the last one that was added is asked first. */
export function onPageBack(guard: BackGuard) {
  const { guards } = currentPage().entry
  guards.push(guard)
  onScopeDispose(() => guards.splice(guards.indexOf(guard), 1))
}

/** While a sheet, a calendar or the like is open over the page, "back" closes that alone. */
export function backCloses(isOpen: Ref<boolean>, close: () => void = () => (isOpen.value = false)) {
  const { entry } = currentPage()
  watch(isOpen, (open, _, onCleanup) => open && onCleanup(onBackOfLayers(close, entry)), { immediate: true })
}

const readyListeners: (() => void)[] = []

/** Runs for every page, once it stands. */
export const onPageReady = (listener: () => void) => void readyListeners.push(listener)
export const announceReady = () => readyListeners.forEach((listener) => listener())

/** Opens a page for its answer: undefined when the user went back without one. */
export function choose<T>(address: string, params: PageParams, answerName: string): Promise<T | undefined> {
  return new Promise((resolve) => {
    const opened = openPage(address, params, { [answerName]: resolve })
    if (opened) opened.onClosed.push(() => resolve(undefined))
    else resolve(undefined)
  })
}
