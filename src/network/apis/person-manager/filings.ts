import type { Id } from '@/store'
import { create, get, post, put, type Rows } from '../operation'
import type { WorkGrid } from './plans'

/** What is away from its usual work for some time; whom or what it is about depends on the kind. */
export interface Filing {
  id: Id
  reportingType?: string
  startTime?: string
  endTime?: string
  remarks?: string
  /** 1 can still be changed, 2 agreed, 3 refused. */
  approvalStatus?: number
  creator?: string
  createTime?: string
}

/** Names some of the fields in its own way. */
export interface StaffFiling extends Filing {
  staffName?: string
  reportingStartTime?: string
  reportingEndTime?: string
  remark?: string
}

/** Overtime that was applied for, of staff or of vehicles with their crews. */
export interface Overtime {
  id: Id
  workOvertimeType?: string
  /** The names of all who work. */
  userName?: string
  beginTime?: string
  endTime?: string
  reasons?: string
  createUserName?: string
  createTime?: string
}

/** A staff member whom the signed-in user has to find at work. */
export interface SpotCheck {
  id: Id
  /** The task that this check is a part of. */
  taskId: Id
  childId: Id
  childName?: string
  childInfo?: {
    userId?: Id
    realName?: string
    mobile?: string
    cardNo?: string
    postName?: string
    deptName?: string
    photoFileId?: Id
    entryDate?: string
    address?: string
    resideAddress?: string
  }
  /** 0 means that the identity has not been certified. */
  authFaceStatus?: number
  checkTime?: string
  /** How the last check ended: 3 the person was found; nothing or 0 before the first one. */
  faceSearchStatus?: number
  gridIds?: Id[]
  gridNames?: string[]
  /** 0 is open. */
  status?: number
  hasEquipment?: boolean
}

/** One look at a person during a spot check. */
export interface Recognition {
  createTime?: string
  faceSearchStatus?: number
  address?: string
  requestImageUrl?: string
}

/** Where work differs from the plan, and who looks after it: filings, overtime and spot checks. */
export const filings = {
  personalReport: create('/admin-api/personwork/reporting/create'),
  personalReportList: get<Rows<StaffFiling>>('/admin-api/personwork/reporting/page'),
  personalReportDetail: get<StaffFiling>('/admin-api/personwork/reporting/get'),
  personalCheckList: get<Rows<SpotCheck>>('/app-api/app-personwork/spot-check-detail/page'),
  personalCheckTodoCount: get<number>('/app-api/app-personwork/spot-check-detail/count'),
  personalCheckUpdate: put('/app-api/app-personwork/spot-check-detail/update'),
  personalCheck: post('/app-api/system/staff/faceSearch'),
  personalCheckRecord: get<{ data?: Recognition[] }>('/admin-api/system/face-search-log/getSpotCheck'),
  overtimeCreate: create('/admin-api/personwork/work-overtime-apply/create'),
  overtimeRecord: get<Rows<Overtime>>('/admin-api/personwork/work-overtime-apply/page'),
  overtimeDetail: get('/admin-api/personwork/work-overtime-apply/get'),
  overtimeGridList: get<Rows<WorkGrid>>('/admin-api/master/grid/page'),
}
