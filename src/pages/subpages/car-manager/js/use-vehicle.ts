import { shallowRef } from 'vue'
import { targetOf, type MonitorTarget } from '@/common/vehicle'
import type { CarNode } from '@/network/apis/car'
import { choose, usePage } from '@/runtime'

/** The vehicle a map page was opened for, and a way to change it. The day stays. */
export function useVehicle(mode: number) {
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
