import { assets } from './assets'
import { events } from './events'
import { machines } from './machines'
import { staff } from './staff'

export type * from './assets'
export type * from './events'
export type * from './machines'
export type * from './staff'

export const APIBoard = { ...assets, ...events, ...machines, ...staff }
