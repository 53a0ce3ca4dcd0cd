/*
 * Raises things that lie over a page in a real browser, such as questions, sheets, a scanner or
 * short messages, and checks how they give way to "back", to taps and to a change of page. A test
 * starts the app with openAs, opens a layer, waits until it can be seen, and then compares topPage
 * and the DOM with what should be left. Where the timing of taps matters, hittable and middle find
 * the place and tap sends events with a time stamp of its own. The answers of ask and scanCode are
 * promises, so some tests hold them unawaited while they act on the layer.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent, type Locator } from 'vitest/browser'
import { nextTick } from 'vue'
import { previewPictures, scanCode } from '@/device'
import { ask, openPage, pressBack, relaunch, toast } from '@/runtime'
import { canGoBack, closePage, onLeaveApp, topPage } from '@/runtime/stack'
import { store } from '@/store'
import { button, openAs, text } from './app'
import { until } from './platform'

const home = '/pages/home/home'
const todo = '/pages/home/my-to-do-list/my-to-do-list'
const profile = '/pages/profile/profile'

const dialog = page.getByRole('dialog')
const wheel = page.getByRole('progressbar')

/**
 * An element that is not in the document counts as unseen, and so does one that is kept there with
 * "visibility: hidden". A layer may therefore vanish in either way.
 */
const isSeen = (locator: Locator) => locator.query()?.checkVisibility({ visibilityProperty: true }) ?? false

/** What lies over a tab or a page, and whether "back" may take it away. */
test.each([
  { layer: 'a question', over: profile, open: () => void ask('是否提交？'), what: dialog },
  { layer: 'a notice', over: profile, open: () => void ask({ title: '温馨提示', showCancel: false }), what: dialog },
  { layer: 'a scanner', over: profile, open: () => void scanCode(), what: text('将二维码放入框内') },
  { layer: 'a picture', over: profile, open: () => previewPictures(['data:,']), what: page.getByText('1 / 1') },
  { layer: 'a short list', over: profile, open: () => button(/东城环境服务有限公司/).click(), what: text('西城项目') },
  { layer: 'the letter', over: home, open: () => {}, what: button('点击查看') },
  { layer: 'a calendar', over: todo, open: () => button('时间').click(), what: text('日期选择') },
  { layer: 'a sheet', over: todo, open: () => button('筛选').click(), what: dialog },
])('"back" takes away $layer alone', async ({ layer, over, open, what }) => {
  const leave = vi.fn()
  // The spy tells whether "back" went past the last page: no call while the layer takes the press,
  // and one call after the next press on a tab.
  onLeaveApp(leave)
  const { world } = await openAs('manager', todo)
  // The record has to exist before relaunch opens the home page, because the letter comes up by
  // itself and its open does nothing.
  if (layer === 'the letter') await world.add('launch pages', { id: 2, showFlag: 1, url: 'data:,' })
  if (over !== todo) relaunch(over)
  await open()
  await expect.element(what).toBeVisible()
  // The browser's own button asks for this: on a tab it would leave the app otherwise.
  expect(canGoBack.value).toBe(true)

  pressBack('phone')
  await until(() => expect(isSeen(what)).toBe(false))
  // Both halves are needed: the page below is still on top, and the app was not left.
  expect([topPage.value?.path, leave.mock.calls]).toEqual([over, []])
  pressBack('phone')
  // The to-do list lies over the profile, so the second press uncovers that. Home and profile have
  // nothing below them, so there it leaves the app.
  if (over === todo) expect(topPage.value?.path).toBe(profile)
  else expect(leave).toHaveBeenCalledOnce()
})

test('a second tap while the scanner opens opens no other one', async () => {
  await openAs('driver', todo)
  const scanned = scanCode()
  // This settles while the first scanner is still open, so the second call neither waits for a
  // scan nor shares the first one's promise.
  expect(await scanCode()).toBeUndefined()
  await expect.element(text('将二维码放入框内')).toBeVisible()
  pressBack('phone')
  expect(await scanned).toBeUndefined()
  // Closing the scanner must lift the bar on a second one, or it could be opened once only. The
  // result is not awaited because it comes when "back" closes the scanner.
  void scanCode()
  await expect.element(text('将二维码放入框内')).toBeVisible()
  pressBack('phone')
})

test('"back" waits while something is sent, and leaves what is only looked for', async () => {
  await openAs('driver', todo)
  const sent = toast.sending('提交中')
  await expect.element(wheel).toHaveTextContent('提交中')
  pressBack('phone')
  expect(topPage.value?.path).toBe(todo)
  // Has to end before the next sign starts, or "back" would still be held up by the sending.
  sent()
  toast.maskLoading('定位中')
  pressBack('phone')
  expect(topPage.value?.path).toBe(profile)
  await expect.element(text('定位中')).not.toBeInTheDocument()
})

test.each([
  {
    layer: 'a sheet',
    // The heading below is looked for with includeHidden, so that it is found even when it is
    // hidden and isSeen judges by its visibility.
    open: () => button('筛选').click(),
    what: page.getByRole('heading', { name: '流程类型', includeHidden: true }),
  },
  { layer: 'a calendar', open: () => button('时间').click(), what: text('日期选择') },
  { layer: 'a scanner', open: () => void scanCode(), what: text('将二维码放入框内') },
  { layer: 'a picture', open: () => previewPictures(['data:,']), what: page.getByText('1 / 1') },
])('$layer that is open over a page goes out of sight with it', async ({ open, what }) => {
  await openAs('driver', todo)
  await open()
  await expect.element(what).toBeVisible()
  // Brings the login page and a notice over the to-do list without any press of "back", so the
  // layer has to follow its page by itself.
  store.commit('logout', true)
  await until(() => expect(topPage.value?.path).toBe('/pages/login/login'))
  await button('确定').click()
  await until(() => expect(isSeen(what)).toBe(false))
})

test('a message never covers a question or the sign that something is under way, and holds its longest word', async () => {
  await openAs('driver', todo)
  void ask({ title: '是否提交？', content: '提交后不能修改。'.repeat(20) })
  // A hundred letters without a gap: if the box did not break them, its scrollWidth would exceed
  // its clientWidth below. The question's 160 characters make the dialog tall and push its title
  // up towards the message.
  toast.info(`上一张照片没有保存：${'photo'.repeat(20)}`)
  const message = page.getByRole('status')
  await expect.element(message).toBeVisible()
  expect(message.element().scrollWidth).toBe(message.element().clientWidth)
  const [above, below] = [message, text('是否提交？')].map((part) => part.element().getBoundingClientRect())
  expect(above!.bottom).toBeLessThan(below!.top)

  pressBack('phone')
  toast.maskLoading()
  await expect.element(wheel).toBeVisible()
  const sign = wheel.element().firstElementChild!.getBoundingClientRect()
  expect(message.element().getBoundingClientRect().bottom).toBeLessThan(sign.top)
  // The next try makes it old, long before it has been read.
  toast.info('网络连接失败')
  const sent = toast.sending()
  // The limit of one second makes sure that the message is taken away and does not merely run out
  // at leisure.
  await expect.element(message, { timeout: 1000 }).not.toBeInTheDocument()
  // It would seem to be the answer.
  toast.aside('加载失败')
  // Gives the held message time to appear wrongly; checked at once, its absence would prove
  // nothing.
  await new Promise((resolve) => setTimeout(resolve, 100))
  await expect.element(message).not.toBeInTheDocument()
  sent()
  // Once the sending is over, its own answer comes first and the failure that was held back
  // follows.
  toast.info('提交成功')
  await expect.element(message).toHaveTextContent('提交成功')
  await expect.element(message).toHaveTextContent('加载失败')
})

test('the answer to a tap comes at once, and old failures do not wait in line behind it', async () => {
  await openAs('driver', todo)
  const message = page.getByRole('status')
  toast.aside('服务器不可用')
  toast.info('提交成功')
  await expect.element(message).toHaveTextContent('提交成功')
  toast.aside('网络连接失败')
  toast.aside('加载失败')
  await new Promise((resolve) => setTimeout(resolve, 1000))
  await expect.element(message).toHaveTextContent('提交成功')
  await expect.element(message).toHaveTextContent('加载失败')
  // Does not queue behind the failure on the screen but takes its place.
  toast.info('请选择车辆')
  await expect.element(message).toHaveTextContent('请选择车辆')
  // What has been on the screen does not come back.
  await expect.element(text('请选择车辆')).not.toBeInTheDocument()
  // Read without waiting, at the moment the last message goes, so one that was still in line would
  // be found here.
  expect(message.elements()).toEqual([])
})

const middle = (element: Element) => {
  const { x, y, width, height } = element.getBoundingClientRect()
  return { x: x + width / 2, y: y + height / 2 }
}
const at = ({ x, y }: { x: number; y: number }) => document.elementFromPoint(x, y)

/** The element, once it can be hit. */
function hittable(locator: Locator): Promise<Element> {
  // While something else still covers the middle, elementFromPoint gives that or null, contains is
  // false and the check is tried again. The element is returned so that its place can be measured
  // afterwards.
  return until(() => {
    const element = locator.element()
    expect(element.contains(at(middle(element)))).toBe(true)
    return element
  })
}

/** A tap on a phone, so many milliseconds from now. */
function tap(point: { x: number; y: number }, delay = 0) {
  const place = { bubbles: true, cancelable: true, clientX: point.x, clientY: point.y }
  // The stamp of an event cannot be set through its constructor, so it is defined on the object.
  // Nothing is delayed: the three events go out at once and merely claim a later time.
  const timeStamp = performance.now() + delay
  for (const event of [
    new PointerEvent('pointerdown', { ...place, pointerType: 'touch' }),
    new MouseEvent('mousedown', place),
    new MouseEvent('click', place),
  ]) {
    // The target is looked up for each event, so a click meets whatever lies there after the
    // pointerdown.
    at(point)!.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: timeStamp }))
  }
}

test.each([
  { hand: 'a mouse', twice: (element: Element) => userEvent.dblClick(element) },
  {
    hand: 'a finger',
    // The stamps lie about 120 ms apart and the second tap is 9 points off in both directions, as
    // with a real finger. Vue redraws in between, so it meets what has moved into that place.
    async twice(element: Element) {
      const place = middle(element)
      tap(place, 400)
      await nextTick()
      tap({ x: place.x + 9, y: place.y - 9 }, 520)
    },
  },
])('a double tap with $hand does once what it meant', async ({ twice }) => {
  await openAs('manager', '/pages/home/home-common-menu/home-common-menu')
  await twice(await hittable(button('移除加油登记')))
  await expect.element(button('移除加油登记')).not.toBeInTheDocument()
  await expect.element(button('移除事件上报')).toBeInTheDocument()

  // The arrow of the page below lies at the same place.
  openPage('/pages/message/message-detail')
  await hittable(text('消息详情'))
  // Pages below stay in the document with their own arrows, so the last one belongs to the page on
  // top. A second effect would close the menu page as well.
  await twice(await hittable(page.getByRole('button', { name: '返回' }).last()))
  await until(() => expect(topPage.value?.path).toContain('home-common-menu'))
})

test('a question waits while another page covers its own, and goes with it', async () => {
  await openAs('driver', todo)
  const answers: unknown[] = []
  const note = (answer: Promise<boolean>) => void answer.then((confirmed) => answers.push(confirmed))
  note(ask('是否提交？'))
  await expect.element(dialog).toBeVisible()
  store.commit('logout', true)
  // The covered question may have a button of the same name; the last one belongs to the notice.
  await button('确定').last().click()
  await until(() => expect(topPage.value?.path).toBe('/pages/login/login'))
  await expect.element(dialog).not.toBeInTheDocument()
  pressBack('phone')
  expect(topPage.value?.path).toBe('/pages/login/login')
  // What the page asks meanwhile waits with it.
  note(ask('是否选择？'))
  await nextTick()
  expect(dialog.query()).toBeNull()
  // With the login page gone, the to-do list is on top again and its waiting question may appear.
  closePage(topPage.value!)
  await expect.element(text('是否选择？')).toBeVisible()

  // Drops the page together with its two open questions, and both are answered with false. The
  // notice further down has no way to decline, so losing its page answers it with true.
  relaunch(home)
  await until(() => expect(answers).toEqual([false, false]))
  note(ask({ title: '当前网络不可用', showCancel: false }))
  relaunch(profile)
  await until(() => expect(answers).toEqual([false, false, true]))
})

test('a question that appears late under the finger is answered by it a moment later', async () => {
  await openAs('driver', todo)
  const asked = () => ask({ title: '是否删除', showCancel: false })
  const first = asked()
  const place = middle(await hittable(button('确定')))
  tap(place, 400)
  await first

  // Falls on the place before the second question is there, so the finger is already busy when the
  // question appears.
  tap(place, 800)
  const heard = vi.fn()
  void asked().then(heard)
  await hittable(button('确定'))
  // Comes too soon to be meant for the question, while the one stamped 1200 ms ahead counts. The
  // tick in between would let a wrong answer be heard.
  tap(place, 100)
  await nextTick()
  expect(heard).not.toHaveBeenCalled()
  tap(place, 1200)
  await until(() => expect(heard).toHaveBeenCalledOnce())
})
