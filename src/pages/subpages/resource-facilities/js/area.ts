import type { Facility } from '@/network/apis/resource-facilities'

/** The town and the village of a facility; empty texts where there is none. */
export const areaOf = ({ townId, townName, villageId, villageName }: Partial<Facility> = {}) => ({
  townId: townId ?? '',
  townName: townName ?? '',
  villageId: villageId ?? '',
  villageName: villageName ?? '',
})

export type Area = ReturnType<typeof areaOf>
