import { type Id } from '@/store'
import { request } from '../request'
import { get, put, save } from './operation'

/** Sanitation sites and suppliers. */
export const APISanitationEnv = {
  equType: (assetExtend: Id = 3) =>
    request({ path: '/admin-api/master/asset-type/listByExtend', parameter: { assetExtend } }),
  equList: get('/admin-api/master/sanitation/page'),
  updateEquLocation: put('/app-api/app-master/sanitation/updateSanitationGpsInfo'),
  createGarbageStation: save('/admin-api/master/sanitation/'),
  garbageStationDetail: get('/admin-api/master/sanitation/getSanitationVO'),
  getSanitationListWithDistance: get('/admin-api/master/sanitation/getSanitationListWithDistance'),
  findSupplierByNameList: get('/admin-api/master/supplier/findSupplierByNameList'),
  getSupplierDetail: get('/admin-api/master/supplier/get'),
  createToilets: save('/admin-api/asset/sanitation/toilets/'),
  getToiletsDetail: get('/admin-api/asset/sanitation/toilets/get'),
  createAddOilStation: save('/admin-api/master/supplier/'),
}
