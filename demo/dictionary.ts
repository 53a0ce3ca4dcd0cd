/** Every dictionary type of the platform, each entry as its code and its label. */
const types: Record<string, string> = {
  // People
  system_user_sex: '1:男 2:女',
  'staff_jot-status': '0:离职 1:在职 2:试用 3:实习',
  'system_staff-flow_status': '-2:已终止 -1:已删除 1:暂存 2:审批中 4:已拒绝 5:已通过 6:已撤回 7:已作废',
  'system_staff_leave-leave_reason': '1:个人原因 2:合同到期 3:退休 4:辞退 5:其他',
  'system_staff-driver_license_type': '1:A1 2:A2 3:B1 4:B2 5:C1 6:C2',
  'staff-driver_level': '1:A1 2:A2 3:B1 4:B2 5:C1 6:C2',
  staff_special_person: '1:退役军人 2:低保人员 3:残疾人 4:建档立卡人员',
  staff_relationship_status: '1:劳动合同 2:劳务合同 3:劳务派遣 4:退休返聘 5:临时用工',
  staff_political_face: '1:群众 2:共青团员 3:中共党员 4:民主党派',
  staff_household_register: '1:本地城镇 2:本地农村 3:外地城镇 4:外地农村',
  staff_disability: '1:视力 2:听力 3:言语 4:肢体 5:智力 6:精神',
  staff_disability_level: '1:一级 2:二级 3:三级 4:四级',
  staff_no_social_reason: '1:已退休 2:新农保 3:自愿放弃 4:其他单位缴纳',
  staff_no_buy_fund: '1:已退休 2:自愿放弃 3:试用期',
  'staff-bank_card_name': '1:工商银行 2:农业银行 3:建设银行 4:中国银行 5:邮储银行',
  common_determine: '0:否 1:是',
  system_face_search_status: '0:未核查 1:识别失败 2:未检测到人脸 3:识别成功 4:非本人',
  system_feedback_type: '1:功能异常 2:使用建议 3:数据问题 4:其他',

  // Shifts, attendance and staff alarms
  'personwork_work_plan-plan_type': '1:日常保洁 2:专项作业 3:应急保障',
  'personwork_work_plan-work_type': '1:普扫 2:巡回保洁 3:捡拾 4:冲洗 5:清运',
  'personwork_attendant_report-data_source': '1:人脸打卡 2:工牌 3:手机打卡 4:补卡',
  'personwork_attendant_report-attendant_state': '0:正常 1:迟到 2:早退 3:缺卡 4:旷工 5:加班 6:休息',
  'personwork_attendant-exception_type': '1:迟到 2:早退 3:缺卡 4:旷工',
  attendant_abnormal_pro_status: '1:已通过 2:已拒绝 3:已撤回 4:审批中',
  'personwork-report_status': '1:事假 2:病假 3:年假 4:调休 5:公出',
  over_time_type: '1:平时加班 2:周末加班 3:节假日加班',
  master_grid_areatype: '1:城区 2:乡镇',
  master_grid_attribute: '1:主干道 2:次干道 3:支路 4:背街小巷',
  'staff-alarm_group': '1:健康告警 2:行为告警 3:设备故障',
  'staff-alarm_type': '1:离岗 2:滞留 3:越界 4:离线 5:超速 6:低电量 10:一键求助',
  'staff-alarm_level': '1:一般 2:重要 3:紧急',

  // Vehicles
  machine_car_equipment_alarm_type:
    '1:油量异常变化 2:异常停车 3:车辆掉线 4:ACC启动异常停车 5:车辆超速 6:车辆安全报警 7:车辆出围栏 8:车辆急加减速',
  CAR_SAFE_WARNNING_TYPE: '1:疲劳驾驶 2:接打电话 3:抽烟 4:未系安全带 5:车道偏离 6:前向碰撞',
  asset_verciel_acc_status: '0:熄火 1:点火',
  'asset_info-car_status': '1:使用中 2:空闲 3:维修中 4:停用',
  'asset_info-use_purpose': '1:清扫 2:洒水 3:清洗 4:收运 5:巡查',
  car_power_type: '1:燃油 2:纯电 3:混动 4:燃气',
  'oil_card_pay-oil_type': '1:柴油0号 2:柴油-10号 3:汽油92号 4:汽油95号',
  'machine_car_oil_register-pay_way': '1:现金 2:油卡 3:微信 4:支付宝',
  car_oil_confirm_result: '1:待审批 2:已通过 3:已拒绝',
  'car_annual_detail-annually_project': '1:安全技术检验 2:环保检测 3:综合性能检测 4:二级维护',
  'car_annual_detail-annual_inspection_result': '1:合格 2:不合格 3:复检合格',
  'car_annual_detail-fee_type': '1:对公 2:对私',
  'car_car_reporting-reporting_type': '1:停运 2:维修 3:保养 4:年检 5:借调',
  'car_driver_reporting-reporting_type': '1:事假 2:病假 3:年假 4:调休 5:工伤',
  car_snow_status: '1:空箱 2:半箱 3:满箱',
  gate_in_out_type: '1:出口 2:进口 3:进出口',

  // Maintenance and repair
  asset_protect_type: '1:外出保养 2:内部保养 3:上门保养',
  asset_protect_plan_type: '1:计划内 2:计划外',
  asset_repair_type: '1:外出维修 2:内部维修 3:上门维修',
  asset_repair_plan_type: '1:计划维修 2:临时维修 3:事故维修',
  asset_accident_type: '1:一般 2:较大 3:重大',
  asset_apply_approve_status: '0:草稿 1:审批中 2:已通过 3:已拒绝',
  asset_register_approve_status: '0:待登记 1:审批中 2:已通过 3:已拒绝',
  asset_inspect_register_status: '0:待巡检 1:已巡检',
  asset_inspect_task_result: '1:正常 2:异常',
  asset_principle_duration_unit: '1:天 2:月 3:年 4:公里 5:小时',
  asset_template_category: '1:基本信息 2:技术参数 3:财务信息 4:保险信息',

  // Assets
  asset_unit: '1:个 2:台 3:辆 4:套 5:桶 6:升 7:条 8:件',
  'master_asset_type-asset_move_type': '1:固定 2:移动',
  ASSET_ORIGION_TYPE: '1:自购 2:租赁 3:甲方提供 4:划拨',
  asset_info_from: '1:仓库 2:部门 3:个人',
  inventory_feedback: '1:账实相符 2:盘亏 3:盘盈 4:损坏',
  master_asset_status_flag: '1:闲置 2:在用 3:维修 4:报废',
  asset_inventory_info_inventory_status: '1:待盘点 2:盘点中 3:待结束 7:已退回 10:已逾期 14:已结束',
  asset_inventory_detail_inventory_status: '1:未盘点 2:盘盈 3:盘亏 4:正常',
  asset_inventory_detail_way: '1:人工盘点 2:扫码盘点',

  // Sites and facilities
  'master_sanitation-status': '1:启用 2:停用',
  master_sanitation_trash_spec_type: '1:120升 2:240升 3:660升 4:1100升',
  toilets_type: '1:一类公厕 2:二类公厕 3:三类公厕 4:移动公厕',
  facility_type: '1:路灯 2:果皮箱 3:护栏 4:公交站亭 5:井盖',
  facility_inspection_task_status: '1:待开始 2:巡检中 3:已完成 4:已逾期',
  facility_inspection_result: '0:正常 1:异常',

  // Events
  personwork_work_event_state: '1:暂存 2:待分配 3:待处理 4:待审核 5:已审核 6:已关闭 7:申诉中 8:申诉已审核',
  personwork_work_event_from: '1:市民投诉 2:视频抓拍 3:考核下发 4:主管巡查',
  personwork_work_event_distribution_inspect: '1:有效 2:无效',
  personwork_work_event_determine: '1:重复上报 2:不在辖区 3:信息不全',
  'personwork_event_hand_record-check_result': '1:合格 2:不合格',
  'personwork_event_hand_record-appeal_check_result': '1:申诉成立 2:申诉驳回',
  'master_event_type-important_type': '1:一般 2:重要 3:严重',

  // Safety and courses
  safe_meet_type: '1:班前会 2:月度例会 3:专题会',
  safe_meet_status:
    '1:待开始 2:进行中 3:待提交纪要 4:纪要退回 5:已取消 6:已作废 7:纪要审核中 8:待评价 9:不合格 10:合格',
  safe_train_type: '1:入职培训 2:岗位培训 3:应急演练',
  safe_train_task_status: '1:待开始 2:培训中 3:已退回 4:待评价 5:合格 6:不合格 8:暂存',
  safe_blackspot_type: '1:用电安全 2:消防安全 3:交通安全 4:作业安全',
  safe_blackspot_level: '1:一般隐患 2:较大隐患 3:重大隐患',
  safe_blackspot_status: '0:暂存 1:待处理 2:待评价 3:合格 4:不合格',
  safe_accident_type: '1:碰撞 2:刮擦 3:追尾 4:摔伤 5:机械伤害',
  safe_accident_category: '1:交通事故 2:作业事故 3:设备事故',
  safe_accident_level: '1:轻微 2:一般 3:重大',
  safe_accident_status:
    '0:暂存 1:待上报 2:上报审批中 3:上报已拒绝 4:责任认定中 5:处理中 6:处理审批中 7:处理已拒绝 8:赔偿中 9:赔偿审批中 10:赔偿已拒绝 12:待处置 14:已结案 15:处置审批中',
  safe_accident_injury_type: '1:人员受伤 2:财产损失 3:人伤财损',
  safe_accident_injury_level: '0:无人伤 1:轻伤 2:重伤 3:死亡',
  safe_accident_liability: '1:全责 2:主责 3:同责 4:次责 5:无责',
  safe_accident_handling_type: '1:协商 2:调解 3:诉讼',
  safe_accident_indemnify_situation: '1:保险赔付 2:公司赔付 3:对方赔付',
  safe_accident_file_type: '1:定责材料 2:处理材料 3:理赔材料',
  safe_question_type: '1:单选题 2:判断题 3:多选题',
  safe_exam_record_status: '1:待考试 2:考试中 3:已完成',
}

/** The label of a code. */
export const labelOf = (type: string, code: unknown) =>
  dictionary.find(({ dictType, value }) => dictType === type && value === String(code))?.label ?? ''

/**
 * Flattens the compact texts into one row per entry, in the order they are written:
 * staff_jot-status begins with { dictType: 'staff_jot-status', value: '0', label: '离职' }. Entries
 * are parted by single spaces, so a label can't contain one, and a doubled space would produce an
 * entry without a label. labelOf stands above this constant but reads it only when called, so it
 * must not be called before this module has finished loading. It searches the rows from the start
 * and takes the first match, so a code repeated within a type would keep its first label.
 */
export const dictionary = Object.entries(types).flatMap(([dictType, entries]) =>
  entries.split(' ').map((entry) => {
    // The code stays text, also when it looks like a number, as in '-2' or '10'; that is why
    // labelOf turns the code it is given into text before comparing. Only the first two pieces are
    // kept, so a colon inside a label would cut off the rest of it. A hyphen does no harm:
    // '2:柴油-10号' gives the value '2' and the label '柴油-10号'.
    const [value, label] = entry.split(':')
    return { dictType, value, label }
  }),
)
