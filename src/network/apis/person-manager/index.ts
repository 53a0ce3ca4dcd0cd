import { attendance } from './attendance'
import { fieldWork } from './field-work'

export type * from './attendance'
export type * from './field-work'

export const APIPersonManager = { ...fieldWork, ...attendance }
