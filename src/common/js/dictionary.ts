/*
 * Turns the platform's codes into the texts that users see. The entries of all types lie together
 * in one list in the store; a lookup first narrows that list to one type, then picks the entry
 * with the code. Nothing is kept here: each call reads the store again, so an answer reflects what
 * it holds at that moment. Types are compared exactly, capitals included, and any string is
 * accepted as one. A misspelt type therefore raises no error but gives an empty list, and an empty
 * text for every code.
 */
import { store, type DictEntry } from '@/store'

/** Names of dictionary types; pages also use the platform's names directly. */
export const dictTypes = {
  systemStaffFlowStatus: 'system_staff-flow_status',
  systemStaffLeaveLeaveReason: 'system_staff_leave-leave_reason',
  facilityType: 'facility_type',
  facilityInspectionTaskStatus: 'facility_inspection_task_status',
  facilityInspectionResult: 'facility_inspection_result',
  carSafeWarnningType: 'CAR_SAFE_WARNNING_TYPE',
  assetVercielAccStatus: 'asset_verciel_acc_status',
  machineCarEquipmentAlarmType: 'machine_car_equipment_alarm_type',
  oilCardPayOilType: 'oil_card_pay-oil_type',
  machineCarOilRegisterPayWay: 'machine_car_oil_register-pay_way',
  carAnnualDetailAnnuallyProject: 'car_annual_detail-annually_project',
  carAnnualDetailAnnualInspectionResult: 'car_annual_detail-annual_inspection_result',
  carAnnualDetailFeeType: 'car_annual_detail-fee_type',
  safeAccidentStatus: 'safe_accident_status',
  personworkAttendantReportDataSource: 'personwork_attendant_report-data_source',
  gateInOutType: 'gate_in_out_type',
  carPowerType: 'car_power_type',
  assetUnit: 'asset_unit',
  masterAssetTypeAssetMoveType: 'master_asset_type-asset_move_type',
  assetOrigionType: 'ASSET_ORIGION_TYPE',
  assetInfoUsePurpos: 'asset_info-use_purpose',
  carCarReportingReportingType: 'car_car_reporting-reporting_type',
  carDriverReportingReportingType: 'car_driver_reporting-reporting_type',
  personworkWorkPlanPlanType: 'personwork_work_plan-plan_type',
  personworkWorkPlanWorkType: 'personwork_work_plan-work_type',
  masterSanitationStatus: 'master_sanitation-status',
  masterSanitationTrashSpecType: 'master_sanitation_trash_spec_type',
  safeExamRecordStatus: 'safe_exam_record_status',
  safeQuestionType: 'safe_question_type',
  toiletsType: 'toilets_type',
  staffSpecialPerson: 'staff_special_person',
  staffPoliticalFace: 'staff_political_face',
  staffHouseholdRegister: 'staff_household_register',
  staffDisability: 'staff_disability',
  staffDisabilityLevel: 'staff_disability_level',
  commonTrueFalse: 'common_determine',
  systemFaceSearchStatus: 'system_face_search_status',
  overTimeType: 'over_time_type',
  staffBankCardName: 'staff-bank_card_name',
  staffJotStatus: 'staff_jot-status',
  staffRelationshipStatus: 'staff_relationship_status',
  carSnowStatus: 'car_snow_status',
  staffNoBuyFund: 'staff_no_buy_fund',
  staffNoSocialReason: 'staff_no_social_reason',
  masterGridAttribute: 'master_grid_attribute',
  assetInfoFrom: 'asset_info_from',
  inventoryFeedback: 'inventory_feedback',
  masterAssetStatusFlag: 'master_asset_status_flag',
  personworkAttendantReportAttendantState: 'personwork_attendant_report-attendant_state',
  personworkAttendantExceptionType: 'personwork_attendant-exception_type',
  attendantAbnormalProStatus: 'attendant_abnormal_pro_status',
  personworkReportStatus: 'personwork-report_status',
  assetApplyApproveStatus: 'asset_apply_approve_status',
  assetRegisterApproveStatus: 'asset_register_approve_status',
  assetInspectRegisterStatus: 'asset_inspect_register_status',
  assetInspectTaskResult: 'asset_inspect_task_result',
  assetProtectType: 'asset_protect_type',
  assetRepairType: 'asset_repair_type',
  assetRepairPlanType: 'asset_repair_plan_type',
  assetAccidentType: 'asset_accident_type',
  assetPrincipleDurationUnit: 'asset_principle_duration_unit',
  systemFeedbackType: 'system_feedback_type',
} as const

/** The entries of one type, in the platform's order. */
export const getSystemDict = (type: string): DictEntry[] =>
  store.state.systemDict.filter((entry) => entry.dictType === type)

/** The text for a code; a code that is missing or unknown has none. */
export function getSystemDictText(type: string, value: unknown): string {
  // Without this check a missing code would be turned into the word "undefined" or "null" and
  // looked up as such. Only these two stop here: 0 and false go on as "0" and "false", since 0 can
  // be a real code.
  if (value === undefined || value === null) return ''
  // The code is compared as text, so the number 3 and the text "3" find the same entry, while "03"
  // does not. Should two entries of a type share a value, the first in the store's order wins. An
  // unknown code ends as an empty text, so a caller that wants other words for it has to supply
  // them.
  return getSystemDict(type).find((entry) => entry.value === String(value))?.label ?? ''
}
