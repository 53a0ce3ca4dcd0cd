import type { Located } from '@/common/places'
import type { Car, Supplier } from '@/network/apis/car'
import type { Asset } from '@/network/apis/mainte'
import type { NearbySite } from '@/network/apis/sanitation-env'
import type { StaffMember } from '@/network/apis/user-manager'
import { choose, type PageParams } from '@/runtime'
import type { Id } from '@/store'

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
