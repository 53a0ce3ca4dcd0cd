import type { Id } from '@/store'
import { get, type Rows } from '../operation'

interface DayReport {
  carNo?: string
  typeName?: string
  driverName?: string
  /** With its time of day. */
  outTime?: string
  /** Hours. */
  outTotalTime?: number
  planWorkTime?: number
  stopTime?: number
  /** Kilometres. */
  totalTravelMileage?: number
  /** Kilometres an hour. */
  avgWorkSpeed?: number
  /** Litres. */
  travelConsume?: number
  hundredConsume?: number
  /** Percent. */
  workCompletionRate?: number
}

/** What a sweeping vehicle did on a day. */
export interface SweepingReport extends DayReport {
  assetId: Id
  typeNum?: number
  deviceNum?: string
  capUserName?: string
  reportDate?: string
  realityWorkTime?: number
  totalWorkMileage?: number
  emptyTravelMileage?: number
  avgEmptySpeed?: number
  workConsume?: number
  emptyConsume?: number
  hundredWorkConsume?: number
  hundredEmptyConsume?: number
  unloadedRate?: number
}

/** What a vehicle that collects refuse did on a day. */
export interface CollectingReport extends DayReport {
  driverPhone?: string
  collectTime?: string
  planCollectPoint?: number
  realityCollectPoint?: number
  /** Litres for a tonne of refuse. */
  avgWasteConsume?: number
}

export interface CarModel {
  id: Id
  name: string
}

/** The water that a vehicle used on a day, in tonnes. */
export interface WaterUse {
  carNo?: string
  typeName?: string
  carModel?: string
  equipmentNo?: string
  reportDate?: string
  travelMileage?: number
  workMileage?: number
  workWaterConsume?: number
  perConsume?: number
  hourConsume?: number
  avgUseWater?: number
}

export interface TankReading {
  sendTime: string
  /** Millimetres. */
  carWaterRaw?: number
  /** Litres. */
  carWater?: number
}

/** The machine-work dashboard and its map. */
export const machines = {
  getCarResources: get('/admin-api/report/bigscreen/machinework/getCarResources'),
  getCarAttendance: get('/admin-api/report/bigscreen/machinework/getCarAttendance'),
  getCarMileage: get('/admin-api/report/bigscreen/machinework/getCarMileage'),
  getCollectionAndTransportation: get('/admin-api/report/bigscreen/machinework/getCollectionAndTransportation'),
  getWorkTimeForApp: get('/admin-api/report/bigscreen/machinework/getWorkTimeForApp'),
  getWorkConsumeHeadCount: get('/admin-api/report/bigscreen/machinework/getWorkConsumeHeadCount'),
  getWorkWaterHeadCount: get('/admin-api/report/bigscreen/machinework/getWorkWaterHeadCount'),
  getEventForApp: get('/admin-api/report/bigscreen/machinework/getEventForApp'),
  getWorkAlarmCount: get('/admin-api/report/bigscreen/machinework/getCarAlarmCount'),
  getOtherInfoForApp: get('/admin-api/report/bigscreen/machinework/getOtherInfoForApp'),
  getRankings: get('/admin-api/report/bigscreen/machinework/getRankingForApp'),
  unusedCarList: get('/admin-api/report/bigscreen/machinework/getCarListForApp'),
  getCleanCarListForApp: get<Rows<SweepingReport>>('/admin-api/report/bigscreen/machinework/getCleanCarListForApp'),
  getCarTitleForApp: get<{ totalMileage?: number; totalWorkMileage?: number }>(
    '/admin-api/report/bigscreen/machinework/getCarTitleForApp',
  ),
  getCollectCarListForApp: get<Rows<CollectingReport>>(
    '/admin-api/report/bigscreen/machinework/getCollectCarListForApp',
  ),
  getCollectCarTitleForApp: get<{ totalPoint?: number }>(
    '/admin-api/report/bigscreen/machinework/getCollectCarTitleForApp',
  ),
  getCarTimeByTypeForApp: get('/admin-api/report/bigscreen/machinework/getCarTimeByTypeForApp'),
  getCarTimeDetailForApp: get('/admin-api/report/bigscreen/machinework/getCarTimeDetailForApp'),
  getCarTimeDetailTitleForApp: get('/admin-api/report/bigscreen/machinework/getCarTimeDetailTitleForApp'),
  getCarModelType: get<CarModel[]>('/admin-api/report/bigscreen/machinework/getCarModelType'),
  getCarWaterConsumeByTypeForApp: get('/admin-api/report/bigscreen/machinework/getCarWaterConsumeByTypeForApp'),
  getCarWaterConsumeDetailForApp: get<Rows<WaterUse>>(
    '/admin-api/report/bigscreen/machinework/getCarWaterConsumeDetailForApp',
  ),
  getCarWaterConsumeTitleForApp: get<{ totalConsume?: number; consume?: number }>(
    '/admin-api/report/bigscreen/machinework/getCarWaterConsumeTitleForApp',
  ),
  getWaterConsumeCurveForApp: get<TankReading[]>('/admin-api/report/bigscreen/machinework/getWaterConsumeCurveForApp'),
  carWorkAllPoints: get('/admin-api/master/sanitation/list-point-picStatus'),
  carWorkAllRoadLines: get('/admin-api/master/road-item/list-bigscreen'),
  carWorkAllRoadLineCompletionRates: get('/admin-api/report/bigscreen/machinework/getRoadItemWorkMileage'),
  carWorkAlarmPoints: get('/admin-api/car/equipment-alarm/carHomeAlarmList'),
  getCarTypeList: get('/admin-api/asset/info/getCarTypeList'),
  getCarInfoById: get('/admin-api/report/bigscreen/asset/getCarInfoById'),
}
