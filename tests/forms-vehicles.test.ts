/*
 * Hands the forms about vehicles to testForms: fuel, water, loads, trips, inspections, charging,
 * filings, overtime, plans and snow fields.
 */
import { testForms } from './forms'

// The step 进出记录 in the last form is more than a tap: testForms looks for it and then does not open
// the form anew after a lost answer, because the stay is no longer offered once registered. Under
// another name that run would wait for an entry that is gone. A fee of 0 is a value like any
// other.
testForms(`
  driver, car-manager/car-add-oil-register, car-oil-register/create, fuelings
    加油单价=7.35 > 加油量=40 > 当前公里数=23000 > photo > 提交
  driver, car-manager/car-add-water-register, car-water-register/create, waterings
    加水量=3 > photo > 提交
  driver, car-manager/car-clean-register, car-clear-register/create, loads
    请选择垃圾场 > first > 确定 > 垃圾重量=3 > photo > 提交
  driver, car-manager/car-in-out, carOutRecord/create, trips
    出车登记 > 请选择车辆 > 东A·10063 > 表显里程=23000 > photo > 提交
  captain, car-manager/car-annual-inspection, app-annual-detail/update, annual inspections
    年检登记 > 请选择年审结果 > 合格 > 年审费用=0 > 提交
  captain, car-manager/car-charging/car-charging-record, add-elec-record/update, chargings
    电费登记 > 电费单价=0.8 > 本次充电费用=10 > 提交
  captain, car-manager/car-report, car/reporting/create, filings
    请选择车辆 > first > 确定 > 维修 > 开始时间=08:00 > 结束时间=10:00 > 提交
  manager, car-manager/driver-report, driver-reporting/create, filings
    年假 > 开始时间=08:00 > 结束时间=18:00 > 提交
  captain, car-manager/overtime-manager/overtime-apply, work-overtime-apply/create, overtime
    选择人员 > 搜索=王大勇 > 王大勇 > 确定 > 周末加班 > 请输入...=雨后清淤 > 开始时间=08:00 > 结束时间=12:45 > 提交
  captain, car-manager/car-scheduling-plan, scheduling-plan/create, car plan items
    + > 清洗 > 下一步 > 添加车辆 > 东A·10009 > 确定 > 提交
  driver, car-manager/snow-field/snow-field-register, snow-park-regist/create, snow entries
    雪场名称 > first > 确定选择 > 进出记录 > first > 确定选择 > 提交
`)
