/*
 * Declares the native calls of both shells and registers a proxy for each plug-in. Registering
 * works on every platform, but a call fails where the plug-in is missing, so `hasPhone()` or the
 * system has to be checked before one is made.
 */
import { Capacitor, registerPlugin } from '@capacitor/core'

/** What only the Android shell can do; its other half is `PhonePlugin.java`. */
interface Phone {
  isGranted(options: { name: string }): Promise<{ granted: boolean }>
  request(options: { name: string }): Promise<{ answer: 'granted' | 'denied' | 'deniedForever' }>
  openSettings(): Promise<void>
  /**
   * `data` is bare base64: of `data:image/png;base64,AAAA`, `type` gets `image/png` and `data`
   * only `AAAA`.
   */
  openFile(options: { data: string; name: string; type: string }): Promise<void>
  savePicture(options: { data: string; name: string }): Promise<void>
}

export const phone = registerPlugin<Phone>('Phone')
export const hasPhone = () => Capacitor.isPluginAvailable('Phone')

/** What the app uses of the iPhone shell's plug-ins. */
interface IPhonePlugins {
  /**
   * Unlike `savePicture` above, this takes the whole data address, its head included.
   */
  Media: { savePhoto(options: { path: string }): Promise<unknown> }
  Filesystem: { writeFile(options: { path: string; data: string; directory: 'CACHE' }): Promise<{ uri: string }> }
  FileViewer: { openDocumentFromLocalPath(options: { path: string }): Promise<void> }
  Geolocation: {
    requestPermissions(): Promise<{ location: string }>
    getCurrentPosition(options: { enableHighAccuracy: boolean }): Promise<Pick<GeolocationPosition, 'coords'>>
    clearWatch(options: { id: string }): Promise<void>
  }
  /** Its other half is in `MainViewController.swift`. */
  PositionAccuracy: { get(): Promise<{ isExact: boolean }> }
}

/**
 * The name picks the type of the methods too, so one that `IPhonePlugins` lacks does not compile.
 */
const plugin = <Name extends keyof IPhonePlugins>(name: Name) => registerPlugin<IPhonePlugins[Name]>(name)

export const iPhone = {
  media: plugin('Media'),
  filesystem: plugin('Filesystem'),
  fileViewer: plugin('FileViewer'),
  geolocation: plugin('Geolocation'),
  positionAccuracy: plugin('PositionAccuracy'),
}
