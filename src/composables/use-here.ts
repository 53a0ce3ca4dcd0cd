import { toValue } from 'vue'
import { locationService, placeOf } from '@/common/location'
import { useLatest } from './use-latest'

/** Where the user stands now; a failure has told the user already, unless it was to be quiet. */
export const findHere = (isQuiet = false) => locationService.getLocation({ isQuiet }).then(placeOf, () => undefined)

/** Asked when a page opens, and again by `reload`. Without a position there is none, and never an old one. */
export const useHere = (isQuiet: boolean | (() => boolean) = false) => useLatest(() => findHere(toValue(isQuiet)))
