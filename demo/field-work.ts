/*
 * Works out where people with a badge are, what they have done and which alarms they raise. Their
 * walks are not stored: trackOf computes them anew from the plan item, the shift, the grid and the
 * clock, so positions, mileage and alarm places agree with one another. fillFieldWork has to mark
 * who is online before alarms are raised, since an online cleaner is picked to stray; strayedAt on
 * that person's row then changes the walks computed for them afterwards.
 */
import dayjs from 'dayjs'
import { atThePhone } from './at-the-phone.ts'
import { isAway, itemsOf } from './attendance.ts'
import { blocksTo, distance, way } from './city.ts'
import { create, get, page, sum, update } from './engine.ts'
import { staffOf } from './people.ts'
import { contactOf, fullAddress, runningShift, shiftAt, spanOf } from './places.ts'
import type { PlanItem } from './tables.ts'
import { after, between, date, day, hour, minute, past, shifted, time } from './times.ts'
import type { Call, Row, Routes, World } from './world.ts'

/** How often a badge reports where somebody is. */
const interval = 30_000

const itemOf = (world: World, staffId: unknown, workDay: string) => itemsOf(world, staffId, [workDay])[0]

/** Whoever wears a badge is online while they work. */
function isOnline(world: World, { id, elecWorkCard }: Row, moment = time()) {
  // No badge means offline, whatever the plan says. With one, there must be a plan item for that
  // day, for the shift that runs at that moment, and no absence.
  const item = elecWorkCard ? itemOf(world, id, moment.slice(0, 10)) : undefined
  return item !== undefined && item.durationId === shiftAt(world, moment).id && !isAway(world, item)
}

/** A shift is worked in two halves, in one grid of the plan after the other; whoever has sites alone walks at home. */
function halvesOf(world: World, item?: PlanItem) {
  if (!item) return []
  const { beginTime, endTime } = spanOf(world.get('shifts', item.durationId), item.workDay)
  // A shift from 06:00 is split at 09:00. With a single grid both halves are worked there. The ids
  // ending in -1 and -2 are what workOf later compares with durationId.
  const middle = shifted(beginTime, 3 * hour)
  const grids = world.some('grids', item.gridIds || world.get('staff', item.staffId).gridIds)
  return [
    { id: `${item.id}-1`, beginTime, endTime: middle, grid: grids[0]! },
    { id: `${item.id}-2`, beginTime: middle, endTime, grid: grids[1] ?? grids[0]! },
  ]
}

/** The streets of a grid to and fro, from its eastern end; and those beyond that end. */
function beatsOf({ gpsFence }: Row) {
  const [[west, south], [right, top]] = [blocksTo(gpsFence[0]), blocksTo(gpsFence[2])]
  // The middle of the fence in whole blocks. For corners at 2 and 4 it is 3: the inside beat then
  // stays between 2.1 and 3.9, and the outside beat runs from 4 to 6 and back. Both end where they
  // begin, so that repeating them makes no jump.
  const [east, north] = [Math.round((west + right) / 2), Math.round((south + top) / 2)]
  const street = (...ends: number[]) => ends.map((end) => [east + end, north] as const)
  return {
    inside: way([...street(0.9, 0), [east, north + 0.9], [east, north - 0.9], ...street(0, -0.9, 0.9)]),
    outside: way(street(1, 3, 1)),
  }
}

/** Where somebody walks in a time within one day, with stops to clean. Whoever wears no badge is not seen. */
function trackOf(world: World, staffId: unknown, from: string, to: string) {
  const person = world.get('staff', staffId)
  const workDay = from.slice(0, 10)
  const item = itemOf(world, staffId, workDay)
  if (!person.elecWorkCard || !item || isAway(world, item)) return []
  // Steps are counted from midnight, or from the moment of straying, so the same moment gives the
  // same place however the range is cut.
  const begun = dayjs(person.strayedAt ?? `${workDay} 00:00:00`)
  return halvesOf(world, item).flatMap(({ beginTime, endTime, grid }) => {
    const stepAt = (moment: string) => dayjs(moment).diff(begun) / interval
    const first = Math.ceil(stepAt(from > beginTime ? from : beginTime))
    // The earliest of three ends: what was asked, one interval before the half is over, so that
    // the halves do not share a fix, and now. Times in this format sort as text.
    const last = stepAt([to, shifted(endTime, -interval), time()].sort()[0]!)
    const { inside, outside } = beatsOf(grid)
    // From 08:00:10 to 08:01:40 the steps are 961 to 963: 960.33 is rounded up, 963.33 - 961 is
    // cut to 2, plus one. A range outside the half would give a negative length, so it is held at
    // 0.
    return Array.from({ length: Math.max(0, Math.floor(last - first) + 1) }, (_, index) => {
      const step = first + index
      // Step 0 is the moment of straying. Steps before it are negative and lead up to the start of
      // the inside beat at its eastern end, close to where the outside beat begins.
      const beat = person.strayedAt && step >= 0 ? outside : inside
      // Seven moves in ten steps make the stops: step 3 gives 2 and step 4 gives 2 again, which is
      // shown as speed 0.
      const walked = (steps: number) => Math.floor(steps * 0.7)
      // The remainder keeps the sign of a negative step; adding the length brings it back into the
      // beat: -3 of 10 points becomes 7.
      const { lat, lng } = beat[((walked(step) % beat.length) + beat.length) % beat.length]!
      return {
        lat,
        lng,
        speed: walked(step) > walked(step - 1) ? 1.3 : 0,
        timestamp: begun.add(step * interval, 'ms').format('YYYY-MM-DD HH:mm:ss'),
      }
    })
  })
}

/** Where somebody was seen last: on the way, or at the end of the last shift. */
export function lastFix(world: World, staffId: unknown) {
  for (const item of itemsOf(world, staffId, [date(-3 * day), date()])) {
    const { beginTime, endTime } = spanOf(world.get('shifts', item.durationId), item.workDay)
    const end = [endTime, time()].sort()[0]!
    // Starting two intervals before the end leaves room for a fix, as trackOf stops one interval
    // short of the shift's end. It also keeps the day right for a shift that ends at midnight. A
    // shift that has not begun is passed over.
    const fix = end >= beginTime && trackOf(world, staffId, shifted(end, -2 * interval), end).pop()
    if (fix) return fix
  }
  return undefined
}

/** What has been done in a half of a shift, or on the whole day. */
function workOf({ world, params: { staffId, workDay, durationId } }: Call) {
  const halves = halvesOf(world, itemOf(world, staffId, workDay)).filter(({ id }) => !durationId || id === durationId)
  if (!halves.length) return {}
  const [beginTime, endTime] = [halves[0]!.beginTime, halves[halves.length - 1]!.endTime]
  const track = trackOf(world, staffId, beginTime, endTime)
  // Each fix is measured from the one before, hence the start at index 1. 1234 metres become 123
  // and then 1.23 kilometres.
  const metres = sum([...track.entries()].slice(1), ([index, fix]) => distance(track[index - 1]!, fix))
  const grids = [...new Set(halves.map(({ grid }) => grid))]
  return {
    beginTime,
    endTime,
    allWorkMileage: Math.round(metres / 10) / 100,
    allGridArea: sum(grids, 'regionArea'),
    allPersonCount: sum(grids, 'personCount'),
  }
}

/** A kind of alarm with its group and level, and how somebody has answered it. */
const alarmKinds: [alarmType: string, alarmGroup: string, alarmLevel: number, feedbackContent?: string][] = [
  ['10', '1', 3],
  ['1', '2', 2, '已联系本人，临时如厕'],
  ['2', '2', 1],
  ['5', '2', 1, ''],
  ['6', '3', 1],
]

function alarmOf(
  world: World,
  person: Row,
  beginTime: string,
  [alarmType, alarmGroup, alarmLevel, feedbackContent]: (typeof alarmKinds)[number],
  seconds: number,
): Row {
  const endTime = after(beginTime, seconds * 1000)
  const totalTime = dayjs(endTime).diff(beginTime, 'second')
  // The first fix within a minute of the start; without a track, a corner of the person's first
  // grid.
  const [place = world.some('grids', person.gridIds)[0]!.gpsFence[0]] = trackOf(
    world,
    person.id,
    beginTime,
    after(beginTime, minute),
  )
  const { cardNo, deptName, postName } = person
  return {
    id: `staffAlarm-${person.id}-${beginTime}`,
    alarmType,
    alarmGroup,
    alarmLevel,
    beginTime,
    endTime,
    totalTime,
    dataPointNum: Math.ceil(totalTime / 30),
    staffId: person.id,
    staffName: person.realName,
    userInfo: { ...contactOf(person), cardNo, deptName, postName },
    equipmentName: '智能工牌',
    gpsEquipmentNo: person.elecWorkCard,
    lat: place.lat,
    lng: place.lng,
    address: fullAddress(place),
    ...(feedbackContent !== undefined && { feedbackContent, feedbackState: 1 }),
  }
}

/** Somebody who was at work at a moment. */
function workerAt(world: World, people: Row[], moment: string) {
  // The search begins at a varying person and then runs through the whole list, so nobody is left
  // out; it yields undefined if no one is at work.
  const turn = world.between(0, people.length)
  return [...people.slice(turn), ...people].find((one) => isOnline(world, one, moment))
}

/** Badges raise alarms all day. The latest one is about somebody who has left the grid during the running shift. */
function raiseAlarms(world: World) {
  const cleaners = staffOf(world, '保洁员')
  const strayed = cleaners.find(({ online }) => online)!
  // The later of twenty minutes ago and the shift's start: at 06:10 in a shift from 06:00 it is
  // 06:00, not 05:50.
  strayed.strayedAt = [time(-20 * minute), spanOf(runningShift(world), date()).beginTime].sort()[1]
  // Needs strayedAt to be set, so that lastFix finds the place outside the grid.
  strayed.address = fullAddress(lastFix(world, strayed.id)!)
  const every = 94 * minute
  const recent = past(30, every, 'day')
  const alarmsAt = (moments: string[]) =>
    moments.map((beginTime, number) => {
      const kind = alarmKinds[number % alarmKinds.length]!
      return alarmOf(world, workerAt(world, cleaners, beginTime)!, beginTime, kind, world.between(60, 4000))
    })
  world.fill('staff alarms', [
    alarmOf(world, strayed, strayed.strayedAt, ['3', '2', 3], dayjs().diff(strayed.strayedAt, 'second')),
    ...alarmsAt(recent),
  ])
  // pop takes the last moment out of recent, so it has to come after the table is filled from it.
  world.tellLater('staff alarms', recent.pop()!.slice(0, 10), (from, until) => alarmsAt(between(from, until, every)))
}

const killingItems = ['地面消毒', '便器消毒', '洗手台消毒', '门把手消毒', '喷洒除臭', '灭蝇灭蚊'].map(
  (cleanItemName, index) => ({ id: `killing${index + 1}`, cleanItemName }),
)

/** Toilets and transfer stations are disinfected by turns. */
function disinfect(world: World) {
  const sites = world.table('sites').filter(({ assetExtend }) => [10, 13].includes(assetExtend))
  const cleaners = staffOf(world, '保洁员')
  const every = 100 * minute
  const recordsAt = (moments: string[]) =>
    moments.map((cleanTime, number) => {
      const site = sites[(number * 7) % sites.length]!
      const { assetId, assetName, assetTypeId, assetTypeName, managerName, address } = site
      const own = cleaners.filter(({ companyId }) => companyId === site.companyId)
      return {
        id: `disinfection-${cleanTime}`,
        ...{ assetId, assetName, assetTypeId, assetTypeName, manageName: managerName, address, cleanTime },
        cleanUserName: workerAt(world, own, cleanTime)?.realName ?? managerName,
      }
    })
  const recent = past(40, every, 'day')
  world.fill('disinfections', recordsAt(recent))
  world.tellLater('disinfections', recent.pop()!.slice(0, 10), (from, until) => recordsAt(between(from, until, every)))
}

export function fillFieldWork(world: World) {
  // splice empties the table and hands its rows over, so filling does not double them.
  // onlineStatus reads online and therefore follows it.
  world.fill('staff', world.every('staff').splice(0), {
    online: (person) => isOnline(world, person),
    onlineStatus: ({ online }) => Number(online),
  })
  raiseAlarms(world)
  disinfect(world)
}

export const fieldWorkRoutes: Routes = {
  'GET /app-api/app-personwork/work-plan/get-gps': atThePhone(({ world, params }) => {
    const fix = lastFix(world, params.staffId)
    return fix && { lat: fix.lat, lon: fix.lng, speed: fix.speed, dataTime: fix.timestamp }
  }),
  'GET /admin-api/personwork/work-plan-item/staff-plan-duration': ({ world, params }) =>
    halvesOf(world, itemOf(world, params.staffId, params.workDay)).map(({ id, beginTime, endTime }) => ({
      id,
      beginTime,
      endTime,
    })),
  'GET /app-api/app-personwork/work-plan/track-plan': atThePhone(({ world, params }) =>
    trackOf(world, params.staffId, params.beginTime, params.endTime),
  ),
  'POST /app-api/app-personwork/work-plan/staff-work-count': workOf,

  'GET /admin-api/personwork/staff-equipment-alarm/page': page('staff alarms', { time: 'beginTime' }),
  'GET /admin-api/personwork/staff-equipment-alarm/get': get('staff alarms'),
  'PUT /admin-api/personwork/staff-equipment-alarm/update': update('staff alarms'),

  'GET /admin-api/personwork/clean-record/item-list': () => killingItems,
  'GET /admin-api/personwork/clean-record/page': page('disinfections'),
  'POST /admin-api/personwork/clean-record/create': create('disinfections', ({ world, params }) => {
    const { managerName, address } = world.get('sites', params.assetId)
    return { manageName: managerName, address }
  }),
}
