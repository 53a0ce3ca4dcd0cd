import type { WatchSource } from 'vue'
import { useLatest } from '@/composables/use-latest'
import type { Inspector } from '@/network/apis/board'

/** The kinds of inspections: their code, what they are about, and how their figures are headed. */
export const inspectionKinds = [
  { taskType: 2, name: '网格', title: '保洁员网格巡检情况' },
  { taskType: 3, name: '公厕', title: '公厕巡检情况' },
  { taskType: 4, name: '中转站', title: '中转站巡检情况' },
  { taskType: 5, name: '垃圾驿站', title: '垃圾驿站巡检情况' },
] as const
export type InspectionKind = (typeof inspectionKinds)[number]['taskType']

/** How many inspections of a kind were done, and how many there were to do. */
export interface InspectionFigures {
  title?: string
  done?: number
  planned?: number
  /** Percent. */
  rate?: number
}

/** The column that says who inspects. */
export const whoColumn = [
  '姓名与部门名称',
  ({ staffName, postName, deptName }: Inspector) => `${staffName ?? ''} ${postName ?? ''}\n${deptName ?? ''}`,
] as const

/** The platform counts first and names the people then; they are asked for also when the count has failed. */
export function useInspections<T>(
  count: () => Promise<InspectionFigures[]>,
  list: () => Promise<T[] | undefined>,
  watched: WatchSource[],
) {
  let counted: Promise<unknown> = Promise.resolve()
  const figures = useLatest(() => {
    const asked = count()
    counted = asked.catch(() => undefined)
    return asked
  }, watched)
  const people = useLatest(async () => {
    const own = counted
    await own
    // When something else has been asked meanwhile, that asks for its people itself.
    return own === counted ? ((await list()) ?? []) : []
  }, watched)
  return { figures, people }
}
