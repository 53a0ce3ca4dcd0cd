import type { Id } from '@/store'
import { create, get, post, put, type Rows } from '../operation'

/** A part of a day in which somebody works. */
export interface ShiftRange {
  id: Id
  beginTime?: string
  endTime?: string
}

/** Where somebody was seen last; the speed is in metres per second. */
export interface StaffPosition {
  lat?: number
  lon?: number
  speed?: number
  dataTime?: string
}

/** One place on somebody's way. */
export interface StaffFix {
  lat?: number
  lng?: number
  speed?: number
  timestamp?: string | number
}

export interface WorkFigures {
  beginTime?: string
  endTime?: string
  /** Kilometres. */
  allWorkMileage?: number
  /** Square kilometres. */
  allGridArea?: number
  allPersonCount?: number
}

/** An alarm of the device that somebody wears. */
export interface StaffAlarm {
  id: Id
  alarmGroup?: string
  alarmType?: string | number
  alarmLevel?: number
  beginTime?: string
  /** Seconds. */
  totalTime?: number
  staffName?: string
  userInfo?: { realName?: string; postName?: string; cardNo?: string; deptName?: string; mobile?: string }
}

export interface StaffAlarmDetail extends StaffAlarm {
  endTime?: string
  equipmentName?: string
  gpsEquipmentNo?: string
  dataPointNum?: number
  address?: string
  lat?: number
  lng?: number
  /** How it has been answered; nothing or 0 while it has not. */
  feedbackState?: number | string
  feedbackContent?: string
}

/** The disinfection of a toilet or transfer station. */
export interface CleanRecord {
  id: Id
  assetName?: string
  assetTypeName?: string
  manageName?: string
  cleanUserName?: string
  cleanTime?: string
  address?: string
}

/** Staff in the field: positions, tracks, alarms and disinfection. */
export const fieldWork = {
  personalTrackPlayback: get<StaffFix[]>('/app-api/app-personwork/work-plan/track-plan'),
  schedulingPlanDuration: get<ShiftRange[]>('/admin-api/personwork/work-plan-item/staff-plan-duration'),
  personalWorkStatus: post<WorkFigures>('/app-api/app-personwork/work-plan/staff-work-count'),
  personalLocation: get<StaffPosition>('/app-api/app-personwork/work-plan/get-gps'),
  equAlarmList: get<Rows<StaffAlarm>>('/admin-api/personwork/staff-equipment-alarm/page'),
  equAlarmDetail: get<StaffAlarmDetail>('/admin-api/personwork/staff-equipment-alarm/get'),
  equWorkAlarmUpdate: put('/admin-api/personwork/staff-equipment-alarm/update'),
  killingRegistr: create('/admin-api/personwork/clean-record/create'),
  killingRecord: get<Rows<CleanRecord>>('/admin-api/personwork/clean-record/page'),
  killingDetail: get('/admin-api/personwork/clean-record/get'),
  killingItems: get<{ id: Id; cleanItemName: string }[]>('/admin-api/personwork/clean-record/item-list'),
}
