import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import { $util } from '@/common/js/util'
import type { placeOf } from '@/common/location'
import { now, periodDays } from '@/common/period'
import type { Photo } from '@/composables/photos'
import { APIPersonManager, type CheckItem } from '@/network/apis/person-manager'
import { ownStaffId } from '@/store'

type Place = ReturnType<typeof placeOf>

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

/** An inspection was made when its first photo was taken: the page may have been open since yesterday. */
export function useInspectionTime(photos: Ref<readonly Photo[]>) {
  const time = ref('')
  const takenAt = new WeakMap<Photo, string>()
  watch(photos, (photos) => {
    for (const photo of photos) if (!takenAt.has(photo)) takenAt.set(photo, now())
    time.value = photos[0] ? takenAt.get(photos[0])! : ''
  })
  return time
}

export const itemData = (items: readonly CheckItem[] = []) =>
  items.map(({ inspectionItemId, defaultValue }) => ({ inspectionItemId, inputValue: defaultValue }))

/** Who asks. A supervisor, whose pages are opened with 1, also sees what belongs to their people. */
export function ownParams(from: string) {
  const staffId = ownStaffId()
  return { staffId, zhuGuanId: from === '1' ? staffId : '' }
}

/** Whether the places of a round are no longer as far away as they were, to a tenth of a kilometre. */
export const hasMoved = (before?: Place, now?: Place) =>
  now !== undefined && (before === undefined || $util.getDistance(before, now) > 50)

/** The first and last day of a month, as the important points that were missed are asked for. */
export function daysOf(month: string) {
  const [beginDay, endDay] = periodDays(month)
  return { beginDay, endDay }
}

export const countMissed = async (person: ReturnType<typeof ownParams>, month: string) =>
  (await APIPersonManager.inspectionUnClockCount({ ...person, ...daysOf(month) })).data ?? 0
