import { reactive } from 'vue'
import { showFailure } from '@/common/failure'
import { offerSettings, requestPermissions } from '@/common/js/permission-desc'
import { $util } from '@/common/js/util'
import { locationService, placeOf, type LocationFailure } from '@/common/location'
import type { Stamp } from '@/common/watermark'
import { pickPictures, releaseFile, system, type PictureSource } from '@/device'
import { choose, onPageDone, toast, topPage } from '@/runtime'
import { pickOne } from './pick-one'

interface MeasuredStamp extends Stamp {
  /** Why there is no position. */
  failure?: string
}

/** Where the phone is now, as far as it is known: it fills in when the position arrives. Each photo gets one of its own. */
export function measureStamp({ address, lat, lng }: Stamp = { address: '', lat: '', lng: '' }): MeasuredStamp {
  const stamp: MeasuredStamp = reactive({ address, lat, lng })
  locationService.getLocation().then(
    (position) => Object.assign(stamp, placeOf(position)),
    ({ errorMessage }: LocationFailure) => (stamp.failure = errorMessage),
  )
  return stamp
}

const stamps = new Map<string, Stamp>()

/** The stamp of a photo that is being looked at. */
export const stampOf = (image: string) => stamps.get(image)

/**
 * Lets the user look at a photo with its time and place on it; undefined when they do not want it. The plain one is given
 * up.
 */
export async function stampPhoto(image: string, stamp: Stamp) {
  const { address, lat, lng } = stamp
  stamps.set(image, stamp)
  const stamped = await choose<string>(
    '/pages/common/watermark-camera-preview/watermark-camera-preview',
    { image, address, lat, lng },
    'selectedPhoto',
  )
  stamps.delete(image)
  releaseFile(image)
  return stamped || undefined
}

/** What every way to a photo asks for, one after the other. */
export const mayTakePhotos = () =>
  requestPermissions('CAMERA', 'WRITE_EXTERNAL_STORAGE', 'READ_PHONE_STATE', 'RECORD_AUDIO')

const sourceChoices = [
  { source: 'camera', name: '拍照' },
  { source: 'album', name: '从相册选择' },
] as const

/**
 * Android opens either its camera or its album, and only right after a tap, which the questions about permissions may have
 * made an old one. The other systems let the user choose by themselves.
 */
async function chooseSources(sources: readonly PictureSource[]) {
  if (system.os !== 'android' || (sources.length === 1 && navigator.userActivation?.isActive)) return sources
  const chosen = await pickOne(
    sourceChoices.filter(({ source }) => sources.includes(source)),
    'name',
  )
  return chosen && [chosen.source]
}

/** iOS does not tell a refused camera from a user who changed their mind. */
async function offerCamera(sources: readonly PictureSource[]) {
  const isRefused =
    system.os === 'ios' && sources.includes('camera') && (await $util.checkAppEnableCameraAuthorized()) === -1
  if (isRefused) void offerSettings({ title: '温馨提示', content: '你没有开启相机权限，是否去开启？' })
}

export interface PhotoWish {
  count: number
  /** Asks for what it needs; without it, for what every way to a photo asks. */
  mayTake?: () => Promise<boolean>
  sources?: readonly PictureSource[]
  isWatermark?: boolean
  /** Shows that so many are on their way; without it, and while a photo waits for its stamp, the screen is covered. */
  onChosen?: (count: number) => void
}

/** Takes or chooses photos for a form; none when the user cancels or refuses a permission. */
export async function takePhotos(wish: PhotoWish): Promise<string[]> {
  const { count, sources = ['camera', 'album'], isWatermark, mayTake = mayTakePhotos, onChosen } = wish
  const page = topPage.value
  const chosen = (await mayTake()) && (await chooseSources(sources))
  if (!chosen) return []
  const stamp = isWatermark ? measureStamp() : undefined
  let uncover = () => {}
  const cover = () => (uncover = toast.sending(isWatermark ? '添加水印中...' : ''))
  const choice = { count: isWatermark ? 1 : count, sources: chosen }
  const picked = await pickPictures(choice, (isWatermark ? undefined : onChosen) ?? cover).finally(() => uncover())
  if (!picked.length) void offerCamera(sources)
  const photos = picked.filter((path) => path !== undefined)
  if (page) onPageDone(page, () => photos.forEach(releaseFile))
  const unreadable = picked.length - photos.length
  if (unreadable) showFailure({ errMsg: `${unreadable}张图片无法读取` })
  if (!stamp || !photos[0]) return photos
  const stamped = await stampPhoto(photos[0], stamp)
  return stamped ? [stamped] : []
}
