/*
 * Follows a driver through notices, video courses and exams, and checks both what the pages show
 * and which reports reach the simulated platform. In the course tests a video really plays: a test
 * waits for its currentTime, leaves with pressBack and reads the create-course requests. In the
 * exam tests openPaper prepares a partly answered paper, which is then ended by button or by
 * clock, with its submission refused, unanswered or made elsewhere. What the platform has recorded
 * decides whether something counted once, twice or not at all.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { APICourse, type Course } from '@/network/apis/course'
import { openPage, pressBack, topPage } from '@/runtime/stack'
import { ownStaffId, store } from '@/store'
import { button, confirm, openAs, text } from './app'
import { newWorld, sent, until } from './platform'

const home = '/pages/subpages/course-manager'
/**
 * Moves the date forward without waiting. Time limits are reached at once, while timers go on at
 * their real pace and can notice it.
 */
const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)

test('notices that announce the same thing are all shown, and each is read once', async () => {
  const world = newWorld()
  // All 21 notices carry the same id, so rows identified by id alone would collapse into one or be
  // marked as read together.
  for (let number = 1; number <= 21; number++)
    await world.add('course notices', { id: 'exam1', type: 2, title: `第${number}次提醒`, taskName: '同一场考试' })
  await openAs('driver', `${home}/main/main`, {}, world)
  await expect.element(text('第2次提醒')).toBeInTheDocument()
  text('第2次提醒').element().scrollIntoView()
  await text('第1次提醒').click()
  await button('去考试').click()
  await expect.element(button('开始考试')).toBeVisible()
  // One report for the one notice that was tapped. The exam is opened straight from it, without
  // the list of courses being fetched.
  expect(await sent(world, 'update-notice-state')).toMatchObject([{ id: 'exam1', type: 2 }])
  expect(await world.requests('get-course-page')).toHaveLength(0)
})

test('a long name leaves its card room for the mark and the date', async () => {
  const world = newWorld()
  await world.add('course notices', { id: 'exam1', type: 2, title: '夏季高温安全生产与防暑降温专项考试'.repeat(3) })
  await openAs('driver', `${home}/main/main`, {}, world)
  const card = text(/^夏季高温/).first()
  await expect.element(card).toBeVisible()
  const { right } = card.element().closest('.card')!.getBoundingClientRect()
  // Everything next to the title has to end before the card's right edge; a title that refuses to
  // shrink would push the mark and the date out.
  for (const beside of card.element().parentElement!.children)
    expect(beside.getBoundingClientRect().right).toBeLessThan(right)
})

/**
 * Looked up anew at every call, because each opened course brings its own element. After leaving,
 * the result is null despite the type, and tests wait for that.
 */
const video = () => document.querySelector('video')!
const seek = page.getByRole('slider', { name: '播放进度' })

test('a course cannot be skipped; seen to its end it stays finished, however old the list is that it is opened from', async () => {
  const { world } = await openAs('driver', `${home}/train/course-list`, { data: { id: 'task1', status: 2 } })
  await expect.element(text('学习中50%')).toBeVisible()
  await text('路口右转的盲区').click()
  await until(() => expect(video().currentTime).toBeGreaterThan(3))
  await expect.element(seek).not.toBeInTheDocument()
  // Tries to jump close to the end of a video of six seconds. The page has to set it back below 5,
  // and the slider appears only after the video has been watched through.
  video().currentTime = 5.8
  await until(() => expect(video().currentTime).toBeLessThan(5))
  await expect.element(seek).toBeVisible()
  pressBack('phone')
  await until(async () => expect(await world.requests('create-course')).toHaveLength(2))

  // What a list loaded before the end would still hold: 3 of 6 seconds. Opened with it, the course
  // must offer the slider and go on reporting status 3, or the old record would undo the finish.
  const old = { id: 'task1-2', taskId: 'task1', courseId: 'lesson-task1-2', fileTime: 6, finishTime: 3, playTime: 3 }
  openPage(`${home}/train/course-detail`, { data: old, trainStatus: 2 })
  await expect.element(seek).toBeVisible()
  pressBack('phone')
  await until(async () => expect(await world.requests('create-course')).toHaveLength(3))
  for (const report of await sent(world, 'create-course')) expect(report).toMatchObject({ status: 3, courseTime: 6 })
  await expect.element(text('已完成').nth(1)).toBeVisible()
})

test('a course begins again where it was left, though the report of that is late; others do not wait for it', async () => {
  const { world } = await openAs('driver', `${home}/train/course-list`, { data: { id: 'task1', status: 2 } })
  await text('雨天作业与涉水').click()
  await until(() => expect(video().currentTime).toBeGreaterThan(2))
  // The report sent on leaving gets no answer for now. Another course must open regardless, while
  // the same course has to resume from the right place once the report is settled.
  await world.disturb({ path: 'create-course', silent: true, times: 1 })
  pressBack('phone')
  await until(() => expect(video()).toBeNull())
  await text('夜间作业防护').click()
  await expect.element(text('课程描述')).toBeVisible()
  pressBack('phone')
  await until(() => expect(video()).toBeNull())
  await text('雨天作业与涉水').click()
  await world.disturb()
  await expect.element(button('暂停')).toBeVisible()
  // The course was left after second 2. Slightly less is accepted, but a start from 0 is not.
  expect(video().currentTime).toBeGreaterThan(1.9)
})

test('the end of a course that is watched without a network is reported later, and only as the same person', async () => {
  const list = { data: { id: 'task1', status: 2 } }
  const { world } = await openAs('driver', `${home}/train/course-list`, list)
  await text('路口右转的盲区').click()
  await until(() => expect(video().currentTime).toBeGreaterThan(3))
  // Without a number of times the fault lasts until it is lifted, so both reports of this visit
  // fail. The list shows the course as finished all the same.
  await world.disturb({ path: 'create-course', status: 502 })
  await expect.element(seek).toBeVisible()
  pressBack('phone')
  await until(async () => expect(await world.requests('create-course')).toHaveLength(2))
  await expect.element(button(/路口右转的盲区/)).toHaveTextContent('已完成')
  // Nothing is lost with the login, and nobody else is credited with it.
  const kept = localStorage.getItem('device:watchedEnds')!
  await openAs('captain', `${home}/train/course-list`, list, world)
  // The stored ends are put back after signing in, so that the captain's visit really meets the
  // driver's unsent report.
  localStorage.setItem('device:watchedEnds', kept)
  await text('路口右转的盲区').click()
  await expect.element(text('课程描述')).toBeVisible()
  pressBack('phone')
  await openAs('driver', `${home}/train/course-list`, list, world)
  localStorage.setItem('device:watchedEnds', kept)
  // It was watched for another project company than the one that is looked at now.
  store.commit('updateCompanyModel', { id: 2, name: '西城环境服务有限公司' })
  await world.disturb()
  await text('路口右转的盲区').click()
  await expect.element(seek).toBeVisible()
  // An empty list in the storage is the sign that the late report was delivered.
  await until(() => expect(localStorage.getItem('device:watchedEnds')).toBe('[]'))
  const reports = (await sent(world, 'create-course')).filter(({ status }) => status === 3)
  // Only the driver may appear as the one who finished, although the captain opened the same
  // course while the report was waiting.
  expect(new Set(reports.map(({ userId }) => userId))).toEqual(new Set([store.state.loginModel.staffId]))
  // The report carries company 1, under which the video was watched, and not company 2, which is
  // selected when it is finally sent.
  expect((await world.requests('create-course')).pop()!.headers['company-id']).toBe('1')
})

test('a course that was finished on another phone stays finished when it is left on this one', async () => {
  const { world } = await openAs('driver', `${home}/train/course-list`, { data: { id: 'task1', status: 2 } })
  await text('雨天作业与涉水').click()
  await until(() => expect(video().currentTime).toBeGreaterThan(1))
  const [course] = (await world.records<Course>('courses')).filter(({ courseName }) => courseName === '雨天作业与涉水')
  const { taskId, courseId, fileTime } = course!
  const { staffId: userId } = store.state.loginModel
  // Plays the part of the other phone: reports the course as finished behind the back of the open
  // page.
  await APICourse.trainCourseProgress({ taskId, courseId, userId, status: 3, courseTime: fileTime, playTime: fileTime })
  pressBack('phone')
  await until(() => expect(video()).toBeNull())
  await world.calm()
  // The one request is the call made above. Leaving the page must not add its own shorter
  // progress, which would stand after the finish.
  expect(await world.requests('create-course')).toHaveLength(1)
})

test('a video that breaks off goes on where it was', async () => {
  const { world } = await openAs('driver', `${home}/train/course-list`, { data: { id: 'task1', status: 2 } })
  await text('雨天作业与涉水').click()
  await until(() => expect(video().currentTime).toBeGreaterThan(2.6))
  // Imitates a broken stream by firing the event at the element. After the retry playback has to
  // continue, and the reported playTime shows that it did not begin at 0.
  video().dispatchEvent(new Event('error'))
  await button(/点击重试/).click()
  await expect.element(button('暂停')).toBeVisible()
  pressBack('phone')
  await until(async () => expect(await world.requests('create-course')).toHaveLength(1))
  const [report] = await sent(world, 'create-course')
  expect(report!.playTime).toBeGreaterThan(2)
})

test('what was watched stays watched when the platform does not say how long the video is', async () => {
  const world = newWorld()
  // Sixty paragraphs make the description long enough to scroll, which the check on the video's
  // place needs.
  const remark = `${'<p>检查车辆</p>'.repeat(60)}<p>最后一项</p>`
  await world.add('courses', { id: 'own', taskId: 'task1', courseId: 'own', courseName: '没有时长', remark })
  await openAs('driver', `${home}/train/course-list`, { data: { id: 'task1', status: 2 } }, world)
  await text('没有时长').click()
  await expect.element(seek).toBeVisible()
  // The video stays in sight while its description is read.
  text('最后一项').element().scrollIntoView()
  await expect.element(text('最后一项')).toBeInViewport()
  await expect.element(seek).toBeInViewport()
  // Goes back to second 1 after the end. The report on leaving must still say finished with 6
  // seconds, a length that can only come from the video itself, as the record has none.
  video().currentTime = 1
  await until(() => expect(video().seeking).toBe(false))
  pressBack('phone')
  await until(async () => expect(await world.requests('create-course')).toHaveLength(2))
  for (const report of await sent(world, 'create-course')) expect(report).toMatchObject({ status: 3, courseTime: 6 })
})

/** An exam of its own, of which the paper is opened. */
async function openPaper(examTime?: number) {
  // Only Date is replaced. With faked timers as well, the page's countdown and the waiting of the
  // tests would stand still.
  vi.useFakeTimers({ toFake: ['Date'] })
  const world = newWorld()
  // Serves two of the questions. q4 gets a lone brace instead, which is no valid JSON, so the
  // paper has to cope with a question that shows no options.
  const options = JSON.stringify({ questionA: '甲', questionB: '乙', questionC: '丙' })
  await world.add('exams', {
    id: 'own',
    examName: '测验',
    isMustExam: 1,
    examTime,
    examPassScore: 60,
    questions: [
      { id: 'q1', questionType: 3, questionName: '<b>多选</b>', questionOption: options, right: '1,3' },
      { id: 'q2', questionType: 1, questionName: '单选', questionOption: options, right: '2' },
      { id: 'q3', questionType: 2, questionName: '判断', right: '1' },
      { id: 'q4', questionType: 1, questionName: '没有选项', questionOption: '{', right: '1' },
    ],
  })
  await openAs('driver', `${home}/test/test-detail`, { data: { id: 'own' } }, world)
  await button('开始考试').click()
  // B is tapped twice and so ends unchosen. C and A remain, and the answer lists them in the order
  // of the options, "1,3", not in that of the taps. In the single choice that follows, B replaces
  // A.
  for (const option of ['C.丙', 'B.乙', 'A.甲', 'B.乙']) await text(option).click()
  await button('下一题').click()
  for (const option of ['A.甲', 'B.乙']) await text(option).click()
  return world
}
/**
 * Unanswered questions are handed in with an empty value. Two of four are right, which gives the
 * 50 points expected below.
 */
const answers = [
  { id: 'q1', value: '1,3' },
  { id: 'q2', value: '2' },
  { id: 'q3', value: '' },
  { id: 'q4', value: '' },
]

/**
 * Expects the paper at q2, where openPaper leaves it. Waiting for q3 in between keeps the second
 * tap from falling on the old question.
 */
async function toLastQuestion() {
  await button('下一题').click()
  await expect.element(text('A.正确')).toBeVisible()
  await button('下一题').click()
  await expect.element(text('没有选项')).toBeVisible()
}

test('time that runs out while "交卷" asks closes the question and hands the paper in, once', async () => {
  const world = await openPaper(30)
  await toLastQuestion()
  await button('交卷').click()
  await expect.element(text('是否交卷？')).toBeVisible()
  // One minute of the 30 is left, so the question stays open. The next minute ends the time and
  // must close it without a tap.
  pass(29)
  await expect.element(text(/^00:00:\d\d$/)).toBeVisible()
  await expect.element(text('是否交卷？')).toBeVisible()
  pass(1)
  await expect.element(text('恭喜您完成')).toBeVisible()
  await expect.element(text('是否交卷？')).not.toBeInTheDocument()
  await expect.element(text('50分')).toBeVisible()
  expect(await sent(world, 'submit-exam')).toMatchObject([{ taskId: 'own', examResult: answers }])
  await button('返回首页').click()
  await expect.element(text('我的分数')).toBeVisible()
  await expect.element(button('开始考试')).not.toBeInTheDocument()
})

test('a paper whose time ends without a connection keeps its answers and is handed in when there is one', async () => {
  const world = await openPaper(30)
  await world.disturb({ path: 'submit-exam', status: 503, times: 1 })
  // The time runs out while the app is in the background. The paper is locked from then on, but
  // its answers have to be kept for another attempt.
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
  pass(31)
  await expect.element(text(/服务器不可用/)).toBeVisible()
  await expect.element(button('交卷')).toBeVisible()
  await expect.element(page.getByRole('radio', { name: 'A.甲' })).toBeDisabled()
  // The return of the network sends the paper again by itself. Both attempts carry the same
  // answers, and one result is recorded.
  dispatchEvent(new Event('online'))
  await expect.element(text('恭喜您完成')).toBeVisible()
  const papers = await sent(world, 'submit-exam')
  expect(papers.map(({ examResult }) => examResult)).toEqual([answers, answers])
  expect((await world.records('exam results')).filter(({ taskId }) => taskId === 'own')).toHaveLength(1)
})

test('a paper whose time ends after the login has is handed in when the same person has signed in again', async () => {
  const world = await openPaper(30)
  store.commit('logout', true)
  await until(() => expect(topPage.value?.path).toBe('/pages/login/login'))
  // The time ends while the login page is on top. The paper beneath cannot be sent until the same
  // person is back, and then goes out without another tap.
  pass(31)
  await button('确定').click()
  await button('驾驶员').click()
  await button(/^登/).click()
  await expect.element(text('恭喜您完成')).toBeVisible()
  expect((await world.records('exam results')).filter(({ taskId }) => taskId === 'own')).toHaveLength(1)
})

test('a paper that has arrived though its answer was lost is not handed in again; without a duration no time runs', async () => {
  const world = await openPaper()
  pass(600)
  await toLastQuestion()
  await expect.element(text(/答题倒计时/)).not.toBeInTheDocument()
  const ask = window.fetch
  let isLost = false
  // Lets the submission through and throws its answer away, once. Unlike a refusal by the
  // platform, the paper has been recorded here, but the page sees a failed connection.
  vi.spyOn(window, 'fetch').mockImplementation(async (...request) => {
    const answer = await ask(...request)
    if (isLost || !String(request[0]).includes('submit-exam')) return answer
    isLost = true
    throw new TypeError('Failed to fetch')
  })
  await button('交卷').click()
  await confirm()
  await until(() => expect(isLost).toBe(true))
  await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
  await button('交卷').click()
  await expect.element(text('恭喜您完成')).toBeVisible()
  await expect.element(text('50分')).toBeVisible()
  // The second tap finds the recorded result and shows it; sending again would have made this two.
  expect(await sent(world, 'submit-exam')).toHaveLength(1)
})

test('a paper that was handed in on another phone meanwhile is not handed in again', async () => {
  const world = await openPaper()
  await toLastQuestion()
  // Hands in an empty paper for the same person from elsewhere. The single request counted below
  // is this one, so the open page asked before it sent anything.
  await APICourse.testSubmit({ taskId: 'own', examResult: [], userId: ownStaffId() })
  await button('交卷').click()
  await confirm()
  await expect.element(text('您已经交卷')).toBeVisible()
  expect(await sent(world, 'submit-exam')).toHaveLength(1)
})
