import type { Id } from '@/store'
import type { FileRef } from '../common'
import { create, createAt, get, post, postAt, put, saveAs, type Rows } from '../operation'
import type { Car, Supplier } from './monitoring'

/** What a vehicle pays with at the pump; some have none. */
export interface OilCard {
  oilNo?: string
  oilCompanyTypeName?: string
  oilType?: string
}

interface Registration {
  id: Id
  carNumber?: string
  assetTypeName?: string
  driverName?: string
  driverTel?: string
  createTime?: string
  /** Who has reported it. */
  creator?: string
  creatorTel?: string
}

export interface Fueling extends Registration {
  /** 2 has been approved, 3 refused. */
  approvalStatus?: number
  approvalStatusName?: string
  /** Kilometres. */
  odometer?: number
  oilStationName?: string
  oilTime?: string
  oilAddress?: string
  oilCardNo?: string
  oilTypeName?: string
  payWay?: string
  price?: number
  /** Litres. */
  volume?: number
  money?: number
  befroFileList?: Id[]
  afterFileList?: Id[]
}

export interface Watering extends Registration {
  waterStationName?: string
  waterAddress?: string
  waterDate?: string
  /** Litres. */
  waterAddition?: number
  /** Yuan for a ton. */
  unitPrice?: number
  befroFileList?: Id[]
  afterFileList?: Id[]
}

/** A load of refuse; weights are in kilograms. */
export interface Load extends Registration {
  rubbishStationName?: string
  clearDate?: string
  weight?: number
  tareWeight?: number
  grossWeight?: number
  transferStationName?: string
  remark?: string
  fileIds?: FileRef[]
}

/** A place where vehicles take on water or bring refuse to. */
export interface SanitationPoint {
  id: Id
  equipmentName?: string
  address?: string
}

/** A check-out with its return; one of the two may be missing. */
export interface Trip {
  /** That of the check-out. */
  id?: Id
  collectRecId?: Id
  assetId?: Id
  carNumber?: string
  driverId?: Id
  driverName?: string
  driverTel?: string
  outTime?: string
  outAddress?: string
  collectTime?: string
  collectAddress?: string
}

/** What a driver has registered before a trip or after it. */
export interface TripHalf extends Trip {
  assistUser?: string
  odometer?: number
  odoFileList?: Id[]
  checkItemList?: { itemName: string; itemOutStatusName?: string; itemCollectStatusName?: string }[]
  checkItemFileList?: Id[]
  remark?: string
}

export interface CheckItem {
  itemCode: string
  itemName?: string
  valueItemList?: { name: string; value?: string }[]
  defaultValue?: string
}

/** A charge, as the vehicle has reported it; its fee is registered afterwards. */
export interface ChargingRecord {
  id: Id
  carNo?: string
  typeName?: string
  reportDate?: string
  /** 1 once its fee is registered. */
  status?: number
  sanitationName?: string
  beginTime?: string
  endTime?: string
  leaveTime?: string
  /** Hours. */
  chargeTimeLength?: number
  stayTimeLength?: number
  /** Percent. */
  beginElec?: number
  endElec?: number
  /** Kilowatt-hours. */
  addElec?: number
  current?: number
  voltage?: number
  temperature?: number
  driverName?: string
  driverPhone?: string
  /** The captain. */
  userName?: string
  userPhone?: string
  price?: number
  fee?: number
  fileIds?: Id[]
}

export interface AnnualInspection {
  id: Id
  carId?: Id
  carNo?: string
  typeName?: string
  /** "已年检" once it is done. */
  annualInspectionStatus?: string
  annualFormFlowCode?: string
  nowAnnualInspection?: string
  nextAnnualInspection?: string
  annualInspectionFee?: number
  annualInspectionResult?: string
  feeType?: string
  annuallyProject?: string[]
  inspectionUnitName?: string
  inspectionUnitAddres?: string
  fileId?: FileRef[]
  driverUserName?: string
  /** The captain. */
  userName?: string
  userTel?: string
}

/** A vehicle's compulsory and commercial insurance; a policy is in force while its status says "已生效". */
export interface Insurance {
  id: Id
  carNo?: string
  typeName?: string
  validityStatus?: string
  strongPolicyNo?: string
  commerciaValidityStatus?: string
  commercialPolicyNo?: string
  createTime?: string
}

export interface CarAccident {
  id: Id
  code?: string
  status?: number
  car?: string
  userName?: string
  companyPayment?: number
  insurePayment?: number
  insureCompensate?: string
  time?: string
  address?: string
}

/** A vehicle's plate on a scanned code; nothing when the code belongs to no vehicle. */
type ScannedCar = Partial<Pick<Car, 'assetId' | 'carNo'>>

/** What is registered about a vehicle: trips, fuel, water, loads, charges and inspections. */
export type EnergyFigure =
  'travel' | 'work' | 'empty' | 'hundred' | 'hundredWork' | 'hundredEmpty' | 'sameModel' | 'exceedSameModel'

/** What a vehicle used on a day: litres in the first of each pair of fields, kWh in the one with "Ele". */
export type EnergyUse = { [F in EnergyFigure as `${F}Consume` | `${F}EleConsume`]?: number } & {
  assetId: Id
  carModelId?: Id
  carNo?: string
  typeName?: string
  carModel?: string
  equipmentNo?: string
  status?: string
  reportDate?: string
  equipmentOnline?: number
  /** Kilometres. */
  travelMileage?: number
  workMileage?: number
  /** Hours in which the second engine ran idle. */
  assistantEmptyConsume?: number
}

/** A vehicle's energy and kilometres on a day of a month, beside the average of its kind. */
export interface EnergyPoint {
  timeNum?: string
  value?: number
  companyValue?: number
  tenantValue?: number
  mileage?: number
}

export const registers = {
  getAddOilCarList: get<Car[]>('/app-api/app-asset/info/car-list-oil-register'),
  getAddOilCarHistoryList: get<Car[]>('/app-api/app-asset/info/car-list-oil-history'),
  latestCarOutTime: post<string>('/app-api/car/carOutRecord/latestCarOutTime'),
  carInOutRecord: post<Rows<Trip>>('/app-api/car/carOutRecord/findCarRecListPage'),
  carInOutDetail: postAt<TripHalf>('/app-api/car/'),
  carInOutRegister: createAt('/app-api/car/'),
  getCarInfoByQrCode: post<ScannedCar>('/app-api/car/carOutRecord/scanQrCode'),
  getCarCheckItems: post<CheckItem[]>('/app-api/car/app-car-check-item/list'),
  getAddOilCarInfoByQrCode: post<ScannedCar>('/app-api/car/car-oil-register/scanQrCode'),
  getOilCards: get('/app-api/app-asset/info/getDeviceOilList'),
  getAppDeviceOilList: get<OilCard>('/app-api/app-asset/info/getAppDeviceOilList'),
  getGasStation: get<Rows<Supplier>>('/admin-api/master/supplier/page'),
  addOilRegister: create('/app-api/car/car-oil-register/create'),
  carAddOilRecord: post<Rows<Fueling>>('/app-api/car/car-oil-register/page'),
  carAddOilCount: post<{ sumOilTimes?: number; sumOilVolumn?: number; sumOilMoney?: number }>(
    '/app-api/car/car-oil-register/getOilRegisterInfo',
  ),
  carAddOilDetail: post<Fueling>('/app-api/car/car-oil-register/get'),
  getAddWaterCarInfoByQrCode: post<ScannedCar>('/app-api/car/car-water-register/scanQrCode'),
  addWaterRegister: create('/app-api/car/car-water-register/create'),
  carAddWaterCount: post<{ sumWaterTimes?: number; sumWaterAddition?: number }>(
    '/app-api/car/car-water-register/getWaterRegisterInfo',
  ),
  addWaterRecord: post<Rows<Watering>>('/app-api/car/car-water-register/page'),
  addWaterDetail: post<Watering>('/app-api/car/car-water-register/get'),
  addWaterPoint: get<Rows<SanitationPoint>>('/admin-api/master/sanitation/page'),
  cleanCarInfoByQrCode: post<ScannedCar>('/app-api/car/car-clear-register/scanQrCode'),
  cleanRegister: create('/app-api/car/car-clear-register/create'),
  cleanCount: post<{ sumClearTimes?: number; sumClearWeight?: number }>(
    '/app-api/car/car-clear-register/getCarClearRegisterInfo',
  ),
  cleanRegisterRecord: post<Rows<Load>>('/app-api/car/car-clear-register/page'),
  cleanDetail: post<Load>('/app-api/car/car-clear-register/get'),
  carVehicleInsuranceList: get<Rows<Insurance>>('/app-api/car/app-insurance-detail/page'),
  carVehicleAccidentList: get<Rows<CarAccident>>('/app-api/app-safe/accident/caraccidentpage'),
  carAnnualInspectionList: get<Rows<AnnualInspection>>('/app-api/car/app-annual-detail/app-page'),
  carAnnualInspectionRegister: saveAs('/app-api/car/app-annual-detail/'),
  getCarEnergyAnalysisForApp: get<EnergyPoint[]>('/app-api/car/app-car-info/getCarEnergyAnalysisForApp'),
  getCarEnergyConsumeByTypeForApp: get<Rows<EnergyUse>>(
    '/admin-api/report/bigscreen/machinework/getCarEnergyConsumeByTypeForApp',
  ),
  carChargingRecord: get<Rows<ChargingRecord>>('/app-api/car/app-car-info/getCarAddElecRecordForApp'),
  carChargingRecordCount: get<{ addCount?: number; totalElec?: number; totalPrice?: number }>(
    '/app-api/car/app-car-info/getCarAddElecRecordTitleForApp',
  ),
  carChargingRegister: put('/admin-api/car/machine/equipment-car-add-elec-record/update'),
}
