import type { TodoBill } from '@/network/apis/home'
import { formatAddress } from '@/runtime'

/** Values as they stand in the address, not decoded. */
const rawPairs = (address: string) =>
  Object.fromEntries([...address.matchAll(/(\w+)=([^&]*)/g)].map(([, name, value]) => [name, value]))

function handedRecord(pairs: Record<string, string>): Record<string, unknown> {
  try {
    const params: unknown = JSON.parse(pairs.params ?? '')
    if (params && typeof params === 'object') return { ...params }
  } catch {
    // The form gets its own pairs then.
  }
  return pairs
}

/**
 * Where a bill is shown: the platform names a page of the app or a web form of its own. Bills that wait for the user open
 * for approval.
 */
export function billAddress(bill: TodoBill, isPending: boolean): string {
  const link = bill.formLink!
  const handed = { approvalData: bill, ...(isPending && { isApproval: true }) }
  if (!/https?:\/\//.test(link)) return formatAddress(link, handed)
  const form = formatAddress(link.split('?')[0]!, { params: { ...handedRecord(rawPairs(link)), ...handed } })
  return `/pages/common/common-web-view/common-web-view?url=${form}`
}
