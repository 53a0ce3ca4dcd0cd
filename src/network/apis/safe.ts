import { get, getAt, post, put, remove, saveAs } from './operation'

/** Safety meetings, training, hazards and accidents. */
export const APISafe = {
  meetingList: getAt('/app-api/app-safe/meet/', (kind) => `${kind}/page`),
  uploadMeetingMinutes: put('/app-api/app-safe/meet/upload/minutes'),
  meetingDetail: get('/app-api/app-safe/meet/get'),
  trainList: getAt('/app-api/app-safe/train-task/'),
  trainUpdate: put('/app-api/app-safe/train-task/update'),
  trainDetail: get('/app-api/app-safe/train-task/get'),
  hazardsReportList: getAt('/app-api/app-safe/blackspot/'),
  hazardsReport: saveAs('/app-api/app-safe/blackspot/'),
  hazardsDelete: remove('/app-api/app-safe/blackspot/delete'),
  hazardsInfoOnEdit: get('/app-api/app-safe/blackspot/get'),
  hazardsDetail: get('/app-api/app-safe/blackspot-handle/getByBlackspotId'),
  hazardsHandler: post('/app-api/app-safe/blackspot-handle/create'),
  hazardsEvaluate: put('/app-api/app-safe/blackspot-handle/update'),
  accidentList: get('/app-api/app-safe/accident/page'),
  accidentCreate: saveAs('/app-api/app-safe/accident/'),
  accidentReport: put('/app-api/app-safe/accident/report'),
  accidentBasicInfo: get('/app-api/app-safe/accident/get'),
  accidentOtherInfo: get('/app-api/app-safe/accident/get/all/info'),
  accidentInfoByBillId: get('/admin-api/safe/accident/by/bill'),
  accidentDelete: remove('/app-api/app-safe/accident/delete'),
}
