import { requestPermissions } from '@/common/js/permission-desc'
import { scanCode } from '@/device'
import type { MenuEntry } from '@/network/apis/home'
import { formatAddress, openPage } from '@/runtime'

const usesCamera =
  /personal-face-auth|^(remote-open\/scan-unlock|scan-use-asset-detail\/scan-use-asset-detail|equ-bind\/add-equ-bind|sacn-asset-inventory\/sacn-asset-inventory)$/
const usesPosition =
  /personal-face-auth|clock-in\/clock-in|location\/location|sanitation-env\/menu|inspection-area\/inspection-area|snow-field\/snow-field-register/
const scansFirst = /^(remote-open\/scan-unlock|scan-use-asset-detail\/scan-use-asset-detail|equ-bind\/add-equ-bind)$/

/** Opens what an entry of the platform's menus names: a page of the app, or a web page in the bridge. */
export function openEntry({ component = '', path = '' }: Partial<MenuEntry>, code?: string) {
  if (/https?:\/\//.test(path)) openPage(`/pages/common/common-web-view/common-web-view?url=${path}`)
  else openPage(formatAddress(`/${component}${path}`, { code }))
}

/** What a tap on a menu entry does: the permissions it needs, then a scan where one comes first, then its page. */
export async function onMenuClick(entry: MenuEntry) {
  const { path = '' } = entry
  if (usesCamera.test(path) && !(await requestPermissions('CAMERA', 'RECORD_AUDIO', 'READ_PHONE_STATE'))) return
  if (usesPosition.test(path) && !(await requestPermissions('ACCESS_FINE_LOCATION'))) return
  const [page = ''] = path.split('?')
  if (!scansFirst.test(page)) return openEntry(entry)

  const code = await scanCode({ onlyFromCamera: true })
  if (code === undefined) return
  if (page === 'remote-open/scan-unlock') {
    openEntry({ component: 'pages/subpages/barrier-manager/', path: 'remote-open/equ-list' }, code)
  } else {
    openEntry(entry, page === 'equ-bind/add-equ-bind' ? JSON.stringify(code) : code)
  }
}
