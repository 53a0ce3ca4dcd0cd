/*
 * Builds two menus as trees of sections and entries and answers requests for the menus themselves,
 * for the entries a user keeps at hand, and for a change to those. The trees are made once, when
 * the module loads, and the answers draw on the same objects, so nothing should write to them. A
 * user's choice is held as a list of ids on the user's own row and looked up afresh on each
 * request. An id therefore has to stay the same for as long as a row may hold it.
 */
import type { Row, Routes } from './world.ts'

/**
 * The path may carry a query, which becomes part of the id when none is given and keeps two
 * entries apart that open the same page. The fourth item takes the place of that id: 事件处理 is found
 * as 20915, not as event-manager/event-handler-page/event-handler-page?from=3.
 */
type Entry = [name: string, path: string, glyph: string, id?: string]

/**
 * The closing slash matters: section puts home and another slash behind it, so that component and
 * path read together give a whole address, as in pages/subpages/car-manager/ and
 * car-in-out/car-in-out. The message entry, written out by hand, keeps to the same form. A path
 * that starts with http gets an empty component, because it is whole already.
 */
const sub = 'pages/subpages/'

/** A section of the menu: its entries live in one sub-package unless their path says otherwise. */
const section = (name: string, home: string, color: string, entries: Entry[]): Row => ({
  id: `section-${name}`,
  name,
  children: entries.map(([label, path, glyph, id = `${home}/${path}`]) => ({
    id,
    name: label,
    component: path.startsWith('http') ? '' : `${sub}${home}/`,
    path,
    customizeIcon: `icon-${glyph}-${color.slice(1)}`,
  })),
})

/**
 * The hash is cut off with slice(1) and the six digits behind it end up in the icon's name, so a
 * truck in this colour is icon-truck-237AE4. A colour written without the hash would lose its
 * first digit.
 */
const blue = '#237AE4'
const green = '#13B97D'
const orange = '#FF7A00'
const purple = '#7B61FF'

/** Every page that is opened from a menu, in both editions where there are two. */
const workbench = [
  section('车辆管理-机械', 'car-manager', blue, [
    ['扫码收出车', 'car-in-out/car-in-out', 'truck'],
    ['加油登记', 'car-add-oil-register/car-add-oil-register', 'fuel'],
    ['加水登记', 'car-add-water-register/car-add-water-register', 'drop'],
    ['充电记录', 'car-charging/car-charging-record', 'torch'],
    ['清运量登记', 'car-clean-register/car-clean-register', 'bin'],
    ['作业监控', 'car-work-control-car-list/car-work-control-car-list?from=1', 'target'],
    ['轨迹回放', 'car-work-control-car-list/car-work-control-car-list?from=2', 'play'],
    ['视频监控', 'car-work-control-car-list/car-work-control-car-list?from=3', 'camera'],
    ['视频回放', 'car-work-control-car-list/car-work-control-car-list?from=4', 'film'],
    ['作业告警', 'car-work-alarm/car-work-alarm', 'alarm'],
    ['排班计划', 'car-scheduling-plan/car-scheduling-plan', 'calendar'],
    ['车辆报备', 'car-report/car-report', 'edit'],
    ['驾驶员报备', 'driver-report/driver-report', 'user'],
    ['车辆年检', 'car-annual-inspection/car-annual-inspection', 'check'],
    ['车辆保险', 'car-vehicle-insurance/car-vehicle-insurance', 'card'],
    ['出险记录', 'car-accident-record/car-accident-record', 'alarm'],
    ['加班申请', 'overtime-manager/overtime-apply', 'clock'],
    ['清运确认', 'clean-manager/clean-map?type=1', 'pin'],
    ['转运确认', 'clean-manager/clean-map?type=2', 'pin'],
    ['运量登记', 'clean-manager/clean-map?type=3', 'pin'],
    ['雪场登记', 'snow-field/snow-field-register', 'snow'],
    ['雪场进出记录', 'snow-field/snow-field-in-out-record', 'snow'],
    ['机械化清扫作业报表', 'car-work-report/car-work-report', 'chart'],
    ['收转运作业报表', 'car-collect-work-report/car-collect-work-report', 'chart'],
    ['能耗统计', 'car-energy-statistics/car-energy-statistics-list', 'chart'],
    ['水耗统计', 'car-water-statistics/car-water-statistics', 'chart'],
    ['设备故障记录', 'equipment-failure/equipment-failure-record', 'wrench'],
  ]),
  section('维修保养', 'mainte-manager', orange, [
    ['车辆保养申请', 'mainte-list/mainte-list?from=1', 'wrench'],
    ['车辆保养登记', 'mainte-list/mainte-list?from=3', 'list'],
    ['车辆维修申请', 'mainte-list/mainte-list?from=5', 'wrench'],
    ['车辆维修登记', 'mainte-list/mainte-list?from=7', 'list'],
    ['保养提醒', 'mainte-reminder/mainte-reminder', 'clock'],
    ['巡检登记', 'inspection-registr-list/inspection-registr-list', 'scan'],
  ]),
  section('人员作业', 'personwork-manager', green, [
    ['排班计划', 'scheduling-plan/scheduling-plan?pageFrom=1', 'calendar'],
    ['考勤记录', 'attendance-record/attendance-record', 'list'],
    ['旷工记录', 'absenteeism-records/absenteeism-records', 'alarm'],
    ['质量巡检', 'inspection-area/inspection-area?pageFrom=1', 'pin'],
    ['巡检记录', 'inspection-record/inspection-record', 'list'],
    ['作业监控', 'personal-control/personal-control-user-list?pageFrom=1', 'target'],
    ['作业告警', 'personal-work-alarm/personal-work-alarm', 'alarm'],
    ['人员报备', 'personal-report/personal-report', 'edit'],
    ['消杀登记', 'killing-manager/killing-register', 'drop'],
    ['人员抽检', 'personal-check/personal-check-list', 'eye', '300885'],
    ['加班申请', 'personal-overtime-manager/personal-overtime-apply', 'clock'],
  ]),
  // The other edition of the same pages.
  section('人员作业（网格版）', 'personwork-manager', green, [
    ['排班计划', 'scheduling-plan/scheduling-plan?pageFrom=2', 'calendar'],
    ['巡检区域', 'inspection-area/inspection-area-kx?pageFrom=2', 'pin'],
    ['主管巡检区域', 'inspection-area/inspection-area-kx?pageFrom=2&from=1', 'pin'],
    ['巡检记录', 'inspection-record/inspection-record-kx?from=3', 'list'],
    ['作业监控', 'personal-control/personal-control-user-list?pageFrom=2', 'target'],
    ['点到情况', 'inspection-point-state/inspection-point-state', 'grid'],
  ]),
  section('事件管理', 'event-manager', purple, [
    ['事件上报', 'event-report/event-report', 'camera'],
    ['我的上报', 'event-list/event-list?from=1', 'list'],
    ['事件分配', 'event-list/event-list?from=2', 'grid', '20914'],
    ['事件处理', 'event-handler-page/event-handler-page?from=3', 'wrench', '20915'],
    ['事件审核', 'event-handler-page/event-handler-page?from=4', 'check', '20916'],
    ['事件申诉审核', 'event-handler-page/event-handler-page?from=5', 'message', '20917'],
  ]),
  section('人事管理', 'personal-manager', blue, [
    ['打卡', 'clock-in/clock-in', 'clock'],
    ['考勤记录', 'attendance/attendance-record', 'calendar'],
    ['人员管理', 'personal-list/personal-list?pageFrom=1', 'user'],
    ['入职登记', 'personal-entry-register-list/personal-entry-register-list?pageFrom=1', 'card'],
    ['网格入职登记', 'personal-entry-register-list/personal-entry-register-list?pageFrom=2', 'card'],
    ['新建人员', 'personal-entry-register/personal-entry-register2?formCode=entry', 'card'],
    ['人员认证', 'personal-cer/personal-cer', 'check', '209956'],
    ['离职登记', 'personal-leave/personal-leave-list', 'right'],
    ['设备绑定列表', 'equ-bind/equ-bind-list', 'list'],
    ['新建人员设备绑定', 'equ-bind/add-equ-bind', 'scan'],
  ]),
  section('安全管理', 'safe-manager', orange, [
    ['安全会议', 'safe-meeting/safe-meeting', 'message'],
    ['安全培训', 'safe-training/safe-training', 'book', '209714'],
    ['安全隐患上报记录', 'safe-hazards/safe-hazards?from=1', 'alarm'],
    ['隐患处理', 'safe-hazards/safe-hazards?from=2', 'wrench'],
    ['事故上报', 'accident-report-list/accident-report-list', 'alarm'],
  ]),
  section('在线学习', 'course-manager', purple, [['学习与考试', 'main/main', 'book']]),
  section('资产管理', 'asset-manager', green, [
    ['资产盘点', 'asset-inventory-task/asset-inventory-task', 'list'],
    ['扫码盘点', 'sacn-asset-inventory/sacn-asset-inventory', 'scan'],
    ['资产领用', 'asset-use-list/asset-use-list?from=1', 'right'],
    ['资产归还', 'asset-use-list/asset-use-list?from=2', 'left'],
    ['资产卡绑定', 'asset-bind-card-list/asset-bind-card-list', 'card'],
    ['资产详情', 'scan-use-asset-detail/scan-use-asset-detail', 'scan'],
  ]),
  section('设施管理', 'resource-facilities', blue, [
    ['扫码绑定', 'binding/binding', 'scan'],
    ['巡检任务', 'inspection-task/task-list', 'list'],
    ['日常巡检', 'daily-inspection/inspection-list', 'eye'],
    ['资源维修', 'repair/repair', 'wrench'],
    ['位置纠偏', 'facilities-location/facilities-location-map', 'pin'],
  ]),
  section('环卫设施', 'sanitation-env', green, [
    ['环卫设施', 'sanitation-env/menu', 'home'],
    ['设施定位', 'location/location', 'pin'],
    ['垃圾驿站', 'garbage-station/garbage-station-record', 'bin'],
  ]),
  section('移动压缩站', 'mobile-station', purple, [
    ['移动站设备列表', 'equiptment/equ-list', 'list'],
    ['站点地图', 'equiptment-map/equiptment-map', 'pin'],
    ['设备告警记录', 'equiptment-alarm/equ-alarm-record', 'alarm'],
  ]),
  section('道闸管理', 'barrier-manager', orange, [
    ['进出记录', 'entry-exit/records', 'list'],
    ['远程开闸', 'remote-open/equ-list', 'lock'],
    ['扫码开闸', 'remote-open/scan-unlock', 'scan'],
  ]),
  {
    id: 'section-消息',
    name: '消息',
    children: [
      {
        id: 'message',
        name: '消息通知',
        component: 'pages/message/',
        path: 'message',
        customizeIcon: `icon-message-${blue.slice(1)}`,
      },
    ],
  },
]

/**
 * An array even though it holds a single section, because it is spread beside workbench or served
 * in its place. The first two boards for manual work open one page and differ in pageFrom alone;
 * the query is part of their ids, so a user can keep either without the other.
 */
const board = [
  section('看板', 'board', blue, [
    ['机械作业看板', 'engine-work-board/engine-work-board', 'truck'],
    ['人工作业看板', 'personal-work-board/personal-work-board?pageFrom=1', 'user'],
    ['人工作业看板（网格版）', 'personal-work-board/personal-work-board?pageFrom=2', 'user'],
    ['人工作业看板（集团版）', 'personal-work-board-jt/personal-work-board', 'user'],
    ['资产管理看板', 'asset-manager-board/asset-manager-board', 'list'],
    ['热力事件看板', 'event-heat-board/event-heat-board', 'alarm'],
    ['机械作业一张图', 'engine-work-a-picture/engine-work-a-picture', 'pin'],
    ['人工作业一张图', 'personal-work-a-picture/personal-work-a-picture', 'pin'],
    ['资产分布一张图', 'asset-distribution-a-picture/asset-distribution-a-picture', 'pin'],
    ['事件热力图', 'event-heat-a-picture/event-heat-a-picture', 'pin'],
    ['平台使用情况', 'platform-usage/platform-usage', 'chart'],
  ]),
]

/**
 * Takes the entries out of their sections, so a section's own id, such as section-看板, is not found
 * in a lookup. It goes one level deep: children of an entry would not be found either.
 */
const entries = () => [...workbench, ...board].flatMap(({ children }) => children as Row[])
/**
 * What a user gets before choosing anything. These are ids, not paths: the first two are made of
 * home and path, 20915 is given by hand in the event section, and message belongs to the entry
 * outside the sub-packages. Whoever changes one of these paths above must change it here too,
 * since an id that matches nothing is left out without an error.
 */
const usual = [
  'car-manager/car-add-oil-register/car-add-oil-register',
  'event-manager/event-report/event-report',
  '20915',
  'message',
]

/**
 * An appMode of 0 gives the workbench and 1 the boards; 2 or no value at all gives both, one after
 * the other. The kept entries come back in the order of the saved ids, not of the menu, and an id
 * saved twice shows twice. Only a missing list falls back to the usual one: a user who saves an
 * empty list gets an empty answer.
 */
export const menuRoutes: Routes = {
  'GET /admin-api/system/auth/list-menus': ({ params }) =>
    ({ 0: workbench, 1: board })[params.appMode as string] ?? [...workbench, ...board],
  'GET /app-api/system/commonly-used-menu/get': ({ user }) =>
    (user.menuIds ?? usual).flatMap((id: string) => entries().filter((entry) => entry.id === id)),
  'PUT /app-api/system/commonly-used-menu/update'({ user, params }) {
    // The new list replaces the old one whole, so a request has to name the entries to keep as
    // well as the new ones. Without menuIds the field becomes undefined, and the usual entries are
    // back.
    user.menuIds = params.menuIds
    return true
  },
}
