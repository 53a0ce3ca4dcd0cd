export { decodeText, formatAddress, parseAddress, type PageParams, type PageQuery } from './address'
export { bringCode } from './code'
export { emitApp, onAppEvent } from './events'
export { ask, explain, toast, type Question } from './layers'
export {
  backCloses,
  choose,
  onPageBack,
  onPageReady,
  onPageReturn,
  onPageShow,
  usePage,
  whileShown,
  type Page,
} from './page'
export { type PageWindow } from './page-table'
export { untouched } from './taps'
export { onPageDone, openPage, pressBack, relaunch, replacePage, stay, switchTab, topPage } from './stack'
