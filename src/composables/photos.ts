import { reactive, ref, toRaw } from 'vue'
import type { Progress } from '@/device'
import { APICommon, type FileRef, type StoredFile } from '@/network/apis/common'
import { isLoginExpired, startUpload, type Envelope, type RequestError } from '@/network/request'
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

/** Those that wait for their turn, on all pages. With bad reception many at once would get nowhere, each for itself. */
const line: (() => Promise<unknown>)[] = []
const mostAtOnce = 2
let underWay = 0

/** How many have not arrived yet: with bad reception that takes minutes, and whoever waits has to see that it goes on. */
export const uploadsLeft = ref(0)

function advance() {
  while (underWay < mostAtOnce && line.length) {
    underWay++
    void line.shift()!().finally(() => {
      underWay--
      advance()
    })
  }
}

/** Sends a file when its turn has come; one that is given up leaves the line. */
function uploadInTurn(filePath: string, onProgress: (progress: Progress) => void) {
  let abort = () => {}
  const answer = new Promise<Required<Envelope<StoredFile>>>((resolve, reject) => {
    const begin = () => {
      const upload = startUpload<StoredFile>({ path: '/admin-api/infra/file/upload', filePath, onProgress })
      abort = upload.abort
      return upload.answer.then(resolve, reject)
    }
    abort = () => {
      if (line.includes(begin)) line.splice(line.indexOf(begin), 1)
      reject({ errMsg: '已取消' } satisfies RequestError)
    }
    line.push(begin)
  })
  uploadsLeft.value++
  const leave = () => void uploadsLeft.value--
  answer.then(leave, leave)
  advance()
  return { answer, abort: () => abort() }
}

/** How the upload of a photo stands; undefined before it has begun. */
export const uploadOf = (photo: Photo): Upload | undefined => uploads.get(toRaw(photo))

/** Stores one photo. Asking again while it is under way waits for the same upload; a stored photo is left alone. */
export function uploadPhoto(photo: Photo): Promise<void> {
  const known = uploadOf(photo)
  if (photo.id) return Promise.resolve()
  if (known && !known.failed) return known.answer

  const { answer, abort } = uploadInTurn(photo.path!, ({ percent }) => (upload.progress = percent))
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
 * Stores all photos and answers their ids in picking order; those that are stored stay so when another one
 * fails. An upload itself ends no login: after such a refusal an ordinary question does, and the user signs in again.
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
