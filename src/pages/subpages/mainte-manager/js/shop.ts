import { pickSupplier } from '@/composables/choosers'
import type { Application } from '@/network/apis/mainte'

type Shop = Pick<Application, 'repairShop' | 'repairShopName'>

/** Lets the user choose a shop, beginning with the one that is chosen; taking it away is a choice as well. */
export async function chooseShop({ repairShop: id, repairShopName: supplierName }: Shop): Promise<Shop | undefined> {
  const shops = await pickSupplier(1, '维修厂商', id ? { id, supplierName } : undefined)
  return shops && { repairShop: shops[0]?.id ?? '', repairShopName: shops[0]?.supplierName ?? '' }
}
