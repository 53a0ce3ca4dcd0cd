import { showFailure } from '@/common/failure'
import { offerSettings, requestPermissions } from '@/common/js/permission-desc'
import { locationService, placeOf } from '@/common/js/location'
import { $util } from '@/common/js/util'
import type { Stamp } from '@/common/watermark'
import { pickPictures, system, type PictureSource } from '@/device'
import { choose } from '@/runtime'

/** How long a photo waits for its position; without one it is stamped with the time alone. */
const positionPatience = 6000

/** Where the phone is now. Each photo gets a position of its own, never that of an earlier one. */
export async function measureStamp(): Promise<Stamp> {
  const position = await Promise.race([
    locationService.getNewLocation({ geocode: true, isOnceLocationLatest: false }).catch(() => undefined),
    new Promise<undefined>((resolve) => setTimeout(resolve, positionPatience)),
  ])
  return position ? placeOf(position) : { address: '', lat: '', lng: '' }
}

/** Lets the user look at a photo with its time and place on it; undefined when they do not want it. */
export const stampPhoto = async (image: string, stamp: Stamp) =>
  (await choose<string>(
    '/pages/common/watermark-camera-preview/watermark-camera-preview',
    { image, ...stamp },
    'selectedPhoto',
  )) || undefined

export interface PhotoWish {
  count: number
  sources?: readonly PictureSource[]
  isWatermark?: boolean
}

/** Takes or chooses photos for a form; none when the user cancels or refuses a permission. */
export async function takePhotos({ count, sources, isWatermark }: PhotoWish): Promise<string[]> {
  if (!(await requestPermissions('CAMERA', 'WRITE_EXTERNAL_STORAGE', 'READ_PHONE_STATE', 'RECORD_AUDIO'))) return []
  const stamp = isWatermark ? measureStamp() : undefined
  try {
    const photos = await pickPictures({ count: isWatermark ? 1 : count, sources })
    if (!stamp || !photos[0]) return photos
    const stamped = await stampPhoto(photos[0], await stamp)
    return stamped ? [stamped] : []
  } catch (error) {
    const usesCamera = system.os === 'ios' && sources?.includes('camera') !== false
    if (usesCamera && (await $util.checkAppEnableCameraAuthorized()) === -1) {
      void offerSettings({ title: '温馨提示', content: '你没有开启相机权限，是否去开启？' })
    } else {
      showFailure({ errMsg: (error as Error).message })
    }
    return []
  }
}
