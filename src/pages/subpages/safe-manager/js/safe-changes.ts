import type { WatchSource } from 'vue'
import { usePagedList, type ListAnswer, type PageRequest } from '@/composables/use-paged-list'
import { useRemoval } from '@/composables/use-removal'
import { useSubmit, type Submission } from '@/composables/use-submit'
import type { Params } from '@/network/request'
import { emitApp, onAppEvent } from '@/runtime'
import { store } from '@/store'

/** The signed-in person, as safety records know them. */
export const ownStaffId = () => store.state.loginModel.staffId ?? ''

/** Sends what changes a safety record. */
export const useSafeSubmit = <T>(submission: Submission<T>) => useSubmit({ emit: 'refreshSafety', ...submission })

export const useSafeRemoval = (remove: (parameter: Params) => Promise<unknown>) =>
  useRemoval(remove, () => emitApp('refreshSafety'), '确定删除？')

/** A list that follows what is done with its records on other pages and in other tabs. */
export function useSafeList<T>(load: (page: PageRequest) => Promise<ListAnswer<T>>, watched: WatchSource[] = []) {
  const list = usePagedList(load, watched)
  onAppEvent('refreshSafety', list.expire)
  return list
}
