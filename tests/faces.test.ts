/*
 * Plays a user in front of the camera pages in a real browser and compares what the screen says
 * with the requests the simulated platform has recorded. A test opens a page through `openAs`, and
 * the spot checks press their first button once the video runs and the preparing text is gone.
 * Disturbances decide how the platform answers a path: with an error, with silence, or with an
 * answer that gets lost. The spot checks follow results and attempts through to storage, and the
 * last two tests follow an identity photo back to the page beneath.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { effectScope } from 'vue'
import { onAppEvent, pressBack } from '@/runtime'
import { topPage } from '@/runtime/stack'
import type { Disturbance } from '../demo/world'
import { button, openAs, text } from './app'
import { newWorld, until } from './platform'

const capture = '/pages/subpages/personal-manager/personal-face-auth/personal-face-auth'
const search = '/system/staff/faceSearch'

// `status` lists the values of `faceSearchStatus` that must have been stored, in order. An empty
// list means that the attempt stores nothing, as for a photo without a living face or a search
// without an answer.
test.each<
  [name: string, answer: Partial<Disturbance> | undefined, target: string, status: number[], words: string | RegExp]
>([
  ['the person that is looked for', undefined, 'u7', [3], '识别成功'],
  ['a photo without a living face', { code: 491, msg: '请正对镜头' }, 'u7', [], '请正对镜头'],
  ['a face that nobody has', { code: 500, msg: '未找到匹配人员' }, 'u7', [1], '未找到匹配人员'],
  ['no connection to the platform', { status: 503 }, 'u7', [], /服务器不可用/],
])('a spot check of %s', async (_, answer, targetUserId, status, words) => {
  const world = newWorld()
  if (answer) await world.disturb({ path: search, ...answer })
  const fromParameter = { channel: 4, targetUserId, taskId: 'check1', realTaskId: 'task1' }
  await openAs('manager', capture, { from: 4, fromParameter }, world)
  let heard = 0
  // The listener is registered outside any component, so a scope of its own takes it in until
  // `scope.stop()`.
  const scope = effectScope()
  scope.run(() => onAppEvent('personalCheck', () => heard++))
  // A video has a width of 0 until its stream has delivered metadata, so this waits for a real
  // picture.
  await until(() => expect(document.querySelector('video')?.videoWidth).toBeGreaterThan(0))
  await expect.element(text('准备中...')).not.toBeInTheDocument()
  await button('识别').click()
  await expect.element(text(words)).toBeVisible()
  // A result may be stored after its words have appeared, so both are polled. Each stored result
  // raises one event: `[3]` needs one, `[]` none.
  await until(async () => {
    const recorded = await world.requests('spot-check-detail/update')
    expect(recorded.map(({ params }) => params.faceSearchStatus)).toEqual(status)
    expect(heard).toBe(status.length)
  })
  // Success closes the page by itself. Any other outcome uses up one of five attempts and leaves
  // four, even where nothing was stored.
  if (status[0] === 3) await until(() => expect(topPage.value?.path).not.toBe(capture))
  else await expect.element(text(/还有4次机会/)).toBeVisible()
  scope.stop()
})

test('after a failed spot check the next one begins at once, and its result is stored last', async () => {
  const world = newWorld()
  // The first search fails and the second succeeds. The first request to store a result is
  // recorded but stays unanswered, which holds the queue open.
  await world.disturb(
    { path: search, code: 500, msg: '未找到匹配人员', times: 1 },
    { path: 'spot-check-detail/update', silent: true, times: 1 },
  )
  const fromParameter = { channel: 4, targetUserId: 'u7', taskId: 'check1', realTaskId: 'task1' }
  await openAs('manager', capture, { from: 4, fromParameter }, world)
  await until(() => expect(document.querySelector('video')?.videoWidth).toBeGreaterThan(0))
  await expect.element(text('准备中...')).not.toBeInTheDocument()
  await button('识别').click()
  await button('重新识别').click()
  await button('识别').click()
  await expect.element(text('识别成功')).toBeVisible()
  const recorded = async () =>
    (await world.requests('spot-check-detail/update')).map(({ params }) => params.faceSearchStatus)
  // The second attempt has already succeeded on screen, yet its 3 waits behind the unanswered 1.
  // Sent side by side, they could be stored in the wrong order.
  expect(await recorded()).toEqual([1])
  await world.disturb()
  await until(async () => expect(await recorded()).toEqual([1, 3]))
  await until(() => expect(topPage.value?.path).not.toBe(capture))
})

test.each([
  [
    'is said to have been reported once one has been stored',
    { code: 500, msg: '未找到匹配人员' },
    '连续5次识别失败，结果已经反馈给文员',
  ],
  ['whose searches got no answer has only failed', { status: 503 }, '连续5次识别失败'],
])('a spot check that fails for the fifth time %s', async (_, answer, words) => {
  const world = newWorld()
  await world.disturb({ path: search, ...answer })
  const fromParameter = { channel: 4, targetUserId: 'u7', taskId: 'check1', realTaskId: 'task1' }
  await openAs('manager', capture, { from: 4, fromParameter }, world)
  await until(() => expect(document.querySelector('video')?.videoWidth).toBeGreaterThan(0))
  await expect.element(text('准备中...')).not.toBeInTheDocument()
  // `rest` runs 4, 3, 2, 1, so four attempts fail here. The fifth follows the loop and offers
  // closing instead of another try.
  for (let rest = 4; rest > 0; rest--) {
    await button('识别').click()
    await expect.element(text(`识别失败，还有${rest}次机会`)).toBeVisible()
    await button('重新识别').click()
  }
  await button('识别').click()
  await expect.element(button('关闭')).toBeVisible()
  // Compared as a whole, because the shorter sentence is also the beginning of the longer one.
  await until(() => expect(document.querySelector('footer p')!.textContent.trim()).toBe(words))
})

test('whoever has been recognised stays so when the answer to that gets lost', async () => {
  const world = newWorld()
  await world.disturb({ path: 'spot-check-detail/update', lost: true, times: 1 })
  const fromParameter = { channel: 4, targetUserId: 'u7', taskId: 'check1', realTaskId: 'task1' }
  await openAs('manager', capture, { from: 4, fromParameter }, world)
  await until(() => expect(document.querySelector('video')?.videoWidth).toBeGreaterThan(0))
  await expect.element(text('准备中...')).not.toBeInTheDocument()
  await button('识别').click()
  await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
  await expect.element(text(/识别失败/)).not.toBeInTheDocument()
  // The second press repeats the storing but not the search, hence one search and two updates
  // below.
  await button('识别').click()
  await until(() => expect(topPage.value?.path).not.toBe(capture))
  expect([await world.requests(search), await world.requests('spot-check-detail/update')]).toMatchObject([
    { length: 1 },
    { length: 2 },
  ])
})

test('an identity photo is handed over once it is confirmed', async () => {
  const { world, answers } = await openAs('manager', '/pages/common/idphoto-camera/idphoto-camera')
  await until(() => expect(document.querySelector('.live-camera__shutter:enabled')).not.toBeNull())
  await button('拍照').click()
  await button('重拍').click()
  await button('拍照').click()
  await button('使用照片').click()
  await until(() => expect(topPage.value?.path).toBe('/pages/profile/profile'))
  // Both shots were uploaded, the discarded one too, but a single `onResult` reaches the caller.
  const photos = (await world.requests('/file/upload')).length
  expect([photos, answers.map(([name]) => name)]).toEqual([2, ['onResult']])
  expect(page.getByRole('button', { name: '拍照' }).elements()).toHaveLength(0)
})

test('whoever leaves the camera while their photo is being checked is not called back', async () => {
  const { world } = await openAs('manager', '/pages/common/idphoto-camera/idphoto-camera')
  await world.disturb({ path: 'face-biopsy-living', silent: true })
  await until(() => expect(document.querySelector('.live-camera__shutter:enabled')).not.toBeNull())
  await button('拍照').click()
  // Leaving before the request is out would not test a late answer.
  await until(async () => expect(await world.requests('face-biopsy-living')).toHaveLength(1))
  pressBack('phone')
  await world.calm()
  expect(topPage.value?.path).toBe('/pages/profile/profile')
})
