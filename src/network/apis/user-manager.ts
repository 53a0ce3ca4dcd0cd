import { type Id } from '@/store'
import { request } from '../request'
import { get } from './operation'

export interface StaffMember {
  id: Id
  name: string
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
  deptName: string
  number?: number
  staffs?: StaffMember[]
  children?: Department[]
}

/** Staff by department. */
export const APIUserManager = {
  departmentList: get<Department[]>('/app-api/system/staff/list-all-simple'),
  companyDepartmentList: get<Department[]>('/app-api/system/staff/list-company-staff'),
  userList: get('/admin-api/system/staff/list-all-simple'),
  workControlUserList: () =>
    request({ path: '/app-api/system/staff/dept-staff-tree', parameter: { postType: '2,3,4,12' } }),
}
