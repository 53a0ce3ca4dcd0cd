/*
 * Runs the demo platform's search and clock helpers on fixed data, then the platform as a whole
 * through the app's API modules. A typical test has openAs sign somebody in at a page, calls the
 * API, and compares the answers with each other or with rows that world.records reads from the
 * tables. Which company the lists are about is set in the shared store, so it has to be committed
 * before the calls that depend on it. Approvals need two people in turn, so agree opens the same
 * world again as each of them; whatever was changed before must live in that world.
 */
import dayjs from 'dayjs'
import { afterEach, expect, test, vi } from 'vitest'
import { dayRange, monthOf, periodDays, today } from '@/common/period'
import { APIAsset } from '@/network/apis/asset'
import { APIBoard } from '@/network/apis/board'
import { APICar } from '@/network/apis/car'
import { APICommon } from '@/network/apis/common'
import { APIEventManager } from '@/network/apis/event-manager'
import { APIHome } from '@/network/apis/home'
import { APIMainte } from '@/network/apis/mainte'
import { APIMessage } from '@/network/apis/message'
import { APIPersonManager } from '@/network/apis/person-manager'
import { APIPersonal } from '@/network/apis/personal'
import { APISafe } from '@/network/apis/safe'
import { APIWorkbench } from '@/network/apis/workbench'
import { ownStaffId, store } from '@/store'
import { search } from '../demo/engine'
import type { PlanItem } from '../demo/tables'
import { after, days, past } from '../demo/times'
import { World, type Call, type Row } from '../demo/world'
import { openAs } from './app'
import { newWorld, type TestWorld } from './platform'

// Two of the tests set a false clock. Resetting it here also covers a test that fails halfway,
// since the later ones wait on real timers and compare with the real day.
afterEach(() => vi.useRealTimers())

/**
 * The rows lie around a leap day: one ends a second before 29 February, one starts that day at
 * midnight, one is from 1 March and has neither a work day nor a state. The ids are single letters
 * so that an expected result can be written as one word.
 */
const rows: Row[] = [
  { id: 'a', createTime: '2028-02-28 23:59:59', workDay: '2028-02-28', assetId: '1', carNo: '东A·10003', state: 0 },
  { id: 'b', createTime: '2028-02-29 00:00:00', workDay: '2028-02-29', assetId: '2', carNo: '东A·10006', state: 1 },
  { id: 'c', createTime: '2028-03-01 08:00:00', workDay: null, assetId: '12', carNo: '东A·10009', kinds: [9, 10] },
]

// Both ends of a range count, and an end without a time covers its whole day:
// '2028-02-29,2028-03-01' still finds the row of 08:00 on 1 March. Empty strings and empty lists
// set no limit, and unknown names are ignored, but 0 is a real value. Ids match whole, so 1 does
// not find '12', while '06' finds a part of a plate. A minute written as '0' must not shut out
// midnight, as a plain comparison of strings would.
test.each<[params: Row, found: string]>([
  [{ createTime: '2028-02-29 00:00:00,2028-02-29 23:59:59' }, 'b'],
  [{ createTime: ['2028-02-01', '2028-02-29'] }, 'ab'],
  [{ times: '2028-02-29,2028-03-01' }, 'bc'],
  [{ month: '2028-02' }, 'ab'],
  [{ beginTime: '2028-02-29 00:0:00', endTime: '2028-03-31 23:59:59' }, 'bc'],
  [{ beginDay: '', endDay: '2028-02-28' }, 'a'],
  [{ workDay: '2028-02-29' }, 'b'],
  [{ workDay: '2028-02-28 00:00:00,2028-02-28 23:59:59' }, 'a'],
  [{ assetId: 1 }, 'a'],
  [{ assetIds: '1,12' }, 'ac'],
  [{ assetIds: [] }, 'abc'],
  [{ carNo: '1000' }, 'abc'],
  [{ carNo: '06', state: '' }, 'b'],
  [{ state: 0 }, 'a'],
  [{ kinds: '9' }, 'c'],
  [{ pageNo: 1, pageSize: 10, somethingElse: 'x' }, 'abc'],
])('the demo platform finds what %o asks for', (params, found) => {
  // The search is handed nothing but the parameters and a table() that returns these rows whatever
  // it is asked for. The double cast is needed because the rest of a Call is absent.
  const call = { params, world: { table: () => rows } } as unknown as Call
  // Spreading 'ab' gives ['a', 'b'], so the order of the results is compared along with their
  // number.
  expect(search('events', {}, call).map(({ id }) => id)).toEqual([...found])
})

// The awkward moments are half a minute into a year, a leap day, and ten minutes before a year
// ends.
test.each(['2027-01-01 00:00:30', '2028-02-29 12:00:00', '2026-12-31 23:50:00'])(
  'at %s the month has records, none of them in the future',
  (now) => {
    // The clock has to be set before past() and days() are called, because they are given no date
    // of their own.
    vi.useFakeTimers({ now: new Date(now) })
    // Twenty steps of twelve hours would reach back ten days. Just after New Year nearly all of an
    // even series would fall into December, yet three moments are wanted in January.
    const moments = past(20, 12 * 3_600_000)
    expect(moments.filter((moment) => moment.startsWith(now.slice(0, 7))).length).toBeGreaterThanOrEqual(3)
    // Newest first. The fixed format makes the order of the strings the order of the times, and
    // the copy keeps sort from rearranging the list it is compared with.
    expect(moments).toEqual([...moments].sort().reverse())
    // At 00:00:30 on New Year's Day the newest moment is at most half a minute old, so a full hour
    // added to it would pass the present. The check holds only if after() does not go beyond now.
    expect(moments[0]! <= now && after(moments[0]!, 3_600_000) <= now).toBe(true)
    // The two sides and the day between them add up: 1 + 30 + 1 = 32.
    expect(days(1, 30)).toHaveLength(32)
  },
)

/**
 * Somebody has to be signed in for the API to answer, but no test here looks at what this page
 * shows.
 */
const quiet = '/pages/subpages/profile/about-me/about-me'
/**
 * The page is large enough to bring a list in one piece; with a shorter one the sums and
 * comparisons below would be about a single page.
 */
const all = { pageNo: 1, pageSize: 5000 }

test('a project company sees its own people, vehicles, places and events, and what was done with them', async () => {
  await openAs('manager', quiet)
  // These are functions, not promises, so that each request starts after the company has been
  // switched.
  const lists = [
    () => APIPersonal.userList(all),
    () => APICar.getAllCarList(all),
    () => APICar.carAddOilRecord(all),
    () => APIEventManager.list(all, 'event-info/allPage'),
    () => APISafe.hazardsReportList({ ...all, loginStaffId: ownStaffId() }, 'all/page'),
    () => APIPersonManager.personalCheckList(all),
  ]
  const seenBy = async (id: number) => {
    store.commit('updateCompanyModel', { id, name: '' })
    return Promise.all(lists.map(async (load) => (await load()).data!.list!.map((row) => String(row.id))))
  }
  // The second company waits for the first. Started together, both would share one store, and the
  // first set of requests could go out under the wrong company.
  const [east, west] = [await seenBy(1), await seenBy(2)]
  for (const [index, ids] of east.entries()) {
    // Two empty lists would have no id in common either, so both sides must hold something first.
    expect(Math.min(ids.length, west[index]!.length)).toBeGreaterThan(0)
    expect(ids.filter((id) => west[index]!.includes(id))).toEqual([])
  }

  // Company 2 is still the chosen one here, which is why the events are held against the people in
  // west[0].
  const events = (await APIEventManager.list(all, 'event-info/allPage')).data!.list!
  expect(events.filter(({ zhuGuanId }) => !west[0]!.includes(String(zhuGuanId)))).toEqual([])
})

test.each([1, 2, 3])('the vehicles of company %i add up, and have worked today at any hour', async (id) => {
  await openAs('manager', quiet)
  store.commit('updateCompanyModel', { id, name: '' })
  const { totalCount } = (await APIBoard.getCarResources()).data!
  const { needCount, realCount, noCount, onLineCount, offLineCount } = (await APIBoard.getCarAttendance()).data!
  // Each pair splits the whole fleet: needed and not needed, online and offline must both come to
  // the total.
  expect([needCount! + noCount!, onLineCount! + offLineCount!]).toEqual([totalCount, totalCount])
  expect(realCount).toBeLessThanOrEqual(needCount!)
  const times = dayRange(today())
  const swept = (await APIBoard.getCleanCarListForApp({ ...all, times, key: '' })).data!.list!
  const collected = (await APIBoard.getCollectCarListForApp({ ...all, times, key: '' })).data!.list!
  // A vehicle that worked today is in one of the two lists and not in both, or the sum would
  // exceed realCount.
  expect(swept.length + collected.length).toBe(realCount)
  const { dayTotalOilNum, dayTotalElecNum } = (await APIBoard.getWorkConsumeHeadCount()).data!
  const { dayTotalWaterNum } = (await APIBoard.getWorkWaterHeadCount()).data!
  // Math.min turns an undefined amount into NaN, which is not greater than 0, so a missing figure
  // fails just as a zero does.
  expect(Math.min(collected.length, dayTotalOilNum!, dayTotalElecNum!, dayTotalWaterNum!)).toBeGreaterThan(0)
})

test('whoever is online has just been seen, and a year of attendance can be looked up', async () => {
  const { world } = await openAs('manager', quiet)
  const online = (await world.records<{ id: string; online: boolean }>('staff')).filter((person) => person.online)
  expect(online.length).toBeGreaterThan(0)
  const seen = await Promise.all(online.map(({ id }) => APIPersonManager.personalLocation({ staffId: id })))
  // diff cuts down to whole minutes, so more than 1 means two minutes or longer: 1:59 still
  // passes.
  expect(seen.filter(({ data }) => dayjs().diff(data?.dataTime, 'minute') > 1)).toEqual([])

  // Eleven months back is the first of twelve when the present month is counted.
  const [beginTime, endTime] = periodDays(monthOf(dayjs().subtract(11, 'month')))
  for (const list of [APIPersonManager.attendanceRecord, APIPersonManager.absenteeismRecord]) {
    const { data } = await list({ ...all, beginTime, endTime })
    // The set counts different days, not rows: many people on one day count once, and at least
    // nine days are needed.
    expect(new Set(data!.list!.map(({ workDay }) => workDay)).size).toBeGreaterThan(8)
  }
})

test.each([1, 2, 3])('the staff figures of company %i are those of the lists behind them', async (id) => {
  await openAs('manager', quiet)
  store.commit('updateCompanyModel', { id, name: '' })
  const plans = (await APIPersonManager.planList({ ...all, workDay: today() })).data!.list!
  const tiles = (await APIWorkbench.getRoleConfig()).data!
  expect(tiles.find(({ code }) => code === 'plate_item_05')!.count).toBe(plans.length)
  const duty = (await APIBoard.getStaffOnDutyCount()).data!
  // The duty figures cover the cleaners who are online, so the others are dropped before on duty
  // and off duty are added up.
  const online = plans.filter(({ postName, onlineStatus }) => postName === '保洁员' && onlineStatus)
  expect(duty.baojieOnDutyNum! + duty.baojieNoDutyNum!).toBe(online.length)

  const [beginTime, endTime] = periodDays(monthOf(dayjs().subtract(1, 'month')))
  // Rows with no absence, be it 0 or nothing, are left out, so that the attendance list is reduced
  // to what the absence list holds.
  const daysOf = async (list: typeof APIPersonManager.attendanceRecord) =>
    (await list({ ...all, beginTime, endTime })).data!.list!.filter(({ absenteeismDuration }) => absenteeismDuration)
  const absent = await daysOf(APIPersonManager.absenteeismRecord)
  // Without this, two empty lists would count as agreement.
  expect(absent.length).toBeGreaterThan(0)
  expect(await daysOf(APIPersonManager.attendanceRecord)).toEqual(absent)
})

/** The two approvers decide on the newest bill of a kind, one after the other. */
async function agree(world: TestWorld, title: RegExp) {
  // The order matters, as the second approver's turn comes after the first has agreed. Both sign
  // in to the same world, and each round asks for its own taskId. A bill that is not found ends
  // the test with an error. Afterwards the manager is signed in, and the callers go on as such.
  for (const username of ['captain', 'manager']) {
    await openAs(username, quiet, {}, world)
    const bills = (await APIHome.myToDoList({ page: 1, limit: 100 }, 'todo')).data?.data ?? []
    const billId = bills.find((bill) => title.test(bill.title ?? ''))!.id
    const { taskId } = (await APICommon.approvalBtns(billId)).data!.data!
    await APICommon.approval({ billId, taskId, content: '同意' }, 'agree')
  }
}

test('who has left is found in no list, and their grid waits for somebody else', async () => {
  const world = newWorld()
  await agree(world, /的离职申请/)
  const [leave] = await world.records<{ staffId: string }>('leaves')
  const { data } = await APIPersonal.userList(all)
  expect(data!.list!.length).toBeGreaterThan(0)
  expect(data!.list!.filter(({ id }) => id === leave!.staffId)).toEqual([])
  const plans = await world.records<{ staffId: string; workDay: string }>('plan items')
  // Only later days are checked; what was planned for today may remain.
  expect(plans.filter(({ staffId, workDay }) => staffId === leave!.staffId && workDay > today())).toEqual([])
  const grids = await world.records<{ baoJieId: string | null }>('grids')
  // A grid without a cleaner is kept with null instead of disappearing.
  expect(grids.filter(({ baoJieId }) => baoJieId === null).length).toBeGreaterThan(0)
})

test('whoever leaves later keeps their grid until that day', async () => {
  const { world } = await openAs('manager', quiet)
  const leaves = await world.records<{ id: string; staffId: string; staffName: string; leaveTime: string }>('leaves')
  // The leave must still lie ahead, or there would be no time left in which the grid is kept.
  const { id, staffId, staffName, leaveTime } = leaves.find((leave) => leave.leaveTime > today())!
  // This submits the registration, which gives agree() a bill to find. The name in its pattern
  // keeps it from picking up somebody else's leave.
  await APIPersonal.leaveRegister({ id, leaveTime }, 'commit')
  await agree(world, new RegExp(`^${staffName}的离职申请`))
  const plans = await world.records<{ staffId: string; workDay: string }>('plan items')
  // The day of leaving already counts as gone, hence >= and not >.
  expect(plans.filter((plan) => plan.staffId === staffId && plan.workDay >= leaveTime)).toEqual([])
  const grids = await world.records<{ baoJieId: string }>('grids')
  expect(grids.filter(({ baoJieId }) => baoJieId === staffId).length).toBeGreaterThan(0)
})

test('what was left for a day happens once, before anything else on that day', () => {
  // One second before midnight, so that a single step of the clock brings the next day.
  vi.useFakeTimers({ now: new Date('2026-12-31 23:59:59') })
  const world = new World()
  const [happen, atOnce] = [vi.fn(), vi.fn()]
  world.on('2026-12-31', atOnce)
  world.on('2027-01-01', happen)
  world.wake()
  // The first wake must leave tomorrow's task alone: one call for today's, none for the other.
  expect([atOnce, happen].map(({ mock }) => mock.calls.length)).toEqual([1, 0])
  vi.setSystemTime(new Date('2027-01-01 00:00:00'))
  world.wake()
  // A second wake on the same day shows that a task is dropped once it has run.
  world.wake()
  expect(happen).toHaveBeenCalledOnce()
})

test('whoever is hired without a department joins the company, and can be certified', async () => {
  const { world } = await openAs('manager', quiet)
  // The empty deptId is the point of this entry: the person is expected under the company's own
  // name as department.
  const entry = {
    realName: '周桂芳',
    username: 'zhou',
    sex: '2',
    cardNo: '361022198704122328',
    postId: '5',
    deptId: '',
  }
  await APIPersonal.entryRegister({ ...entry, mobile: '13911112222', entryTime: today() })
  await agree(world, /^周桂芳的入职申请/)
  const { data } = await APIPersonal.userList({ ...all, authFaceStatus: '0' })
  // A person missing from the list fails here too, as undefined matches no object. The pattern /./
  // asks for a picture that is not an empty string.
  expect(data!.list!.find(({ cardNo }) => cardNo === entry.cardNo)).toMatchObject({
    deptName: '东城项目部',
    cardPicOpposite: expect.stringMatching(/./),
  })
})

test('bills can be narrowed to a vehicle that the list of assets begins with, and to its type', async () => {
  await openAs('manager', quiet)
  // Just the first twenty assets are loaded, so the vehicles must be near the top and each kind
  // must have a bill for one of them.
  const assets = (await APIMainte.assets({ pageNo: 1, pageSize: 20, assetTypeId: '', key: '' })).data!.list!
  const vehicles = new Set(assets.map(({ id }) => String(id)).filter((id) => id.startsWith('car')))
  for (const kind of ['1', '3', '5', '7']) {
    const bills: Row[] = (await APIMainte.list(all, kind)).data!.list!
    const { assetId, assetTypeName } = bills.find((bill) => vehicles.has(String(bill.assetId)))!
    const { assetTypeId } = assets.find(({ id }) => id === assetId)!
    // Both requests start at once, one narrowed to the vehicle and one to its type, and are
    // awaited below.
    const [own, alike] = [{ assetId }, { assetTypeId }].map((wanted) => APIMainte.list({ ...all, ...wanted }, kind))
    // An empty answer fails as well, because its set would lack the wanted id.
    expect(new Set((await own)!.data!.list!.map((bill: Row) => bill.assetId))).toEqual(new Set([assetId]))
    expect(new Set((await alike)!.data!.list!.map((bill) => bill.assetTypeName))).toEqual(new Set([assetTypeName]))
  }
})

test('after a count an asset is whose and where it was found, and the count says who had it before', async () => {
  const { world } = await openAs('manager', quiet)
  const [{ list: rows = [] }] = [
    (await APIAsset.inventoryAssetList({ ...all, inventoryId: 'count1', appState: 0 })).data!,
  ]
  // The row needs a former user; otherwise there would be nothing to show that the count remembers
  // one.
  const row = rows!.find(({ beforeUseUserName }) => beforeUseUserName)!
  const [user] = (await world.records<{ id: string; realName: string; username?: string }>('staff')).slice(1)
  // The ids chosen here come back as names: '13' as the department and 3 as the shelf expected
  // below.
  const found = { useUserId: user!.id, useHeadId: user!.id, useDeptId: '13', afterAreaId: 3 }
  await APIAsset.inventoryAssetSubmit({ id: row.id, inventoryId: row.inventoryId, inventoryStatus: '4', ...found })
  // Submitting moves the row from appState 0 to 1, so it is looked for in the other list.
  const counted = (await APIAsset.inventoryAssetList({ ...all, inventoryId: 'count1', appState: 1 })).data!.list!
  expect(counted.find(({ id }) => id === row.id)).toMatchObject({
    ...{ useUserName: user!.realName, useDeptName: '人工保洁二队', afterAreaName: '二号货架' },
    beforeUseUserName: row.beforeUseUserName,
  })
  // The asset's own card is read after the whole count has been submitted with autoUpdate, as it
  // is to show what was found.
  await APIAsset.inventoryTaskSubmit({ id: 'count1', autoUpdate: '1' })
  const card = (await APIAsset.scanAssetDetail({ qrcode: row.assetInfoCode })).data!
  expect(card).toMatchObject({ empOrgName: '人工保洁二队', empUserId: expect.stringContaining(user!.realName) })
  expect(card.locatId).toContain('二号货架')
})

test('whoever stands in for somebody keeps their own shift', async () => {
  const { world } = await openAs('manager', quiet)
  const planned = async (id: string) =>
    (await world.records<PlanItem>('plan items')).find((item) => item.staffId === id && item.workDay === today())
  const items = (await world.records<PlanItem>('plan items')).filter(({ workDay }) => workDay === today())
  const [own] = items
  // Shift and grids must both differ, or keeping one's own could not be told from taking over the
  // other's.
  const gone = items.find(({ durationId, gridIds }) => durationId !== own!.durationId && gridIds !== own!.gridIds)!
  const days = { beginTime: today(), endTime: today() }
  await APIPersonManager.updateSchedu({ updateType: '1', staffId: gone.staffId, newStaffId: own!.staffId, ...days })
  expect(await planned(gone.staffId)).toBeUndefined()
  const { durationId, gridIds } = (await planned(own!.staffId))!
  expect(durationId).toBe(own!.durationId)
  expect(gridIds.split(',')).toEqual(expect.arrayContaining([...own!.gridIds.split(','), ...gone.gridIds.split(',')]))
})

test('the manager has a round in each company, and its stations have a past', async () => {
  await openAs('manager', quiet)
  const lastMonth = periodDays(monthOf(dayjs().subtract(1, 'month')))
  for (const id of [1, 2, 3]) {
    store.commit('updateCompanyModel', { id, name: '' })
    const own = (await APIPersonal.gridList(all)).data!.list!.map((grid) => String(grid.id))
    // The rounds are asked for per company, and those of taskType 2 name a grid, which must be
    // among the grids that this company lists.
    const tasks = (await APIPersonManager.inspectionCycleTaskList({ staffId: ownStaffId(), countCycle: 3 })).data!
    const grids = tasks.filter(({ taskType }) => taskType === 2).map(({ gridId }) => String(gridId))
    expect(grids.length).toBeGreaterThan(0)
    expect(grids.filter((grid) => !own.includes(grid))).toEqual([])
    // join() makes 'first day,last day' of the pair, the form in which a range is sent.
    const collected = (await APICar.cleanConfirmRecord({ ...all, cleanTime: lastMonth.join() })).data!.list!
    expect(collected.filter(({ collectCount }) => collectCount)).not.toEqual([])
  }
})

test('a vehicle whose filing has been agreed to is planned for nothing on these days', async () => {
  const { world } = await openAs('manager', quiet)
  const times = { startTime: `${today()} 08:00:00`, endTime: `${today()} 18:00:00` }
  const isFree = async () => (await APICar.carReportGetIsSchedulingPlanItem({ ...times, assetIds: ['car3'] })).data
  // The vehicle has to be planned at first, or the answer after the approval would prove nothing.
  expect(await isFree()).toBe(false)
  // The three lists belong together by position, one entry for each vehicle.
  const filing = { carIds: ['car3'], carNos: ['东A·10009'], typeNames: [''], reportingType: '2', remarks: '', ...times }
  await APICar.carReport(filing)
  await agree(world, /^东A·10009的维修报备$/)
  expect(await isFree()).toBe(true)
})

test('a message that one has read is still new to everybody else', async () => {
  const { world } = await openAs('manager', quiet)
  const unread = async () => (await APIMessage.list({ ...all, category: 3, readStatus: 0 })).data!.list!
  const before = await unread()
  await APIMessage.readMsg(before[0]!.id)
  expect(await unread()).toHaveLength(before.length - 1)
  // The same world with another user: the message is read for the manager, and the driver's count
  // must still be the full one.
  await openAs('driver', quiet, {}, world)
  expect(await unread()).toHaveLength(before.length)
})
