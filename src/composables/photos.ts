import { reactive, toRaw } from 'vue'
import { startUpload } from '@/network/request'
import type { StoredFile } from '@/network/apis/common'
import type { Id } from '@/store'

/** A photo of a form: taken on the phone, stored on the platform, or both. */
export interface Photo {
  /** Where the phone has it. */
  path?: string
  /** The platform's file id, once it is stored there. */
  id?: Id
  url?: string
  name?: string
}

interface Upload {
  answer: Promise<void>
  abort: () => void
  /** Percent. */
  progress: number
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
    progress: 0,
    failed: false,
    abort,
    answer: answer.then(
      ({ data }) => void Object.assign(photo, { id: data.id, url: data.url, name: data.name }),
      (error: unknown) => {
        upload.failed = true
        throw error
      },
    ),
  })
  uploads.set(toRaw(photo), upload)
  return upload.answer
}

/** Stores all photos at the same time and answers their ids in picking order. */
export async function uploadPhotos(photos: Photo[]): Promise<Id[]> {
  await Promise.all(photos.map(uploadPhoto))
  return photos.map((photo) => photo.id!)
}
