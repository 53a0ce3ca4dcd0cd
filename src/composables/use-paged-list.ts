import { computed, onScopeDispose, reactive, ref, shallowRef, watch, type WatchSource } from 'vue'
import { showFailure } from '@/common/failure'
import { hasValue } from '@/common/js/util'
import type { Rows } from '@/network/apis/operation'
import type { Envelope } from '@/network/request'
import { useTabInView } from './tab-in-view'
import type { Loadable } from './use-latest'

export type PageRequest = { pageNo: number; pageSize: number }

/** The platform answers a page of rows, or the whole list at once; a page may also hand over bare rows. */
export type ListAnswer<T> = T[] | Envelope<Rows<T> | T[] | undefined>

export interface PagedList<T = unknown> {
  readonly rows: T[]
  /** How many there are on all pages, where the platform says so. */
  readonly total: number
  readonly loading: boolean
  readonly refreshing: boolean
  readonly failed: boolean
  /** The rows answer another question than the one that is asked now, or have been changed since. */
  readonly outdated: boolean
  /** Changes with the question that the rows answer. */
  readonly question: number
  /** There is nothing more to load. */
  readonly complete: boolean
  /** Asks anew, with what stands above the list. */
  refresh: () => Promise<void>
  more: () => Promise<void>
  /** Asks again for what has failed. */
  retry: () => Promise<void>
  /** What it shows has changed elsewhere: it is asked anew now, or when its tab is next shown. */
  expire: () => void
}

interface ListOptions {
  pageSize?: number
  /** Totals and the like that follow the same filter: they are asked anew with the list, and a failure of theirs shows. */
  above?: Loadable
  /** Failures show in the list alone. */
  silent?: boolean
}

const idOf = (row: unknown) => (row as { id?: unknown } | null)?.id

/**
 * A list that loads page by page. Changing a watched value starts again at the first page; the old rows stay until the
 * new ones are there, and go when those do not come. In a tab it loads when the tab is first shown, and catches up when
 * the tab is shown again; so does one that could not load.
 */
export function usePagedList<T>(
  load: (page: PageRequest) => Promise<ListAnswer<T>>,
  watched: WatchSource | WatchSource[] = [],
  { pageSize = 20, above, silent = false }: ListOptions = {},
): PagedList<T> {
  const rows = shallowRef<T[]>([])
  const total = ref(0)
  const loading = ref(false)
  const failed = ref(false)
  const complete = ref(false)
  const refreshing = ref(false)
  const outdated = ref(false)
  const question = ref(0)
  const inView = useTabInView()
  let isStale = true
  let pageNo = 0
  let failedPage = 1
  let latest = 0

  async function loadPage(wanted: number) {
    const own = ++latest
    loading.value = true
    refreshing.value = wanted === 1
    if (wanted === 1) isStale = false
    try {
      const answer = await load({ pageNo: wanted, pageSize })
      if (own !== latest) return
      const data = Array.isArray(answer) ? { list: answer } : answer.data
      const whole = Array.isArray(data)
      const { list: page = [], total: count = 0 } = whole ? { list: data } : (data ?? {})
      // Rows move on to the next page when somebody adds one meanwhile.
      const known = new Set(wanted === 1 ? [] : rows.value.map(idOf))
      const fresh = page.filter((row) => !hasValue(idOf(row)) || !known.has(idOf(row)))
      rows.value = wanted === 1 ? page : [...rows.value, ...fresh]
      complete.value = whole || page.length < pageSize || !fresh.length
      total.value = count
      pageNo = wanted
      failed.value = false
      outdated.value = isStale
    } catch (error) {
      if (own !== latest) return
      failed.value = true
      failedPage = wanted
      isStale ||= wanted === 1
      if (outdated.value) {
        rows.value = []
        total.value = 0
      }
      if (!silent) showFailure(error)
    }
    loading.value = refreshing.value = false
  }

  const refresh = () => {
    above?.reload()
    return loadPage(1)
  }
  const more = async () => {
    if (!loading.value && !failed.value && !complete.value) await loadPage(pageNo + 1)
  }
  const retry = async () => {
    if (above?.failed) above.reload()
    if (failed.value) await loadPage(failedPage)
  }
  const catchUp = () => {
    if (inView.value && isStale) void loadPage(1)
  }

  watch(watched, () => {
    isStale = outdated.value = true
    question.value++
    catchUp()
  })
  watch(inView, catchUp, { immediate: true })
  onScopeDispose(() => latest++)

  return reactive({
    rows: computed(() => rows.value),
    total,
    loading,
    refreshing,
    outdated,
    question,
    failed: computed(() => failed.value || Boolean(above?.failed)),
    complete,
    refresh,
    more,
    retry,
    expire() {
      isStale = outdated.value = true
      if (inView.value) void refresh()
    },
  }) as PagedList<T>
}
