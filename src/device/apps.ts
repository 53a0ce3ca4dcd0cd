import { readDataAddress } from './files'
import { hasPhone, phone } from './phone'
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

async function encoded(path: string) {
  const [, type = '', data = ''] = /^data:([^;,]*)[^,]*,(.*)$/s.exec(await readDataAddress(path)) ?? []
  return { type, data }
}

const packageType = 'application/vnd.android.package-archive'

/** Opens a file in whatever the phone has for its kind. What others send installs nothing. */
export async function openDocument(path: string, name = 'file') {
  if (!hasPhone()) return openBrowser(path)
  const file = await encoded(path)
  if (file.type === packageType) throw new Error('文件无法打开')
  await phone.openFile({ ...file, name })
}

/** Hands an update of the app to the phone's installer. */
export async function installPackage(path: string) {
  if (!hasPhone()) return openBrowser(path)
  await phone.openFile({ ...(await encoded(path)), name: 'update.apk', type: packageType })
}

/** Puts a picture into the phone's album, or among a browser's downloads. */
export async function savePicture(path: string) {
  const name = `${Date.now()}.jpg`
  if (hasPhone()) await phone.savePicture({ ...(await encoded(path)), name })
  else Object.assign(document.createElement('a'), { href: path, download: name }).click()
}
