/*
 * Describes the answers of the staff dashboards and binds each request to its address. The `staff`
 * object holds request functions built by `get`, `post` and `getAt`, and the type argument given
 * to each one says what its answer is read as. These types are checked at compile time only, so a
 * field that the server leaves out or renames shows up as undefined at run time. That is why
 * nearly all figures are optional, and screens have to cope with their absence.
 */
import type { Id } from '@/store'
import type { Place } from '../car'
import type { EventInfo } from '../event-manager'
import { get, getAt, post, type Rows } from '../operation'

/**
 * Turns a union of names into an object type with one optional number per name, so a new figure
 * only needs its name added to the union. A missing figure is undefined, which is not the same as
 * 0, and adding it to a number gives NaN.
 */
type Counts<T extends string> = { [figure in T]?: number }

export type PersonCount = Counts<'baojieNum' | 'zhuguanNum' | 'duchaNum'>
export type EquipmentCount = Counts<'badgeNum' | 'electricThreeWheelNum' | 'enforcementRecorderNum' | 'walkieTalkieNum'>
/**
 * The template multiplies out both unions: 2 roles by 4 states give 8 fields, from
 * `baojieOnDutyNum` to `zhuguanLeaveNum`.
 */
export type DutyCount = Counts<`${'baojie' | 'zhuguan'}${'OnDuty' | 'NoDuty' | 'OffLine' | 'Leave'}Num`>
export type PersonEventCount = Counts<'eventNum' | 'procEventNum' | 'unProcEventNum'>
export type PersonAlarmCount = Counts<'equipmentFailureCount' | 'healthAlarmCount' | 'behaviorAlarmCount'>

/** The inspections of one kind in a period; rates are percentages. */
export interface TypeCount {
  /**
   * The one required field, since the list holds a row per kind and this tells the rows apart.
   */
  taskType: number
  inspectionNum?: number
  planNum?: number
  completionRate?: number
}

export interface Inspector {
  staffId: Id
  staffName?: string
  postName?: string
  deptName?: string
}

/** How much of their inspections somebody has done. */
export interface InspectorRates extends Inspector {
  gridCompletionRate?: number
  toiletCompletionRate?: number
  transferStationCompletionRate?: number
  wastStationCompletionRate?: number
  beginDay?: string
  endDay?: string
}

/**
 * Four places by three figures give 12 fields, such as `toiletsClickRate`. The place names differ
 * from those in `InspectorRates`, so keys can't be shared between the two.
 */
export type ShiftCount = Counts<`${'grid' | 'toilets' | 'transfer' | 'garbage'}${'Num' | 'ClickNum' | 'ClickRate'}`>

/** The same on one shift. */
export interface ShiftRates extends Inspector {
  gridClickRate?: number
  toiletsClickRate?: number
  transferClickRate?: number
  garbageClickRate?: number
  workDay?: string
}

export interface BoardShift {
  durationId: Id
  durationName?: string
  durationItemDesc?: string
}

/** How many of today's grids have been inspected. */
export interface GridCoverage {
  /**
   * May arrive as text, so convert it before calculating: "50" + 1 would give "501". The rate of
   * each person below is typed as a number only.
   */
  gridClickRate?: number | string
  gridNum?: number
  clickGridNum?: number
  staffCountList?: (Inspector & { planGridNum?: number; planClickGridNum?: number; gridClickRate?: number })[]
}

/** A grid of the company with its outline. */
export interface GridRecord {
  gridId: Id
  gpsFence?: Place[]
}

/** Somebody or something on the map of staff work; people may have their place in their last fix. */
export interface StaffMapPoint extends Partial<Place> {
  id?: Id
  staffId?: Id
  /** 0 is offline. */
  onlineStatus?: number
  /**
   * Longitude is `lon` here but `lng` in `Place`, so a fix can't be passed on as a `Place` without
   * renaming it.
   */
  lastPoint?: { lat?: number; lon?: number }
}

export interface StaffInfo {
  id: Id
  realName?: string
  mobile?: string
  deptName?: string
  assetCount?: number
  /**
   * Compare with 0 explicitly, because a truthiness test would treat a missing status like 0.
   */
  onlineStatus?: number
  eventNum?: number
  address?: string
  lastPoint?: { dataTime?: string }
}

/** The staff dashboards and their map. */
export const staff = {
  getPersonCount: get<PersonCount>('/admin-api/report/bigscreen/personwork/getPersonCount'),
  getEquipmentCount: get<EquipmentCount>('/admin-api/report/bigscreen/personwork/getEquipmentCount'),
  getStaffOnDutyCount: get<DutyCount>('/admin-api/report/bigscreen/personwork/getStaffOnDutyCount'),
  getInspectionPointCount: get('/admin-api/report/bigscreen/personwork/getInspectionPointCount'),
  getInspectionGridCount: get('/admin-api/report/bigscreen/personwork/getInspectionGridCount'),
  getInspectionPage: post('/admin-api/report/bigscreen/personwork/selectInspectionPage'),
  appInspectionReport: post<GridCoverage>('/admin-api/report/work-count/appInspectionReport'),
  appInspectionReportTypeCount: get<TypeCount[]>('/admin-api/personwork/inspection-report/report-type-count'),
  appInspectionReportTypeCountJt: get<ShiftCount>('/admin-api/personwork/inspection-duration-report/durationTypeCount'),
  appInspectionReportTypePage: get<Rows<InspectorRates>>('/admin-api/personwork/inspection-report/report-type-page'),
  appInspectionReportTypePageJt: get<Rows<ShiftRates>>('/admin-api/personwork/inspection-duration-report/page'),
  appInspectionDuration: get<BoardShift[]>('/admin-api/personwork/work-duration/durationItemList'),
  appInspectionRecord: get('/admin-api/personwork/inspection-task/task-page'),
  getPersonEventcount: get<PersonEventCount>('/admin-api/report/bigscreen/personwork/getEventCount'),
  getPersonAlarmCount: get<PersonAlarmCount>('/admin-api/personwork/staff-equipment-alarm/getAlarmCount'),
  getCompanyBigGrid: get<GridRecord[]>('/admin-api/report/bigscreen/personwork/getCompanyBigGrid'),
  getPersonMapPoints: getAt<StaffMapPoint[]>('/admin-api/report/bigscreen/personwork/'),
  getEventDetail: get<EventInfo>('/admin-api/report/bigscreen/personwork/getEventInfo'),
  getUserInfo: get<StaffInfo>('/admin-api/report/bigscreen/personwork/getStaffInfo'),
}
