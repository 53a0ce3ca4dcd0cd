import type { CarShift, PlannableCar } from '@/network/apis/car'
import type { Id } from '@/store'
import type { ChosenLine } from './plan-line'

/** What the first step of a new plan says of all its vehicles. */
export interface VehiclePlanForm {
  span: [first: string, last: string]
  workType: string
  shift: CarShift
}

/** A vehicle in a new plan, with the driver that was chosen for it. */
export interface PlannedCar extends PlannableCar {
  newDriverUserId?: Id
  newDriverUserName?: string
  lines?: ChosenLine[]
}

/** The columns in which vehicles are chosen, and what part of the width each takes. */
export const carHeads = { 车牌号: 40, 车辆型号名称: 30, 驾驶员: 20 }
