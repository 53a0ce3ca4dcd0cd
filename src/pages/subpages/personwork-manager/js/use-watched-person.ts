import dayjs from 'dayjs'
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import type { Edition } from '@/common/edition'
import type { Scope } from '@/common/map-layers'
import { clockOf, dayRange, today } from '@/common/period'
import { pickPerson } from '@/composables/choosers'
import { useLatest } from '@/composables/use-latest'
import { useNow } from '@/composables/use-now'
import { APIPersonManager, type ShiftRange } from '@/network/apis/person-manager'
import type { Envelope, Params } from '@/network/request'
import { usePage } from '@/runtime'
import type { Id } from '@/store'

/** Whom and which day to show, as plans, spot checks and boards hand it over. */
interface StaffMonitorTarget {
  staffId?: Id
  staffName?: string
  workDay?: string
}

const runsAt =
  (now: number) =>
  ({ beginTime, endTime }: ShiftRange) =>
    !dayjs(beginTime).isAfter(now) && dayjs(endTime).isAfter(now)

/** The shift to show at a moment: the one that runs, else of those that have begun the one whose end is nearest. */
export function shiftAt(shifts: readonly ShiftRange[], now: number): ShiftRange | undefined {
  const begun = shifts.filter(({ beginTime }) => !dayjs(beginTime).isAfter(now))
  const running = begun.filter(runsAt(now))
  const distance = ({ endTime }: ShiftRange) => Math.abs(dayjs(endTime).diff(now))
  return running[running.length - 1] ?? begun.sort((one, other) => distance(one) - distance(other))[0]
}

/**
 * Somebody who is watched on a map: the shifts of a day and, of the one that is chosen, what the person worked in and the
 * way they went. All of it goes when another person is chosen.
 */
export function useWatchedPerson(edition: Edition, isLive: boolean) {
  const target = usePage().query.record<StaffMonitorTarget>('data') ?? {}
  const day = ref((!isLive && target.workDay) || today())
  const person = shallowRef<{ id: Id; name?: string }>({ id: target.staffId ?? '', name: target.staffName })
  const shift = shallowRef<ShiftRange>()

  /** Without a person there is nothing to ask. */
  async function ask<T>(operation: (params: Params) => Promise<Envelope<T>>, params: Params = {}) {
    const { id: staffId } = person.value
    return staffId ? (await operation({ staffId, ...params })).data : undefined
  }

  /** One that lacks its beginning or its end has those of the day. */
  const shifts = useLatest(async () => {
    const [first, last] = dayRange(day.value)
    const found = await ask(APIPersonManager.schedulingPlanDuration, { workDay: day.value })
    return found?.map(({ beginTime = first, endTime = last, ...shift }) => ({ ...shift, beginTime, endTime }))
  }, [person, day])
  watch(
    () => shifts.data,
    (shifts = []) => (shift.value = shiftAt(shifts, Date.now())),
  )
  const now = useNow()
  /** Who is watched live is watched on through the night: their next day begins when the running shift has ended. */
  watch(
    () => isLive && shifts.answered && !shifts.data?.some(runsAt(now.value)) && today(),
    (next) => next && (day.value = next),
  )
  const chips = computed(() =>
    (shifts.data ?? []).map((one) => ({
      text: [one.beginTime, one.endTime].map(clockOf).join('-'),
      isOn: one === shift.value,
      isDisabled: dayjs(one.beginTime).isAfter(now.value),
    })),
  )

  const scope = useLatest<readonly Scope[] | undefined>(async () => {
    if (!shift.value) return []
    const { beginTime: InspectionBeginTime, endTime: InspectionEndTime } = shift.value
    const span = { workDay: day.value, InspectionBeginTime, InspectionEndTime }
    return edition === '2'
      ? ask(APIPersonManager.inspectionMapGridTaskList, { zhuGuanId: '', ...span })
      : ask(APIPersonManager.inspectionTaskPlanScopeClickMap, span)
  }, [shift])
  const track = useLatest(async () => {
    if (!shift.value) return []
    const { beginTime, endTime } = shift.value
    return ask(APIPersonManager.personalTrackPlayback, { beginTime, endTime })
  }, [shift])

  return reactive({
    person,
    day,
    shifts,
    shift,
    scope,
    track,
    /** Both the shifts and the way are known; there may be none. */
    isReady: computed(() => shifts.answered && track.answered),
    ask,
    chips,
    chooseShift: (index: number) => void (shift.value = shifts.data?.[index]),
    async change() {
      const chosen = await pickPerson()
      if (chosen) person.value = chosen
    },
  })
}

export type WatchedPerson = ReturnType<typeof useWatchedPerson>
