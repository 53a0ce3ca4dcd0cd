import { openPage } from '@/runtime'
import type { Id } from '@/store'
import { isCollection } from './plan-line'

/** What somebody does in their overtime, and with which vehicle. */
export interface Work {
  carNo?: string
  assetId?: Id
  /** A code of `asset_info-use_purpose`. */
  type?: Id
  /** The collection points or road sections. */
  ids: readonly Id[]
}

/** Shows on a map where somebody works. */
export function openPlaces({ type, ids }: Work) {
  if (isCollection(type)) openPage('/pages/subpages/car-manager/overtime-manager/overtime-point', { ids })
  else {
    const page = '/pages/subpages/car-manager/car-scheduling-plan/add-scheduling-line-detail'
    openPage(page, { ids, type: 1, prePageForm: { workType: type } })
  }
}
