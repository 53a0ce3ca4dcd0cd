import type { GpsSegment, RoadItem, Site } from '@/network/apis/car'
import type { Id } from '@/store'
import { pointsOf, type Located } from './places'

/** What has no place is not drawn, so records can be handed on as they came. */
export interface MapMarker extends Located {
  id: Id
  icon?: string
  width?: number
  height?: number
  /** Its width and height while it is the selected one. */
  selectedSize?: number
  /** How far down its picture the place is: 1 is the tip, 0.5 the middle. */
  anchor?: number
  /** May have several lines. */
  label?: string
  labelColor?: string
  labelBackground?: string
  /** Without it the label shows while the marker is selected. */
  isLabelShown?: boolean
  tap?: () => void
}

export interface MapLine {
  points: readonly Located[]
  color: string
  width?: number
  dash?: number[]
  /** Closes the line to an area of this colour. */
  fill?: string
  /** What a tap in the area does; where areas overlap, the first one counts. */
  tap?: () => void
}

export interface MapCircle extends Located {
  /** Metres. */
  radius: number
  color: string
  fill?: string
}

/** How far a place reaches. */
export const reachOf = (place: Located | undefined, radius: number): MapCircle[] =>
  place ? [{ ...place, radius, color: '#3770EE', fill: 'rgba(43, 103, 237, 0.3)' }] : []

export const lineColors = { working: '#13B97D', empty: '#237AE4', road: '#A7AEC1' }

/** Roads, in one colour or each in its own. */
export const roadLines = <T extends RoadItem>(
  roads: readonly T[] = [],
  colorOf: (road: T) => string = () => lineColors.road,
  width = 5,
): MapLine[] =>
  roads.flatMap((road) =>
    (road.roadItemFenceRespVOList ?? []).map(({ waypoints = [] }) => ({
      points: waypoints,
      color: colorOf(road),
      width,
    })),
  )

/**
 * A vehicle's way. It shows where the vehicle worked, also where it has driven through since; that of a collecting one has
 * one colour.
 */
export const trackLines = (track: readonly GpsSegment[] = [], isCollection = false): MapLine[] =>
  [...track]
    .sort((one, other) => Number(one.workState === 1) - Number(other.workState === 1))
    .map(({ workState, waypoints = [] }) => ({
      points: pointsOf(waypoints.map(({ geoPoint }) => geoPoint)),
      color: !isCollection && workState === 1 ? lineColors.working : lineColors.empty,
    }))

const sitePictures: Record<string, string> = {
  0: 'cd',
  1: 'wxc',
  4: 'jyz',
  5: 'psd',
  6: 'jsd',
  8: 'tcc',
  10: 'zzz',
  12: 'zzz',
  75: 'fdc',
}

/** The places that serve a vehicle. */
export const siteMarkers = (sites: readonly Site[] = []): MapMarker[] =>
  sites.map(({ id, typeCode = '', name, lat, lng }) => ({
    lat,
    lng,
    id: `site ${id}`,
    label: name,
    icon: `/static/images/car/car_point_${sitePictures[typeCode] ?? 'zzz'}.png`,
  }))

/** A grid or a site in which somebody works, as the many lists of the platform name it. */
export interface Scope extends Located {
  id?: Id
  gridId?: Id
  sanitationId?: Id
  gridName?: string
  sanitationName?: string
  /** What kind of task it is: 2 is a grid, the others are sites. */
  taskType?: number
  /** What kind of site it is. */
  sanitationType?: number
  /** 0 waits for its inspection, 1 has been inspected. */
  status?: number | string
  gpsFence?: readonly Located[]
  /** A grid of several parts. */
  gridFence?: readonly { gridId?: Id; gpsFence?: readonly Located[] }[]
}

export const areaLooks = {
  green: { color: '#13B97D', fill: 'rgba(19, 185, 125, 0.2)' },
  grey: { color: '#A7AEC1', fill: 'rgba(167, 174, 193, 0.2)' },
  orange: { color: '#FFB070', fill: 'rgba(255, 167, 96, 0.2)' },
  blue: { color: '#237AE4', fill: 'rgba(35, 122, 228, 0.2)' },
}
type AreaLook = Pick<MapLine, 'color' | 'fill'>

/** How grids look on the map of tasks and on a live map; other pages say it of each grid. */
const palettes = {
  tasks: ({ status }: Scope) => areaLooks[Number(status) === 1 ? 'green' : 'grey'],
  live: ({ status }: Scope) => areaLooks[Number(status) === 1 ? 'orange' : 'blue'],
}

/** A site's pictures before and after its inspection, by the kind of task or of site. */
const toilets = ['sanitation-env/map_toilets2', 'sanitation-env/map_toilets_green']
const transferStation = ['sanitation-env/map_transfer_station2', 'sanitation-env/map_transfer_station']
const garbageStation = ['sanitation-env/map_garbage_station_gray', 'sanitation-env/map_garbage_station_green']
const anyPlace = ['default/inspection-location-gray', 'default/inspection-location-green']
const taskPictures: Partial<Record<number, string[]>> = { 3: toilets, 4: transferStation, 5: garbageStation }
const kindPictures: Partial<Record<number, string[]>> = { 13: toilets, 10: transferStation, 9: garbageStation }

const isGrid = ({ taskType, gpsFence, gridFence }: Scope) =>
  taskType === undefined ? Boolean(gpsFence ?? gridFence) : taskType === 2

/** The outlines of a grid; some have several. */
const outlinesOf = ({ gpsFence, gridFence }: Scope) =>
  (gridFence ?? [{ gpsFence }]).flatMap(({ gpsFence: points = [] }) => (points.length ? { points } : []))

/** What has to be seen of grids. */
export const cornersOf = (grids: readonly Scope[] = []) =>
  grids.flatMap((grid) => outlinesOf(grid).flatMap(({ points }) => points))

/** What people work in: grids as areas, sites as markers. */
export function scopeLayers<T extends Scope>(
  scopes: readonly T[] = [],
  palette: keyof typeof palettes | ((scope: T) => AreaLook),
  choose?: (scope: T) => void,
): { areas: MapLine[]; markers: MapMarker[] } {
  const lookOf = typeof palette === 'string' ? palettes[palette] : palette
  const tapOf = (scope: T) => choose && (() => choose(scope))
  return {
    areas: scopes
      .filter(isGrid)
      .flatMap((grid) =>
        outlinesOf(grid).map((outline) => ({ ...outline, ...lookOf(grid), width: 1, tap: tapOf(grid) })),
      ),
    markers: scopes
      .filter((scope) => !isGrid(scope))
      .map((site) => {
        const { lat, lng, taskType = 0, sanitationType = 0, status } = site
        const pictures = taskPictures[taskType] ?? kindPictures[sanitationType] ?? anyPlace
        return {
          lat,
          lng,
          id: site.id ?? site.sanitationId ?? '',
          icon: `/static/images/${pictures[Number(status) === 0 ? 0 : 1]}.png`,
          width: 32,
          height: 32,
          label: site.gridName ?? site.sanitationName,
          labelColor: 'var(--theme)',
          isLabelShown: true,
          tap: tapOf(site),
        }
      }),
  }
}
