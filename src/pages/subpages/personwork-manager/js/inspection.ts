import { computed, shallowRef } from 'vue'
import { periodDays } from '@/common/period'
import { APIPersonManager, type CheckItem } from '@/network/apis/person-manager'
import { ownStaffId } from '@/store'

/** How a task, grid or point of a round stands. */
export const inspectionState = (status: unknown) =>
  status === 0 ? { type: 3, title: '未巡检' } : { type: 2, title: '已巡检' }

/** The state of a face check, which holds for one grid or cleaner: for another one nobody has been checked. */
export function useFaceStatus(subject: () => unknown) {
  const checked = shallowRef<{ subject: unknown; status: number }>()
  return computed({
    get: () => (checked.value?.subject === subject() ? (checked.value?.status ?? 0) : 0),
    set: (status) => (checked.value = { subject: subject(), status }),
  })
}

export const itemData = (items: readonly CheckItem[] = []) =>
  items.map(({ inspectionItemId, defaultValue }) => ({ inspectionItemId, inputValue: defaultValue }))

/** Who asks. A supervisor, whose pages are opened with 1, also sees what belongs to their people. */
export function ownParams(from: string) {
  const staffId = ownStaffId()
  return { staffId, zhuGuanId: from === '1' ? staffId : '' }
}

/** The first and last day of a month, as the important points that were missed are asked for. */
export function daysOf(month: string) {
  const [beginDay, endDay] = periodDays(month)
  return { beginDay, endDay }
}

export const countMissed = async (person: ReturnType<typeof ownParams>, month: string) =>
  (await APIPersonManager.inspectionUnClockCount({ ...person, ...daysOf(month) })).data ?? 0
