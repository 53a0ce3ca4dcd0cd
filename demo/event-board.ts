/*
 * Works out the dashboard's figures on request, from the events table and without storing
 * anything. Apart from the plain list of grids, each route first takes the handed-in events of a
 * period and then counts or groups them. Periods are compared as text, so their ends must be
 * written like `beginTime`, year first and with leading zeros, or be a beginning of that form.
 */
import dayjs from 'dayjs'
import { pageOf } from './engine.ts'
import { isOverdue } from './events.ts'
import { listOf, type Call, type Row, type Routes, type World } from './world.ts'

/** Events that somebody has handed in. */
const eventsWithin = (world: World, [from = '', to = '']: string[]): Row[] =>
  world.table('events').filter(({ eventState, beginTime }) => eventState > 1 && beginTime >= from && beginTime <= to)

/**
 * A refused audit puts an event back to state 3, so it can stop counting as handled.
 */
const isHandled = ({ eventState }: Row) => eventState > 3
const count = (events: Row[], fits: (event: Row) => boolean) => events.filter(fits).length

/** Which events each figure of the dashboard counts. */
const figures: Record<string, (event: Row) => boolean> = {
  // Also stands in for a `type` that the table below lacks.
  1: () => true,
  2: isHandled,
  3: (event) => !isHandled(event),
  4: isOverdue,
}

/** The period that a request names, and the one before it: a day, or a month. */
function periodsOf({ params }: Call) {
  // Both ends must be given, since each is cut to its day next.
  const [from, to] = listOf(params.times) as [string, string]
  const unit = from.slice(0, 10) === to.slice(0, 10) ? 'day' : 'month'
  // The index is 0 for the start and 1 for the end, so only the end is stretched. April 1 to 30
  // becomes March 1 to 31: subtracting a month from April 30 gives March 30, and `endOf` adds the
  // missing day.
  const before = [dayjs(from), dayjs(to)].map((moment, isEnd) => {
    const earlier = moment.subtract(1, unit)
    return (isEnd ? earlier.endOf(unit) : earlier).format('YYYY-MM-DD HH:mm:ss')
  })
  return [[from, to], before]
}

/**
 * For a request that spans several days, `today` is the named period and `yesterday` the one a
 * month earlier.
 */
const compared = (call: Call, tally: (events: Row[]) => Row[]) => {
  const [today, yesterday] = periodsOf(call).map((period) => tally(eventsWithin(call.world, period)))
  return { today, yesterday }
}

/**
 * Without events the rate is 0, as 0 / 0 would give NaN.
 */
const timeliness = (events: Row[]) => (events.length ? count(events, (event) => !isOverdue(event)) / events.length : 0)

/** The newest month first. */
const sixMonths = (world: World, fits: (event: Row) => boolean = () => true) =>
  Array.from({ length: 6 }, (_, back) => {
    const month = dayjs().startOf('month').subtract(back, 'month').format('YYYY-MM')
    // As text, `2024-05-31 23:59:59` sorts before `2024-05-32`, so this end suits months of any
    // length.
    return { month: `${month}-01`, count: count(eventsWithin(world, [month, `${month}-32`]), fits) }
  })

const home = 'GET /admin-api/report/bigscreen/event'

export const eventBoardRoutes: Routes = {
  [`${home}/getEventCountStatistics`]({ world, params }) {
    const events = eventsWithin(world, listOf(params.times))
    const ofLevel = (level: string) => count(events, ({ eventLevel }) => eventLevel === level)
    // Processed and unprocessed add up to the total, while overtime events are also counted in one
    // of those two.
    return {
      totalCount: events.length,
      processedCount: count(events, figures[2]!),
      unprocessedCount: count(events, figures[3]!),
      overtimeCount: count(events, figures[4]!),
      normalCount: ofLevel('1'),
      importantCount: ofLevel('2'),
      seriousCount: ofLevel('3'),
    }
  },
  // Filtering comes before paging, so `total` counts just the chosen events.
  [`${home}/getEventInfoPage`]: ({ world, params }) =>
    pageOf(eventsWithin(world, listOf(params.times)).filter(figures[params.type] ?? figures[1]!), params),
  'GET /admin-api/report/bigscreen/machinework/getEventForApp'({ world }) {
    const today = dayjs().format('YYYY-MM-DD')
    // `23:59:59` sorts before `24`, which keeps the whole day in.
    const events = eventsWithin(world, [today, `${today} 24`])
    const processedCount = count(events, isHandled)
    return { totalCount: events.length, processedCount, waitProcessedCount: events.length - processedCount }
  },
  [`${home}/getHighIncidenceTypeStatistics`]: (call) =>
    compared(call, (events) =>
      [...new Set(events.map(({ typeName }) => typeName as string))].map((typeName) => ({
        typeName,
        count: count(events, (event) => event.typeName === typeName),
      })),
    ),
  // Hours without events stay in the list with a count of 0.
  [`${home}/getHighIncidenceTimeStatistics`]: (call) =>
    compared(call, (events) =>
      Array.from({ length: 24 }, (_, hour) => ({
        hour,
        count: count(events, ({ beginTime }) => dayjs(beginTime).hour() === hour),
      })),
    ),
  [`${home}/getSixMonthCount`]: ({ world }) => sixMonths(world),
  [`${home}/getEventHandleTop5`]({ world, params }) {
    // Nobody answers for an event that has not been given to them.
    const events = eventsWithin(world, listOf(params.times)).filter(({ eventState }) => eventState > 2)
    // An id that `find` has no staff for becomes an empty list, which `flatMap` drops.
    return [...new Set(events.map(({ zhuGuanId }) => zhuGuanId as string))]
      .flatMap((id) => world.find('staff', id) ?? [])
      .map(({ id, realName, deptName }) => ({
        deptName,
        zhuGuanName: realName,
        zhuGuanId: id,
        timelinessRate: timeliness(events.filter(({ zhuGuanId }) => zhuGuanId === id)),
      }))
      .sort((one, other) => other.timelinessRate - one.timelinessRate)
      .slice(0, 5)
  },
  [`${home}/getGridFenceList`]({ world, params }) {
    const events = eventsWithin(world, listOf(params.times))
    // Grids without events in the period are left out here.
    return [...new Set(events.map((event) => event.gridId as string))].map((id) => ({
      gridId: id,
      count: count(events, ({ gridId }) => gridId === id),
    }))
  },
  [`${home}/getCompanyGridFenceList`]: ({ world }) =>
    world.table('grids').map(({ gridId, gpsFence }) => ({ gridId, gpsFence })),
  [`${home}/getGridFenceInfo`]({ world, params }) {
    const isHere = ({ gridId }: Row) => gridId === params.gridId
    const events = eventsWithin(world, listOf(params.times)).filter(isHere)
    // The six months ignore the requested times, unlike the two figures before them.
    return {
      ...world.get('grids', params.gridId),
      count: events.length,
      timelinessRate: timeliness(events),
      sixMonthCount: sixMonths(world, isHere),
    }
  },
}
