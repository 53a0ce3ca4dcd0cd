import { hasPhone, phone } from './phone'
import { system } from './system'

export type PermissionAnswer = 'granted' | 'denied' | 'deniedForever'
export type Authorization = 'authorized' | 'denied' | 'not determined'

/** Android asks for each permission while the app runs; elsewhere the system asks by itself when a thing is first used. */
export const permissions = {
  async isGranted(name: string) {
    return !hasPhone() || (await phone.isGranted({ name })).granted
  },
  async request(name: string): Promise<PermissionAnswer> {
    return hasPhone() ? (await phone.request({ name })).answer : 'granted'
  },
  /** Opens the app's page in the system settings. */
  openSettings() {
    if (hasPhone()) void phone.openSettings()
    else if (system.os === 'ios') location.href = 'app-settings:'
  },
  /** What the web view knows about the camera. It knows nothing about the position, whose service tells by itself. */
  async camera(): Promise<Authorization> {
    const state = await navigator.permissions?.query({ name: 'camera' as PermissionName }).then(
      (status) => status.state,
      () => 'prompt' as const,
    )
    return state === 'granted' ? 'authorized' : state === 'denied' ? 'denied' : 'not determined'
  },
}
