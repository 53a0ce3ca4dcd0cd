/*
 * Walks through the vehicle registers, from fuelling, watering and loads to trips, inspections and
 * charges, and checks the requests and records they leave on the demo platform. Many tests are
 * about timing: an answer is delayed, held back or lost through the world, the user does something
 * else meanwhile, and the late answer must not overwrite that. A world made with newWorld can be
 * disturbed or given rows before openAs opens the page in it, which is needed when the first
 * requests matter. Calls made directly through APICar play a colleague who registers something at
 * the same time.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { now, periodRange, thisMonth, today } from '@/common/period'
import { APICar } from '@/network/apis/car'
import type { Params } from '@/network/request'
import { openPage } from '@/runtime'
import { topPage } from '@/runtime/stack'
import { store } from '@/store'
import { button, confirm, openAs, text } from './app'
import { choosePictures, photo, showCode, takePhoto } from './pictures'
import { newWorld, sent, until } from './platform'

/**
 * The folder usually bears the name of the page; pages that share a folder give it as the second
 * argument, as in car-charging/car-charging-record.
 */
const pathOf = (name: string, directory = name) => `/pages/subpages/car-manager/${directory}/${name}`
const fuel = pathOf('car-add-oil-register')
/**
 * Labels are mostly given as patterns that begin with an escaped star, which is part of the
 * label's text.
 */
const enter = (label: string | RegExp, value: string) => page.getByLabelText(label).fill(value)

/**
 * Empty lists for direct calls to the register of trips. Besides the photos they cover the checked
 * items and the assisting people.
 */
const photos = { odoFileIdsList: [], checkItemFileIdsList: [], checkItemList: [], assistUserList: [] }

/**
 * Taps the name now shown and replaces it. The exact match keeps longer texts that merely contain
 * the name from being tapped.
 */
async function choosePerson(shown: string, name: string) {
  await text(shown).last().click()
  await page.getByRole('searchbox').fill(name)
  await page.getByText(name, { exact: true }).last().click()
}

/**
 * The defaults make a valid fuelling of 7.35 × 40 = 294, the sum that later checks expect.
 */
async function enterFuel(price = '7.35', volume = '40', odometer = '23000') {
  await enter(/^\*加油单价/, price)
  await enter(/^\*加油量/, volume)
  await enter(/^\*当前公里数/, odometer)
}

test('a fuelling is checked in order, survives a failure, and counts in its month', async () => {
  const { world } = await openAs('driver', fuel)
  await expect.element(text('东A·10063')).toBeVisible()
  // The rows hold price, volume and odometer, often with several wrong values, and the complaint
  // must be about the first wrong one. They also fix the limits: a price of 3 or 20 passes while
  // 2.99 and 20.01 do not, a volume of 500 passes while 0 and 500.01 do not, and the odometer may
  // not be 0.
  for (const [price, volume, odometer, complaint] of [
    ['2.99', '0', '0', '请输入正确的加油单价'],
    ['3', '500.01', '0', '请输入正确的加油量'],
    ['20.01', '40', '1', '请输入正确的加油单价'],
    ['20', '0', '1', '请输入正确的加油量'],
    ['', '1', '1', '请输入正确的加油单价'],
    ['7.35', '500', '0', '请输入正确的当前公里数'],
  ] as const) {
    await enterFuel(price, volume, odometer)
    await button('提交').click()
    await expect.element(text(complaint)).toBeVisible()
  }
  // The sum of 4.015 × 1 is expected as 4.01 and not rounded up to 4.02.
  await enterFuel('4.015', '1')
  await expect.element(text('¥4.01')).toBeVisible()
  await enterFuel()
  await expect.element(text('¥294')).toBeVisible()

  const cars = (await world.records<{ id: string; companyId: number }>('cars')).filter(
    ({ companyId }) => companyId === 1,
  )
  // Counts what the page counts: fuellings of this month, by the beginning of the time as text,
  // for vehicles of the first company.
  const ofMonth = async () =>
    (await world.records<{ oilTime: string; assetId: string }>('fuelings')).filter(
      ({ oilTime, assetId }) => oilTime.startsWith(thisMonth()) && cars.some(({ id }) => id === assetId),
    )
  const before = (await ofMonth()).length
  await world.disturb({ path: 'car-oil-register/create', status: 503, times: 1 })
  await button('提交').click()
  await confirm()
  await expect.element(text(/服务器不可用/)).toBeVisible()
  // Two clicks on the bare element follow each other without a pause, so the second one comes
  // before the app has had time to answer the first. The month may grow by one fuelling all the
  // same.
  const submit = button('提交').element() as HTMLElement
  submit.click()
  submit.click()
  await confirm()
  await expect.element(text(`次数:${before + 1}次`)).toBeVisible()
  // The new fuelling is expected at the front of the table. Its sum is stored as text, and the
  // list of pictures is there although none was taken.
  const [record] = await ofMonth()
  expect(record).toMatchObject({ carNumber: '东A·10063', money: '294', oilCardNo: '10007121', befroFileList: [] })
})

test('a fuelling that a gateway has given up is not booked twice unless the user wants that', async () => {
  const { world } = await openAs('driver', fuel)
  await expect.element(text('东A·10063')).toBeVisible()
  await enterFuel()
  // A 504 leaves open whether the fuelling was booked, unlike the 503 in the test before, after
  // which the form simply submits again.
  await world.disturb({ path: 'car-oil-register/create', status: 504, times: 1 })
  await button('提交').click()
  await confirm()
  await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
  // From here on 提交 asks first. Looking at the records and cancelling both lead back to the form
  // without sending anything, which the count of one confirms; the button for submitting again is
  // what sends the second request.
  await button('提交').click()
  await button('查看记录').click()
  await expect.element(text(/次数:\d+次/)).toBeVisible()
  await button('返回').last().click()
  await button('提交').click()
  await button('取消').click()
  expect(await world.requests('car-oil-register/create')).toHaveLength(1)
  await button('提交').click()
  await button('重新提交').click()
  await until(async () => expect(await world.requests('car-oil-register/create')).toHaveLength(2))
})

test('a vehicle without a card is not fuelled, whatever type of oil is chosen', async () => {
  const { world } = await openAs('driver', fuel)
  await text('点此重新选择车辆').click()
  await page.getByRole('tab', { name: '我绑定的车辆' }).click()
  await text('东A·10126').last().click()
  await enterFuel()
  await button('提交').click()
  // Without a card no type of oil is filled in, so the first complaint is about the type. Choosing
  // one must not hide that the card itself is missing.
  await expect.element(text('请选择油品类型')).toBeVisible()
  await text('请选择油品类别').click()
  await button('柴油0号').click()
  await button('提交').click()
  await expect.element(text('未获取到加油卡信息，请联系管理员')).toBeVisible()
  expect(await world.requests('car-oil-register/create')).toHaveLength(0)
})

test('a card that could not be read is asked for again, and leaves the type of oil that was chosen', async () => {
  const world = newWorld()
  const path = 'getAppDeviceOilList'
  // Set before the page opens, since opening it uses up the first failure. The first 提交 uses up
  // the second, and the next one meets the answer that is a second late. That makes the three
  // requests counted below.
  await world.disturb({ path, status: 503, times: 2 }, { path, delay: 1000, times: 1 })
  await openAs('driver', fuel, {}, world)
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  await enterFuel()
  await text('请选择油品类别').click()
  await button('汽油95号').click()
  await button('提交').click()
  await expect.element(text('信息加载失败，请重新提交')).toBeVisible()
  await button('提交').click()
  // Whoever taps again meanwhile waits no longer for it.
  await button('提交').click()
  await confirm()
  expect(await world.requests(path)).toHaveLength(3)
  await until(async () => expect(await world.requests('car-oil-register/create')).toHaveLength(1))
  // The number comes from the card that was finally read, while the type stays the one chosen by
  // hand.
  expect(await sent(world, 'car-oil-register/create')).toMatchObject([
    {
      oilCardNo: '10007121',
      oilTypeName: '汽油95号',
    },
  ])
})

test('another driver brings another vehicle and its card, however late the answers for the one before come', async () => {
  const world = newWorld()
  const cars = await world.records<{ driverUserName: string; carNo: string; powerType: number }>('cars')
  // Any vehicle with another driver will do. It is looked up in the records, so the test depends
  // on the table and not on a name.
  const other = cars.find(({ driverUserName, powerType }) => driverUserName !== '王大勇' && powerType === 1)!
  // Holds back the answer about the first vehicle's card until calm lets it come.
  await world.disturb({ path: 'getAppDeviceOilList', silent: true, times: 1 })
  await openAs('driver', fuel, {}, world)
  await expect.element(text('东A·10063')).toBeVisible()
  await choosePerson('王大勇', other.driverUserName)
  await expect.element(text(other.carNo)).toBeVisible()
  await enterFuel()
  // Both requests have to be out before the first is released. The answer for the old vehicle then
  // arrives last, and the card in the record must still be the new one's.
  await until(async () => expect(await world.requests('getAppDeviceOilList')).toHaveLength(2))
  await world.calm()
  await button('提交').click()
  await confirm()
  await until(async () => expect(await world.requests('car-oil-register/create')).toHaveLength(1))
  expect(await sent(world, 'car-oil-register/create')).toMatchObject([
    {
      driverName: other.driverUserName,
      carNumber: other.carNo,
      oilCardNo: '10007101',
    },
  ])
})

test('what was chosen stays when it is known late who is signed in', async () => {
  const { world } = await openAs('driver', '/pages/subpages/profile/personal-profile/personal-profile')
  const { userInfoModel } = store.state
  // Makes the app forget who is signed in before the register opens. The page opened first has
  // loaded the user, and the copy kept above is given back later.
  Object.assign(store.state, { userInfoModel: {} })
  openPage(fuel)
  await text('请选择油品类别').click()
  await button('汽油95号').click()
  await showCode('car2')
  await button('扫码').click()
  await expect.element(text('东A·10006')).toBeVisible()
  store.commit('updateUserInfoModel', userInfoModel)
  await expect.element(text('王大勇').last()).toBeVisible()
  // This request shows that the page has noticed the driver. Only then does it mean something that
  // the scanned vehicle and the chosen oil are still there after calm.
  await until(async () => expect(await world.requests('car-list-oil-register')).toHaveLength(1))
  await world.calm()
  await expect.element(text('东A·10006')).toBeVisible()
  await expect.element(text('汽油95号')).toBeVisible()
})

// Two ways in which a platform may say that it does not know a code. Both must lead to the same
// message and leave the vehicle alone.
test.each([
  ['no record', undefined],
  ['an empty record', 'everything'],
] as const)(
  'a code of no vehicle, answered with %s, changes nothing; that of a vehicle chooses it',
  async (_, lacks) => {
    const { world } = await openAs('driver', pathOf('car-add-water-register'))
    await expect.element(text('东A·10063')).toBeVisible()
    // Limited to one request, so that the second scan below gets a proper answer.
    await world.disturb({ path: 'scanQrCode', times: 1, lacks })
    await showCode('nobody')
    await button('扫码').click()
    await expect.element(text('未获取到车辆信息')).toBeVisible()
    await expect.element(text('东A·10063')).toBeVisible()
    await showCode('car2')
    await button('扫码').click()
    await expect.element(text('东A·10006')).toBeVisible()

    // The driver is still the same one, whether or not this answer writes the id as a text.
    await world.disturb({ path: '', writes: 'numbers' })
    // Choosing the same person again must not count as a change of driver, even if the id is now a
    // number; otherwise the scanned vehicle would give way to the driver's own.
    await choosePerson('王大勇', '王大勇')
    await world.calm()
    await expect.element(text('东A·10006')).toBeVisible()
  },
)

test('a watering waits for the point that is being proposed, and goes without one that failed', async () => {
  const world = newWorld()
  // The request for the points hangs at first and fails once it is released, so the test decides
  // when the page learns of the failure.
  await world.disturb({ path: 'master/sanitation/page', silent: true, status: 503 })
  await openAs('driver', pathOf('car-add-water-register'), {}, world)
  await expect.element(text('东A·10063')).toBeVisible()
  await enter(/^\*加水量/, '3')
  await until(async () => expect(await world.requests('master/sanitation/page')).toHaveLength(1))
  // This tap comes while the proposal is still pending. The confirmation is expected after calm
  // has let the failure arrive, and the watering is then sent without a point.
  await button('提交').click()
  await world.calm()
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  await confirm()
  await until(async () => expect(await world.requests('car-water-register/create')).toHaveLength(1))
})

test('whoever is faster than the position has it in their record all the same, with what is proposed there', async () => {
  const answers: PositionCallback[] = []
  // Keeps the callbacks and answers none of them, so the position arrives when the test hands it
  // over.
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((found) => void answers.push(found))
  const { world } = await openAs('driver', pathOf('car-add-water-register'))
  await expect.element(text('东A·10063')).toBeVisible()
  await enter(/^\*加水量/, '3')
  // Even after the position is known, the proposed point takes another half second. The submission
  // has to wait for both, or the record would lack the name of the point.
  await world.disturb({ path: 'master/sanitation/page', delay: 500 })
  await button('提交').click()
  answers.forEach((found) => found({ coords: { latitude: 31.2304, longitude: 121.4737 } } as GeolocationPosition))
  await confirm()
  await until(async () => expect(await sent(world, 'car-water-register/create')).toHaveLength(1))
  const [record] = await sent(world, 'car-water-register/create')
  // One decimal place means a difference below 0.05 degrees, so the position may be shifted
  // slightly on its way into the record.
  expect(Number(record!.waterLat)).toBeCloseTo(31.23, 1)
  expect(record!.waterStationName).toMatch(/加水点$/)
})

test('what is no number is not taken for one, and its field says so', async () => {
  await openAs('driver', pathOf('car-add-water-register'))
  await expect.element(text('东A·10063')).toBeVisible()
  // A comma is refused both as a separator of thousands and as a decimal sign, so 1,200 becomes
  // neither 1200 nor 1.2. Spaces around a number are dropped: ' 3 ' stays in the field as 3 and
  // counts.
  for (const [typed, isNumber] of [
    ['1,200', false],
    ['1200', true],
    ['2,5', false],
    ['-', false],
    ['2.5', true],
    [' 3 ', true],
  ] as const) {
    await enter(/^\*加水量/, typed)
    await expect.element(page.getByLabelText(/^\*加水量/)).toHaveValue(typed.trim())
    // Polled, because the message comes and goes after the value has changed. The button is read
    // afterwards, when the field has settled.
    await expect.poll(() => text('请输入数字').elements().length).toBe(isNumber ? 0 : 1)
    expect((button('提交').element() as HTMLButtonElement).disabled).toBe(!isNumber)
  }
})

test('a vehicle that was scanned before another one was chosen does not take its place', async () => {
  const { world } = await openAs('driver', fuel)
  await expect.element(text('东A·10063')).toBeVisible()
  // Keeps the answer to the scan back until another vehicle has been chosen by hand. When calm
  // lets it in, the later choice must stand.
  await world.disturb({ path: 'scanQrCode', silent: true, times: 1 })
  await showCode('car2')
  await button('扫码').click()
  await until(async () => expect(await world.requests('scanQrCode')).toHaveLength(1))
  await text('点此重新选择车辆').click()
  await page.getByRole('tab', { name: '我绑定的车辆' }).click()
  await text('东A·10126').last().click()
  await world.calm()
  await expect.element(text('东A·10126')).toBeVisible()
})

// The same rule holds on both pages: a scan started under one driver is void once another driver
// has been chosen.
test.each([fuel, pathOf('car-add-water-register')])(
  'a vehicle that was scanned for one driver is not put under the next: %s',
  async (path) => {
    const world = newWorld()
    const cars = await world.records<{ driverUserName: string; carNo: string; powerType: number }>('cars')
    const other = cars.find(({ driverUserName, powerType }) => driverUserName !== '王大勇' && powerType === 1)!
    await openAs('driver', path, {}, world)
    await expect.element(text('东A·10063')).toBeVisible()
    await world.disturb({ path: 'scanQrCode', silent: true, times: 1 })
    await showCode('car2')
    await button('扫码').click()
    await until(async () => expect(await world.requests('scanQrCode')).toHaveLength(1))
    await choosePerson('王大勇', other.driverUserName)
    // The new driver's vehicle has to be shown before the old scan is released; the same check
    // after calm then tells whether the late answer replaced it.
    await expect.element(text(other.carNo)).toBeVisible()
    await world.calm()
    await expect.element(text(other.carNo)).toBeVisible()
  },
)

test('a load is registered with the landfill that was chosen, of the type that was chosen last', async () => {
  const { world } = await openAs('driver', pathOf('car-clean-register'))
  await expect.element(text('东A·10063')).toBeVisible()
  await text('请选择垃圾场').click()
  // This tick is made before the type is changed. The change drops it, so 确定 asks for a choice and
  // does not accept the earlier one.
  await page.getByRole('checkbox').first().click()
  await button('全部').click()
  await button('垃圾场').click()
  await button('确定').click()
  await expect.element(text('请选择加水点')).toBeVisible()
  await page.getByRole('checkbox').first().click()
  await button('确定').click()
  await enter(/^\*垃圾重量/, '0')
  // The picture is laid ready before the tap on the button that asks for it.
  choosePictures(await photo())
  await button('添加照片').click()
  await button('提交').click()
  await confirm()
  await expect.element(text(/^累计清运:\d+次$/)).toBeVisible()
  // The load carries the id of the landfill and an empty transfer station, and a weight of 0 is
  // accepted.
  const [load] = await world.records('loads')
  expect(load).toMatchObject({
    rubbishStationId: 'site12-1',
    transferStationId: '',
    weight: '0',
    fileIdsList: [{ name: expect.stringMatching(/jpeg$/), type: 'image' }],
  })
})

/** The driver's vehicle, as a colleague registers that it goes out or comes back. */
const registerElsewhere = (half: 'carOutRecord' | 'carCollectRecord') => {
  const vehicle = { assetId: 'car21', carNumber: '东A·10063' }
  // Both times are sent whichever half is registered; the path decides whether it is a check-out
  // or a return.
  return APICar.carInOutRegister({ ...vehicle, outTime: now(), collectTime: now(), ...photos }, `${half}/create`)
}

test('who goes out and comes back has one trip; the entry page knows the latest one', async () => {
  const { world } = await openAs('driver', pathOf('car-in-out'))
  // It is out in the city's own shift.
  await registerElsewhere('carCollectRecord')
  // Fills in the same form for going out and for coming back. It ends once the entry page is on
  // top again, because the next round starts from there.
  const register = async (word: string) => {
    await button(new RegExp(`^${word}登记`)).click()
    await text('请选择车辆').click()
    await text('东A·10063').click()
    await enter(/^\*表显里程/, '23000')
    // The mileage alone is not enough: 提交 stays disabled until a photo has been taken.
    await expect.element(button('提交')).toBeDisabled()
    await takePhoto()
    await page.getByRole('radiogroup', { name: '制动' }).getByRole('radio', { name: '异常' }).click()
    await button('提交').click()
    await confirm()
    await until(() => expect(topPage.value?.path).toBe(pathOf('car-in-out')))
  }
  await register('出车')
  await register('收车')
  // One row must hold both halves, out and collect. Its time of departure is also what the entry
  // page shows as the latest.
  const [trip] = await world.records<Record<string, string>>('trips')
  await expect.element(text(trip!.outTime!)).toBeVisible()
  // The result of a check has a different key in each half, so the key is passed in. Further
  // checked items may stand beside this one.
  const found = (name: string) => ({
    odometer: '23000',
    checkItemList: expect.arrayContaining([{ itemName: '制动', [name]: '异常' }]),
  })
  expect(trip).toMatchObject({ out: found('itemOutStatusName'), collect: found('itemCollectStatusName') })
})

test('a return that was forgotten is entered later, for the vehicle and driver of its check-out', async () => {
  const world = newWorld()
  // Some platforms have numbers for ids.
  const trip = { id: 12, assetId: 7, carNumber: '东A·99999', driverId: 33, driverName: '赵敏' }
  // A check-out on the first of this month without a return, so it is in the month's list and
  // still open.
  await world.add('trips', { ...trip, outTime: `${thisMonth()}-01 00:00:00`, out: {} })
  await openAs('captain', pathOf('car-in-out-record'), {}, world)
  await button('补录').first().click()
  // The form opened from an existing check-out is fixed to the return half.
  await expect.element(page.getByRole('radio', { name: '收车' })).toBeChecked()
  await expect.element(page.getByRole('radio', { name: '出车' })).toBeDisabled()
  await enter(/^\*表显里程/, '23000')
  await takePhoto()
  await button('提交').click()
  await confirm()
  await until(() =>
    expect(document.querySelector('.record-card section:last-of-type')!.textContent).not.toContain('补录'),
  )
  const [params] = await sent(world, 'carCollectRecord/create')
  // The ids must come back as the numbers they were, and the driver is that of the check-out,
  // although the captain is signed in. The missing carCollectRecId marks a return that did not
  // exist before.
  expect(params).toMatchObject({ carOutRecId: 12, assetId: 7, driverId: 33 })
  expect(params).not.toHaveProperty('carCollectRecId')
})

test('a trip is handed in once the driver has seen what is to be checked', async () => {
  const data = { id: 'trip1', assetId: 'car2', carNumber: '东A·10006', driverId: '1001', driverName: '王大勇' }
  const world = newWorld()
  // Holds the list of items to check back, so that 提交 is tapped before the driver could have seen
  // it.
  await world.disturb({ path: 'app-car-check-item/list', silent: true })
  await openAs('driver', pathOf('car-in-out-register'), { type: 1, data }, world)
  await enter(/^\*表显里程/, '23000')
  await takePhoto()
  await button('提交').click()
  // Called without arguments it sets an empty list of disturbances, which releases the answer, but
  // without the pause that calm adds.
  await world.disturb()
  // The first tap must end in this hint and not in a submission. The second tap reaches the usual
  // question.
  await expect.element(text('检查内容已加载，请核对后提交')).toBeVisible()
  await button('提交').click()
  await expect.element(text('是否提交？')).toBeVisible()
})

test('the number of trips stands when further ones do not come', async () => {
  const { world } = await openAs('captain', pathOf('car-in-out-record'))
  const count = text(/^出车次数: \d+次$/)
  await expect.element(count).toBeVisible()
  // Set after the first count is visible, so the failure hits the request for further trips that
  // scrolling to the end sets off.
  await world.disturb({ path: 'findCarRecListPage', status: 503, times: 1 })
  const list = document.querySelector('.paged-list')!
  list.scrollTo(0, list.scrollHeight)
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  await expect.element(count).toBeVisible()
})

test('the records of a vehicle are its own from the first request on; those of another one do not stay when it fails', async () => {
  const world = newWorld()
  const waterDate = `${thisMonth()}-01 00:00:00`
  // Gives both vehicles a watering in this month, so that an empty list later on can come from the
  // failure alone.
  for (const carNumber of ['东A·10063', '东A·10003']) await world.add('waterings', { carNumber, waterDate })
  const data = { id: 'car21', carNo: '东A·10063' }
  await openAs('captain', pathOf('car-add-water-record'), { data }, world)
  // A live collection: it follows the page, so the later checks can read it again without another
  // search.
  const own = document.getElementsByClassName('record-card')
  await until(() => expect(own.length).toBeGreaterThan(0))
  await expect.element(button('东A·10063')).toBeVisible()
  // Looks at all requests so far, not just the latest, because a first one without the vehicle
  // would briefly show the records of others.
  for (const { params } of await world.requests('car-water-register')) {
    expect(params).toMatchObject({ useTime: thisMonth(), carNumberList: ['东A·10063'] })
  }

  await world.disturb({ path: 'car-water-register', status: 503, times: 2 })
  await button('东A·10063').click()
  await text('东A·10003').click()
  await button('确定(1)').click()
  // After the failure neither the old number nor the old cards may remain, as they belong to the
  // vehicle chosen before. The retry then fills in both for the new one.
  await expect.element(text('加水次数:--')).toBeVisible()
  await until(() => expect(own).toHaveLength(0))
  await button('加载失败，点击重试').click()
  await until(() => expect(own[0]!.textContent).toContain('东A·10003'))
  await expect.element(text(/^加水次数:\d+次$/)).toBeVisible()
})

/**
 * Completes an inspection form in which the vehicle is already set. A fee of 0 has to be accepted.
 */
async function passInspection() {
  await text('请选择年审结果').click()
  await button('合格').click()
  await enter(/^\*年审费用/, '0')
  await button('提交').click()
  await confirm()
}

test('an inspection that has been registered is due in none of the lists', async () => {
  const { world } = await openAs('captain', pathOf('car-annual-inspection'))
  const due = (
    await world.records<{ id: string; carNo: string; annualInspectionStatus: string }>('annual inspections')
  ).find(({ annualInspectionStatus }) => annualInspectionStatus === '待年检')!
  // Searches the whole document, so cards of a tab that is not in front count too if they are
  // still there. Cards belong to the vehicle if they contain its number.
  const states = () =>
    [...document.querySelectorAll('.record-card')]
      .filter((card) => card.textContent.includes(due.carNo))
      .map((card) => card.querySelector('.d-state')!.textContent)
  const show = (name: string) => page.getByRole('tab', { name }).click()

  await show('全部')
  await until(() => expect(states()).toEqual(['待年检', '待年检']))
  await show('待年检')
  await button('年检登记').first().click()
  await passInspection()
  // Fewer cards of the vehicle are left than before, and the tab with all of them must then show
  // its new state, not the one loaded earlier.
  await until(() => expect(states()).toEqual(['待年检']))
  await show('全部')
  await until(() => expect(states()).toEqual(['已年检']))
  expect(await sent(world, 'app-annual-detail/update')).toMatchObject([
    {
      id: due.id,
      carNo: due.carNo,
      feeType: '1',
    },
  ])
})

test('an inspection that is due without a record gets one', async () => {
  // The id is null because nothing has been recorded yet. It has to go out as an empty text, and
  // to create instead of update.
  const data = { id: null, carId: 'car2', carNo: '东A·10006' }
  const world = newWorld()
  await world.add('annual inspections', { ...data, assetId: 'car2', annualInspectionStatus: '待年检' })
  await openAs('captain', pathOf('car-annual-inspection-register'), { data }, world)
  await passInspection()
  await until(async () =>
    expect(await sent(world, 'app-annual-detail/create')).toMatchObject([{ id: '', carId: 'car2' }]),
  )
})

test('an inspection that a colleague has entered on the same day is entered again only if that is meant', async () => {
  const { world } = await openAs('captain', pathOf('car-annual-inspection-register'))
  await text('请选择车辆').click()
  await text('东A·10006').click()
  await button('确定(1)').click()
  const elsewhere = { carId: 'car2', carNo: '东A·10006', nowAnnualInspection: today() }
  // Happens after the form is open and the vehicle chosen, so the page can learn of it only by
  // asking again when it submits.
  await APICar.carAnnualInspectionRegister(elsewhere, 'create')
  await passInspection()
  await expect.element(text(`东A·10006已登记${today()}的年检，是否继续登记？`)).toBeVisible()
  await button('取消').click()
  // The one request is the colleague's; cancelling must not add another.
  expect(await sent(world, 'app-annual-detail/create')).toHaveLength(1)
})

test('the fee of a charge is registered once, and counts', async () => {
  const { world } = await openAs('captain', pathOf('car-charging-record', 'car-charging'))
  const open = async () =>
    (await world.records<{ status: number }>('chargings')).filter(({ status }) => status === 0).length
  const before = await open()
  await button('电费登记').first().click()
  await enter(/^\*电费单价/, '0.8')
  await expect.element(button('提交')).toBeDisabled()
  // A fee of a million makes the total recognizable: as long as the other fees stay below 10000 it
  // reads 100 followed by four digits.
  await enter(/^\*本次充电费用/, '1000000')
  await button('提交').click()
  await confirm()
  await expect.element(text(/总费用:￥100\d{4}/)).toBeVisible()
  // The number of charges with status 0 falls by exactly one.
  expect(await open()).toBe(before - 1)
})

test.each([
  {
    what: 'fee of a charge',
    list: pathOf('car-charging-record', 'car-charging'),
    open: '电费登记',
    fill: async () => {
      await enter(/^\*电费单价/, '0.8')
      await enter(/^\*本次充电费用/, '12')
    },
    // Gets the record with which the form was opened, so the colleague's entry concerns the very
    // same charge, inspection or trip.
    enterElsewhere: ({ id }: Params) => APICar.carChargingRegister({ id, price: 1, fee: 20 }),
    path: 'add-elec-record/update',
    gone: '该充电记录已登记',
  },
  {
    what: 'annual inspection',
    list: pathOf('car-annual-inspection'),
    open: '年检登记',
    fill: async () => {
      await text('请选择年审结果').click()
      await button('合格').click()
      await enter(/^\*年审费用/, '0')
    },
    enterElsewhere: ({ id, carId, carNo }: Params) =>
      APICar.carAnnualInspectionRegister({ id, carId, carNo, annualInspectionFee: 300 }, 'update'),
    path: 'app-annual-detail/update',
    gone: '该年检已登记',
  },
  {
    what: 'return of a trip',
    list: pathOf('car-in-out-record'),
    open: '补录',
    fill: async () => {
      await enter(/^\*表显里程/, '23000')
      await takePhoto()
    },
    // The id of the check-out is passed as carOutRecId, since the return is a record of its own
    // that refers to it.
    enterElsewhere: ({ id: carOutRecId, assetId }: Params) =>
      APICar.carInOutRegister({ carOutRecId, assetId, collectTime: now(), ...photos }, 'carCollectRecord/create'),
    path: 'carCollectRecord/create',
    gone: '该出车记录已登记',
  },
])('the $what that a colleague has entered meanwhile stays theirs', async (entry) => {
  const { world } = await openAs('captain', entry.list)
  await button(entry.open).first().click()
  const data = () => topPage.value!.query.record<Params>('data')
  // The form opens with a delay, and its record has to be read from the page on top before the
  // colleague can use it.
  await until(() => expect(data()).toBeDefined())
  const record = data()!
  await entry.fill()
  // Comes after the form is filled in and before 提交, so the page has loaded an open record that is
  // no longer open. The one request counted at the end is this one.
  await entry.enterElsewhere(record)
  await button('提交').click()
  await confirm()
  await expect.element(text(entry.gone)).toBeVisible()
  expect(await sent(world, entry.path)).toHaveLength(1)
})

test('an inspection that was refused is entered again, though it is listed among those that are done', async () => {
  const world = newWorld()
  // The same object goes into the table, into the list the page receives and into the form, so all
  // three speak of one refused inspection.
  const data = { id: 77, carNo: '东A·10012', annualInspectionStatus: '已驳回' }
  await world.add('annual inspections', data)
  // The refused inspection is in the list that the page gets. Its state has to be taken into
  // account, or the page would report it as registered already.
  vi.spyOn(APICar, 'carAnnualInspectionList').mockResolvedValue({ code: 0, msg: '', data: { list: [data], total: 1 } })
  await openAs('captain', pathOf('car-annual-inspection-register'), { data }, world)
  await text('请选择年审结果').click()
  await button('合格').click()
  await enter(/^\*年审费用/, '300')
  await button('提交').click()
  await confirm()
  await expect.element(text('提交成功')).toBeVisible()
})

// Both pages are opened with the same vehicle, but the charges start with it ticked and the fuel
// records with nothing ticked.
test.each([
  ['charges', 1, pathOf('car-charging-record', 'car-charging')],
  ['fuel', 0, pathOf('car-add-oil-record')],
])('opened for a vehicle, the records of %s begin their choice of vehicles with %i ticked', async (_, count, path) => {
  const data = { id: 'car4', carNo: '东A·10012' }
  await openAs('captain', path, { data })
  await button(data.carNo).click()
  // Waits until the vehicles are listed. Without this the expected 0 would also be found in a list
  // that is still empty.
  await expect.element(page.getByRole('checkbox').first()).toBeVisible()
  expect(page.getByRole('checkbox', { checked: true }).elements()).toHaveLength(count)
})

test('a charge whose day comes in milliseconds is listed like any other', async () => {
  const world = newWorld()
  const day = `${thisMonth()}-01`
  const beginTime = `${day} 06:05:00`
  // The day is a number of milliseconds while the beginning is a text. Both are made from the same
  // local time, so the card must show the same day and 06:05.
  await world.add('chargings', { beginTime, reportDate: new Date(beginTime).getTime(), status: 0 })
  await openAs('captain', pathOf('car-charging-record', 'car-charging'), {}, world)
  await expect.element(text(day).first()).toBeVisible()
  await expect.element(text(/^开始时间：\s*06:05$/).first()).toBeVisible()
})

test('a tap anywhere on the row of a person calls them', async () => {
  await openAs('captain', pathOf('car-charging-detail', 'car-charging'), { data: { driverName: '赵敏' } })
  // The tap lands on the label and not on a number. As the data holds no phone number, the message
  // shows that the row has tried to call.
  await text('驾驶员').click()
  await expect.element(text('暂无手机号码')).toBeVisible()
})

// February of a leap year has to end on the 29th, and December must end within its own year. The
// range includes its last second.
test.each([
  ['2024-02', '2024-02-29 23:59:59'],
  ['2023-12', '2023-12-31 23:59:59'],
])('the month %s ends at %s', (month, end) => {
  expect(periodRange(month)).toEqual([`${month}-01 00:00:00`, end])
})
