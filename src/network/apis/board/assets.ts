import type { Id } from '@/store'
import { request } from '../../request'
import type { Place } from '../car'
import { get, getAt, type Rows } from '../operation'

export interface AssetClass {
  value?: number | string
  name?: string
  count?: number
}

/** What the upkeep of a type of assets has cost in a month. */
export interface UpkeepCost {
  assetTypeName?: string
  count?: number
  fee?: number
}

/** The assets that came in a month. */
export interface AssetRenewal {
  month?: string
  count?: number
  amount?: number
}

/** A camera at a facility, with what its service wants to know from a player. */
export interface FacilityVideo {
  deviceName?: string
  address?: string
  accessToken?: string
  liveAddress?: string
}

/** A maintenance or a repair. */
export interface UpkeepRegister {
  id: Id
  assetName?: string
  assetTypeName?: string
  expectFee?: number
  finalFee?: number
  protectType?: string
  repairType?: string
  finalTime?: string
  updateTime?: string
  empUserName?: string
}

/** An asset; its user, department and place are references or plain texts. */
export interface BoardAsset {
  name?: string
  code?: string
  assetTypeName?: string
  number?: number
  empUserId?: string
  managerTel?: string
  empOrgName?: string
  locatId?: string
}

export interface UpkeepHistory {
  repairCount?: number
  protectCount?: number
  repairFee?: number
  protectFee?: number
}

/** The asset dashboard and its map. */
export const assets = {
  getAssetOverview: get<AssetClass[]>('/admin-api/report/bigscreen/asset/getAssetOverview'),
  getProtectInfo: get<UpkeepCost[]>('/admin-api/report/bigscreen/asset/getProtectInfoForApp'),
  geMainteList: getAt<Rows<UpkeepRegister>>('/admin-api/report/bigscreen/asset/'),
  getRepairInfo: get<UpkeepCost[]>('/admin-api/report/bigscreen/asset/getRepairInfoForApp'),
  getAssetGxView: get<AssetRenewal[]>('/admin-api/report/bigscreen/asset/getAssetGxView'),
  getDevicePlayInfoForApp: get<FacilityVideo[]>('/admin-api/report/bigscreen/asset/getDevicePlayInfoForApp'),
  getAssetMapData: (layer: string) =>
    request<(Partial<Place> & { id: Id })[]>({ path: `/admin-api/report/bigscreen/asset/${layer}` }),
  assetInfo: get<BoardAsset>('/admin-api/report/bigscreen/asset/getAssetDetail'),
  assetMainteInfo: get<UpkeepHistory>('/admin-api/report/bigscreen/asset/getProtectRepairStatistics'),
}
