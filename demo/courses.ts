/*
 * Fills the demo world with safety training and exams, then answers the app's requests about them.
 * The filling step reads the staff table to give people progress and results, so staff must be in
 * the world before it runs. The routes keep no state of their own: they read the world's tables on
 * each request and join tasks, courses and exams with the rows of the user named in the request's
 * userId. Watching a course or handing in an exam writes a row back, and later answers are worked
 * out from it.
 */
import { pageOf, sum } from './engine.ts'
import type { Table } from './tables.ts'
import { date, day } from './times.ts'
import { Refusal, type Call, type Row, type Routes, type World } from './world.ts'

/**
 * The order matters: flattened, the courses get the places 0 to 3 (task1), 4 and 5 (task2) and 6
 * (task3), and the first progress of the staff refers to them by these places.
 */
const tasks = [
  {
    id: 'task1',
    taskName: '驾驶员年度安全培训',
    status: 2,
    courses: [
      ['出车前的安全检查', '绕车一周，看<b>轮胎、灯光、刹车</b>和油水，发现问题先报修再出车。'],
      ['路口右转的盲区', '大车右转前停车瞭望，确认右侧没有行人和非机动车。'],
      ['雨天作业与涉水', '降低车速，加大车距；积水超过轮毂一半时不要通过。'],
      ['夜间作业防护', '开启警示灯，穿反光衣，下车作业先摆放锥桶。'],
    ],
  },
  {
    id: 'task2',
    taskName: '急救与灭火专题',
    status: 1,
    courses: [
      ['中暑与冻伤的急救', '中暑者移到阴凉处，补充淡盐水；冻伤处用温水复温，不要揉搓。'],
      ['车载灭火器的使用', '拔掉保险销，站在上风处，对准火焰根部喷射。'],
    ],
  },
  {
    id: 'task3',
    taskName: '新员工入职安全教育',
    status: 3,
    courses: [['岗位安全须知', '上岗前确认工具完好，防护用品穿戴齐全。']],
  },
]

/**
 * The same codes as safe_question_type in the dictionary.
 */
const [single, trueOrFalse, multiple] = [1, 2, 3]
/** Each with the numbers of the right options. */
const questions: [type: number, name: string, right: string, ...options: string[]][] = [
  [single, '车辆起步前首先应当？', '2', '鸣笛', '绕车检查', '打开音响', '直接起步'],
  [trueOrFalse, '作业车辆在路边停车时，必须开启警示灯。', '1'],
  [multiple, '下车清扫时应当穿戴或摆放哪些？', '1,3', '反光衣', '拖鞋', '锥桶', '耳机'],
  [single, '大型车辆右转时，最危险的位置是？', '3', '车头正前方', '左侧车门旁', '右侧盲区', '车尾后方 50 米'],
  [trueOrFalse, '疲劳时喝一杯咖啡就可以继续驾驶。', '2'],
  [multiple, '发生事故后应当先做什么？', '1,2,4', '停车并开双闪', '抢救伤员', '离开现场', '报警并上报车队'],
  [single, '灭火器压力表的指针应在哪个区域？', '2', '红色', '绿色', '黄色', '都可以'],
  [trueOrFalse, '压缩箱运行时可以伸手取出卡住的垃圾。', '2'],
  [single, '同伴中暑倒地，应当先把他？', '1', '移到阴凉处', '留在原地', '扶着继续走', '送回家'],
  [multiple, '涉水路段应当注意什么？', '1,2', '先看水深', '低速匀速通过', '加速冲过', '中途换挡'],
]

/**
 * An exam takes the first `count` entries of `questions`, so exams share questions, and a count
 * above the ten there would promise more in the remark than the exam holds. exam3 has no examTime.
 */
const exams = [
  { id: 'exam1', examName: '驾驶员安全知识考试', isMustExam: 1, examTime: 30, count: 10 },
  { id: 'exam2', examName: '道路作业防护考试', isMustExam: 1, examTime: 20, count: 5 },
  { id: 'exam3', examName: '消防知识测验', isMustExam: 0, count: 4 },
  { id: 'exam4', examName: '急救知识测验', isMustExam: 0, examTime: 10, count: 5 },
]

export function fillCourses(world: World) {
  world.fill(
    'course tasks',
    tasks.map(({ courses, ...task }) => ({ ...task, courseTime: courses.length })),
  )
  // Ids are built from the task and the position, such as task1-2 with courseId lesson-task1-2, so
  // reordering the courses of a task changes which lesson an id means. The first two courses of a
  // task are compulsory.
  const courses = tasks.flatMap(({ id: taskId, courses }) =>
    courses.map(([courseName, remark], index) => ({
      id: `${taskId}-${index + 1}`,
      taskId,
      courseId: `lesson-${taskId}-${index + 1}`,
      courseName,
      courseTime: 1,
      fileTime: 6,
      isMustLearn: index < 2 ? 1 : 0,
      remark: `<p>${remark}</p>`,
    })),
  )
  world.fill('courses', courses)
  // The dates move with today: the first exam opened 4 days ago and ends in 10 days, the fourth
  // opened yesterday and ends in 13. Options become JSON text with the keys questionA to
  // questionD, so a question can have four at most; a true-or-false question has none and gets an
  // empty object.
  world.fill(
    'exams',
    exams.map(({ count, ...exam }, index) => ({
      ...exam,
      examPassScore: 60,
      startTime: `${date((index - 4) * day)} 08:00:00`,
      endTime: `${date((10 + index) * day)} 18:00:00`,
      remark: `<p>共 ${count} 题，满分 100 分，<b>60 分</b>合格。请独立完成。</p>`,
      questions: questions.slice(0, count).map(([questionType, questionName, right, ...options], number) => ({
        id: `${exam.id}-${number + 1}`,
        questionType,
        questionName,
        right,
        questionOption: JSON.stringify(Object.fromEntries(options.map((text, at) => [`question${'ABCD'[at]}`, text]))),
      })),
    })),
  )

  // Everybody has begun to learn, and has one exam behind them.
  const watch = (userId: string, place: number, seconds: number) => {
    // `place` counts through the flattened courses. 6 seconds is the whole fileTime of a course,
    // hence status 3; fewer give status 2.
    const { taskId, courseId } = courses[place]!
    return { taskId, courseId, userId, status: seconds === 6 ? 3 : 2, courseTime: seconds, playTime: seconds }
  }
  const staff = world.table('staff')
  world.fill(
    'course progress',
    staff.flatMap(({ id }) => [watch(id, 0, 6), watch(id, 1, 3), watch(id, 6, 2)]),
  )
  // Places 0, 3, 6 and so on in the staff list get 40 points, below the pass mark of 60, the
  // others 80. Places 3, 5, 7 and so on have also passed exam1, which they therefore can't hand in
  // again.
  world.fill(
    'exam results',
    staff.flatMap(({ id: userId }, index) => [
      { taskId: 'exam4', userId, score: index % 3 ? 80 : 40 },
      // Those who can sign in still have the others to take.
      ...(index > 2 && index % 2 ? [{ taskId: 'exam1', userId, score: 90 }] : []),
    ]),
  )

  const announce = (type: number, title: string, { id, name, status }: Row, age: number) => ({
    id,
    type,
    title,
    taskName: name,
    status,
    startTime: date(-age * day),
    remark: `请于${type === 1 ? '两周内看完全部课程' : '截止日期前独立完成答卷'}，如有疑问请联系安全员。`,
  })
  // Tasks and exams name their title differently; bringing both to `name` lets one function
  // announce either. Exams have no status, so their notices carry none.
  const [first, second, third] = tasks.map(({ id, taskName: name, status }) => ({ id, name, status }))
  const [knowledge, protection] = exams.map(({ id, examName: name }) => ({ id, name }))
  world.fill('course notices', [
    announce(2, '考试通知', knowledge!, 0),
    announce(1, '培训通知', first!, 1),
    announce(2, '考试即将截止', protection!, 2),
    announce(1, '培训通知', second!, 5),
    announce(1, '培训已结束', third!, 40),
  ])
}

/**
 * Compares strictly, so a taskId or userId sent as another type than the stored one finds nothing.
 */
const own = (call: Call, table: Table, taskId: unknown) =>
  call.world.every(table).filter((row) => row.taskId === taskId && row.userId === call.params.userId)

/**
 * The courseTime of a progress row is the time watched and goes out as finishTime, while the
 * course's own courseTime stays as it is. Without progress both times are 0.
 */
function showCourse(course: Row, call: Call): Row {
  const progress = own(call, 'course progress', course.taskId).find(({ courseId }) => courseId === course.courseId)
  return {
    url: `${call.address}/server-video/clip.mp4`,
    ...course,
    finishTime: progress?.courseTime ?? 0,
    playTime: progress?.playTime ?? 0,
  }
}

const coursesOf = (taskId: unknown, call: Call) =>
  call.world
    .table('courses')
    .filter((course) => course.taskId === taskId)
    .map((course) => showCourse(course, call))

/**
 * Adds up the courses as the user sees them: with the first progress from above, task1 has a
 * fileTime of 4 × 6 = 24 and a finishTime of 6 + 3 = 9.
 */
function showTask(task: Row, call: Call): Row {
  const courses = coursesOf(task.id, call)
  return { ...task, fileTime: sum(courses, 'fileTime'), finishTime: sum(courses, 'finishTime') }
}

/** How an exam stands for the one who asks. */
function standing(exam: Row, call: Call): Row {
  // One result is enough, as submit-exam refuses a second. Without one the status is 1 and the
  // score stays undefined.
  const result = own(call, 'exam results', exam.id)[0]
  return { status: result ? 3 : 1, score: result?.score }
}

/**
 * Takes `right` out of the questions, so that the answers don't reach the one who is being
 * examined. The list of exams leaves out the questions altogether.
 */
function showExam({ questions, ...exam }: Row, call: Call): Row {
  const { status, score } = standing(exam, call)
  const results = call.world.table('exam results').filter(({ taskId }) => taskId === exam.id)
  return {
    ...exam,
    status,
    myScore: score,
    userCount: call.world.table('staff').length,
    finishUserCount: results.length,
    examCount: questions.length,
    examScore: 100,
    examDetailQuestionVOList: questions.map(({ right: _, ...question }: Row) => question),
  }
}

const home = '/app-api/app-safe/exam-task'

export const courseRoutes: Routes = {
  // `readers` is removed from the answer, so isRead has to look at the stored notice of the same
  // index.
  [`GET ${home}/notice-page`]: ({ world, params }) => {
    const isRead = (notice: Row) => Number(notice.readers?.includes(params.userId) ?? false)
    const notices = world.table('course notices')
    return pageOf(
      notices.map(({ readers: _, ...notice }, index) => ({ ...notice, isRead: isRead(notices[index]!) })),
      params,
    )
  },
  // Notices share their id with a task or exam, so the type is compared too. Reading twice adds
  // the user twice, which isRead doesn't mind.
  [`PUT ${home}/update-notice-state`]({ world, params: { id, type, userId } }) {
    for (const notice of world.table('course notices'))
      if (notice.id === id && notice.type === type) notice.readers = [...(notice.readers ?? []), userId]
    return true
  },
  [`GET ${home}/get-course-page`]: (call) =>
    pageOf(
      call.world.table('course tasks').map((task) => showTask(task, call)),
      call.params,
    ),
  [`GET ${home}/get-course-detail`]: (call) => pageOf(coursesOf(call.params.id, call), call.params),
  // Keeps one progress row per user and course: a later report overwrites the fields it sends, the
  // first one adds the row. Status and times are stored as sent.
  [`POST ${home}/create-course`](call) {
    const { world, params } = call
    const known = own(call, 'course progress', params.taskId).find(({ courseId }) => courseId === params.courseId)
    if (known) Object.assign(known, params)
    else world.add('course progress', params)
    return true
  },
  // The query carries text, so '0' is truthy and selects the optional exams, while a missing or
  // empty value lets every exam through.
  [`GET ${home}/get-exam-page`]: (call) => {
    const { isMustExam } = call.params
    const rows = call.world.table('exams').filter((exam) => !isMustExam || String(exam.isMustExam) === isMustExam)
    return pageOf(
      rows.map(({ questions: _, ...exam }) => ({ ...exam, ...standing(exam, call) })),
      call.params,
    )
  },
  [`GET ${home}/get-exam-detail`]: (call) => showExam(call.world.get('exams', call.params.id), call),
  // The check for an earlier result comes before the scoring, so a refused attempt stores nothing.
  // An answer counts only if its text equals `right` exactly, such as '1,3'; a question left out
  // counts as wrong. With 5 questions, 3 right give 60 and pass; with 4, 2 right give 50 and fail.
  [`POST ${home}/submit-exam`](call) {
    const { world, params } = call
    const { examName, examPassScore, questions } = world.get('exams', params.taskId)
    if (own(call, 'exam results', params.taskId).length) throw new Refusal('您已经交卷，请勿重复提交')
    const right = questions.filter((question: Row) =>
      params.examResult.some(({ id, value }: Row) => id === question.id && value === question.right),
    )
    const score = Math.round((100 * right.length) / questions.length)
    // Storing the params keeps taskId and userId in the row, by which `own` finds it again.
    world.add('exam results', { ...params, score })
    return { examName, score, status: score >= examPassScore ? '合格' : '不合格' }
  },
}
