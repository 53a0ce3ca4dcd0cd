import { store, type Company, type DictEntry, type Id, type LaunchPage, type UserInfo } from '@/store'
import { request, upload, type Params } from '../request'
import { get, post, formBody } from './operation'

/** A file on the platform; records refer to it by its id. */
export interface StoredFile {
  id: Id
  url?: string
  name?: string
  type?: string
}

/** A file as records keep it that show their files by name. */
export type FileRef = Pick<StoredFile, 'id'> & Partial<StoredFile>

/** What the signed-in user may decide on a bill at its present step. */
export interface ApprovalButtons {
  selfTaskNames?: string
  taskId: Id
  btns?: string[]
}

export interface ApprovalHistoryNode {
  nodeName?: string
  userName?: string
  /** 1 not decided yet, 3 refused, 9 shown without an opinion; anything else has passed. */
  status?: number
  /** Unix seconds. */
  dateline?: number
  opinion?: string
}

/** What was read from an identity card, by its side. */
export interface IdCard {
  name?: string
  idNumber?: string
  address?: string
  sex?: string
  validDateEnd?: string
}

/** An administrative area, from the province (1) to the neighbourhood (5). */
export interface Area {
  id: Id
  areaName?: string
  areaLevel: number
  /** Those that it lies in, the province first, where somebody has chosen it. */
  parentList?: Area[]
}

/** A row of a form that the platform has designed. */
export interface TemplateComponent {
  componentCode?: string
  componentTitle?: string
  defaultValue?: string
  placeholder?: string
  /** 1 marks the row. */
  required?: number
}

export interface FormTemplate {
  templateGroupList?: { formGroupName: string; componentDetailList?: TemplateComponent[] }[]
}

/** Services that every part of the app uses. */
export const APICommon = {
  upload: (filePath: string) => upload<StoredFile>({ path: '/admin-api/infra/file/upload', filePath }),
  systemDict: get<DictEntry[]>('/admin-api/system/dict-data/list-all-simple'),
  companys: get<{ companys?: Company[] }>('/admin-api/system/auth/companys'),
  systemConfig: (dataCode: string) =>
    request({ path: `/admin-api/system/data-set/sel-company-or-tenant-code?dataCode=${dataCode}` }),
  getDistance: get('/admin-api/master/grid-inspection-points/getDistance'),
  approvalRecord: (billId: Id) =>
    request<{ data?: ApprovalHistoryNode[] }>({ path: `/admin-api/bpm/bill/process/rest/history/${billId}` }),
  approvalBtns: (billId: Id) =>
    request<{ data?: ApprovalButtons }>({ path: `/admin-api/bpm/bill/process/rest/edit/${billId}` }),
  approval: (parameter: Params, decision: 'agree' | 'refuse') =>
    request({ path: `/admin-api/bpm/bill/flow/rest/${decision}`, method: 'POST', parameter, header: formBody }),
  approvalConvert: (parameter: Params) =>
    request<{ data?: string }>({
      path: '/admin-api/bpm/third/part/bill/convert',
      method: 'POST',
      parameter,
      header: formBody,
    }),
  faceLiveAuth: post<UserInfo>('/app-api/system/staff/face-search-living'),
  faceAuth: post('/app-api/system/staff/faceGet'),
  imageLivingBody: post('/app-api/system/staff/face-biopsy-living'),
  locationGeocode: (parameter: Params) =>
    request<{ formatted_address?: string }>({
      path: '/app-api/car/app-safety-alarm/getGaodeGeocode',
      parameter,
      timeout: 20_000,
    }),
  IDCardIdentification: get<IdCard>('/admin-api/system/staff/recognizeIdcard2'),
  getCompanyLocation: () =>
    request<{ lat: number; lng: number }>({
      path: '/admin-api/system/company/card/get',
      parameter: { id: store.state.companyModel.id ?? '' },
    }),
  getLaunchPage: (parameter: { showType: 1 | 2 }) =>
    request<LaunchPage>({
      path: '/app-api/system/launchpage-config/getLaunchPage',
      parameter,
      timeout: 5000,
    }),
  getPermissionInfo: get<{ permissions?: string[] }>('/admin-api/system/auth/get-permission-info'),
  getProvinceList: get<Area[]>('/admin-api/master/area/getProvinceList'),
  getAreaListByParentId: get<Area[]>('/admin-api/master/area/getAreaListByParentId'),
  getDynamicFormTemplate: get<FormTemplate>('/admin-api/system/template/get'),
}
