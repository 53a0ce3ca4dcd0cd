/*
 * Keeps the accidents of the demo: one is drafted, then reported, and four bills follow each other
 * through approval. The callback of each bill writes the outcome into the accident and, on
 * agreement, hands in the next one. The accident's row is the shared state: its status, notes and
 * bill ids decide what the routes return or refuse. fillAccidents plays the same steps at moments
 * of the past, so that every stage can be seen.
 */
import { accidentProcesses, decide, submitBill } from './approvals.ts'
import { get, page, pageOf, remove } from './engine.ts'
import { personOf } from './people.ts'
import { after, backAt, day, hour, past } from './times.ts'
import { carsInUse } from './vehicles.ts'
import { Refusal, type Call, type Row, type Routes, type World } from './world.ts'

/** The bills of an accident in their order, and what the office notes before each of them. */
const bills = [
  { word: '上报', id: 'billId', status: 'billStatus', waiting: 2, refused: 3, notes: {} },
  {
    word: '处理',
    id: 'lawsuitBillId',
    status: 'lawsuitBillStatus',
    waiting: 6,
    refused: 7,
    notes: {
      positState: 2,
      positProgress: 100,
      liabilityJudgment: '2',
      positRemark: '转弯时未观察后方来车',
      handlingState: 2,
      handlingProgress: 100,
      handlingType: '1',
      advancePayment: 500,
      handlingRemark: '双方已协商一致',
    },
  },
  {
    word: '赔偿',
    id: 'indemnifyBillId',
    status: 'indemnifyBillStatus',
    waiting: 9,
    refused: 10,
    notes: {
      compensateState: 2,
      compensateProgress: 100,
      companyCompensate: 0,
      companyPayment: 0,
      insureCompensate: 1,
      insurePayment: 3200,
      compensateRemark: '由保险公司全额赔付',
    },
  },
  {
    word: '处置',
    id: 'endBillId',
    status: 'endBillStatus',
    waiting: 15,
    refused: 12,
    notes: { level: '1', punishRemark: '加强驾驶员安全教育' },
  },
]

/** Hands in one bill after the other; the office loses no time between them. */
function submitNext(world: World, accident: Row, index = 0) {
  // This list and accidentProcesses run in parallel: the same index must mean the same step in
  // both.
  const { word, id, status, waiting, refused, notes } = bills[index]!
  Object.assign(accident, notes)
  const title = `${accident.name}的事故${word}`
  // The bill gets a small record of its own with just the company, so flowId lands there; the
  // accident keeps one id for each step instead.
  submitBill(
    world,
    accidentProcesses[index]!,
    title,
    accident.createName,
    { companyId: accident.companyId },
    (state, bill) => {
      accident[id] = bill.id
      accident[status] = { waiting: 1, refused: 3, agreed: 8 }[state]
      // The first bill gives 2 while it waits and 3 if it is refused. On agreement 14 stands only
      // for a moment, since the next bill is handed in at once and sets 6; after the fourth bill
      // it stays.
      accident.status = { waiting, refused, agreed: 14 }[state]
      if (state === 'agreed' && bills[index + 1]) submitNext(world, accident, index + 1)
    },
  )
}

function report(world: World, accident: Row, details: Row) {
  // A draft (0) and bare facts (1) can still be reported; from 2 on there is a bill.
  if (accident.status > 1) throw new Refusal('该事故已上报')
  const userName = world
    .some('staff', details.userId)
    .map(({ name }) => name)
    .join()
  // The name must be there before submitNext, which builds the titles of the bills from it.
  Object.assign(accident, details, { userName })
  submitNext(world, accident)
  return true
}

/**
 * An id that is sent along is dropped, and creator, status and code come last, so the facts cannot
 * set them. The code is SG, the eight digits of the day and the next id.
 */
const begin = (world: World, { id: _, ...facts }: Row, createName: string) =>
  world.add('accidents', {
    ...facts,
    createName,
    status: 0,
    billCode: `SG${facts.time.replace(/\D/g, '').slice(0, 8)}${world.nextId()}`,
  })

/** Who reports for which company, and how far it has come: a draft, one without its report, or so many decisions. */
const reporters: { username: string; companyId: number; stages: readonly ('draft' | 'facts' | number)[] }[] = [
  { username: 'manager', companyId: 1, stages: ['draft', 3, 6, 8] },
  { username: 'captain', companyId: 1, stages: ['draft', 4, 0, 8] },
  { username: 'driver', companyId: 1, stages: ['draft', 'facts', 0, 8] },
  { username: 'manager', companyId: 2, stages: [1, 4, 6, 8] },
  { username: 'manager', companyId: 3, stages: [1, 4, 6, 8] },
]

export function fillAccidents(world: World) {
  const moments = past(4 * reporters.length, 2.4 * day, 'month', reporters.length)
  // The reporters take turns; the oldest accident comes first.
  for (const [index, moment] of [...moments.entries()].reverse()) {
    const { username, companyId, stages } = reporters[index % reporters.length]!
    // Index 7 is reporter 2, the driver, in turn 1, which is 'facts'. Turn 3, the indexes 15 to
    // 19, has all eight decisions for every reporter.
    const turn = Math.floor(index / reporters.length)
    const stage = stages[turn]!
    const person = personOf(world, username)
    const isOwn = (row: Row) => row.companyId === companyId
    // Each company needs enough sites: index 19 takes the one at position 38, and without it the
    // address below could not be read.
    const site = world.table('sites').filter(isOwn)[index * 2]!
    const car = carsInUse(world).filter(isOwn)[turn]!
    const facts = {
      companyId,
      staffId: person.id,
      time: moment.slice(0, 10),
      address: site.address,
      lat: String(site.assetLat),
      lon: String(site.assetLng),
      callPoliceFlag: '1',
      callInsureFlag: '1',
      injuryType: '2',
      detailsRemark: '倒车时碰到路边护栏，护栏变形',
      fileIds: ['photo-1'],
    }
    const accident = backAt(moment, () => begin(world, facts, person.name))
    if (stage === 'facts') accident.status = 1
    // Drafts and bare facts end here; 0 is a number and still goes on to a report, just without
    // decisions.
    if (typeof stage !== 'number') continue
    const details = {
      name: `${car.carNo}碰撞护栏`,
      injuryLevel: '0',
      category: '1',
      type: '1',
      userId: [car.driverId],
      car: JSON.stringify([{ id: car.id, carNo: car.carNo }]),
      thirdPartyFlag: '0',
      supplementRemark: '',
      supplementFileIds: ['photo-2'],
    }
    backAt(after(moment, hour), () => report(world, accident, details))
    // Two agreements settle a bill, so 3 leaves the second bill with the manager (status 6) and 8
    // ends the accident (status 14). The loop relies on the newest bill standing first in the
    // table, because the manager's agreement has just handed in the next one.
    for (let decision = 0; decision < stage; decision++)
      backAt(after(moment, (decision + 2) * 5 * hour), () =>
        decide(world.table('bills')[0]!, decision % 2 ? 'manager' : 'captain', 'agree', '同意'),
      )
  }
}

/** Everything that is known about an accident, in the parts in which the app wants it. */
function everything({ world, params }: Call) {
  const accident = world.get('accidents', params.id)
  // positState comes with the notes of the second bill; until then the status is all there is to
  // show.
  if (!accident.positState) return { status: accident.status }
  const document = (category: number, name: string) => ({ category, fileId: `photo-${category}`, name })
  return {
    ...accident,
    accidentHandleAppViewVO: accident,
    handleFiles: [document(1, '责任认定书'), document(2, '协商记录'), document(3, '赔付凭证')],
    punishUsers: accident.endBillId && [
      { realName: accident.userName, deptName: '机械作业车队', postName: '驾驶员', amount: 200 },
    ],
  }
}

/**
 * The vehicles are kept as JSON text. An accident without any gives an empty list, so accidentsOf
 * leaves it out even when no vehicle is asked for.
 */
const carsOf = ({ car }: Row): Row[] => JSON.parse(car || '[]')

/** The accidents in which a vehicle had part, or any of them. */
export const accidentsOf = (world: World, carId?: unknown) =>
  world.table('accidents').filter((accident) => carsOf(accident).some(({ id }) => !carId || id === carId))

/**
 * The list wants number plates where the row keeps JSON, so car is replaced in a copy and the row
 * stays as it is.
 */
function ofCars({ world, params }: Call) {
  return pageOf(
    accidentsOf(world, params.car).map((accident) => ({
      ...accident,
      code: accident.billCode,
      car: carsOf(accident)
        .map(({ carNo }) => carNo)
        .join(),
      insureCompensate: accident.insureCompensate ? '保险已赔付' : '理赔中',
    })),
    params,
  )
}

export const accidentRoutes: Routes = {
  'GET /app-api/app-safe/accident/page': page('accidents'),
  'POST /app-api/app-safe/accident/create': ({ world, params, user }) => begin(world, params, user.name).id,
  'PUT /app-api/app-safe/accident/update'({ world, params }) {
    const accident = world.get('accidents', params.id)
    if (accident.status !== 0) throw new Refusal('该事故已上报')
    // Status 0 is written after the parameters, so an update cannot move a draft on; that is left
    // to the report.
    Object.assign(accident, params, { status: 0 })
    return true
  },
  'PUT /app-api/app-safe/accident/report': ({ world, params }) =>
    report(world, world.get('accidents', params.id), params),
  'GET /app-api/app-safe/accident/get': get('accidents'),
  'GET /app-api/app-safe/accident/get/all/info': everything,
  'GET /admin-api/safe/accident/by/bill': ({ world, params }) =>
    world.every('accidents').find((accident) => bills.some(({ id }) => accident[id] === params.billId)),
  'DELETE /app-api/app-safe/accident/delete': remove('accidents'),
  'GET /app-api/app-safe/accident/caraccidentpage': ofCars,
}
