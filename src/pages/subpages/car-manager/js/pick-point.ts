import type { SanitationPoint } from '@/network/apis/car'
import { choose } from '@/runtime'

/** Lets the user choose a place where vehicles take on water or bring refuse to; the title says which is meant. */
export async function pickPoint(navTitle: string) {
  const path = '/pages/subpages/car-manager/car-add-water-point/car-add-water-point'
  return (await choose<SanitationPoint[]>(path, { navTitle }, 'selectedWaterPoint'))?.[0]
}
