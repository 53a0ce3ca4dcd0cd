/*
 * Drives the vehicle, station and record pages in a browser against a simulated platform, and
 * checks both what is shown and which requests and records result. A test usually builds its
 * world, adds bindings and disturbs a path before it opens the page, because the page asks for its
 * data as soon as it opens. The map's type and the assetExtend of the stations belong together in
 * these tests: type 1 goes with 9, type 2 with 10 and type 3 with 12. Without a binding for the
 * day, the map opens the binding popup by itself.
 */
import { describe, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { dayAfter, dayRange, now, today } from '@/common/period'
import { getPosition } from '@/device'
import { APICar, type OutBinding } from '@/network/apis/car'
import { APISanitationEnv } from '@/network/apis/sanitation-env'
import { openPage, pressBack } from '@/runtime'
import { store } from '@/store'
import { button, confirm, openAs, text, wakeTomorrow } from './app'
import { newWorld, sent, until, type TestWorld } from './platform'

const home = '/pages/subpages/car-manager'
const map = `${home}/clean-manager/clean-map`
const tooFar = '离目标范围超过100米，是否选择？'

/**
 * Finds a label with or without a leading asterisk, and nothing longer: row('车辆') matches 车辆 and
 * *车辆, but not 请选择车辆. The title goes into the pattern unescaped.
 */
const row = (title: string) => text(new RegExp(`^\\*?${title}$`))
/** The page below may show the same name. */
const tapRow = async (name: string | RegExp) => {
  // A checkbox shows that the list has loaded. Without this wait, last() could still resolve to
  // the same name on the page below.
  await expect.element(page.getByRole('checkbox').first()).toBeVisible()
  await text(name).last().click()
}
const choose = async (name: string | RegExp) => {
  await tapRow(name)
  await button('确定选择').click()
}

/** Two stations of a kind: one where the driver stands, and one half a kilometre away. */
async function build(assetExtend: number) {
  const { latitude, longitude: lng } = await getPosition()
  const world = newWorld()
  const add = (equipmentName: string, north: number) =>
    world.add('sites', { assetExtend, equipmentName, lat: latitude + north, lng })
  await add('脚下的站', 0)
  // A degree of latitude is about 111 km, so 0.005 is roughly 550 m to the north and well beyond
  // the 100 metres named in tooFar.
  await add('远处的站', 0.005)
  return world
}

/** A test's driver is out with a vehicle already. */
async function bind(world: TestWorld, type: string, other: object = {}) {
  const driver = (await world.records('staff')).find(({ username }) => username === 'driver')!
  const crew = { driverId: driver.id, driverName: '王大勇', assetId: 'car7', carNumber: '东A·10021' }
  // The fields of other are spread last, so a caller can replace any default: the day, the
  // vehicle, or even the driver.
  await world.add('bindings', {
    type,
    outTime: today(),
    assistUserIds: [{ id: '1', realName: '李伟' }],
    ...crew,
    ...other,
  })
}

test.each(['at once', 'in another popup'])(
  'a vehicle bound without an answer is not bound twice: %s',
  async (again) => {
    const { world } = await openAs('driver', map, { type: 3 }, await build(12))
    const popup = page.getByRole('dialog', { name: '出车绑定' })
    const chooseCar = async () => {
      await row('车辆').click()
      await text('东A·10021').click()
      await button('确定(1)').click()
    }
    // The platform carries out the request and only its answer is lost, once. A plain repetition
    // would therefore get through and create a second binding.
    await world.disturb({ path: 'out-binding/create', lost: true, times: 1 })
    await chooseCar()
    await popup.getByRole('button', { name: '确定' }).click()
    await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
    if (again === 'in another popup') {
      // Asking for the binding fails as well, so the page cannot learn that the first attempt
      // succeeded. The button still reads 挂桶工, and the new popup has to find out when it saves.
      await world.disturb({ path: 'tfBindingInfo', status: 503, times: 1 })
      pressBack('phone')
      await expect.element(popup).not.toBeInTheDocument()
      await button(/挂桶工/).click()
      await chooseCar()
    }
    await popup.getByRole('button', { name: '确定' }).click()
    await expect.element(text('上次提交已成功，本次未重复提交')).toBeVisible()
    await expect.element(button(/东A·10021/)).toBeVisible()
    // The path covers creating as well as updating. Reading is allowed any number of times, so GET
    // requests are left out before counting.
    const sent = (await world.requests('out-binding/')).filter(({ method }) => method !== 'GET')
    expect(sent).toHaveLength(1)
  },
)

test('a vehicle can be bound before anybody has told whether there is one', async () => {
  const world = await build(10)
  // The question about the current binding gets no answer, so neither the button nor the popup may
  // wait for it.
  await world.disturb({ path: 'tfBindingInfo', silent: true })
  await openAs('driver', map, { type: 2 }, world)
  await expect.element(text('脚下的站')).toBeVisible()
  await button(/挂桶工/).click()
  const popup = page.getByRole('dialog', { name: '出车绑定' })
  await expect.element(popup).toBeVisible()
  await world.calm()
  // The popup was opened by a tap. Once everything has settled, the page must not have put a
  // second one of its own over it.
  expect(popup.elements()).toHaveLength(1)
  // The question stays unanswered after saving too, so the vehicle on the button cannot come from
  // that answer.
  await world.disturb({ path: 'tfBindingInfo', silent: true })
  await row('车辆').click()
  await text('东A·10021').click()
  await button('确定(1)').click()
  await popup.getByRole('button', { name: '确定' }).click()
  await expect.element(button(/东A·10021/)).toBeVisible()
  await expect.element(button('提交')).toBeEnabled()
})

test('the vehicle with which a colleague has sent the driver out meanwhile is replaced only if that is meant', async () => {
  const { world } = await openAs('driver', map, { type: 3 }, await build(12))
  const popup = page.getByRole('dialog', { name: '出车绑定' })
  await row('车辆').click()
  await text('东A·10021').click()
  await button('确定(1)').click()
  // Added only after the form has been filled in, so the page can notice the colleague's binding
  // no earlier than when it saves.
  await bind(world, '3', { id: 'theirs', assetId: 'car8', carNumber: '东A·10022' })
  const save = () => popup.getByRole('button', { name: '确定' }).click()
  await save()
  await expect.element(text('王大勇已绑定东A·10022，是否更换？')).toBeVisible()
  await button('取消').click()
  await expect.element(popup.getByText('东A·10022')).toBeVisible()
  // Declining leaves the platform untouched, while the popup has already taken over the
  // colleague's vehicle.
  expect(await world.requests('out-binding/update')).toEqual([])

  await row('车辆').click()
  await text('东A·10021').click()
  await button('确定(1)').click()
  await save()
  await expect.element(text('绑定成功')).toBeVisible()
  // The existing record changes from car8 to car7 and keeps its id, so the replacement is an
  // update of the colleague's binding.
  expect(await world.records('bindings')).toContainEqual(expect.objectContaining({ id: 'theirs', assetId: 'car7' }))
})

test.each([
  ['the vehicle that is out already is taken as it is, with its assistants', '东A·10024', 'car8'],
  ['another vehicle changes the binding of its driver, not that of the user', '东A·10027', 'car9'],
])('for another driver, %s', async (_, plate, assetId) => {
  const world = await build(12)
  await bind(world, '3', { id: 'own' })
  const captain = (await world.records('staff')).find(({ username }) => username === 'captain')!
  const theirs = { id: 'theirs', driverId: captain.id, driverName: '刘建军', assetId: 'car8', carNumber: '东A·10024' }
  // Both drivers are out: the user with car7 and the captain with car8. An update that picked the
  // wrong record would show up in the checks at the end.
  await bind(world, '3', theirs)
  await openAs('driver', map, { type: 3 }, world)
  await button(/东A·10021/).click()
  await row('驾驶员').click()
  await page.getByPlaceholder('搜索').fill('刘建军')
  await text('刘建军').click()
  await row('车辆').click()
  await text(plate).click()
  await button('确定(1)').click()
  const popup = page.getByRole('dialog', { name: '出车绑定' })
  await popup.getByRole('button', { name: '确定' }).click()
  // Choosing car8 matches what the captain already has, so nothing is asked. Choosing car9 would
  // replace it and needs a confirmation.
  if (assetId !== 'car8') {
    await expect.element(text('刘建军已绑定东A·10024，是否更换？')).toBeVisible()
    await button('确定').last().click()
  }
  await expect.element(text('绑定成功')).toBeVisible()
  // The assistant comes from the defaults of bind and was never entered in the form, so finding
  // him here shows that he was carried over from the captain's binding.
  const changed = expect.objectContaining({
    ...theirs,
    assetId,
    carNumber: plate,
    assistUserIds: [{ id: '1', realName: '李伟' }],
  })
  expect(await world.records('bindings')).toContainEqual(changed)
  expect(await world.records('bindings')).toContainEqual(expect.objectContaining({ id: 'own', assetId: 'car7' }))
})

test('a load is confirmed where the driver stands, once, after the vehicle has been bound, once', async () => {
  const { world } = await openAs('driver', map, { type: 3 }, await build(12))
  const popup = page.getByRole('dialog', { name: '出车绑定' })
  await popup.getByRole('button', { name: '确定' }).click()
  await expect.element(text('请选择车辆')).toBeVisible()
  await row('车辆').click()
  await text('东A·10021').click()
  await button('确定(1)').click()
  // Both clicks go straight to the element in the same tick, leaving no time to render a disabled
  // button in between. Clicks through the locator would be too slow to test this.
  const save = popup.getByRole('button', { name: '确定' }).element() as HTMLElement
  save.click()
  save.click()
  await expect.element(popup).not.toBeInTheDocument()
  expect(await world.requests('out-binding/create')).toHaveLength(1)

  await expect.element(text('脚下的站')).toBeVisible()
  const weight = page.getByLabelText('垃圾重量(吨)')
  // Zero, a negative number, words and a malformed number must all keep the form from being
  // submitted.
  for (const nothing of ['0', '-1', '两吨', '1.2.3']) {
    await weight.fill(nothing)
    await expect.element(button('提交')).toBeDisabled()
  }
  // Tonnes are sent as whole kilograms. In floating point 2.01 * 1000 gives 2009.9999999999998, so
  // the 2010 expected below needs rounding.
  await weight.fill('2.01')
  // The platform answers here, but refuses. Unlike a lost answer, this leaves no doubt, so the
  // next attempt has to be sent for real, with the same weight.
  await world.disturb({ path: 'car-clear-register/create', times: 1, code: 500, msg: '站点繁忙' })
  await button('提交').click()
  await confirm()
  await expect.element(text('站点繁忙')).toBeVisible()
  await button('提交').click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('是否提交？脚下的站')
  await confirm()
  await expect.element(text('提交成功')).toBeVisible()
  const sent = await world.requests('car-clear-register/create')
  expect(sent.map(({ params }) => params.weight)).toEqual([2010, 2010])
  expect(sent[1]!.params).toMatchObject({
    assetId: 'car7',
    driverName: '王大勇',
    stationName: '脚下的站',
    rubbishStationName: '脚下的站',
    clearDate: today(),
  })

  // The same load reads 2.01 in the record that counts in tonnes and 2010 in the one that counts
  // in kilograms.
  openPage(`${home}/clean-manager/clean-register-record`)
  await expect.element(text('脚下的站')).toBeVisible()
  await button('详情').first().click()
  await expect.element(text(/^垃圾重量\(吨\)：2\.01$/)).toBeVisible()
  openPage(`${home}/car-clean-register/car-clean-record`)
  await expect.element(text(/^垃圾重量\(千克\)：2010$/)).toBeVisible()
})

test('after a lost answer the load and the time of a landfill stay there', async () => {
  const world = await build(12)
  await bind(world, '3')
  await openAs('driver', map, { type: 3 }, world)
  await expect.element(text('脚下的站')).toBeVisible()
  const loads = () => sent<Record<string, string>>(world, 'car-clear-register/create')
  const tonnes = page.getByLabelText(/^\*垃圾重量/)
  const confirmLoad = async (weight: string) => {
    await tonnes.fill(weight)
    await button('提交').click()
    await confirm()
  }
  await world.disturb({ path: 'car-clear-register/create', lost: true, times: 1 })
  await confirmLoad('3.2')
  await expect.element(text(/没有收到答复/)).toBeVisible()
  // Locating again finds the same station. As nobody knows yet whether the load was booked, the
  // weight typed for it must not be cleared.
  await button('定位').click()
  await expect.element(text('脚下的站')).toBeVisible()
  await expect.element(tonnes).toHaveValue('3.2')

  const [first] = await loads()
  // The times are compared as strings. Without waiting for the clock to pass the first one, the
  // second load could carry an equal time, and the comparison at the end would fail.
  await until(() => expect(now() > first!.cleanTime!).toBe(true))
  await text('脚下的站').click()
  await choose('远处的站')
  await confirm()
  // The new station starts with an empty weight, so the 3.2 of the first one cannot be booked
  // there by mistake.
  await expect.element(tonnes).toHaveValue('')
  await confirmLoad('4')
  await until(async () => expect(await loads()).toHaveLength(2))
  const [, second] = await loads()
  // Both times have to be taken anew for the second landfill instead of being kept from the
  // unanswered attempt at the first.
  for (const field of ['cleanTime', 'arriveDate']) expect(second![field]! > first![field]!).toBe(true)
})

test('what is confirmed the next morning is booked on that day, for its vehicle', async () => {
  const world = await build(9)
  await bind(world, '1')
  // Tomorrow has a binding of its own with another vehicle, so a page that kept yesterday's would
  // be caught booking on car7.
  await bind(world, '1', { outTime: dayAfter(today(), 1), assetId: 'car8', carNumber: '东A·10022' })
  await openAs('driver', map, { type: 1 }, world)
  await button(/东A·10021/).click()
  const popup = page.getByRole('dialog', { name: '出车绑定' })
  await expect.element(popup.getByText('东A·10021')).toBeVisible()

  const day = await wakeTomorrow()
  // The popup was open for the old day's vehicle. It has to go, because saving it now would mix
  // two days.
  await expect.element(popup).not.toBeInTheDocument()
  await expect.element(button(/东A·10022/)).toBeVisible()
  await button('提交').click()
  await confirm()
  await until(async () => expect(await world.requests('clean-point-confirm/create')).toHaveLength(1))
  const { params } = (await world.requests('clean-point-confirm/create'))[0]!
  // These two fields hold a time besides the day, so only the day in them is compared; outTime and
  // clearDate have to be exactly the day.
  const onDay = expect.stringContaining(day)
  expect(params).toMatchObject({ assetId: 'car8', outTime: day, clearDate: day, cleanTime: onDay, arriveDate: onDay })
})

test('whoever has bound a vehicle is asked for one again the next morning', async () => {
  const world = await build(9)
  await bind(world, '1')
  await openAs('driver', map, { type: 1 }, world)
  await expect.element(button(/东A·10021/)).toBeVisible()
  // No binding exists for the new day, so the popup has to appear by itself, although today's
  // vehicle was known a moment ago.
  await wakeTomorrow()
  await expect.element(page.getByRole('dialog', { name: '出车绑定' })).toBeVisible()
})

test('a vehicle that was exchanged elsewhere is shown before anything is booked on it', async () => {
  const world = await build(9)
  const assistUserIds = [{ id: '1' }, { id: '2' }]
  await bind(world, '1', { assistUserIds })
  await openAs('driver', map, { type: 1 }, world)
  await expect.element(button('提交')).toBeEnabled()
  const [binding] = await world.records<OutBinding>('bindings')
  // Goes straight through the API, past the page, which therefore still shows the old vehicle when
  // it submits.
  await APICar.createBindInfo({ ...binding, assetId: 'car8', carNumber: '东A·10022' })
  await button('提交').click()
  await confirm()
  await expect.element(button(/东A·10022/)).toBeVisible()
  // The first confirmation was given for car7, so it may only bring the new vehicle into view.
  // Booking takes another confirmation.
  expect(await world.requests('clean-point-confirm/create')).toEqual([])
  // They come in any order.
  await APICar.createBindInfo({ ...binding, assetId: 'car8', assistUserIds: assistUserIds.reverse() })
  await button('提交').click()
  await confirm()
  await expect.element(text('提交成功')).toBeVisible()
  expect((await world.requests('clean-point-confirm/create'))[0]!.params).toMatchObject({ assetId: 'car8' })
})

test('a vehicle that was exchanged without an answer is the one that is shown and booked', async () => {
  const world = await build(9)
  await bind(world, '1')
  await openAs('driver', map, { type: 1 }, world)
  await button(/东A·10021/).click()
  await row('车辆').click()
  await text('东A·10024').click()
  await button('确定(1)').click()
  // Without a number of times, the disturbance goes on for every update. The change is stored all
  // the same, so after closing the popup the page has to show the new vehicle.
  await world.disturb({ path: 'out-binding/update', lost: true })
  await page.getByRole('dialog', { name: '出车绑定' }).getByRole('button', { name: '确定' }).click()
  await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
  pressBack('phone')
  await expect.element(button(/挂桶工/)).toHaveTextContent('东A·10024')
})

test("a driver whose name could not be loaded does not get somebody else's vehicle", async () => {
  const { world } = await openAs('captain', `${home}/clean-manager/clean-car-list`)
  // Another page is opened first so that the user's details can be emptied after signing in and
  // before the map reads them.
  store.commit('updateUserInfoModel', {})
  openPage(map, { type: 1 })
  await expect.element(page.getByRole('dialog', { name: '出车绑定' })).toBeVisible()
  // The request must still name the driver by an id that does not come from the emptied details.
  // Without one, the platform could return the binding of somebody else.
  expect((await world.requests('tfBindingInfo'))[0]!.params).toMatchObject({ driverId: '1002' })
})

test('whether a distant station is meant is asked over the map, not over the choice of a vehicle', async () => {
  const world = newWorld()
  await world.disturb({ path: 'getSanitationListWithDistance', silent: true })
  await openAs('driver', map, { type: 2 }, world)
  await row('车辆').click()
  await expect.element(text('东A·10021')).toBeVisible()
  await world.calm()
  // The search for a station has to be over before the absence of the question says anything;
  // before that it would be missing anyway.
  await until(() => expect(document.querySelector('.map-page__wait')).toBeNull())
  expect(text(tooFar).elements()).toHaveLength(0)
  await text('东A·10021').click()
  await button('确定(1)').click()
  const popup = page.getByRole('dialog', { name: '出车绑定' })
  await expect.element(popup).toBeVisible()
  // The question stays back while the popup is open too, and comes only when the map is free
  // again.
  expect(text(tooFar).elements()).toHaveLength(0)
  await popup.getByRole('button', { name: '确定' }).click()
  await expect.element(text(tooFar)).toBeVisible()
})

/** The phone is that many degrees north of the first station; without a number nobody knows where. */
const stand = (north?: number) =>
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((found, fail) => {
    // Compared with undefined because 0 is a real position, the one of the first station. Code 2
    // is the standard's "position unavailable".
    if (north === undefined) fail!({ code: 2 } as GeolocationPositionError)
    else found({ coords: { latitude: 31.2304 + north, longitude: 121.4737 } } as GeolocationPosition)
  })

test('the button proposes the station at which the driver stands now, and leaves the one that they chose', async () => {
  const world = await build(9)
  await bind(world, '1')
  await openAs('driver', map, { type: 1 }, world)
  await expect.element(text('脚下的站')).toBeVisible()
  stand(0.005)
  await button('定位').click()
  // The station was only proposed, so it follows the driver to the one at 0.005 degrees north.
  await expect.element(text('远处的站')).toBeVisible()
  await expect.element(button('提交')).toBeEnabled()
  stand()
  await button('定位').click()
  // Without a position there is nothing to propose, so the old proposal goes and submitting is
  // blocked.
  await expect.element(text('远处的站')).not.toBeInTheDocument()
  await expect.element(button('提交')).toBeDisabled()

  stand(0)
  await row('清运点位').click()
  await choose('远处的站')
  // From here on the station is one chosen by hand. Waiting for one more request than before shows
  // that the button did search again; otherwise the unchanged name would prove nothing.
  const asked = (await world.requests('getSanitationListWithDistance')).length
  await button('定位').click()
  await until(async () => expect(await world.requests('getSanitationListWithDistance')).toHaveLength(asked + 1))
  await world.calm()
  await expect.element(text('远处的站')).toBeVisible()
})

test('the next morning begins where the driver is by then, though the last answer of the day was lost', async () => {
  const world = await build(9)
  await bind(world, '1')
  // With a vehicle bound for tomorrow, no popup comes up the next morning.
  await bind(world, '1', { outTime: dayAfter(today(), 1) })
  await openAs('driver', map, { type: 1 }, world)
  await expect.element(button('提交')).toBeEnabled()
  await world.disturb({ path: 'clean-point-confirm/create', lost: true, times: 1 })
  await button('提交').click()
  await confirm()
  await expect.element(text(/没有收到答复/)).toBeVisible()
  // On the same day a lost answer would hold the station in place. The new day has to drop it and
  // propose the one where the phone is now.
  stand(0.005)
  wakeTomorrow()
  await expect.element(text('远处的站')).toBeVisible()
})

test('a distance counts as a number, however the platform writes it', async () => {
  const far = { assetId: 'far', assetName: '远处的站', assetLat: '31.2304', assetLng: '121.4737', distance: '9000' }
  const near = { ...far, assetId: 'near', assetName: '附近的站', distance: '1200' }
  // Everything is a string, and the farther station comes first. 1200 m is beyond 500 m, so the
  // question is due, but compared as text '1200' sorts before '500' and it would be left out.
  const data: object = { distanceConfig: '500', sanitationList: [far, near] }
  vi.spyOn(APISanitationEnv, 'getSanitationListWithDistance').mockResolvedValue({ code: 0, msg: '', data })
  const world = newWorld()
  await bind(world, '2')
  await openAs('driver', map, { type: 2 }, world)
  await expect.element(text('离目标范围超过500米，是否选择？')).toBeVisible()
  await confirm()
  await expect.element(text('附近的站')).toBeVisible()
})

describe('a station from the list', () => {
  test('is not too far for the driver who has come there with the form open', async () => {
    const world = await build(9)
    await bind(world, '1')
    await openAs('driver', map, { type: 1 }, world)
    await expect.element(text('脚下的站')).toBeVisible()
    // The driver moves only after the map has settled, so the list has to judge distances by the
    // position at the time it is opened.
    stand(0.005)
    await row('清运点位').click()
    await tapRow('远处的站')
    await expect.element(text('远处的站').last()).not.toHaveClass('is-far')
    await button('确定选择').click()
    // Once the list is gone, the name found next can only be the one on the map.
    await expect.element(button('确定选择')).not.toBeInTheDocument()
    await expect.element(text('远处的站')).toBeVisible()
  })

  test('beyond the radius is taken when it is meant, and the map does not ask again', async () => {
    const world = await build(10)
    await bind(world, '2')
    await openAs('driver', map, { type: 2 }, world)
    await text('脚下的站').click()
    await choose('远处的站')
    await expect.element(text(tooFar)).toBeVisible()
    await button('取消').click()
    // Declining keeps the list open with the row still ticked, so it can be confirmed again
    // without another tap.
    await button('确定选择').click()
    await confirm()
    await expect.element(text('远处的站')).toBeVisible()
    await expect.element(button('提交')).toBeEnabled()
    expect(text(tooFar).elements()).toHaveLength(0)
  })

  test('stays when the nearest one is found late', async () => {
    const world = await build(9)
    await bind(world, '1')
    await world.disturb({ path: 'getSanitationListWithDistance', times: 1, silent: true })
    await openAs('driver', map, { type: 1 }, world)
    // The search must be on its way before a station is chosen, or it would not be the late one
    // this test is about.
    await until(async () => expect(await world.requests('getSanitationListWithDistance')).toHaveLength(1))
    await row('清运点位').click()
    await choose('远处的站')
    await confirm()
    await world.calm()
    await expect.element(page.getByRole('progressbar')).not.toBeInTheDocument()
    await expect.element(text('远处的站')).toBeVisible()
    // The search for the nearest station ends after the choice and must not overwrite it.
    expect(text('脚下的站').elements()).toHaveLength(0)
  })
})

// The three pages differ in their path and in the names of the time and count parameters; the
// steps are the same for all.
test.each([
  ['clean-confirm', 'clean-point-confirm', 'cleanTime', 'collectCount'],
  ['transfer', 'transport-confirm', 'transportTime', 'traInCount'],
  ['clean-register', 'clear-register', 'cleanTime', 'collectCount'],
])('the records of %s are those of a day, narrowed to a count', async (name, path, time, count) => {
  const { world } = await openAs('captain', `${home}/clean-manager/${name}-record`)
  const asked = async (end: string) => (await world.requests(`${path}/record-${end}`)).map(({ params }) => params)
  await expect.element(button('详情').first()).toBeVisible()
  expect(await asked('page')).toMatchObject([{ [time]: dayRange(today()).join(), [count]: '' }])

  await text('筛选').click()
  await text('5次以上').first().click()
  await button('确定').click()
  // "More than five" is sent as the smallest count that qualifies, 6, while an empty string stands
  // for no limit.
  await until(async () => expect((await asked('page'))[1]).toMatchObject({ [count]: '6' }))
  await text('筛选').click()
  await expect.element(page.getByRole('radio', { name: '5次以上', checked: true })).toBeVisible()
  // Resetting alone sends nothing that is waited for here; the third request is expected after the
  // confirmation.
  await button('重置').click()
  await button('确定').click()
  await until(async () => expect((await asked('page'))[2]).toMatchObject({ [count]: '' }))

  const [site] = await world.records('sites')
  openPage(`${home}/clean-manager/${name}-detail`, { data: site, date: '2024-02-29' })
  // The detail has to ask for the day handed over, here a leap day, and not for today.
  await until(async () =>
    expect(await asked('detail')).toMatchObject([{ id: site!.id, [time]: dayRange('2024-02-29').join() }]),
  )
})

test('on a small phone all rows of a form can be seen, and above the keyboard the one that is typed into', async () => {
  await page.viewport(360, 640)
  try {
    const world = await build(12)
    await bind(world, '3')
    await openAs('driver', `${home}/snow-field/snow-field-register`, {}, world)
    await expect.element(row('进出记录')).toBeInViewport({ ratio: 1 })
    openPage(map, { type: 3 })
    const weight = page.getByLabelText('垃圾重量(吨)')
    await weight.click()
    // The lower height stands for the space that an open keyboard leaves.
    await page.viewport(360, 360)
    await expect.element(weight).toBeInViewport({ ratio: 1 })
  } finally {
    // Later tests share this viewport, so it is put back even when an expectation above fails.
    await page.viewport(375, 812)
  }
})

describe('the snow field', () => {
  interface Visit {
    id: string
    inTime: string
    stationName: string
    carNo: string
  }

  /** The driver's usual vehicle still stands in the first field. */
  async function start() {
    const { world } = await openAs('driver', `${home}/snow-field/snow-field-register`)
    const [visit, other] = await world.records<Visit>('snow visits')
    await expect.element(text(visit!.carNo)).toBeVisible()
    await pickField(visit!)
    // The vehicle and the field are set, but without a stay the form is incomplete.
    await expect.element(button('提交')).toBeDisabled()
    await row('进出记录').click()
    await choose(new RegExp(`^进入时间：${visit!.inTime}`))
    await expect.element(text(visit!.inTime)).toBeVisible()
    return { world, visit: visit!, other: other! }
  }
  async function pickField({ stationName }: Visit) {
    await row('雪场名称').click()
    await choose(stationName)
  }
  async function pickCar({ carNo }: Visit) {
    await row('使用车辆').click()
    // The vehicle looked for need not be on the tab that opens first. The tap alone completes this
    // choice, without 确定选择.
    await page.getByRole('tab', { name: '全部' }).click()
    await tapRow(carNo)
  }

  test('lists a stay by its day, also when the platform writes its time as a number', async () => {
    const world = newWorld()
    // A time without a zone is read as local time, so the number falls on 29 February wherever the
    // test runs.
    await world.add('snow visits', { stationName: '北郊雪场', createTime: Date.parse('2024-02-29T08:00') })
    await openAs('driver', `${home}/snow-field/snow-field-in-out-record`, {}, world)
    await expect.element(text('2024-02-29')).toBeVisible()
  })

  test("registers a stay of the driver's vehicle", async () => {
    const { world, visit } = await start()
    await button('提交').click()
    await expect.element(page.getByRole('dialog')).toHaveTextContent(`是否提交？${visit.stationName}`)
    await confirm()
    await expect.element(text('提交成功')).toBeVisible()
    const { id: parkInOutId, carNo, stationName } = visit
    const [asked] = await world.requests('car-list-oil-register')
    // Listing the exact keys ensures that no further parameter narrows the question.
    expect(Object.keys(asked!.params)).toEqual(['queryUserId'])
    const [sent] = await world.requests('snow-park-regist/create')
    expect(sent!.params).toMatchObject({ parkInOutId, carNo, stationName, supplierId: '' })
  })

  test.each([
    ['field', pickField],
    ['vehicle', pickCar],
  ])('forgets the stay with another %s, not with the same one', async (_, pick) => {
    const { visit, other } = await start()
    // Picking the same value again comes first: it must keep the stay, and only a real change may
    // drop it.
    await pick(visit)
    await expect.element(text(visit.inTime)).toBeVisible()
    await pick(other)
    await expect.element(text(visit.inTime)).not.toBeInTheDocument()
    await expect.element(button('提交')).toBeDisabled()
  })
})
