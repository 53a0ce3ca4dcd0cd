import type { Id } from '@/store'
import { get, post, put, type Rows } from '../operation'

/** An alarm of the device that somebody wears. */
export interface StaffAlarm {
  id: Id
  alarmGroup: string
  alarmType: string
  alarmLevel: string
  beginTime: string
  /** Seconds. */
  totalTime?: number
  staffName?: string
  userInfo?: { mobile?: string }
}

/** Staff in the field: positions, tracks, alarms and disinfection. */
export const fieldWork = {
  personalTrackPlayback: get('/app-api/app-personwork/work-plan/track-plan'),
  schedulingPlanDuration: get('/admin-api/personwork/work-plan-item/staff-plan-duration'),
  personalWorkStatus: post('/app-api/app-personwork/work-plan/staff-work-count'),
  personalLocation: get('/app-api/app-personwork/work-plan/get-gps'),
  equAlarmList: get<Rows<StaffAlarm>>('/admin-api/personwork/staff-equipment-alarm/page'),
  equAlarmDetail: get('/admin-api/personwork/staff-equipment-alarm/get'),
  equWorkAlarmUpdate: put('/admin-api/personwork/staff-equipment-alarm/update'),
  killingRegistr: post('/admin-api/personwork/clean-record/create'),
  killingRecord: get('/admin-api/personwork/clean-record/page'),
  killingDetail: get('/admin-api/personwork/clean-record/get'),
  killingItems: get('/admin-api/personwork/clean-record/item-list'),
}
