import type { Id } from '@/store'
import { request, type Params } from '../../request'
import { get, post, put, remove, jsonBody, type Rows } from '../operation'
import type { Filing, Overtime } from '../person-manager'
import type { CollectPoint } from './monitoring'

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

/** What vehicles and drivers are planned for. */
export const dispatch = {
  carSchedulingPlanList: get('/app-api/car/app-scheduling-plan-item/page'),
  carSchedulingPlanEdit: put('/app-api/car/app-scheduling-plan-item/update'),
  carSchedulingPlanCancel: (parameter: Params) =>
    request({
      path: '/app-api/car/app-scheduling-plan-item/cancle-batch',
      method: 'DELETE',
      parameter,
      header: jsonBody,
    }),
  carSchedulingPlanEditLine: get('/app-api/car/app-line-manage/page'),
  carSchedulingPlanLine: get('/app-api/car/app-line-manage-stretch/list'),
  shiftList: get('/admin-api/car/classes-setup/page'),
  addSchedulingCarList: get('/admin-api/asset/info/carInfoSelectPage'),
  addSchedulingRoadSectionList: get<Rows<WorkPlace>>('/admin-api/master/road-item/page'),
  addSchedulingPointList: get<Rows<WorkPlace>>('/admin-api/master/sanitation/line-page'),
  createStretch: post('/admin-api/car/line-manage-stretch/createStretch'),
  createLineRoad: post('/admin-api/car/line-manage/create'),
  deleteLineRoad: remove('/admin-api/car/line-manage/delete'),
  createPoint: post('/admin-api/car/line-manage-point/createPoint'),
  addSchedulingRoadSectionDetail: get('/admin-api/master/road-item/get'),
  createScheduling: post('/admin-api/car/scheduling-plan/create'),
  carSchedulingPlanPoint: get('/app-api/car/app-line-manage-point/list'),
  carReport: post('/admin-api/car/reporting/create'),
  carReportGetIsSchedulingPlanItem: get<boolean | undefined>(
    '/admin-api/car/scheduling-plan-item/getIsSchedulingPlanItem',
  ),
  carReportRecord: get<Rows<CarFiling>>('/admin-api/car/reporting/page'),
  driverReport: post('/admin-api/car/driver-reporting/create'),
  driverReportRecord: get<Rows<DriverFiling>>('/admin-api/car/driver-reporting/page'),
  overtimeByStaffIds: post<(VehicleWork & { staffId: Id; workTypes?: Id })[]>('/admin-api/system/post/plan/overtime'),
  overtimeRoadSectionList: get('/admin-api/master/road-item/overTimeRoadItemList'),
  overtimeSanitationList: get<CollectPoint[]>('/admin-api/master/sanitation/overTimeSanitationList'),
  overtimeCreate: post('/admin-api/car/work-overtime-apply/create'),
  overtimeRecord: get<Rows<Overtime>>('/admin-api/car/work-overtime-apply/page'),
  overtimeDetail: get<{ workOvertimeApplyDetailRespVOList?: OvertimeShare[] }>(
    '/admin-api/car/work-overtime-apply/get',
  ),
}
