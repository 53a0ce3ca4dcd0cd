/*
 * Drives the inspection pages in a browser, as a manager would, and compares what the screen says
 * with what the test platform received. openAs opens a page and hands back its world, whose
 * requests method lists what arrived for an operation. Calling world.disturb makes the named paths
 * fail, and a new call replaces the earlier set, so an empty call brings them back. Where a
 * position or an answer has to be exact, late or absent, a spy stands in front of the location
 * service or a single API method. Spies have to be set before the step that triggers the call.
 */
import dayjs from 'dayjs'
import { describe, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { nextTick, ref } from 'vue'
import { locationService } from '@/common/location'
import { now, today } from '@/common/period'
import { APICommon } from '@/network/apis/common'
import { APIPersonManager } from '@/network/apis/person-manager'
import type { RequestError } from '@/network/request'
import { useFaceStatus } from '@/pages/subpages/personwork-manager/js/inspection'
import { openPage, type PageParams } from '@/runtime'
import { pressBack, topPage } from '@/runtime/stack'
import { button, confirm, openAs, text, wakeTomorrow } from './app'
import { takePhoto } from './pictures'
import { newWorld, sent, until, type TestWorld } from './platform'

const home = '/pages/subpages/personwork-manager'
const taskMap = `${home}/inspection-area/inspection-area`
/**
 * Appending '-kx' leads to the customer's edition, which submits through other operations than the
 * plain page.
 */
const clockPage = `${home}/inspection-clock/inspection-clock`

/**
 * In the requests nearGrid appears as grid41 and farGrid as grid42. The first is the one proposed
 * for the user's position, the second has to be picked by hand.
 */
const nearGrid = '建设路解放路网格'
const farGrid = '建设路中山路网格'
/**
 * The filter looks for the name anywhere in the article, so a name that is part of another one
 * would match both cards.
 */
const card = (name: string) => page.getByRole('article').filter({ hasText: name })

/** From now on nobody learns where they are. */
const loseWay = () => vi.spyOn(locationService, 'getLocation').mockReturnValue(new Promise(() => {}))

/** Sends the form that is on top and answers what the platform received. */
async function send(world: TestWorld, operation: string) {
  await button('提交').click()
  await confirm()
  // The success message marks the moment when the request has been answered; reading the requests
  // earlier could find none.
  await expect.element(text('提交成功')).toBeVisible()
  const sent = await world.requests(operation)
  // Requests are counted over the life of the world, so this also proves that nothing was sent
  // twice. A test that submits the same operation a second time can't use this helper and has to
  // read the requests itself.
  expect(sent).toHaveLength(1)
  return sent[0]!.params
}

test('a round: who stands elsewhere is refused, and a place that was clocked in at turns green', async () => {
  const { world } = await openAs('manager', taskMap)
  await expect.element(card(nearGrid)).toHaveTextContent('未巡检')
  await card(farGrid).getByRole('button', { name: '立即打卡' }).click()
  await expect.element(text('当前位置不在作业范围内')).toBeVisible()

  await card(nearGrid).getByRole('button', { name: '立即打卡' }).click()
  await takePhoto()
  await page.getByRole('radio', { name: '不合格' }).first().click()
  // From here a question for the position stays open for good. The submission and the map that
  // follows it must therefore manage without a new one, or the checks below time out.
  loseWay()
  const { id, gridId, taskType, images, inspectionItemData, faceSearchStatus } = await send(world, 'inspection-click')
  expect([gridId, taskType, faceSearchStatus, images.length]).toEqual(['grid41', 2, 0, 1])
  expect(id).toContain('grid41')
  // Of the three check items just the first was set to 不合格, so it goes out as '2' while the two
  // untouched ones go out as '1'.
  expect(inspectionItemData.map(({ inputValue }: { inputValue: string }) => inputValue)).toEqual(['2', '1', '1'])

  await expect.element(card(nearGrid)).toHaveTextContent('已巡检')
  await expect.element(page.getByRole('tab', { name: /人员网格/ })).toHaveTextContent('2/2')
})

test('a point at which the same task was done on another phone keeps what was found there', async () => {
  const { world } = await openAs('manager', `${home}/inspection-area/inspection-area-kx`)
  await page.getByRole('tab', { name: /重要点位/ }).click()
  await button('立即打卡').first().click()
  await takePhoto()
  const id = topPage.value!.query.text('taskId')
  // The direct API call plays the other phone: it finishes the task while the page on this one
  // still takes it for open. The id comes from the query of the page on top, so both sides mean
  // the same task.
  await APIPersonManager.inspectionPointClock({ id, inspectionTime: `${today()} 08:00:00` })
  await button('提交').click()
  await confirm()
  await expect.element(text('该点位已巡检')).toBeVisible()
  expect(await world.requests('task-click')).toHaveLength(1)
})

test('a point on the map leads to its task, however their ids are written', async () => {
  // The cast lets one helper serve two API methods whose list items have different types.
  const answer = (data: object) => ({ code: 0, msg: '', data: [data] as never[] })
  // The task names its point as the string '7', while the point below carries the number 7. A
  // strict comparison of the two would find no task for the point.
  const task = { id: 'task', inspectionPointsId: '7', pointInfo: { pointName: '南门' } }
  vi.spyOn(APIPersonManager, 'inspectionTaskList').mockResolvedValue(answer(task))
  const point = { id: 7, lat: 31.24, lng: 121.48 }
  vi.spyOn(APIPersonManager, 'inspectionMapPointTaskList').mockResolvedValue(answer(point))
  await openAs('manager', `${taskMap}-kx`)
  await page.getByRole('tab', { name: /重要点位/ }).click()
  await card('南门').click()
  // The map has gone there.
  await until(async () => {
    // The marker's place in pixels is not known, so clicks walk down the middle of the map in
    // steps of 12 until a popup is on top. While the map is still moving a whole walk may miss;
    // the expectation then fails and until starts over.
    const map = document.querySelector('.map-view__map')!
    const { top, bottom } = map.getBoundingClientRect()
    for (let clientY = top; clientY < bottom && !topPage.value!.path.includes('popup'); clientY += 12)
      map.dispatchEvent(new MouseEvent('click', { clientX: innerWidth / 2, clientY, bubbles: true }))
    expect(topPage.value!.query.record('data')).toMatchObject(task)
  })
})

test('the task map says that the position or the tasks are missing, and asks again', async () => {
  // Only the first question for a position fails. The first retry gets past it and meets the
  // failing task list instead, and the second retry finds both in order.
  vi.spyOn(locationService, 'getLocation').mockRejectedValueOnce({ errMsg: '定位超时', isRefused: false })
  const { world } = await openAs('manager', taskMap)
  await expect.element(text('定位超时')).toBeVisible()
  // A missing position must not look like a day without tasks.
  expect(text('暂无数据').elements()).toHaveLength(0)
  await world.disturb({ path: 'period-task-list', status: 500, times: 1 })
  // The button is looked up anew on each call, since it goes away and comes back between the
  // attempts.
  const retry = () => page.getByRole('button', { name: '加载失败，点击重试' }).first().click()
  await retry()
  await expect.element(text(/服务器内部错误/)).toBeVisible()
  await retry()
  await expect.element(card(nearGrid)).toBeVisible()
})

test.each([
  ['the task map', taskMap, {}, '立即打卡'],
  ['a point', `${clockPage}-kx`, { type: 1, pointId: 'point81' }, '提交'],
])('a position that comes when %s has been left leads nowhere', async (_, path, params, action) => {
  await openAs('manager', path, params)
  if (action === '提交') await takePhoto()
  // A real position is fetched before the spy takes over, so that the late answer is one the page
  // could have worked with.
  const here = await locationService.getLocation()
  let arrive = () => {}
  // The promise is built right here, so arrive is the true resolver before the page has asked.
  // Each later caller gets the same promise.
  vi.spyOn(locationService, 'getLocation').mockReturnValue(new Promise((found) => (arrive = () => found(here))))
  await button(action).first().click()
  pressBack('phone')
  arrive()
  // That nothing happens can't be waited for, so a wrong page or dialog gets half a second to show
  // itself.
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(topPage.value!.path).toBe('/pages/profile/profile')
  expect(page.getByRole('dialog').elements()).toHaveLength(0)
})

describe('what a clock-in sends', () => {
  const task = { id: 'grid41_today', gridId: 'grid41', gridName: nearGrid }
  const toilet = '建设路10号公厕'

  // The task's id goes along only if the task is of the day and its grid was kept. The first row
  // sends grid41_today; picking grid42, or a dateIndex of 2, leaves the id empty, and the clock-in
  // still names its grid.
  test.each<[name: string, params: PageParams, place: string, expected: object]>([
    ['a task of the day', { type: 0, dateIndex: 1, data: task }, nearGrid, { id: task.id, gridId: 'grid41' }],
    ['another grid than the task’s', { type: 0, dateIndex: 1, data: task }, farGrid, { id: '', gridId: 'grid42' }],
    ['a task of the week', { type: 0, dateIndex: 2, data: task }, nearGrid, { id: '', gridId: 'grid41' }],
    ['a toilet', { type: 1 }, toilet, { id: '', gridId: 'site13-1', taskType: 3, inspectionItemData: [] }],
  ])('%s', async (_, params, place, expected) => {
    const { world } = await openAs('manager', clockPage, params)
    await expect.element(text(/^江东省东城市东城区.+号/)).toBeVisible()
    if (place === farGrid) {
      await text(nearGrid).click()
      await page.getByRole('searchbox').fill('中山')
      await text(farGrid).click()
      // A pick in the list is not yet the choice: the old grid's name still stands on the screen
      // once, until 确定选择 is pressed.
      expect(text(nearGrid).elements()).toHaveLength(1)
      await button('确定选择').click()
    }
    await expect.element(text(place)).toBeVisible()
    await takePhoto()
    const sent = await send(world, 'inspection-click')
    expect(sent).toMatchObject(expected)
    // The in operator asks for the key itself. A toilet, with taskType 3, must leave the field out
    // and not send it as 0.
    expect('faceSearchStatus' in sent).toBe(sent.taskType === 2)
  })

  test('a proposal that comes late replaces no choice, and nothing goes before its check items have been seen', async () => {
    const world = newWorld()
    // Both paths stay without an answer until the set is cleared below. The world is made first
    // because the page asks as soon as it opens.
    await world.disturb({ path: 'get-work-scope', silent: true }, { path: 'item-allocation/list', silent: true })
    await openAs('manager', clockPage, {}, world)
    await page.getByText('网格名称').click()
    await text(farGrid).click()
    await button('确定选择').click()
    await takePhoto()
    await button('提交').click()
    // Now the proposed grid and the check items arrive together, after the user has chosen grid42
    // and pressed submit. The early press must not go through by itself; the user is told to look
    // at the items first.
    await world.disturb()
    await expect.element(text('检查内容已加载，请核对后提交')).toBeVisible()
    await expect.element(page.getByRole('radio', { name: '不合格' }).first()).toBeVisible()
    expect(await send(world, 'inspection-click')).toMatchObject({ gridId: 'grid42' })
  })

  test.each([
    ['', 'inspection-click', 'get-work-scope'],
    ['-kx', 'no-task-click', 'getWorkGrid'],
  ])('neither check items nor an address hold anybody up, an unknown grid does: %s', async (edition, clock, grid) => {
    // An unrelated page comes first, so that the position can be asked for before the clock page
    // opens with its paths already failing.
    const { world } = await openAs('manager', '/pages/subpages/profile/about-me/about-me')
    // The demo city lies where its users have been.
    await locationService.getLocation()
    const lost = ['item-allocation/list', 'getGaodeGeocode'].map((path) => ({ path, status: 503 }))
    await world.disturb(...lost, { path: grid, status: 503 })
    await openAs('manager', clockPage + edition, { type: edition ? 2 : 0 }, world)
    await takePhoto()
    await button('提交').click()
    await expect.element(text(edition ? '信息加载失败，请重新提交' : '请选择作业范围')).toBeVisible()
    // This replaces the former set: the grid answers again, while the check items and the address
    // go on failing. The next submission gets as far as the dialog.
    await world.disturb(...lost)
    await button('提交').click()
    await expect.element(page.getByRole('dialog')).toHaveTextContent('是否提交')

    // What comes now has not been looked at; the address needs no look.
    await world.disturb()
    // The online event makes the page ask again for what it lacks, while the dialog is still open.
    // The items that turn up behind it must not slip into the request, hence the empty
    // inspectionItemData below; the address does go along.
    dispatchEvent(new Event('online'))
    await expect.element(page.getByRole('radio', { name: '不合格' }).first()).toBeVisible()
    await expect.element(text(/^江东省东城市东城区.+号/)).toBeVisible()
    await confirm()
    await expect.element(text('提交成功')).toBeVisible()
    const [sent] = await world.requests(clock)
    const inspectionAddress = expect.stringMatching(/^江东省/)
    expect(sent!.params).toMatchObject({ gridId: 'grid41', inspectionItemData: [], inspectionAddress })
  })

  const point = { type: 1, pointId: 'point81', taskId: 'point81_today' }
  // On the same day the task's id is sent. One day later the old task no longer fits: the plain
  // page keeps its operation and empties the id, while the customer's edition changes from
  // task-click to no-task-click.
  test.each<[page: string, params: PageParams, days: number, operation: string, id: string]>([
    ['', { type: 0, data: task }, 0, 'inspection-click', task.id],
    ['', { type: 0, data: task }, 1, 'inspection-click', ''],
    ['-kx', point, 0, 'task-click', point.taskId],
    ['-kx', point, 1, 'no-task-click', ''],
  ])(
    'inspection-clock%s, opened with %o: %i days later it is of that day',
    async (edition, params, days, operation, id) => {
      const { world } = await openAs('manager', clockPage + edition, params)
      await expect.element(text(/^江东省东城市东城区.+号/)).toBeVisible()
      const moment = dayjs().add(days, 'day')
      // Without fake timers this shifts Date alone, so waiting and network go on in real time. The
      // page is already open by then and has to notice the new day itself.
      vi.setSystemTime(moment.toDate())
      await takePhoto()
      const inspectionTime = expect.stringContaining(moment.format('YYYY-MM-DD'))
      expect(await send(world, operation)).toMatchObject({ id, inspectionTime })
    },
  )

  test('what was proposed for a place goes with it, and the next place is waited for', async () => {
    // The proposal depends on the latitude alone: 40.5 yields grid42, anything else grid41. Number
    // covers a latitude that is passed as text.
    vi.spyOn(APIPersonManager, 'inspectionDefaultWorkScope').mockImplementation(async (params) => {
      const isThere = Number(params!.lat) === 40.5
      return { code: 0, msg: '', data: isThere ? { id: 'grid42', name: farGrid } : { id: 'grid41', name: nearGrid } }
    })
    const { world } = await openAs('manager', clockPage, { type: 0 })
    await expect.element(text(nearGrid)).toBeVisible()
    await takePhoto()
    let arrive = () => {}
    const elsewhere = { latitude: 40.5, longitude: 116.4, fullAddress: '解放路' }
    const late = new Promise<typeof elsewhere>((found) => (arrive = () => found(elsewhere)))
    vi.spyOn(locationService, 'getLocation').mockReturnValue(late)
    // A tap on the address measures the position again. That answer is held back, so the
    // submission right after it has to be turned down instead of going out with the old place.
    await page.getByText(/^江东省东城市东城区.+号/).click()
    await button('提交').click()
    await expect.element(text('定位中，请稍后提交')).toBeVisible()
    arrive()
    await expect.element(text(farGrid)).toBeVisible()
    // Grid and address must both belong to the new position; a mix of old and new would be a
    // clock-in at a place that doesn't exist.
    expect(await send(world, 'inspection-click')).toMatchObject({ gridId: 'grid42', inspectionAddress: '解放路' })
  })

  test('the next place inherits neither the doubt about the last one nor the time of a photo that has gone', async () => {
    const scope = vi.spyOn(APIPersonManager, 'inspectionDefaultWorkScope')
    scope.mockResolvedValue({ code: 0, msg: '', data: { id: 'grid41', name: nearGrid } })
    const { world } = await openAs('manager', clockPage, { type: 0 })
    await expect.element(text(nearGrid)).toBeVisible()
    await takePhoto()
    // The request does reach the platform, as it is read back below, but its answer gets lost. The
    // page can't know whether the clock-in counted.
    await world.disturb({ path: 'inspection-click', lost: true, times: 1 })
    await button('提交').click()
    await confirm()
    await expect.element(text(/没有收到答复/)).toBeVisible()
    const [first] = await sent(world, 'inspection-click')

    // The stamps are compared as they are. Without this pause the second photo could bear the same
    // one as the first, and the last expectation would fail by chance.
    await until(() => expect(now() > first!.inspectionTime).toBe(true))
    await takePhoto()
    // Two photos exist for a moment. Once the older one is deleted, the time of the clock-in has
    // to come from the newer one.
    await button('删除照片').first().click()
    scope.mockResolvedValue({ code: 0, msg: '', data: { id: 'grid42', name: farGrid } })
    const elsewhere = { latitude: 40.5, longitude: 116.4, fullAddress: '解放路' }
    vi.spyOn(locationService, 'getLocation').mockResolvedValue(elsewhere)
    await page.getByText(/^江东省东城市东城区.+号/).click()
    await expect.element(text(farGrid)).toBeVisible()
    await button('提交').click()
    await confirm()
    await expect.element(text('提交成功')).toBeVisible()
    // The lost attempt is still the first entry, so the new clock-in is the second. That is also
    // why send is not used here, which insists on a single request.
    const [, second] = await sent(world, 'inspection-click')
    expect(second!.gridId).toBe('grid42')
    expect(second!.inspectionTime > first!.inspectionTime).toBe(true)
  })

  test('whoever is told to wait for a photo that has failed does not wait in vain', async () => {
    const { world } = await openAs('manager', clockPage, { type: 0 })
    await expect.element(text(nearGrid)).toBeVisible()
    await world.disturb({ path: 'file/upload', status: 503, times: 1 })
    await takePhoto()
    await expect.element(button('点击重试')).toBeVisible()
    // Being told to wait has to start the upload again. Nobody presses 点击重试, yet a second upload
    // must reach the platform, and its photo is the one that is sent.
    await button('提交').click()
    await expect.element(text('图片上传中，请等待上传成功')).toBeVisible()
    await until(async () => expect(await world.requests('file/upload')).toHaveLength(2))
    await expect.element(button('点击重试')).not.toBeInTheDocument()
    expect((await send(world, 'inspection-click')).images).toHaveLength(1)
  })
})

test.each([
  ['round', `${home}/inspection-area/inspection-area-kx`, ['inspection-task/task-list', 'inspection-point-count']],
  [
    'attendance',
    '/pages/subpages/personal-manager/attendance/attendance-record',
    ['mobile_attendant/attendant_desc', 'mobile_attendant/attendant_month-map'],
  ],
])('the %s of a new day is asked for once', async (_, path, questions) => {
  const { world } = await openAs('manager', path)
  const asked = () => Promise.all(questions.map(async (question) => (await world.requests(question)).length))
  // The smallest count is above zero only when each of the questions has been asked at least once.
  await until(async () => expect(Math.min(...(await asked()))).toBeGreaterThan(0))
  await world.calm()
  const before = await asked()
  await wakeTomorrow()
  await until(async () => expect(Math.min(...(await asked()))).toBeGreaterThan(Math.min(...before)))
  await world.calm()
  // Doubling is strict in both directions: counts of 1 and 2 must become 2 and 4. A question left
  // out or asked twice for the new day would both show.
  expect(await asked()).toEqual(before.map((count) => count * 2))
})

test('a face counts for the cleaner who was checked', () => {
  const cleaner = ref('1')
  // The composable takes a getter and keeps a status per cleaner: a cleaner not seen before starts
  // at 0, and going back to the first one finds the 3 again.
  const status = useFaceStatus(() => cleaner.value)
  status.value = 3
  cleaner.value = '2'
  expect(status.value).toBe(0)
  cleaner.value = '1'
  expect(status.value).toBe(3)
})

describe('the customer’s edition', () => {
  // With a limit of '100', 99.9 metres pass and 100.1 do not. A limit of '0', or none at all,
  // refuses even somebody who stands on the point, so a missing setting blocks clock-ins; its
  // message then lacks the number.
  test.each([
    ['100', 99.9, ''],
    ['100', 100.1, '当前位置距离打卡点已超过100米'],
    ['0', 0, '当前位置距离打卡点已超过0米'],
    [undefined, 0, '当前位置距离打卡点已超过米'],
  ])('with a limit of %s metres, a point %f metres away: %s', async (limit, metres, refusal) => {
    vi.spyOn(APICommon, 'systemConfig').mockResolvedValue({ code: 0, msg: '', data: limit })
    const gate = { id: 'point81', pointName: '东门', lat: 31.23, lng: 121.47 }
    vi.spyOn(APIPersonManager, 'inspectionPointDetail').mockResolvedValue({ code: 0, msg: '', data: gate })
    const { world } = await openAs('manager', `${clockPage}-kx`, { type: 1, pointId: gate.id })
    await expect.element(text(gate.pointName)).toBeVisible()
    await takePhoto()
    // The position changes after the page has opened, so the distance must be taken from the one
    // asked for on submission. Dividing by the metres in a degree of latitude turns 100.1 metres
    // into about 0.000899 degrees. The longitude stays equal, as the length of its degree varies
    // with the latitude.
    vi.spyOn(locationService, 'getLocation').mockResolvedValue({
      latitude: gate.lat + metres / 111_319.49,
      longitude: gate.lng,
      fullAddress: '人民路',
    })
    await button('提交').click()
    await expect.element(page.getByRole('dialog')).toHaveTextContent(refusal || '是否提交')
    await confirm()
    // The dialog's button is pressed in either case; after a refusal it may close the dialog but
    // must send nothing.
    await until(async () => expect(await world.requests('no-task-click')).toHaveLength(refusal ? 0 : 1))
  })

  test('another grid brings its own cleaner, or none', async () => {
    // This grid names no cleaner, so the one shown for the former grid has to vanish with the
    // change.
    const lonely = { id: 'grid1', gridName: '无人网格' }
    vi.spyOn(APIPersonManager, 'inspectionNearlyGridList').mockResolvedValue({ code: 0, msg: '', data: [lonely] })
    await openAs('manager', `${clockPage}-kx`, { type: 2 })
    await expect.element(text('周秀英')).toBeVisible()
    await text(nearGrid).click()
    await text(lonely.gridName).click()
    await button('确定').click()
    await expect.element(text(lonely.gridName)).toBeVisible()
    expect(text('周秀英').elements()).toHaveLength(0)

    // Measured anew, the place proposes its grid again.
    await page.getByText(/^江东省东城市东城区.+号/).click()
    await expect.element(text('周秀英')).toBeVisible()
  })

  test('a grid that was picked before the first position came stays, also when that gets its address', async () => {
    // A position without an address is shown as its coordinates, longitude first and with six
    // decimals, until the address can be fetched.
    const here = { latitude: 31.23, longitude: 121.47, fullAddress: '' }
    let arrive = () => {}
    const late = new Promise<typeof here>((found) => (arrive = () => found(here)))
    vi.spyOn(locationService, 'getLocation').mockReturnValueOnce(late)
    const { world } = await openAs('manager', `${clockPage}-kx`, { type: 2 })
    await page.getByText('网格名称').click()
    await card(farGrid).click()
    await button('确定').click()
    arrive()
    await expect.element(text('121.470000, 31.230000')).toBeVisible()
    // The address arrives as a second update of the same position. Neither that nor the position
    // itself may bring the proposed grid back over the one picked by hand.
    dispatchEvent(new Event('online'))
    await expect.element(text(/^江东省东城市东城区.+号/)).toBeVisible()
    await takePhoto()
    expect(await send(world, 'no-task-click')).toMatchObject({ gridId: 'grid42', taskType: '2' })
  })

  test('outside of all grids a clock-in goes out without one, once a platform that refuses has been asked again', async () => {
    // With isVerdict the platform has answered that there is no grid here, which allows a clock-in
    // without one. An error that lacks the flag means that no answer came, and the submission has
    // to stop.
    const refusal: RequestError = { errMsg: '网格不存在', isVerdict: true }
    const propose = vi.spyOn(APIPersonManager, 'inspectionDefaultGridInfo').mockRejectedValue(refusal)
    const { world } = await openAs('manager', `${clockPage}-kx`, { type: 2 })
    await expect.element(button('加载失败，点击重试')).toBeVisible()
    await takePhoto()
    propose.mockRejectedValueOnce({ errMsg: '网络异常' } satisfies RequestError)
    await button('提交').click()
    await expect.element(text('信息加载失败，请重新提交')).toBeVisible()

    // Nobody had answered this time.
    await button('加载失败，点击重试').click()
    // The opening of the page asked first, the submission second, where the network error was used
    // up, and the retry third. The third call meets the verdict again.
    await until(() => expect(propose).toHaveBeenCalledTimes(3))
    await button('提交').click()
    await expect.element(page.getByRole('dialog')).toHaveTextContent('未获取到网格信息，是否提交')
    await confirm()
    await expect.element(text('提交成功')).toBeVisible()
    expect(await sent(world, 'no-task-click')).toMatchObject([{ gridId: '', taskType: '2' }])
    await openAs('manager', `${home}/inspection-record/inspection-record-kx`, {}, world)
    await expect.element(page.getByRole('article').first()).toHaveTextContent('网格名称：--')
  })

  test('a point looks for faces in its own grid', async () => {
    // The two ids differ on purpose: the face search must receive the id of gridInfo, not its
    // gridId.
    const gate = { id: 'point81', gridInfo: { id: 'own', gridId: 'other', gridName: '东门网格' } }
    vi.spyOn(APIPersonManager, 'inspectionPointDetail').mockResolvedValue({ code: 0, msg: '', data: gate })
    await openAs('manager', `${clockPage}-kx`, { type: 1, pointId: gate.id })
    await expect.element(text('东门网格')).toBeVisible()
    await page.getByText('人脸识别').click()
    await until(() => expect(topPage.value!.query.record('fromParameter')).toMatchObject({ gridId: 'own' }))
  })

  test('the grids around the user are asked for again when the page comes back, not when they look where they are', async () => {
    const { world } = await openAs('manager', `${clockPage}-grid-map`)
    const asked = async () => (await world.requests('periphery-grid-list')).length
    await expect.element(card(nearGrid)).toBeVisible()
    // The spy lets the real call through and is set after the page has loaded, so what it sees
    // resolve is the question raised by the button.
    const locate = vi.spyOn(locationService, 'getLocation')
    await button('定位').click()
    await until(() => expect(locate).toHaveResolved())
    expect(await asked()).toBe(1)

    const state = vi.spyOn(document, 'visibilityState', 'get')
    for (const value of ['hidden', 'visible'] as const) {
      state.mockReturnValue(value)
      document.dispatchEvent(new Event('visibilitychange'))
      // Between the two events Vue gets a tick. Without it a watcher could miss the change, as the
      // value would be back at visible before it ran.
      await nextTick()
    }
    await until(async () => expect(await asked()).toBe(2))
  })

  test('a round stands without the count of its points, which can be asked for again', async () => {
    const world = newWorld()
    // The count of the points and their map fail, but not the grids or the tasks. The tab shows --
    // in place of numbers it doesn't have, and the points can still be listed.
    await world.disturb({ path: 'inspection-point-count', status: 503 }, { path: 'point-inspection-map', status: 503 })
    await openAs('manager', `${taskMap}-kx`, {}, world)
    await expect.element(card(nearGrid)).toBeVisible()
    await page.getByRole('tab', { name: '重要点位(--)' }).click()
    await expect.element(card('建设路解放路路口')).toBeVisible()
    await world.disturb()
    await button('加载失败，点击重试').click()
    await expect.element(page.getByRole('tab', { name: '重要点位(1/4)' })).toBeVisible()
  })

  test('a point that is clocked in at from its popup is done on the map, though it names no task', async () => {
    const { world } = await openAs('manager', `${taskMap}-kx`)
    await page.getByRole('tab', { name: '重要点位(1/4)' }).click()
    const data = { id: 'point81', pointName: '建设路解放路路口', status: 0 }
    openPage(`${home}/inspection-grid-info-popup/inspection-grid-info-popup`, { type: 1, data })
    await page.getByRole('dialog').getByRole('button', { name: '立即打卡' }).click()
    await takePhoto()
    const here = await locationService.getLocation()
    // One position is granted for the clock-in, and later questions stay open. The map below must
    // count the point as done, from 1/4 to 2/4, by what was submitted and not by measuring again.
    loseWay().mockResolvedValueOnce(here)
    expect(await send(world, 'no-task-click')).toMatchObject({ id: '', inspectionPointsId: 'point81', taskType: '1' })
    await expect.element(page.getByRole('tab', { name: '重要点位(2/4)' })).toBeVisible()
    await expect.element(card('建设路解放路路口')).toHaveTextContent('已巡检')
  })
})

test.each<[name: string, params: PageParams, operation: string, isTeam: boolean, expected: object]>([
  ['inspection-record', {}, 'task-page', false, { taskType: '2', status: '1' }],
  ['inspection-record-kx', {}, 'task-page', true, { taskType: '2', status: '1' }],
  ['inspection-record-kx', { from: 2 }, 'task-page', false, { taskType: '2', status: '1' }],
  ['inspection-record-kx', { from: 3 }, 'selectInspectionPage', false, { taskType: 2, companyId: 1 }],
])('the records of %s, opened with %o', async (name, params, operation, isTeam, expected) => {
  const { world } = await openAs('manager', `${home}/inspection-record/${name}`, params)
  await expect.element(page.getByText('打卡时间').first()).toBeVisible()
  // Opening the page must ask once. A second question, say with filters that were set too late,
  // would land in others.
  const [asked, ...others] = await world.requests(operation)
  expect(others).toEqual([])
  expect(asked!.params).toMatchObject({ workDay: today(), ...expected })
  // The team's records are asked for by sending the user's own staffId as zhuGuanId as well. In
  // the other cases the field may be missing or empty, which the fallback treats alike.
  expect(asked!.params.zhuGuanId || '').toBe(isTeam ? asked!.params.staffId : '')
})
