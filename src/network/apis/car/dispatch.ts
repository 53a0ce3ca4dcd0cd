import type { Id } from '@/store'
import { request, type Params } from '../../request'
import { create, get, jsonBody, post, put, remove, type Rows } from '../operation'
import type { Filing, Overtime } from '../person-manager'
import type { CollectPoint, RoadItem } from './monitoring'

export interface CarFiling extends Filing {
  carId: Id
  carNo?: string
  typeName?: string
}

export interface DriverFiling extends Filing {
  driverName?: string
}

/** Where work can be done: a collection point, or a stretch of road. */
export interface WorkPlace {
  id: Id
  equipmentName?: string
  name?: string
}

/** What somebody does with which vehicle. */
export interface VehicleWork {
  carNo?: string
  assetId?: Id
  /** Road sections, or collection points: ids with commas between them. */
  gridIds?: string
}

/** Somebody's part in the overtime of vehicles. */
export interface OvertimeShare extends VehicleWork {
  staffName?: string
  postName?: string
  workType?: Id
}

/** What one vehicle does on one day. Its live map and its playback take the record as it is. */
export interface CarPlan {
  assetId?: Id
  carNo?: string
  typeName?: string
  /** 1 is online. */
  deviceStatus?: number
  workType?: Id
  workDayStr?: string
  classesSetupName?: string
  lineId?: Id
  lineName?: string
  /** 4 serves collection points; everything else works along roads. */
  lineWorkType?: number
  /** The platform spells it so. */
  driverNmae?: string
  driverTel?: string
}

export interface CarShift {
  id: Id
  classesName?: string
  classesPeriod?: string
}

/** A line that a vehicle can drive in a plan. */
export interface PlanLine {
  lineId: Id
  lineName?: string
  workMileage?: number
  /** The road sections or collection points that a temporary line was made of. */
  roadSectionIds?: Id[]
}

/** A vehicle that can be planned, with its usual driver and lines. */
export interface PlannableCar {
  assetId: Id
  carNo?: string
  typeName1?: string
  assetTypeId?: Id
  driverUserId?: Id
  driverUserName?: string
  lines?: PlanLine[]
}

export interface WorkLine {
  id: Id
  lineName?: string
  workType?: Id
  workMileage?: number
}

/** A stretch of road that vehicles work on; as a part of a line it tells how often that has been done on a day. */
export interface RoadSection extends RoadItem {
  id?: Id
  name?: string
  /** Metres. */
  length?: number
  startSpeed?: number
  endSpeed?: number
  workLowSpeed1?: number
  workUpSpeed1?: number
  workLowSpeed2?: number
  workUpSpeed2?: number
  alreadyCollectionCount?: number
  planCollectionCount?: number
}

/** What vehicles and drivers are planned for. */
export const dispatch = {
  carSchedulingPlanList: get<Rows<CarPlan>>('/app-api/car/app-scheduling-plan-item/page'),
  carSchedulingPlanEdit: put('/app-api/car/app-scheduling-plan-item/update'),
  carSchedulingPlanCancel: (parameter: Params) =>
    request({
      path: '/app-api/car/app-scheduling-plan-item/cancle-batch',
      method: 'DELETE',
      parameter,
      header: jsonBody,
    }),
  carSchedulingPlanEditLine: get<Rows<WorkLine>>('/app-api/car/app-line-manage/page'),
  carSchedulingPlanLine: get<RoadSection[]>('/app-api/car/app-line-manage-stretch/list'),
  shiftList: get<Rows<CarShift>>('/admin-api/car/classes-setup/page'),
  addSchedulingCarList: get<Rows<PlannableCar>>('/admin-api/asset/info/carInfoSelectPage'),
  addSchedulingRoadSectionList: get<Rows<WorkPlace>>('/admin-api/master/road-item/page'),
  addSchedulingPointList: get<Rows<WorkPlace>>('/admin-api/master/sanitation/line-page'),
  createStretch: post<{ id: Id }[]>('/admin-api/car/line-manage-stretch/createStretch'),
  createLineRoad: post<Id>('/admin-api/car/line-manage/create'),
  deleteLineRoad: remove('/admin-api/car/line-manage/delete'),
  /** Takes the ids of the collection points as they are. */
  createPoint: (ids: readonly Id[]) =>
    post<{ id: Id }[]>('/admin-api/car/line-manage-point/createPoint')(ids as unknown as Params),
  addSchedulingRoadSectionDetail: get<RoadSection>('/admin-api/master/road-item/get'),
  createScheduling: create('/admin-api/car/scheduling-plan/create'),
  carSchedulingPlanPoint: get<{ id: Id; sanitationDto?: CollectPoint }[]>('/app-api/car/app-line-manage-point/list'),
  carReport: create('/admin-api/car/reporting/create'),
  carReportGetIsSchedulingPlanItem: get<boolean>('/admin-api/car/scheduling-plan-item/getIsSchedulingPlanItem'),
  carReportRecord: get<Rows<CarFiling>>('/admin-api/car/reporting/page'),
  driverReport: create('/admin-api/car/driver-reporting/create'),
  driverReportRecord: get<Rows<DriverFiling>>('/admin-api/car/driver-reporting/page'),
  overtimeByStaffIds: post<(VehicleWork & { staffId: Id; workTypes?: Id })[]>('/admin-api/system/post/plan/overtime'),
  overtimeRoadSectionList: get<RoadSection[]>('/admin-api/master/road-item/overTimeRoadItemList'),
  overtimeSanitationList: get<CollectPoint[]>('/admin-api/master/sanitation/overTimeSanitationList'),
  overtimeCreate: create('/admin-api/car/work-overtime-apply/create'),
  overtimeRecord: get<Rows<Overtime>>('/admin-api/car/work-overtime-apply/page'),
  overtimeDetail: get<{ workOvertimeApplyDetailRespVOList?: OvertimeShare[] }>(
    '/admin-api/car/work-overtime-apply/get',
  ),
}
