import { request, type Params } from '../request'
import { get, post, put, remove, saveAs } from './operation'

/** Staff administration and the attendance calendar. */
export const APIPersonal = {
  entryList: get('/admin-api/system/staff-entry/page'),
  entryRegisterCheck: get('/admin-api/system/staff-entry/staffLeaveCheck'),
  entryRegister: post('/admin-api/system/staff-entry/create'),
  entryDetail: get('/admin-api/system/staff-entry/get'),
  entryApprovalDetail: get('/admin-api/system/staff-entry/getBybillId'),
  postList: get('/admin-api/system/post/list-all-simple'),
  gridList: (parameter?: Params, kind = 0) =>
    request({
      path: kind === 1 ? '/admin-api/system/staff/blackCleaningGrid' : '/admin-api/master/grid/page',
      parameter,
    }),
  userList: get('/admin-api/system/staff/page'),
  updateUserInfo: put('/admin-api/system/staff/update'),
  userCer: put('/admin-api/system/staff/authentication'),
  leaveList: get('/admin-api/system/staff-leave/page'),
  leaveRegister: saveAs('/admin-api/system/staff-leave/'),
  deleteLeaveRegister: remove('/admin-api/system/staff-leave/delete'),
  leaveRegisterDetail: get('/admin-api/system/staff-leave/get'),
  leaveRegisterBillDetail: get('/admin-api/system/staff-leave/getBybillId'),
  equInfoByQRCode: get('/admin-api/system/staff/getEquipmentInfoByQRCode'),
  equBind: put('/admin-api/system/staff/updateStaffAssetRel'),
  equBindList: get('/admin-api/system/staff/getStaffAssetRelForApp'),
  equDetail: get('/admin-api/system/staff/get-badgeForApp'),
  attendantErrorMonthCount: get('/app-api/app-personwork/mobile_attendant/abnormal-month-count'),
  attendantCalendar: get('/app-api/app-personwork/mobile_attendant/attendant_month-map'),
  attendantDayRecord: get('/app-api/app-personwork/mobile_attendant/attendant_desc'),
  attendantCardReplacement: put('/admin-api/personwork/abnormal-day/fill-apply'),
  attendantCardReplacementRecord: get('/admin-api/personwork/abnormal-day/fill-log'),
  subUserList: get('/app-api/app-personwork/mobile_attendant/mgr-staff-month-abnormal'),
}
