/*
 * Describes the answers of the machine-work dashboard, its lists and its map, and ties each
 * address to the type expected from it. The first types hold totals for the dashboard, the later
 * ones hold rows of lists, outings, map markers and daily reports. Units differ between them and
 * are told only in comments, so check them before figures from two types are combined. `APIBoard`
 * spreads this object after `assets` and `events`, so an entry here would replace one of theirs
 * with the same name.
 */
import type { Id } from '@/store'
import type { Place, RoadItem } from '../car'
import { get, type Rows } from '../operation'

/** Today's figures of all vehicles. What is missing is 0; rates are shares of 1. */
export interface CarResources {
  totalCount?: number
  /**
   * Each entry brings its own name, so the kinds of vehicles are not fixed here. Its count can be
   * absent even when the entry is there.
   */
  bigScreenCarDetailCountVOList?: { name: string; count?: number }[]
}

export interface CarAttendance {
  needCount?: number
  realCount?: number
  noCount?: number
  onLineCount?: number
  offLineCount?: number
}

/** Kilometres. */
export interface CarMileage {
  /**
   * The two rates are shares of 1 while the mileages beside them are kilometres: 0.25 is to be
   * shown as 25 percent, but a mileage of 0.25 is 250 metres.
   */
  planCompleteRate?: number
  dayEmptyMileageRate?: number
  dayMileage?: number
  dayWorkMileage?: number
  dayEmptyMileage?: number
}

export interface Collection {
  totalPoint?: number
  finishPoint?: number
  /** Kilograms. */
  clearingVolume?: number
  /** Tonnes. */
  reduceEmission?: number
}

/** Hours. */
export interface WorkTime {
  /**
   * The ratios have no unit, unlike the three times after them, which are hours: a `workTime` of
   * 1.5 is 90 minutes.
   */
  timeRatio?: number
  timeFinishRatio?: number
  planTime?: number
  outWorkTime?: number
  workTime?: number
}

/** Litres of fuel, and kWh. */
export type EnergyCount = {
  /**
   * The template types multiply out to ten optional fields. Two words by two energies give four
   * rates, such as `workOilNumRate`, and three by two give six amounts, such as `dayTotalElecNum`.
   * A word added to one of the unions adds a field for oil and one for electricity. Only a type
   * alias can hold such a mapping, an interface can't.
   */
  [
    figure in `${'work' | 'empty'}${'Oil' | 'Elec'}NumRate` | `${'dayTotal' | 'work' | 'invalid'}${'Oil' | 'Elec'}Num`
  ]?: number
}

/** Tonnes. */
export interface WaterCount {
  /**
   * Tonnes apply to the first three figures. `dayMileage` and `workTime` are a distance and a
   * duration, so they must not be formatted like the water.
   */
  dayTotalWaterNum?: number
  oneKilometerWaterNum?: number
  oneHourWaterNum?: number
  dayMileage?: number
  workTime?: number
}

export interface EventCount {
  totalCount?: number
  processedCount?: number
  /**
   * `EventStatistics` of the event dashboard calls its open events `unprocessedCount`, so the two
   * types can't stand in for each other.
   */
  waitProcessedCount?: number
}

export type CarAlarmCount = {
  /**
   * The names are written out because they follow no single pattern: `equipmentAlarmFenceInOut`
   * and `rapidModerateCount` lack the ending of the others. Code that loops over the figures must
   * use these exact names.
   */
  [
    figure in
      | 'overSpeedAlarmCount'
      | 'exceptionStopAlarmCount'
      | 'accOpenStopAlarmCount'
      | 'oilExceptionAlarmCount'
      | 'offlineAlarmCount'
      | 'equipmentAlarmFenceInOut'
      | 'safetyAlarmCount'
      | 'rapidModerateCount'
  ]?: number
}

export interface FillingCount {
  /**
   * Charging and refuelling are counted apart. The two totals are in different units, so adding
   * them up gives no meaningful number.
   */
  chargeCount?: number
  chargeTime?: number
  chargeTotalNum?: number
  oilCount?: number
  oilTotalNum?: number
}

export interface RankedCar {
  carNo?: string
  carTypeName?: string
  /**
   * Kilometres, while `workPer` is a consumption for a distance. No field tells which of its two
   * units applies.
   */
  workMileage?: number
  /** Litres or kWh for 100 km. */
  workPer?: number
}

export interface UnusedCar {
  id: Id
  carNo?: string
  carTypeName?: string
  /**
   * May come as a number or as text. A strict comparison with a number fails for text, so convert
   * it first.
   */
  carStatus?: number | string
  carModelName?: string
  carModelCode?: string
  vin?: string
  /** When it came back last. */
  collectTime?: string
}

/** Hours and percent. */
interface TimeFigures {
  /**
   * Shared by the rows per model and the single outings, so a change here reaches both. The ratios
   * are percent already: 80 means 80 percent, and multiplying by 100, as for a share of 1, would
   * show 8000.
   */
  reportDate?: string
  totalPlanWorkTime?: number
  totalOutTotalTime?: number
  totalRealityWorkTime?: number
  unloadedTime?: number
  timeFinishRatio?: number
  timeRatio?: number
}

/** How long the vehicles of a model were out on a day. */
export interface ModelTime extends TimeFigures {
  /**
   * Optional, like the name, so a row can come without a model to ask further about.
   */
  carModelId?: Id
  carModelName?: string
  /** 1 works along roads, and has more to tell. */
  type?: number | string
  avgUseTime?: number
}

/** One outing of a vehicle. */
export interface Outing extends TimeFigures {
  /**
   * There is no `id` of the outing itself, and `assetId` can be absent. One vehicle may go out
   * more than once a day, so neither it nor `carNo` tells two rows apart.
   */
  carNo?: string
  outTime?: string
  collectTime?: string
  deviceNum?: string
  assetId?: Id
  typeNum?: number
}

/** The water that the vehicles of a model used on a day, in tonnes. */
export interface ModelWater {
  /**
   * The consumption fields have the same names as in `WaterUse`, but here they stand for a model
   * and not for one vehicle.
   */
  carModelId?: Id
  carModelName?: string
  reportDate?: string
  workWaterConsume?: number
  perConsume?: number
  hourConsume?: number
  avgUseWater?: number
}

/** A site that serves vehicles. */
export interface MachinePoint extends Partial<Place> {
  /**
   * `Partial` makes each field of `Place` optional, and only the id is certain. `carWorkAllPoints`
   * delivers these in lists under text keys, and a list can be undefined, so check both before
   * drawing.
   */
  id: Id
  /** 1 has another picture. */
  picStatus?: number
  /** How full a collection point is: -1 is not known, 1 nearly, 2 too full. */
  overflowStatus?: number
}

export interface MachineCar extends Partial<Place> {
  /**
   * The key of a vehicle is `assetId` here, while a `MachinePoint` has `id`. Code that handles
   * both kinds of markers has to choose the right one.
   */
  assetId: Id
  name?: string
  typeNum?: number
  /** 5 is offline. */
  deviceStatus?: number
}

export interface BoardRoad extends RoadItem {
  /**
   * Declared here as required, so a road can be looked up by it. The name is optional and needs a
   * fallback where it is shown.
   */
  id: Id
  name?: string
  isSelected?: boolean
}

/** A vehicle's day on the map of machine work; people and suppliers are references or plain texts. */
export interface CarInfo {
  id: Id
  carNo?: string
  typeName?: string
  typeNum?: number
  deviceNum?: string
  workStatus?: number
  carAlarmCount?: number
  avgTravelSpeed?: number
  avgWorkSpeed?: number
  avgEmptySpeed?: number
  supplierId?: string
  gpsSupplierId?: string
  driverUserId?: string
  userId?: string
  empCompanyName?: string
  /**
   * The position is optional, so a vehicle can have figures for the day and still no place on the
   * map. Test for undefined, since 0 is a valid coordinate.
   */
  lng?: number
  lat?: number
  gpsSendTime?: string
  travelMileage?: number
  workMileage?: number
}

interface DayReport {
  /**
   * Holds what both daily reports have in common, and its units apply to both. It has no id of the
   * vehicle, only the optional `carNo`.
   */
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
  /**
   * Only this report names the asset. A row of `CollectingReport` has no such field, so code
   * shared by both lists can't rely on it.
   */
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
  /**
   * Plan and result are counts of points. Either can be absent and the plan can be 0, so check
   * before dividing one by the other.
   */
  planCollectPoint?: number
  realityCollectPoint?: number
  /** Litres for a tonne of refuse. */
  avgWasteConsume?: number
}

export interface CarModel {
  id: Id
  name?: string
}

/** The water that a vehicle used on a day, in tonnes. */
export interface WaterUse {
  /**
   * All fields are optional and none is an id, so a list needs another key for its rows.
   */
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
  /**
   * The two levels below have different units and can't share one scale.
   */
  sendTime?: string
  /** Millimetres. */
  carWaterRaw?: number
  /** Litres. */
  carWater?: number
}

/** The machine-work dashboard and its map. */
export const machines = {
  getCarResources: get<CarResources>('/admin-api/report/bigscreen/machinework/getCarResources'),
  getCarAttendance: get<CarAttendance>('/admin-api/report/bigscreen/machinework/getCarAttendance'),
  getCarMileage: get<CarMileage>('/admin-api/report/bigscreen/machinework/getCarMileage'),
  getCollectionAndTransportation: get<Collection>(
    '/admin-api/report/bigscreen/machinework/getCollectionAndTransportation',
  ),
  getWorkTimeForApp: get<WorkTime>('/admin-api/report/bigscreen/machinework/getWorkTimeForApp'),
  getWorkConsumeHeadCount: get<EnergyCount>('/admin-api/report/bigscreen/machinework/getWorkConsumeHeadCount'),
  getWorkWaterHeadCount: get<WaterCount>('/admin-api/report/bigscreen/machinework/getWorkWaterHeadCount'),
  getEventForApp: get<EventCount>('/admin-api/report/bigscreen/machinework/getEventForApp'),
  getWorkAlarmCount: get<CarAlarmCount>('/admin-api/report/bigscreen/machinework/getCarAlarmCount'),
  getOtherInfoForApp: get<FillingCount>('/admin-api/report/bigscreen/machinework/getOtherInfoForApp'),
  getRankings: get<RankedCar[]>('/admin-api/report/bigscreen/machinework/getRankingForApp'),
  unusedCarList: get<Rows<UnusedCar>>('/admin-api/report/bigscreen/machinework/getCarListForApp'),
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
  getCarTimeByTypeForApp: get<Rows<ModelTime>>('/admin-api/report/bigscreen/machinework/getCarTimeByTypeForApp'),
  getCarTimeDetailForApp: get<Rows<Outing>>('/admin-api/report/bigscreen/machinework/getCarTimeDetailForApp'),
  getCarTimeDetailTitleForApp: get<{ useTime?: number; mileage?: number }>(
    '/admin-api/report/bigscreen/machinework/getCarTimeDetailTitleForApp',
  ),
  getCarModelType: get<CarModel[]>('/admin-api/report/bigscreen/machinework/getCarModelType'),
  getCarWaterConsumeByTypeForApp: get<Rows<ModelWater>>(
    '/admin-api/report/bigscreen/machinework/getCarWaterConsumeByTypeForApp',
  ),
  getCarWaterConsumeDetailForApp: get<Rows<WaterUse>>(
    '/admin-api/report/bigscreen/machinework/getCarWaterConsumeDetailForApp',
  ),
  getCarWaterConsumeTitleForApp: get<{ totalConsume?: number; consume?: number }>(
    '/admin-api/report/bigscreen/machinework/getCarWaterConsumeTitleForApp',
  ),
  getWaterConsumeCurveForApp: get<TankReading[]>('/admin-api/report/bigscreen/machinework/getWaterConsumeCurveForApp'),
  carWorkAllPoints: get<Record<string, MachinePoint[] | undefined>>(
    '/admin-api/master/sanitation/list-point-picStatus',
  ),
  carWorkAllRoadLines: get<BoardRoad[]>('/admin-api/master/road-item/list-bigscreen'),
  carWorkAllRoadLineCompletionRates: get<{ roadItemId: Id; rate?: number }[]>(
    '/admin-api/report/bigscreen/machinework/getRoadItemWorkMileage',
  ),
  carWorkAlarmPoints: get('/admin-api/car/equipment-alarm/carHomeAlarmList'),
  getCarTypeList: get<MachineCar[]>('/admin-api/asset/info/getCarTypeList'),
  getCarInfoById: get<CarInfo>('/admin-api/report/bigscreen/asset/getCarInfoById'),
}
