import dayjs from 'dayjs'
import { atThePhone } from './at-the-phone.ts'
import { isAway, isWithin, itemsOf, type Span } from './attendance.ts'
import { blocksTo, crossing, distance, middleOf, type Place } from './city.ts'
import { pageOf } from './engine.ts'
import { fullAddress, gridAt, nearest, ownGrids, spanOf } from './places.ts'
import type { PlanItem } from './tables.ts'
import { date, time } from './times.ts'
import { Refusal, listOf, type Call, type Handler, type Row, type Routes, type World } from './world.ts'

/** The kinds of sites that are inspected, by the code of their tasks; 1 is an important point, 2 a grid. */
const siteTypes: Partial<Record<number, number>> = { 13: 3, 10: 4, 9: 5 }

/** Wide enough for whoever stands in the same block. */
const squareAround = (place: Place) => {
  const [east, north] = blocksTo(place)
  return [
    [-1, -1],
    [1, -1],
    [1, 1],
    [-1, 1],
  ].map(([right, up]) => crossing(east + right! * 0.7, north + up! * 0.7))
}

/** What tasks and records tell about the place that they are about. */
function placeOf(world: World, id: string): Row | undefined {
  const point = world.find('points', id)
  if (point) {
    const { lat, lng, gridInfo } = point
    return { taskType: 1, placeId: id, lat, lng, inspectionPointsId: id, pointInfo: point, gridInfo }
  }
  const grid = world.find('grids', id)
  if (grid) {
    const { gridName, gpsFence, baoJieId, baoJieName } = grid
    const staff = { workStaffId: baoJieId, workStaffName: baoJieName }
    const { lat, lng } = middleOf(gpsFence)
    const place = { gpsFence, lat, lng, address: fullAddress({ lat, lng }) }
    return { taskType: 2, placeId: id, gridId: id, gridName, gridInfo: { gridName, baoJieName }, ...place, ...staff }
  }
  const site = world.find('sites', id)
  const taskType = siteTypes[site?.assetExtend]
  if (!site || !taskType) return undefined
  const { equipmentName: gridName, lat, lng, address, radius, managerId, managerName } = site
  const staff = { workStaffId: managerId, workStaffName: managerName }
  const gpsFence = squareAround({ lat, lng })
  return { taskType, placeId: id, gridId: id, gridName, gpsFence, lat, lng, address, radius, ...staff }
}

/** Two toilets, a transfer station and two refuse stations, the nearest to a grid. */
function sitesAround(world: World, { gpsFence }: Row): string[] {
  const near = (kind: number, count: number) => {
    // A month has thousands of shifts, and whole records take a while to copy.
    const sites = world
      .table('sites')
      .flatMap(({ id, lat, lng, assetExtend }) => (assetExtend === kind ? { id, lat, lng } : []))
    return nearest(sites, middleOf(gpsFence)).slice(0, count)
  }
  return [...near(13, 2), ...near(10, 1), ...near(9, 2)].map(({ id }) => id)
}

/** The grids of a shift. Whoever leads several companies has others in the next one. */
function gridsOf(world: World, gridIds: string) {
  const all = world.table('grids')
  const own = world.some('grids', gridIds).filter((grid) => all.includes(grid))
  return gridIds && !own.length ? all.slice(0, 2) : own
}

/** Everything that is inspected on a shift: its grids with their points, and its sites or those around. */
function findPlaces(world: World, { gridIds, sanitationIds }: PlanItem): Row[] {
  const grids = gridsOf(world, gridIds)
  const points = world.table('points').filter(({ gridId }) => grids.some(({ id }) => id === gridId))
  const sites = sanitationIds || !grids[0] ? listOf(sanitationIds) : sitesAround(world, grids[0])
  return [...grids.map(({ id }) => id), ...points.map(({ id }) => id), ...sites].flatMap(
    (id) => placeOf(world, id) ?? [],
  )
}

/** What has been found while a request is answered: somebody's places are the same on every day of a month. */
const found = new WeakMap<World, Map<string, Row[]>>()

function placesOf(world: World, item: PlanItem): Row[] {
  const known = found.get(world) ?? new Map<string, Row[]>()
  found.set(world, known)
  const key = `${item.gridIds} ${item.sanitationIds}`
  const places = known.get(key) ?? findPlaces(world, item)
  known.set(key, places)
  return places
}

/**
 * What has been inspected on a shift without the app, spread over the part of it that has passed. Every second point waits
 * for its visit of the month, and whoever can sign in finds the first place of each kind still to be done.
 */
function walked(world: World, item: PlanItem): Row[] {
  const { staffId, workDay } = item
  const { beginTime, endTime } = spanOf(world.get('shifts', item.durationId), workDay)
  const begin = dayjs(beginTime).valueOf()
  const length = Math.min(Date.now(), dayjs(endTime).valueOf()) - begin
  if (length < 0 || isAway(world, item)) return []
  const places = placesOf(world, item)
  const isFirst = (place: Row) => places.find(({ taskType }) => taskType === place.taskType) === place
  const isUnderWay = workDay === date() && world.get('staff', staffId).username
  return places
    .filter((place, index) => !(isUnderWay && isFirst(place)) && !(place.taskType === 1 && index % 2))
    .map((place, index, visited) => ({
      ...place,
      id: `${place.placeId}_${item.id}`,
      staffId,
      workDay,
      inspectionTime: time(begin + (length * (index + 1)) / (visited.length + 1) - Date.now()),
      inspectionAddress: place.address ?? place.pointInfo.pointAddres,
      remark: index % 3 ? '' : '路面整洁，无垃圾堆积',
      images: ['photo-1', 'photo-2'].slice(index % 2),
    }))
}

/** What these people have inspected, newest first. */
const recordsOf = (world: World, people: readonly unknown[], span: Span) =>
  [
    ...world.every('inspections').filter(({ staffId, workDay }) => people.includes(staffId) && isWithin(workDay, span)),
    ...people.flatMap((id) => itemsOf(world, id, span)).flatMap((item) => walked(world, item)),
  ].sort((one, other) => (one.inspectionTime < other.inspectionTime ? 1 : -1))

const inspectedBy = (world: World, people: readonly unknown[], span: Span) =>
  new Set(recordsOf(world, people, span).map(({ placeId }) => placeId))

/** Somebody's tasks in a span of days; what has been done on any of them is done. */
export function tasksOf(
  world: World,
  staffId: unknown,
  span: Span,
  done: { has: (placeId: string) => boolean } = inspectedBy(world, [staffId], span),
): Row[] {
  const tasks = new Map<string, Row>()
  for (const item of itemsOf(world, staffId, span)) {
    const { durationDesc } = world.get('shifts', item.durationId)
    for (const place of placesOf(world, item)) {
      const { placeId } = place
      if (tasks.has(placeId)) continue
      tasks.set(placeId, { ...place, id: `${placeId}_${item.id}`, durationDesc, status: done.has(placeId) ? 1 : 0 })
    }
  }
  return [...tasks.values()]
}

/** Somebody's tasks as records, each day's anew: those that are done have their time, the others the day they are due. */
export function inspectionsOf(world: World, staffId: unknown, span: Span): Row[] {
  return itemsOf(world, staffId, span).flatMap(({ workDay }) => {
    const done = new Map(recordsOf(world, [staffId], [workDay]).map((record) => [record.placeId, record]))
    return tasksOf(world, staffId, [workDay], done).map((task) => {
      const { inspectionTime = null } = done.get(task.placeId) ?? {}
      return { ...task, workDay, inspectionTime }
    })
  })
}

/** Today, this week or this month. */
function cycleOf({ params }: Call): Span {
  const monday = dayjs().subtract((dayjs().day() + 6) % 7, 'day')
  const write = (day: dayjs.Dayjs) => day.format('YYYY-MM-DD')
  if (Number(params.countCycle) === 2) return [write(monday), write(monday.add(6, 'day'))]
  return [Number(params.countCycle) === 3 ? date().slice(0, 7) : date()]
}

const dayOf = ({ params }: Call): Span => [params.workDay || date()]

/** A clock-in completes the task that it names, otherwise that of its place; outside of all grids it has none. */
function clockIn({ world, params, user }: Call) {
  const { id: taskId, ...entry } = params
  const placeId = taskId ? taskId.split('_')[0] : entry.inspectionPointsId || entry.gridId
  const place = placeId ? placeOf(world, placeId) : { taskType: Number(entry.taskType) }
  if (!place) throw new Refusal('作业范围不存在')
  const workDay = entry.inspectionTime.slice(0, 10)
  return world.add('inspections', { ...entry, ...place, staffId: user.id, workDay }).id
}

/** Somebody alone, or together with those whom they lead. */
const teamOf = ({ world, params: { staffId, zhuGuanId } }: Call): string[] =>
  world
    .table('staff')
    .filter(({ id, lederUserId }) => id === staffId || (zhuGuanId && lederUserId === zhuGuanId))
    .map(({ id }) => id)

/** The important points of a span of days at which nobody of the team has been. */
function missedPoints(call: Call): Row[] {
  const { world, params } = call
  const span = [params.beginDay, params.endDay < date() ? params.endDay : date()] as const
  const team = teamOf(call)
  const seen = inspectedBy(world, team, span)
  const grids = new Set(team.flatMap((id) => itemsOf(world, id, span)).flatMap(({ gridIds }) => listOf(gridIds)))
  return world.table('points').filter(({ id, gridId }) => grids.has(gridId) && !seen.has(id))
}

const kilometres = ({ lat, lng }: Row, to: Row) =>
  lat ? Math.round(distance({ lat: Number(lat), lng: Number(lng) }, to as Place) / 10) / 100 : undefined

/** The places of somebody's round that are near, as a clock-in offers them. */
const scopesNear = (call: Call) =>
  nearest(
    tasksOf(call.world, call.params.staffId, cycleOf(call)).filter(
      ({ taskType }) => taskType === Number(call.params.taskType),
    ) as (Row & Place)[],
    call.params,
  ).map(({ gridId, gridName, workStaffId, workStaffName }) => ({
    id: gridId,
    name: gridName,
    workStaffId,
    workStaffName,
  }))

const checkItems = [
  ['路面保洁', '合格 不合格'],
  ['垃圾桶清运', '合格 不合格'],
  ['工具摆放', '整齐 凌乱'],
].map(([inspectionItemName, values], index) => ({
  inspectionItemId: `item${index + 1}`,
  inspectionItemName,
  inspectionItemType: 4,
  itemValues: values!.split(' ').map((name, value) => ({ name, value: String(value + 1) })),
  defaultValue: '1',
}))

/** The grids or points of somebody's tasks on a day. */
const taskMap =
  (table: 'grids' | 'points', taskType: number): Handler =>
  (call) => {
    const tasks = tasksOf(call.world, call.params.staffId, dayOf(call))
    return tasks
      .filter((task) => task.taskType === taskType)
      .map(({ placeId, status }) => ({ ...call.world.get(table, placeId), status }))
  }

/** All grids or points that somebody looks after, with what their people have inspected today. */
const ownMap =
  (table: 'grids' | 'points', gridOf: (row: Row) => string): Handler =>
  (call) => {
    const { world, params } = call
    const done = inspectedBy(world, teamOf(call), [date()])
    const own = new Set(ownGrids(world, params.staffId).map(({ id }) => id))
    return world
      .table(table)
      .filter((row) => own.has(gridOf(row)))
      .map((row) => ({ ...row, status: done.has(row.id) ? 1 : 0 }))
  }

/** The records of some people on a day, of one type of task. */
function recordPage(call: Call, people: unknown[]) {
  const own = recordsOf(call.world, people, dayOf(call)).filter(
    ({ taskType }) => taskType === Number(call.params.taskType),
  )
  return pageOf(own, call.params)
}

export const inspectionRoutes: Routes = {
  'GET /app-api/app-personwork/inspection-task/inspection-type-count'(call) {
    const tasks = tasksOf(call.world, call.params.staffId, cycleOf(call))
    return [1, 2, 3, 4, 5].map((taskType) => {
      const own = tasks.filter((task) => task.taskType === taskType)
      return { taskType, planNum: own.length, inspectionNum: own.filter(({ status }) => status).length }
    })
  },
  'GET /app-api/app-personwork/inspection-task/period-task-list': atThePhone((call) =>
    tasksOf(call.world, call.params.staffId, cycleOf(call))
      .filter(({ taskType }) => taskType !== 1)
      .map((task) => ({ ...task, distance: kilometres(call.params, task) })),
  ),
  'GET /app-api/app-personwork/inspection-task/get-work-scope': atThePhone((call) => scopesNear(call)[0]),
  'GET /app-api/app-personwork/grid-inspection/get-periphery-scope-list': atThePhone(scopesNear),
  'GET /admin-api/master/grid-inspection-item-allocation/list': () => checkItems,
  'POST /app-api/app-personwork/inspection-task/inspection-click': clockIn,

  'GET /app-api/app-personwork/inspection-task/task-list': atThePhone((call) => {
    const { inspectionLat: lat, inspectionLng: lng, taskType } = call.params
    return tasksOf(call.world, call.params.staffId, dayOf(call))
      .filter((task) => task.taskType === Number(taskType))
      .map((task) => ({ ...task, distance: kilometres({ lat, lng }, task) }))
  }),
  'GET /app-api/app-personwork/inspection-task/plan-scope-click-map': atThePhone((call) =>
    tasksOf(call.world, call.params.staffId, dayOf(call)).filter(({ taskType }) => taskType !== 1),
  ),
  'GET /app-api/app-personwork/inspection-task/grid-inspection-map': atThePhone(taskMap('grids', 2)),
  'GET /app-api/app-personwork/inspection-task/point-inspection-map': atThePhone(taskMap('points', 1)),
  'GET /app-api/app-personwork/grid-inspection/mgr-grid-map': atThePhone(ownMap('grids', ({ id }) => id)),
  'GET /app-api/app-personwork/grid-inspection/mgr-point-map': atThePhone(ownMap('points', ({ gridId }) => gridId)),
  'GET /admin-api/personwork/inspection-task/inspection-point-count'(call) {
    const points = tasksOf(call.world, call.params.staffId, dayOf(call)).filter(({ taskType }) => taskType === 1)
    return { pointsNum: points.length, inspectionNum: points.filter(({ status }) => status).length }
  },
  'GET /app-api/app-personwork/grid-inspection/get-point-desc': atThePhone(({ world, params }) => ({
    ...world.get('points', params.inspectionPointsId),
    inspectionItemInfo: checkItems,
  })),
  'GET /app-api/app-personwork/inspection-task/getWorkGrid': atThePhone(({ world, params }) =>
    gridAt(world.table('grids'), { lat: Number(params.lat), lng: Number(params.lng) }),
  ),
  'GET /app-api/app-personwork/grid-inspection/get-periphery-grid-list': atThePhone((call) => {
    const here = { lat: Number(call.params.lat), lng: Number(call.params.lng) }
    const done = inspectedBy(call.world, [call.user.id], [date()])
    return call.world
      .table('grids')
      .filter(({ gpsFence }) => distance(gpsFence[0], here) < 1500)
      .map((grid) => ({ ...grid, status: done.has(grid.id) ? 1 : 0 }))
  }),
  'PUT /app-api/app-personwork/inspection-task/task-click': clockIn,
  'POST /app-api/app-personwork/inspection-task/no-task-click': clockIn,

  'GET /admin-api/personwork/inspection-task/task-page'(call) {
    const { staffId, beginDay, endDay, taskType, status } = call.params
    if (!beginDay) return recordPage(call, teamOf(call))
    const wanted = inspectionsOf(call.world, staffId, [beginDay, endDay]).filter(
      (task) => task.taskType === Number(taskType) && task.status === Number(status),
    )
    return pageOf(wanted, call.params)
  },
  'POST /admin-api/report/bigscreen/personwork/selectInspectionPage'(call) {
    const people = call.world.table('staff').map(({ id }) => id)
    return recordPage(call, people)
  },
  'GET /admin-api/personwork/inspection-task/un-inspection-count': (call) => missedPoints(call).length,
  'GET /admin-api/personwork/inspection-task/un-inspection-list': (call) =>
    pageOf(missedPoints(call), call.params).list,
}
