import { get } from '../operation'

/** The event dashboard and its map. */
export const events = {
  getEventCountStatistics: get('/admin-api/report/bigscreen/event/getEventCountStatistics'),
  getEventList: get('/admin-api/report/bigscreen/event/getEventInfoPage'),
  getGridFenceList: get('/admin-api/report/bigscreen/event/getGridFenceList'),
  getCompanyGridFenceList: get('/admin-api/report/bigscreen/event/getCompanyGridFenceList'),
  getGridFenceInfo: get('/admin-api/report/bigscreen/event/getGridFenceInfo'),
  getHighIncidenceTypeStatistics: get('/admin-api/report/bigscreen/event/getHighIncidenceTypeStatistics'),
  getHighIncidenceTimeStatistics: get('/admin-api/report/bigscreen/event/getHighIncidenceTimeStatistics'),
  getSixMonthCount: get('/admin-api/report/bigscreen/event/getSixMonthCount'),
  getEventHandleTop5: get('/admin-api/report/bigscreen/event/getEventHandleTop5'),
}
