/*
 * Exercises the pages that watch vehicles: live map, track playback, vehicle tree, cameras, alarms
 * and vehicle profile, plus some of the helpers beneath them. Page tests start with `openAs`,
 * sometimes on a `world` that was told beforehand to fail, stay silent or answer with nothing, and
 * then compare the screen with the requests received. `openPage` puts a further page on top of the
 * one that is open, so elements and request counts of the earlier page still matter. Camera
 * addresses, alarm rows and the status component are checked directly, without opening a page.
 * Composables run in effect scopes that are stopped after each test.
 */
import dayjs from 'dayjs'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createApp, effectScope } from 'vue'
import { playFlv } from '@/components/media/flv-player'
import WorkStatus from '@/pages/subpages/car-manager/components/car-work-control-status.vue'
import { alarmRows } from '@/pages/subpages/car-manager/js/alarm-rows'
import { connectHub } from '@/pages/subpages/car-manager/js/hub'
import { useCameras } from '@/pages/subpages/car-manager/js/use-cameras'
import {
  accountVendor,
  hubVendor,
  socketVendor,
  standardVendor,
} from '@/pages/subpages/car-manager/js/vendor-addresses'
import { APICar } from '@/network/apis/car'
import { openPage } from '@/runtime'
import { pressBack } from '@/runtime/stack'
import { button, confirm, openAs, text } from './app'
import { newWorld, sent, until } from './platform'

const home = '/pages/subpages/car-manager'
const live = `${home}/car-work-control/car-work-control`
const playback = `${home}/car-track-playback/car-track-playback`
/**
 * The Swedish locale writes dates as YYYY-MM-DD, and does so in local time, whereas an ISO string
 * would give the day in UTC.
 */
const today = new Date().toLocaleDateString('sv')
/**
 * Plates follow from the number: `car1` is 东A·10003, `car2` is 东A·10006 and `car7` is 东A·10021.
 * `lineWorkType` decides between collection points and roads on the live map; 4 stands for a
 * collecting vehicle in the first test below.
 */
const target = (number: number, lineWorkType = 28) => ({
  assetId: `car${number}`,
  carNo: `东A·${10_000 + number * 3}`,
  deviceNum: `GPS${number}`,
  lineWorkType,
  typeNum: 28,
  workDayStr: today,
})

/**
 * Throws on reading `max` while no slider is on the page, so it belongs inside `until` when the
 * page may still be loading.
 */
const slider = () => document.querySelector<HTMLInputElement>('input[type=range]')!

const scopes: ReturnType<typeof effectScope>[] = []
// `splice(0)` empties the list while handing over its content, so a scope that a test has stopped
// through the same call is not met again here.
afterEach(() => scopes.splice(0).forEach((scope) => scope.stop()))
/**
 * Runs a composable outside a component. Its effects and clean-up handlers attach to the scope,
 * and stopping that scope plays the part of leaving the page.
 */
function within<T>(run: () => T): T {
  const scope = effectScope()
  scopes.push(scope)
  return scope.run(run)!
}

describe('maps', () => {
  // Works only while `car1` is being watched, because the button that opens the tree carries the
  // plate of the current vehicle. The entry in the tree is matched by pattern, as its name may
  // hold more than the plate.
  async function changeTo(number: string) {
    await button('东A·10003').click()
    await page.getByRole('searchbox').fill(number)
    await button(new RegExp(`东A·${number}`)).click()
    await button('确定').click()
  }

  test('only collecting vehicles have points, only the others have roads', async () => {
    const { world } = await openAs('captain', live, { data: target(7, 4) })
    await expect.element(text('只显示该车辆排班点位')).toBeVisible()
    await until(async () => expect(await world.requests('getCollectPointInfo')).toHaveLength(1))
    expect(await world.requests('stretch/listByAssetId')).toHaveLength(0)
    openPage(live, { data: target(1) })
    await until(async () => expect(await world.requests('stretch/listByAssetId')).toHaveLength(1))
    // Counts cover the whole test, so the one request left here is that of the collecting vehicle;
    // the second page added none.
    expect(await world.requests('getCollectPointInfo')).toHaveLength(1)
  })

  test('what comes late for the vehicle before is not drawn for the next one', async () => {
    const world = newWorld()
    // With `times: 1` only the first request of each path is held back, which is the one for
    // `car1`. The requests for 东A·10006 are answered normally.
    await world.disturb(
      { path: 'getCarGpsRecord1', times: 1, silent: true },
      { path: 'getCarWorkSituation', times: 1, silent: true },
    )
    await openAs('captain', live, { data: target(1) }, world)
    await changeTo('10006')
    // Reads the labels of all markers, so a leftover marker of the earlier vehicle would show up
    // as a second entry.
    const plates = () => [...document.querySelectorAll('.map-mover span')].map((label) => label.textContent)
    await until(() => expect(plates()).toEqual(['东A·10006']))
    await world.calm()
    // The second look is the one that counts: a late answer could still add the old vehicle to a
    // map that was right a moment ago.
    expect(plates()).toEqual(['东A·10006'])
  })

  test('another vehicle is watched as the one before', async () => {
    await openAs('captain', playback, { data: target(1) })
    await button('卫星图').click()
    // This tab is opened before the change and not again after it, so finding the plate below also
    // proves that the tab was kept.
    await page.getByRole('tab', { name: '车辆基本信息' }).click()
    await button('速度：1X').click()
    await text('3X').click()
    await changeTo('10006')
    await expect.element(text(/车牌号: ?东A·10006/)).toBeVisible()
    await expect.element(button('速度：3X')).toBeVisible()
    await expect.element(button('卫星图')).toHaveAttribute('aria-pressed', 'true')
  })

  test('the live map asks again when it comes back into view', async () => {
    const { world } = await openAs('captain', live, { data: target(1) })
    // Expects an exact total since the test began, so a superfluous request fails it just as a
    // missing one does.
    const asked = (times: number) =>
      until(async () => expect(await world.requests('getCarGpsRecord1')).toHaveLength(times))
    await asked(1)
    openPage('/pages/message/message-detail')
    // The message page has to be there before going back, or the step back could hit the map
    // itself.
    await until(() => expect(document.querySelector('[data-path$="message-detail"] .app-page')).not.toBeNull())
    pressBack('phone')
    await asked(2)
  })

  test('a live map that is open past midnight shows the new day, and the vehicle where it was', async () => {
    const { world } = await openAs('captain', live, { data: target(1) })
    await until(() => expect(document.querySelector('.map-mover')).not.toBeNull())
    const tomorrow = dayjs().add(1, 'day').startOf('day')
    // From here on the platform answers without positions, so a marker that is still visible at
    // the end must have been kept from before midnight.
    await world.disturb({ path: 'getCarGpsRecord1', code: 0 })
    // Only `Date` is replaced. Timers go on in real time, which the page's polling and `until`
    // both depend on. The clock stands at five seconds past midnight, while the request must begin
    // at 00:00:00.
    vi.useFakeTimers({ toFake: ['Date'], now: tomorrow.add(5, 'second').valueOf() })
    try {
      await until(async () => {
        const asked = await world.requests('getCarGpsRecord1')
        // Earlier requests still carry the old day, so only the latest one is looked at.
        expect(asked[asked.length - 1]!.params.startTime).toBe(tomorrow.format('YYYY-MM-DD HH:mm:ss'))
      })
    } finally {
      // Has to happen even when the check fails, otherwise the tests that follow would run with
      // tomorrow's date.
      vi.useRealTimers()
    }
    expect(document.querySelector('.map-mover')).not.toBeNull()
  })

  test('a day without a way shows where the vehicle was last seen; one that failed can be asked for again', async () => {
    const world = newWorld()
    // The first request for the track fails, which brings up the retry button, and those after it
    // come back empty. The first request for the last position fails as well, so the marker at the
    // end can only stem from a later attempt.
    await world.disturb(
      { path: 'getCarGpsRecord1', code: 500, times: 1 },
      { path: 'getCarGpsRecord1', code: 0 },
      { path: 'carMonitorDetail', code: 500, times: 1 },
    )
    await openAs('captain', playback, { data: target(1) }, world)
    await button('加载失败，点击重试').click()
    await button('播放').click()
    await expect.element(text('暂无数据')).toBeVisible()
    await until(() => expect(document.querySelector('.map-mover')).not.toBeNull())
  })

  test('the live map shows where a vehicle was last seen that has not moved today, and says so', async () => {
    const { world } = await openAs('captain', live, { data: target(1) })
    await until(() => expect(document.querySelector('.map-mover')).not.toBeNull())
    // The last known position is a fallback and must not be asked for while today's track supplies
    // one.
    expect(await world.requests('carMonitorDetail')).toHaveLength(0)
    await world.disturb({ path: 'getCarGpsRecord1', code: 0 })
    openPage(live, { data: target(2) })
    await expect.element(text('今日暂无定位，显示最后位置')).toBeVisible()
    // Two markers, because the page of `car1` still lies beneath that of `car2`.
    await until(() => expect(document.querySelectorAll('.map-mover')).toHaveLength(2))
    // Now the track and the last position are both empty, so there is nothing to draw and the page
    // has to say that.
    await world.disturb({ path: 'getCarGpsRecord1', code: 0 }, { path: 'carMonitorDetail', code: 0 })
    openPage(live, { data: target(3) })
    await expect.element(text('暂无定位')).toBeVisible()
  })

  test('nothing is claimed about a vehicle whose terminal is unknown', async () => {
    await openAs('captain', playback, { data: { ...target(1), deviceNum: undefined } })
    await expect.element(text('行驶总里程-')).toBeVisible()
    // A distance of 0km would state that the vehicle stood still, which nobody knows without its
    // terminal. The dash is already on screen, so a single look suffices.
    expect(text(/0km/).elements()).toHaveLength(0)
    // The tree knows it.
    await changeTo('10003')
    await expect.element(text(/行驶总里程\d/)).toBeVisible()
  })

  test('a collection point shows what the map knows of it, or else asks for it', async () => {
    const path = `${home}/car-work-control-point-info/car-work-control-point-info`
    const inOutRecord = [{ carNo: '东A·10021', inTime: `${today} 08:10:05`, stopTime: 150 }]
    const { world } = await openAs('captain', path, { data: { planCollectionCount: 3, inOutRecord } })
    // The cells of the row read as one string: the plate, the time of entry without its date, a
    // dash for the time of leaving, which the record lacks, and the stay of 150 minutes.
    await expect.element(page.getByRole('row').last()).toHaveTextContent('东A·1002108:10:05-150min')
    await expect.element(text('要求次数：3次')).toBeVisible()
    const [site] = await world.records<{ id: string; equipmentName: string }>('sites')
    // Only an id is handed over this time, so the page must fetch the rest. It knows no vehicle
    // either, and then sends `-1` as `assetId`.
    openPage(path, { id: site!.id })
    await expect.element(text(new RegExp(site!.equipmentName))).toBeVisible()
    const [asked] = await world.requests('getWorkSanitation')
    expect(asked!.params).toMatchObject({ id: site!.id, assetId: '-1' })
  })

  test('recordings that could not be listed are not said to be missing; those that lack their end are listed', async () => {
    const world = newWorld()
    // The first listing fails and must offer a retry; the next one succeeds with records that have
    // gaps, which must still be shown.
    await world.disturb({ path: 'getPlayUrl', code: 500, times: 1 }, { path: 'getPlayUrl', lacks: 'fields' })
    await openAs('captain', live, { data: target(1) }, world)
    await page.getByRole('tab', { name: '视频监控记录' }).click()
    await button('加载失败，点击重试').click()
    await expect.element(button('查看').first()).toBeVisible()
  })

  test('a short phone shows the way clear of what lies over the map', async () => {
    await page.viewport(320, 568)
    try {
      await openAs('captain', playback, { data: target(1) })
      const box = (selector: string) => document.querySelector(selector)?.getBoundingClientRect()
      // `until` returns what its callback returns, so the box of the marker is measured once it
      // exists and then compared with the covers.
      const vehicle = await until(() => {
        const found = box('.map-mover img')
        expect(found).toBeDefined()
        return found!
      })
      expect(box('.map-page__stage')!.height).toBeGreaterThan(568 / 2)
      for (const cover of document.querySelectorAll('[data-cover] > *')) {
        const { left, top, right, bottom } = cover.getBoundingClientRect()
        // Two boxes are apart if one lies wholly beyond an edge of the other. The comparisons are
        // strict, so boxes that merely touch count as overlapping.
        const isClear = left > vehicle.right || right < vehicle.left || top > vehicle.bottom || bottom < vehicle.top
        expect(isClear).toBe(true)
      }
    } finally {
      // The size of the viewport outlives the test, so it is set back even after a failure.
      await page.viewport(375, 812)
    }
  })
})

// Runs the same course on two pages. `count` tells how much of the old result is visible: the
// length of the slider for the track, the number of 查看 buttons for the recordings.
test.each([
  ['track', 'getCarGpsRecord1', playback, { data: target(1) }, () => Number(slider().max)],
  [
    'recordings',
    'getPlayUrl',
    `${home}/car-control-video-list/car-control-video-list`,
    { data: { assetId: 'car1', name: '东A·10003' }, date: today },
    () => button('查看').elements().length,
  ],
])(
  'the %s of another span of time are gone before the answer comes, and when it fails',
  async (_, path, address, params, count) => {
    const { world } = await openAs('captain', address, params)
    await until(() => expect(count()).toBeGreaterThan(0))
    // The first change of span gets no answer for now, the second gets an error. Both rules start
    // only after the page has loaded its first result.
    await world.disturb({ path, silent: true, times: 1 }, { path, code: 500 })
    // The button is found by the end of its name, which looks like a span of time: 00:00-23:59
    // matches through 0-23:59.
    const narrow = async () => {
      await button(/\d-\d\d:\d\d$/).click()
      await button('确定').click()
    }
    await narrow()
    // The old result has to vanish while the answer is still outstanding, or it would pass for
    // that of the new span.
    await until(() => expect(count()).toBe(0))
    await narrow()
    await expect.element(button('加载失败，点击重试')).toBeVisible()
    expect(count()).toBe(0)
  },
)

test('the vehicle tree keeps groups while searching, and the mark on another day', async () => {
  await openAs('captain', `${home}/car-work-control-car-list/car-work-control-car-list`, { from: 2 })
  await expect.element(button(/东城项目部/)).toBeVisible()
  const vehicles = page.getByRole('button', { name: /东A/ })
  // The groups start closed, so no vehicle is listed until a search or an opened group reveals it.
  expect(vehicles.elements()).toHaveLength(0)
  await page.getByRole('searchbox').fill('10006')
  await expect.element(vehicles).toHaveLength(1)
  await vehicles.click()
  await page.getByRole('searchbox').fill('')
  // Emptying the search closes the groups again, though the vehicle tapped meanwhile remains
  // marked.
  await expect.element(vehicles).toHaveLength(0)
  await button(/年\d+月\d+日/).click()
  await confirm()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await button('确定').click()
  // The vehicle was tapped before the search was emptied and the day confirmed, so its plate
  // appearing here shows that the mark outlived both.
  await expect.element(button(/东A·10006/)).toBeVisible()
})

describe('cameras', () => {
  // Channel 3 makes the counting visible: the standard vendor counts from 0 and gets 2, the others
  // get 3.
  const camera = { equipmentNo: 'T1', channelNo: 3 }
  // The clip crosses midnight. The standard vendor takes the day from the start and both times as
  // seconds of a day: 23:50 becomes 23 × 3600 + 50 × 60 = 85800, and 00:10 becomes 600.
  const clip = { startTime: '2026-03-04 23:50:00', stopTime: '2026-03-05 00:10:00' }
  // The blank in the user name shows that it is encoded, as `a%20b`, before it enters an address.
  const account = ['v.example', 'a b', 'digest']
  // The session `$&` has a special meaning in the replacement text of `String.replace`, where it
  // would insert the match; it must arrive literally, and only in the first empty `jsession=`.
  // Expected epoch seconds are computed with `Date.parse`, which reads a date and time without a
  // zone as local, so the rows hold in any time zone.
  test.each([
    [
      standardVendor.search('v.example', 'tok', camera, clip),
      'http://v.example:8088/StandardApiAction_getVideoFileInfo.action?DevIDNO=T1&LOC=1&CHN=2&YEAR=2026&MON=03&DAY=04&RECTYPE=-1&FILEATTR=2&BEG=85800&END=600&ARM1=0&ARM2=0&RES=0&STREAM=0&STORE=0&jsession=tok',
    ],
    [standardVendor.file('http://x?jsession=&next=jsession=', '$&'), 'http://x?jsession=$&&next=jsession='],
    [
      standardVendor.live('v.example', 'tok', camera),
      'http://v.example:6604/3/3?AVType=1&jsession=tok&DevIDNO=T1&Channel=2&Stream=1',
    ],
    [
      socketVendor.recorded(account, 'uuid', camera, clip),
      'ws://v.example:9988/his_tmn_play/a%20b*digest/uuid/_T1/3/2/0/1/0/0/260304235000/260305001000',
    ],
    [socketVendor.live(account, 'uuid', camera), 'ws://v.example:9988/real_play/a%20b*digest/uuid/_T1/3/1'],
    [
      accountVendor.login(['https://v.example', 'a b', 'digest']),
      'https://v.example/basic_api/v1/login?userName=a%20b&password=digest',
    ],
    [
      accountVendor.recorded('https://v.example', camera, clip),
      `https://v.example/web_api/v1/media/history_video?vehicleNo=T1&channelNo=3&startTime=${Date.parse('2026-03-04T23:50') / 1000}&endTime=${Date.parse('2026-03-05T00:10') / 1000}&mediaType=2`,
    ],
    [
      accountVendor.stop('https://v.example', camera),
      'https://v.example/web_api/v1/media/ctrl_history_video?vehicleNo=T1&channelNo=3&ctrlType=2',
    ],
    [hubVendor.recorded('10.0.0.1', camera), 'ws://10.0.0.1:7072/websocket/T1_3.video'],
    [hubVendor.live('10.0.0.1', camera), 'ws://10.0.0.1:7070/websocket/T1_3.video'],
  ])('%s', (address, expected) => expect(address).toBe(expected))

  test('a late stream is ended instead of played; the watched one ends with the page', async () => {
    // Keeps the resolver of the latest request for each channel, so the test decides when, and in
    // which order, streams arrive.
    const answers = new Map<unknown, (stream: object) => void>()
    const ended: unknown[] = []
    const cameras = within(useCameras)
    const open = (channel: unknown) => new Promise<never>((resolve) => answers.set(channel, resolve as never))
    const answer = async (channel: string) => {
      answers.get(channel)!({ url: channel, end: () => ended.push(channel) })
      // A timeout of zero runs after the pending promise callbacks, so `cameras` has dealt with
      // the stream before anything is checked.
      await new Promise((resolve) => setTimeout(resolve))
    }
    // `start` already has 'one' opened, and the choice of 'two' overtakes it. When 'one' arrives
    // it is ended at once and never becomes the current stream.
    cameras.start(['', 'one', 'two'], { open })
    cameras.choose(2)
    await answer('one')
    expect([cameras.stream, ended]).toEqual([undefined, ['one']])
    await answer('two')
    expect(cameras.stream?.url).toBe('two')
    // Going back ends 'two' and asks for 'one' afresh. That request is still open when the scope
    // stops, so its stream must be ended on arrival, although nobody is left to watch.
    cameras.choose(1)
    expect(ended).toEqual(['one', 'two'])
    scopes.splice(0).forEach((scope) => scope.stop())
    await answer('one')
    expect(ended).toEqual(['one', 'two', 'one'])
  })

  test('a camera that could not be reached can be tried again', async () => {
    const data = { assetId: 'car1', name: '东A·10003', deviceNum: 'GPS1', videoStatus: 1 }
    const world = newWorld()
    // Without `times` the failure lasts until `disturb()` is called with no rules, which happens
    // before the retry.
    await world.disturb({ path: 'getLiveUrl', code: 500 })
    await openAs('captain', `${home}/car-control-video-real/car-control-video-real`, { data }, world)
    const again = button('获取视频失败，请稍后重试')
    await expect.element(again).toBeVisible()
    expect(document.querySelector('video')!.checkVisibility()).toBe(false)
    await world.disturb()
    await again.click()
    const video = document.querySelector('video')!
    // A position past 0.1 seconds proves that pictures are running; a source that is merely set
    // would stay at 0.
    await until(() => expect(video.currentTime).toBeGreaterThan(0.1))
    const asked = async () => (await world.requests('getLiveUrl')).length
    const before = await asked()
    // Imitates a stream that breaks while it plays. The retry has to ask for a new address, and
    // exactly once.
    video.dispatchEvent(new Event('error'))
    await again.click()
    await until(() => expect(video.currentTime).toBeGreaterThan(0.1))
    expect(await asked()).toBe(before + 1)
  })

  test('all forms of streams play, and leaving closes each of them', async () => {
    const data = { assetId: 'car1', name: '东A·10003', deviceNum: 'GPS1', videoStatus: 1 }
    const { world } = await openAs('captain', `${home}/car-control-video-real/car-control-video-real`, { data })
    const video = () => document.querySelector('video')!
    // The first source is a file that the video element plays itself. The other two are fed
    // through an object URL made in the page, hence `blob:`.
    for (const [slot, source] of [
      [1, /clip\.mp4$/],
      [2, /^blob:/],
      [4, /^blob:/],
    ] as const) {
      await button(new RegExp(`通道号${slot}`)).click()
      await until(() => {
        expect(video().src).toMatch(source)
        expect(video().currentTime).toBeGreaterThan(0.1)
      })
    }
    await button(/通道号3/).click()
    await expect.element(text('设备不在线')).toBeVisible()
    await button('返回').last().click()
    await until(async () => {
      const closed = await world.requests('/server-video/close')
      // Sorted, since the order in which the closing requests arrive does not matter.
      expect(closed.map(({ params }) => params.channel).sort()).toEqual(['1', '2', '3'])
    })
  })

  test('a websocket stream is told when nobody watches it any more; one that breaks is reported', async () => {
    const world = newWorld()
    // Replacing just the leading `http` turns `http:` into `ws:` and would turn `https:` into
    // `wss:`.
    const address = world.address.replace('http', 'ws')
    // Muted, because browsers may refuse to start a video with sound without a gesture of the
    // user.
    const video = document.body.appendChild(Object.assign(document.createElement('video'), { muted: true }))
    const fail = vi.fn()
    const stop = playFlv(video, { url: `${address}/server-video/live`, farewell: { cmd: 'stop' } }, fail)
    await until(() => expect(video.readyState).toBeGreaterThan(1))
    stop()
    await until(async () => {
      // Messages sent over the socket are recorded under the method `SOCKET`, which separates the
      // farewell from the request that opened the connection.
      const said = (await world.requests('/server-video/live')).filter(({ method }) => method === 'SOCKET')
      expect(said.map(({ params }) => params)).toEqual([{ cmd: 'stop' }])
    })
    // Stopping on purpose must not be reported as a failure; only the broken address below may
    // call `fail`.
    expect(fail).not.toHaveBeenCalled()
    const stopBroken = playFlv(video, { url: 'ws://localhost:1/', isLive: true }, fail)
    await until(() => expect(fail).toHaveBeenCalled())
    stopBroken()
    video.remove()
  })

  test('the hub hands over the lists that vehicles send', async () => {
    const hear = vi.fn()
    const hub = connectHub(`${newWorld().address}/server-hub`, 'GpsHub', { HandlerVehiclePlayList: hear })
    // Called right after connecting, so `invoke` itself has to wait for the connection. For the
    // same reason a connection that cannot be made surfaces as its rejection, as the last check
    // shows.
    await hub.invoke('subVehicleVideoPlay', 'GPS1')
    await until(() => expect(hear).toHaveBeenCalledWith([{ MediaListItems: [expect.anything()] }]))
    hub.close()
    await expect(connectHub(`${location.origin}/nothing`, 'GpsHub', {}).invoke('any')).rejects.toThrow()
  })
})

test('a fall of efficiency is a fall, and a change of weight is a share of what it was', () => {
  const shown = (isCollection: boolean) => {
    const data = { workEfficiency: 0.45, daysWorkEfficiency: 0.5, emptyEfficiency: 0.4, dayWeight: 9, daysWeight: 6 }
    const host = document.createElement('div')
    const app = createApp(WorkStatus, { data, isCollection })
    app.mount(host)
    // Mounting renders synchronously, so the figures can be read without waiting.
    const changes = [...host.querySelectorAll<HTMLElement>('.status__pair b')].map(({ textContent, style }) => [
      textContent,
      style.color,
    ])
    app.unmount()
    return changes
  }
  // Efficiency is compared by difference: 0.45 − 0.5 gives -5.0%. `emptyEfficiency` has no earlier
  // value here and counts as risen from 0 to 0.4; a rise of that figure is bad, hence the danger
  // colour in spite of the plus sign.
  expect(shown(false)).toEqual([
    ['-5.0%', 'var(--danger)'],
    ['+40.0%', 'var(--danger)'],
  ])
  // Weight is compared in proportion: (9 − 6) / 6 gives +50.0%.
  expect(shown(true)).toEqual([['+50.0%', 'var(--success)']])
})

test('the judgement of an oil alarm is its state', () => {
  // A row pairs its title with a function that works out the value from an alarm; only the
  // function is wanted here.
  const [, state] = alarmRows[1]![0]!
  const stateOf = (alarm: object) => (state as (alarm: object) => unknown)(alarm)
  expect(stateOf({ feedbackState: 1, feedbackValidFlag: 1 })).toBe('有效')
  expect(stateOf({ feedbackState: 2, feedbackValidFlag: 0 })).toBe('无效')
  // Without `feedbackValidFlag` a judged alarm counts as valid; only an explicit 0 makes it 无效.
  expect(stateOf({ feedbackState: 2 })).toBe('有效')
})

test('a tank that was emptied has lost everything; one that was not measured again, nothing', () => {
  const [, change] = alarmRows[1]![3]!
  const changeOf = (alarm: object) => (change as (alarm: object) => unknown)(alarm)
  // An end height of 0 is a real measurement and gives 0 − 62.5 = -62.5. A missing one gives 0, so
  // the two cases must not be merged by a test for falsy values.
  expect([{ beginHeight: 62.5, endHeight: 0 }, { beginHeight: 62.5 }].map(changeOf)).toEqual([-62.5, 0])
})

test("the profile's video link plays; a kind of vehicle without a template has no fields", async () => {
  const { world } = await openAs('captain', `${home}/car/car-detail`, { id: 'car1' })
  await button('视频监控').click()
  await until(() => expect(document.querySelector('video')?.currentTime).toBeGreaterThan(0))
  // Without a position it plays what has just been recorded.
  vi.spyOn(APICar, 'carDetail').mockResolvedValueOnce({ data: { id: 'car2', lastGpsTime: '' } } as never)
  openPage(`${home}/car/car-detail`, { id: 'car2' })
  await button('视频监控').click()
  // The first entry belongs to `car1`, so the second is the one `car2` caused. Until it exists the
  // check fails and is repeated.
  await until(async () => expect((await sent(world, 'getPlayUrl'))[1]?.stopTime).toMatch(today))
  // An answer without a template is a valid result: the page must finish loading and show what it
  // was given. The failing request further down must look different and offer a retry.
  await world.disturb({ path: 'getFieldGroupListByAssetType', code: 0 })
  openPage(`${home}/car/car-detail-basic-info`, { data: { id: 'car1', typeName: '洒水车', code: 'ZC1' } })
  await expect.element(text('ZC1')).toBeVisible()
  await expect.element(page.getByRole('progressbar')).not.toBeInTheDocument()
  expect(text(/加载失败/).elements()).toHaveLength(0)
  await world.disturb({ path: 'getFieldGroupListByAssetType', code: 500 })
  openPage(`${home}/car/car-detail-basic-info`, { data: { id: 'car1', typeName: '洒水车', code: 'ZC2' } })
  await expect.element(button('加载失败，点击重试')).toBeVisible()
})

test.each([
  ['1', '油量变化：', '-21.25L'],
  ['2', '停车时长：', '6.2分钟'],
  ['3', '重新上线时位置：', '号'],
  ['4', '停车统计点数：', '24'],
  ['5', '期间速度范围：', '61-78km/h'],
  ['6', '报警类型：', '接打电话'],
  ['7', '停留时长', '--'],
  ['8', '报警号：', 'AQalarm7'],
])('an alarm of kind %s is looked at and judged', async (alarmType, title, value) => {
  // Ids count from 0 and kinds from 1, so kind 8 is `alarm7`, which also appears in its expected
  // number.
  const id = `alarm${Number(alarmType) - 1}`
  const { world } = await openAs('captain', `${home}/car-work-alarm/car-work-alarm-detail`, { id, alarmType })
  await expect.element(text(title)).toBeVisible()
  // The value is looked for in the row of its title, so the same text elsewhere on the page cannot
  // satisfy the check.
  expect(text(title).element().closest('.form-row')?.textContent).toContain(value)
  await page.getByLabelText('闭环管理').fill('已核实')
  // Odd kinds are judged valid and even ones ignored, so both buttons are covered across the
  // table.
  await button(Number(alarmType) % 2 ? '有效提交' : '无效忽略').click()
  await button('确定').click()
  const mark = Number(alarmType) % 2 ? '有效' : '无效'
  await expect.element(text(mark).last()).toBeVisible()
  await expect.element(button('有效提交')).not.toBeInTheDocument()
  const alarms = await world.records<{ id: string; feedbackContent?: string }>('car alarms')
  expect(alarms.find((alarm) => alarm.id === id)?.feedbackContent).toBe('已核实')

  // The alarm is opened again in the same world, with the platform now answering in its `texts`
  // manner. The stored judgement must read the same as right after it was given.
  await world.disturb({ path: 'equipment-alarm', writes: 'texts' })
  await openAs('captain', `${home}/car-work-alarm/car-work-alarm-detail`, { id, alarmType }, world)
  await expect.element(text(mark).last()).toBeVisible()
})
