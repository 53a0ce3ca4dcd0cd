/*
 * Checks single parts of forms, lists and frames on their own, for rules that many pages share.
 * The helper show puts a part on a page made for it and returns its model, so a test can act on
 * the screen and read the value, or set the value and watch the screen. Clock, position and
 * network are replaced where a rule depends on them. What the screen does later is awaited with
 * until or expect.element.
 */
import dayjs from 'dayjs'
import { describe, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { h, nextTick, reactive, ref, type Component, type Ref } from 'vue'
import { dayAfter, daysOfSpan, thisMonth, today, weeksOf, type PlanSpan as PlanDays } from '@/common/period'
import { lazySheet } from '@/components/chooser/lazy-sheet'
import TopFilter from '@/components/filter/top-filter.vue'
import ClockCell from '@/components/form/clock-cell.vue'
import DGrid from '@/components/form/d-grid.vue'
import DRadio from '@/components/form/d-radio.vue'
import MomentCells from '@/components/form/moment-cells.vue'
import PlaceCell from '@/components/form/place-cell.vue'
import PlanSpan from '@/components/form/plan-span.vue'
import LazyTabs from '@/components/frame/lazy-tabs.vue'
import RecordCard from '@/components/list/record-card.vue'
import AttendanceCalendar from '@/pages/subpages/personal-manager/components/attendance-calendar.vue'
import { routes } from '@/routes'
import { pressBack, relaunch } from '@/runtime'
import { useRoutes } from '@/runtime/page-table'
import { button, confirm, showApp, text } from './app'
import { until } from './platform'

/**
 * Numbers the paths, so that each piece gets a page of its own.
 */
let shown = 0

/** A page that holds nothing but one piece, for rules that many pages rely on. */
function show<T>(piece: Component, value: T, props: object = {}) {
  const model = ref(value) as Ref<T>
  const setModel = (value: T) => (model.value = value)
  // Model and props are read at each rendering, so a changed model or a reactive props object
  // reaches the piece, and its updates flow back through setModel.
  const content = { render: () => h(piece, { ...props, modelValue: model.value, 'onUpdate:modelValue': setModel }) }
  const path = `/piece${shown++}`
  showApp()
  // The path must be in the table before relaunch goes there. The app's own pages stay in it.
  useRoutes({ ...routes, pages: { ...routes.pages, [path]: async () => ({ default: content }) } })
  relaunch(path)
  return model
}

describe('days', () => {
  // Weeks run from Monday to Sunday and are filled up with days of the neighbouring months.
  // February 2028 begins and ends on a Tuesday, so its 29 days grow to 35, from January 31 to
  // March 5.
  test.each([
    ['a month of four whole weeks', '2027-02-01', '2027-02-28', '2027-02-01', '2027-02-28', 4],
    ['a leap February', '2028-02-01', '2028-02-29', '2028-01-31', '2028-03-05', 5],
    ['a month that ends on a Monday', '2027-05-01', '2027-05-31', '2027-04-26', '2027-06-06', 6],
    ['the turn of a year', '2027-01-01', '2027-01-01', '2026-12-28', '2027-01-03', 1],
  ])('weeks of %s', (_, first, last, monday, sunday, count) => {
    const weeks = weeksOf(first, last)
    expect([weeks.flat()[0], weeks.flat().pop(), weeks.length]).toEqual([monday, sunday, count])
  })

  test('plans begin tomorrow and last as many days as they say', async () => {
    // Only the date is faked. Timers stay real, or the waiting in this test would never end.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-01-31T12:00:00') })
    const span = show<PlanDays>(PlanSpan, 1)
    await page.getByRole('radio', { name: '未来30天' }).click()
    // Tomorrow is February 1, and 28 days of February with 2 of March make 30.
    expect(daysOfSpan(span.value)).toEqual(['2025-02-01', '2025-03-02'])
    vi.setSystemTime(new Date('2025-02-01T00:01:00'))
    // The model holds a number of days, not dates, so the span moves on as soon as midnight has
    // passed.
    expect(daysOfSpan(span.value)[0]).toBe('2025-02-02')
    vi.setSystemTime(new Date('2025-01-31T23:59:00'))
    // Choosing one's own span turns the number into two fixed dates, starting with those shown so
    // far.
    await page.getByRole('radio', { name: '自定义' }).click()
    await text('2025-02-01 ～ 2025-03-02').click()
    await expect.element(page.getByRole('button', { name: '确认' })).toBeVisible()
    // Going back closes only the sheet and leaves the span as it was.
    pressBack('phone')
    await expect.element(page.getByRole('button', { name: '确认' })).not.toBeInTheDocument()
    expect(span.value).toEqual(['2025-02-01', '2025-03-02'])
  })

  test('a day list goes from week to week, and a month begins with its first day', async () => {
    const day = show(TopFilter, today(), { hasWeek: true })
    await button('下一周').click()
    expect(day.value).toBe(dayAfter(today(), 7))
    await button('上一周').click()
    await text(dayjs().format('YYYY年MM月')).click()
    await confirm()
    expect(day.value).toBe(`${thisMonth()}-01`)
  })

  test('an attendance month begins with today, or else with its first day', async () => {
    const now = dayjs()
    // The neighbouring month must lie in the same year, because change taps a month and never a
    // year. January therefore goes forward, the others back.
    const other = now.add(now.month() ? -1 : 1, 'month')
    const day = show(AttendanceCalendar, other.format('YYYY-MM-15'), {
      states: [{ workDay: other.format('YYYY-MM-03'), picType: 1 }],
    })
    const cells = () => document.querySelectorAll('.attendance-calendar button[aria-pressed]')
    await until(() => expect(cells()).toHaveLength(other.daysInMonth()))
    // The state belongs to the 3rd, which is the cell with index 2.
    expect(cells()[2]!.querySelector('img')?.src).toContain('attendance_error_red')
    const change = async (from: dayjs.Dayjs, to: dayjs.Dayjs) => {
      await text(from.format('YYYY年MM月')).click()
      await page.getByRole('dialog').getByText(to.format('MM'), { exact: true }).click()
      await confirm()
    }
    await change(other, now)
    expect(day.value).toBe(today())
    await change(now, other)
    expect(day.value).toBe(other.format('YYYY-MM-01'))
  })
})

test.each([
  ['does not arrive', 503, '加载失败，请检查网络'],
  ['is gone since the app has been updated', 404, '应用已更新，请刷新后使用'],
])('a sheet whose code %s stays closed, and opens with the next tap', async (_, status, words) => {
  // The failing import is the same in both cases; the status found by asking the server decides
  // between the messages.
  vi.spyOn(window, 'fetch').mockImplementation(async () => new Response(null, { status }))
  // Only the first call fails. The second goes through to the real import.
  const load = vi.fn(() => import('@/components/form/date-sheet.vue')).mockRejectedValueOnce(new TypeError())
  const isOpen = show(lazySheet(load), true, { date: '2024-02-29', isDay: true })
  await expect.element(text(words)).toBeVisible()
  // The sheet has to set its model back to false, otherwise the next tap would change nothing and
  // could not open it.
  expect(isOpen.value).toBe(false)
  isOpen.value = true
  await expect.element(page.getByRole('dialog', { name: '选择日期' })).toBeVisible()
})

test('a moment is empty until it has a time, and keeps the day that was chosen before', async () => {
  const moment = show(MomentCells, '', { name: '开始' })
  const cell = text(`${today()}(今天)`)
  await expect.element(cell).toBeVisible()
  // Overnight it keeps its day, which is no longer called today.
  const look = () => document.dispatchEvent(new Event('visibilitychange'))
  // The clock jumps to tomorrow, but the cell learns of it only when the page becomes visible,
  // hence the event.
  vi.useFakeTimers({ toFake: ['Date'], now: dayjs().add(1, 'day').toDate() })
  look()
  await expect.element(cell).not.toBeInTheDocument()
  vi.useRealTimers()
  look()
  await cell.click()
  await page.getByRole('dialog').getByText(/明天/).click()
  await confirm()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  // A day alone is no moment yet, so the model stays empty until a time is confirmed.
  expect(moment.value).toBe('')
  await text('请选择开始时间').click()
  await confirm()
  // The day chosen first is still there, and the minutes come in quarters of an hour.
  expect(moment.value).toMatch(new RegExp(`^${dayAfter(today(), 1)} \\d\\d:(00|15|30|45):00$`))
})

// The word changes at 13:00 and not at noon.
test.each([
  ['12:45', '上午'],
  ['13:00', '下午'],
])('%s is called %s', async (time, word) => {
  show(ClockCell, time)
  await expect.element(text(`${time}(${word})`)).toBeVisible()
})

// Records hold the value as a number or as a text, while the list has texts; both must find their
// option.
test.each([1, '1'])('what stands in a record as %o is shown as chosen', async (value) => {
  const list = [
    { name: '正常', value: '1' },
    { name: '异常', value: '2' },
  ]
  show(DRadio, value, { list })
  await expect.element(page.getByRole('radio', { name: '正常' })).toBeChecked()
  await expect.element(page.getByRole('radio', { name: '异常' })).not.toBeChecked()
})

test('tiles that come after the page can all be reached', async () => {
  const props = reactive({ title: '类型', isFoldable: true, list: [] as { label: string }[] })
  show(DGrid, undefined, props)
  await expect.element(page.getByRole('radiogroup', { name: '类型' })).toBeInTheDocument()
  // A web view that leaves no gaps keeps the tiles apart with margins, also below the last row.
  props.list = [{ label: '类型' }]
  await nextTick()
  // The lower margin makes the single row taller, which must not be taken for a second row that
  // needs unfolding.
  page.getByRole('radio').element().setAttribute('style', 'margin-bottom: calc(20 * var(--rpx))')
  // A new array with the same tile makes the grid measure again, now with the margin.
  props.list = [...props.list]
  await nextTick()
  await expect.element(button('展开')).not.toBeInTheDocument()
  props.list = Array.from({ length: 30 }, (_, number) => ({ label: `类型${number}` }))
  await button('展开').click()
  await expect.element(button('收起')).toBeVisible()
})

test('more tabs than fit keep the chosen one in view', async () => {
  const tabs = Array.from({ length: 12 }, (_, index) => `作业类型${index}`)
  const tab = show(LazyTabs, 9, { tabs })
  const isInView = (name: string) => {
    const { left, right } = page.getByRole('tab', { name, exact: true }).element().getBoundingClientRect()
    return left >= 0 && right <= innerWidth
  }
  // The first tab being out of view proves that there are more tabs than fit, so the row must have
  // scrolled to show number 9.
  await until(() => expect([isInView('作业类型9'), isInView('作业类型0')]).toEqual([true, false]))
  tab.value = 0
  await until(() => expect(isInView('作业类型0')).toBe(true))
})

test('only a hand on the pages leaves a tab, not a browser that goes back to the one before', async () => {
  const tab = show(LazyTabs, 0, { tabs: ['今日', '本周', '本月'] })
  await expect.element(page.getByRole('tab', { name: '本月' })).toBeVisible()
  const pager = document.querySelector('.lazy-tabs__pager')!
  // Value and scroll position must agree: tab 2 stands at twice the width of the pager.
  const stands = (place: number) =>
    until(() => expect([tab.value, pager.scrollLeft]).toEqual([place, place * pager.clientWidth]))
  tab.value = 1
  await stands(1)
  pager.scrollTo({ left: 0 })
  // A tap is no swipe.
  pager.dispatchEvent(new PointerEvent('pointerdown'))
  // Waits until the pager has really moved. Otherwise the next check could pass before anything
  // had happened.
  await until(() => expect(pager.scrollLeft).toBe(0))
  await stands(1)
  // Browsers send this event when they take over a touch for scrolling, so from here on the
  // movement counts as a swipe.
  pager.dispatchEvent(new PointerEvent('pointercancel'))
  pager.scrollTo({ left: 2 * pager.clientWidth })
  await stands(2)
  // The title of the tab that is just being left brings it back.
  pager.scrollTo({ left: 0, behavior: 'smooth' })
  // The tap must fall into the running movement, so the pager has to have left its place first.
  await until(() => expect(pager.scrollLeft).toBeLessThan(2 * pager.clientWidth))
  document.querySelector<HTMLElement>('[role=tab]:nth-child(3)')!.click()
  await stands(2)
})

test('the phone sign leaves the middle of the row above it alone', async () => {
  const phone = '13800000000'
  show(RecordCard, undefined, {
    title: '王大勇',
    rows: [
      ['岗位', '保洁员'],
      ['电话', phone, { phone }],
    ],
  })
  await expect.element(button('拨打电话')).toBeVisible()
  const [above, below] = document.querySelectorAll('.record-card p')
  // Looks up what a finger would hit at the height of the row's middle and below or above the
  // middle of the given part.
  const isCall = (row: Element, part: Element) => {
    const [{ top, height }, { left, width }] = [row.getBoundingClientRect(), part.getBoundingClientRect()]
    return document.elementFromPoint(left + width / 2, top + height / 2)!.closest('.phone-link') !== null
  }
  for (const part of [button('拨打电话').element(), document.querySelector('.phone-link img')!])
    await until(() => expect([isCall(above!, part), isCall(below!, part)]).toEqual([false, true]))
})

test('a place that comes late never replaces one that was chosen, and a failure can be tried again', async () => {
  // Keeps both callbacks of each request, so the test can answer any of them late, in any order,
  // or with a failure.
  const answers: [PositionCallback, PositionErrorCallback][] = []
  const phone = vi
    .spyOn(navigator.geolocation, 'getCurrentPosition')
    .mockImplementation((found, failed) => void answers.push([found, failed!]))
  const here = { coords: { latitude: 31.2, longitude: 121.4 } } as GeolocationPosition
  const none = { address: '', lat: '', lng: '' }
  const place = show(PlaceCell, none, { title: '地点', required: false })

  await expect.element(text('定位中...')).toBeVisible()
  const depot = { address: '东城仓库', lat: '31.000000', lng: '121.000000' }
  place.value = depot
  await expect.element(text('东城仓库')).toBeVisible()
  answers[0]![0](here)
  // Leaves the late answer time to do harm before the place is compared.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(place.value).toEqual(depot)

  // An empty place makes the cell ask the phone once more, which is the second request.
  place.value = none
  await until(() => expect(answers).toHaveLength(2))
  answers[1]![1]({ code: 3, TIMEOUT: 3 } as GeolocationPositionError)
  await text('定位失败，点击重试').click()
  await until(() => expect(answers).toHaveLength(3))
  answers[2]![0](here)
  await until(() => expect(place.value.lat).toMatch(/^31\.\d{6}$/))

  // A form that is sent before the phone has answered sends what its row shows.
  place.value = depot
  // Tapping a chosen place asks again, but the old one stays in the row and in the model until the
  // answer comes.
  await text('东城仓库').click()
  await until(() => expect(answers).toHaveLength(4))
  await expect.element(text('东城仓库')).toBeVisible()
  answers[3]![0](here)
  await until(() => expect(place.value.lat).not.toBe(depot.lat))
  phone.mockRestore()
})
