import { reactive, ref } from 'vue'
import { textFields } from '@/common/js/util'
import { momentOf } from '@/common/period'
import { uploadPhotos, type Photo } from '@/composables/photos'
import type { Loadable } from '@/composables/use-latest'
import { useStored } from '@/composables/use-record'
import { useSubmit } from '@/composables/use-submit'
import type { CostItem } from '@/network/apis/mainte'
import type { Params } from '@/network/request'
import { usePage } from '@/runtime'
import type { Id } from '@/store'
import { isEditable } from './mainte-util'

interface StoredBill {
  status?: number
  flowId?: Id
  fileIds?: Id[]
  fields?: CostItem[]
}

/**
 * The form of an application or a register: texts, cost items and photos, which begin with what is stored. Nothing can be
 * sent before that has arrived.
 */
export function useBillForm<T extends object, S extends StoredBill>(
  empty: T,
  {
    load,
    take,
    needs,
    awaits,
    send,
    records,
  }: {
    load: (row: Params) => Promise<{ data?: S }>
    /** What the form takes from the stored bill beside its texts. */
    take: (stored: S) => Partial<T>
    /** What else has to be there before anything is sent. */
    needs?: () => Loadable[]
    /** What is waited for as long as it is on its way. */
    awaits?: () => Loadable[]
    send: (bill: Params, step: string) => Promise<unknown>
    /** The page with the bills that are made here. */
    records?: string
  },
) {
  const form = reactive({ id: '', ...empty, fields: [] as CostItem[] })
  const photos = ref<Photo[]>([])

  const { holds: isStored } = isEditable(load)
  const stored = useStored(async (row) => {
    const { data } = await load(row)
    if (data) {
      Object.assign(form, textFields(data, form), take(data), { fields: data.fields ?? [] })
      photos.value = (data.fileIds ?? []).map((id) => ({ id }))
    }
    return { data }
  }, isStored)

  const created = usePage().query.record<{ createTime?: string }>('data')?.createTime
  const listed = { records, moment: () => momentOf(created ?? Date.now()) }
  /** Each handing in brings another approval: what has been refused since then is not handed in from an old view. */
  async function isOpen() {
    const bill = form.id ? (await load({ id: form.id })).data : undefined
    return bill && isStored(bill) && String(bill.flowId ?? '') === String(stored.data?.flowId ?? '')
  }
  async function save(step: string) {
    const fileIds = await uploadPhotos(photos.value)
    return send({ ...form, fileIds }, step)
  }
  return {
    form,
    photos,
    stored,
    hold: useSubmit({ needs, awaits, ask: '是否暂存？', isOpen, send: () => save('update'), ...listed }),
    submit: useSubmit({ needs, awaits, isOpen, send: () => save('submit'), ...listed }),
  }
}
