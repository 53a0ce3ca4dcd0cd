import { dispatch } from './dispatch'
import { monitoring } from './monitoring'
import { registers } from './registers'
import { stations } from './stations'

export type * from './dispatch'
export type * from './monitoring'
export type * from './registers'
export type * from './stations'

export const APICar = { ...monitoring, ...dispatch, ...registers, ...stations }
