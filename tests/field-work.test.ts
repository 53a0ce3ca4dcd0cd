/*
 * Drives the pages for field staff in a browser, as a manager or a driver, and checks both what
 * the screen shows and what has been sent. A test takes or creates a TestWorld, picks people or
 * alarms from its records, opens a page with openAs and then acts through buttons and texts.
 * Failures, delays and lost answers are set with world.disturb before the step that is to meet
 * them. Spies on the API and on geolocation stand in where a test must dictate shifts or
 * positions. Requests are read back from the world in the order of sending, so their number and
 * order count as much as their content.
 */
import dayjs from 'dayjs'
import { describe, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { clockOf, dayAfter, now } from '@/common/period'
import { alarmLevel, stateColors } from '@/common/record'
import { storage } from '@/device'
import { APIPersonManager, type ShiftRange } from '@/network/apis/person-manager'
import { shiftAt } from '@/pages/subpages/personwork-manager/js/use-watched-person'
import { openPage } from '@/runtime'
import { pressBack, topPage } from '@/runtime/stack'
import { button, confirm, openAs, text } from './app'
import { choosePictures, photo } from './pictures'
import { newWorld, until, type TestWorld } from './platform'

const home = '/pages/subpages/personwork-manager'
const live = `${home}/personal-control/personal-control`
const playback = `${home}/personal-track-playback/personal-track-playback`
const today = dayjs().format('YYYY-MM-DD')
const yesterday = dayjs().subtract(1, 'day').format('YYYY-MM-DD')

const retry = button('加载失败，点击重试')
const slider = () => document.querySelector<HTMLInputElement>('input[type=range]')!
/**
 * Gives the parameters of the requests to a path, oldest first. Comparing this list with an array
 * through toMatchObject also fixes its length, so one request too many fails the test, while extra
 * fields within a request do not matter.
 */
const ask = async (world: TestWorld, path: string) => (await world.requests(path)).map(({ params }) => params)

interface Person {
  id: string
  realName: string
}

/** Two people who wore their badges yesterday. */
async function workers(world: TestWorld) {
  const items = await world.records<{ staffId: string; workDay: string }>('plan items')
  // Yesterday counts because playback tests open that day and need somebody who has a plan for it.
  const atWork = new Set(items.filter(({ workDay }) => workDay === yesterday).map(({ staffId }) => staffId))
  const staff = await world.records<Person & { elecWorkCard: string }>('staff')
  // The person is found among the staff too, so a count of 1 means nobody else. Since includes is
  // used, a name that is merely part of a longer one is ruled out as well; the tests look for
  // names by substring and would otherwise hit two people.
  const isAlone = ({ realName }: Person) => staff.filter((other) => other.realName.includes(realName)).length === 1
  const [first, second] = staff.filter((person) => person.elecWorkCard && atWork.has(person.id) && isAlone(person))
  return [first!, second!] as const
}

/**
 * The day defaults to today, which suits the live map; playback tests pass yesterday, the day for
 * which workers() has checked the plan.
 */
const targetOf = ({ id, realName }: Person, workDay = today) => ({
  data: { staffId: id, staffName: realName, workDay, id: 'plan' },
})

/**
 * The person in "from" must be the one on show, as the button with that name opens the search. The
 * last match is taken because the name can occur more than once on the page. Waiting for the
 * button with the new name keeps later steps from acting on the old person.
 */
async function changeTo(person: Person, from: Person) {
  await button(from.realName).click()
  await page.getByRole('searchbox').fill(person.realName)
  await text(person.realName).last().click()
  await expect.element(button(person.realName)).toBeVisible()
}

describe('the shift that is shown', () => {
  const range = (id: string, from: string, to: string): ShiftRange => ({
    id,
    beginTime: `2024-02-29 ${from}:00`,
    endTime: `2024-02-29 ${to}:00`,
  })
  const morning = range('morning', '08:00', '12:00')
  const afternoon = range('afternoon', '13:00', '17:00')

  // Before the first shift there is none. In a gap the last one stays: 12:30 lies between 12:00
  // and 13:00 and gives the morning. Where two overlap, the one begun later wins: at 14:00 that is
  // 13:30, not 13:00. When both are over and ended together at 17:00, the one listed first is
  // expected, although the other began later.
  test.each([
    ['07:00', [morning, afternoon], undefined],
    ['12:30', [morning, afternoon], 'morning'],
    ['14:00', [morning, afternoon], 'afternoon'],
    ['18:00', [morning, afternoon], 'afternoon'],
    ['14:00', [afternoon, range('overtime', '13:30', '15:00')], 'overtime'],
    ['18:00', [range('first', '10:00', '17:00'), afternoon], 'first'],
    ['14:00', [], undefined],
  ])('at %s of %o', (clock, shifts, expected) => {
    expect(shiftAt(shifts, dayjs(`2024-02-29 ${clock}:00`).valueOf())?.id).toBe(expected)
  })

  // Counts from the moment of the call, with negative hours for the past, so a range from -1 to 1
  // is running whenever the test is run.
  const after = (hours: number) => dayjs().add(hours, 'hour').format('YYYY-MM-DD HH:mm:ss')
  const rangeOf = (id: string, from: number, to: number) => ({ id, beginTime: after(from), endTime: after(to) })
  const chip = ({ beginTime, endTime }: ShiftRange) => button(`${clockOf(beginTime)}-${clockOf(endTime)}`)
  // Replaces the method itself, so asking for shifts sends nothing to the world and the answer is
  // the same for whichever person or day is asked.
  const answer = (data: ShiftRange[]) =>
    vi.spyOn(APIPersonManager, 'schedulingPlanDuration').mockResolvedValue({ code: 0, msg: '', data })

  test('that runs over midnight is followed until it has ended', async () => {
    const asked = vi.spyOn(APIPersonManager, 'schedulingPlanDuration').mockImplementation(async (params) => {
      // The shift is built from the day asked for: 2026-03-01 gives 22:00 on that day until 05:00
      // on 2026-03-02. Using the day as id keeps two nights with equal clock times apart.
      const day = params!.workDay as string
      const night = { id: day, beginTime: `${day} 22:00:00`, endTime: `${dayAfter(day, 1)} 05:00:00` }
      return { code: 0, msg: '', data: [night] }
    })
    const days = () => asked.mock.calls.map(([params]) => params!.workDay)
    function turnTo(moment: string) {
      // Only Date is replaced, so timers go on in real time, among them the wait of 1200 ms below.
      // The visibility event tells the page to look at the clock again.
      vi.useFakeTimers({ toFake: ['Date'], now: new Date(moment) })
      document.dispatchEvent(new Event('visibilitychange'))
    }
    turnTo('2026-03-01T23:00:00')
    const world = newWorld()
    const [person] = await workers(world)
    // The target carries the real day on which the tests were loaded, yet the days expected below
    // are those of the changed clock.
    await openAs('manager', live, targetOf(person), world)
    const night = button('22:00-05:00')
    await expect.element(night).toHaveAttribute('aria-pressed', 'true')
    turnTo('2026-03-02T04:59:00')
    // One minute before the end nothing may change, and that holds trivially right after the
    // event. The pause gives the page time to ask for the next day, if it were going to.
    await new Promise((resolve) => setTimeout(resolve, 1200))
    await expect.element(night).toHaveAttribute('aria-pressed', 'true')
    expect(days()).toEqual(['2026-03-01'])
    turnTo('2026-03-02T05:00:01')
    // One second after the end the next night is on show. It has the same label, 22:00-05:00, but
    // begins only in the evening and therefore cannot be chosen; the second day in the list of
    // calls tells the two apart.
    await expect.element(night).toBeDisabled()
    expect(days()).toEqual(['2026-03-01', '2026-03-02'])
  })

  test.each([
    ['', 'plan-scope-click-map'],
    ['-kx', 'grid-inspection-map'],
  ])('decides what the live map%s shows', async (edition, scope) => {
    const [past, running, coming] = [rangeOf('past', -4, -2), rangeOf('running', -1, 1), rangeOf('coming', 3, 5)]
    answer([past, running, coming])
    const world = newWorld()
    const [person] = await workers(world)
    await openAs('manager', live + edition, targetOf(person), world)
    await expect.element(chip(running)).toHaveAttribute('aria-pressed', 'true')
    await expect.element(chip(coming)).toBeDisabled()
    // The request for the running shift has to be out before another shift is chosen, since the
    // checks below expect exactly one request for each, in this order.
    await until(async () => expect(await ask(world, 'staff-work-count')).toHaveLength(1))
    await chip(past).click()

    // Waits until exactly two requests have gone to the path: the one made on opening and the one
    // after the click.
    const asked = (path: string, first: object, second: object) =>
      until(async () => expect(await ask(world, path)).toMatchObject([first, second]))
    const staffId = person.id
    await asked('staff-work-count', { staffId, durationId: 'running' }, { staffId, durationId: 'past' })
    await asked('track-plan', { staffId, beginTime: running.beginTime }, { staffId, endTime: past.endTime })
    await asked(scope, { InspectionBeginTime: running.beginTime }, { InspectionEndTime: past.endTime })
  })

  test('ends with the day where nobody says when it does', async () => {
    // Only the id and the name are taken from this first world. The page runs in another one,
    // which openAs creates and returns.
    const [person] = await workers(newWorld())
    answer([{ id: 'open', beginTime: `${yesterday} 08:00:00` }])
    const { world } = await openAs('manager', playback, targetOf(person, yesterday))
    await expect.element(button('08:00-23:59')).toBeVisible()
    // The missing end is filled with the last second of the shift's own day, so the way is asked
    // up to 23:59:59 while the button shows 23:59.
    await until(async () =>
      expect(await ask(world, 'track-plan')).toMatchObject([{ endTime: `${yesterday} 23:59:59` }]),
    )
  })

  test('is none before the first one begins; the person and the points of the day stay', async () => {
    answer([rangeOf('coming', 1, 2)])
    const world = newWorld()
    const [person] = await workers(world)
    await openAs('manager', `${live}-kx`, targetOf(person), world)
    await expect.element(text(/已作业里程/)).toBeVisible()
    // Sorted because the order of these requests is of no interest. The way and the grid map are
    // absent, as both need the times of a shift; the question for the shifts is absent because the
    // spy answers it.
    const paths = (await world.requests('/app-personwork/')).map(({ path }) => path.split('/').pop()).sort()
    expect(paths).toEqual(['get-gps', 'point-inspection-map', 'staff-work-count'])
  })
})

test('a short phone begins with the way of a person, and with the list below any other map', async () => {
  // The size of the viewport outlives the test, so it is set back in the finally block even when
  // an expectation fails.
  await page.viewport(360, 592)
  try {
    await openAs('manager', live)
    await expect.element(button('展开')).toBeVisible()
    openPage(`${home}/inspection-area/inspection-area`)
    await expect.element(button('立即打卡').first()).toBeInViewport()
  } finally {
    await page.viewport(375, 812)
  }
})

describe('another person', () => {
  test.each(['', '-kx'])('never gets the way of the one before (%s)', async (edition) => {
    const world = newWorld()
    const [first, second] = await workers(world)
    // The first request for a way, for the first person, gets no answer, and the next, for the
    // second person, fails. Both limits are spent by then, so the retry goes through.
    await world.disturb(
      { path: 'track-plan', silent: true, times: 1 },
      { path: 'track-plan', code: 500, msg: '系统繁忙', times: 1 },
    )
    await openAs('manager', playback + edition, targetOf(first, yesterday), world)
    await until(async () => expect(await ask(world, 'track-plan')).toHaveLength(1))
    await changeTo(second, first)
    await expect.element(retry).toBeVisible()
    await world.calm()
    // The highest position is the index of the last point, so 0 means that no way is loaded. It
    // must still be 0 once the world is calm: a late answer for the first person may not fill the
    // way of the second.
    expect(slider().max).toBe('0')
    await retry.click()
    await until(() => expect(Number(slider().max)).toBeGreaterThan(0))

    // Standing still belongs to it.
    const [, , asked] = await ask(world, 'track-plan')
    // The third request is the one sent by the retry, after the unanswered one and the failed one.
    expect(asked).toMatchObject({ staffId: second.id })
    const { data } = await APIPersonManager.personalTrackPlayback(asked)
    // The same question is put directly to get the points for comparison. At least one must have
    // speed 0, or the equal count below would prove nothing about pauses. With 10 points the
    // slider would end at 9.
    expect(data!.some(({ speed }) => speed === 0)).toBe(true)
    expect(slider().max).toBe(String(data!.length - 1))
  })

  test('leaves nothing of the one before when nothing can be loaded', async () => {
    const world = newWorld()
    const [first, second] = await workers(world)
    await openAs('manager', live, targetOf(first), world)
    await page.getByRole('tab', { name: '人员基本信息' }).click()
    // The full-width bracket after the name picks out the line in the basic data, since the button
    // with the bare name is on the page too.
    await expect.element(text(new RegExp(`${first.realName}（`))).toBeVisible()
    await changeTo(second, first)
    await expect.element(text(new RegExp(`${second.realName}（`))).toBeVisible()

    // Without a limit these failures last, so both parts of the page end with a retry button of
    // their own, and the name of the second person must be gone from both.
    await world.disturb({ path: 'get-gps', code: 500 }, { path: 'staff/get', code: 500 })
    await changeTo(first, second)
    await expect.element(retry.first()).toBeVisible()
    await expect.element(retry.nth(1)).toBeVisible()
    expect(text(new RegExp(second.realName)).elements()).toHaveLength(0)
  })

  test('shows records of the same kind at once, those of other kinds when they are next looked at', async () => {
    const world = newWorld()
    const [first, second] = await workers(world)
    await openAs('manager', playback, targetOf(first, yesterday), world)
    const lists = async () => (await ask(world, 'task-page')).map(({ staffId, taskType }) => `${staffId} ${taskType}`)
    const asked = (...expected: string[]) => until(async () => expect(await lists()).toEqual(expected))
    await page.getByRole('tab', { name: '巡检记录' }).click()
    await expect.element(text(/打卡时间/).first()).toBeVisible()
    await page.getByRole('tab', { name: '公厕' }).click()
    // Type 2 is asked when the records are first opened and type 3 with the tab for toilets. After
    // the change of person only type 3, which is on show, is asked at once; type 2 follows when
    // its tab is opened.
    const before = [`${first.id} 2`, `${first.id} 3`]
    await asked(...before)
    await changeTo(second, first)
    await asked(...before, `${second.id} 3`)
    await page.getByRole('tab', { name: '人员网格' }).click()
    await asked(...before, `${second.id} 3`, `${second.id} 2`)
  })
})

test.each([
  ['', '1', live],
  ['2', '2', `${live}-kx`],
])('somebody is found in the tree and watched in edition "%s"', async (pageFrom, kept, path) => {
  const { world } = await openAs(
    'manager',
    `${home}/personal-control/personal-control-user-list`,
    pageFrom ? { pageFrom } : {},
  )
  await expect.element(button(/东城项目部/)).toBeVisible()
  // Teams stay folded until a search unfolds them. Confirming before anybody is chosen must leave
  // the list open, because the search goes on there.
  expect(button(/人工保洁一队/).elements()).toHaveLength(0)
  await button('确定').click()
  await page.getByRole('searchbox').fill('王大勇')
  await expect.element(button(/人工保洁一队/).first()).toBeVisible()
  await button(/王大勇/).click()
  // Clearing the search rebuilds the tree, and the choice made within the results has to survive
  // that.
  await page.getByRole('searchbox').fill('')
  await button('确定').click()
  await until(() => expect(topPage.value!.path).toBe(path))
  expect(storage.get('pageFrom')).toBe(kept)
  await until(async () => expect(await ask(world, 'staff-plan-duration')).toMatchObject([{ workDay: today }]))
})

describe('work alarms', () => {
  const alarms = `${home}/personal-work-alarm/personal-work-alarm`

  test('urgent levels are numbers', () => {
    // The text '3' is not the number 3 and falls back to the theme colour, just like a missing
    // level.
    expect([2, 3, 1, '3', undefined].map((level) => stateColors(alarmLevel(level).type).color)).toEqual([
      'var(--warning)',
      'var(--danger)',
      'var(--theme)',
      'var(--theme)',
      'var(--theme)',
    ])
  })

  test('a call for help is answered once, and stays answered', async () => {
    const { world } = await openAs('manager', alarms)
    await button('筛选').click()
    await page.getByRole('radio', { name: '一键求助' }).click()
    await button('确定').click()
    await until(async () => {
      // Opening the page may already have asked for alarms, so only the newest request is
      // compared, again and again until it carries the filter.
      const [last] = (await ask(world, 'staff-equipment-alarm/page')).slice(-1)
      expect(last).toMatchObject({ alarmType: '10', staffId: '' })
    })
    await expect.element(text(/越界/)).not.toBeInTheDocument()
    await button('详情').first().click()
    await page.getByLabelText('反馈内容').fill('已到现场')
    expect(text(/统计点数/).elements()).toHaveLength(0)

    await world.disturb({ path: 'staff-equipment-alarm/update', code: 500, msg: '系统繁忙', times: 1 })
    // The first press meets the error and the second goes through. The text typed before must
    // therefore outlast a failed attempt, and two requests are expected.
    for (const _ of [1, 2]) {
      await button('立即救援').click()
      await confirm()
    }
    await expect.element(button('标记无异常')).not.toBeInTheDocument()
    const sent = await ask(world, 'staff-equipment-alarm/update')
    expect(sent).toMatchObject([{}, { feedbackContent: '已到现场', feedbackState: 2 }])

    pressBack('phone')
    // Opening the alarm anew by its id shows that the answer comes from what was stored, not from
    // what the former page still held.
    openPage(`${alarms}-detail`, { id: sent[0]!.id })
    await expect.element(page.getByLabelText('反馈内容')).toBeDisabled()
    await expect.element(page.getByLabelText('反馈内容')).toHaveValue('已到现场')
    expect(button('立即救援').elements()).toHaveLength(0)
  })

  test('an answer that a colleague has given meanwhile is shown, and not replaced', async () => {
    const world = newWorld()
    const [alarm] = (await world.records('staff alarms')).filter(({ feedbackState }) => !feedbackState)
    const { id } = alarm!
    await openAs('manager', `${alarms}-detail`, { id }, world)
    await page.getByLabelText('反馈内容').fill('稍后处理')
    // Plays the colleague: the answer is stored after the page has loaded the alarm as open, so
    // the page is out of date when its button is pressed.
    await APIPersonManager.equWorkAlarmUpdate({ id, feedbackContent: '救援已出发', feedbackState: 2 })
    await button(/^(忽略|标记无异常)$/).click()
    await confirm()
    await expect.element(text('该记录已处理')).toBeVisible()
    await expect.element(page.getByLabelText('反馈内容')).toHaveValue('救援已出发')
    // The one request is the colleague's own call above; the page must have sent none.
    expect(await world.requests('staff-equipment-alarm/update')).toHaveLength(1)
  })

  test('after a lost answer the alarm shows what has been stored', async () => {
    const world = newWorld()
    const [alarm] = (await world.records('staff alarms')).filter(({ feedbackState }) => !feedbackState)
    await openAs('manager', `${alarms}-detail`, { id: alarm!.id }, world)
    // The update is stored but its answer never arrives. The page has to load the alarm again to
    // find out, which is why the field ends up locked with the new text.
    await world.disturb({ path: 'staff-equipment-alarm/update', lost: true, times: 1 })
    const feedback = page.getByLabelText('反馈内容')
    await feedback.fill('救援已出发')
    await button(/^(确定|立即救援)$/).click()
    await confirm()
    await expect.element(text(/没有收到答复/)).toBeVisible()
    await expect.element(feedback).toBeDisabled()
    await expect.element(feedback).toHaveValue('救援已出发')
  })
})

describe('disinfection', () => {
  const register = `${home}/killing-manager/killing-register`
  /** Where the phone is, and when it tells; without a latitude it does not know. */
  const place = (latitude?: number, arrival = Promise.resolve()) =>
    vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((found, fail) => {
      // Runs through a promise, so the answer never comes within the call itself, and it can be
      // held back until "arrival" resolves. Calling place() again changes later questions only;
      // one already pending keeps its own latitude and arrival.
      const answer = () =>
        latitude
          ? found({ coords: { latitude, longitude: 121.4737 } } as GeolocationPosition)
          : fail!({ code: 2 } as GeolocationPositionError)
      void arrival.then(answer)
    })
  const take = async () => {
    // Counted before the click, so the wait is for one photo more than there were, whatever the
    // number.
    const taken = button('删除照片').elements().length
    choosePictures(await photo())
    await button('添加照片').click()
    await until(() => expect(button('删除照片').elements()).toHaveLength(taken + 1))
  }
  const tick = (item: string) => page.getByRole('checkbox', { name: item }).click()
  // The last match is taken because the name may also stand on the page behind the list. A
  // question that follows the choice is not answered here; tests confirm it themselves.
  const choose = async (name: string) => {
    await text(name).last().click()
    await button('确定选择').click()
  }
  const records = (world: TestWorld) => ask(world, 'clean-record/create')
  // The count is the total of records sent so far in the world, not the number to send now.
  // Without a site, any question that begins with the usual words will do.
  const send = async (world: TestWorld, count: number, site = '') => {
    const question = page.getByRole('dialog')
    // A busy machine may still be at the position of the last photo.
    await until(() => {
      ;(button('提交').element() as HTMLElement).click()
      // As soon as the question is there the clicking ends. The click goes straight to the
      // element, so it also works while a dialog already lies above the button. The photos vanish
      // at the end, which shows that the form is ready for the next record.
      expect(question.elements()).toHaveLength(1)
    })
    await expect.element(question).toHaveTextContent(`是否提交？${site}`)
    await confirm()
    await until(async () => expect(await records(world)).toHaveLength(count))
    await expect.element(button('删除照片')).not.toBeInTheDocument()
  }

  /** At the first of two toilets. */
  async function beginRound() {
    // The toilets lie at latitudes 31.2284 and 31.2334. The phone reports 31.2304 at the first and
    // 31.2354 at the second, 0.002 more in both cases.
    const site = (equipmentName: string, north: number) => ({ equipmentName, lat: 31.2284 + north, lng: 121.4782 })
    const world = newWorld()
    for (const toilet of [site('第一公厕', 0), site('第二公厕', 0.005)])
      await world.add('sites', { assetExtend: 13, ...toilet })
    // Sites and position must be set before the page opens, because it looks for the nearest
    // toilet straight away.
    place(31.2304)
    await openAs('driver', register, {}, world)
    await expect.element(text('第一公厕')).toBeVisible()
    return world
  }

  test('each record is about the toilet at which its first photo was taken, at its time, and tells where', async () => {
    const world = await beginRound()
    // Seen at the first one, ticked on the way, begun at the second.
    await tick('地面消毒')
    // A promise runs its function at once, so "arrive" is the real resolver as soon as the next
    // line is done; the empty function only gives it a value until then.
    let arrive = () => {}
    place(31.2354, new Promise((resolve) => (arrive = resolve)))
    await take()
    await button('提交').click()
    await expect.element(text('定位中，请稍后提交')).toBeVisible()
    // Submitting comes first, then the position, and the toilets a second later. The question has
    // to wait for them and name the second toilet, not the first one known from before.
    await world.disturb({ path: 'getSanitationListWithDistance', delay: 1000 })
    await button('提交').click()
    arrive()
    await expect.element(page.getByRole('dialog')).toHaveTextContent('第二公厕')
    await send(world, 1, '第二公厕')
    await world.disturb()

    await expect.element(text('请选择公厕')).toBeVisible()
    await tick('喷洒除臭')
    await take()
    // Whoever looks after one toilet is there again.
    await expect.element(text('第二公厕')).toBeVisible()
    const [{ cleanTime }] = (await records(world)) as [{ cleanTime: string }]
    // From here on a new time is later than that of the first record. The comparison of the two
    // times at the end is strict and would fail if they were equal.
    await until(() => expect(now() > cleanTime).toBe(true))
    // A photo that is given up elsewhere does not take the record there.
    await take()
    place(31.2304)
    // The phone is back at the first toilet when the older photo is removed. The remaining one was
    // taken at the second, so the record stays there.
    await button('删除照片').first().click()
    await world.calm()
    await send(world, 2, '第二公厕')

    // Indoors nothing is proposed, and the row that wants it may be out of sight.
    place()
    await tick('喷洒除臭')
    await take()
    await button('提交').click()
    // The words appear twice: in the row that wants a choice and in the message that points to it.
    // The row comes first and is the one clicked next.
    await expect.element(text('请选择公厕').nth(1)).toBeVisible()
    await text('请选择公厕').first().click()
    await choose('第一公厕')
    await confirm()
    await send(world, 3, '第一公厕')
    const [first, second, third] = await records(world)
    // Three digits allow a difference of less than 0.0005, so the raw 31.2354 of the phone would
    // not pass; the record must hold the shifted value.
    for (const record of [first!, second!]) {
      expect(record).toMatchObject({ assetName: '第二公厕' })
      expect(Number(record.lat)).toBeCloseTo(31.2334, 3)
    }
    expect(String(second!.cleanTime) > String(first!.cleanTime)).toBe(true)
    expect(third).toMatchObject({ assetName: '第一公厕', lat: '', lng: '', address: '' })
    // Items are sent as JSON text, with 1 for a ticked one. Only the fifth is set, so the tick
    // made for the first record was not carried over.
    const done = (JSON.parse(second!.cleanItem as string) as { checked: number }[]).map(({ checked }) => checked)
    expect(done).toEqual([0, 0, 0, 0, 1, 0])

    await button('消杀记录').click()
    await expect.element(text(/消杀人员：王大勇/).nth(2)).toBeVisible()
  })

  test('a short phone can look again where it is', async () => {
    await page.viewport(360, 592)
    try {
      const world = await beginRound()
      await button('定位').click()
      // One request comes from opening the page, the second from the button.
      await until(async () => expect(await ask(world, 'getSanitationListWithDistance')).toHaveLength(2))
    } finally {
      await page.viewport(375, 812)
    }
  })

  test('after a lost answer a record stays with its toilet, wherever the phone is, and the next one begins anew', async () => {
    const world = await beginRound()
    await tick('地面消毒')
    place()
    await take()
    // The record reaches the world, yet the phone never hears of it, so the page cannot know
    // whether sending again would make a duplicate.
    await world.disturb({ path: 'clean-record/create', lost: true, times: 1 })
    await button('提交').click()
    await confirm()
    await expect.element(text(/没有收到答复/)).toBeVisible()

    place(31.2354)
    await button('定位').click()
    await until(async () => expect(await ask(world, 'getSanitationListWithDistance')).toHaveLength(2))
    await world.calm()
    await take()
    await button('提交').click()
    // Although the phone is now at the second toilet, the unanswered record keeps the first and
    // the question warns that it may have been stored already.
    await expect.element(page.getByRole('dialog')).toHaveTextContent('可能已提交成功第一公厕')
    await button('取消').click()

    await text('第一公厕').click()
    await choose('第二公厕')
    await expect.element(text('第二公厕')).toBeVisible()
    await tick('喷洒除臭')
    await send(world, 2, '第二公厕')
    const [first, second] = await records(world)
    expect(first).toMatchObject({ assetName: '第一公厕', lat: '' })
    // Two photos were taken, but just the one made after the lost answer goes with the new record;
    // the array in the pattern demands exactly one.
    expect(second).toMatchObject({ assetName: '第二公厕', cleanImgs: [expect.anything()] })
    expect(Number(second!.lat)).toBeCloseTo(31.2334, 3)

    // Later on the round comes by the first one again: the last answer that it got was a good one.
    place(31.2304)
    await tick('喷洒除臭')
    await take()
    await button('提交').click()
    await expect.element(page.getByRole('dialog')).toHaveTextContent(/第一公厕 \d\d:\d\d的提交没有收到答复/)
    await button('取消').click()
    // Moves the clock on by 3,600,000 ms, one hour. After that the plain question is expected
    // again, without the reminder of the unanswered attempt.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3_600_000 })
    await send(world, 3, '第一公厕')
  })

  // Covers both orders: the position comes half a second after an upload without delay, or half a
  // second before the end of one that takes six.
  test.each([
    [0, 500],
    [6000, 5500],
  ])('a record has its place though its toilet was known before: upload %i ms, place %i ms', async (upload, delay) => {
    const world = await beginRound()
    await text('第一公厕').click()
    await choose('第二公厕')
    await confirm()
    await tick('地面消毒')
    place(31.2354, new Promise((resolve) => setTimeout(resolve, delay)))
    await world.disturb({ path: 'file/upload', delay: upload })
    await take()
    await button('提交').click()
    await confirm()
    // The latitude is sent as text, and an empty one would mean that the record left without
    // waiting for the position.
    const lat = expect.stringMatching(/^31/)
    await until(async () => expect(await records(world)).toMatchObject([{ assetName: '第二公厕', lat }]))
  })

  test('a position that cannot be had is no answer to what is being sent', async () => {
    const world = await beginRound()
    let arrive = () => {}
    place(undefined, new Promise((resolve) => (arrive = resolve)))
    await button('定位').click()
    await text('请选择公厕').click()
    await choose('第一公厕')
    await tick('地面消毒')
    await take()
    // The record arrives but stays unanswered, which keeps the page in the middle of sending while
    // the position fails.
    await world.disturb({ path: 'clean-record/create', silent: true })
    await button('提交').click()
    await confirm()
    await until(async () => expect(await records(world)).toHaveLength(1))
    arrive()
    // Gives a wrong message time to appear; checked at once, its absence would prove nothing. The
    // message is only put off, as it must follow the one about success.
    await new Promise((resolve) => setTimeout(resolve, 200))
    expect(text('无法获取定位').elements()).toHaveLength(0)
    await world.disturb()
    await expect.element(text('提交成功')).toBeVisible()
    await expect.element(text('无法获取定位')).toBeVisible()
  })

  test('what the question names is booked, whatever is found while it is open', async () => {
    const world = await beginRound()
    await tick('地面消毒')
    place(31.2354)
    // The phone has moved, but the toilets near it cannot be loaded, so the first one is still set
    // when the question opens.
    await world.disturb({ path: 'getSanitationListWithDistance', status: 503, times: 1 })
    await take()
    await expect.element(button('加载失败，点击重试')).toBeVisible()
    await button('提交').click()
    await expect.element(page.getByRole('dialog')).toHaveTextContent('第一公厕')
    // Makes the page load again behind the open question. The second toilet then shows up on the
    // page, while confirming must still book the first, which the question named.
    dispatchEvent(new Event('online'))
    await expect.element(text('第二公厕')).toBeVisible()
    await confirm()
    await until(async () => expect(await records(world)).toMatchObject([{ assetName: '第一公厕' }]))
  })

  test('a transfer station goes without what was ticked for a toilet, and without items that do not come', async () => {
    place(31.2304)
    const world = newWorld()
    await world.disturb({ path: 'clean-record/item-list', code: 500, msg: '系统繁忙', times: 2 })
    await openAs('driver', register, {}, world)
    await confirm()
    await button('中转站').click()
    await confirm()
    await take()
    await send(world, 1)
    // Without a list of items the record is still sent, with an empty JSON list in place of the
    // items.
    expect(await records(world)).toMatchObject([{ cleanItem: '[]' }])

    await retry.click()
    await button('公厕').click()
    await confirm()
    await page.getByRole('checkbox', { name: '地面消毒' }).click()
    await button('中转站').click()
    await confirm()
    await take()
    await send(world, 2)
    // Looked up by its content, as the earlier record is the one with the empty list. Its items
    // are those of the station, and none may carry the tick set for the toilet.
    const record = (await records(world)).find(({ cleanItem }) => cleanItem !== '[]')
    expect(record).toMatchObject({ assetTypeName: '中转站' })
    expect(record!.cleanItem).not.toContain('"checked":1')
  })
})
