import type { Area } from '@/network/apis/common'
import type { SiteAreas } from '@/network/apis/sanitation-env'
import type { Id } from '@/store'

/** The words by which a site's fields name the levels, from the province on; the first is spelt as the platform does. */
const levels = ['provice', 'city', 'county', 'town', 'village'] as const

/** An area after those that it lies in, the widest first. */
export const pathOf = ({ parentList = [], ...area }: Area) =>
  [...parentList, area].sort((one, other) => one.areaLevel - other.areaLevel)

/** The fields of a site that lies in an area; those of levels that are not known are empty. */
export function areasOf(area?: Area): SiteAreas {
  const path = area ? pathOf(area) : []
  const fields = levels.flatMap((level, index) => {
    const found = path.find(({ areaLevel }) => areaLevel === index + 1)
    return [
      [`${level}Id`, found?.id ?? ''],
      [`${level}Name`, found?.areaName ?? ''],
    ]
  })
  return Object.fromEntries(fields)
}

export const areasText = (site: SiteAreas) => levels.map((level) => site[`${level}Name`] ?? '').join('')

/** Asks for the sites in an area. */
export const inArea = (area?: Area) => (area ? { [`${levels[area.areaLevel - 1]}Id`]: area.id } : {})

/** How often a site is to be emptied. */
export const frequencyText = ({
  receiptFrequencyDay,
  collectTransCount,
}: {
  receiptFrequencyDay?: Id
  collectTransCount?: Id
}) => `${receiptFrequencyDay || 0}天${collectTransCount || 0}次`
