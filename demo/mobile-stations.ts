/*
 * Fills the world with compression stations and answers what an app asks about them: lists, live
 * readings, settings, loads and faults. Loads and faults belong to a station by mqttEquipmentNo,
 * settings by the station's id. Readings are not stored but worked out on each request from the
 * clock, the station's flags and today's loads, and the remote control acts on them by changing
 * just those flags and loads. Sites and staff must be in the world before the stations are filled
 * in.
 */
import dayjs from 'dayjs'
import { all, page, search, sum } from './engine.ts'
import { identify, staffOf } from './people.ts'
import type { Table } from './tables.ts'
import { minute, past, time } from './times.ts'
import { Refusal, type Call, type Handler, type Row, type Routes, type World } from './world.ts'

const types = ['水平压缩站', '垂直压缩站', '移动压缩箱'].map((name, index) => ({ id: `stationType${index + 1}`, name }))
const faults = [
  ['液压故障', '系统压力过高'],
  ['液压故障', '油箱油温过高'],
  ['液压故障', '油箱液位过低'],
  ['电气故障', '主泵电机过载'],
  ['电气故障', '接近开关无信号'],
  ['机械故障', '翻斗未到位'],
]

const ofStation = (world: World, table: Table, { mqttEquipmentNo }: Row) =>
  world.table(table).filter((row) => row.mqttEquipmentNo === mqttEquipmentNo)
const stationOf = ({ world, params }: Call) => {
  const station = world.every('compressors').find(({ mqttEquipmentNo }) => mqttEquipmentNo === params.mqttEquipmentNo)
  if (!station) throw new Refusal('设备不存在')
  return station
}

export function fillCompressors(world: World) {
  const sites = world.table('sites').filter(({ assetExtend }) => assetExtend === 10 || assetExtend === 12)
  const stations = sites.map(({ lat, lng, address, equipmentName, companyId }, index) => {
    const users = staffOf(world, '保洁员').filter((person) => person.companyId === (companyId ?? 1))
    // Steps of three spread the contacts over the cleaners and wrap round: with 26 of them, index
    // 9 takes 27 % 26 = 1, the second. A company without cleaners would leave nothing to take the
    // fields from, and filling would throw.
    const { realName, mobile, deptName } = users[(index * 3) % users.length]!
    const { id: assetTypeId, name: assetTypeName } = types[index % types.length]!
    const number = String(index + 1).padStart(3, '0')
    return {
      id: `compressor${index + 1}`,
      companyId,
      assetName: `${equipmentName}${index % 2 ? '二' : '一'}号压缩机`,
      assetTypeId,
      assetTypeName,
      mqttEquipmentNo: `YS${number}`,
      isOffline: index % 6 === 4,
      isPumping: true,
      address,
      deptName,
      realName,
      mobile: index % 6 === 5 ? '' : mobile,
      img: 'photo-1',
      // Nobody has measured yet where the last one stands.
      ...(index < sites.length - 1 && { lat, lng }),
    }
  })
  world.fill('compressors', stations)
  world.fill(
    'compressor settings',
    stations.map(({ id, mqttEquipmentNo }, index) => ({
      id,
      mqttEquipmentNo,
      setCyclesNum: 3,
      setBackPressure: 8.5,
      setFastToSlowPre: 10,
      setReversePre: 16,
      setTempHigh: 60,
      setFaultJudgTime: 15,
      setReverseTime: index % 2,
      setTempLow: 0,
      setFullPre: 18.5,
      setFullTime: 5,
    })),
  )

  const faultTimes = past(60, 11 * 60 * minute, 'day')
  // The first three have feedbackState 0 and so mark their stations as faulty in show; after them,
  // every index that ends in 4 or 9 has 2 and the others have 1.
  world.fill(
    'compressor faults',
    faultTimes.map((faultDate, index) => {
      // The extra step after each dozen keeps a station from having one fault over and over. With
      // twelve stations, rows 0 and 12 both fall to the first station, but take faults 0 and 13 %
      // 6 = 1.
      const [faultTypeName, faultName] = faults[(index + Math.floor(index / 12)) % faults.length]!
      const { mqttEquipmentNo, companyId } = stations[(index * 5) % stations.length]!
      return {
        id: `fault${index + 1}`,
        mqttEquipmentNo,
        companyId,
        faultTypeName,
        faultName,
        faultDate,
        createTime: faultDate,
        feedbackState: index < 3 ? 0 : index % 5 === 4 ? 2 : 1,
        // The newest one is told to whoever looks at the station next.
        isTold: index > 0,
      }
    }),
  )

  world.fillLater(['compressor loads'], () =>
    world.fill(
      'compressor loads',
      stations.flatMap(({ mqttEquipmentNo }, index) =>
        past(300, (130 + index * 5) * minute, 'day').map((loadDate, number) => ({
          mqttEquipmentNo,
          loadDate,
          loadValue: 8 + ((number * 7 + index) % 9),
        })),
      ),
    ),
  )
}

/** What a station reports: its press goes to and fro while the pump runs, or as its operator wants it to. */
function runOf(world: World, station: Row): Row {
  if (station.isOffline) return {}
  const { isPumping, ctrAutoCompression, ctrForceBackward, ctrHopperFlippingUp, ctrHopperFlippingDown } = station
  const seconds = Date.now() / 1000
  // Going back by force comes before automatic pressing; with neither, the stroke changes every
  // four seconds and starts again after twelve. At second 21, 21 / 4 rounds down to 5, and 5 % 3 =
  // 2 is the way back.
  const stroke = ctrForceBackward ? 2 : ctrAutoCompression ? 0 : Math.floor(seconds / 4) % 3
  const isTipping = Boolean(ctrHopperFlippingUp || ctrHopperFlippingDown)
  const loads = ofStation(world, 'compressor loads', station).filter(({ loadDate }) => dayjs().isSame(loadDate, 'day'))
  // Only today's loads count, so the sum starts from nothing at midnight. Twelve loads of 8 make
  // 96, enough for fullLoad; a thirteenth would make 104 and is shown as 100.
  const garbageCapacity = Math.min(100, sum(loads, 'loadValue'))
  return {
    eleMachMotor: isPumping,
    fastForward: isPumping && stroke === 0,
    slowForward: isPumping && stroke === 1,
    backward: isPumping && stroke === 2,
    blowerMotor: isPumping,
    fullLoad: garbageCapacity >= 95,
    emergency: false,
    systemPressure: isPumping ? 12 + 3 * Math.sin(seconds) + (isTipping ? 4 : 0) : 0,
    oilTemperature: 46.5 + Math.sin(seconds / 20),
    garbageCapacity,
    oilHeight: 72.4,
    currentWorkDuring: dayjs().diff(dayjs().startOf('day'), 'minute'),
    accWorkDuring: 2316.5,
    loadFrequency: loads.length,
  }
}

const show = (station: Row, { world }: Call): Row => {
  const { systemPressure, garbageCapacity } = runOf(world, station)
  const isFaulty = ofStation(world, 'compressor faults', station).some(({ feedbackState }) => feedbackState === 0)
  // Being offline outranks a fault. There are no readings then, so systemPressure and
  // garbageCapacity are undefined.
  return { ...station, systemPressure, garbageCapacity, status: station.isOffline ? 2 : isFaulty ? 1 : 0 }
}

/**
 * The fault is spread last so that its own id wins over the station's; an update sent with the
 * station's id would miss it.
 */
const showFault = (fault: Row, { world }: Call): Row => ({
  ...world.every('compressors').find(({ mqttEquipmentNo }) => mqttEquipmentNo === fault.mqttEquipmentNo),
  ...fault,
})

/** A button of the remote control: pressed or released. Tipping the hopper loads what is in it. */
const operate: Handler = (call) => {
  const station = stationOf(call)
  if (station.isOffline) throw new Refusal('设备不在线')
  const { ctrMainPumpStart, ctrMainPumpStop, ctrHopperFlippingUp, mqttEquipmentNo } = Object.assign(
    station,
    call.params,
  )
  if (ctrMainPumpStart) station.isPumping = true
  if (ctrMainPumpStop) station.isPumping = false
  // The flag stays on the station until a request releases it, so the request itself must carry it
  // too; otherwise any other button pressed meanwhile would add a load.
  if (ctrHopperFlippingUp && call.params.ctrHopperFlippingUp)
    call.world.add('compressor loads', { mqttEquipmentNo, loadDate: time(), loadValue: 8 })
  return true
}

const base = '/admin-api/car/mobile-station'
export const compressorRoutes: Routes = {
  [`GET ${base}/app-getMobileStationTypeApp`]: () => types,
  [`GET ${base}/app-page`]: page('compressors', { show }),
  [`GET ${base}/app-list`]: all('compressors', { show }),
  [`GET ${base}/longinVerify`]: ({ world, params }) =>
    Boolean(identify(world, params.opUserAccount, params.opUserPassword)),
  [`GET ${base}/getMobileStationRunInfo`]: (call) => runOf(call.world, stationOf(call)),
  [`PUT ${base}/setMobileStationSetInfo`]: operate,
  [`PUT ${base}/setMobileStationSetInfoUp`]: operate,
  [`PUT ${base}/setMobileStationSetInfoDown`]: operate,
  [`GET ${base}/getMobileStationSetInfo`](call) {
    const { id, isOffline } = stationOf(call)
    return isOffline ? null : call.world.get('compressor settings', id)
  },
  [`PUT ${base}/sendMobileStationSetInfo`](call) {
    const { id, isOffline } = stationOf(call)
    if (!isOffline) Object.assign(call.world.get('compressor settings', id), call.params)
    return !isOffline
  },

  [`GET ${base}/getLoadRecordList`]: all('compressor loads'),
  [`GET ${base}/getFaultRecordTitle`]: (call) => ({
    compressionCount: search(
      'compressor loads',
      {},
      { ...call, params: { mqttEquipmentNo: call.params.mqttEquipmentNo, loadDate: call.params.time } },
    ).length,
  }),
  [`GET ${base}/getTrendAnalysisVO`](call) {
    const month = dayjs(call.params.time as string)
    const loads = ofStation(call.world, 'compressor loads', stationOf(call))
    // Makes one entry for each day of the month and drops those without a load at the end. Two
    // loads of 8 and 12 on the third give timeNum 3, loadValue 20 / 20 = 1 and a count of 2.
    return Array.from({ length: month.daysInMonth() }, (_, index) => {
      const day = month.date(index + 1)
      const own = loads.filter(({ loadDate }) => day.isSame(loadDate, 'day'))
      const loadValue = sum(own, 'loadValue') / 20
      return { timeNum: index + 1, loadValue, compressionCount: own.length }
    }).filter(({ compressionCount }) => compressionCount)
  },

  [`GET ${base}/getFaultRecordPage`]: page('compressor faults', { show: showFault }),
  [`GET ${base}/getFaultCount`]: (call) => ofStation(call.world, 'compressor faults', stationOf(call)).length,
  [`GET ${base}/getMessageRemind`](call) {
    // Marking the fault as told makes this a one-time message: the next request finds none and
    // gets undefined. As filled in, the only one waiting is the newest, which belongs to the first
    // station.
    const fault = ofStation(call.world, 'compressor faults', stationOf(call)).find(({ isTold }) => !isTold)
    return fault && Object.assign(fault, { isTold: true })
  },
  [`GET ${base}/getFaultRecordInfo`]: (call) => showFault(call.world.get('compressor faults', call.params.id), call),
  [`PUT ${base}-fault-record/update`]({ world, params }) {
    // Made a number because show compares with === 0; the text '0' would not count as a fault.
    Object.assign(world.get('compressor faults', params.id), { feedbackState: Number(params.feedbackState) })
    return true
  },
}
