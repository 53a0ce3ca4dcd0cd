/*
 * Checks paged lists against a simulated platform: how they load, keep their place, mark what is
 * out of date and ask again. A test fills a world with records, opens a list on it, disturbs
 * chosen requests, and then compares the rows in the DOM with the log that world.requests keeps.
 * Changes reach a list through its own buttons, through noteChange and noteNews, or through
 * browser events such as "online" and "visibilitychange". The later tests move the clock with
 * wakeOn, which fakes the date alone, and afterEach sets it right again.
 */
import dayjs from 'dayjs'
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { noteChange, noteNews } from '@/composables/changes'
import { APIPersonal, type StaffLeave } from '@/network/apis/personal'
import { billRowState } from '@/pages/subpages/personal-manager/js/bill-state'
import { openPage, type PageParams } from '@/runtime'
import { button, confirm, openAs, text } from './app'
import { dayFromNow } from './plans'
import { newWorld, until } from './platform'

// Each card of the list asks once how its bill stands.
vi.mock('@/pages/subpages/personal-manager/js/bill-state', { spy: true })

afterEach(() => {
  // The real clock has to be back before the event goes out, because the event is what makes the
  // app look at the day again.
  vi.useRealTimers()
  document.dispatchEvent(new Event('visibilitychange'))
})

const leaves = '/pages/subpages/personal-manager/personal-leave/personal-leave-list'
const leave = {
  flowStatus: 1,
  staffId: 'staff9',
  leaveReason: '1',
  postName: '保洁员',
  deptId: '11',
  leaveTime: '2026-01-01',
}
const path = 'staff-leave/page'

const scroller = () => document.querySelector<HTMLElement>('.paged-list')!
const rows = () => [...document.querySelectorAll<HTMLElement>('.paged-list__row')]
/**
 * Gives undefined for a row that is gone, whatever the type says, and many tests rely on that.
 * Numbers are framed on both sides, so 人员5号 does not match 人员25号.
 */
const rowOf = (name: string) => rows().find(({ textContent }) => textContent!.includes(name))!
const press = (name: string, word: string) =>
  [...rowOf(name).querySelectorAll('button')].find(({ textContent }) => textContent!.includes(word))!.click()

/** A list of so many drafts. */
async function openDrafts(count: number) {
  const world = newWorld()
  // Counts down because the list shows the newest first: 人员1号 is added last and stands on top, and
  // 人员50号 is the fiftieth row.
  for (let number = count; number; number--) await world.add('leaves', { ...leave, staffName: `人员${number}号` })
  await openAs('manager', leaves, {}, world)
  return world
}
const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))
const remove = async (name: string) => {
  press(name, '删除')
  await confirm()
}

test('a scroll to the end loads one page, and whoever changes the fiftieth row keeps their place', async () => {
  const world = await openDrafts(100)
  const asked = async () => (await world.requests(path)).map(({ params }) => Number(params.pageNo))
  // A page holds 20 rows, and each scroll to the end must bring exactly one more: 20, 40, 60 and
  // then 80.
  for (const count of [20, 40, 60]) {
    await until(() => expect(rows()).toHaveLength(count))
    scroller().scrollTop = scroller().scrollHeight
  }
  await until(() => expect(rows()).toHaveLength(80))
  // Leaves time for a fifth page that nobody asked for, which would spoil the last four numbers
  // below.
  await wait(300)
  const before = (await asked()).length
  expect((await asked()).slice(-4)).toEqual([1, 2, 3, 4])

  rowOf('人员50号').scrollIntoView({ block: 'center' })
  await wait(100)
  const place = () => rowOf('人员49号').getBoundingClientRect().top
  const stood = place()
  // The reload gets no answer for now, so the state between the deletion and the new list can be
  // looked at.
  await world.disturb({ path, silent: true })
  await remove('人员50号')
  await expect.element(text('删除成功')).toBeVisible()
  // The deleted row stays in its place but cannot be used, its neighbour can, and the count is
  // still 80.
  expect([rowOf('人员50号').inert, rowOf('人员49号').inert, rows().length]).toEqual([true, false, 80])
  await world.disturb()
  await until(() => expect(rowOf('人员50号')).toBeUndefined())
  // The four loaded pages are asked for anew, not just the third one, in which the row stood.
  expect((await asked()).slice(before)).toEqual([1, 2, 3, 4])
  expect(Math.abs(place() - stood)).toBeLessThan(2)
})

test('rows that come or go above move nothing in a browser that does not see to it, and are seen at the top', async () => {
  // The app is told that the browser lacks scroll anchoring, and the style set below really turns
  // it off. With only one of the two, either nobody or both would correct the place.
  vi.spyOn(CSS, 'supports').mockImplementation((name) => name !== 'overflow-anchor')
  const world = await openDrafts(40)
  await until(() => expect(rows()).toHaveLength(20))
  scroller().style.overflowAnchor = 'none'
  const come = (name: string) => world.add('leaves', { ...leave, staffName: name })
  // Puts this row at the upper edge, so that three rows come above it and it goes itself, while
  // its neighbour must not move by a whole point.
  rowOf('人员9号').scrollIntoView()
  await wait(100)
  const place = () => rowOf('人员10号').getBoundingClientRect().top
  const stood = place()
  await Promise.all(['甲', '乙', '丙'].map(come))
  // The first row in sight goes, too.
  await remove('人员9号')
  await until(() => expect(rowOf('丙')).toBeDefined())
  expect(Math.abs(place() - stood)).toBeLessThan(1)

  // A row that goes below the upper edge shifts nothing above it, so the list must leave scrollTop
  // alone; even writing the same value would be caught here.
  const written = vi.spyOn(scroller(), 'scrollTop', 'set')
  await remove('人员12号')
  await until(() => expect(rowOf('人员12号')).toBeUndefined())
  expect(written).not.toHaveBeenCalled()
  written.mockRestore()

  // At the very top the rule is turned round: holding the place would push the new row out of
  // sight, so scrollTop has to stay 0.
  scroller().scrollTop = 0
  await come('丁')
  noteNews()
  await until(() => expect(rowOf('丁')).toBeDefined())
  expect(scroller().scrollTop).toBe(0)
})

test('what has changed rests until it is known anew, though that takes several tries', async () => {
  const world = await openDrafts(3)
  await until(() => expect(rowOf('人员3号')).toBeDefined())
  // Just the first reload after the deletion fails, so the row is known to be out of date but not
  // yet replaced.
  await world.disturb({ path, status: 503, times: 1 })
  await remove('人员2号')
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  // The failure is told by the button in the list, and the server's own words do not appear as
  // well.
  expect(document.body.textContent).not.toContain('服务器不可用')
  expect([rowOf('人员2号').inert, rowOf('人员3号').inert]).toEqual([true, false])
  // Whoever has been elsewhere meanwhile finds it right.
  press('人员3号', '编辑')
  await button('返回').last().click()
  await until(() => expect(rowOf('人员2号')).toBeUndefined())
  // Where somebody stays, the list asks again by itself, and they need not wait for that answer.
  await world.disturb({ path, status: 503, times: 1 }, { path, silent: true, times: 1 })
  const before = (await world.requests(path)).length
  await remove('人员3号')
  await until(async () => expect(await world.requests(path)).toHaveLength(before + 2))
  await button('加载失败，点击重试').click()
  await until(() => expect(rowOf('人员3号')).toBeUndefined())
})

test('a list that lacks the user’s own record does not say that there is no more', async () => {
  const world = await openDrafts(1)
  await expect.element(text('没有更多了')).toBeVisible()
  // With the reload hanging, the list knows of a change but not of its result, and in that state
  // it may not claim to be complete.
  await world.disturb({ path, silent: true })
  await world.add('leaves', { ...leave, staffName: '人员2号' })
  noteChange()
  await expect.element(text('没有更多了')).not.toBeInTheDocument()
  await world.disturb()
  await until(() => expect(rowOf('人员2号')).toBeDefined())
  await expect.element(text('没有更多了')).toBeVisible()
})

test('rows that went meanwhile hide none of those behind them, nor do new ones', async () => {
  const world = await openDrafts(50)
  await until(() => expect(rows()).toHaveLength(20))
  const drafts = await world.records<StaffLeave>('leaves')
  const gone = drafts.filter(({ staffName }) => /^人员[1-5]号$/.test(staffName!))
  // Goes past the list, which still believes in 20 rows. The server's second page now holds 26 to
  // 45, so simply adding it would lose 21 to 25; the right 40 rows are 6 to 45.
  for (const { id } of gone) await APIPersonal.deleteLeaveRegister({ id })
  const readOn = () => void (scroller().scrollTop = scroller().scrollHeight)
  readOn()
  await until(() => expect(rows()).toHaveLength(40))
  expect([rowOf('人员5号'), rowOf('人员25号')?.textContent]).toEqual([undefined, expect.any(String)])

  // The 25 new records push the rest down: the third page now holds 21 to 40, all of them shown
  // already, and 人员50号 stands at place 70. The list must read on although a page brings nothing
  // new.
  for (let number = 71; number <= 95; number++) await world.add('leaves', { ...leave, staffName: `人员${number}号` })
  await until(() => {
    readOn()
    expect(rowOf('人员50号')).toBeDefined()
  })
})

test('only rows that have changed are drawn again, and what others do can wait until the list is shown', async () => {
  const world = await openDrafts(40)
  await until(() => expect(rows()).toHaveLength(20))
  const asked = async () => (await world.requests(path)).length
  const drawn = vi.mocked(billRowState)
  // Forgets the calls for the first 20 rows, so that 20 calls below mean that the second page
  // alone was drawn.
  drawn.mockClear()
  scroller().scrollTop = scroller().scrollHeight
  await until(() => expect(rows()).toHaveLength(40))
  await wait(300)
  expect(drawn).toHaveBeenCalledTimes(20)

  openPage('/pages/subpages/profile/feedback/feedback')
  await wait(500)
  const before = await asked()
  // News from others while another page covers the list: no request may go out yet.
  noteNews()
  await wait(300)
  expect(await asked()).toBe(before)
  // A change by the user is looked up at once even under another page. Two pages are loaded, hence
  // two requests, and two more when the later news is caught up on after the return.
  noteChange()
  await until(async () => expect(await asked()).toBe(before + 2))
  noteNews()
  await button('返回').last().click()
  await until(async () => expect(await asked()).toBe(before + 4))
  await wait(300)
  // Six reloads' worth of equal answers would show up here if unchanged rows were drawn again.
  expect(drawn).toHaveBeenCalledTimes(20)
})

test('alarms of different kinds may have the same id', async () => {
  const world = newWorld()
  const alarm = { beginTime: `${dayFromNow(0)} 00:00:01`, assetTypeName: '洒水车' }
  // The ids run from 1 to 23, then 0 and 1. So 甲1 and 甲25 share the id 1 and differ in alarmType
  // alone; a list that tells rows apart by id would drop one of them.
  for (let number = 1; number <= 25; number++)
    await world.add('car alarms', {
      ...alarm,
      id: `${number % 24}`,
      alarmType: number > 23 ? '1' : '2',
      carNo: `甲${number}`,
    })
  await openAs('manager', '/pages/subpages/car-manager/car-work-alarm/car-work-alarm', {}, world)
  await until(() => {
    scroller().scrollTop = scroller().scrollHeight
    // The space behind the number keeps 甲1 from matching 甲10.
    for (let number = 1; number <= 25; number++) expect(rowOf(`甲${number} `)).toBeDefined()
  })
})

test('a record whose deletion got no answer goes from the list', async () => {
  const world = await openDrafts(3)
  await until(() => expect(rowOf('人员3号')).toBeDefined())
  await world.disturb({ path: 'staff-leave/delete', lost: true })
  await remove('人员2号')
  await expect.element(text('删除成功')).toBeVisible()
  await until(() => expect(rowOf('人员2号')).toBeUndefined())
  expect(rowOf('人员3号')).toBeDefined()
})

test('a refusal shows how things stand now', async () => {
  const world = await openDrafts(3)
  await until(() => expect(rowOf('人员3号')).toBeDefined())
  press('人员3号', '编辑')
  await world.disturb({ path: 'staff-leave/commit', code: 500, msg: '该单据已处理' })
  // Counted before the form is sent, so that the one extra request can be put down to the refusal.
  const before = (await world.requests(path)).length
  await button('提交').click()
  await button('确定').click()
  await expect.element(text('该单据已处理')).toBeVisible()
  await until(async () => expect((await world.requests(path)).length).toBe(before + 1))
})

test('what arrives after its try has been given up is there when the user comes back to look', async () => {
  const world = await openDrafts(1)
  await until(() => expect(rowOf('人员1号')).toBeDefined())
  press('人员1号', '编辑')
  await world.disturb({ path: 'staff-leave/commit', status: 504, times: 1 })
  const before = (await world.requests(path)).length
  await button('提交').click()
  await button('确定').click()
  await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
  await until(async () => expect((await world.requests(path)).length).toBe(before + 1))
  // Added after the list has already asked again, so only another look on the return can find it.
  await world.add('leaves', { ...leave, staffName: '人员2号' })
  await button('返回').last().click()
  await until(() => expect(rowOf('人员2号')).toBeDefined())
})

/** The phone has slept, and is taken up again in the morning. */
function wakeOn(day: string) {
  // Only Date is faked. Were the timers faked too, until and wait would hang.
  vi.useFakeTimers({ toFake: ['Date'], now: dayjs(`${day} 07:00:00`).valueOf() })
  document.dispatchEvent(new Event('visibilitychange'))
}

test('a list that is left open overnight shows the new day, unless another one was chosen', async () => {
  const { world } = await openAs('captain', '/pages/subpages/personwork-manager/scheduling-plan/scheduling-plan')
  const days = async () => (await world.requests('plan-item-page')).map(({ params }) => String(params.workDay))
  await until(async () => expect(await days()).toHaveLength(1))
  // Both days are taken while the clock is still real, so they count from the same today.
  const [tomorrow, later] = [dayFromNow(1), dayFromNow(2)]
  wakeOn(tomorrow)
  await until(async () => expect((await days())[1]).toBe(tomorrow))
  await expect.element(button(tomorrow)).toHaveTextContent('今')
  // From here on a day has been chosen by hand, and waking on a later day may repeat the request
  // but not change its date.
  await button('下一周').click()
  await until(async () => expect(await days()).toHaveLength(3))
  wakeOn(later)
  await until(async () => expect(await days()).toHaveLength(4))
  await wait(300)
  // The third request is for the chosen day, the fourth must equal it, and a fifth must not exist.
  const [chosen, still, more] = (await days()).slice(2)
  expect([still, more]).toEqual([chosen, undefined])
})

const ofPerson = { data: { staffId: 'staff9', staffName: '保洁员' } }
test.each<[what: string, page: string, params: PageParams, tab: string | undefined, path: string]>([
  ['fillings', 'board/engine-work-board/engine-work-board', {}, undefined, 'getOtherInfoForApp'],
  ['ranking', 'board/engine-work-board/engine-work-board', {}, undefined, 'getRankingForApp'],
  ['round', 'personwork-manager/inspection-area/inspection-area-kx', {}, undefined, 'inspection-task/task-list'],
  ['points', 'personwork-manager/personal-control/personal-control-kx', ofPerson, undefined, 'point-inspection-map'],
  [
    'inspections',
    'personwork-manager/personal-control/personal-control',
    ofPerson,
    '巡检记录',
    'inspection-type-count',
  ],
])('the %s of today are those of the new day after a night', async (_, name, params, tab, path) => {
  const { world } = await openAs('manager', `/pages/subpages/${name}`, params)
  if (tab) await page.getByRole('tab', { name: tab }).click()
  const asked = async () => (await world.requests(path)).length
  await until(async () => expect(await asked()).toBeGreaterThan(0))
  // Lets late requests of the first load pass, or one of them could be taken for the answer to the
  // new day.
  await new Promise((resolve) => setTimeout(resolve, 500))
  const before = await asked()
  wakeOn(dayFromNow(1))
  await until(async () => expect(await asked()).toBeGreaterThan(before))
})

test.each([
  { what: 'a list', path: leaves, lost: path, shown: /离职时间/ },
  {
    what: 'what a form begins with',
    path: '/pages/subpages/car-manager/car-add-oil-register/car-add-oil-register',
    lost: 'car-list-oil-register',
    shown: /^东A/,
  },
  {
    what: 'an address',
    path: '/pages/subpages/event-manager/event-report/event-report',
    lost: 'getGaodeGeocode',
    shown: /东城市东城区/,
  },
])('$what that could not load comes by itself when the network returns', async ({ path, lost, shown }) => {
  const world = newWorld()
  // Disturbed before the page opens, so its very first request fails. The path in here is the
  // page's address and hides the outer constant, which the first case hands over as lost.
  await world.disturb({ path: lost, status: 503 })
  await openAs('manager', path, {}, world)
  await until(async () => expect(await world.requests(lost)).toHaveLength(1))
  await wait(300)
  expect(text(shown).elements()).toHaveLength(0)
  // Has to come before the event, since the request that "online" sets off must succeed.
  await world.disturb()
  dispatchEvent(new Event('online'))
  await expect.element(text(shown).first()).toBeVisible()
})
