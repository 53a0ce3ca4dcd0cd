import { get, post, put } from './operation'

/** Courses and exams. */
export const APICourse = {
  home: get('/app-api/app-safe/exam-task/notice-page'),
  msgRead: put('/app-api/app-safe/exam-task/update-notice-state'),
  trainList: get('/app-api/app-safe/exam-task/get-course-page'),
  trainCourseList: get('/app-api/app-safe/exam-task/get-course-detail'),
  trainCourseProgress: post('/app-api/app-safe/exam-task/create-course'),
  testList: get('/app-api/app-safe/exam-task/get-exam-page'),
  testDetail: get('/app-api/app-safe/exam-task/get-exam-detail'),
  testSubmit: post('/app-api/app-safe/exam-task/submit-exam'),
}
