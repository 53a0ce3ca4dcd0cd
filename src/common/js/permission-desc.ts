import { permissions, storage, system } from '@/device'
import { ask, explain } from '@/runtime'
import { shownQuestions } from '@/runtime/layers'
import { settings } from '@/settings'
import { store } from '@/store'

const descriptions = {
  WRITE_EXTERNAL_STORAGE: {
    title: '对存储空间/照片权限申请说明',
    content: '便于您使用该功能进行问题反馈等操作',
    refused: '你没有开启相册权限，是否去开启？',
  },
  ACCESS_FINE_LOCATION: {
    title: '对地理位置权限申请说明',
    content: '便于您使用该功能进行获取天气信息、资产盘存、资产卡登记、污水站登记、人脸识别和事件上报等操作',
    refused: '你没有开启定位权限，是否去开启？',
  },
  CAMERA: {
    title: '对相机/摄像头权限申请说明',
    content: '便于您使用该功能进行扫码、问题反馈、人脸识别和事件上报等操作',
    refused: '你没有开启相机权限，是否去开启？',
  },
  RECORD_AUDIO: {
    title: '对麦克风权限申请说明',
    content: '便于您使用该功能进行问题反馈、人脸识别和事件上报等操作',
    refused: '你没有开启麦克风权限，是否去开启？',
  },
  READ_PHONE_STATE: {
    title: '对设备信息权限申请说明',
    content: '便于您使用该功能进行人脸识别等操作',
    refused: '你没有开启设备信息权限，是否去开启？',
  },
  CALL_PHONE: {
    title: '对打电话权限申请说明',
    content: '便于您使用该功能进行联系相关人员',
    refused: '你没有开启拨打电话权限，是否去开启？',
  },
}

export type PermissionName = keyof typeof descriptions

const isGranted = (name: PermissionName) => permissions.isGranted(`android.permission.${name}`)
const titleOf = (name: PermissionName) => (store.state.appInfo.appName || settings.appName) + descriptions[name].title

/** Offers the system settings, without holding up the caller. Whoever meets the same refusal meanwhile adds no question. */
export async function offerSettings(question: { title: string; content: string }) {
  if (shownQuestions().some(({ content }) => content === question.content)) return
  if (await ask({ ...question, confirmText: '去开启' })) permissions.openSettings()
}

const offerPermission = (name: PermissionName) =>
  void offerSettings({ title: '温馨提示', content: descriptions[name].refused })

/**
 * Explains a permission and notes that the user agreed; the system asks when the thing is first used. A permission is
 * explained once: after that only the settings can grant it.
 */
export async function show(name: PermissionName, showTip = true): Promise<boolean> {
  if (system.os !== 'android' || (await isGranted(name))) return true
  if (storage.get(name)) {
    if (showTip) offerPermission(name)
    return false
  }
  const agreed = await ask({ title: titleOf(name), content: descriptions[name].content })
  if (agreed) storage.set(name, true)
  return agreed
}

async function askSystem(name: PermissionName): Promise<boolean> {
  if (system.os !== 'android' || (await isGranted(name))) return true
  if (storage.get(name)) {
    offerPermission(name)
    return false
  }
  const hide = explain(titleOf(name), descriptions[name].content)
  try {
    return (await permissions.request(`android.permission.${name}`)) === 'granted'
  } catch (error) {
    console.warn('申请权限错误：', error)
    return false
  } finally {
    storage.set(name, true)
    hide()
  }
}

let answered: Promise<unknown> = Promise.resolve()

/**
 * Explains a permission while the system asks for it; answers whether the feature may be used. The system asks one thing at
 * a time: what a hosted page wants at once is asked for in turn.
 */
export function requestAndroidPermission(name: PermissionName): Promise<boolean> {
  const answer = answered.then(() => askSystem(name))
  answered = answer.catch(() => {})
  return answer
}

/** Asks one after the other and stops at the first refusal. */
export async function requestPermissions(...names: PermissionName[]): Promise<boolean> {
  for (const name of names) if (!(await requestAndroidPermission(name))) return false
  return true
}
