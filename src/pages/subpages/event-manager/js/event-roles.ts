import { hasValue } from '@/common/js/util'
import { stillAt } from '@/composables/changes'
import { APIEventManager, type EventHandling, type EventInfo } from '@/network/apis/event-manager'

/** What the pages are called, by the part that the user plays on them (`from`). */
export const titles: Record<string, string | undefined> = {
  1: '事件上报',
  2: '事件分配',
  3: '事件处理',
  4: '事件审核',
  5: '事件申诉审核',
  7: '事件审核',
}

interface Queue {
  tabs: readonly string[]
  /** The state of the events in each tab; 0 stands for all. */
  states: readonly number[]
  /** How the platform calls it. */
  allType: string
}

const audits = ['待审核', '已审核', '全部']

/** What those find who handle events (3), audit them (4) and audit appeals (5). */
export const queues: Record<string, Queue> = {
  3: { tabs: ['待处理', '已结束', '全部'], states: [3, 5, 0], allType: '1' },
  4: { tabs: audits, states: [4, 5, 0], allType: '2' },
  5: { tabs: audits, states: [7, 8, 0], allType: '3' },
}

type EventTask = 'edit' | 'distribute' | 'handle' | 'appeal' | 'approve' | 'audit' | 'auditAppeal'

/** By part and state. */
const tasks: Record<string, EventTask | undefined> = {
  '1/1': 'edit',
  '2/2': 'distribute',
  '3/3': 'handle',
  '3/5': 'appeal',
  '4/4': 'approve',
  '7/4': 'approve',
  '5/7': 'auditAppeal',
}

/** What the user may do with an event; without a task they only read. The to-do list (7) also shows what is done. */
export function taskOf(from: string, event: EventInfo, isApproval = false): EventTask | undefined {
  if (from === '7' && !isApproval) return undefined
  const task = tasks[`${from}/${event.eventState}`]
  if (task !== 'approve' || event.flowId) return task
  // An event that has come back for another audit may have no bill for it.
  return event.eventHandRecordRespVOList?.some(({ checkResult }) => hasValue(checkResult)) ? 'audit' : undefined
}

/** Whether an event still is in a state. */
export const isEventAt = (eventState: number) =>
  stillAt((event) => APIEventManager.detail(event, 'event-info/get'), 'eventState', eventState)
export const isDraft = isEventAt(1)

/** Of all handlings, or of those in a state; the platform lists them in any order. */
export function latestHandling(
  { eventHandRecordRespVOList }: EventInfo,
  handleState?: number,
): EventHandling | undefined {
  return (eventHandRecordRespVOList ?? [])
    .filter((handling) => handleState === undefined || handling.handleState === handleState)
    .sort((one, other) => (other.handleTime ?? '').localeCompare(one.handleTime ?? ''))[0]
}
