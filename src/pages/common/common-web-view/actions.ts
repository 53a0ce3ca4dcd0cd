/*
 * Builds the table of functions through which a hosted web page uses the app: navigation, login,
 * location, pictures, files, dialogs, events and storage. The page's arguments come in as one
 * loose record, and results go back through `reply`, by the name of a function in the page, so a
 * return value carries no answer. The table's closure holds the state of one page: which location
 * events it wants, the running position watch, and the token it was last given. It has to be
 * created inside an active effect scope, which ends the watch when it is disposed of.
 */
import { onScopeDispose, type Reactive } from 'vue'
import { call } from '@/common/call'
import { requestAndroidPermission, requestPermissions, type PermissionName } from '@/common/js/permission-desc'
import { locationService } from '@/common/location'
import { noteChange } from '@/composables/changes'
import { takePhotos } from '@/composables/take-photos'
import {
  downloadFile,
  openDocument,
  openMapApp,
  previewPictures,
  readDataAddress,
  releaseFile,
  savePicture,
  scanCode,
  storage,
  system,
  watchPosition,
  type PictureSource,
  type PositionOptions,
} from '@/device'
import { networkEnve } from '@/network/config'
import { baseHeader } from '@/network/request'
import { ask, emitApp, onAppEvent, openPage, relaunch, toast, type Page, type PageParams } from '@/runtime'
import { store } from '@/store'

/** What the hosted page may change about the bar and the way back. */
export interface Bar {
  title: string
  rightTitle: string
  isBack: boolean
  isEnablePopGesture: boolean
}

interface Host {
  page: Page
  bar: Reactive<Bar>
  /** Calls the hosted page's function of that name. */
  reply: (name: string, payload?: unknown) => void
  /** Keeps a listener with the page, although it is added later. */
  inPage: (add: () => void) => void
}

// The hosted page's arguments are only as good as the page; each action reads what it needs.
type Options = Record<string, any> // eslint-disable-line @typescript-eslint/no-explicit-any

/** The login is the app's own: hosted pages neither read nor change it. */
const protectedKeys = ['LoginModelKey', 'LoginAccountKey', 'ServiceIPKey']
/**
 * Setting, reading and removing all ask this, so a new key that belongs to the login has to be
 * added to the list above.
 */
const isOpenKey = (key: string) => !protectedKeys.includes(key)

/**
 * Accepts a value as it is or as JSON text. Text that is no JSON, such as a plain address, comes
 * back unchanged, and a missing value becomes an empty record.
 */
const parsed = (value: unknown) => {
  try {
    return typeof value === 'string' ? (JSON.parse(value) as unknown) : (value ?? {})
  } catch {
    return value
  }
}

/** Everything that a hosted page can ask the app for, by the names that the platform's pages use. */
export function createActions({ page, bar, reply, inPage }: Host): Record<string, (options: Options) => unknown> {
  // These flags only decide whether positions and errors are passed on; the watch itself runs on
  // regardless, so they can be switched before or after it starts.
  let isListening = false
  let isListeningToErrors = false
  let stopUpdates = () => {}
  // The arrow looks the variable up on disposal, so it ends the latest watch and not the empty
  // function set above.
  onScopeDispose(() => stopUpdates())

  // Given to pages opened on top of this one: what they answer as `onResult` reaches the hosted
  // page under the same name.
  const passOn = { onResult: (data: unknown) => reply('onResult', data) }
  const withParams = ({ params }: Options): PageParams => (params === undefined ? {} : { params })

  // The token that the page works with; undefined until it has been sent a configuration.
  let handedToken: string | undefined
  let renewedAt = 0
  function sendNetworkConfig() {
    const { basic, image } = networkEnve.baseURL()
    const { loginModel, userInfoModel, companyModel } = store.state
    // A missing token is kept as a text, so that undefined goes on meaning that nothing has been
    // handed over.
    handedToken = loginModel.accessToken ?? ''
    reply('sendNetworkConfig', {
      url: basic,
      imageURL: image,
      header: baseHeader(),
      loginModel,
      userModel: userInfoModel,
      companyModel,
      appPlatform: 1,
    })
  }

  return {
    setNav({ title, rightTitle, isBack, isEnablePopGesture }) {
      // An empty title leaves the bar as it is, whereas the two flags below accept false and
      // ignore only a missing value.
      if (title) bar.title = title
      if (rightTitle) bar.rightTitle = rightTitle
      bar.isBack = isBack ?? bar.isBack
      bar.isEnablePopGesture = isEnablePopGesture ?? bar.isEnablePopGesture
    },
    sendNetworkConfig,
    // Example: the page holds token A and the user now has B. The first call hands over B and
    // notes the time; a second one 2 seconds later finds equal tokens and does nothing; one after
    // 12 seconds ends the login. A page that was never given a token ends it at once, as
    // `renewedAt` is still 0.
    logout() {
      const { accessToken } = store.state.loginModel
      if (accessToken && handedToken !== undefined && handedToken !== accessToken) {
        // The user has signed in again since: it is the page's old login that the platform has refused.
        sendNetworkConfig()
        renewedAt = Date.now()
        // Pages ask several things at once, and each refusal of the old one brings them here.
      } else if (Date.now() - renewedAt > 10_000) store.commit('logout', true)
    },

    // Position and failure both arrive under `sendLocation`, so the page has to tell them apart by
    // their content.
    onRefreshLocation: (options) =>
      locationService.getNewLocation(options as PositionOptions).then(
        (position) => reply('sendLocation', position),
        (failure: unknown) => reply('sendLocation', failure),
      ),
    onLocationChange: () => (isListening = true),
    offLocationChange: () => (isListening = false),
    onLocationChangeError: () => (isListeningToErrors = true),
    offLocationChangeError: () => (isListeningToErrors = false),
    startLocationUpdate() {
      // Ends an earlier watch first; otherwise both would report and only the newer could still be
      // stopped.
      stopUpdates()
      // The phone tells by its first position or failure; only a refusal means that nothing runs.
      let answer = (refusal?: object) => {
        reply('startLocationUpdate', refusal ? { code: 0, error: refusal } : { code: 1, data: { errMsg: 'ok' } })
        // Later positions and failures call this empty function, so each start is answered once.
        answer = () => {}
      }
      stopUpdates = watchPosition(
        (position) => {
          answer()
          if (isListening) reply('onLocationChange', position)
        },
        ({ message: errMsg, isRefused }) => {
          // A failure that is no refusal, such as a lost signal, still answers with code 1,
          // because the watch goes on and may yet find a position.
          answer(isRefused ? { errMsg } : undefined)
          if (isListeningToErrors) reply('onLocationChangeError', { errMsg })
        },
      )
    },
    stopLocationUpdate() {
      stopUpdates()
      reply('stopLocationUpdate', { code: 0, data: { errMsg: 'ok' } })
    },

    async addChooseImagesListener({ maxCount = 99, sourceType, isWatermark, isSaveImageToPhotosAlbum, funKey }) {
      const photos = await takePhotos({ count: maxCount, sources: sourceType as PictureSource[], isWatermark })
      // When nothing was chosen the page gets no reply at all.
      if (!photos.length) return
      // Saves the first photo only, and without waiting, so a failure shows a message but does not
      // hold up the reply.
      if (isWatermark && isSaveImageToPhotosAlbum) void savePicture(photos[0]!).catch(() => toast.info('图片保存失败'))
      const list = await Promise.all(photos.map(readDataAddress))
      reply('addChooseImagesListener', { funKey, list })
    },
    async previewImage({ urls, current }) {
      if (!(await requestPermissions('WRITE_EXTERNAL_STORAGE', 'READ_PHONE_STATE'))) return
      // The addresses may be a list, a list as JSON text, or a single address; wrapping and
      // flattening makes a list of each.
      const pictures = [parsed(urls)].flat() as string[]
      // `current` is a position or an address. An address that is not in the list gives -1, which
      // is raised to 0, the first picture.
      await previewPictures(pictures, Math.max(0, typeof current === 'number' ? current : pictures.indexOf(current)))
    },
    videoBrowse: ({ url }) => openPage('/pages/common/video-browse/video-browse', { url }),
    openDocument: ({ filePath }) => openDocument(filePath).catch(() => toast.info('文件打开失败')),
    // Any HTTP status counts as data, a 404 too; `error` is for a download that did not come
    // about.
    downloadFile: ({ url, header }) =>
      downloadFile({ url, headers: header }).file.then(
        ({ status, path }) => {
          // The page learns the path only now, so the file is released when the page is done and
          // not here.
          page.onDone(() => releaseFile(path))
          reply('downloadFile', { data: { statusCode: status, tempFilePath: path } })
        },
        ({ message }: Error) => reply('downloadFile', { error: { errMsg: message } }),
      ),
    async scanCode({ onlyFromCamera = false }) {
      const result = await scanCode({ onlyFromCamera })
      // Only undefined means cancelled; an empty text would still be a result.
      reply('scanCode', result === undefined ? { type: 0, data: { errMsg: 'cancel' } } : { type: 1, data: { result } })
    },
    openLocation: ({ lat, lng, name, address }) => openMapApp({ latitude: lat, longitude: lng, name, address }),
    makeCallPhone: ({ phone }) => call(phone),
    checkAppPermission: ({ permissionID }) =>
      requestAndroidPermission(permissionID as PermissionName).then(
        (isGranted) => reply('checkAppPermission', isGranted),
        () => reply('checkAppPermission', false),
      ),

    goBack({ data, delta = 1 }) {
      // Answers before closing, while the page is still there to answer; null is passed on too,
      // only undefined is not.
      if (data !== undefined) page.answer('onResult', data)
      page.close(delta)
    },
    // Opening on top is what takes `passOn`; after a replacement or relaunch this page is no
    // longer there to receive a result.
    navigateTo: (options) => openPage(options.url, withParams(options), passOn),
    redirectTo: (options) => page.replace(options.url, withParams(options)),
    reLaunch: (options) => relaunch(options.url, withParams(options)),
    navigateToNative: ({ url }) => openPage(url, {}, passOn),
    redirectToNative: ({ url }) => page.replace(url),
    reLaunchToNative: ({ url }) => relaunch(url),

    async showModal({ title = '', content, showCancel, cancelText, cancelColor, confirmText, confirmColor }) {
      const confirmed = await ask({ title, content, showCancel, cancelText, cancelColor, confirmText, confirmColor })
      reply(confirmed ? 'onModalConfirm' : 'onModalCancel')
    },
    emit({ eventName, data }) {
      emitApp(eventName, parsed(data))
      // A web form tells the app in this way that it has stored something.
      noteChange()
    },
    addEmit: ({ eventName }) => inPage(() => onAppEvent(eventName, (payload) => reply('addEmit', payload))),

    setStorageSync: ({ key, value }) => isOpenKey(key) && storage.set(key, value),
    // A protected key reads just like one that was never stored; a stored 0 or false comes back as
    // it is.
    getStorageSync: ({ key }) => reply('getStorageSync', (isOpenKey(key) ? storage.get(key) : undefined) ?? ''),
    removeStorageSync: ({ key }) => isOpenKey(key) && storage.remove(key),
    clearStorageSync: () => storage.clear(protectedKeys),
    getSystemInfoSync: () =>
      reply('getSystemInfoSync', {
        platform: system.os,
        system: system.osVersion,
        appVersion: system.appVersion,
        language: system.language,
        windowWidth: innerWidth,
        windowHeight: innerHeight,
        pixelRatio: devicePixelRatio,
      }),
  }
}
