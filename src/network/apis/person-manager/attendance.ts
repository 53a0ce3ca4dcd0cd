import type { Id } from '@/store'
import { create, get, post, type Rows } from '../operation'

/** Where somebody may clock in on a day. */
export interface AttendanceArea {
  /** 1 a circle, everything else an outline. */
  type?: number
  lat?: number
  lng?: number
  /** Metres around the centre of a circle. */
  rangeRice?: number
  /** The outline: a JSON text of places. */
  gpsFence?: string
  gridId?: Id
}

/** One part of a shift on a day, with what the person has clocked. */
export interface ClockTimeRange {
  durationId: Id
  durationItemId: Id
  durationItemDesc?: string
  beginTime: string
  endTime: string
  /** Minutes within which nobody is late. */
  floatTime?: number
  upWorkBeforeTime: string
  upWorkAfterTime: string
  downWorkBeforeTime: string
  downWorkAfterTime: string
  beginAttendantTime?: string
  beginAttendantAddress?: string
  endAttendantTime?: string
  endAttendantAddress?: string
}

/** How long somebody has worked on a day; all times in minutes. */
export interface AttendanceReport {
  staffName?: string
  staffInfo?: { realName?: string; mobile?: string }
  postName?: string
  deptInfo?: { parentName?: string; name?: string }
  workDay?: string
  workDuration?: number
  absenteeismDuration?: number
  latenessDuration?: number
  earlyLeaveDuration?: number
  dataSource?: number
}

/** When and where staff have worked. */
export const attendance = {
  attendanceRecord: post<Rows<AttendanceReport>>('/app-api/app-personwork/attendant-report/report-page'),
  myAttendanceRecord: get<AttendanceReport[]>('/app-api/app-personwork/attendant-report/self-report'),
  absenteeismRecord: post<Rows<AttendanceReport>>('/app-api/app-personwork/attendant-report/absent-page'),
  myAbsenteeismRecord: get<Rows<AttendanceReport>>('/app-api/app-personwork/attendant-report/self-absent'),
  clockCheck: get('/app-api/app-personwork/mobile_attendant/check'),
  clockDetail: get<ClockTimeRange[]>('/app-api/app-personwork/mobile_attendant/select'),
  clockGrid: get<AttendanceArea[]>('/app-api/app-personwork/mobile_attendant/attendant_address'),
  clockCreate: create('/app-api/app-personwork/mobile_attendant/create'),
}
