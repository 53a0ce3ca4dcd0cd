import { get, getAt, post, put, remove } from './operation'

/** Asset cards, stock-taking, use and return. */
export const APIAsset = {
  inventoryTaskList: get('/app-api/app-asset/inventory/page'),
  inventoryAssetList: get('/app-api/app-asset/inventory/detail-list'),
  inventoryAssetListNoPage: get('/app-api/app-asset/inventory/get'),
  scanAssetInfo: get('/app-api/app-asset/inventory/get-detail-qrcode'),
  depts: get('/admin-api/system/dept/list-all-simple'),
  areas: get('/admin-api/asset/area/list'),
  inventoryAssetSubmit: put('/app-api/app-asset/inventory/update-detail'),
  inventoryTaskSubmit: post('/app-api/app-asset/inventory/submit'),
  assetUseList: getAt('/app-api/app-asset/', (kind) => (kind === '1' ? 'consuming/page' : 'return/page')),
  assetUseAdd: post('/app-api/app-asset/consuming/create'),
  assetUseDetail: get('/app-api/app-asset/consuming/get'),
  scanAssetDetail: get('/app-api/app-asset/info/getInfoByQrcode'),
  assetUseDelete: remove('/app-api/app-asset/consuming/delete'),
  assetReturnAdd: post('/app-api/app-asset/return/create'),
  assetReturnDetail: get('/app-api/app-asset/return/get'),
  assetTypes: get('/app-api/app-asset/info/get-assetType'),
  bindCardList: get('/app-api/app-asset/info/code-page'),
  bindCardAssetList: get('/app-api/app-asset/info/page'),
  bindCard: put('/app-api/app-asset/info/update'),
  bindCardDetail: get('/app-api/app-asset/info/get'),
}
