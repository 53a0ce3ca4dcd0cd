import { $util } from '@/common/js/util'
import { figure } from '@/components/detail/figures'

interface Planned {
  totalPlanWorkTime?: number
}

/** What is measured against a plan says nothing where there was none. */
export const planned = ({ totalPlanWorkTime }: Planned, value: unknown, unit: string) =>
  $util.keepTwoDecimal(totalPlanWorkTime) > 0 ? figure(value, unit) : '--'
