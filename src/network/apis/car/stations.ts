import type { Id } from '@/store'
import { create, get, type Rows, save } from '../operation'

/** The vehicle and the people that are out on a day for one kind of work. */
export interface OutBinding {
  id?: Id
  type?: string
  outTime?: string
  assetId: Id
  carNumber?: string
  driverId: Id
  driverName?: string
  assistUserIds?: { id: Id; realName?: string }[]
}

/** A station with what was confirmed there on a day. */
export interface StationDay {
  id: Id
  equipmentName?: string
  typeName?: string
  address?: string
  /** Emptied so many times in so many days. */
  collectTransCount?: number
  receiptFrequencyDay?: number
  collectCount?: number
  traInCount?: number
  traOutCount?: number
}

export interface StationDetail extends StationDay {
  lat?: number
  lng?: number
  managerName?: string
  managerTel?: string
  sanitationTrashList?: { trashSpecType?: string; trashCount?: Id }[]
  cleanList?: StationVisit[]
  transport?: StationVisit[]
}

/** One confirmation. */
export interface StationVisit {
  cleanTime?: string
  transportTime?: string
  clearDate?: string
  arriveDate?: string
  driverName?: string
  carNumber?: string
  assistUserIds?: { realName?: string }[]
  /** 1 all, 2 a part. */
  cleanStatus?: number
  /** 1 in, 2 out. */
  transportStatus?: number
  /** Kilograms. */
  weight?: Id
}

/** A vehicle's stay in a snow field; its weights are in tonnes. */
export interface SnowVisit {
  id: Id
  stationName?: string
  stationAddress?: string
  carNo?: string
  assetTypeName?: string
  totalQuality?: number
  driveName?: string
  supplierName?: string
  createTime?: string | number
  inTime?: string
  outTime?: string
  weight?: number
  weightStatus?: Id
  fileInIds?: Id[]
  fileOutIds?: Id[]
}

/** What drivers confirm at the stations, and their entries into snow fields. */
export const stations = {
  bindInfo: get<OutBinding>('/admin-api/car/out-binding/tfBindingInfo'),
  createBindInfo: save<Id>('/admin-api/car/out-binding/'),
  cleanConfirm: save('/admin-api/car/clean-point-confirm/'),
  cleanConfirmRecord: get<Rows<StationDay>>('/admin-api/car/clean-point-confirm/record-page'),
  cleanConfirmDetail: get<StationDetail>('/admin-api/car/clean-point-confirm/record-detail'),
  transferConfirm: create('/admin-api/car/transport-confirm/create'),
  transferConfirmRecord: get<Rows<StationDay>>('/admin-api/car/transport-confirm/record-page'),
  transferConfirmDetail: get<StationDetail>('/admin-api/car/transport-confirm/record-detail'),
  cleanRegisterRecord2: get<Rows<StationDay>>('/admin-api/car/clear-register/record-page'),
  cleanRegisterDetail: get<StationDetail>('/admin-api/car/clear-register/record-detail'),
  snowFieldInOutRecord: get<Rows<SnowVisit>>('/admin-api/car/snow-park-in-out/page'),
  snowFieldRegister: create('/app-api/car/snow-park-regist/create'),
}
