import { hasValue } from '@/common/js/util'
import { scanToOpen } from '@/composables/scan-for'
import { APIAsset, type InventoryDetail } from '@/network/apis/asset'
import { choose, openPage } from '@/runtime'
import type { Id } from '@/store'

const form = '/pages/subpages/asset-manager/asset-inventory-submit/asset-inventory-submit'

/** Opens the form that counts an asset. */
export const countByHand = (data: InventoryDetail) => openPage(form, { data, way: 1 })

/** The asset of a task that carries a card; with task 0 that of any task. */
export async function assetOfCard(taskId: Id, cardNo: string) {
  const { data } = await APIAsset.scanAssetInfo({ taskId, cardNo })
  return hasValue(data?.assetId) ? data : undefined
}
export const unknownCard = '未获取到资产信息'

/** Scans a card and opens the form for the asset that carries it, whichever of the task it is. */
export async function countByCard(taskId: Id) {
  const data = await scanToOpen((cardNo) => assetOfCard(taskId, cardNo), unknownCard)
  if (data) openPage(form, { data, way: 2 })
}

/** Opens the form for the asset that carries a card, whatever task it belongs to; true once it has been counted. */
export const countCard = (code: string) => choose<true>(form, { way: 2, code }, 'refreshList')
