/*
 * Works out mileage, energy, water and completion from trips and registered amounts at the time of
 * each request. Trips are first gathered into one Work per vehicle and day, and consumptions gives
 * each vehicle one rate over all its trips; the reports then multiply the two. Fixed shares split
 * a day into working, running empty and standing, so figures in different reports agree as long as
 * they use the same constants. Nothing is stored here, and per keeps divisions by zero at 0.
 */
import dayjs from 'dayjs'
import { pageOf, sum } from './engine.ts'
import { hour, minute, time } from './times.ts'
import { listOf, type Call, type Row, type Routes, type World } from './world.ts'

/*
 * What the registers add up to: reports, statistics and curves all come from the trips, and from the fuel, the current,
 * the water and the refuse that was registered.
 */

export const per = (amount: number, whole: number) => (whole ? amount / whole : 0)
/**
 * Two decimals: 8.615 and a bit becomes 8.62. Most figures are rounded only when they enter a row,
 * so sums do not add up rounding errors.
 */
export const round = (value: number) => Math.round(100 * value) / 100

/**
 * A missing collectTime may be null, which dayjs takes as an invalid date, while undefined means
 * now. Somebody still out is therefore counted up to this moment, in fractions of an hour.
 */
const hoursOf = ({ outTime, collectTime }: Row) => dayjs(collectTime ?? undefined).diff(outTime, 'hour', true)
/** Kilometres in an hour, standing included. */
export const usualSpeed = 7
/** Who is under way has not read the odometer yet. */
const kilometresOf = (trip: Row) =>
  trip.collect ? Math.max(0, trip.collect.odometer - trip.out.odometer) : usualSpeed * hoursOf(trip)

/** A vehicle's day: its trips, and what it did on them. */
export interface Work {
  car: Row
  day: string
  /**
   * Taken from the last trip of the group, which is the first outing of the day as long as the
   * trips table has the latest first.
   */
  outTime: string
  /**
   * From the latest trip, so it is missing while that one is under way.
   */
  collectTime?: string
  /**
   * Added up over the trips, so the time between two outings does not count.
   */
  hours: number
  /**
   * Also a sum; for a trip under way it is an estimate from usualSpeed that grows with each
   * request.
   */
  kilometres: number
}

/** The days of all vehicles that went out within a span of time, the latest first. */
export function worksWithin(world: World, [from = '', to = '']: string[]): Work[] {
  // A Map keeps the order in which keys were added, so the days come out in the order of the trips
  // table.
  const days = new Map<string, Row[]>()
  for (const trip of world.table('trips')) {
    // Times are compared as text. Without an upper bound any trip lies after the empty text, so
    // the result is empty, not unlimited.
    if (!trip.out || trip.outTime < from || trip.outTime > to) continue
    // The day a trip went out decides, so one that ends after midnight belongs to the day it
    // began.
    const key = `${trip.outTime.slice(0, 10)} ${trip.assetId}`
    days.set(key, [...(days.get(key) ?? []), trip])
  }
  return [...days.values()].map((trips) => {
    const { outTime, assetId } = trips[trips.length - 1]!
    return {
      car: world.get('cars', assetId),
      day: outTime.slice(0, 10),
      outTime,
      collectTime: trips[0]!.collectTime,
      hours: sum(trips, hoursOf),
      kilometres: sum(trips, kilometresOf),
    }
  })
}

/** The litres or kWh of every vehicle for a kilometre: all that it was given over all that it drove. */
export function consumptions(world: World): Map<string, number> {
  // Takes in all registered amounts, not those of a span, because one filling lasts for several
  // days.
  const given = [...world.table('fuelings'), ...world.table('chargings')]
  const trips = world.table('trips').filter(({ out }) => out)
  return new Map(
    world.table('cars').map(({ id }) => {
      const own = ({ assetId }: Row) => assetId === id
      // A fueling has volume and a charging addElec, so each row gives whichever it has.
      const energy = sum(given.filter(own), ({ volume, addElec }) => volume ?? addElec)
      // A vehicle that never drove gets 0 and still has an entry, on which the callers rely when
      // they look up a rate without a check.
      return [id, per(energy, sum(trips.filter(own), kilometresOf))]
    }),
  )
}

/** A vehicle works on most of its way; it also drives to its roads and back, and stands now and then. */
export const workingWay = ({ typeNum }: Row) => 0.6 + (typeNum % 5) * 0.05
/**
 * What is left of the hours, 0.2, is driving without working; drivingOf works that share out from
 * these two.
 */
export const [workingTime, standingTime] = [0.65, 0.15]
/**
 * Also the time that servedOn spreads two rounds over, and how long a filling lasts in tankCurve.
 */
export const plannedHours = 4

/** Energy of a day, on the whole way, working and running empty, and each for 100 km. */
export function energyOf({ car, kilometres }: Work, perKilometre: number) {
  const total = kilometres * perKilometre
  const working = kilometres * workingWay(car)
  // Working costs more than its share of the way. For 10 km at 0.5 and a workingWay of 0.8, total
  // is 5, work 4.1 over 8 km and empty 0.9 over 2 km; for 100 km that is 50, 51.25 and 45.
  const work = total * (0.1 + 0.9 * workingWay(car))
  return {
    travel: total,
    work,
    empty: total - work,
    hundred: 100 * per(total, kilometres),
    hundredWork: 100 * per(work, working),
    hundredEmpty: 100 * per(total - work, kilometres - working),
  }
}

/**
 * Puts the ending on each name and rounds the value, so { travel: 5 } with Consume becomes
 * travelConsume: 5.
 */
const named = (figures: Record<string, number>, ending: string) =>
  Object.fromEntries(Object.entries(figures).map(([name, value]) => [`${name}${ending}`, round(value)]))

export const isCollecting = ({ car }: Work) => car.typeNum === 29

/** What both reports say of a day. Their energy is in litres, of which electric vehicles need none. */
function reportOf(work: Work, perKilometre: number): Row {
  // A powerType other than 1 turns the rate into 0, which makes all the Consume figures 0 without
  // leaving any out.
  const { car, hours, kilometres, outTime, collectTime } = work
  return {
    assetId: car.id,
    carNo: car.carNo,
    typeName: car.typeName,
    driverName: car.driverUserName,
    outTime,
    collectTime,
    planWorkTime: plannedHours,
    outTotalTime: round(hours),
    stopTime: round(hours * standingTime),
    totalTravelMileage: round(kilometres),
    avgWorkSpeed: round(per(kilometres * workingWay(car), hours * workingTime)),
    ...named(energyOf(work, car.powerType === 1 ? perKilometre : 0), 'Consume'),
  }
}

/** How far a vehicle has gone on a day, and how fast. */
export function drivingOf({ car, hours, kilometres }: Pick<Work, 'car' | 'hours' | 'kilometres'>) {
  // 28 km in 4 hours at a workingWay of 0.8 are 22.4 km working in 2.6 hours, 8.62 an hour, and
  // 5.6 km empty in 0.8 hours, 7 an hour.
  const working = kilometres * workingWay(car)
  return {
    outWorkTime: round(hours),
    travelMileage: round(kilometres),
    workMileage: round(working),
    emptyMileage: round(kilometres - working),
    avgTravelSpeed: round(per(working, hours * workingTime)),
    avgEmptySpeed: round(per(kilometres - working, hours * (1 - workingTime - standingTime))),
  }
}

/**
 * Without a key all vehicles stay in; with one, the number has to match exactly.
 */
export const sweepingWorks = ({ world, params }: Call) =>
  worksWithin(world, listOf(params.times)).filter(
    (work) => !isCollecting(work) && (!params.key || work.car.carNo === params.key),
  )

function sweepingReport(work: Work, perKilometre: number) {
  const { car, day, hours } = work
  const { workMileage, emptyMileage, avgEmptySpeed } = drivingOf(work)
  // Half of the 4 planned hours is not half a completion: only 0.65 of the time out counts as
  // work, so 4 hours out give 65, and the cap of 100 is reached after about 6.15 hours.
  return {
    ...reportOf(work, perKilometre),
    typeNum: car.typeNum,
    deviceNum: car.deviceNum,
    capUserName: car.userName,
    reportDate: day,
    realityWorkTime: round(hours * workingTime),
    totalWorkMileage: workMileage,
    emptyTravelMileage: emptyMileage,
    avgEmptySpeed,
    workCompletionRate: Math.min(100, round((100 * hours * workingTime) / plannedHours)),
    unloadedRate: round(100 * (1 - workingWay(car))),
  }
}

/**
 * The part of a trip that servedOn needs; a Work fits it as well, which is how collectingWorks can
 * pass its own.
 */
export interface Outing {
  outTime: string
  collectTime?: string
  carNumber?: string
}

/**
 * The first match in the table is taken, so with several outings on a day its order decides which.
 * Trips that have not gone out are passed over.
 */
export const outingOn = (world: World, assetId: unknown, day: string) =>
  world.every('trips').find((trip) => trip.assetId === assetId && trip.out && trip.outTime.startsWith(day)) as
    Outing | undefined

/** When one of the places of a line was served: twice on every outing, one place after the other. */
export function servedOn(outing: Outing | undefined, index: number, places: number) {
  if (!outing) return []
  const { outTime, collectTime } = outing
  // With 10 places, the first is served 0.2 and 2.2 hours after leaving and the last 2 and 4 hours
  // after. Moments that are not before the return, or before now while still out, are dropped.
  return [1, places + 1]
    .map((first) => dayjs(outTime).add((plannedHours * (first + index)) / (2 * places), 'hour'))
    .filter((moment) => moment.isBefore(collectTime ?? undefined))
}

export const collectingWorks = ({ world, params }: Call) =>
  worksWithin(world, listOf(params.times))
    .filter(isCollecting)
    .map((work) => {
      const points = listOf(world.find('lines', work.car.lineId)?.pointIds)
      // A point counts once, however many rounds reached it. With 10 points and a return after one
      // hour, the first 4 are collected: the fifth would fall exactly on the return.
      const collected = points.filter((_, index) => servedOn(work, index, points.length).length)
      return { ...work, planned: points.length, collected: collected.length }
    })

function collectingReport(world: World, work: ReturnType<typeof collectingWorks>[number], perKilometre: number) {
  const { car, day, planned, collected, kilometres } = work
  const loads = world.table('loads').filter(({ assetId, clearDate }) => assetId === car.id && clearDate.startsWith(day))
  // A line without points gives a completion of 0. avgWasteConsume is energy for 1000 units of
  // weight: 20 over a weight of 5000 gives 4, and a day without loads gives 0. It uses the rate
  // whatever the vehicle runs on.
  return {
    ...reportOf(work, perKilometre),
    driverPhone: car.driverPhone,
    planCollectPoint: planned,
    realityCollectPoint: collected,
    workCompletionRate: round(100 * per(collected, planned)),
    avgWasteConsume: round(per(1000 * kilometres * perKilometre, sum(loads, 'weight'))),
  }
}

/**
 * No model asked for means that all fit.
 */
const isOfModel = (car: Row, modelId: unknown) => !modelId || car.modelId === modelId

function energyRows({ world, params }: Call) {
  const rates = consumptions(world)
  // carModelType is compared as text and has to be there, since litres and kWh must not be mixed
  // in one list.
  return worksWithin(world, listOf(params.times))
    .filter(({ car }) => String(car.powerType) === params.carModelType && isOfModel(car, params.carModelId))
    .map((work) => {
      const { car, day, kilometres } = work
      // Vehicles with a rate of 0 are left out, or those that never drove would pull the average
      // down. The vehicle itself is part of it.
      const same = world.table('cars').filter(({ id, modelId }) => modelId === car.modelId && rates.get(id))
      const sameModel =
        100 *
        per(
          sum(same, ({ id }) => rates.get(id)),
          same.length,
        )
      const energy = energyOf(work, rates.get(car.id)!)
      // In percent above the average: 44 against 40 gives 10, which is over the limit of 5 and is
      // reported as high. Using less than the average gives 0, not a negative figure.
      const exceedSameModel = Math.max(0, 100 * per(energy.hundred - sameModel, sameModel))
      return {
        assetId: car.id,
        carModelId: car.modelId,
        carNo: car.carNo,
        typeName: car.typeName,
        carModel: car.specCode,
        equipmentNo: car.equipmentNo,
        equipmentOnline: car.carStatus,
        status: exceedSameModel > 5 ? '能耗偏高' : '正常',
        reportDate: day,
        travelMileage: round(kilometres),
        workMileage: round(kilometres * workingWay(car)),
        assistantEmptyConsume: round(work.hours * standingTime),
        ...named({ ...energy, sameModel, exceedSameModel }, car.powerType === 1 ? 'Consume' : 'EleConsume'),
      }
    })
}

/** The days of a month on which the vehicle drove, beside the average of its kind in its company and in all of them. */
function energyCurve({ world, params }: Call) {
  const rates = consumptions(world)
  const { companyId, modelId } = world.get('cars', params.id)
  // Compared as text, day 32 lies after any time on the 31st, so the bounds hold for months of any
  // length.
  const works = worksWithin(world, [params.time, `${params.time}-32`]).filter(({ car }) => car.modelId === modelId)
  const energy = ({ car, kilometres }: Work) => kilometres * rates.get(car.id)!
  // An average for one vehicle on one day it drove, not weighted by kilometres; no works give 0.
  const average = (some: Work[]) => round(per(sum(some, energy), some.length))
  // Works come latest first and a curve runs forward. filter has made a new array, so reverse
  // leaves works in its order for the lookups below.
  return works
    .filter(({ car }) => car.id === params.id)
    .reverse()
    .map((own) => {
      const same = works.filter(({ day }) => day === own.day)
      return {
        timeNum: own.day.slice(5),
        value: round(energy(own)),
        companyValue: average(same.filter(({ car }) => car.companyId === companyId)),
        tenantValue: average(same),
        mileage: round(own.kilometres),
      }
    })
}

/** The water that vehicles took in on a day is what they used on it. */
export function waterRows({ world, params }: Call) {
  const [from = '', to = ''] = listOf(params.times)
  const works = worksWithin(world, [from, to])
  const waterings = world.table('waterings')
  return world
    .table('cars')
    .filter((car) => isOfModel(car, params.carModelId))
    .flatMap((car) => {
      const own = waterings.filter(({ assetId }) => assetId === car.id)
      const tonnes = (rows: Row[]) => sum(rows, 'waterAddition') / 1000
      // Amounts are in litres and are turned into tonnes by dividing by 1000.
      const water = tonnes(own.filter(({ waterDate }) => waterDate >= from && waterDate <= to))
      // Returning an empty list drops the vehicle from the rows through flatMap.
      if (!water) return []
      // Takes a single day's work and dates the row by the start of the span, so the span is
      // expected to cover one day. A vehicle that took water without going out has 0 kilometres,
      // and per then keeps its rates at 0.
      const { kilometres = 0, hours = 0 } = works.find((work) => work.car.id === car.id) ?? {}
      const workMileage = kilometres * workingWay(car)
      // avgUseWater looks at all fillings, not those of the span: 12 tonnes on 2 different days
      // give 6, however many fillings there were.
      return {
        carNo: car.carNo,
        typeName: car.typeName,
        carModel: car.specCode,
        equipmentNo: car.equipmentNo,
        reportDate: from.slice(0, 10),
        travelMileage: kilometres,
        workMileage,
        workWaterConsume: water,
        perConsume: per(water, workMileage),
        hourConsume: per(water, hours * workingTime),
        avgUseWater: per(tonnes(own), new Set(own.map(({ waterDate }) => waterDate.slice(0, 10))).size),
      }
    })
}

/** A reading every five minutes, from the first filling of the day until the tank is empty again, four hours later. */
function tankCurve({ world, params }: Call) {
  const [from = '', to = ''] = listOf(params.times)
  const car = world.every('cars').find(({ equipmentNo }) => equipmentNo === params.equipmentNo)
  const fillings = world
    .table('waterings')
    .filter(({ assetId, waterDate }) => assetId === car?.id && waterDate >= from && waterDate <= to)
    .map(({ waterDate, waterAddition }) => ({ begun: dayjs(waterDate).valueOf(), litres: Number(waterAddition) }))
  const begins = fillings.map(({ begun }) => begun)
  const lasting = plannedHours * hour
  // The curve stops at the earliest of now, the end of the span and four hours after the last
  // filling. Without fillings, max gives minus infinity and min below gives infinity, so the loop
  // never runs, and an unknown vehicle ends as an empty list.
  const end = Math.min(Date.now(), dayjs(to).valueOf(), Math.max(...begins) + lasting)
  const readings: Row[] = []
  for (let moment = Math.min(...begins); moment <= end; moment += 5 * minute) {
    // Each filling runs out evenly by itself and they are added: 8000 litres are 6000 after one
    // hour, and a second filling then comes on top with its own four hours.
    const carWater = sum(fillings, ({ begun, litres }) =>
      moment < begun ? 0 : litres * Math.max(0, 1 - (moment - begun) / lasting),
    )
    // The share of the full tank on a scale of 1200: 6000 of 8000 litres give 900.
    const carWaterRaw = (1200 * carWater) / car!.waterCapacity
    // time takes a distance from now, so the moment is turned into one first.
    readings.push({ sendTime: time(moment - Date.now()), carWaterRaw, carWater: Math.round(carWater) })
  }
  return readings
}

const machinework = 'GET /admin-api/report/bigscreen/machinework'

export const statisticRoutes: Routes = {
  [`${machinework}/getCleanCarListForApp`](call) {
    // Worked out once for a request, since it goes through all trips and amounts for each vehicle.
    const rates = consumptions(call.world)
    return pageOf(
      sweepingWorks(call).map((work) => sweepingReport(work, rates.get(work.car.id)!)),
      call.params,
    )
  },
  [`${machinework}/getCarTitleForApp`](call) {
    const works = sweepingWorks(call)
    // The sums are made from unrounded kilometres, so they can differ a little from adding up the
    // rows of the list.
    return {
      totalMileage: round(sum(works, 'kilometres')),
      totalWorkMileage: round(sum(works, ({ car, kilometres }) => kilometres * workingWay(car))),
    }
  },
  [`${machinework}/getCollectCarListForApp`](call) {
    const rates = consumptions(call.world)
    return pageOf(
      collectingWorks(call).map((work) => collectingReport(call.world, work, rates.get(work.car.id)!)),
      call.params,
    )
  },
  // A point served by two vehicles or on two days counts twice here.
  [`${machinework}/getCollectCarTitleForApp`]: (call) => ({
    totalPoint: sum(collectingWorks(call), 'collected'),
  }),

  // The Map leaves one entry for each modelId; if vehicles of a model differ in specCode, the last
  // one's name is kept.
  [`${machinework}/getCarModelType`]: ({ world }) => [
    ...new Map(world.table('cars').map(({ modelId: id, specCode: name }) => [id, { id, name }])).values(),
  ],
  [`${machinework}/getCarEnergyConsumeByTypeForApp`]: (call) => pageOf(energyRows(call), call.params),
  'GET /app-api/car/app-car-info/getCarEnergyAnalysisForApp': energyCurve,

  [`${machinework}/getCarWaterConsumeDetailForApp`]: (call) => pageOf(waterRows(call), call.params),
  [`${machinework}/getCarWaterConsumeTitleForApp`](call) {
    const rows = waterRows(call)
    const totalConsume = sum(rows, 'workWaterConsume')
    // Total over total, not the average of the rows: 6 tonnes on 10 km and 2 on 30 km give 8 / 40
    // = 0.2.
    return {
      totalConsume,
      consume: per(totalConsume, sum(rows, 'workMileage')),
    }
  },
  [`${machinework}/getWaterConsumeCurveForApp`]: tankCurve,
}
