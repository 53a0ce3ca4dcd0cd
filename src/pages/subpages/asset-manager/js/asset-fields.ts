/*
 * Turns a scanned asset into titled groups of label and text, following the field list of its
 * template. The template decides which fields appear and in which order, while `valueOf` decides
 * how each one reads: by a name held beside the id, as yes or no, through a dictionary, or as
 * plain text.
 */
import { dictTypes, getSystemDictText } from '@/common/js/dictionary'
import { textOf } from '@/common/reference'
import type { ScannedAsset } from '@/network/apis/asset'
import type { FieldTemplate } from '@/network/apis/car'

const dicts: Record<string, string> = {
  powerType: dictTypes.carPowerType,
  unitId: dictTypes.assetUnit,
  moveAttId: dictTypes.masterAssetTypeAssetMoveType,
  fromId: dictTypes.assetOrigionType,
}
const flags = ['fileReadyFlag', 'invoiceFlag', 'plateFlag']
/** The asset names those to whom it only refers otherwise. */
const names: Record<string, string> = {
  belongOrgId: 'belongOrgName',
  empCompanyId: 'empCompanyName',
  empOrgId: 'empOrgName',
}

function valueOf(asset: ScannedAsset, field: string): string {
  // A missing value and 0 both become an empty text here, so a flag that was never set reads 否.
  const value = asset[names[field] ?? field] || ''
  if (flags.includes(field)) return Number(value) === 1 ? '是' : '否'
  if (dicts[field]) return getSystemDictText(dicts[field], value)
  return textOf(value)
}

/** An asset as its type lays it out: what it is (1) before what it cost (3). */
export function fieldGroups(asset: ScannedAsset, { fieldConfigs = [] }: FieldTemplate) {
  const own = [
    ['资产编码', asset.code],
    ['资产类型', asset.assetTypeName],
  ] as const
  return [1, 3].flatMap((category) => {
    const fields = fieldConfigs.filter(({ fieldCategory }) => Number(fieldCategory) === category)
    // A category without fields gives no group at all; for category 1 the code and type rows go
    // with it.
    if (!fields.length) return []
    const rows = fields.map(({ fieldName, fieldCode = '' }) => [fieldName, valueOf(asset, fieldCode)] as const)
    const title = getSystemDictText('asset_template_category', category)
    return { title, rows: category === 1 ? [...own, ...rows] : rows }
  })
}
