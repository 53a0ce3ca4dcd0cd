/*
 * Runs the device functions inside a simulated Android shell whose plug-ins are answered here,
 * noting in `sent` and `opened` what reaches them. enterShell has to come before '@/device' is
 * loaded, hence the import by await further down.
 */
import { expect, test } from 'vitest'
import { enterShell } from './shell'

const sent: string[] = []
let isSilent = false
const opened: string[][] = []
enterShell('android', {
  'CapacitorHttp.request'({ url, method }) {
    sent.push(method)
    if (isSilent) return new Promise(() => {})
    return { status: 200, url, headers: { 'Content-Type': 'application/json' }, data: { code: 0 } }
  },
  'Phone.openFile': ({ name, type }) => void opened.push([name, type]),
})
const { httpRequest, installPackage, openDocument, uploadFile } = await import('@/device')

test('what is sent through the phone’s own request layer ends: with its answer, or after its time', async () => {
  const url = 'http://platform.test/form'
  const ways = [
    (timeout: number) => httpRequest({ url, method: 'POST', body: '{}', timeout }),
    (timeout: number) => uploadFile({ url, path: 'data:image/png,abc', field: 'file', timeout }).answer,
  ]
  for (const send of ways) {
    isSilent = false
    expect(await send(5000)).toEqual({ status: 200, text: '{"code":0}' })
    isSilent = true
    await expect(send(100)).rejects.toThrow('请求超时，请稍后重试')
    // The answered and the silent call make two; splice empties the list for the next way.
    expect(sent.splice(0)).toEqual(['POST', 'POST'])
  }
})

test('only an update of the app reaches the phone’s installer', async () => {
  const installer = 'application/vnd.android.package-archive'
  // A file whose own type is the installer's is refused, while the name notes.apk alone does not
  // turn a plain file into an update.
  await expect(openDocument(`data:${installer},abc`)).rejects.toThrow('文件无法打开')
  await openDocument('data:application/octet-stream,abc', 'notes.apk')
  await installPackage('data:application/octet-stream,abc')
  expect(opened).toEqual([
    ['notes.apk', 'application/octet-stream'],
    ['update.apk', installer],
  ])
})
