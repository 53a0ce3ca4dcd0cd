/*
 * Builds the street facilities of the demo city with their inspection tasks and records, and
 * answers the app's requests about them. Filling goes in a fixed order: facilities first, then
 * tasks that choose from them, then records of visits for those tasks; staff must be there
 * beforehand. Tasks store what has to be inspected but not how far they have come: withProgress
 * works that out from the records when a task is shown, so a new inspection with the task's id
 * moves the task on.
 */
import dayjs from 'dayjs'
import { allAroundThePhone } from './at-the-phone.ts'
import { addressOf, type Place } from './city.ts'
import { create, page, update } from './engine.ts'
import { withCompanies } from './people.ts'
import { areaOf, fullAddress, nearest, scatter } from './places.ts'
import { after, date, day, past, time } from './times.ts'
import { Refusal, type Call, type Row, type World } from './world.ts'

/** A type of facility: the letters of its numbers, its name, and what its facilities should be like. */
const types: Record<string, [letters: string, name: string, standards: string]> = {
  1: ['LD', '路灯', '灯杆直立无倾斜 灯罩完好无破损 夜间亮灯正常 检修门关闭上锁'],
  2: ['GP', '果皮箱', '箱体干净无污渍 箱门开关正常 内胆完好无满溢 周边地面无散落垃圾'],
  3: ['HL', '护栏', '护栏连接牢固无缺失 表面干净无锈蚀 反光标识清晰'],
  4: ['ZT', '公交站亭', '顶棚无漏水 座椅牢固干净 站牌信息清晰 无小广告张贴'],
  5: ['JG', '井盖', '井盖无缺失破损 与路面平齐无响动 井圈周边路面完好'],
}

/**
 * The third text is split at its blanks: type 1 gives standard1-1 to standard1-4. An unknown type
 * gives an empty list.
 */
const standardsOf = (facilityType: string): Row[] =>
  (types[facilityType]?.[2].split(' ') ?? []).map((standard, index) => ({
    id: `standard${facilityType}-${index + 1}`,
    facilityType,
    standard,
  }))

/** The first of them stand at the centre. */
const build = (facilityType: string, [letters, name]: readonly string[]): Row[] =>
  scatter(40, Number(facilityType)).map((place, index) => {
    const facilityCode = `${letters}${String(index + 1).padStart(4, '0')}`
    // One in four has no printed code yet, so there is something to bind: index 3 of type 1 is
    // LD0004 without a code, while LD0001 carries QR-LD0001.
    return {
      id: `facility${facilityType}-${index + 1}`,
      facilityCode,
      facilityName: `${addressOf(place)}${name}`,
      facilityType,
      facilityQrcode: index % 4 === 3 ? '' : `QR-${facilityCode}`,
      ...place,
      ...areaOf(place),
      address: fullAddress(place),
    }
  })

const inspectorOf = ({ id, realName, mobile }: Row) => ({
  inspectionStaffId: id,
  inspectionStaffName: realName,
  inspectionStaffMobile: mobile,
})

/** An inspection as the app sends it; some have found something. */
function inspection(staff: Row, facility: Row, inspectionTime: string, isFaulty: boolean, taskId = ''): Row {
  const { id: facilityId, facilityType, facilityName, facilityCode, lat, lng, address } = facility
  // A faulty inspection flags the second standard with satisfyFlag 1, and the rest keep 0. The
  // position is the facility's own.
  return {
    facilityInspectionTaskId: taskId,
    facilityId,
    facilityType,
    facilityName,
    facilityCode,
    inspectionLat: lat,
    inspectionLng: lng,
    inspectionAddress: address,
    inspectionResult: isFaulty ? '1' : '0',
    inspectionItems: standardsOf(facilityType).map((standard, index) => ({
      ...standard,
      satisfyFlag: isFaulty && index === 1 ? 1 : 0,
    })),
    inspectionImages: ['photo-1', 'photo-2'],
    inspectionRemark: isFaulty ? '已拍照，需安排维修' : '',
    inspectionTime,
    ...inspectorOf(staff),
  }
}

/** Whoever has an account has a task that is under way, one that was not finished in time, and older ones. */
function assign(world: World, staff: Row, companyId: number, number: number): Row[] {
  return past(6, 7 * day).map((begun, index) => {
    const type = String(((number + index) % 5) + 1)
    const chosen = world
      .table('facilities')
      .filter((facility) => facility.facilityType === type && facility.companyId === companyId)
    // The area is read from the first chosen facility, so a company needs at least one facility of
    // each type: six tasks run through all five.
    const { proviceName, cityName, countyName } = chosen[0]!
    const id = `facility-task${number + 1}-${index + 1}`
    // A task ends nine days after it begins while tasks start a week apart, so neighbours overlap.
    // The first one asks for three inspections of each facility; as visits makes one at most, it
    // starts out unfinished.
    return {
      id,
      facilityType: type,
      companyId,
      ...inspectorOf(staff),
      staffInfo: { mobile: staff.mobile },
      beginDay: begun.slice(0, 10),
      endDay: dayjs(begun).add(9, 'day').format('YYYY-MM-DD'),
      proviceName,
      cityName,
      countyName,
      facilities: chosen.slice(0, 6).map((facility) => ({
        id: `${id}-${facility.id}`,
        facilityId: facility.id,
        planInspectionNum: index ? 1 : 3,
      })),
    }
  })
}

/** What has been done for a task so far: each facility once, in the latest tasks not all of them. */
function visits(world: World, { id, beginDay, endDay, inspectionStaffId, facilities }: Row, index: number): Row[] {
  const staff = world.get('staff', inspectionStaffId)
  // Days as YYYY-MM-DD compare in order of time. A task that ended over two weeks ago gets up to
  // six facilities visited, a later one up to four, which can leave it unfinished. Visits are an
  // hour apart: the third is at 10:00.
  return (facilities as Row[])
    .slice(0, endDay < date(-14 * day) ? 6 : 4)
    .map(({ facilityId }, visit) =>
      inspection(
        staff,
        world.get('facilities', facilityId),
        after(`${beginDay} 08:00:00`, visit * 3_600_000),
        (index + visit) % 5 === 4,
        id,
      ),
    )
}

export function fillFacilities(world: World) {
  world.fill(
    'facilities',
    Object.entries(types).flatMap(([type, description]) => build(type, description)),
  )
  const staff = world.table('staff')
  const tasks = withCompanies(world).flatMap(({ person, companyId }, index) => assign(world, person, companyId, index))
  world.fill('facility tasks', tasks)

  const inspectors = staff.filter(({ postName }) => postName === '巡检员')
  const facilities = world.table('facilities')
  const daily = past(30, day).map((moment, index) => {
    // 200 is five types of 40. As 43 shares no factor with it, the 30 days hit 30 different
    // facilities: 0, 43, 86 and so on, with another type from one day to the next.
    const facility = facilities[(index * 43) % 200]!
    const own = inspectors.filter(({ companyId }) => companyId === facility.companyId)
    return inspection(own[index % own.length]!, facility, moment, index % 5 === 4)
  })
  // Sorted newest first before numbering, so facility-inspection1 is the latest.
  const records = [...daily, ...tasks.flatMap((task, index) => visits(world, task, index))]
    .sort((one, other) => (one.inspectionTime < other.inspectionTime ? 1 : -1))
    .map((record, index) => ({ id: `facility-inspection${index + 1}`, ...record }))
  world.fill('facility inspections', records)
}

/** How far a task has come follows from what has been inspected for it. */
function withProgress(task: Row, { world }: Call): Row {
  const records = world.table('facility inspections').filter((record) => record.facilityInspectionTaskId === task.id)
  // The task's entry is spread last: its id replaces the facility's own, which stays reachable as
  // facilityId.
  const facilities = (task.facilities as Row[]).map((facility): Row => ({
    ...world.get('facilities', facility.facilityId),
    ...facility,
    inspectionNum: records.filter(({ facilityId }) => facilityId === facility.facilityId).length,
  }))
  // Each facility has to reach its planned number. If four of six are done, taskStatus is 2 up to
  // endDay and 4 from the next day on; with all done it is 3, even when late.
  const isDone = facilities.every(({ inspectionNum, planInspectionNum }) => inspectionNum >= planInspectionNum)
  const isFaulty = records.some(({ inspectionResult }) => inspectionResult === '1')
  return {
    ...task,
    facilities,
    taskStatus: isDone ? 3 : task.endDay < date() ? 4 : 2,
    inspectionResult: records.length ? Number(isFaulty) : null,
  }
}

/** A printed code belongs to one facility. */
function bindCode(call: Call) {
  const { id, facilityQrcode } = call.params
  // Looked up with world.every, where the lists below use world.table. A facility may be sent its
  // own code again; an owner with another id stops the change before update is reached.
  const owner = call.world.every('facilities').find((facility) => facility.facilityQrcode === facilityQrcode)
  if (owner && owner.id !== id) throw new Refusal(`该二维码已绑定${owner.facilityCode}`)
  return update('facilities')(call)
}

export const facilityRoutes = allAroundThePhone({
  'GET /admin-api/master/facility/page': page('facilities'),
  'PUT /admin-api/master/facility/updateQrcodeRel': bindCode,
  'PUT /admin-api/master/facility/updatePoint': update('facilities'),
  'GET /admin-api/master/facility/getByQrcode': ({ world, params: { facilityQrcode, facilityType } }) =>
    world
      .table('facilities')
      .find((facility) => facility.facilityQrcode === facilityQrcode && facility.facilityType === facilityType),
  'GET /admin-api/master/facility/get-periphery-facility-list': ({ world, params }) =>
    nearest(
      world.table('facilities').filter(({ facilityType }) => facilityType === params.facilityType) as (Row & Place)[],
      params,
    ).slice(0, 20),

  'GET /admin-api/personwork/facility-inspection-item/list': ({ params }) => standardsOf(params.facilityType),
  'GET /admin-api/personwork/facility-inspection-task/page': page('facility tasks', {
    time: 'beginDay',
    show: withProgress,
  }),
  'GET /admin-api/personwork/facility-inspection-task/get': (call) =>
    withProgress(call.world.get('facility tasks', call.params.id), call),
  'GET /admin-api/personwork/facility-inspection-result/page': page('facility inspections', { time: 'inspectionTime' }),
  'GET /admin-api/personwork/facility-inspection-result/get': (call) => {
    const record = call.world.get('facility inspections', call.params.id)
    return { ...record, facilityInfo: call.world.find('facilities', record.facilityId) }
  },
  'POST /admin-api/personwork/facility-inspection-result/create': create('facility inspections', ({ user }) => ({
    inspectionTime: time(),
    ...inspectorOf(user),
  })),

  'POST /admin-api/asset/facility-repair/create': create('facility repairs'),
})
