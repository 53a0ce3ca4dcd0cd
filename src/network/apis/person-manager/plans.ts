import type { Id } from '@/store'
import { request, type Params } from '../../request'
import { create, get, jsonBody, post, put, type Rows } from '../operation'

/** What one person does on one day. */
export interface StaffPlan {
  id: Id
  staffId: Id
  staffName?: string
  staffInfo?: { realName?: string; mobile?: string; elecWorkCard?: string }
  postName?: string
  /** 0 is offline. */
  onlineStatus?: number
  workTypeName?: string
  workDay?: string
  durationDesc?: string
  /** The names of the grids and sites; their ids have commas between them. */
  gridName?: string
  gridIds?: string
  sanitationIds?: string
}

export interface WorkShift {
  id: Id
  durationShortName?: string
  durationDesc?: string
}

/** Where and as what somebody usually works; ids have commas between them. */
export interface UsualWork {
  lastScheduleGridIds?: string
  lastScheduleSanitationIds?: string
  /** Their own grids. */
  gridIds?: string
  workTypes?: string
}

interface GridPerson {
  realName?: string
  mobile?: string
}

interface Fence {
  gpsFence?: { lat: number; lng: number }[]
}

/** A part of the city that somebody cleans and somebody looks after. */
export interface WorkGrid {
  id: Id
  parentId?: Id
  gridName?: string
  workArea?: string
  /** Who cleans it. */
  baoJieName?: string
  baoJieInfo?: GridPerson
  zhuGuanInfo?: GridPerson
}

/** A grid or a site in somebody's work range. */
export interface RangePlace extends Fence {
  gridId?: Id
  gridName?: string
  gridAttribute?: string
  baoJieInfo?: GridPerson
  sanitationId?: Id
  sanitationName?: string
  sanitationType?: number
  lat?: number
  lng?: number
  status?: number
  address?: string
  managerName?: string
  managerTel?: string
}

/** Who works when and where. */
export const plans = {
  planList: post<Rows<StaffPlan>>('/app-api/app-personwork/work-plan/plan-item-page'),
  personalWorkPlanCreate: create('/admin-api/personwork/work-plan/create-plan-and-item'),
  updateSchedu: put('/app-api/app-personwork/work-plan/plan-update'),
  cancelSchedu: (parameter: Params) =>
    request({
      path: '/admin-api/personwork/work-plan-item/cancle-batch',
      method: 'DELETE',
      parameter,
      header: jsonBody,
    }),
  scheduList: get<WorkShift[]>('/admin-api/personwork/work-duration/list'),
  shiftList: get<WorkShift[]>('/admin-api/personwork/work-duration/list'),
  gridList: post<WorkGrid[]>('/app-api/app-master/grid/select-grid'),
  gridRailList: post<(Fence & { gridId: Id })[]>('/app-api/app-master/grid/select-grid-fence'),
  allGridList: get<WorkGrid[]>('/admin-api/master/grid/list-all-simple'),
  userGridList: get<WorkGrid[]>('/app-api/app-master/grid/getGridByUserId'),
  addSchedulingUserGridList: post<Rows<RangePlace>>('/admin-api/personwork/work-plan/select-grid2'),
  addSchedulingSanitationList: post<Rows<RangePlace>>('/admin-api/personwork/work-plan/select-sanitation2'),
  addSchedulingLastWorkScope: post<(UsualWork & { staffId: Id })[]>('/app-api/system/staff/get-default-workScope'),
  addSchedulingGetWorkScope: post<{ gridInfo?: RangePlace[]; sanitationInfo?: RangePlace[] }>(
    '/admin-api/personwork/work-plan-item/get_scope_map',
  ),
}
