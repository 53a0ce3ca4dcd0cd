/*
 * Takes the facility pages through binding codes, inspecting, tasks and repairs, and checks both
 * the screen and what reached the simulated platform. A test opens one page with the parameters
 * that a previous page would hand over, then acts by visible text, held-up codes and photos. Many
 * cases turn on timing: a silent disturbance holds an answer back, the user does something else,
 * and `world.calm()` lets things settle before the page is checked. Page changes are polled
 * through `isAt`, since they take a moment.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { nextTick } from 'vue'
import { permissions, system } from '@/device'
import { APIResourceFacilities } from '@/network/apis/resource-facilities'
import { pressBack, topPage } from '@/runtime/stack'
import { button, confirm, openAs, text } from './app'
import { showCode, takePhoto } from './pictures'
import { newWorld, sent, until } from './platform'

const pathOf = (name: string) => `/pages/subpages/resource-facilities/${name}`
const isAt = (name: string) => until(() => expect(topPage.value?.path).toBe(pathOf(name)))

/**
 * Opens a row and picks an entry from its list. The row can be named by its label or by the value
 * it shows now, and the last match is taken because the same words may stand on the page more than
 * once.
 */
async function choose(row: string, name: string) {
  await text(row).last().click()
  await button(name).click()
}

test('another town has other villages', async () => {
  const { world } = await openAs('manager', pathOf('binding/binding'))
  await expect.element(button('下一步')).toBeDisabled()
  await text('请选择村').click()
  // Asking for a village without a town brings up the words a second time: the first match is the
  // empty row, the second the hint.
  await expect.element(text('请选择镇').nth(1)).toBeVisible()
  await choose('*资源类型', '路灯')
  await choose('镇', '中山路街道')
  await choose('村', '光明社区')
  // Choosing the same town again keeps the village; choosing a different one below clears it.
  await choose('镇', '中山路街道')
  await expect.element(text('光明社区')).toBeVisible()
  await choose('镇', '迎宾街道')
  await expect.element(text('请选择村')).toBeVisible()
  await choose('镇', '中山路街道')
  await choose('村', '光明社区')
  await button('下一步').click()

  await expect.element(text('编号：LD0004')).toBeVisible()
  // The ids belong to the last choice: village 361022002003 lies in town 361022002000.
  expect(await sent(world, 'facility/page')).toMatchObject([
    { facilityType: '1', townId: '361022002000', villageId: '361022002003', mode: '2' },
  ])
})

test('a list that comes late opens neither over another one nor over another page', async () => {
  const world = newWorld()
  const path = 'getAreaListByParentId'
  await openAs('manager', pathOf('binding/binding'), {}, world)
  // Taps a row and returns while its list is still on the way. Requests add up over the test, so
  // the count before the tap tells the new one apart from earlier ones. With `times: 1` later
  // lists are answered normally.
  const askSlowly = async (row: string) => {
    const { length } = await world.requests(path)
    await world.disturb({ path, silent: true, times: 1 })
    await text(row).click()
    await until(async () => expect(await world.requests(path)).toHaveLength(length + 1))
  }

  await askSlowly('请选择镇')
  // Another list is opened while the towns are awaited. Its entry must still be within reach after
  // the late answer.
  await text('请选择资源类型').click()
  await world.calm()
  await button('路灯').click()
  await isAt('binding/binding')

  await choose('镇', '中山路街道')
  await askSlowly('请选择村')
  // The awaited villages belong to the town that is being replaced here, so their list must not
  // open any more.
  await choose('中山路街道', '迎宾街道')
  await world.calm()
  await isAt('binding/binding')

  await askSlowly('请选择村')
  // One step back must be enough: a late list that opened now would lie over the profile page.
  pressBack('phone')
  await world.calm()
  expect(topPage.value?.path).toBe('/pages/profile/profile')
})

test('a code that was bound shows at once, one that was refused does not', async () => {
  const form = { facilityType: '1', townId: '', villageId: '' }
  const { world } = await openAs('manager', pathOf('binding/binding-asset-list'), { form })
  const card = page.getByRole('article').filter({ hasText: '编号：LD0004' })
  const scan = card.getByRole('button', { name: '扫码' })
  // This code belongs to LD0001 already, so the platform gets the request for LD0004 and refuses
  // it.
  await showCode('QR-LD0001')
  await scan.click()
  await expect.element(text('该二维码已绑定LD0001')).toBeVisible()
  await expect.element(card.getByText('已绑定')).not.toBeInTheDocument()
  // Another platform would move it here.
  expect(await sent(world, 'updateQrcodeRel')).toMatchObject([{ id: 'facility1-4', facilityQrcode: 'QR-LD0001' }])
  // A colleague has bound the facility since the list was there.
  await APIResourceFacilities.assetBindQRCode({ id: 'facility1-4', facilityType: '1', facilityQrcode: 'theirs' })
  // The ampersand, the space and the percent sign would be altered if the code were not encoded
  // properly on its way; the record below must hold it unchanged.
  await showCode('new & 100%')
  await scan.click()
  await expect.element(text('该资源已绑定其他二维码')).toBeVisible()
  // The refusal tells the page that the facility has a code by now, so the card is marked although
  // this scan failed. Scanning again is still possible and replaces the other code.
  await expect.element(card.getByText('已绑定')).toBeVisible()
  await showCode('new & 100%')
  await scan.click()
  await expect.element(text('绑定成功')).toBeVisible()
  expect(await world.records('facilities')).toContainEqual(
    expect.objectContaining({ facilityCode: 'LD0004', facilityQrcode: 'new & 100%' }),
  )

  // The list itself takes long to tell.
  const path = 'facility/page'
  const next = page.getByRole('article').filter({ hasText: '编号：LD0012' })
  // The first entry changes nothing and is used up by one request; from the next one on the list
  // gets no answer. The mark therefore has to come from the binding itself and not from a reloaded
  // list.
  await world.disturb({ path, times: 1 }, { path, silent: true })
  await showCode('new')
  await next.getByRole('button', { name: '扫码' }).click()
  await expect.element(next.getByText('已绑定')).toBeVisible()
})

test('a daily inspection can do without its standards, survives a failure, and stands in the records of the month', async () => {
  const { world } = await openAs('driver', pathOf('daily-inspection/inspection-list'))
  await button('开始巡检').click()
  await page.getByRole('radio', { name: '果皮箱' }).click()
  await button('下一步').click()
  await expect.element(text(/^GP0001/)).toBeVisible()

  await text(/^GP0002/).click()
  // The code is that of a lamp while bins are being inspected. It is not accepted, and it also
  // undoes the choice of GP0002, which disables the button.
  await showCode('QR-LD0001')
  await button('资源扫码').click()
  await expect.element(button('下一步')).toBeDisabled()
  await isAt('daily-inspection/inspection-asset-list')

  // The standards fail to load once. A photo is enough to submit all the same, and the retry then
  // brings them in.
  await world.disturb({ path: 'facility-inspection-item/list', status: 503, times: 1 })
  await showCode('QR-GP0001')
  await button('资源扫码').click()
  await takePhoto()
  await expect.element(button('提交')).toBeEnabled()
  await button('加载失败，点击重试').click()
  await text('箱门开关正常').click()
  // The first submission fails. The second one follows without a new photo or another tap, so the
  // form must have kept its contents.
  await world.disturb({ path: 'facility-inspection-result/create', status: 503, times: 1 })
  await button('提交').click()
  await confirm()
  await expect.element(text(/服务器不可用/)).toBeVisible()
  await button('提交').click()
  await confirm()

  await isAt('daily-inspection/inspection-list')
  await expect.element(page.getByRole('article').first()).toHaveTextContent(/编号：GP0001.*王大勇/)
  const [record] = await world.records<{ inspectionItems: object[] }>('facility inspections')
  // The position is stored as text with six decimals, whatever the browser reports.
  expect(record).toMatchObject({
    facilityInspectionTaskId: '',
    facilityId: 'facility2-1',
    inspectionLat: expect.stringMatching(/^31\.\d{6}$/),
    inspectionLng: expect.stringMatching(/^121\.\d{6}$/),
    inspectionResult: '0',
    inspectionImages: [expect.anything()],
  })
  // The standard that was tapped once is sent with 0, the untouched one with 1.
  expect(record!.inspectionItems.slice(0, 2)).toMatchObject([
    { id: 'standard2-1', facilityInspectionResultId: 'standard2-1', satisfyFlag: 0 },
    { id: 'standard2-2', facilityInspectionResultId: 'standard2-2', satisfyFlag: 1 },
  ])

  await button('详情').first().click()
  await expect.element(text('巡检详情')).toBeVisible()
  // The stored flags 0 and 1 come back as a ticked first box and an empty second one.
  await expect.element(page.getByRole('checkbox').nth(1)).not.toBeChecked()
  await expect.element(page.getByRole('checkbox').nth(0)).toBeChecked()
})

// With `next` the user picks another facility and goes on while the lookup is pending; without it
// they go back. `place` is the last part of the path where they must still be afterwards.
test.each([
  ['whoever has chosen another facility inspects that one', '下一步', 'task-asset-submit'],
  ['whoever has left is not called back', undefined, 'profile'],
])('a code is looked up slowly: %s', async (_, next, place) => {
  const world = newWorld()
  await openAs('driver', pathOf('daily-inspection/inspection-asset-list'), { typeModel: { value: '2' } }, world)
  await world.disturb({ path: 'getByQrcode', silent: true })
  await showCode('QR-GP0001')
  await button('资源扫码').click()
  // The lookup has to be under way before the user moves on, or its answer could not come late.
  await until(async () => expect(await world.requests('getByQrcode')).toHaveLength(1))
  if (next) {
    await text(/^GP0002/).click()
    await button(next).click()
  } else pressBack('phone')
  await world.calm()
  expect(topPage.value?.path).toMatch(new RegExp(`/${place}$`))
  expect(text('GP0001').elements()).toHaveLength(0)
})

test('whoever refuses what the photos of an inspection need does not scan for one', async () => {
  await openAs('driver', pathOf('daily-inspection/inspection-asset-list'), { typeModel: { value: '2' } })
  // The permissions below are asked for on Android, so the shared `system` object is made to say
  // that this is one.
  Object.assign(system, { os: 'android' })
  const asked: string[] = []
  // Nothing counts as granted beforehand, so each permission leads to a request. The first two are
  // granted and the third is refused, which shows that one refusal is enough.
  vi.spyOn(permissions, 'isGranted').mockResolvedValue(false)
  vi.spyOn(permissions, 'request').mockImplementation(async (name) => {
    asked.push(name.split('.').pop()!)
    return name.endsWith('READ_PHONE_STATE') ? 'denied' : 'granted'
  })
  await button('资源扫码').click()
  await until(() => expect(asked).toEqual(['CAMERA', 'WRITE_EXTERNAL_STORAGE', 'READ_PHONE_STATE']))
  // That something does not appear cannot be polled for, so the scanner gets 200 ms in which it
  // could open.
  await new Promise((resolve) => setTimeout(resolve, 200))
  expect(document.querySelector('.scan-screen')).toBeNull()
})

test('an inspection counts in its task, and only facilities of the task can be inspected for it', async () => {
  const { world } = await openAs('manager', pathOf('inspection-task/task-list'))
  await button('详情').first().click()
  // The count stands beside the name, so the text is that of the parent. It is read anew at each
  // call because the list is drawn again after the inspection.
  const row = () => text(/^LD0001/).element().parentElement!.textContent
  await until(() => expect(row()).toMatch(/^1\/3/))
  // The first code is a facility of the right type outside the task, the second one of another
  // type. They get different answers, and only the first opens a dialog that has to be confirmed.
  for (const [code, answer] of [
    ['QR-LD0030', '该资源不在当前任务里'],
    ['QR-GP0001', '未获取到资源信息'],
  ] as const) {
    await showCode(code)
    await button('扫码').click()
    await expect.element(text(answer)).toBeVisible()
    if (answer.includes('任务')) await confirm()
  }
  await showCode('QR-LD0001')
  await button('扫码').click()
  await takePhoto()
  await button('提交').click()
  await confirm()
  await isAt('inspection-task/task-list')
  expect((await sent(world, 'facility-inspection-result/create'))[0]).toMatchObject({
    facilityInspectionTaskId: 'facility-task1-1',
    facilityId: 'facility1-1',
  })
  await button('详情').first().click()
  // The accepted inspection raises the count of LD0001 from 1/3 to 2/3; the two refused codes have
  // added nothing.
  await until(() => expect(row()).toMatch(/^2\/3/))
})

test('a task has its facilities where they have been moved to', async () => {
  await openAs('manager', pathOf('inspection-task/task-list'))
  const place = { lat: '31.250000', lng: '121.480000' }
  // The facility is moved without touching the task. The detail of the task must then show the new
  // place, so it cannot rely on coordinates kept from before.
  await APIResourceFacilities.updateAssetLocation({ id: 'facility1-1', facilityType: '1', ...place })
  const { data } = await APIResourceFacilities.getTaskDetail({ id: 'facility-task1-1' })
  expect(data!.facilities![0]).toMatchObject({ facilityId: 'facility1-1', facilityCode: 'LD0001', ...place })
})

test('a task that is over shows its facilities and leads nowhere', async () => {
  // The world is created first because a task from its records is handed to the page as a
  // parameter.
  const world = newWorld()
  const tasks = await world.records<{ id: string; endDay: string; inspectionStaffId: string }>('facility tasks')
  const data = tasks[5]
  await openAs('manager', pathOf('inspection-task/task-asset-list'), { data }, world)
  const row = text(/^LD0001/)
  await expect.element(row).toBeVisible()
  await row.click()
  await expect.element(button('扫码')).not.toBeInTheDocument()
  await isAt('inspection-task/task-asset-list')
})

test('who has no position can ask for the facilities around them again; the chosen one is inspected', async () => {
  const typeModel = { label: '路灯', value: '1' }
  const position = vi.spyOn(navigator.geolocation, 'getCurrentPosition')
  // Fails at once with code 2, which the Geolocation API uses for a position that is unavailable.
  position.mockImplementation((_, fail) => fail!({ code: 2, message: '' } as GeolocationPositionError))
  const { world } = await openAs('manager', pathOf('daily-inspection/inspection-asset-list'), { typeModel })
  await button('周边资源').click()
  await expect.element(button('加载失败，点击重试').first()).toBeVisible()
  // Without a position there is nothing to search around, so the platform is not even asked.
  expect(await world.requests('get-periphery')).toHaveLength(0)
  // Gives the browser's own function back, so the retry gets a position.
  position.mockRestore()
  await button('加载失败，点击重试').first().click()
  await expect.element(text('编号：LD0003')).toBeVisible()
  // Confirming without a choice asks for one and stays on the page.
  await button('确定').click()
  await expect.element(text('请选择资源')).toBeVisible()
  await text('编号：LD0003').click()
  await button('确定').click()
  await isAt('inspection-task/task-asset-submit')
  await expect.element(text('LD0003')).toBeVisible()
})

test('a facility without a name can be chosen on the map too, which brings it to its middle', async () => {
  // Only the eastern facility lacks a name. It is the one the search below meets first.
  const dataList = [
    { id: 'west', facilityCode: 'X1', facilityName: '路灯', lat: 31.23, lng: 121.47 },
    { id: 'east', facilityCode: 'X2', lat: 31.235, lng: 121.48 },
  ]
  await openAs('manager', pathOf('daily-inspection/inspection-asset-map'), { from: 2, dataList })
  await expect.element(text('编号：X2')).toBeVisible()
  const map = document.querySelector('.map-view__map')!
  const { left, top, right, bottom } = map.getBoundingClientRect()
  const chosen = () => document.querySelector('.is-chosen')?.textContent
  const tap = async (clientX: number, clientY: number) => {
    map.dispatchEvent(new MouseEvent('click', { clientX, clientY, bubbles: true }))
    // Vue draws the change in the next tick; reading the chosen card earlier would show the old
    // state.
    await nextTick()
  }
  // Taps the map in a grid of 12 pixels until a card appears. It goes column by column from the
  // right, so X2 at 121.48 is hit before X1 at 121.47.
  const find = async () => {
    for (let x = right; x > left; x -= 12)
      for (let y = top; y < bottom; y += 12) {
        await tap(x, y)
        if (chosen()) return [x, y] as const
      }
    throw new Error('nothing on the map')
  }
  // The markers may not be there yet: `find` throws when the whole grid was empty, and `until`
  // starts it again.
  const spot = await until(find)
  expect(chosen()).toContain('X2')
  // The chosen marker has moved to the middle, so its former spot is empty and a tap there clears
  // the choice. The map may still be moving at first, hence the repetition.
  await until(async () => {
    await tap(...spot)
    expect(chosen()).toBeUndefined()
  })
})

test('a report belongs to the place of its facility; another place takes the facility away', async () => {
  const { world } = await openAs('manager', pathOf('repair/repair'))
  await choose('手动上报', '路灯')
  await page.getByLabelText(/维修内容/).fill('灯罩破损')
  await text('请选择资源名称').click()
  await expect.element(button('确定')).toBeDisabled()
  await text(/^LD0002/).click()
  await button('确定').click()
  await expect.element(button('提交')).toBeEnabled()
  // LD0002 lies in another town, so the change empties the facility and the report can no longer
  // be submitted.
  await choose('镇', '迎宾街道')
  await expect.element(text('请选择资源名称')).toBeVisible()
  await expect.element(button('提交')).toBeDisabled()

  await text('请选择资源名称').click()
  await text(/^LD0003/).click()
  await button('确定').click()
  await button('提交').click()
  await confirm()
  await isAt('repair/repair')
  const [report] = await world.records('facility repairs')
  // No village was chosen by hand: its name comes with LD0003.
  expect(report).toMatchObject({
    facilityType: '1',
    facilityId: 'facility1-3',
    townName: '迎宾街道',
    villageName: '和平社区',
    repairContent: '灯罩破损',
    repairStatus: 0,
    attachmentFileIds: [],
  })
})

test('the facility whose code was scanned is the one that is reported', async () => {
  const { world } = await openAs('manager', pathOf('repair/repair'))
  await showCode('QR-GP0001')
  await choose('扫码上报', '路灯')
  // A bin's code does not fit a report about a lamp. Waiting for the lookup makes sure that the
  // code was read before the page is found unchanged.
  await until(async () => expect(await world.requests('getByQrcode')).toHaveLength(1))
  await isAt('repair/repair')
  await showCode('QR-GP0001')
  await choose('扫码上报', '果皮箱')
  await isAt('repair/repair-apply')
  // The names are read from the records, so the test finds the rows by what the platform really
  // holds.
  const [bin] = (await world.records<Record<string, string>>('facilities')).filter(({ id }) => id === 'facility2-1')
  // Town and facility are fixed by the scan. Tapping them opens no list, and no areas are
  // requested.
  await text(bin!.townName!).click()
  await text(bin!.facilityName!).click()
  await isAt('repair/repair-apply')
  expect(await world.requests('getAreaListByParentId')).toHaveLength(0)
})
