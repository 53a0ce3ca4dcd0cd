import { dictTypes, getSystemDictText } from '@/common/js/dictionary'
import { dayOf, momentOf } from '@/common/period'
import type { DetailRow } from '@/components/detail/rows'
import type { RepairApplication, RepairField } from '@/network/apis/mainte'

/** Fields whose value is a code of a dictionary. */
export const choiceDicts: Record<string, string> = {
  tyreRepairOrReplace: dictTypes.commonTrueFalse,
  plan: dictTypes.assetRepairPlanType,
  repairType: dictTypes.assetRepairType,
}

/** The fields that open a chooser of their own when they are tapped. */
const choosable = [...Object.keys(choiceDicts), 'failureType', 'happenTime', 'repairShop', 'happenPlace']

/** Fields of other types are not shown. */
export const isShown = ({ fieldType }: RepairField) => [1, 3, 4, 5, 6, 11, 12, 13].includes(fieldType)

/** Whether the page has a control with which the user can fill the field; what cannot be filled cannot be demanded. */
export function isFillable({ fieldCode, fieldType }: RepairField): boolean {
  if (fieldType === 12) return fieldCode === 'tyreRepairOrReplace'
  return [1, 5, 6].includes(fieldType) || ([3, 4, 11, 13].includes(fieldType) && choosable.includes(fieldCode))
}

/** The fields with what a stored application has in them. */
export const storedFields = (fields: readonly RepairField[], application: RepairApplication): RepairField[] =>
  fields.map((field) => {
    const { fieldCode } = field
    if (!(fieldCode in application)) return field
    const stored = application[fieldCode]
    const filled: RepairField = { ...field, value: String(stored ?? '') }
    if (fieldCode === 'failureType') filled.valueName = application.failureTypeName
    if (fieldCode === 'repairShop') filled.valueName = application.repairShopName
    if (choiceDicts[fieldCode]) filled.valueName = getSystemDictText(choiceDicts[fieldCode], stored)
    if (fieldCode === 'happenTime' && stored) {
      filled.value = (field.fieldType === 13 ? momentOf : dayOf)(filled.value)
    }
    if (fieldCode === 'happenPlace') Object.assign(filled, { lat: application.lat, lng: application.lng })
    return filled
  })

/** What the platform's fields may never overwrite, whatever their codes are. */
const reserved = ['id', 'assetId', 'assetName', 'assetTypeId', 'assetTypeName', 'fields', 'fileIds']

/** The fields as the application carries them, each under its code. */
export function fieldValues(fields: readonly RepairField[]): Record<string, unknown> {
  const values: Record<string, unknown> = {}
  for (const { fieldCode, value = '', valueName, lat, lng } of fields) {
    if (reserved.includes(fieldCode) || (fieldCode === 'expectFee' && !value)) continue
    values[fieldCode] = value
    if (fieldCode === 'failureType') values.failureTypeName = valueName
    if (fieldCode === 'repairShop') values.repairShopName = valueName
    if (fieldCode === 'happenPlace') Object.assign(values, { lat, lng })
  }
  return values
}

/** What an application says about its vehicle. */
export const vehicleRows: DetailRow<RepairApplication>[] = [
  ['资产类型', 'assetTypeName'],
  ['资产名称', 'assetName'],
  ['资产编码', 'assetId'],
  ['资产使用人', 'empUserName'],
  ['资产维保负责人', 'repairUserName'],
]
