import type { Id } from '@/store'
import { command, get, post, type Rows } from './operation'

export interface Gate {
  assetId: Id
  gateName?: string
  /** 1 opens at once; at 2 and 3 the vehicle is registered first. */
  inOutType?: number | string
  /** The facility's name, or JSON text of a record that has it. */
  stationName?: string
  addr?: string
  useState?: number
  /** The gate's camera. */
  ysyDeviceDTO?: { accessToken?: string; liveAddress?: string }
}

/** A vehicle that came to a gate, or was let through from afar. */
export interface GateRecord {
  id?: Id
  carNo?: string
  driverName?: string
  phone?: string
  /** 1 is a vehicle of the system. */
  ftSysCar?: number
  inOutType?: number | string
  /** 1 the gate has opened. */
  operateState?: number
  gateTriggerName?: string
  triggerDate?: string
  imagePath?: Id
  companyName?: string
  equipmentName?: string
  gateName?: string
  gateCode?: string
}

/** A type of sanitation facility. */
export interface FacilityType {
  id: Id
  typeName?: string
}

/** Barrier gates. */
export const APIBarrierManager = {
  equList: post<Rows<Gate>>('/admin-api/asset/gate/findGateAndEzvizDeviceList'),
  equTypes: get<FacilityType[]>('/admin-api/master/sanitation/findTypeByExtend'),
  getDeviceCarNo: get<string>('/admin-api/asset/gate/getDeviceCarNo'),
  sendGateCommand: command('/admin-api/asset/gate/sendGateCommand'),
  inOutList: post<Rows<GateRecord>>('/admin-api/asset/gate/findGateInOutRecordList'),
  openingRecord: post<Rows<GateRecord>>('/admin-api/asset/gate/findGateRemoteOpenList'),
}
