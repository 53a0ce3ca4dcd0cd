import type { Loadable } from '@/composables/use-latest'
import type { CheckItem } from '@/network/apis/person-manager'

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
