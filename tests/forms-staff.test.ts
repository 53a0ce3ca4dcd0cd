/*
 * Hands the forms about staff to testForms: filings, overtime, clocking, plans, leaving, entry and
 * feedback.
 */
import { testForms } from './forms'

// A step is split at "=" and a value like 08:00 goes to the time picker, other values into a field
// found by label or placeholder. Dots, brackets and plus signs in names are taken literally, so
// "请输入..." and "+" work as written. A leave is stored before it is committed, which is why
// staff-leave/create is still answered in the unanswered run.
testForms(`
  captain, personwork-manager/personal-report, personwork/reporting/create, filings
    选择人员 > 搜索=王大勇 > 王大勇 > 确定 > 病假 > 开始时间=08:00 > 结束时间=18:00 > 请输入报备原因=腰伤复发 > 提交
  captain, personwork-manager/personal-overtime-manager/personal-overtime-apply, work-overtime-apply/create, overtime
    选择人员 > 搜索=王大勇 > 王大勇 > 确定 > 周末加班 > 请输入...=雨后清淤 > 开始时间=08:00 > 结束时间=12:45 > 提交
  manager, personwork-manager/inspection-clock?type=0, inspection-click, inspections
    photo > 提交
  manager, personwork-manager/inspection-clock/inspection-clock-kx?type=2, no-task-click, inspections
    photo > 提交
  manager, personwork-manager/inspection-clock/inspection-clock-kx?type=1&pointId=point81, no-task-click, inspections
    photo > 提交
  driver, personwork-manager/killing-manager/killing-register, clean-record/create, disinfections
    确定 > photo > 地面消毒 > 提交
  captain, personwork-manager/scheduling-plan, create-plan-and-item, plan items
    + > 未来6天 > 下一步 > 添加人员 > 搜索=王大勇 > 王大勇 > 确定 > 提交
  manager, personal-manager/personal-leave/personal-leave-list, staff-leave/commit, leaves
    新建离职 > 请选择离职人员 > 搜索=陈伟 > 陈伟 > 请选择离职原因 > 个人原因 > 提交
  manager, personal-manager/personal-entry-register/kx-personal-entry-register, staff-entry/create, entries
    请选择岗位 > 保洁员 > 下一步 > 人员姓名=周桂芳 > 身份证号=361022199008172226 > 女 > 手机号码=13911112222 > 请选择证件有效日期 > 确定 > 下一步 > 提交
  driver, profile/feedback, create-feedback, feedback
    请写下您的感受=很好 > photo > 提交
  manager, personal-manager/personal-leave/personal-leave-list, staff-leave/commit, leaves
    编辑 > 提交
`)
