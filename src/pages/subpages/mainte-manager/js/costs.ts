import { $util } from '@/common/js/util'
import type { CostItem } from '@/network/apis/mainte'

/** What an item costs, to the cent; NaN where its price or count is no number that can be written. An empty one is 0. */
export function itemFee({ count = '', unitPrice = '' }: CostItem): number {
  const fee = Number(count) * Number(unitPrice)
  return Number.isFinite(fee) ? Number($util.keepTwoDecimal(fee)) : NaN
}

/** The total of a bill, to the cent. */
export const totalFee = (items: readonly CostItem[]): number =>
  Number($util.keepTwoDecimal(items.reduce((sum, { expectFee }) => sum + (Number(expectFee) || 0), 0)))
