import { ref } from 'vue'
import { mentionFailure } from '@/common/failure'
import type { State } from '@/common/record'
import { noteChange } from '@/composables/changes'
import { storage } from '@/device'
import { APICourse, type Course } from '@/network/apis/course'
import { networkEnve } from '@/network/config'
import { inCompany, type RequestError } from '@/network/request'
import { ownStaffId, store, type Id } from '@/store'
import { myself } from './myself'

/** How far somebody is, by the share that they have watched. Once its task is over (3) it stays unfinished. */
export function progressState(share: number, taskStatus?: number | string): State {
  if (share >= 1) return { type: 1, title: '已完成' }
  const isUnderWay = share > 0 && Number(taskStatus) !== 3
  return { type: 5, title: isUnderWay ? `学习中${Math.round(100 * share)}%` : '未完成' }
}

interface CourseProgress {
  taskId: Id
  courseId: Id
  /** 3 has been watched to its end, 2 has not. */
  status: 2 | 3
  /** What has been watched, and where the next visit resumes, in seconds. */
  courseTime: number
  playTime: number
}

type Report = CourseProgress & ReturnType<typeof myself>

/**
 * The ends of courses that the platform has not confirmed: who has watched a training in a hole of the network need not
 * watch it again. They are kept for each user of each server, also when somebody else signs in.
 */
interface End {
  user: string
  /** The one that was chosen then; ends of earlier versions have none. */
  company?: Id
  key: string
  report: Report
}
const shelf = 'watchedEnds'
/** Counts what is put there and taken away: lists show it. */
const version = ref(0)
const ends = () => (version.value, storage.own<End[]>(shelf) ?? [])
function keep(list: End[]) {
  storage.keep(shelf, list)
  version.value++
}
const owner = () => `${networkEnve.baseURL().basic} ${ownStaffId()}`
const ownEnds = () => ends().filter(({ user }) => user === owner())

const forgetEnd = (user: string, key: string) => keep(ends().filter((end) => end.user !== user || end.key !== key))

/** The last report of each course. */
const lastReports = new Map<string, Promise<void>>()
const keyOf = ({ taskId, courseId }: Pick<Course, 'taskId' | 'courseId'>) => `${taskId}/${courseId}`

const coursesOf = async (taskId: Id) =>
  (await APICourse.trainCourseList({ pageNo: 1, pageSize: 100, id: taskId, ...myself() })).data?.list ?? []

/** Whoever has watched it to its end on another phone is not put back by this one. */
async function isFinished({ taskId, courseId }: CourseProgress) {
  const courses = await coursesOf(taskId).catch(() => [])
  const { finishTime, fileTime } = courses.find((course) => String(course.courseId) === String(courseId)) ?? {}
  return Number(fileTime) > 0 && Number(finishTime) >= Number(fileTime)
}

/** Reports of a course arrive in the order in which they were made: a late one takes no newer progress back. */
function send({ key, company, report }: Omit<End, 'user'>) {
  const user = owner()
  const sent = (lastReports.get(key) ?? Promise.resolve()).then(async () => {
    if (user !== owner()) return
    try {
      if (report.status === 3 || !(await inCompany(company, () => isFinished(report))))
        await inCompany(company, () => APICourse.trainCourseProgress({ ...report }))
      noteChange()
    } catch (error) {
      mentionFailure(error)
      if (!(error as RequestError).isVerdict) return
    }
    if (report.status === 3) forgetEnd(user, key)
  })
  lastReports.set(key, sent)
}

export function reportProgress(progress: CourseProgress, isEnd = false) {
  const end = { company: store.state.companyModel.id, key: keyOf(progress), report: { ...progress, ...myself() } }
  if (isEnd) keep([...ends(), { user: owner(), ...end }])
  send(end)
}

/** Tries again with what has been watched to its end. */
export function reportEnds() {
  for (const end of ownEnds()) send(end)
}

const endOf = (course: Course) => ownEnds().find(({ key }) => key === keyOf(course))?.report

/** What somebody has watched to its end counts for them before the platform knows of it. */
export const withEnd = (course: Course, end = endOf(course)): Course =>
  end ? { ...course, finishTime: end.courseTime, playTime: end.playTime } : course

/** A course as it is stored now: lists may have been open for long, and what was last watched may still be on its way. */
export async function storedCourse(course: Course): Promise<Course> {
  const end = endOf(course)
  if (end) reportEnds()
  else await lastReports.get(keyOf(course))
  return withEnd((await coursesOf(course.taskId)).find(({ id }) => id === course.id) ?? course, end)
}
