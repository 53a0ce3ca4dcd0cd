import { locationService, placeOf } from '@/common/js/location'
import { useLatest } from './use-latest'

/** Where the user stands now; a failure has told the user already. */
export const findHere = () => locationService.getLocation().then(placeOf, () => undefined)

/** Asked when a page opens, and again by `reload`. Without a position there is none, and never an old one. */
export const useHere = () => useLatest(findHere)
