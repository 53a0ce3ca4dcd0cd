/*
 * Drives the photo features in a browser: choosing, shrinking, uploading, stamping, scanning and
 * the live camera, with the device storage beside them. Most tests open a page as some user, let
 * choosePictures stand in for the phone's chooser, and press buttons as a person would. The world
 * that openAs returns records requests and can be disturbed to fail or keep silent. A disturbance
 * therefore has to be set before the tap that sends the request, and results that come later are
 * awaited with until.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createApp, h, ref } from 'vue'
import { breakLines } from '@/common/watermark'
import ImagePicker from '@/components/form/image-picker.vue'
import type { Photo } from '@/composables/photos'
import { takePhotos } from '@/composables/take-photos'
import { openCamera, storage, system, uploadFile } from '@/device'
import { drawPicture, loadPicture, pickPictures, pictureSize } from '@/device/pictures'
import { readCode } from '@/device/scanner'
import { openPage, relaunch } from '@/runtime'
import { createPage, pageKey } from '@/runtime/page'
import { pressBack, topPage } from '@/runtime/stack'
import { button, openAs, text } from './app'
import { choosePictures, photo } from './pictures'
import { until } from './platform'

const feedback = '/pages/subpages/profile/feedback/feedback'

test('photos of a form are stored once, also when one of them fails at first', async () => {
  const { world } = await openAs('driver', feedback)
  choosePictures(await photo(), await photo(), await photo())
  await page.getByLabelText('反馈内容：').fill('看不清油表')
  await button('添加照片').click()
  await expect.element(button('删除照片').nth(2)).toBeVisible()
  await button('删除照片').nth(1).click()
  // Only one upload fails, so the second submission finds the platform working again.
  await world.disturb({ path: 'file/upload', status: 500, times: 1 })
  await button('提交').click()
  await button('确定').click()
  await expect.element(text('服务器内部错误 statusCode: 500')).toBeVisible()
  await button('提交').click()
  await button('确定').click()
  // The expectation inside until makes it try again as long as no request has arrived; the list is
  // handed out once there is exactly one.
  const [sent] = await until(async () => {
    const requests = await world.requests('create-feedback')
    expect(requests).toHaveLength(1)
    return requests
  })
  // Two photos are left after the deletion. One upload fails and only that one is repeated, so
  // there are 2 + 1 = 3 uploads; sending both again would make 4. The form itself names two
  // images.
  expect([(await world.requests('file/upload')).length, sent!.params.feedImg.length]).toEqual([3, 2])
})

test('a login that has ended shows with the first photo; after signing in again the form is sent', async () => {
  const { world } = await openAs('driver', feedback)
  choosePictures(await photo())
  await page.getByLabelText('反馈内容：').fill('看不清油表')
  await button('添加照片').click()
  await expect.element(button('删除照片')).toBeVisible()
  await world.disturb({ path: '-api/', code: 401, msg: '账号未登录', times: 2 })
  await button('提交').click()
  await button('确定').click()
  await expect.element(text('登陆失效，请重新登陆')).toBeVisible()
  await button('确定').click()
  await button('驾驶员').click()
  await button(/^登/).click()
  await button('提交').click()
  await button('确定').click()
  // Until the form arrives the list is empty, and the optional chaining turns that into a failed
  // expectation that is tried again rather than a crash.
  await until(async () => expect((await world.requests('create-feedback'))[0]?.params.feedImg).toHaveLength(1))
})

test('photos that are sent at once go off when they are chosen, and again after a failure', async () => {
  const { world } = await openAs('driver', '/pages/message/message-detail')
  const photos = ref<Photo[]>([])
  const form = document.body.appendChild(document.createElement('div'))
  // The picker is controlled from here: each update replaces the list in photos, and the render
  // function reads it again.
  const app = createApp(() =>
    h(ImagePicker, {
      modelValue: photos.value,
      'onUpdate:modelValue': (list: Photo[]) => (photos.value = list),
      isUploadedAtOnce: true,
    }),
  )
  // This Vue app is separate from the one that shows the page and inherits nothing from it, so the
  // page that the picker looks up has to be provided by hand, before mounting.
  app.provide(pageKey, createPage(topPage.value!, ref(true)))
  app.mount(form)
  choosePictures(await photo(), await photo())
  await world.disturb({ path: 'file/upload', status: 500, times: 1 })
  await button('添加照片').click()
  await button('点击重试').click()
  // An uploaded photo carries a text as its id, so two texts mean that both uploads have
  // succeeded, the repeated one included.
  await until(() => expect(photos.value.map(({ id }) => typeof id)).toEqual(['string', 'string']))
  // Two photos and one repetition: 2 + 1 = 3.
  expect(await world.requests('file/upload')).toHaveLength(3)
  app.unmount()
  form.remove()
})

test('photos that are still being made smaller show at once, and a form waits for them', async () => {
  const { world } = await openAs('driver', feedback)
  // Kept before the spy is set. Inside the mock, the global name would lead back to the mock
  // itself.
  const decode = createImageBitmap as (photo: Blob) => Promise<ImageBitmap>
  let go = () => {}
  // Every decoding waits for this one promise, so the pictures stay unfinished until go is called.
  const isSlow = new Promise<void>((resolve) => (go = resolve))
  vi.spyOn(window, 'createImageBitmap').mockImplementation((photo) => isSlow.then(() => decode(photo as Blob)))
  choosePictures(await photo(), await photo())
  await page.getByLabelText('反馈内容：').fill('看不清油表')
  await button('添加照片').click()
  await until(() => expect(document.querySelectorAll('.image-picker [role=progressbar]')).toHaveLength(2))
  await button('提交').click()
  // The question whether to submit must not come up while pictures are unfinished.
  await expect.element(text('是否提交？')).not.toBeInTheDocument()
  go()
  // Nobody taps 提交 a second time: the first tap has waited for the pictures and now asks its
  // question.
  await button('确定').click()
  await until(async () => expect((await world.requests('create-feedback'))[0]?.params.feedImg).toHaveLength(2))
})

test('six photos are sent two at a time, and one that is taken out leaves the line', async () => {
  const { world } = await openAs('driver', feedback)
  choosePictures(...(await Promise.all(Array.from({ length: 6 }, () => photo()))))
  await page.getByLabelText('反馈内容：').fill('看不清油表')
  await button('添加照片').click()
  await expect.element(button('删除照片').nth(5)).toBeVisible()
  // Silent uploads never finish, so the number of requests equals the number of uploads under way.
  await world.disturb({ path: 'file/upload', silent: true })
  await button('提交').click()
  await button('确定').click()
  const asked = async () => (await world.requests('file/upload')).length
  await until(async () => expect(await asked()).toBe(2))
  // Gives a third upload the time to show up. Without the pause the next check would pass even if
  // the limit of two were broken a moment later.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(await asked()).toBe(2)
  await expect.element(text('图片上传中，还剩6张')).toBeVisible()
  // Leaving the form drops the four photos that still wait. Had they stayed in line, more requests
  // could follow.
  relaunch('/pages/profile/profile')
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(await asked()).toBe(2)
})

test('of three pictures the two readable ones are kept', async () => {
  await openAs('driver', feedback)
  // The broken file calls itself a JPEG by name and type, so only an attempt to read it can tell
  // that it is none.
  choosePictures(await photo(), new File(['no picture'], 'broken.jpg', { type: 'image/jpeg' }), await photo())
  await button('添加照片').click()
  await expect.element(text('1张图片无法读取')).toBeVisible()
  expect(button('删除照片').elements()).toHaveLength(2)
})

test('whoever chooses more photos than there may be hears how many are left out', async () => {
  await openAs('driver', feedback)
  choosePictures(await photo(), await photo(), await photo())
  // Three are chosen and two allowed, so the message counts 3 - 2 = 1 as left out.
  expect(await pickPictures({ count: 2 })).toHaveLength(2)
  await expect.element(text('最多可选2张图片，其余1张未添加')).toBeVisible()
})

test('on Android the user chooses between the camera and the album', async () => {
  await openAs('driver', feedback)
  // Has to be set before the tap, which is when the choice between camera and album is offered.
  Object.assign(system, { os: 'android' })
  choosePictures(await photo())
  await button('添加照片').click()
  await button('拍照').click()
  await expect.element(button('删除照片')).toBeVisible()
  // The spy that choosePictures has set remembers the element each click was called on. That is
  // how the input can be examined, though no test ever looks it up in the page.
  const [input] = vi.mocked(HTMLInputElement.prototype.click).mock.contexts as HTMLInputElement[]
  expect(input!.capture).toBe('environment')
})

test('"back" waits while a form is being sent; when that fails, everything is still there', async () => {
  const { world } = await openAs('driver', feedback)
  await page.getByLabelText('反馈内容：').fill('好用')
  // The request is recorded but gets no answer yet, which keeps the form in the state of being
  // sent.
  await world.disturb({ path: 'create-feedback', silent: true, status: 500 })
  await button('提交').click()
  await button('确定').click()
  await until(async () => expect(await world.requests('create-feedback')).toHaveLength(1))
  // This press must have no effect; the input checked below would be gone if the form had closed.
  pressBack('phone')
  // Without arguments the disturbance is lifted, and the request that was held back now comes to
  // its failure.
  await world.disturb()
  await expect.element(text(/服务器内部错误/)).toBeVisible()
  await expect.element(page.getByLabelText('反馈内容：')).toHaveValue('好用')
  // Sending is over, so the same key leaves the form this time.
  pressBack('phone')
  expect(topPage.value?.path).toBe('/pages/profile/profile')
})

test('a stamped photo is handed over whole; an unreadable one is not', async () => {
  const preview = '/pages/common/watermark-camera-preview/watermark-camera-preview'
  const image = URL.createObjectURL(await photo(600, 800))
  const { answers } = await openAs('driver', preview, {
    image,
    address: '人民路88号'.repeat(20),
    lat: '31.2',
    lng: '121.4',
  })
  await button('使用照片').click()
  expect(answers[0]![0]).toBe('selectedPhoto')
  // A new picture has to come back, not the one that was handed in, and below it must still
  // measure 600 by 800.
  expect(answers[0]![1]).not.toBe(image)
  expect(await pictureSize(answers[0]![1] as string)).toEqual({ width: 600, height: 800 })

  // No blob belongs to this address, so loading fails. The page still has to answer whoever opened
  // it.
  const broken = await openAs('driver', preview, { image: 'blob:nothing' })
  await expect.element(text('获取图片失败')).toBeVisible()
  await until(() => expect(broken.answers).toEqual([['selectedPhoto', '']]))
})

/** Holds the phone's position back until the returned function is called. */
function delayPosition() {
  // Collects the callbacks of all requests for a position. The returned function answers those
  // collected so far with the same place; a request made afterwards waits until it is called
  // again.
  const waiting: PositionCallback[] = []
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((found) => void waiting.push(found))
  const coords = { latitude: 31.23, longitude: 121.47 } as GeolocationCoordinates
  return () => waiting.forEach((found) => found({ coords } as GeolocationPosition))
}

const shownPhoto = () => document.querySelector<HTMLImageElement>('.photo-decision img')?.src

test('a photo is shown before its place is known, and stamped anew when it is', async () => {
  await openAs('driver', '/pages/message/message-detail')
  const locate = delayPosition()
  choosePictures(await photo(600, 800))
  // Not awaited here, because the promise settles only after the tap on 使用照片 further down.
  const taken = takePhotos({ count: 1, isWatermark: true })
  await expect.element(button('使用照片')).toBeVisible()
  const first = shownPhoto()
  locate()
  // A new stamp makes a new picture with another address, so a changed source shows that the place
  // has been added.
  await until(() => expect(shownPhoto()).not.toBe(first))
  const second = shownPhoto()
  await button('使用照片').click()
  // The caller must get the picture that was on show at the tap, not the first one without its
  // place.
  expect(await taken).toEqual([second])
})

/**
 * Fetching a blob address fails once it has been revoked, so this tells whether the picture behind
 * it is still held.
 */
const isKept = (path: string) => fetch(path).then(Boolean, () => false)

test('a photo is given up with the last page that can use it, the plain one as soon as it is stamped', async () => {
  const [form, part] = ['/pages/message/message-detail', '/pages/subpages/car-manager/car-in-out/car-in-out']
  await openAs('driver', form)
  // The second page lies on top of the form and is opened with a listener for its result, which
  // ties its photos to the form below.
  openPage(part, {}, { resultData: () => {} })
  choosePictures(await photo(600, 800))
  const taking = takePhotos({ count: 1, isWatermark: true })
  await expect.element(button('使用照片')).toBeVisible()
  // The preview is now the top page, and its query carries the address of the photo before
  // stamping.
  const plain = topPage.value!.query.text('image')
  expect(await isKept(plain)).toBe(true)
  await button('使用照片').click()
  const [stamped] = await taking
  expect(await isKept(plain)).toBe(false)

  // The part has been handed to the form, and nobody else.
  pressBack('phone')
  expect(topPage.value!.path).toBe(form)
  // The page that took the photo is closed, but the form beneath may still use it, so it must live
  // on.
  expect(await isKept(stamped!)).toBe(true)
  // Relaunching closes the form as well, the last page that could use the photo.
  relaunch('/pages/profile/profile')
  expect(await isKept(stamped!)).toBe(false)
})

test('a video that has been fetched is given up with the record that it belongs to', async () => {
  await openAs('captain', '/pages/message/message-detail')
  openPage('/pages/subpages/car-manager/car-work-alarm/car-work-alarm-detail', { id: 'alarm5', alarmType: '6' })
  await button('查看图片').last().click()
  await until(() => expect(topPage.value!.path).toContain('video-browse'))
  const video = topPage.value!.query.text('url')
  pressBack('phone')
  // Only the player has been closed. The record is still open and may show the video again without
  // fetching it.
  expect(await isKept(video)).toBe(true)
  pressBack('phone')
  expect(await isKept(video)).toBe(false)
})

test('two taps on the shutter take one photo', async () => {
  const { answers } = await openAs('driver', '/pages/common/watermark-camera/watermark-camera')
  delayPosition()
  await until(() => expect(document.querySelector('.live-camera__shutter:enabled')).not.toBeNull())
  // The element itself is kept for the second tap. A click called on it arrives even when the
  // preview already covers the camera page, which is the case to be tested.
  const shutter = document.querySelector<HTMLButtonElement>('.live-camera__shutter')!
  shutter.click()
  await until(() => expect(topPage.value?.path).toContain('preview'))
  shutter.click()
  await button('使用照片').click()
  await until(() => expect(topPage.value?.path).toContain('watermark-camera/'))
  // A second photo would have brought another preview or another answer; exactly one entry rules
  // that out.
  expect(answers).toEqual([['selectedPhoto', expect.stringMatching(/^blob:/)]])
})

test.each([
  ['refused', 'NotAllowedError', '你没有开启相机权限'],
  ['missing', 'NotFoundError', '无法打开相机'],
])('a camera that is %s says so, and starts as soon as it can', async (_, name, words) => {
  // Every attempt to start is refused until the spy is removed, so the message stays however often
  // the page tries.
  const refuse = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockRejectedValue(new DOMException('', name))
  await openAs('driver', '/pages/common/idphoto-camera/idphoto-camera')
  await expect.element(text(words)).toBeVisible()
  await expect.element(text('相机启动中...')).not.toBeInTheDocument()
  // The browser's own camera function is back and nothing is tapped, so the page has to try again
  // by itself.
  refuse.mockRestore()
  await until(() => expect(document.querySelector('.live-camera__shutter:enabled')).not.toBeNull())
  await expect.element(text(words)).not.toBeInTheDocument()
})

test('an address is broken between characters, and no line is too wide', () => {
  // Each character counts as 10 wide. Four make 40 and fit into 45, a fifth would make 50, so ten
  // characters are split into 4, 4 and 2.
  const lines = breakLines('东城区人民路八十八号', 45, (line) => line.length * 10)
  expect(lines).toEqual(['东城区人', '民路八十', '八号'])
  expect(breakLines('', 45, () => 0)).toEqual([])
})

test('a photo says how it was taken, in either order of bytes, and is turned upright once, on old phones too', async () => {
  // The upper half is red and the rest stays green, so the place of the red half shows how a
  // picture has been turned.
  const sensor = await photo(60, 80, (canvas) => {
    canvas.fillStyle = '#f00'
    canvas.fillRect(0, 0, 60, 40)
  })
  const exif = [0xff, 0xe1, 0, 46, ...new TextEncoder().encode('Exif\0\0')]
  const onItsSide = [0, 1, 0, 3, 0, 0, 0, 1, 0, 9, 0, 0, 0x1, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0]
  const upsideDown = [0x12, 0x1, 3, 0, 1, 0, 0, 0, 3, 0, 0, 0, 1, 0, 3, 0, 1, 0, 0, 0, 9, 0, 0, 0]
  // All three hold the same pixels and differ in the head put in after the first two bytes. The
  // first has none, the others describe their position in opposite byte orders.
  const taken = [
    [],
    [...exif, 0x4d, 0x4d, 0, 42, 0, 0, 0, 8, 0, 2, ...onItsSide],
    [...exif, 0x49, 0x49, 42, 0, 8, 0, 0, 0, 2, 0, ...upsideDown],
  ].map((head) => new File([sensor.slice(0, 2), new Uint8Array(head), sensor.slice(2)], '', { type: 'image/jpeg' }))

  /** Where the red half is. */
  async function seen(path: string) {
    const picture = await loadPicture(path)
    const { width, height } = picture
    const canvas = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
    canvas.drawImage(picture, 0, 0)
    // The green ground has a red value of 51 and the red half 255. A limit of 200 tells them apart
    // even after the losses of JPEG.
    const isRed = (x: number, y: number) => canvas.getImageData(x, y, 1, 1).data[0]! > 200
    const sides = { top: [width / 2, 5], right: [width - 5, height / 2], bottom: [width / 2, height - 5] } as const
    // If none of the three sides is red, find gives undefined and reading from it throws, which
    // fails the test.
    return Object.entries(sides).find(([, [x, y]]) => isRed(x, y))![0]
  }
  for (const isOld of [false, true]) {
    // In the second round the modern way of decoding fails, so the pictures have to take the way
    // of old phones and end up the same.
    if (isOld) vi.spyOn(window, 'createImageBitmap').mockRejectedValue(new Error())
    choosePictures(...taken)
    const paths = await pickPictures({ count: 3 })
    // Turning twice would show here: the picture that stands upside down would have its red half
    // at the top again.
    expect(await Promise.all(paths.map((path) => seen(path!)))).toEqual(['top', 'right', 'bottom'])
  }
})

test('the live camera takes a picture and gives the camera back', async () => {
  const video = document.body.appendChild(document.createElement('video'))
  const camera = await openCamera(video)
  const { width, height } = await pictureSize(await camera.snapshot())
  expect([width, height]).toEqual([video.videoWidth, video.videoHeight])
  // The track is taken from the video before stopping, so that its state can be asked afterwards
  // whatever becomes of the stream.
  const [track] = (video.srcObject as MediaStream).getTracks()
  camera.stop()
  expect(track!.readyState).toBe('ended')
})

const qrCode = `
#######..#.#..#######
#.....#..##.#.#.....#
#.###.#.#.###.#.###.#
#.###.#.#.....#.###.#
#.###.#.###.#.#.###.#
#.....#.####..#.....#
#######.#.#.#.#######
........#............
#.#####...##..#####..
#......#...####..##.#
##...##.###.#.##.....
#.#..#.#...####..###.
#.#.#.##.##.#..#..#..
........###.#..#..#..
#######..#.#.#..#..#.
#.....#.###....##.##.
#.###.#.####.#..##.#.
#.###.#.##.#####.#...
#.###.#.#.#.#.##.##..
#.....#..#.####...#..
#######.#...#..#.#.#.`

test('a QR code is read from a picture', async () => {
  const path = await drawPicture(232, 232, (canvas) => {
    canvas.fillStyle = '#fff'
    canvas.fillRect(0, 0, 232, 232)
    canvas.fillStyle = '#000'
    // The text begins with a line break, so row 0 is empty and the code starts at 24 + 8 = 32,
    // level with its left edge. Its 21 modules of 8 take 168, and 32 remain on each side of 232.
    qrCode
      .split('\n')
      .forEach((row, y) =>
        [...row].forEach((module, x) => module === '#' && canvas.fillRect(32 + x * 8, 24 + y * 8, 8, 8)),
      )
  })
  expect(await readCode(await (await fetch(path)).blob())).toBe('A&B=1')
})

test('uploads can be stopped, before they are sent too, and an unreadable file has a text for people', async () => {
  const { world } = await openAs('driver', feedback)
  await world.disturb({ path: 'file/upload', silent: true })
  const upload = (path: string) =>
    uploadFile({ url: `${world.address}/admin-api/infra/file/upload`, path, field: 'file' })
  // Stopped in the same breath, before anything has been sent; the answer must still be rejected
  // rather than stay open.
  const early = upload('data:,abc')
  early.abort()
  await expect(early.answer).rejects.toThrow('已取消')
  const late = upload('data:,abc')
  // Waits for the request to arrive, so that the next abort hits an upload that is really under
  // way.
  await until(async () => expect(await world.requests('file/upload')).not.toHaveLength(0))
  late.abort()
  await expect(late.answer).rejects.toThrow('已取消')
  await expect(upload('blob:nothing').answer).rejects.toThrow('文件无法读取')
  // Only the late upload has reached the platform, neither the early one nor the unreadable file.
  expect(await world.requests('file/upload')).toHaveLength(1)
})

test('storage survives damaged values, a full phone and a sign-out', () => {
  localStorage.setItem('broken', '{')
  // Set after the damaged value has been written, since that needs the real setItem.
  const setItem = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  storage.set('some', 1)
  // Neither the damaged value nor the failed writing throws. Both read as undefined, with one
  // warning in all.
  expect([storage.get('broken'), storage.get('some'), warn.mock.calls.length]).toEqual([undefined, undefined, 1])
  setItem.mockRestore()
  const own = storage.own('id')
  storage.clear()
  // Clearing must not touch what storage keeps as its own: the same value is there before and
  // after.
  expect([storage.own('id'), system.deviceId.length]).toEqual([own, 32])
})
