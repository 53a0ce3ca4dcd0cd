/*
 * Drives the scheduling pages through their visible labels and compares what the demo platform
 * received, or what the page shows, with worked-out values. A test opens a page with openAs, which
 * also gives it the world: disturbances go in before the tap whose request they should hit, and
 * sent reads the request bodies back afterwards. The helpers from ./plans fill in people and days,
 * so expected bodies count their dates from today in the same way. Effects that arrive with a
 * delay are awaited through until or a retrying expect. One test, about the first day of work,
 * calls its function directly and uses fixed dates.
 */
import dayjs from 'dayjs'
import { describe, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { PlanSpan } from '@/common/period'
import { APIPersonManager } from '@/network/apis/person-manager'
import { firstWorkDay, workCycle, workWeek, type PlanDay } from '@/pages/subpages/personwork-manager/js/staff-plan'
import { openPage } from '@/runtime'
import { topPage } from '@/runtime/stack'
import { store } from '@/store'
import { button, confirm, openAs, take, text } from './app'
import { chooseDays, choosePeople, dayFromNow } from './plans'
import { sent, until } from './platform'

const home = '/pages/subpages/personwork-manager'
const list = `${home}/scheduling-plan/scheduling-plan`

/**
 * The staff ids behind two of the people picked by name in the address book. They are strings
 * because the expected bodies hold ids as text, joined by commas where several people are sent.
 */
const [captain, driver] = ['1002', '1003']

describe('a new plan', () => {
  const create = 'create-plan-and-item'

  test('gives people their days, shifts and places, and survives a refusal and a look back', async () => {
    const { world } = await openAs('captain', list)
    await button('新增排班').click()
    await page.getByRole('radio', { name: '未来6天' }).click()
    await page.getByRole('radio', { name: /晚班/ }).click()
    // Picks the weekday two days from now, counted from Monday as 0, while dayjs counts from
    // Sunday as 0. On a Monday day() is 1, so dayOff is 2, which is 三, Wednesday; on a Saturday (6
    // + 1) % 7 gives 0, Monday. The driver's shifts two days ahead are checked at the end and
    // depend on this.
    const dayOff = (dayjs().day() + 1) % 7
    await button(new RegExp(`^周${'一二三四五六日'[dayOff]}`)).click()
    await button('下一步').click()
    await expect.element(button('提交')).toBeDisabled()
    await button('添加人员').click()
    // Holds the answer about the usual work back for two seconds, so that it is still on its way
    // when the test leaves this step. It has to be set before the person is chosen, since that
    // choice sends the request.
    await world.disturb({ path: 'get-default-workScope', delay: 2000, times: 1 })
    await choosePeople('王大勇')
    // Going back before the request has left would test something else, so its arrival at the
    // platform is awaited first.
    await until(async () => expect(await world.requests('get-default-workScope')).toHaveLength(1))

    // Who has been added is still there after a look at the first step, with the usual work that was on its way.
    await button('上一步').click()
    await button('下一步').click()
    // Refuses a single attempt. The second tap on 提交 goes through without filling anything in
    // again, which shows that the form outlives the refusal.
    await world.disturb({ path: create, code: 500, msg: '排班冲突', times: 1 })
    await button('提交').click()
    await confirm()
    await expect.element(text('排班冲突')).toBeVisible()
    await button('提交').click()
    await confirm()
    await until(() => expect(topPage.value!.path).toBe(list))

    const shift = { durationId: 'shift4' }
    // weekDay runs from 1 for Monday to 7, one more than the index. The list is compared as JSON
    // text further down, so the order of the keys weekDay, rest and durationId matters as well as
    // their values.
    const week = [0, 1, 2, 3, 4, 5, 6].map((day) => ({ weekDay: day + 1, rest: day === dayOff ? 1 : 0, ...shift }))
    const people = await world.records<Record<string, string>>('staff')
    // The expected places are read from the driver's own row, as those of the last schedule. The
    // test never picks a place, so whatever is sent must have been proposed by the page.
    const { lastScheduleGridIds: gridIds, lastScheduleSanitationIds: sanitationIds } = people.find(
      ({ id }) => id === driver,
    )!
    // The six coming days run from tomorrow, day 1, to day 6, both included. Ids of people and
    // places are plain text here, and the week is a JSON string inside the body.
    const body = {
      realTask: 0,
      title: '机械作业车队排班计划',
      beginDay: dayFromNow(1),
      endDay: dayFromNow(6),
      panType: '2',
      classType: 1,
      staffIds: driver,
      planItems: [{ staffId: driver, workTypes: '3', gridIds, sanitationIds }],
      fixWorkDay: JSON.stringify(week),
    }
    // The refused attempt and the repeated one must be identical, so neither the late answer nor
    // the refusal may change a field.
    expect(await sent(world, create)).toEqual([body, body])
    // The list has been asked anew, for the day on which the plan begins.
    await until(async () => expect((await sent(world, 'plan-item-page')).at(-1)!.workDay).toBe(dayFromNow(1)))

    // Passing the same world on lets the driver see the plan that the captain has just made;
    // without it the plan would not be there to find.
    await openAs('driver', '/pages/subpages/profile/about-me/about-me', {}, world)
    const { staffId } = store.state.loginModel
    // Asks for the driver's shifts of a day counted from today, through the API and not through
    // the page.
    const shifts = async (days: number) =>
      (await APIPersonManager.clockDetail({ staffId, workDay: dayFromNow(days) })).data!.map(
        ({ durationItemDesc }) => durationItemDesc,
      )
    // Tomorrow has the late shift that was chosen. The day after tomorrow is the day off worked
    // out as dayOff, so its list is empty.
    expect(await shifts(1)).toEqual(['18:00-24:00'])
    expect(await shifts(2)).toEqual([])
  })

  test('of the other edition repeats a cycle, and knows grids alone', async () => {
    const { world } = await openAs('captain', list, { pageFrom: 2 })
    await button('新增排班').click()
    await page.getByRole('radio', { name: '循环排班' }).click()
    await page.getByRole('textbox', { name: '每个周期天数' }).fill('40')
    // Leaves the field so that the 40 takes effect before the days are looked for. Day 31 shows
    // that a cycle may be longer than a month. After the 7 no such step is needed, because the tap
    // on day 2 takes the focus away.
    await userEvent.tab()
    await expect.element(button(/^第31天/)).toBeVisible()
    await page.getByRole('textbox', { name: '每个周期天数' }).fill('7')
    await button(/^第2天/).click()
    await button('下一步').click()
    await button('添加人员').click()
    await choosePeople('王大勇')
    await button('提交').click()
    await confirm()
    await until(() => expect(topPage.value!.path).toBe(list))

    const [body] = await sent(world, create)
    // Day 2 rests because it was tapped; the rest on day 6 was not tapped and so comes from the
    // page itself. No shift was chosen either, so shift1 is what the page fills in.
    const cycle = [0, 1, 0, 0, 0, 1, 0].map((rest, index) => ({ serialDay: index + 1, rest, durationId: 'shift1' }))
    expect(JSON.parse(body!.roundWorkDay)).toEqual(cycle)
    expect(body).not.toHaveProperty('fixWorkDay')
    // toEqual also fails on an extra key, so this checks that no sanitationIds are sent, unlike in
    // the test before.
    expect(body!.planItems).toEqual([{ staffId: driver, workTypes: '3', gridIds: expect.stringContaining('grid') }])
  })

  test('that may have arrived is not made again without a question, also after a look back', async () => {
    const { world } = await openAs('captain', list)
    await button('新增排班').click()
    await button('下一步').click()
    await button('添加人员').click()
    await choosePeople('王大勇')
    // The request reaches the platform but its answer is lost, so the page cannot know whether the
    // plan exists.
    await world.disturb({ path: create, lost: true, times: 1 })
    await button('提交').click()
    await confirm()
    await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
    await button('上一步').click()
    await button('下一步').click()
    await button('提交').click()
    // The warning has to outlast the way back to the first step and forward again. The question is
    // left open here, so the count below must still be one.
    await expect.element(text('可能已提交成功')).toBeVisible()
    expect(await sent(world, create)).toHaveLength(1)
  })

  test('keeps a range that was emptied by hand when others are added', async () => {
    const { world } = await openAs('captain', '/pages/subpages/profile/about-me/about-me')
    // Someone whose last schedule held one grid, though two grids belong to them. The button 查看(1)
    // further down shows that the proposal follows the last schedule.
    const colleague = {
      name: '新同事',
      deptId: '11',
      lastScheduleGridIds: 'grid41',
      gridIds: 'grid1,grid2',
      workTypes: '3',
    }
    await world.add('staff', colleague)
    openPage(`${home}/scheduling-plan/add-scheduling-plan-users`)
    await button('添加人员').click()
    await choosePeople('新同事')
    await expect.element(button('查看(1)')).toBeVisible()
    await button('修改').last().click()
    // Unticks the grid that was proposed; take then confirms an empty choice, which the page must
    // treat as a decision and not as something still to be filled in.
    await page.getByRole('checkbox', { checked: true }).click()
    await take()
    await expect.element(button('添加')).toBeVisible()
    await button('添加人员').click()
    await choosePeople('刘建军')
    await expect.element(button(/^查看/)).toBeVisible()
    // The person added second has a range to look at and the first still has none. Had the page
    // proposed the ranges anew for both, there would be two such buttons. The missing range also
    // keeps 提交 disabled.
    expect(button(/^查看/).elements()).toHaveLength(1)
    await expect.element(button('提交')).toBeDisabled()
  })
})

test('the plans of a day are narrowed to the departments of the address book', async () => {
  const { world } = await openAs('captain', list)
  // Without times the failure lasts for the whole test, so choosing a department has to work even
  // though the staff cannot be listed.
  await world.disturb({ path: 'list-company-staff', code: 500 })
  await button('组织结构').click()
  await page.getByRole('dialog').getByText('机械作业车队').click()
  await confirm()
  // The list has already been asked for when the page opened, so the latest request is the one
  // that counts.
  await until(async () => expect((await sent(world, 'plan-item-page')).at(-1)!.deptIds).toEqual(['11']))
})

test('a plan can be followed from its day on, where the person wears a card', async () => {
  // Builds a row of the plan list, with the distance from today serving as its id too. Without a
  // second argument the person wears no card.
  const planned = (days: number, elecWorkCard?: string) => ({
    id: days,
    staffId: driver,
    staffInfo: { realName: '王大勇', elecWorkCard },
    workDay: `${dayFromNow(days)} 00:00:00`,
  })
  const rows = [planned(-1), planned(0, 'card'), planned(1, 'card')]
  // Has to be in place before the page opens, because the page asks for its list at once.
  vi.spyOn(APIPersonManager, 'planList').mockResolvedValue({ code: 0, msg: '', data: { list: rows } })
  await openAs('captain', list)
  await expect.element(text(`日期：${dayFromNow(1)}`)).toBeVisible()
  // Three rows give two buttons: yesterday has the playback, today the live view, and tomorrow
  // neither. Yesterday's row is the one without a card; it keeps its button, and the tap explains
  // why nothing can be played.
  expect(button(/^(轨迹回放|实时监控)$/).elements()).toHaveLength(2)
  await button('轨迹回放').click()
  await expect.element(text('人员未佩戴智能设备')).toBeVisible()
  await button('实时监控').click()
  await until(() => expect(topPage.value!.path).toBe(`${home}/personal-control/personal-control`))
})

// The numbers in off count from 1. From Saturday the 2nd, a week with days 6 and 7 off begins work
// on Monday the 4th. A cycle starts with its day 1 on the 2nd, so with that day off work begins on
// the 3rd. With nothing but days off the first day of the span is the answer.
test.each([
  ['a week', { classType: 1, off: [6, 7] }, '2027-01-04'],
  ['a cycle', { classType: 2, off: [1] }, '2027-01-03'],
  ['days off alone', { classType: 1, off: [1, 2, 3, 4, 5, 6, 7] }, '2027-01-02'],
])('a plan that begins with days off is shown on its first day of work: %s', (_, { classType, off }, day) => {
  const rest = (days: PlanDay[]) => days.map((one, index) => ({ ...one, rest: off.includes(index + 1) ? 1 : 0 }))
  // Both lists are handed over in each case, so classType has to decide. Reading the wrong one
  // would give the 2nd in the first two cases.
  const days = { fixWorkDay: rest(workWeek()), roundWorkDay: rest(workCycle(3)) }
  // A Saturday.
  const span: PlanSpan = ['2027-01-02', '2027-01-31']
  expect(firstWorkDay({ span, classType, ...days, title: '', panType: '', shift: { id: 1 } })).toBe(day)
})

describe('plans of some days', () => {
  const edit = `${home}/scheduling-plan/scheduling-plan-edit`
  // These are the two days that chooseDays taps, so the expected bodies can take them over as they
  // are.
  const days = { beginTime: dayFromNow(0), endTime: dayFromNow(1) }
  // Finds the field by its placeholder, so it works while nothing has been chosen. Tests that
  // change a choice tap the name shown in its place.
  const pick = async (title: string, ...names: string[]) => {
    await text(`请${title}`).first().click()
    await choosePeople(...names)
  }
  test.each([
    {
      title: 'a substitute',
      path: edit,
      fill: async () => {
        await pick('选择人员', '王大勇')
        await pick('选择替班人员', '刘建军')
      },
      body: { updateType: '1', staffId: driver, newStaffId: captain },
    },
    {
      title: 'another shift',
      path: `${edit}-kx`,
      fill: async () => {
        await page.getByRole('radio', { name: '班次时间' }).click()
        await pick('选择人员', '王大勇', '刘建军')
        await text('请选择班次时间').click()
        // A shift is chosen and then replaced by tapping the value shown. The expected shift3
        // belongs to the second choice.
        await button('早班 06:00-12:00').click()
        await text('早班 06:00-12:00').click()
        await button('中班 12:00-18:00').click()
      },
      body: { updateType: '2', staffIds: `${driver},${captain}`, durationId: 'shift3' },
    },
  ])('get $title, and every other field is an empty text', async ({ path, fill, body }) => {
    const { world } = await openAs('captain', path)
    await fill()
    await expect.element(button('提交')).toBeDisabled()
    await chooseDays()
    await button('提交').click()
    await confirm()
    const none = { staffId: '', staffIds: '', newStaffId: '', durationId: '', gridIds: '' }
    const isGridOnly = path.endsWith('kx')
    // Later spreads win: the empty texts come first, then the days, then the fields this case
    // really changes. On the page ending in kx the condition is false, which spreads nothing, so
    // sanitationIds must be missing there and not merely empty.
    const change = { ...none, ...(!isGridOnly && { sanitationIds: '' }), ...days, ...body }
    await until(async () => expect(await sent(world, 'plan-update')).toEqual([change]))
    // Opening the choice of shifts a second time must not ask the platform for them again. The
    // case without shifts may send no such request at all.
    expect((await world.requests('work-duration/list')).length).toBeLessThan(2)
  })

  test('a look at the cancellation leaves the form about what was being changed', async () => {
    const { world } = await openAs('captain', `${edit}-kx`)
    await page.getByRole('radio', { name: '班次时间' }).click()
    // Going to the cancellation and back must leave 班次时间 selected. The updateType '2' at the end
    // proves it, since that radio is not touched again.
    await page.getByRole('radio', { name: '排班取消' }).click()
    await page.getByRole('radio', { name: '修改排班' }).click()
    await pick('选择人员', '王大勇')
    await text('请选择班次时间').click()
    await button('早班 06:00-12:00').click()
    await chooseDays()
    await button('提交').click()
    await confirm()
    await until(async () => expect(await sent(world, 'plan-update')).toMatchObject([{ updateType: '2' }]))
  })

  test('a substitute chosen after a lost answer is not taken for the one who was sent', async () => {
    const { world } = await openAs('captain', edit)
    await pick('选择人员', '王大勇')
    await pick('选择替班人员', '刘建军')
    await chooseDays()
    await world.disturb({ path: 'plan-update', lost: true, times: 1 })
    await button('提交').click()
    await confirm()
    await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
    // The name has replaced the placeholder, so pick would no longer find the field.
    await text('刘建军').last().click()
    await choosePeople('高小燕')
    // The changed form is a new request, so the usual confirmation is enough and no question about
    // a possible duplicate stands in the way.
    await button('提交').click()
    await confirm()
    await until(async () => expect(await sent(world, 'plan-update')).toHaveLength(2))
    const [first, second] = await sent(world, 'plan-update')
    expect(second!.newStaffId).not.toBe(first!.newStaffId)
  })

  test('another person loses the grids from the map of the first, and a cancellation takes nothing along', async () => {
    const { world } = await openAs('captain', `${edit}-kx`)
    await page.getByRole('radio', { name: '作业范围' }).click()
    await text('请选择作业范围').click()
    // The field for people shows this text as well, hence last() for the message. Without a person
    // no map opens, and the page stays on top.
    await expect.element(text('请选择人员').last()).toBeVisible()
    expect(topPage.value!.path).toBe(`${edit}-kx`)
    await pick('选择人员', '刘建军')
    await text('请选择作业范围').click()
    await text('建设路文昌路网格').click()
    await text('建设路中山路网格').click()
    await take()
    await expect.element(text('建设路文昌路网格,建设路中山路网格')).toBeVisible()
    await chooseDays()
    await expect.element(button('提交')).toBeEnabled()
    // The grids were picked for the first person. With someone else chosen the field must fall
    // back to its placeholder, and 提交 must be disabled again although the days are still filled
    // in.
    await text('刘建军').last().click()
    await choosePeople('王大勇')
    await expect.element(text('请选择作业范围')).toBeVisible()
    await expect.element(button('提交')).toBeDisabled()

    await page.getByRole('radio', { name: '排班取消' }).click()
    // Read once and without retrying, so that a button which is enabled for a moment after the
    // switch does not slip through.
    expect((button('提交').element() as HTMLButtonElement).disabled).toBe(true)
    await pick('选择人员', '王大勇', '刘建军')
    await button('提交').click()
    await confirm()
    // People had to be picked anew, while the days chosen before the switch are still sent.
    // toEqual makes sure that no grid or shift comes along.
    const cancelled = [{ staffIds: `${driver},${captain}`, ...days }]
    await until(async () => expect(await sent(world, 'cancle-batch')).toEqual(cancelled))
  })
})

test('a district brings all its grids, and what lies outside the tree stays chosen', async () => {
  await openAs('captain', '/pages/subpages/profile/about-me/about-me')
  const answers: string[][] = []
  // Collects what the page hands back, and hides the imported take inside this test. One entry in
  // answers also means that the page answered once.
  const take = (grids: { id: string }[]) => answers.push(grids.map(({ id }) => id))
  const params = { gridList: ['elsewhere', 'grid41'] }
  openPage(`${home}/scheduling-plan/add-scheduling-plan-grids-kx`, params, { selectedData: take })
  // Their district is not in the answer, so the grids stand at the top.
  await expect.element(text('建设路解放路网格')).toBeVisible()
  await page.getByRole('tab', { name: '全部' }).click()
  const box = (name: string) => page.getByRole('treeitem').filter({ hasText: name }).getByRole('checkbox')
  await box('东片区').click()
  await box('建设路振兴路网格').click()
  await button('确定(10)').click()
  // Two grids chosen beforehand plus these eight make the 10 on the button. The earlier ones keep
  // their place at the front, including the one that the tree does not know.
  const around = [34, 35, 36, 43, 45, 52, 53, 54].map((number) => `grid${number}`)
  expect(answers).toEqual([['elsewhere', 'grid41', ...around]])
})

describe('the grids on a map', () => {
  // Builds a square around one fixed centre, with size as half its side in degrees. A size of 0.02
  // reaches from 31.21 to 31.25 north, so the square of 0.019 lies entirely within it.
  const grid = (id: string, gridName: string, size: number) => ({
    id,
    gridId: id,
    gridName,
    gpsFence: [
      [-1, -1],
      [1, -1],
      [1, 1],
      [-1, 1],
    ].map(([north, east]) => ({ lat: 31.23 + north! * size, lng: 121.47 + east! * size })),
  })

  // Both pages get the two grids in the same order and yet expect different ones, so the maps
  // settle an overlap by different rules.
  test.each([
    { map: 'scheduling-plan-grid/scheduling-plan-grid', params: { gridIds: 'inner,outer' }, expected: '小网格' },
    {
      map: 'scheduling-plan/scheduling-work-range-map',
      params: { data: { gridIdArr: ['inner', 'outer'], sanitationIdArr: ['site13-1'] } },
      expected: '大网格',
    },
  ])('$map: a tap where two overlap means $expected', async ({ map, params, expected }) => {
    const { world } = await openAs('captain', '/pages/subpages/profile/about-me/about-me')
    await world.add('grids', grid('outer', '大网格', 0.02))
    await world.add('grids', grid('inner', '小网格', 0.019))
    openPage(`${home}/${map}`, params)
    await expect.element(text('大网格')).toBeVisible()
    const chosen = () => [...document.querySelectorAll('.is-chosen h3')].map((title) => title.textContent)
    await until(async () => {
      // The map may not react to the first tap yet, so the tap is repeated with the check. Once
      // something is chosen no further tap follows, as it could change the choice. The click lands
      // in the middle of the map.
      if (!chosen().length) await page.elementLocator(document.querySelector('.map-view__map')!).click()
      expect(chosen()).toEqual([expected])
    })
  })
})
