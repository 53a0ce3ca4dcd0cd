import { store, type Id } from '@/store'
import { request } from '../request'
import { get, getAt } from './operation'

/** A bill of the approval workflow. */
export interface TodoBill {
  id: Id
  typeName?: string
  title?: string
  senderName?: string
  /** Unix seconds. */
  startTime?: number
  /** A page of the app or a web form, where the bill is shown and decided. */
  formLink?: string
  processId: Id
  processCode?: string
}

export interface ProcessType {
  id: Id
  parentId?: Id
  name?: string
}

/** One entry of the platform's menus, which decide what a user can open. */
export interface MenuEntry {
  id: string
  name?: string
  customizeIcon?: string
  component?: string
  path?: string
  children?: MenuEntry[]
}

export interface Weather {
  weather?: string
  temperature?: string
  winddirection?: string
  windpower?: string
  humidity?: string
}

export interface DayForecast {
  date?: string
  week?: string
  dayweather?: string
  nightweather?: string
  daytemp?: string
  nighttemp?: string
}

const menuOwner = () => ({ userId: store.state.loginModel.userId ?? '', platform: '2' })

/** Bills to approve, the user's common menus and the weather. */
export const APIHome = {
  myToDoList: getAt<{ data?: TodoBill[] }>('/admin-api/bpm/bill/list/rest/'),
  myTodoCount: get<{ data?: number }>('/admin-api/bpm/bill/list/rest/todo/size'),
  processType: () =>
    request<{ data?: ProcessType[] }>({ path: '/admin-api/bpm/process/type/list', parameter: { page: 1, limit: 100 } }),
  commonMenus: () => request<MenuEntry[]>({ path: '/app-api/system/commonly-used-menu/get', parameter: menuOwner() }),
  commonMenusUpdate: (menuIds: Id[] = []) =>
    request({
      path: '/app-api/system/commonly-used-menu/update',
      method: 'PUT',
      parameter: { ...menuOwner(), menuIds },
    }),
  weather: get<{ lives?: Weather[] }>('/app-api/system/my/weather'),
  weekWeather: get<{ lives?: Weather[]; forecasts?: { casts: DayForecast[] }[] }>('/app-api/system/my/weatherForecast'),
}
