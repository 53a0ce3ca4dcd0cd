/*
 * Drives the filing, overtime, content chooser and spot check pages in a browser and compares what
 * they send with the records of a test world. A form test opens its page through openAs, taps
 * through it, waits until another page is on top and then reads the requests; read earlier, they
 * might not hold the last one yet. Trouble such as a refusal or a lost answer is arranged with
 * world.disturb before the tap that shall meet it. Expected ids, plates and names are often taken
 * from the world's records or the store, so that they follow the demo data.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { today } from '@/common/period'
import { APICar } from '@/network/apis/car'
import { APIPersonManager } from '@/network/apis/person-manager'
import { openPage } from '@/runtime'
import { pressBack, topPage } from '@/runtime/stack'
import { store } from '@/store'
import { button, openAs, setTime, take, text } from './app'
import { newWorld, until } from './platform'

const cars = '/pages/subpages/car-manager'
const staff = '/pages/subpages/personwork-manager'

/**
 * A locator is looked up anew at each use, so this one constant serves whichever dialog is open at
 * the time.
 */
const dialog = page.getByRole('dialog')
const answer = (name: '确定' | '取消') => dialog.getByRole('button', { name }).click()
/**
 * Without exact, a name would also match a radio whose label merely contains it.
 */
const choose = (name: string) => page.getByRole('radio', { name, exact: true }).click()
/**
 * Waits, because the page changes some time after the tap that causes it.
 */
const isAt = (path: string) => until(() => expect(topPage.value?.path).toBe(path))

/**
 * The pattern is tied to the end of the text, so a label with words before 选择人员 matches too. The
 * name can occur more than once on the page; last() takes the match that comes latest in the
 * document.
 */
async function addPerson(name: string) {
  await text(/选择人员$/).click()
  await page.getByPlaceholder('搜索').fill(name)
  await text(name).last().click()
  await take()
}

/**
 * For a form that asks before it sends. Where a tap is refused with a message, the tests press the
 * button alone, since there would be no dialog to answer.
 */
async function submit() {
  await button('提交').click()
  await answer('确定')
}

test('vehicles are filed for two hours at least, and over a plan only when the user insists', async () => {
  const { world } = await openAs('captain', `${cars}/car-report/car-report`)
  await text('请选择车辆,支持多选').click()
  await page.getByRole('checkbox').nth(0).click()
  await page.getByRole('checkbox').nth(1).click()
  // The button counts what is ticked, so finding it by this name also proves that both vehicles
  // are chosen.
  await button('确定(2)').click()
  await choose('维修')
  await setTime('开始时间', '08:00')
  // A start without an end is not enough to submit.
  await expect.element(button('提交')).toBeDisabled()
  await setTime('结束时间', '09:45')
  // 08:00 to 09:45 is 1 hour 45 minutes. The button can be pressed now, but the tap gets a message
  // instead of a question.
  await button('提交').click()
  await expect.element(text('开始时间与结束时间相差不能小于两个小时')).toBeVisible()

  // Exactly two hours pass, so the limit itself is allowed.
  await setTime('结束时间', '10:00')
  await submit()
  const question = text('选择车辆当日有排班计划，确定要进行操作吗？')
  await expect.element(question).toBeVisible()
  // Declining the question about the plan must send nothing and must not be remembered: the next
  // submit has to ask again.
  await answer('取消')
  await submit()
  await expect.element(question).toBeVisible()
  // Read while the second question is still open, so it covers the declined attempt as well as the
  // pending one.
  expect(await world.requests('car/reporting/create')).toEqual([])
  await answer('确定')

  await isAt(`${cars}/car-report/car-report-record`)
  // The rest has to be empty: two submits and one final yes make a single request.
  const [filing, ...others] = await world.requests('car/reporting/create')
  expect(others).toEqual([])
  const [first, second] = await world.records<{ id: string; carNo: string; typeName: string }>('cars')
  // The three lists run in the order in which the vehicles were ticked. Times are matched by their
  // end, because the date in front depends on the day of the run.
  expect(filing!.params).toMatchObject({
    carIds: [first!.id, second!.id],
    carNos: [first!.carNo, second!.carNo],
    typeNames: [first!.typeName, second!.typeName],
    reportingType: '2',
    startTime: expect.stringMatching(/ 08:00:00$/),
    endTime: expect.stringMatching(/ 10:00:00$/),
  })
  await expect.element(text(second!.carNo).first()).toBeVisible()
})

test('a driver files for themselves, and without a plan in the way nothing more is asked', async () => {
  const { world } = await openAs('manager', `${cars}/driver-report/driver-report`)
  const { id, realName, deptName, postName } = store.state.userInfoModel
  // Takes today's plan away through the API, with the id of the user that openAs has logged in.
  // With the plan in place a second question could come, and submit answers just one.
  await APICar.carSchedulingPlanCancel({ updateType: '1', driverIds: [id], startTime: today(), endTime: today() })
  await choose('年假')
  await setTime('开始时间', '08:00')
  await setTime('结束时间', '18:00')
  await submit()
  await isAt(`${cars}/driver-report/driver-report-list`)
  expect((await world.requests('driver-reporting/create'))[0]!.params).toMatchObject({
    driverId: id,
    driverName: realName,
    deptName,
    duties: postName,
    reportingType: '3',
    remarks: '',
  })
})

test('staff are filed with a reason, and a failure leaves the form as it was', async () => {
  const world = newWorld()
  await openAs('captain', `${staff}/personal-report/personal-report`, {}, world)
  await addPerson('王大勇')
  await choose('病假')
  await setTime('开始时间', '08:00')
  await setTime('结束时间', '18:00')
  // Type and both times are set, but the reason is still missing.
  await expect.element(button('提交')).toBeDisabled()
  await page.getByPlaceholder('请输入报备原因').fill('腰伤复发')
  // The refusal holds for one request, so the same form can succeed at the second try.
  await world.disturb({ path: 'personwork/reporting/create', code: 500, msg: '该人员已报备', times: 1 })
  await submit()
  await expect.element(text('该人员已报备')).toBeVisible()
  // Nothing is filled in again: this passes only if the failure has left every needed entry in
  // place.
  await submit()

  await isAt(`${staff}/personal-report/personal-report-list`)
  expect(await world.requests('getIsSchedulingPlanItem')).toEqual([])
  // Index 1 is the second attempt; the refused one was recorded as index 0.
  const { params } = (await world.requests('personwork/reporting/create'))[1]!
  expect(params.staffList).toEqual([
    expect.objectContaining({ staffName: '王大勇', duties: '驾驶员', deptName: '机械作业车队', postId: '4' }),
  ])
  expect(params).toMatchObject({ remark: '腰伤复发', reportingStartTime: expect.stringMatching(/ 08:00:00$/) })
  await button('详情').first().click()
  await expect.element(page.getByLabelText('备注')).toHaveValue('腰伤复发')
})

test('a filing that waits is made anew for the same vehicle', async () => {
  const { world } = await openAs('captain', `${cars}/car-report/car-report-record`)
  await button('详情').first().click()
  await button('重新编辑').click()
  // The table holds filings of several kinds, so it is narrowed to vehicles before the first is
  // taken as the one the list begins with.
  const [filing] = (await world.records('filings')).filter(({ kind }) => kind === 'car')
  await text(filing!.carNo as string)
    .last()
    .click()
  await isAt(`${cars}/car-report/car-report`)
  // The form opens with the type of the old filing; 停运 is what goes out as '1' below.
  await expect.element(page.getByRole('radio', { checked: true })).toHaveTextContent('停运')
  await submit()
  // submit has answered the first question; a second one follows and is accepted too.
  await answer('确定')
  await isAt(`${cars}/car-report/car-report-detail`)
  const { carId, startTime, endTime, remarks } = filing!
  // toEqual instead of toMatchObject: a further value, such as the id of the old filing, would
  // fail here.
  expect((await world.requests('car/reporting/create'))[0]!.params).toEqual({
    carIds: [carId],
    carNos: [filing!.carNo],
    typeNames: [filing!.typeName],
    reportingType: '1',
    startTime,
    endTime,
    remarks,
  })
})

test('the filings of a month are narrowed to a vehicle and a type, until both are reset', async () => {
  const { world } = await openAs('captain', `${cars}/car-report/car-report-record`)
  // Every change of the filter asks for the list again, so the latest request tells what is in
  // force.
  const last = async () => (await world.requests('car/reporting/page')).pop()!.params
  await text('筛选').click()
  await choose('保养')
  await text('全部').click()
  await page.getByRole('checkbox').first().click()
  await button('确定(1)').click()
  await take()
  await until(async () => expect(await last()).toMatchObject({ carId: 'car1', reportingType: '3' }))
  await expect.element(text('暂无数据')).toBeVisible()

  await text('筛选').click()
  // Opened again, the filter still shows what was chosen before.
  await expect.element(page.getByRole('radio', { checked: true })).toHaveTextContent('保养')
  await button('重置').click()
  await take()
  // A reset sends empty strings, which bring the whole list back.
  await until(async () => expect(await last()).toMatchObject({ carId: '', carNo: '', reportingType: '' }))
  await expect.element(button('详情').first()).toBeVisible()
})

test('drivers begin with what they are planned for; a choice made for one outlives another who is added', async () => {
  const { world } = await openAs('captain', `${cars}/overtime-manager/overtime-apply`)
  const [first, second] = (await world.records<Record<string, string>>('staff')).filter(
    ({ postName }) => postName === '驾驶员',
  ) as [Record<string, string>, Record<string, string>]
  // Finds the vehicle that belongs to a driver in the records, to compare with the one the page
  // proposes.
  const carOf = async (driverId: unknown) =>
    (await world.records('cars')).find((car) => car.driverId === driverId) as Record<string, string>
  await addPerson(first.realName!)
  await expect.element(text((await carOf(first.id)).carNo!)).toBeVisible()
  await expect.element(button(/查看/)).toBeVisible()
  // Confirming the vehicle that is already ticked is no change, so the planned work content has to
  // stay.
  await button('修改车辆').click()
  await button('确定(1)').click()
  await expect.element(button(/查看/)).toBeVisible()
  await button('修改车辆').click()
  const offered = text(/^东A/).last()
  await expect.element(offered).toBeVisible()
  // Which vehicle is offered is left open. Its plate is read before the tap, because the chooser
  // closes afterwards and the locator would then find something else.
  const chosen = (await world.records<Record<string, string>>('cars')).find(
    ({ carNo }) => carNo === offered.element().textContent!.trim(),
  )!
  await offered.click()
  await button('确定(1)').click()
  await expect.element(text(chosen.carNo!)).toBeVisible()
  // Another vehicle drops the content that came with the plan; one tick below makes it 查看(1).
  await expect.element(button(/查看/)).not.toBeInTheDocument()
  await button('修改作业内容').click()
  await page.getByRole('checkbox').first().click()
  await take()
  await expect.element(button('查看(1)')).toBeVisible()

  // The lookup of the plan for the second driver fails once, so the page has to offer a retry.
  // Neither the failure nor the retry may touch the vehicle chosen for the first.
  await world.disturb({ path: 'post/plan/overtime', status: 503, times: 1 })
  await addPerson(second.realName!)
  await button('加载失败，点击重试').click()
  await expect.element(text((await carOf(second.id)).carNo!)).toBeVisible()
  await expect.element(text(chosen.carNo!)).toBeVisible()

  await choose('周末加班')
  await page.getByPlaceholder('请输入...').fill('雨后清淤')
  await setTime('开始时间', '08:00')
  await setTime('结束时间', '12:45')
  await submit()
  await isAt('/pages/profile/profile')
  const { params } = (await world.requests('car/work-overtime-apply/create'))[0]!
  // The first driver goes out with the vehicle chosen by hand and, as the pattern without a comma
  // demands, a single grid; the second with the planned vehicle.
  expect(params.workOvertimeApplyDetailRespVOList).toEqual([
    expect.objectContaining({
      staffId: first.id,
      realName: first.realName,
      carNo: chosen.carNo,
      gridIds: expect.stringMatching(/^[^,]+$/),
    }),
    expect.objectContaining({ staffId: second.id, carNo: (await carOf(second.id)).carNo }),
  ])
})

test('overtime lasts half an hour at least', async () => {
  const { world } = await openAs('captain', `${staff}/personal-overtime-manager/personal-overtime-apply`)
  await addPerson('王大勇')
  await choose('周末加班')
  await page.getByPlaceholder('请输入...').fill('雨后清淤')
  await setTime('开始时间', '08:00')
  // Against a start of 08:00, 07:45 lies before it and 08:15 is only 15 minutes later; 08:30 is
  // exactly half an hour and passes.
  for (const [end, refusal] of [
    ['07:45', '开始时间不能大于结束时间'],
    ['08:15', '开始时间与结束时间相差不能小于0.5小时'],
  ] as const) {
    await setTime('结束时间', end)
    await button('提交').click()
    await expect.element(text(refusal)).toBeVisible()
  }
  await setTime('结束时间', '08:30')
  await submit()
  await isAt('/pages/profile/profile')
  // Compares the whole list of requests, so it also proves that the two refused attempts sent
  // nothing.
  expect((await world.requests('personwork/work-overtime-apply/create')).map(({ params }) => params)).toEqual([
    {
      workOvertimeType: '2',
      beginTime: expect.stringMatching(/ 08:00:00$/),
      endTime: expect.stringMatching(/ 08:30:00$/),
      reasons: '雨后清淤',
      workOvertimeApplyDetailRespVOList: [
        { postId: '4', deptId: '11', realName: '王大勇', staffId: expect.any(String) },
      ],
    },
  ])
})

test('overtime shows up in the list below, whatever month that was about, also when its answer was lost', async () => {
  const list = `${staff}/personal-overtime-manager/personal-overtime-reocrd`
  // The list starts in the previous month, where new overtime of today would not be seen unless
  // the page moves on to the current month.
  const { world } = await openAs('captain', list, { entered: dayjs().subtract(1, 'month').format('YYYY-MM-DD') })
  openPage(`${staff}/personal-overtime-manager/personal-overtime-apply`)
  await addPerson('王大勇')
  await choose('周末加班')
  await page.getByPlaceholder('请输入...').fill('雨后清淤')
  await setTime('开始时间', '08:00')
  await setTime('结束时间', '12:00')
  // The first submit gets no answer, so the form cannot know whether the overtime was stored. The
  // next tap on 提交 therefore leads to a choice between looking at the records and sending again.
  await world.disturb({ path: 'work-overtime-apply/create', lost: true, times: 1 })
  await submit()
  const month = dayjs().format('YYYY年MM月')
  await button('提交').click()
  await button('查看记录').click()
  await expect.element(text(month)).toBeVisible()
  // Back from the records the form is still there, and its button offers the same choice once
  // more.
  pressBack('phone')
  await button('提交').click()
  await button('重新提交').click()
  await isAt(list)
  await expect.element(text(month)).toBeVisible()
})

// Each row opens a detail page with a few values only and lists its cells from top to bottom. A
// code without a name, such as 99, shows the same gap as a missing value. 119 minutes become 1h,
// since just whole hours count, while 5 minutes stay 5min.
test.each([
  {
    detail: `${staff}/personal-overtime-manager/personal-overtime-detail`,
    data: { userName: '王大勇' },
    shown: ['王大勇', '-', '', '', '', ''],
  },
  {
    detail: `${cars}/driver-report/driver-report-detail`,
    data: { driverName: '王大勇', reportingType: '99' },
    shown: ['王大勇', '', '--', '--', '--', '--'],
  },
  {
    detail: `${staff}/attendance-detail/attendance-detail`,
    data: { staffName: '王大勇', workDay: '2024-02-29', workDuration: 119, latenessDuration: 5, dataSource: 99 },
    shown: ['王大勇', '--', '--', '2024-02-29', '1h', '0h', '5min', '--', ''],
  },
])('$detail: each row has its own word for what is missing', async ({ detail, data, shown }) => {
  await openAs('captain', detail, { data })
  // Limited to the page under test by its path, as other pages may be in the document as well.
  const values = () =>
    [...document.querySelectorAll(`[data-path="${detail}"] .d-cell__value`)].map((cell) => cell.textContent.trim())
  await until(() => expect(values()).toEqual(shown))
})

test('choosers keep what is chosen by id, also what their list does not show', async () => {
  const places = await openAs('captain', `${cars}/overtime-manager/overtime-work-content-list`, {
    workType: 1,
    datas: ['road100'],
  })
  await page.getByRole('checkbox').first().click()
  // One tick makes two: road100 was handed over as chosen and counts although it is not ticked
  // here.
  await button('确定(2)').click()
  const roads = await places.world.records<{ id: string; companyId?: number }>('roads')
  // A road without a companyId counts as one of company 1.
  const first = roads.find(({ companyId = 1 }) => companyId === 1)!
  expect(places.answers).toEqual([['onResult', { ids: ['road100', first.id] }]])

  const { world, answers } = await openAs('captain', `${staff}/personal-overtime-manager/personal-overtime-grid-list`)
  // Reversed, so that find takes the last recorded grid of each department.
  const all = (await world.records<{ id: string; gridName: string; deptId: string }>('grids')).reverse()
  const chosen = ['12', '13'].map((dept) => all.find(({ deptId }) => deptId === dept)!)
  // One team more than grids, because round n goes from team n to team n + 1: first from 机械作业车队 to
  // 人工保洁一队, then on to 人工保洁二队.
  const teams = ['机械作业车队', '人工保洁一队', '人工保洁二队']
  for (const [index, { gridName }] of chosen.entries()) {
    await button(teams[index]!).click()
    await dialog.getByText(teams[index + 1]!).click()
    await answer('确定')
    // An open dialog would still lie over the grid that is tapped next.
    await expect.element(dialog).not.toBeInTheDocument()
    await text(gridName).click()
  }
  await expect.element(dialog).not.toBeInTheDocument()
  await take()
  // Both ids come back although the list shows one team at a time, and the first grid was out of
  // sight when the second was chosen.
  expect(answers).toEqual([['onResult', { ids: chosen.map(({ id }) => id) }]])
})

test('a spot check waits on the menu and in the list until the person has been found', async () => {
  const { world } = await openAs('captain', `${staff}/personal-check/personal-check-list`)
  const waiting = async () =>
    (await APIPersonManager.personalCheckTodoCount({ staffId: store.state.loginModel.staffId })).data
  const before = await waiting()
  await button('立即抽检').first().click()
  // videoWidth stays 0 until the camera delivers its stream; before that there is no picture to
  // recognise.
  await until(() => expect(document.querySelector('video')?.videoWidth).toBeGreaterThan(0))
  await button('识别').click()
  await isAt(`${staff}/personal-check/personal-check-list`)
  // The count is asked for anew until it is one less than before the check.
  await until(async () => expect(await waiting()).toBe(before! - 1))
  await button('识别记录').first().click()
  await expect.element(text('识别成功').last()).toBeVisible()
  expect(await world.unanswered()).toEqual([])
})
