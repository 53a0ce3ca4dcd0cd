import type { FileId, Id, UserInfo } from '@/store'
import { request, type Params } from '../request'
import { create, get, handIn, put, remove, type Rows, saveAs } from './operation'
import type { WorkGrid } from './person-manager/plans'

/** Somebody leaves the company. */
export interface StaffLeave {
  id: Id
  /** The bill of its approval. */
  flowId?: Id
  /** 1 has not been handed in yet; every other state belongs to the approval. */
  flowStatus?: number
  staffId: Id
  staffName?: string
  postName?: string
  entryTime?: string
  leaveTime?: string
  leaveReason?: string
  images?: Id[]
  remark?: string
  createTime?: string
  creator?: string
}

export interface Post {
  id: Id
  name?: string
  /** What it asks of somebody: 1 a driving licence, 2 a grid. */
  extendConfig?: number
}

/** Somebody who joins the company, as they were registered. */
export interface StaffEntry {
  id: Id
  /** The bill of its approval. */
  flowId?: Id
  flowStatus?: number
  realName?: string
  cardNo?: string
  sex?: string
  cardExpireTime?: string
  mobile?: string
  address?: string
  politicalFace?: string
  householdRegisterType?: string
  emergencyContact?: string
  emergencyPhone?: string
  bankBranchName?: string
  bankCardNo?: string
  photoFileId?: string
  remark?: string
  cardPicOpposite?: string
  cardPicFront?: string
  deptName?: string
  postName?: string
  lederUserName?: string
  entryDate?: string
  jotStatus?: string
  relationshipStatus?: string
  trialTime?: string
  driverLicenseTypeId?: string
  driverLicenseGetTime?: string
  specialPersonType?: string
  disabilityCert?: string
  disabilityLevel?: string
  disabilityType?: string
  socialSecurityFlag?: string
  socialOrg?: string
  noSocialReason?: string
  providentFundFlag?: string
  noFundReason?: string
  employerLiabilityInsuranceFlag?: string
  cleaningGrid?: { gridName?: string }
  staffFile?: FileId[]
  createTime?: string
  userInfo?: { nickname?: string }
}

/** Somebody who works here, with what their identity is certified by. */
export interface StaffRecord extends Partial<Omit<UserInfo, 'id'>> {
  id: Id
  lederUserName?: string
  cardNo?: string
  /** 1 means that the identity has been certified. */
  authFaceStatus?: number
  emergencyContact?: string
  emergencyPhone?: string
  /** The side of the identity card with the emblem, and the one with the portrait. */
  cardPicFront?: Id
  cardPicOpposite?: Id
}

/** A badge or another device that somebody carries. */
export interface StaffEquipment {
  id?: Id
  deviceNum?: string
  /** Above 0 it is in use. */
  useCount?: number
  equipmentName?: string
  assetTypeName?: string
  deviceModelName?: string
  assetCode?: string
  assetName?: string
  createTime?: string
  createUserName?: string
}

export interface EquipmentDetail {
  companyName?: string
  equipmentModelName?: string
  equipmentNo?: string
  assetTypeName?: string
  assetName?: string
  assetCode?: string
  simCardNo?: string
  /** Above 0 it is in use. */
  status?: number
  deliveryTime?: string
  installTime?: string
  storageTime?: string
  thirdValidateCode?: string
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
  abnormalStatus?: number
  durationItemDesc?: string
}

/** Hours that somebody has filed, or worked beyond their shift. */
interface FiledHours {
  beginTime?: string
  endTime?: string
  duration?: number
}

/** What somebody did on a day. */
export interface AttendanceDay {
  workDay?: string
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
  staffName?: string
  workDay?: string
  applyTime?: string
  applyRemark?: string
  prodStatus?: number
  prodRemark?: string
}

export interface Subordinate {
  staffId: Id
  staffName?: string
  postName?: string
  mobile?: string
  abnormalDayNum?: number
}

/** Staff administration and the attendance calendar. */
export const APIPersonal = {
  entryList: get<Rows<StaffEntry>>('/admin-api/system/staff-entry/page'),
  entryRegisterCheck: get<boolean>('/admin-api/system/staff-entry/staffLeaveCheck'),
  entryRegister: create('/admin-api/system/staff-entry/create'),
  entryDetail: get<StaffEntry>('/admin-api/system/staff-entry/get'),
  entryApprovalDetail: get<StaffEntry>('/admin-api/system/staff-entry/getBybillId'),
  postList: get<Post[]>('/admin-api/system/post/list-all-simple'),
  gridList: (parameter?: Params, kind = 0) =>
    request<Rows<WorkGrid>>({
      path: kind === 1 ? '/admin-api/system/staff/blackCleaningGrid' : '/admin-api/master/grid/page',
      parameter,
    }),
  userList: get<Rows<StaffRecord>>('/admin-api/system/staff/page'),
  updateUserInfo: put('/admin-api/system/staff/update'),
  userCer: put('/admin-api/system/staff/authentication'),
  leaveList: get<Rows<StaffLeave>>('/admin-api/system/staff-leave/page'),
  leaveRegister: saveAs<Id>('/admin-api/system/staff-leave/'),
  deleteLeaveRegister: remove('/admin-api/system/staff-leave/delete'),
  leaveRegisterDetail: get<StaffLeave>('/admin-api/system/staff-leave/get'),
  leaveRegisterBillDetail: get<StaffLeave>('/admin-api/system/staff-leave/getBybillId'),
  equInfoByQRCode: get<StaffEquipment>('/admin-api/system/staff/getEquipmentInfoByQRCode'),
  equBind: put('/admin-api/system/staff/updateStaffAssetRel'),
  equBindList: get<Rows<StaffEquipment>>('/admin-api/system/staff/getStaffAssetRelForApp'),
  equDetail: get<EquipmentDetail>('/admin-api/system/staff/get-badgeForApp'),
  attendantErrorMonthCount: get<MonthErrors>('/app-api/app-personwork/mobile_attendant/abnormal-month-count'),
  attendantCalendar: get<{ workDay: string; picType: number }[]>(
    '/app-api/app-personwork/mobile_attendant/attendant_month-map',
  ),
  attendantDayRecord: get<AttendanceDay>('/app-api/app-personwork/mobile_attendant/attendant_desc'),
  attendantCardReplacement: handIn('/admin-api/personwork/abnormal-day/fill-apply'),
  attendantCardReplacementRecord: get<Rows<CardReplacement>>('/admin-api/personwork/abnormal-day/fill-log'),
  subUserList: get<Subordinate[]>('/app-api/app-personwork/mobile_attendant/mgr-staff-month-abnormal'),
}
