/*
 * Works out a dashboard's figures about staff from the world's records at each request. The
 * reports go through `tally`, which counts planned and done inspections per person and kind;
 * `total` adds these up for a group and `rateOf` turns one person's into a percentage. The duty
 * figures instead match people against the running shift, and the map routes give last known
 * positions. People are grouped by the posts listed in `roles`, so a post missing there appears in
 * none of the role figures.
 */
import dayjs from 'dayjs'
import { filingsOf, itemsOf, type Span } from './attendance.ts'
import { lastFix as lastPlace } from './driving.ts'
import { pageOf, sum } from './engine.ts'
import { lastFix } from './field-work.ts'
import { inspectionsOf } from './inspections.ts'
import { departmentsBelow } from './organisation.ts'
import { runningShift } from './places.ts'
import { date } from './times.ts'
import type { Call, Row, Routes, World } from './world.ts'

/** What the dashboard calls its people, by their posts. */
const roles: Record<'baojie' | 'zhuguan' | 'ducha', string[]> = {
  baojie: ['保洁员'],
  zhuguan: ['巡检员', '车队长'],
  ducha: ['项目经理'],
}

const staffOf = ({ world }: Call, posts: string[]) =>
  world.table('staff').filter(({ postName }) => posts.includes(postName))
const electricCarsOf = ({ world }: Call) => world.table('cars').filter(({ typeNum }) => typeNum === 31)

/** How everybody of a role stands whose shift is running. */
function dutyOf(call: Call, role: keyof typeof roles) {
  const { world } = call
  const shift = runningShift(world)
  const states = staffOf(call, roles[role]).flatMap((person) => {
    // Whoever has no plan item for the running shift today is left out, so the four figures may
    // add up to less than the role's headcount.
    const item = itemsOf(world, person.id, [date()]).find(({ durationId }) => durationId === shift.id)
    if (!item) return []
    // The order of the tests decides, and each person counts once: leave outranks being offline,
    // and being offline outranks having strayed. Somebody on leave who is also offline is just
    // `Leave`.
    return filingsOf(world, person.id, date()).length
      ? 'Leave'
      : !person.onlineStatus
        ? 'OffLine'
        : person.strayedAt
          ? 'NoDuty'
          : 'OnDuty'
  })
  // Starting from the fixed states gives a zero for those nobody is in. The keys come out like
  // `baojieOnDutyNum`.
  return Object.fromEntries(
    ['OnDuty', 'NoDuty', 'OffLine', 'Leave'].map((state) => [
      `${role}${state}Num`,
      states.filter((one) => one === state).length,
    ]),
  )
}

/**
 * Rounds to one decimal: 1 of 3 gives 333 after rounding and so 33.3. With nothing planned the
 * rate is 0 instead of NaN.
 */
const percent = (done: number, planned: number) => (planned ? Math.round((1000 * done) / planned) / 10 : 0)

interface Tally {
  person: Row
  /**
   * Keyed by task type, with an entry for each of 2, 3, 4 and 5 even when nothing is planned.
   * `total` and `rateOf` rely on that when they index without a check.
   */
  counts: Record<number, { planned: number; done: number }>
}

/** Everybody of a department who inspects something in these days, with what they have done of each kind. */
function tally({ world, params }: Call, span: Span, shiftId?: string): Tally[] {
  // Without a department in the request nobody is filtered out by department.
  const departments = params.deptId ? departmentsBelow(params.deptId) : undefined
  // One plan item with the shift on any day of the span is enough; without a shift everybody
  // passes.
  const isOnShift = ({ id }: Row) =>
    !shiftId || itemsOf(world, id, span).some(({ durationId }) => durationId === shiftId)
  return (
    world
      .table('staff')
      // Of the drivers, only the one who can sign in inspects.
      .filter(({ postName, username }) => postName !== '驾驶员' || username)
      .filter(({ deptId }) => !departments || departments.includes(deptId))
      .filter(isOnShift)
      .flatMap((person) => {
        const tasks = inspectionsOf(world, person.id, span)
        const counts = Object.fromEntries(
          [2, 3, 4, 5].map((taskType) => {
            const own = tasks.filter((task) => task.taskType === taskType)
            // Any truthy status counts as done, so 0 or a missing one leaves the task open.
            return [taskType, { planned: own.length, done: own.filter(({ status }) => status).length }]
          }),
        )
        // People without a single task in the span disappear from the report. Those with tasks
        // stay, with zeros for the kinds they lack.
        return tasks.length ? { person, counts } : []
      })
  )
}

/**
 * Adds up before any rate is taken, so the rate is weighted by the work: 1 of 1 and 0 of 9 make 10
 * percent, not the average of 50.
 */
const total = (rows: Tally[], taskType: number) => {
  const counts = rows.map((row) => row.counts[taskType]!)
  return { planned: sum(counts, 'planned'), done: sum(counts, 'done') }
}

const nameOf = ({ id: staffId, realName: staffName, postName, deptName }: Row) => ({
  staffId,
  staffName,
  postName,
  deptName,
})
const rateOf = ({ counts }: Tally, taskType: number) => percent(counts[taskType]!.done, counts[taskType]!.planned)

/** A day, a week or a month. */
function spanOf({ params: { workDay, month, beginDay = workDay, endDay = workDay } }: Call) {
  // A month takes precedence over days. Without one, `workDay` fills in for whichever end of the
  // span is missing.
  if (!month) return { beginDay, endDay }
  // `2024-02` becomes 2024-02-01 to 2024-02-29; the last day has to come from the calendar.
  return { beginDay: `${month}-01`, endDay: dayjs(month).endOf('month').format('YYYY-MM-DD') }
}
const tallyOfSpan = (call: Call) => {
  const { beginDay, endDay } = spanOf(call)
  return tally(call, [beginDay, endDay])
}
/**
 * A span with one day in it; the shift narrows down who is counted, not which of their tasks.
 */
const tallyOfShift = (call: Call) => tally(call, [call.params.workDay], call.params.durationId)

/**
 * Ties the name prefixes in the shift reports to task types: `grid` leads to `gridNum`,
 * `gridClickNum` and `gridClickRate`, all from type 2.
 */
const shiftFields = { grid: 2, toilets: 3, transfer: 4, garbage: 5 }
const entries = Object.entries(shiftFields)

/**
 * The groups are texts and `includes` compares strictly, so an alarm whose group is the number 3
 * would not be counted.
 */
const alarmGroups = { equipmentFailureCount: ['3'], healthAlarmCount: ['1'], behaviorAlarmCount: ['2'] }

const gpsOf =
  (role: keyof typeof roles) =>
  (call: Call): Row[] =>
    staffOf(call, roles[role]).map(({ id: staffId, onlineStatus }) => {
      const fix = lastFix(call.world, staffId)
      // The position is stored with `lng` but answered with `lon`. For somebody without a known
      // position `lastPoint` is absent, not null.
      return { staffId, onlineStatus, ...(fix && { lastPoint: { lat: fix.lat, lon: fix.lng } }) }
    })

const home = 'GET /admin-api/report/bigscreen/personwork'

/**
 * `beginTime` is a text that starts with the day, so comparing the beginning is enough to select
 * today's.
 */
const reportedToday = (world: World) =>
  world.table('events').filter(({ eventState, beginTime }) => eventState > 1 && beginTime.startsWith(date()))

export const staffBoardRoutes: Routes = {
  [`${home}/getPersonCount`]: (call) =>
    Object.fromEntries(Object.entries(roles).map(([role, posts]) => [`${role}Num`, staffOf(call, posts).length])),
  // Apart from the badges and the cars, these are not counts of devices: the recorders and radios
  // are worked out as one for each person in the roles concerned.
  [`${home}/getEquipmentCount`]: (call) => ({
    badgeNum: staffOf(call, Object.values(roles).flat()).filter(({ elecWorkCard }) => elecWorkCard).length,
    electricThreeWheelNum: electricCarsOf(call).length,
    enforcementRecorderNum: staffOf(call, roles.zhuguan).length,
    walkieTalkieNum: staffOf(call, [...roles.zhuguan, ...roles.ducha]).length,
  }),
  [`${home}/getStaffOnDutyCount`]: (call) => ({ ...dutyOf(call, 'baojie'), ...dutyOf(call, 'zhuguan') }),
  [`${home}/getEventCount`]({ world }) {
    const events = reportedToday(world)
    // States above 3 count as processed. What remains are 2 and 3, the same states that `getEvent`
    // puts on the map.
    const procEventNum = events.filter(({ eventState }) => eventState > 3).length
    return { eventNum: events.length, procEventNum, unProcEventNum: events.length - procEventNum }
  },
  'GET /admin-api/personwork/staff-equipment-alarm/getAlarmCount'({ world }) {
    const alarms = world.table('staff alarms').filter(({ beginTime }) => beginTime.startsWith(date()))
    return Object.fromEntries(
      Object.entries(alarmGroups).map(([field, groups]) => [
        field,
        alarms.filter(({ alarmGroup }) => groups.includes(alarmGroup)).length,
      ]),
    )
  },

  'GET /admin-api/personwork/inspection-report/report-type-count'(call) {
    const rows = tallyOfSpan(call)
    return [2, 3, 4, 5].map((taskType) => {
      const { planned, done } = total(rows, taskType)
      return { taskType, planNum: planned, inspectionNum: done, completionRate: percent(done, planned) }
    })
  },
  'GET /admin-api/personwork/inspection-report/report-type-page': (call) =>
    pageOf(
      tallyOfSpan(call).map((row) => ({
        ...nameOf(row.person),
        ...spanOf(call),
        gridCompletionRate: rateOf(row, 2),
        toiletCompletionRate: rateOf(row, 3),
        transferStationCompletionRate: rateOf(row, 4),
        wastStationCompletionRate: rateOf(row, 5),
      })),
      call.params,
    ),
  'GET /admin-api/personwork/inspection-duration-report/durationTypeCount'(call) {
    const rows = tallyOfShift(call)
    return Object.fromEntries(
      entries.flatMap(([field, taskType]) => {
        const { planned, done } = total(rows, taskType)
        return [
          [`${field}Num`, planned],
          [`${field}ClickNum`, done],
          [`${field}ClickRate`, percent(done, planned)],
        ]
      }),
    )
  },
  'GET /admin-api/personwork/inspection-duration-report/page': (call) =>
    pageOf(
      tallyOfShift(call).map((row) => ({
        ...nameOf(row.person),
        workDay: call.params.workDay,
        ...Object.fromEntries(entries.map(([field, taskType]) => [`${field}ClickRate`, rateOf(row, taskType)])),
      })),
      call.params,
    ),
  'GET /app-api/app-personwork/duration-inspection-task/durationInspectionLogPage'({ world, params }) {
    // Both filters turn the request's texts into numbers first, since the tasks are compared
    // strictly.
    const tasks = inspectionsOf(world, params.staffId, [params.workDay])
    return pageOf(
      tasks.filter(({ taskType, status }) => taskType === Number(params.taskType) && status === Number(params.status)),
      params,
    )
  },
  'POST /admin-api/report/work-count/appInspectionReport'(call) {
    // The day is today whatever the request says, though `tally` still follows its `deptId`. Of
    // the kinds, just type 2 goes into the answer.
    const rows = tally(call, [date()])
    const { planned, done } = total(rows, 2)
    return {
      gridNum: planned,
      clickGridNum: done,
      gridClickRate: percent(done, planned),
      staffCountList: rows.map((row) => ({
        ...nameOf(row.person),
        planGridNum: row.counts[2]!.planned,
        planClickGridNum: row.counts[2]!.done,
        gridClickRate: rateOf(row, 2),
      })),
    }
  },

  [`${home}/getCompanyBigGrid`]: ({ world }) =>
    world.table('quarters').map(({ gridId, gpsFence }) => ({ gridId, gpsFence })),
  [`${home}/getBaojieGps`]: gpsOf('baojie'),
  [`${home}/getZhuguanGps`]: gpsOf('zhuguan'),
  [`${home}/getDuchaGps`]: gpsOf('ducha'),
  [`${home}/getElectGps`]: (call) =>
    electricCarsOf(call).map((car) => {
      // A car without a known position is still listed, with its coordinates undefined. The names
      // run opposite to `lastPoint`: `lon` is read and `lng` is answered.
      const { lat, lon: lng } = lastPlace(car)?.geoPoint ?? {}
      return { id: car.id, lat, lng }
    }),
  [`${home}/getEvent`]: ({ world }) =>
    world
      .table('events')
      .filter(({ eventState }) => eventState === 2 || eventState === 3)
      .map(({ id, lat, lng }) => ({ id, lat, lng })),
  [`${home}/getEventInfo`]({ world, params }) {
    const event = world.get('events', params.eventId)
    return { ...event, reportCreator: event.creator }
  },
  [`${home}/getStaffInfo`]({ world, params }) {
    const person = world.get('staff', params.staffId)
    const fix = lastFix(world, person.id)
    // An event counts for a person who appears in it in either position, and once even if they
    // hold both.
    const isTheirs = ({ zhuGuanId, baoJieId }: Row) => [zhuGuanId, baoJieId].includes(person.id)
    return {
      ...person,
      eventNum: reportedToday(world).filter(isTheirs).length,
      ...(fix && { lastPoint: { lat: fix.lat, lon: fix.lng, dataTime: fix.timestamp } }),
    }
  },
}
