/*
 * These browser tests open dashboard and map pages as a manager and compare what appears with the
 * requests that were made and the answers that came. A stub stands in for the map component and
 * copies its props into the shared `drawn` object, so tests read markers and lines there and call
 * their `tap` directly. Answers come either from spies on `APIBoard` or from the `world` that
 * `openAs` returns, which can be disturbed and which lists its requests. Where a disturbance must
 * exist before a page asks, another page is opened first and its world is handed to the second
 * `openAs`.
 */
import dayjs from 'dayjs'
import { describe, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import type { MapLine, MapMarker } from '@/common/map-layers'
import { dayAfter, dayRange, now, today, weekNumber } from '@/common/period'
import { pointOf } from '@/common/places'
import { APIBoard } from '@/network/apis/board'
import { APICar } from '@/network/apis/car'
import { APIEventManager } from '@/network/apis/event-manager'
import type { Envelope } from '@/network/request'
import { topPage } from '@/runtime/stack'
import { button, confirm, openAs, text, wakeTomorrow } from './app'
import { until } from './platform'

/** What the map of the page has been given to draw. */
const { drawn } = vi.hoisted(() => ({
  drawn: {} as { markers: MapMarker[]; lines: MapLine[] },
}))
// Vitest lifts this call above the imports, which is why `drawn` has to come from `vi.hoisted`: an
// ordinary constant would not be initialised yet when the factory needs it.
vi.mock('@/components/map/map-view.vue', () => ({
  default: {
    props: ['markers', 'lines'],
    // The props are read inside the render function, so Vue runs it again whenever they change and
    // `drawn` follows. `void` makes it render nothing. `drawn` outlives a single test, so it can
    // still hold the markers of an earlier page.
    setup: (props: typeof drawn) => () =>
      void Object.assign(drawn, { markers: props.markers ?? [], lines: props.lines ?? [] }),
  },
}))

const board = (path: string) => `/pages/subpages/board/${path}`
const pill = (name: string) => page.getByRole('radio', { name })
/**
 * Wraps data in the envelope of a successful request, with code 0, so that a spy can stand in for
 * an API method.
 */
const answer = <T>(data: T) => Promise.resolve({ code: 0, msg: '', data } as Envelope<T>)
describe('the map of machine work', () => {
  const [grey, blue, green] = ['#A7AEC1', '#237AE4', '#13B97D']
  const colors = () => drawn.lines.map(({ color }) => color)
  // Numbers the rates from 1 in the order given: `rate(0.9, 0)` is road '1' at 0.9 and road '2' at
  // 0. These ids are strings while the roads below have numeric ids, so the page has to match the
  // two.
  const rate = (...rates: number[]) => rates.map((one, index) => ({ roadItemId: String(index + 1), rate: one }))
  const signs = (sign: string) => drawn.markers.filter(({ icon }) => icon!.includes(sign)).length

  // Both orders of arrival are run, because the rates of the two kinds of work are asked for
  // separately and the later answer must not overwrite the colours of the tab that is shown.
  test.each(['water first', 'sweeping first'])('colours roads by the work of its tab: %s', async (order) => {
    vi.spyOn(APIBoard, 'carWorkAllRoadLines').mockImplementation(() =>
      answer([1, 2, 3].map((id) => ({ id, roadItemFenceRespVOList: [{ waypoints: [] }] }))),
    )
    // Holds, for each type of work, the function that lets its answer through. A key appears as
    // soon as the page has asked for that type.
    const comes: Partial<Record<number, () => void>> = {}
    vi.spyOn(APIBoard, 'carWorkAllRoadLineCompletionRates').mockImplementation(async (params) => {
      const type = params!.type as number
      await new Promise<void>((resolve) => (comes[type] = resolve))
      return answer(type === 2 ? rate(0, 0.5, 0.8) : rate(0.9, 0))
    })
    await openAs('manager', board('engine-work-a-picture/engine-work-a-picture'))
    await until(() => expect(comes).toHaveProperty('2'))
    const [first, second] = order === 'water first' ? [2, 1] : [1, 2]
    comes[first]!()
    // The open tab shows type 2. Its rates 0, 0.5 and 0.8 give grey, blue and green; if type 1 is
    // answered first, no road may be drawn yet.
    await until(() => expect(colors()).toEqual(first === 2 ? [grey, blue, green] : []))
    comes[second]!()
    await until(() => expect(colors()).toEqual([grey, blue, green]))
    await button('机扫').click()
    // Type 1 has 0.9 for road 1, 0 for road 2 and no rate for road 3, so a missing rate is
    // coloured like a rate of zero.
    await until(() => expect(colors()).toEqual([green, grey, grey]))
    await button('垃圾收运').click()
    await until(() => expect(colors()).toEqual([]))
  })

  test('shows what belongs to the work, and leads to it', async () => {
    await openAs('manager', board('engine-work-a-picture/engine-work-a-picture'))
    await until(() => expect(signs('_28')).toBeGreaterThan(0))
    expect(signs('_syd')).toBe(0)
    await button('垃圾收运').click()
    await until(() => expect(signs('_syd')).toBeGreaterThan(0))
    // Changing the tab has to remove the markers of the former work as well as add those of the
    // new one.
    expect([signs('_28'), signs('_29') > 0]).toEqual([0, true])

    drawn.markers.find(({ icon }) => icon!.includes('_jsd'))!.tap!()
    await expect.element(text(/^环卫设施名称：.+加水点/)).toBeVisible()
    await button('关闭').click()
    drawn.markers.find(({ id }) => String(id).startsWith('car'))!.tap!()
    await expect.element(text(/^品牌厂商/)).toBeVisible()
    await expect.element(text(/^平均作业速度/)).not.toBeInTheDocument()
    await button('轨迹回放').click()
    // The replay page receives its settings as a record in the query, and they must belong to the
    // tab from which it was opened.
    expect(topPage.value!.query.record('data')).toMatchObject({ lineWorkType: 4, typeNum: 29 })
  })
})

// The counts 10, 4, 3, 6 and 0 belong to grids 0 to 4. Ten gives full red, six half red, four a
// paler red, three yellow and zero blue. The first two grids cover the same square, so they can be
// told apart by id but not by place.
test('grids are as red as they are busy, and open when they are tapped', async () => {
  vi.spyOn(APIBoard, 'getCompanyGridFenceList').mockImplementation(() =>
    answer(
      [0, 0, 1, 2, 3].map((east, index) => ({
        gridId: index,
        gpsFence: [
          [31, 121 + east],
          [31, 122 + east],
          [32, 122 + east],
          [32, 121 + east],
        ].map(([lat, lng]) => ({ lat: lat!, lng: lng! })),
      })),
    ),
  )
  const counts = vi.spyOn(APIBoard, 'getGridFenceList')
  counts.mockImplementation(() => answer([10, 4, 3, 6, 0].map((count, index) => ({ gridId: String(index), count }))))
  await openAs('manager', board('event-heat-a-picture/event-heat-a-picture'))
  const fills = () => drawn.lines.map(({ fill }) => fill)
  await until(() =>
    expect(fills()).toEqual([
      'rgba(255, 100, 100, 1)',
      'rgba(255, 100, 100, 0.3)',
      'rgba(252, 200, 37, 0.2)',
      'rgba(255, 100, 100, 0.5)',
      'rgba(35, 122, 228, 0.2)',
    ]),
  )
  // Without the counts of the month no grid may keep the colour of the day.
  counts.mockImplementation(() => Promise.reject({ errMsg: '网络异常' }))
  await button('当月').click()
  await until(() => expect(fills()).toEqual([]))
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  // The day is chosen while the counts still fail, so the retry button is there to be pressed once
  // the answer has been changed to an empty list.
  await button('当日').click()
  counts.mockImplementation(() => answer([]))
  await button('加载失败，点击重试').click()
  // An empty list is a valid answer: all five grids are drawn without any count, whereas a failed
  // request draws none.
  await until(() => expect(fills()).toHaveLength(5))
  drawn.lines[0]!.tap!()
  // The id is the number 0, which is falsy, and it must still reach the query.
  expect(topPage.value!.query.text('gridId')).toBe('0')
})

test('assets are drawn when all their classes are known', async () => {
  const { world } = await openAs('manager', '/pages/home/my-to-do-list/my-to-do-list')
  // One of the requests for the classes fails a single time. The map has to stay empty and offer a
  // retry instead of showing a part of the assets as if it were all of them.
  await world.disturb({ path: 'getToolsInfoList', status: 503, times: 1 })
  await openAs('manager', board('asset-distribution-a-picture/asset-distribution-a-picture'), {}, world)
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  expect(drawn.markers).toEqual([])
  await button('加载失败，点击重试').click()
  // Distinct icons stand for the classes here, so more than three of them show that the retry
  // brought several classes and not just one.
  await until(() => expect(new Set(drawn.markers.map(({ icon }) => icon)).size).toBeGreaterThan(3))
  const car = drawn.markers.find((marker) => pointOf(marker))!
  car.tap!()
  expect(topPage.value!.query.text('id')).toBe(String(car.id))
})

// A week belongs to the year that holds its Thursday, as in ISO 8601. The Thursday after Monday
// 2024-12-30 is 2025-01-02, so that is week 1 of 2025, while 2026-12-28 leads to 2026-12-31 and so
// to week 53 of 2026.
test.each([
  ['2024-12-30', 2025, 1],
  ['2021-12-27', 2021, 52],
  ['2026-12-28', 2026, 53],
  ['2027-01-04', 2027, 1],
])('the week of %s is %i-%i', (monday, year, week) => expect(weekNumber(monday)).toEqual({ year, week }))

test('inspections are those of the department and the period that are shown', async () => {
  const { world } = await openAs('manager', '/pages/home/my-to-do-list/my-to-do-list')
  // The first question is left without an answer until `calm`, so that it can arrive after the
  // answer for the department chosen later.
  await world.disturb({ path: 'report-type-count', silent: true, times: 1 })
  await openAs('manager', board('personal-work-board/personal-work-board'), {}, world)
  await button('东城项目部').click()
  await page.getByText('人工保洁一队', { exact: true }).click()
  await confirm()
  const asked = async () => (await world.requests('report-type-count')).map(({ params }) => params)
  await until(async () => expect(await asked()).toHaveLength(2))
  const [, latest] = await asked()
  // Asks the same question again to learn the expected figures. This call may add to the recorded
  // requests, so `latest` is taken before it.
  const { data } = await APIBoard.appInspectionReportTypeCount(latest)
  const [grids] = data!
  await expect.element(text(`${grids!.inspectionNum}/${grids!.planNum}`).first()).toBeVisible()
  // The answer to the first question comes now.
  await world.calm()
  await expect.element(text(`${grids!.inspectionNum}/${grids!.planNum}`).first()).toBeVisible()

  await pill('按周统计').click()
  await button(/^\d{4}-\d+周/).click()
  await button('上个月').click()
  // Buttons that are not pressed leave out the current choice, so the click below does change the
  // week.
  const rows = page.getByRole('dialog').getByRole('button', { pressed: false })
  await rows.last().click()
  await confirm()
  await until(async () => {
    const { beginDay, endDay, countCycle } = (await asked()).pop()!
    // In dayjs Sunday is 0 and Monday is 1, so the chosen week has to run from a Monday to a
    // Sunday.
    expect([countCycle, dayjs(beginDay).day(), dayjs(endDay).day()]).toEqual(['2', 1, 0])
  })

  await page.getByRole('cell', { name: /%/ }).first().getByRole('button').click()
  await expect.element(text('已巡检')).toBeVisible()
  await until(async () =>
    expect((await world.requests('task-page')).pop()?.params).toMatchObject({ taskType: '2', status: '1' }),
  )
})

test('a span of days has the inspections of all of them', async () => {
  await openAs('manager', '/pages/home/my-to-do-list/my-to-do-list')
  // With one argument the span is a single day, since the end defaults to the beginning.
  const counted = async (beginDay: string, endDay = beginDay) => {
    const { data } = await APIBoard.appInspectionReportTypeCount({ countCycle: 2, deptId: 10, beginDay, endDay })
    return [data![0]!.planNum!, data![0]!.inspectionNum!] as const
  }
  const [before, now] = [dayAfter(today(), -1), today()]
  const [[planned, done], [plannedNow, doneNow]] = [await counted(before), await counted(now)]
  // Both days need planned inspections, otherwise the sum below would also hold for an answer that
  // leaves one of the days out.
  expect(Math.min(planned, plannedNow)).toBeGreaterThan(0)
  expect(await counted(before, now)).toEqual([planned + plannedNow, done + doneNow])
})

test('each figure of the events leads to as many events', async () => {
  const { world } = await openAs('manager', board('event-heat-board/event-heat-board'))
  await expect.element(page.getByRole('button', { name: /事件总数/ })).toBeVisible()
  for (const name of ['事件总数', '已处理', '未处理', '处理超时']) {
    const figure = page.getByRole('button', { name: new RegExp(name) })
    await expect.element(figure).toBeVisible()
    // The number stands in the `b` element of the button, next to the name, which is also why the
    // button is found by a pattern and not by its exact name.
    const count = parseInt(figure.element().querySelector('b')!.textContent!)
    // Shortly after midnight there may be none of a kind.
    if (name === '事件总数') expect(count).toBeGreaterThan(0)
    await figure.click()
    await expect.element(page.getByRole('heading', { name })).toBeVisible()
    await until(async () => {
      const { params } = (await world.requests('getEventInfoPage')).pop()!
      // Repeats the last question of the list page with a page size of 1000, so that the whole
      // list is counted and not just its first page.
      expect((await APIBoard.getEventList({ ...params, pageSize: 1000 })).data!.list).toHaveLength(count)
    })
    await button('返回').last().click()
  }
})

test('a dashboard that is left open overnight counts the events of the new day', async () => {
  const { world } = await openAs('manager', board('event-heat-board/event-heat-board'))
  // The times begin with a date, and the first ten characters of their text are that day. Before
  // any request the text is 'undefined', which matches no day, so the waiting goes on.
  const day = async () => String((await world.requests('getEventCountStatistics')).pop()?.params.times).slice(0, 10)
  await until(async () => expect(await day()).toBe(today()))
  const tomorrow = await wakeTomorrow()
  await until(async () => expect(await day()).toBe(tomorrow))
})

test.each([
  ['engine-work-a-picture/engine-work-a-picture', ['carWorkAllPoints', 'RoadLineCompletionRates']],
  ['personal-work-a-picture/personal-work-a-picture', ['getBaojieGps', 'getEvent']],
  ['asset-distribution-a-picture/asset-distribution-a-picture', ['getCarInfoList']],
])('the map %s that is left open overnight shows nothing of yesterday as today', async (path, questions) => {
  // Markers left by an earlier test would satisfy the check below before this map has drawn its
  // own.
  drawn.markers = []
  const { world } = await openAs('manager', board(path))
  const asked = () => Promise.all(questions.map(async (question) => (await world.requests(question)).length))
  await until(() => expect(drawn.markers.length).toBeGreaterThan(3))
  const before = await asked()
  await world.disturb({ path: '/', status: 503 })
  await wakeTomorrow()
  // Each question must be asked exactly once more after the night, so counts of 1 and 1 become 2
  // and 2. These requests fail, and yesterday's markers have to go nevertheless.
  await until(async () => expect(await asked()).toEqual(before.map((count) => count * 2)))
  await until(() => expect(drawn.markers).toEqual([]))
  await expect.element(button('加载失败，点击重试')).toBeVisible()
})

test('a supervisor is judged by the events that they answer for', async () => {
  await openAs('manager', '/pages/home/my-to-do-list/my-to-do-list')
  const times = dayRange(dayAfter(today(), -1), today())
  const { data } = await APIBoard.getEventHandleTop5({ times })
  expect(data).not.toEqual([])
  for (const { zhuGuanId, timelinessRate } of data!) {
    const question = { startTime: times[0], endTime: times[1], eventState: '0', allType: '1', zhuGuanId }
    const { list = [] } = (await APIEventManager.list(question, 'event-info/allPage')).data!
    // An event without a handling time is measured against the present, so it is timely until its
    // deadline passes. One without a deadline compares with the empty string and is not timely.
    // Three timely events out of four give a rate of 0.75.
    const timely = list.filter(({ handleTime = now(), expectEndTime = '' }) => handleTime <= expectEndTime)
    expect(timelinessRate).toBeCloseTo(timely.length / list.length)
  }
})

test('what the dashboards count is on their maps', async () => {
  await openAs('manager', '/pages/home/my-to-do-list/my-to-do-list')
  const company = { companyId: 1 }
  const { electricThreeWheelNum } = (await APIBoard.getEquipmentCount(company)).data!
  expect((await APIBoard.getPersonMapPoints(company, 'getElectGps')).data).toHaveLength(electricThreeWheelNum!)
  expect((await APIBoard.getAssetMapData('getDeviceInfoList')).data!.some(pointOf)).toBe(true)
})

test('the figures of the alarms are as many as their list', async () => {
  const { world } = await openAs('manager', board('engine-work-board/engine-work-board'))
  const link = button('告警列表')
  // Looks the elements up anew on each call, because the figures appear some time after the link.
  // All eight must be there before they are added up.
  const figures = () => [...link.element().closest('section')!.querySelectorAll('.figure-row b')]
  await until(() => expect(figures()).toHaveLength(8))
  const sum = figures().reduce((all, { textContent }) => all + Number(textContent), 0)
  await link.click()
  await until(async () => {
    const { params } = (await world.requests('app-equipment-alarm/page')).pop()!
    expect((await APICar.carWorkAlarmList({ ...params, pageSize: 1000 })).data!.list).toHaveLength(sum)
  })
})

/**
 * Moves a slider handle to a share of its track, where 0 is the left end and 1 the right. The
 * parent of the handle is taken as the track.
 */
async function drag(handle: HTMLElement, share: number) {
  const { left, width } = handle.parentElement!.getBoundingClientRect()
  // The browser knows no active pointer for events made by a script, so the real
  // `setPointerCapture` would throw.
  vi.spyOn(handle, 'setPointerCapture').mockImplementation(() => {})
  const press = (type: string, clientX: number) =>
    handle.dispatchEvent(new PointerEvent(type, { clientX, pointerId: 1, bubbles: true }))
  press('pointerdown', 0)
  press('pointermove', left + share * width)
  // Losing the capture is what ends the drag here; no `pointerup` is sent.
  press('lostpointercapture', 0)
  await Promise.resolve()
}

test('a part of the day is looked at alone, until another period is chosen', async () => {
  await openAs('manager', board('event-heat-board/event-heat-board'))
  const handles = page.getByRole('slider')
  await expect.element(handles.first()).toHaveTextContent('0')
  const [from, to] = handles.elements() as [HTMLElement, HTMLElement]
  await drag(from, 0.4)
  // The hours run from 0 to 23, and 0.4 of that is 9.2, hence 9.
  await expect.element(handles.first()).toHaveTextContent('9')
  // One handle never passes the other.
  await drag(to, 0.1)
  // A share of 0.1 would be about hour 2, but the first handle stands at 9, so the last one stops
  // at 10.
  await expect.element(handles.last()).toHaveTextContent('10')
  await pill('当月').click()
  await expect.element(handles.last()).toHaveTextContent('23')
})

// The ends come from the hours of both days together: 9 and 11 with 10 give 9 to 11. When 8 is the
// sole hour the range has no width, and a drag to the far end must still show 8.
test.each([
  { today: [9, 11], yesterday: [10], first: '9', last: '11' },
  { today: [8], yesterday: [8], first: '8', last: '8' },
])('the handles stand at $first and $last whatever hours had events', async ({ today, yesterday, first, last }) => {
  const rows = (hours: number[]) => hours.map((hour) => ({ hour, count: 1 }))
  vi.spyOn(APIBoard, 'getHighIncidenceTimeStatistics').mockImplementation(() =>
    answer({ today: rows(today), yesterday: rows(yesterday) }),
  )
  await openAs('manager', board('event-heat-board/event-heat-board'))
  const handles = page.getByRole('slider')
  await expect.element(handles.first()).toHaveTextContent(first)
  await drag(handles.last().element() as HTMLElement, 1)
  await expect.element(handles.last()).toHaveTextContent(last)
})
