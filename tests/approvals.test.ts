/*
 * Plays an approver's part in the app against a platform of the test's own and checks what becomes
 * of a bill. The path is the same in many tests: openAs signs in and opens the list, taps open a
 * bill and decide it, and the outcome is read from the screen and from the requests that the world
 * has recorded. decideElsewhere settles a bill behind the page's back, and disturb makes a request
 * fail, lag or lose its answer, so both have to come before the tap they are meant for. The last
 * tests open no page and check how a bill is packed into an address.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { APICommon } from '@/network/apis/common'
import { billAddress } from '@/pages/home/components/bill-address'
import { openPage, parseAddress } from '@/runtime'
import { topPage } from '@/runtime/stack'
import { button, confirm, openAs, text } from './app'
import { until, type TestWorld } from './platform'

const list = '/pages/home/my-to-do-list/my-to-do-list'
/**
 * A pattern because text() compares a plain string with the whole content, while a title has more
 * in front of these words.
 */
const leaveBill = /的离职申请/

/**
 * Needs the list on top with the leave bill in it. Without a choice the form goes out with the
 * answer it has preset, which is to agree. The second tap answers the question that follows the
 * first. Waiting for the list at the end keeps the caller's next tap from landing on the bill's
 * page while it closes.
 */
async function decide(choice?: string) {
  await text(leaveBill).click()
  if (choice) await page.getByRole('radio', { name: choice }).click()
  await button('提交').click()
  await button('确定').click()
  await expect.element(text('审批成功')).toBeVisible()
  await until(() => expect(topPage.value?.path).toBe(list))
}

test('a bill goes from one approver to the next, and its history shows who decided', async () => {
  const { world } = await openAs('captain', list)
  await decide()
  await expect.element(text(leaveBill)).not.toBeInTheDocument()
  await page.getByRole('tab', { name: '已处理' }).click()
  await expect.element(text(leaveBill)).toBeVisible()

  // The same world goes into the second sign-in. openAs closes the first app and empties the
  // phone's storage, so what the captain decided can reach the manager through the platform alone.
  await openAs('manager', list, {}, world)
  await page.getByRole('tab', { name: '已处理' }).click()
  await expect
    .element(
      page
        .getByRole('tabpanel')
        .last()
        .getByText(/的处理结果$/)
        .first(),
    )
    .toBeVisible()
  await page.getByRole('tab', { name: '待处理' }).click()
  await decide('拒绝')
  await page.getByRole('tab', { name: '已处理' }).click()
  await text(leaveBill).click()
  await text('已拒绝').click()
  await expect.element(text('车队长审批：刘建军')).toBeVisible()
  await expect.element(text('项目经理审批：陈志远')).toBeVisible()
  // The marks are kept in data-sign and are no text of the entries. Their order is that of the
  // document, so the cross of the refusal has to come last.
  const signs = [...document.querySelectorAll<HTMLElement>('.time-line li')].map(({ dataset }) => dataset.sign)
  expect(signs).toEqual(['✓', '✓', '×'])

  // Shortens a request to its decision, form and remark: a path that ends in "/agree" becomes
  // "agree". The captain's remark is the preset word, while the manager's is empty because
  // choosing to refuse has taken that word away.
  const sent = (await world.requests('/bill/flow/rest/')).map(({ path, params }) => [
    path.split('/').pop(),
    params.formData,
    params.content,
  ])
  expect(sent).toEqual([
    ['agree', '{}', '同意'],
    ['refuse', '{}', ''],
  ])
})

test('the form agrees in words of its own, and leaves those of the user alone', async () => {
  await openAs('captain', list)
  await text(leaveBill).click()
  const choose = (name: string) => page.getByRole('radio', { name }).click()
  const remark = page.getByLabelText('备注').last()
  await expect.element(remark).toHaveValue('同意')
  await choose('拒绝')
  await expect.element(remark).toHaveValue('')
  await choose('同意')
  await expect.element(remark).toHaveValue('同意')
  // From here on the remark is the user's own. The same change of choice that emptied the field
  // above must now leave it as it is.
  await remark.fill('请先交接工具')
  await choose('拒绝')
  await expect.element(remark).toHaveValue('请先交接工具')
})

test('a bill whose decisions did not come can be decided after another try', async () => {
  const { world } = await openAs('captain', list)
  // Set between the list and the tap, so that it hits the loading of the bill. With times: 1 the
  // retry gets a proper answer.
  await world.disturb({ path: '/bill/process/rest/edit/', status: 503, times: 1 })
  await text(leaveBill).click()
  await button('加载失败，点击重试').click()
  await button('提交').click()
  await button('确定').click()
  await expect.element(text('审批成功')).toBeVisible()
})

/** What somebody else decides. */
async function decideElsewhere(world: TestWorld, decision: 'agree' | 'refuse', name = leaveBill) {
  // Sends the decision straight through the API with the login of the open app, so no page hears
  // of it. The task is the first one of the bill: bill 7 is decided as task "7-0". A name that
  // fits no bill throws here.
  const bills = await world.records<{ id: string; title: string }>('bills')
  const { id: billId } = bills.find(({ title }) => name.test(title))!
  await APICommon.approval({ billId, taskId: `${billId}-0` }, decision)
}

test('a bill that has been decided on another phone says so, and leaves the list', async () => {
  const { world } = await openAs('captain', list)
  // The list has to be loaded before the decision is made elsewhere; the tap below is then one on
  // an entry that is out of date.
  await expect.element(text(leaveBill)).toBeVisible()
  await decideElsewhere(world, 'agree')
  await text(leaveBill).click()
  await expect.element(text('当前无需您审批')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
  await button('返回').last().click()
  await expect.element(text(leaveBill)).not.toBeInTheDocument()
})

test.each([
  ['离职申请', leaveBill, '已拒绝'],
  ['事故赔偿', /的事故赔偿$/, '审批拒绝'],
])('a bill that is decided on another phone while it is open shows how it stands: %s', async (_, bill, state) => {
  const { world } = await openAs('captain', list)
  await text(bill).click()
  // Shows that the form was loaded while the bill was still open, so the news can reach the user
  // no earlier than their own submission.
  await expect.element(button('提交')).toBeVisible()
  await decideElsewhere(world, 'refuse', bill)
  await button('提交').click()
  await button('确定').click()
  await expect.element(text(state)).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
})

test('a web form says that its bill has been decided on another phone', async () => {
  const { world } = await openAs('captain', list)
  await text('洒水车作业方案').click()
  // Looked up anew at each call, since the frame appears late. Until then the chain gives
  // undefined, which is not false, and the wait below goes on.
  const form = () => document.querySelector('iframe')?.contentDocument
  await until(() => expect(form()?.getElementById('decision')?.hidden).toBe(false))
  await decideElsewhere(world, 'agree', /^洒水车作业方案$/)
  form()!.getElementById('agree')!.click()
  await expect.element(text('该单据已处理')).toBeVisible()
  await confirm()
  await until(() => expect(form()!.getElementById('decision')!.hidden).toBe(true))
  await button('返回').last().click()
  await expect.element(text('洒水车作业方案')).not.toBeInTheDocument()
})

test('a way that has no picture says so', async () => {
  const { world } = await openAs('captain', '/pages/home/my-to-do-list/my-to-do-list')
  const [bill] = await world.records<{ id: string }>('bills')
  openPage('/pages/common/approval-flow/approval-flow', { id: bill!.id })
  await page.getByRole('tab', { name: '流程视图' }).click()
  // An image element is there before its picture is. A natural width above 0 means that the
  // picture has really been loaded.
  await until(() => expect(document.querySelector<HTMLImageElement>('[alt=流程视图]')?.naturalWidth).toBeGreaterThan(0))
  openPage('/pages/common/approval-flow/approval-flow', { id: 'unknown' })
  // A second page of the same kind now lies on the first one, hence the last tab of that name.
  await page.getByRole('tab', { name: '流程视图' }).last().click()
  await expect.element(button('加载失败，点击重试').last()).toBeVisible()
})

test.each([0, 5500])('a decision whose answer was lost is looked for, and not sent again (%i ms)', async (delay) => {
  const { world } = await openAs('captain', list)
  await text(leaveBill).click()
  await expect.element(button('提交')).toBeVisible()
  // What is asked before it may be answered after it.
  await world.disturb(
    { path: '/bill/flow/rest/', lost: true, times: 1 },
    { path: '/bill/process/rest/edit/', delay, times: 1 },
  )
  await button('提交').click()
  await button('确定').click()
  await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
  await new Promise((resolve) => setTimeout(resolve, 1000))
  await button('提交').click()
  await expect.element(text('上次提交可能已成功。该单据已处理')).toBeVisible()
  await expect.element(text(leaveBill)).not.toBeInTheDocument()
  // The decision itself got through and just its answer was lost. One request after two
  // submissions proves that the second looked up the bill instead of deciding it again.
  expect(await world.requests('/bill/flow/rest/')).toHaveLength(1)
})

test('a decision that does not get through can be sent again; a double tap sends it once', async () => {
  const { world } = await openAs('captain', list)
  await text(leaveBill).click()
  await world.disturb({ path: '/bill/flow/rest/', status: 503, times: 1 })
  await button('提交').click()
  await button('确定').click()
  await expect.element(text('服务器不可用 statusCode: 503')).toBeVisible()
  // An empty answer says nothing of what has become of the bill.
  await world.disturb({ path: '/bill/process/rest/edit/', lacks: 'everything' })
  // Both clicks fall on the same element in one go, with no time to draw anything between them.
  // click() sends no mousedown either, so the double tap check of the runtime, which relies on it,
  // does not help here; the form itself has to ignore the second.
  const submit = button('提交').element() as HTMLElement
  submit.click()
  submit.click()
  await button('确定').click()
  await expect.element(text('审批成功')).toBeVisible()
  // One is the attempt that met the 503, the other the one that got through; the double tap has
  // added none.
  expect(await world.requests('/bill/flow/rest/')).toHaveLength(2)
})

test.each([
  ['/pages/a/a', true, '/pages/a/a', { isApproval: 'true' }],
  ['/pages/a/a?from=1', false, '/pages/a/a', { from: '1' }],
])('an app page %s opens with its bill', (formLink, isPending, path, expected) => {
  const bill = { id: 1, title: '50% & #', formLink } as never
  const opened = parseAddress(billAddress(bill, isPending))
  // The bill travels as JSON text and is compared after parsing. Its title holds "%", "&" and "#",
  // which would cut or garble an address if they were not encoded.
  const { approvalData, ...others } = opened.query
  expect([opened.path, others, JSON.parse(approvalData!)]).toEqual([path, expected, bill])
})

test('a web form gets its bill within its params', () => {
  const bill = { id: 1, title: '洒水 & 清洗', formLink: 'http://h/form?id=3&kind=a' } as never
  const { path, query } = parseAddress(billAddress(bill, true))
  expect(path).toContain('common-web-view')
  // A link to a web address opens in the web view, and the link's own query moves into one JSON
  // param: "id=3&kind=a" becomes { id: '3', kind: 'a' }, with the bill beside it. Here isApproval
  // is a real boolean, while in the address of an app page it is the text 'true'.
  const params = JSON.parse(new URL(query.url!).searchParams.get('params')!)
  expect(params).toEqual({ id: '3', kind: 'a', approvalData: bill, isApproval: true })
})
