import { statesOf } from '@/common/record'

export const resultDict = 'asset_inventory_detail_inventory_status'
export const wayDict = 'asset_inventory_detail_way'

/** How a stock-taking task stands. */
export const inventoryTaskStatusInfo = statesOf(
  'asset_inventory_info_inventory_status',
  { 3: 3, 7: 3, 10: 3, 14: 4 },
  '未知',
)

/** What counting an asset has shown. */
export const inventoryAssetStatusInfo = statesOf(resultDict, { 2: 2, 3: 3 }, '未知')
