import type { Id } from '@/store'
import { create, get, put, type Rows } from './operation'

/** A town, or a village in it. */
export interface FacilityArea {
  areaCode: string
  areaName: string
}

/** A street lamp, a litter bin and the like. */
export interface Facility {
  id: Id
  facilityCode?: string
  facilityName?: string
  /** A code of `facility_type`. */
  facilityType?: string
  /** What its printed code says, once one is bound to it. */
  facilityQrcode?: string
  townId?: string
  townName?: string
  villageId?: string
  villageName?: string
  address?: string
  lat?: string | number
  lng?: string | number
}

/** A facility in a task; its `id` is that of the row. */
export interface TaskFacility extends Facility {
  facilityId: Id
  inspectionNum?: number
  planInspectionNum?: number
}

/** Somebody inspects the facilities of a type, some of them several times. */
export interface FacilityTask {
  id: Id
  facilityType?: string
  /** A code of `facility_inspection_task_status`; at 2 facilities can be inspected. */
  taskStatus?: number | string
  /** A code of `facility_inspection_result`; 1 has found something. */
  inspectionResult?: number | string
  inspectionStaffName?: string
  staffInfo?: { mobile?: string }
  beginDay?: string
  endDay?: string
  proviceName?: string
  cityName?: string
  countyName?: string
  townName?: string
  villageName?: string
  facilities?: TaskFacility[]
}

/** What a facility of a type should be like. */
export interface FacilityStandard {
  id: Id
  standard?: string
  /** 0 is as it should be, 1 is not. */
  satisfyFlag?: number
}

export interface FacilityInspection {
  id: Id
  facilityType?: string
  facilityName?: string
  facilityCode?: string
  inspectionTime?: string
  inspectionStaffName?: string
  inspectionStaffMobile?: string
}

export interface FacilityInspectionDetail extends FacilityInspection {
  /** Where the inspector stood. */
  inspectionAddress?: string
  inspectionResult?: string
  inspectionItems?: FacilityStandard[]
  inspectionImages?: Id[]
  inspectionRemark?: string
  facilityInfo?: Facility
}

/** Facilities: binding, inspection, repair and location. */
export const APIResourceFacilities = {
  facilityList: get<Rows<Facility>>('/admin-api/master/facility/page'),
  getAreaListByParentId: get<FacilityArea[]>('/admin-api/master/area/getAreaListByParentId'),
  assetBindQRCode: put('/admin-api/master/facility/updateQrcodeRel'),
  updateAssetLocation: put('/admin-api/master/facility/updatePoint'),
  getTaskList: get<Rows<FacilityTask>>('/admin-api/personwork/facility-inspection-task/page'),
  getTaskDetail: get<FacilityTask>('/admin-api/personwork/facility-inspection-task/get'),
  getInspectionItems: get<FacilityStandard[]>('/admin-api/personwork/facility-inspection-item/list'),
  inspectionTaskSubmit: create('/admin-api/personwork/facility-inspection-result/create'),
  dailyInspectionRecord: get<Rows<FacilityInspection>>('/admin-api/personwork/facility-inspection-result/page'),
  nearbyFacilityList: get<Facility[]>('/admin-api/master/facility/get-periphery-facility-list'),
  facilityByQrcode: get<Facility>('/admin-api/master/facility/getByQrcode'),
  inspectionDetail: get<FacilityInspectionDetail>('/admin-api/personwork/facility-inspection-result/get'),
  repairApply: create('/admin-api/asset/facility-repair/create'),
}
