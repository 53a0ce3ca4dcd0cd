import { type Id } from '@/store'
import { get, getAt, put, putAt, remove } from './operation'
import type { Page } from './operation'

export interface Asset {
  id: Id
  name?: string
  code?: string
  snCode?: string
  specCode?: string
  /** JSON of the person who uses it. */
  belongStaffId?: string
  /** JSON of the place where it is kept. */
  locatId?: string
  assetTypeId?: Id
  typeName?: string
}

export interface AssetType {
  id: Id
  parentId?: Id
  typeName: string
}

const billFamilies: Record<string, string> = {
  1: 'protect-apply/',
  3: 'protect-register/',
  5: 'repair-apply/',
  7: 'repair-register/',
}
const billFamily = (kind: string) => billFamilies[kind] ?? ''

/** Maintenance, repair and inspection of assets. */
export const APIMainte = {
  scanAssetInfo: get('/admin-api/asset/info/carAssetDetail'),
  assetTypes: get<AssetType[]>('/admin-api/master/asset-type/list'),
  assets: get<Page<Asset>>('/app-api/app-asset/info/page'),
  carList: get('/app-api/app-asset/info/car-maintenancePage'),
  list: getAt('/app-api/app-asset/', (kind) => `${billFamily(kind)}page`),
  listTotal: getAt('/app-api/app-asset/', (kind) => `${billFamily(kind)}statistics`),
  mainteApply: putAt('/app-api/app-asset/protect-apply/'),
  mainteRule: get('/app-api/app-asset/protect-rule/list-simple'),
  mainteRuleByModel: get('/admin-api/asset/protect-rule/get'),
  mainteRuleModel: get('/admin-api/asset/protect-rule/page'),
  mainteDetail: get('/app-api/app-asset/protect-apply/get'),
  mainteApprovalDetail: get('/app-api/app-asset/protect-apply/billForm'),
  mainteDelete: remove('/app-api/app-asset/protect-apply/delete'),
  getLastMileage: get('/admin-api/asset/protect-apply/getProtectMileage'),
  getMainteUser: get('/app-api/app-asset/maintenance-owner/getByAssetTypeId'),
  mainteRegisterDetail: get('/app-api/app-asset/protect-register/get'),
  mainteRegisterApprovalDetail: get('/app-api/app-asset/protect-register/billForm'),
  mainteRegister: put('/app-api/app-asset/protect-register/submit'),
  mainteReminder: get('/app-api/app-asset/protect-remind/page'),
  mainteReminderDetail: get('/app-api/app-asset/protect-remind/get'),
  repairFaultType: get('/app-api/app-asset/repair-failure-type/getAllInUse'),
  repairApply: putAt('/app-api/app-asset/repair-apply/'),
  getRepariLastMileage: get('/admin-api/asset/repair-apply/getRepairMileage'),
  repairApplyItem: get('/app-api/app-asset/repair-apply-field-group/getByAssetTypeId'),
  repairApplyDetail: get('/app-api/app-asset/repair-apply/get'),
  repairApplyApprovalDetail: get('/app-api/app-asset/repair-apply/billForm'),
  repairApplyDelete: remove('/app-api/app-asset/repair-apply/delete'),
  repairRegisterDetail: get('/app-api/app-asset/repair-register/get'),
  repairRegisterApprovalDetail: get('/app-api/app-asset/repair-register/billForm'),
  repairRegister: put('/app-api/app-asset/repair-register/submit'),
  inspectionList: get('/app-api/app-asset/inspect-register/page'),
  inspectionDetail: get('/app-api/app-asset/inspect-register/get'),
  inspectionRegister: put('/app-api/app-asset/inspect-register/update'),
}
