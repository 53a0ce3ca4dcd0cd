import { statesOf } from '@/common/record'

/** How a filing stands. */
export const filingState = statesOf('car_oil_confirm_result', { 2: 2, 3: 3 })
