/*
 * Hands the forms for maintenance, repair and vehicle inspection to testForms.
 */
import { testForms } from './forms'

// "first" ticks the first checkbox of whatever lies on top, so the rows don't depend on names in
// the demo data. The edits go through the same submit operation as new applications and count
// because the stored row differs from before.
testForms(`
  driver, mainte-manager/mainte-apply, protect-apply/submit, protect-apply
    请选择资产 > first > 确定 > 请选择保养规则型号 > first > 确定 > 添加项目 > 保养项目=机油 > 单价=0.1 > 数量=3 > 保存 > 确定 > 提交
  driver, mainte-manager/mainte-list?from=3, protect-register/submit, protect-register
    保养登记 > 请选择保养方式 > 外出 > 时长(小时)=5 > 提交
  driver, mainte-manager/repair-apply, repair-apply/submit, repair-apply
    请选择车辆 > first > 确定 > 请选择故障类型 > 轮胎漏气 > 请选择故障时间 > 确定 > 故障描述=慢撒气 > 添加项目 > 维修项目=补胎 > 单价=0.1 > 数量=3 > 保存 > 确定 > 提交
  driver, mainte-manager/mainte-list?from=7, repair-register/submit, repair-register
    维修登记 > 请选择维修方式 > 外出 > 提交
  driver, mainte-manager/mainte-list?from=1, protect-apply/submit, protect-apply
    编辑 > 提交
  driver, mainte-manager/mainte-list?from=5, repair-apply/submit, repair-apply
    编辑 > 提交
  driver, mainte-manager/inspection-registr-list, inspect-register/update, inspect-register
    巡检登记 > 异常 > photo > 提交
`)
