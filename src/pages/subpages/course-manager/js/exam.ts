import { hasValue } from '@/common/js/util'
import { statesOf } from '@/common/record'
import { readReference } from '@/common/reference'
import type { ExamRow, Question } from '@/network/apis/course'

/** Handed in and marked: there is a score, and nothing more to do. */
export const isDone = ({ status }: Pick<ExamRow, 'status'>) => Number(status) === 3

export const examState = statesOf('safe_exam_record_status', { 2: 2, 3: 1, other: 5 }, '未知')

export const isMultiple = ({ questionType }: Question) => Number(questionType) === 3

/** What a question lets choose from; one whose options cannot be read has none. */
export function optionsOf({ questionType, questionOption }: Question): { id: number; title: string }[] {
  const isTrueOrFalse = Number(questionType) === 2
  const texts = isTrueOrFalse ? { questionA: '正确', questionB: '错误' } : readReference(questionOption)
  return [...'ABCD'].flatMap((letter, index) => {
    const text = (texts as Record<string, unknown>)[`question${letter}`]
    return hasValue(text) ? { id: index + 1, title: `${letter}.${String(text)}` } : []
  })
}
