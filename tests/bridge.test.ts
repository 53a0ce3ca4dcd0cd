/*
 * These browser tests check how the app and a page hosted in its iframe talk to each other. The
 * address is prepared first, the page then posts lists of actions to its parent, and the app
 * answers by calling functions of the page or, across sites, by posting the name and the answer.
 * `host` sets up a page of the same site, records the calls it receives and returns `ask` to send
 * actions. Further tests cover loading without the network, an outdated web view, and messages
 * from other windows.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { storage, system } from '@/device'
import { hostedAddress } from '@/pages/common/common-web-view/address'
import { emitApp, openPage, pressBack } from '@/runtime'
import { topPage } from '@/runtime/stack'
import { store } from '@/store'
import { button, openAs, text } from './app'
import { newWorld, until } from './platform'

// Both forms carry the same record, and both must come out encoded exactly once, whether `params`
// stands before or after the other pair.
test.each([
  ['encoded once', 'http://h/a?x=1&params=%7B%22a%22%3A%22%E4%B8%AD%22%7D'],
  ['encoded twice', 'http://h/a?params=%257B%2522a%2522%253A%2522%25E4%25B8%25AD%2522%257D&x=1'],
])('params %s arrive encoded once', (_, url) => {
  expect(hostedAddress(url)).toBe(`http://h/a?params=${encodeURIComponent('{"a":"中"}')}`)
})

test.each([encodeURIComponent, (text: string) => encodeURIComponent(encodeURIComponent(text))])(
  'what is encoded within params stays so',
  (encode) => {
    // The values hold text that is itself encoded. One decoding too many would turn '%22' into a
    // bare quote, which breaks the JSON, and would change the link as well.
    const record = JSON.stringify({ link: 'http://h/?q=%E4%B8%AD', name: '%22' })
    expect(hostedAddress(`http://h/a?params=${encode(record)}`)).toBe(`http://h/a?params=${encodeURIComponent(record)}`)
  },
)

test('params that hold a lone "%" are used as they are; other pairs are dropped', () => {
  // One decoding gives {"a":"50%"}. A second one would throw, because the "%" before the quote
  // starts no valid escape, so the result of the first has to be kept.
  expect(hostedAddress('http://h/a?params=%7B%22a%22%3A%2250%25%22%7D')).toBe(
    `http://h/a?params=${encodeURIComponent('{"a":"50%"}')}`,
  )
  expect(hostedAddress('http://h/a?x=1')).toBe('http://h/a')
})

/** A hosted page of the same site, whose messages the test sends itself and whose functions it is. */
async function host() {
  // The world is made before the page is opened because its address is part of the page's URL.
  // Being of the same site is what lets the test read the document and define functions in it.
  const world = newWorld()
  const url = `${world.address}/server_images/other/privacy.html`
  const opened = await openAs('driver', `/pages/common/common-web-view/common-web-view?url=${url}`, {}, world)
  await until(() => expect(document.querySelector('iframe')!.contentDocument?.title).toBe('隐私政策'))
  const hosted = document.querySelector('iframe')!.contentWindow as Window & typeof globalThis
  const replies: unknown[][] = []
  for (const name of ['sendNetworkConfig', 'startLocationUpdate', 'getStorageSync', 'addEmit', 'invokeReject'])
    Object.assign(hosted, { [name]: (...answer: unknown[]) => replies.push([name, ...answer]) })
  const ask = async (...actions: object[]) => {
    // Empties the array in place. The array that `ask` returns is therefore live: answers that
    // come later still appear in it, and the next `ask` clears it.
    replies.length = 0
    // The code runs inside the hosted window, so the message has the frame as its source. Sent
    // from the test itself it would count as coming from another window.
    hosted.eval(`parent.postMessage(${JSON.stringify(actions)}, '*')`)
    // A fixed wait, since some actions have no answer that could be waited for.
    await new Promise((resolve) => setTimeout(resolve, 80))
    return replies
  }
  return { ...opened, ask }
}

test('the hosted page sets its bar, learns who is signed in, and hears of what it may not do', async () => {
  const { ask, world, answers } = await host()
  const [[name, config]] = (await ask(
    { action: 'setNav', options: { title: '作业方案' } },
    { action: 'makeCallPhone' },
    { action: 'sendNetworkConfig' },
  )) as [[string, { url: string; header: Record<string, string> }]]
  await expect.element(text('作业方案')).toBeVisible()
  await expect.element(text('暂无手机号码')).toBeVisible()
  expect([name, config.url, config.header.Authorization]).toEqual([
    'sendNetworkConfig',
    world.address,
    expect.stringMatching(/^Bearer token/),
  ])

  // 'constructor' exists on every plain object by inheritance, so a bare lookup by name would find
  // it. It has to be refused like an unknown name, and an action without a name gets its own
  // message.
  expect(await ask({ action: 'constructor' }, { action: 'openPage' }, {})).toEqual([
    ['invokeReject', 'constructor该方法不存在！'],
    ['invokeReject', 'openPage该方法不存在！'],
    ['invokeReject', '请传入函数名称！'],
  ])
  await ask({ action: 'goBack', options: { data: { saved: 1 } } })
  // The data given with `goBack` reaches the opener of the page as an `onResult` event.
  expect(answers).toEqual([['onResult', { saved: 1 }]])
})

/**
 * The port is the same but the host differs, so this is another origin: the test cannot read its
 * document or define functions in it, and has to judge by what the page posts or what the app
 * shows.
 */
const otherSite = `http://forms.localhost:${location.port}/tests/hosted.html`

test('a page of another site that only defines functions has them called with the answers', async () => {
  await openAs('driver', `/pages/common/common-web-view/common-web-view?url=${otherSite}`)
  await expect.element(text('1.5.0 1')).toBeVisible()
})

test.each([
  ['an answer of the app calls', '', 'sendNetworkConfig', '2.0 1'],
  ['anything else of the app leaves alone', '', 'approve', undefined],
  ['another site that frames the page leaves alone', '#forms.localhost', 'sendNetworkConfig', undefined],
])('%s the hosted page’s function', async (_, hash, name, title) => {
  const frame = Object.assign(document.createElement('iframe'), { src: otherSite + hash })
  const told: { options?: { title: string } }[] = []
  // Keeps messages of this frame alone. It is registered before the frame is added, so that the
  // first message on loading is not missed.
  const listen = ({ source, data }: MessageEvent) => source === frame.contentWindow && told.push(data)
  addEventListener('message', listen)
  document.body.append(frame)
  await until(() => expect(told).toHaveLength(1))
  const config = JSON.stringify({ header: { 'X-App-Version': '2.0' }, appPlatform: 1 })
  frame.contentWindow!.postMessage({ name, answer: [config] }, '*')
  await until(() => expect(told.at(-1)).toEqual({}))
  // The empty object marks the end of the page's reaction. If the function was called, a message
  // with the title '2.0 1', made from the version and the platform, comes before it; otherwise the
  // empty object itself is the second message and has no title.
  expect(told[1]!.options?.title).toBe(title)
  removeEventListener('message', listen)
  frame.remove()
})

test('what is wrong with one message does not keep the next one from being heard', async () => {
  const { ask } = await host()
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const title = { action: 'setNav', options: { title: '作业方案' } }
  // Three faulty actions come before a good one: no object at all, options that are null, and no
  // options. The title at the end shows that the rest of the list was still handled.
  await ask(null!, { action: 'setNav', options: null }, { action: 'navigateTo' }, title)
  await expect.element(text('作业方案')).toBeVisible()
  expect(warn).toHaveBeenCalledOnce()
  // The addresses may come as a plain string, as a JSON list in a string, or as an array, and each
  // form has to show one image.
  for (const urls of ['/icon.png', '["/icon.png"]', ['/icon.png']]) {
    await ask({ action: 'previewImage', options: { urls } })
    await until(() => expect(document.querySelectorAll('.van-image-preview img')).toHaveLength(1))
    pressBack('phone')
    // The preview must be gone before the next round, or its image would be counted for the next
    // form.
    await until(() => expect(document.querySelector('.van-image-preview img')).toBeNull())
  }
})

test('a page whose login has ended gets the new one when the user has signed in again', async () => {
  const { ask } = await host()
  await ask({ action: 'sendNetworkConfig' })
  // Stands for a new sign-in after the page received its configuration, so the page still holds
  // the old token.
  store.commit('updateLoginModel', { ...store.state.loginModel, accessToken: 'new' })
  const logout = { action: 'logout' }
  const config = expect.objectContaining({ header: expect.objectContaining({ Authorization: 'Bearer new' }) })
  // Two logouts in quick succession bring a single answer with the new token, and the user stays
  // signed in.
  expect(await ask(logout, logout)).toEqual([['sendNetworkConfig', config]])
  expect(store.state.loginModel.accessToken).toBe('new')
  // Moves the clock on by eleven seconds. A logout at that distance is no longer answered with the
  // configuration and does end the login.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 11_000)
  await ask(logout)
  expect(store.state.loginModel.accessToken).toBeUndefined()
})

test.each(['common-web-view', 'web-view-container'])(
  'a page in %s shows also where its server answers nobody but the frame, and can be tried again',
  async (kind) => {
    const { world } = await openAs('driver', '/pages/message/message-detail')
    // Keeps the real function before the spy replaces it; calling `window.fetch` inside the mock
    // would call the mock again.
    const { fetch } = window
    const asked = vi
      .spyOn(window, 'fetch')
      .mockImplementation((url, init) =>
        String(url).includes('privacy') ? Promise.reject(new TypeError()) : fetch(url, init),
      )
    openPage(`/pages/common/${kind}/${kind}?url=${world.address}/server_images/other/privacy.html`)
    const shown = () =>
      until(() => {
        const { contentDocument } = document.querySelector('iframe')!
        expect(contentDocument?.title).toBe('隐私政策')
        return contentDocument
      })
    const again = button('没有显示？点击重试')
    await expect.element(again).toBeVisible()
    const used = await shown()
    // Forgets the earlier calls but keeps the mock failing, so that the check below sees just the
    // attempt caused by the return of the network.
    asked.mockClear()
    dispatchEvent(new Event('online'))
    await until(() => expect(asked.mock.calls.some(([url]) => String(url).includes('privacy'))).toBe(true))
    await new Promise((resolve) => setTimeout(resolve, 200))
    // The same document object means that the frame was not loaded again. Since the page did show,
    // a renewed failure must not cost the user what they have done in it.
    expect(await shown()).toBe(used)

    asked.mockRestore()
    await again.click()
    await expect.element(again).not.toBeInTheDocument()
    await expect.element(page.getByRole('progressbar')).not.toBeInTheDocument()
    // A reload creates a new document, so a different object proves that the button loaded the
    // page again.
    expect(await shown()).not.toBe(used)
  },
)

test('a page that was not there without the network comes with it', async () => {
  const { world } = await openAs('driver', '/pages/message/message-detail')
  const { fetch } = window
  const lost = vi.spyOn(window, 'fetch').mockImplementation(() => Promise.reject(new TypeError()))
  openPage(`/pages/common/web-view-container/web-view-container?url=${world.address}/server_images/other/privacy.html`)
  await expect.element(button('没有显示？点击重试')).toBeVisible()
  const before = document.querySelector('iframe')
  lost.mockImplementation(fetch)
  dispatchEvent(new Event('online'))
  await expect.element(button('没有显示？点击重试')).not.toBeInTheDocument()
  await until(() => expect(document.querySelector('iframe')!.contentDocument?.title).toBe('隐私政策'))
  // With the network back the frame itself is replaced, not merely the button hidden.
  expect(document.querySelector('iframe')).not.toBe(before)
})

// The two pages differ here: the container hands the address to the phone's browser and returns to
// the page before it, while the other stays open with a request to update and creates no frame.
test('an Android phone whose web view is too old says so, and shows plain pages in its browser', async () => {
  await openAs('driver', '/pages/message/message-detail')
  const before = topPage.value
  Object.assign(system, { os: 'android' })
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (Linux; Android 10) Chrome/84.0.4147.111')
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  openPage('/pages/common/web-view-container/web-view-container', { url: otherSite })
  await until(() => expect(open.mock.calls[0]?.[0]).toBe(otherSite))
  await until(() => expect(topPage.value).toBe(before))
  openPage(`/pages/common/common-web-view/common-web-view?url=${otherSite}`)
  await expect.element(text(/请在应用商店更新“Android System WebView”/)).toBeVisible()
  expect(document.querySelector('iframe')).toBeNull()
})

test('the hosted page hears whether the position may be followed', async () => {
  const { ask } = await host()
  const start = { action: 'startLocationUpdate' }
  const replies = await ask(start)
  // The first position may take longer than the wait in `ask`; the check can be repeated because
  // later answers land in the same array.
  await until(() => expect(replies).toEqual([['startLocationUpdate', { code: 1, data: { errMsg: 'ok' } }]]))
  const refusal = { code: 1, PERMISSION_DENIED: 1 } as GeolocationPositionError
  // Calls the error callback at once, even before the watch id 1 is returned, so the refusal must
  // be handled without relying on that id.
  vi.spyOn(navigator.geolocation, 'watchPosition').mockImplementation((_, fail) => (fail!(refusal), 1))
  expect(await ask(start)).toEqual([['startLocationUpdate', { code: 0, error: { errMsg: '没有定位权限' } }]])
})

test('the login keys are out of its reach, and its listeners end with it', async () => {
  const { ask } = await host()
  await ask({ action: 'setStorageSync', options: { key: 'LoginModelKey', value: 'mine' } })
  const login = storage.get('LoginModelKey')
  expect(await ask({ action: 'getStorageSync', options: { key: 'LoginModelKey' } })).toEqual([['getStorageSync', '']])
  // Zero and false must come back as they are and not as the empty string that stands for a
  // missing value, and an object must keep its shape.
  for (const value of [0, false, { a: 1 }])
    expect(
      await ask(
        { action: 'setStorageSync', options: { key: 'draft', value } },
        { action: 'getStorageSync', options: { key: 'draft' } },
      ),
    ).toEqual([['getStorageSync', value]])
  await ask({ action: 'clearStorageSync' })
  // Clearing removes what the page stored but leaves the app's own login entry as it was.
  expect([storage.get('draft'), storage.get('LoginModelKey')]).toEqual([undefined, login])

  const replies = await ask({ action: 'addEmit', options: { eventName: 'news' } })
  emitApp('news', { id: 1 })
  await until(() => expect(replies).toEqual([['addEmit', { id: 1 }]]))
})

test('a hosted page that turns to another one late takes nothing from the user', async () => {
  const { ask } = await host()
  openPage('/pages/subpages/profile/feedback/feedback')
  // The hosted page lies beneath the feedback page by now. The redirect replaces it in its own
  // place, so the user notices it on going back.
  await ask({ action: 'redirectTo', options: { url: '/pages/subpages/profile/setting/setting' } })
  expect(topPage.value?.path).toContain('feedback')
  pressBack('phone')
  expect(topPage.value?.path).toContain('setting')
})

test('messages from anybody else change nothing', async () => {
  const { ask } = await host()
  const before = topPage.value
  postMessage([{ action: 'goBack' }], '*')
  const stranger = document.body.appendChild(document.createElement('iframe'))
  ;(stranger.contentWindow as Window & typeof globalThis).eval(`parent.postMessage([{ action: 'goBack' }], '*')`)
  // Sends an empty list, which asks for nothing, and so gives both foreign messages time to arrive
  // before the page is compared.
  await ask()
  expect(topPage.value).toBe(before)
  stranger.remove()
})
