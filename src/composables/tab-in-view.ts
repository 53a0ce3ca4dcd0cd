import { computed, inject, type InjectionKey, type Ref } from 'vue'

export const tabInViewKey: InjectionKey<Ref<boolean>> = Symbol('tab in view')

/** Whether the tab around a component is the one that is shown; true outside of tabs. */
export const useTabInView = () =>
  inject(
    tabInViewKey,
    computed(() => true),
  )
