import type { Id } from '@/store'
import { create, get, handIn, post, type Rows } from '../operation'

interface Position {
  lat?: number
  lng?: number
}

interface Person {
  id: Id
  realName?: string
  mobile?: string
}

/** One place of somebody's round: a grid (`taskType` 2), or a toilet, transfer station or refuse station (3 to 5). */
export interface InspectionTask extends Position {
  id: Id
  taskType: number
  /** The grid or site. */
  gridId: Id
  gridName?: string
  address?: string
  /** Kilometres. */
  distance?: number
  workStaffId?: Id
  workStaffName?: string
  durationDesc?: string
  /** 0 has not been inspected. */
  status?: number
  /** Whoever clocks in stands in here. */
  gpsFence?: Position[]
  /** Metres around a site. */
  radius?: number | string
}

export interface InspectionCount {
  taskType: number
  inspectionNum?: number
  planNum?: number
}

/** A grid or site that an inspection can cover. */
export interface WorkScope {
  id: Id
  name?: string
  workStaffId?: Id
  workStaffName?: string
}

export interface CheckItem {
  inspectionItemId: Id
  inspectionItemName?: string
  /** 4 is a choice of one; no other kind is shown. */
  inspectionItemType?: number
  itemValues?: { name: string; value: string }[]
  defaultValue?: string | number | null
}

/** An important place that inspectors visit. */
export interface InspectionPoint extends Position {
  id: Id
  pointName?: string
  pointAddres?: string
  status?: number
}

export interface PointDetail extends InspectionPoint {
  gridInfo?: { id: Id; gridId?: Id; gridName?: string }
  baoJieInfo?: Person
  inspectionItemInfo?: CheckItem[]
}

/** A point of somebody's round. */
export interface PointTask {
  id: Id
  inspectionPointsId: Id
  pointInfo?: Omit<InspectionPoint, 'id'>
  /** Kilometres. */
  distance?: number
  durationDesc?: string
  status?: number
}

/** A grid of somebody's round. */
export interface GridTask {
  id: Id
  gridId: Id
  gridInfo?: { gridName?: string; baoJieName?: string }
  durationDesc?: string
  status?: number | string
}

/** A grid on the map; it may have several parts. */
export interface InspectionGrid {
  id: Id
  status?: number
  gridFence?: { gridId: Id; gpsFence?: Position[] }[]
  gridName?: string
  gridNo?: string
  gridTypeName?: string
  workArea?: string | number
  zhuGuanInfo?: Person
  baoJieInfo?: Person
  homeCount?: number
  personCount?: number
}

/** An inspection that somebody has clocked in. */
export interface InspectionRecord {
  id: Id
  /** The day it was planned for. */
  workDay?: string
  inspectionTime?: string
  inspectionAddress?: string
  remark?: string
  images?: Id[]
  gridName?: string
  gridInfo?: { gridName?: string }
  pointInfo?: { pointName?: string }
}

/** Rounds over grids, sites and important points, and what was clocked in on them. */
export const inspections = {
  inspectionCycleTaskList: get<InspectionTask[]>('/app-api/app-personwork/inspection-task/period-task-list'),
  inspectionTypeCount: get<InspectionCount[]>('/app-api/app-personwork/inspection-task/inspection-type-count'),
  inspectionClock: create('/app-api/app-personwork/inspection-task/inspection-click'),
  inspectionTaskList: get<(PointTask & GridTask)[]>('/app-api/app-personwork/inspection-task/task-list'),
  inspectionMapPointTaskList: get<InspectionPoint[]>('/app-api/app-personwork/inspection-task/point-inspection-map'),
  inspectionMapGridTaskList: get<InspectionGrid[]>('/app-api/app-personwork/inspection-task/grid-inspection-map'),
  inspectionTaskPlanScopeClickMap: get<InspectionTask[]>(
    '/app-api/app-personwork/inspection-task/plan-scope-click-map',
  ),
  inspectionManagerMapPointTaskList: get<InspectionPoint[]>('/app-api/app-personwork/grid-inspection/mgr-point-map'),
  inspectionManagerMapGridTaskList: get<InspectionGrid[]>('/app-api/app-personwork/grid-inspection/mgr-grid-map'),
  inspectionClockCount: get<{ pointsNum?: number; inspectionNum?: number }>(
    '/admin-api/personwork/inspection-task/inspection-point-count',
  ),
  inspectionPointDetail: get<PointDetail>('/app-api/app-personwork/grid-inspection/get-point-desc'),
  inspectionNearlyGridList: get<InspectionGrid[]>('/app-api/app-personwork/grid-inspection/get-periphery-grid-list'),
  inspectionNearlyDataList: get<WorkScope[]>('/app-api/app-personwork/grid-inspection/get-periphery-scope-list'),
  inspectionGridDetail: get('/app-api/app-personwork/grid-inspection/get-grid-desc'),
  inspectionPointClock: handIn('/app-api/app-personwork/inspection-task/task-click'),
  inspectionNotTaskPointClock: create('/app-api/app-personwork/inspection-task/no-task-click'),
  inspectionCheckItems: get<CheckItem[]>('/admin-api/master/grid-inspection-item-allocation/list'),
  inspectionDefaultGridInfo: get<{ gridId?: Id; gridName?: string; baoJieId?: Id; baoJieName?: string }>(
    '/app-api/app-personwork/inspection-task/getWorkGrid',
  ),
  inspectionDefaultWorkScope: get<WorkScope>('/app-api/app-personwork/inspection-task/get-work-scope'),
  inspectionRecord: get<Rows<InspectionRecord>>('/admin-api/personwork/inspection-task/task-page'),
  inspectionRecordJt: get<Rows<InspectionRecord>>(
    '/app-api/app-personwork/duration-inspection-task/durationInspectionLogPage',
  ),
  allInspectionRecord: post<Rows<InspectionRecord>>('/admin-api/report/bigscreen/personwork/selectInspectionPage'),
  inspectionUnClockCount: get<number>('/admin-api/personwork/inspection-task/un-inspection-count'),
  inspectionNotClockList: get<InspectionPoint[]>('/admin-api/personwork/inspection-task/un-inspection-list'),
}
