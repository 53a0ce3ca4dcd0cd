/*
 * Hands the forms for assets, facilities and sanitation sites to testForms, which fills each in
 * under three kinds of trouble and compares the stored records.
 */
import { testForms } from './forms'

// An address of two parts gets its last part doubled: asset-manager/asset-use-list?from=1 opens
// asset-use-list/asset-use-list?from=1. Addresses of three parts stay as they are. The count uses
// three pickers: photo is index 0, photo1 index 1 and photo2 index 2.
testForms(`
  manager, asset-manager/asset-use-list?from=1, consuming/create, uses
    新建领用 > 请输入领用申请单标题=绿化班工具 > 请选择领用人 > 搜索=王大勇 > 王大勇 > 领用资产 > 请选择资产 > 吹风机3 > 确定 > 保存 > 确定 > 提交
  manager, asset-manager/asset-use-list?from=2, return/create, returns
    新建归还 > 请输入归还申请单标题=绿化班工具 > 请选择归还人 > 搜索=王大勇 > 王大勇 > 请选择归还人部门 > 人工保洁二队 > 确定 > 归还资产 > 请选择资产 > 吹风机3 > 确定 > 保存 > 确定 > 提交
  manager, asset-manager/asset-inventory-list?id=count1, update-detail, count rows
    手动盘点 > photo > photo1 > photo2 > 提交
  manager, asset-manager/asset-bind-card?qrCode=ZC-99999, info/update, assets
    吹风机1 > 下一步 > photo > 确定
  driver, resource-facilities/daily-inspection/inspection-list, facility-inspection-result/create, facility inspections
    开始巡检 > 果皮箱 > 下一步 > GP0001 > 下一步 > photo > 提交
  manager, resource-facilities/repair, facility-repair/create, facility repairs
    手动上报 > 路灯 > 维修内容=灯罩破损 > 请选择资源名称 > LD0002 > 确定 > 提交
  manager, resource-facilities/facilities-location/facilities-location-map, updatePoint, facilities
    请选择资源设施类型 > 果皮箱 > 编号 > 编号：GP0002 > 提交
  manager, sanitation-env/sanitation-env/menu, sanitation/create, sites
    垃圾驿站管理 > 新建 > 请选择驿站类型 > 垃圾驿站 > 驿站名称=新来的 > 提交
  manager, sanitation-env/sanitation-env/menu, toilets/create, sites
    公厕管理 > 新建 > 请选择公厕类型 > 二类公厕 > 公厕名称=新来的 > 提交
  manager, sanitation-env/sanitation-env/menu, supplier/create, suppliers
    加油站管理 > 新建 > 名称=新来的 > 提交
`)
