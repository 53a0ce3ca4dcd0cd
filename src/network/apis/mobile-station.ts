import { get, put, putAt } from './operation'

/** Mobile compression stations and their remote control. */
export const APIMobileStation = {
  categorys: get('/admin-api/car/mobile-station/app-getMobileStationTypeApp'),
  list: get('/admin-api/car/mobile-station/app-page'),
  mapList: get('/admin-api/car/mobile-station/app-list'),
  runningScreen: get('/admin-api/car/mobile-station/getMobileStationRunInfo'),
  equLogin: get('/admin-api/car/mobile-station/longinVerify'),
  loadingRecord: get('/admin-api/car/mobile-station/getLoadRecordList'),
  loadingRecordTotal: get('/admin-api/car/mobile-station/getFaultRecordTitle'),
  falutRecord: get('/admin-api/car/mobile-station/getFaultRecordPage'),
  falutCount: get('/admin-api/car/mobile-station/getFaultCount'),
  newFalut: get('/admin-api/car/mobile-station/getMessageRemind'),
  falutDetail: get('/admin-api/car/mobile-station/getFaultRecordInfo'),
  falutUpdate: put('/admin-api/car/mobile-station-fault-record/update'),
  trendAnalysis: get('/admin-api/car/mobile-station/getTrendAnalysisVO'),
  getMobileStationSetInfo: get('/admin-api/car/mobile-station/getMobileStationSetInfo'),
  sendMobileStationSetInfo: put('/admin-api/car/mobile-station/sendMobileStationSetInfo'),
  setMobileStationSetInfo: put('/admin-api/car/mobile-station/setMobileStationSetInfo'),
  setMobileStationSetInfoUpOrDown: putAt(
    '/admin-api/car/mobile-station/',
    (direction) => ({ 4: 'setMobileStationSetInfoUp', 5: 'setMobileStationSetInfoDown' })[direction] ?? '',
  ),
}
