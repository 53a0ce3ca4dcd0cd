import { showFailure } from '@/common/failure'
import type { Located } from '@/common/places'
import type { Car, Supplier } from '@/network/apis/car'
import type { Asset } from '@/network/apis/mainte'
import type { NearbySite } from '@/network/apis/sanitation-env'
import type { StaffMember } from '@/network/apis/user-manager'
import { choose, stay, toast, untouched, type PageParams } from '@/runtime'
import type { Id } from '@/store'
import { dictEntries } from './login-data'
import { pickOne } from './pick-one'

/*
 * The choosers of the app, each with what it answers: undefined when the user went back, and an empty list when they
 * chose to have none.
 */

const addressBook = '/pages/common/address-book/address-book'

/** With `from` 2 the whole company is offered. */
export const pickPerson = (params: PageParams = {}) => choose<StaffMember>(addressBook, params, 'userInfo')
export const pickPeople = (users: readonly object[], params: PageParams = {}) =>
  choose<StaffMember[]>(addressBook, { ...params, multiple: 1, users }, 'userInfo')

/** Vehicles that the user may see, narrowed by their use and power. */
export const pickCars = (params: PageParams = {}) =>
  choose<Car[]>('/pages/common/car-select-list/car-select-list', params, 'selectedCars')

/** Repair shops are of type 1, fuel stations 4, inspection bodies 6, operators 7; without a type there are all of them. */
export const pickSupplier = (
  supplierType: number | undefined,
  navTitle: string,
  chosen?: { id: Id; supplierName?: string },
) =>
  choose<Supplier[]>(
    '/pages/common/supplier/supplier',
    { navTitle, supplierType, suppliers: chosen ? [chosen] : [] },
    'selectedSuppliers',
  )

/** With `from` 2 the user's own vehicles are offered. */
export const pickAsset = <T extends object = Asset>(params: PageParams = {}) =>
  choose<T>('/pages/common/asset-list/asset-list', params, 'selectedAsset')

/** A site of a kind, the nearest to a place first; whoever took one that is too far away has been asked. */
export const pickSite = (assetExtend: Id, { lat = '', lng = '' }: Located = {}) =>
  choose<NearbySite>(
    '/pages/subpages/personwork-manager/killing-manager/killing-env-list',
    { data: { assetExtend, lat, lng } },
    'selectedData',
  )

/**
 * One entry of a list that the platform loads; `all` stands for every one of them. A list that comes late opens over
 * nothing that the user has turned to meanwhile, nor does its failure show there.
 */
export async function pickFrom<T extends object>(
  load: () => Promise<{ data?: readonly T[] }>,
  modelName: keyof T & string,
  all?: T,
  empty = '暂无数据',
): Promise<T | undefined> {
  const [isHere, isUntouched] = [stay(), untouched()]
  const isStill = () => isHere() && isUntouched()
  try {
    const { data } = await load().finally(toast.loading())
    if (!isStill()) return undefined
    if (data?.length) return await pickOne(all ? [all, ...data] : data, modelName)
    toast.info(empty)
  } catch (error) {
    if (isStill()) showFailure(error)
  }
  return undefined
}

export const pickDict = (type: string) => pickFrom(async () => ({ data: await dictEntries(type) }), 'label')

/** A list that is asked for when it is first needed, and again until there is one. */
export function listOnce<T>(load: () => Promise<{ data?: readonly T[] }>) {
  let list: readonly T[] = []
  return async () => {
    if (!list.length) list = (await load()).data ?? []
    return { data: list }
  }
}
