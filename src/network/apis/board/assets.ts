import { request } from '../../request'
import { get, getAt } from '../operation'

/** The asset dashboard and its map. */
export const assets = {
  getAssetOverview: get('/admin-api/report/bigscreen/asset/getAssetOverview'),
  getProtectInfo: get('/admin-api/report/bigscreen/asset/getProtectInfoForApp'),
  geMainteList: getAt('/admin-api/report/bigscreen/asset/'),
  getRepairInfo: get('/admin-api/report/bigscreen/asset/getRepairInfoForApp'),
  getAssetGxView: get('/admin-api/report/bigscreen/asset/getAssetGxView'),
  getDevicePlayInfoForApp: get('/admin-api/report/bigscreen/asset/getDevicePlayInfoForApp'),
  getAssetMapData: (layer: string) => request({ path: `/admin-api/report/bigscreen/asset/${layer}` }),
  assetInfo: get('/admin-api/report/bigscreen/asset/getAssetDetail'),
  assetMainteInfo: get('/admin-api/report/bigscreen/asset/getProtectRepairStatistics'),
}
