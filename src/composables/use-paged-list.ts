import { computed, onScopeDispose, reactive, ref, shallowRef, watch, type WatchSource } from 'vue'
import { showFailure } from '@/common/failure'
import type { Envelope } from '@/network/request'
import { useTabInView } from './tab-in-view'

export type PageRequest = { pageNo: number; pageSize: number }

/** The platform answers a page of rows, or the whole list at once; a page may also hand over bare rows. */
type Answer<T> = T[] | Envelope<{ list?: T[] } | T[] | undefined>

export interface PagedList<T = unknown> {
  readonly rows: T[]
  readonly loading: boolean
  readonly refreshing: boolean
  readonly failed: boolean
  /** There is nothing more to load. */
  readonly complete: boolean
  refresh: () => Promise<void>
  more: () => Promise<void>
  /** Asks again for the page that failed. */
  retry: () => Promise<void>
}

const idOf = (row: unknown) => (row as { id?: unknown } | null)?.id

/**
 * A list that loads page by page. Changing a watched value starts again at the first page; the old rows stay until the
 * new ones are there. In a tab it loads when the tab is first shown, and catches up when the tab is shown again.
 */
export function usePagedList<T>(
  load: (page: PageRequest) => Promise<Answer<T>>,
  watched: WatchSource | WatchSource[] = [],
  { pageSize = 20 } = {},
): PagedList<T> {
  const rows = shallowRef<T[]>([])
  const loading = ref(false)
  const failed = ref(false)
  const complete = ref(false)
  const refreshing = ref(false)
  const inView = useTabInView()
  let stale = true
  let pageNo = 0
  let failedPage = 1
  let latest = 0

  async function loadPage(wanted: number) {
    const own = ++latest
    loading.value = true
    refreshing.value = wanted === 1
    try {
      const answer = await load({ pageNo: wanted, pageSize })
      if (own !== latest) return
      const whole = !Array.isArray(answer) && Array.isArray(answer.data)
      const page = Array.isArray(answer) ? answer : Array.isArray(answer.data) ? answer.data : (answer.data?.list ?? [])
      // Rows move on to the next page when somebody adds one meanwhile.
      const known = new Set(wanted === 1 ? [] : rows.value.map(idOf))
      const fresh = page.filter((row) => idOf(row) === undefined || !known.has(idOf(row)))
      rows.value = wanted === 1 ? page : [...rows.value, ...fresh]
      complete.value = whole || page.length < pageSize
      pageNo = wanted
      failed.value = false
    } catch (error) {
      if (own !== latest) return
      failed.value = true
      failedPage = wanted
      showFailure(error)
    }
    loading.value = refreshing.value = false
  }

  const refresh = () => {
    stale = false
    return loadPage(1)
  }
  const more = async () => {
    if (!loading.value && !complete.value) await loadPage(pageNo + 1)
  }
  const retry = () => loadPage(failedPage)
  const refreshWhenShown = () => {
    if (inView.value && stale) void refresh()
  }

  watch(watched, () => {
    stale = true
    refreshWhenShown()
  })
  watch(inView, refreshWhenShown, { immediate: true })
  onScopeDispose(() => latest++)

  return reactive({
    rows: computed(() => rows.value),
    loading,
    refreshing,
    failed,
    complete,
    refresh,
    more,
    retry,
  }) as PagedList<T>
}
