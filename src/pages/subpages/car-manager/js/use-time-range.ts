import { computed, reactive, ref } from 'vue'
import { choose } from '@/runtime'

/** A day, or the part of it that the user has narrowed it to. */
export function useTimeRange(day: string) {
  const range = ref({ start: '00:00', end: '23:59' })

  async function change() {
    const path = '/pages/subpages/personwork-manager/range-time/range-time'
    range.value = (await choose<typeof range.value>(path, {}, 'selectedData')) ?? range.value
  }

  return reactive({
    text: computed(() => `${day} ${range.value.start}-${range.value.end}`),
    span: computed(() => [`${day} ${range.value.start}:00`, `${day} ${range.value.end}:59`] as const),
    change,
  })
}

export type TimeRange = ReturnType<typeof useTimeRange>
