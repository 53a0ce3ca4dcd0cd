/*
 * Runs the app as inside an iOS shell whose plug-ins are played by the handlers below. These read
 * and write one phone object, so a test changes a flag to make the phone refuse something, then
 * looks at album, written or opened for the outcome. The state outlives a test, so lists grow and
 * flags stay as they were left. The shell has to be entered before the app's modules are loaded,
 * which is why those are imported dynamically after it.
 */
import { expect, test, vi } from 'vitest'
import { enterShell } from './shell'

const refusal = (message: string, code = '') => Object.assign(new Error(message), { code })
const phone = {
  permission: 'granted',
  isExact: true,
  hasReception: true,
  /** The plug-in hears the phone until a failure, and again after a watch has ended. */
  isListening: true,
  album: [] as string[],
  isAlbumOpen: true,
  written: [] as object[],
  opened: [] as string[],
}
enterShell('ios', {
  'Geolocation.requestPermissions': () => ({ location: phone.permission }),
  'Geolocation.getCurrentPosition'() {
    // After a failure the plug-in falls silent: the next question never settles, unless clearWatch
    // was called in between.
    if (!phone.isListening) return new Promise(() => {})
    phone.isListening = phone.hasReception
    if (!phone.hasReception) throw refusal('There was en error trying to obtain the location.', 'OS-PLUG-GLOC-0002')
    return { coords: { latitude: 31, longitude: 121, accuracy: 8 } }
  },
  'Geolocation.clearWatch': () => void (phone.isListening = true),
  'PositionAccuracy.get': () => ({ isExact: phone.isExact }),
  'Media.savePhoto'({ path }) {
    if (!phone.isAlbumOpen) throw refusal('Access to photos not allowed by user', 'accessDenied')
    phone.album.push(path)
  },
  'Filesystem.writeFile'({ path, data, directory }) {
    phone.written.push({ path, isFilled: data.length > 100, directory })
    return { uri: `file:///caches/${path}` }
  },
  'FileViewer.openDocumentFromLocalPath': ({ path }) => void phone.opened.push(path),
})
/**
 * Static imports would be hoisted above enterShell, and the modules would load before the shell is
 * there.
 */
const { button, openAs, text } = await import('./app')
const { openDocument } = await import('@/device')
const { locationService } = await import('@/common/location')
const { playFlv } = await import('@/components/media/flv-player')
const { newWorld, until } = await import('./platform')

test('the card of a vehicle reaches the album, or the user hears that it did not', async () => {
  const data = { id: 'car1', carNo: '东A·10003' }
  await openAs('captain', '/pages/subpages/car-manager/car/car-qr-code', { data })
  await button('保存到本地').click()
  await expect.element(text('保存成功')).toBeVisible()
  expect(phone.album).toEqual([expect.stringMatching(/^data:image\/jpeg;base64,./)])
  phone.isAlbumOpen = false
  await button('保存到本地').click()
  await expect.element(text('图片保存失败')).toBeVisible()
})

test('documents open in the phone’s viewer, which knows them by their ending', async () => {
  const data = { fileId: [{ id: 'photo-1', name: '检验报告.pdf', type: 'application/pdf' }] }
  const page = '/pages/subpages/car-manager/car-annual-inspection-detail/car-annual-inspection-detail'
  const { world } = await openAs('captain', page, { data })
  await world.disturb({ path: 'file/get', status: 404 })
  await button(/检验报告/).click()
  await expect.element(text('文件打开失败')).toBeVisible()
  await world.disturb()
  await button(/检验报告/).click()
  // A single entry also shows that the failed attempt before it opened nothing.
  await until(() => expect(phone.opened).toEqual(['file:///caches/document.pdf']))
  expect(phone.written).toEqual([{ path: 'document.pdf', isFilled: true, directory: 'CACHE' }])
  // The ending comes from the media type, as a data URL has no name: application/vnd.ms-excel
  // gives xls and image/png gives png.
  await openDocument('data:application/vnd.ms-excel,abc')
  await openDocument('data:image/png,abc')
  expect(phone.opened.slice(1)).toEqual(['file:///caches/document.xls', 'file:///caches/document.png'])
})

test('a position needs the permission for the exact one, and a failure is not the last word', async () => {
  await openAs('driver', '/pages/message/message-detail')
  for (const [state, question] of [
    [{ permission: 'denied' }, '你没有开启定位权限，是否去开启？'],
    [{ isExact: false }, '你没有开启精确定位，是否去开启？'],
  ] as const) {
    // One obstacle at a time is put up and taken down again at the end of the round, so the second
    // question is not caused by the first.
    Object.assign(phone, state)
    const failure = { errorMessage: '定位失败，未获取到定位信息', isRefused: true }
    await expect(locationService.getLocation()).rejects.toMatchObject(failure)
    await expect.element(text(question)).toBeVisible()
    await button('取消').click()
    Object.assign(phone, { permission: 'granted', isExact: true })
  }
  phone.hasReception = false
  await expect(locationService.getLocation()).rejects.toMatchObject({ errorMessage: '无法获取定位' })
  // Reception alone is not enough here. The failure above has silenced the plug-in, so this call
  // succeeds only if the service has ended a watch before asking again.
  phone.hasReception = true
  expect(await locationService.getLocation()).toMatchObject({ accuracy: 8, fullAddress: expect.stringMatching(/./) })
})

test('a live stream plays while it still arrives', async () => {
  const { address } = newWorld()
  // The shell's own requests end with the answer, and a live stream never does.
  vi.spyOn(window, 'fetch').mockReturnValue(new Promise(() => {}))
  // Browsers let a muted video start without a touch of the user.
  const video = document.body.appendChild(Object.assign(document.createElement('video'), { muted: true }))
  const stop = playFlv(video, { url: `${address}/server-video/live.flv`, isLive: true }, () => {})
  // Above 1 means that data for the current frame is there, though the stream has not ended.
  await until(() => expect(video.readyState).toBeGreaterThan(1))
  stop()
  video.remove()
})

test('before iOS 17.1 a camera that streams FLV says what it needs', async () => {
  // The constructor is taken away before the page opens, so the player finds no way to feed FLV to
  // the video and has to say so.
  vi.stubGlobal('MediaSource', undefined)
  const data = { assetId: 'car1', name: '东A·10003', deviceNum: 'GPS1', videoStatus: 1 }
  await openAs('captain', '/pages/subpages/car-manager/car-control-video-real/car-control-video-real', { data })
  await button(/通道号2/).click()
  await expect.element(text('播放该视频需要 iOS 17.1 或更高版本')).toBeVisible()
  vi.unstubAllGlobals()
})
