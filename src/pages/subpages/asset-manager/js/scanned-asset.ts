import { now } from '@/common/period'
import { readReference } from '@/common/reference'
import { store, type Id } from '@/store'

/** An asset as its card tells it: besides these there are all the fields that its type has. */
export interface ScannedAsset {
  id: Id
  name?: string
  code?: string
  assetTypeId?: Id
  assetTypeName?: string
  assetTypeCode?: string
  /** JSON of the place where it is kept. */
  locatId?: string
  [field: string]: unknown
}

/** The request of whoever has scanned an asset: theirs, for this asset, which stays where it is kept. */
export function requestOf({ id, name = '', code = '', assetTypeId, assetTypeName, locatId }: ScannedAsset) {
  const { id: useUserId = '', realName: useUserName = '' } = store.state.userInfoModel
  const { deptId = '', deptName = '' } = store.state.loginModel
  const { id: areaId = '', name: areaName = '', address: areaAdress = '' } = readReference(locatId)
  const place = { areaId, areaName, areaAdress }
  return {
    flowTitle: `${name}领用申请`,
    ...{ userId: useUserId, userName: useUserName, deptId, deptName, ...place },
    assets: [
      {
        ...{ assetId: id, assetInfoName: name, assetTypeId, assetTypeName, assetInfoCode: code },
        ...{ useUserId, useUserName, consumingTime: now(), ...place },
      },
    ],
  }
}
