import nativeBridge from '@capacitor/android/capacitor/src/main/assets/native-bridge.js?raw'

// What the app hands to a plug-in is the test's to check.
type Options = Record<string, any> // eslint-disable-line @typescript-eslint/no-explicit-any

interface NativeCall {
  callbackId: string
  pluginId: string
  methodName: string
  options: Options
}

/**
 * Puts a shell's own layer under the app, which has to be loaded after it. The test plays the phone behind it: it says
 * what each method of a plug-in answers, by names like "Media.savePhoto".
 */
export function enterShell(os: 'android' | 'ios', methods: Record<string, (options: Options) => unknown>) {
  const plugins = new Map<string, { name: string; rtype: string }[]>()
  for (const [name, method] of Object.keys(methods).map((key) => key.split('.') as [string, string]))
    plugins.set(name, [...(plugins.get(name) ?? []), { name: method, rtype: 'promise' }])
  const PluginHeaders = [...plugins].map(([name, methods]) => ({ name, methods }))
  const shell = { Capacitor: { PluginHeaders, fromNative: (_: object) => {} }, WEBVIEW_SERVER_URL: location.origin }

  async function call({ callbackId, pluginId, methodName, options }: NativeCall) {
    const answer = await Promise.resolve(options)
      .then(methods[`${pluginId}.${methodName}`])
      .then(
        (data = {}) => ({ success: true, data }),
        ({ message, code }: Error & { code?: string }) => ({ success: false, error: { message, code } }),
      )
    shell.Capacitor.fromNative({ callbackId, ...answer })
  }
  const isHttpEnabled = 'CapacitorHttp.request' in methods
  if (os === 'android') {
    const androidBridge = { postMessage: (message: string) => void call(JSON.parse(message)) }
    Object.assign(window, shell, { androidBridge, CapacitorHttpAndroidInterface: { isEnabled: () => isHttpEnabled } })
  } else {
    const webkit = { messageHandlers: { bridge: { postMessage: call } } }
    Object.assign(window, shell, { webkit, prompt: () => String(isHttpEnabled) })
  }
  new Function(nativeBridge)()
}
