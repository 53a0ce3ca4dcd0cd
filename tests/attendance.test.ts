/*
 * Checks attendance clocking in two layers: first the plain functions that pick a shift, decide
 * what the button offers and test a position against areas, then the pages themselves in a
 * browser. The first layer works on fixed times around one day, the second mostly on shifts laid
 * around the moment of the run or around midnight. Page tests use `openAs`, which yields a world
 * that records the requests sent to it and can be told to fail with `disturb`. Handing that world
 * to a later `openAs` keeps its records and disturbances, so a failure can be arranged before the
 * page under test loads.
 */
import dayjs from 'dayjs'
import { describe, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { nextTick } from 'vue'
import { $util } from '@/common/js/util'
import { noteNews } from '@/composables/changes'
import { APIPersonManager, type AttendanceReport } from '@/network/apis/person-manager'
import { APIPersonal } from '@/network/apis/personal'
import type { RequestError } from '@/network/request'
import { clockState, rangeAt, type DayRange } from '@/pages/subpages/personal-manager/js/clock'
import { isWithin, readAreas } from '@/pages/subpages/personal-manager/js/clock-areas'
import { store } from '@/store'
import { button, confirm, openAs, text } from './app'
import { sent, until, type TestWorld } from './platform'

/**
 * A leap day, so the day after it is 2024-03-01; the shifts below that run past midnight rely on
 * that date.
 */
const day = '2024-02-29'
/**
 * A date and time without an offset is read as local time, which matches the zoneless texts in
 * `range`.
 */
const at = (clock: string) => new Date(`${day}T${clock}`).getTime()

/** A shift from eight to twelve: in from 7:30 to 9:00, out from 11:30 to 13:00. */
const range = (changes: Partial<DayRange> = {}): DayRange => ({
  workDay: day,
  durationId: 'shift',
  durationItemId: 'morning',
  durationItemDesc: '08:00-12:00',
  beginTime: `${day} 08:00:00`,
  endTime: `${day} 12:00:00`,
  floatTime: 10,
  upWorkBeforeTime: `${day} 07:30:00`,
  upWorkAfterTime: `${day} 09:00:00`,
  downWorkBeforeTime: `${day} 11:30:00`,
  downWorkAfterTime: `${day} 13:00:00`,
  ...changes,
})

describe('the clock button', () => {
  // Spread into a range, these two say how far the shift has got: neither, come only, or come and
  // gone.
  const came = { beginAttendantTime: `${day} 07:55:00` }
  const went = { endAttendantTime: `${day} 12:01:00` }

  // The rows pin down which edges belong to a window. The tolerance of 10 minutes ends just before
  // 08:10:00 and begins again exactly at 11:50:00. At 09:00:00 clocking in is already over, at
  // 11:30:00 clocking out has not yet begun, and at 13:00:00 it has ended. Clocking out needs no
  // earlier clock-in: at 11:50:00 it is offered with nothing clocked at all.
  test.each([
    ['07:29:59', {}, '上班打卡 grey'],
    ['07:30:01', {}, '上班打卡 green 1'],
    ['08:09:59', {}, '上班打卡 green 1'],
    ['08:10:00', {}, '上班打卡 orange 1'],
    ['08:30:00', came, '已签到 blue'],
    ['09:00:00', {}, '上班打卡 grey'],
    ['11:30:00', came, '已签到 blue'],
    ['11:30:01', came, '下班打卡 orange 2 asks'],
    ['11:49:59', {}, '下班打卡 orange 2 asks'],
    ['11:50:00', {}, '下班打卡 green 2'],
    ['12:59:59', came, '下班打卡 green 2'],
    ['12:30:00', { ...came, ...went }, '已签退 blue'],
    ['13:00:00', came, '下班打卡 grey'],
    ['13:00:00', went, '已签退 blue'],
  ])('at %s with %o: %s', (clock, clocked, expected) => {
    // Folds the state into one line for the table. An absent click type or question is dropped, so
    // a grey or blue state is just two words, while an early departure reads "orange 2 asks".
    const offer = (isInside: boolean) => {
      const { text, color, clickType, question } = clockState(range(clocked), at(clock), isInside)
      return [text, color, clickType, question && 'asks'].filter(Boolean).join(' ')
    }
    // The replacement further down cuts the colour and everything after it, click type and
    // question included. Blue rows do not match it, so what has already been clocked must look the
    // same inside and outside the areas.
    expect(offer(true)).toBe(expected)
    // Outside the areas nothing can be clocked.
    expect(offer(false)).toBe(expected.replace(/(green|orange) .*/, 'grey'))
  })

  // With 10 minutes this moment would still be green. Without a tolerance the limit is 08:00:00
  // itself, and since the limit no longer belongs to the punctual time, the colour is orange at
  // once.
  test('a missing tolerance is none', () => {
    expect(clockState(range({ floatTime: undefined }), at('08:00:00'), true).color).toBe('orange')
  })

  // Only the id and the outer edges differ from the morning shift: the window runs from 17:30 to
  // 23:00, leaving a gap after 13:00 in which no shift is open.
  const evening = range({
    durationItemId: 'evening',
    upWorkBeforeTime: `${day} 17:30:00`,
    downWorkAfterTime: `${day} 23:00:00`,
  })
  // Opens at 12:30 while the morning shift stays open until 13:00, so at 12:45 both windows
  // contain the moment and the choice needs a further rule.
  const overlapping = range({ durationItemId: 'noon', upWorkBeforeTime: `${day} 12:30:00` })
  // Keeps the id "evening", but has been clocked in to and can be clocked out of from 22:30 until
  // half past midnight. It therefore shares the hours from 22:00 on with `night`, which belongs to
  // the next working day.
  const late = range({
    ...evening,
    ...came,
    downWorkBeforeTime: `${day} 22:30:00`,
    downWorkAfterTime: '2024-03-01 00:30:00',
  })
  const night = range({
    durationItemId: 'night',
    workDay: '2024-03-01',
    upWorkBeforeTime: `${day} 22:00:00`,
    downWorkAfterTime: '2024-03-01 07:00:00',
  })

  // Where two open windows are otherwise equal, the one later in the list wins, hence the same
  // pair in both orders at 12:45. In the gap at 13:30 the morning's start lies 6 hours back and
  // the evening's 4 hours ahead, so the evening counts. An unfinished shift holds its place only
  // once its clock-out is open: at 11:15 that is still 15 minutes away, and the noon shift is
  // chosen.
  test.each([
    ['08:00:00', [range(), evening], 'morning'],
    ['12:45:00', [range(), overlapping, evening], 'noon'],
    ['12:45:00', [overlapping, range()], 'morning'],
    // Outside all of them the nearest start counts, though the other shift has ended only just now.
    ['13:30:00', [range(), evening], 'evening'],
    ['05:00:00', [evening, range()], 'morning'],
    ['05:00:00', [], undefined],
    // A shift of yesterday that nobody came to makes room for the running one.
    ['08:00:00', [range({ durationItemId: 'night', workDay: '2024-02-28' }), range()], 'morning'],
    // Whoever works two shifts in a row goes before they come again.
    ['12:45:00', [range(came), overlapping], 'morning'],
    ['12:45:00', [range({ ...came, ...went }), overlapping], 'noon'],
    ['11:15:00', [range(came), range({ ...overlapping, upWorkBeforeTime: `${day} 11:00:00` })], 'noon'],
    // A shift of tomorrow waits until those of today are over.
    ['22:15:00', [late, night], 'evening'],
    ['22:45:00', [late, night], 'evening'],
    ['22:45:00', [{ ...late, ...went }, night], 'night'],
    ['22:45:00', [range(), night], 'night'],
  ])('at %s the window that counts is chosen', (clock, ranges, expected) => {
    // For an empty list no range is expected, and the optional access turns that into the
    // `undefined` of the table.
    expect(rangeAt(ranges, at(clock))?.durationItemId).toBe(expected)
  })
})

test('areas: the edge of a circle is inside, and a damaged outline spoils no other area', () => {
  const gate = { lat: 31.23, lng: 121.47 }
  // A square reaching a thousandth of a degree from the gate to each side, so the gate is its
  // centre and well inside.
  const outline = [
    [-1, -1],
    [1, -1],
    [1, 1],
    [-1, 1],
  ].map(([east, north]) => ({ lat: gate.lat + north! / 1000, lng: gate.lng + east! / 1000 }))
  const inside = (...areas: Parameters<typeof readAreas>[0]) => isWithin(readAreas(areas), gate)

  // The first outline is JSON cut off in the middle. Reading it must not throw, or the intact area
  // after it would be lost as well.
  expect(inside({ type: 2, gpsFence: '[{"lat":' }, { type: 2, gpsFence: JSON.stringify(outline) })).toBe(true)
  // "null" is valid JSON but no list of points, and the second area has no outline at all. Both
  // must count as containing nothing instead of causing an error.
  expect(inside({ type: 2, gpsFence: 'null' }, { type: 2 })).toBe(false)
  // Turns 100 metres into degrees of latitude, about 0.0009. The two radii below leave the
  // distance calculation little room: at 100 the point still counts as inside, at 99.8 it is out.
  const hundredMetresNorth = { lat: gate.lat + 100 / 111_319.49, lng: gate.lng }
  expect(inside({ type: 1, ...hundredMetresNorth, rangeRice: 100 })).toBe(true)
  expect(inside({ type: 1, ...hundredMetresNorth, rangeRice: 99.8 })).toBe(false)
  // A circle without a radius contains nothing, not even its own centre.
  expect(inside({ type: 1, ...gate })).toBe(false)
})

describe('clocking in', () => {
  const clockIn = '/pages/subpages/personal-manager/clock-in/clock-in'
  // Matches the button only while its label carries a time and an offer. Once it reads "✓ 已签到" or
  // "✓ 已签退" this finds nothing, so tests look for those labels separately.
  const clock = () => button(/^\d\d:\d\d (上班打卡|下班打卡)$/)
  const clocked = (world: TestWorld) => sent(world, 'mobile_attendant/create')
  const inside = () => expect.element(text('您已进入考勤区域内')).toBeVisible()

  /** Whatever the hour offers; before the end of the shift there is a question. */
  async function clockNow(world: TestWorld) {
    await clock().click()
    // Whether a question appears depends on the time of the run, so it is not awaited: each
    // attempt answers a dialog if one is open and then looks for the request. The length must be
    // exactly one, so this helper suits only the first clocking in a world; a second one has to
    // click by itself.
    await until(async () => {
      if (page.getByRole('dialog').elements().length) await confirm()
      expect(await clocked(world)).toHaveLength(1)
    })
  }

  /** Out of sight and back: a live page refreshes at once. */
  async function comeBack() {
    // The spy keeps reporting "visible" afterwards. Waiting a tick after each event lets Vue
    // process the hidden state by itself; without the pause a watcher could see just the final
    // value and notice no change.
    const state = vi.spyOn(document, 'visibilityState', 'get')
    for (const value of ['hidden', 'visible'] as const) {
      state.mockReturnValue(value)
      document.dispatchEvent(new Event('visibilitychange'))
      await nextTick()
    }
  }

  /** Clocking out is early, and possible for another half minute. */
  function leaveEarly(changes: Partial<DayRange> = {}) {
    // Accepts fractions, since dayjs adds minutes as milliseconds; 0.5 gives the half minute in
    // which the tests using this shift must do their clocking out.
    const after = (minutes: number) => dayjs().add(minutes, 'minute').format('YYYY-MM-DD HH:mm:ss')
    // The shift ends in 60 minutes with a tolerance of 10, so leaving now is 50 minutes too early
    // for green and raises the question. The working day stays the fixed one of `range`, yet the
    // tests expect today's date in the request: what counts is the day the windows were asked for,
    // not the one written in the answer.
    const data = [
      range({
        endTime: after(60),
        upWorkBeforeTime: after(-260),
        upWorkAfterTime: after(-140),
        downWorkBeforeTime: after(-10),
        downWorkAfterTime: after(0.5),
        ...changes,
      }),
    ]
    // Gives the same answer for whichever day is asked about. Calling the helper again replaces
    // that answer, which lets a test change what the platform knows while a page is open.
    vi.spyOn(APIPersonManager, 'clockDetail').mockResolvedValue({ code: 0, msg: '', data })
  }

  test('what was tapped is sent once, and waits when it is no longer offered after the question', async () => {
    leaveEarly()
    const { world } = await openAs('driver', clockIn)
    await inside()
    await clock().click()
    // Fake timers are not switched on, so this moves only the date and real timers go on running.
    // 40 seconds exceed the half minute left, so the window closes while the question is still
    // open, and confirming it must send nothing.
    vi.setSystemTime(dayjs().add(40, 'second').toDate())
    await expect.element(clock()).toBeDisabled()
    await confirm()
    await expect.element(text('打卡时段已变化，请重新打卡')).toBeVisible()
    expect(await clocked(world)).toEqual([])

    // Returns to the real time, at which the same window is open again, provided the steps so far
    // took less than its half minute.
    vi.useRealTimers()
    await expect.element(clock()).toBeEnabled()
    await clock().click()
    await confirm()
    await expect.element(text('打卡成功')).toBeVisible()
    expect(await clocked(world)).toMatchObject([
      { clickType: 2, durationId: 'shift', durationItemId: 'morning', workDay: dayjs().format('YYYY-MM-DD') },
    ])
  })

  test('after an accepted clock-in nothing is offered before the windows have been read anew', async () => {
    const { world } = await openAs('driver', clockIn)
    await inside()
    const path = 'mobile_attendant/select'
    // The first read of the windows fails with 503, the following ones fall under the second
    // entry. While that lasts the page must show that it is loading, with the button disabled and
    // no invitation to retry, since the old windows no longer tell what may be clocked.
    await world.disturb({ path, status: 503, times: 1 }, { path, code: 500, msg: '系统繁忙', silent: true })
    await clockNow(world)
    await expect.element(text('打卡成功')).toBeVisible()
    expect(button('加载失败，点击重试').elements()).toEqual([])
    await expect.element(clock()).toBeDisabled()
    await expect.element(text('正在加载打卡记录')).toBeVisible()
    await world.disturb()
    await button('加载失败，点击重试').click()
    await expect.element(button(/✓ 已签[到退]/)).toBeVisible()
    // Retrying reads the windows again but must not repeat the clock-in itself.
    expect(await clocked(world)).toHaveLength(1)
  })

  test('a notice takes the clock-in from nobody, also when the windows cannot be read anew', async () => {
    const { world } = await openAs('driver', clockIn)
    await inside()
    // No limit is given, so reading fails until `world.disturb()` lifts it. The refresh set off by
    // the notice fails too, and the windows read earlier have to remain usable for the clocking
    // that follows.
    await world.disturb({ path: 'mobile_attendant/select', status: 503 })
    noteNews()
    await clockNow(world)
    await expect.element(text('打卡成功')).toBeVisible()
    await expect.element(text('打卡记录加载失败')).toBeVisible()
    await world.disturb()
    noteNews()
    await expect.element(button(/✓ 已签[到退]/)).toBeVisible()
  })

  test('what has been clocked on another phone keeps its time', async () => {
    leaveEarly()
    const { world } = await openAs('driver', clockIn)
    await inside()
    // From here on the platform knows of a clock-out that the open page has not seen. The page
    // still offers its own, so it has to read the windows again after the question and before
    // sending; otherwise a second clock-out would overwrite the first time.
    leaveEarly({ endAttendantTime: dayjs().format('YYYY-MM-DD HH:mm:ss') })
    await clock().click()
    await confirm()
    await expect.element(text('该班次已打卡')).toBeVisible()
    await expect.element(button('✓ 已签退')).toBeVisible()
    expect(await clocked(world)).toEqual([])
  })

  test('a night shift under both of its days is one of today, and not that of the night before', async () => {
    const today = dayjs().format('YYYY-MM-DD')
    leaveEarly({ beginAttendantTime: today })
    // Fetched through the first mock before it is replaced below, so the shift can be listed
    // together with the finished one.
    const { data: due = [] } = await APIPersonManager.clockDetail()
    const last = range({ beginTime: `${day} 00:00:00`, endAttendantTime: `${day} 12:01:00` })
    // Yesterday and today both list the finished and the current shift. Dates in this format
    // compare correctly as texts, so a later day is recognised by `>`. Its refusal means that
    // nothing is planned, which must not show up as a failed load.
    vi.spyOn(APIPersonManager, 'clockDetail').mockImplementation(async (params) => {
      if (String(params!.workDay) > today) throw { errMsg: '当天未排班', isVerdict: true } satisfies RequestError
      return { code: 0, msg: '', data: [last, ...due] }
    })
    const { world } = await openAs('driver', clockIn)
    await inside()
    expect(button('加载失败，点击重试').elements()).toEqual([])
    await clockNow(world)
    expect(await clocked(world)).toMatchObject([{ clickType: 2, workDay: today }])
  })

  test('a night shift under both of its days is one of today, also where that day could not be read at first', async () => {
    const today = dayjs().format('YYYY-MM-DD')
    leaveEarly()
    const shifts = await APIPersonManager.clockDetail()
    let isBusy = true
    // Only the first question about today fails; the neighbouring days answer at once with the
    // very same shift. The page thus first knows it under another date and must still send today's
    // once that day has been read.
    vi.spyOn(APIPersonManager, 'clockDetail').mockImplementation(async (params) => {
      if (params!.workDay !== today || !isBusy) return shifts
      isBusy = false
      throw { errMsg: '系统繁忙', isVerdict: true } satisfies RequestError
    })
    const { world } = await openAs('driver', clockIn)
    await inside()
    await clockNow(world)
    expect(await clocked(world)).toMatchObject([{ clickType: 2, workDay: today }])
  })

  test('a position that could not be renewed for a minute no longer counts', async () => {
    await openAs('driver', clockIn)
    await inside()
    // Just the two fields needed to recognise a refusal, by comparing the code with the constant
    // on the same object.
    const refusal = { code: 1, PERMISSION_DENIED: 1 } as GeolocationPositionError
    const position = vi.spyOn(navigator.geolocation, 'getCurrentPosition')
    position.mockImplementation((_, fail) => fail!(refusal))
    await comeBack()
    // Makes sure the renewal has been tried and refused. Without this wait the next check could
    // pass before anything had happened to the position.
    await until(() => expect(position).toHaveBeenCalledOnce())
    await inside()
    // One second beyond the minute for which the last good position may stand in for a new one.
    vi.setSystemTime(dayjs().add(61, 'second').toDate())
    await expect.element(text('定位失败，未获取到定位信息，正在重试')).toBeVisible()
    await expect.element(clock()).toBeDisabled()
    position.mockRestore()
    await comeBack()
    await inside()
  })

  test('a place whose address nobody can tell is a place all the same', async () => {
    // Some page has to be opened first to obtain a world. This one serves merely for that, so the
    // disturbance is already in force when the clock page loads.
    const { world } = await openAs('driver', '/pages/subpages/profile/about-me/about-me')
    await world.disturb({ path: 'getGaodeGeocode', silent: true })
    await openAs('driver', clockIn, {}, world)
    await expect.element(text('您已进入考勤区域内')).toBeVisible()
    await expect.element(clock()).toBeEnabled()
  })

  test('a refused position is asked about once', async () => {
    const refusal = { code: 1, PERMISSION_DENIED: 1 } as GeolocationPositionError
    // Installed before the page opens, so the very first attempt is refused and brings up the
    // dialog. After it has been cancelled, coming back makes a second attempt, which must fail
    // without asking again.
    const position = vi.spyOn(navigator.geolocation, 'getCurrentPosition')
    position.mockImplementation((_, fail) => fail!(refusal))
    await openAs('driver', clockIn)
    await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
    await comeBack()
    await until(() => expect(position).toHaveBeenCalledTimes(2))
    await expect.element(text('定位失败，未获取到定位信息，正在重试')).toBeVisible()
    expect(page.getByRole('dialog').elements()).toEqual([])
  })

  test('areas that cannot be loaded are no areas outside of which somebody stands', async () => {
    const { world } = await openAs('driver', '/pages/subpages/profile/about-me/about-me')
    // Fails once, so the retry further down succeeds. Until then the page has to report the failed
    // load and not claim that the person is outside.
    await world.disturb({ path: 'attendant_address', code: 500, times: 1 })
    await openAs('driver', clockIn, {}, world)
    await expect.element(text('考勤区域加载失败')).toBeVisible()
    await button('加载失败，点击重试').click()
    await inside()
  })

  test('a new day asks everything anew', async () => {
    const { world } = await openAs('driver', clockIn)
    await inside()
    vi.setSystemTime(dayjs().add(1, 'day').toDate())
    // Computed after the date has been moved, so this is already the new day.
    const tomorrow = dayjs().format('YYYY-MM-DD')
    for (const operation of ['check', 'attendant_address', 'select']) {
      await until(async () =>
        expect((await sent(world, `mobile_attendant/${operation}`)).map(({ workDay }) => workDay)).toContain(tomorrow),
      )
    }
  })

  /** A shift until midnight and one from then on, both or one of them. */
  function workAroundMidnight(...shifts: ('evening' | 'night')[]) {
    // Fixed when the helper is called. Once a test has moved past midnight, `tomorrow` is the
    // page's current date and `today` is its yesterday.
    const [today, tomorrow] = [0, 1].map((days) => dayjs().add(days, 'day').format('YYYY-MM-DD')) as [string, string]
    const evening = range({
      durationItemId: 'evening',
      durationItemDesc: '18:00-24:00',
      beginTime: `${today} 18:00:00`,
      endTime: `${today} 23:59:59`,
      upWorkBeforeTime: `${today} 17:00:00`,
      upWorkAfterTime: `${today} 21:00:00`,
      downWorkBeforeTime: `${today} 21:00:00`,
      downWorkAfterTime: `${tomorrow} 00:59:00`,
      beginAttendantTime: `${today} 17:58:00`,
    })
    // Can be clocked in to from 23:00, while the evening shift can be clocked out of until 00:59.
    // At 23:50 and at 00:20 both windows are therefore open, and the unfinished evening has to
    // come first.
    const night = range({
      durationItemId: 'night',
      durationItemDesc: '00:00-06:00',
      beginTime: `${tomorrow} 00:00:00`,
      endTime: `${tomorrow} 05:59:59`,
      upWorkBeforeTime: `${today} 23:00:00`,
      upWorkAfterTime: `${tomorrow} 03:00:00`,
      downWorkBeforeTime: `${tomorrow} 03:00:00`,
      downWorkAfterTime: `${tomorrow} 07:00:00`,
    })
    vi.spyOn(APIPersonManager, 'clockDetail').mockImplementation(async (params) => {
      // A promise that never settles stands for a slow answer: a page that waited for yesterday
      // before showing today's shift would hang here.
      const workDay = String(params!.workDay)
      // Whoever has a shift today does not wait for what is asked about yesterday.
      if (workDay < today && shifts.length > 1) await new Promise(() => {})
      // The index pairs the evening with the first date and the night with the second. Other days,
      // and shifts not asked for, give an empty list and no error.
      const data = [evening, night].filter(
        ({ durationItemId }, index) =>
          shifts.some((shift) => shift === durationItemId) && workDay === [today, tomorrow][index],
      )
      return { code: 0, msg: '', data }
    })
    // Taken out before the spy is installed, so the wrapper can pass the request on to the world
    // instead of calling itself.
    const { clockCreate } = APIPersonManager
    vi.spyOn(APIPersonManager, 'clockCreate').mockImplementation((clocked) => {
      // The mock above hands out this same object, so the change shows up in the next read and the
      // evening counts as finished. Clocking in to the night shift is not recorded in this way.
      if (clocked!.clickType === 2) evening.endAttendantTime = 'now'
      return clockCreate(clocked)
    })
    const at = (moment: string) => vi.setSystemTime(new Date(moment))
    return {
      today,
      tomorrow,
      beforeMidnight: () => at(`${today}T23:50:00`),
      afterMidnight: () => at(`${tomorrow}T00:20:00`),
    }
  }

  test('a shift until midnight is clocked out of after midnight too, and then the next one begins', async () => {
    const { today, beforeMidnight, afterMidnight } = workAroundMidnight('evening', 'night')
    beforeMidnight()
    const { world } = await openAs('driver', clockIn)
    await expect.element(button('23:50 下班打卡')).toBeEnabled()
    afterMidnight()
    await expect.element(button('00:20 下班打卡')).toBeEnabled()
    await clockNow(world)
    // The clocking happens at 00:20, but belongs to the working day on which the shift began, the
    // date before.
    expect((await clocked(world))[0]).toMatchObject({ clickType: 2, durationItemId: 'evening', workDay: today })
    await expect.element(button('00:20 上班打卡')).toBeVisible()
  })

  test('a shift of yesterday that a busy platform has refused to tell is asked about again', async () => {
    const { afterMidnight } = workAroundMidnight('evening')
    // Overrides one call; later ones fall back to the implementation set by the helper. The page
    // then has no shift to offer, and coming back must make it ask again.
    vi.mocked(APIPersonManager.clockDetail).mockRejectedValueOnce({ errMsg: '系统繁忙', isVerdict: true })
    afterMidnight()
    await openAs('driver', clockIn)
    await inside()
    expect(clock().elements()).toEqual([])
    await comeBack()
    await expect.element(button('00:20 下班打卡')).toBeEnabled()
  })

  test('a shift from midnight on is clocked in to before it, where it is, once the one of today has ended', async () => {
    const { today, tomorrow, beforeMidnight } = workAroundMidnight('evening', 'night')
    beforeMidnight()
    const { world } = await openAs('driver', clockIn)
    await expect.element(button('23:50 下班打卡')).toBeEnabled()
    const areas = async () => (await sent(world, 'attendant_address')).map(({ workDay }) => workDay)
    // The areas of the next day are requested only when its shift becomes the one that counts, so
    // the exact list matters here and after the clock-out.
    expect(await areas()).toEqual([today])
    await clockNow(world)
    await expect.element(button('23:50 上班打卡')).toBeEnabled()
    expect(await areas()).toEqual([today, tomorrow])
    await clock().click()
    await until(async () =>
      expect((await clocked(world)).map(({ clickType, workDay }) => [clickType, workDay])).toEqual([
        [2, today],
        [1, tomorrow],
      ]),
    )
  })

  test.each([
    ['still clocks out of the shift of yesterday', 'evening', '00:20 下班打卡', 2],
    ['clocks in to that of tomorrow', 'night', '23:50 上班打卡', 1],
  ] as const)('who is off today %s', async (_, shift, offer, clickType) => {
    // Only one shift exists, and it lies under a neighbouring day. The refusal for today must
    // therefore not end the visit before yesterday and tomorrow have been looked at.
    const { today, tomorrow, beforeMidnight, afterMidnight } = workAroundMidnight(shift)
    const { world } = await openAs('driver', '/pages/subpages/profile/about-me/about-me')
    await world.disturb({ path: 'mobile_attendant/check', code: 500, msg: '您今天休息' })
    if (shift === 'evening') afterMidnight()
    else beforeMidnight()
    await openAs('driver', clockIn, {}, world)
    await expect.element(button(offer)).toBeEnabled()
    await clockNow(world)
    const workDay = shift === 'evening' ? today : tomorrow
    expect((await clocked(world))[0]).toMatchObject({ clickType, workDay })
  })

  test('whom the platform refuses learns why, and leaves', async () => {
    const { world } = await openAs('driver', '/pages/subpages/profile/about-me/about-me')
    await world.disturb({ path: 'mobile_attendant/check', code: 500, msg: '您今天休息' })
    await openAs('driver', clockIn, {}, world)
    await expect.element(text('您今天休息')).toBeVisible()
    await confirm()
    // The page is found by its path attribute; when the element is gone, the page has been left
    // and not just covered.
    await until(() => expect(document.querySelector(`[data-path="${clockIn}"]`)).toBeNull())
    // Only whether a shift of yesterday or tomorrow is open has been asked.
    const asked = (await sent(world, 'mobile_attendant/select')).map(({ workDay }) => workDay)
    // Today is missing from the list because the check has already refused it. Sorting makes the
    // order in which the two requests were sent irrelevant.
    expect(asked.sort()).toEqual([-1, 1].map((days) => dayjs().add(days, 'day').format('YYYY-MM-DD')))
  })

  const own = '/pages/subpages/personal-manager/attendance/attendance-record'
  const absence = '/pages/subpages/personwork-manager/absenteeism-records/absenteeism-records'

  test('nobody is absent while their shift lasts; a clock-in shows in the own month and in that of the superior', async () => {
    const { world } = await openAs('driver', absence, { from: 1 })
    await expect.element(text(/^累计次数：\d+次/)).toBeVisible()
    expect(text(new RegExp(dayjs().format('YYYY-MM-DD'))).elements()).toEqual([])

    await openAs('driver', clockIn, {}, world)
    await inside()
    await clockNow(world)
    // The time is taken from the request that was sent, so the records below must show this very
    // clocking and not some other one of the day.
    const [{ attendantTime }] = (await clocked(world)) as [Record<string, string>]
    const mark = text(new RegExp(`打卡时间 ${attendantTime}`))
    await openAs('driver', own, {}, world)
    await expect.element(mark).toBeVisible()
    await openAs('captain', own, {}, world)
    await page.getByRole('tab', { name: '下属考勤' }).click()
    // The tab slides in first.
    await expect.element(text('王大勇')).toBeInViewport({ ratio: 1 })
    // Replaced so that nothing is really dialled. Tapping the number must lead to the call,
    // tapping the name to the month with the new entry.
    const dial = vi.spyOn($util, 'makePhoneCall').mockResolvedValue(undefined)
    await text(/^138/).first().click()
    expect(dial).toHaveBeenCalledOnce()
    await text('王大勇').click()
    await expect.element(mark).toBeVisible()
  })
})

test('a month of one’s own is whole also where the platform answers page by page', async () => {
  const rows = Array.from({ length: 31 }, (_, id) => ({ id }) as unknown as AttendanceReport)
  vi.spyOn(APIPersonManager, 'myAttendanceRecord').mockImplementation(async (params) => {
    const [pageNo, pageSize] = [Number(params!.pageNo), Number(params!.pageSize)]
    // Serves whatever page size the caller asks for. With a size of 20, page 1 holds rows 0 to 19
    // and page 2 the remaining 11, so stopping after one page would leave the count below 31.
    return { code: 0, msg: '', data: rows.slice((pageNo - 1) * pageSize, pageNo * pageSize) }
  })
  await openAs('driver', '/pages/subpages/personwork-manager/attendance-record/attendance-record', { from: 1 })
  await expect.element(text('没有更多了')).toBeInTheDocument()
  expect(document.querySelectorAll('article')).toHaveLength(31)
})

test('a day is set right once, and says so until that has been decided', async () => {
  const { world } = await openAs('driver', '/pages/subpages/profile/about-me/about-me')
  // Available only because the page opened above has logged the driver in; the calendar request
  // needs it.
  const staffId = store.state.loginModel.staffId!
  const { data: states } = await APIPersonal.attendantCalendar({
    staffId,
    month: dayjs().subtract(14, 'day').format('YYYY-MM'),
  })
  const { workDay } = states!.find(({ picType }) => picType === 1)!
  // Keeps the original and ignores the arguments of the page, so that the chosen day is shown
  // whichever day the page selects by itself.
  const { attendantDayRecord } = APIPersonal
  vi.spyOn(APIPersonal, 'attendantDayRecord').mockImplementation(() => attendantDayRecord({ staffId, workDay }))
  // A platform may write its numbers as texts.
  await world.disturb({ path: 'attendant_desc', writes: 'texts' })

  const home = '/pages/subpages/personal-manager/attendance'
  await openAs('driver', `${home}/attendance-record`, {}, world)
  await button('补卡').click()
  await button('提交').click()
  await expect.element(text('请选择异常记录')).toBeVisible()
  await text('全选').click()
  // The text numbers are listed again because a new call replaces the earlier disturbances. The
  // application is carried out but its answer is lost, once, so the page cannot know whether it
  // succeeded.
  await world.disturb({ path: 'attendant_desc', writes: 'texts' }, { path: 'fill-apply', lost: true, times: 1 })
  await button('提交').click()
  await confirm()
  await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
  await button('提交').click()
  await expect.element(text('上次提交可能已成功。该异常记录已处理')).toBeVisible()
  // The second attempt found the record already dealt with and sent nothing; a blind repetition
  // would have filed the same application twice.
  expect(await world.requests('fill-apply')).toHaveLength(1)
  await until(async () => expect(await world.requests('abnormal-month-count')).toHaveLength(4))
  await button('补卡').click()
  await expect.element(text('补卡申请正在审批中')).toBeVisible()

  await openAs('driver', `${home}/card-replacement-record`, {}, world)
  await expect.element(text('审批中')).toBeVisible()
  // The line names the days that are listed: looking at the choice changes nothing.
  await button('全部').click()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await expect.element(button('全部')).toBeVisible()
  // Cancelling the choice must not load the list again, so the single request from opening the
  // page remains the only one.
  expect(await world.requests('fill-log')).toHaveLength(1)
})
