import { permissions } from '@/device'
import { show } from './js/permission-desc'
import { locationService } from './location'

let isDeclined = false

/** What the user has declined, they can have allowed elsewhere since. */
const mayLocate = () =>
  isDeclined ? permissions.isGranted('android.permission.ACCESS_FINE_LOCATION') : show('ACCESS_FINE_LOCATION', false)

/**
 * Where the weather is asked for; undefined when nobody knows the place, or the user does not want to be located, which is
 * asked once.
 */
export async function weatherPlace() {
  isDeclined = !(await mayLocate())
  if (isDeclined) return undefined
  const position = await locationService.findLocation()
  if (!position?.address) return undefined
  const { province = '', city = '', district = '' } = position.address
  return { provinceName: province, cityName: city, countyName: district }
}
