/*
 * Checks that a machine started by a held button is also stopped, and how the pages around it
 * handle sign-in, set points, readings and faults. The first tests call `hold` directly with a
 * hand-made `send`, so they decide when and how each order is answered. The later ones open a page
 * against a test world, touch it through the browser's debugging protocol and compare the requests
 * that world has received. Fingers that are down are kept in one shared map, which must be empty
 * again before the next test, as must the mocks.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { cdp, page, type Locator } from 'vitest/browser'
import { APIMobileStation, type MobileStation } from '@/network/apis/mobile-station'
import type { RequestError } from '@/network/request'
import { hold } from '@/pages/subpages/mobile-station/js/hold-to-run'
import { openPage, pressBack } from '@/runtime'
import { store } from '@/store'
import { button, confirm, openAs, text } from './app'
import { newWorld, sent, until, type TestWorld } from './platform'

const home = '/pages/subpages/mobile-station'
const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/** Real fingers, by their number: a browser decides itself what a touch is, and when it takes it away. */
const fingers = new Map<number, { x: number; y: number }>()
/**
 * The default list is read anew at each call, so a press or move reports all fingers that are
 * down. `lift` names only its own finger and deletes it afterwards, because its position is still
 * looked up here. `loseTouch` empties the map first, so a cancel carries no points.
 */
async function touch(type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel', only = [...fingers.keys()]) {
  // The app stands in a frame that is drawn smaller.
  const { left, top, width } = window.frameElement!.getBoundingClientRect()
  // Example: a frame 375 wide that is drawn 300 wide gives 0.8. With its left edge at 20, a point
  // at x = 100 inside is touched at 20 + 100 * 0.8 = 100 outside.
  const scale = width / innerWidth
  const touchPoints = only.map((id) => {
    const { x, y } = fingers.get(id)!
    return { id, x: left + x * scale, y: top + y * scale }
  })
  const session = cdp() as unknown as { send: (method: string, params: object) => Promise<void> }
  await session.send('Input.dispatchTouchEvent', { type, touchPoints })
}
async function press(place: Locator, finger = 1) {
  const { x, y, width, height } = place.element().getBoundingClientRect()
  fingers.set(finger, { x: x + width / 2, y: y + height / 2 })
  await touch('touchStart')
}
async function lift(finger = 1) {
  await touch('touchEnd', [finger])
  fingers.delete(finger)
}
/**
 * Moves finger 1, which must already be down, upwards in steps of 20 with a pause of 16 ms, as a
 * hand would. A distance of 200 gives eleven moves, the first of them on the spot. The map keeps
 * the last position, so a later lift happens there.
 */
async function slide(distance: number) {
  const { x, y } = fingers.get(1)!
  for (let way = 0; way <= distance; way += 20) {
    fingers.set(1, { x, y: y - way })
    await touch('touchMove')
    await wait(16)
  }
}
async function loseTouch() {
  fingers.clear()
  await touch('touchCancel')
}

// The order matters: with the mocks gone `visibilityState` is the real one again, and only then
// does the event make listeners read it. A finger left down by a failed test would otherwise still
// be touching in the next one.
afterEach(async () => {
  vi.restoreAllMocks()
  document.dispatchEvent(new Event('visibilitychange'))
  if (fingers.size) await loseTouch()
})

/**
 * `number` is the place of the station in the world's records, and tests choose it for how that
 * station behaves. A test passes its own world when it has to disturb or read it before the page
 * opens.
 */
async function openStation(world = newWorld(), number = 2) {
  // A short phone, on which the page scrolls.
  await page.viewport(375, 600)
  const station = (await world.records<MobileStation>('compressors'))[number]!
  await openAs('manager', `${home}/equiptment/equ-detail`, { data: station }, world)
  return { world, station }
}

/**
 * Waits until the password field is gone, so that the caller's next press lands on the panel and
 * not on the dialog.
 */
async function signIn(panel: string) {
  await button(panel).click()
  await page.getByPlaceholder('在此输入用户名').fill('manager')
  await page.getByPlaceholder('在此输入密码').fill('123456')
  await button('确定登录').click()
  await expect.element(page.getByPlaceholder('在此输入密码')).not.toBeInTheDocument()
}

/** What the station was told about its hopper: 1 to rise, 0 to stop. */
const orders = async (world: TestWorld) =>
  (await world.requests('/mobile-station/setMobileStationSetInfo')).map(({ params }) => params.ctrHopperFlippingUp)
/**
 * Compares the whole list from the beginning of the world, so one order too many fails as well as
 * one missing. Asking again after a pause shows that nothing was added meanwhile.
 */
const isTold = (world: TestWorld, ...wanted: unknown[]) =>
  until(async () => expect(await orders(world)).toEqual(wanted))

/**
 * Returns with finger 1 still down and the 1 already received. A test that disturbs the world
 * after this therefore hits the release and not the press.
 */
async function holdUp(world: TestWorld) {
  await signIn('设备操控')
  await press(button('上升'))
  await isTold(world, 1)
}

const signInAs = (accessToken: string) => store.commit('updateLoginModel', { accessToken })
/**
 * The two failures differ in what is known afterwards: without an answer the change may still take
 * effect, while a verdict is the answer of the other side.
 */
const unanswered: RequestError = { errMsg: '请求超时，请稍后重试', lost: 'change' }
const refused: RequestError = { errMsg: '设备不在线', code: 500, isVerdict: true }

// The numbers are places in `underWay`: 0 is the press, 1 the release, 2 the release sent once
// more. With 1, 0, 2 the machine is stopped, then started by the late press, and only the third
// order stops it again. In the last row the press takes effect although its sender is told that it
// failed.
test.each([
  ['in their order', [0, 1, 2], []],
  ['the release first', [1, 0, 2], []],
  ['the release first, and nobody hearing of the press', [1, 0, 2], [0]],
])('a machine whose button was let go stands still, with its orders arriving %s', async (name, arrivals, lost) => {
  let isRunning = false
  const underWay: (() => void)[] = []
  const send = (value: 0 | 1) =>
    new Promise<void>((resolve, reject) => {
      // Read before the push, so the length is this order's own number.
      const isLost = (lost as number[]).includes(underWay.length)
      underWay.push(() => {
        isRunning = value === 1
        if (isLost) reject(unanswered)
        else resolve()
      })
    })
  hold({ id: name, name: '上升', send })()
  for (const order of arrivals) {
    underWay[order]!()
    // Gives `hold` the time to react to the answer. The third order has to be under way before the
    // loop calls for it.
    await wait(0)
  }
  expect(underWay).toHaveLength(3)
  expect(isRunning).toBe(false)
})

test('a press that arrives long after the phone has given it up is ended as well', async () => {
  let isRunning = false
  const send = (value: 0 | 1) => {
    // Either order leaves the machine standing, so once the test sets it running by hand, only
    // another order can bring it to rest. That proves that releases go on after one was already
    // answered.
    isRunning = false
    return value ? Promise.reject(unanswered) : Promise.resolve()
  }
  // Orders are not repeated while nobody is signed in, as the next test shows, so a token is
  // needed here.
  signInAs('token')
  hold({ id: 'stray', name: '上升', send })()
  await wait(100)
  isRunning = true
  await until(() => expect(isRunning).toBe(false))
})

// The first press is accepted and its release refused, so the machine may still be running. The
// second press is refused too, which must not wipe out the open end of the first. Signed out,
// nothing more goes out for 1500 ms; the next token brings the missing 0.
test('an unconfirmed end goes on after a refused press, and after the next sign-in', async () => {
  const sent: number[] = []
  let isReached = true
  const send = (value: 0 | 1) => {
    sent.push(value)
    return isReached ? Promise.resolve() : Promise.reject(refused)
  }
  const holdShortly = async () => {
    const release = hold({ id: 'signed out', name: '上升', send })
    await wait(0)
    isReached = false
    release()
  }
  signInAs('token')
  await holdShortly()
  await holdShortly()
  signInAs('')
  await wait(1500)
  expect(sent).toEqual([1, 0, 1, 0])
  isReached = true
  signInAs('token')
  await until(() => expect(sent).toEqual([1, 0, 1, 0, 0]))
})

// Three holds share one id. The first sends 1 and 0 at once. The second is let go while the first
// is unanswered and sends nothing. The third waits for the answers, and then its 1 must not be
// followed by a repeated 0 of the first, which would stop a button that is still held. Releasing
// twice sends a single 0.
test('a button that is held again waits for its last press, and is not let go by what that still brings', async () => {
  const sent: number[] = []
  const answers: (() => void)[] = []
  const send = (value: 0 | 1) => new Promise<void>((resolve) => (sent.push(value), answers.push(resolve)))
  const command = { id: 'again', name: '上升', send }
  hold(command)()
  hold(command)()
  const release = hold(command)
  expect(sent).toEqual([1, 0])
  answers.forEach((answer) => answer())
  await wait(0)
  expect(sent).toEqual([1, 0, 1])
  release()
  release()
  expect(sent).toEqual([1, 0, 1, 0])
})

/**
 * The property can't be assigned, so its getter is mocked. A mock raises no event by itself, hence
 * the one sent by hand.
 */
const background = () => {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
}
// Except for the first two, these ways of leaving keep the finger down. The panel is changed with
// `click()` on the element because that involves no touch.
test.each<[string, () => unknown]>([
  ['the finger lifts', () => lift()],
  ['the phone takes the touch away', loseTouch],
  ['its page closes', () => pressBack('phone')],
  ['another page covers it', () => openPage(`${home}/equiptment/equ-list`)],
  ['another panel takes its place', () => (button('运行画面').element() as HTMLElement).click()],
  ['the app goes to the background', background],
])('wherever the finger slides, the hopper rises until %s', async (_, leave) => {
  const { world } = await openStation()
  await holdUp(world)
  await slide(200)
  // A browser that took the slide for scrolling would cancel the touch, and a 0 would already be
  // here.
  await isTold(world, 1)
  await leave()
  await isTold(world, 1, 0)
  // The finger that is still down goes up only now, and this late lift must not send a second 0.
  if (fingers.size) await lift()
  await wait(200)
  await isTold(world, 1, 0)
})

test('the release alone still goes out when the whole app closes', async () => {
  const { world } = await openStation()
  const fetched = vi.spyOn(window, 'fetch')
  await holdUp(world)
  await lift()
  await isTold(world, 1, 0)
  const sent = fetched.mock.calls.filter(([url]) => String(url).includes('setMobileStationSetInfoUp'))
  // A request with `keepalive` may outlive its page. Only the release is sent that way.
  expect(sent.map(([, init]) => init!.keepalive)).toEqual([false, true])
})

test('a browser that cannot keep such a request alive sends the release without', async () => {
  const { world } = await openStation()
  // Taken before the spy is set, or the mock would call itself. A rejected try never gets to the
  // world, so the orders still read 1, 0.
  const { fetch } = window
  vi.spyOn(window, 'fetch').mockImplementation((url, init) =>
    // As Chrome 80 does where a server has to be asked first whether it takes the headers.
    init?.keepalive && Object.keys(init.headers ?? {}).length ? Promise.reject(new TypeError()) : fetch(url, init),
  )
  await holdUp(world)
  await lift()
  await isTold(world, 1, 0)
})

test('neither a tap, a second finger nor a new fault says anything to the machine', async () => {
  const { world, station } = await openStation()
  await signIn('设备操控')
  // Let go at once, this counts as a tap. The exact list [1] after the next press shows that it
  // sent nothing.
  await press(button('下降'))
  await lift()
  await press(button('上升'))
  await isTold(world, 1)
  await press(button('强制后退'), 2)
  // Long enough for a hold to begin, so the silence is not owed to a short touch.
  await wait(500)
  await lift(2)
  await world.add('compressor faults', { mqttEquipmentNo: station.mqttEquipmentNo, faultName: '翻斗未到位' })
  await expect.element(text(/报警名称：翻斗未到位/)).toBeVisible()
  await isTold(world, 1)
  await lift()
  await isTold(world, 1, 0)
})

test('a release overtakes a slow press and follows it again', async () => {
  const { world } = await openStation()
  // Only the press is left without an answer. The release goes out without waiting for it, and
  // once the disturbance ends a second release follows, in case the press arrived last.
  await world.disturb({ path: 'setMobileStationSetInfoUp', silent: true, times: 1 })
  await holdUp(world)
  await lift()
  await isTold(world, 1, 0)
  await world.disturb()
  await isTold(world, 1, 0, 0)
})

test('a release that fails is repeated after the page has closed, and the user is told', async () => {
  const { world } = await openStation()
  await holdUp(world)
  await world.disturb({ path: 'setMobileStationSetInfoUp', status: 503 })
  pressBack('phone')
  await expect.element(text(/“上升”尚未确认停止，正在重试：服务器不可用/)).toBeVisible()
  // The machine belongs to the company in which it was started.
  store.commit('updateCompanyModel', { id: 2, name: '西城环境服务有限公司' })
  // The third order is the first repetition: 1, 0, 0.
  await until(async () => expect((await orders(world)).length).toBeGreaterThan(2))
  // The warning makes way for other messages.
  await expect.element(page.getByRole('status')).not.toBeInTheDocument()
  await world.disturb()
  await expect.element(text('“上升”已停止')).toBeVisible()
  const told = await orders(world)
  await wait(1200)
  expect(await orders(world)).toEqual(told)
  // Repetitions sent after the switch to company 2 must still carry the company of the press.
  const companies = (await world.requests('setMobileStationSetInfoUp')).map(({ headers }) => headers['company-id'])
  expect(new Set(companies)).toEqual(new Set(['1']))
})

test('what a machine has refused to begin is ended once, and nobody is warned of it', async () => {
  const { world } = await openStation(newWorld(), 4)
  await holdUp(world)
  await expect.element(text('设备不在线')).toBeVisible()
  await lift()
  // The release goes out even after a refusal, but it is not repeated in the 1500 ms that follow.
  await isTold(world, 1, 0)
  await wait(1500)
  expect(await orders(world)).toEqual([1, 0])
  await expect.element(text(/尚未确认停止/)).not.toBeInTheDocument()
})

test('a sign-in that was given up opens nothing; one that is refused keeps what was typed', async () => {
  const { world } = await openStation()
  await button('设备操控').click()
  await button('确定登录').click()
  await expect.element(text('请输入用户名')).toBeVisible()
  await page.getByPlaceholder('在此输入用户名').fill('manager')
  await page.getByPlaceholder('在此输入密码').fill('wrong')
  await button('确定登录').click()
  await expect.element(text('登陆失败')).toBeVisible()
  await page.getByPlaceholder('在此输入密码').fill('123456')
  await world.disturb({ path: 'longinVerify', silent: true })
  await button('确定登录').click()
  await button('确定登录').click()
  await button('关闭').click()
  await world.calm()
  // One is for the wrong password and one for the double tap on the right one. The try with empty
  // fields sent none.
  expect(await world.requests('longinVerify')).toHaveLength(2)
  await expect.element(text('设备操作')).not.toBeInTheDocument()

  await button('高级设置').click()
  // Giving up keeps the typed password, while a completed sign-in clears it, as the end of the
  // test shows.
  await expect.element(page.getByPlaceholder('在此输入密码')).toHaveValue('123456')
  await button('确定登录').click()
  await expect.element(page.getByLabelText('循环次数')).toBeVisible()
  // It is asked each time.
  await button('运行画面').click()
  await button('高级设置').click()
  await expect.element(page.getByPlaceholder('在此输入密码')).toHaveValue('')
})

test('set points are sent when all of them are known; a 0 is', async () => {
  const world = newWorld()
  const { id, mqttEquipmentNo } = (await world.records<MobileStation>('compressors'))[1]!
  await openStation(world, 1)
  await signIn('高级设置')
  await expect.element(page.getByLabelText('温度下限')).toHaveValue('0')
  await expect.element(button('保存')).not.toBeInTheDocument()
  // The script's `click()` leaves the focus in the field, so the text must be judged on saving
  // too. Tapping another field then really leaves it, and `1..2` is emptied.
  for (const unreadable of ['', '1..2']) {
    await page.getByLabelText('循环次数').fill(unreadable)
    // Some phones leave the field only when another one is tapped.
    ;(button('保存').element() as HTMLElement).click()
    await expect.element(text('请输入循环次数')).toBeVisible()
    await page.getByLabelText('后退压力').click()
    await expect.element(page.getByLabelText('循环次数')).toHaveValue('')
  }
  const save = async () => {
    await button('保存').click()
    await confirm()
    await expect.element(text('设置成功')).toBeVisible()
  }
  await page.getByLabelText('循环次数').fill('4.5')
  await save()
  // The first request is also the only one, so the unreadable values were never sent. What was
  // typed goes out as the text '4.5', untouched values as the numbers they were.
  const [sent, ...more] = await world.requests('sendMobileStationSetInfo')
  expect(more).toEqual([])
  expect(sent!.params).toMatchObject({ id, mqttEquipmentNo, setCyclesNum: '4.5', setTempLow: 0, setFullTime: 5 })
})

test('set points that a colleague has changed meanwhile stay as they are; without an answer none are sent', async () => {
  const world = newWorld()
  const { id, mqttEquipmentNo } = (await world.records<MobileStation>('compressors'))[1]!
  await openStation(world, 1)
  await signIn('高级设置')
  await page.getByLabelText('循环次数').fill('7')
  // The colleague's change is itself the first request of this kind. A count of one below thus
  // means that the page has sent none, and its own is at place 1.
  await APIMobileStation.sendMobileStationSetInfo({ id, mqttEquipmentNo, setFullTime: 9 })

  await world.disturb({ path: 'getMobileStationSetInfo', status: 503 })
  await button('保存').click()
  await confirm()
  await expect.element(text(/服务器不可用/)).toBeVisible()
  await world.disturb({ path: 'getMobileStationSetInfo', lacks: 'everything' })
  await button('保存').click()
  await confirm()
  await expect.element(text('设备不在线')).toBeVisible()
  expect(await world.requests('sendMobileStationSetInfo')).toHaveLength(1)
  await world.disturb()
  await button('保存').click()
  await confirm()
  await expect.element(text('设置成功')).toBeVisible()
  // The 7 is the user's, the 9 is the colleague's. Sending the values read when the page opened
  // would have undone the latter.
  expect((await sent(world, 'sendMobileStationSetInfo'))[1]).toMatchObject({ setCyclesNum: '7', setFullTime: 9 })
  await expect.element(page.getByLabelText('满载延时')).toHaveValue('9')
})

test('set points that a station may have taken without an answer are shown as it has them', async () => {
  const { world } = await openStation(newWorld(), 1)
  await signIn('高级设置')
  await page.getByLabelText('循环次数').fill('7')
  await world.disturb({ path: 'sendMobileStationSetInfo', lost: true, times: 1 })
  await button('保存').click()
  await confirm()
  await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
  // The values are read again after the unanswered change. Cancelling drops what was typed, so the
  // 7 that remains is the station's own.
  await until(async () => expect(await world.requests('getMobileStationSetInfo')).toHaveLength(4))
  await button('取消').click()
  await expect.element(page.getByLabelText('循环次数')).toHaveValue('7')
})

test('what a station has not reported is unknown and warned of by nobody', async () => {
  const world = newWorld()
  await world.disturb({ path: 'getMobileStationRunInfo', lacks: 'fields' })
  await openStation(world)
  await expect.element(page.getByLabelText('电机未知')).toBeVisible()
  await expect.element(page.getByLabelText('油箱液位')).toHaveValue('')
  // A missing level must not be taken for 0, which would raise this warning.
  await expect.element(text('液位过低')).not.toBeInTheDocument()
  await world.disturb()
  await expect.element(page.getByLabelText('油箱液位')).toHaveValue('72.4')
  // Values stay when the platform is out of reach, and nobody is bothered with it.
  await world.disturb({ path: 'mobile-station', status: 503 })
  // Time for the page to ask again and fail, since the values are refreshed without any action of
  // the user.
  await wait(1200)
  await expect.element(page.getByLabelText('油箱液位')).toHaveValue('72.4')
  await expect.element(page.getByRole('status')).not.toBeInTheDocument()
})

test('an empty record is no new fault', async () => {
  const world = newWorld()
  await world.disturb({ path: 'getMessageRemind', lacks: 'everything' })
  await openStation(world)
  // Waits for a second request, because the absence of the message would prove nothing before the
  // first empty answer has been dealt with.
  await until(async () => expect((await world.requests('getMessageRemind')).length).toBeGreaterThan(1))
  await expect.element(text('故障提示')).not.toBeInTheDocument()
})

test('a fault is told once, however late, and is handled although nobody has said that it waits', async () => {
  const world = newWorld()
  const station = (await world.records<MobileStation>('compressors'))[0]!
  const [fault] = await world.records<{ id: string; faultName: string }>('compressor faults')
  // The reminder comes late and the count never answers, so neither the message nor the handling
  // below may depend on that count.
  await world.disturb({ path: 'getMessageRemind', delay: 1500 }, { path: 'getFaultCount', silent: true })
  await openStation(world, 0)
  await expect.element(text(`报警名称：${fault!.faultName}`)).toBeVisible()
  await button('知道了').click()

  await world.add('compressor faults', {
    mqttEquipmentNo: station.mqttEquipmentNo,
    isTold: true,
    faultName: '新的故障',
  })
  openPage(`${home}/equiptment-alarm/equ-alarm-record`)
  await expect.element(text('新的故障')).toBeVisible()
  await button('详情').first().click()
  await button('已处理').click()
  await confirm()
  await expect.element(text('提交成功')).toBeVisible()
  await expect.element(button('忽略')).not.toBeInTheDocument()
  pressBack('phone')
  await expect.element(text('已处理').nth(1)).toBeVisible()
  expect((await world.records<{ feedbackState: number }>('compressor faults'))[0]!.feedbackState).toBe(1)
})

test('stations that could not be refreshed stay in their list', async () => {
  const { world } = await openAs('manager', `${home}/equiptment/equ-list`)
  const [station] = await world.records<MobileStation>('compressors')
  await expect.element(text(station!.assetName!)).toBeVisible()
  await world.disturb({ path: 'mobile-station/app-page', status: 503 })
  await button('刷新').click()
  await expect.element(text(/服务器不可用/)).toBeVisible()
  // The station must not only still be drawn after the failed refresh but also open its details.
  await text(station!.assetName!).click()
  await expect.element(text('设备详情')).toBeVisible()
})
