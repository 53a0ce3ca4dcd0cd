import { reactive, ref } from 'vue'
import { textFields } from '@/common/js/util'
import { uploadPhotos, type Photo } from '@/composables/photos'
import { useLatest } from '@/composables/use-latest'
import { useSubmit } from '@/composables/use-submit'
import type { CostItem, UpkeepBill, UpkeepRegister } from '@/network/apis/mainte'
import type { Params } from '@/network/request'
import { usePage } from '@/runtime'
import { totalFee } from './costs'

/** The form of a register that the platform has opened; it waits for its record, and its total is that of its items. */
export function useRegisterForm<T extends object>(
  own: T,
  load: (parameter: Params) => Promise<{ data: UpkeepRegister }>,
  send: (record: Params) => Promise<unknown>,
) {
  const bill = usePage().query.record<UpkeepBill>('data')
  const form = reactive({ ...own, id: '', finalTime: '', finalFee: 0, fields: [] as CostItem[] })
  const photos = ref<Photo[]>([])

  const register = useLatest(async () => {
    if (!bill) return {}
    const { data } = await load({ id: bill.id })
    Object.assign(form, textFields(data, form), { fields: data.fields ?? [], finalFee: totalFee(data.fields ?? []) })
    photos.value = (data.fileIds ?? []).map((id) => ({ id }))
    return data
  })
  const submit = useSubmit({ send: async () => send({ ...form, fileIds: await uploadPhotos(photos.value) }) })

  return { form, photos, register, submit }
}
