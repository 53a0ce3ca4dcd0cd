/*
 * Counts notices and pages through them with requests built by `get`, and marks one as read by its
 * id.
 */
import type { Id } from '@/store'
import { request } from '../request'
import { get, type Rows } from './operation'

export interface Notice {
  id: Id
  title?: string
  /** HTML. */
  content?: string
  createTime?: string
  notifyTime?: string
  /** 0 unread, 1 read. */
  readStatus?: number
}

/** Notices. */
export const APIMessage = {
  unreadMessagesNumber: get<{ messageCount?: number }>('/admin-api/system/notify-message/findNotifyCount'),
  list: get<Rows<Notice>>('/admin-api/system/notify-message/msg/page'),
  // The id ends the path, 7 giving `read/7`, so `put`, whose path is fixed beforehand, does not
  // fit.
  readMsg: (messageId: Id) => request({ path: `/admin-api/system/notify-message/read/${messageId}`, method: 'PUT' }),
}
