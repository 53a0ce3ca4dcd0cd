/*
 * Drives the gate pages: opening at a tap, registering a vehicle at a way in, the cameras and the
 * filter of the records. What was really opened is judged by the sendGateCommand requests, not by
 * the messages on the page. Many tests hold back or fail an answer with world.disturb, act in the
 * meantime and then let it through, so the order of these steps is what they test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { onMenuClick } from '@/common/menu'
import { dayRange, today } from '@/common/period'
import { APIBarrierManager, type Gate } from '@/network/apis/barrier-manager'
import { openPage, pressBack } from '@/runtime'
import { settings } from '@/settings'
import { button, confirm, openAs, text } from './app'
import { showCode } from './pictures'
import { newWorld, until, type TestWorld } from './platform'

const home = '/pages/subpages/barrier-manager'
const commands = async (world: TestWorld) => (await world.requests('sendGateCommand')).map(({ params }) => params)

// The settings are shared by the tests, so a player named in one would still be there in the next.
afterEach(() => void (settings.cameraPlayer = ''))

/**
 * Plays a finger that moves 300 pixels down, from 100 to 400. The entries keep the order in which
 * they are written, so start, move and end arrive in turn.
 */
function pullDown() {
  const list = document.querySelector('.van-pull-refresh__track')!
  for (const [type, clientY] of Object.entries({ touchstart: 100, touchmove: 400, touchend: 400 })) {
    const touch = new Touch({ identifier: 1, target: list, clientX: 100, clientY })
    list.dispatchEvent(new TouchEvent(type, { touches: [touch], bubbles: true, cancelable: true }))
  }
}

test('a way out opens at once, also when nobody can say whose vehicle stands there, and is written down', async () => {
  const { world } = await openAs('manager', `${home}/remote-open/equ-list`)
  await button('远程开闸').first().click()
  await expect.element(text('开闸成功')).toBeVisible()
  // The plate can't be read any more and the reload of the list stays without an answer, so the
  // gate has to open from what is already shown.
  await world.disturb({ path: 'getDeviceCarNo', status: 503 }, { path: 'findGateAndEzvizDeviceList', silent: true })
  // The old message has to go first, or the next check for it would pass without a second opening.
  await expect.element(text('开闸成功')).not.toBeInTheDocument()
  pullDown()
  await expect.element(page.getByText('加载中...').first()).toBeVisible()
  // Taken as a plain element, so that both clicks follow at once, without the waiting that a
  // locator does before each.
  const open = button('远程开闸').first().element() as HTMLElement
  open.click()
  open.click()
  await expect.element(text('开闸成功')).toBeVisible()
  const [first, ...others] = await commands(world)
  expect(first).toMatchObject({ assetId: 'gate1', carNo: expect.stringMatching(/^东A/), operateSource: 'APP' })
  // One more command, not two: the double tap counts once. It is the same as the first but without
  // a plate.
  expect(others).toEqual([{ ...first, carNo: '' }])

  await button('开闸记录').click()
  await expect.element(page.getByRole('heading', { name: '无', exact: true }).first()).toBeVisible()
  await expect.element(page.getByRole('heading', { name: String(first!.carNo) }).first()).toBeVisible()
})

test('at a way in the vehicle is registered first, and a late plate replaces nothing that was typed', async () => {
  const world = newWorld()
  // Set before the page opens, so that the plate is still on its way while the form is filled in.
  await world.disturb({ path: 'getDeviceCarNo', silent: true })
  await openAs('manager', `${home}/remote-open/equ-list`, {}, world)
  await button('远程开闸').nth(2).click()
  await confirm()
  await page.getByLabelText('车牌号').fill('东B·1')
  // Typing and clearing again leaves the field empty on purpose; the late plate must respect that
  // too.
  await page.getByLabelText('车牌号').fill('')
  await page.getByLabelText('车主姓名').fill('张三')
  await until(async () => expect(await world.requests('getDeviceCarNo')).toHaveLength(1))
  await world.calm()
  await expect.element(page.getByLabelText('车牌号')).toHaveValue('')
  // The question that was confirmed led to the form, and nothing has been opened yet.
  expect(await commands(world)).toEqual([])

  // The list below has buttons of the same name; the last one belongs to the form.
  await button('远程开闸').last().click()
  await confirm()
  await expect.element(text('开闸成功')).toBeVisible()
  expect(await commands(world)).toEqual([
    { assetId: 'gate3', carNo: '', driverName: '张三', phone: '', remark: '', operateSource: 'APP' },
  ])
})

test('the next vehicle at a way in has a plate and a driver of its own', async () => {
  const world = newWorld()
  const [plate, driver] = [page.getByLabelText('车牌号'), page.getByLabelText('车主姓名')]
  const open = async (question: string) => {
    await button('远程开闸').last().click()
    await expect.element(page.getByRole('dialog')).toHaveTextContent(question)
    await confirm()
    await expect.element(text('开闸成功')).toBeVisible()
    await expect.element(driver).toHaveValue('')
    await expect.element(text('开闸成功')).not.toBeInTheDocument()
  }
  // Replaces the lookup itself, so that each step can decide which vehicle stands at the gate.
  const read = vi.spyOn(APIBarrierManager, 'getDeviceCarNo')
  const stands = (data: string) => read.mockResolvedValue({ code: 0, msg: '', data })
  stands('东A·10001')
  await openAs('manager', `${home}/remote-open/register`, { data: { assetId: 'gate3', gateName: '南门' } }, world)
  await expect.element(plate).toHaveValue('东A·10001')
  await driver.fill('张三')
  // The form still shows 东A·10001, but nobody typed it. The plate is read again at the tap, so the
  // command carries 东A·10002 with 张三.
  stands('东A·10002')
  await open('车牌号：东A·10002')
  stands('东A·10003')
  // A typed plate wins over the 东A·10003 that is read.
  await plate.fill('东B·99999')
  await driver.fill('李四')
  await open('车牌号：东B·99999')
  // Without a reading and without typing, the question names no plate and the command goes out
  // with empty values.
  read.mockRejectedValue(new Error())
  await open('是否开闸？')
  expect((await commands(world)).map(({ carNo, driverName }) => [carNo, driverName])).toEqual([
    ['东A·10002', '张三'],
    ['东B·99999', '李四'],
    ['', ''],
  ])
})

test('the gate that was tapped is opened, also when the list changes under the question', async () => {
  const { world } = await openAs('manager', `${home}/remote-open/equ-list`)
  await expect.element(button('远程开闸').nth(1)).toBeInTheDocument()
  const name = document.querySelectorAll('article h3')[1]!.textContent
  await world.add('gates', { gateName: '新道闸', inOutType: 1 })
  // Holds the reload back, so that the list changes only after the question has been opened for
  // the second gate.
  await world.disturb({ path: 'findGateAndEzvizDeviceList', silent: true })
  pullDown()
  await button('远程开闸').nth(1).click()
  await world.disturb()
  await expect.element(text('新道闸')).toBeInTheDocument()
  await confirm()
  await expect.element(text('道闸名称')).toBeVisible()
  // The form has to name the gate that was tapped, whichever now stands in its place in the list.
  expect(text('道闸名称').element().closest('.form-row')!.textContent).toContain(name)
})

/** What is said when the late answers come. */
async function hearMessages(world: TestWorld) {
  // Lifts all disturbances, which lets the answers held back arrive.
  await world.disturb()
  const said = new Set<string>()
  // Looks every 100 ms for 600 ms and collects the different texts, because a message may be gone
  // again before a single look.
  for (const end = Date.now() + 600; Date.now() < end; await new Promise((resolve) => setTimeout(resolve, 100)))
    said.add(document.querySelector('.message')?.textContent ?? '')
  return [...said].join()
}

test.each(['sent', 'left'])('a plate that could not be read says nothing once the form was %s', async (end) => {
  const { world } = await openAs('manager', `${home}/remote-open/equ-list`)
  // The lookup is held back and fails when it is let go, by which time the form has been sent or
  // left.
  await world.disturb({ path: 'getDeviceCarNo', silent: true, status: 503, times: 1 })
  await button('远程开闸').nth(1).click()
  await confirm()
  await expect.element(page.getByLabelText('车牌号')).toBeVisible()
  if (end === 'left') pressBack('phone')
  // After going back, the first gate of the list is opened, which asks nothing; otherwise the
  // form's own button is pressed and its question confirmed.
  await button('远程开闸')[end === 'left' ? 'first' : 'last']().click()
  if (end === 'sent') await confirm()
  await expect.element(text('开闸成功')).toBeVisible()
  expect(await hearMessages(world)).not.toContain('503')
})

test('whoever has left the form while the plate was read is not asked about its gate any more', async () => {
  const { world } = await openAs('manager', `${home}/remote-open/register`, { data: { assetId: 'gate3' } })
  await expect.element(page.getByLabelText('车牌号')).not.toHaveValue('')
  await world.disturb({ path: 'getDeviceCarNo', silent: true })
  await button('远程开闸').click()
  // The first lookup came with the page, the second with the tap. Only when that one is under way
  // does leaving the form test anything.
  await until(async () => expect(await world.requests('getDeviceCarNo')).toHaveLength(2))
  pressBack('phone')
  await world.calm()
  expect(page.getByRole('dialog').elements()).toEqual([])
})

test('types that could not be loaded are only missed where they were asked for', async () => {
  const { world } = await openAs('manager', `${home}/remote-open/equ-list`)
  await world.disturb({ path: 'findTypeByExtend', status: 503 })
  await button('全部').click()
  await expect.element(text(/503/)).toBeVisible()
  // Waits for the first message to go, so that the second part can't hear it again.
  await expect.element(text(/503/)).not.toBeInTheDocument()
  await world.disturb({ path: 'findTypeByExtend', silent: true, status: 503 })
  await button('全部').click()
  // The records are opened while the types are still on their way; their failure then concerns
  // nobody on this page.
  await button('开闸记录').click()
  expect(await hearMessages(world)).not.toContain('503')
})

test('a scanned code reaches the platform as it was read', async () => {
  const { world } = await openAs('manager', '/pages/home/my-to-do-list/my-to-do-list')
  // Full of characters that mean something in an address. Decoded once too often, %2F would become
  // a slash, and the last % would be an error.
  const code = 'A&type=1#50%2F100%'
  await showCode(code)
  await onMenuClick({ component: 'pages/subpages/barrier-manager/', path: 'remote-open/scan-unlock' } as never)
  await until(async () => expect(await world.requests('findGateAndEzvizDeviceList')).toHaveLength(1))
  expect((await world.requests('findGateAndEzvizDeviceList'))[0]!.params).toMatchObject({ assectId: code })
})

test('cameras play while their gate is in view; a gate without one says so', async () => {
  await openAs('manager', `${home}/remote-open/equ-list`)
  // A video counts as playing while it has a source; it is named by the heading of its gate.
  const playing = () =>
    [...document.querySelectorAll<HTMLVideoElement>('video[src]')].map(
      (video) => video.closest('article')!.querySelector('h3')!.textContent,
    )
  await until(() => expect(playing().length).toBeGreaterThan(0))
  const first = playing()
  // At most three play at the start. After scrolling to the seventh gate none of these may go on,
  // and on another page none at all.
  expect(first.length).toBeLessThan(4)
  document.querySelectorAll('article')[6]!.scrollIntoView()
  await until(() => expect(playing().length).toBeGreaterThan(0))
  await until(() => expect(playing().filter((gate) => first.includes(gate))).toEqual([]))
  await expect.element(text('设备离线').first()).toBeInTheDocument()
  await button('开闸记录').click()
  await until(() => expect(playing()).toEqual([]))
})

test('a camera of a cloud service plays with the player that the settings name, and only with it', async () => {
  const world = newWorld()
  // The same clip on the test server, under a scheme that the browser can't play by itself.
  const liveAddress = `${world.address.replace('http:', 'cloud:')}/server-video/live/clip.mp4`
  const watch = () =>
    openAs(
      'manager',
      '/pages/subpages/board/asset-manager-board/asset-video-play/asset-video-play',
      { data: { accessToken: 'at.1', liveAddress } },
      world,
    )
  await page.viewport(360, 640)
  await watch()
  await expect.element(text('该摄像头的视频无法在此播放')).toBeVisible()

  // The same page is opened again in the same world; the player named in the settings is all that
  // differs.
  settings.cameraPlayer = `${world.address}/server-video/player.js`
  await watch()
  const video = () => document.querySelector<HTMLVideoElement>('video[src]')
  // Above 1 means that at least the current frame has been loaded.
  await until(() => expect(video()?.readyState).toBeGreaterThan(1))
  expect([video()!.width, video()!.height]).toEqual([360, 240])
  // The access token handed to the page has to reach the video request, and the clip is asked for
  // once.
  expect((await world.requests('clip.mp4')).map(({ params }) => params)).toEqual([{ token: 'at.1' }])
  openPage(`${home}/entry-exit/records`)
  await until(() => expect(video()).toBeNull())
})

// The facility is stored as JSON text. An object gives its name, or a dash if it has none; an
// empty array gives a dash too. 12 is valid JSON but no object, so it is shown as it stands.
test.each([
  ['{"name":"北门"}', '北门'],
  ['{"id":1}', '-'],
  ['[]', '-'],
  ['12', '12'],
])('a facility that is written %s is called %s', async (stationName, shown) => {
  const world = newWorld()
  // gateCode is no field of Gate, so the type is widened for it; it is what the page's code
  // parameter finds the gate by.
  await world.add('gates', { gateCode: 'one', stationName } satisfies Partial<Gate> & { gateCode: string })
  await openAs('manager', `${home}/remote-open/equ-list`, { code: 'one' }, world)
  await expect.element(text(`环卫设施：${shown}`)).toBeVisible()
})

test('a filter keeps the day; backing out of it changes nothing', async () => {
  const { world } = await openAs('manager', `${home}/entry-exit/records`)
  const asked = async () => (await world.requests('findGateInOutRecordList')).map(({ params }) => params)
  await button('筛选').click()
  await page.getByLabelText('车牌号').fill('东A')
  pressBack('phone')
  await button('筛选').click()
  await expect.element(page.getByLabelText('车牌号')).toHaveValue('')
  await page.getByLabelText('车牌号').fill('东A')
  await button('重置').click()
  await page.getByRole('radio', { name: '社会车辆' }).click()
  await button('确定').click()
  // One request came with the page and one with 确定. Backing out of the filter has asked for
  // nothing.
  await until(async () => expect(await asked()).toHaveLength(2))
  // The reset has cleared the plate but not the day, and 社会车辆, chosen after it, goes out as '0'.
  expect((await asked())[1]).toMatchObject({ dateRange: dayRange(today()), pageSize: 10, carNo: '', ftSysCar: '0' })
  await expect.element(text('车辆识别结果：系统内车辆')).not.toBeInTheDocument()
})
