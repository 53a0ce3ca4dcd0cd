import { APICommon } from '@/network/apis/common'
import { toRaw } from 'vue'

/** A photo of a form: taken on the phone, stored on the platform, or both. */
export interface Photo {
  /** Where the phone has it. */
  path?: string
  /** The platform's file id, once it is stored there. */
  id?: string | number
  url?: string
}

const running = new WeakMap<Photo, Promise<void>>()

/** Stores one photo. Asking again while it is under way waits for the same upload; a stored photo is left alone. */
export function uploadPhoto(photo: Photo): Promise<void> {
  const key = toRaw(photo)
  const upload =
    running.get(key) ??
    (async () => {
      const { data } = await APICommon.upload(photo.path!)
      photo.id = data.id
      photo.url = data.url
    })().finally(() => running.delete(key))
  running.set(key, upload)
  return upload
}

/** Stores all photos at the same time and answers their ids in picking order. */
export async function uploadPhotos(photos: Photo[]): Promise<(string | number)[]> {
  await Promise.all(photos.filter((photo) => !photo.id).map(uploadPhoto))
  return photos.map((photo) => photo.id!)
}
