/*
 * Builds a filled-in request to take over one scanned asset, from the asset itself, the user in
 * the store and that user's department. User and place are written both on the request and on its
 * single asset entry.
 */
import { now } from '@/common/period'
import { readReference } from '@/common/reference'
import type { ScannedAsset } from '@/network/apis/asset'
import { ownDepartment, store, type LoginModel } from '@/store'

/** The request of whoever has scanned an asset: theirs, for this asset, which stays where it is kept. */
export function requestOf({ id, name = '', code = '', assetTypeId, assetTypeName, locatId }: ScannedAsset) {
  const { id: useUserId = '', realName: useUserName = '' } = store.state.userInfoModel
  // Without a department of their own the user still gets a request, with both department fields
  // empty.
  const { deptId = '', deptName = '' }: Partial<LoginModel> = ownDepartment() ?? {}
  const { id: areaId = '', name: areaName = '', address: areaAdress = '' } = readReference(locatId)
  const place = { areaId, areaName, areaAdress }
  return {
    flowTitle: `${name}领用申请`,
    userId: useUserId,
    userName: useUserName,
    deptId,
    deptName,
    ...place,
    assets: [
      {
        assetId: id,
        assetInfoName: name,
        assetTypeId,
        assetTypeName,
        assetInfoCode: code,
        useUserId,
        useUserName,
        consumingTime: now(),
        ...place,
      },
    ],
  }
}
