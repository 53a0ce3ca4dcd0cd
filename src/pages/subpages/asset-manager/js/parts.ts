import { uploadPhotos, type Photo } from '@/composables/photos'
import type { InventoryChildDetail } from '@/network/apis/asset'
import type { Id } from '@/store'

/** What belongs to an asset, while it is being counted. */
export interface Part extends InventoryChildDetail {
  inventoryStatusName?: string
  /** Taken in this count. */
  images?: Photo[] | null
  isOpen?: boolean
  /** It has been given the usual result, which the user may have changed since. */
  isDefault?: boolean
}

/** As it is sent: what the form holds stays as it is, so that a failed sending loses nothing. */
export async function partToSend(part: Part, way: Id): Promise<Part> {
  const detailImg = part.images?.length ? await uploadPhotos(part.images) : part.detailImg
  return { ...part, detailImg, images: null, way }
}
