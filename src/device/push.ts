/*
 * Wraps the native push plug-in in an object of plain functions that return nothing. Each of them
 * hands a small callback to `call`, which checks that the plug-in exists and then runs it. Results
 * and failures never reach the caller, so nobody can wait for a step to finish before starting the
 * next.
 */
import { Capacitor, registerPlugin } from '@capacitor/core'

export interface PushNotification {
  notificationEventType: string
  extras?: Record<string, unknown>
}

interface PushPlugin {
  requestNotificationPermission(): Promise<void>
  initJPushService(): Promise<void>
  setLoggerEnable(options: { enable: boolean }): Promise<void>
  setBadge(options: { badge: number }): Promise<void>
  setAlias(options: { alias: string; sequence: number }): Promise<void>
  deleteAlias(options: { sequence: number }): Promise<void>
  addListener(event: 'notification', listener: (notification: PushNotification) => void): Promise<unknown>
}

/**
 * Registration and the check in `call` must use the same name, or the check would look for another
 * plug-in.
 */
const name = 'JG-JPush'
const plugin = registerPlugin<PushPlugin>(name)

/** Without the plug-in, in a browser for example, nothing arrives and nothing fails. */
const call = (use: (plugin: PushPlugin) => Promise<unknown>) => {
  // A rejected promise ends here as a warning, so it can't surface as an unhandled rejection.
  if (Capacitor.isPluginAvailable(name)) use(plugin).catch((error: unknown) => console.warn('push:', error))
}

export const push = {
  askPermission: () => call((push) => push.requestNotificationPermission()),
  start: () => call((push) => push.initJPushService()),
  setBadge: (badge: number) => call((push) => push.setBadge({ badge })),
  setAlias: (alias: string, sequence: number) => call((push) => push.setAlias({ alias, sequence })),
  deleteAlias: (sequence: number) => call((push) => push.deleteAlias({ sequence })),
  onNotification: (listener: (notification: PushNotification) => void) =>
    call((push) => push.addListener('notification', listener)),
}
