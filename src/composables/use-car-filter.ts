import { computed, reactive, shallowRef } from 'vue'
import { pickCars } from '@/composables/choosers'
import type { Car } from '@/network/apis/car'
import { usePage, type PageParams } from '@/runtime'

/**
 * The vehicles that a list is narrowed to; none stands for all of them. A page that was opened for a vehicle begins with
 * that one. `title` stands for the choice as long as there has been none.
 */
export function useCarFilter(params: PageParams = { multiple: 1 }, title = '全部车辆') {
  const own = usePage().query.record<Car>('data')
  const chosen = shallowRef<Car[]>()
  const cars = computed(() => chosen.value ?? (own?.carNo ? [own] : []))
  const plates = computed(() => cars.value.map(({ carNo }) => carNo))

  return reactive({
    plates,
    ids: computed(() => cars.value.map(({ id }) => id)),
    title: computed(() => plates.value.join() || (chosen.value ? '全部车辆' : title)),
    async choose() {
      // Where several can be chosen, the page's own vehicle is not ticked: whoever ticks another one wants that alone.
      const ticked = params.multiple ? (chosen.value ?? []) : cars.value
      chosen.value = (await pickCars({ ...params, cars: ticked })) ?? chosen.value
    },
  })
}
