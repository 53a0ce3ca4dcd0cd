/*
 * Turns sites, collection points, road items and GPS segments into the markers and lines of the
 * map component. Each function builds one layer from its arguments alone; they share only the
 * colour and picture tables and the check of coordinates. Markers without a usable position are
 * dropped, while lines take their points unchecked.
 */
import type { MapLine, MapMarker } from '@/components/map/drawing'
import type { CollectPoint, GpsSegment, Place, RoadItem, Site } from '@/network/apis/car'

export const colors = { working: '#13B97D', empty: '#237AE4', road: '#A7AEC1' }

const pictures: Record<string, string> = {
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

/**
 * A missing coordinate fails the comparison just as 0 does, so such a place gets no marker.
 */
const isPlace = ({ lat, lng }: Place) => lat > 0 && lng > 0

export const siteMarkers = (sites: readonly Site[]): MapMarker[] =>
  sites.filter(isPlace).map(({ id, typeCode, name, lat, lng }) => ({
    lat,
    lng,
    label: name,
    id: `site ${id}`,
    icon: `/static/images/car/car_point_${pictures[typeCode] ?? 'zzz'}.png`,
  }))

const isDone = ({ planCollectionCount = 0, alreadyCollectionCount = 0 }: CollectPoint) =>
  planCollectionCount === alreadyCollectionCount

export const collectMarkers = (points: readonly CollectPoint[]): MapMarker[] =>
  points.filter(isPlace).map((point) => ({
    lat: point.lat,
    lng: point.lng,
    id: point.id,
    icon: `/static/images/car/car_point_syd${isDone(point) ? 1 : 2}.png`,
  }))

export const roadLines = (items: readonly RoadItem[]): MapLine[] =>
  items.flatMap(({ roadItemFenceRespVOList = [] }) =>
    roadItemFenceRespVOList.map(({ waypoints }) => ({ points: waypoints, color: colors.road, width: 5 })),
  )

/**
 * GPS points say lon where the map wants lng; a segment without waypoints gives an empty list.
 */
export const pointsOf = ({ waypoints = [] }: GpsSegment): Place[] =>
  waypoints.map(({ geoPoint: { lat, lon } }) => ({ lat, lng: lon }))

/** A collecting vehicle's track has one colour; others show where they worked. */
export const trackLines = (track: readonly GpsSegment[], isCollection: boolean): MapLine[] =>
  track.map((segment) => ({
    points: pointsOf(segment),
    color: !isCollection && segment.workState === 1 ? colors.working : colors.empty,
  }))
