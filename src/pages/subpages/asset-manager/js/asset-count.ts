import { reactive } from 'vue'
import { filled } from '@/common/js/util'
import { uploadPhotos, type Photo } from '@/composables/photos'
import { APIAsset, type InventoryDetail } from '@/network/apis/asset'
import type { Params } from '@/network/request'
import type { Id } from '@/store'
import { partToSend, type Part } from './parts'
import { photoGroups } from './photo-groups'

const stored = (ids: Id[] = []): Photo[] => ids.map((id) => ({ id }))

/** The count of an asset as it begins: as it should be, where the user stands; the rest is as it was last known. */
export const beginCount = (asset: InventoryDetail, way: Id) =>
  reactive({
    asset,
    form: {
      id: asset.id,
      inventoryId: asset.inventoryId,
      assetId: asset.assetId,
      assetStatus: asset.assetStatus ?? 2,
      inventoryStatus: '4' as Id,
      way,
      useDeptId: asset.useDeptId,
      useDeptName: asset.useDeptName,
      useUserId: asset.useUserId,
      useUserName: asset.useUserName,
      useHeadId: asset.useHeadId,
      useHeadName: asset.useHeadName,
      afterAreaId: asset.afterAreaId,
      afterAreaName: asset.afterAreaName,
      address: '',
      feedback: asset.feedback ?? '',
      num: asset.assetNum ?? 0,
      remark: asset.remark ?? '',
    },
    photos: {
      identificationImg: stored(asset.identificationImg),
      empUserImg: stored(asset.empUserImg),
      assetOverviewImg: stored(asset.assetOverviewImg),
    },
    // Its parts, too: what an earlier count has found is no result of this one.
    parts: (asset.childRespVOList ?? []).map((part): Part => ({ ...part, isDefault: undefined })),
  })
export type AssetCount = ReturnType<typeof beginCount>

export const isComplete = ({ form, photos }: AssetCount) =>
  filled(form, [
    ...(['assetStatus', 'inventoryStatus', 'way', 'num', 'address'] as const),
    ...(['useDeptId', 'useUserId', 'useHeadId', 'afterAreaId'] as const),
  ]) && photoGroups.every(({ field }) => photos[field].length)

const isCounted = ({ inventoryStatus }: InventoryDetail) => Number(inventoryStatus) !== 1

/** Whoever counts an asset again has seen what was found; nobody else means to replace what a colleague has found. */
export async function isUncounted({ asset }: AssetCount) {
  if (isCounted(asset)) return undefined
  const { inventoryId, assetInfoCode, assetInfoName } = asset
  const question = { pageNo: 1, pageSize: 100, appState: 1, inventoryId, key: assetInfoCode || assetInfoName }
  const found = (await APIAsset.inventoryAssetList(question)).data?.list ?? []
  return !found.some((one) => String(one.id) === String(asset.id) && isCounted(one))
}

/** The names are only there to be read. */
export async function sendCount({ form, photos, parts }: AssetCount) {
  const pictures: Params = {}
  for (const { field } of photoGroups) pictures[field] = await uploadPhotos(photos[field])
  const childRespVOList = await Promise.all(parts.map((part) => partToSend(part, form.way)))
  const count = Object.fromEntries(Object.entries(form).filter(([field]) => !field.endsWith('Name')))
  return APIAsset.inventoryAssetSubmit({ ...count, ...pictures, childRespVOList })
}
