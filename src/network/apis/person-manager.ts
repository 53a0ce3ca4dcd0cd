import type { Id } from '@/store'
import { request, type Params } from '../request'
import { type Page, get, post, put, jsonBody } from './operation'

/** An alarm of the device that somebody wears. */
export interface StaffAlarm {
  id: Id
  alarmGroup: string
  alarmType: string
  alarmLevel: string
  beginTime: string
  /** Seconds. */
  totalTime?: number
  staffName?: string
  userInfo?: { mobile?: string }
}

/** Staff in the field: plans, attendance, inspection and live positions. */
export const APIPersonManager = {
  planList: post('/app-api/app-personwork/work-plan/plan-item-page'),
  scheduList: get('/admin-api/personwork/work-duration/list'),
  gridList: post('/app-api/app-master/grid/select-grid'),
  gridRailList: post('/app-api/app-master/grid/select-grid-fence'),
  personalTrackPlayback: get('/app-api/app-personwork/work-plan/track-plan'),
  schedulingPlanDuration: get('/admin-api/personwork/work-plan-item/staff-plan-duration'),
  personalWorkStatus: post('/app-api/app-personwork/work-plan/staff-work-count'),
  personalLocation: get('/app-api/app-personwork/work-plan/get-gps'),
  updateSchedu: put('/app-api/app-personwork/work-plan/plan-update'),
  cancelSchedu: (parameter: Params) =>
    request({
      path: '/admin-api/personwork/work-plan-item/cancle-batch',
      method: 'DELETE',
      parameter,
      header: jsonBody,
    }),
  attendanceRecord: post('/app-api/app-personwork/attendant-report/report-page'),
  myAttendanceRecord: get('/app-api/app-personwork/attendant-report/self-report'),
  absenteeismRecord: post('/app-api/app-personwork/attendant-report/absent-page'),
  myAbsenteeismRecord: get('/app-api/app-personwork/attendant-report/self-absent'),
  inspectionCycleTaskList: get('/app-api/app-personwork/inspection-task/period-task-list'),
  inspectionTypeCount: get('/app-api/app-personwork/inspection-task/inspection-type-count'),
  inspectionClock: post('/app-api/app-personwork/inspection-task/inspection-click'),
  inspectionTaskList: get('/app-api/app-personwork/inspection-task/task-list'),
  inspectionMapPointTaskList: get('/app-api/app-personwork/inspection-task/point-inspection-map'),
  inspectionMapGridTaskList: get('/app-api/app-personwork/inspection-task/grid-inspection-map'),
  inspectionTaskPlanScopeClickMap: get('/app-api/app-personwork/inspection-task/plan-scope-click-map'),
  inspectionManagerMapPointTaskList: get('/app-api/app-personwork/grid-inspection/mgr-point-map'),
  inspectionManagerMapGridTaskList: get('/app-api/app-personwork/grid-inspection/mgr-grid-map'),
  inspectionClockCount: get('/admin-api/personwork/inspection-task/inspection-point-count'),
  inspectionPointDetail: get('/app-api/app-personwork/grid-inspection/get-point-desc'),
  inspectionNearlyGridList: get('/app-api/app-personwork/grid-inspection/get-periphery-grid-list'),
  inspectionNearlyDataList: get('/app-api/app-personwork/grid-inspection/get-periphery-scope-list'),
  inspectionGridDetail: get('/app-api/app-personwork/grid-inspection/get-grid-desc'),
  inspectionPointClock: put('/app-api/app-personwork/inspection-task/task-click'),
  inspectionNotTaskPointClock: post('/app-api/app-personwork/inspection-task/no-task-click'),
  inspectionCheckItems: get('/admin-api/master/grid-inspection-item-allocation/list'),
  inspectionDefaultGridInfo: get('/app-api/app-personwork/inspection-task/getWorkGrid'),
  inspectionDefaultWorkScope: get('/app-api/app-personwork/inspection-task/get-work-scope'),
  inspectionRecord: get('/admin-api/personwork/inspection-task/task-page'),
  inspectionRecordJt: get('/app-api/app-personwork/duration-inspection-task/durationInspectionLogPage'),
  allInspectionRecord: post('/admin-api/report/bigscreen/personwork/selectInspectionPage'),
  inspectionUnClockCount: get('/admin-api/personwork/inspection-task/un-inspection-count'),
  inspectionNotClockList: get('/admin-api/personwork/inspection-task/un-inspection-list'),
  equAlarmList: get<Page<StaffAlarm>>('/admin-api/personwork/staff-equipment-alarm/page'),
  equAlarmDetail: get('/admin-api/personwork/staff-equipment-alarm/get'),
  equWorkAlarmUpdate: put('/admin-api/personwork/staff-equipment-alarm/update'),
  personalReport: post('/admin-api/personwork/reporting/create'),
  personalReportList: get('/admin-api/personwork/reporting/page'),
  personalReportDetail: get('/admin-api/personwork/reporting/get'),
  personalWorkPlanCreate: post('/admin-api/personwork/work-plan/create-plan-and-item'),
  shiftList: get('/admin-api/personwork/work-duration/list'),
  allGridList: get('/admin-api/master/grid/list-all-simple'),
  userGridList: get('/app-api/app-master/grid/getGridByUserId'),
  addSchedulingUserGridList: post('/admin-api/personwork/work-plan/select-grid2'),
  addSchedulingSanitationList: post('/admin-api/personwork/work-plan/select-sanitation2'),
  addSchedulingLastWorkScope: post('/app-api/system/staff/get-default-workScope'),
  addSchedulingGetWorkScope: post('/admin-api/personwork/work-plan-item/get_scope_map'),
  killingRegistr: post('/admin-api/personwork/clean-record/create'),
  killingRecord: get('/admin-api/personwork/clean-record/page'),
  killingDetail: get('/admin-api/personwork/clean-record/get'),
  killingItems: get('/admin-api/personwork/clean-record/item-list'),
  clockCheck: get('/app-api/app-personwork/mobile_attendant/check'),
  clockDetail: get('/app-api/app-personwork/mobile_attendant/select'),
  clockGrid: get('/app-api/app-personwork/mobile_attendant/attendant_address'),
  clockCreate: post('/app-api/app-personwork/mobile_attendant/create'),
  personalCheckList: get('/app-api/app-personwork/spot-check-detail/page'),
  personalCheckTodoCount: get<number>('/app-api/app-personwork/spot-check-detail/count'),
  personalCheckUpdate: put('/app-api/app-personwork/spot-check-detail/update'),
  personalCheck: post('/app-api/system/staff/faceSearch'),
  personalCheckRecord: get('/admin-api/system/face-search-log/getSpotCheck'),
  overtimeCreate: post('/admin-api/personwork/work-overtime-apply/create'),
  overtimeRecord: get('/admin-api/personwork/work-overtime-apply/page'),
  overtimeDetail: get('/admin-api/personwork/work-overtime-apply/get'),
  overtimeGridList: get('/admin-api/master/grid/page'),
}
