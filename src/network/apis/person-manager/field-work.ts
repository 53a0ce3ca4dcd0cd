import type { Id } from '@/store'
import { get, post, put, type Rows } from '../operation'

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

/** Staff in the field: inspections, positions, tracks, alarms and disinfection. */
export const fieldWork = {
  personalTrackPlayback: get('/app-api/app-personwork/work-plan/track-plan'),
  schedulingPlanDuration: get('/admin-api/personwork/work-plan-item/staff-plan-duration'),
  personalWorkStatus: post('/app-api/app-personwork/work-plan/staff-work-count'),
  personalLocation: get('/app-api/app-personwork/work-plan/get-gps'),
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
  equAlarmList: get<Rows<StaffAlarm>>('/admin-api/personwork/staff-equipment-alarm/page'),
  equAlarmDetail: get('/admin-api/personwork/staff-equipment-alarm/get'),
  equWorkAlarmUpdate: put('/admin-api/personwork/staff-equipment-alarm/update'),
  killingRegistr: post('/admin-api/personwork/clean-record/create'),
  killingRecord: get('/admin-api/personwork/clean-record/page'),
  killingDetail: get('/admin-api/personwork/clean-record/get'),
  killingItems: get('/admin-api/personwork/clean-record/item-list'),
}
