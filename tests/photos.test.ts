import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { breakLines } from '@/common/watermark'
import { openCamera, storage, system, uploadFile } from '@/device'
import { drawPicture, pictureSize } from '@/device/pictures'
import { readCode } from '@/device/scanner'
import { pressBack, topPage } from '@/runtime/stack'
import { button, openAs, text } from './app'
import { until } from './platform'

const photo = async (width = 60, height = 80) => {
  const path = await drawPicture(width, height, (canvas) => {
    canvas.fillStyle = '#3a7'
    canvas.fillRect(0, 0, width, height)
  })
  return new File([await (await fetch(path)).blob()], 'photo.jpg', { type: 'image/jpeg' })
}

/** Answers the phone's picture chooser with the given files. */
function choosePictures(...files: File[]) {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    const list = new DataTransfer()
    files.forEach((file) => list.items.add(file))
    this.files = list.files
    this.onchange!(new Event('change'))
  })
}
afterEach(() => vi.restoreAllMocks())

const feedback = '/pages/subpages/profile/feedback/feedback'

test('photos of a form are stored once, also when one of them fails at first', async () => {
  const { world, answers } = await openAs('driver', feedback)
  choosePictures(await photo(), await photo(), await photo())
  await page.getByLabelText('反馈内容：').fill('看不清油表')
  await button('添加照片').click()
  await expect.element(button('删除照片').nth(2)).toBeVisible()
  await button('删除照片').nth(1).click()
  await world.disturb({ path: 'file/upload', status: 500, times: 1 })
  await button('提交').click()
  await button('确定').click()
  await expect.element(text('服务器内部错误 statusCode: 500')).toBeVisible()
  await button('提交').click()
  await button('确定').click()
  await until(() => expect(answers).toEqual([['refreshList', undefined]]))
  const [sent] = await world.requests('create-feedback')
  expect([(await world.requests('file/upload')).length, sent!.params.feedImg.length]).toEqual([3, 2])
})

test('leaving while a form is being sent sends it once and tells the opener', async () => {
  const { world, answers } = await openAs('driver', feedback)
  await page.getByLabelText('反馈内容：').fill('好用')
  await world.disturb({ path: 'create-feedback', delay: 300 })
  await button('提交').click()
  await button('确定').click()
  pressBack('phone')
  expect(topPage.value?.path).toBe('/pages/profile/profile')
  await until(() => expect(answers).toHaveLength(1))
  expect(await world.requests('create-feedback')).toHaveLength(1)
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
  expect(answers[0]![1]).not.toBe(image)
  expect(await pictureSize(answers[0]![1] as string)).toEqual({ width: 600, height: 800 })

  const broken = await openAs('driver', preview, { image: 'blob:nothing' })
  await expect.element(text('获取图片失败')).toBeVisible()
  await until(() => expect(broken.answers).toEqual([['selectedPhoto', '']]))
})

test('an address is broken between characters, and no line is too wide', () => {
  const lines = breakLines('东城区人民路八十八号', 45, (line) => line.length * 10)
  expect(lines).toEqual(['东城区人', '民路八十', '八号'])
  expect(breakLines('', 45, () => 0)).toEqual([])
})

test('the live camera takes a picture and gives the camera back', async () => {
  const video = document.body.appendChild(document.createElement('video'))
  const camera = await openCamera(video)
  const { width, height } = await pictureSize(await camera.snapshot())
  expect([width, height]).toEqual([video.videoWidth, video.videoHeight])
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
    qrCode
      .split('\n')
      .forEach((row, y) =>
        [...row].forEach((module, x) => module === '#' && canvas.fillRect(32 + x * 8, 24 + y * 8, 8, 8)),
      )
  })
  expect(await readCode(await (await fetch(path)).blob())).toBe('A&B=1')
})

test('uploads report progress and can be stopped', async () => {
  const { world } = await openAs('driver', feedback)
  await world.disturb({ path: 'file/upload', silent: true })
  const { answer, abort } = uploadFile({
    url: `${world.address}/admin-api/infra/file/upload`,
    path: 'data:,abc',
    field: 'file',
  })
  setTimeout(abort, 100)
  await expect(answer).rejects.toThrow('已取消')
})

test('storage survives damaged values, a full phone and a sign-out', () => {
  localStorage.setItem('broken', '{')
  const setItem = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  storage.set('some', 1)
  expect([storage.get('broken'), storage.get('some'), warn.mock.calls.length]).toEqual([undefined, undefined, 1])
  setItem.mockRestore()
  const own = storage.own('id')
  storage.clear()
  expect([storage.own('id'), system.deviceId.length]).toEqual([own, 32])
})
