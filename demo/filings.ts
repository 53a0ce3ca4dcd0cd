/*
 * Keeps absences, overtime and spot checks: it fills them for the demo and takes new ones from the
 * app. Staff, drivers and vehicles share one table of filings, told apart by kind. Both the newest
 * filled rows and those from requests go through submit, which hands them to the approval form
 * and, on agreement, removes the car plan items they rule out. Staff, cars, shifts and plan items
 * have to be in the world before filling. A face that is found leaves a recognition row, while the
 * check's own status decides whether it still counts as open.
 */
import { submitForm } from './approvals.ts'
import { daysOf, filingsOf, isWithin, itemsOf } from './attendance.ts'
import { labelOf } from './dictionary.ts'
import { collectPoint } from './driving.ts'
import { create, get, page, search } from './engine.ts'
import { captainOf, staffOf, withCompanies } from './people.ts'
import { backAt, between, date, day, hour, past, shifted } from './times.ts'
import type { Call, Row, Routes, World } from './world.ts'

/** A vehicle stays where it is while it or its driver is filed. */
export const isFiled = (world: World, { assetId, driverId }: Row, workDay: string) =>
  [assetId, driverId].some((id) => filingsOf(world, id, workDay).length > 0)

/**
 * Narrows a page to one kind, as filings and overtime each keep several kinds in one table.
 */
const of = (kind: string) => ({ where: (row: Row) => row.kind === kind })

/** Filings of staff have names of their own for some fields. */
const staffNames = { reportingStartTime: 'startTime', reportingEndTime: 'endTime', remark: 'remarks' }
const reasons = ['家中有事', '身体不适', '外出办理业务', '参加培训', '临时调整']
const carReasons = ['暂停使用', '制动异响', '到期保养', '年检到期', '支援西城项目']

/**
 * Numbers past the end start over: with 10 rows, number 11 gives row 1. The list must not be
 * empty.
 */
const some = (rows: Row[], number: number) => rows[number % rows.length]!

/** Each kind of filing has its own reasons. */
const types: Record<string, string> = {
  staff: 'personwork-report_status',
  driver: 'car_driver_reporting-reporting_type',
  car: 'car_car_reporting-reporting_type',
}

/** A vehicle that is filed, or whose driver is, has no plan for these days. */
function submit(world: World, filing: Row, sender: string) {
  const { kind, staffName, driverName, driverId, carNo, carId, reportingType, startTime, endTime, remarks } = filing
  // Takes the first name that the filing has: staff, then driver, then the vehicle's number.
  const title = `${staffName ?? driverName ?? carNo}的${labelOf(types[kind]!, reportingType)}报备`
  submitForm(world, 'filing', title, sender, filing, [`${startTime} 至 ${endTime}`, remarks], (state) => {
    if (state !== 'agreed') return
    // A copy is walked through, because items are removed from the table meanwhile.
    for (const item of [...world.every('car plan items')])
      if (
        [item.assetId, item.driverId].some((id) => id === carId || id === driverId) &&
        isWithin(item.workDay, daysOf(filing))
      )
        world.remove('car plan items', item)
  })
}

/** The day before another one, on which somebody asks for it. */
const dayBefore = (day: string) => shifted(day, -24 * hour)

/** Staff, drivers and vehicles that are away from their usual work for a day; the newest still wait for a decision. */
function fillFilings(world: World) {
  // Strides of 11, 8 and 18 spread the filings over the lists: number 2 is about cleaner 22,
  // driver 16 and car 36, unless the list is shorter and starts over.
  const filed: ((number: number) => Row)[] = [
    (number) => {
      const { id: staffId, realName: staffName, companyId } = some(staffOf(world, '保洁员'), number * 11)
      return { kind: 'staff', staffId, staffName, companyId }
    },
    (number) => {
      const { id: driverId, realName: driverName, companyId } = some(staffOf(world, '驾驶员'), number * 8)
      return { kind: 'driver', driverId, driverName, companyId }
    },
    (number) => {
      const { id: carId, carNo, typeName, companyId } = some(world.table('cars'), number * 18)
      return { kind: 'car', carId, carNo, typeName, companyId }
    },
  ]
  const filingsAt = (moments: string[]) =>
    moments.map((createTime, index) => {
      // Three moments in a row share a number and differ in kind: index 7 gives number 2 and a
      // driver, with reportingType 3 and the third reason.
      const number = Math.floor(index / 3)
      const about = filed[index % 3]!(number)
      const workDay = shifted(createTime, day).slice(0, 10)
      return {
        id: `filing-${createTime}`,
        ...about,
        reportingType: String((number % 5) + 1),
        startTime: `${workDay} 08:00:00`,
        endTime: `${workDay} 18:00:00`,
        remarks: (index % 3 === 2 ? carReasons : reasons)[number % 5],
        approvalStatus: number % 5 === 4 ? 3 : 2,
        creator: captainOf(world, about.companyId).realName as string,
        createTime,
      }
    })
  const every = 16 * hour
  const filings = filingsAt(past(45, every))
  world.fill('filings', filings, staffNames)
  // Later rows are asked for by the day they are about, but made from the moment they are created,
  // which is one day earlier; dayBefore turns the one range into the other.
  world.tellLater('filings', filings[filings.length - 1]!.startTime.slice(0, 10), (from, until) =>
    filingsAt(between(dayBefore(from), dayBefore(until), every)),
  )
  // The first six, two of each kind, are the newest. They are turned round so that the oldest is
  // submitted first, each at its own creation time.
  for (const filing of filings.slice(0, 6).reverse())
    backAt(filing.createTime, () => submit(world, filing, filing.creator))
}

/** Two hours after somebody's shift, or before one that ends with the day. */
function extraHours(world: World, staffId: unknown, workDay: string) {
  const [item] = itemsOf(world, staffId, [workDay])
  // Without a plan item quarter 0 is assumed, which puts the overtime from 06:00 to 08:00.
  const quarter: number = item ? world.get('shifts', item.durationId).quarter : 0
  // Quarter 1 gives 12, so overtime runs from 12 to 14. Quarter 3 would give 24, beyond the day,
  // so it is put before the shift's end part, from 16 to 18.
  const begin = quarter === 3 ? 16 : quarter * 6 + 6
  const [beginTime, endTime] = [begin, begin + 2].map((hour) => `${workDay} ${String(hour).padStart(2, '0')}:00:00`)
  return { beginTime, endTime }
}

/** Overtime of a cleaner, or of a driver with a vehicle. */
function fillOvertime(world: World) {
  const overtimeAt = (moments: string[]) =>
    moments.map((createTime, index) => {
      const kind = index % 2 ? 'car' : 'staff'
      const person = some(staffOf(world, kind === 'car' ? '驾驶员' : '保洁员'), index * 7)
      const workDay = shifted(createTime, day).slice(0, 10)
      return {
        id: `overtime-${createTime}`,
        companyId: person.companyId,
        kind,
        workDay,
        workOvertimeType: String((index % 3) + 1),
        ...extraHours(world, person.id, workDay),
        reasons: index % 3 ? '重大活动保障' : '雨后道路清淤',
        userName: person.realName,
        createUserName: captainOf(world, person.companyId).realName,
        createTime,
        workOvertimeApplyDetailRespVOList: [shareOf(world, person)],
      }
    })
  const every = 30 * hour
  const overtime = overtimeAt(past(24, every))
  world.fill('overtime', overtime)
  world.tellLater('overtime', overtime[overtime.length - 1]!.workDay, (from, until) =>
    overtimeAt(between(dayBefore(from), dayBefore(until), every)),
  )
}

/** What somebody usually does with their vehicle, if they have one. */
function shareOf(world: World, { id: staffId, realName: staffName, postName }: Row): Row {
  // Somebody without a car gets no carNo, which is how the overtime plan route leaves them out.
  // With one, gridIds are the line's road sections, or else its points.
  const car = world.table('cars').find(({ driverId }) => driverId === staffId)
  const line = car && world.find('lines', car.lineId)
  return {
    staffId,
    staffName,
    postName,
    carNo: car?.carNo,
    assetId: car?.id,
    workType: car?.workTypes,
    gridIds: line ? line.roadSectionIds || line.pointIds : '',
  }
}

/** Superiors have to find some of their people at work today; one has been found already. */
function fillSpotChecks(world: World) {
  // Up to four of a superior's own people who have a plan item today. The fourth counts as found,
  // so a superior with three or fewer starts with none found.
  const checks = withCompanies(world)
    .flatMap(({ person: head, companyId }) =>
      world
        .table('staff')
        .filter((person) => person.lederUserId === head.id && person.companyId === companyId)
        .filter(({ id }) => itemsOf(world, id, [date()]).length)
        .slice(0, 4)
        .map((child, index) => ({ head, child, isFound: index === 3 })),
    )
    .map(({ head, child, isFound }, index) => ({
      id: `check${index + 1}`,
      taskId: `task${head.id}`,
      taskStatus: '1',
      headId: head.id,
      childId: child.id,
      childName: child.realName,
      authFaceStatus: child.authFaceStatus,
      checkTime: date(),
      gridIds: child.gridIds.split(','),
      gridNames: child.gridNames,
      hasEquipment: child.hasEquipment,
      faceSearchStatus: isFound ? 3 : 0,
      status: isFound ? 1 : 0,
    }))
  world.fill('spot checks', checks)
  // A check that is found needs a recognition as well, since the face search log is read from that
  // table and not from the check.
  for (const { id, childId, faceSearchStatus } of checks) {
    if (faceSearchStatus) recognize(world, id, world.get('staff', childId), '/admin-api/infra/file/get/portrait')
  }
}

/**
 * Rows are tied to a person by user id, not staff id. Without an address the one on the person's
 * row is used.
 */
const recognize = (world: World, taskId: unknown, person: Row, requestImageUrl: string, address = person.address) =>
  world.add('recognitions', { taskId, targetUserId: person.userId, requestImageUrl, address, faceSearchStatus: 3 })

export function fillFieldRecords(world: World) {
  fillFilings(world)
  fillOvertime(world)
  fillSpotChecks(world)
}

/** Files each of them for the same time. */
const file = (kind: string, filed: (params: Row) => Row[]) => (call: Call) => {
  // The rest of the request goes to filed, which names who is concerned: a request with three cars
  // becomes three filings with the same times, and three forms.
  const { reportingType, ...params } = call.params
  for (const one of filed(params)) {
    // Either naming of the times and the remark is accepted and stored under the names that submit
    // reads.
    const filing = call.world.add('filings', {
      kind,
      ...one,
      reportingType,
      startTime: params.startTime ?? params.reportingStartTime,
      endTime: params.endTime ?? params.reportingEndTime,
      remarks: params.remarks ?? params.remark,
      creator: call.user.realName,
    })
    submit(call.world, filing, call.user.realName)
  }
  return true
}

const applyForOvertime = (kind: string) =>
  create('overtime', ({ world, params, user }) => {
    // The request carries the name as realName; it is copied to staffName, as shareOf has it, and
    // the post is taken from the staff table.
    const shares = params.workOvertimeApplyDetailRespVOList.map((share: Row) => ({
      ...share,
      staffName: share.realName,
      postName: world.get('staff', share.staffId).postName,
    }))
    return {
      kind,
      workDay: params.beginTime.slice(0, 10),
      userName: shares.map(({ staffName }: Row) => staffName).join(),
      createUserName: user.realName,
      workOvertimeApplyDetailRespVOList: shares,
    }
  })

export const fieldRecordRoutes: Routes = {
  'GET /admin-api/personwork/reporting/page': page('filings', of('staff')),
  'GET /admin-api/personwork/reporting/get': get('filings'),
  'POST /admin-api/personwork/reporting/create': file('staff', ({ staffList }) => staffList),
  'GET /admin-api/car/driver-reporting/page': page('filings', of('driver')),
  'POST /admin-api/car/driver-reporting/create': file('driver', ({ driverId, driverName }) => [
    { driverId, driverName },
  ]),
  'GET /admin-api/car/reporting/page': page('filings', of('car')),
  'POST /admin-api/car/reporting/create': file('car', ({ carIds, carNos, typeNames }) =>
    carIds.map((carId: string, index: number) => ({ carId, carNo: carNos[index], typeName: typeNames[index] })),
  ),

  'GET /admin-api/personwork/work-overtime-apply/page': page('overtime', of('staff')),
  'POST /admin-api/personwork/work-overtime-apply/create': applyForOvertime('staff'),
  'GET /admin-api/car/work-overtime-apply/page': page('overtime', of('car')),
  'GET /admin-api/car/work-overtime-apply/get': get('overtime'),
  'POST /admin-api/car/work-overtime-apply/create': applyForOvertime('car'),
  'POST /admin-api/system/post/plan/overtime': ({ world, params }) =>
    world
      .some('staff', params.staffIds)
      .map((person) => shareOf(world, person))
      .filter(({ carNo }) => carNo)
      .map(({ workType: workTypes, ...share }) => ({ ...share, workTypes })),
  'GET /admin-api/master/sanitation/overTimeSanitationList': ({ world, params }) =>
    world
      .some('sites', params.overTimeSanitationIds)
      .map((station, index, { length }) => collectPoint(undefined, station, index, length)),
  'GET /admin-api/master/road-item/overTimeRoadItemList': ({ world, params }) =>
    world.some('roads', params.overTimeRoadIds),

  'GET /app-api/app-personwork/spot-check-detail/page': page('spot checks', {
    // The check keeps an id; the person's row is put in when it is shown, so later changes to it
    // are seen.
    show: (check, { world }) => ({ ...check, childInfo: world.get('staff', check.childId) }),
  }),
  'GET /app-api/app-personwork/spot-check-detail/count': ({ world, params }) =>
    world.table('spot checks').filter(({ headId, status }) => headId === params.staffId && status === 0).length,
  // Whoever is in front of the camera is the one that is looked for.
  'POST /app-api/system/staff/faceSearch'({ world, params }) {
    const { taskId, targetUserId, imageUrl } = params
    // If nobody has this user id, no recognition is stored, and the id still goes back as the
    // answer.
    const person = world.every('staff').find(({ userId }) => userId === targetUserId)
    if (person) recognize(world, taskId, person, imageUrl, params.address)
    return targetUserId
  },
  'PUT /app-api/app-personwork/spot-check-detail/update'({ world, params: { id, faceSearchStatus } }) {
    // 3 means found and sets status 1, which takes the check out of the count of open ones;
    // another value sets it back to 0.
    Object.assign(world.get('spot checks', id), { faceSearchStatus, status: faceSearchStatus === 3 ? 1 : 0 })
    return true
  },
  'GET /admin-api/system/face-search-log/getSpotCheck': (call) => ({
    data: search('recognitions', {}, call).map((one) => ({
      ...one,
      requestImageUrl: call.address + one.requestImageUrl,
    })),
  }),
}
