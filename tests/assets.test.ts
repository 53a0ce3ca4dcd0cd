/*
 * Takes assets through counting, binding to cards, use and return, with a made-up camera and a
 * platform of the test's own. A test first puts its records into the world, then signs in and
 * opens a page with openAs, acts as a user would, and finally compares the bodies that were sent
 * or the records that were stored. Tests of counting share planCount, which lays out one count
 * named 'own' about asset 501. Codes have to be shown before the scan that reads them, and
 * disturbances set before the request they are to hit.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { APIAsset, type InventoryChildDetail, type InventoryDetail } from '@/network/apis/asset'
import { openPage, relaunch } from '@/runtime'
import { topPage } from '@/runtime/stack'
import { button, confirm, openAs, text, turnWheels } from './app'
import { choosePictures, photo, showCode, takePhoto } from './pictures'
import { newWorld, sent, until, type TestWorld } from './platform'

/**
 * Pages mostly lie in a directory of their own name, so 'asset-use-list' gives
 * ".../asset-use-list/asset-use-list". The second argument is for a page that lives in another
 * one's directory.
 */
const pathOf = (name: string, directory = name) => `/pages/subpages/asset-manager/${directory}/${name}`

/** What is tapped while the tab still slides in may have moved on. */
async function tab(name: string) {
  const title = page.getByRole('tab', { name })
  await title.click()
  const pager = title.element().closest('.lazy-tabs')!.querySelector('.lazy-tabs__pager')!
  // The place of the title among its siblings tells how far the pager must have scrolled: the
  // second tab of a pager 400 wide stands at 400. Half a pixel of rounding is let through.
  const place = [...title.element().parentElement!.children].indexOf(title.element())
  await until(() => expect(pager.scrollLeft).toBeCloseTo(place * pager.clientWidth, 0))
}

/**
 * Looks at the page on top alone, because pages beneath it may hold cards too. Two open pages with
 * the same path would be counted together.
 */
const cards = () =>
  [...document.querySelectorAll(`[data-path="${topPage.value!.path}"] .record-card`)].map((card) => card.textContent)

/**
 * Agrees to the question that follows the tap but does not wait for the platform. The caller has
 * to wait for something that shows the outcome.
 */
async function submit(word = '提交') {
  await button(word).last().click()
  await confirm()
}

/** Some platforms have numbers for ids, and cards may hold any text. */
const known = {
  useDeptId: 12,
  useUserId: 7,
  useHeadId: 7,
  afterAreaId: 0,
  useDeptName: '一队',
  afterAreaName: '工具间',
}
/**
 * The first staff record is taken for the manager's and made head of the count, so the tests sign
 * in as 'manager'. The card number is full of characters that mean something in an address and
 * arrives whole only if it is encoded. What a row brings with it wins over the known values.
 */
async function planCount(world: TestWorld, ...rows: object[]) {
  const [manager] = await world.records<{ id: string; realName: string }>('staff')
  await world.add('assets', { id: 501, name: '绿篱机', cardNo: 'K&7#?=%' })
  await world.add('counts', { id: 'own', flowTitle: '绿篱机盘点', flowStatus: 1, inventoryHeadId: manager!.id })
  for (const row of rows) await world.add('count rows', { inventoryId: 'own', assetId: 501, ...known, ...row })
}

test('a task goes from its first scan to its summary', async () => {
  const world = newWorld()
  await planCount(world, { id: 9, inventoryStatus: 1 })
  // The same asset is also due in another count. A scan made within 'own' must find row 9 and not
  // this one, which the id in the sent body shows.
  await world.add('count rows', { id: 8, inventoryId: 'count1', assetId: 501, inventoryStatus: 1 })
  await openAs('manager', pathOf('asset-inventory-task'), {}, world)
  await text('绿篱机盘点').click()
  await expect.element(text('绿篱机')).toBeVisible()
  await showCode('K-unknown')
  await button('扫码').click()
  await expect.element(text('未获取到资产信息')).toBeVisible()

  await showCode('K&7#?=%')
  await button('扫码').click()
  await expect.element(text(/^江东省东城市东城区.+号$/)).toBeVisible()
  // Three photos are required: the button is still disabled after the first and the second, and
  // submitting after the loop works because the third has been taken.
  for (const nth of [0, 1, 2]) {
    await expect.element(button('提交')).toBeDisabled()
    await takePhoto(nth)
  }
  await submit()
  await until(() => expect(topPage.value?.path).toBe(pathOf('asset-inventory-list')))
  await until(() => expect(cards()).toHaveLength(0))
  const [count] = await sent<InventoryDetail>(world, 'update-detail')
  // A scanned count goes out with way '2', one by hand with '1'. The area keeps its id 0, which a
  // careless check for a missing value would drop.
  expect(count).toMatchObject({ id: 9, way: '2', inventoryStatus: '4', afterAreaId: 0, num: 1, childRespVOList: [] })
  expect(count).not.toHaveProperty('useUserName')

  await tab('已盘点')
  await expect.element(button('再次盘点')).toBeVisible()
  await button('返回').last().click()
  await tab('已结束')
  await page.getByRole('tabpanel').nth(1).getByText('绿篱机盘点').click()
  // The cards are joined into one text, so the pattern may run from the title on one card to the
  // figures on another.
  await until(() => expect(cards().join()).toMatch(/绿篱机盘点.*实盘数量1.*未盘数量0.*盘存结果：正常/))
})

test('a recount keeps what is known but the result; a failed sending loses no photo, and sends none twice', async () => {
  const world = newWorld()
  const part = { id: 31, assetInfoName: '刀片', assetNum: 2, inventoryStatus: 3, isDefault: true, detailImg: ['old'] }
  // The row has been counted before and has all three kinds of photos, so whatever is missing from
  // the body later was lost on the way.
  await planCount(world, {
    ...{
      id: 9,
      inventoryStatus: 3,
      useHeadName: '王强',
      remark: '旧备注',
      childRespVOList: [part, { ...part, id: 32 }],
    },
    ...{ identificationImg: ['a'], empUserImg: ['b'], assetOverviewImg: ['c'] },
  })
  // Nobody knows the address: the asset is where it is all the same.
  const nameless = { path: 'getGaodeGeocode', status: 503 }
  await world.disturb(nameless)
  const openParts = () => text('下级资产数量').click()
  await openAs('manager', pathOf('asset-inventory-list'), { id: 'own' }, world)
  await tab('已盘点')
  await button('再次盘点').click()
  await openParts()
  await button('展开更多').nth(1).click()
  await takePhoto()
  await text('请选择存放区域').click()
  await text('一号货架').click()
  await page.getByRole('checkbox').nth(1).click()
  await confirm()
  await expect.element(text('东城区建设路12号工具间一号货架')).toBeVisible()
  // The sheet has to be gone before the next tap, or it would catch it.
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await button('确定').click()

  await takePhoto(2)
  // The first sending fails after its photos have been uploaded. The address stays unknown, as
  // before.
  await world.disturb(nameless, { path: 'update-detail', status: 503, times: 1 })
  await submit()
  await expect.element(text(/服务器不可用/)).toBeVisible()
  await openParts()
  await expect.element(button('收起更多')).not.toBeInTheDocument()
  // The parts are opened again to see that the photo taken before the failure is still there;
  // another one is then added to the same part.
  await button('展开更多').nth(1).click()
  await expect.element(button('删除照片').last()).toBeVisible()
  await takePhoto()
  await button('确定').click()
  await submit()
  await until(async () => expect(await world.requests('update-detail')).toHaveLength(2))

  // One photo of the part, one of the whole asset and one more of the part after the failure make
  // three. Uploading the first two again on the second try would make five.
  expect(await world.requests('file/upload')).toHaveLength(3)
  // The body that met the failure is skipped; the second one is what the platform has accepted.
  const [, count] = await sent<InventoryDetail>(world, 'update-detail')
  expect(count).toMatchObject({ inventoryStatus: '4', way: '1', useHeadId: 7, remark: '旧备注' })
  // With no address to be had, the coordinates stand in for it, with six decimals each.
  expect(count!.address).toMatch(/^\d+\.\d{6}, \d+\.\d{6}$/)
  expect([count!.identificationImg, count!.empUserImg]).toEqual([['a'], ['b']])
  expect(count!.assetOverviewImg).toEqual(['c', expect.any(String)])
  const [first, second] = count!.childRespVOList as (InventoryChildDetail & { images: null })[]
  // The untouched part keeps its old photo and takes its planned number, 2, as the number found.
  // Its result changes from the stored 3 to '4' like that of the asset.
  expect(first).toMatchObject({ inventoryStatus: '4', num: 2, way: '1', detailImg: ['old'], images: null })
  expect(second).toMatchObject({ afterAreaId: 2, images: null })
  expect(new Set(second!.detailImg).size).toBe(2)
})

test('what a colleague has found meanwhile is not counted over', async () => {
  const world = newWorld()
  // With all photos there from the start, the form can be submitted at once and the test needs no
  // camera.
  const photos = { identificationImg: ['a'], empUserImg: ['b'], assetOverviewImg: ['c'] }
  await planCount(world, { id: 9, inventoryStatus: 1, ...photos })
  await openAs('manager', pathOf('asset-inventory-list'), { id: 'own' }, world)
  await button('手动盘点').click()
  await expect.element(button('提交')).toBeEnabled()
  await APIAsset.inventoryAssetSubmit({ id: 9, inventoryId: 'own', inventoryStatus: '3' })
  await submit()
  await expect.element(text('该资产已盘点')).toBeVisible()
  // The one body is the colleague's, sent through the API above. The user's own count was stopped
  // before it went out.
  expect(await sent(world, 'update-detail')).toHaveLength(1)
  await button('返回').last().click()
  await until(() => expect(cards()).toHaveLength(0))
})

test('the scanner says which card is unknown, and reads the next one after it', async () => {
  const world = newWorld()
  await planCount(world, { id: 9, inventoryStatus: 1 })
  await showCode('K-unknown')
  await openAs('manager', pathOf('sacn-asset-inventory'), {}, world)
  await expect.element(text('未获取到资产信息')).toBeVisible()
  await showCode('K-unknown')
  await button('返回').last().click()
  // State 4 means that the video has enough data to play, so the camera is running again after the
  // return.
  await until(() => expect(document.querySelector('video')?.readyState).toBe(4))
  // That nothing happens cannot be waited for. The pause gives the scanner time to read the
  // unknown card, still in view, once more.
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(topPage.value?.path).toBe(pathOf('sacn-asset-inventory'))
  await showCode('K&7#?=%')
  await button(/手动盘点$/).click()
  await button('返回').last().click()
  await expect.element(text('绿篱机')).toBeVisible()
  const cards = await sent(world, 'get-detail-qrcode')
  // The unknown card was shown twice but asked for once. The page was opened without a task, which
  // goes out as '0'.
  expect(cards).toEqual(['K-unknown', 'K&7#?=%'].map((cardNo) => ({ taskId: '0', cardNo })))
})

test('after a count by hand the next number is asked for; one that led to none stays', async () => {
  const world = newWorld()
  await planCount(world, { id: 9, inventoryStatus: 1 })
  await openAs('manager', pathOf('input-asset-inventory', 'sacn-asset-inventory'), {}, world)
  const number = page.getByPlaceholder('请输入资产编码')
  await number.fill('K-unknown')
  await button('提交').click()
  await expect.element(text('未获取到资产信息')).toBeVisible()
  await button('返回').last().click()
  // A number that found nothing stays in the field to be corrected; after a finished count, at the
  // end of this test, the field is empty for the next one.
  await expect.element(number).toHaveValue('K-unknown')
  await number.fill('K&7#?=%')
  await button('提交').click()
  await expect.element(text('绿篱机')).toBeVisible()
  for (const nth of [0, 1, 2]) await takePhoto(nth)
  await submit()
  await expect.element(number).toHaveValue('')
})

test('each answer about the end of a task goes under its own name', async () => {
  const { world } = await openAs('manager', pathOf('asset-inventory-task-submit'), { id: 'count2' })
  // The same words can be chosen under several questions, so the radio is looked for within the
  // group that bears the question's name.
  const answer = (name: string, word: string) =>
    page.getByRole('radiogroup', { name }).getByRole('radio', { name: word }).click()
  await answer('盘盈资产自动入库', '是')
  await answer('已盘资产修改内容自动更新资产档案', '是')
  // Two of three answers are not enough; the button waits for the last one.
  await expect.element(button('确定')).toBeDisabled()
  await answer('盘亏资产自动报废', '否')
  await submit('确定')
  // Yes becomes '1' and no '0', each under the name of its question. The lists are compared whole,
  // so a second sending would fail here, and so would a missing resultImg.
  await until(async () =>
    expect(await sent(world, 'inventory/submit')).toEqual([
      { id: 'count2', autoInput: '1', autoUpdate: '1', autoScrap: '0', resultImg: [] },
    ]),
  )
})

test('whoever comes from the board can neither scan nor count', async () => {
  await openAs('manager', pathOf('asset-inventory-list'), { id: 'count1' })
  // First the way without the board, to show that this user does have these buttons. Their absence
  // further down is then due to the board.
  await expect.element(button('手动盘点').first()).toBeVisible()
  await expect.element(button('扫码')).toBeVisible()
  // Makes the board the current tab, from which the store derives isFromBoard; the page opened
  // next lies above it.
  relaunch('/pages/board/board')
  openPage(pathOf('asset-inventory-list'), { id: 'count1' })
  // The cards have to be there first. On a list that is still loading, the buttons would be
  // missing for no good reason.
  await until(() => expect(cards().length).toBeGreaterThan(0))
  await expect.element(button('手动盘点')).not.toBeInTheDocument()
  await expect.element(button('扫码')).not.toBeInTheDocument()
  await tab('已盘点')
  await until(() => expect(cards().join()).toContain('盘亏'))
  await expect.element(button('详情')).not.toBeInTheDocument()
})

test('a search in the summary renews its figures; an answer without assets has none', async () => {
  const { world } = await openAs('manager', pathOf('asset-inventory-end-list'), { id: 'count2' })
  const search = async (word: string) => {
    await page.getByRole('searchbox').fill(word)
    // Submits the form as the search key of a keyboard would, including its submit event.
    page.getByRole('searchbox').element().closest('form')!.requestSubmit()
  }
  await until(() => expect(cards().join()).toMatch(/应盘数量60.*吹风机1/))
  await search('高压清洗机2')
  await until(() => expect(cards()[0]).toContain('应盘数量6'))
  // One card for the summary and six for the assets found.
  await until(() => expect(cards()).toHaveLength(1 + 6))

  await world.disturb({ path: 'inventory/get', status: 503, times: 1 })
  await search('吹风机')
  await button('加载失败，点击重试').click()
  await until(() => expect(cards()[1]).toContain('吹风机1'))
  await world.disturb({ path: 'inventory/get', lacks: 'lists' })
  await search('清')
  // An answer without lists leaves the summary card alone on the page: the assets of the last
  // search must go.
  await until(() => expect(cards()).toHaveLength(1))
})

test('a card that is bound elsewhere moves when the user insists; a supplier from older days stays as it is', async () => {
  const world = newWorld()
  // In older records the fields for the supplier and the user hold names where ids belong. They
  // have to be sent back untouched.
  const asset = { id: 501, name: '绿篱机', typeName: '园林机具', supplierId: '城南五金店', empUserId: '老周' }
  await world.add('assets', { ...asset, assetTypeId: 3, cardNo: '' })
  await openAs('manager', pathOf('asset-bind-card'), { qrCode: 'ZC-10001' }, world)
  await text(/^绿篱机/).click()
  await button('下一步').click()
  await expect.element(text('老周')).toBeVisible()
  choosePictures(await photo())
  await button('添加照片').click()
  await submit('确定')
  await expect.element(text('该资产卡已绑定其他资产，是否强制换绑？')).toBeVisible()
  await button('取消').click()
  // The cancelled attempt must have come to rest, with the form still open, before the next one
  // begins.
  await expect.element(page.getByRole('progressbar')).not.toBeInTheDocument()
  expect(topPage.value?.path).toBe(pathOf('asset-bind-card-submit'))

  await submit('确定')
  await expect.element(text('该资产卡已绑定其他资产，是否强制换绑？')).toBeVisible()
  await confirm()
  await until(() => expect(topPage.value?.path).toBe('/pages/profile/profile'))
  const { id, assetTypeId, supplierId, empUserId } = { ...asset, assetTypeId: 3 }
  const bindings = await sent(world, 'info/update')
  const binding = { id, assetTypeId, supplierId, empUserId, specCode: '', cardNo: 'ZC-10001' }
  // Three sendings: the first is cancelled at the question, the second meets the same question
  // again, and the third insists with forceBind 1.
  expect(bindings).toMatchObject([0, 0, 1].map((forceBind) => ({ ...binding, forceBind })))
  // The photo is uploaded for the first attempt, and the two later ones use it again.
  expect(await world.requests('file/upload')).toHaveLength(1)
  const [first] = (await world.records<{ name: string; cardNo: string }>('assets')).filter(
    ({ name }) => name === '吹风机1',
  )
  // The card has left its former asset, so one card never stands for two.
  expect(first!.cardNo).toBe('')
})

test('an asset is not asked for with a number that nobody can read', async () => {
  const { answers } = await openAs('manager', pathOf('asset-return-add-asset'))
  await text('请选择资产').click()
  await text('吹风机3').click()
  await button('确定').click()
  const count = page.getByLabelText('数量')
  await count.fill('1,200')
  await expect.element(button('保存')).toBeDisabled()
  await count.fill('1200')
  await submit('保存')
  // The number goes back to the page that asked as text, just as it was typed.
  await until(() => expect(answers).toMatchObject([['selectedItem', { assetInfoName: '吹风机3', num: '1200' }]]))
})

test.each([
  ['a bound asset', '71', { status: 504 }],
  ['an asset whose card has just arrived', '', { lost: true }],
])('a correction of %s has not arrived because the card is there', async (_, cardNo, trouble) => {
  const world = newWorld()
  // In the first case the asset has the card from the start, in the second it gets it with the
  // sending whose answer is lost. Either way, finding card 71 on the asset says nothing about
  // whether the new model has arrived.
  const asset = { id: 501, name: '绿篱机', cardNo }
  await world.add('assets', asset)
  await openAs('manager', pathOf('asset-bind-card-submit'), { data: asset, qrCode: '71' }, world)
  const model = page.getByLabelText('规格型号')
  await model.fill('HS45')
  await world.disturb({ path: 'info/update', times: 1, ...trouble }, { path: 'info/get', writes: 'numbers' })
  await submit('确定')
  await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
  await model.fill('HS46')
  await submit('确定')
  await expect.element(text('绑定成功')).toBeVisible()
  // HS46 is stored, so the second submission was really sent and not taken for one that had
  // already succeeded.
  expect((await world.records('assets'))[0]).toMatchObject({ cardNo: '71', specCode: 'HS46' })
})

test('whoever has scanned an asset asks for that one alone, for themselves and where it is kept', async () => {
  const world = newWorld()
  // The place is kept as JSON text within the asset. The request has to take it apart into the id
  // 4 and the address.
  const locatId = JSON.stringify({ id: 4, name: '项目部办公区', address: '东城区人民路88号二楼' })
  await world.add('assets', { id: 501, name: '绿篱机', code: 'LL1', cardNo: 'K&7#?=%', typeName: '园林机具', locatId })
  await openAs('manager', pathOf('scan-use-asset-detail'), { code: 'K&7#?=%' }, world)
  await button('新建领用').click()
  await expect.element(text('东城区人民路88号二楼')).toBeVisible()
  // The request is tied to the scanned asset: there is nothing to add another one with and nothing
  // to remove this one.
  await expect.element(button('领用资产')).not.toBeInTheDocument()
  await expect.element(button('删除')).not.toBeInTheDocument()
  await submit()
  await until(() => expect(topPage.value?.path).toBe(pathOf('scan-use-asset-detail')))
  const [manager] = await world.records<{ id: string; realName: string; deptId: string }>('staff')
  await button('展开').first().click()
  await expect.element(text(manager!.realName).last()).toBeVisible()
  const place = { areaId: 4, areaAdress: '东城区人民路88号二楼' }
  const user = { useUserId: manager!.id }
  // User and place appear twice, in the request itself and in its row for the asset. The title is
  // made of the asset's name and the kind of request.
  expect(await sent(world, 'consuming/create')).toMatchObject([
    {
      ...{ ...user, ...place, useDeptId: manager!.deptId, flowTitle: '绿篱机领用申请' },
      consumingDetailDOList: [
        { ...user, ...place, assetId: 501, useUserName: manager!.realName, assetInfoCode: 'LL1' },
      ],
    },
  ])
})

test.each([
  ['use', '领用', '人工保洁一队'],
  ['return', '归还', '请选择归还人部门'],
])(
  'what is asked for (%s) shows up in its month, and a month that fails shows nothing of another',
  async (kind, word, department) => {
    const { world } = await openAs('manager', pathOf('asset-use-list'), { from: kind === 'use' ? 1 : 2 })
    await button(`新建${word}`).click()
    await page.getByPlaceholder(`请输入${word}申请单标题`).fill('绿化班工具')
    await text(`请选择${word}人`).click()
    // Somebody from department 12. For use, their department is filled in by itself; for a return
    // it has to be chosen, which is why the two cases wait for different texts.
    const cleaner = (await world.records<{ realName: string; deptId: string }>('staff')).find(
      ({ deptId }) => deptId === '12',
    )!
    await page.getByRole('searchbox').fill(cleaner.realName)
    await text(cleaner.realName).last().click()
    await expect.element(text(department)).toBeVisible()
    await text(department).click()
    // Another department than the person's own is chosen, and the card in the list must show this
    // choice.
    await page.getByRole('treeitem', { name: '人工保洁二队' }).getByRole('checkbox').click()
    await confirm()

    await button(`${word}资产`).click()
    await text('请选择资产').click()
    await text('吹风机3').click()
    await button('确定').last().click()
    await button('保存').click()
    await confirm()
    await submit()
    await until(() => expect(cards()[0]).toMatch(new RegExp(`绿化班工具.*人工保洁二队.*${cleaner.realName}`)))

    await world.disturb({ path: '/page', status: 503, times: 1 })
    await button(dayjs().format('YYYY年MM月')).click()
    // One entry turns the first wheel alone, so the year goes back by one and the month stays.
    await turnWheels(String(dayjs().year() - 1))
    await button('加载失败，点击重试').click()
    await expect.element(text('暂无数据')).toBeVisible()
    // Neither the failure nor the empty answer after it may leave the new request of the current
    // month on the page.
    expect(cards()).toHaveLength(0)
  },
)
