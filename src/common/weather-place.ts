import { show } from './js/permission-desc'
import { locationService } from './location'

let isRefused = false

/**
 * Where the weather is asked for; undefined when nobody knows the place, or the user does not want to be located, which is
 * asked once.
 */
export async function weatherPlace() {
  isRefused ||= !(await show('ACCESS_FINE_LOCATION', false))
  if (isRefused) return undefined
  const position = await locationService.findLocation()
  if (!position?.address) return undefined
  const { province = '', city = '', district = '' } = position.address
  return { provinceName: province, cityName: city, countyName: district }
}
