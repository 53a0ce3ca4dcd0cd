import type { Loadable } from '@/composables/use-latest'
import type { InspectionCount } from '@/network/apis/person-manager'

/** The kinds of inspection that have a tab of their own, in their order. */
export const taskKinds = [
  { title: '人员网格', taskType: 2 },
  { title: '公厕', taskType: 3 },
  { title: '中转站', taskType: 4 },
  { title: '垃圾驿站', taskType: 5 },
]

export const tabOf = (taskType: number) => taskKinds.findIndex((kind) => kind.taskType === taskType)

/** Their titles, each over how many of its tasks are done. */
export const countedTitles = (counts: Loadable & { data?: InspectionCount[] }) =>
  taskKinds.map(({ title, taskType }) => {
    const { inspectionNum = 0, planNum = 0 } = counts.data?.find((count) => count.taskType === taskType) ?? {}
    return `${title}\n${counts.answered ? `${inspectionNum}/${planNum}` : '--'}`
  })
