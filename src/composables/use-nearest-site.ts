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
  /** The form has entries; what is found by itself later on changes it no more. */
  isBegun?: () => boolean
}

/**
 * The site at which the user stands, to be chosen on a map. As long as they have chosen none, the nearest one is proposed,
 * and goes when they have gone on; without a position there is no nearest one. `reload` measures where the user is now,
 * `refresh` does so by itself, without a word, for a page that stays open from site to site, and `finish` ends the work at
 * one of them.
 */
export function useNearestSite(
  kind: MaybeRefOrGetter<Id>,
  { picture, asksBeyond = true, isBegun = () => false }: Options,
) {
  const here = shallowRef<Place>()
  const site = shallowRef<NearbySite>()
  let isProposed = false
  let finished: Id | undefined
  /** The one that the user is just asked about. */
  const doubted = shallowRef<NearbySite>()
  /** What the map goes to. */
  const center = shallowRef<Located>()

  /** What the user has not asked for says nothing, and leaves the map where it is. */
  const asked = { isQuiet: false, mayFill: true }
  let wish = asked
  watch(
    () => toValue(kind),
    () => {
      wish = asked
      site.value = undefined
    },
  )
  const found = useLatest(async () => {
    const own = wish
    here.value = await findHere(own.isQuiet)
    if (!own.isQuiet) center.value = here.value
    return { ...(await findSites(toValue(kind), here.value)), ...own }
  }, [() => toValue(kind)])
  const radius = computed(() => found.data?.radius ?? 100)

  function reload() {
    wish = asked
    if (isProposed) site.value = undefined
    found.reload()
  }
  function lookAround(mayFill: boolean) {
    if (found.loading) return
    wish = { isQuiet: true, mayFill }
    found.reload({ isQuiet: true })
  }
  const refresh = () => lookAround(!isBegun())
  // What is entered belongs to where it is entered, which may be another site than a minute ago.
  watch(isBegun, (begun) => begun && !site.value && lookAround(true))

  async function take(next: NearbySite, isConfirmed: boolean, isOwn: boolean) {
    if (!isConfirmed) {
      doubted.value = next
      const isMeant = await confirmSite(next, radius.value)
      doubted.value = undefined
      if (!isMeant) return
    }
    site.value = next
    isProposed = !isOwn
    if (isConfirmed) center.value = pointOf(next)
  }
  /** Who comes from a list has been asked there. */
  async function choose(next: NearbySite, isConfirmed = !asksBeyond) {
    if (next.assetId === site.value?.assetId) isProposed = false
    else await take(next, isConfirmed, true)
  }
  function finish() {
    finished = site.value?.assetId
    site.value = undefined
  }

  // A question about it would make no sense over the page of another choice.
  const { isTop } = usePage()
  let seen: typeof found.data
  watch([() => found.data, isTop], ([answer]) => {
    if (!answer || answer === seen || !isTop.value || doubted.value) return
    seen = answer
    const [nearest] = answer.sites
    const mayChange = site.value ? isProposed && !(answer.isQuiet && isBegun()) : answer.mayFill
    if (!mayChange || !here.value || !nearest || nearest.assetId === site.value?.assetId) return
    site.value = undefined
    const mayAsk = !answer.isQuiet || (nearest.distance ?? 0) <= answer.radius
    if (mayAsk && pointOf(nearest) && nearest.assetId !== finished) void take(nearest, !asksBeyond, false)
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
    reload,
    refresh,
    finish,
    here,
    site,
    /** What a map marks. */
    marked: computed(() => doubted.value ?? site.value),
    center,
    choose,
    markers,
    circles,
  })
}

export type NearestSite = ReturnType<typeof useNearestSite>
