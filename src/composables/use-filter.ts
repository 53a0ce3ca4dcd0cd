import { reactive, shallowRef } from 'vue'
import { openPage } from '@/runtime'

type Form = Record<string, string>

/** What a list is narrowed to, as its filter page hands it back. */
export function useFilter(path: string) {
  const form = shallowRef<Form>({})
  const open = () => openPage(path, { form: form.value }, { refreshList: (chosen: Form) => (form.value = chosen) })
  return reactive({ form, open })
}
