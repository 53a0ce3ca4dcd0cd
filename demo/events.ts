import dayjs from 'dayjs'
import { agreeTo, isWaitingFor, submitBill } from './approvals.ts'
import { blocksTo, crossing, middleOf, type Place } from './city.ts'
import { page, remove } from './engine.ts'
import { companies } from './organisation.ts'
import { staffOf, withAccount } from './people.ts'
import { fullAddress, gridAt } from './places.ts'
import { after, backAt, date, hour, past, time } from './times.ts'
import { Refusal, type Call, type Handler, type Row, type Routes, type World } from './world.ts'

const type = (id: string, name: string, timeLimit: number, importantType: string): Row => ({
  id,
  name,
  timeLimit,
  importantType,
})
const bins = [
  { ...type('full', '垃圾桶满溢', 2, '1'), defaultFlag: 1 },
  type('broken', '垃圾桶破损', 24, '1'),
  type('rubble', '乱倒建筑垃圾', 48, '2'),
]
const roads = [type('leaves', '落叶堆积', 4, '1'), type('oil', '路面油污', 2, '3'), type('snow', '积雪未清', 6, '2')]
const types = [
  { id: 'bins', name: '垃圾收运', children: bins },
  { id: 'roads', name: '道路保洁', children: roads },
  type('other', '其他', 24, '1'),
]

/** What the platform adds to a report by itself. */
function store(world: World, event: Row, report: Row) {
  Object.assign(event, report, { eventState: Number(report.eventState) })
  for (const role of ['zhuGuan', 'baoJie']) {
    const { realName, mobile } = world.find('staff', event[`${role}Id`]) ?? {}
    Object.assign(event, { [`${role}Name`]: realName, [`${role}Phone`]: mobile })
  }
  const { eventState, beginTime, timeLimit } = event
  const deadline = dayjs(beginTime).add(timeLimit, 'hour')
  event.expectEndTime = eventState > 1 ? deadline.format('YYYY-MM-DD HH:mm:ss') : undefined
  return event
}

function report(world: World, { userId, realName }: Row, form: Row) {
  const eventCode = `SJ${date().slice(2).replace(/-/g, '')}${world.nextId()}`
  return store(world, world.add('events', { eventCode, creatorId: userId, creator: realName }), form)
}

/** Newest first. */
const handlingsOf = (world: World, event: Row) =>
  world.table('event handlings').filter(({ eventId }) => eventId === event.id)

const withHandlings = (world: World, event: Row) => ({
  ...event,
  eventHandRecordRespVOList: handlingsOf(world, event).reverse(),
})

/** It took longer than it may, or still does. */
export const isOverdue = ({ expectEndTime, handleTime }: Row) =>
  Boolean(expectEndTime) && (handleTime ?? time()) > expectEndTime

/** Somebody else may have been faster. */
function demand({ eventState }: Row, state: number) {
  if (eventState !== state) throw new Refusal('该事件已被处理')
}

/** A report is changed by its reporter until it is handed in, and then by whoever distributes it. */
function change(world: World, form: Row) {
  const event = world.get('events', form.id)
  demand(event, Number(form.eventState) === 3 ? 2 : 1)
  return store(world, event, form)
}

/** What was done is audited by a bill. If that is refused, the event waits to be handled again. */
function handle(world: World, { id: _, eventId, ...record }: Row) {
  const event = world.get('events', eventId)
  demand(event, 3)
  const handling = world.add('event handlings', { ...record, eventId, handleState: 4 })
  const { handlerName = '', handleTime } = record
  return submitBill(
    world,
    'event',
    `${event.address ?? ''}${event.typeName}的处理结果`,
    handlerName,
    event,
    (state, { history }) => {
      if (state === 'waiting') return Object.assign(event, { eventState: 4, handleTime })
      const { userName: checkerName, opinion: checkRemark } = history[history.length - 1]
      const checkResult = state === 'agreed' ? '1' : '2'
      event.eventState = state === 'agreed' ? 5 : 3
      Object.assign(handling, { handleState: 5, checkResult, checkerName, checkRemark, checkTime: time() })
    },
  )
}

/** An audit, an appeal or its audit; the app may only know the event that it is about. */
function judge(world: World, { id, eventId: _, eventState: __, ...decision }: Row) {
  const known = world.find('event handlings', id)
  const event = world.get('events', known?.eventId ?? id)
  const handleState = Number(decision.handleState)
  demand(event, { 5: 4, 7: 5, 8: 7 }[handleState]!)
  Object.assign(known ?? handlingsOf(world, event)[0]!, decision, { handleState })
  event.eventState = decision.checkResult === '2' && handleState === 5 ? 3 : handleState
}

/** Who is responsible at a place. */
function peopleAt(world: World, place: Place) {
  const {
    id: gridId,
    zhuGuanId,
    zhuGuanName,
    zhuGuanPhone,
    baoJieId,
    baoJieName,
    baoJiePhone,
  } = gridAt(world.table('grids'), place)
  return { gridId, zhuGuanId, zhuGuanName, zhuGuanPhone, baoJieId, baoJieName, baoJiePhone }
}

const leaves = [...bins, ...roads]

/** Takes an event through its life as far as the given state. */
function live(world: World, reporter: Row, number: number, beginTime: string, until: number) {
  // Some grids have more of them than others.
  const grids = world.table('grids').filter(({ companyId }) => companyId === reporter.companyId)
  const [east, north] = blocksTo(middleOf(grids[(number * number) % grids.length]!.gpsFence))
  const place = crossing(east + (number % 7) / 5 - 0.6, north + (number % 4) / 3 - 0.5)
  const { id: typeId, name: typeName, timeLimit, importantType: eventLevel } = leaves[number % leaves.length]!
  const form = {
    // Near its border the next company's people may be closer.
    ...peopleAt(world.seenBy(reporter.companyId), place),
    ...{ typeId, typeName, timeLimit, eventLevel },
    eventState: Math.min(until, 2),
    eventFrom: '4',
    beginTime,
    lat: place.lat.toFixed(6),
    lng: place.lng.toFixed(6),
    address: fullAddress(place),
    eventDescribe: `${typeName}，影响行人通行，请尽快处理`,
    eventInfoImg: ['photo-1', 'photo-2'].slice(number % 2),
    companyId: reporter.companyId,
  }
  const event = backAt(beginTime, () => report(world, reporter, form))
  const { id, zhuGuanId, baoJieId: handlerId, baoJieName: handlerName, baoJiePhone: handlerPhone } = event
  if (until > 2) change(world, { id, zhuGuanId, eventState: 3, distributionInspect: '1' })
  if (until === 6) event.eventState = 6
  if (until < 4 || until === 6) return

  const done = { handerInspect: '1', handleRemark: '已清理干净', eventHandBeforeImg: ['photo-2'] }
  // Every ninth one took too long.
  const handleTime = after(beginTime, timeLimit * (number % 9 === 4 ? 1.4 : 0.3) * hour)
  const record = { eventId: id, handlerId, handlerName, handlerPhone, handleTime, ...done }
  const bill = backAt(handleTime, () => handle(world, record))
  // Of those that are still audited, one has come as far as the manager.
  agreeTo(bill, handleTime, '现场已复核', until > 4 ? 2 : reporter.username === 'driver' ? 1 : 0)
  if (until > 6) judge(world, { id, handleState: 7, appealRemark: '当时正在处理另一处', eventAppealImg: ['photo-1'] })
  if (until > 7) judge(world, { id, handleState: 8, appealCheckResult: '1', appealCheckRemark: '情况属实' })
}

/**
 * Whoever can sign in has reported an event that stands in each state, and so has an inspector of every other
 * company. For half a year others have been closed.
 */
export function fillEvents(world: World) {
  const others = companies.slice(1).map(({ id }) => staffOf(world, '巡检员').find(({ companyId }) => companyId === id)!)
  const reporters = [...withAccount(world), ...others]
  const states = [2, 3, 5, 1, 4, 7, 8, 6].flatMap((state) => reporters.map((reporter) => ({ reporter, state })))
  // With whole hours, a deadline would fall on the second in which the city begins.
  const recent = past(states.length, 1.01 * hour, 'day', states.length / 2)

  const everybody = [...reporters, ...staffOf(world, '巡检员')]
  // Some months are busier than others.
  const isBusy = (moment: string, index: number) => index % 5 < 2 + ((3 * Number(moment.slice(5, 7))) % 4)
  const older = past(250, 18.1 * hour)
    .slice(3)
    .filter(isBusy)
  const closed = older.map((_, index) => ({ reporter: everybody[index % everybody.length]!, state: 5 }))

  const lives = [...states, ...closed]
  const moments = [...recent, ...older]
  for (const [index, { reporter, state }] of [...lives.entries()].reverse())
    live(world, reporter, index, moments[index]!, state)
}

/** An event waits for one person at a time where a bill says for whom. */
const isTurnOf = ({ world, user }: Call, event: Row) => {
  const bill = event.eventState === 4 && world.find('bills', event.flowId)
  return !bill || isWaitingFor(bill, user.username)
}

/** Everybody names themselves as the responsible person, unless they look for somebody else's events. */
const list = (
  where: (event: Row, call: Call) => boolean = () => true,
  show?: (event: Row, call: Call) => Row,
): Handler =>
  page('events', {
    time: 'beginTime',
    ignore: ['eventState', 'zhuGuanId', 'creatorId', 'allType', 'selectType'],
    where: (event, call) => {
      const { eventState, zhuGuanId } = call.params
      const isState = !Number(eventState) || event.eventState === Number(eventState)
      const isTheirs = !zhuGuanId || zhuGuanId === call.user.id || zhuGuanId === event.zhuGuanId
      return isState && isTheirs && where(event, call)
    },
    show,
  })

/** From which state on an event concerns those who handle, audit, or audit appeals. */
const firstStates: Record<string, number> = { 1: 3, 2: 4, 3: 7 }

const home = '/app-api/app-personwork'

export const eventRoutes: Routes = {
  'GET /admin-api/master/event-type/parent-tree-list': () => types,
  [`GET ${home}/event-info/getZhuguanAndBaojie`]: ({ world, params: { lat, lng } }) =>
    peopleAt(world, { lat: Number(lat), lng: Number(lng) }),

  [`GET ${home}/event-info/page`]: list((event, { user }) => event.creatorId === user.userId),
  [`GET ${home}/event-info/pagefenpei`]: list(({ eventState }) => eventState === 2),
  [`GET ${home}/event-info/pagehandle`]: list(),
  [`GET ${home}/event-info/allPage`]: list(
    ({ eventState }, { params }) => eventState >= (firstStates[params.allType] ?? 2),
  ),
  [`GET ${home}/event-hand-record/page`]: list(
    (event, call) => isTurnOf(call, event),
    (event, { world }) => ({ ...event, ...handlingsOf(world, event)[0], eventId: event.id }),
  ),
  [`GET ${home}/event-info/get-event-count`](call) {
    const count = (state: number) =>
      call.world.table('events').filter((event) => event.eventState === state && isTurnOf(call, event)).length
    return { distributionCount: count(2), handlerCount: count(3), checkCount: count(4), appealCount: count(7) }
  },

  [`GET ${home}/event-info/get`]: ({ world, params }) => withHandlings(world, world.get('events', params.id)),
  [`GET ${home}/event-info/getByBillId`]({ world, params }) {
    const event = world.every('events').find(({ flowId }) => flowId === params.id)
    return event && withHandlings(world, event)
  },
  [`POST ${home}/event-info/create`]: ({ world, params, user }) => report(world, user, params).id,
  [`PUT ${home}/event-info/update`]: ({ world, params }) => change(world, params).id,
  [`DELETE ${home}/event-info/delete`]: remove('events'),
  [`POST ${home}/event-hand-record/create`]: ({ world, params }) => handle(world, params).id,
  [`PUT ${home}/event-hand-record/update`]({ world, params }) {
    judge(world, params)
    return true
  },
}
