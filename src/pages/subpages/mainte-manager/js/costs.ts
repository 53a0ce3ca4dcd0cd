import { $util } from '@/common/js/util'
import type { CostItem } from '@/network/apis/mainte'

/** What was typed may be no number, and then costs nothing. */
const amount = (text: unknown) => Number(text) || 0

export const itemFee = ({ count, unitPrice }: CostItem) =>
  String($util.keepTwoDecimal(amount(count) * amount(unitPrice)))

/** The total of a bill, to the cent. */
export const totalFee = (items: readonly CostItem[]): number =>
  Number($util.keepTwoDecimal(items.reduce((sum, { expectFee }) => sum + amount(expectFee), 0)))
