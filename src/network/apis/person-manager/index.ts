import { attendance } from './attendance'
import { fieldWork } from './field-work'
import { filings } from './filings'
import { inspections } from './inspections'
import { plans } from './plans'

export type * from './attendance'
export type * from './field-work'
export type * from './filings'
export type * from './inspections'
export type * from './plans'

export const APIPersonManager = { ...fieldWork, ...inspections, ...attendance, ...plans, ...filings }
