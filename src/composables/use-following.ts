import { reactive, ref, toRefs, watch } from 'vue'
import { useLatest } from './use-latest'

/**
 * Fills the fields of a form that follow from a choice in it, each time that `follow` is called. They are empty at once; an
 * answer to an earlier choice is dropped, and one that comes late replaces nothing that has been entered meanwhile.
 */
export function useFollowing<T extends object>(form: T, empty: Partial<T>, ask: () => Promise<Partial<T>>) {
  const choices = ref(0)
  const answer = useLatest(async () => (choices.value ? ask() : undefined), [choices])
  watch(
    () => answer.data,
    (known = {}) => {
      for (const field in known) if (form[field] === empty[field]) Object.assign(form, { [field]: known[field] })
    },
  )

  /** Where nothing had been chosen before, what has been entered is the user's own and stays. */
  function follow(isFirst = false) {
    if (!isFirst) Object.assign(form, empty)
    choices.value++
  }
  return reactive({ ...toRefs(answer), follow })
}
