import { watch } from 'vue'
import { store, type UserInfo } from '@/store'

/**
 * Puts the signed-in person into a form. Their record can come later than the page; it takes the place of nobody who has
 * been chosen meanwhile.
 */
export function proposeMyself(isChosen: () => unknown, take: (person: Partial<UserInfo>) => void) {
  watch(
    () => store.state.userInfoModel,
    (person) => person.id && !isChosen() && take(person),
    { immediate: true },
  )
}
