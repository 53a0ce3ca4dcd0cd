import type { Id } from '@/store'
import { request } from '../request'
import { get, put, save, type Rows } from './operation'

/** A site near a position; its distance is in metres. */
export interface NearbySite {
  assetId: Id
  assetName?: string
  assetTypeId?: Id
  assetTypeName?: string
  assetLat?: string | number
  assetLng?: string | number
  assetAddress?: string
  distance?: number
}

/** A type of site, with the kinds that it serves as. */
export interface SiteType {
  id: Id
  typeName?: string
  typeCode?: string
  assetExtend?: Id[]
}

/** How many bins of one size a station has. */
export interface TrashBins {
  id?: Id
  sanitationId?: Id
  /** The size, by its name and by its code. */
  name?: string
  trashSpecType?: string
  trashCount?: string | number
}

/** The areas that a site lies in, from the province to the neighbourhood; the first is spelt as the platform does. */
export interface SiteAreas {
  proviceId?: Id
  proviceName?: string
  cityId?: Id
  cityName?: string
  countyId?: Id
  countyName?: string
  townId?: Id
  townName?: string
  villageId?: Id
  villageName?: string
}

/** A site of any kind but public toilets and fuel stations, which the platform keeps elsewhere. */
export interface SanitationSite extends SiteAreas {
  id: Id
  equipmentNo?: string
  equipmentTypeId?: Id
  equipmentTypeName?: string
  equipmentName?: string
  status?: string | number
  myTfAsset?: string | number
  /** It is emptied so many times in so many days. */
  collectTransCount?: string | number
  receiptFrequencyDay?: string | number
  radius?: string | number
  lat?: string | number
  lng?: string | number
  address?: string
  managerId?: Id
  managerName?: string
  images?: Id[]
  sanitationTrashList?: TrashBins[]
}

/** A public toilet, which is an asset of the company. */
export interface Toilet extends SiteAreas {
  id: Id
  assetTypeId?: Id
  toiletsType?: string
  name?: string
  /** Men's and women's places, rooms for mothers, and places for the disabled. */
  field2?: string | number
  field3?: string | number
  field4?: string | number
  field5?: string | number
  /** The radius of the site. */
  deep?: string | number
  mountLocInfoLat?: string | number
  mountLocInfoLng?: string | number
  mountLocInfo?: string
  /** The ids of the areas that it lies in, the province first. */
  district?: Id[]
  /** References to the cleaner and the manager. */
  empUserId?: string
  managerUserId?: string
  assetInfoImg?: Id[]
  /** Pictures of its plan. */
  field7?: Id[]
}

/** A fuel station, which is a supplier of type 4. */
export interface FuelStation {
  id: Id
  supplierName?: string
  lat?: string | number
  lng?: string | number
  address?: string
  distance?: number
  images?: Id[]
}

/** Sanitation sites and suppliers. */
export const APISanitationEnv = {
  equType: (assetExtend: Id = 3) =>
    request<SiteType[]>({ path: '/admin-api/master/asset-type/listByExtend', parameter: { assetExtend } }),
  equList: get<Rows<SanitationSite>>('/admin-api/master/sanitation/page'),
  updateEquLocation: put('/app-api/app-master/sanitation/updateSanitationGpsInfo'),
  createGarbageStation: save('/admin-api/master/sanitation/'),
  garbageStationDetail: get<SanitationSite>('/admin-api/master/sanitation/getSanitationVO'),
  getSanitationListWithDistance: get<{ distanceConfig?: number; sanitationList?: NearbySite[] }>(
    '/admin-api/master/sanitation/getSanitationListWithDistance',
  ),
  findSupplierByNameList: get<FuelStation[]>('/admin-api/master/supplier/findSupplierByNameList'),
  getSupplierDetail: get<FuelStation>('/admin-api/master/supplier/get'),
  createToilets: save('/admin-api/asset/sanitation/toilets/'),
  getToiletsDetail: get<Toilet>('/admin-api/asset/sanitation/toilets/get'),
  createAddOilStation: save('/admin-api/master/supplier/'),
}
