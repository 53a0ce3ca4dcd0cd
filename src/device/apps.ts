import { readDataAddress } from './files'
import { hasPhone, iPhone, phone } from './phone'
import { system } from './system'

/** Other apps of the phone that this one hands things to. */

export const openBrowser = (url: string) => void window.open(url, '_blank', 'noopener')

export const dial = (number: string | number) => {
  location.href = `tel:${encodeURIComponent(number)}`
}

export interface Place {
  latitude: number
  longitude: number
  name?: string
  address?: string
}

export function openMapApp({ latitude, longitude, name = '', address = '' }: Place) {
  const label = encodeURIComponent(name || address)
  const at = `${latitude},${longitude}`
  if (system.os === 'android') location.href = `geo:${at}?q=${at}(${label})`
  else if (system.os === 'ios') location.href = `maps://?ll=${at}&q=${label}`
  else openBrowser(`https://www.openstreetmap.org/?mlat=${latitude}&mlon=${longitude}#map=17/${latitude}/${longitude}`)
}

/** Puts a file among a browser's downloads: opened there, a script in it could run as the app itself. */
const saveFile = (href: string, download: string) =>
  Object.assign(document.createElement('a'), { href, download, target: '_blank', rel: 'noopener' }).click()

async function encoded(path: string) {
  const [, type = '', data = ''] = /^data:([^;,]*)[^,]*,(.*)$/s.exec(await readDataAddress(path)) ?? []
  return { type, data }
}

const packageType = 'application/vnd.android.package-archive'

/** What an iPhone knows documents by, where their type does not say it. */
const endings: Record<string, string> = {
  'application/msword': 'doc',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document': 'docx',
  'application/vnd.ms-excel': 'xls',
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet': 'xlsx',
  'application/vnd.ms-powerpoint': 'ppt',
  'application/vnd.openxmlformats-officedocument.presentationml.presentation': 'pptx',
  'text/plain': 'txt',
}

/** Opens a file in whatever the phone has for its kind, and saves it in a browser. What others send installs nothing. */
export async function openDocument(path: string, name = 'file') {
  if (!system.os) return saveFile(path, name)
  const file = await encoded(path)
  if (file.type === packageType) throw new Error('文件无法打开')
  if (hasPhone()) return phone.openFile({ ...file, name })
  const [, ending = endings[file.type] ?? file.type.split('/')[1]] = /\.(\w+)$/.exec(name) ?? []
  const { data } = file
  const { uri } = await iPhone.filesystem.writeFile({ path: `document.${ending}`, data, directory: 'CACHE' })
  await iPhone.fileViewer.openDocumentFromLocalPath({ path: uri })
}

/** Hands an update of the app to the phone's installer. */
export async function installPackage(path: string) {
  if (!hasPhone()) return saveFile(path, 'update.apk')
  await phone.openFile({ ...(await encoded(path)), name: 'update.apk', type: packageType })
}

/** Puts a picture into the phone's album, or among a browser's downloads. */
export async function savePicture(path: string) {
  const name = `${Date.now()}.jpg`
  if (hasPhone()) await phone.savePicture({ ...(await encoded(path)), name })
  else if (system.os) await iPhone.media.savePhoto({ path: await readDataAddress(path) })
  else saveFile(path, name)
}
