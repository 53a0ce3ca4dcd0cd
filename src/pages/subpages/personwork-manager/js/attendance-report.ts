import { periodDays } from '@/common/period'
import type { AttendanceReport } from '@/network/apis/person-manager'
import { store, type Id } from '@/store'

/** What the lists of attendance reports ask for: a day or month, and departments. */
export function reportParams(period: string, deptIds: readonly Id[]) {
  const [beginTime, endTime] = periodDays(period)
  return { companyId: store.state.companyModel.id ?? '', beginTime, endTime, postId: '', deptIds }
}

/** Whole hours; what is left over does not count. */
export const hours = (minutes?: number) => `${Math.floor((minutes ?? 0) / 60)}h`

/** The topmost departments have none above them. */
export const departmentOf = ({ deptInfo }: AttendanceReport) =>
  [deptInfo?.parentName, deptInfo?.name].filter(Boolean).join('/')
