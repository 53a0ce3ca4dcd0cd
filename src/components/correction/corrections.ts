/*
 * Lets one place-correcting flow serve two kinds of records. An entry's picker yields a type, the
 * type narrows the paged search, and the record found goes back to the same entry to be named,
 * numbered and moved. Both entries answer to one interface, so whoever holds a kind gets its
 * texts, requests and list page from correctionOf without branching.
 */
import { dictTypes } from '@/common/js/dictionary'
import type { Located } from '@/common/places'
import { inArea } from '@/common/site'
import { pickFrom } from '@/composables/pick-one'
import { dictEntries } from '@/composables/login-data'
import { siteTypes } from '@/composables/site-types'
import type { ListAnswer, PageRequest } from '@/composables/use-paged-list'
import type { Area } from '@/network/apis/common'
import { APIResourceFacilities, type Facility } from '@/network/apis/resource-facilities'
import { APISanitationEnv, type SanitationSite, type SiteType } from '@/network/apis/sanitation-env'
import type { DictEntry, Id } from '@/store'

/** A record whose place is set right. */
export interface Misplaced extends Located {
  id: Id
  address?: string
}

/** What differs between the things whose places are set right. */
interface Correction<T extends object = object, R extends Misplaced = Misplaced> {
  /** Said as long as no type has been chosen. */
  missing: string
  /** Each page has a chooser of its own. */
  typePicker(): () => Promise<T | undefined>
  /**
   * Written as methods, not function properties: their parameters are then compared loosely, which
   * lets an entry for a narrower type pass as the general Correction under strict function types.
   */
  typeName(type: T): string
  listPage: string
  hasAreas?: boolean
  find(type: T, page: PageRequest, name: string, area?: Area): Promise<ListAnswer<R>>
  nameOf(record: R): string | undefined
  numberOf(record: R): string | undefined
  move(record: { id: Id; lat: string; lng: string }, type: T): Promise<unknown>
}

const sites: Correction<SiteType, SanitationSite> = {
  missing: '请选择环卫设施类型',
  typePicker: () => siteTypes(),
  typeName: ({ typeName = '' }) => typeName,
  listPage: '/pages/subpages/sanitation-env/location/env-list',
  hasAreas: true,
  find: ({ id: equipmentTypeId }, page, equipmentName, area) =>
    APISanitationEnv.equList({ ...page, equipmentTypeId, equipmentName, ...inArea(area) }),
  nameOf: ({ equipmentName }) => equipmentName,
  numberOf: ({ equipmentNo }) => equipmentNo,
  move: APISanitationEnv.updateEquLocation,
}

const facilities: Correction<DictEntry, Facility> = {
  missing: '请选择资源设施类型',
  // The outer call only makes the picker; nothing is asked for until the inner one runs.
  typePicker: () => () =>
    pickFrom(async () => ({ data: await dictEntries(dictTypes.facilityType) }), 'label', undefined, '未获取道设施类型'),
  typeName: ({ label }) => label,
  listPage: '/pages/subpages/resource-facilities/facilities-location/facilities-location-asset-list',
  // Takes no area, in keeping with hasAreas being left out above.
  find: ({ value: facilityType }, page, facilityName) =>
    APIResourceFacilities.facilityList({ ...page, facilityType, facilityName, mode: 1 }),
  nameOf: ({ facilityName, facilityCode }) => facilityName || facilityCode,
  numberOf: ({ facilityCode }) => facilityCode,
  move: (record, { value: facilityType }) => APIResourceFacilities.updateAssetLocation({ ...record, facilityType }),
}

export const corrections = { sites, facilities } satisfies Record<string, Correction>
export type CorrectionKind = keyof typeof corrections
/**
 * The return type forgets the kind, so the caller has to see to it that a type goes back to the
 * entry whose picker gave it.
 */
export const correctionOf = (kind: CorrectionKind): Correction => corrections[kind]
