import { get, getAt, post, put, remove } from './operation'

/** Field events, from report to appeal. */
export const APIEventManager = {
  myReportList: get('/app-api/app-personwork/event-info/page'),
  report: post('/app-api/app-personwork/event-info/create'),
  reportUpadte: put('/app-api/app-personwork/event-info/update'),
  deleteEvent: remove('/app-api/app-personwork/event-info/delete'),
  getUserByGps: get('/app-api/app-personwork/event-info/getZhuguanAndBaojie'),
  getEventType: get('/admin-api/master/event-type/parent-tree-list'),
  detail: getAt('/app-api/app-personwork/'),
  disList: get('/app-api/app-personwork/event-info/pagefenpei'),
  list: getAt('/app-api/app-personwork/'),
  handler: post('/app-api/app-personwork/event-hand-record/create'),
  audit: put('/app-api/app-personwork/event-hand-record/update'),
}
