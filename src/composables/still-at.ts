import { hasValue } from '@/common/js/util'
import type { Params } from '@/network/request'
import type { Id } from '@/store'

/**
 * Asks the platform whether a record still stands where a list had it: lists are hours old, and several people share them.
 * Undefined for one that has no id yet. For `isOpen` of `useSubmit`, and for `useRemoval`.
 */
export const stillAt =
  <T extends object>(
    load: (parameter: Params) => Promise<{ data?: T }>,
    field: keyof T,
    ...states: readonly number[]
  ) =>
  async (id?: Id) =>
    hasValue(id) ? states.includes(Number((await load({ id })).data?.[field] ?? NaN)) : undefined
