import { get, post, put } from './operation'

/** Facilities: binding, inspection, repair and location. */
export const APIResourceFacilities = {
  facilityList: get('/admin-api/master/facility/page'),
  getAreaListByParentId: get('/admin-api/master/area/getAreaListByParentId'),
  assetBindQRCode: put('/admin-api/master/facility/updateQrcodeRel'),
  updateAssetLocation: put('/admin-api/master/facility/updatePoint'),
  getTaskList: get('/admin-api/personwork/facility-inspection-task/page'),
  getTaskDetail: get('/admin-api/personwork/facility-inspection-task/get'),
  getInspectionItems: get('/admin-api/personwork/facility-inspection-item/list'),
  inspectionTaskSubmit: post('/admin-api/personwork/facility-inspection-result/create'),
  dailyInspectionRecord: get('/admin-api/personwork/facility-inspection-result/page'),
  nearbyFacilityList: get('/admin-api/master/facility/get-periphery-facility-list'),
  facilityByQrcode: get('/admin-api/master/facility/getByQrcode'),
  inspectionDetail: get('/admin-api/personwork/facility-inspection-result/get'),
  repairApply: post('/admin-api/asset/facility-repair/create'),
}
