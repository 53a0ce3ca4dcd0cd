import dayjs from 'dayjs'
import { submitForm } from './approvals.ts'
import { labelOf } from './dictionary.ts'
import { all, listOf, page } from './engine.ts'
import { filingsOf } from './filings.ts'
import { departments, departmentsBelow } from './organisation.ts'
import { withAccount } from './people.ts'
import { contactOf, runningShift, spanOf } from './places.ts'
import { date, days, time } from './times.ts'
import { Refusal, center, type Call, type Row, type Routes, type World } from './world.ts'

/**
 * Who works when and where: one record for each person and day, in the table "plan items". A day without one is free. Plans
 * write these records; live maps, clocking in, the attendance of a month and the list of the day all read them.
 */
export interface PlanItem {
  id: string
  staffId: string
  /** "YYYY-MM-DD". */
  workDay: string
  /** The shift, a record of "shifts". */
  durationId: string
  /** What is done, as codes of `personwork_work_plan-work_type` with commas between them. */
  workTypes: string
  /** The grids and sites of the work range, as ids with commas between them; they are also the places to clock in at. */
  gridIds: string
  sanitationIds: string
  /** When and where the person clocked in and out. Change an item in place, so that it keeps them. */
  beginAttendantTime?: string
  beginAttendantAddress?: string
  endAttendantTime?: string
  endAttendantAddress?: string
}

const planned = () => days(35, 30)
export const shifted = (moment: string, minutes: number) =>
  dayjs(moment).add(minutes, 'minute').format('YYYY-MM-DD HH:mm:ss')

/** Somebody's days in a month ("YYYY-MM"), or the one day. */
export const itemsOf = (world: World, staffId: unknown, period: string) =>
  world.every('plan items').filter((item) => item.staffId === staffId && item.workDay.startsWith(period))

/** Minutes within which nobody is late. */
const floatTime = 15

/** When somebody can clock: in during the first half of the shift, out during the second. */
function rangeOf(world: World, { durationId, workDay }: PlanItem) {
  const shift = world.get('shifts', durationId)
  const { beginTime, endTime } = spanOf(shift, workDay)
  const middle = shifted(beginTime, 180)
  return {
    durationId,
    durationItemId: durationId,
    durationItemDesc: shift.period as string,
    beginTime,
    endTime,
    floatTime,
    upWorkBeforeTime: shifted(beginTime, -60),
    upWorkAfterTime: middle,
    downWorkBeforeTime: middle,
    downWorkAfterTime: shifted(endTime, 60),
  }
}

/** How a clock-in and a clock-out stand: 0 in time, 1 late, 2 too early, 3 missing, 4 absent; undefined is still open. */
function judge(world: World, item: PlanItem) {
  const { beginTime, endTime, upWorkAfterTime, downWorkAfterTime } = rangeOf(world, item)
  const { beginAttendantTime: came, endAttendantTime: went } = item
  const now = time()
  if (!came && !went && now > downWorkAfterTime) return [4, 4]
  const missing = (until: string) => (now > until ? 3 : undefined)
  return [
    came ? (came > shifted(beginTime, floatTime) ? 1 : 0) : missing(upWorkAfterTime),
    went ? (went < shifted(endTime, -floatTime) ? 2 : 0) : missing(downWorkAfterTime),
  ]
}

const overtimeOf = (world: World, person: unknown, day: string) =>
  world
    .every('overtime')
    .filter(
      ({ workDay, workOvertimeApplyDetailRespVOList }) =>
        workDay === day && workOvertimeApplyDetailRespVOList.some(({ staffId }: Row) => staffId === person),
    )

/** What is wrong with a day that nothing was filed for. Whoever was not there at all hears of it once. */
function abnormalOf(world: World, item: PlanItem) {
  if (filingsOf(world, item.staffId, item.workDay).length) return []
  const { durationItemDesc } = rangeOf(world, item)
  return [...new Set(judge(world, item))].flatMap((abnormalStatus) =>
    abnormalStatus ? [{ id: `${item.id}-${abnormalStatus}`, itemId: item.id, abnormalStatus, durationItemDesc }] : [],
  )
}

/** When people clock, in minutes after the begin and before the end of their shift. On some days something goes wrong. */
const usually = { came: 3, went: 4 }
const mishaps: Record<number, { came?: number; went?: number }> = {
  0: { came: 34, went: 4 },
  3: { came: 5, went: 42 },
  5: { came: 6 },
  8: {},
}

/** Everybody has one day off in seven. Whoever can sign in is on the running shift, and has yet to clock in. */
export function planWork(world: World) {
  const [now, today] = [time(), date()]
  const shifts = world.table('shifts')
  const two = (number: number) => String(Math.floor(number)).padStart(2, '0')
  const items = [...planned().entries()].reverse().flatMap(([day, workDay]) =>
    world.table('staff').flatMap((person, index): PlanItem[] => {
      if ((day + index) % 7 === 6) return []
      const shift = person.username ? runningShift(world) : shifts[index % shifts.length]!
      const { came = NaN, went = NaN } =
        person.username && workDay === today ? {} : (mishaps[(day + index) % 23] ?? usually)
      const clocked = (minute: number) => {
        const moment = `${workDay} ${two(minute / 60)}:${two(minute % 60)}:00`
        return minute >= 0 && moment < now ? moment : undefined
      }
      return [
        {
          id: `${person.id}-${workDay}`,
          staffId: person.id,
          workDay,
          durationId: shift.id,
          workTypes: person.workTypes,
          gridIds: person.lastScheduleGridIds,
          sanitationIds: person.lastScheduleSanitationIds,
          beginAttendantTime: clocked(shift.quarter * 360 + came),
          beginAttendantAddress: person.address,
          endAttendantTime: clocked(shift.quarter * 360 + 360 - went),
          endAttendantAddress: person.address,
        },
      ]
    }),
  )
  world.fill('plan items', items)
  for (const { id } of withAccount(world)) askReplacements(world, id)
}

/** How a request stands: somebody has yet to decide on it, or has agreed or refused. */
const requested = { waiting: 4, agreed: 1, refused: 2 }
const decisions = [
  ['车辆故障，未能按时打卡', 'refused', '当日没有报修记录'],
  ['手机没电，未能打卡', 'agreed', '情况属实'],
] as const

/** The first two of somebody's bad days have been decided on, and one of them is right again. */
function askReplacements(world: World, staffId: string) {
  const wrong = itemsOf(world, staffId, '')
    .slice(-12)
    .flatMap((item) => abnormalOf(world, item))
  for (const [index, [applyRemark, state, prodRemark]] of decisions.entries()) {
    const request = askReplacement(world, wrong[wrong.length - 1 - index]!, applyRemark)
    request.applyTime = `${request.workDay} 20:12:40`
    follow(world, request, state, prodRemark)
  }
}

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
  Object.assign(item, { beginAttendantTime: beginTime, endAttendantTime: endTime })
}

function countErrors(world: World, staffId: string, month: string) {
  const found = itemsOf(world, staffId, month).flatMap((item) => abnormalOf(world, item))
  const count = (status: number) => found.filter(({ abnormalStatus }) => abnormalStatus === status).length
  return { latenessNum: count(1), earlyLeaveNum: count(2), absenteeismNum: count(4) }
}

/** What the calendar shows on each day of a month. A working day that lies ahead has no mark. */
function markDays(world: World, staffId: string, month: string) {
  const items = itemsOf(world, staffId, month)
  return planned().flatMap((workDay) => {
    if (!workDay.startsWith(month)) return []
    const item = items.find((one) => one.workDay === workDay)
    const picType = [
      [2, filingsOf(world, staffId, workDay).length],
      [1, item && abnormalOf(world, item).length],
      [3, overtimeOf(world, staffId, workDay).length],
      [4, !item],
      [0, item?.beginAttendantTime || item?.endAttendantTime],
    ].find(([, holds]) => holds)?.[0]
    return picType === undefined ? [] : [{ workDay, picType: Number(picType) }]
  })
}

function dayOf(world: World, staffId: string, workDay: string): Row {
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
  const [item] = itemsOf(world, staffId, workDay)
  if (!item) return { workDay, reportingInfo, overTimeInfo }

  const [beginAttendantStatus, endAttendantStatus] = judge(world, item)
  const { beginAttendantTime, beginAttendantAddress, endAttendantTime, endAttendantAddress } = item
  const abnormalInfo = abnormalOf(world, item)
  const isAsked = world
    .table('card replacements')
    .some(({ itemId, prodStatus }) => itemId === item.id && prodStatus === requested.waiting)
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
  const { beginAttendantTime: came, endAttendantTime: went } = item
  const { beginTime, endTime } = rangeOf(world, item)
  const [begin, end] = judge(world, item)
  const person = world.get('staff', item.staffId)
  const dept = departments.find(({ deptId }) => deptId === person.deptId)!
  const last = went ?? (time() < endTime ? time() : endTime)
  const minutes = (from: string, to: string) => Math.round(dayjs(to).diff(from, 'minute', true))
  return {
    id: item.id,
    staffName: person.realName,
    staffInfo: contactOf(person),
    postName: person.postName,
    deptInfo: { name: dept.deptName, parentName: departments.find(({ deptId }) => deptId === dept.parentId)?.deptName },
    workDay: item.workDay,
    workDuration: came ? minutes(came, last) : 0,
    absenteeismDuration: came || went ? 0 : minutes(beginTime, last),
    latenessDuration: begin === 1 ? minutes(beginTime, came!) : 0,
    earlyLeaveDuration: end === 2 ? minutes(went!, endTime) : 0,
    dataSource: 3,
  }
}

const hasBegun = (world: World, item: PlanItem) =>
  item.workDay < date() || (item.workDay === date() && rangeOf(world, item).beginTime <= time())

const isAbsent = (world: World, { beginAttendantTime, endAttendantTime, staffId, workDay }: PlanItem) =>
  !beginAttendantTime && !endAttendantTime && !filingsOf(world, staffId, workDay).length

/** The days that have begun, of a company or of the user alone; for absence only those on which somebody did not come. */
const reports = (isOwn: boolean, isAbsence: boolean) => ({
  time: 'workDay',
  ignore: ['companyId', 'postId', 'deptIds'],
  where(row: Row, { world, user, params }: Call) {
    const item = row as PlanItem
    const person = world.get('staff', item.staffId)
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
  const [item] = itemsOf(world, params.staffId, params.workDay)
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
    return item ? [{ ...item, ...rangeOf(call.world, item) }] : []
  },
  'POST /app-api/app-personwork/mobile_attendant/create'(call) {
    const item = planOf(call)
    const part = { 1: 'begin', 2: 'end' }[call.params.clickType as string]
    if (!item || !part) throw new Refusal('当前没有可打卡的班次')
    const { attendantTime, address } = call.params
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
      const item = world.get('plan items', id.slice(0, id.lastIndexOf('-')))
      const abnormal = abnormalOf(world, item).find((one) => one.id === id)
      if (!abnormal) throw new Refusal('该异常记录已处理')
      const request = askReplacement(world, abnormal, params.applyRemark)
      const title = `${request.staffName}${request.workDay}的补卡申请`
      const content = [labelOf('personwork_attendant-exception_type', abnormal.abnormalStatus), request.applyRemark]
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
