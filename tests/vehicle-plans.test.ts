/*
 * Opens the vehicle scheduling pages in a browser as a captain, taps through them as a user would,
 * and checks what they show and which requests reach a simulated platform. `openAs` hands back the
 * `world` of that platform; the tests add records to it, make it fail with `disturb` and read what
 * it received with `sent`. Labels are matched by their Chinese wording, so a changed label breaks
 * a test. Requests and drawing finish later than the tap that starts them, which is why many
 * checks are wrapped in `until`. The last tests cover the map of a line and the colours of
 * collection progress.
 */
import { describe, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { APICar } from '@/network/apis/car'
import { progressColor } from '@/pages/subpages/car-manager/js/progress'
import { topPage } from '@/runtime/stack'
import { store } from '@/store'
import { button, confirm, openAs, take, text } from './app'
import { chooseDays, choosePeople, dayFromNow } from './plans'
import { newWorld, sent, until } from './platform'

const home = '/pages/subpages/car-manager'
const list = `${home}/car-scheduling-plan/car-scheduling-plan`
const [captain, driver] = ['1002', '1003']

const card = (plate: string) => page.getByRole('article').filter({ hasText: plate }).last()
/**
 * Both buttons are named 修改, so position tells them apart: the driver's comes first, the line's
 * second. A card without a line offers 添加 instead, as 东A·10027 does further down, and this helper
 * cannot be used for its line.
 */
const change = (plate: string, need: 'driver' | 'line') =>
  card(plate)
    .getByRole('button', { name: '修改' })
    .nth(need === 'driver' ? 0 : 1)
    .click()

/** Taps vehicles in a chooser, as soon as it has them: the list below may have them too. */
async function tapCars(...plates: string[]) {
  for (const plate of plates) {
    await expect.element(text(plate).last()).toBeVisible()
    await text(plate).last().click()
  }
  // One confirmation takes over the whole selection, so it has to follow the last tap.
  await take()
}
async function addCars(...plates: string[]) {
  await button('添加车辆').click()
  await tapCars(...plates)
}

describe('a new plan for vehicles', () => {
  test('keeps the driver of a vehicle that the chooser has not loaded, and asks for one of several lines', async () => {
    const { world } = await openAs('captain', list)
    await button('新增排班').click()
    await page.getByRole('radio', { name: '清洗' }).click()
    await button('下一步').click()
    await addCars('东A·10009', '东A·10024')
    await change('东A·10009', 'driver')
    await choosePeople('刘建军')
    // The vehicle is already chosen, so the first tap drops it and the second picks it again. That
    // moves it behind 东A·10024, which is the order expected in the request below, and its driver
    // must survive the detour.
    await addCars('东A·10009', '东A·10009')
    await expect.element(card('东A·10009')).toHaveTextContent('刘建军')

    // The vehicles that are chosen now stand on the second page.
    const newer = Array.from({ length: 35 }, (_, index) => ({ carNo: `东B·${index + 10}`, workTypes: '3' }))
    // These plates run from 东B·10 to 东B·44, so none of them can be mistaken for 东B·99.
    for (const car of newer) await world.add('cars', car)
    // The usual driver, line and mileage belong to the vehicle's own record. Nobody taps them in
    // this test, yet they have to turn up in the submitted plan.
    const usual = { driverUserId: driver, driverUserName: '王大勇', lines: [{ lineId: 'line3-1', workMileage: 6 }] }
    await world.add('cars', { id: 'own', assetId: 'own', carNo: '东B·99', workTypes: '3', ...usual })
    await addCars('东B·99')

    await expect.element(text('存在多个线路')).toBeVisible()
    await expect.element(button('提交')).toBeDisabled()
    await change('东A·10024', 'line')
    // Confirming without a choice must leave the dialog open with its hint; the next step ticks a
    // line in that same dialog.
    await take()
    await expect.element(text('请选择一条线路')).toBeVisible()
    await page.getByRole('dialog').getByRole('checkbox').last().click()
    await take()
    await button('提交').click()
    await confirm()
    // The return to the list comes after the plan was sent, so the request can be read once below
    // without waiting.
    await until(() => expect(topPage.value!.path).toBe(list))

    const [body] = await sent(world, 'scheduling-plan/create')
    // No days were picked in this test, so the form's own default, tomorrow for both ends, is what
    // arrives.
    expect(body).toMatchObject({ startTime: dayFromNow(1), endTime: dayFromNow(1) })
    const work = { classesSetupId: 'shift1', workType: '3' }
    expect(body!.schedulingPlanItemCreateReqVOS).toMatchObject([
      { ...work, carNo: '东A·10024', lineId: expect.stringMatching(/^line3-/) },
      { ...work, carNo: '东A·10009', driverId: captain, driverName: '刘建军' },
      { ...work, carNo: '东B·99', assetId: 'own', driverId: driver, lineId: 'line3-1', workMileage: 6 },
    ])
    // Reads the plan back through the app's own API, which shows that the platform stored it under
    // that day and vehicle.
    const { data } = await APICar.carSchedulingPlanList({ workDay: dayFromNow(1), assetIds: ['own'] })
    expect(data!.list).toMatchObject([{ carNo: '东B·99', driverNmae: '王大勇', lineId: 'line3-1' }])
  })

  test('can have its line changed again, also where that came from the platform', async () => {
    const form = { startDate: dayFromNow(1), endDate: dayFromNow(1), workType: '1', shift: { id: 'shift1' } }
    await openAs('captain', `${home}/car-scheduling-plan/add-scheduling-car`, { form })
    await addCars('东A·10015')
    const lines = page.getByRole('tabpanel').first().getByRole('checkbox')
    // The first round replaces the line that the platform supplied, the second replaces a choice
    // made by hand. Reopening afterwards must show the second one ticked.
    for (const line of [0, 1]) {
      await change('东A·10015', 'line')
      await lines.nth(line).click()
      await take()
    }
    await change('东A·10015', 'line')
    await expect.element(lines.nth(1)).toBeChecked()
  })

  test('deletes a line that was made for it only when there is another one', async () => {
    // The days come as `span` here and as `startDate` and `endDate` in the test before; the page
    // is opened with both forms.
    const form = { span: [dayFromNow(1), dayFromNow(1)], workType: '1', shift: { id: 'shift1' } }
    const { world } = await openAs('captain', `${home}/car-scheduling-plan/add-scheduling-car`, { form })
    // Ticks on roads outlast the dialog, so the numbers given are taps and not the whole
    // selection: after `makeLine(0, 2)`, `makeLine(1)` sends three roads.
    const makeLine = async (...roads: number[]) => {
      await change('东A·10015', 'line')
      await page.getByRole('tab', { name: '路段选择' }).click()
      const boxes = page.getByRole('tabpanel').last().getByRole('checkbox')
      for (const road of roads) await boxes.nth(road).click()
      await take()
      await confirm()
    }
    const made = async () =>
      (await world.records('lines')).filter(({ lineType }) => lineType === 2).map(({ id }) => id as string)
    await addCars('东A·10015')
    await makeLine(0, 2)
    await until(async () => expect(await made()).toHaveLength(1))
    const [first] = await made()
    // The vehicle comes back from the chooser with its line.
    await addCars('东A·10027')

    // Creation fails once while the first line still exists. The old line may go only after its
    // successor is there, or a failure here would leave the vehicle without any.
    await world.disturb({ path: 'line-manage/create', code: 500, msg: '线路名称重复', times: 1 })
    await makeLine(1)
    await expect.element(text('线路名称重复')).toBeVisible()
    expect(await made()).toEqual([first])
    // The dialog kept its ticks after the failure, so confirming again is enough to retry.
    await take()
    await confirm()
    await until(async () => expect(await sent(world, 'line-manage/delete')).toEqual([{ id: first }]))
    // Two roads at first, then three for the attempt that failed and three for its repetition.
    const stretches = (await sent(world, 'createStretch')).map(({ ids }) => ids.length)
    expect(stretches).toEqual([2, 3, 3])

    // A plan that may have been saved drives the line from now on.
    await world.disturb({ path: 'scheduling-plan/create', lost: true, times: 1 })
    // The second vehicle needs a line too before the plan can be submitted.
    await card('东A·10027').getByRole('button', { name: '添加' }).click()
    await page.getByRole('tabpanel').first().getByRole('checkbox').first().click()
    await take()
    await button('提交').click()
    await confirm()
    await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
    await makeLine(2)
    // The replaced line stays beside the new one, because a plan whose answer was lost may refer
    // to it. The count of deletions therefore remains at one.
    await until(async () => expect(await made()).toHaveLength(2))
    expect(await sent(world, 'line-manage/delete')).toHaveLength(1)

    // Another project company has no such department.
    store.commit('updateCompanyModel', { id: 2, name: '西城环境服务有限公司' })
    await makeLine(0)
    const owners = async () => (await sent(world, 'line-manage/create')).map(({ affiliationOrgId }) => affiliationOrgId)
    // Five creations were sent: the first, the failed one, its repetition, the one after the lost
    // answer, and this one, which carries an empty department.
    await until(async () => expect(await owners()).toEqual(['11', '11', '11', '11', '']))
  })
})

describe('vehicle plans of some days', () => {
  const edit = `${home}/car-scheduling-plan-edit/car-scheduling-plan-edit`
  // Today and tomorrow, which has to agree with what `chooseDays` picks, since the request bodies
  // are compared as a whole.
  const days = { startTime: dayFromNow(0), endTime: dayFromNow(1) }

  test('get another driver', async () => {
    const { world } = await openAs('captain', edit)
    for (const [title, name] of [
      ['选择人员', '王大勇'],
      ['选择替班人员', '刘建军'],
    ]) {
      await text(`请${title}`).click()
      await choosePeople(name!)
    }
    await expect.element(button('提交')).toBeDisabled()
    await chooseDays()
    await button('提交').click()
    await confirm()
    // The person chosen first is the one replaced, the second takes over: 王大勇 is 1003 and 刘建军 is
    // 1002.
    const body = { updateType: '1', driverIdOdl: driver, newDriverId: captain, ...days }
    await until(async () => expect(await sent(world, 'scheduling-plan-item/update')).toEqual([body]))
  })

  test('are cancelled for the vehicles of the list in view, and for no others', async () => {
    const { world } = await openAs('captain', edit)
    await page.getByRole('radio', { name: '排班取消' }).click()
    await page.getByRole('radio', { name: '车辆' }).click()
    await text('请选择车辆').click()
    await tapCars('东A·10012', '东A·10015')
    // The field now shows the chosen plates, and tapping it reopens the chooser with them ticked.
    await text('东A·10012,东A·10015').click()
    await expect.element(page.getByRole('checkbox', { checked: true }).first()).toBeVisible()
    await page.getByRole('tab', { name: '洒水' }).click()
    // A click where the page is still sliding would miss it.
    const watering = page.getByRole('tabpanel').nth(1)
    await until(() => expect(watering.element().getBoundingClientRect().left).toBeCloseTo(0))
    await watering.getByText('东A·10018').click()
    // The count is 1 and not 3, so the two ticks under the other tab no longer take part. Only
    // `car6`, whose plate is 东A·10018, may be cancelled.
    await expect.element(button('确定(1)')).toBeVisible()
    await take()
    await chooseDays()
    await button('提交').click()
    await confirm()
    const cancelled = [{ updateType: '2', assetIds: 'car6', ...days }]
    await until(async () => expect(await sent(world, 'cancle-batch')).toEqual(cancelled))
  })
})

test('a road whose course is not known leaves the others of its line on the map', async () => {
  const world = newWorld()
  await world.add('roads', { id: 'lost', name: '新路', roadItemFenceRespVOList: [{ waypoints: null }] })
  // The road without a course is named first, so stumbling over it would also cost `road1`, which
  // follows.
  await world.add('lines', { id: 'mixed', roadSectionIds: 'lost,road1' })
  const map = `${home}/car-scheduling-plan-line/car-scheduling-plan-line`
  await openAs('captain', map, { lineId: 'mixed' }, world)
  await expect.element(text('新路')).toBeVisible()
  // Canvas data holds four bytes for a pixel, so only every fourth index starts one. The colour
  // sought is #A7AEC1 at full opacity, the same that `progressColor` gives when nothing is
  // collected.
  const isDrawn = () => {
    const canvas = document.querySelector('canvas')!
    const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height)
    return data.some((_, at) => at % 4 === 0 && data.slice(at, at + 4).join() === '167,174,193,255')
  }
  await until(() => expect(isDrawn()).toBe(true))
})

// With nothing planned there is no share to work out: 1 of 0 counts as complete.
test.each([
  [0, 5, '#A7AEC1'],
  [2, 5, 'rgba(19, 185, 125, 0.40)'],
  [5, 5, '#13B97D'],
  [1, 0, '#13B97D'],
])('%i of %i collections are shown in %s', (alreadyCollectionCount, planCollectionCount, color) =>
  expect(progressColor({ alreadyCollectionCount, planCollectionCount })).toBe(color),
)
