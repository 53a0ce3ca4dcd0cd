import { afterEach, expect, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createApp, nextTick } from 'vue'
import '@/app.css'
import App from '@/App.vue'
import { dayAfter, today } from '@/common/period'
import { storage, system } from '@/device'
import { APICommon } from '@/network/apis/common'
import { APILogin } from '@/network/apis/login'
import { APIProfile } from '@/network/apis/profile'
import { pageServices } from '@/page-services'
import { routes } from '@/routes'
import { openPage, relaunch, type PageParams } from '@/runtime'
import { layers } from '@/runtime/layers'
import { said } from '@/runtime/message'
import { completeRoutes, useRoutes } from '@/runtime/page-table'
import { store } from '@/store'
import { newWorld, type TestWorld } from './platform'

let close = () => {}
const { os } = system
afterEach(() => {
  vi.useRealTimers()
  Object.assign(system, { os })
  close()
  lookAtPhone()
})

const lookAtPhone = () => document.dispatchEvent(new Event('visibilitychange'))

/** The phone comes out of the pocket the next morning; answers which day that is. */
export async function wakeTomorrow() {
  const state = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  lookAtPhone()
  await nextTick()
  state.mockRestore()
  const tomorrow = dayAfter(today(), 1)
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${tomorrow}T07:00:00`) })
  lookAtPhone()
  return tomorrow
}

/** The app on an empty phone, with a platform of its own. */
export function showApp(world: TestWorld = newWorld()) {
  close()
  useRoutes(routes)
  const app = createApp(App)
  Object.assign(app.config.globalProperties, pageServices)
  const host = document.body.appendChild(document.createElement('div'))
  app.mount(host)
  close = () => {
    app.unmount()
    host.remove()
    for (const question of layers.questions) question.resolve(false)
    // What one test has said is no answer to the next.
    said.answer = said.aside = undefined
    store.commit('logout')
    localStorage.clear()
    close = () => {}
  }
  storage.set('ServiceIPKey', world.address)
  return world
}

/** Signs in and opens a page above the profile tab, which asks the platform for nothing by itself. */
export async function openAs(username: string, path: string, params?: PageParams, world?: TestWorld) {
  const ownWorld = showApp(world)
  await completeRoutes()
  const { data } = await APILogin.login({ username, password: '123456' })
  storage.set('LoginModelKey', data)
  store.commit('updateLoginModel', data!)
  store.commit('updateSystemDict', (await APICommon.systemDict()).data!)
  store.commit('updateUserInfoModel', (await APIProfile.userInfo(data!.staffId)).data!)
  relaunch('/pages/profile/profile')
  const answers: [name: string, payload: unknown][] = []
  const hear = (name: string) => (payload: unknown) => answers.push([name, payload])
  const names = [
    'refreshList',
    'selectedCars',
    'selectedSuppliers',
    'selectedAsset',
    'selectedItem',
    'userInfo',
    'popupClose',
    'onResult',
    'selectedPhoto',
  ]
  openPage(path, params, Object.fromEntries(names.map((name) => [name, hear(name)])))
  return { world: ownWorld, answers }
}

export const button = (name: string | RegExp) => page.getByRole('button', { name, exact: typeof name === 'string' })
export const text = (content: string | RegExp) => page.getByText(content, { exact: typeof content === 'string' })
/** Ends a choice; the button may say how many have been chosen. */
export const take = () =>
  button(/^确定(\(\d+\))?$/)
    .last()
    .click()
/** Agrees to what a question or a sheet offers. */
export const confirm = () => page.getByRole('dialog').getByRole('button', { name: '确定' }).click()

/** Turns the wheels of the sheet that opens, from the first one on; a wanted entry may be out of sight. */
export async function turnWheels(...entries: string[]) {
  const dialog = page.getByRole('dialog')
  await expect.element(dialog).toBeVisible()
  const wheels = dialog.element().querySelectorAll('.van-picker-column')
  for (const [index, entry] of entries.entries())
    [...wheels[index]!.querySelectorAll('li')].find(({ textContent }) => textContent === entry)!.click()
  await confirm()
  await expect.element(dialog).not.toBeInTheDocument()
}

/** Sets the time, like "08:30", in the row of a form that begins with this name. */
export async function setTime(name: string, time: string) {
  await text(new RegExp(`^\\*?${name}`))
    .first()
    .click()
  await turnWheels(...time.split(':'))
}
