import type { Id } from '@/store'
import { get, post, put, type Rows } from './operation'

/** Announces a training task (type 1) or an exam (type 2): its `id` is theirs, so several notices can share one. */
export interface CourseNotice {
  id: Id
  type?: number
  title?: string
  taskName?: string
  startTime?: string
  remark?: string
  isRead?: number
  /** How the training task stands. */
  status?: number
}

/** What there is to learn, and how much of it somebody has watched. */
export interface Lesson {
  id: Id
  /** Study hours. */
  courseTime?: number
  /** The length of the video and what has been watched of it, in seconds. */
  fileTime?: number
  finishTime?: number
  imgId?: Id
}

export interface CourseTask extends Lesson {
  taskName?: string
  status?: number
}

export interface Course extends Lesson {
  taskId: Id
  courseId: Id
  courseName?: string
  /** Where the next visit resumes, in seconds. */
  playTime?: number
  url?: string
  isMustLearn?: number
  /** HTML. */
  remark?: string
}

export interface ExamRow {
  id: Id
  examName?: string
  isMustExam?: number
  status?: number
  score?: number
  examPassScore?: number
}

export interface Question {
  id: Id
  questionType?: number
  /** HTML. */
  questionName?: string
  /** The texts of the options A to D as JSON, by `questionA` to `questionD`. */
  questionOption?: string
}

export interface Exam extends Pick<ExamRow, 'id' | 'examName' | 'isMustExam' | 'status'> {
  startTime?: string
  endTime?: string
  userCount?: number
  finishUserCount?: number
  examCount?: number
  examScore?: number
  /** Minutes. */
  examTime?: number
  myScore?: number
  /** HTML. */
  remark?: string
  examDetailQuestionVOList?: Question[]
}

export interface ExamResult {
  examName?: string
  score?: number
  status?: string | number
}

/** Courses and exams. */
export const APICourse = {
  home: get<Rows<CourseNotice>>('/app-api/app-safe/exam-task/notice-page'),
  msgRead: put('/app-api/app-safe/exam-task/update-notice-state'),
  trainList: get<Rows<CourseTask>>('/app-api/app-safe/exam-task/get-course-page'),
  trainCourseList: get<Rows<Course>>('/app-api/app-safe/exam-task/get-course-detail'),
  trainCourseProgress: post('/app-api/app-safe/exam-task/create-course'),
  testList: get<Rows<ExamRow>>('/app-api/app-safe/exam-task/get-exam-page'),
  testDetail: get<Exam>('/app-api/app-safe/exam-task/get-exam-detail'),
  testSubmit: post<ExamResult>('/app-api/app-safe/exam-task/submit-exam'),
}
