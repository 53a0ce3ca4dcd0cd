import type { Id } from '@/store'
import { create, get, getAt, post, put, remove, type Rows } from './operation'

/** Whose an asset is and where it stands, as somebody found it when they counted it. */
export interface Finding {
  useDeptId?: Id
  useDeptName?: string
  useUserId?: Id
  useUserName?: string
  afterAreaId?: Id
  afterAreaName?: string
  address?: string
}

interface Counted extends Finding {
  id: Id
  assetInfoName?: string
  assetInfoCode?: string
  assetTypeName?: string
  /** How many the books know, and how many there are. */
  assetNum?: number
  num?: number
  /** 1 not counted yet, 2 surplus, 3 missing, 4 as it should be. */
  inventoryStatus?: Id
  /** 1 by hand, 2 by its card. */
  way?: Id
  remark?: string
}

/** What belongs to an asset and is counted with it. */
export interface InventoryChildDetail extends Counted {
  detailImg?: Id[]
}

/** One asset of a stock-taking task. */
export interface InventoryDetail extends Counted {
  inventoryId: Id
  assetId: Id
  carNo?: string
  vin?: string
  assetStatus?: Id
  feedback?: Id
  /** Who had it before it was counted. */
  beforeUseUserName?: string
  beforeUseUserPhone?: string
  useInfo?: { mobile?: string }
  useHeadId?: Id
  useHeadName?: string
  /** What belongs to it: all of it, and what of it was counted, is too much or is missing. */
  totalCount?: number
  realityCount?: number
  moreCount?: number
  loseCount?: number
  identificationImg?: Id[]
  empUserImg?: Id[]
  assetOverviewImg?: Id[]
  childRespVOList?: InventoryChildDetail[]
}

export interface InventoryTask {
  id: Id
  flowTitle?: string
  /** 3 has been counted. */
  flowStatus?: Id
  inventoryBeginTime?: string | number
  inventoryEndTime?: string | number
  inventoryHeadName?: string
  /** Who is in charge. */
  useInfo?: { mobile?: string }
  createTime?: string | number
  totalCount?: number
  realityCount?: number
  notCount?: number
  loseCount?: number
  moreCount?: number
  /** All its assets, where the answer is about one task. */
  inventoryDetailRespVOList?: InventoryDetail[]
}

/** A department, or an area where assets are kept. */
export interface PlaceNode {
  id: Id
  parentId?: Id
  name?: string
  assetAreaName?: string
  address?: string
}

/** An asset that somebody takes (`use`) or brings back (`return`), and where it stands afterwards. */
export interface RequestedAsset {
  assetId: Id
  assetInfoName?: string
  assetTypeId?: Id
  assetTypeName?: string
  assetInfoCode?: string
  areaId?: Id
  areaName?: string
  areaAdress?: string
  useUserId?: Id
  useUserName?: string
  consumingTime?: string
  num?: string
  fromId?: Id
}

/** Somebody asks for assets, or for being rid of them. */
export interface AssetRequest {
  id: Id
  flowCode?: string
  flowTitle?: string
  companyName?: string
  useDeptName?: string
  useUserName?: string
  returnDeptName?: string
  returnUserName?: string
  staffUser?: { mobile?: string }
  createTime?: string | number
  areaName?: string
  areaAdress?: string
  remark?: string
  consumingDetailRespVOList?: RequestedAsset[]
  returnDetailRespVOList?: RequestedAsset[]
}

/** An asset with the card that is bound to it. */
export interface BoundAssetCard {
  id: Id
  cardNo?: string
  name?: string
  snCode?: string
  typeName?: string
  createTime?: string | number
  updateTime?: string
  areaInfo?: { lat?: Id; lng?: Id; address?: string }
  /** JSON of the person who is responsible. */
  empUserId?: string
  creatorUserInfo?: { name?: string; mobile?: string }
  assetInfoImg?: Id[]
}

/** An asset to which a card can be bound; its supplier and its user are JSON, or names from older days. */
export interface BindCardAsset {
  id: Id
  name?: string
  snCode?: string
  typeName?: string
  assetTypeId?: Id
  specCode?: string
  supplierId?: string
  empUserId?: string
}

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

/** Asset cards, stock-taking, use and return. */
export const APIAsset = {
  inventoryTaskList: get<Rows<InventoryTask>>('/app-api/app-asset/inventory/page'),
  inventoryAssetList: get<Rows<InventoryDetail>>('/app-api/app-asset/inventory/detail-list'),
  inventoryAssetListNoPage: get<InventoryTask>('/app-api/app-asset/inventory/get'),
  scanAssetInfo: get<InventoryDetail>('/app-api/app-asset/inventory/get-detail-qrcode'),
  depts: get<PlaceNode[]>('/admin-api/system/dept/list-all-simple'),
  areas: get<PlaceNode[]>('/admin-api/asset/area/list'),
  inventoryAssetSubmit: put('/app-api/app-asset/inventory/update-detail'),
  inventoryTaskSubmit: post('/app-api/app-asset/inventory/submit'),
  assetUseList: getAt<Rows<AssetRequest>>('/app-api/app-asset/', (kind) =>
    kind === '1' ? 'consuming/page' : 'return/page',
  ),
  assetUseAdd: create('/app-api/app-asset/consuming/create'),
  assetUseDetail: get<AssetRequest>('/app-api/app-asset/consuming/get'),
  scanAssetDetail: get<ScannedAsset>('/app-api/app-asset/info/getInfoByQrcode'),
  assetUseDelete: remove('/app-api/app-asset/consuming/delete'),
  assetReturnAdd: create('/app-api/app-asset/return/create'),
  assetReturnDetail: get<AssetRequest>('/app-api/app-asset/return/get'),
  assetTypes: get<{ id: Id; name: string }[]>('/app-api/app-asset/info/get-assetType'),
  bindCardList: get<Rows<BoundAssetCard>>('/app-api/app-asset/info/code-page'),
  bindCardAssetList: get<Rows<BindCardAsset>>('/app-api/app-asset/info/page'),
  bindCard: put('/app-api/app-asset/info/update'),
  bindCardDetail: get<BoundAssetCard>('/app-api/app-asset/info/get'),
}
