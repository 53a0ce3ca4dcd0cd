import { type Id } from '@/store'
import { request } from '../request'
import { get, put, save } from './operation'

/** A site near a position; its distance is in metres. */
export interface NearbySite {
  assetId: Id
  assetName?: string
  assetTypeId?: Id
  assetTypeName?: string
  assetLat?: number
  assetLng?: number
  assetAddress?: string
  distance?: number
}

/** A type of site, with the kinds that it serves as. */
export interface SiteType {
  id: Id
  typeName: string
  assetExtend?: Id[]
}

/** Sanitation sites and suppliers. */
export const APISanitationEnv = {
  equType: (assetExtend: Id = 3) =>
    request<SiteType[]>({ path: '/admin-api/master/asset-type/listByExtend', parameter: { assetExtend } }),
  equList: get('/admin-api/master/sanitation/page'),
  updateEquLocation: put('/app-api/app-master/sanitation/updateSanitationGpsInfo'),
  createGarbageStation: save('/admin-api/master/sanitation/'),
  garbageStationDetail: get('/admin-api/master/sanitation/getSanitationVO'),
  getSanitationListWithDistance: get<{ distanceConfig?: number; sanitationList?: NearbySite[] }>(
    '/admin-api/master/sanitation/getSanitationListWithDistance',
  ),
  findSupplierByNameList: get('/admin-api/master/supplier/findSupplierByNameList'),
  getSupplierDetail: get('/admin-api/master/supplier/get'),
  createToilets: save('/admin-api/asset/sanitation/toilets/'),
  getToiletsDetail: get('/admin-api/asset/sanitation/toilets/get'),
  createAddOilStation: save('/admin-api/master/supplier/'),
}
