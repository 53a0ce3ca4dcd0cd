import { dictTypes, getSystemDictText } from '@/common/js/dictionary'
import { hasValue } from '@/common/js/util'
import { statesOf } from '@/common/record'
import { APIResourceFacilities, type Facility } from '@/network/apis/resource-facilities'
import type { DictEntry } from '@/store'

export const home = '/pages/subpages/resource-facilities'

/** The type of facility that was chosen, as pages hand it on. */
export type TypeModel = Pick<DictEntry, 'label' | 'value'>

export const getTypeName = (type: unknown) => getSystemDictText(dictTypes.facilityType, type)
export const getInspectionResult = (result: unknown) => getSystemDictText(dictTypes.facilityInspectionResult, result)

/** How a task stands; facilities are inspected while it is under way. */
export const getStatusInfo = statesOf(dictTypes.facilityInspectionTaskStatus, { 2: 5, 3: 2, 4: 3 })
export const isUnderWay = (status: unknown) => Number(status) === 2

/** A facility in one line. */
export const titleOf = ({ facilityCode, facilityName }: Facility) =>
  `${facilityCode || '-'}\u00a0\u00a0\u00a0${facilityName || '-'}`

/** Finds the facility of a type to which a scanned code belongs. */
export const facilityBy = (facilityType: string) => async (facilityQrcode: string) => {
  const { data } = await APIResourceFacilities.facilityByQrcode({ facilityQrcode, facilityType })
  return hasValue(data?.id) ? data : undefined
}
