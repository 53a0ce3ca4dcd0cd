/*
 * Makes a component that draws nothing until its model value first becomes true, then loads the
 * real sheet and hands it attributes, slots and the open state.
 */
import { defineComponent, h, shallowRef, watch, type Component } from 'vue'
import { bringCode } from '@/runtime'

/** A sheet whose code comes when it is first opened; it stays closed where that fails. */
export function lazySheet<T extends Component>(load: () => Promise<{ default: T }>): T {
  const sheet = shallowRef<T>()
  return defineComponent(
    (props: { modelValue?: boolean }, { attrs, emit, slots }) => {
      async function bring() {
        // The sheet is held outside the component, so every instance shares it and, once it is
        // there, opening loads nothing more.
        if (!props.modelValue || sheet.value) return
        sheet.value = (await bringCode(load))?.default
        if (!sheet.value) emit('update:modelValue', false)
      }
      watch(() => props.modelValue, bring, { immediate: true })
      const follow = (isOpen: boolean) => emit('update:modelValue', isOpen)
      return () => sheet.value && h(sheet.value, { ...attrs, ...props, 'onUpdate:modelValue': follow }, slots)
    },
    { inheritAttrs: false, props: { modelValue: Boolean }, emits: ['update:modelValue'] },
  ) as Component as T
}
