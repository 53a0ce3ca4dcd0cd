import type { Component } from 'vue'
import type { Located } from '@/common/places'
import type { Photo } from '@/composables/photos'
import { listSites } from '@/composables/use-nearest-site'
import { APISanitationEnv, type NearbySite, type SanitationSite } from '@/network/apis/sanitation-env'
import { toast } from '@/runtime'
import AddGarbageStation from '../components/add-garbage-station.vue'
import AddOilStation from '../components/add-oil-station.vue'
import AddOtherStation from '../components/add-other-station.vue'
import AddToilets from '../components/add-toilets.vue'
import { namedBins, newBins, newManagedSite, newManagedStation, siteStore, stationStore } from './station'
import { toiletStore } from './toilet'
import type { SiteStore } from './use-site-form'

/** A kind of site, as the menu hands it to the map and the map to the form. */
export interface SiteKind {
  assetExtend: number
  name: string
  nextNavTitle: string
  icon: string
  bgIcon: string
}

export const siteKinds = [
  [9, '垃圾驿站管理', '垃圾驿站', 'garbage_station'],
  [13, '公厕管理', '公厕', 'toilets'],
  [8, '停车场管理', '停车场', 'park'],
  [4, '加水点管理', '加水点', 'add_water'],
  [10, '中转站管理', '中转站', 'transfer_station'],
  [12, '垃圾场管理', '垃圾场', 'tip'],
  [7, '加油站管理', '加油站', 'add_oil'],
  [909, '环卫爱心驿站', '环卫爱心驿站', 'love_station'],
  [14, '路灯管理', '路灯管理', 'ludeng'],
].map(([assetExtend, name, nextNavTitle, icon]) => ({
  assetExtend,
  name,
  nextNavTitle,
  icon,
  bgIcon: `${icon}_bg`,
})) as SiteKind[]

/** How the platform keeps the sites of a kind, and what is asked for in their form. */
interface Keeping extends SiteStore {
  /** The sites around a place, and how far around it they are looked for. */
  list: (here?: Located) => Promise<{ sites: NearbySite[]; radius: number }>
  section: Component
}

const garbageStations: Keeping = {
  ...stationStore,
  list: (here) => listSites(9, here),
  section: AddGarbageStation,
  begin: newManagedStation,
  take: ({ sanitationTrashList: bins = [] }: SanitationSite) => ({
    sanitationTrashList: bins.length ? namedBins(bins) : newBins(''),
  }),
}

const toilets: Keeping = { ...toiletStore, list: (here) => listSites(13, here), section: AddToilets }

const supplierType = 4
const fuelStations: Keeping = {
  async list() {
    const { data } = await APISanitationEnv.findSupplierByNameList({ supplierType })
    const sites = (data ?? []).map(({ id, supplierName, lat, lng, address, distance }) => ({
      assetId: id,
      assetName: supplierName,
      assetLat: lat,
      assetLng: lng,
      assetAddress: address,
      distance: distance ?? 0,
    }))
    return { sites, radius: 100 }
  },
  section: AddOilStation,
  load: APISanitationEnv.getSupplierDetail,
  save: (station) => APISanitationEnv.createAddOilStation({ ...station, supplierType }),
  begin: () => ({ id: '', supplierName: '', lat: '', lng: '', address: '', images: [] as Photo[] }),
  place: siteStore.place,
  pictures: ['images'],
  required: ['supplierName'],
}

/** The type of all other sites is not chosen: it is the first one of their kind. */
const others = (assetExtend: number): Keeping => ({
  ...siteStore,
  list: (here) => listSites(assetExtend, here),
  section: AddOtherStation,
  begin: newManagedSite,
  async complete({ equipmentTypeId }: SanitationSite) {
    if (equipmentTypeId) return {}
    const [type] = (await APISanitationEnv.equType(assetExtend)).data ?? []
    if (!type) toast.info('暂无环卫设施类型')
    return { equipmentTypeId: type?.id }
  },
})

const ownWays: Partial<Record<number, Keeping>> = { 7: fuelStations, 9: garbageStations, 13: toilets }
export const keepingOf = ({ assetExtend = 0 }: Partial<SiteKind> = {}) => ownWays[assetExtend] ?? others(assetExtend)
