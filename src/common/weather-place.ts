import { show } from './js/permission-desc'
import { locationService } from './js/location'

/** Where the weather is asked for; undefined when the user does not want to be located or nobody knows the place. */
export async function weatherPlace() {
  if (!(await show('ACCESS_FINE_LOCATION', false))) return undefined
  const position = await locationService.findLocation()
  if (!position?.address) return undefined
  const { province = '', city = '', district = '' } = position.address
  return { provinceName: province, cityName: city, countyName: district }
}
