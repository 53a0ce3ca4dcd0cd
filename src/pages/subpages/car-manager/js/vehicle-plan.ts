import type { CarShift, PlannableCar } from '@/network/apis/car'
import type { Id } from '@/store'
import type { ChosenLine } from './plan-line'

/** What the first step of a new plan says of all its vehicles. */
export interface VehiclePlanForm {
  startDate: string
  endDate: string
  workType: string
  shift: CarShift
}

/** A vehicle in a new plan, with the driver that was chosen for it. */
export interface PlannedCar extends PlannableCar {
  newDriverUserId?: Id
  newDriverUserName?: string
  lines?: ChosenLine[]
}
