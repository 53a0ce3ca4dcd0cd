import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { button, openAs, text } from './app'
import { newWorld, until, type TestWorld } from './platform'

const pathOf = (name: string) => `/pages/subpages/safe-manager/${name}/${name}`
const hazards = pathOf('safe-hazards')

const confirm = () => page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
const pick = async (placeholder: string, name: string) => {
  await text(placeholder).click()
  await button(name).click()
}
async function send(name = '提交') {
  await button(name).click()
  await confirm()
  await expect.element(text('提交成功')).toBeVisible()
}
const newest = async (world: TestWorld, table: string) => (await world.records(table))[0]!
const idOf = async (world: TestWorld, username: string) =>
  (await world.records<{ id: string; username?: string }>('staff')).find((one) => one.username === username)!.id

afterEach(() => vi.restoreAllMocks())

test('a hazard goes from its reporter to who is responsible and back until it has been handled well', async () => {
  const { world } = await openAs('driver', hazards, { from: 1 })
  await button('上报隐患').click()
  await pick('请选择隐患类型', '消防安全')
  await page.getByLabelText('隐患名称').fill('灭火器缺失')
  await text('*隐患责任人').click()
  await page.getByRole('searchbox').fill('刘建军')
  await text('刘建军').last().click()
  await send()
  await expect.element(text(/灭火器缺失/)).toBeVisible()
  expect(await newest(world, 'hazards')).toMatchObject({
    level: '1',
    headId: await idOf(world, 'captain'),
    submitFlag: '1',
    locationLat: expect.stringMatching(/^\d+\.\d{6}$/),
  })

  const act = async (username: string, from: number, tab: string, word: string, fill = async () => {}) => {
    await openAs(username, hazards, { from }, world)
    await page.getByRole('tab', { name: tab }).click()
    await expect.element(text(/灭火器缺失/)).toBeVisible()
    await button(word).first().click()
    await fill()
    await send()
  }
  const handle = (remark: string) => () => page.getByLabelText('*隐患处理描述').fill(remark)
  await act('captain', 2, '待处理', '隐患处理', handle('已补放'))
  await act('driver', 1, '待评价', '隐患评价', () => pick('合格', '不合格'))
  await act('captain', 2, '待处理', '隐患处理', handle('换了新的'))
  await act('driver', 1, '待评价', '隐患评价')
  await expect.element(text(/灭火器缺失/)).not.toBeInTheDocument()
  await page.getByRole('tab', { name: '全部' }).click()
  await page.getByRole('tabpanel').last().getByRole('button', { name: '详情' }).first().click()
  const remarks = () => [...document.querySelectorAll('textarea')].map(({ value }) => value)
  await until(() => expect(remarks()).toEqual(['无', '已补放', '无', '换了新的', '无']))
}, 30_000)

test('a draft of a hazard is edited as it was stored, and never without its record', async () => {
  const world = newWorld()
  const draft = { name: '井盖松动', type: 4, level: 2, headId: 33, headName: '赵敏', fileIds: ['photo-1'] }
  await world.add('hazards', { ...draft, status: 0, locationStr: '东门外', reporterId: await idOf(world, 'driver') })
  await world.disturb({ path: 'blackspot/get', status: 503, times: 1 })
  await openAs('driver', hazards, {}, world)
  // Where nobody knows the place there is none to show.
  await expect.element(text(/东门外/)).toBeVisible()
  expect(document.querySelector('.record-card')!.textContent).not.toContain('查看')
  await button('编辑').first().click()
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  await expect.element(button('暂存')).not.toBeInTheDocument()
  await button('加载失败，点击重试').click()
  await expect.element(text('赵敏').last()).toBeVisible()
  // The user may be somewhere else by now.
  await expect.element(button('提交')).toBeDisabled()
  await text('*隐患地点').click()
  await expect.element(button('提交')).toBeEnabled()
  await send()
  const { length } = await world.requests('blackspot/create')
  expect(length).toBe(0)
  expect(await newest(world, 'hazards')).toMatchObject({ ...draft, type: '4', level: '2', headId: '33', status: 1 })
})
