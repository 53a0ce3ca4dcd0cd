import { reactive, toRaw } from 'vue'
import { APICommon, type FileRef, type StoredFile } from '@/network/apis/common'
import { isLoginExpired, startUpload, type RequestError } from '@/network/request'
import type { Id } from '@/store'

/** A photo of a form: taken on the phone, stored on the platform, or both. */
export interface Photo {
  /** Where the phone has it. */
  path?: string
  /** The platform's file id, once it is stored there. */
  id?: Id
  url?: string
  name?: string
  type?: string
}

interface Upload {
  answer: Promise<void>
  abort: () => void
  /** Percent; undefined where the phone does not tell. */
  progress?: number
  failed: boolean
}

const uploads = reactive(new WeakMap<Photo, Upload>())

/** How the upload of a photo stands; undefined before it has begun. */
export const uploadOf = (photo: Photo): Upload | undefined => uploads.get(toRaw(photo))

/** Stores one photo. Asking again while it is under way waits for the same upload; a stored photo is left alone. */
export function uploadPhoto(photo: Photo): Promise<void> {
  const known = uploadOf(photo)
  if (photo.id) return Promise.resolve()
  if (known && !known.failed) return known.answer

  const { answer, abort } = startUpload<StoredFile>({
    path: '/admin-api/infra/file/upload',
    filePath: photo.path!,
    onProgress: ({ percent }) => (upload.progress = percent),
  })
  const upload: Upload = reactive({
    failed: false,
    abort,
    answer: answer.then(
      ({ data }) => void Object.assign(photo, { id: data.id, url: data.url, name: data.name, type: data.type }),
      (error: unknown) => {
        upload.failed = true
        throw error
      },
    ),
  })
  uploads.set(toRaw(photo), upload)
  return upload.answer
}

/**
 * Stores all photos at the same time and answers their ids in picking order. An upload itself ends no login: after such a
 * refusal an ordinary question does, and the user signs in again.
 */
export async function uploadPhotos(photos: Photo[]): Promise<Id[]> {
  try {
    await Promise.all(photos.map(uploadPhoto))
  } catch (error) {
    if (isLoginExpired((error as RequestError).code)) await APICommon.getPermissionInfo()
    throw error
  }
  return photos.map((photo) => photo.id!)
}

/** The same for records that keep their files with name and type. */
export async function uploadFiles(photos: Photo[]): Promise<FileRef[]> {
  await uploadPhotos(photos)
  return photos.map(({ id, name, type = 'image' }) => ({ id: id!, name, type }))
}
