/*
 * Works out where the demo's vehicles are and what they have done, and answers the requests of the
 * map, the alarms and the vehicle pages with it. No positions are stored: a track is computed from
 * the vehicle's round, its number and the time of day, so asking again for a past moment gives the
 * same place. The last position and the ends of an alarm are read off such tracks. Work, fees and
 * visits to collection points come from the world's tables and the statistics, joined by vehicle.
 */
import dayjs from 'dayjs'
import { accidentsOf } from './accidents.ts'
import { toolFields } from './assets.ts'
import { distance, way, type Place } from './city.ts'
import { page, sum } from './engine.ts'
import { departments } from './organisation.ts'
import { captainOf } from './people.ts'
import { fullAddress } from './places.ts'
import { drivingOf, outingOn, round, servedOn, usualSpeed, workingWay, worksWithin, type Outing } from './statistics.ts'
import type { Table } from './tables.ts'
import { date, minute, time } from './times.ts'
import { doneUpkeep } from './upkeep.ts'
import { listOf, type Call, type Row, type Routes, type World } from './world.ts'

/** How often a vehicle reports where it is. */
const interval = 30_000
/**
 * Decides which vehicles report collected weights; the others leave those fields undefined.
 */
const isCollecting = ({ typeNum }: Row) => typeNum === 29 || typeNum === 36

/**
 * Keeps just the digits of the id, so car12 gives 12. Tracks use it to spread vehicles that share
 * a round.
 */
const numberOf = (car: Row) => Number(String(car.id).replace(/\D/g, ''))

/**
 * A position as the GPS records give it, with `lon` where the rest of the program has `lng`;
 * placeOf translates before distances or addresses are worked out.
 */
interface Fix {
  geoPoint: { lat: number; lon: number }
  speed: number
  sendTime: string
}

/** The fixes of a time within one day, cut where the vehicle begins or ends its work. It drives all day, with stops. */
function trackOf(car: Row, from: string, to: string) {
  // An idle vehicle has no track, so callers have to expect an empty list.
  if (car.idleSince) return []
  const midnight = dayjs(from).startOf('day')
  // Counts steps of 30 seconds since midnight, with fractions: 09:00:00 is 1080, 09:00:15 is
  // 1080.5. Without a moment dayjs takes the present one, which the limit below relies on.
  const indexOf = (moment: dayjs.ConfigType) => dayjs(moment).diff(midnight) / interval
  const round = way(car.corners)
  const segments: { workState: number; waypoints: Fix[] }[] = []
  // Ends at the earliest of the wanted end, now and the end of the day, so a track holds no fix
  // from the future or the next day. The last index of a day is 2879.
  const last = Math.min(indexOf(to), indexOf(undefined), indexOf(midnight.endOf('day')))
  for (let index = Math.ceil(indexOf(from)); index <= last; index++) {
    // A cycle has 180 steps, or 90 minutes: 65 minutes of work, then 25 without.
    const workState = index % 180 < 130 ? 1 : 2
    // Counts the steps spent standing, 4 in each half hour. At index 55 to 59 the difference index
    // - stops stays at 55, and at 60 it goes on with 56, so the vehicle resumes where it stopped
    // instead of jumping. The speed uses the same limit of 55 to report 0 meanwhile.
    const stops = 4 * Math.floor(index / 60) + Math.max(0, (index % 60) - 55)
    // Every fourth point of the round, which its corners are among.
    const { lat, lng } = round[((numberOf(car) * 3 + index - stops) * 4) % round.length]!
    const before = segments[segments.length - 1]
    // A stretch begins where the one before ends.
    if (before?.workState !== workState) segments.push({ workState, waypoints: before?.waypoints.slice(-1) ?? [] })
    segments[segments.length - 1]!.waypoints.push({
      geoPoint: { lat, lon: lng },
      speed: index % 60 > 55 ? 0 : 16 + ((index * 7) % 7),
      sendTime: midnight.add(index * interval, 'ms').format('YYYY-MM-DD HH:mm:ss'),
    })
  }
  return segments
}

const placeOf = ({ geoPoint: { lat, lon } }: Fix) => ({ lat, lng: lon })

/** Where a vehicle is, or has stood since its last return. */
export function lastFix(car: Row): Fix | undefined {
  // The start of the round serves as the place where an idle vehicle stands.
  const { lat, lng: lon } = way(car.corners)[0]!
  if (car.idleSince) return { geoPoint: { lat, lon }, speed: 0, sendTime: `${car.idleSince} 13:30:00` }
  // A window of one interval normally holds the latest fix. Shortly after midnight it begins on
  // the day before, and trackOf stays within the day of its start, so the window may come out
  // empty; the second try then begins at midnight today.
  return [time(-interval), `${date()} 00:00:00`]
    .map((from) => trackOf(car, from, time()).pop()?.waypoints.pop())
    .find(Boolean)
}

/** One site of each kind beside a vehicle's way, of the kinds that its map has a picture for. */
function sitesOf(world: World, car: Row) {
  const round = way(car.corners)
  const sites = world.table('sites').filter(({ typeCode }) => ['0', '1', '5', '6', '8', '10', '12'].includes(typeCode))
  // Stations are suppliers, so they get the typeCode and name that sites have. '4' isn't among the
  // codes taken from the sites, so the two don't displace each other.
  const stations = world
    .table('suppliers')
    .filter(({ supplierType }) => supplierType === 4)
    .map((station) => ({ ...station, typeCode: '4', name: station.supplierName }))
  // Near means less than 400 metres from at least one point of the round.
  const near = ([...sites, ...stations] as (Row & Place)[]).filter((site) =>
    round.some((place) => distance(site, place) < 400),
  )
  // The map keeps one site per typeCode; of several near ones the last in the list wins, not the
  // nearest.
  return [...new Map(near.map((site) => [site.typeCode as string, site])).values()]
}

/** How far a place of a line has been served on an outing, which is the one of so many. */
export function collectPoint(outing: Outing | undefined, station: Row, index: number, count: number) {
  // Each moment of service becomes a visit of 90 seconds, which stopTime gives in minutes as 1.5.
  // The number of visits is also the count of collections done.
  const inOutRecord = servedOn(outing, index, count).map((moment) => ({
    carNo: outing?.carNumber,
    inTime: moment.format('YYYY-MM-DD HH:mm:ss'),
    outTime: moment.add(90, 'second').format('YYYY-MM-DD HH:mm:ss'),
    stopTime: 1.5,
  }))
  return { ...station, planCollectionCount: 2, alreadyCollectionCount: inOutRecord.length, inOutRecord }
}

/**
 * Position and number of the points on the line go along, since the time of service depends on
 * them; the order of pointIds is thus the order of the visits.
 */
export function collectPoints(world: World, car: Row): Row[] {
  const outing = outingOn(world, car.id, date())
  return world
    .some('sites', world.find('lines', car.lineId)?.pointIds)
    .map((station, index, { length }) => collectPoint(outing, station, index, length))
}

/** The organisation of a project company. */
const projectOf = (companyId: number) =>
  departments.find((dept) => dept.parentId === '1' && dept.companyId === companyId)!.deptName

/** Its organisations, each with its kinds of vehicles, each with its vehicles. */
function carTree({ world }: Call) {
  const groups = new Map<string, Row>()
  // Makes a group on first use and afterwards returns the same row, so that counts add up in it.
  const group = (id: string, parentId: string, name: string) => {
    if (!groups.has(id))
      groups.set(id, { id, parentId, name, assetId: '', carTotal: 0, carOnLineNum: 0, carVideoOnLineNum: 0 })
    return groups.get(id)!
  }
  const cars = world.table('cars').map((car) => {
    const company = group(`company${car.companyId}`, '', projectOf(car.companyId))
    // The company is part of the id, as two companies can have vehicles of the same kind, which
    // must stay separate branches.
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
      deviceNum: car.deviceNum,
      typeNum: car.typeNum,
      deviceStatus: isOnline ? 1 : 5,
      videoStatus: isOnline ? 1 : 0,
    }
  })
  // The tree is a flat list linked by parentId. The groups are spread only after the vehicles have
  // been mapped, because that mapping creates and counts them. A company comes before its kinds,
  // and groups before vehicles.
  return [...groups.values(), ...cars]
}

/** What each kind of alarm measures. */
function alarmDetail(world: World, id: unknown) {
  const alarm = world.get('car alarms', id)
  const car = world.get('cars', alarm.assetId)
  // The fix before it has begun is the place where it began.
  const from = dayjs(alarm.beginTime).subtract(interval, 'ms').format('YYYY-MM-DD HH:mm:ss')
  // With a start at 10:00:10 the track is asked for from 09:59:40, and its first fix is the one of
  // 10:00:00. At least one fix is needed, as first and last are read without a check.
  const fixes = trackOf(car, from, alarm.endTime).flatMap(({ waypoints }) => waypoints)
  const [first, last] = [fixes[0]!, fixes[fixes.length - 1]!].map(placeOf) as [Place, Place]
  // The alarm is spread last, so its stored fields, including those saved through the PUT route,
  // replace the sample values here. Only the types 3 and 7 get a separate end, and only type 6
  // gets pictures and videos.
  return {
    equipmentNo: car.deviceNum,
    lat: first.lat,
    lng: first.lng,
    address: fullAddress(first),
    ...(['3', '7'].includes(alarm.alarmType) && {
      endLat: last.lat,
      endLng: last.lng,
      endAddress: fullAddress(last),
    }),
    // Speeding is measured in minutes, everything else in seconds.
    continueTime: alarm.alarmType === '5' ? 6.2 : 372,
    continueTimeAlarm: 5,
    dataPointNum: 24,
    distance: distance(first, last) / 1000,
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
    startAddress: fullAddress(first),
    ...(alarm.alarmType === '6' && { images: ['photo-1', 'photo-2'], videos: ['clip'] }),
    ...alarm,
  }
}

/**
 * Requests name the vehicle as assetId or as id; assetId wins if both are there.
 */
const carOf = ({ world, params }: Call) => world.get('cars', params.assetId ?? params.id)

const carFields = [
  { fieldCode: 'snCode', fieldName: 'SN号(车架号)', fieldCategory: 1 },
  { fieldCode: 'carNo', fieldName: '车牌号', fieldCategory: 1 },
  { fieldCode: 'vin', fieldName: '发动机编号', fieldCategory: 2 },
  { fieldCode: 'fullOil', fieldName: '油箱容量(L)', fieldCategory: 2 },
  { fieldCode: 'purTime', fieldName: '购入日期', fieldCategory: 3 },
  { fieldCode: 'belongStaffId', fieldName: '责任人', fieldCategory: 3 },
]

export const drivingRoutes: Routes = {
  'GET /app-api/app-asset/info/getCarTypeList': carTree,
  'GET /admin-api/asset/info/getCarTypeListWithVideoStatus': carTree,
  'GET /admin-api/asset/info/getCarGpsRecord1': (call) =>
    trackOf(carOf(call), call.params.startTime, call.params.endTime),
  'GET /admin-api/asset/info/carMonitorDetail'(call) {
    const fix = lastFix(carOf(call))
    // Renames `lon` to `lng` for the map, and answers undefined if there is no fix.
    return fix && { lat: fix.geoPoint.lat, lng: fix.geoPoint.lon, speed: fix.speed }
  },
  'GET /admin-api/asset/info/getSanitationByAssetId': (call) => sitesOf(call.world, carOf(call)),
  'GET /admin-api/car/line-manage-point/getCollectPointInfo': (call) => collectPoints(call.world, carOf(call)),
  'GET /app-api/app-master/sanitation/getWorkSanitation'({ world, params }) {
    const line = world.table('lines').find(({ pointIds }) => listOf(pointIds).includes(params.id))
    const car = line && world.table('cars').find(({ lineId }) => lineId === line.id)
    // The line's id is set explicitly, so the points are found even if no vehicle serves the line;
    // the outing is then looked up without a vehicle id.
    const onLine = line && collectPoints(world, { ...car, lineId: line.id }).find(({ id }) => id === params.id)
    // Where vehicles take water or park, nothing is collected.
    const { planCollectionCount, inOutRecord = [], ...point } = onLine ?? world.get('sites', params.id)
    // A point outside the lines has no planned count and an empty workList. stopTime changes from
    // minutes to seconds here, 1.5 becoming 90.
    return {
      ...point,
      collectTransCount: planCollectionCount,
      workList: inOutRecord.map((visit: Row) => ({ ...visit, stopTime: visit.stopTime * 60 })),
    }
  },
  'GET /app-api/car/app-line-manage-stretch/listByAssetId': (call) =>
    call.world.some('roads', call.world.find('lines', carOf(call).lineId)?.roadSectionIds),
  'GET /admin-api/asset/info/getCarWorkSituation': ({ world, params }) => {
    // Devices are numbered like their vehicles: GPS12 belongs to car12.
    const car = world.get('cars', String(params.deviceNum).replace('GPS', 'car'))
    const { beginTime: from, endTime: to } = params
    // The map shows them drive all day, also when nobody has registered that they went out.
    const hours = car.carStatus === 1 ? Math.max(0, dayjs(to < time() ? to : undefined).diff(from, 'hour', true)) : 0
    // Stands in when no registered work is found: from 08:00 to 10:30 it gives 2.5 hours and 2.5
    // times the usual speed as kilometres. An end in the future is cut to now, and a start after
    // the end gives 0 hours.
    const unregistered = { car, hours, kilometres: usualSpeed * hours, outTime: hours ? from : undefined }
    const work = worksWithin(world, [from, to]).find((one) => one.car === car) ?? unregistered
    // Stays 0 when nothing was driven; emptyEfficiency is guarded likewise, so a vehicle that
    // stood doesn't show as driving empty all the time.
    const working = work.kilometres && workingWay(car)
    // Times are compared as text, both ends included, which requires the bounds to be written in
    // the same format as beginTime.
    const alarms = (type: string) =>
      world
        .table('car alarms')
        .filter(
          ({ carNo, alarmType, beginTime }) =>
            carNo === car.carNo && alarmType === type && beginTime >= from && beginTime <= to,
        ).length
    return {
      ...drivingOf(work),
      outTime: work.outTime,
      dayWeight: isCollecting(car) ? 8.4 : undefined,
      daysWeight: isCollecting(car) ? 7.9 : undefined,
      workEfficiency: working,
      daysWorkEfficiency: 0.68,
      emptyEfficiency: work.kilometres && 1 - working,
      daysEmptyEfficiency: 0.32,
      planPointCount: collectPoints(world, car).length,
      carAlarmCount: alarms('5'),
      abnormalParkingCount: alarms('2'),
      oilAbnormalCount: alarms('1'),
    }
  },

  'GET /app-api/car/app-equipment-alarm/page': page('car alarms', { time: 'beginTime' }),
  'GET /app-api/car/app-equipment-alarm/*': ({ world, params }) => alarmDetail(world, params.id),
  'PUT /app-api/car/app-equipment-alarm/*'({ world, params }) {
    Object.assign(world.get('car alarms', params.id), params)
    return true
  },
  /** A tank lasts eight hours. */
  'GET /admin-api/master/equipment-common/oil-data-car-gps'({ params }) {
    const [first, last] = [dayjs(params.beginTime).valueOf(), Math.min(dayjs(params.endTime).valueOf(), Date.now())]
    // At least 2 minutes apart and about 60 points at most: 8 hours give a step of 8 minutes, 1
    // hour gives 30 points of 2 minutes.
    const step = Math.max(2 * minute, (last - first) / 60)
    return Array.from({ length: Math.max(0, Math.ceil((last - first) / step)) }, (_, index) => {
      // Runs backwards from the end, so the newest value comes first. A start after the end gives
      // an empty list.
      const sendTime = Math.round(last - index * step)
      // The level depends on the time alone, so different ranges agree: it falls from 54 by 1
      // every 12 minutes, is 34 after 240 minutes, nears 14 and jumps back to 54 after 480.
      return { sendTime, carOil: Number((54 - ((sendTime / minute) % 480) / 12).toFixed(1)) }
    })
  },
  'GET /app-api/car/app-car-info/getCarInfoForApp'(call) {
    const car = carOf(call)
    const fix = lastFix(car)
    const works = worksWithin(call.world, ['', time()]).filter((work) => work.car === car)
    // The vehicle is spread first, so the computed fields win. safeDays counts from the first
    // accident that accidentsOf returns, or from the purchase if there is none. Position and
    // address stay undefined without a fix.
    return {
      ...car,
      carModel: car.specCode,
      assetInfoImg: [`${call.address}/admin-api/infra/file/get/${car.picIds[0]}`],
      safeDays: dayjs().diff(accidentsOf(call.world, car.id)[0]?.time ?? car.purTime, 'day'),
      userPhone: captainOf(call.world, car.companyId).mobile,
      driverUserPhone: car.driverPhone,
      totalWorkTime: sum(works, 'hours'),
      mileage: sum(works, 'kilometres'),
      lastGpsTime: fix?.sendTime,
      address: fix && fullAddress(placeOf(fix)),
      lat: fix?.geoPoint.lat,
      lng: fix?.geoPoint.lon,
      typeCode: String(car.typeNum),
    }
  },
  'GET /app-api/car/app-car-info/getCarOperationsAnalysisForApp'({ world, params }) {
    const { id, carNo } = world.get('cars', params.id)
    const isOwn = ({ assetId }: Row) => assetId === id
    const own = (table: Table) => world.table(table).filter(isOwn)
    // Only fuelings with approvalStatus 2 count towards the cost of oil.
    const agreed = own('fuelings').filter(({ approvalStatus }) => approvalStatus === 2)
    // Alarms are matched by number plate, the fees by assetId. Water is priced per thousand units
    // of waterAddition: 5000 at a unitPrice of 4 cost 20, and a missing price counts as 0. Sums
    // are rounded at the end, not row by row.
    return {
      violationCount: 1,
      alarmCount: world.table('car alarms').filter((alarm) => alarm.carNo === carNo).length,
      accidentCount: accidentsOf(world, id).length,
      protectFee: round(sum(doneUpkeep(world, 'protect').filter(isOwn), 'finalFee')),
      repairFee: round(sum(doneUpkeep(world, 'repair').filter(isOwn), 'finalFee')),
      oilFee: round(sum(agreed, 'money')),
      electFee: round(sum(own('chargings'), 'fee')),
      waterFee: round(
        sum(own('waterings'), ({ waterAddition, unitPrice }) => (waterAddition * (unitPrice || 0)) / 1000),
      ),
    }
  },
  'GET /admin-api/asset/info/getFieldGroupListByAssetType': ({ params }) => [{ id: `template-${params.code}` }],
  'GET /admin-api/system/object-field-group/get': ({ params }) => ({
    fieldConfigs: params.id === 'template-tool' ? toolFields : carFields,
  }),
  'GET /app-api/app-asset/info/getInfo': ({ world, params }) =>
    world.find('cars', params.id) ?? world.get('assets', params.id),
}
