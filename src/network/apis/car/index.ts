import { dispatch } from './dispatch'
import { monitoring } from './monitoring'
import { registers } from './registers'

export type * from './dispatch'
export type * from './monitoring'
export type * from './registers'

export const APICar = { ...monitoring, ...dispatch, ...registers }
