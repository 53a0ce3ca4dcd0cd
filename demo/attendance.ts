/*
 * Plans who works on which day, works out when they came and went, and answers calls about
 * clocking, the calendar, reports and requests to make up for a missed clocking. The plan items
 * are the shared state: they hold a clock time once somebody has clocked or a request was agreed
 * to, and other times are derived at each reading. Clock times are measured against the shift by
 * judge, and abnormalOf turns that into the entries on which calendar, day view and reports rest.
 * An approved filing clears a day there. Requests are made from those entries, and an agreed one
 * writes back to the plan item.
 */
import dayjs from 'dayjs'
import { submitForm } from './approvals.ts'
import { labelOf } from './dictionary.ts'
import { all, page } from './engine.ts'
import { departments, departmentsBelow } from './organisation.ts'
import { withAccount } from './people.ts'
import { contactOf, shiftAt, spanOf } from './places.ts'
import type { Clocking, PlanItem } from './tables.ts'
import { date, day, days, hour, minute, shifted, time } from './times.ts'
import { Refusal, center, listOf, type Call, type Row, type Routes, type World } from './world.ts'

/** From one day or month to another one, or the one alone. */
export type Span = readonly [from: string, to?: string]
/**
 * Days are compared as text. A month sorts before each of its days, and the day is cut to the
 * length of the span's end, so the 31st counts as its month and is within. Both ends belong to the
 * span.
 */
export const isWithin = (day: string, [from, to = from]: Span) => day >= from && day.slice(0, to.length) <= to

/** What somebody is planned for in these days, the latest first. */
export const itemsOf = (world: World, staffId: unknown, span: Span) =>
  world.ownedBy('plan items', staffId, span[0]).filter(({ workDay }) => isWithin(workDay, span))

/** The days that a filing is about. */
export const daysOf = ({ startTime, endTime }: Row): Span => [startTime.slice(0, 10), endTime.slice(0, 10)]

/** What has been agreed to about a person or a vehicle for a day. */
export const filingsOf = (world: World, id: unknown, workDay: string) =>
  world
    .every('filings', workDay)
    .filter(
      (filing) =>
        (filing.staffId === id || filing.driverId === id || filing.carId === id) &&
        filing.approvalStatus === 2 &&
        isWithin(workDay, daysOf(filing)),
    )

/** Minutes within which nobody is late. */
const floatTime = 15

/** When somebody can clock: in during the first half of the shift, out during the second. */
function rangeOf(world: World, { durationId, workDay }: PlanItem) {
  const shift = world.get('shifts', durationId)
  const { beginTime, endTime } = spanOf(shift, workDay)
  // The line between clocking in and out is a fixed three hours after the start, whatever the
  // length of the shift. For 06:00 to 12:00 one can clock in from 05:00 to 09:00 and out from
  // 09:00 to 13:00.
  const middle = shifted(beginTime, 3 * hour)
  return {
    durationId,
    durationItemId: durationId,
    durationItemDesc: shift.period as string,
    beginTime,
    endTime,
    floatTime,
    upWorkBeforeTime: shifted(beginTime, -hour),
    upWorkAfterTime: middle,
    downWorkBeforeTime: middle,
    downWorkAfterTime: shifted(endTime, hour),
  }
}

const usually: Clocking = { came: 3, went: 4 }
/**
 * The keys are remainders of 23, reckoned in planDays. 34 and 42 lie above floatTime and so are
 * late and too early; an entry without went did not clock out, and the empty one did not come at
 * all.
 */
const mishaps: Record<number, Clocking> = {
  0: { came: 34, went: 4 },
  3: { came: 5, went: 42 },
  5: { came: 6 },
  8: {},
}

/** Nobody is at work who is filed, or does not come. */
export const isAway = (world: World, { staffId, workDay, mishap, beginAttendantTime }: PlanItem) =>
  (mishap && !mishap.came && !beginAttendantTime) || filingsOf(world, staffId, workDay).length > 0

/** When somebody came and went. Most people do so without the app, as soon as it is time. */
export function clocksOf(world: World, item: PlanItem) {
  const { staffId, workDay, mishap = usually } = item
  const { username, address } = world.get('staff', staffId)
  const { beginTime, endTime } = spanOf(world.get('shifts', item.durationId), workDay)
  // Whoever can sign in has the app, and has had it since the platform began.
  const hasApp = username && workDay >= world.begun.slice(0, 10)
  // App users get no assumed times from the platform's first day on, so what they have not clocked
  // stays open. Whoever is filed or away gets none either.
  const { came, went } = hasApp || isAway(world, item) ? {} : mishap
  // Absent minutes become Infinity, fail the test and give undefined. So does a moment that still
  // lies ahead: nobody has clocked before the time has come.
  const clocked = (moment: string, minutes = Infinity) => {
    const usual = minutes < Infinity && shifted(moment, minutes * minute)
    return usual && usual < time() ? usual : undefined
  }
  // A time on the item goes before the derived one. went counts back from the end: with an end at
  // 12:00 and went 42 the time is 11:18.
  return {
    beginAttendantTime: item.beginAttendantTime ?? clocked(beginTime, came),
    beginAttendantAddress: item.beginAttendantAddress ?? address,
    endAttendantTime: item.endAttendantTime ?? clocked(endTime, went && -went),
    endAttendantAddress: item.endAttendantAddress ?? address,
  }
}

/** How a clock-in and a clock-out stand: 0 in time, 1 late, 2 too early, 3 missing, 4 absent; undefined is still open. */
function judge(world: World, item: PlanItem) {
  const { beginTime, endTime, upWorkAfterTime, downWorkAfterTime } = rangeOf(world, item)
  const { beginAttendantTime: came, endAttendantTime: went } = clocksOf(world, item)
  const now = time()
  // Absence is settled once the time for clocking out has passed too, an hour after the end.
  // Before that, from the middle on, somebody who did not come has 3 for the start and undefined
  // for the end.
  if (!came && !went && now > downWorkAfterTime) return [4, 4]
  const missing = (until: string) => (now > until ? 3 : undefined)
  // On a shift from 06:00 to 12:00, 06:15 is still in time and 06:34 late; 11:45 is in time and
  // 11:18 too early. Comparing as text needs all time stamps in one format.
  return [
    came ? (came > shifted(beginTime, floatTime * minute) ? 1 : 0) : missing(upWorkAfterTime),
    went ? (went < shifted(endTime, -floatTime * minute) ? 2 : 0) : missing(downWorkAfterTime),
  ]
}

const overtimeOf = (world: World, person: unknown, day: string) =>
  world
    .every('overtime', day)
    .filter(
      ({ workDay, workOvertimeApplyDetailRespVOList }) =>
        workDay === day && workOvertimeApplyDetailRespVOList.some(({ staffId }: Row) => staffId === person),
    )

/** What is wrong with a day that nothing was filed for. Whoever was not there at all hears of it once. */
function abnormalOf(world: World, item: PlanItem) {
  if (filingsOf(world, item.staffId, item.workDay).length) return []
  const { durationItemDesc } = rangeOf(world, item)
  // 0 and undefined are dropped, as neither is wrong. The Set turns [4, 4] into one entry, while
  // late and too early on one day stay two. The status at the end of the id is cut off again when
  // somebody files a request.
  return [...new Set(judge(world, item))].flatMap((abnormalStatus) =>
    abnormalStatus ? [{ id: `${item.id}-${abnormalStatus}`, itemId: item.id, abnormalStatus, durationItemDesc }] : [],
  )
}

/** Everybody has one day off in seven. Whoever can sign in is on the shift that was running when the platform began. */
function planDays(world: World, workDays: string[]): PlanItem[] {
  const shifts = world.table('shifts')
  // reverse works in place, so it gets a copy: planWork still needs the first day of its list.
  // Latest first is the order that itemsOf promises.
  return [...workDays].reverse().flatMap((workDay) => {
    // Counted from a day before all others.
    const day = dayjs(workDay).diff(world.begun.slice(0, 10), 'day') + 518
    // 518 is 74 whole weeks and more than the 365 days that can be told later, so the remainders
    // below do not turn negative.
    return world.every('staff').flatMap((person, index) => {
      const { id, username, entryDate, leftOn = '9' } = person
      // Neighbours in the list are off on successive days. Nobody is planned before entryDate or
      // from leftOn on; the default '9' sorts after any year that begins with 1 or 2 and so sets
      // no end.
      if ((day + index) % 7 === 6 || workDay < entryDate || workDay >= leftOn) return []
      // On the platform's first day, 518, the person at index 11 has 529, which is 23 * 23:
      // remainder 0, so 34 minutes late.
      const mishap = mishaps[(day + index) % 23]
      return {
        id: `${id}-${workDay}`,
        staffId: id,
        workDay,
        durationId: (username ? shiftAt(world, world.begun) : shifts[index % shifts.length]!).id,
        workTypes: person.workTypes,
        gridIds: person.lastScheduleGridIds,
        sanitationIds: person.lastScheduleSanitationIds,
        ...(mishap && { mishap }),
      }
    })
  })
}

export function planWork(world: World) {
  const planned = days(35, 30)
  world.fill('plan items', planDays(world, planned))
  // Earlier days, up to a year back, are worked out when asked for. from belongs to the stretch
  // and until does not, so stretches that meet share no day.
  world.tellLater('plan items', planned[0]!, (from, until) =>
    planDays(
      world,
      days(365, 0).filter((day) => day >= from && day < until),
    ),
  )
  // This comes after the fill, since the requests are drawn from the plan items.
  for (const { id } of withAccount(world)) askReplacements(world, id)
}

/** How a request stands: somebody has yet to decide on it, or has agreed or refused. */
const requested = { waiting: 4, agreed: 1, refused: 2 }
const decisions = [
  ['车辆故障，未能按时打卡', 'refused', '当日没有报修记录'],
  ['手机没电，未能打卡', 'agreed', '情况属实'],
] as const

/** Two of somebody's bad days, a month ago, have been decided on, and one of them is right again. */
function askReplacements(world: World, staffId: string) {
  // The list is latest first and is used from its end, so the first decision goes to the earliest
  // entry. These 14 days must yield two entries at least, as each decision takes one.
  const wrong = itemsOf(world, staffId, [date(-35 * day), date(-22 * day)]).flatMap((item) => abnormalOf(world, item))
  for (const [index, [applyRemark, state, prodRemark]] of decisions.entries()) {
    const request = askReplacement(world, wrong[wrong.length - 1 - index]!, applyRemark)
    // Replaces the present time that askReplacement has set, so that the request dates from the
    // evening of the day itself.
    request.applyTime = `${request.workDay} 20:12:40`
    follow(world, request, state, prodRemark)
  }
}

/**
 * No prodStatus is set here. follow does that, called directly for the seeded requests and through
 * submitForm for new ones.
 */
const askReplacement = (world: World, { itemId, abnormalStatus, durationItemDesc }: Row, applyRemark: string) => {
  const { staffId, workDay } = world.get('plan items', itemId)
  const { realName: staffName } = world.get('staff', staffId)
  return world.add('card replacements', {
    ...{ itemId, abnormalStatus, durationItemDesc, staffId, staffName, workDay, applyRemark },
    applyTime: time(),
  })
}

/** Whoever is believed was there in time. */
function follow(world: World, request: Row, state: keyof typeof requested, prodRemark = '') {
  Object.assign(request, { prodStatus: requested[state], prodRemark })
  if (state !== 'agreed') return
  const item = world.get('plan items', request.itemId)
  const { beginTime, endTime } = rangeOf(world, item)
  // Both times are set, whichever of them the request was about. clocksOf puts them before
  // anything derived, so judge gives [0, 0] and the day has nothing wrong left.
  Object.assign(item, { beginAttendantTime: beginTime, endAttendantTime: endTime })
}

function countErrors(world: World, staffId: string, month: string) {
  const found = itemsOf(world, staffId, [month]).flatMap((item) => abnormalOf(world, item))
  // Missing clockings, status 3, do not enter these figures. Somebody who is late and leaves too
  // early on one day counts in both, an absence once.
  const count = (status: number) => found.filter(({ abnormalStatus }) => abnormalStatus === status).length
  return { latenessNum: count(1), earlyLeaveNum: count(2), absenteeismNum: count(4) }
}

/** What the calendar shows on each day of a month. A working day that lies ahead has no mark. */
function markDays(world: World, staffId: string, month: string) {
  const items = itemsOf(world, staffId, [month])
  const known = days(365, 30).filter((workDay) => workDay.startsWith(month))
  return known.flatMap((workDay) => {
    const item = items.find((one) => one.workDay === workDay)
    // The first line that holds decides. Overtime stands before the day off, so work on a free day
    // shows 3. A running shift with a clock-in in time has [0, undefined] and gets 0.
    const picType = [
      [2, filingsOf(world, staffId, workDay).length],
      [1, item && abnormalOf(world, item).length],
      [3, overtimeOf(world, staffId, workDay).length],
      [4, !item],
      [0, item && judge(world, item).includes(0)],
    ].find(([, holds]) => holds)?.[0]
    // 0 is a mark as well, so the test is for undefined and not for any falsy value.
    return picType === undefined ? [] : [{ workDay, picType: Number(picType) }]
  })
}

function dayOf(world: World, staffId: string, workDay: string): Row {
  // dayjs cuts the difference to whole hours: 90 minutes give 1.
  const hours = (beginTime: string, endTime: string) => ({
    beginTime,
    endTime,
    duration: dayjs(endTime).diff(beginTime, 'hour'),
  })
  const reportingInfo = filingsOf(world, staffId, workDay).map(({ reportingType, startTime, endTime }) => ({
    reportingType,
    ...hours(startTime, endTime),
  }))
  const overTimeInfo = overtimeOf(world, staffId, workDay).map(({ workOvertimeType, beginTime, endTime }) => ({
    workOvertimeType,
    ...hours(beginTime, endTime),
  }))
  const [item] = itemsOf(world, staffId, [workDay])
  // A day without a shift has nothing to clock or to make up for, but filings and overtime still
  // show.
  if (!item) return { workDay, reportingInfo, overTimeInfo }

  const [beginAttendantStatus, endAttendantStatus] = judge(world, item)
  const { beginAttendantTime, beginAttendantAddress, endAttendantTime, endAttendantAddress } = clocksOf(world, item)
  const abnormalInfo = abnormalOf(world, item)
  const isAsked = world
    .table('card replacements')
    .some(({ itemId, prodStatus }) => itemId === item.id && prodStatus === requested.waiting)
  // fillTag is 2 when nothing is wrong, 0 while a request waits and 1 otherwise. After a refusal
  // nothing waits, so it goes back to 1.
  return {
    workDay,
    clickList: [
      {
        durationItemDesc: rangeOf(world, item).durationItemDesc,
        beginAttendantTime,
        beginAttendantStatus,
        beginAddress: beginAttendantAddress,
        endAttendantTime,
        endAttendantStatus,
        endAddress: endAttendantAddress,
      },
    ],
    abnormalInfo,
    reportingInfo,
    overTimeInfo,
    fillTag: !abnormalInfo.length ? 2 : isAsked ? 0 : 1,
    noFillReason: isAsked ? '补卡申请正在审批中' : '',
  }
}

/** One person's day in the lists of the company, in minutes. */
function report(row: Row, { world }: Call): Row {
  const item = row as PlanItem
  const { beginAttendantTime: came, endAttendantTime: went } = clocksOf(world, item)
  const { beginTime, endTime } = rangeOf(world, item)
  const wrong = abnormalOf(world, item).map(({ abnormalStatus }) => abnormalStatus)
  const person = world.get('staff', item.staffId)
  const dept = departments.find(({ deptId }) => deptId === person.deptId)!
  // Whoever has not clocked out is counted up to now, or to the end of the shift once that has
  // passed.
  const last = went ?? (time() < endTime ? time() : endTime)
  const minutes = (from: string, to: string) => Math.round(dayjs(to).diff(from, 'minute', true))
  // Coming at 06:34 for 06:00 gives 34 minutes: floatTime decides whether somebody is late but is
  // not taken off. An absence counts the whole shift. Status 1 and 2 arise only from an existing
  // clock time, and the ! marks rest on that.
  return {
    id: item.id,
    staffName: person.realName,
    staffInfo: contactOf(person),
    postName: person.postName,
    deptInfo: { name: dept.deptName, parentName: departments.find(({ deptId }) => deptId === dept.parentId)?.deptName },
    workDay: item.workDay,
    workDuration: came ? minutes(came, last) : 0,
    absenteeismDuration: wrong.includes(4) ? minutes(beginTime, endTime) : 0,
    latenessDuration: wrong.includes(1) ? minutes(beginTime, came!) : 0,
    earlyLeaveDuration: wrong.includes(2) ? minutes(went!, endTime) : 0,
    dataSource: 3,
  }
}

const hasBegun = (world: World, item: PlanItem) =>
  item.workDay < date() || (item.workDay === date() && rangeOf(world, item).beginTime <= time())

/**
 * An absence shows up here only after the time for clocking out has passed, since judge gives no 4
 * before.
 */
const isAbsent = (world: World, item: PlanItem) =>
  abnormalOf(world, item).some(({ abnormalStatus }) => abnormalStatus === 4)

/** The days that have begun, of a company or of the user alone; for absence only those on which somebody did not come. */
const reports = (isOwn: boolean, isAbsence: boolean) => ({
  time: 'workDay',
  ignore: ['companyId', 'postId', 'deptIds'],
  where(row: Row, { world, user, params }: Call) {
    const item = row as PlanItem
    const person = world.get('staff', item.staffId)
    // An empty list means no limit by department.
    const wanted = listOf(params.deptIds).flatMap(departmentsBelow)
    return (
      (!isOwn || person === user) &&
      (!wanted.length || wanted.includes(person.deptId)) &&
      hasBegun(world, item) &&
      (!isAbsence || isAbsent(world, item))
    )
  },
  show: report,
})

/** The shift that somebody has on a day. */
function planOf({ world, params }: Call) {
  // A free day gives undefined: two of the routes below then answer with an empty list, and
  // clocking is refused.
  const [item] = itemsOf(world, params.staffId, [params.workDay])
  return item
}

export const attendanceRoutes: Routes = {
  'GET /app-api/app-personwork/mobile_attendant/check': () => true,
  'GET /app-api/app-personwork/mobile_attendant/attendant_address'(call) {
    const { world, user } = call
    const item = planOf(call)
    if (!item) return []
    // The yard where the day begins lies where the phone is: the demo is used all over the world.
    const yard = { type: 1, ...center, ...user.lastPlace, rangeRice: 600 }
    // Fences go out as JSON text with type 2, while the yard and the sites are points with a
    // radius and have type 1.
    const grids = world
      .some('grids', item.gridIds)
      .map(({ gridId, gpsFence }) => ({ type: 2, gridId, gpsFence: JSON.stringify(gpsFence) }))
    const sites = world
      .some('sites', item.sanitationIds)
      .map(({ lat, lng, radius }) => ({ type: 1, lat, lng, rangeRice: Number(radius) }))
    return [yard, ...grids, ...sites]
  },
  'GET /app-api/app-personwork/mobile_attendant/select'(call) {
    const item = planOf(call)
    return item ? [{ ...item, ...clocksOf(call.world, item), ...rangeOf(call.world, item) }] : []
  },
  'POST /app-api/app-personwork/mobile_attendant/create'(call) {
    const item = planOf(call)
    const part = { 1: 'begin', 2: 'end' }[call.params.clickType as string]
    if (!item || !part) throw new Refusal('当前没有可打卡的班次')
    const { attendantTime, address } = call.params
    // These are the fields that clocksOf reads first, so they count from now on; clocking again
    // replaces the earlier time.
    Object.assign(item, { [`${part}AttendantTime`]: attendantTime, [`${part}AttendantAddress`]: address })
    return true
  },

  'GET /app-api/app-personwork/mobile_attendant/abnormal-month-count': ({ world, params }) =>
    countErrors(world, params.staffId, params.month),
  'GET /app-api/app-personwork/mobile_attendant/attendant_month-map': ({ world, params }) =>
    markDays(world, params.staffId, params.month),
  'GET /app-api/app-personwork/mobile_attendant/attendant_desc': ({ world, params }) =>
    dayOf(world, params.staffId, params.workDay),
  'GET /app-api/app-personwork/mobile_attendant/mgr-staff-month-abnormal': ({ world, params, user }) =>
    world
      .table('staff')
      .filter(({ lederUserId }) => lederUserId === user.id)
      .map(({ id, realName, postName, mobile }) => ({
        staffId: id,
        staffName: realName,
        postName,
        mobile,
        abnormalDayNum: markDays(world, id, params.month).filter(({ picType }) => picType === 1).length,
      })),

  'PUT /admin-api/personwork/abnormal-day/fill-apply'({ world, params, user }) {
    for (const id of listOf(params.ids)) {
      // The id of a plan item holds dashes itself, in its day, so the cut is at the last one,
      // before the status.
      const item = world.get('plan items', id.slice(0, id.lastIndexOf('-')))
      // Worked out afresh: a day that has been filed or put right since no longer has the entry,
      // and the request is refused.
      const abnormal = abnormalOf(world, item).find((one) => one.id === id)
      if (!abnormal) throw new Refusal('该异常记录已处理')
      const request = askReplacement(world, abnormal, params.applyRemark)
      const title = `${request.staffName}${request.workDay}的补卡申请`
      const content = [labelOf('personwork_attendant-exception_type', abnormal.abnormalStatus), request.applyRemark]
      // The remark is the opinion in the last entry of the history, and empty while the request
      // waits.
      submitForm(world, 'replacement', title, user.realName, request, content, (state, { history }) =>
        follow(world, request, state, state === 'waiting' ? '' : history[history.length - 1].opinion),
      )
    }
    return true
  },
  'GET /admin-api/personwork/abnormal-day/fill-log': page('card replacements'),

  'POST /app-api/app-personwork/attendant-report/report-page': page('plan items', reports(false, false)),
  'GET /app-api/app-personwork/attendant-report/self-report': all('plan items', reports(true, false)),
  'POST /app-api/app-personwork/attendant-report/absent-page': page('plan items', reports(false, true)),
  'GET /app-api/app-personwork/attendant-report/self-absent': page('plan items', reports(true, true)),
}
