/*
 * Tests the ground the pages stand on: helper functions, requests, the login state, device
 * permissions, positions and notifications. The helpers are called directly with tables of input
 * and expected output. The request tests open a page first and then disturb the simulated world,
 * so that real calls meet refusals, silence or an expired login. Device functions are replaced by
 * spies, while explanations and dialogs are looked for in the running app. The store, the storage
 * and the page stack are shared by the app and the tests, which is why several tests read them
 * directly.
 */
import { describe, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { isCurrent } from '@/common/app-update'
import { getSystemDictText } from '@/common/js/dictionary'
import * as permissionDesc from '@/common/js/permission-desc'
import { $util, deepCopy, filled } from '@/common/js/util'
import { addressParts, locationService } from '@/common/location'
import { plainText } from '@/common/plain-text'
import { notiHandler } from '@/common/push-routing'
import { weatherIcon, weatherIcon2 } from '@/common/weather'
import { permissions, storage, system } from '@/device'
import { APICar } from '@/network/apis/car'
import { APICommon } from '@/network/apis/common'
import { APICourse } from '@/network/apis/course'
import { APIMainte } from '@/network/apis/mainte'
import { request, upload } from '@/network/request'
import { layers } from '@/runtime/layers'
import { pageStack } from '@/runtime/stack'
import { store } from '@/store'
import { button, openAs, showApp, text } from './app'

describe('small rules', () => {
  const corners = (...points: [number, number][]) => points.map(([longitude, latitude]) => ({ longitude, latitude }))
  // Edges are not treated alike: the left, lower and upper ones and the four corners count as
  // inside, but [10, 5] on the right edge as outside.
  const square = corners([0, 0], [0, 10], [10, 10], [10, 0])
  // Has corners level with the points tested. [500, 5] lies at the height of two corners and far
  // to the right, a place where counting crossed edges easily goes wrong.
  const diamond = corners([0, 5], [5, 10], [10, 5], [5, 0])
  // At latitude 5 the slanting sides lie at 2.5 and 7.5. The right one counts as inside and the
  // left one as outside, the reverse of the square, whose corners run the other way round.
  const triangle = corners([0, 0], [10, 0], [5, 10])

  test.each([
    [
      'square',
      square,
      [
        [5, 5],
        [0, 5],
        [5, 0],
        [5, 10],
        [0, 0],
        [0, 10],
        [10, 10],
        [10, 0],
      ],
      [
        [10, 5],
        [-1, 5],
        [11, 5],
        [5, 11],
        [5, -1],
        [500, 10],
        [500, 0],
      ],
    ],
    [
      'diamond',
      diamond,
      [
        [5, 5],
        [2, 5],
        [0, 5],
        [5, 10],
        [5, 0],
      ],
      [
        [-1, 5],
        [11, 5],
        [500, 5],
        [1, 1],
        [9, 9],
      ],
    ],
    [
      'triangle',
      triangle,
      [
        [7.5, 5],
        [5, 3],
      ],
      [
        [2.5, 5],
        [0, 5],
        [500, 10],
      ],
    ],
    ['nothing', [], [], [[0, 0]]],
  ])('which points lie in a %s', (_, area, inside, outside) => {
    // Comparing whole lists lets a failure show which point was judged wrongly. With an empty area
    // no point lies inside.
    expect(inside.map(([lng, lat]) => $util.isPointInPolygon(lng!, lat!, area))).toEqual(inside.map(() => true))
    expect(outside.map(([lng, lat]) => $util.isPointInPolygon(lng!, lat!, area))).toEqual(outside.map(() => false))
  })

  test('distance, rounding, emptiness, phone numbers, times', () => {
    // One degree along the equator is 6,378,137 m × π / 180 = 111,319.49 m, given to one decimal.
    // Coordinates may be texts, as the next line shows.
    expect($util.getDistance({ lat: 0, lng: 0 }, { lat: 0, lng: 1 })).toBe(111319.5)
    expect($util.getDistance({ lat: '30', lng: '120' }, { lat: 30.001, lng: 120 })).toBe(111.3)
    // Halves go up, towards the positive side: 0.125 gives 0.13 but -0.125 gives -0.12. Binary
    // fractions show through as well: 1.005 × 100 is slightly below 100.5 and ends as 1, while
    // 2.675 × 100 is 267.5 and ends as 2.68. Empty text and null give 0.
    expect([3.14159, 0.125, -0.125, 1.005, 2.675, 0.0049, '', null].map($util.keepTwoDecimal)).toEqual([
      3.14, 0.13, -0.12, 1, 2.68, 0, 0, 0,
    ])
    // Numbers and booleans count as empty here, even 42 and true, so this cannot decide whether a
    // numeric field was filled in. An object with a key is not empty, though its value be
    // undefined.
    expect(['', 0, 42, [], {}, null, undefined, true].every($util.isEmpty)).toBe(true)
    expect(['0', [0], { a: undefined }].some($util.isEmpty)).toBe(false)
    expect(['13800000000', 13800000000, '23800000000', '1380000000', '+13800000000'].map($util.isPhoneNumber)).toEqual([
      true,
      true,
      false,
      false,
      false,
    ])
    const moment = '2025-03-07 08:05:00'
    // The same moment as text, as milliseconds and as milliseconds in a text. Parsing and
    // formatting both use local time, so the result does not depend on the time zone.
    const written = [undefined, moment, Date.parse(moment), String(Date.parse(moment))]
    expect(written.map((time) => $util.dateFormatter(time, 'YYYY HH:mm'))).toEqual(['', ...Array(3).fill('2025 08:05')])
    // Unlike isEmpty, filled accepts 0 and false as entries. Empty text, null and an empty list
    // are what it refuses.
    expect(filled({ a: 0, b: false, c: [1] }, ['a', 'b', 'c'])).toBe(true)
    expect([{ a: '' }, { a: null }, { a: [] }].some((form) => filled(form, ['a']))).toBe(false)
  })

  test('the words of an HTML text', () => {
    // Tags have to go before entities are decoded: the second paragraph spells out <b> with
    // entities, and those characters must survive as text. The leading non-breaking spaces are
    // trimmed, and paragraphs join without a gap.
    const html = '<p>&nbsp;&nbsp;雨&amp;雪 &lt;0℃</p><p class="a">慢行 &lt;b&gt;</p>'
    expect([html, '', undefined].map(plainText)).toEqual(['雨&雪 <0℃慢行 <b>', '', ''])
  })

  test('a copy leaves its source alone', () => {
    const source = [{ a: { b: [1, null] } }]
    const copy = deepCopy(source)
    copy[0]!.a.b[0] = 2
    // null inside the source stays null, but a bare value is not copied: deepCopy(5) gives an
    // empty object.
    expect([source[0]!.a.b[0], copy[0]!.a.b[1], deepCopy(5)]).toEqual([1, null, {}])
  })

  // Parts are compared as numbers, so 1.10.0 is newer than 1.9.9. An installed version that lacks
  // a part is behind, one with an extra part is not, and a published version that cannot be read
  // never counts as reached.
  test.each([
    ['1.5.0', '1.5.0', true],
    ['1.5.0', '1.5.1', false],
    ['1.10.0', '1.9.9', true],
    ['1.5', '1.5.0', false],
    ['1.5.0', '1.5', true],
    ['1.5.0', '1.x.0', false],
    ['1.5.0', '', false],
  ])('installed %s, published %s', (installed, published, expected) =>
    expect(isCurrent(installed, published)).toBe(expected),
  )

  // A municipality, or a county directly under a province, gets the province as its city. 市中区
  // begins with the character that ends a city's name, so a cut at the last 市 would be wrong. Text
  // without these parts gives undefined.
  test.each([
    ['上海市黄浦区福州路300号', ['上海市', '上海市', '黄浦区']],
    ['江苏省苏州市姑苏区平江路', ['江苏省', '苏州市', '姑苏区']],
    ['山东省济南市市中区经四路', ['山东省', '济南市', '市中区']],
    ['贵州省黔西南布依族苗族自治州兴义市', ['贵州省', '黔西南布依族苗族自治州', '兴义市']],
    ['内蒙古自治区锡林郭勒盟正镶白旗', ['内蒙古自治区', '锡林郭勒盟', '正镶白旗']],
    ['海南省陵水黎族自治县椰林镇菜市场', ['海南省', '海南省', '陵水黎族自治县']],
    ['人民广场', undefined],
  ])('province, city and district of %s', (address, parts) => {
    const found = addressParts(address)
    expect(found && [found.province, found.city, found.district]).toEqual(parts)
  })

  test('weather pictures', () => {
    // The two functions number their pictures differently: 烈风 is 04 in one and 05 in the other. An
    // absent description falls back to the picture for 晴.
    expect(['烈风', '大雨-暴雨', '晴', undefined].map(weatherIcon)).toEqual(['04', '21', '01', '01'])
    expect(['烈风', '阵雪'].map(weatherIcon2)).toEqual(['05', '16'])
  })
})

describe('requests', () => {
  const path = '/app-api/app-asset/info/page'
  const expired = '登陆失效，请重新登陆'

  test.each([
    ['a refusal says why', { code: 500, msg: '车辆已出车' }, { errMsg: '车辆已出车', code: 500 }],
    ['a refusal without words', { code: 7 }, { errMsg: '系统异常', code: 7 }],
    ['a fault of the server', { status: 500 }, { errMsg: '服务器内部错误 statusCode: 500', code: 500 }],
    ['another status', { status: 418 }, { errMsg: '系统异常 statusCode: 418', code: 418 }],
    ['a server that stops answering', { silent: true }, { errMsg: '请求超时，请稍后重试' }],
  ])('%s', async (_, disturbance, failure) => {
    const { world } = await openAs('driver', '/pages/message/message-detail')
    await world.disturb({ path, ...disturbance })
    // The short timeout matters to the silent case, which fails without a code because no answer
    // came.
    await expect(request({ path, timeout: 300 })).rejects.toMatchObject(failure)
  })

  test('figures that are written as texts are numbers; ids, names and what would look otherwise are not', async () => {
    const { world } = await openAs('driver', '/pages/message/message-detail')
    // type and fileTime become numbers. The id has 19 digits, more than a number can hold exactly,
    // and "0.50" would come back as 0.5, so both stay texts; so do taskId and title, though 12 and
    // 7 would convert without loss.
    const notice = {
      id: '1234567890123456789',
      taskId: '12',
      title: '7',
      type: '2',
      fileTime: '95',
      courseTime: '0.50',
    }
    await world.add('course notices', notice)
    const { data } = await APICourse.home({ pageNo: 1, pageSize: 1 })
    expect(data!.list).toMatchObject([{ ...notice, type: 2, fileTime: 95 }])
  })

  test('what is asked twice reaches the platform twice', async () => {
    const { world } = await openAs('driver', '/pages/message/message-detail')
    await world.disturb({ path: 'barrier/open', code: 0 })
    const open = () => request({ path: '/app-api/barrier/open', parameter: { id: 1 } })
    await open()
    await open()
    expect(await world.requests('barrier/open')).toHaveLength(2)
  })

  test('what is sent, and where it travels', async () => {
    const { world } = await openAs('driver', '/pages/message/message-detail')
    // Requests for files are left out, since pictures may load at a moment the test does not
    // control and would shift the list.
    const isOwn = ({ path }: { path: string }) => !path.includes('/file/')
    const before = (await world.requests()).filter(isOwn).length
    // Whatever the platform makes of it.
    await world.disturb({ path: '', code: 0 })
    // In a query, lists are joined with commas, undefined is dropped and numbers arrive as texts;
    // a JSON body keeps its types.
    await APICar.overtimeRoadSectionList({ overTimeRoadIds: [1, 2], none: undefined, text: '50% & #+' })
    // The id picks the operation: an empty text creates, but 0 is a real id and updates. A plain
    // truth test would confuse the two.
    await APICar.createBindInfo({ id: '', a: 1 })
    await APICar.createBindInfo({ id: 0, a: 1 })
    await APICar.carWorkAlarmUpdate({ id: 'alarm6' }, '7')
    await APICar.carWorkAlarmDetail({ id: 'alarm7' }, '8')
    await APICar.carSchedulingPlanCancel({ updateType: '1' })
    await APICar.deleteLineRoad({ id: 5 })
    await APIMainte.list({ pageNo: 1 }, '5')
    // "%7B" has to arrive as these three characters, so it must be encoded once and not decoded on
    // the way.
    await APICommon.approvalConvert({ data: '%7B', processId: 'a&b' })
    const sent = (await world.requests())
      .filter(isOwn)
      .slice(before)
      .map(({ method, path, params, headers }) => [
        `${method} ${path}`,
        params,
        headers['content-type']?.split(/[/;]/)[1],
      ])
    const form = 'x-www-form-urlencoded'
    expect(sent).toEqual([
      ['GET /admin-api/master/road-item/overTimeRoadItemList', { overTimeRoadIds: '1,2', text: '50% & #+' }, form],
      ['POST /admin-api/car/out-binding/create', { id: '', a: 1 }, 'json'],
      ['PUT /admin-api/car/out-binding/update', { id: 0, a: 1 }, 'json'],
      ['PUT /app-api/car/app-equipment-alarm/updateEquipmentAlarmFenceInOut', { id: 'alarm6' }, 'json'],
      ['GET /app-api/car/app-equipment-alarm/', { id: 'alarm7' }, form],
      ['DELETE /app-api/car/app-scheduling-plan-item/cancle-batch', { updateType: '1' }, 'json'],
      ['DELETE /admin-api/car/line-manage/delete', { id: '5' }, form],
      ['GET /app-api/app-asset/repair-apply/page', { pageNo: '1' }, form],
      ['POST /admin-api/bpm/third/part/bill/convert', { data: '%7B', processId: 'a&b' }, form],
    ])
  })

  test('an expired login is told once, and the form that was open is still there after signing in again', async () => {
    const { world } = await openAs('driver', '/pages/subpages/profile/feedback/feedback')
    await page.getByLabelText('反馈内容：').fill('油价填错了')
    // One 401 for each of the three calls that follow, the upload included. They fail at about the
    // same time, yet a single dialog may appear.
    await world.disturb({ path, code: 401, times: 3 })
    await Promise.allSettled([request({ path }), request({ path }), upload({ path, filePath: 'data:,a' })])
    await expect.element(text(expired)).toBeVisible()
    expect(document.querySelectorAll('[role=dialog]')).toHaveLength(1)
    expect(storage.get('LoginModelKey')).toBeUndefined()
    await button('确定').click()
    await button('驾驶员').click()
    await button(/^登/).click()
    // The page stayed open beneath the login page, so the typed text is still there rather than
    // restored from a draft.
    await expect.element(page.getByLabelText('反馈内容：')).toHaveValue('油价填错了')
    expect(store.state.userInfoModel.realName).toBe('王大勇')
  })

  test('a late answer to an earlier login does not end the new one', async () => {
    const { world } = await openAs('driver', '/pages/message/message-detail')
    await world.disturb({ path, code: 401, delay: 300 })
    const late = request({ path })
    // The token changes while the first request is under way. Its 401 still rejects that call, but
    // speaks of the old token and must not sign the new login out.
    store.commit('updateLoginModel', { ...store.state.loginModel, accessToken: 'new' })
    await expect(late).rejects.toMatchObject({ code: 401 })
    expect(store.state.loginModel.accessToken).toBe('new')
  })
})

describe('the login state', () => {
  test('a numeric company is a company, and the next user inherits nothing', () => {
    showApp()
    store.commit('updateLoginModel', { userId: 1, companyId: 7, companyName: '东城' })
    store.commit('updateCompanyModel', { id: 9, name: '西城' })
    store.commit('updateUserPermissions', ['run_monitor'])
    // The same user signs in again with company 7, but the company chosen in the meantime, 9,
    // stays. After the logout below nothing of it is left, while the service address survives.
    store.commit('updateLoginModel', { userId: 1, companyId: 7 })
    expect(store.state.companyModel.id).toBe(9)
    store.commit('logout')
    expect([store.state.companyModel, store.state.userPermissions, storage.get('CompanyModelKey')]).toEqual([
      {},
      [],
      undefined,
    ])
    expect(storage.get('ServiceIPKey')).toContain('/w/')
  })

  test('codes and their labels', () => {
    store.commit('updateSystemDict', [
      { dictType: 'state', value: '0', label: '停用' },
      { dictType: 'state', value: '0', label: '第二' },
      { dictType: 'STATE', value: '1', label: '别的' },
    ])
    // A failed answer is no list and must leave the dictionary as it was, or the labels below
    // would be lost.
    store.commit('updateSystemDict', { code: 500 } as never)
    // Code 0 matches the value "0", and the first of two equal entries wins. The type is
    // case-sensitive: code 1 exists under STATE only, so it gives an empty text, like undefined
    // and null.
    expect([0, '0', 1, undefined, null].map((code) => getSystemDictText('state', code))).toEqual([
      '停用',
      '停用',
      '',
      '',
      '',
    ])
  })
})

test('a permission is explained before the system asks, and asked for once', async () => {
  showApp()
  Object.assign(system, { os: 'android' })
  vi.spyOn(permissions, 'isGranted').mockResolvedValue(false)
  let isExplained = false
  // Stands in for the system's question and looks at the screen while that would be open. The flag
  // is set after the check, so a missing explanation shows up below although the rejection itself
  // would be swallowed.
  const ask = vi.spyOn(permissions, 'request').mockImplementation(async () => {
    // Were this to fail here, it would only count as another refusal.
    await expect.element(text('净巡通对相机/摄像头权限申请说明')).toBeVisible()
    isExplained = true
    return 'denied'
  })
  expect(await permissionDesc.requestPermissions('CAMERA', 'RECORD_AUDIO')).toBe(false)
  expect(isExplained).toBe(true)
  await expect.element(text('净巡通对相机/摄像头权限申请说明')).not.toBeInTheDocument()
  expect(await permissionDesc.requestAndroidPermission('CAMERA')).toBe(false)
  await expect.element(text('你没有开启相机权限，是否去开启？')).toBeVisible()
  // One call for both steps: after the camera was denied the microphone is not asked for, and the
  // second wish for the camera leads to the question about the settings instead.
  expect(ask).toHaveBeenCalledOnce()
})

test('permissions that are wanted at once are explained and asked for in turn', async () => {
  showApp()
  Object.assign(system, { os: 'android' })
  vi.spyOn(permissions, 'isGranted').mockResolvedValue(false)
  const explained: (string | undefined)[] = []
  vi.spyOn(permissions, 'request').mockImplementation(async () => {
    // The pause gives a second request time to overlap the first. If they did not queue, both
    // would read whichever explanation was on screen, and the two titles would not differ.
    await new Promise((resolve) => setTimeout(resolve, 50))
    explained.push(layers.explanation?.title)
    return 'granted'
  })
  const wanted = ['CAMERA', 'RECORD_AUDIO'] as const
  expect(await Promise.all(wanted.map(permissionDesc.requestAndroidPermission))).toEqual([true, true])
  expect(explained).toEqual(['净巡通对相机/摄像头权限申请说明', '净巡通对麦克风权限申请说明'])
})

test.each([
  ['a refused position leads to the settings, with one question', 1, '你没有开启定位权限，是否去开启？', true],
  ['a position that cannot be measured says so', 2, '无法获取定位', false],
])('%s, and a quiet caller hears of it alone', async (_, code, words, isRefused) => {
  showApp()
  // The constants belong to the fake, because code may compare error.code with the fields of the
  // error itself.
  const error = { code, PERMISSION_DENIED: 1, TIMEOUT: 3 } as GeolocationPositionError
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((_, fail) => fail!(error))
  await expect(locationService.getLocation({ isQuiet: true })).rejects.toMatchObject({ isRefused })
  await expect.element(text(words)).not.toBeInTheDocument()
  // Two callers at once get one question between them. A position that cannot be measured is told
  // without a dialog, hence the count of zero.
  await Promise.allSettled([locationService.getLocation(), locationService.getLocation()])
  await expect.element(text(words)).toBeVisible()
  expect(document.querySelectorAll('[role=dialog]')).toHaveLength(isRefused ? 1 : 0)
})

test('a tapped notification opens its bill; others open nothing', async () => {
  await openAs('captain', '/pages/message/message-detail')
  const before = pageStack.pages.length
  const extras = { type: '7N2JNKSV5KLRYUFQ3HUQJ5BBA', id: '12', note: 'a&b' }
  // These three must open nothing: a notification that merely arrived, a tap without extras and a
  // tap with an unknown type. The last call differs from the first in its event alone.
  notiHandler({ notificationEventType: 'notificationArrived', extras })
  notiHandler({ notificationEventType: 'notificationOpened' })
  notiHandler({ notificationEventType: 'notificationOpened', extras: { type: 'else' } })
  expect(pageStack.pages).toHaveLength(before)
  notiHandler({ notificationEventType: 'notificationOpened', extras })
  // The former length is the index of the page just added. Its data has to survive the way through
  // the query, the "&" in note included.
  const opened = pageStack.pages[before]!
  expect([opened.query.text('isApproval'), opened.query.record('approvalData')]).toEqual(['true', extras])
})
