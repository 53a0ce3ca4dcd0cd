/*
 * Hands the forms for events, hazards, accidents, meetings, trainings and compressor faults to
 * testForms, two lines for each form.
 */
import { testForms } from './forms'

// Headings are split at a comma with a space, so a table name may hold spaces, as in "event
// handlings". Where two tables are named, the records of both are compared: the new handling and
// the event it changes. A form that is just 编辑 > 提交 still has to alter a stored row, because
// unchanged rows are left out and an empty result fails.
testForms(`
  driver, event-manager/event-report, event-info/create, events
    photo > 提交
  captain, event-manager/event-list?from=2, event-info/update, events
    事件分配 > 责任人 > 搜索=陈志远 > 陈志远 > 提交
  driver, event-manager/event-handler-page?from=3, event-hand-record/create, events, event handlings
    事件处理 > 分配审查 > 有效 > photo > 提交
  driver, safe-manager/safe-hazards-report, blackspot/create, hazards
    请选择隐患类型 > 消防安全 > 隐患名称=灭火器缺失 > photo > 提交
  captain, safe-manager/safe-hazards?from=2, blackspot-handle/create, hazards, hazard handlings
    隐患处理 > 隐患处理描述=已补放 > photo > 提交
  driver, safe-manager/safe-hazards?from=1, blackspot-handle/update, hazards, hazard handlings
    待评价 > 隐患评价 > 提交
  driver, safe-manager/accident-add, accident/create, accidents
    请选择人伤财损 > 财产损失 > photo > 保存
  driver, safe-manager/accident-report-list, accident/report, accidents
    事故上报 > 事故名称=碰撞护栏 > 请选择伤害程度 > 无人伤 > 请选择事故分类 > 交通事故 > 请选择事故类型 > 碰撞 > 请选择涉事人员 > 搜索=王大勇 > 王大勇 > 确定 > 请选择涉事车辆 > 东A·10003 > 确定 > 保存
  driver, safe-manager/safe-meeting, upload/minutes, meetings
    上传会议纪要 > 会议总结=人人有责 > 实际参会人数=4 > photo > 提交
  driver, safe-manager/safe-training, train-task/update, trainings
    结果提交 > 培训总结=都学会了 > photo > 提交
  driver, event-manager/event-list?from=1, event-info/update, events
    编辑 > 提交
  driver, safe-manager/safe-hazards?from=1, blackspot/update, hazards
    编辑 > 隐患名称=灭火器缺失 > 提交
  driver, safe-manager/accident-report-list, accident/update, accidents
    编辑 > 事故详情=追尾 > 保存
  manager, mobile-station/equiptment-alarm/equ-alarm-record, mobile-station-fault-record/update, compressor faults
    详情 > 已处理
`)
