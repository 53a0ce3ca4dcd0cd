import { Capacitor } from '@capacitor/core'

/** The app as the phone sees it. The shell's plug-ins load only there. */
const inShell = Capacitor.isNativePlatform()

export function hideSplash() {
  document.getElementById('splash')?.remove()
  if (inShell) void import('@capacitor/splash-screen').then(({ SplashScreen }) => SplashScreen.hide())
}

/** The phone's back key. False in a browser, which has a back button of its own. */
export function onBackKey(listener: () => void): boolean {
  if (inShell) void import('@capacitor/app').then(({ App }) => App.addListener('backButton', listener))
  return inShell
}

export function leaveApp() {
  if (inShell) void import('@capacitor/app').then(({ App }) => App.minimizeApp())
}

export const restart = () => location.reload()

/** The shells are portrait by their own settings; a browser can only be asked. */
export function lockPortrait() {
  const orientation = screen.orientation as (ScreenOrientation & { lock?: (to: string) => Promise<void> }) | undefined
  orientation?.lock?.('portrait-primary').catch(() => {})
}

let awake: Promise<WakeLockSentinel | undefined> | undefined

export function keepAwake(on: boolean) {
  void awake?.then((lock) => lock?.release())
  awake = on ? navigator.wakeLock?.request('screen').catch(() => undefined) : undefined
}
