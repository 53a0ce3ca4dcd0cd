import type { Id } from '@/store'
import { request, type Params } from '../request'
import { type Rows, get, post, put, remove, saveAs } from './operation'

/** Somebody leaves the company. */
export interface StaffLeave {
  id: Id
  /** The bill of its approval. */
  flowId?: Id
  /** 1 has not been handed in yet; every other state belongs to the approval. */
  flowStatus: number
  staffId: Id
  staffName: string
  postName?: string
  entryTime?: string
  leaveTime: string
  leaveReason: string
  images?: Id[]
  remark?: string
  createTime: string
  creator?: string
}

export interface Post {
  id: Id
  name: string
}

/** How often somebody failed to keep their hours in a month. */
export interface MonthErrors {
  latenessNum?: number
  earlyLeaveNum?: number
  absenteeismNum?: number
}

/** A clock-in or clock-out that was late, early or missing. */
export interface AbnormalItem {
  id: Id
  abnormalStatus: number
  durationItemDesc: string
}

/** Hours that somebody has filed, or worked beyond their shift. */
interface FiledHours {
  beginTime: string
  endTime: string
  duration: number
}

/** What somebody did on a day. */
export interface AttendanceDay {
  workDay: string
  clickList?: {
    durationItemDesc: string
    beginAttendantTime?: string
    beginAttendantStatus?: number
    beginAddress?: string
    endAttendantTime?: string
    endAttendantStatus?: number
    endAddress?: string
  }[]
  abnormalInfo?: AbnormalItem[]
  reportingInfo?: (FiledHours & { reportingType: number })[]
  overTimeInfo?: (FiledHours & { workOvertimeType: number })[]
  /** 1 the day can be set right, 2 there is no need; otherwise `noFillReason` says why it cannot. */
  fillTag?: number
  noFillReason?: string
}

/** A request to set a day right, and how it was decided. */
export interface CardReplacement extends Omit<AbnormalItem, 'id'> {
  staffName: string
  workDay: string
  applyTime: string
  applyRemark?: string
  prodStatus?: number
  prodRemark?: string
}

export interface Subordinate {
  staffId: Id
  staffName: string
  postName?: string
  mobile?: string
  abnormalDayNum?: number
}

/** Staff administration and the attendance calendar. */
export const APIPersonal = {
  entryList: get('/admin-api/system/staff-entry/page'),
  entryRegisterCheck: get('/admin-api/system/staff-entry/staffLeaveCheck'),
  entryRegister: post('/admin-api/system/staff-entry/create'),
  entryDetail: get('/admin-api/system/staff-entry/get'),
  entryApprovalDetail: get('/admin-api/system/staff-entry/getBybillId'),
  postList: get<Post[]>('/admin-api/system/post/list-all-simple'),
  gridList: (parameter?: Params, kind = 0) =>
    request({
      path: kind === 1 ? '/admin-api/system/staff/blackCleaningGrid' : '/admin-api/master/grid/page',
      parameter,
    }),
  userList: get('/admin-api/system/staff/page'),
  updateUserInfo: put('/admin-api/system/staff/update'),
  userCer: put('/admin-api/system/staff/authentication'),
  leaveList: get<Rows<StaffLeave>>('/admin-api/system/staff-leave/page'),
  leaveRegister: saveAs<Id>('/admin-api/system/staff-leave/'),
  deleteLeaveRegister: remove('/admin-api/system/staff-leave/delete'),
  leaveRegisterDetail: get<StaffLeave>('/admin-api/system/staff-leave/get'),
  leaveRegisterBillDetail: get<StaffLeave>('/admin-api/system/staff-leave/getBybillId'),
  equInfoByQRCode: get('/admin-api/system/staff/getEquipmentInfoByQRCode'),
  equBind: put('/admin-api/system/staff/updateStaffAssetRel'),
  equBindList: get('/admin-api/system/staff/getStaffAssetRelForApp'),
  equDetail: get('/admin-api/system/staff/get-badgeForApp'),
  attendantErrorMonthCount: get<MonthErrors>('/app-api/app-personwork/mobile_attendant/abnormal-month-count'),
  attendantCalendar: get<{ workDay: string; picType: number }[]>(
    '/app-api/app-personwork/mobile_attendant/attendant_month-map',
  ),
  attendantDayRecord: get<AttendanceDay>('/app-api/app-personwork/mobile_attendant/attendant_desc'),
  attendantCardReplacement: put('/admin-api/personwork/abnormal-day/fill-apply'),
  attendantCardReplacementRecord: get<Rows<CardReplacement>>('/admin-api/personwork/abnormal-day/fill-log'),
  subUserList: get<Subordinate[]>('/app-api/app-personwork/mobile_attendant/mgr-staff-month-abnormal'),
}
