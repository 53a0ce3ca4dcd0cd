import type { Id } from '@/store'
import { create, get, getAt, put, remove, type Rows } from './operation'

/** Who is responsible for a place and who cleans it, and the grid that it lies in. */
export interface EventPeople {
  zhuGuanId?: Id
  zhuGuanName?: string
  zhuGuanPhone?: string
  baoJieId?: Id
  baoJieName?: string
  baoJiePhone?: string
  gridId?: Id
}

/** How an event was handled, and what became of it. An event that was refused is handled again. */
export interface EventHandling {
  id: Id
  /** 4 handled, 5 audited, 7 appealed, 8 appeal audited. */
  handleState: number
  handlerId?: Id
  handlerName?: string
  handlerPhone?: string
  handerInspect?: Id
  handerEventDetermine?: Id
  handleRemark?: string
  handleTime?: string
  eventHandBeforeImg?: Id[]
  checkResult?: Id
  checkRemark?: string
  eventAppealImg?: Id[]
  appealRemark?: string
  appealCheckResult?: Id
  appealCheckRemark?: string
}

export interface EventInfo extends EventPeople {
  id: Id
  /** Lists of handlings hold the handling's id as `id`, and the event's here. */
  eventId?: Id
  eventCode?: string
  /** From a draft (1) to an audited appeal (8). */
  eventState: number
  typeId?: Id
  typeName?: string
  eventFrom?: Id
  eventLevel?: Id
  /** Hours. */
  timeLimit?: Id
  beginTime?: string
  expectEndTime?: string
  handleTime?: string
  lat?: string
  lng?: string
  address?: string
  eventDescribe?: string
  eventInfoImg?: Id[]
  companyId?: Id
  creator?: string
  reportCreator?: string
  distributionInspect?: Id
  eventDetermine?: Id
  /** The bill of its audit. */
  flowId?: Id
  eventHandRecordRespVOList?: EventHandling[]
}

export interface EventType {
  id: Id
  name?: string
  /** Hours. */
  timeLimit?: Id
  importantType?: Id
  /** 1 is what a report begins with. */
  defaultFlag?: number
  children?: EventType[]
}

/** Field events, from report to appeal. */
export const APIEventManager = {
  myReportList: get<Rows<EventInfo>>('/app-api/app-personwork/event-info/page'),
  report: create('/app-api/app-personwork/event-info/create'),
  reportUpadte: put('/app-api/app-personwork/event-info/update'),
  deleteEvent: remove('/app-api/app-personwork/event-info/delete'),
  getUserByGps: get<EventPeople>('/app-api/app-personwork/event-info/getZhuguanAndBaojie'),
  getEventType: get<EventType[]>('/admin-api/master/event-type/parent-tree-list'),
  detail: getAt<EventInfo>('/app-api/app-personwork/'),
  disList: get<Rows<EventInfo>>('/app-api/app-personwork/event-info/pagefenpei'),
  list: getAt<Rows<EventInfo>>('/app-api/app-personwork/'),
  handler: create('/app-api/app-personwork/event-hand-record/create'),
  audit: put('/app-api/app-personwork/event-hand-record/update'),
}
