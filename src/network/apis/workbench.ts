/*
 * Fetches the menu entries and the figures shown beside them, each through a function built from a
 * path. The figures come in three shapes: a bare number, a record of counts, and a list by code.
 */
import type { MenuEntry } from './home'
import { get } from './operation'

export interface EventCount {
  distributionCount?: number
  handlerCount?: number
  checkCount?: number
  appealCount?: number
}

/** Menus of the workbench and board tabs, and the figures on them. */
export const APIWorkbench = {
  menu: get<MenuEntry[]>('/admin-api/system/auth/list-menus'),
  getRoleConfig: get<{ code: string; count: number }[]>('/app-api/system/my/getWorkbenchDataStatistics'),
  eventCount: get<EventCount>('/app-api/app-personwork/event-info/get-event-count'),
  safeCount: get<number>('/app-api/app-safe/train-task/getToDoCount'),
  userCerCount: get<number>('/app-api/system/staff/get-staff-certification-num'),
}
