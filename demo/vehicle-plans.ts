/*
 * Keeps the daily plan of which vehicle goes out with which driver, shift and line, and answers
 * the requests that read, set, move or cancel it. The plan is made up when somebody first looks
 * into its table; from then on the handlers change those rows. They find them through one filter
 * over a span of days and replace them through `assign`, which keeps one row for each vehicle and
 * day. New lines are made in two steps: stretches and points are recorded first, and the line is
 * then created from the ids of those records.
 */
import dayjs from 'dayjs'
import { page, remove } from './engine.ts'
import { isFiled } from './filings.ts'
import { outingOn, servedOn } from './statistics.ts'
import type { CarPlanItem, Table } from './tables.ts'
import { days } from './times.ts'
import { carsInUse } from './vehicles.ts'
import { listOf, type Call, type Handler, type Row, type Routes, type World } from './world.ts'

/** How far back the work of the vehicles is known. */
export const daysBack = 70
/** What a day begins with in every company, so that its statistics have something of each kind from then on. */
const nightWork = [28, 29, 31]

/** Vehicles in use go out on their usual line every day for which neither they nor their driver are filed. */
export const planVehicles = (world: World) =>
  world.fillLater(['car plan items'], () => {
    // `world` is the one that `planVehicles` was given, not the company's view whose look sets off
    // the filling, so the plan does not depend on who asks first.
    const shifts = world.table('shifts')
    const cars = carsInUse(world)
    // One vehicle of each kind in each company takes the first shift if its kind is in
    // `nightWork`. The others are spread by the digits of their id: with five shifts, `car17` gets
    // index 17 % 5 = 2. There has to be at least one shift.
    const isFirst = (car: Row) =>
      car === cars.find(({ companyId, typeNum }) => companyId === car.companyId && typeNum === car.typeNum)
    // Nobody drives two vehicles at once.
    const usual = cars.map((car) => ({
      car,
      shift: shifts[nightWork.includes(car.typeNum) && isFirst(car) ? 0 : car.id.slice(3) % shifts.length]!,
    }))
    const planned = days(daysBack, 30).flatMap((workDay) =>
      usual.flatMap(({ car, shift }): CarPlanItem[] => {
        const { id: assetId, driverId, workTypes: workType, lineId } = car
        const { id: classesSetupId } = shift
        // The id has the same form as in `assign`, so a vehicle has one id for a day whichever way
        // its plan came about.
        const item = { id: `${assetId}-${workDay}`, assetId, workDay, driverId, classesSetupId, workType, lineId }
        return isFiled(world, item, workDay) ? [] : [item]
      }),
    )
    world.fill('car plan items', planned)
  })

/** What some days hold for those who are named in a field. */
const itemsOf = (world: World, field: 'assetId' | 'driverId' | 'lineId', ids: unknown, { startTime, endTime }: Row) =>
  world
    .every('car plan items')
    .filter((item) => listOf(ids).includes(item[field]) && item.workDay >= startTime && item.workDay <= endTime)

/**
 * The rows have to be the stored objects themselves, since `remove` looks for them by identity.
 * They also have to come in a list of their own, as `itemsOf` returns it, because the table
 * shrinks during the loop.
 */
const free = (world: World, gone: readonly CarPlanItem[]) =>
  gone.forEach((item) => world.remove('car plan items', item))

/** A vehicle is out once a day: another plan takes the place of the first one. */
function assign(world: World, { assetId, workDay, ...work }: Omit<CarPlanItem, 'id'>) {
  // Both ends of the span count, so the same day twice means just that day.
  free(world, itemsOf(world, 'assetId', assetId, { startTime: workDay, endTime: workDay }))
  // `add` spreads the row over its defaults, so this id wins over a running number.
  world.add('car plan items', { id: `${assetId}-${workDay}`, assetId, workDay, ...work })
}

function show(item: Row, { world }: Call): Row {
  // A plan whose vehicle is gone is refused here, while a missing line or driver only leaves its
  // fields empty.
  const car = world.get('cars', item.assetId)
  const line = world.find('lines', item.lineId)
  // `find` also knows staff who have left, so old plans keep the name of their driver.
  const driver = world.find('staff', item.driverId)
  return {
    ...item,
    workDayStr: item.workDay,
    carNo: car.carNo,
    typeName: car.typeName,
    typeNum: car.typeNum,
    deviceNum: car.deviceNum,
    deviceStatus: car.carStatus === 1 ? 1 : 5,
    classesSetupName: world.find('shifts', item.classesSetupId)?.name,
    lineName: line?.lineName,
    lineWorkType: Number(line?.workType ?? item.workType),
    driverNmae: driver?.realName,
    driverTel: driver?.mobile,
  }
}

/** The stretches or stations of a line; those of a day tell how often they have been served. */
const partsOf =
  (table: Table, field: string, show: (part: Row) => Row): Handler =>
  ({ world, params }) => {
    const isMeant = ({ lineId, workDay }: CarPlanItem) => lineId === params.id && workDay === params.reportDay
    // If several vehicles are planned on the line that day, the first match in the table decides
    // whose outing is counted.
    const outing = outingOn(world, world.every('car plan items').find(isMeant)?.assetId, params.reportDay)
    return world.some(table, world.get('lines', params.id)[field]).map((part, index, { length }) => {
      // Index and length count only the parts that were found: if the second of three ids is
      // unknown, the third part is index 1 of 2.
      const alreadyCollectionCount = servedOn(outing, index, length).length
      return show({ ...part, planCollectionCount: 2, alreadyCollectionCount })
    })
  }

/** The platform keeps a record of its own for every stretch or station that a new line is made of. */
const takeParts =
  (table: Table): Handler =>
  ({ world, params: { type: _, ids, ...list } }) =>
    listOf(ids ?? Object.values(list)).map((partId) => world.add(table, { partId }))

/**
 * Turns the ids of recorded parts into the ids of the stretches or stations behind them, joined by
 * commas as `listOf` splits them again. Unknown ids drop out, and no ids give an empty text.
 */
const partIds = (world: World, table: Table, ids: unknown) =>
  world
    .some(table, ids)
    .map(({ partId }) => partId)
    .join()

export const vehiclePlanRoutes: Routes = {
  'GET /app-api/car/app-scheduling-plan-item/page': page('car plan items', { show }),
  'POST /admin-api/car/scheduling-plan/create'({ world, params }) {
    const { startTime, endTime, schedulingPlanItemCreateReqVOS: plans } = params
    // The last day is included: a difference of 2 days makes three rounds. An end before the start
    // plans nothing.
    for (let day = 0; day <= dayjs(endTime).diff(startTime, 'day'); day++) {
      const workDay = dayjs(startTime).add(day, 'day').format('YYYY-MM-DD')
      for (const { assetId, driverId, classesSetupId, workType, lineId } of plans as CarPlanItem[])
        assign(world, { assetId, workDay, driverId, classesSetupId, workType, lineId })
    }
    return true
  },
  'PUT /app-api/car/app-scheduling-plan-item/update'({ world, params }) {
    // Type 1 changes the driver and type 3 the line, both in the stored row. Anything else moves
    // the work to another vehicle, which needs new rows because the vehicle is part of their id.
    const { updateType, driverIdOdl, newDriverId, assetId, newAssetId, lineId, newLineId } = params
    if (updateType === '1')
      for (const item of itemsOf(world, 'driverId', driverIdOdl, params)) item.driverId = newDriverId
    else if (updateType === '3') for (const item of itemsOf(world, 'lineId', lineId, params)) item.lineId = newLineId
    else {
      const planned = itemsOf(world, 'assetId', assetId, params)
      // The old rows go first. If the new vehicle were the same as the old one, `assign` would
      // already have replaced them and they could no longer be found here.
      free(world, planned)
      for (const { id: _, ...item } of planned) assign(world, { ...item, assetId: newAssetId })
    }
    return true
  },
  'DELETE /app-api/car/app-scheduling-plan-item/cancle-batch'({ world, params }) {
    const { updateType, driverIds, assetIds } = params
    const isDrivers = updateType === '1'
    free(world, itemsOf(world, isDrivers ? 'driverId' : 'assetId', isDrivers ? driverIds : assetIds, params))
    return true
  },
  /** True says that nothing is in the way. */
  'GET /admin-api/car/scheduling-plan-item/getIsSchedulingPlanItem'({ world, params }) {
    const { driverId, assetIds } = params
    // Days are compared as texts, and a bare day sorts before the same day with an hour, so the
    // first day would be missed without this cut.
    const [startTime, endTime] = [params.startTime, params.endTime].map((time: string) => time.slice(0, 10))
    const span = { startTime, endTime }
    return ![...itemsOf(world, 'driverId', driverId, span), ...itemsOf(world, 'assetId', assetIds, span)].length
  },

  'GET /admin-api/asset/info/carInfoSelectPage': page('cars', {
    ignore: ['extendType'],
    where: ({ workTypes }, { params }) => workTypes === params.extendType,
    show: (car) => ({ ...car, typeName1: car.typeName }),
  }),
  'GET /app-api/car/app-line-manage/page': page('lines'),
  'GET /app-api/car/app-line-manage-stretch/list': partsOf('roads', 'roadSectionIds', (road) => road),
  'GET /app-api/car/app-line-manage-point/list': partsOf('sites', 'pointIds', ({ id, ...site }) => ({
    id: `line-${id}`,
    sanitationDto: { id, ...site },
  })),

  'POST /admin-api/car/line-manage-stretch/createStretch': takeParts('line stretches'),
  'POST /admin-api/car/line-manage-point/createPoint': takeParts('line points'),
  'POST /admin-api/car/line-manage/create'({ world, params: { stretchList, pointList, ...line } }) {
    const roadSectionIds = partIds(world, 'line stretches', stretchList)
    return world.add('lines', { ...line, roadSectionIds, pointIds: partIds(world, 'line points', pointList) }).id
  },
  'DELETE /admin-api/car/line-manage/delete': remove('lines'),
}
