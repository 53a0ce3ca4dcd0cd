/*
 * Fills and serves the safety records of the demo world: hazards, meetings and trainings. The
 * numeric status of a record decides which lists it stands in and which step may follow; a handler
 * checks it first, refuses if it does not fit, and then moves it on. `own` builds the personal
 * lists from a field that holds one person's id or several, together with a test on the status.
 * `fillSafety` creates records in the various states, so that the lists have something to show,
 * and `safetyRoutes` joins the routes of the three areas.
 */
import { create, get, pageOf, remove, update } from './engine.ts'
import { companies } from './organisation.ts'
import { captainOf, withAccount, withCompanies } from './people.ts'
import type { Table } from './tables.ts'
import { date, day } from './times.ts'
import { Refusal, type Call, type Handler, type Row, type Routes, type World } from './world.ts'

/** The records of the signed-in person that stand in a list, newest first. */
const own =
  (table: Table, field: string, fits: (row: Row) => boolean = () => true): Handler =>
  ({ world, params }) =>
    pageOf(
      world.table(table).filter((row) => [row[field]].flat().includes(params.loginStaffId) && fits(row)),
      params,
    )

/** One record, for whoever says who they are. */
const tell =
  (table: Table): Handler =>
  (call) => {
    if (!call.params.loginStaffId) throw new Refusal('请求参数缺失:loginStaffId')
    return get(table)(call)
  }

const at =
  (...states: number[]) =>
  (row: Row) =>
    states.includes(row.status)

// Hazards

function headOf(world: World, headId: unknown) {
  // An unknown person gives an empty object, so spreading it adds neither a name nor a phone
  // number.
  const person = world.find('staff', headId)
  return person ? { headName: person.name, head: { mobile: person.mobile } } : {}
}

/**
 * The submit flag becomes the status: 0 keeps the hazard with its reporter, who can still edit it,
 * and 1 passes it to the head.
 */
const reported = ({ world, params }: Call) => ({
  ...headOf(world, params.headId),
  status: Number(params.submitFlag),
})

/** Somebody else may have moved it on meanwhile. */
function hazardAt(world: World, id: unknown, ...states: number[]) {
  // The states given are those from which a step may start: 0 for editing, 1 or 4 for handling, 2
  // for evaluating. It throws before the caller has changed anything, so a refused step leaves no
  // trace.
  const hazard = world.get('hazards', id)
  if (!states.includes(hazard.status)) throw new Refusal('该隐患已被处理')
  return hazard
}

function handle({ world, params, user }: Call) {
  const hazard = hazardAt(world, params.blackspotId, 1, 4)
  // Each attempt adds a row at the end and keeps the earlier ones. `evaluate` depends on this
  // order to find the latest.
  world.every('hazard handlings').push({ ...params, userName: user.name })
  hazard.status = 2
  return true
}

function evaluate({ world, params }: Call) {
  const hazard = hazardAt(world, params.blackspotId, 2)
  const handlings = world.table('hazard handlings').filter(({ blackspotId }) => blackspotId === hazard.id)
  const judgment = Number(params.judgment)
  // The judgment belongs to the last attempt. `pop` shortens only the filtered copy; the handling
  // stays in its table and is changed there.
  Object.assign(handlings.pop()!, { judgment, judgmentRemark: params.judgmentRemark })
  // A judgment of 1 closes the hazard with 3. A 0 gives 4, from which it can be handled again, and
  // so goes round until it is accepted.
  hazard.status = judgment ? 3 : 4
  return true
}

const hazardNames = [
  ['路沿石破损松动', '4'],
  ['配电箱门未关闭', '1'],
  ['灭火器压力不足', '2'],
  ['井盖缺失', '4'],
  ['车辆转弯盲区遮挡', '3'],
] as const

/** Each account has reported something in every state, and somebody else's to handle. */
function fillHazards(world: World) {
  const people = withAccount(world)
  for (const [number, { person: reporter, companyId }] of withCompanies(world).entries()) {
    const isOwn = reporter.companyId === companyId
    // In their own company the next account in the list is responsible, and the last one passes on
    // to the first, so with two or more accounts nobody handles their own report. Elsewhere it is
    // the captain of that company.
    const head = isOwn ? people[(people.indexOf(reporter) + 1) % people.length]! : captainOf(world, companyId)
    const sites = world.table('sites').filter((site) => site.companyId === companyId)
    // The older a hazard, the further it has come: the one with status 3 was discovered six days
    // ago, the one with status 0 two days ago.
    for (const [index, status] of [3, 4, 2, 1, 0].entries()) {
      // Adding the reporter's number shifts the names, so the same state does not show the same
      // hazard for neighbouring entries.
      const [name, type] = hazardNames[(index + number) % hazardNames.length]!
      const site = world.pick(sites)
      const hazard = world.add('hazards', {
        companyId,
        reporterId: reporter.id,
        name,
        type,
        level: String((index % 3) + 1),
        status,
        headId: head.id,
        ...headOf(world, head.id),
        discoveryTime: date((index - 6) * day),
        locationStr: site.address,
        locationLat: String(site.assetLat),
        locationLon: String(site.assetLng),
        remark: '行人和车辆经过时有危险，请尽快处理',
        fileIds: ['photo-1'],
      })
      // Status 0 and 1 have not been handled yet. The others get one handling two days after
      // discovery, and only 3 and 4 carry a judgment, as `evaluate` would have left it.
      if (status < 2) continue
      world.every('hazard handlings').push({
        blackspotId: hazard.id,
        userName: head.name,
        time: date((index - 4) * day),
        remark: '已设置警示标志并修复',
        fileIds: ['photo-2'],
        ...(status > 2 && { judgment: status === 3 ? 1 : 0, judgmentRemark: status === 3 ? '' : '修复不牢固' }),
      })
    }
  }
}

/**
 * Lists by `reporterId` serve whoever reported, those by `headId` whoever has to handle it. None
 * of the latter includes status 0, so an unsubmitted hazard is seen by its reporter only.
 */
const hazardRoutes: Routes = {
  'GET /app-api/app-safe/blackspot/pending/page': own('hazards', 'reporterId', at(0, 1, 4)),
  'GET /app-api/app-safe/blackspot/appraise/page': own('hazards', 'reporterId', at(2)),
  'GET /app-api/app-safe/blackspot/all/page': own('hazards', 'reporterId'),
  'GET /app-api/app-safe/blackspot/todo/page': own('hazards', 'headId', at(1, 4)),
  'GET /app-api/app-safe/blackspot/appraise/page1': own('hazards', 'headId', at(2, 3)),
  'GET /app-api/app-safe/blackspot/all/page1': own('hazards', 'headId', at(1, 2, 3, 4)),
  'GET /app-api/app-safe/blackspot/get': ({ world, params }) => world.get('hazards', params.id),
  'POST /app-api/app-safe/blackspot/create'(call) {
    // An id sent along is dropped, and the reporter is the signed-in user whatever the request
    // says.
    const { id: _, ...params } = call.params
    return create('hazards', reported)({ ...call, params: { ...params, reporterId: call.user.id } })
  },
  'PUT /app-api/app-safe/blackspot/update'(call) {
    // Editing ends with submission: once the flag has set the status to 1, this check refuses
    // further updates.
    hazardAt(call.world, call.params.id, 0)
    return update('hazards')({ ...call, params: { ...call.params, ...reported(call) } })
  },
  'DELETE /app-api/app-safe/blackspot/delete': remove('hazards'),
  'GET /app-api/app-safe/blackspot-handle/getByBlackspotId': ({ world, params }) =>
    world.table('hazard handlings').filter(({ blackspotId }) => blackspotId === params.id),
  'POST /app-api/app-safe/blackspot-handle/create': handle,
  'PUT /app-api/app-safe/blackspot-handle/update': evaluate,
}

// Meetings

const participantOf = ({ realName, postName, mobile }: Row) => ({ realName, postName, mobile })

/** The manager meets everybody else who has an account, and the captains of the other companies. */
function fillMeetings(world: World) {
  const people = withAccount(world)
  // The first account heads every meeting, as `meet` takes the first of the people it is given.
  const [head] = people as [Row]
  for (const { id } of companies) meet(world, id, id === head.companyId ? people : [head, captainOf(world, id)])
}

function meet(world: World, companyId: number, people: Row[]) {
  const head = people[0]!
  const states = [10, 9, 8, 3, 3, 1]
  for (const [index, status] of states.entries()) {
    // Meetings lie three days apart, from twelve days ago to three days ahead. Of the two with
    // status 3, which still lack their minutes, one was three days ago and the other is today.
    const held = date((index - 4) * 3 * day)
    world.add('meetings', {
      companyId,
      code: `HY${held.replace(/-/g, '')}`,
      name: ['恶劣天气作业安全会', '道路作业安全例会', '车辆安全专题会'][index % 3],
      type: String((index % 3) + 1),
      status,
      headName: head.name,
      head: { mobile: head.mobile },
      startTime: held,
      endTime: held,
      remark: '通报近期安全情况，布置下一阶段工作',
      staffIds: people.map(({ id }) => id),
      participants: people.map(participantOf),
      ...(status > 3 && {
        realStartTime: held,
        realEndTime: held,
        realPeopleCount: people.length,
        summarizeRemark: '全员学习作业规程，明确了责任人',
        fileIds: ['photo-1', 'photo-2'],
      }),
      ...(status > 8 && { auditRemark: status === 9 ? '缺少签到照片' : '内容完整' }),
    })
  }
}

/**
 * Beyond 3 the minutes are in: 8 once they are submitted, 9 and 10 when they carry an audit
 * remark.
 */
const isHeld = ({ status }: Row) => status > 3

const meetingRoutes: Routes = {
  'GET /app-api/app-safe/meet/rerecorded/page': own('meetings', 'staffIds', at(3)),
  'GET /app-api/app-safe/meet/done/page': own('meetings', 'staffIds', isHeld),
  'GET /app-api/app-safe/meet/all/page': own('meetings', 'staffIds'),
  'GET /app-api/app-safe/meet/get': tell('meetings'),
  'PUT /app-api/app-safe/meet/upload/minutes'({ world, params }) {
    const meeting = world.get('meetings', params.id)
    if (meeting.status !== 3) throw new Refusal('该会议纪要已提交')
    // The new status follows the parameters and so wins over one that is sent. It also makes the
    // check above refuse a second submission.
    Object.assign(meeting, params, { realPeopleCount: Number(params.realPeopleCount), status: 8 })
    return true
  },
}

// Training

/** How they stand, and in how many days they end: one ends today, one was missed, one was sent back. */
const trainings = [
  [6, -20],
  [5, -12],
  [4, -3],
  [3, -2],
  [2, -1],
  [2, 0],
  [1, 14],
] as const

function fillTrainings(world: World) {
  for (const { person, companyId, companyName } of withCompanies(world)) {
    const { id: staffId, name: headName } = person
    for (const [index, [status, end]] of trainings.entries()) {
      // A training covers three calendar days, the last being `end`. The entry [2, -1] ended
      // yesterday without a result, while [2, 0] began two days ago and ends today.
      const [startTime, endTime] = [date((end - 2) * day), date(end * day)]
      world.add('trainings', {
        companyId,
        staffId,
        groupCode: `PX${startTime.replace(/-/g, '')}`,
        groupName: ['新员工入职安全培训', '驾驶员防御性驾驶', '恶劣天气应急演练'][index % 3],
        type: String((index % 3) + 1),
        status,
        startTime,
        endTime,
        companyName,
        headName,
        remark: '组织全员学习操作规程，现场演示并签到',
        files: [{ id: 'photo-1', name: '培训课件.jpg', type: 'image/jpeg' }],
        ...(status > 2 && {
          realStartTime: startTime,
          realEndTime: endTime,
          summarizeRemark: '参训人员已掌握操作规程',
          resultFileIds: ['photo-2'],
        }),
        ...(status > 4 && {
          appraiseTrainVO: { result: status === 5 ? 1 : 0, remark: status === 5 ? '' : '参训人数不足' },
        }),
      })
    }
  }
}

/**
 * The counter, the list and the update share this test, so what is counted as open can also be
 * submitted. Status 8, a result kept for later, remains among them.
 */
const isDue = at(1, 2, 3, 8)

const trainingRoutes: Routes = {
  'GET /app-api/app-safe/train-task/getToDoCount': ({ world, params }) =>
    world.table('trainings').filter((row) => row.staffId === params.loginStaffId && isDue(row)).length,
  'GET /app-api/app-safe/train-task/page': own('trainings', 'staffId', isDue),
  'GET /app-api/app-safe/train-task/done/page': own('trainings', 'staffId', at(4, 5, 6)),
  'GET /app-api/app-safe/train-task/all/page': own('trainings', 'staffId'),
  'GET /app-api/app-safe/train-task/get': tell('trainings'),
  'PUT /app-api/app-safe/train-task/update'(call) {
    // The stored status is tested, not the one in the request. Once a result has gone in with 4,
    // it can no longer be replaced here.
    if (!isDue(call.world.get('trainings', call.params.id))) throw new Refusal('该培训结果已提交')
    // What is not kept for later waits to be judged.
    return update('trainings')({ ...call, params: { ...call.params, status: call.params.status === 8 ? 8 : 4 } })
  },
}

export function fillSafety(world: World) {
  fillHazards(world)
  fillMeetings(world)
  fillTrainings(world)
}

export const safetyRoutes: Routes = { ...hazardRoutes, ...meetingRoutes, ...trainingRoutes }
