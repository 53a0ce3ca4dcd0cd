import { request, type Params } from '../../request'
import { get, post, put, remove, jsonBody } from '../operation'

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
  addSchedulingRoadSectionList: get('/admin-api/master/road-item/page'),
  addSchedulingPointList: get('/admin-api/master/sanitation/line-page'),
  createStretch: post('/admin-api/car/line-manage-stretch/createStretch'),
  createLineRoad: post('/admin-api/car/line-manage/create'),
  deleteLineRoad: remove('/admin-api/car/line-manage/delete'),
  createPoint: post('/admin-api/car/line-manage-point/createPoint'),
  addSchedulingRoadSectionDetail: get('/admin-api/master/road-item/get'),
  createScheduling: post('/admin-api/car/scheduling-plan/create'),
  carSchedulingPlanPoint: get('/app-api/car/app-line-manage-point/list'),
  carReport: post('/admin-api/car/reporting/create'),
  carReportGetIsSchedulingPlanItem: get('/admin-api/car/scheduling-plan-item/getIsSchedulingPlanItem'),
  carReportRecord: get('/admin-api/car/reporting/page'),
  driverReport: post('/admin-api/car/driver-reporting/create'),
  driverReportRecord: get('/admin-api/car/driver-reporting/page'),
  overtimeByStaffIds: post('/admin-api/system/post/plan/overtime'),
  overtimeRoadSectionList: get('/admin-api/master/road-item/overTimeRoadItemList'),
  overtimeSanitationList: get('/admin-api/master/sanitation/overTimeSanitationList'),
  overtimeCreate: post('/admin-api/car/work-overtime-apply/create'),
  overtimeRecord: get('/admin-api/car/work-overtime-apply/page'),
  overtimeDetail: get('/admin-api/car/work-overtime-apply/get'),
}
