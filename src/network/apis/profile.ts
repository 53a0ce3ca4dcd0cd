/*
 * Fetches and stores what concerns the signed-in person: staff record, password, feedback and
 * cars, plus the app's version and tenant. Most entries are built once from a path by the helpers
 * of `operation`; the two that fill in a parameter themselves go to `request` directly. Nothing is
 * kept here between calls. The interfaces describe the answers for the compiler alone, as
 * `request` casts what arrives without checking it.
 */
import { store, type AppInfo, type Id, type UserInfo } from '@/store'
import { request } from '../request'
import { create, get, post, type Rows } from './operation'
import type { StaffRecord } from './personal'

export interface AppVersion {
  appVersion?: string
  downloadUrl: string
  /** 1 means that the update is forced. */
  updateType?: number
  remark?: string
  updateTime?: string
}

export interface Feedback {
  id: Id
  feedType?: string
  remark?: string
  feedImg?: { id: Id; name?: string }[]
  /**
   * A number here matters at run time too, if `asTyped` knows the field: the text "1" then arrives
   * as 1, while "01" stays text because it does not survive the round trip.
   */
  status?: number
  createTime?: string
}

export interface FeedbackReply {
  id: Id
  userName?: string
  createTime?: string
  /** HTML. */
  remark?: string
}

/** A car as its driver and captain see it. */
export interface MyCar {
  id: Id
  carNo?: string
  typeName?: string
  carStatus?: number
  vehicelFunction?: string
  shortName?: string
  specCode?: string
  driverUserName?: string
  /** The captain. */
  userName?: string
}

export interface CarAsset extends MyCar {
  picIds?: Id[]
  driverUserTel?: string
  powerType?: number
  deviceCount?: number
  code?: string
  snCode?: string
  vin?: string
  brandFactory?: string
  /** 1 means that the papers that travel with the car are complete. */
  fileReadyFlag?: number
  purTime?: string
  /** Litres. */
  fullOil?: number
  waterCapacity?: number
}

/** The signed-in person, their cars and feedback, and the app itself. */
export const APIProfile = {
  userInfo: (staffId: Id = '') =>
    request<UserInfo & StaffRecord>({ path: '/app-api/system/staff/get', parameter: { staffId } }),
  updatePassword: post('/app-api/system/my/updatePassword'),
  feedback: create('/app-api/system/app-user-info/create-feedback'),
  feedbackRecord: get<Rows<Feedback>>('/admin-api/system/feedback/page'),
  feedbackReplyRecord: get<FeedbackReply[]>('/admin-api/system/feedback-item/findFeedbackItem'),
  aboutMe: get<string>('/app-api/system/app-user-info/getAbout'),
  appVersion: get<AppVersion>('/app-api/system/app-user-info/page'),
  myCarList: get<MyCar[]>('/app-api/app-asset/info/car-list'),
  myCarDetail: get<CarAsset>('/app-api/app-asset/info/carAssetDetail'),
  // Reads the tenant at each call, not when the module loads, so it follows a later login.
  tenantInfo: () =>
    request<AppInfo>({
      path: '/admin-api/system/tenant/get',
      parameter: { id: store.state.loginModel.tenant?.id ?? '' },
    }),
}
