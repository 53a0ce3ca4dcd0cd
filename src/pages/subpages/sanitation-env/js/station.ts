import { dictTypes, getSystemDict, getSystemDictText } from '@/common/js/dictionary'
import { statesOf } from '@/common/record'
import { areasOf } from '@/common/site'
import { loadDict } from '@/composables/login-data'
import type { Photo } from '@/composables/photos'
import { APISanitationEnv, type SanitationSite, type TrashBins } from '@/network/apis/sanitation-env'
import type { Id } from '@/store'

export const radiusText = ({ radius }: SanitationSite) => `${radius || 0}米`

export const siteState = statesOf(dictTypes.masterSanitationStatus, { 2: 3 }, '未知')

const binSizes = dictTypes.masterSanitationTrashSpecType

/** A row for each size of bin. */
export const newBins = (trashCount: string): TrashBins[] =>
  getSystemDict(binSizes).map(({ label: name, value: trashSpecType }) => ({
    name,
    trashSpecType,
    trashCount,
    id: '',
    sanitationId: '',
  }))

export const namedBins = (bins: readonly TrashBins[] = []): TrashBins[] =>
  bins.map((row) => ({ ...row, name: getSystemDictText(binSizes, row.trashSpecType) }))

/** What the forms of all sites have in common that are kept as such. */
const newSite = (radius: string) => ({
  id: '',
  equipmentTypeId: '' as Id,
  equipmentName: '',
  radius,
  lat: '',
  lng: '',
  address: '',
  myTfAsset: '0',
  status: '1',
  images: [] as Photo[],
})

export const newStation = (radius: string, trashCount: string) => ({
  ...newSite(radius),
  equipmentTypeName: '',
  /** Texts until they are chosen. */
  collectTransCount: '1' as string | number,
  receiptFrequencyDay: '1' as string | number,
  sanitationTrashList: newBins(trashCount),
})

/** Most forms ask also who looks after the site and in which area it lies. */
const unmanaged = () => ({ managerName: '', managerId: '' as Id, ...areasOf() })
export const newManagedSite = () => ({ ...newSite('100'), ...unmanaged() })
export const newManagedStation = () => ({ ...newStation('100', ''), ...unmanaged() })

export type SiteForm = ReturnType<typeof newManagedSite>
export type StationForm = ReturnType<typeof newStation> & Partial<ReturnType<typeof unmanaged>>

export const siteStore = {
  load: APISanitationEnv.garbageStationDetail,
  save: APISanitationEnv.createGarbageStation,
  place: ['lat', 'lng', 'address'],
  radius: 'radius',
  pictures: ['images'],
  required: ['equipmentTypeId', 'equipmentName', 'radius'],
} as const

export const stationStore = {
  ...siteStore,
  /** Without the sizes a station would get no bins, now and later. */
  prepare: () => loadDict(binSizes),
  required: [...siteStore.required, 'collectTransCount', 'receiptFrequencyDay'],
  shown: ['equipmentTypeName'],
} as const
