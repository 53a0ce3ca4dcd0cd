import { splitIds } from '@/common/reference'
import type { UsualWork } from '@/network/apis/person-manager'
import { openPage } from '@/runtime'
import type { Id } from '@/store'

/** The grids and sites in which somebody works. The customer's edition knows grids alone. */
export interface WorkRange {
  gridIdArr: Id[]
  sanitationIdArr: Id[]
}

/** What the chooser of ranges answers; it knows the names of what was ticked there. */
export interface RangeAnswer extends WorkRange {
  gridNameArr: string[]
  sanitationNameArr: string[]
}

export const readRange = ({ gridIds, sanitationIds }: { gridIds?: string; sanitationIds?: string }): WorkRange => ({
  gridIdArr: splitIds(gridIds),
  sanitationIdArr: splitIds(sanitationIds),
})

/** Where somebody works unless told otherwise: as in their last plan, or else in their own grids. */
export const usualRange = ({ lastScheduleGridIds, lastScheduleSanitationIds, gridIds }: UsualWork) =>
  lastScheduleGridIds || lastScheduleSanitationIds
    ? readRange({ gridIds: lastScheduleGridIds, sanitationIds: lastScheduleSanitationIds })
    : readRange({ gridIds })

/** What a range is made of: grids, and sites of three kinds. */
export const rangeTabs = ['人员网格', '公厕', '中转站', '垃圾驿站']
export const siteTypes = [13, 10, 9]

const home = '/pages/subpages/personwork-manager'

/** Shows a work range on a map. */
export const openRange = (range: WorkRange, isGridOnly: boolean) =>
  isGridOnly
    ? openPage(`${home}/scheduling-plan-grid/scheduling-plan-grid`, { gridIds: range.gridIdArr.join() })
    : openPage(`${home}/scheduling-plan/scheduling-work-range-map`, { data: range })
