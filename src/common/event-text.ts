import dayjs from 'dayjs'
import type { EventInfo } from '@/network/apis/event-manager'
import { getSystemDictText } from './js/dictionary'
import { statesOf, type State } from './record'

/** The platform's dictionary types for the codes of an event. */
export const eventDict = {
  state: 'personwork_work_event_state',
  source: 'personwork_work_event_from',
  level: 'master_event_type-important_type',
  review: 'personwork_work_event_distribution_inspect',
  judgement: 'personwork_work_event_determine',
  auditResult: 'personwork_event_hand_record-check_result',
  appealResult: 'personwork_event_hand_record-appeal_check_result',
} as const

type Stateful = Pick<EventInfo, 'eventState'>
type Timed = Stateful & Pick<EventInfo, 'beginTime' | 'expectEndTime' | 'handleTime'>

/** Green when all is done, grey when the platform has closed it. */
export const eventState = statesOf(eventDict.state, { 5: 2, 6: 4, 8: 2 }, '未知')

/** How far the audit of a handled event has come. */
export const auditStates: Record<number, State | undefined> = {
  4: { type: 5, title: '待审核' },
  5: { type: 2, title: '已审核' },
  7: { type: 5, title: '申诉待审核' },
  8: { type: 2, title: '申诉已审核' },
}

export const getEventLevel = (level: unknown) => getSystemDictText(eventDict.level, level)
export const getEventSourceText = (source: unknown) => getSystemDictText(eventDict.source, source)

/** Somebody has dealt with it on the spot. */
export const isHandled = ({ eventState }: Stateful) => eventState > 3 && eventState !== 6

/** Hours are not limited to a day. */
function duration(seconds: number) {
  const two = (number: number) => String(number).padStart(2, '0')
  return `${Math.floor(seconds / 3600)}:${two(Math.floor(seconds / 60) % 60)}:${two(seconds % 60)}`
}

/** The time that is left to handle an event; none while nobody waits for that. */
export function dateCountDown({ eventState, expectEndTime }: Timed, now: number): string {
  if (eventState !== 2 && eventState !== 3) return ''
  if (!expectEndTime) return '00:00:00'
  const left = dayjs(expectEndTime).unix() - Math.floor(now / 1000)
  return `${left < 0 ? '已超时' : '剩余时间'}：${duration(Math.abs(left))}`
}

/** How long it took from the event until it had been dealt with. */
export function handlerUseTime({ beginTime, handleTime }: Timed, now: number): string {
  if (!beginTime) return ''
  const end = handleTime ? dayjs(handleTime).unix() : Math.floor(now / 1000)
  return `处理用时：${duration(Math.max(0, end - dayjs(beginTime).unix()))}`
}

export const eventTime = (event: Timed, now: number) => (isHandled(event) ? handlerUseTime : dateCountDown)(event, now)
