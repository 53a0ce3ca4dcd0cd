/*
 * Drives the app in a browser against a simulated platform and checks what the home, message,
 * workbench, board and profile pages show and send. Where a test needs the app, showApp or openAs
 * supplies it together with a world, which keeps the records, counts the requests and can be told
 * to fail, delay or withhold answers. A disturbance has to be set before the step that sends the
 * request, so it usually stands just above a relaunch or a click. Signals from outside, such as
 * the online event, the foreground flag and the device's permissions, are imitated by hand.
 * Expectations on the page or the world are polled, since answers arrive at their own pace.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { onMenuClick } from '@/common/menu'
import * as device from '@/device'
import { APIHome } from '@/network/apis/home'
import { createFireworks } from '@/pages/home/thank-you-letter/fireworks'
import { openPage, relaunch } from '@/runtime'
import { foreground } from '@/runtime/page'
import { topPage } from '@/runtime/stack'
import { start } from '@/start'
import { store } from '@/store'
import { button, openAs, showApp, text, wakeTomorrow } from './app'
import { sent, until } from './platform'

// A step back in the browser's history would take the test runner away.
vi.mock('@/runtime/browser-history', () => ({ useBrowserHistory: () => {} }))

test('a new user chooses a server, signs in and opens what a menu entry names', async () => {
  const world = showApp()
  localStorage.clear()
  // Not awaited, because the start goes on while the test fills in the server address and the
  // login form that it brings up.
  void start()
  await page.getByLabelText('服务器地址').fill('http://localhost:1')
  await button('下一步').click()
  await expect.element(text('请确认地址是否正确且可以正常访问')).toBeVisible()
  await page.getByLabelText('服务器地址').fill(`${world.address}/`)
  await button('下一步').click()

  await page.getByLabelText('登录账号').fill('captain')
  await page.getByLabelText('登录密码').fill('wrong')
  await button(/^登/).click()
  // Consent is asked for before the password is judged: the same wrong password brings this
  // message now and the login error only after the box is ticked.
  await expect.element(text('请先阅读并同意《用户协议》和《隐私政策》')).toBeVisible()
  await page.getByRole('checkbox').click()
  await button(/^登/).click()
  await expect.element(text('登录失败，账号密码不正确')).toBeVisible()
  await page.getByLabelText('登录密码').fill('123456')
  await button(/^登/).click()

  await expect.element(text(/刘建军/)).toBeVisible()
  await expect.element(text(/今日待处理/)).toBeVisible()
  await button('消息通知').click()
  await until(() => expect(topPage.value?.path).toBe('/pages/message/message'))
  // The address was typed with a slash at its end and is stored without it, as JSON text with
  // quotes around it.
  expect(localStorage.getItem('ServiceIPKey')).toBe(JSON.stringify(world.address))
})

test('the counter follows a bill that was handled, and a failing request leaves the rest of the tab alone', async () => {
  const { world } = await openAs('captain', '/pages/message/message-detail')
  // Set before the relaunch, because the home page sends these requests as it opens. Both menu
  // requests fail, while the counter and today's figures are still expected.
  await world.disturb({ path: 'list-menus', status: 500 }, { path: 'commonly-used-menu', status: 500 })
  relaunch('/pages/home/home')
  const todo = button(/待我审批/)
  // Read from the platform instead of written down, so the test holds for whatever number of bills
  // the demo data has. With 5 waiting, the button must end at 4.
  const waiting = (await APIHome.myTodoCount()).data!.data!
  await expect.element(todo).toHaveTextContent(`待我审批${waiting}`)
  await expect.element(text(/今日待处理/)).toBeVisible()
  await todo.click()
  await text(/的离职申请/).click()
  await button('提交').click()
  await button('确定').click()
  // The list has to be on top again before 返回 is tapped, or the tap could land on the bill's own
  // page, which is still leaving.
  await until(() => expect(topPage.value?.path).toContain('my-to-do-list'))
  await button('返回').click()
  await expect.element(todo).toHaveTextContent(`待我审批${waiting - 1}`)
})

test('what is not known yet is not 0, and comes with the network, as do the signs beside it', async () => {
  const { world } = await openAs('captain', '/pages/message/message-detail')
  // The three paths are the counter, the figures and the pictures of the menu. With all of them
  // failing, a dash must stand where a number would claim something.
  await world.disturb(...['todo/size', 'getWorkbenchDataStatistics', 'file/get'].map((path) => ({ path, status: 503 })))
  void start()
  const alarms = button(/今日告警/)
  await expect.element(alarms).toHaveTextContent('今日告警-')
  await expect.element(button(/待我审批/)).toHaveTextContent('待我审批-')
  await expect.element(button(/事件跟踪/)).toHaveTextContent('今日待处理-起作业事件')
  // Looked up anew at each call, since the picture element may be replaced when it is loaded
  // again.
  const sign = () => document.querySelector<HTMLImageElement>('.menu-grid img[src*="file/get"]')!
  // A picture that failed is complete as well, but has a natural width of 0. Waiting for complete
  // first tells a failed picture from one that is still loading.
  await until(() => expect(sign().complete).toBe(true))
  expect(sign().naturalWidth).toBe(0)

  await world.disturb()
  // The test's network was never down, so the event is sent by hand. It is the only prompt to ask
  // again, as nothing is tapped or reopened here.
  dispatchEvent(new Event('online'))
  // The pattern demands a digit at the end, so the dash from before cannot pass for a figure.
  await expect.element(alarms).toHaveTextContent(/告警\d+$/)
  await expect.element(button(/待我审批/)).toHaveTextContent(/审批\d+$/)
  await until(() => expect(sign().naturalWidth).toBeGreaterThan(0))
})

test('the workbench stands still while it asks for its entries', async () => {
  const { world } = await openAs('driver', '/pages/message/message-detail')
  await world.disturb({ path: 'list-menus', delay: 500 })
  relaunch('/pages/workbench/workbench')
  // Once the request is counted, its answer is still up to half a second away, and the next line
  // looks at the page within that time. An empty transform means that the pull-to-refresh track
  // has not been moved down.
  await until(async () => expect(await world.requests('list-menus')).toHaveLength(1))
  expect(document.querySelector<HTMLElement>('.van-pull-refresh__track')!.style.transform).toBe('')
  await expect.element(text('加油登记')).toBeVisible()
})

test('a notice that arrives shows at once; opening it marks it read', async () => {
  const { world } = await openAs('driver', '/pages/message/message')
  const unread = page.getByRole('tab', { name: /未读/ })
  await expect.element(unread).toHaveTextContent('未读5')
  // The call resolves to the number of listeners reached, so this repeats until the app's
  // connection stands. Without the wait, the announcement further down could go out before anyone
  // listens.
  await until(async () => expect(await world.notify({ category: 1 })).toBe(1))
  // The content mixes markup that must not take effect, a handler and a link styled to cover the
  // screen, with two links that must work, a web address and a telephone number.
  await world.add('notices', {
    title: '台风预警',
    content: [
      '<p>今晚<img src=x onerror="window.hacked=1"></p>',
      '<a href="http://h" style="position:fixed;inset:0;z-index:9999"></a>',
      '<map><area href="http://h/"></map>',
      '<a href="tel:10086">10086</a>',
    ].join(''),
    readStatus: 0,
  })
  // The record is stored before it is announced, so an app that asks on hearing the announcement
  // finds it and counts 6.
  await world.notify({ category: 3 })
  await expect.element(unread).toHaveTextContent('未读6')
  await text('台风预警').click()
  await expect.element(text('今晚').last()).toBeVisible()
  expect((window as { hacked?: number }).hacked).toBeUndefined()
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  document.querySelector('area')!.click()
  // The listener sits on window, so it hears the click after handlers further down have had their
  // turn, and reports whether one of them prevented the default. It then prevents it itself, to
  // keep the browser from following the number. It is added after the click on the area, which
  // would otherwise use up its single turn.
  const isLeftToPhone = new Promise((resolve) => {
    const hear = (event: Event) => (resolve(!event.defaultPrevented), event.preventDefault())
    addEventListener('click', hear, { once: true })
  })
  // The event must be cancelable: otherwise preventDefault has no effect, and the check would
  // succeed whatever the app did.
  text('10086')
    .element()
    .dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }))
  expect(await isLeftToPhone).toBe(true)
  // Just the area's address was opened in a window. The telephone link did not go that way.
  expect(open.mock.calls.map(([address]) => address)).toEqual(['http://h/'])
  await button('返回').click()
  await expect.element(unread).toHaveTextContent('未读5')
})

test.each(['', 'android'] as const)(
  'what a notice links to beside the app is never opened as a page: %s',
  async (os) => {
    const { host, origin } = location
    const file = '/admin-api/infra/file/get/1'
    // Four spellings of one file: a bare path, the origin with a doubled slash, scheme and host in
    // capitals, and an address without a scheme. Comparing plain text with the origin would miss
    // some of them.
    const files = [file, `${origin}/${file}`, `HTTP://${host.toUpperCase()}${file}`, `//${host}${file}`]
    const content = [
      ...[...files, '#top'].map((href) => `<a href="${href}">文件</a>`),
      `<a data-file="javascript:alert(1)">文件</a><svg><a href="${file}"><text>文件</text></a></svg>`,
    ].join('')
    await openAs('driver', '/pages/message/message-detail')
    // Set after openAs and before the notice opens, so that the page is built for the system under
    // test.
    Object.assign(device.system, { os })
    openPage('/pages/message/message-detail', { data: { title: '台风预警', content } })
    await expect.element(text('台风预警')).toBeVisible()
    const open = vi.spyOn(window, 'open').mockReturnValue(null)
    const saved: string[] = []
    // Catches the clicks that the app makes on anchors by calling click(), and notes those that
    // would save a file. The links of the notice are clicked by dispatched events, which do not
    // pass through this method.
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
      if (this.hasAttribute('download')) saved.push(this.href)
    })
    const links = [...document.querySelectorAll('.rich-text a')]
    for (const link of links) link.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }))
    // In a browser the four files are saved in order, under the absolute form of their addresses;
    // on Android none is. The #top link, the one without an address and the one inside the drawing
    // add nothing in either case.
    expect(saved).toEqual(os ? [] : files.map((href) => new URL(href, origin).href))
    expect(open).not.toHaveBeenCalled()
    // Where a browser sees no link, no other button, key or menu opens it either.
    expect(links.filter((link) => link.matches(':any-link'))).toEqual([])
  },
)

test('notices that came while the connection rested or was down are there when it is back', async () => {
  const { world } = await openAs('driver', '/pages/message/message')
  const unread = page.getByRole('tab', { name: /未读/ })
  await expect.element(unread).toHaveTextContent('未读5')
  const heard = () => world.notify({ category: 1 })
  await until(async () => expect(await heard()).toBe(1))
  foreground.value = false
  await until(async () => expect(await heard()).toBe(0))
  // Stored without an announcement, so the count can reach 6 only if the app asks again on coming
  // back to the foreground. The second notice does the same for the online event.
  await world.add('notices', { title: '台风预警', readStatus: 0 })
  foreground.value = true
  await expect.element(unread).toHaveTextContent('未读6')
  await world.add('notices', { title: '台风解除', readStatus: 0 })
  dispatchEvent(new Event('online'))
  await expect.element(unread).toHaveTextContent('未读7')
  await until(async () => expect(await heard()).toBe(1))
})

test('figures, weather and safe days are those of the day; menus last', async () => {
  const { world } = await openAs('captain', '/pages/message/message-detail')
  relaunch('/pages/home/home')
  const alarms = button(/今日告警/)
  await expect.element(alarms).toHaveTextContent(/告警\d+$/)
  await expect.element(text(/今日天气：多云/)).toBeVisible()
  // The world finds requests by a part of their path, so longer paths that contain staff/get are
  // sorted out here.
  const asked = async () => (await world.requests('staff/get')).filter(({ path }) => path.endsWith('/get')).length
  const before = await asked()
  // With both requests failing, figures or weather kept from the day before would stay visible.
  // The dashes show that they were dropped, while the menu pictures remain.
  await world.disturb({ path: 'getWorkbenchDataStatistics', status: 503 }, { path: 'weather', status: 503 })
  await wakeTomorrow()
  await expect.element(alarms).toHaveTextContent('今日告警-')
  await expect.element(text(/今日天气：-/)).toBeVisible()
  expect(document.querySelector('.menu-grid img')).not.toBeNull()
  await until(async () => expect(await asked()).toBe(before + 1))
})

test('the weather comes once the position has been allowed for something else', async () => {
  const { world } = await openAs('driver', '/pages/message/message-detail')
  Object.assign(device.system, { os: 'android' })
  const granted = vi.spyOn(device.permissions, 'isGranted').mockResolvedValue(false)
  // The board opens without the permission, and the user declines when asked. Nothing on the board
  // itself is tapped after that, so the weather must come from returning to it.
  relaunch('/pages/board/board')
  await button('取消').click()
  openPage('/pages/message/message-detail')
  granted.mockResolvedValue(true)
  await until(() => expect(document.querySelector('[data-path$="message-detail"] .app-page')).not.toBeNull())
  await button('返回').click()
  // The first letter is left off so that the path matches whether it is written with a capital or
  // not.
  await until(async () => expect((await world.requests('eather')).length).toBeGreaterThan(0))
})

test('common functions come in the order that was chosen here, with what was chosen on another phone meanwhile', async () => {
  const { world } = await openAs('driver', '/pages/home/home-common-menu/home-common-menu')
  await button('移除加油登记').click()
  await button('添加加水登记').click()
  await button('移除消息通知').click()
  await button('添加消息通知').click()
  const oil = 'car-manager/car-add-oil-register/car-add-oil-register'
  const charging = 'car-manager/car-charging/car-charging-record'
  // Plays the other phone by saving straight to the platform while the page still holds its
  // unsaved changes.
  await APIHome.commonMenusUpdate([oil, 'message', charging])
  await button('保存').click()
  await expect.element(text('保存成功')).toBeVisible()
  // The first update is the other phone's, the second the page's. 加油登记 was removed here and stays
  // out although the other phone sent it, 加水登记 comes first, 消息通知 follows because it was added
  // again after it, and the charging entry is taken over from the other phone.
  const [, saved] = await sent(world, 'commonly-used-menu/update')
  expect(saved!.menuIds).toEqual(['car-manager/car-add-water-register/car-add-water-register', 'message', charging])
})

test('common functions are what was chosen last, though the answer to an earlier choice got lost', async () => {
  const { world } = await openAs('driver', '/pages/home/home-common-menu/home-common-menu')
  // Limited to one time, so the second save is answered normally.
  await world.disturb({ path: 'commonly-used-menu/update', lost: true, times: 1 })
  await button('移除加油登记').click()
  await button('添加加水登记').click()
  await button('保存').click()
  await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
  // This restores the choice the page began with. A page that compared only with its first list
  // would see no change, send nothing and leave 加水登记 on the platform.
  await button('移除加水登记').click()
  await button('添加加油登记').click()
  await button('保存').click()
  await expect.element(text('保存成功')).toBeVisible()
  const names = (await APIHome.commonMenus()).data!.map(({ name }) => name)
  expect(names).toContain('加油登记')
  expect(names).not.toContain('加水登记')
})

test('what a menu entry needs is asked in order, and a refusal opens nothing', async () => {
  await openAs('driver', '/pages/message/message-detail')
  const before = topPage.value
  Object.assign(device.system, { os: 'android' })
  const asked: string[] = []
  vi.spyOn(device.permissions, 'isGranted').mockResolvedValue(false)
  vi.spyOn(device.permissions, 'request').mockImplementation(async (name) => {
    // Keeps the last part of the permission's name, so android.permission.CAMERA becomes CAMERA.
    asked.push(name.split('.').pop()!)
    return name.endsWith('READ_PHONE_STATE') ? 'denied' : 'granted'
  })
  await onMenuClick({
    id: '',
    name: '',
    component: 'pages/subpages/personal-manager/',
    path: 'personal-face-auth/personal-face-auth',
  })
  // The first two permissions are granted and the third denied. The page on top is then still the
  // one from before the click.
  expect([asked, topPage.value]).toEqual([['CAMERA', 'RECORD_AUDIO', 'READ_PHONE_STATE'], before])
})

test.each<{ update: string; os: typeof device.system.os; updateType?: number; cancel: boolean }>([
  { update: 'a newer version', os: 'ios', cancel: true },
  { update: 'a forced version', os: 'ios', updateType: 1, cancel: false },
  { update: 'a forced version, which a browser cannot install,', os: '', updateType: 1, cancel: true },
])('$update is offered', async ({ os, updateType, cancel }) => {
  const { world } = await openAs('driver', '/pages/message/message-detail')
  Object.assign(device.system, { os })
  // The version is added before the relaunch, so the home page finds it when it looks for one.
  await world.add('versions', { appVersion: '9.0.0', remark: '新功能', updateType })
  relaunch('/pages/home/home')
  await expect.element(text('版本更新提示')).toBeVisible()
  if (cancel) await button('取消').click()
  else await expect.element(button('取消')).not.toBeInTheDocument()
})

test('a version that becomes known late is offered when the user comes back from their form', async () => {
  const { world } = await openAs('driver', '/pages/message/message-detail')
  await world.add('versions', { appVersion: '9.0.0', updateType: 1 })
  // The request is left without an answer until calm is called. Waiting below until it has been
  // sent makes sure that the form opens while the answer is outstanding.
  await world.disturb({ path: 'app-user-info/page', silent: true })
  relaunch('/pages/home/home')
  await until(async () => expect(await world.requests('app-user-info/page')).toHaveLength(1))
  openPage('/pages/subpages/profile/feedback/feedback')
  await world.calm()
  await expect.element(text('版本更新提示')).not.toBeInTheDocument()
  await button('返回').click()
  await expect.element(text('版本更新提示')).toBeVisible()
})

test('a package that does not arrive whole is never installed, and can be fetched again', async () => {
  const { world } = await openAs('driver', '/pages/message/message-detail')
  // Installing ends in a click on an anchor. The spy counts it and keeps the browser from really
  // fetching the file.
  const install = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  const downloadUrl = `${world.address}/admin-api/infra/file/get/package`
  await world.disturb({ path: 'file/get/package', status: 404, times: 1 })
  openPage('/pages/common/app-update/app-update', { data: { downloadUrl, updateType: 1 } })
  await expect.element(text('下载失败，请检查网络')).toBeVisible()
  expect(install).not.toHaveBeenCalled()
  await button('重试').click()
  await until(() => expect(install).toHaveBeenCalledOnce())

  openPage('/pages/common/app-update/app-update', { data: { downloadUrl: 'none' } })
  await expect.element(text('下载链接错误')).toBeVisible()
  await button('确定').click()
  Object.assign(device.system, { os: 'ios' })
  openPage('/pages/common/app-update/app-update-modal', { data: { updateType: 1 } })
  await button('更新').click()
  await expect.element(text('下载链接错误')).toBeVisible()
})

test('switching the project company counts from the next request on', async () => {
  const { world } = await openAs('manager', '/pages/message/message-detail')
  relaunch('/pages/profile/profile')
  await button(/东城环境服务有限公司/).click()
  await text('西城项目').click()
  await until(async () => {
    // Takes the latest request, since those sent before the switch still carry the former company.
    const [asked] = (await world.requests('/system/staff/get')).slice(-1)
    expect(asked!.headers['company-id']).toBe('2')
  })
  expect(store.state.companyModel.name).toBe('西城环境服务有限公司')

  // Lists begin with the user's own department, which this company does not have.
  openPage('/pages/subpages/personal-manager/personal-leave/personal-leave-list')
  await until(async () => {
    const [asked] = await world.requests('/system/staff-leave/page')
    // Accepts a department that is missing as well as one that is empty.
    expect(asked!.params.deptId || '').toBe('')
  })
  await expect.element(text('组织选择')).toBeVisible()
})

test('fireworks keep nothing that has burnt out', () => {
  const fireworks = createFireworks(375, 100)
  let most = 0
  for (let frame = 0; frame < 2000; frame++) {
    fireworks.next()
    most = Math.max(most, fireworks.sparks.size)
  }
  // Proves that sparks were made at all, since an empty set would meet the limit below. Without
  // removal, the set could only grow over the 2000 frames.
  expect(most).toBeGreaterThan(100)
  expect(fireworks.sparks.size).toBeLessThan(3000)
})
