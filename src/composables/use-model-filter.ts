import { computed, reactive, shallowRef } from 'vue'
import { listOnce, pickFrom } from '@/composables/pick-one'
import { APIBoard, type CarModel } from '@/network/apis/board'

/** The vehicle model that a statistic is narrowed to; none stands for all of them. */
export function useModelFilter(first?: CarModel) {
  const chosen = shallowRef(first)
  const load = listOnce(APIBoard.getCarModelType)

  return reactive({
    id: computed(() => chosen.value?.id ?? ''),
    title: computed(() => chosen.value?.name || '车型选择'),
    async choose() {
      chosen.value = (await pickFrom(load, 'name')) ?? chosen.value
    },
  })
}
