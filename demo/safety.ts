import { create, pageOf, remove, update } from './engine.ts'
import { accounts } from './people.ts'
import { date, day } from './times.ts'
import { Refusal, type Call, type Handler, type Row, type Routes, type World } from './world.ts'

const personOf = (world: World, username: unknown) => world.table('staff').find((one) => one.username === username)!

/** The records of the signed-in person that stand in a list, newest first. */
const own =
  (table: string, field: string, fits: (row: Row) => boolean = () => true): Handler =>
  ({ world, params }) =>
    pageOf(
      world.table(table).filter((row) => [row[field]].flat().includes(params.loginStaffId) && fits(row)),
      params,
    )

const at =
  (...states: number[]) =>
  (row: Row) =>
    states.includes(row.status)

// Hazards

function headOf(world: World, headId: unknown) {
  const person = world.find('staff', headId)
  return person ? { headName: person.name, head: { mobile: person.mobile } } : {}
}

const reported = ({ world, params }: Call) => ({
  ...headOf(world, params.headId),
  status: Number(params.submitFlag),
})

/** Somebody else may have moved it on meanwhile. */
function hazardAt(world: World, id: unknown, ...states: number[]) {
  const hazard = world.get('hazards', id)
  if (!states.includes(hazard.status)) throw new Refusal('该隐患已被处理')
  return hazard
}

function handle({ world, params, user }: Call) {
  const hazard = hazardAt(world, params.blackspotId, 1, 4)
  world.table('hazard handlings').push({ ...params, userName: user.name })
  hazard.status = 2
  return true
}

function evaluate({ world, params }: Call) {
  const hazard = hazardAt(world, params.blackspotId, 2)
  const handlings = world.table('hazard handlings').filter(({ blackspotId }) => blackspotId === hazard.id)
  const judgment = Number(params.judgment)
  Object.assign(handlings.pop()!, { judgment, judgmentRemark: params.judgmentRemark })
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
  for (const [number, { username }] of accounts.entries()) {
    const reporter = personOf(world, username)
    const head = personOf(world, accounts[(number + 1) % accounts.length]!.username)
    for (const [index, status] of [3, 4, 2, 1, 0].entries()) {
      const [name, type] = hazardNames[(index + number) % hazardNames.length]!
      const site = world.pick(world.table('sites'))
      const hazard = world.add('hazards', {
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
      if (status < 2) continue
      world.table('hazard handlings').push({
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

const hazardRoutes: Routes = {
  'GET /app-api/app-safe/blackspot/pending/page': own('hazards', 'reporterId', at(0, 1, 4)),
  'GET /app-api/app-safe/blackspot/appraise/page': own('hazards', 'reporterId', at(2)),
  'GET /app-api/app-safe/blackspot/all/page': own('hazards', 'reporterId'),
  'GET /app-api/app-safe/blackspot/todo/page': own('hazards', 'headId', at(1, 4)),
  'GET /app-api/app-safe/blackspot/appraise/page1': own('hazards', 'headId', at(2, 3)),
  'GET /app-api/app-safe/blackspot/all/page1': own('hazards', 'headId', at(1, 2, 3, 4)),
  'GET /app-api/app-safe/blackspot/get': ({ world, params }) => world.get('hazards', params.id),
  'POST /app-api/app-safe/blackspot/create'(call) {
    const { id: _, ...params } = call.params
    return create('hazards', reported)({ ...call, params: { ...params, reporterId: call.user.id } })
  },
  'PUT /app-api/app-safe/blackspot/update'(call) {
    hazardAt(call.world, call.params.id, 0)
    return update('hazards')({ ...call, params: { ...call.params, ...reported(call) } })
  },
  'DELETE /app-api/app-safe/blackspot/delete': remove('hazards'),
  'GET /app-api/app-safe/blackspot-handle/getByBlackspotId': ({ world, params }) =>
    world.table('hazard handlings').filter(({ blackspotId }) => blackspotId === params.id),
  'POST /app-api/app-safe/blackspot-handle/create': handle,
  'PUT /app-api/app-safe/blackspot-handle/update': evaluate,
}

export function fillSafety(world: World) {
  fillHazards(world)
}

export const safetyRoutes: Routes = { ...hazardRoutes }
