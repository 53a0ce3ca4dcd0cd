import type { Id } from '@/store'
import type { Car } from './car'
import { get, getAt, handIn, put, remove, submitAt, type Rows } from './operation'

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
  /** JSON of the person who drives it. */
  empUserId?: string
  assetTypeId?: Id
  typeName?: string
}

export interface AssetType {
  id: Id
  parentId?: Id
  typeName?: string
}

/** Who is responsible for a bill or a task. */
export interface Responsible {
  realName?: string
  mobile?: string
}

/** One line of what a bill is about and costs. Repair bills keep the name and the unit under names of their own. */
export interface CostItem {
  protectName?: string
  repairPart?: string
  unit?: string
  repairUnit?: string
  specCode?: string
  brandFactory?: string
  unitPrice?: string
  count?: string
  expectFee?: string
  parts?: string
  remark?: string
  fileIds?: Id[]
}

/** A maintenance or repair bill as a list shows it. */
export interface UpkeepBill {
  id: Id
  flowId?: Id
  flowCode?: string
  status?: number
  assetName?: string
  assetTypeName?: string
  protectMileage?: number
  repairMileage?: number
  currentMileage?: number
  expectFee?: number
  finalFee?: number
  createTime?: string
  empUserInfo?: Responsible
}

/** What maintenance and repair applications have in common. */
export interface Application {
  id?: Id
  flowId?: Id
  status?: number
  assetId?: Id
  assetName?: string
  assetTypeId?: Id
  assetTypeName?: string
  empUserId?: Id
  empUserName?: string
  /** How it is done: one of them, by what the bill is about. */
  protectType?: string | number
  repairType?: string | number
  repairShop?: Id
  repairShopName?: string
  expectFee?: number | string
  expectTime?: number | string
  fileIds?: Id[]
  fields?: CostItem[]
}

export interface MainteApplication extends Application {
  specCode?: string
  protectTime?: string
  protectMileage?: number | string
  currentMileage?: number | string
  ruleId?: Id
  ruleName?: string
  ruleType?: number | string
  rules?: Id[]
  plan?: string | number
}

/** Further properties are named by the fields that the platform defines for the asset's type. */
export interface RepairApplication extends Application {
  repairUserId?: Id
  repairUserName?: string
  failureTypeName?: string
  lat?: string
  lng?: string
  [field: string]: unknown
}

/** What has been done and paid in the end. */
export interface UpkeepRegister {
  id?: Id
  applyId?: string
  repairApplyId?: string
  flowId?: Id
  status?: number
  protectType?: string | number
  repairType?: string | number
  oldReturn?: string
  replacePart?: string
  finalFee?: number
  finalTime?: string | number
  remark?: string
  fileIds?: Id[]
  fields?: CostItem[]
}

export interface BillRecords<A> {
  applyRespVO?: A
  registerRespVO?: UpkeepRegister
}

export interface MainteRule {
  id: Id
  protectName?: string
  /** Rules with this mark and rules without it exclude each other. */
  dflag?: string | number
}

export interface RuleModel {
  id: Id
  ruleName?: string
  ruleType?: number
  assetTypeName?: string
  specCode?: string
}

export interface MainteReminder {
  id?: Id
  protectName?: string
  protectDetail?: string
  ruleName?: string
  ruleId?: Id
  ruleType?: number
  proId?: Id
  assetId?: Id
  assetName?: string
  assetTypeId?: Id
  assetTypeName?: string
  specCode?: string
  empUserId?: Id
  empUserName?: string
  expectFee?: number
  cycle?: number
  unit?: string
  createTime?: string
}

/** An entry of a repair application that the platform defines for a type of asset. */
export interface RepairField {
  fieldCode: string
  fieldName?: string
  fieldType: number
  required?: boolean
  value?: string
  valueName?: string
  lat?: string
  lng?: string
}

/** The inspection of one asset. */
export interface AssetInspection {
  id: Id
  inspectTaskId?: Id
  taskName?: string
  /** 0 waits for its result. */
  status?: number
  inspectResult?: string
  remark?: string
  assetImgs?: Id[]
  assetName?: string
  assetCode?: string
  assetTypeName?: string
  assetLocatName?: string
  lat?: number
  lng?: number
  beginTime?: string
  endTime?: string
  taskUserInfo?: Responsible
}

/** A scanned asset, which can be a vehicle. */
export interface ScannedAsset extends Asset, Omit<Partial<Car>, 'id'> {
  assetType?: { typeName?: string }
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
  scanAssetInfo: get<ScannedAsset>('/admin-api/asset/info/carAssetDetail'),
  assetTypes: get<AssetType[]>('/admin-api/master/asset-type/list'),
  assets: get<Rows<Asset>>('/app-api/app-asset/info/page'),
  carList: get('/app-api/app-asset/info/car-maintenancePage'),
  list: getAt<Rows<UpkeepBill>>('/app-api/app-asset/', (kind) => `${billFamily(kind)}page`),
  listTotal: getAt<{ count?: number; fee?: number }>('/app-api/app-asset/', (kind) => `${billFamily(kind)}statistics`),
  mainteApply: submitAt('/app-api/app-asset/protect-apply/'),
  mainteRule: get('/app-api/app-asset/protect-rule/list-simple'),
  mainteRuleByModel: get<{ fields?: MainteRule[] }>('/admin-api/asset/protect-rule/get'),
  mainteRuleModel: get<Rows<RuleModel>>('/admin-api/asset/protect-rule/page'),
  mainteDetail: get<BillRecords<MainteApplication>>('/app-api/app-asset/protect-apply/get'),
  mainteApprovalDetail: get<BillRecords<MainteApplication>>('/app-api/app-asset/protect-apply/billForm'),
  mainteDelete: remove('/app-api/app-asset/protect-apply/delete'),
  getLastMileage: get<number>('/admin-api/asset/protect-apply/getProtectMileage'),
  getMainteUser: get<{ ownerId?: Id; ownerName?: string }>('/app-api/app-asset/maintenance-owner/getByAssetTypeId'),
  mainteRegisterDetail: get<UpkeepRegister>('/app-api/app-asset/protect-register/get'),
  mainteRegisterApprovalDetail: get<BillRecords<MainteApplication>>('/app-api/app-asset/protect-register/billForm'),
  mainteRegister: handIn('/app-api/app-asset/protect-register/submit'),
  mainteReminder: get<Rows<MainteReminder>>('/app-api/app-asset/protect-remind/page'),
  mainteReminderDetail: get('/app-api/app-asset/protect-remind/get'),
  repairFaultType: get<{ id: Id; name: string }[]>('/app-api/app-asset/repair-failure-type/getAllInUse'),
  repairApply: submitAt('/app-api/app-asset/repair-apply/'),
  getRepariLastMileage: get<number>('/admin-api/asset/repair-apply/getRepairMileage'),
  repairApplyItem: get<{ fields?: RepairField[] }>('/app-api/app-asset/repair-apply-field-group/getByAssetTypeId'),
  repairApplyDetail: get<BillRecords<RepairApplication>>('/app-api/app-asset/repair-apply/get'),
  repairApplyApprovalDetail: get<BillRecords<RepairApplication>>('/app-api/app-asset/repair-apply/billForm'),
  repairApplyDelete: remove('/app-api/app-asset/repair-apply/delete'),
  repairRegisterDetail: get<UpkeepRegister>('/app-api/app-asset/repair-register/get'),
  repairRegisterApprovalDetail: get<BillRecords<RepairApplication>>('/app-api/app-asset/repair-register/billForm'),
  repairRegister: handIn('/app-api/app-asset/repair-register/submit'),
  inspectionList: get<Rows<AssetInspection>>('/app-api/app-asset/inspect-register/page'),
  inspectionDetail: get<AssetInspection>('/app-api/app-asset/inspect-register/get'),
  inspectionRegister: put('/app-api/app-asset/inspect-register/update'),
}
