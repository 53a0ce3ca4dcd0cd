/*
 * Drives the safety pages in a browser against a simulated platform: hazards, meetings, trainings
 * and accidents go through their forms as users would take them. A test prepares a world, disturbs
 * it where something has to fail, opens a page in it with openAs and then works by visible text.
 * What came of it is read from the screen, from the stored records or from the requests the world
 * has noted. Where several users share a matter, the same world is handed to each openAs, or the
 * next user would not find the record.
 */
import { describe, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { dayAfter, now, today } from '@/common/period'
import { APISafe, type Hazard } from '@/network/apis/safe'
import { openPage } from '@/runtime'
import { topPage } from '@/runtime/stack'
import type { Table } from '../demo/tables'
import { button, confirm, openAs, text } from './app'
import { takePhoto } from './pictures'
import { newWorld, until, type TestWorld } from './platform'

/**
 * Each page lies in a folder of its own name, so 'safe-hazards' ends in
 * /safe-hazards/safe-hazards.
 */
const pathOf = (name: string) => `/pages/subpages/safe-manager/${name}/${name}`
const hazards = pathOf('safe-hazards')

/**
 * The first argument is whatever the field shows at the moment: its placeholder while it is empty,
 * or the present choice, as in pick('合格', '不合格').
 */
const pick = async (placeholder: string, name: string) => {
  await text(placeholder).click()
  await button(name).click()
}
/**
 * Waiting for the notice of success lets callers read the stored records right afterwards. Steps
 * that end with another notice, like the approvals further down, have to spell out the press and
 * the confirmation themselves.
 */
async function send(name = '提交') {
  await button(name).click()
  await confirm()
  await expect.element(text('提交成功')).toBeVisible()
}
/** In the tab that has just been chosen, once it has slid in. */
async function pressIn(tab: number, name: string) {
  // Tabs and panels are matched by position, counted from 0. The button has to be wholly in view
  // before it is pressed, because a panel that still slides would move it away from under the
  // click.
  await page.getByRole('tab').nth(tab).click()
  const found = page.getByRole('tabpanel').nth(tab).getByRole('button', { name }).first()
  await expect.element(found).toBeInViewport({ ratio: 1 })
  await found.click()
}
/**
 * Takes the first record, so it counts on the world putting what was added last in front.
 */
const newest = async (world: TestWorld, table: Table) => (await world.records(table))[0]!
const idOf = async (world: TestWorld, username: string) =>
  (await world.records<{ id: string; username?: string }>('staff')).find((one) => one.username === username)!.id

test('a hazard goes from its reporter to who is responsible and back until it has been handled well', async () => {
  const { world } = await openAs('driver', hazards, { from: 1 })
  await button('上报隐患').click()
  await pick('请选择隐患类型', '消防安全')
  await page.getByLabelText('隐患名称').fill('灭火器缺失')
  await text('*隐患责任人').click()
  await page.getByRole('searchbox').fill('刘建军')
  await text('刘建军').last().click()
  await send()
  await expect.element(text(/灭火器缺失/)).toBeVisible()
  // The head was chosen by name but is stored by id, so the name searched for has to be the
  // captain's. The latitude must carry exactly six decimals: 31.230400 fits, 31.23 does not.
  expect(await newest(world, 'hazards')).toMatchObject({
    level: '1',
    headId: await idOf(world, 'captain'),
    submitFlag: '1',
    locationLat: expect.stringMatching(/^\d+\.\d{6}$/),
  })

  // One step of the exchange: the user opens the list afresh in the same world, presses the action
  // in the given tab, fills the form and sends it. Without a fill, the form goes out as it was
  // opened.
  const act = async (username: string, from: number, tab: number, word: string, fill = async () => {}) => {
    await openAs(username, hazards, { from }, world)
    await pressIn(tab, word)
    await fill()
    await send()
  }
  // Returns a function, so that the field is filled only after act has opened the form.
  const handle = (remark: string) => () => page.getByLabelText('*隐患处理描述').fill(remark)
  await act('captain', 2, 0, '隐患处理', handle('已补放'))
  // The judgment is turned from good to bad, which gives the hazard back to the captain. That is
  // why the next line finds it in the captain's first tab again.
  await act('driver', 1, 1, '隐患评价', () => pick('合格', '不合格'))
  await act('captain', 2, 0, '隐患处理', handle('换了新的'))
  await act('driver', 1, 1, '隐患评价')
  // With the second judgment left as it was, the hazard leaves the tab of those awaiting one and
  // is looked up in the third tab instead.
  await expect.element(text(/灭火器缺失/)).not.toBeInTheDocument()
  await pressIn(2, '详情')
  const remarks = () => [...document.querySelectorAll('textarea')].map(({ value }) => value)
  // The remarks stand in the order of events: the report, the first handling and its judgment, the
  // second handling and its judgment. What nobody filled in reads 无. They are read from the DOM
  // directly, so until has to do the repeating.
  await until(() => expect(remarks()).toEqual(['无', '已补放', '无', '换了新的', '无']))
})

test('a hazard that has been sent back meanwhile is not handled once more by what got no answer', async () => {
  const world = newWorld()
  const hazard = (await world.records<Hazard>('hazards')).find(({ status }) => status === 1)!
  const params = { data: hazard, from: '2', action: '2' }
  await openAs('captain', pathOf('safe-hazards-detail'), params, world)
  const form = page.getByLabelText('*隐患处理描述')
  await form.fill('已补放')
  // The page can't see how it stands either.
  await world.disturb(
    { path: 'blackspot-handle/create', lost: true, times: 1 },
    { path: 'blackspot/get', status: 500, times: 2 },
  )
  // The handling arrives but its answer is lost, and looking the hazard up fails as well. The form
  // can therefore claim neither success nor failure.
  await button('提交').click()
  await confirm()
  await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
  // Plays the reporter, who judges the lost handling and sends the hazard back. It now waits for a
  // handling again, so its status alone would suggest that the first one never arrived.
  await APISafe.hazardsEvaluate({ blackspotId: hazard.id, judgment: '0' })
  // No confirmation follows here: the form finds out that the record has moved on before it asks
  // anything.
  await button('提交').click()
  await expect.element(text('上次提交可能已成功。该记录已处理')).toBeVisible()
  await until(() => expect(topPage.value?.path).toBe('/pages/profile/profile'))

  // The same parameters are used once more, so the page is opened with the hazard as it was at the
  // start of the test.
  openPage(pathOf('safe-hazards-detail'), params)
  await form.fill('换了新的')
  // Somebody else handles the hazard while the form is open and filled. The form still asks for
  // confirmation, then finds the record handled and closes.
  await APISafe.hazardsHandler({ blackspotId: hazard.id, remark: '换好了' })
  await button('提交').click()
  await confirm()
  await expect.element(text('该记录已处理')).toBeVisible()
  await expect.element(form).not.toBeInTheDocument()
  // One request is the form's first, whose answer was lost, the other is the direct call above.
  // Neither of the later presses may add a third.
  expect(await world.requests('blackspot-handle/create')).toHaveLength(2)
})

test('a tab that could not load tries again when it is next shown', async () => {
  const world = newWorld()
  await world.disturb({ path: 'appraise/page', status: 503, times: 1 })
  await openAs('driver', hazards, { from: 1 }, world)
  const choose = (tab: string) => page.getByRole('tab', { name: tab }).click()
  await choose('待评价')
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  // Leaving the tab and coming back is all that happens; the button for trying again is not
  // pressed.
  await choose('待处理')
  await choose('待评价')
  await expect.element(button('隐患评价')).toBeVisible()
  // The failed request and the one on return make two.
  expect(await world.requests('appraise/page')).toHaveLength(2)
})

test('a draft of a hazard is edited as it was stored, and never without its record', async () => {
  const world = newWorld()
  const draft = { name: '井盖松动', type: 4, level: 2, headId: 33, headName: '赵敏', fileIds: ['photo-1'] }
  // Months count from 0, so this is the fifth of January, at midnight local time. It has to come
  // back as '2026-01-05', not as the timestamp.
  const discoveryTime = new Date(2026, 0, 5).getTime()
  const reporterId = await idOf(world, 'driver')
  await world.add('hazards', { ...draft, discoveryTime, status: 0, locationStr: '东门外', reporterId })
  await world.disturb({ path: 'blackspot/get', status: 503, times: 1 })
  await openAs('driver', hazards, {}, world)
  // Where nobody knows the place there is none to show.
  await expect.element(text(/东门外/)).toBeVisible()
  expect(document.querySelector('.record-card')!.textContent).not.toContain('查看')
  await button('编辑').first().click()
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  // As long as the record is not loaded there is no form to save, so blank fields can't replace
  // the stored draft.
  await expect.element(button('暂存')).not.toBeInTheDocument()
  await button('加载失败，点击重试').click()
  await expect.element(text('赵敏').last()).toBeVisible()
  // The user may be somewhere else by now.
  await expect.element(button('提交')).toBeDisabled()
  // The draft has an address but no coordinates. Pressing the place has it located anew, and only
  // then can the form be handed in.
  await text('*隐患地点').click()
  await expect.element(button('提交')).toBeEnabled()
  await send()
  // Handing in a stored draft has to change that record; a request to create would leave a second
  // one beside it.
  const { length } = await world.requests('blackspot/create')
  expect(length).toBe(0)
  expect(await newest(world, 'hazards')).toMatchObject({
    ...draft,
    type: '4',
    level: '2',
    headId: '33',
    discoveryTime: '2026-01-05',
    status: 1,
  })
})

test.each<[kind: string, table: Table, path: string, place: object]>([
  ['a hazard', 'hazards', hazards, { status: 1, locationLat: '31.2', locationLon: '121.4' }],
  ['an accident', 'accidents', pathOf('accident-report-list'), { status: 2, lat: '31.2', lon: '121.4' }],
])('the place of %s can be seen on the map though nobody knows its address', async (_, table, path, place) => {
  const world = newWorld()
  const id = await idOf(world, 'driver')
  // Hazards know their user by reporterId, accidents by staffId. Both are set, so that one record
  // serves either table.
  await world.add(table, { ...place, reporterId: id, staffId: id, time: today() })
  // Keeps the browser from really opening the map in a window; the address is taken from the noted
  // call.
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  await openAs('driver', path, {}, world)
  await text('查看').first().click()
  expect(open.mock.calls[0]![0]).toContain('mlat=31.2&mlon=121.4')
})

test('what is typed into a draft stays when the network returns while it is loaded once more', async () => {
  const world = newWorld()
  await world.add('hazards', { name: '井盖松动', status: 0, reporterId: await idOf(world, 'driver') })
  await world.disturb(
    { path: 'blackspot/get', status: 503, times: 1 },
    { path: 'blackspot/get', delay: 1000, times: 1 },
  )
  await openAs('driver', hazards, {}, world)
  await button('编辑').first().click()
  await button('加载失败，点击重试').click()
  // The first load has failed and the second is held back for 1000 ms. The returning network may
  // start a third one meanwhile, so that answers can arrive after the user has begun to type.
  dispatchEvent(new Event('online'))
  const name = page.getByLabelText('隐患名称')
  await name.fill('井盖缺失')
  // 1200 ms outlast the delay of 1000 ms. If the late answer were written into the form, the name
  // would be 井盖松动 again.
  await new Promise((resolve) => setTimeout(resolve, 1200))
  await expect.element(name).toHaveValue('井盖缺失')
})

test('a draft of a hazard that names nobody is not laid at the door of whoever edits it', async () => {
  const world = newWorld()
  await world.add('hazards', { status: 0, headId: 33, reporterId: await idOf(world, 'driver') })
  await openAs('driver', hazards, {}, world)
  await button('编辑').first().click()
  await expect.element(text('请选择隐患责任')).toBeVisible()
  await send('暂存')
  // The head's id stays as stored although no name belongs to it. The name goes out empty instead
  // of being filled with that of the driver who edits.
  expect((await world.requests('blackspot/update'))[0]!.params).toMatchObject({ headId: '33', headName: '' })
})

// The key of each entry is the status: the index in a list, the written number in an object. The
// handler's cases start at 1, as no draft is expected there. The words are the labels of a card's
// buttons in their order.
test.each([
  ['hazard for its reporter', hazards, { from: 1 }, ['编辑 删除', '详情', '隐患评价 详情', '详情', '详情']],
  ['hazard for its handler', hazards, { from: 2 }, { 1: '隐患处理 详情', 2: '详情', 3: '详情', 4: '隐患处理 详情' }],
  ['meeting', pathOf('safe-meeting'), {}, ['详情', '详情', '详情', '上传会议纪要 详情', '详情']],
  ['accident', pathOf('accident-report-list'), {}, ['编辑 事故上报 删除', '详情', '详情']],
])('what can be done by status with: %s', async (kind, path, params, expected) => {
  const world = newWorld()
  const id = await idOf(world, 'driver')
  // The driver fills every role at once, and the fields of all three kinds are set together, so
  // the same record can be shown in any of these lists.
  const record = {
    reporterId: id,
    headId: id,
    staffIds: [id],
    staffId: id,
    time: today(),
    name: '测试',
    address: '测试',
  }
  // The first word of the title chooses the table: 'hazard for its reporter' gives 'hazards'.
  const table = `${kind.split(' ')[0]}s` as Table
  const wanted = Object.entries(expected)
  // What is added last is listed first. Adding status 4 first and 0 last therefore shows them from
  // 0 to 4, in the order of the expectations.
  for (const [status] of [...wanted].reverse()) await world.add(table, { ...record, status: Number(status) })
  await openAs('driver', path, params, world)
  if (kind !== 'accident') await page.getByRole('tab', { name: '全部' }).click()
  // Only cards that carry the word 测试 count, which leaves out other records of the world. The
  // labels of a card are joined by blanks, such as '编辑 删除'.
  const actions = () =>
    [...document.querySelectorAll('.record-card')]
      .filter(({ textContent }) => textContent.includes('测试'))
      .slice(-wanted.length)
      .map((card) => [...card.querySelectorAll('footer button')].map((one) => one.textContent!.trim()).join(' '))
  await until(() => expect(actions()).toEqual(wanted.map(([, names]) => names)))
})

test('the minutes of a meeting need no photo, but all that was said', async () => {
  const { world } = await openAs('driver', pathOf('safe-meeting'))
  await button('上传会议纪要').first().click()
  await page.getByLabelText('*会议总结').fill('人人有责')
  await expect.element(button('提交')).toBeDisabled()
  // A zero is an answer, unlike an empty field, and it is the last thing the form was waiting for.
  await page.getByLabelText('*实际参会人数').fill('0')
  await send()
  const { params } = (await world.requests('upload/minutes'))[0]!
  expect(params).toMatchObject({ realStartTime: today(), realPeopleCount: '0', fileIds: [] })
  await pressIn(1, '详情')
  await expect.element(text('会议纪要')).toBeVisible()
  expect(document.body.textContent).not.toContain('结果评价')
})

describe('a training', () => {
  // Stores a training of the driver and opens its result form. The task is spread last, so a test
  // can replace the status or add an end.
  const show = async (task: object) => {
    const world = newWorld()
    const staffId = await idOf(world, 'driver')
    await world.add('trainings', { staffId, status: 2, ...task })
    await openAs('driver', pathOf('safe-training'), {}, world)
    await button('结果提交').first().click()
    return world
  }
  const results = (world: TestWorld) => world.requests('train-task/update')

  // An end without a time, or at the first moment of the day, stands for the whole day, so one of
  // today is not over yet. Any other time counts to the moment, which is why now() is already
  // missed when the form opens.
  test.each([
    ['today', false, today()],
    ['today, written as its first moment', false, `${today()} 00:00:00`],
    ['yesterday', true, dayAfter(today(), -1)],
    ['a moment ago', true, now()],
    ['on no day', false, undefined],
  ])('that ends %s is missed: %s', async (_, isMissed, endTime) => {
    await show({ endTime })
    const word = isMissed ? '过期确认' : '提交'
    if (isMissed) {
      await expect.element(page.getByLabelText('*培训总结')).toHaveValue('培训已过期')
      // A missed training is only confirmed: the summary is already written and no attachment is
      // asked for.
      return send(word)
    }
    await page.getByLabelText('*培训总结').fill('都学会了')
    await expect.element(button(word)).toBeDisabled()
    // Keeping it for later stays possible to press, but it is refused with a notice as long as
    // there is no attachment.
    await button('暂存').click()
    await expect.element(text('请上传附件')).toBeVisible()
  })

  test('is kept for later with its photos, and then handed in', async () => {
    const world = await show({ resultFileIds: ['photo-1'] })
    await page.getByLabelText('*培训总结').fill('讲了一半')
    await takePhoto()
    await button('暂存').click()
    await until(() => expect(topPage.value?.path).toBe(pathOf('safe-training')))
    await button('结果提交').first().click()
    await expect.element(page.getByLabelText('*培训总结')).toHaveValue('讲了一半')
    await send()
    await until(async () => expect(await results(world)).toHaveLength(2))
    const [kept, handed] = (await results(world)).map(({ params }) => params)
    // The photo taken here follows the one already stored, and its id is only known once it has
    // been uploaded.
    expect(kept).toMatchObject({ status: 8, resultFileIds: ['photo-1', expect.any(String)] })
    expect(handed).toMatchObject({ status: null, resultFileIds: kept!.resultFileIds })
    // Handing in uses the ids from the first save, so the photo is uploaded once for both
    // requests.
    expect(await world.requests('file/upload')).toHaveLength(1)
  })
})

describe('an accident', () => {
  const accidents = pathOf('accident-report-list')
  const todo = '/pages/home/my-to-do-list/my-to-do-list'
  const currentStep = () => document.querySelector('[aria-current=step]')?.textContent
  // Counts only within the detail page, so that choices on other open pages don't matter.
  const approvals = () => document.querySelectorAll('[data-path*=accident-report-detail] [role=radiogroup]')

  test('is noted at once, reported, and then waits for its approval; its vehicles know of it', async () => {
    const { world } = await openAs('driver', accidents)
    await button('新建').click()
    await pick('请选择人伤财损', '财产损失')
    // For a first note the kind of harm is enough. The full report further down can't be saved
    // before people and vehicles are chosen too.
    await send('保存')
    await button('事故上报').first().click()
    await page.getByLabelText('*事故名称').fill('碰撞护栏')
    await pick('请选择伤害程度', '无人伤')
    await pick('请选择事故分类', '交通事故')
    await pick('请选择事故类型', '碰撞')
    await expect.element(button('保存')).toBeDisabled()
    await text('请选择涉事人员').click()
    await page.getByRole('searchbox').fill('赵')
    await page.getByText(/^赵/).last().click()
    await button('确定(1)').click()
    await text('请选择涉事车辆').click()
    await text('东A·10003').click()
    await button('确定(1)').click()
    await send('保存')
    const accident = await newest(world, 'accidents')
    // The vehicles are stored as text in JSON, with the id and number of each.
    expect(accident).toMatchObject({ time: today(), status: 2, car: '[{"id":"car1","carNo":"东A·10003"}]' })
    await button('详情').first().click()
    await expect.element(text('审批中')).toBeVisible()
    // The same accident is now looked up from the side of the vehicles, by another user.
    await openAs('captain', '/pages/subpages/car-manager/car-accident-record/car-accident-record', {}, world)
    await expect.element(text(`事故编号：${String(accident.billCode)}`)).toBeVisible()
  })

  test.each([
    ['captain', '事故上报'],
    ['manager', '事故处理'],
    ['captain', '事故赔偿'],
    ['captain', '事故处置'],
  ])('is decided on by the %s in the step of its bill alone: %s', async (username, step) => {
    const world = newWorld()
    // Only the first request for the whole accident fails, so trying again brings it.
    await world.disturb({ path: 'get/all/info', status: 503, times: 1 })
    await openAs(username, todo, {}, world)
    await text(new RegExp(`的${step}$`))
      .first()
      .click()
    await expect.element(button('加载失败，点击重试')).toBeVisible()
    // Its report stands by itself; whoever decides on what followed has to see that.
    await until(() => expect(approvals()).toHaveLength(step === '事故上报' ? 1 : 0))
    if (step !== '事故上报') await button('加载失败，点击重试').click()
    await until(() => expect(approvals()).toHaveLength(1))
    expect(currentStep()).toContain(step)
    await button('提交').click()
    await confirm()
    await expect.element(text('审批成功')).toBeVisible()
  })

  test('can be decided on before the step of its bill is known to have begun', async () => {
    const world = newWorld()
    // The id of the bill is the same as in the approval below. It ties the approval to its step,
    // although the record says nothing yet about how far that step has come.
    await world.add('accidents', { status: 9, positState: 1, indemnifyBillId: 'bill' })
    const approvalData = { id: 'bill', processCode: 'OGAYLAGE3B92V00Q6OH82ZKS3' }
    await openAs('captain', pathOf('accident-report-detail'), { approvalData, isApproval: true }, world)
    await until(() => expect(currentStep()).toContain('事故赔偿'))
    await expect.element(button(/事故处置/)).toBeDisabled()
    const progress = [...document.querySelectorAll('.form-row')].find((row) => row.textContent.includes('赔偿进度'))
    expect(progress!.textContent).toContain('--')
  })

  test('that still lacks its report opens the form for that', async () => {
    const world = newWorld()
    await world.add('accidents', { staffId: await idOf(world, 'driver'), time: today(), status: 1 })
    await openAs('driver', accidents, {}, world)
    await button('详情').first().click()
    await expect.element(page.getByLabelText('*事故名称')).toBeVisible()
  })

  test('keeps its place, its day and its photos when its draft is edited', async () => {
    const kept = { time: '2026-01-05', fileIds: ['photo-1'] }
    const data = { ...kept, id: 7, lat: 31.2, lon: 121.4, injuryType: 2 }
    const world = newWorld()
    await world.add('accidents', { ...data, status: 0 })
    // Only the id is handed over, so all that is sent back later must have been loaded by the page
    // itself.
    await openAs('driver', pathOf('accident-add'), { data: { id: 7 } }, world)
    await expect.element(button('保存')).toBeEnabled()
    await send('保存')
    expect((await world.requests('accident/update'))[0]!.params).toMatchObject({
      ...kept,
      id: '7',
      lat: '31.2',
      lon: '121.4',
      injuryType: '2',
    })
  })

  test('whose documents are saved by the browser, within the tap, and never open as a page of the app', async () => {
    const world = newWorld()
    const data = (await world.records<{ status: number }>('accidents')).find(({ status }) => status === 14)
    await openAs('driver', pathOf('accident-report-detail'), { data }, world)
    await button(/责任认定/).click()
    // The element is looked up beforehand because element.click() runs its handlers at once.
    // Nothing is awaited between it and the check, so the link must have been followed within the
    // tap.
    const element = (await button('1、责任认定书').findElement()) as HTMLElement
    // Replaces click on links only; the button keeps its own. The contexts of the mock are the
    // links it was called on.
    const follow = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
    element.click()
    expect(follow.mock.contexts).toEqual([
      expect.objectContaining({
        href: expect.stringMatching(/file\/get\/photo-1$/),
        download: '责任认定书',
        rel: 'noopener',
      }),
    ])
  })
})
