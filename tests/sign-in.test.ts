/*
 * Follows a login through its whole life: starting with an expired one, signing in again, changing
 * the company, the server, the password or the person. Logins end either through the store or by
 * an answer of 401 from the simulated platform. The tests then watch which page is on top, what
 * the store and the storage still hold, and which requests went out. `disturb` decides what fails
 * in between, and each call replaces what the one before had set.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { dictEntries } from '@/composables/login-data'
import { storage } from '@/device'
import { APILogin } from '@/network/apis/login'
import { openPage, relaunch } from '@/runtime'
import { message } from '@/runtime/message'
import { topPage } from '@/runtime/stack'
import { start } from '@/start'
import { store } from '@/store'
import { button, confirm, openAs, showApp, text } from './app'
import { newWorld, until } from './platform'

// A step back in the browser's history would take the test runner away.
vi.mock('@/runtime/browser-history', () => ({ useBrowserHistory: () => {} }))

const home = '/pages/home/home'

/**
 * Meant for a login that has expired: the first press closes the notice lying over the login page.
 * The name is the button of a ready account. After a plain logout there is no such notice, so that
 * test fills in the form itself.
 */
async function signIn(name: string) {
  await button('确定').click()
  await button(name).click()
  await button(/^登/).click()
}

test('after an expired start everything is asked for again', async () => {
  const world = showApp()
  // The login is put straight into the storage, so that start finds it there as after a restart of
  // the app.
  storage.set('LoginModelKey', (await APILogin.login({ username: 'captain', password: '123456' })).data)
  await world.disturb({ path: 'get', code: 401 }, { path: '/', status: 500 })
  await start()
  await until(() => expect(topPage.value?.path).toBe('/pages/login/login'))
  // Without arguments nothing is disturbed any more.
  await world.disturb()
  await signIn('车队长')

  await expect.element(text(/今日天气：多云/)).toBeVisible()
  await expect.element(button('消息通知')).toBeVisible()
  // All five parts have to be filled, whether they are lists or objects, since the keys of either
  // can be counted.
  await until(() => {
    const { companys, userPermissions, appInfo, userInfoModel, systemDict } = store.state
    expect(
      [companys, userPermissions, appInfo, userInfoModel, systemDict].map((part) => Object.keys(part).length > 0),
    ).toEqual(Array(5).fill(true))
  })
})

test('what failed at the sign-in comes with another page, with the network, or when it is needed', async () => {
  const { world } = await openAs('driver', '/pages/message/message-detail')
  store.commit('logout')
  // The login itself has to succeed, so it is fetched before the failures are set up.
  const { data } = await APILogin.login({ username: 'driver', password: '123456' })
  await world.disturb(
    { path: 'dict-data', status: 500 },
    { path: 'staff/get', status: 500 },
    { path: 'companys', status: 500 },
  )
  store.commit('updateLoginModel', data!)
  relaunch(home)
  await until(async () => expect(await world.requests('companys')).not.toHaveLength(0))
  await expect.element(text(/系统异常|服务器内部错误/)).toBeVisible()

  // One failure fewer at each stage shows what brings the missing part: opening a page loads the
  // companies, the returning network the user, and asking for entries the dictionary.
  await world.disturb({ path: 'dict-data', status: 500 }, { path: 'staff/get', status: 500 })
  openPage('/pages/subpages/profile/feedback/feedback')
  await until(() => expect(store.state.companys).not.toHaveLength(0))
  await world.disturb({ path: 'dict-data', status: 500 })
  dispatchEvent(new Event('online'))
  await until(() => expect(store.state.userInfoModel.realName).toBe('王大勇'))
  // A dictionary that can't be loaded gives an empty list instead of an error.
  expect(await dictEntries('asset_unit')).toEqual([])
  // Of two who ask at once, the one whose question fails has the other one's answer.
  await world.disturb({ path: 'dict-data', status: 500, times: 1 })
  const [units, sameUnits] = await Promise.all([dictEntries('asset_unit'), dictEntries('asset_unit')])
  expect(units).not.toEqual([])
  expect(sameUnits).toEqual(units)

  // What is known is not asked for again.
  const asked = await world.requests()
  dispatchEvent(new Event('online'))
  relaunch('/pages/profile/profile')
  // Neither the network's return nor another page may add a request once everything is known.
  expect(await world.requests()).toHaveLength(asked.length)
})

test('who signs in again finds the open pages as if nothing had happened', async () => {
  const { world } = await openAs('manager', '/pages/message/message-detail')
  await world.disturb({ path: 'staff-leave/page', code: 401 })
  openPage('/pages/subpages/personal-manager/personal-leave/personal-leave-list')
  await until(() => expect(topPage.value?.path).toBe('/pages/login/login'))
  // The user's data now takes 700 ms, long enough for the old page to come back too early. It also
  // lifts the 401 for the list.
  await world.disturb({ path: 'staff/get', delay: 700 })
  store.commit('updateUserInfoModel', { id: 1, realName: '旧名' })
  await signIn('项目经理')
  await until(() => expect(topPage.value?.path).toMatch('personal-leave-list'))
  // Checked once, without waiting: by the time the list is on top again, the new name has to be
  // there already.
  expect(store.state.userInfoModel.realName).not.toBe('旧名')
  await until(() => expect(document.querySelector('.paged-list__row')).not.toBeNull())
})

test('who does not work for the chosen company any more finds home with another; no list takes nothing away', async () => {
  const { world } = await openAs('manager', '/pages/subpages/profile/feedback/feedback')
  const expire = async () => {
    // The flag marks a login that has expired, after which the open pages wait for the same user.
    store.commit('logout', true)
    await until(() => expect(topPage.value?.path).toBe('/pages/login/login'))
  }
  store.commit('updateCompanyModel', { id: 2, name: '西城环境服务有限公司' })
  // The answer is a success but brings no companies. That proves nothing about company 2, so it
  // stays chosen and the page stays open.
  await world.disturb({ path: 'auth/companys', code: 0 })
  await expire()
  await signIn('项目经理')
  await until(() => expect(topPage.value?.path).toMatch('feedback'))
  expect(store.state.companyModel.id).toBe(2)

  // Company 99 is missing from a list that does arrive, so the choice falls back to another one
  // and the open page is given up for home.
  store.commit('updateCompanyModel', { id: 99, name: '关闭的公司' })
  await world.disturb()
  await expire()
  await signIn('项目经理')
  await until(() => expect(topPage.value?.path).toBe(home))
  await expect.element(button('消息通知')).toBeVisible()
  expect(store.state.companyModel.name).toBe('东城环境服务有限公司')
})

test('another server knows nothing of the former one', async () => {
  await openAs('manager', '/pages/subpages/profile/feedback/feedback')
  store.commit('updateCompanyModel', { id: 2, name: '西城环境服务有限公司' })
  store.commit('logout', true)
  await until(() => expect(topPage.value?.path).toBe('/pages/login/login'))
  await button('确定').click()
  await button('切换服务器地址').click()
  // A second world stands for the other server, with its own address and its own record of
  // requests.
  const other = newWorld()
  await page.getByLabelText('服务器地址').fill(other.address)
  await button('确定').click()
  await until(() => expect(topPage.value?.path).toBe('/pages/login/login'))
  await button('项目经理').click()
  await button(/^登/).click()
  await until(() => expect(topPage.value?.path).toBe(home))
  await expect.element(button('消息通知')).toBeVisible()
  const companies = (await other.requests('/app-api/')).map(({ headers }) => headers['company-id'])
  // Company 2 was chosen on the former server; a single request carrying it here would add a
  // second value to the set.
  expect(new Set(companies)).toEqual(new Set(['1']))
})

test('open pages keep their edition for their user alone', () => {
  showApp()
  const signInAs = (userId: number) => store.commit('updateLoginModel', { userId, accessToken: 'token' })
  signInAs(1)
  storage.set('pageFrom', '1')
  // User 1 returns at once and still finds the entry. User 2 does not, and by signing in has ended
  // it for user 1 as well, who finds nothing the third time.
  const editions = [1, 2, 1].map((userId) => {
    store.commit('logout', true)
    signInAs(userId)
    return storage.get('pageFrom')
  })
  expect(editions).toEqual(['1', undefined, undefined])
})

test('an answer that comes after the login has ended is not kept for the next user', async () => {
  const { world } = await openAs('manager', '/pages/message/message-detail')
  await world.disturb({ path: '/', delay: 300 })
  relaunch('/pages/workbench/workbench')
  await until(async () => expect(await world.requests('getWorkbenchDataStatistics')).toHaveLength(1))
  store.commit('logout', true)
  // The answer comes after 300 ms, so after 600 ms it would have been stored if anything still
  // took it. Only the server's address may remain.
  await new Promise((resolve) => setTimeout(resolve, 600))
  expect(Object.keys(localStorage)).toEqual(['ServiceIPKey'])
})

test("a company's menus and figures go with it, and what has failed can be asked for again", async () => {
  const { world } = await openAs('manager', '/pages/message/message-detail')
  relaunch('/pages/board/board')
  const entry = button('机械作业一张图')
  await expect.element(entry).toBeVisible()
  await world.disturb({ path: 'list-menus', status: 500 })
  await button(/东城环境服务有限公司/).click()
  await text('西城项目').click()
  const again = button('加载失败，点击重试')
  await expect.element(again).toBeVisible()
  // Menus of the former company must not stay visible when those of the new one can't be loaded.
  await expect.element(entry).not.toBeInTheDocument()
  await world.disturb()
  await again.click()
  await expect.element(entry).toBeVisible()
})

test('a new password counts from the next sign-in on', async () => {
  await openAs('driver', '/pages/subpages/profile/change-login-password/change-login-password')
  const enter = (title: string, password: string) => page.getByLabelText(title, { exact: true }).fill(password)
  const save = button('保存新密码')
  await enter('原始密码', 'wrong')
  await enter('新密码', 'street7')
  await expect.element(save).toBeDisabled()
  await enter('再次输入新密码', 'street8')
  // Two different new passwords are noticed before any confirmation is asked. A wrong old one is
  // only found by the platform, after the confirmation.
  await save.click()
  await expect.element(text('两次输入的密码不一致')).toBeVisible()
  await enter('再次输入新密码', 'street7')
  await save.click()
  await button('确定').click()
  await expect.element(text('旧密码不正确')).toBeVisible()
  await enter('原始密码', '123456')
  await save.click()
  await button('确定').click()
  await expect.element(text('修改成功')).toBeVisible()

  store.commit('logout')
  await page.getByLabelText('登录账号').fill('driver')
  await page.getByLabelText('登录密码').fill('street7')
  await page.getByRole('checkbox').click()
  await button(/^登/).click()
  await until(() => expect(topPage.value?.path).toBe(home))
})

test('what somebody was sending stops where it is when another person signs in', async () => {
  const { world } = await openAs('manager', '/pages/subpages/personal-manager/personal-leave/personal-leave-list')
  await button('新建离职').click()
  await text('请选择离职人员').click()
  await page.getByRole('searchbox').fill('陈伟')
  await text('陈伟').click()
  await text('请选择离职原因').click()
  await button('个人原因').click()
  // The request gets no answer at all, so the form is still sending when the login ends.
  await world.disturb({ path: 'staff-leave', silent: true })
  await button('提交').click()
  await confirm()
  await until(async () => expect(await world.requests('staff-leave/create')).toHaveLength(1))
  store.commit('logout', true)
  await until(() => expect(topPage.value?.path).toBe('/pages/login/login'))
  await signIn('车队长')
  await until(() => expect(topPage.value?.path).toBe(home))
  await world.calm()
  // The list's own request and the one submission are all there is: nothing is sent again or
  // looked up under the second person's login.
  expect((await world.requests('staff-leave/')).map(({ path }) => path.split('/').pop())).toEqual(['page', 'create'])
  expect(message.value?.text ?? '').not.toMatch(/系统异常|答复/)
})
