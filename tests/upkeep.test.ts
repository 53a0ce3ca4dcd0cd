/*
 * Takes maintenance and repair bills through the app in a browser: a driver applies, a captain and
 * a manager decide, and the driver registers the work, which is decided on again. A world handed
 * from one openAs to the next keeps its records, so several users act on the same bills. Shared
 * helpers fill in forms, send them and decide, and the families table lets one test run both kinds
 * of bill. Further tests cover drafts, failed loading, choices that depend on each other, amounts
 * and inspections. Results are read from the stored records and the counted requests as well as
 * from the page.
 */
import { describe, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { APICommon } from '@/network/apis/common'
import { APIMainte, type RepairField } from '@/network/apis/mainte'
import { fieldValues, isFillable } from '@/pages/subpages/mainte-manager/js/repair-fields'
import { topPage } from '@/runtime/stack'
import type { Table } from '../demo/tables'
import { button, confirm, openAs, text } from './app'
import { newWorld, until, type TestWorld } from './platform'

const home = '/pages/subpages/mainte-manager'
const list = `${home}/mainte-list/mainte-list`
const todo = '/pages/home/my-to-do-list/my-to-do-list'

/**
 * Finds the field by its placeholder, so it works only while nothing has been chosen yet. The
 * tapped name is the choice itself, without a confirming step as in pickFirst.
 */
const pick = async (placeholder: string, name: string | RegExp) => {
  await text(placeholder).click()
  await button(name).click()
}
/** Chooses the first record of a chooser page. */
const pickFirst = async (placeholder: string) => {
  await text(placeholder).click()
  await page.getByRole('checkbox').first().click()
  await button('确定').click()
}

/**
 * Starts from the bill's form and leaves by saving the item. Price and count are texts, typed as a
 * user would, so the form has to do the conversion. The title is the label of the name field,
 * which differs between the two kinds of bill.
 */
async function addItem(title: string, name: string, price: string, count: string) {
  await button('添加项目').click()
  await page.getByLabelText(title).fill(name)
  await page.getByLabelText('单价').fill(price)
  await page.getByLabelText('数量').fill(count)
  await button('保存').click()
  await confirm()
}

/**
 * Serves 暂存 as well as 提交, since both end with the same message. Waiting for it matters: the
 * callers read the stored records right afterwards.
 */
async function send(name = '提交') {
  await button(name).click()
  await confirm()
  await expect.element(text('提交成功')).toBeVisible()
}

/**
 * What differs between the two kinds of bill. The path begins the names of their tables, and kinds
 * holds the list's from value, first for applications and then for registers. The first entries'
 * fill functions are used again by the tests of dependent choices.
 */
const families = [
  {
    word: '保养',
    path: 'protect',
    kinds: ['1', '3'],
    async fill() {
      await pickFirst('请选择资产')
      await pickFirst('请选择保养规则型号')
      // As floating-point numbers, 0.1 times 3 gives 0.30000000000000004, so these amounts reveal
      // a total that is not rounded to the cent.
      await addItem('保养项目', '机油', '0.1', '3')
    },
    finish: () => page.getByLabelText('时长(小时)').fill('5'),
  },
  {
    word: '维修',
    path: 'repair',
    kinds: ['5', '7'],
    async fill() {
      await pickFirst('请选择车辆')
      await pick('请选择故障类型', '轮胎漏气')
      await text('请选择故障时间').click()
      await confirm()
      await page.getByLabelText('故障描述').fill('慢撒气')
      await addItem('维修项目', '补胎', '0.1', '3')
    },
    // A repair needs nothing more here; the empty function lets the shared test call finish for
    // both kinds.
    finish: async () => {},
  },
] as const

/** Decides on the newest bill; a captain completes the application first. */
async function decide(world: TestWorld, username: string, title: RegExp, { choice = '同意', complete = '' } = {}) {
  // Opens the app as another user on the same world, so the bill just sent is in this user's list.
  await openAs(username, todo, {}, world)
  await text(title).first().click()
  // Holds the word in the label of the field to choose from, and is empty for decisions on a bill
  // that needs no completing. The shop and the estimates entered here are checked again after the
  // refusal.
  if (complete) {
    await pick(`请选择${complete}方式`, /^外出/)
    await pickFirst('请选择修理厂')
    await page.getByLabelText('预计时长(小时)').fill('4')
    await page.getByLabelText('预计费用').fill('0.25')
  }
  await page.getByRole('radio', { name: choice }).click()
  await button('提交').click()
  await confirm()
  await expect.element(text('审批成功')).toBeVisible()
}

test.each(families)(
  '$word goes from the driver through refusal, change and approval to the approved register',
  async ({ word, path, kinds, fill, finish }) => {
    const { world } = await openAs('driver', list, { from: kinds[0] })
    await button(`车辆${word}申请`).click()
    await fill()
    await send()
    const application = new RegExp(`的${word}申请`)
    // New records stand first in the world's tables, so the first one is the bill that was just
    // sent.
    const newest = async (table: 'apply' | 'register') =>
      (await world.records<{ status: number; expectFee: unknown; finalFee: number }>(`${path}-${table}`))[0]!

    await decide(world, 'captain', application, { choice: '拒绝', complete: word })
    // Matched loosely: one item with a count of 3 is demanded, and its other properties may be
    // anything.
    const fields = [{ count: '3' }]
    // The captain's estimate and shop are stored although the application was refused. Refusal
    // gives the status 3.
    expect(await newest('apply')).toMatchObject({ status: 3, expectFee: '0.25', repairShopName: '顺达汽修厂', fields })

    await openAs('driver', list, { from: kinds[0] }, world)
    await button('编辑').first().click()
    await send()
    // Sent again, the bill is back at status 1 and still carries the captain's 0.25, not the 0.3
    // that its item adds up to.
    expect(await newest('apply')).toMatchObject({ status: 1, expectFee: '0.25', fields })
    // Nothing to complete this time, because the captain's entries from the first round are still
    // in the bill.
    await decide(world, 'captain', application)
    await decide(world, 'manager', application)

    // The register to fill in appears in the second kind's list only after both decisions on the
    // application.
    await openAs('driver', list, { from: kinds[1] }, world)
    await button(`${word}登记`).first().click()
    await pick(`请选择${word}方式`, /^外出/)
    await finish()
    await send()
    const register = new RegExp(`的${word}登记`)
    await decide(world, 'captain', register)
    await decide(world, 'manager', register)
    // The final fee comes from the item, 0.1 times 3, and must be exactly 0.3. The earlier
    // estimate of 0.25 does not replace it.
    expect(await newest('register')).toMatchObject({ status: 2, finalFee: 0.3, fields })
  },
)

test('a draft is stored once however often it is tapped, and keeps everything when it does not get through', async () => {
  const { world } = await openAs('driver', `${home}/mainte-apply/mainte-apply`)
  const count = async () => (await world.records('protect-apply')).length
  const before = await count()
  await page.getByLabelText('当前公里数').fill('15000')
  // Fails once, so the same form can be held again without loading the page anew.
  await world.disturb({ path: 'protect-apply/update', status: 503, times: 1 })
  await button('暂存').click()
  await confirm()
  await expect.element(text(/服务器不可用/)).toBeVisible()
  await expect.element(page.getByLabelText('当前公里数')).toHaveValue('15000')
  const hold = button('暂存').element() as HTMLElement
  // Clicks the element itself twice in a row, leaving the page no time in between to disable the
  // button. Clicks through the locator would wait for the page.
  hold.click()
  hold.click()
  await confirm()
  await expect.element(text('提交成功')).toBeVisible()
  // One more record after three taps, one of which had failed.
  expect(await count()).toBe(before + 1)
})

test('the total of a stored bill stays until its items change, and is right to the cent then', async () => {
  const { world } = await openAs('driver', list, { from: '5' })
  const bills = () => world.records<{ id: string; status: number; expectFee: number }>('repair-apply')
  // Status 0 is a bill that is still held, which the driver may change.
  const { id } = (await bills()).find(({ status }) => status === 0)!
  await openAs('driver', `${home}/repair-apply/repair-apply`, { data: { id } }, world)
  // Demands the whole text, so an amount that merely contains the wanted digits does not count.
  const total = (fee: string) => expect.element(page.getByText(fee, { exact: true })).toBeVisible()
  await addItem('维修项目', '轮胎', '0.1', '1')
  await addItem('维修项目', '气嘴', '0.2', '1')
  // The second half of a double tap is not for the next item.
  await button('删除').first().dblClick()
  await button('删除').first().click()
  await text(/气嘴/).click()
  await page.getByLabelText('数量').fill('2')
  await total('0.4')
  await button('保存').click()
  await confirm()
  await button('暂存').click()
  await confirm()
  await expect.element(text('提交成功')).toBeVisible()
  // What has just been held cannot be handed in as another bill while the page leaves.
  await button('提交').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  // Two items are left, 0.1 times 1 and 0.2 times 2, together 0.5. Had the double tap removed two
  // items, the next tap would have taken the one for 0.1 and left 0.4.
  expect(Number((await bills()).find((bill) => bill.id === id)!.expectFee)).toBe(0.5)
})

test("a user's own estimate stays when the items change, and goes with the vehicle that it was for", async () => {
  const world = newWorld()
  // The item costs 300 while the bill says 500, and this difference marks the estimate as the
  // user's own.
  const fields = [{ repairPart: '轮胎', unitPrice: '300', count: '1', expectFee: '300' }]
  await world.add('repair-apply', { id: 'own', status: 0, assetTypeId: '10', expectFee: 500, fields })
  // Returns the estimate as stored, turned into a number because it may come as text.
  const hold = async () => {
    await button('暂存').click()
    await confirm()
    await expect.element(text('提交成功')).toBeVisible()
    return Number((await world.records('repair-apply'))[0]!.expectFee)
  }
  const open = () => openAs('driver', `${home}/repair-apply/repair-apply`, { data: { id: 'own' } }, world)
  await open()
  await expect.element(page.getByLabelText('预估费用')).toHaveValue('500')
  await addItem('维修项目', '气嘴', '20', '1')
  expect(await hold()).toBe(500)
  await open()
  await expect.element(page.getByLabelText('预估费用')).toHaveValue('500')
  await pickFirst('请选择车辆')
  await expect.element(page.getByLabelText('预估费用')).toHaveValue('')
  // With another vehicle the estimate of 500 is gone, and the total of the items takes its place:
  // 300 and 20 make 320.
  expect(await hold()).toBe(320)
})

test('a stored application stands without its fields, and is not held before they have come', async () => {
  const world = newWorld()
  // Serves both as the record and as the expectation, so a value that gets lost while the bill is
  // held shows up.
  const stored = {
    status: 0,
    assetTypeId: '29',
    assetName: '东A·10003',
    repairShopName: '城东修理厂',
    repairShop: 'shop',
  }
  await world.add('repair-apply', { id: 'half', ...stored })
  // Only the first request for the fields fails. The retry button is not tapped here, so holding
  // the bill must itself cope with fields that have not come.
  await world.disturb({ path: 'repair-apply-field-group', status: 503, times: 1 })
  await openAs('driver', `${home}/repair-apply/repair-apply`, { data: { id: 'half' } }, world)
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  await expect.element(text(stored.assetName)).toBeVisible()
  await send('暂存')
  expect((await world.records('repair-apply'))[0]).toMatchObject(stored)
})

test('a stored bill that cannot be loaded cannot be sent, and is loaded again on demand', async () => {
  const world = newWorld()
  await world.disturb({ path: 'protect-apply/get', status: 503, times: 1 })
  const bills = await world.records<{ id: string; status: number }>('protect-apply')
  const { id } = bills.find(({ status }) => status === 0)!
  await openAs('driver', `${home}/mainte-apply/mainte-apply`, { data: { id } }, world)
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  // Without the stored bill, the form would be empty, and sending it could overwrite the record
  // with nothing. So neither button is there until loading has succeeded.
  await expect.element(button('暂存')).not.toBeInTheDocument()
  await expect.element(button('提交')).not.toBeInTheDocument()
  await button('加载失败，点击重试').click()
  await expect.element(button('提交')).toBeEnabled()
})

test('a bill that a colleague has handed in is not filled in from an old list, which then shows how it stands', async () => {
  const { world } = await openAs('driver', list, { from: '1' })
  await expect.element(button('编辑').first()).toBeVisible()
  // Hands in the bills that can still be edited, those with status 0 or 3, past the open list,
  // which goes on showing their old buttons.
  for (const bill of await world.records<{ status: number }>('protect-apply'))
    if (bill.status === 0 || bill.status === 3) await APIMainte.mainteApply({ ...bill }, 'submit')
  await button('编辑').first().click()
  await expect.element(text('该记录已处理')).toBeVisible()
  // The user is taken back to the list. No 编辑 is left there, because it was loaded again and none
  // of its bills can be edited any more.
  await until(() => expect(topPage.value!.path).toBe(list))
  await expect.element(button('编辑')).not.toBeInTheDocument()
})

// The inner lists are the buttons for the statuses 0, 1, 2 and 3 in this order. A bill with status
// 0 or 3 can be worked on, one with 1 or 2 only looked at.
test.each<[from: string, table: Table, actions: string[][]]>([
  ['1', 'protect-apply', [['编辑', '删除'], ['详情'], ['详情'], ['编辑', '删除']]],
  ['3', 'protect-register', [['保养登记'], ['详情'], ['详情'], ['保养登记', '详情']]],
  ['5', 'repair-apply', [['编辑', '删除'], ['详情'], ['详情'], ['编辑', '删除']]],
  ['7', 'repair-register', [['维修登记'], ['详情'], ['详情'], ['维修登记', '详情']]],
])('what can be done with a bill of kind %s, by its status', async (from, table, expected) => {
  const world = newWorld()
  // Added from 3 down to 0, because the newest record comes first: the list then shows 0 to 3, and
  // the first four cards match the expected order.
  for (const status of [3, 2, 1, 0]) await world.add(table, { status, flowCode: `测试${status}` })
  await openAs('driver', list, { from }, world)
  await expect.element(text('单号：测试0')).toBeVisible()
  const cards = [...document.querySelectorAll('.record-card')].slice(0, 4)
  const actions = cards.map((card) => [...card.querySelectorAll('footer button')].map((one) => one.textContent!.trim()))
  expect(actions).toEqual(expected)
})

test('totals claim nothing until they are there, and deleting a bill asks for them again', async () => {
  const world = newWorld()
  // The first request for the totals gets no answer, which shows what stands there meanwhile.
  // Ending the disturbance lets the number come without a tap.
  await world.disturb({ path: 'statistics', silent: true, times: 1 })
  await openAs('driver', list, { from: '1' }, world)
  await expect.element(text('保养次数：--')).toBeVisible()
  await world.disturb()
  await expect.element(text('保养次数：7次')).toBeVisible()
  await button('删除').first().click()
  await confirm()
  // The total goes from 7 to 6 without the page being reopened, so the deletion itself must have
  // led to a new request.
  await expect.element(text('保养次数：6次')).toBeVisible()
  expect(await world.requests('protect-apply/delete')).toHaveLength(1)
})

test('an application that a reminder suggests is a new one, for its vehicle and its rule', async () => {
  const { world } = await openAs('driver', `${home}/mainte-reminder/mainte-reminder`)
  await button('保养申请').first().click()
  await addItem('保养项目', '机油', '320', '1')
  await send()
  const [reminder] = await world.records<{ proId: string; assetId: string }>('protect-remind')
  const [application] = await world.records('protect-apply')
  // Vehicle and rule come from the reminder and not from a choice in the form; the user adds just
  // the item.
  expect(application).toMatchObject({ status: 1, assetId: reminder!.assetId, rules: [reminder!.proId], expectFee: 320 })

  // The reminder is still there for everybody.
  await button('保养申请').first().click()
  await addItem('保养项目', '机油', '320', '1')
  await button('提交').click()
  await confirm()
  // The question names the bill that already exists for the vehicle. Declining it must send
  // nothing, so the count of submissions stays at 1.
  await expect.element(text(`洒水车6号已有保养申请${application!.flowCode as string}，是否继续？`)).toBeVisible()
  await button('取消').click()
  expect(await world.requests('protect-apply/submit')).toHaveLength(1)
})

test('the rules of an application stay its own, however their ids are written', async () => {
  const world = newWorld()
  // The bill holds its rule as the text 7, while the rule's own fields below have the numbers 7, 8
  // and 9. Strict comparison would leave the box unticked.
  await world.add('protect-apply', { id: 'own', status: 0, ruleId: 'rule1', rules: ['7'] })
  const names = ['更换机油机滤', '检查制动系统', '更换雨刮片']
  const fields = names.map((protectName, index) => ({ id: 7 + index, protectName }))
  vi.spyOn(APIMainte, 'mainteRuleByModel').mockResolvedValue({ code: 0, msg: '', data: { fields } })
  await openAs('driver', `${home}/mainte-apply/mainte-apply`, { data: { id: 'own' } }, world)
  await expect.element(page.getByRole('checkbox').first()).toBeChecked()
  await text(names[2]!).click()
  await button('暂存').click()
  await confirm()
  await expect.element(text('提交成功')).toBeVisible()
  // Both are stored with the ids as the rule writes them: the text 7 has become the number 7, and
  // no second entry for the same rule appears.
  expect((await world.records('protect-apply'))[0]).toMatchObject({ rules: [7, 9] })

  // Now the platform writes the bill's values as texts. The detail page must still find the rule
  // with id 9 and leave out the one with id 8.
  await world.disturb({ path: 'protect-apply/get', writes: 'texts' })
  await openAs('driver', `${home}/mainte-detail/mainte-detail`, { data: { id: 'own' } }, world)
  await expect.element(text(names[2]!)).toBeVisible()
  await expect.element(text(names[1]!)).not.toBeInTheDocument()
})

describe('what depends on a choice goes when the choice changes', () => {
  /** Opens a new application of a driver who has a second vehicle. */
  async function begin(path: string) {
    const world = newWorld()
    const cars = await world.records<{ name: string }>('cars')
    // Copies a known vehicle under another id and name. Being the newest record it stands first in
    // the chooser, so pickFirst takes 洒水车99号.
    await world.add('cars', { ...cars.find(({ name }) => name === '洒水车21号'), id: 'second', name: '洒水车99号' })
    await openAs('driver', `${home}/${path}/${path}`, {}, world)
    return world
  }
  // Taps the name that is shown now, since the placeholder is gone once something has been chosen.
  const chooseOther = async (name: string, other: string) => {
    await text(name).click()
    await text(other).click()
    await button('确定').click()
  }
  const hold = async () => {
    await button('暂存').click()
    await confirm()
    await expect.element(text('提交成功')).toBeVisible()
  }

  test('the rules of a model, and the mileage of a vehicle', async () => {
    const world = await begin('mainte-apply')
    await families[0].fill()
    await expect.element(text('更换机油机滤')).toBeVisible()
    await expect.element(button('提交')).toBeEnabled()

    // The first choice has been answered by now. From here on, rules or mileage still on the page
    // could only belong to the former choice.
    await world.disturb({ path: 'protect-rule/get', status: 503 }, { path: 'getProtectMileage', status: 503 })
    await chooseOther('洒水车例行保养', '扫路车例行保养')
    await expect.element(button('加载失败，点击重试')).toBeVisible()
    await expect.element(text('更换机油机滤')).not.toBeInTheDocument()
    await expect.element(button('提交')).toBeDisabled()
    // A new call replaces the earlier disturbances, so the rules can be loaded again while the
    // mileage keeps failing.
    await world.disturb({ path: 'getProtectMileage', status: 503 })
    await button('加载失败，点击重试').click()
    await expect.element(button('提交')).toBeEnabled()

    await chooseOther('洒水车99号', '洒水车21号')
    // One request for the first vehicle and one for the second. Holding the bill earlier could
    // store it before the change has reached the mileage.
    await until(async () => expect(await world.requests('getProtectMileage')).toHaveLength(2))
    await hold()
    const [application] = await world.records<{ rules: string[] }>('protect-apply')
    // The failed mileage is stored as empty instead of keeping the first vehicle's, and the rules
    // are the three of the new model.
    expect(application).toMatchObject({ protectMileage: '', rules: ['rule2-1', 'rule2-2', 'rule2-3'] })
  })

  test('what the platform asks about a vehicle', async () => {
    const world = await begin('repair-apply')
    await families[1].fill()
    await expect.element(button('提交')).toBeEnabled()
    // The two requests fail in different ways, one with an error and one without any answer, so
    // the page has to deal with them separately.
    await world.disturb({ path: 'apply-field-group', status: 503 }, { path: 'maintenance-owner', silent: true })
    await chooseOther('洒水车99号', '洒水车21号')
    await expect.element(text('刘建军')).not.toBeInTheDocument()
    await button('加载失败，点击重试').click()
    await expect.element(button('加载失败，点击重试')).toBeVisible()
    await expect.element(button('提交')).toBeDisabled()
    // Started without waiting, so that the owner's answer can be released while the bill is being
    // held. It is awaited once the owner is shown.
    const held = hold()
    await world.disturb({ path: 'apply-field-group', status: 503 })
    await expect.element(text('刘建军')).toBeVisible()
    await held
    const [application] = await world.records<Record<string, unknown>>('repair-apply')
    // The fault type was chosen among the first vehicle's fields. As the second vehicle's fields
    // never came, it must not be stored with the bill.
    expect(application).not.toHaveProperty('failureType')
  })
})

// An undefined fee marks input that cannot be saved. An empty price counts as 0 and a negative one
// is allowed, but 12,5 is not a number, and 1e400 is too large for one and becomes infinite.
test.each([
  ['12.5', '3', '37.5'],
  ['-20', '1', '-20'],
  ['', '2', '0'],
  ['12,5', '1', undefined],
  ['1e400', '', undefined],
])('a price of "%s" for "%s" costs %s', async (price, count, fee) => {
  const { answers } = await openAs('driver', `${home}/mainte-add-item/mainte-add-item`)
  await page.getByLabelText('保养项目').fill('机油')
  await page.getByLabelText('单价').fill(price)
  await page.getByLabelText('数量').fill(count)
  if (fee === undefined) {
    await expect.element(button('保存')).toBeDisabled()
  } else {
    await button('保存').click()
    await confirm()
    // The page hands the item back to whoever opened it, with the fee as text: 12.5 times 3
    // arrives as 37.5.
    expect(answers).toMatchObject([['selectedItem', { expectFee: fee }]])
  }
})

test('an incident without a date has none on its page either', async () => {
  const world = newWorld()
  // In JavaScript, new Date(null) is a valid date at the start of 1970, so a missing date has to
  // be noticed before it is formatted.
  await world.add('repair-apply', { id: 'undated', status: 0, assetTypeId: '29', happenTime: null })
  await openAs('driver', `${home}/repair-detail/repair-detail`, { data: { id: 'undated' } }, world)
  await until(() => {
    const rows = [...document.querySelectorAll('.form-row')].map((row) => row.textContent.trim())
    expect(rows).toContain('故障日期--')
  })
})

test('an incident is where it was reported, by its position where nobody knows the address', async () => {
  const world = newWorld()
  // Looking up the address fails, so the position itself has to serve as the place.
  await world.disturb({ path: 'getGaodeGeocode', status: 503 })
  await world.add('repair-apply', { id: 'placeless', status: 0, assetTypeId: '28', happenPlace: null })
  await openAs('driver', `${home}/repair-apply/repair-apply`, { data: { id: 'placeless' } }, world)
  await expect.element(text('请选择故障地点')).toBeVisible()
  await pickFirst('请选择车辆')
  // Two numbers with six decimals each, such as 31.230000, 121.470000. The same text must be on
  // the page and in the stored bill.
  const position = /^\d+\.\d{6}, \d+\.\d{6}$/
  await expect.element(text(position)).toBeVisible()
  await button('暂存').click()
  await confirm()
  await expect.element(text('提交成功')).toBeVisible()
  expect((await world.records('repair-apply'))[0]!.happenPlace).toMatch(position)
})

test("the captain's step ends where it fails", async () => {
  const { world } = await openAs('captain', todo)
  await text(/的保养申请/)
    .first()
    .click()
  // The decision comes after updating the bill and converting it. Each of the two fails in turn,
  // and in the second round the update succeeds because the disturbance has been replaced. Neither
  // time may a decision have been sent.
  for (const path of ['protect-apply/update', 'third/part/bill/convert']) {
    await world.disturb({ path, code: 500, msg: `${path} 失败` })
    await button('提交').click()
    await confirm()
    await expect.element(text(`${path} 失败`)).toBeVisible()
    expect(await world.requests('/bill/flow/rest/')).toHaveLength(0)
  }
  await world.disturb()
  await button('提交').click()
  await confirm()
  await expect.element(text('审批成功')).toBeVisible()
  const [decision] = await world.requests('/bill/flow/rest/')
  // The form travels as JSON text inside the parameters, so it is parsed before it is compared.
  expect(JSON.parse(decision!.params.formData)).toMatchObject({ cost: 411, bufferFlag: 1, repairShop: 'supplier1' })
})

test('a captain refuses an application without completing it, and it stays as it was', async () => {
  const { world } = await openAs('captain', todo)
  await text(/的维修申请/)
    .first()
    .click()
  await page.getByLabelText('预计费用').fill('')
  // Agreeing needs the estimate, refusing does not: the button is disabled until the choice
  // changes.
  await expect.element(button('提交')).toBeDisabled()
  await page.getByRole('radio', { name: '拒绝' }).click()
  await button('提交').click()
  await confirm()
  await expect.element(text('审批成功')).toBeVisible()
  // Exactly one refusal, with an empty form, and no update of the bill: the cleared estimate is
  // not stored.
  expect(await world.requests('/bill/flow/rest/refuse')).toMatchObject([{ params: { formData: '{}' } }])
  expect(await world.requests('repair-apply/update')).toEqual([])
})

test('what a captain has entered gives way to what was decided on another phone', async () => {
  const { world } = await openAs('captain', todo)
  await text(/的保养申请/)
    .first()
    .click()
  const fee = page.getByLabelText('预计费用')
  await fee.fill('999')
  const bills = await world.records<{ id: string; processId: string; step: number }>('bills')
  // Looks for the maintenance bill that is still at its first step. The task's id below consists
  // of the bill's id and that step, 0.
  const { id: billId } = bills.find(({ processId, step }) => processId === 'mainte' && !step)!
  // Agrees past the open page, whose entries then belong to a step that is already over.
  await APICommon.approval({ billId, taskId: `${billId}-0` }, 'agree')
  await button('提交').click()
  await confirm()
  await expect.element(text('当前无需您审批')).toBeVisible()
  await expect.element(fee).not.toBeInTheDocument()
})

test('fields arrive under their codes, never over what the bill is about; only what can be filled is demanded', () => {
  const field = (fieldCode: string, value: string, more: Partial<RepairField> = {}): RepairField => ({
    fieldCode,
    fieldName: fieldCode,
    fieldType: 4,
    value,
    ...more,
  })
  const fields = [
    field('failureType', 'f1', { valueName: '漏气' }),
    field('repairShop', 's1', { valueName: '顺达' }),
    field('happenPlace', '人民路', { lat: '31.230000', lng: '121.470000' }),
    field('hidden', '', { fieldType: 99 }),
    field('assetId', 'other'),
    field('fields', 'other'),
    field('expectFee', ''),
  ]
  // A value with a name also fills the key that ends in Name, and a place brings its coordinates.
  // The keys assetId and fields are left to the bill. An empty expectFee is dropped although the
  // equally empty hidden is kept, so emptiness alone does not decide.
  expect(fieldValues(fields)).toEqual({
    failureType: 'f1',
    failureTypeName: '漏气',
    repairShop: 's1',
    repairShopName: '顺达',
    happenPlace: '人民路',
    lat: '31.230000',
    lng: '121.470000',
    hidden: '',
  })
  // Tries nine field types, each under a known code and an unknown one. The types 1, 5 and 6 can
  // be filled in under both, 3, 4, 11 and 13 only under the known code, and 8 and 12 under
  // neither.
  const fillable = [1, 3, 4, 5, 6, 8, 11, 12, 13].map((fieldType) => [
    isFillable({ fieldCode: 'plan', fieldName: '', fieldType }),
    isFillable({ fieldCode: 'unknown', fieldName: '', fieldType }),
  ])
  expect(fillable.map(([known]) => known)).toEqual([true, true, true, true, true, false, true, false, true])
  expect(fillable.map(([, unknown]) => unknown)).toEqual([true, false, false, true, true, false, false, false, false])
})

test('an inspection is registered with its photos at the place where its asset is kept', async () => {
  const { world } = await openAs('driver', `${home}/inspection-registr-list/inspection-registr-list`)
  await text(/东城仓库/)
    .first()
    .click()
  await expect.element(text('位置：东城仓库')).toBeVisible()
  // Pages below may have their own 返回 in the document; the last one belongs to the page that was
  // opened last.
  await button('返回').last().click()
  await button('巡检登记').first().click()
  // Nothing can be handed in before a result has been chosen.
  await expect.element(button('提交')).toBeDisabled()
  await page.getByRole('radio', { name: '异常' }).click()
  await send()
  const [inspection] = await world.records('inspect-register')
  expect(inspection).toMatchObject({ status: 1, inspectResult: '2', assetImgs: [] })
  // The card changes without the list being reopened by the test, so returning from the form must
  // refresh it.
  await until(() => expect(document.querySelector('.record-card')?.textContent).toContain('已巡检'))
})
