import { mentionFailure } from '@/common/failure'
import type { State } from '@/common/record'
import { noteChange } from '@/composables/changes'
import { APICourse, type Course } from '@/network/apis/course'
import type { Id } from '@/store'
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

/** The last report of each course. */
const lastReports = new Map<string, Promise<void>>()
const keyOf = ({ taskId, courseId }: Pick<Course, 'taskId' | 'courseId'>) => `${taskId}/${courseId}`

/** Reports of a course arrive in the order in which they were made: a late one takes no newer progress back. */
export function reportProgress(progress: CourseProgress) {
  const report = { ...progress, ...myself() }
  const key = keyOf(progress)
  const sent = (lastReports.get(key) ?? Promise.resolve())
    .then(() => APICourse.trainCourseProgress(report))
    .then(noteChange, mentionFailure)
  lastReports.set(key, sent)
}

/** A course as it is stored now: lists may have been open for long, and what was last watched may still be on its way. */
export async function storedCourse(course: Course): Promise<Course> {
  await lastReports.get(keyOf(course))
  const { data } = await APICourse.trainCourseList({ pageNo: 1, pageSize: 100, id: course.taskId, ...myself() })
  return data?.list?.find(({ id }) => id === course.id) ?? course
}
