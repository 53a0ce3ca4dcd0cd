/*
 * Starts the whole app against a simulated platform and checks which page ends up on top of the
 * page stack. Each test calls showApp first and then prepares what the start will meet: a launch
 * picture, a stored login, a missing server address or a disturbed answer. Only after that does it
 * call start, because anything prepared later could come too late to influence the first page.
 */
import { expect, test, vi } from 'vitest'
import { storage } from '@/device'
import { push, type PushNotification } from '@/device/push'
import { APILogin } from '@/network/apis/login'
import { pageStack, topPage } from '@/runtime/stack'
import { start } from '@/start'
import { store } from '@/store'
import { showApp } from './app'
import { until } from './platform'

// A step back in the browser's history would take the test runner away.
vi.mock('@/runtime/browser-history', () => ({ useBrowserHistory: () => {} }))

const login = '/pages/login/login'
const home = '/pages/home/home'
const picture = { id: 1, showFlag: 1, url: 'data:,' }

test.each([
  { starts: 'without a server', server: false, first: '/pages/login/service-chanage' },
  { starts: 'without a login', first: login },
  { starts: 'with a login', signedIn: true, first: home },
  { starts: 'with a launch picture', signedIn: true, picture, first: '/pages/advert/advert', then: home },
  { starts: 'with a platform that hangs', trouble: { silent: true }, first: login },
  { starts: 'with a picture that is named too late', picture, trouble: { delay: 1400 }, first: login },
  { starts: 'with a platform that fails', trouble: { status: 500 }, first: login },
])(
  'the first page of an app that starts $starts',
  async ({ server = true, signedIn, picture, trouble, first, then }) => {
    const world = showApp()
    if (picture) await world.add('launch pages', picture)
    if (signedIn) storage.set('LoginModelKey', (await APILogin.login({ username: 'driver', password: '123456' })).data)
    if (trouble) await world.disturb({ path: 'getLaunchPage', ...trouble })
    if (!server) storage.remove('ServiceIPKey')

    const begun = Date.now()
    // Not awaited, so that the time until the first page is measured even while the start itself
    // is still pending.
    void start()
    await until(() => expect(topPage.value?.path).toBe(first))
    // An answer delayed by 1400 ms may not hold up the first page, which has to stand within 1500
    // ms in the case of a silent platform too.
    expect(Date.now() - begun).toBeLessThan(1500)
    if (then) await until(() => expect(topPage.value?.path).toBe(then))
  },
)

test('a launch picture that was named too late is waited for the next time', async () => {
  const world = showApp()
  await world.add('launch pages', picture)
  await world.disturb({ path: 'getLaunchPage', delay: 1400 })
  await start()
  expect(topPage.value?.path).toBe(login)
  // The answer arrives all the same.
  await until(() => expect(storage.own('hasLaunchPicture')).toBe(true))
  void start()
  await until(() => expect(topPage.value?.path).toBe('/pages/advert/advert'))
})

test('a notification that started the app is opened once somebody is signed in', async () => {
  const world = showApp()
  let arrive = (_: PushNotification) => {}
  // The spy has to be in place before start, which registers the listener that arrive then stands
  // for.
  vi.spyOn(push, 'onNotification').mockImplementation((listener) => (arrive = listener))
  const started = start()
  // The notification comes while nobody is signed in, so it has to be kept until after the login
  // below.
  arrive({ notificationEventType: 'notificationOpened', extras: { type: '7N2JNKSV5KLRYUFQ3HUQJ5BBA', id: 1 } })
  await started
  expect(topPage.value?.path).toBe(login)

  const { data } = await APILogin.login({ username: 'captain', password: '123456' })
  store.commit('updateLoginModel', data!)
  const { relaunch } = await import('@/runtime')
  relaunch(home)
  await until(() => expect(topPage.value?.path).toContain('personal-leave-detail'))
  expect(pageStack.tab?.path).toBe(home)
  // The page that came at once needs the dictionary, although nobody has seen the home tab.
  await until(() => expect(store.state.systemDict).not.toEqual([]))
  // This request went out before the login, so its header has the scheme but no token.
  expect((await world.requests('getLaunchPage'))[0]!.headers.authorization).toBe('Bearer')
})
