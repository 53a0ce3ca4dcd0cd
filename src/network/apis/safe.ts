import type { Id } from '@/store'
import type { FileRef } from './common'
import { create, get, getAt, handIn, put, remove, type Rows, saveAs } from './operation'

/** Something that could hurt somebody. */
export interface Hazard {
  id: Id
  name?: string
  type?: Id
  level?: Id
  /** 0 a draft, 1 to be handled, 2 to be evaluated, 3 closed, 4 to be handled again. */
  status?: number
  /** Who has to handle it. */
  headId?: Id
  headName?: string
  head?: { mobile?: string }
  discoveryTime?: string
  locationStr?: string
  locationLat?: Id
  locationLon?: Id
  remark?: string
  fileIds?: Id[]
}

/** What somebody did about a hazard, and what its reporter thinks of it. */
export interface HazardHandling {
  userName?: string
  time?: string
  remark?: string
  fileIds?: Id[]
  /** 1 passed, 0 failed; missing while it has not been evaluated. */
  judgment?: number
  judgmentRemark?: string
}

export interface Participant {
  realName?: string
  postName?: string
  mobile?: string
}

export interface Meeting {
  id: Id
  code?: string
  name?: string
  type?: Id
  /** At 3 the minutes are due, above that they are there; above 8 they have been assessed. */
  status?: number
  headName?: string
  head?: { mobile?: string }
  startTime?: string
  endTime?: string
  remark?: string
  participants?: Participant[]
  realStartTime?: string
  realEndTime?: string
  realPeopleCount?: number
  summarizeRemark?: string
  fileIds?: Id[]
  auditRemark?: string
}

/** A training that the user is to hold. */
export interface Training {
  id: Id
  groupCode?: string
  groupName?: string
  type?: Id
  status?: number
  startTime?: string
  endTime?: string
  companyName?: string
  headName?: string
  remark?: string
  files?: FileRef[]
  realStartTime?: string
  realEndTime?: string
  summarizeRemark?: string
  resultFileIds?: Id[]
  appraiseTrainVO?: { result?: number; remark?: string }
}

export interface Accident {
  id: Id
  billCode?: string
  /** 0 a draft, 1 waits for its report; everything else is past that. */
  status?: number
  createName?: string
  time?: string
  address?: string
  lat?: Id
  lon?: Id
  /** 1 is yes, here and in the other flags. */
  callPoliceFlag?: Id
  callInsureFlag?: Id
  injuryType?: Id
  detailsRemark?: string
  fileIds?: Id[]
  name?: string
  injuryLevel?: Id
  category?: Id
  type?: Id
  userName?: string
  thirdPartyFlag?: Id
  supplementRemark?: string
  supplementFileIds?: Id[]
  billId?: Id
  billStatus?: number
}

/** How an accident was settled. A state is missing before its step has begun, and 2 when it is done. */
export interface AccidentHandling {
  positState?: number
  positProgress?: number
  liabilityJudgment?: Id
  injuryLevel?: Id
  positRemark?: string
  lawsuitBillId?: Id
  handlingState?: number
  handlingProgress?: number
  handlingType?: Id
  advancePayment?: Id
  handlingRemark?: string
  indemnifyBillId?: Id
  compensateState?: number
  compensateProgress?: number
  companyCompensate?: number
  companyPayment?: number
  insureCompensate?: number
  insurePayment?: number
  compensateRemark?: string
  endBillId?: Id
}

/** Everything that followed from an accident. */
export interface AccidentInfo {
  status?: number
  accidentHandleAppViewVO?: AccidentHandling
  /** Documents of the determination (1), the handling (2) and the compensation (3). */
  handleFiles?: { category?: number; fileId: Id; name?: string }[]
  lawsuitBillStatus?: number
  indemnifyBillStatus?: number
  endBillStatus?: number
  level?: Id
  type?: Id
  punishUsers?: { realName?: string; deptName?: string; postName?: string; amount?: number }[]
  punishRemark?: string
  punishFileIds?: Id[]
}

/** Safety meetings, training, hazards and accidents. */
export const APISafe = {
  meetingList: getAt<Rows<Meeting>>('/app-api/app-safe/meet/', (kind) => `${kind}/page`),
  uploadMeetingMinutes: put('/app-api/app-safe/meet/upload/minutes'),
  meetingDetail: get<Meeting>('/app-api/app-safe/meet/get'),
  trainList: getAt<Rows<Training>>('/app-api/app-safe/train-task/'),
  trainUpdate: put('/app-api/app-safe/train-task/update'),
  trainDetail: get<Training>('/app-api/app-safe/train-task/get'),
  hazardsReportList: getAt<Rows<Hazard>>('/app-api/app-safe/blackspot/'),
  hazardsReport: saveAs('/app-api/app-safe/blackspot/'),
  hazardsDelete: remove('/app-api/app-safe/blackspot/delete'),
  hazardsInfoOnEdit: get<Hazard>('/app-api/app-safe/blackspot/get'),
  hazardsDetail: get<HazardHandling[]>('/app-api/app-safe/blackspot-handle/getByBlackspotId'),
  hazardsHandler: create('/app-api/app-safe/blackspot-handle/create'),
  hazardsEvaluate: put('/app-api/app-safe/blackspot-handle/update'),
  accidentList: get<Rows<Accident>>('/app-api/app-safe/accident/page'),
  accidentCreate: saveAs('/app-api/app-safe/accident/'),
  accidentReport: handIn('/app-api/app-safe/accident/report'),
  accidentBasicInfo: get<Accident>('/app-api/app-safe/accident/get'),
  accidentOtherInfo: get<AccidentInfo>('/app-api/app-safe/accident/get/all/info'),
  accidentInfoByBillId: get<Accident>('/admin-api/safe/accident/by/bill'),
  accidentDelete: remove('/app-api/app-safe/accident/delete'),
}
