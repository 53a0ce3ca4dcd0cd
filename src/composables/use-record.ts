import type { Params } from '@/network/request'
import { usePage } from '@/runtime'
import type { Id } from '@/store'
import { followOwnChanges, giveUp, recordOf } from './changes'
import { useLatest } from './use-latest'

type Load<T> = (parameter: Params) => Promise<{ data?: T }>

/**
 * Lists hand over a record's `id`, or its row as `data`; the to-do list and notices hand over the bill of its approval as
 * `approvalData`. A page that was handed nothing asks for nothing.
 */
function useHanded<T>(byId: Load<T>, byBill?: Load<T>) {
  const { query } = usePage()
  const id = query.text('id') || query.record<{ id: Id }>('data')?.id
  const bill = query.record<{ id: Id }>('approvalData')

  return useLatest(async () => {
    if (bill && byBill) return recordOf(byBill({ billId: bill.id }))
    return id ? recordOf(byId({ id })) : undefined
  })
}

/** The record that a page shows, as it is after whatever the user does to it. */
export function useRecord<T>(byId: Load<T>, byBill?: Load<T>) {
  const record = useHanded(byId, byBill)
  followOwnChanges(record)
  return record
}

/** The record from which a form is filled, asked for once; it may have gone on since it was listed. */
export function useStored<T>(load: Load<T>, isOpen: (record: T) => boolean | undefined = () => true) {
  const page = usePage()
  return useHanded(async (row) => {
    const answer = await load(row)
    if (answer.data && isOpen(answer.data) === false) giveUp(page)
    return answer
  })
}
