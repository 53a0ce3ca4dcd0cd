import type { Id } from '@/store'
import { request } from '../request'
import { get } from './operation'

export interface StaffMember {
  id: Id
  name?: string
  mobile?: string
  postId?: Id
  postName?: string
  jobStatus?: number
  entryDate?: string
  /** 0 means that the identity has not been certified. */
  authFaceStatus?: number
  /** What the address book adds to somebody it hands over. */
  deptId?: Id
  deptName?: string
  isSelected?: boolean
}

export interface Department {
  deptId: Id
  deptName?: string
  number?: number
  staffs?: StaffMember[]
  children?: Department[]
}

/** A department with how many of its staff are online, or somebody in it: they have no id but that of a staff member. */
export interface StaffNode {
  id?: Id
  parentId?: Id
  name?: string
  deptOnlineStaffNum?: number
  deptStaffNum?: number
  staffId?: Id
  /** 1 is online. */
  onlineStatus?: number
}

/** Staff by department. */
export const APIUserManager = {
  departmentList: get<Department[]>('/app-api/system/staff/list-all-simple'),
  companyDepartmentList: get<Department[]>('/app-api/system/staff/list-company-staff'),
  userList: get('/admin-api/system/staff/list-all-simple'),
  workControlUserList: () =>
    request<StaffNode[]>({ path: '/app-api/system/staff/dept-staff-tree', parameter: { postType: '2,3,4,12' } }),
}
