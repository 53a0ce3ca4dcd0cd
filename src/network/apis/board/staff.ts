import { get, getAt, post } from '../operation'

/** The staff dashboards and their map. */
export const staff = {
  getPersonCount: get('/admin-api/report/bigscreen/personwork/getPersonCount'),
  getEquipmentCount: get('/admin-api/report/bigscreen/personwork/getEquipmentCount'),
  getStaffOnDutyCount: get('/admin-api/report/bigscreen/personwork/getStaffOnDutyCount'),
  getInspectionPointCount: get('/admin-api/report/bigscreen/personwork/getInspectionPointCount'),
  getInspectionGridCount: get('/admin-api/report/bigscreen/personwork/getInspectionGridCount'),
  getInspectionPage: post('/admin-api/report/bigscreen/personwork/selectInspectionPage'),
  appInspectionReport: post('/admin-api/report/work-count/appInspectionReport'),
  appInspectionReportTypeCount: get('/admin-api/personwork/inspection-report/report-type-count'),
  appInspectionReportTypeCountJt: get('/admin-api/personwork/inspection-duration-report/durationTypeCount'),
  appInspectionReportTypePage: get('/admin-api/personwork/inspection-report/report-type-page'),
  appInspectionReportTypePageJt: get('/admin-api/personwork/inspection-duration-report/page'),
  appInspectionDuration: get('/admin-api/personwork/work-duration/durationItemList'),
  appInspectionRecord: get('/admin-api/personwork/inspection-task/task-page'),
  getPersonEventcount: get('/admin-api/report/bigscreen/personwork/getEventCount'),
  getPersonAlarmCount: get('/admin-api/personwork/staff-equipment-alarm/getAlarmCount'),
  getCompanyBigGrid: get('/admin-api/report/bigscreen/personwork/getCompanyBigGrid'),
  getPersonMapPoints: getAt('/admin-api/report/bigscreen/personwork/'),
  getEventDetail: get('/admin-api/report/bigscreen/personwork/getEventInfo'),
  getUserInfo: get('/admin-api/report/bigscreen/personwork/getStaffInfo'),
}
