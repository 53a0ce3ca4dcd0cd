import nativeBridge from '@capacitor/android/capacitor/src/main/assets/native-bridge.js?raw'
import { expect, test } from 'vitest'
import { httpRequest, uploadFile } from '@/device'

interface NativeCall {
  callbackId: string
  options: { url: string; method: string; dataType: string }
}

/** Puts the shell's own request layer under the app; the test plays the phone behind it. */
function enterShell() {
  const calls: NativeCall[] = []
  const androidBridge = {
    postMessage: (message: string) => calls.push(JSON.parse(message)),
    onmessage: (_: { data: string }) => {},
  }
  const CapacitorHttpAndroidInterface = { isEnabled: () => true }
  Object.assign(window, { androidBridge, CapacitorHttpAndroidInterface, WEBVIEW_SERVER_URL: location.origin })
  new Function(nativeBridge)()
  const answer = ({ callbackId, options: { url } }: NativeCall) => {
    const data = { status: 200, url, headers: { 'Content-Type': 'application/json' }, data: { code: 0 } }
    androidBridge.onmessage({ data: JSON.stringify({ callbackId, success: true, data }) })
  }
  return { calls, answer }
}

test('what is sent through the phone’s own request layer ends: with its answer, or after its time', async () => {
  const { calls, answer } = enterShell()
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
