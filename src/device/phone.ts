import { Capacitor, registerPlugin } from '@capacitor/core'

/** What only the Android shell can do; its other half is `PhonePlugin.java`. */
interface Phone {
  isGranted(options: { name: string }): Promise<{ granted: boolean }>
  request(options: { name: string }): Promise<{ answer: 'granted' | 'denied' | 'deniedForever' }>
  openSettings(): Promise<void>
  openFile(options: { data: string; name: string; type: string }): Promise<void>
  savePicture(options: { data: string; name: string }): Promise<void>
}

export const phone = registerPlugin<Phone>('Phone')
export const hasPhone = () => Capacitor.isPluginAvailable('Phone')
