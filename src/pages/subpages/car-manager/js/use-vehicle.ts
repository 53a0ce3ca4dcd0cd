import { inject, provide, reactive, shallowRef, type InjectionKey } from 'vue'
import { targetOf, type MonitorTarget } from '@/common/vehicle'
import { speeds } from '@/composables/use-playback'
import type { CarNode } from '@/network/apis/car'
import { choose, usePage } from '@/runtime'

/** How somebody watches vehicles. */
const startSettings = () => ({
  isSatellite: false,
  // A short phone begins with the way alone.
  isOpen: window.innerHeight >= 640,
  tab: 0,
  speed: speeds[0]!,
  shown: { working: true, empty: true, ownRoads: false, planOnly: false },
})
const settingsKey: InjectionKey<ReturnType<typeof startSettings>> = Symbol('settings of vehicle maps')
export const useMapSettings = () => inject(settingsKey)!

/** The vehicle a map page was opened for, and a way to change it. The day stays, and so does how it is watched. */
export function useVehicle(mode: number) {
  provide(settingsKey, reactive(startSettings()))
  const target = shallowRef(usePage().query.record<MonitorTarget>('data'))
  return {
    target,
    async change() {
      const tree = '/pages/subpages/car-manager/car-work-control-car-list/car-work-control-car-list'
      const node = await choose<CarNode>(tree, { isBack: 1, from: mode }, 'selectedData')
      if (node) target.value = targetOf(node, target.value?.workDayStr)
    },
  }
}
