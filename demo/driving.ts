import dayjs from 'dayjs'
import { way } from './city.ts'
import { page } from './engine.ts'
import { date, time } from './times.ts'
import type { Call, Row, Routes, World } from './world.ts'

const minute = 60_000
/** How often a vehicle reports where it is. */
const interval = 15_000
const isCollecting = ({ typeNum }: Row) => typeNum === 29 || typeNum === 36

const numberOf = (car: Row) => Number(String(car.id).replace(/\D/g, ''))

/** Each vehicle has a round of its own through the city. */
function roundOf(car: Row) {
  const number = numberOf(car)
  const [west, south] = [(number % 7) - 6, (number % 5) - 5]
  const [east, north] = [west + 4 + (number % 3), south + 3 + (number % 4)]
  return way([
    [west, south],
    [east, south],
    [east, north],
    [west + 2, north],
    [west + 2, south + 2],
    [west, south + 2],
    [west, south],
  ])
}

/** A shift of five hours that is always running today; on other days it was in the morning. */
function shift(workDay: string): [begin: number, end: number] {
  if (workDay === date()) return [Math.max(dayjs().startOf('day').valueOf(), Date.now() - 300 * minute), Date.now()]
  const begin = dayjs(`${workDay} 07:00`).valueOf()
  return [begin, begin + 300 * minute]
}

interface Fix {
  geoPoint: { lat: number; lon: number }
  speed: number
  sendTime: string
}

/** The fixes of a day, cut where the vehicle begins or ends its work. */
function trackOf(car: Row, from: string, to: string) {
  const [begin, end] = shift(from.slice(0, 10))
  const round = roundOf(car)
  const segments: { workState: number; waypoints: Fix[] }[] = []
  for (let index = 0, time = begin; time <= end; index++, time += interval) {
    const sendTime = dayjs(time).format('YYYY-MM-DD HH:mm:ss')
    if (sendTime < from || sendTime > to) continue
    const workState = index % 180 < 130 ? 1 : 2
    const isWaiting = index % 60 < 4
    const { lat, lng } = round[(index - (isWaiting ? index % 60 : 0)) % round.length]!
    const before = segments[segments.length - 1]
    // A stretch begins where the one before ends.
    if (before?.workState !== workState) segments.push({ workState, waypoints: before?.waypoints.slice(-1) ?? [] })
    const speed = isWaiting ? 0 : 9 + ((index * 7) % 13) + (workState === 1 ? 0 : 14)
    segments[segments.length - 1]!.waypoints.push({ geoPoint: { lat, lon: lng }, speed, sendTime })
  }
  return segments
}

const lastFix = (car: Row) => trackOf(car, `${date()} 00:00:00`, `${date()} 23:59:59`).pop()?.waypoints.pop()

const sites = [
  ['0', '东城停放场'],
  ['1', '宏远维修场'],
  ['4', '城北加油站'],
  ['5', '建设路排水点'],
  ['6', '人民路加水点'],
  ['8', '滨江停车场'],
  ['10', '东城中转站'],
].map(([typeCode, name], index) => ({
  id: `site${index}`,
  typeCode,
  name,
  ...way([
    [index - 3, (index * 3) % 5],
    [index - 2, (index * 3) % 5],
  ])[3]!,
}))

/** The refuse points of a collecting vehicle; it has served those that its round has passed. */
function collectPoints(car: Row) {
  const round = roundOf(car)
  return Array.from({ length: 8 }, (_, index) => ({
    id: `${car.id}-point${index}`,
    ...round[Math.floor((index * round.length) / 8)]!,
    equipmentName: `${['朝阳', '和平', '学院', '滨江'][index % 4]}小区收集点${index + 1}`,
    managerName: '周桂兰',
    address: `东城区人民路${index * 12 + 8}号`,
    planCollectionCount: 2,
    alreadyCollectionCount: index < 5 ? 2 : 1,
    inOutRecord: [
      { carNo: car.carNo, inTime: `${date()} 08:1${index}:00`, outTime: `${date()} 08:1${index}:40`, stopTime: 0.67 },
    ],
  }))
}

/** Two organisations, each with its kinds of vehicles, each with its vehicles. */
function carTree({ world }: Call) {
  const groups = new Map<string, Row>()
  const group = (id: string, parentId: string, name: string) => {
    if (!groups.has(id)) groups.set(id, { id, parentId, name, carTotal: 0, carOnLineNum: 0, carVideoOnLineNum: 0 })
    return groups.get(id)!
  }
  const cars = world.table('cars').map((car) => {
    const company = group(`company${car.companyId}`, '', ['东城项目部', '西城项目部', '滨江项目部'][car.companyId - 1]!)
    const kind = group(`${company.id}-${car.typeNum}`, company.id, car.typeName)
    const isOnline = car.carStatus === 1
    for (const counted of [company, kind]) {
      counted.carTotal++
      counted.carOnLineNum += Number(isOnline)
      counted.carVideoOnLineNum += Number(isOnline)
    }
    return {
      id: car.id,
      parentId: kind.id,
      name: car.carNo,
      assetId: car.id,
      deviceNum: `GPS${numberOf(car)}`,
      typeNum: car.typeNum,
      deviceStatus: isOnline ? 1 : 5,
      videoStatus: isOnline ? 1 : 0,
    }
  })
  return [...groups.values(), ...cars]
}

/** What each kind of alarm measures. */
function alarmDetail(world: World, id: unknown) {
  const alarm = world.get('car alarms', id)
  const car = world.table('cars').find(({ carNo }) => carNo === alarm.carNo)!
  const [first, second] = [roundOf(car)[10]!, roundOf(car)[40]!]
  return {
    equipmentNo: `GPS${numberOf(car)}`,
    lat: first.lat,
    lng: first.lng,
    address: '东城区人民路88号',
    ...(['3', '7'].includes(alarm.alarmType) && {
      endLat: second.lat,
      endLng: second.lng,
      endAddress: '东城区建设路16号',
    }),
    continueTime: 372,
    continueTimeAlarm: 5,
    dataPointNum: 24,
    distance: 1.4,
    beginHeight: 62.5,
    endHeight: 41.25,
    fuelLoss: 3.4,
    minSpeed: 61,
    maxSpeed: 78,
    averageSpeed: 68.4,
    continueAlarm: 60,
    alarmNo: `AQ${alarm.id}`,
    safeAlarmType: '2',
    accState: 1,
    beginSpeed: 32,
    endSpeed: 28,
    startMileage: 10_250,
    endMileage: 10_254,
    startAddress: '东城区滨江路6号',
    ...(alarm.alarmType === '6' && { images: ['photo-1', 'photo-2'], videos: ['clip'] }),
    ...alarm,
  }
}

const carOf = ({ world, params }: Call) => world.get('cars', params.assetId ?? params.id)

/** Electric vehicles charge every other night. */
export function chargeCars(world: World) {
  const electric = world.table('cars').filter(({ powerType }) => powerType === 2)
  for (let number = 0; number < 60; number++) {
    const car = electric[number % electric.length]!
    const begin = -number * 700 * minute
    world.table('chargings').push({
      id: `charging${number}`,
      carNo: car.carNo,
      typeName: car.typeName,
      carId: car.id,
      driverName: car.driverUserName,
      driverPhone: car.driverPhone,
      sanitationName: '东城充电站',
      beginTime: time(begin),
      endTime: time(begin + 200 * minute),
      leaveTime: time(begin + 230 * minute),
      chargeTimeLength: 3.33,
      stayTimeLength: 3.83,
      beginElec: 22 + (number % 40),
    })
  }
}

export const drivingRoutes: Routes = {
  'GET /app-api/app-asset/info/getCarTypeList': carTree,
  'GET /admin-api/asset/info/getCarTypeListWithVideoStatus': carTree,
  'GET /admin-api/asset/info/getCarGpsRecord1': (call) =>
    trackOf(carOf(call), call.params.startTime, call.params.endTime),
  'GET /admin-api/asset/info/carMonitorDetail'(call) {
    const fix = lastFix(carOf(call))
    return fix && { lat: fix.geoPoint.lat, lng: fix.geoPoint.lon, speed: fix.speed }
  },
  'GET /admin-api/asset/info/getSanitationByAssetId': () => sites,
  'GET /admin-api/car/line-manage-point/getCollectPointInfo': (call) => collectPoints(carOf(call)),
  'GET /app-api/app-master/sanitation/getWorkSanitation'({ world, params }) {
    const [carId] = String(params.id).split('-')
    const { planCollectionCount, inOutRecord, ...point } = collectPoints(world.get('cars', carId)).find(
      ({ id }) => id === params.id,
    )!
    return {
      ...point,
      collectTransCount: planCollectionCount,
      workList: inOutRecord.map((visit) => ({ ...visit, stopTime: 40 })),
    }
  },
  'GET /app-api/car/app-line-manage-stretch/listByAssetId': (call) => [
    { id: 1, roadItemFenceRespVOList: [{ waypoints: roundOf(carOf(call)).slice(0, 60) }] },
  ],
  'GET /admin-api/asset/info/getCarWorkSituation': ({ world, params }) => {
    const car = world.get('cars', String(params.deviceNum).replace('GPS', 'car'))
    const track = trackOf(car, params.beginTime, params.endTime)
    const kilometres = (state?: number) =>
      track
        .filter(({ workState }) => !state || workState === state)
        .reduce((sum, { waypoints }) => sum + waypoints.length * 0.04, 0)
    const working = kilometres(1) / (kilometres() || 1)
    return {
      outTime: track[0]?.waypoints[0]?.sendTime,
      outWorkTime: 4.6,
      dayWeight: isCollecting(car) ? 8.4 : undefined,
      daysWeight: isCollecting(car) ? 7.9 : undefined,
      workEfficiency: working,
      daysWorkEfficiency: 0.68,
      emptyEfficiency: 1 - working,
      daysEmptyEfficiency: 0.32,
      travelMileage: kilometres().toFixed(1),
      workMileage: kilometres(1).toFixed(1),
      emptyMileage: kilometres(2).toFixed(1),
      planPointCount: 8,
      carAlarmCount: world
        .table('car alarms')
        .filter(({ carNo, alarmType }) => carNo === car.carNo && alarmType === '5').length,
      abnormalParkingCount: 1,
      oilAbnormalCount: 0,
      avgTravelSpeed: 15.2,
      avgEmptySpeed: 29.6,
    }
  },

  'GET /app-api/car/app-equipment-alarm/page': page('car alarms', { time: 'beginTime' }),
  'GET /app-api/car/app-equipment-alarm/*': ({ world, params }) => alarmDetail(world, params.id),
  'PUT /app-api/car/app-equipment-alarm/*'({ world, params }) {
    Object.assign(world.get('car alarms', params.id), params)
    return true
  },
  'GET /admin-api/master/equipment-common/oil-data-car-gps': () =>
    Array.from({ length: 24 }, (_, index) => ({
      sendTime: Date.now() - index * 20 * minute,
      carOil: 30 + index * 1.1 - (index > 12 ? 6 : 0),
    })),
  'GET /app-api/car/app-car-info/getCarAddElecRecordForApp': page('chargings', { time: 'beginTime', ignore: ['id'] }),
  'GET /app-api/car/app-car-info/getCarAddElecRecordTitleForApp': ({ world, params }) => ({
    addCount: world
      .table('chargings')
      .filter(({ beginTime }) => beginTime >= params.beginTime && beginTime <= params.endTime).length,
  }),

  'GET /app-api/car/app-car-info/getCarInfoForApp'(call) {
    const car = carOf(call)
    const fix = lastFix(car)
    return {
      ...car,
      carModel: car.specCode,
      assetInfoImg: [`${call.address}/admin-api/infra/file/get/${car.picIds[0]}`],
      safeDays: 412,
      userPhone: '13800000011',
      driverUserPhone: car.driverPhone,
      totalWorkTime: 1280.456,
      mileage: 20_384.5,
      lastGpsTime: fix?.sendTime,
      address: '东城区人民路88号',
      lat: fix?.geoPoint.lat,
      lng: fix?.geoPoint.lon,
      typeCode: String(car.typeNum),
    }
  },
  'GET /app-api/car/app-car-info/getCarOperationsAnalysisForApp': ({ world, params }) => ({
    violationCount: 1,
    alarmCount: world.table('car alarms').filter(({ carNo }) => carNo === world.get('cars', params.id).carNo).length,
    accidentCount: 0,
    protectFee: 3260.5,
    repairFee: 1840,
    oilFee: 12_450.75,
    electFee: 980,
    waterFee: 640,
  }),
  'GET /admin-api/asset/info/getFieldGroupListByAssetType': ({ params }) => [{ id: `template-${params.code}` }],
  'GET /admin-api/system/object-field-group/get': () => ({
    fieldConfigs: [
      { fieldCode: 'snCode', fieldName: 'SN号(车架号)', fieldCategory: 1 },
      { fieldCode: 'carNo', fieldName: '车牌号', fieldCategory: 1 },
      { fieldCode: 'vin', fieldName: '发动机编号', fieldCategory: 2 },
      { fieldCode: 'fullOil', fieldName: '油箱容量(L)', fieldCategory: 2 },
      { fieldCode: 'purTime', fieldName: '购入日期', fieldCategory: 3 },
      { fieldCode: 'belongStaffId', fieldName: '责任人', fieldCategory: 3 },
    ],
  }),
  'GET /app-api/app-asset/info/getInfo'({ world, params }) {
    const car = world.find('cars', params.id) ?? world.get('assets', params.id)
    return { belongStaffId: JSON.stringify({ id: car.driverId, name: car.driverUserName }), ...car }
  },
}
