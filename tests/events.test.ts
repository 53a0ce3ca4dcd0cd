/*
 * Drives the event pages in a real browser, from a report through distribution, handling, audit
 * and appeal, and compares what they show with what the demo world has stored. Pages are opened by
 * openAs with a path, parameters and, where a story goes on, the world of the step before; the
 * from parameter says which part of the work the page is for. The small helpers at the top press,
 * choose and wait for the message that ends a step, so that the tables are read after the answer
 * has come. Trouble is arranged through world.disturb, which delays, refuses or withholds answers;
 * where answers are withheld, calling it with nothing lets them through.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { eventTime } from '@/common/event-text'
import { dayRange, now, periodRange, thisMonth, today } from '@/common/period'
import { notiHandler } from '@/common/push-routing'
import { APIEventManager, type EventInfo } from '@/network/apis/event-manager'
import { APIProfile } from '@/network/apis/profile'
import type { RequestError } from '@/network/request'
import { relaunch } from '@/runtime'
import { topPage } from '@/runtime/stack'
import { store } from '@/store'
import { button, confirm, openAs, text } from './app'
import { takePhoto } from './pictures'
import { newWorld, sent, until, type TestWorld } from './platform'

/**
 * A page has the same name as its folder, so 'event-list' becomes
 * .../event-manager/event-list/event-list.
 */
const pathOf = (name: string) => `/pages/subpages/event-manager/${name}/${name}`
/**
 * The title may carry a leading asterisk but must otherwise be the whole text. The last match is
 * taken when the same words occur more than once.
 */
const row = (title: string) => page.getByText(new RegExp(`^\\*?${title}$`)).last()
const heading = (name: string) => page.getByRole('heading', { name, exact: true, level: 1 })
const tab = (name: string) => page.getByRole('tab', { name }).click()

/**
 * The name may already stand elsewhere on the page, so the last match is clicked after the search.
 */
async function choosePerson(title: string, name: string) {
  await row(title).click()
  await page.getByRole('searchbox').fill(name)
  await text(name).last().click()
}

/**
 * Waits for the given message, which need not be a success: a refusal can be awaited in the same
 * way.
 */
async function send(done: string) {
  await button('提交').last().click()
  await confirm()
  await expect.element(text(done)).toBeVisible()
}

/**
 * The events are held newest first, so the one just added or reported is at index 0.
 */
const newest = async (world: TestWorld) => (await world.records<EventInfo & Record<string, unknown>>('events'))[0]!

/** Opens the list of a part, and there the newest event. */
async function openEvent(world: TestWorld, who: string, from: string, action: string) {
  // The code is read before the page opens, since it is what tells the card from others of the
  // same type.
  const { eventCode } = await newest(world)
  // Part '2' has its list on another page than the parts for handling, audit and appeal.
  await openAs(who, pathOf(from === '2' ? 'event-list' : 'event-handler-page'), { from }, world)
  await page.getByRole('article').filter({ hasText: eventCode }).getByRole('button', { name: action }).click()
}

async function decide(choice: string) {
  await page.getByRole('radio', { name: choice }).click()
  await send('审批成功')
}

async function approve(world: TestWorld, who: string, choice: string) {
  await openAs(who, '/pages/home/my-to-do-list/my-to-do-list', {}, world)
  await text(/垃圾桶满溢的处理结果/)
    .first()
    .click()
  await decide(choice)
}

test('an event goes through all hands, is refused once, and is appealed against from among all events', async () => {
  const { world } = await openAs('driver', pathOf('event-report'))
  // The type and the responsible person are filled in by the platform. Sending has to wait for
  // both, as this test enters neither.
  await expect.element(text('垃圾桶满溢')).toBeVisible()
  await expect.element(text('刘建军')).toBeVisible()
  await takePhoto()
  await send('提交成功')
  expect(await newest(world)).toMatchObject({ eventState: 2, typeId: 'full', timeLimit: '2', zhuGuanName: '刘建军' })

  await openEvent(world, 'captain', '2', '事件分配')
  await choosePerson('责任人', '陈志远')
  await send('分配成功')
  // The phone number is taken from the staff table, which shows that it changed along with the
  // person.
  const chosen = (await world.records('staff')).find(({ realName }) => realName === '陈志远')!
  const responsible = { zhuGuanName: '陈志远', zhuGuanPhone: chosen.mobile }
  expect(await newest(world)).toMatchObject({ eventState: 3, ...responsible, distributionName: '刘建军' })

  // Handling is done twice, because the first result is going to be refused.
  const handle = async () => {
    await openEvent(world, 'driver', '3', '事件处理')
    await row('分配审查').click()
    await button('有效').click()
    await takePhoto()
    await send('处理成功')
  }
  await handle()
  await approve(world, 'captain', '拒绝')
  // The refusal puts the event back to 3, the state in which it can be handled again.
  expect(await newest(world)).toMatchObject({ eventState: 3 })
  await handle()
  await approve(world, 'captain', '同意')
  const { id, eventCode } = await newest(world)
  await openEvent(world, 'manager', '4', '详情')
  await decide('同意')
  // The card has to leave the list by itself once the audit is through.
  await expect.element(text(`编号：${eventCode}`)).not.toBeInTheDocument()

  await openAs('driver', pathOf('event-handler-page'), { from: '3' }, world)
  // Panels count from 0, so 1 is the ended events and 2 is all of them.
  const among = (index: number) =>
    page.getByRole('tabpanel').nth(index).getByRole('article').filter({ hasText: eventCode })
  await tab('已结束')
  await expect.element(among(1)).toBeVisible()
  await tab('全部')
  await among(2).getByRole('button', { name: '事件申诉' }).click()
  await page.getByLabelText('事件申诉说明').fill('桶是刚刚倒满的')
  await send('申诉提交成功')
  const handlings = await world.records<{ id: string; handleState: number; eventId: string }>('event handlings')
  // Handled twice, the event has two records, newest first: 7 for the one under appeal, 5 for the
  // one that was refused.
  expect(handlings.filter(({ eventId }) => eventId === id).map(({ handleState }) => handleState)).toEqual([7, 5])
  await expect.element(among(2).getByText('申诉中')).toBeVisible()
  await tab('已结束')
  // Under appeal the event is no longer an ended one, and the tab must show that without the page
  // being opened again.
  await expect.element(among(1)).not.toBeInTheDocument()

  await openEvent(world, 'manager', '5', '申诉审核')
  await row('申诉审核').click()
  await button('申诉成立').click()
  await send('审核成功')
  expect(await newest(world)).toMatchObject({ eventState: 8 })
})

/**
 * With a T in place of the space the text is a standard date-time, read as local time. The result
 * is in milliseconds.
 */
const second = (text: string) => new Date(text.replace(' ', 'T')).getTime()

// States 2 and 3 run against the deadline: on the very second it is still 0:00:00 left, one second
// later it is overdue. Hours are not turned into days, so four days and four hours are 100. Once
// handled, the time taken counts from the beginning: 10:00 to 12:05 on the next day is 26:05:00,
// whatever the present moment. State 8 without a handling time counts up to the moment given,
// while states 1 and 6 show nothing.
test.each<[event: Partial<EventInfo>, moment: string, text: string]>([
  [{ eventState: 2, expectEndTime: '2026-03-01 10:00:00' }, '2026-03-01 10:00:00', '剩余时间：0:00:00'],
  [{ eventState: 3, expectEndTime: '2026-03-01 10:00:00' }, '2026-03-01 10:00:01', '已超时：0:00:01'],
  [{ eventState: 3, expectEndTime: '2026-03-05 14:00:05' }, '2026-03-01 10:00:00', '剩余时间：100:00:05'],
  [{ eventState: 3 }, '2026-03-01 10:00:00', '00:00:00'],
  [{ eventState: 1, expectEndTime: '2026-03-01 10:00:00' }, '2026-03-01 10:00:00', ''],
  [{ eventState: 6, handleTime: '2026-03-01 10:00:00' }, '2026-03-01 10:00:00', ''],
  [{ eventState: 4, handleTime: '2026-03-02 12:05:00' }, '2026-04-01 10:00:00', '处理用时：26:05:00'],
  [{ eventState: 8 }, '2026-03-01 11:00:00', '处理用时：1:00:00'],
])('%o at %s: "%s"', (event, moment, shown) => {
  const beginTime = '2026-03-01 10:00:00'
  expect(eventTime({ beginTime, ...event } as EventInfo, second(moment))).toBe(shown)
})

test('only the time that is left runs on', async () => {
  const world = newWorld()
  // The deadline is the present moment, so the open event is overdue almost at once.
  const times = { beginTime: now(), expectEndTime: now() }
  await world.add('events', { eventCode: 'open', eventState: 3, ...times })
  await world.add('events', { eventCode: 'done', eventState: 5, ...times })
  await openAs('driver', pathOf('event-handler-page'), { from: '3', today: '1' }, world)
  const card = (code: string) => page.getByRole('article').filter({ hasText: code })
  await expect.element(card('open')).toHaveTextContent('已超时')
  const [left, took] = ['open', 'done'].map((code) => card(code).element().textContent)
  // The open card must have changed first. Only then does an unchanged text on the other card show
  // that its clock stands still.
  await until(() => expect(card('open').element().textContent).not.toBe(left))
  expect(card('done').element().textContent).toBe(took)
})

// Each row gives the part, the state and its label, the button on the card, and the heading of the
// page behind it.
test.each([
  ['1', 2, '待分配', '详情', '事件详情'],
  ['3', 3, '待处理', '事件处理', '事件处理'],
  ['4', 4, '待审核', '详情', '事件审核'],
  ['5', 7, '申诉中', '申诉审核', '事件申诉审核'],
])('what a search of part %s finds can be opened', async (from, eventState, state, action, title) => {
  const world = newWorld()
  const driver = (await world.records('staff')).find(({ username }) => username === 'driver')!
  // The driver is made the creator so that the event is found in part 1 as well, which asks for
  // event-info/page and not for allPage.
  await world.add('events', { eventCode: 'SJ1', eventState, creatorId: driver.userId, beginTime: now() })
  await openAs('driver', pathOf('event-filter'), { from }, world)
  await expect.element(text('全部')).toBeVisible()
  await page.getByRole('radio', { name: state, exact: true }).click()
  await button('确定').click()
  await page.getByRole('article').filter({ hasText: 'SJ1' }).getByRole('button', { name: action }).click()
  await expect.element(heading(title)).toBeVisible()
  await expect.element(text('事件编号')).toBeVisible()
  // No period was chosen, so the search is expected to send today from its first to its last
  // second.
  const [startTime, endTime] = dayRange(today())
  const [search] = await world.requests(from === '1' ? 'event-info/page' : 'event-info/allPage')
  expect(search!.params).toMatchObject({ startTime, endTime, eventState: String(eventState) })
})

test('the states of a search are asked for again when they had not come', async () => {
  await openAs('driver', pathOf('event-list'), { from: '1' })
  // The dictionary is overwritten with one unrelated type after the page has opened. The filter
  // then finds no states and has to ask for them.
  store.commit('updateSystemDict', [{ dictType: 'other', value: '1', label: '其他' }])
  await button('筛选').click()
  await expect.element(page.getByRole('radio', { name: '待分配' })).toBeVisible()
})

/** An event that has come back for another audit after it had been refused. */
async function returned(flowId?: string) {
  const world = newWorld()
  // A copy of an existing event supplies the fields that the detail page shows; only the id, the
  // state and the bill are changed.
  const event = await newest(world)
  await world.add('events', { ...event, id: 'returned', eventState: 4, flowId })
  // The earlier handling carries checkResult '2', the verdict that the page shows as 不合格.
  const handling = { eventId: 'returned', handleState: 5, eventState: 4, handerInspect: '1' }
  await world.add('event handlings', { ...handling, id: 'first', handleTime: '2026-03-01 10:00:00', checkResult: '2' })
  return world
}

// The last column is the number of forms to expect. Only whoever audits without a bill may enter
// something; the others see the earlier verdict.
test.each([
  ['by a viewer', {}, undefined, 0],
  ['by its reporter', { from: '1' }, undefined, 0],
  ['by who handled it', { from: '3' }, undefined, 0],
  ['by its bill, for reading', { from: '7', approvalData: { id: 'bill' } }, 'bill', 0],
  ['to be audited without a bill', { from: '4' }, undefined, 1],
])('an audited event opened %s', async (_, params, flowId, forms) => {
  const world = await returned(flowId)
  await openAs('captain', pathOf('event-detail'), { eventId: 'returned', ...params }, world)
  // querySelectorAll does not wait, so the section must be on the page before the forms are
  // counted.
  await expect.element(row('审核结果')).toBeVisible()
  expect(document.querySelectorAll('.app-page .pill--main')).toHaveLength(forms)
  if (!forms) return expect(document.body.textContent).toContain('不合格')
  await row('审核结果').click()
  await button('合格').click()
  await send('审核成功')
  const [audit] = await world.requests('event-hand-record/update')
  // The new verdict goes to the existing handling, whose id is sent as both id and eventId, and
  // turns '2' into '1'.
  expect(audit!.params).toMatchObject({ id: 'first', eventId: 'first', handleState: '5', checkResult: '1' })
  await until(() => expect(topPage.value?.path).toBe('/pages/profile/profile'))
})

test('only what the review shows is sent, and whoever comes second is told so and keeps what they entered', async () => {
  const world = newWorld()
  const event = (await world.records<EventInfo>('events')).find(({ eventState }) => eventState === 2)!
  await openAs('captain', pathOf('event-detail'), { eventId: event.id, from: '2' }, world)
  // The button follows what is required at the moment: first a person, then, once the review says
  // invalid, a reason instead.
  await expect.element(button('提交')).toBeDisabled()
  await choosePerson('责任人', '陈志远')
  await expect.element(button('提交')).toBeEnabled()
  await row('分配审查').click()
  await button('无效').click()
  await expect.element(button('提交')).toBeDisabled()
  await row('事件判断').click()
  await button('重复上报').click()
  // One refusal, then normal answers again, so the second attempt can succeed with what is still
  // on the page.
  await world.disturb({ path: 'event-info/update', code: 500, msg: '该事件已被处理', times: 1 })
  await send('该事件已被处理')
  await expect.element(text('重复上报')).toBeVisible()
  await send('分配成功')
  // Both attempts are recorded, and pop() takes the later one.
  const { params } = (await world.requests('event-info/update')).pop()!
  expect(params).toMatchObject({ distributionInspect: '2', eventDetermine: '1' })
  // A person had been chosen before the review was changed. That field is no longer shown, so its
  // value must not go out.
  expect(params).not.toHaveProperty('zhuGuanId')

  // Nobody has to go there.
  await openAs('driver', pathOf('event-detail'), { eventId: event.id, from: '3' }, world)
  // Handling needs no photo when the event is judged invalid, which is why none is taken before
  // sending.
  await row('事件判断').click()
  await button('不在辖区').click()
  await send('处理成功')
  const [handling] = await world.records('event handlings')
  expect(handling).toMatchObject({
    handerInspect: '2',
    handerEventDetermine: '2',
    eventHandBeforeImg: [],
    // It stays with the worker whose event it is.
    handlerId: event.baoJieId,
    handlerName: event.baoJieName,
  })
})

test('an account that is not on the staff distributes an event in its own name', async () => {
  const refusal: RequestError = { errMsg: '员工不存在', isVerdict: true }
  // The first call gets an answer without data, and each later one is refused with a verdict that
  // there is no such member of staff.
  vi.spyOn(APIProfile, 'userInfo').mockResolvedValueOnce({ code: 0, msg: '' }).mockRejectedValue(refusal)
  const world = newWorld()
  const event = (await world.records<EventInfo>('events')).find(({ eventState }) => eventState === 2)!
  await openAs('captain', pathOf('event-detail'), { eventId: event.id, from: '2' }, world)
  await choosePerson('责任人', '陈志远')
  await send('分配成功')
  const { userId } = store.state.loginModel
  // An array matches only at equal length, so this also checks that one update was sent and no
  // more.
  expect(await sent(world, 'event-info/update')).toMatchObject([{ distributionId: userId }])
})

test('what the platform proposes for a report comes late and replaces nothing that was chosen', async () => {
  const world = newWorld()
  // The lookup of the people stays silent until it is released below. The list of types is silent
  // for its first request alone, so opening the sheet gets an answer.
  await world.disturb(
    { path: 'getZhuguanAndBaojie', silent: true },
    { path: 'parent-tree-list', silent: true, times: 1 },
  )
  // The real function is kept before it is replaced; otherwise the replacement would call itself.
  const ask = APIEventManager.getUserByGps
  vi.spyOn(APIEventManager, 'getUserByGps').mockImplementation(async (place) => {
    const { data, ...answer } = await ask(place)
    // The proposal brings an address and a latitude of its own, which can be told from the
    // measured ones at the end.
    return { ...answer, data: { ...data, address: '网格中心', lat: '30.000000' } }
  })
  await openAs('driver', pathOf('event-report'), {}, world)
  await page.getByLabelText('处理时效').fill('5')
  await row('事件类型').click()
  await button('垃圾收运').click()
  await expect.element(text('路面油污')).toBeVisible()
  await expect.element(text('垃圾桶破损')).not.toBeInTheDocument()
  await text('路面油污').click()
  await button('确定').click()
  // Choosing a type brings its own time limit, which replaces the 5 entered before.
  await expect.element(page.getByLabelText('处理时效')).toHaveValue('2')
  await choosePerson('责任人', '陈志远')
  await world.disturb()
  // The prompt for a handler goes away when the late answer arrives. Saving earlier would not show
  // whether it overwrites anything.
  await expect.element(text('请选择处理人')).not.toBeInTheDocument()
  await button('暂存').click()
  await confirm()
  await expect.element(text('提交成功')).toBeVisible()
  const event = await newest(world)
  expect(event).toMatchObject({ eventState: 1, typeId: 'oil', eventLevel: '3', zhuGuanName: '陈志远' })
  // What was measured has survived: the address is not the proposed one, and the latitude starts
  // with 31, not 30.
  expect([event.address, event.lat]).toEqual([expect.stringMatching(/^江东省/), expect.stringMatching(/^31\./)])
})

test('whoever got no answer to a report can look for it among their own before sending it again', async () => {
  const { world } = await openAs('driver', pathOf('event-report'))
  await expect.element(text('刘建军')).toBeVisible()
  // The event is stored, but its answer gets lost, so the page cannot know whether it succeeded.
  await world.disturb({ path: 'event-info/create', lost: true, times: 1 })
  await button('暂存').click()
  await confirm()
  await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
  // The second press does not send straight away but offers to look at the records, where the
  // first report is found.
  await button('暂存').click()
  await button('查看记录').click()
  await expect.element(text(new RegExp((await newest(world)).eventCode!)).first()).toBeVisible()
})

test('who belongs to a place stays when nobody says it of the next one; its grid does not', async () => {
  const { world } = await openAs('driver', pathOf('event-report'))
  await expect.element(text('刘建军')).toBeVisible()
  // The first place has been looked up by now, so this failure hits the next one.
  await world.disturb({ path: 'getZhuguanAndBaojie', status: 503 })
  await row('详细地址').click()
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  await expect.element(text('刘建军')).toBeVisible()
  await button('暂存').click()
  await confirm()
  await expect.element(text('提交成功')).toBeVisible()
  const event = await newest(world)
  expect(event).toMatchObject({ zhuGuanName: '刘建军', baoJieId: expect.any(String) })
  // The grid is a property of the place, so the old one must not be saved with a new address,
  // though the people are kept.
  expect(event.gridId).toBeFalsy()
})

test('a place that is being measured arrives though its section has been folded', async () => {
  const world = newWorld()
  await world.disturb({ path: 'getGaodeGeocode', silent: true })
  await openAs('driver', pathOf('event-report'), {}, world)
  await button('收起').first().click()
  // This proves that the section is folded while the answer is still outstanding, before it is
  // released.
  await expect.element(text('定位中...')).not.toBeVisible()
  await world.disturb()
  await expect.element(text('刘建军')).toBeVisible()
})

// One draft has no type and gets the proposed one; the other has a type and never receives the
// list. Confirming the sheet without choosing must leave either in place.
test.each([
  ['come late', { delay: 1000 }, {}, '路面油污', '垃圾桶满溢'],
  ['do not come', { status: 503 }, { typeId: 'snow', typeName: '积雪未清' }, '加载失败，点击重试', '积雪未清'],
])('a look at the types takes none away when they %s', async (_, trouble, known, inSheet, typeName) => {
  const world = newWorld()
  await world.add('events', { id: 'draft', eventState: 1, ...known })
  await world.disturb({ path: 'parent-tree-list', ...trouble })
  await openAs('driver', pathOf('event-report'), { eventId: 'draft' }, world)
  await row('事件类型').click()
  await expect.element(text(inSheet)).toBeVisible()
  await button('确定').click()
  // The sheet has to be gone first, as it might show the same name itself.
  await expect.element(button('确定')).not.toBeInTheDocument()
  await expect.element(text(typeName)).toBeVisible()
})

test('a draft comes back as it was held, once it has been loaded, and remains one event', async () => {
  const world = newWorld()
  const count = async () => (await world.records('events')).length
  const before = await count()
  const draft = { eventState: 1, creatorId: 'x', typeId: 'snow', typeName: '积雪未清', timeLimit: 9, eventLevel: '2' }
  // Neither a grid nor a responsible person is stored, so the page has to look them up from the
  // coordinates of the draft.
  const place = {
    address: '滨江路1号',
    lat: '31.200000',
    lng: '121.400000',
    gridId: null,
    zhuGuanId: null,
    companyId: 2,
  }
  await world.add('events', { id: 'draft', eventCode: 'SJ1', ...draft, ...place, eventInfoImg: ['photo-1', 'photo-2'] })
  await world.disturb({ path: 'event-info/get', status: 503, times: 1 })
  await openAs('driver', pathOf('event-report'), { eventId: 'draft' }, world)
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  // Saving is not offered before the draft is there; otherwise an empty form could replace it.
  await expect.element(button('暂存')).not.toBeInTheDocument()
  await button('加载失败，点击重试').click()
  await expect.element(text('滨江路1号')).toBeVisible()
  await expect.element(page.getByLabelText('处理时效')).toHaveValue('9')
  await expect.element(text('请选择责任人')).not.toBeInTheDocument()
  const lookups = await world.requests('getZhuguanAndBaojie')
  // One lookup, made with the draft's own latitude and company. One for the place where the driver
  // stands now would show up here.
  expect(lookups.map(({ params }) => [params.lat, params.companyId])).toEqual([['31.200000', '2']])
  await takePhoto()
  await send('保存成功')
  // The one more is the draft itself: sending it changes that event and adds none. Its new photo
  // goes behind the two it had.
  expect(await count()).toBe(before + 1)
  const event = await newest(world)
  expect(event).toMatchObject({ id: 'draft', eventState: 2, typeId: 'snow', timeLimit: '9', lat: '31.200000' })
  expect(event.eventInfoImg).toEqual(['photo-1', 'photo-2', expect.any(String)])
})

test('a period counts only where it is shown', async () => {
  const { world } = await openAs('driver', pathOf('event-handler-page'), { from: '3', today: '1' })
  const times = async (path: string) => {
    // Before the first request there is nothing to pop, and the empty object gives two undefined
    // values, which until() goes on to retry.
    const { startTime, endTime } = (await world.requests(path)).pop()?.params ?? {}
    return [startTime, endTime]
  }
  await until(async () => expect(await times('allPage')).toEqual(dayRange(today())))
  await button('按天').click()
  await button('按月').click()
  await until(async () => expect(await times('allPage')).toEqual(periodRange(thisMonth())))
  await tab('待处理')
  // The list of pending events shows no period, so both ends go out empty even though a month is
  // chosen in the other tab.
  await until(async () => expect(await times('pagehandle')).toEqual(['', '']))
})

test('whoever lists their reports by the day does so after the next one, too', async () => {
  await openAs('driver', pathOf('event-list'), { from: '1' })
  // The button bears the period in force: the list begins by month and is switched to the day
  // before the report is made.
  await button('按月').click()
  await button('按天').click()
  await button('事件上报').click()
  await expect.element(text('刘建军').last()).toBeVisible()
  await button('暂存').click()
  await confirm()
  // The button is looked for once the list is on top again, so that it is the list as it comes
  // back that is checked.
  await until(() => expect(topPage.value?.path).toBe(pathOf('event-list')))
  await expect.element(button('按天')).toBeVisible()
})

test('notices and the home tab lead to the events, whose numbers follow what is done', async () => {
  const { world } = await openAs('captain', '/pages/message/message-detail')
  for (const [type, title] of [
    ['7D5ROONRGLQ1KJVOQK1L65SLZ', '事件处理'],
    ['3FXGNJWK0PW0X6HSXY4LH23PU', '事件审核'],
    ['JMOIZA5UHJXHKTRFO66PV4N1M', '事件申诉审核'],
  ] as const) {
    // The notices are opened one after another in the same session, so each must lead on from the
    // page that the last one opened.
    notiHandler({ notificationEventType: 'notificationOpened', extras: { type } })
    await expect.element(heading(title)).toBeVisible()
    await expect.element(page.getByRole('article').first()).toBeVisible()
  }
  relaunch('/pages/home/home')
  const banner = button(/今日待处理/)
  await expect.element(banner).toHaveTextContent('今日待处理3起')
  await expect.element(button(/^事件处理\s*3$/)).toBeVisible()
  const event = (await world.records<EventInfo>('events')).find(({ eventState }) => eventState === 3)!
  // The event is handled through the API and not through a page, so the app has to learn the new
  // number by asking.
  await APIEventManager.handler({ eventId: event.id })
  await banner.click()
  // Positions count from 0: a second card and no third means exactly two.
  await expect.element(page.getByRole('article').nth(1)).toBeVisible()
  await expect.element(page.getByRole('article').nth(2)).not.toBeInTheDocument()
  await button('返回').click()
  // Going back is enough to refresh both numbers on the home page, from 3 to 2.
  await expect.element(banner).toHaveTextContent('今日待处理2起')
  await expect.element(button(/^事件处理\s*2$/)).toBeVisible()
})
