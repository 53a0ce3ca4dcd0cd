/*
 * Fills a demo world with what a vehicle fleet registers and answers the requests that read or add
 * to it. `fillRegisterTables` hands the world three fill functions, and each writes the tables
 * named beside it, working from cars, plan items, sites, staff and suppliers that are already
 * there. `registerRoutes` maps a method and path to a handler on those same tables, so what a
 * request registers stands beside the generated rows. A list and its totals share one `Search`,
 * which keeps their rows equal. Trips are the special case: two separate requests fill the halves
 * of one row.
 */
import dayjs from 'dayjs'
import { submitForm } from './approvals.ts'
import { all, page, search, sum, type Search } from './engine.ts'
import { captainOf, staffOf } from './people.ts'
import type { CarPlanItem, Table } from './tables.ts'
import { after, date, day, hour, minute, past, time } from './times.ts'
import { daysBack } from './vehicle-plans.ts'
import { carsInUse } from './vehicles.ts'
import { listOf, type Call, type Handler, type Row, type Routes, type World } from './world.ts'

/*
 * What drivers register, over the last ten weeks and newest first. Lists, totals and statistics count the same rows:
 *
 * trips       a check-out with its return: `outTime` and `collectTime`, and what the driver found on either occasion in
 *             `out` and `collect`, with the `odometer` in km. One of the two may be missing.
 * fuelings    litres (`volume`) and yuan (`money`) by `oilTime`, with the `odometer`; only vehicles of `powerType` 1.
 * waterings   litres (`waterAddition`) by `waterDate`.
 * loads       refuse in kilograms (`weight`) by `clearDate`.
 * chargings   kWh (`addElec`) by `beginTime`; only vehicles of `powerType` 2.
 *
 * Each has the vehicle's `assetId` and its plate. Amounts that somebody has entered are texts.
 */

const oilTypes: Record<string, string> = { 1: '柴油0号', 3: '汽油92号' }
const oilCompany = '东城石油'
/** Some vehicles have none. */
const oilCardOf = ({ id, typeNum }: Row) =>
  Number(id.slice(3)) % 14
    ? {
        oilNo: `1000${Number(id.slice(3)) + 7100}`,
        oilCompanyTypeName: oilCompany,
        oilType: typeNum === 30 ? '3' : '1',
      }
    : undefined

/**
 * Generated trips take their item names from here too, so a change shows both in the form and in
 * the past records.
 */
const checkItems = ['灯光', '制动', '轮胎', '喇叭与后视镜', '作业装置'].map((itemName, index) => ({
  itemCode: `check${index + 1}`,
  itemName,
  valueItemList: [
    { name: '正常', value: '1' },
    { name: '异常', value: '2' },
  ],
  defaultValue: '1',
}))

/** What a driver found before or after a trip; the two name the state of an item differently. */
function findings({ assistUserList, odometer, odoFileIdsList, checkItemList, checkItemFileIdsList, remark }: Row): Row {
  // The first item's values serve for all, since the items share one value list. The status is
  // compared as text, so 1 and '1' both give 正常. A status that is absent gives undefined, which is
  // what happens to the name of the half that is not being registered.
  const nameOf = (status: unknown) => checkItems[0]!.valueItemList.find(({ value }) => value === String(status))?.name
  return {
    assistUser: assistUserList.map(({ assistUser }: Row) => assistUser).join(),
    odometer,
    odoFileList: odoFileIdsList,
    checkItemList: checkItemList.map(({ itemName, itemOutStatus, itemCollectStatus }: Row) => ({
      itemName,
      itemOutStatusName: nameOf(itemOutStatus),
      itemCollectStatusName: nameOf(itemCollectStatus),
    })),
    checkItemFileList: checkItemFileIdsList,
    remark,
  }
}

/**
 * Both statuses are set so that the same findings fit a check-out and a return. The odometer is
 * left undefined here, and whoever spreads this object adds a reading. Spreading copies only the
 * top level: the lists inside are shared by the generated trips and must not be changed in place.
 */
const nothingFound = findings({
  assistUserList: [],
  odoFileIdsList: ['photo-1'],
  checkItemList: checkItems.map(({ itemName }) => ({ itemName, itemOutStatus: '1', itemCollectStatus: '1' })),
  checkItemFileIdsList: [],
  remark: '',
})

/** Who reports is the driver, unless somebody does it for them. */
export const crewOf = ({ id, carNo, typeName, driverId, driverUserName, driverPhone }: Row) => ({
  assetId: id,
  carNumber: carNo,
  assetTypeName: typeName,
  driverId,
  driverName: driverUserName,
  driverTel: driverPhone,
  creator: driverUserName,
  creatorTel: driverPhone,
})

/** Out and back again within one shift, at the latest. */
const outing = 5.7 * hour

/** When a vehicle left for its shift: the last one after a quarter of an hour, or sooner where that is not over yet. */
function leaving(world: World, { workDay, classesSetupId }: CarPlanItem, turn: number) {
  // The first five characters of the period are the hour and minute at which the shift begins.
  const begin = `${workDay} ${world.find('shifts', classesSetupId)?.period.slice(0, 5)}:00`
  const passed = dayjs().diff(begin)
  // The delay is the vehicle's share of the time available, so it cannot lie in the future. For
  // turn 3 the share is 3/15: three minutes after the beginning once the quarter of an hour is
  // over, but one minute if the shift began only five minutes ago. A shift that has not begun
  // gives undefined, and no outing.
  return passed >= 0 ? after(begin, ((turn % 15) / 15) * Math.min(15 * minute, passed)) : undefined
}

/** Every vehicle has gone out when it was planned, and was back before the next shift. */
function fillRegisters(world: World) {
  const cars = carsInUse(world)
  const sitesOf = (code: string) => world.table('sites').filter(({ typeCode }) => typeCode === code)
  const [yards, waterPoints, landfills] = [sitesOf('8'), sitesOf('6'), sitesOf('12')]
  const loaders = staffOf(world, '保洁员')
  // The reading of each vehicle as of now. The loop below goes back in time and lowers it trip by
  // trip, so this is where the mileage ends, not where it starts.
  const odometers = new Map(cars.map((car, index) => [car, 21_000 + index * 640]))

  const outings = world.table('car plan items').flatMap((item) => {
    // The position among the cars in use gives a vehicle its fixed yard, site and loader further
    // down. It is -1 for a car that is not in use, and the empty list returned below makes
    // `flatMap` drop that item.
    const turn = cars.findIndex(({ id }) => id === item.assetId)
    const outTime = leaving(world, item, turn)
    // Somebody may have planned one that stands idle.
    return outTime && turn >= 0 ? { turn, outTime } : []
  })
  // The times are texts that run from year to second, so comparing them as texts puts them in
  // order of time. Newest first is required by the odometer, which is counted backwards in the
  // loop.
  outings.sort((one, other) => (one.outTime < other.outTime ? 1 : -1))
  for (const [index, { turn, outTime }] of outings.entries()) {
    const car = cars[turn]!
    const crew = crewOf(car)
    // The default in the pattern makes a site without a `companyId` count as the vehicle's own, so
    // such a site is open to every company.
    const ofCompany = (sites: Row[]) => sites.filter(({ companyId = car.companyId }) => companyId === car.companyId)
    const ownYards = ofCompany(yards)
    // The remainder keeps a vehicle at the same yard on each outing. The company needs at least
    // one yard, because a remainder by zero finds no entry and reading the address would throw.
    const yard = ownYards[turn % ownYards.length]!.address
    // A vehicle is back once the longest possible outing has passed, which is 5 hours and 42
    // minutes. One that left at 08:00 is still out at 13:00 and back after 13:42.
    const isBack = outTime < time(-outing)
    const odometer = odometers.get(car)!
    // A finished trip covers 34 to 56 km. For index 4 it is 34 + 28 % 23 = 39 km, so a return at
    // 21,000 means a start at 20,961. That start is stored as the return reading of the next older
    // trip, which leaves no gaps between trips. A vehicle still out has covered nothing yet.
    const begun = odometer - (isBack ? 34 + ((index * 7) % 23) : 0)
    odometers.set(car, begun)
    const trip = { ...crew, id: `trip${index}`, outTime, outAddress: yard, out: { ...nothingFound, odometer: begun } }
    // Between 0 and 32 minutes before the latest return. As this only shortens the outing, and
    // `isBack` requires the full length to have passed, a return never lies in the future.
    const earlier = ((index * 5) % 9) * 4 * minute
    const back = { collectRecId: `return${index}`, collectTime: after(outTime, outing - earlier), collectAddress: yard }
    // A trip still under way has no `collect` at all; that absence is how `register` recognises an
    // open check-out.
    world.table('trips').push(isBack ? { ...trip, ...back, collect: { ...nothingFound, odometer } } : trip)

    // Within a month a vehicle fuels every third day, and the turn spreads the fleet over the
    // days. Turn 4 fuels on the 8th, since 4 + 8 = 12, and again on the 11th if it goes out then.
    const isEmpty = (turn + Number(outTime.slice(8, 10))) % 3 === 0
    // Vehicles of type 29 unload at a landfill; the rest are given a water point, even those that
    // register no water. The lookup below therefore needs a suitable site for every vehicle that
    // goes out.
    const sites = ofCompany(car.typeNum === 29 ? landfills : waterPoints)
    const { address, equipmentName, id: stationId } = sites[turn % sites.length]!
    if (car.powerType === 1 && isEmpty) {
      const oilTime = after(outTime, 20 * minute)
      // The volume runs from 44 to 60 litres. Index 2 gives 50 litres, and 50 * 7.35 makes 367.5
      // yuan; the amount below is rounded to two decimals.
      const [price, volume] = [7.35, 44 + ((index * 3) % 17)]
      // A vehicle without a card leaves `oilNo` undefined, falls back to oil type '1' and is
      // entered with `payWay` '1' instead of '2'.
      const { oilNo, oilType = '1' } = oilCardOf(car) ?? {}
      // The odometer stands 6 km into the trip, well below the 34 km that a finished one has at
      // least. Every index divisible by 13 gets approval status 3 if it fuels, and the others get
      // 2.
      world.table('fuelings').push({
        ...crew,
        id: `fueling${index}`,
        createTime: oilTime,
        oilTime,
        oilAddress: yard,
        odometer: begun + 6,
        oilCardNo: oilNo,
        oilStationName: oilCompany,
        oilType,
        oilTypeName: oilTypes[oilType],
        payWay: oilNo ? '2' : '1',
        price,
        volume,
        money: Math.round(price * volume * 100) / 100,
        befroFileList: ['photo-1'],
        afterFileList: ['photo-2'],
        approvalStatus: index % 13 ? 2 : 3,
      })
    }
    if (car.typeNum === 28 || car.typeNum === 30) {
      const waterDate = after(outTime, 10 * minute)
      // The amount is 80 to 99 percent of the tank. At a capacity of 5000 litres, index 4 gives
      // 0.8 + 12 / 100 = 0.92, so 4600 litres.
      world.table('waterings').push({
        ...crew,
        id: `watering${index}`,
        createTime: waterDate,
        waterDate,
        waterStationId: stationId,
        waterStationName: equipmentName,
        waterAddress: address,
        waterAddition: Math.round(car.waterCapacity * (0.8 + ((index * 3) % 20) / 100)),
        unitPrice: 4.1,
        odoPreFileIdsList: ['photo-1'],
        waterAfterFileIdsList: ['photo-2'],
      })
    }
    if (car.typeNum === 29) {
      const clearDate = after(outTime, 50 * minute)
      const own = loaders.filter(({ companyId }) => companyId === car.companyId)
      // The turn picks the same loader for a vehicle each time. The company must have at least one
      // 保洁员, as `loader.id` is read below without a check.
      const loader = own[turn % own.length]!
      // Whoever is still collecting has brought the first of it.
      const part = isBack ? 1 : dayjs().diff(outTime) / outing
      // A full load weighs from 5200 kg to just under 8300 kg. Index 3 gives 5200 + 1110 = 6310
      // kg, or 3155 kg when half of the outing has passed. The gross weight below is this plus the
      // fixed tare, so the three figures agree.
      const weight = Math.round(part * (5200 + ((index * 370) % 3100)))
      world.table('loads').push({
        ...crew,
        id: `load${index}`,
        createTime: clearDate,
        clearDate,
        arriveDate: clearDate,
        assistUserIds: [{ id: loader.id, realName: loader.realName }],
        rubbishStationId: stationId,
        rubbishStationName: equipmentName,
        weight,
        tareWeight: 12_400,
        grossWeight: 12_400 + weight,
        remark: '',
        fileIdsList: [{ id: 'photo-1', name: '过磅单.jpg', type: 'image' }],
      })
    }
  }

  // Cars that are not in use got no outings above. Each receives one finished trip of 42 km on the
  // day it was laid up, so that its history is not empty. The index goes straight into `yards`,
  // without a remainder, so there must be at least as many yards as idle cars.
  const idle = world.table('cars').filter(({ carStatus }) => carStatus !== 1)
  const lastTrips = idle.map((car, index) => {
    const [workDay, address] = [car.idleSince, yards[index]!.address]
    return {
      ...crewOf(car),
      id: `lastTrip${index}`,
      ...{ outTime: `${workDay} 07:30:00`, outAddress: address, out: { ...nothingFound, odometer: 18_460 } },
      collectRecId: `lastReturn${index}`,
      ...{
        collectTime: `${workDay} 13:30:00`,
        collectAddress: address,
        collect: { ...nothingFound, odometer: 18_502 },
      },
    }
  })
  world.table('trips').push(...lastTrips)
}

/** Electric vehicles charge for some hours every other day; what a charge has cost is entered a few days later. */
function fillChargings(world: World) {
  const cars = carsInUse(world).filter(({ powerType }) => powerType === 2)
  const stations = ['东城充电站', '滨江充电站', '环卫停车场充电桩']
  // The gap between two charges anywhere in the fleet. With four cars it is twelve hours, and
  // since the loop takes the cars in rotation, each one is charged every two days.
  const every = (2 * day) / cars.length
  for (const [index, beginTime] of past((daysBack * day) / every, every).entries()) {
    const car = cars[index % cars.length]!
    const captain = captainOf(world, car.companyId)
    // Charging ends after 200 minutes and the vehicle leaves after 230, half an hour later. The
    // lengths below are in hours with their fraction, because of the `true` given to `diff`.
    const [endTime, leaveTime] = [200, 230].map((length) => after(beginTime, length * minute))
    const beginElec = 22 + ((index * 7) % 40)
    // Charging goes from 22 to 61 up to 96, at 0.24 kWh for each point, kept to one decimal.
    // Starting at 22 there are 74 points, 74 * 2.4 = 177.6 is rounded to 178, and the result is
    // 17.8 kWh.
    const addElec = Math.round((96 - beginElec) * 2.4) / 10
    // The 85 is the price times 100, so the two must change together: 17.8 kWh cost 15.13 yuan.
    // This is added only to charges that began more than three days ago; later ones have status 0
    // and no fee until the update route enters it.
    const paid = { status: 1, price: 0.85, fee: Math.round(addElec * 85) / 100, fileIds: ['photo-1'] }
    world.table('chargings').push({
      id: `charging${index}`,
      assetId: car.id,
      carNo: car.carNo,
      typeName: car.typeName,
      driverName: car.driverUserName,
      driverPhone: car.driverPhone,
      userName: captain.realName,
      userPhone: captain.mobile,
      reportDate: beginTime.slice(0, 10),
      sanitationName: stations[index % stations.length],
      beginTime,
      endTime,
      leaveTime,
      chargeTimeLength: dayjs(endTime).diff(beginTime, 'hour', true),
      stayTimeLength: dayjs(leaveTime).diff(beginTime, 'hour', true),
      beginElec,
      endElec: 96,
      addElec,
      current: 62.5,
      voltage: 382,
      temperature: 31 + (index % 6),
      ...(beginTime < time(-3 * day) ? paid : { status: 0 }),
    })
  }
}

/** Vehicles are inspected every year; some are due. Two policies insure each of them. */
function fillPapers(world: World) {
  // All cars have papers, including those that stand idle.
  const cars = world.table('cars')
  const stations = world.table('suppliers').filter(({ supplierType }) => supplierType === 6)
  for (const [index, car] of cars.entries()) {
    // Indexes 1, 7, 13 and so on are due. Index 1 gets a date four days ago, index 7 one that is
    // two days ahead.
    const isDue = index % 6 === 1
    const captain = captainOf(world, car.companyId)
    const station = stations[index % stations.length]!
    // Going back eight days per car spreads the inspections: the first was five days ago, the
    // fourth 29 days ago.
    const inspected = date(-(index * 8 + 5) * day)
    const yearLater = dayjs(inspected).add(1, 'year').format('YYYY-MM-DD')
    const vehicle = { assetId: car.id, carId: car.id, carNo: car.carNo, typeName: car.typeName }
    // The two states carry different fields. A due car has only the vehicle, the people and the
    // date, since spreading `false` adds nothing; the result, fee and next date come with a
    // finished inspection.
    world.table('annual inspections').push({
      ...vehicle,
      id: `inspection${index}`,
      driverUserName: car.driverUserName,
      userName: captain.realName,
      userTel: captain.mobile,
      annualInspectionStatus: isDue ? '待年检' : '已年检',
      // The first one is late, the others lie ahead.
      nowAnnualInspection: isDue ? date((index - 5) * day) : inspected,
      ...(!isDue && {
        annualFormFlowCode: `NJ${inspected.replace(/-/g, '')}${index}`,
        nextAnnualInspection: yearLater,
        annualInspectionFee: 280 + (index % 4) * 30,
        annualInspectionResult: '1',
        feeType: '1',
        annuallyProject: ['1', '2'],
        inspectionUnitId: station.id,
        inspectionUnitName: station.supplierName,
        inspectionUnitAddres: station.address,
        fileId: [{ id: 'photo-1', name: '检验报告.jpg', type: 'image' }],
      }),
    })
    // The two policies run out independently of each other: for index 5 only the compulsory one is
    // over, for index 4 only the commercial one.
    const stateOf = (isOver: boolean) => (isOver ? '已过期' : '已生效')
    world.table('insurances').push({
      ...vehicle,
      id: `insurance${index}`,
      validityStatus: stateOf(index % 13 === 5),
      strongPolicyNo: `PDZA${2_026_000 + index * 17}`,
      commerciaValidityStatus: stateOf(index % 9 === 4),
      commercialPolicyNo: `PDAA${7_310_000 + index * 23}`,
      createTime: time(-index * 9 * day),
    })
  }
}

/**
 * Trips, fuelings, waterings and loads are filled together because one pass over the outings
 * yields them all, with matching times, yards and odometers. A table that a fill function writes
 * has to be named in its list.
 */
export function fillRegisterTables(world: World) {
  world.fillLater(['trips', 'fuelings', 'waterings', 'loads'], fillRegisters)
  world.fillLater(['chargings'], fillChargings)
  world.fillLater(['annual inspections', 'insurances'], fillPapers)
}

/** Records of a month or a day, by any of their times, for all vehicles or for some plates. */
const registered = (...times: string[]): Search => ({
  ignore: ['useTime', 'carNumberList'],
  // The time is compared by its beginning, so seven characters select a month and ten a day. One
  // matching time is enough: a trip that leaves before midnight and returns after it is found
  // under both days. A row that lacks the time does not match by it.
  where(row, { params: { useTime = '', carNumberList } }) {
    const plates = listOf(carNumberList)
    return times.some((one) => row[one]?.startsWith(useTime)) && (!plates.length || plates.includes(row.carNumber))
  },
})

/** A code is a vehicle's id or its number in the books; one that belongs to nothing is answered with nothing. */
const scanned = ({ world, params }: Call) =>
  world.every('cars').find(({ id, code }) => [id, code].includes(params.qrCode ?? params.id))

/**
 * A code that belongs to no vehicle gives undefined instead of an object with empty fields.
 */
const scanPlate: Handler = (call) => {
  const { assetId, carNo } = scanned(call) ?? {}
  return assetId && { assetId, carNo }
}

/**
 * Order matters in the new row: the type name and the creator come after the parameters, so they
 * are taken from the vehicle and the signed-in user even if the request sends its own.
 */
const create =
  (table: Table, more: Row = {}): Handler =>
  ({ world, params, user }) =>
    world.add(table, {
      ...params,
      assetTypeName: world.find('cars', params.assetId)?.typeName,
      creator: user.realName,
      creatorTel: user.mobile,
      ...more,
    }).id

/** A trip has two halves, which are registered one by one; who comes back closes the vehicle's open check-out. */
const halves = {
  out: { id: 'id', time: 'outTime', address: 'outAddress' },
  collect: { id: 'collectRecId', time: 'collectTime', address: 'collectAddress' },
} as const

const register =
  (half: keyof typeof halves): Handler =>
  ({ world, params }) => {
    const own = halves[half]
    const other = halves[half === 'out' ? 'collect' : 'out']
    const trips = world.table('trips')
    // The request names the half that is already there: a check-out may carry the id of its
    // return, and a return that of its check-out.
    const missing = half === 'out' ? params.carCollectRecId : params.carOutRecId
    // With such an id the trip is found by its other half. A return without one takes the first
    // trip of the vehicle that has `out` but no `collect`. A check-out without one finds nothing,
    // and so starts a new trip.
    const trip = missing
      ? trips.find((one) => one[other.id] === missing)
      : half === 'collect' && trips.find(({ assetId, out, collect }) => assetId === params.assetId && out && !collect)
    const { assetId, carNumber, driverId, driverName, driverTel } = params
    // The row's `id` is that of the check-out, so it starts as null and is set below only when
    // that half is registered. A trip that begins with its return has just a `collectRecId`.
    const known = trip || world.add('trips', { id: null, assetId, carNumber, driverId, driverName, driverTel })
    Object.assign(known, {
      [own.id]: world.nextId(),
      [own.time]: params[own.time],
      [own.address]: params[own.address],
      [half]: findings(params),
    })
    // The id of the half, not of the trip, goes back to the caller; `detail` looks a record up by
    // the same one.
    return known[own.id]
  }

const detail =
  (half: keyof typeof halves): Handler =>
  ({ world, params }) => {
    const { id, time, address } = halves[half]
    // Ids are compared as text, so it makes no difference whether a row holds a number or a
    // string.
    const trip = world.every('trips').find((one) => String(one[id]) === params.id)
    if (!trip) return undefined
    const { carNumber, driverName } = trip
    return { id: params.id, carNumber, driverName, [time]: trip[time], [address]: trip[address], ...trip[half] }
  }

/**
 * The findings of both halves are left out of the list and are served by `detail` alone.
 */
const trips = { ...registered('outTime', 'collectTime'), show: ({ out: _, collect: __, ...row }: Row) => row }
const fuelings = registered('oilTime')
const waterings = registered('waterDate')
const loads = registered('clearDate')
/**
 * Here `id` holds one or more vehicles and not the id of a charge. That is why it is ignored as a
 * field and compared with `assetId` instead.
 */
const chargings: Search = {
  time: 'beginTime',
  ignore: ['id'],
  where: ({ assetId }, { params }) => !params.id || listOf(params.id).includes(assetId),
}

const approvals: Record<number, string> = { 1: '待审批', 2: '已通过', 3: '已拒绝' }

export const registerRoutes: Routes = {
  'POST /app-api/car/carOutRecord/scanQrCode': scanPlate,
  'POST /app-api/car/car-oil-register/scanQrCode': scanPlate,
  'POST /app-api/car/car-water-register/scanQrCode': scanPlate,
  'POST /app-api/car/car-clear-register/scanQrCode': scanPlate,
  'GET /admin-api/asset/info/carAssetDetail': scanned,

  'POST /app-api/car/app-car-check-item/list': () => checkItems,
  'POST /app-api/car/carOutRecord/latestCarOutTime': ({ world, user }) =>
    world.table('trips').find(({ driverId, outTime }) => driverId === user.id && outTime)?.outTime,
  'POST /app-api/car/carOutRecord/findCarRecListPage': page('trips', trips),
  'POST /app-api/car/carOutRecord/create': register('out'),
  'POST /app-api/car/carCollectRecord/create': register('collect'),
  'POST /app-api/car/carOutRecord/get': detail('out'),
  'POST /app-api/car/carCollectRecord/get': detail('collect'),

  'GET /app-api/app-asset/info/car-list-oil-history': all('cars', {
    text: { carNo: ['carNo'] },
    ignore: ['queryType', 'queryUserId'],
    where: ({ id }, { world, params }) =>
      world.table('fuelings').some(({ assetId, driverId }) => assetId === id && driverId === params.queryUserId),
  }),
  'GET /app-api/app-asset/info/getAppDeviceOilList': ({ world, params }) =>
    oilCardOf(world.get('cars', params.assetId)),
  'POST /app-api/car/car-oil-register/create'(call) {
    const { world, user } = call
    // The row has to exist before the form is submitted, because the form is given the stored
    // record itself and not the parameters.
    const id = create('fuelings')(call)
    const fueling = world.get('fuelings', id)
    const { carNumber, volume, money, odometer, oilTime, oilAddress } = fueling
    const content = [`${oilTime} ${oilAddress ?? ''}`, `金额：${money}元`, `里程：${odometer}km`]
    submitForm(world, 'fuel', `${carNumber}加油${volume}L`, user.name, fueling, content)
    return id
  },
  'POST /app-api/car/car-oil-register/page': page('fuelings', {
    ...fuelings,
    // The name is worked out from the current status whenever the list is shown, so it needs no
    // update when an approval changes.
    show: (row) => ({ ...row, approvalStatusName: approvals[row.approvalStatus] }),
  }),
  'POST /app-api/car/car-oil-register/getOilRegisterInfo'(call) {
    const rows = search('fuelings', fuelings, call)
    return { sumOilTimes: rows.length, sumOilVolumn: sum(rows, 'volume'), sumOilMoney: sum(rows, 'money') }
  },
  'POST /app-api/car/car-oil-register/get': ({ world, params }) => world.get('fuelings', params.id),

  'POST /app-api/car/car-water-register/create': create('waterings'),
  'POST /app-api/car/car-water-register/page': page('waterings', waterings),
  'POST /app-api/car/car-water-register/getWaterRegisterInfo'(call) {
    const rows = search('waterings', waterings, call)
    return { sumWaterTimes: rows.length, sumWaterAddition: sum(rows, 'waterAddition') }
  },
  'POST /app-api/car/car-water-register/get'({ world, params }) {
    // The photos are stored under the names used on creation and repeated here under those used
    // for showing. The answer is a new object, so the stored row does not gain the extra fields.
    const record = world.get('waterings', params.id)
    return { ...record, befroFileList: record.odoPreFileIdsList, afterFileList: record.waterAfterFileIdsList }
  },

  'POST /app-api/car/car-clear-register/create': create('loads'),
  'POST /app-api/car/car-clear-register/page': page('loads', loads),
  'POST /app-api/car/car-clear-register/getCarClearRegisterInfo'(call) {
    const rows = search('loads', loads, call)
    return { sumClearTimes: rows.length, sumClearWeight: sum(rows, 'weight') }
  },
  'POST /app-api/car/car-clear-register/get'({ world, params }) {
    const record = world.get('loads', params.id)
    return { ...record, fileIds: record.fileIdsList }
  },

  'GET /app-api/car/app-car-info/getCarAddElecRecordForApp': page('chargings', chargings),
  'GET /app-api/car/app-car-info/getCarAddElecRecordTitleForApp'(call) {
    const rows = search('chargings', chargings, call)
    return { addCount: rows.length, totalElec: sum(rows, 'addElec'), totalPrice: sum(rows, 'fee') }
  },
  'PUT /admin-api/car/machine/equipment-car-add-elec-record/update'({ world, params }) {
    // Entering the cost settles the charge: status 1 comes last and wins over a status among the
    // parameters.
    Object.assign(world.get('chargings', params.id), params, { status: 1 })
    return true
  },

  'GET /app-api/car/app-annual-detail/app-page': page('annual inspections', {
    ignore: ['tabType'],
    // Tab 3 shows everything and tab 2 the finished inspections; any other value, or none, shows
    // those still to be done.
    where: ({ annualInspectionStatus }, { params }) =>
      Number(params.tabType) === 3 || (annualInspectionStatus === '已年检') === (Number(params.tabType) === 2),
  }),
  'POST /app-api/car/app-annual-detail/create': ({ world, params }) =>
    inspect(world, world.add('annual inspections', {}), params),
  'PUT /app-api/car/app-annual-detail/update': ({ world, params }) =>
    inspect(world, world.get('annual inspections', params.id), params),

  'GET /app-api/car/app-insurance-detail/page': page('insurances'),
}

/** What arrives empty stays as it was. */
function inspect(world: World, record: Row, params: Row) {
  // Only the empty string is dropped. A zero, null or an empty list does replace the old value.
  const entered = Object.entries(params).filter(([, value]) => value !== '')
  const { id: assetId, typeName, driverUserName, userName, companyId } = world.find('cars', params.carId) ?? {}
  // The vehicle's fields follow the entered ones and win over them. The form code joins today's
  // date and the record's id, so the record must have its id before it gets here. Either route
  // leaves the inspection finished, which moves it from the open tab to tab 2.
  Object.assign(record, Object.fromEntries(entered), {
    assetId,
    typeName,
    driverUserName,
    userName,
    userTel: captainOf(world, companyId)?.mobile,
    annualInspectionStatus: '已年检',
    annualFormFlowCode: `NJ${date().replace(/-/g, '')}${record.id}`,
  })
  return record.id
}
