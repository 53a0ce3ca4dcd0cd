import { pointOf } from '@/common/places'
import type { Action } from '@/components/list/record'
import type { Loadable } from '@/composables/use-latest'
import { openMapApp } from '@/device'
import type { CheckItem } from '@/network/apis/person-manager'
import { store } from '@/store'

/** How a task, grid or point of a round stands. */
export const inspectionState = (status: unknown) =>
  Number(status) === 0 ? { type: 3, title: '未巡检' } : { type: 2, title: '已巡检' }

/** A clock-in waits for its check items: none may be left out because they have not arrived. What failed is asked again. */
export function missingItems(items: Loadable) {
  if (items.answered) return
  if (items.failed) items.reload()
  return '检查项目加载中，请稍后'
}

export const itemData = (items: readonly CheckItem[] = []) =>
  items.map(({ inspectionItemId, defaultValue }) => ({ inspectionItemId, inputValue: defaultValue }))

/** Who asks. A supervisor, whose pages are opened with 1, also sees what belongs to their people. */
export function ownParams(from: string) {
  const staffId = store.state.loginModel.staffId ?? ''
  return { staffId, zhuGuanId: from === '1' ? staffId : '' }
}

/** Shows the way to a place in the phone's map app; what has no place has no way. */
export function wayTo(record: object | undefined, word: string, name?: string, address?: string): Action[] {
  const place = pointOf(record)
  return place ? [[word, () => openMapApp({ latitude: place.lat, longitude: place.lng, name, address })]] : []
}
