/*
 * Works out the figures of a vehicle dashboard anew for each request from the tables of the world,
 * without state of its own. Most of them start from the works that worksWithin finds for some
 * times, which are then summed, weighted by the shares workingTime and workingWay, or grouped by
 * model. Where a report from statistics.ts is reused for today, it gets the call with its params
 * replaced, so nothing that the caller asked for narrows it. Other routes tell the state of
 * stations and their bins, or of a single vehicle, for which a handler of the driving routes is
 * called directly.
 */
import dayjs from 'dayjs'
import { collectPoints, drivingRoutes, lastFix } from './driving.ts'
import { pageOf, sum } from './engine.ts'
import { captainOf } from './people.ts'
import {
  collectingWorks,
  consumptions,
  energyOf,
  isCollecting,
  per,
  plannedHours,
  round,
  standingTime,
  sweepingWorks,
  waterRows,
  type Work,
  workingTime,
  workingWay,
  worksWithin,
} from './statistics.ts'
import { date, day } from './times.ts'
import { listOf, type Call, type Row, type Routes, type World } from './world.ts'

/* The dashboard of the vehicles counts what they have registered, the same rows that the lists behind it show. */

const today = () => [`${date()} 00:00:00`, `${date()} 23:59:59`]
const worksToday = (world: World) => worksWithin(world, today())
/**
 * Moments are texts that begin with their day, so a prefix is enough. A missing moment gives
 * undefined, which the filters take as a no.
 */
const isToday = (moment?: string) => moment?.startsWith(date())

/** How much of its planned work a vehicle has done. */
const progress = ({ hours }: Work) => Math.min(1, (hours * workingTime) / plannedHours)

const kilometresOf = (works: Work[]) => sum(works, 'kilometres')
/**
 * The working share depends on the car, so it has to be applied work by work and not to the total.
 */
const workingKilometresOf = (works: Work[]) => sum(works, ({ car, kilometres }) => kilometres * workingWay(car))

/** What the vehicles of one kind of power have used today. */
function energyCount(world: World, powerType: number, name: string) {
  // The rates are looked up by car id, and the assertion below counts on an entry for each car
  // that has a work today.
  const rates = consumptions(world)
  const used = worksToday(world)
    .filter(({ car }) => car.powerType === powerType)
    .map((work) => energyOf(work, rates.get(work.car.id)!))
  // The empty part goes out under two names: invalidOilNum for the amount, emptyOilNumRate for its
  // share of the total.
  const [total, work, empty] = (['travel', 'work', 'empty'] as const).map((part) => sum(used, (one) => one[part]))
  return {
    [`dayTotal${name}Num`]: total,
    [`work${name}Num`]: work,
    [`invalid${name}Num`]: empty,
    [`work${name}NumRate`]: per(work!, total!),
    [`empty${name}NumRate`]: per(empty!, total!),
  }
}

/**
 * The codes are compared with alarmType by strict equality, so they have to stay texts. A type
 * without alarms today still gets its field, as 0.
 */
const alarmFields: Record<string, string> = {
  oilExceptionAlarmCount: '1',
  exceptionStopAlarmCount: '2',
  offlineAlarmCount: '3',
  accOpenStopAlarmCount: '4',
  overSpeedAlarmCount: '5',
  safetyAlarmCount: '6',
  equipmentAlarmFenceInOut: '7',
  rapidModerateCount: '8',
}

function ranking({ world, params }: Call) {
  const rates = consumptions(world)
  const rows = worksToday(world)
    .filter(({ car }) => String(car.powerType) === params.carModelType)
    .map((work) => ({
      carNo: work.car.carNo,
      carTypeName: work.car.typeName,
      workMileage: work.kilometres * workingWay(work.car),
      workPer: energyOf(work, rates.get(work.car.id)!).hundredWork,
    }))
  // A missing queryType becomes NaN and, like 0, ranks by mileage; any other number ranks by
  // consumption per distance worked.
  const field = Number(params.queryType) ? 'workPer' : 'workMileage'
  return rows.sort((one, other) => other[field] - one[field]).slice(0, 10)
}

/** Months without a trip, and the kinds of vehicles, by their codes. */
const idleMonths: Record<string, number> = { 1: 3, 2: 6, 3: 12 }
const extendTypes: Record<string, number[]> = { 1: [27, 30, 31], 2: [28], 3: [29] }

function idleCars({ world, params }: Call) {
  const lastReturns = new Map<string, string>()
  // The first trip met for a car wins, so this relies on the table having the newest trips first.
  // A trip that has not ended counts by its outTime.
  for (const { assetId, collectTime, outTime } of world.table('trips')) {
    if (!lastReturns.has(assetId)) lastReturns.set(assetId, collectTime ?? outTime)
  }
  // The limit is a bare day and is compared as text, so it sorts before every moment of that same
  // day: a car that returned on it is not idle yet.
  const limit = dayjs().subtract(idleMonths[params.queryType]!, 'month').format('YYYY-MM-DD')
  return world
    .table('cars')
    .map((car): Row => ({ ...car, collectTime: lastReturns.get(car.id) }))
    .filter(({ collectTime, typeNum }) => {
      // An extendType that is not listed lets all kinds through. A car without any trip has no
      // collectTime, and comparing undefined with a text is false, so it does not appear.
      const kinds = extendTypes[params.extendType]
      return collectTime < limit && (!kinds || kinds.includes(typeNum))
    })
    .map((car) => ({ ...car, carTypeName: car.typeName, carModelName: car.specCode, carModelCode: car.specCode }))
}

/** Hours and percent of some outings. */
function timesOf(works: Work[]): Row {
  // The finish ratio is the mean of the single progresses, each capped at 1, so a long outing
  // cannot make up for a short one: 1 and 0.5 give 75 percent. Unloaded time is what neither work
  // nor standing accounts for.
  const hours = sum(works, (work) => work.hours)
  return {
    totalPlanWorkTime: plannedHours * works.length,
    totalOutTotalTime: round(hours),
    totalRealityWorkTime: round(hours * workingTime),
    unloadedTime: round(hours * (1 - workingTime - standingTime)),
    timeFinishRatio: round(per(100 * sum(works, progress), works.length)),
    timeRatio: round(per(100 * hours * workingTime, hours)),
  }
}

/**
 * Groups come in the order in which their keys first turn up, and none is empty, which is why
 * callers read own[0] without a test.
 */
const groupBy = <T>(rows: readonly T[], keyOf: (row: T) => string) => {
  const groups = new Map<string, T[]>()
  for (const row of rows) groups.set(keyOf(row), [...(groups.get(keyOf(row)) ?? []), row])
  return [...groups.values()]
}

function modelTimes({ world, params }: Call) {
  const works = worksWithin(world, listOf(params.times))
  // Day and type are taken from the first work of the model, so over several days reportDate names
  // just one of them. The average is per work, not per car.
  return groupBy(works, ({ car }) => car.modelId).map((own) => ({
    carModelId: own[0]!.car.modelId,
    carModelName: own[0]!.car.specCode,
    reportDate: own[0]!.day,
    type: isCollecting(own[0]!) ? 2 : 1,
    ...timesOf(own),
    avgUseTime: round(per(sum(own, 'hours'), own.length)),
  }))
}

/**
 * The detail list and its title both use this filter, so the totals above match the rows below.
 * Without a carModelId all models count.
 */
const outings = ({ world, params }: Call) =>
  worksWithin(world, listOf(params.times)).filter(({ car }) => !params.carModelId || car.modelId === params.carModelId)

/** The water of the last days, by model. */
const modelWater = (call: Call) =>
  Array.from({ length: 14 }, (_, index) => date(-index * day)).flatMap((workDay) => {
    // Each day, from today backwards, is a report of its own. The caller's params are left out
    // here and only serve the paging at the end.
    const rows = waterRows({ ...call, params: { times: [`${workDay} 00:00:00`, `${workDay} 23:59:59`] } })
    return groupBy(rows, ({ carModel }) => carModel).map((own) => {
      // Dividing a row's water by its hourly rate gives back its hours, so the hourly figure is
      // weighted by time. Rows of 6 at 2 an hour and 4 at 4 an hour make 10 in 4 hours, hence 2.5,
      // where the mean of the rates would be 3.
      const water = sum(own, 'workWaterConsume')
      // The rows carry the name of the model but no id, so the id comes from the first car whose
      // specCode is that name; one has to exist.
      const [first] = own
      return {
        carModelId: call.world.table('cars').find(({ specCode }) => specCode === first!.carModel)!.modelId,
        carModelName: first!.carModel,
        reportDate: workDay,
        workWaterConsume: water,
        perConsume: per(water, sum(own, 'workMileage')),
        hourConsume: per(
          water,
          sum(own, ({ workWaterConsume, hourConsume }) => per(workWaterConsume, hourConsume)),
        ),
        avgUseWater: sum(own, 'avgUseWater'),
      }
    })
  })

/** Buried bins tell how full they are; a station is as full as the fullest of them. */
function bucketsOf({ id, equipmentName }: Row, index: number) {
  return index % 4
    ? []
    : [1, 2].map((number) => {
        // Runs from 0.4 to 2.3, and a smaller value means a fuller bin. At index 0 the first bin
        // gets 0.4 + 5 / 10 = 0.9, status 1, and the second 0.4 + 10 / 10 = 1.4, status 0.
        const useDeep = round(0.4 + ((index * 7 + number * 5) % 20) / 10)
        return {
          assetName: `${equipmentName}${number}号桶`,
          assetCode: `SM-${id}-${number}`,
          overflowStatus: useDeep < 0.6 ? 2 : useDeep < 1 ? 1 : 0,
          useDeep,
        }
      })
}

function stationsOf(world: World): Row[] {
  const stations = world.table('sites').filter(({ assetExtend }) => assetExtend === 9)
  // A station's state hangs on its position in this list, so the route for a single station builds
  // the whole list too and picks from it; otherwise the two could disagree.
  return stations.map((station, index) => {
    const deepBucketList = bucketsOf(station, index)
    // The 0 keeps stations without bins from getting -Infinity. Index 8, 31 and so on are -1
    // whatever their bins say.
    const overflowStatus = index % 23 === 8 ? -1 : Math.max(0, ...deepBucketList.map((bin) => bin.overflowStatus))
    return { ...station, deepBucketList, overflowStatus, picStatus: index % 3 ? 0 : 1 }
  })
}

/** How much of today's work on each road of a kind of line has been done. */
function roadRates({ world, params }: Call) {
  // Anything but 1, a missing type included, selects the lines of type 2.
  const workType = Number(params.type) === 1 ? '1' : '2'
  const rates = new Map<string, number>()
  for (const work of worksToday(world)) {
    const line = world.find('lines', work.car.lineId)
    if (line?.workType !== workType) continue
    // Vehicles that share a road do not add up, the furthest counts: 0.4 and 0.7 give 0.7, so a
    // rate stays within 1. Roads without any work today are left out.
    for (const id of listOf(line.roadSectionIds)) rates.set(id, Math.max(rates.get(id) ?? 0, progress(work)))
  }
  return [...rates].map(([roadItemId, rate]) => ({ roadItemId, rate }))
}

const machinework = 'GET /admin-api/report/bigscreen/machinework'

export const machineBoardRoutes: Routes = {
  [`${machinework}/getCarResources`]({ world }) {
    const kinds = groupBy(world.table('cars'), ({ typeName }) => typeName)
    return {
      totalCount: world.table('cars').length,
      bigScreenCarDetailCountVOList: kinds.map((own) => ({ name: own[0]!.typeName, count: own.length })),
    }
  },
  [`${machinework}/getCarAttendance`]({ world }) {
    const cars = world.table('cars')
    // A set, so that a vehicle with several plan items today is needed only once.
    const planned = new Set(
      world
        .table('car plan items')
        .filter(({ workDay }) => workDay === date())
        .map(({ assetId }) => assetId),
    )
    const onLineCount = cars.filter(({ carStatus }) => carStatus === 1).length
    // Vehicles that are out without a plan do not count as real attendance; being online has
    // nothing to do with the plan.
    return {
      needCount: planned.size,
      realCount: worksToday(world).filter(({ car }) => planned.has(car.id)).length,
      noCount: cars.length - planned.size,
      onLineCount,
      offLineCount: cars.length - onLineCount,
    }
  },
  // The report behind it is about the vehicles that clean roads.
  [`${machinework}/getCarMileage`](call) {
    const works = sweepingWorks({ ...call, params: { times: today() } })
    // Both sums run over the same works, so the difference is the empty way and the two parts make
    // up the day's mileage.
    const [total, working] = [kilometresOf(works), workingKilometresOf(works)]
    return {
      planCompleteRate: per(sum(works, progress), works.length),
      dayEmptyMileageRate: per(total - working, total),
      dayMileage: total,
      dayWorkMileage: working,
      dayEmptyMileage: total - working,
    }
  },
  [`${machinework}/getCollectionAndTransportation`](call) {
    const works = collectingWorks({ ...call, params: { times: today() } })
    // Taken from all works of today, not just the collecting ones. 500 electric kilometres save
    // 0.9 * 500 / 1000 = 0.45 tonnes.
    const electric = worksToday(call.world).filter(({ car }) => car.powerType === 2)
    return {
      totalPoint: sum(works, 'planned'),
      finishPoint: sum(works, 'collected'),
      clearingVolume: sum(
        call.world.table('loads').filter(({ clearDate }) => isToday(clearDate)),
        'weight',
      ),
      // A lorry blows out nearly a kilogram for each kilometre.
      reduceEmission: round((0.9 * kilometresOf(electric)) / 1000),
    }
  },
  [`${machinework}/getWorkTimeForApp`]({ world }) {
    const works = worksToday(world)
    const outWorkTime = sum(works, 'hours')
    // The ratios here are fractions, while timesOf gives percent. Without works, timeRatio is 0
    // instead of the fixed share.
    return {
      planTime: plannedHours * works.length,
      outWorkTime: round(outWorkTime),
      workTime: round(outWorkTime * workingTime),
      timeRatio: works.length && workingTime,
      timeFinishRatio: per(sum(works, progress), works.length),
    }
  },
  // Each count puts its name into all of its keys, so the second spread overwrites nothing of the
  // first.
  [`${machinework}/getWorkConsumeHeadCount`]: ({ world }) => ({
    ...energyCount(world, 1, 'Oil'),
    ...energyCount(world, 2, 'Elec'),
  }),
  [`${machinework}/getWorkWaterHeadCount`](call) {
    const rows = waterRows({ ...call, params: { times: today() } })
    const water = sum(rows, 'workWaterConsume')
    // Only vehicles with a water row lend their kilometres and hours, otherwise those that use no
    // water would lower both averages.
    const works = worksToday(call.world).filter(({ car }) => rows.some(({ carNo }) => carNo === car.carNo))
    const [dayMileage, workTime] = [workingKilometresOf(works), workingTime * sum(works, 'hours')]
    return {
      dayTotalWaterNum: water,
      oneKilometerWaterNum: per(water, dayMileage),
      oneHourWaterNum: per(water, workTime),
      dayMileage,
      workTime,
    }
  },
  [`${machinework}/getCarAlarmCount`]({ world }) {
    const alarms = world.table('car alarms').filter(({ beginTime }) => isToday(beginTime))
    return Object.fromEntries(
      Object.entries(alarmFields).map(([field, type]) => [
        field,
        alarms.filter(({ alarmType }) => alarmType === type).length,
      ]),
    )
  },
  [`${machinework}/getOtherInfoForApp`]({ world }) {
    const chargings = world.table('chargings').filter(({ beginTime }) => isToday(beginTime))
    const fuelings = world.table('fuelings').filter(({ oilTime }) => isToday(oilTime))
    return {
      chargeCount: chargings.length,
      chargeTime: sum(chargings, 'chargeTimeLength'),
      chargeTotalNum: sum(chargings, 'addElec'),
      oilCount: fuelings.length,
      oilTotalNum: sum(fuelings, 'volume'),
    }
  },
  [`${machinework}/getRankingForApp`]: ranking,
  [`${machinework}/getCarListForApp`]: (call) => pageOf(idleCars(call), call.params),
  [`${machinework}/getCarTimeByTypeForApp`]: (call) => pageOf(modelTimes(call), call.params),
  // Each outing goes through timesOf as a list of one, so its row follows the same formulas as the
  // row of its model.
  [`${machinework}/getCarTimeDetailForApp`]: (call) =>
    pageOf(
      outings(call).map((work) => ({
        carNo: work.car.carNo,
        assetId: work.car.id,
        deviceNum: work.car.deviceNum,
        typeNum: work.car.typeNum,
        reportDate: work.day,
        outTime: work.outTime,
        collectTime: work.collectTime,
        ...timesOf([work]),
      })),
      call.params,
    ),
  [`${machinework}/getCarTimeDetailTitleForApp`](call) {
    const works = outings(call)
    return { useTime: sum(works, 'hours'), mileage: kilometresOf(works) }
  },
  [`${machinework}/getCarWaterConsumeByTypeForApp`]: (call) => pageOf(modelWater(call), call.params),

  'GET /admin-api/master/sanitation/list-point-picStatus'({ world }) {
    // The keys of the answer differ from the type codes behind them: 7 holds the sites of code 6,
    // 8 those of code 5, and 11 those of code 8.
    const sitesOf = (code: string) => world.table('sites').filter(({ typeCode }) => typeCode === code)
    return { 12: stationsOf(world), 7: sitesOf('6'), 8: sitesOf('5'), 11: sitesOf('8') }
  },
  'GET /admin-api/master/sanitation/getWorkSanitation1'({ world, params }) {
    const station = stationsOf(world).find(({ id }) => id === params.id)
    if (!station) return undefined
    const line = world.table('lines').find(({ pointIds }) => listOf(pointIds).includes(params.id))
    const car = world.table('cars').find(({ lineId }) => lineId === line?.id)
    // The visits are found by way of the line that has the station among its points and the first
    // car on that line. If there is no such car, or the station is not among its points, the work
    // list is empty. A stopTime of 5 goes out as 300.
    const { inOutRecord = [] } = (car && collectPoints(world, car).find(({ id }) => id === params.id)) ?? {}
    return {
      ...station,
      deviceList: station.deepBucketList,
      workList: inOutRecord.map((visit: Row) => ({ ...visit, stopTime: visit.stopTime * 60 })),
    }
  },
  'GET /admin-api/asset/info/getCarTypeList': ({ world }) =>
    world.table('cars').map((car) => {
      // A car without a fix is still listed, with lat and lng undefined.
      const { lat, lon: lng } = lastFix(car)?.geoPoint ?? {}
      return {
        assetId: car.id,
        name: car.carNo,
        typeNum: car.typeNum,
        deviceStatus: car.carStatus === 1 ? 1 : 5,
        lat,
        lng,
      }
    }),
  [`${machinework}/getRoadItemWorkMileage`]: roadRates,
  'GET /admin-api/report/bigscreen/asset/getCarInfoById'(call) {
    const car = call.world.get('cars', call.params.id)
    // The handler is looked up by its route, so renaming that key in driving.ts breaks this call.
    // It is given the deviceNum of the car, as the request here only has an id.
    const situation = drivingRoutes['GET /admin-api/asset/info/getCarWorkSituation']!({
      ...call,
      params: { ...call.params, deviceNum: car.deviceNum },
    }) as Row
    // An online car is 1 when its last fix has a speed, and 3 when the speed is 0 or there is no
    // fix; an offline one has no workStatus.
    const fix = lastFix(car)
    // A tracker knows its place to six decimals.
    const degrees = (value?: number) => value && Number(value.toFixed(6))
    // What follows the two spreads replaces fields of the same name: supplier, driver and user go
    // out as JSON texts of id and name. Without a driver, driverUserId keeps the empty value of
    // driverId.
    const captain = captainOf(call.world, car.companyId)
    return {
      ...car,
      ...situation,
      carAlarmCount: call.world
        .table('car alarms')
        .filter(({ carNo, beginTime }) => carNo === car.carNo && isToday(beginTime)).length,
      workStatus: car.carStatus === 1 ? (fix?.speed ? 1 : 3) : undefined,
      avgWorkSpeed: situation.avgTravelSpeed,
      supplierId: JSON.stringify({ id: 1, name: '徐工环境' }),
      gpsSupplierId: '北斗星通',
      driverUserId: car.driverId && JSON.stringify({ id: car.driverId, name: car.driverUserName }),
      userId: JSON.stringify({ id: captain.id, name: captain.realName }),
      empCompanyName: captain.companyName,
      lat: degrees(fix?.geoPoint.lat),
      lng: degrees(fix?.geoPoint.lon),
      gpsSendTime: fix?.sendTime,
    }
  },
}
