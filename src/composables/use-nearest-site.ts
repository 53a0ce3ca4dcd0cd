import { computed, reactive, shallowRef, toRefs, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { reachOf, type MapMarker } from '@/common/map-layers'
import { pointOf, type Located } from '@/common/places'
import { APISanitationEnv, type NearbySite } from '@/network/apis/sanitation-env'
import { ask, usePage } from '@/runtime'
import type { Id } from '@/store'
import { findHere } from './use-here'
import { useLatest } from './use-latest'

type Place = Awaited<ReturnType<typeof findHere>>

/** The sites of a kind around a place, and the radius within which somebody counts as being there. */
export async function listSites(assetExtend: Id, { lat = '', lng = '' }: Located = {}) {
  const parameter = { assetExtend, lat, lng }
  const { sanitationList = [], distanceConfig } =
    (await APISanitationEnv.getSanitationListWithDistance(parameter)).data ?? {}
  return { sites: sanitationList, radius: Number(distanceConfig) || 100 }
}

/** The same, the nearest first. */
export async function findSites(assetExtend: Id, place?: Located) {
  const { sites, radius } = await listSites(assetExtend, place)
  return { sites: sites.sort((one, other) => (one.distance ?? 0) - (other.distance ?? 0)), radius }
}

/** Whoever takes a site that is too far away says that it is meant. */
export const confirmSite = async ({ distance = 0 }: NearbySite, radius: number) =>
  distance <= radius || ask(`离目标范围超过${radius}米，是否选择？`)

interface Options {
  /** The picture of a site, by whether the user stands within the radius. */
  picture: (isNear: boolean) => string
  /** Asks before a site beyond the radius is taken. */
  asksBeyond?: boolean
}

/**
 * The site at which the user stands, to be chosen on a map: what they have chosen, else the nearest one; without a position
 * there is none. `reload` measures where they are now, and so does another kind. A form gives `name` to the question before it
 * is sent, and sends what `book` answers.
 */
export function useNearestSite(kind: MaybeRefOrGetter<Id>, { picture, asksBeyond = true }: Options) {
  const here = shallowRef<Place>()
  const chosen = shallowRef<NearbySite>()
  const proposed = shallowRef<NearbySite>()
  /** Once it has been taken away, nothing is proposed before the next position. */
  const site = computed({
    get: () => chosen.value ?? proposed.value,
    set(next) {
      chosen.value = next
      proposed.value = undefined
    },
  })
  /** The one that the user is just asked about. */
  const doubted = shallowRef<NearbySite>()
  /** What the map goes to. */
  const center = shallowRef<Located>()

  /** What `lookAround` has measured. After a failure the sites there are asked for again, wherever the user is by then. */
  let known: { place: Place; isQuiet: boolean } | undefined
  watch(
    () => toValue(kind),
    () => {
      known = undefined
      site.value = undefined
    },
  )
  const found = useLatest(async () => {
    const { place, isQuiet } = known ?? { place: await findHere(), isQuiet: false }
    here.value = place
    if (!isQuiet) center.value = place
    return { ...(await findSites(toValue(kind), place)), place, isQuiet }
  }, [() => toValue(kind)])
  const radius = computed(() => found.data?.radius ?? 100)

  function reload() {
    known = undefined
    proposed.value = undefined
    return found.reload()
  }
  /** Proposes without a word what is near a place, and answers it; where nobody can tell it, the proposal stays. */
  async function lookAround(measured: Promise<Place>) {
    const place = await measured
    if (place) {
      // Before the first answer it stands in for what the user is waiting for.
      known = { place, isQuiet: found.answered }
      found.reload({ isQuiet: true })
    }
    return place
  }

  function isMeant(next: NearbySite) {
    doubted.value = next
    return confirmSite(next, radius.value).finally(() => (doubted.value = undefined))
  }
  /** Who comes from a list has been asked there. */
  async function choose(next: NearbySite, isConfirmed = !asksBeyond) {
    if (isConfirmed) center.value = pointOf(next)
    else if (next.assetId !== site.value?.assetId && !(await isMeant(next))) return
    site.value = next
  }

  // A question about it would make no sense over the page of another choice.
  const { isTop } = usePage()
  let seen: typeof found.data
  watch([() => found.data, isTop], async ([answer]) => {
    if (!answer || answer === seen || !isTop.value || doubted.value) return
    seen = answer
    const { sites, place, isQuiet } = answer
    const [nearest] = sites
    if (chosen.value || nearest?.assetId === proposed.value?.assetId) return
    proposed.value = undefined
    if (!place || !nearest || !pointOf(nearest)) return
    if (isQuiet ? (nearest.distance ?? 0) > answer.radius : asksBeyond && !(await isMeant(nearest))) return
    proposed.value = nearest
    if (!asksBeyond) center.value = pointOf(nearest)
  })

  /** What the question before a sending names is what is booked, whatever has been found since. */
  let named: NearbySite | undefined
  const name = () => (named = site.value)?.assetName
  /** From then on it counts as chosen: after a lost answer people walk to where there is reception. */
  const book = () => (site.value = named!)

  const markers = computed(() =>
    (found.data?.sites ?? []).map((site): MapMarker => {
      const { assetId, assetName, distance = Infinity } = site
      return {
        ...pointOf(site),
        id: assetId,
        icon: picture(distance <= radius.value),
        width: 30,
        height: 30,
        label: assetName,
        labelColor: 'var(--theme)',
        tap: () => void choose(site),
      }
    }),
  )
  const circles = computed(() => reachOf(here.value, radius.value))

  return reactive({
    ...toRefs(found),
    reload,
    lookAround,
    here,
    site,
    chosen,
    name,
    book,
    /** What a map marks. */
    marked: computed(() => doubted.value ?? site.value),
    center,
    choose,
    markers,
    circles,
  })
}

export type NearestSite = ReturnType<typeof useNearestSite>
