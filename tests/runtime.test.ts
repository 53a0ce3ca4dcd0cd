/*
 * Drives the page runtime through a mounted app: small test pages write to a shared log, and the
 * tests compare that log, the paths on the page stack and the document's text with what a
 * navigation should have caused. Before a test the routes are set, the app is mounted and
 * relaunched on /home, and the log is emptied last, so that it holds only what the test itself
 * brings about. The stack can be read right after a navigation call, but page setup, hooks and
 * loaded code need a settle first. Some tests put in their own route table after that start.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import {
  createApp,
  defineComponent,
  effectScope,
  h,
  nextTick,
  onUnmounted,
  ref,
  type App as VueApp,
  type Component,
} from 'vue'
import App from '@/App.vue'
import {
  ask,
  choose,
  emitApp,
  formatAddress,
  onAppEvent,
  onPageBack,
  openPage,
  parseAddress,
  pressBack,
  relaunch,
  replacePage,
  switchTab,
  toast,
  usePage,
  whileShown,
  type Page,
} from '@/runtime'
import { useBrowserHistory } from '@/runtime/browser-history'
import { useRoutes, type PageWindow } from '@/runtime/page-table'
import { onLeaveApp, pageStack } from '@/runtime/stack'
import { until } from './platform'

/** Every page of these tests writes down what happens to it. */
const log: string[] = []
/**
 * Holds the handle of the latest instance under each name: setup overwrites the entry, and nothing
 * clears it. Tests can therefore still call a page that has left the stack, and can tell a new
 * instance from a kept one.
 */
const pages: Record<string, Page> = {}

function testPage(name: string, setup?: () => void) {
  return defineComponent({
    setup() {
      pages[name] = usePage()
      // The returned function is the counterpart of one showing, so a page that is covered and
      // uncovered logs shown, hidden, shown.
      whileShown(() => {
        log.push(`${name} shown`)
        return () => log.push(`${name} hidden`)
      })
      onUnmounted(() => log.push(`${name} gone`))
      onAppEvent('news', () => log.push(`${name} heard`))
      setup?.()
      return () => h('p', name)
    },
  })
}

/**
 * Read at the moment of the back press, not when the page is set up, so a test can flip it while
 * /form is open. True keeps the page.
 */
let refuseBack = false
const components = {
  home: testPage('home'),
  board: testPage('board'),
  list: testPage('list'),
  form: testPage('form', () => onPageBack((source) => (log.push(`back by ${source}`), refuseBack))),
  sheet: testPage('sheet'),
}
/**
 * Makes /sheet an overlay: opening it does not hide the page beneath.
 */
const windows: Record<string, PageWindow> = { '/sheet': { overlay: 200 } }
const tab = (path: string) => ({ path, text: path, icon: '', selectedIcon: '' })

/**
 * The tab comes first, then the pages above it from bottom to top. Without a tab the first item is
 * undefined, as in [undefined, '/list'].
 */
const paths = () => [pageStack.tab, ...pageStack.pages].map((entry) => entry?.path)
/**
 * Needs real timers: the pause lets page loaders and short timers finish, and the tick after it
 * lets Vue draw what they changed.
 */
const settle = async () => {
  await new Promise((resolve) => setTimeout(resolve, 20))
  await nextTick()
}

let app: VueApp
beforeEach(async () => {
  useRoutes({
    pages: Object.fromEntries(
      Object.entries(components).map(([name, component]) => [`/${name}`, async () => ({ default: component })]),
    ),
    windows,
    tabs: [tab('/home'), tab('/board')],
  })
  refuseBack = false
  app = createApp(App)
  app.mount(document.body.appendChild(document.createElement('div')))
  // The stack is module state and outlives the app unmounted after the previous test, so each test
  // has to start it anew.
  relaunch('/home')
  await settle()
  // Emptied in place, since the pages push to this very array, and only after settling, or 'home
  // shown' would open every expected list.
  log.length = 0
})
afterEach(() => app.unmount())

describe('addresses', () => {
  // Each inner array is spread into arguments, so the first row checks six values and the second a
  // single JSON string. '%E4' is an incomplete escape sequence that breaks decoding if it was not
  // escaped itself.
  test.each([
    ['a=b&c=d', '50% & # + = ?', '中文/路', ' 空 格 ', '%E4', ''],
    [JSON.stringify({ name: '张三 & 李四?#', list: [1, '+'] })],
  ])('a value arrives as it was sent', (...values) => {
    for (const value of values) {
      // The path already carries a query, so the new value has to join from=1 instead of starting
      // a second query.
      const { path, query } = parseAddress(formatAddress('/form?from=1', { value }))
      expect([path, query]).toEqual(['/form', { from: '1', value }])
    }
  })

  test('addresses from elsewhere are split once and decoded once', () => {
    // Only the first = separates name from value, so x=1=2 gives '1=2'. A % that cannot be decoded
    // stays, as does a plus. %2541 becomes %41; a second decoding would turn it into A.
    expect(parseAddress('pages/a/b?x=1=2&y=100%&z=a+b&flag&u=http%3A%2F%2Fh%3Fq%3D%2541')).toEqual({
      path: '/pages/a/b',
      query: { x: '1=2', y: '100%', z: 'a+b', flag: '', u: 'http://h?q=%41' },
    })
    // An address passed on unescaped under url takes the whole remainder, so b=2 stays part of it
    // and %26 is not decoded, while t before it is split off as usual.
    expect(parseAddress('/web?t=1&url=http://h/?a=%26&b=2').query).toEqual({ t: '1', url: 'http://h/?a=%26&b=2' })
  })

  test('records and lists are read by name; damaged ones are missing', async () => {
    // The lone brace is not valid JSON, and an undefined value is left out of the address
    // altogether. Asking for the wrong shape gives undefined for a record and an empty array for a
    // list.
    openPage('/form?broken={', { record: { id: 0 }, list: [1, 2], none: undefined })
    await settle()
    const { query } = pages.form!
    expect([query.record('record'), query.list('list'), query.has('none')]).toEqual([{ id: 0 }, [1, 2], false])
    expect([query.record('broken'), query.record('list'), query.list('record')]).toEqual([undefined, undefined, []])
  })
})

describe('the stack', () => {
  test('a page is shown, covered, shown again and gone, and leaves no listener', async () => {
    openPage('/list')
    await settle()
    openPage('/form')
    await settle()
    pressBack('bar')
    await settle()
    pages.list!.close()
    await settle()
    // The order matters: the page on its way out is hidden before the one beneath is shown, and is
    // unmounted only after that.
    expect(log).toEqual([
      'home hidden',
      'list shown',
      'list hidden',
      'form shown',
      'back by bar',
      'form hidden',
      'list shown',
      'form gone',
      'list hidden',
      'home shown',
      'list gone',
    ])
    // Every test page subscribes to 'news' in its setup, so a subscription surviving the closed
    // pages would add 'list heard' or 'form heard'.
    log.length = 0
    emitApp('news')
    expect(log).toEqual(['home heard'])
  })

  test('a page under an overlay stays in view', async () => {
    openPage('/sheet')
    await settle()
    expect(log).toEqual(['sheet shown'])
  })

  test('back by three, replace, start anew', async () => {
    for (const page of ['/list', '/form', '/sheet', '/list']) openPage(page)
    await settle()
    // The count includes the page itself: /list, /sheet and /form go, and the first /list remains.
    pages.list!.close(3)
    expect(paths()).toEqual(['/home', '/list'])
    replacePage('/form')
    expect(paths()).toEqual(['/home', '/form'])
    relaunch('/list')
    expect(paths()).toEqual([undefined, '/list'])
    await settle()
    // Asking for more pages than there are does not empty the stack; the last one stays.
    pages.list!.close(5)
    expect(paths()).toEqual([undefined, '/list'])
  })

  test('closing late closes only the page itself', async () => {
    openPage('/form')
    await settle()
    openPage('/list')
    // /form now lies under /list. The first call takes it out from below, and the second finds it
    // gone and must not close /list in its place.
    pages.form!.close()
    pages.form!.close()
    expect(paths()).toEqual(['/home', '/list'])
  })

  test('tabs are kept until the next start', async () => {
    openPage('/list')
    switchTab('/board')
    await settle()
    const { board } = pages
    switchTab('/home')
    switchTab('/board')
    await settle()
    expect(paths()).toEqual(['/board'])
    // The handle is replaced whenever setup runs, so the same object means the tab was kept alive,
    // and a different one after relaunch means it was built again.
    expect(pages.board).toBe(board)
    relaunch('/board')
    await settle()
    expect(pages.board).not.toBe(board)
  })

  test('a second tap opens nothing; a page that does not exist says so', async () => {
    // The second call repeats both path and query and is dropped; the third differs in id and
    // opens another /list.
    openPage('/list', { id: 1 })
    openPage('/list', { id: 1 })
    openPage('/list', { id: 2 })
    expect(paths()).toEqual(['/home', '/list', '/list'])
    // The promise has to resolve even though no page opens, or the caller would wait forever.
    expect(await choose('/nowhere', {}, 'cars')).toBeUndefined()
    await settle()
    expect(document.body.textContent).toContain('该功能暂未开放')
  })

  test('a page that is done with gives way, also to one that does not exist; one that was left stays gone', async () => {
    openPage('/list')
    openPage('/form')
    await settle()
    // The target does not exist, yet /form still closes. The next replace comes from a page
    // already gone and changes nothing.
    pages.form!.replace('/nowhere')
    expect(paths()).toEqual(['/home', '/list'])
    pages.form!.replace('/sheet')
    expect(paths()).toEqual(['/home', '/list'])
    openPage('/form')
    // /list is replaced where it lies, under /form, which stays on top.
    pages.list!.replace('/sheet')
    expect(paths()).toEqual(['/home', '/sheet', '/form'])
  })

  test('a page whose code is on its way can be left', async () => {
    useRoutes({ pages: { '/slow': () => new Promise(() => {}) }, windows, tabs: [] })
    openPage('/slow')
    await settle()
    expect(document.body.textContent).toContain('加载中')
    document.querySelector<HTMLElement>('[data-path="/slow"] [aria-label="返回"]')!.click()
    expect(paths()).toEqual(['/home'])
  })

  test.each(['code', 'table'])(
    'a page whose %s does not arrive comes with the network, or when it is asked for',
    async (missing) => {
      const late = { default: testPage('late') }
      const path = `/late-${missing}`
      // The first opening and the press on retry use up the two rejections; the third attempt, set
      // off by the online event, gets the resolved value.
      const offline = vi.fn().mockRejectedValueOnce(new Error('offline')).mockRejectedValueOnce(new Error('offline'))
      // For 'code' the loader of a known page fails. For 'table' the path is not among the pages,
      // and the table that would supply it fails to load.
      if (missing === 'code') useRoutes({ pages: { [path]: offline.mockResolvedValue(late) }, windows, tabs: [] })
      else useRoutes({ pages: {}, more: offline.mockResolvedValue({ [path]: async () => late }), windows, tabs: [] })
      openPage(path)
      await settle()
      expect(document.body.textContent).toContain('页面加载失败')
      ;[...document.querySelectorAll('button')].find((button) => button.textContent === '重试')!.click()
      await settle()
      expect(log).not.toContain('late shown')
      dispatchEvent(new Event('online'))
      await settle()
      expect(log).toContain('late shown')
    },
  )

  // A 404, or an HTML page where code was expected, offers a reload; a 502 offers another try. The
  // comparison covers the whole list of buttons, so exactly one may be shown.
  test.each([
    ['has a newer version', new Response('', { status: 404 }), '刷新'],
    ['answers its front page for everything', new Response('', { headers: { 'content-type': 'text/html' } }), '刷新'],
    ['has trouble', new Response('', { status: 502 }), '重试'],
  ])('a page whose code is missing since the server %s says so', async (_, answer, offered) => {
    const fetched = vi.spyOn(window, 'fetch').mockResolvedValue(answer)
    useRoutes({ pages: { '/gone': () => Promise.reject(new Error('gone')) }, windows, tabs: [] })
    openPage('/gone')
    await until(() => expect(fetched).toHaveBeenCalled())
    await settle()
    expect([...document.querySelectorAll('.page__stand-in div button')].map((button) => button.textContent)).toEqual([
      offered,
    ])
    fetched.mockRestore()
  })
})

describe('a fault', () => {
  const press = (name: string) =>
    [...document.querySelectorAll('button')]
      .find((button) => [button.textContent, button.ariaLabel].includes(name))!
      .click()

  let isBroken = true
  const typed = ref('')
  const fault = (): never => {
    throw new Error('fault')
  }
  // The four fail at different moments: in setup, in the page's own render, in a click handler,
  // and in the render of a child. The flag is read on each run, so clearing it lets a retry
  // succeed.
  const faulty: Record<string, Component> = {
    setup: defineComponent(() => (isBroken && fault(), () => h('p', 'drawn'))),
    render: defineComponent(() => () => (isBroken ? fault() : h('p', 'drawn'))),
    tap: defineComponent(() => () => [h('p', typed.value), h('button', { onClick: fault }, 'tap')]),
    part: defineComponent(() => () => [h('p', 'the rest'), h(faulty.render!)]),
  }

  beforeEach(() => {
    isBroken = true
    vi.spyOn(console, 'error').mockImplementation(() => {})
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    useRoutes({
      pages: Object.fromEntries(
        Object.entries(faulty).map(([name, component]) => [`/${name}`, async () => ({ default: component })]),
      ),
      windows,
      tabs: [],
    })
  })

  test.each(['setup', 'render'])('in the %s of a page leaves the way back, and another try', async (where) => {
    openPage(`/${where}`)
    await settle()
    expect(document.body.textContent).toContain('页面无法显示')
    isBroken = false
    press('重试')
    await settle()
    expect(document.body.textContent).toContain('drawn')
    isBroken = true
    // The differing id keeps this from being dropped as a repeated tap on the page still open
    // below.
    openPage(`/${where}`, { id: 2 })
    await settle()
    press('返回')
    expect(paths()).toEqual(['/home', `/${where}`])
  })

  test('in a tap or in a part of a page leaves the rest standing', async () => {
    typed.value = 'what was entered'
    openPage('/tap')
    await settle()
    press('tap')
    await settle()
    expect(document.body.textContent).toContain('what was entered')
    await until(() => expect(document.body.textContent).toContain('系统异常'))
    openPage('/part')
    await settle()
    expect(document.body.textContent).toContain('the rest')
    expect(document.body.textContent).not.toContain('页面无法显示')
  })
})

describe('answers', () => {
  test('the opener hears every answer, also after the page has gone', async () => {
    const heard: unknown[] = []
    openPage('/form', {}, { refreshList: (payload) => heard.push(payload) })
    await settle()
    const { form } = pages
    form!.answer('refreshList', 1)
    form!.answer('nobody listens')
    form!.close()
    // The listener belongs to the opening, not to the mounted page, so this second answer still
    // arrives; the one nobody listens for is ignored.
    form!.answer('refreshList', 2)
    expect(heard).toEqual([1, 2])
  })

  // An empty array is an answer and must stay distinct from undefined, which means the page was
  // left without one. The back press decides only the third case; an earlier answer stands.
  test.each([
    ['a choice', ['B'], () => pages.list!.answer('cars', ['B'])],
    ['an empty choice', [], () => pages.list!.answer('cars', [])],
    ['no choice', undefined, () => {}],
  ])('choosing: %s', async (_, expected, act) => {
    const chosen = choose('/list', {}, 'cars')
    await settle()
    act()
    pressBack('phone')
    expect(await chosen).toEqual(expected)
  })
})

describe('back', () => {
  test('a page may refuse, a question answers first, the last page leaves the app', async () => {
    const leave = vi.fn()
    onLeaveApp(leave)
    openPage('/form')
    await settle()
    refuseBack = true
    pressBack('phone')
    expect(paths()).toEqual(['/home', '/form'])
    refuseBack = false
    // Not awaited yet, because the press has to arrive while the question is open. It settles the
    // question as false and leaves /form in place; the next press closes the page.
    const answer = ask('是否提交？')
    pressBack('phone')
    expect([await answer, paths()]).toEqual([false, ['/home', '/form']])
    pressBack('phone')
    expect(leave).not.toHaveBeenCalled()
    pressBack('phone')
    expect(leave).toHaveBeenCalledOnce()
  })

  test("the browser's button closes one page at a time and shows nothing in the address", async () => {
    const address = location.href
    // Collects what the history hook sets up outside a component, so that stopping the scope ends
    // it.
    const scope = effectScope()
    scope.run(useBrowserHistory)
    openPage('/list', { id: 'secret' })
    openPage('/form')
    openPage('/sheet')
    await settle()
    expect(location.href).toBe(address)
    // Two links within a hosted web page, which then closes.
    const hosted = document.body.appendChild(Object.assign(document.createElement('iframe'), { src: '/icon.png' }))
    await new Promise((loaded) => (hosted.onload = loaded))
    await settle()
    // Each hash change inside the frame adds an entry to the browser's joint history that stands
    // for no page of the app.
    for (const link of ['#a', '#b']) hosted.contentWindow!.location.hash = link
    await settle()
    hosted.remove()
    pressBack('bar')
    await settle()
    // /sheet was closed from the bar and not by the browser, so the next step back has to close
    // /form, neither being swallowed nor taking two pages.
    for (const left of [['/home', '/list'], ['/home']]) {
      history.back()
      await until(() => expect(paths()).toEqual(left))
      await settle()
    }
    // The history belongs to the test runner again.
    scope.stop()
  })
})

test('an indicator belongs to the page that showed it', async () => {
  openPage('/form')
  const hide = toast.maskLoading('提交中')
  await settle()
  expect(document.body.textContent).toContain('提交中')
  pressBack('phone')
  const hideNext = toast.loading('加载中')
  // Called late, after its page has closed and /home has raised its own indicator; it may end only
  // the one it was returned for.
  hide()
  await settle()
  expect(document.body.textContent).not.toContain('提交中')
  expect(document.body.textContent).toContain('加载中')
  hideNext()
})
