import { mentionFailure } from '@/common/failure'

/**
 * Fills the fields of a form that follow from a choice in it, each time it is called. They are empty at once and stay so
 * when the answer does not come; an answer to an earlier choice is dropped.
 */
export function useFollowing<T extends object>(form: T, empty: Partial<T>, ask: () => Promise<Partial<T>>) {
  let latest = 0
  return async () => {
    const own = ++latest
    Object.assign(form, empty)
    const known = await ask().catch(mentionFailure)
    if (known && own === latest) Object.assign(form, known)
  }
}
