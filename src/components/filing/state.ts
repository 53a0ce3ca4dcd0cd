import { statesOf } from '../list/state-colors'

/** How a filing stands. */
export const filingState = statesOf('car_oil_confirm_result', { 2: 2, 3: 3 })
