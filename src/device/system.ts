import { Capacitor } from '@capacitor/core'
import { storage } from './storage'

const platform = Capacitor.getPlatform()
const agent = navigator.userAgent

const chromeVersion = () => Number(/Chrome\/(\d+)/.exec(navigator.userAgent)?.[1])

/** 32 hexadecimal digits that nobody else has. */
export const randomId = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join('')

function deviceId() {
  const known = storage.own<string>('id')
  if (known) return known
  const id = randomId()
  storage.keep('id', id)
  return id
}

/** The phone and the installed app. A browser is neither iOS nor Android. */
export const system = {
  os: (platform === 'web' ? '' : platform) as 'ios' | 'android' | '',
  osVersion: /(?:Android|OS) ([\d._]+)/.exec(agent)?.[1]?.replace(/_/g, '.') ?? '',
  appVersion: __APP_VERSION__,
  appVersionCode: __APP_VERSION_CODE__,
  deviceId: deviceId(),
  language: navigator.language,
}

/** Up to version 84, an Android web view lets every page within the app call the phone, and the app cannot answer it. */
export const canShowWebPages = () => system.os !== 'android' || !(chromeVersion() < 85)
