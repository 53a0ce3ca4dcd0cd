import type { Supplier } from '@/network/apis/car'
import type { Application } from '@/network/apis/mainte'
import { choose } from '@/runtime'

type Shop = Pick<Application, 'repairShop' | 'repairShopName'>

/** Lets the user choose a shop, beginning with the one that is chosen; taking it away is a choice as well. */
export async function chooseShop({ repairShop: id, repairShopName: supplierName }: Shop): Promise<Shop | undefined> {
  const params = { navTitle: '维修厂商', supplierType: 1, suppliers: id ? [{ id, supplierName }] : [] }
  const shops = await choose<Supplier[]>('/pages/common/supplier/supplier', params, 'selectedSuppliers')
  return shops && { repairShop: shops[0]?.id ?? '', repairShopName: shops[0]?.supplierName ?? '' }
}
