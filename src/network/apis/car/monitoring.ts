import type { Id } from '@/store'
import { request } from '../../request'
import { get, getAt, post, putAt, type Rows } from '../operation'

export interface Car {
  id: Id
  carNo?: string
  assetId?: Id
  driverUserName?: string
  /** The captain. */
  userName?: string
  typeName?: string
  /** What it is used for, a code of `asset_info-use_purpose`. */
  workTypes?: string
}

export interface Supplier {
  id: Id
  supplierName?: string
  address?: string
}

/** A work alarm of a vehicle. */
export interface CarAlarm {
  id: Id
  carNo?: string
  assetTypeName?: string
  alarmType?: string
  beginTime?: string
  endTime?: string
  driverName?: string
  driverPhone?: string
  /** Present once somebody has judged the alarm: 1 is valid. */
  feedbackValidFlag?: number
}

/** An alarm with what its kind measures; the kinds share some fields. */
export interface CarAlarmDetail extends CarAlarm {
  equipmentNo?: string
  feedbackContent?: string
  feedbackState?: number
  lat?: number
  lng?: number
  address?: string
  endLat?: number
  endLng?: number
  endAddress?: string
  beginLat?: number
  beginLng?: number
  startAddress?: string
  beginHeight?: number
  endHeight?: number
  fuelLoss?: number
  /** Seconds; minutes for speeding. */
  continueTime?: number
  continueTimeAlarm?: number
  dataPointNum?: number
  distance?: number
  minSpeed?: number
  maxSpeed?: number
  averageSpeed?: number
  continueAlarm?: number
  alarmNo?: string
  safeAlarmType?: string
  accState?: string | number
  beginSpeed?: number
  endSpeed?: number
  startMileage?: number
  endMileage?: number
  images?: Id[]
  videos?: Id[]
}

export interface OilSample {
  sendTime?: string | number
  carOil?: number
}

export interface CarType {
  id: Id
  typeName?: string
}

/** A vehicle's profile. */
export interface CarProfile {
  id: Id
  carNo?: string
  typeName?: string
  vehicelFunction?: string
  carModel?: string
  /** 1 works, 2 is free. */
  carStatus?: number
  assetInfoImg?: string[]
  safeDays?: number
  userName?: string
  userPhone?: string
  driverUserName?: string
  driverUserPhone?: string
  purTime?: string
  totalWorkTime?: number
  mileage?: number
  lastGpsTime?: string
  address?: string
  lat?: number
  lng?: number
  /** 2 is electric. */
  powerType?: number
  typeNum?: number
  typeCode?: string
  code?: string
}

/** What a vehicle has cost and been involved in. */
export interface CarAnalysis {
  violationCount?: number
  alarmCount?: number
  accidentCount?: number
  protectFee?: number
  repairFee?: number
  oilFee?: number
  electFee?: number
  waterFee?: number
}

export interface FieldTemplate {
  fieldConfigs?: { fieldCode?: string; fieldName: string; fieldCategory: number }[]
}

export interface Place {
  lat?: number
  lng?: number
}

/** A stretch of a vehicle's track, cut where its work begins or ends. */
export interface GpsSegment {
  /** 1 is working; everything else drives empty. */
  workState?: number
  waypoints?: { geoPoint: { lat: number; lon: number }; speed?: number; sendTime?: string }[]
}

export interface RoadItem {
  roadItemFenceRespVOList?: { waypoints?: Place[] }[]
}

/** A place that serves vehicles: a yard, a fuel station, a water point. */
export interface Site extends Place {
  id: Id
  typeCode?: string
  name?: string
}

/** A vehicle's stay at a collection point. */
export interface Visit {
  carNo?: string
  inTime?: string
  outTime?: string
  stopTime?: number
}

export interface CollectPoint extends Place {
  id: Id
  planCollectionCount?: number
  alreadyCollectionCount?: number
  equipmentName?: string
  /** A code of `master_sanitation-status`. */
  status?: string
  managerName?: string
  managerTel?: string
  address?: string
  /** Their stay is in minutes. */
  inOutRecord?: Visit[]
}

/** The same point, asked by its id. */
export interface CollectPointInfo {
  equipmentName?: string
  collectTransCount?: number
  managerName?: string
  address?: string
  /** Their stay is in seconds. */
  workList?: Visit[]
}

/** A collection point with its visits of today, and how full its buried bins are. */
export interface PointDay extends CollectPointInfo {
  id: Id
  overflowStatus?: number
  deviceList?: unknown[]
  managerTel?: string
  deepBucketList?: { assetName?: string; assetCode?: string; overflowStatus?: number; useDeep?: number }[]
}

/** A vehicle's figures of a day; each may be missing. Efficiencies are shares of 1. */
export interface WorkSituation {
  outTime?: string
  outWorkTime?: number
  dayWeight?: number
  daysWeight?: number
  workEfficiency?: number
  daysWorkEfficiency?: number
  emptyEfficiency?: number
  daysEmptyEfficiency?: number
  travelMileage?: number
  workMileage?: number
  emptyMileage?: number
  planPointCount?: number
  carAlarmCount?: number
  abnormalParkingCount?: number
  oilAbnormalCount?: number
  avgTravelSpeed?: number
  avgEmptySpeed?: number
}

/** A group or a vehicle of the vehicle tree. */
export interface CarNode {
  id: Id
  parentId?: Id
  name?: string
  /** Only vehicles have one. */
  assetId?: Id
  deviceNum?: string
  deviceNumVideo?: string
  typeNum?: number
  /** 5 is offline. */
  deviceStatus?: number
  videoStatus?: number
  carOnLineNum?: number
  carVideoOnLineNum?: number
  carTotal?: number
  videoChannelInfo?: { thirdSys?: number; deviceNum?: string } & { [slot in `pointChannel${Slot}`]?: Id }
}

/** A camera's place on a vehicle. */
export type Slot = 1 | 2 | 3 | 4 | 5 | 6

/** A vehicle's video terminal: who serves it, and the channel of each camera. */
export type VideoEquipment = {
  equipmentNo?: string
  equipmentName?: string
  /** The vendor whose platform serves it. */
  thirdSys?: number
  accStatus?: number
} & { [slot in `point${Slot}Channel`]?: Id }

export interface VideoClip {
  deviceName?: string
  startTime: string
  stopTime: string
  playAddress?: string
}

const alarms = [
  '',
  'OilExceptionAlarm',
  'ExceptionStopAlarm',
  'OfflineAlarm',
  'AccOpenStopAlarm',
  'OverSpeedAlarm',
  'SafetyAlarm',
  'EquipmentAlarmFenceInOut',
]
/** Each kind of alarm has an address of its own; the remaining kinds share the plain one. */
const alarmSegment = (kind: string, verb: 'get' | 'update') => (alarms[Number(kind)] ? verb + alarms[Number(kind)] : '')

/** Vehicles: lists, live positions, tracks, cameras and alarms. */
export const monitoring = {
  getCarList: get<Rows<Car>>('/app-api/app-asset/info/car-app-page'),
  getAllCarList: get<Rows<Car>>('/admin-api/asset/info/car-page'),
  getCarLedgerList: get<Rows<Car>>('/admin-api/asset/info/carLedger-page'),
  carWorkAlarmList: get<Rows<CarAlarm>>('/app-api/car/app-equipment-alarm/page'),
  carWorkAlarmDetail: getAt<CarAlarmDetail>('/app-api/car/app-equipment-alarm/', (kind) => alarmSegment(kind, 'get')),
  getCarOilLine: get<OilSample[]>('/admin-api/master/equipment-common/oil-data-car-gps'),
  carWorkAlarmUpdate: putAt('/app-api/car/app-equipment-alarm/', (kind) => alarmSegment(kind, 'update')),
  carControlRoadList: get<RoadItem[]>('/app-api/car/app-line-manage-stretch/listByAssetId'),
  carControlCompanyRoadList: get<RoadItem[]>('/admin-api/master/road-item/list'),
  carControlWorkStatus: get<WorkSituation>('/admin-api/asset/info/getCarWorkSituation'),
  carControlGpsRecord: get<GpsSegment[]>('/admin-api/asset/info/getCarGpsRecord1'),
  carLastGPS: get<Place & { speed?: number }>('/admin-api/asset/info/carMonitorDetail'),
  carControlVideoInfo: get<VideoEquipment>('/app-api/app-master/equipment-monitor-car/getEquipmentCar'),
  carControlVideoList: post<VideoClip[]>('/admin-api/master/equipment-monitor-car/getPlayUrl'),
  getPlayRequest: post<{ playAddress?: string; closeAddress?: string }>(
    '/admin-api/master/equipment-monitor-car/getPlayRequest',
  ),
  getVideoUrl: get('/app-api/app-master/equipment-monitor-car/forwardUrl'),
  getEquipmentCar: get<VideoEquipment>('/app-api/app-master/equipment-monitor-car/getEquipmentCar'),
  getEquipmentSession: get<{ accessToken?: string }>('/admin-api/master/equipment-monitor-car/getAccessToken'),
  getLiveVideoUrl: post<{ hlsPlayAddress?: string; closeAddress?: string }[]>(
    '/app-api/app-master/equipment-monitor-car/getLiveUrl',
  ),
  carControlCarList: get<CarNode[]>('/app-api/app-asset/info/getCarTypeList'),
  videoControlCarList: get<CarNode[]>('/admin-api/asset/info/getCarTypeListWithVideoStatus'),
  carControlPoint: get('/app-api/car/app-line-manage-point/listByAssetId'),
  carControlPoint1: get<Site[]>('/admin-api/asset/info/getSanitationByAssetId'),
  carControlScheduPoint: get('/admin-api/car/line-manage-point/getPlanCollectPoint'),
  carControlScheduPoint1: get<CollectPoint[]>('/admin-api/car/line-manage-point/getCollectPointInfo'),
  carControlPointInfo: get<CollectPointInfo>('/app-api/app-master/sanitation/getWorkSanitation'),
  carControlPointInfo1: get<PointDay>('/admin-api/master/sanitation/getWorkSanitation1'),
  carControlRoadInfo: get('/app-api/app-master/road-item/get'),
  carDetail: get<CarProfile>('/app-api/car/app-car-info/getCarInfoForApp'),
  carDetailAnalysis: get<CarAnalysis>('/app-api/car/app-car-info/getCarOperationsAnalysisForApp'),
  getFieldGroupListByAssetType: get<{ id: Id }[]>('/admin-api/asset/info/getFieldGroupListByAssetType'),
  getCarInfoTemplate: get<FieldTemplate>('/admin-api/system/object-field-group/get'),
  getAssetInfo: get<Record<string, unknown>>('/app-api/app-asset/info/getInfo'),
  yxEntranceMedia: post('/admin-api/master/equipment/entranceGuard/entranceMedia'),
  yxVideoPlayback: post('/admin-api/master/equipment/entranceGuard/videoPlayback'),
  yxSearchMediaListDistribute: post('/admin-api/master/equipment/entranceGuard/searchMediaListDistribute'),
  assetTypes: (assetExtend: Id = 3) =>
    request<CarType[]>({ path: '/admin-api/master/asset-type/listByExtend', parameter: { assetExtend } }),
}
