import { attendance } from './attendance'
import { fieldWork } from './field-work'
import { plans } from './plans'

export type * from './attendance'
export type * from './field-work'
export type * from './plans'

export const APIPersonManager = { ...fieldWork, ...attendance, ...plans }
