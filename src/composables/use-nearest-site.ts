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
  const { sanitationList: sites = [], distanceConfig } =
    (await APISanitationEnv.getSanitationListWithDistance(parameter)).data ?? {}
  return { sites, radius: distanceConfig || 100 }
}

/** The same, the nearest first. */
export async function findSites(assetExtend: Id, place?: Located) {
  const { sites, radius } = await listSites(assetExtend, place)
  return { sites: [...sites].sort((one, other) => (one.distance ?? 0) - (other.distance ?? 0)), radius }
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
 * The site at which the user stands, to be chosen on a map. The nearest one is proposed once, as long as none has been
 * chosen; without a position there is no nearest one. `reload` measures where the user is now, `refresh` does so without
 * telling them why there is no position.
 */
export function useNearestSite(kind: MaybeRefOrGetter<Id>, { picture, asksBeyond = true }: Options) {
  const here = shallowRef<Place>()
  const site = shallowRef<NearbySite>()
  /** The one that the user is just asked about. */
  const asked = shallowRef<NearbySite>()
  /** What the map goes to. */
  const center = shallowRef<Located>()
  let isQuiet = false
  const found = useLatest(async () => {
    const isAsked = !isQuiet
    here.value = await findHere(isQuiet)
    if (isAsked) center.value = here.value
    return findSites(toValue(kind), here.value)
  }, [() => toValue(kind)])
  function refresh() {
    isQuiet = true
    found.reload()
    isQuiet = false
  }
  const radius = computed(() => found.data?.radius ?? 100)

  /** Who comes from a list has been asked there. */
  async function choose(next: NearbySite, isConfirmed = !asksBeyond) {
    if (next.assetId === site.value?.assetId) return
    if (!isConfirmed) {
      asked.value = next
      const isMeant = await confirmSite(next, radius.value)
      asked.value = undefined
      if (!isMeant) return
    }
    site.value = next
    if (isConfirmed) center.value = pointOf(next)
  }

  let proposed: Id | undefined
  watch(
    () => toValue(kind),
    () => (site.value = proposed = undefined),
  )
  // A question about it would make no sense over the page of another choice.
  const { isTop } = usePage()
  watch([() => found.data, isTop], ([answer]) => {
    const nearest = answer?.sites[0]
    if (!isTop.value || !here.value || site.value || !pointOf(nearest) || nearest!.assetId === proposed) return
    proposed = nearest!.assetId
    void choose(nearest!)
  })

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
    reload: found.reload,
    refresh,
    here,
    site,
    /** What a map marks. */
    marked: computed(() => asked.value ?? site.value),
    center,
    choose,
    markers,
    circles,
  })
}

export type NearestSite = ReturnType<typeof useNearestSite>
