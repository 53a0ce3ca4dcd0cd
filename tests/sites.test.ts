/*
 * Tests the pages for sanitation sites and facilities: the form of each kind, the map, the list of
 * stations and the setting right of positions. Most go the whole way from the page to the
 * platform, comparing the parameters of the request or the stored site with what was entered.
 * Failures are set per path before the page asks, and the device's position is replaced wherever
 * its timing matters. Since submit returns as soon as the question is confirmed, the checks behind
 * it have to wait for the request themselves.
 */
import { describe, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { nextTick } from 'vue'
import { openPage } from '@/runtime'
import { topPage } from '@/runtime/stack'
import { store } from '@/store'
import { button, confirm, openAs, text } from './app'
import { newWorld, sent, until, type TestWorld } from './platform'

const home = '/pages/subpages/sanitation-env'
const enter = (label: string | RegExp, value: string) => page.getByLabelText(label).fill(value)
/**
 * Compares the last part of the path only, so '…/sanitation-env/sanitation-env-map' is met by
 * 'sanitation-env-map'.
 */
const isOn = (name: string) => until(() => expect(topPage.value?.path.split('/').pop()).toBe(name))
const retry = () => page.getByText('加载失败，点击重试').click()

async function submit() {
  await expect.element(button('提交')).toBeEnabled()
  await button('提交').click()
  await confirm()
}

/** Stored sites of a kind, as the platform keeps them. */
const sitesOf = async (world: TestWorld, kind: number) =>
  (await world.records<Record<string, string>>('sites')).filter(({ assetExtend }) => Number(assetExtend) === kind)

describe('the form of a kind', () => {
  // What two of the kinds send alike when nothing but the name has been entered. The empty values
  // are part of the expectation: the fields have to be there, though blank.
  const managed = { status: '1', myTfAsset: '0', managerId: '', countyId: '', images: [] }
  test.each([
    {
      kind: '垃圾驿站管理',
      choice: ['请选择驿站类型', '垃圾驿站'],
      title: '驿站名称',
      path: 'sanitation/create',
      record: {
        ...managed,
        equipmentTypeId: 'siteType9',
        radius: '100',
        collectTransCount: '1',
        receiptFrequencyDay: '1',
        sanitationTrashList: ['120升', '240升', '660升', '1100升'].map((name, index) => ({
          ...{ name, trashSpecType: String(index + 1), trashCount: '' },
          ...{ id: '', sanitationId: '' },
        })),
      },
    },
    {
      kind: '公厕管理',
      choice: ['请选择公厕类型', '二类公厕'],
      title: '公厕名称',
      path: 'toilets/create',
      record: {
        ...{ toiletsType: '2', deep: '150', assetTypeId: 'siteType13', groupId: 'template-13' },
        ...{
          sanitationStatus: '1',
          fromId: '6',
          field2: '',
          district: [],
          empUserId: '',
          assetInfoImg: [],
          field7: [],
        },
      },
    },
    { kind: '加油站管理', title: '名称', path: 'supplier/create', record: { supplierType: 4, images: [] } },
    {
      kind: '加水点管理',
      title: '名称',
      path: 'sanitation/create',
      record: { ...managed, equipmentTypeId: 'siteType6', radius: '100' },
    },
  ])('$kind: what is new stands on the map and can be changed', async ({ kind, choice, title, path, record }) => {
    const { world } = await openAs('manager', `${home}/sanitation-env/menu`)
    await button(kind).click()
    await button('新建').click()
    // The name is still missing, and with two of the kinds the type as well.
    await expect.element(button('提交')).toBeDisabled()
    if (choice) {
      await text(choice[0]!).click()
      await button(choice[1]!).click()
    }
    await enter(`*${title}`, '新来的')
    await submit()
    await isOn('sanitation-env-map')
    const [params] = await sent(world, path)
    // A new site goes out with an empty id, which tells it from a change.
    expect(params).toMatchObject({ id: '', ...record })
    const { lat, mountLocInfoLat } = params!
    // The kinds name their latitude differently, so whichever is there counts. One digit allows a
    // difference of less than 0.05, enough to tell that a place near the user was filled in.
    expect(Number(lat ?? mountLocInfoLat)).toBeCloseTo(31.23, 1)
    // These names are for the screen alone and don't belong in the request.
    for (const shown of ['equipmentTypeName', 'districtName']) expect(params).not.toHaveProperty(shown)

    await page.getByRole('searchbox').fill('新来的')
    await text('新来的').click()
    await expect.element(page.getByLabelText(`*${title}`)).toHaveValue('新来的')
    await expect.element(page.getByRole('heading', { name: '编辑' })).toBeVisible()
    await submit()
    // The second submission comes from the stored site, so it has to go to the update beside the
    // same path, 'toilets/create' becoming 'toilets/update'.
    await until(async () => expect(await world.requests(path.replace('create', 'update'))).toHaveLength(1))
  })

  // With an id the form opens a stored site, without one it is a new site of that kind.
  const open = (world: TestWorld, assetExtend: number, assetId?: string) => {
    const data = assetId && { assetId }
    return openAs('manager', `${home}/sanitation-env/sanitation-env-add`, { type: { assetExtend }, data }, world)
  }

  test('a site waits for its type, which can be asked for again', async () => {
    const world = newWorld()
    await world.disturb({ path: 'listByExtend', status: 503, times: 1 })
    await open(world, 8)
    await enter('*名称', '东门停车场')
    // The name alone is not enough while the type is unknown. It is not entered again after the
    // retry, so it has to outlast the loading.
    await expect.element(button('提交')).toBeDisabled()
    await retry()
    await submit()
    await until(async () => expect((await sitesOf(world, 8))[0]!.equipmentName).toBe('东门停车场'))
  })

  async function enterToilet() {
    await text('请选择公厕类型').click()
    await button('二类公厕').click()
    await enter('*公厕名称', '东门公厕')
    await submit()
  }

  test('a toilet does not need the type that its assets have', async () => {
    const world = newWorld()
    // Without a number of times the failure lasts for the whole test, for the new toilet and for
    // the stored one.
    await world.disturb({ path: 'listByExtend', status: 503 })
    await open(world, 13)
    await enterToilet()
    await until(async () => expect(await sent(world, 'toilets/create')).toMatchObject([{ assetTypeId: '' }]))

    await open(world, 13, 'site13-1')
    await enter('男坑', '9')
    await submit()
    // The stored toilet brings its own type along, so the list that failed must not blank it.
    await until(async () => expect(await sent(world, 'toilets/update')).toMatchObject([{ assetTypeId: 'siteType13' }]))
  })

  test('a toilet keeps its type without the fields of that, and its lost answer says nothing about the next one', async () => {
    const world = newWorld()
    // Two separate failures: the fields of the type can't be loaded, and the new toilet is sent
    // but its answer is lost.
    await world.disturb({ path: 'getFieldGroupListByAssetType', status: 503 }, { path: 'toilets/create', lost: true })
    await open(world, 13)
    await enterToilet()
    await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
    expect(await sent(world, 'toilets/create')).toMatchObject([{ assetTypeId: 'siteType13' }])

    await open(world, 13, 'site13-1')
    await enter('男坑', '9')
    await button('提交').click()
    // The usual question appears. A form that mixed up the two toilets would speak of the earlier
    // submission here.
    await expect.element(page.getByRole('dialog')).toHaveTextContent('是否提交？')
  })

  test('a stored toilet keeps its type, and is sent with the fields of that one', async () => {
    const world = newWorld()
    // A second type that also covers kind 13 makes the choice ambiguous. The stored toilet has to
    // keep siteType13 and its template instead of taking this one.
    await world.add('asset types', { typeName: '移动公厕', typeCode: '131', assetExtend: [3, 13] })
    await world.disturb({ path: 'toilets/get', status: 503, times: 1 })
    await open(world, 13, 'site13-1')
    // One failure is to be reported once, and without the record there is nothing to submit.
    await until(() => expect(text('加载失败，点击重试').elements()).toHaveLength(1))
    expect(button('提交').elements()).toHaveLength(0)
    await retry()
    await enter('男坑', '9')
    await submit()
    await until(async () => expect(await sent(world, 'toilets/update')).toHaveLength(1))
    const [params] = await sent(world, 'toilets/update')
    expect(params).toMatchObject({ id: 'site13-1', field2: '9', assetTypeId: 'siteType13', groupId: 'template-13' })
    expect(params!.district).toHaveLength(5)
  })

  test('a site that is there no more is said to be missing', async () => {
    const world = newWorld()
    // The request succeeds but brings no site, which is something else than a failure: there is no
    // offer to try again.
    await world.disturb({ path: 'getSanitationVO', code: 0 })
    await open(world, 8, 'site8-1')
    await expect.element(text('暂无数据')).toBeVisible()
  })

  test('an area fills its level and those above it', async () => {
    const world = newWorld()
    await open(world, 4, 'site6-1')
    await text('行政区域').click()
    // The first two levels are only walked through; the box is ticked at the third, which ends the
    // choice there.
    for (const name of ['江东省', '东城市']) await page.getByRole('button', { name }).click()
    await page.getByRole('treeitem', { name: '滨江区' }).getByRole('checkbox').click()
    await button('确定').click()
    await expect.element(text('江东省东城市滨江区')).toBeVisible()
    await submit()
    await until(async () => expect(await sent(world, 'sanitation/update')).toHaveLength(1))
    // The levels below the chosen one go out empty, so that no town or village of an earlier
    // choice stays with the new area.
    expect((await sent(world, 'sanitation/update'))[0]).toMatchObject({
      ...{ proviceName: '江东省', cityName: '东城市', countyId: '361024000000', countyName: '滨江区' },
      ...{ townId: '', townName: '', villageId: '', villageName: '' },
    })
  })
})

test('who has no position sees all sites, and can look at one without changing it', async () => {
  const world = newWorld()
  const site = { equipmentName: '孤站', equipmentTypeId: 'siteType10', assetExtend: 902, lat: 31.3, lng: 121.5 }
  await world.add('sites', site)
  // Code 2 says that the position is unavailable. The page must then ask for the sites without
  // coordinates, as the last check of this test shows.
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((_, fail) =>
    fail!({ code: 2 } as GeolocationPositionError),
  )
  const type = { assetExtend: 902, nextNavTitle: '站点', icon: 'tip' }
  await openAs('manager', `${home}/sanitation-env/sanitation-env-map`, { type }, world)
  const isAsked = () => topPage.value!.path.endsWith('callout')
  // The map needs a moment to settle and to show the site, so the click is repeated until the
  // callout is open, and not beyond that.
  await until(() => {
    const [above, below] = [page.getByRole('searchbox'), button('新建')].map((one) =>
      one.element().getBoundingClientRect(),
    )
    // The only site of its kind is expected in the middle of what is left free between the search
    // box and the button. The 12 pixels further down are part of where the click has to land.
    const place = { clientX: innerWidth / 2, clientY: (above!.bottom + below!.top) / 2 + 12, bubbles: true }
    if (!isAsked()) document.querySelector('.map-view__map')!.dispatchEvent(new MouseEvent('click', place))
    expect(isAsked()).toBe(true)
  })
  await button('查看').click()
  await expect.element(text('请选择管理员')).toBeVisible()
  expect(page.getByRole('textbox').elements()).toHaveLength(0)
  expect(button('提交').elements()).toHaveLength(0)
  // There is exactly one request, and its empty coordinates are sent along instead of being left
  // out.
  expect(await sent(world, 'getSanitationListWithDistance')).toEqual([{ assetExtend: '902', lat: '', lng: '' }])
})

test('sites that could not be loaded are not said to be missing', async () => {
  const world = newWorld()
  await world.disturb({ path: 'getSanitationListWithDistance', status: 503, times: 1 })
  await openAs('manager', `${home}/sanitation-env/sanitation-env-map`, { type: { assetExtend: 8 } }, world)
  await page.getByRole('searchbox').fill('停车场')
  // The search has no result because nothing was loaded, so the page has to offer another try
  // instead of an empty list.
  await retry()
  await expect.element(text(/停车场$/).first()).toBeVisible()
})

test('a new station waits for the sizes of its bins', async () => {
  const { world } = await openAs('manager', `${home}/garbage-station/garbage-station-record`)
  // Replaces the dictionary by one without bin sizes, so that the form has to ask for them and
  // meets the failure.
  store.commit('updateSystemDict', [{ dictType: 'other', value: '1', label: '其他' }])
  await world.disturb({ path: 'dict-data', status: 503, times: 1 })
  await button('新增').click()
  await retry()
  await expect.element(page.getByLabelText('240升桶数量')).toHaveValue('0')
})

test('a stored station can be looked at without the sizes of bins', async () => {
  const world = newWorld()
  const [stored] = await sitesOf(world, 9)
  const params = { type: { assetExtend: 9 }, data: { assetId: stored!.id }, action: 2 }
  await openAs('manager', `${home}/sanitation-env/sanitation-env-map`, { type: { assetExtend: 9 } }, world)
  // Done only after the app has started, since its own loading could otherwise bring the sizes
  // back before the form is opened.
  store.commit('updateSystemDict', [{ dictType: 'other', value: '1', label: '其他' }])
  await world.disturb({ path: 'dict-data', status: 503 })
  openPage(`${home}/sanitation-env/sanitation-env-add`, params)
  await expect.element(text(stored!.equipmentName!)).toBeVisible()
})

test('the list changes a station but neither its type, its name nor who looks after it', async () => {
  const world = newWorld()
  // Stations of other companies exist as well; the one to compare with has to belong to company 1,
  // for which the list is shown.
  const stored = (await sitesOf(world, 9)).find(({ companyId }) => Number(companyId) === 1)
  await world.disturb({ path: 'getSanitationVO', status: 503, times: 1 })
  await openAs('manager', `${home}/garbage-station/garbage-station-record`, {}, world)
  await button('编辑').first().click()
  await retry()
  await expect.element(text(/驿站名称/)).toBeVisible()
  expect(page.getByLabelText('*驿站名称').elements()).toHaveLength(0)
  await enter('240升桶数量', '')
  await text('1天2次').click()
  await button('确定').click()
  // A radius may be 0 but not empty, whereas the number of bins above may be left blank.
  await enter(/收运半径/, '')
  await expect.element(button('提交')).toBeDisabled()
  await enter(/收运半径/, '0')
  await submit()
  await isOn('garbage-station-record')
  const [params] = await sent(world, 'sanitation/update')
  // '1天2次' is taken apart into one day and two times. Both are numbers, while the typed radius
  // stays text.
  expect(params).toMatchObject({ radius: '0', collectTransCount: 2, receiptFrequencyDay: 1 })
  expect(params!.sanitationTrashList).toMatchObject([{ id: `${stored!.id}-bin`, trashCount: '' }])
  // These fields have to be absent altogether. Sent empty, they could wipe out who looks after the
  // station, which the last check rules out.
  for (const field of ['managerId', 'managerName', 'countyId']) expect(params).not.toHaveProperty(field)
  const changed = (await sitesOf(world, 9)).find(({ id }) => id === stored!.id)
  expect(changed).toMatchObject({ managerId: stored!.managerId })
})

// Values within the wheels' range come back as numbers. Zero and blank lie outside it, so both
// wheels start at 1.
test.each([
  ['3', '2', { day: 3, count: 2 }],
  ['15', '15', { day: 15, count: 15 }],
  ['0', '', { day: 1, count: 1 }],
])('the wheels begin with %s days and %s times', async (dayValue, countValue, answer) => {
  const path = `${home}/sanitation-env/shipping-frequency`
  const { answers } = await openAs('manager', path, { dayValue, countValue })
  await button('确定').click()
  await until(() => expect(answers).toEqual([['popupClose', answer]]))
})

test('a wheel that still turns is taken as it comes to rest', async () => {
  const { answers } = await openAs('manager', `${home}/sanitation-env/shipping-frequency`)
  await expect.element(button('1天')).toBeVisible()
  const wheel = document.querySelector('.van-picker-column')!
  // The finger goes up by 100 pixels, from 300 to 200, and lets go. The entries keep the order in
  // which they are written, so start, move and end arrive in turn.
  for (const [type, clientY] of Object.entries({ touchstart: 300, touchmove: 200, touchend: 200 })) {
    const touch = new Touch({ identifier: 1, target: wheel, clientX: 100, clientY })
    wheel.dispatchEvent(new TouchEvent(type, { touches: [touch], bubbles: true, cancelable: true }))
  }
  await button('确定').click()
  await until(() => expect(answers).toHaveLength(1))
  // The wheel began at 1 and is confirmed while still moving. Only a value above 2 shows that its
  // resting place was taken and not where it stood.
  expect((answers[0]![1] as { day: number }).day).toBeGreaterThan(2)
})

describe('setting right where something stands', () => {
  /** Positions are answered when the test says so. */
  function holdPositions() {
    // Collects the callbacks of all who ask for a position. The returned function waits until
    // somebody has asked, then answers everyone waiting and empties the list, so the next answer
    // needs a new question. The longitude is fixed, as only the latitude is compared.
    const waiting: PositionCallback[] = []
    vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((found) => void waiting.push(found))
    return async (latitude: number) => {
      await until(() => expect(waiting).not.toHaveLength(0))
      const position = { coords: { latitude, longitude: 121.4737 } } as GeolocationPosition
      for (const found of waiting.splice(0)) found(position)
    }
  }

  // Plays a hand on the map: the pointer first, then the mouse going down, moving and being let
  // go. A positive distance pulls the map downwards, which brings what lies further north to the
  // middle and so raises the latitude.
  function drag(distance: number) {
    const map = document.querySelector('.map-view__map')!
    map.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
    for (const [type, clientY] of [['mousedown', 400] as const, ['mousemove', 400 + distance] as const])
      map.dispatchEvent(new MouseEvent(type, { bubbles: true, clientX: 200, clientY }))
    map.dispatchEvent(new MouseEvent('mouseup', { bubbles: true }))
  }

  const take = (name: string) =>
    text(new RegExp(`^${name}`))
      .last()
      .click()
  const choose = async (type: string, name: string) => {
    // The button shows either its placeholder or the type chosen last, so the pattern has to know
    // both.
    await button(/^请选择|^公厕|^路灯/).click()
    await button(type).click()
    await button(/编号/).click()
    await take(name)
  }
  // While the place is still being found no digits follow, so the group is empty and Number makes
  // 0 of it. Comparisons then fail and until simply tries again, instead of stopping at a missing
  // match.
  const latitude = () => Number(/维度：([\d.]*)/.exec(document.body.textContent!)![1])

  test('a position that comes late moves neither the record nor the map; a drag and the button do', async () => {
    const world = newWorld()
    const [site, other] = await sitesOf(world, 13)
    await world.add('sites', { equipmentName: '无位置公厕', equipmentTypeId: 'siteType13', assetExtend: 13 })
    const answer = holdPositions()
    await openAs('manager', `${home}/location/location`, {}, world)
    await button(/编号/).click()
    await expect.element(text('请选择环卫设施类型').last()).toBeVisible()
    await choose('公厕', other!.equipmentName!)
    // The answer comes only after a toilet with a place of its own has been chosen. 31.26 must not
    // replace the stored latitude.
    await answer(31.26)
    await expect.element(text(`地坪维度：${other!.lat}`)).toBeVisible()

    // The map has to come to rest first.
    await until(async () => {
      drag(100)
      await nextTick()
      expect(latitude()).toBeGreaterThan(Number(other!.lat))
    })
    const placeless = async () => {
      await button(/编号/).click()
      await take('无位置公厕')
      await expect.element(text('地坪维度：定位中...')).toBeVisible()
      await expect.element(button('提交')).toBeDisabled()
    }
    // A record without a place has neither that of the one before nor an old one of the user.
    await placeless()
    // Without a place the pin is hidden, or it would point to the spot of the toilet chosen
    // before.
    expect(document.querySelector('.map-view__pin')!.checkVisibility()).toBe(false)
    await answer(31.25)
    // Two digits allow a difference below 0.005, so the answer of 31.25 is met, while the 31.26
    // from before is not.
    await until(() => expect(latitude()).toBeCloseTo(31.248, 2))
    await expect.element(button('提交')).toBeEnabled()
    await placeless()
    await until(async () => {
      drag(100)
      await nextTick()
      // Lies just above the 31.248 the map was left at, so only a real drag gets past it. No
      // position has been answered since the toilet was chosen again.
      expect(latitude()).toBeGreaterThan(31.2485)
    })
    await expect.element(button('提交')).toBeEnabled()
    await button('提交').click()
    await expect.element(text('确定提交？')).toBeVisible()
    // The map comes to rest a while after the hand.
    await new Promise((resolve) => setTimeout(resolve, 500))
    // Read only once the map is at rest, because it is compared exactly with the screen and with
    // the stored value.
    const dragged = latitude()
    // The position asked for before the drag arrives while the question is open. What the hand has
    // set is to be sent all the same.
    await answer(31.26)
    await expect.element(text(`地坪维度：${dragged}`)).toBeVisible()
    await confirm()
    await expect.element(text('更新成功')).toBeVisible()
    await until(async () => expect(Number((await sitesOf(world, 13))[0]!.lat)).toBe(dragged))

    // After the update the page asks for the position again, but an answer alone is not enough to
    // submit: no record is chosen any more.
    await answer(31.2304)
    await expect.element(button('提交')).toBeDisabled()
    await button(/编号/).click()
    await take(site!.equipmentName!)
    // The button asks for the user's position even though this toilet has one of its own. Until
    // the answer comes, submitting is possible to press but is refused with a notice.
    await button('定位').click()
    await expect.element(text('地坪维度：定位中...')).toBeVisible()
    await button('提交').click()
    await expect.element(text('定位中，请稍后提交')).toBeVisible()
    await answer(31.25)
    await until(() => expect(latitude()).toBeCloseTo(31.248, 2))
    await submit()
    const stored = async () => (await sitesOf(world, 13)).find(({ id }) => id === site!.id)
    await until(async () => expect(Number((await stored())!.lat)).toBeCloseTo(31.248, 2))
  })

  test('whoever looks closer does not move the record', async () => {
    const { world } = await openAs('manager', `${home}/location/location`)
    const [site] = await sitesOf(world, 13)
    await choose('公厕', site!.equipmentName!)
    await expect.element(text(`地坪维度：${site!.lat}`)).toBeVisible()
    const map = document.querySelector('.map-view__map')!
    map.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
    // The double click lies away from the middle, so zooming in around it shifts the centre of the
    // map. The record must not take that for a drag, even though a pointer went down first.
    map.dispatchEvent(new MouseEvent('dblclick', { bubbles: true, clientX: 80, clientY: 300 }))
    // As long as the map needs to come to rest.
    await new Promise((resolve) => setTimeout(resolve, 600))
    await expect.element(text(`地坪维度：${site!.lat}`)).toBeVisible()
  })

  test('a facility is sent with its own type, whichever is chosen afterwards', async () => {
    const path = '/pages/subpages/resource-facilities/facilities-location/facilities-location-map'
    const { world } = await openAs('manager', path)
    await button('请选择资源设施类型').click()
    await button('果皮箱').click()
    await button(/编号/).click()
    await text(/GP0002/).click()
    // The type is changed after the facility has been chosen but before it is sent. The request
    // has to carry type 2, which belongs to the chosen 果皮箱, and not that of 护栏.
    await button('果皮箱').click()
    await button('护栏').click()
    await submit()
    await until(async () => expect(await sent(world, 'updatePoint')).toMatchObject([{ facilityType: '2' }]))
  })
})
