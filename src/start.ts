import { watch } from 'vue'
import { $util } from '@/common/js/util'
import { notiHandler } from '@/common/push-routing'
import {
  hideSplash,
  isOnline,
  leaveApp,
  lockPortrait,
  onBackKey,
  onNetworkChange,
  push,
  storage,
  system,
  type PushNotification,
} from '@/device'
import { APICommon } from '@/network/apis/common'
import { onPageReady, pressBack, relaunch } from '@/runtime'
import { useBrowserHistory } from '@/runtime/browser-history'
import { foreground } from '@/runtime/page'
import { onLeaveApp, pageStack } from '@/runtime/stack'
import { store, type LaunchPage, type LoginModel } from '@/store'

/**
 * How long the first page waits for the platform to name a launch picture. Few platforms have one; where there was one last
 * time, a slow network must not hide it for ever.
 */
const patience = () => (storage.own('hasLaunchPicture') ? 5000 : 1000)
const pictureTime = 3000

const wait = (time: number) => new Promise<undefined>((resolve) => setTimeout(resolve, time))

async function askLaunchPage(): Promise<LaunchPage | undefined> {
  if (!isOnline()) return undefined
  const answer = await APICommon.getLaunchPage({ showType: 1 }).catch(() => undefined)
  const picture = answer?.data?.showFlag === 1 ? answer.data : undefined
  if (answer) storage.keep('hasLaunchPicture', Boolean(picture))
  return picture
}

function restoreLogin() {
  const login = storage.get<LoginModel>('LoginModelKey')
  if (!login) return push.deleteAlias(1)
  store.commit('updateLoginModel', login)
  store.commit('updateUserInfoModel', {})
  store.commit('updateSystemDict', [])
  push.setAlias(String(login.userId), 1)
}

function openFirstPage() {
  if (store.state.loginModel.accessToken) relaunch('/pages/home/home')
  else relaunch(storage.get('ServiceIPKey') ? '/pages/login/login' : '/pages/login/service-chanage')
}

/** A notification that started the app is opened once somebody is signed in and the tabs stand. */
function openNotifications() {
  const waiting: PushNotification[] = []
  const canOpen = () => Boolean(store.state.loginModel.accessToken && pageStack.tab)
  const openAll = () => canOpen() && waiting.splice(0).forEach(notiHandler)

  watch(canOpen, openAll)
  push.onNotification((notification) => {
    waiting.push(notification)
    openAll()
  })
}

function startPush() {
  if (system.os === 'ios') push.askPermission()
  push.start()
  push.setBadge(0)
  openNotifications()
  watch(foreground, (isForeground) => isForeground && push.setBadge(0))
}

/** What was watched to its end without a network is reported as soon as there is one. */
function reportCourses() {
  const report = async () => {
    if (!store.state.loginModel.accessToken || !storage.own<[]>('watchedEnds')?.length) return
    const { reportEnds } = await import('./pages/subpages/course-manager/js/progress')
    reportEnds()
  }
  watch([() => store.state.loginModel.accessToken, foreground], () => void report().catch(() => {}), {
    immediate: true,
  })
  onNetworkChange(() => void report().catch(() => {}))
}

/** Without reception the interface's signs and people's photos cannot be had; nothing else would ask for them again. */
function mendPictures() {
  for (const picture of document.images) {
    const { src, complete, naturalWidth } = picture
    if (src && complete && !naturalWidth) picture.src = src
  }
}

/** Until then their places stay empty: web views draw a torn picture there. */
function showPictures({ type, target }: Event) {
  if (target instanceof HTMLImageElement && !target.alt) target.style.visibility = type === 'error' ? 'hidden' : ''
}

export async function start() {
  lockPortrait()
  for (const type of ['error', 'load']) document.addEventListener(type, showPictures, true)
  onLeaveApp(leaveApp)
  if (!onBackKey(() => pressBack('phone'))) useBrowserHistory()
  onPageReady($util.checkNetworkAuthorized)
  onNetworkChange((isOnline) => isOnline && mendPictures())

  // Asked before the login is restored, so that an old token is not judged by it.
  const launchPage = askLaunchPage()
  restoreLogin()
  startPush()
  reportCourses()

  const picture = await Promise.race([launchPage, wait(patience())])
  if (picture) {
    store.commit('updateAdvertModel', picture)
    relaunch('/pages/advert/advert')
    hideSplash()
    await wait(pictureTime)
  }
  openFirstPage()
  hideSplash()
}
