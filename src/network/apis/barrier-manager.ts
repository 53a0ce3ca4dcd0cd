import { get, post } from './operation'

/** Barrier gates. */
export const APIBarrierManager = {
  equList: post('/admin-api/asset/gate/findGateAndEzvizDeviceList'),
  equTypes: get('/admin-api/master/sanitation/findTypeByExtend'),
  getDeviceCarNo: get('/admin-api/asset/gate/getDeviceCarNo'),
  sendGateCommand: get('/admin-api/asset/gate/sendGateCommand'),
  inOutList: post('/admin-api/asset/gate/findGateInOutRecordList'),
  openingRecord: post('/admin-api/asset/gate/findGateRemoteOpenList'),
}
