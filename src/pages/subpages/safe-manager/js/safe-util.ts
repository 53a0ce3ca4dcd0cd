import dayjs from 'dayjs'
import { statesOf, type State } from '@/common/record'
import { stillAt } from '@/composables/changes'
import { APISafe, type Training } from '@/network/apis/safe'
import type { Params } from '@/network/request'
import { ownStaffId, type Id } from '@/store'

/** The platform's dictionary types for safety records. */
export const safeDict = {
  hazardType: 'safe_blackspot_type',
  hazardLevel: 'safe_blackspot_level',
  meetingType: 'safe_meet_type',
  trainType: 'safe_train_type',
  accidentType: 'safe_accident_type',
  accidentCategory: 'safe_accident_category',
  accidentLevel: 'safe_accident_level',
  injuryType: 'safe_accident_injury_type',
  injuryLevel: 'safe_accident_injury_level',
  liability: 'safe_accident_liability',
  handlingType: 'safe_accident_handling_type',
} as const

export const hazardsStatusInfo = statesOf('safe_blackspot_status', { 0: 4, 1: 5, 2: 5, 3: 2, 4: 3 }, '未知')
export const meetingStatusInfo = statesOf('safe_meet_status', { 3: 5, 4: 3, 5: 4, 6: 4, 8: 2, 9: 3 }, '未知')
export const trainStatusInfo = statesOf('safe_train_task_status', { 1: 5, 2: 5, 3: 5, 5: 2, 6: 3 }, '未知')

/** The platform wants to know who asks for a meeting or a training. */
const asMyself =
  <A>(load: (question: Params) => A) =>
  ({ id }: Params) =>
    load({ id, loginStaffId: ownStaffId() })
export const loadMeeting = asMyself(APISafe.meetingDetail)
export const loadTraining = asMyself(APISafe.trainDetail)

export const isHazardAt = (state: number) => stillAt(APISafe.hazardsInfoOnEdit, 'status', state)
export const isMeetingAt = (state: number) => stillAt(loadMeeting, 'status', state)
export const isAccidentAt = (...states: number[]) => stillAt(APISafe.accidentBasicInfo, 'status', ...states)

/** To come, under way, sent back, and kept for later. */
export const isTrainingOpen = stillAt(loadTraining, 'status', 1, 2, 3, 8)

const billStates = new Map<unknown, State>([
  [0, { type: 1, title: '待提交' }],
  [1, { type: 1, title: '审批中' }],
  [2, { type: 1, title: '已撤销' }],
  [3, { type: 3, title: '审批拒绝' }],
  [4, { type: 1, title: '归档中' }],
  [8, { type: 2, title: '审批完成' }],
  [9, { type: 3, title: '已删除' }],
])
/** How the bill of one of an accident's steps stands. */
export const accidentApprovalStatus = (billStatus: unknown): State =>
  billStates.get(billStatus) ?? { type: 1, title: '未知' }

/** Whether a training can only be confirmed as missed. An end without an hour is a day, and lasts until that is over. */
export function isOver({ endTime }: Training) {
  if (!endTime) return false
  const end = dayjs(endTime)
  return dayjs().isAfter(end.isSame(end.startOf('day')) ? end.endOf('day') : end)
}

/** A row of a detail for a field that says whether there was something. */
export const flagText =
  <F extends string>(field: F) =>
  (record: Partial<Record<F, Id>>) =>
    Number(record[field]) === 1 ? '有' : '无'
