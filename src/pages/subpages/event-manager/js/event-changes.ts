import type { WatchSource } from 'vue'
import { usePagedList, type ListAnswer, type PageRequest } from '@/composables/use-paged-list'
import { useSubmit, type Submission } from '@/composables/use-submit'
import type { EventInfo } from '@/network/apis/event-manager'
import { emitApp, onAppEvent } from '@/runtime'

export const tellChange = () => emitApp('refreshEvents')

/** Sends a step in the life of an event. */
export const useEventSubmit = <T>(submission: Submission<T>) =>
  useSubmit({ emit: 'refreshEvents', leave: { after: 0 }, ...submission })

/** A list of events follows what is done with them on other pages; their audits are approvals. */
export function useEventList(load: (page: PageRequest) => Promise<ListAnswer<EventInfo>>, watched: WatchSource[] = []) {
  const list = usePagedList(load, watched)
  onAppEvent('refreshEvents', list.expire)
  onAppEvent('refreshMyToDoList', list.expire)
  return list
}
