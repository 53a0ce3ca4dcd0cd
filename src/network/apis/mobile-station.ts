import type { Id } from '@/store'
import { request, type Params } from '../request'
import { get, put, type Rows } from './operation'

/** A refuse compactor with a hopper, whose controller reports to the platform and takes commands through it. */
export interface MobileStation {
  id: Id
  assetName?: string
  assetTypeName?: string
  /** The station's name for itself; every request is about it. */
  mqttEquipmentNo?: string
  /** 1 has a fault, 2 is offline, everything else is well. */
  status?: number
  /** MPa */
  systemPressure?: number
  /** What it has loaded today, in per cent. */
  garbageCapacity?: number
  deptName?: string
  realName?: string
  mobile?: string
  address?: string
  lat?: number
  lng?: number
  img?: Id
}

/** What the station's controller reports: its lamps and its gauges. */
export interface StationRun {
  eleMachMotor?: boolean
  fastForward?: boolean
  slowForward?: boolean
  backward?: boolean
  blowerMotor?: boolean
  fullLoad?: boolean
  emergency?: boolean
  systemPressure?: number
  oilTemperature?: number
  garbageCapacity?: number
  oilHeight?: number
  currentWorkDuring?: number
  accWorkDuring?: number
  loadFrequency?: number
}

/** By what the station's controller decides; a typed value is a text. */
export interface StationSettings {
  id: Id
  mqttEquipmentNo?: string
  setCyclesNum?: number | string
  setBackPressure?: number | string
  setFastToSlowPre?: number | string
  setReversePre?: number | string
  setTempHigh?: number | string
  setFaultJudgTime?: number | string
  setReverseTime?: number | string
  setTempLow?: number | string
  setFullPre?: number | string
  setFullTime?: number | string
}

export interface StationFault extends Pick<
  MobileStation,
  'assetName' | 'assetTypeName' | 'address' | 'deptName' | 'realName' | 'img'
> {
  id: Id
  mqttEquipmentNo?: string
  faultTypeName?: string
  faultName?: string
  faultDate?: string
  createTime?: string
  /** 1 has been handled, 2 is ignored, everything else waits. */
  feedbackState?: number
}

/** Refuse that the station has taken in. */
export interface StationLoad {
  loadDate?: string
  /** Per cent */
  loadValue?: number
}

export interface TrendPoint {
  timeNum?: number | string
  loadValue?: number
  compressionCount?: number
}

/**
 * Nobody who holds a machine's button can wait for a minute to hear that a request got lost. What ends a command still goes
 * out when the app closes; what begins one must not outlive it.
 */
const order = (parameter: Params, isEnd = false, direction = '') =>
  request({
    path: `/admin-api/car/mobile-station/setMobileStationSetInfo${direction}`,
    method: 'PUT',
    parameter,
    timeout: 5000,
    keepalive: isEnd,
  })

/** Mobile compression stations and their remote control. */
export const APIMobileStation = {
  categorys: get<{ id: Id; name: string }[]>('/admin-api/car/mobile-station/app-getMobileStationTypeApp'),
  list: get<Rows<MobileStation>>('/admin-api/car/mobile-station/app-page'),
  mapList: get<MobileStation[]>('/admin-api/car/mobile-station/app-list'),
  /** It is asked every second: one answer that gets lost must not stop the picture of a machine for a minute. */
  runningScreen: (parameter: Params) =>
    request<StationRun>({
      path: '/admin-api/car/mobile-station/getMobileStationRunInfo',
      parameter,
      timeout: 10_000,
    }),
  equLogin: get<boolean>('/admin-api/car/mobile-station/longinVerify'),
  loadingRecord: get<StationLoad[]>('/admin-api/car/mobile-station/getLoadRecordList'),
  loadingRecordTotal: get<{ compressionCount?: number }>('/admin-api/car/mobile-station/getFaultRecordTitle'),
  falutRecord: get<Rows<StationFault>>('/admin-api/car/mobile-station/getFaultRecordPage'),
  falutCount: get<number>('/admin-api/car/mobile-station/getFaultCount'),
  newFalut: get<StationFault>('/admin-api/car/mobile-station/getMessageRemind'),
  falutDetail: get<StationFault>('/admin-api/car/mobile-station/getFaultRecordInfo'),
  falutUpdate: put('/admin-api/car/mobile-station-fault-record/update'),
  trendAnalysis: get<TrendPoint[]>('/admin-api/car/mobile-station/getTrendAnalysisVO'),
  getMobileStationSetInfo: get<StationSettings>('/admin-api/car/mobile-station/getMobileStationSetInfo'),
  sendMobileStationSetInfo: put<boolean>('/admin-api/car/mobile-station/sendMobileStationSetInfo'),
  setMobileStationSetInfo: (parameter: Params, isEnd?: boolean) => order(parameter, isEnd),
  /** The kind is "4" or "5". */
  setMobileStationSetInfoUpOrDown: (parameter: Params, kind: string, isEnd?: boolean) =>
    order(parameter, isEnd, kind === '4' ? 'Up' : 'Down'),
}
