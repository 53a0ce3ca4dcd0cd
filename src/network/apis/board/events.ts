/*
 * Describes the answers of the event dashboard and ties each address to the type expected from it.
 * The types are checked by the compiler only, and nearly all fields are optional, so a page needs
 * a fallback for what the server leaves out. `APIBoard` spreads this object before `machines` and
 * `staff`, whose entries would replace one of the same name.
 */
import type { Id } from '@/store'
import type { EventInfo } from '../event-manager'
import { get, type Rows } from '../operation'
import type { GridRecord } from './staff'

export interface EventStatistics {
  totalCount?: number
  processedCount?: number
  unprocessedCount?: number
  overtimeCount?: number
  seriousCount?: number
  importantCount?: number
  normalCount?: number
}

/** What was counted in a period, and in the one before it. */
export interface Compared<T> {
  /**
   * A row `T` is a type name with its count in one call below, and an hour with its count in the
   * other. Either list can be absent.
   */
  today?: T[]
  yesterday?: T[]
}

/**
 * Serves both the call for the months and the list within `GridEvents`.
 */
export interface MonthCount {
  month?: string
  count?: number
}

export interface HandlingRate {
  /**
   * A `timelinessRate` of 0.95 means 95 percent.
   */
  deptName?: string
  zhuGuanName?: string
  zhuGuanId?: Id
  /** A share of 1. */
  timelinessRate?: number
}

/** A grid and its events in a period. */
export interface GridEvents {
  count?: number
  /** A share of 1. */
  timelinessRate?: number
  regionName?: string
  companyName?: string
  /** Square kilometres. */
  regionArea?: number
  peopleCount?: number
  baoJieName?: string
  zhuGuanName?: string
  /** The newest first. */
  sixMonthCount?: MonthCount[]
}

/** The event dashboard and its map. */
export const events = {
  getEventCountStatistics: get<EventStatistics>('/admin-api/report/bigscreen/event/getEventCountStatistics'),
  getEventList: get<Rows<EventInfo>>('/admin-api/report/bigscreen/event/getEventInfoPage'),
  getGridFenceList: get<{ gridId: Id; count?: number | string }[]>(
    '/admin-api/report/bigscreen/event/getGridFenceList',
  ),
  getCompanyGridFenceList: get<GridRecord[]>('/admin-api/report/bigscreen/event/getCompanyGridFenceList'),
  getGridFenceInfo: get<GridEvents>('/admin-api/report/bigscreen/event/getGridFenceInfo'),
  getHighIncidenceTypeStatistics: get<Compared<{ typeName: string; count?: number }>>(
    '/admin-api/report/bigscreen/event/getHighIncidenceTypeStatistics',
  ),
  getHighIncidenceTimeStatistics: get<Compared<{ hour: number | string; count?: number }>>(
    '/admin-api/report/bigscreen/event/getHighIncidenceTimeStatistics',
  ),
  getSixMonthCount: get<MonthCount[]>('/admin-api/report/bigscreen/event/getSixMonthCount'),
  getEventHandleTop5: get<HandlingRate[]>('/admin-api/report/bigscreen/event/getEventHandleTop5'),
}
