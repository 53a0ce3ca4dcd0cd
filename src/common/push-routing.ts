/*
 * Opens the page for a notification that the user has tapped. The type in the notification's
 * extras is looked up in a table, which yields a page path and a function that builds the page's
 * parameters from those same extras. Approval pages receive the extras whole, while the event page
 * gets just a number that tells the cases apart.
 */
import type { PushNotification } from '@/device'
import { openPage, type PageParams } from '@/runtime'

const mainte = '/pages/subpages/mainte-manager/mainte-detail/mainte-detail'
const repair = '/pages/subpages/mainte-manager/repair-detail/repair-detail'
const events = '/pages/subpages/event-manager/event-handler-page/event-handler-page'
const entry = '/pages/subpages/personal-manager/personal-approval/personal-approval'
const leave = '/pages/subpages/personal-manager/personal-leave/personal-leave-detail'

type Bill = Record<string, unknown>
/**
 * Two rows of the table name this function directly; it is then called with the bill alone, so
 * `from` stays undefined for them.
 */
const approve = (bill: Bill, from?: number) => ({ from, isApproval: true, approvalData: bill })

/** Where a bill is handled, by the platform's tag for its kind. */
const pages: Record<string, [path: string, params: (bill: Bill) => PageParams]> = {
  '1M3FXGNJWK0PW0X6HSXY4LH23': [mainte, (bill) => approve(bill, 1)],
  PU7D5ROONRGLQ1KJVOQK1L65S: [mainte, (bill) => approve(bill, 2)],
  MU6GVMT96QRESW1UGMNLP5AF0: [repair, (bill) => approve(bill, 1)],
  '98JMOIZA5UHJXHKTRFO66PV4N': [repair, (bill) => approve(bill, 2)],
  '7D5ROONRGLQ1KJVOQK1L65SLZ': [events, () => ({ from: 3 })],
  '3FXGNJWK0PW0X6HSXY4LH23PU': [events, () => ({ from: 4 })],
  JMOIZA5UHJXHKTRFO66PV4N1M: [events, () => ({ from: 5 })],
  '74WA3X7E22TJ2IQ0N0QTB21W9': [entry, approve],
  '7N2JNKSV5KLRYUFQ3HUQJ5BBA': [leave, approve],
}

/** Opens the page that a tapped notification is about; everything else that arrives is ignored. */
export function notiHandler({ notificationEventType, extras }: PushNotification) {
  // Missing extras look up the key "undefined", which has no row, so nothing opens.
  const page = notificationEventType === 'notificationOpened' && pages[extras?.type as string]
  if (page && extras) openPage(page[0], page[1](extras))
}
