import type { Id } from '@/store'
import { get, post, postAt, put, saveAs, type Rows } from '../operation'
import type { Car, Supplier } from './monitoring'

/** A vehicle's stay at a charging point. */
export interface ChargingRecord {
  id: Id
  carNo?: string
  typeName?: string
  driverName?: string
  driverPhone?: string
}

/** What is registered about a vehicle: trips, fuel, water, loads, charges and inspections. */
export const registers = {
  getAddOilCarList: get<Car[]>('/app-api/app-asset/info/car-list-oil-register'),
  getAddOilCarHistoryList: get<Car[]>('/app-api/app-asset/info/car-list-oil-history'),
  latestCarOutTime: post('/app-api/car/carOutRecord/latestCarOutTime'),
  carInOutRecord: post('/app-api/car/carOutRecord/findCarRecListPage'),
  carInOutDetail: postAt('/app-api/car/'),
  carInOutRegister: postAt('/app-api/car/'),
  getCarInfoByQrCode: post('/app-api/car/carOutRecord/scanQrCode'),
  getCarCheckItems: post('/app-api/car/app-car-check-item/list'),
  getAddOilCarInfoByQrCode: post('/app-api/car/car-oil-register/scanQrCode'),
  getOilCards: get('/app-api/app-asset/info/getDeviceOilList'),
  getAppDeviceOilList: get('/app-api/app-asset/info/getAppDeviceOilList'),
  getGasStation: get<Rows<Supplier>>('/admin-api/master/supplier/page'),
  addOilRegister: post('/app-api/car/car-oil-register/create'),
  carAddOilRecord: post('/app-api/car/car-oil-register/page'),
  carAddOilCount: post('/app-api/car/car-oil-register/getOilRegisterInfo'),
  carAddOilDetail: post('/app-api/car/car-oil-register/get'),
  getAddWaterCarInfoByQrCode: post('/app-api/car/car-water-register/scanQrCode'),
  addWaterRegister: post('/app-api/car/car-water-register/create'),
  carAddWaterCount: post('/app-api/car/car-water-register/getWaterRegisterInfo'),
  addWaterRecord: post('/app-api/car/car-water-register/page'),
  addWaterDetail: post('/app-api/car/car-water-register/get'),
  addWaterPoint: get('/admin-api/master/sanitation/page'),
  cleanCarInfoByQrCode: post('/app-api/car/car-clear-register/scanQrCode'),
  cleanRegister: post('/app-api/car/car-clear-register/create'),
  cleanCount: post('/app-api/car/car-clear-register/getCarClearRegisterInfo'),
  cleanRegisterRecord: post('/app-api/car/car-clear-register/page'),
  cleanDetail: post('/app-api/car/car-clear-register/get'),
  carVehicleInsuranceList: get('/app-api/car/app-insurance-detail/page'),
  carVehicleAccidentList: get('/app-api/app-safe/accident/caraccidentpage'),
  carAnnualInspectionList: get('/app-api/car/app-annual-detail/app-page'),
  carAnnualInspectionRegister: saveAs('/app-api/car/app-annual-detail/'),
  getCarEnergyAnalysisForApp: get('/app-api/car/app-car-info/getCarEnergyAnalysisForApp'),
  getCarEnergyConsumeByTypeForApp: get('/admin-api/report/bigscreen/machinework/getCarEnergyConsumeByTypeForApp'),
  carChargingRecord: get<Rows<ChargingRecord>>('/app-api/car/app-car-info/getCarAddElecRecordForApp'),
  carChargingRecordCount: get<{ addCount?: number }>('/app-api/car/app-car-info/getCarAddElecRecordTitleForApp'),
  carChargingRegister: put('/admin-api/car/machine/equipment-car-add-elec-record/update'),
}
