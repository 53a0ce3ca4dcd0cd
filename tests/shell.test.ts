import nativeBridge from '@capacitor/android/capacitor/src/main/assets/native-bridge.js?raw'
import { beforeEach, expect, test } from 'vitest'

interface NativeCall {
  callbackId: string
  methodName: string
  options: { url: string; method: string; name?: string; type?: string }
}

/** Puts the shell's own layer under the app; the test plays the phone behind it. */
const calls: NativeCall[] = []
const androidBridge = {
  postMessage: (message: string) => calls.push(JSON.parse(message)),
  onmessage: (_: { data: string }) => {},
}
const CapacitorHttpAndroidInterface = { isEnabled: () => true }
Object.assign(window, { androidBridge, CapacitorHttpAndroidInterface, WEBVIEW_SERVER_URL: location.origin })
const PluginHeaders = [{ name: 'Phone', methods: [{ name: 'openFile', rtype: 'promise' }] }]
Object.assign(window, { Capacitor: { PluginHeaders } })
new Function(nativeBridge)()
const { httpRequest, installPackage, openDocument, uploadFile } = await import('@/device')

function answer({ callbackId, options: { url } }: NativeCall) {
  const data = { status: 200, url, headers: { 'Content-Type': 'application/json' }, data: { code: 0 } }
  androidBridge.onmessage({ data: JSON.stringify({ callbackId, success: true, data }) })
}

beforeEach(() => void calls.splice(0))

test('what is sent through the phone’s own request layer ends: with its answer, or after its time', async () => {
  const url = 'http://platform.test/form'
  const ways = [
    (timeout: number) => httpRequest({ url, method: 'POST', body: '{}', timeout }),
    (timeout: number) => uploadFile({ url, path: 'data:image/png,abc', field: 'file', timeout }).answer,
  ]
  for (const send of ways) {
    const sent = send(5000)
    await expect.poll(() => calls).toHaveLength(1)
    answer(calls[0]!)
    expect(await sent).toEqual({ status: 200, text: '{"code":0}' })
    await expect(send(100)).rejects.toThrow('请求超时，请稍后重试')
    expect(calls.splice(0).map(({ options }) => options.method)).toEqual(['POST', 'POST'])
  }
})

test('only an update of the app reaches the phone’s installer', async () => {
  const installer = 'application/vnd.android.package-archive'
  await expect(openDocument(`data:${installer},abc`)).rejects.toThrow('文件无法打开')
  void openDocument('data:application/octet-stream,abc', 'notes.apk')
  void installPackage('data:application/octet-stream,abc')
  await expect.poll(() => calls).toHaveLength(2)
  const types = calls.map(({ options: { name, type } }) => [name, type])
  expect(types.sort()).toEqual([
    ['notes.apk', 'application/octet-stream'],
    ['update.apk', installer],
  ])
})
