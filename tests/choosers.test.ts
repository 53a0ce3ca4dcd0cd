/*
 * Drives the chooser pages as a signed-in user and checks what they hand back to the page that
 * opened them. openAs opens a chooser with its parameters and gathers the answers as pairs of
 * event name and value, so a test taps rows, confirms and compares that list. The first tree tests
 * call flatTree and useTree directly, without a page. The tests at the end deal with timing: a
 * double tap on a sheet, and a list that arrives after the user has gone on.
 */
import { describe, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { pickFrom } from '@/composables/pick-one'
import { flatTree, useTree } from '@/composables/use-tree'
import { openPage } from '@/runtime'
import { topPage } from '@/runtime/stack'
import { button, openAs, text } from './app'
import { until } from './platform'

/**
 * requestSubmit fires the submit event, which form.submit() would not, so the page's own handler
 * runs. The selector leaves out covered pages, whose search forms can still be in the document.
 */
const search = async (words: string) => {
  await page.getByRole('searchbox').fill(words)
  ;(document.querySelector('.page:not(.page--covered) form[role=search]') as HTMLFormElement).requestSubmit()
}

const common = '/pages/common'
/**
 * Numbers the plates in steps of three: car(1) has 10003, car(33) has 10099 and car(40) has 10120.
 * The searches below rely on it.
 */
const car = (number: number) => ({ id: `car${number}`, carNo: `东A·${10_000 + number * 3}` })

// The expected ids keep the order of choosing: handed in, tapped before the search, tapped after
// it. Several vehicles need multiple 1 on car-select-list but 2 on car-list; otherwise the new
// choice replaces the former, which leaves car33 alone.
test.each([
  {
    chooser: 'car-select-list',
    params: { multiple: 1, cars: [car(40)] },
    answer: 'selectedCars',
    expected: ['car40', 'car1', 'car33'],
  },
  {
    chooser: 'car-list',
    params: { multiple: 2, cars: [car(40)] },
    answer: 'selectedCars',
    expected: ['car40', 'car1', 'car33'],
  },
  { chooser: 'car-select-list', params: { cars: [car(40)] }, answer: 'selectedCars', expected: ['car33'] },
  { chooser: 'car-list', params: { multiple: 1 }, answer: 'selectedCars', expected: ['car33'] },
])(
  '$chooser with $params hands over what was chosen before, during and after a search',
  async ({ chooser, params, answer, expected }) => {
    const { answers } = await openAs('captain', `${common}/${chooser}/${chooser}`, params)
    await text('东A·10003').click()
    await search('10099')
    await expect.element(text('东A·10003')).not.toBeInTheDocument()
    await text('东A·10099').click()
    await button(`确定(${expected.length})`).click()
    expect(answers.map(([name, cars]) => [name, (cars as { id: string }[]).map(({ id }) => id)])).toEqual([
      [answer, expected],
    ])
  },
)

test('a vehicle that was left out and taken again comes back with what its opener knew', async () => {
  const planned = { ...car(1), driverName: '王大勇' }
  const { answers } = await openAs('captain', `${common}/car-select-list/car-select-list`, {
    multiple: 1,
    cars: [planned],
  })
  // The vehicle was handed in, so the first tap takes it out and the second puts it back. The
  // opener added driverName, and the exact comparison fails if the second tap answers with a bare
  // row of the list.
  await text(planned.carNo).click()
  await expect.element(button('确定(0)')).toBeVisible()
  await text(planned.carNo).click()
  await button('确定(1)').click()
  expect(answers).toEqual([['selectedCars', [planned]]])
})

test('an empty choice is said, a reset is an answer, going back is none', async () => {
  const { answers } = await openAs('captain', `${common}/car-list/car-list`)
  // Confirming nothing shows a message and answers nothing, which the single entry below proves.
  // The reset answers at once with an empty list, so an opener can tell "cleared" from "not
  // chosen".
  await button('确定(0)').click()
  await expect.element(text('请选择车辆')).toBeVisible()
  await button('重置').click()
  expect(answers).toEqual([['selectedCars', []]])
})

test('assets and suppliers', async () => {
  const asset = await openAs('driver', `${common}/asset-list/asset-list`, { from: 2 })
  await text('洒水车21号').click()
  await button('确定').click()
  expect(asset.answers).toMatchObject([['selectedAsset', { id: 'car21' }]])

  const stored = { id: 'supplier3', supplierName: '安捷轮胎服务部' }
  const supplier = await openAs('driver', `${common}/supplier/supplier`, {
    navTitle: '维修厂商',
    supplierType: 1,
    suppliers: [stored],
  })
  await expect.element(text(/安捷轮胎服务部/)).toBeVisible()
  await button('确定').click()
  expect(supplier.answers).toEqual([['selectedSuppliers', [stored]]])
})

test('people: those handed in count as chosen, a search looks into closed departments', async () => {
  const { answers } = await openAs('captain', `${common}/address-book/address-book`, {
    multiple: 1,
    users: [{ id: '1002', name: '刘建军' }],
  })
  await page.getByRole('searchbox').fill('大勇')
  await text('王大勇').click()
  await page.getByRole('searchbox').fill('')
  await expect.element(text('机械作业车队(15)')).not.toBeInTheDocument()
  // Two are counted although one tap was made: 1002 was handed in, and the person found by the
  // search stays chosen after the search is emptied.
  await button('确定(2)').click()
  expect(answers).toMatchObject([['userInfo', [{ id: '1002' }, { name: '王大勇', deptName: '机械作业车队' }]]])
})

test('a list that fails keeps its rows and can be asked again; an old answer is dropped', async () => {
  const { world } = await openAs('captain', `${common}/car-list/car-list`)
  await expect.element(text('东A·10003')).toBeVisible()
  // One request uses up the failure, so the retry succeeds without typing again: the button
  // repeats the search for 10099.
  await world.disturb({ path: 'car-page', status: 503, times: 1 })
  await search('10099')
  await button('加载失败，点击重试').click()
  await expect.element(text('东A·10099')).toBeVisible()

  // The search for 10006 gets no answer while 10012 is asked. Whatever becomes of the first must
  // not put its row over the later result, which is why its absence is checked after calm.
  await world.disturb({ path: 'car-page', silent: true, times: 1 })
  await search('10006')
  await search('10012')
  await expect.element(text('东A·10012')).toBeVisible()
  await world.calm()
  await expect.element(text('东A·10006')).not.toBeInTheDocument()
})

describe('trees', () => {
  test('nobody is lost: orphans and mutual parents become roots', () => {
    // Ids come out as texts. An empty or absent id is replaced by the record's index, hence "row
    // 6" and "row 7". Parent 99 does not exist, so 3 becomes a root; 4 and 5 name each other, so
    // both do, while 6 stays under 4.
    const roots = flatTree([
      { id: 1 },
      { id: 2, parentId: 1 },
      { id: 3, parentId: 99 },
      { id: 4, parentId: 5 },
      { id: 5, parentId: 4 },
      { id: 6, parentId: 4 },
      { id: '', parentId: 1 },
      { parentId: 1 },
    ])
    expect(roots.map(({ id, children }) => [id, children.map((child) => child.id)])).toEqual([
      ['1', ['2', 'row 6', 'row 7']],
      ['3', []],
      ['4', ['6']],
      ['5', []],
    ])
  })

  test('5,000 nodes open without a pause', () => {
    // Makes 100 roots with 49 children each: record 123 gets parent 100, record 100 gets none.
    const records = Array.from({ length: 5000 }, (_, id) => ({
      id,
      parentId: id % 50 ? Math.floor(id / 50) * 50 : undefined,
    }))
    // The fastest of five runs counts, as a single one can be slowed by whatever else the machine
    // is doing.
    const times = Array.from({ length: 5 }, () => {
      const begun = performance.now()
      expect(useTree(flatTree(records)).rows).toHaveLength(5000)
      return performance.now() - begun
    })
    expect(Math.min(...times)).toBeLessThan(100)
  })

  test('bills are narrowed to the kinds that were chosen in the tree', async () => {
    const { world } = await openAs('captain', '/pages/home/my-to-do-list/my-to-do-list')
    await text('筛选').click()
    await text('保养申请').last().click()
    await button('确定').click()
    await until(async () =>
      expect(JSON.parse((await world.requests('/rest/todo')).pop()!.params.q).typeId).toBe('mainte'),
    )
  })
})

test('the sheet answers once, and a cancel chooses nothing', async () => {
  const { answers } = await openAs('captain', `${common}/popup/BottomSheet`, {
    data: [{ label: '甲' }, { label: '乙' }],
    modelName: 'label',
  })
  await expect.element(text('乙')).toBeVisible()
  // The element is taken once and clicked twice in the same tick, before the sheet can close. An
  // awaited second click would come too late to test this.
  const choice = text('乙').element() as HTMLElement
  choice.click()
  choice.click()
  await until(() => expect(topPage.value?.path).not.toContain('BottomSheet'))
  expect(answers).toEqual([['popupClose', { label: '乙' }]])
  const cancelled = vi.fn()
  // A cancel calls popupClose too, but with an empty text instead of a row, so an opener has to
  // tell the two apart.
  openPage(`${common}/popup/BottomSheet`, { data: [], modelName: 'x' }, { popupClose: cancelled })
  await button('取消').click()
  await until(() => expect(cancelled).toHaveBeenCalledWith(''))
})

test('a list that comes late does not open over what has been tapped meanwhile', async () => {
  await openAs('driver', '/pages/home/my-to-do-list/my-to-do-list')
  // Does nothing until pickFrom calls its loader, which puts the real resolver here. The tab is
  // tapped between that call and the answer, so the choice resolves to undefined and no sheet
  // opens.
  let answer = (_: { data: { label: string }[] }) => {}
  const picked = pickFrom(() => new Promise<{ data: { label: string }[] }>((resolve) => (answer = resolve)), 'label')
  await page.getByRole('tab', { name: '已处理' }).click()
  answer({ data: [{ label: '洒水车' }] })
  expect(await picked).toBeUndefined()
  await expect.element(text('洒水车')).not.toBeInTheDocument()
})
