import { center, type Row } from './world.ts'

export interface Place {
  lat: number
  lng: number
}

/** The demo city is a grid of streets around its centre; everything that moves keeps to them. */
const block = 0.004

export const crossing = (east: number, north: number): Place => ({
  lat: center.lat + north * block,
  lng: center.lng + east * block,
})

/** Every fourth street is a main road, which the map names. */
const eastWest =
  '建设路 光明街 青年路 新华街 人民路 文化街 育才路 东风街 工业大道 永安街 胜利路 幸福街 滨江路 安康街 园林路 长青街 学府路 和平街 朝阳路 团结街'.split(
    ' ',
  )
const northSouth =
  '解放路 友谊巷 中山路 春晖巷 迎宾大道 桃园巷 振兴路 银杏巷 环城东路 书香巷 体育路 桂花巷 环城西路 柳荫巷 科技路 梧桐巷 中心大道 槐树巷 文昌路 石榴巷'.split(
    ' ',
  )
const nameOf = (names: string[], number: number) => names[((number % names.length) + names.length) % names.length]!

/** The name of the street so many blocks north or east of the centre. */
export const streetAlong = (north: number) => nameOf(eastWest, north)
export const streetAcross = (east: number) => nameOf(northSouth, east)

/** Metres between two places of the city. */
export function distance(from: Place, to: Place): number {
  const degree = 111_320
  const north = (to.lat - from.lat) * degree
  const east = (to.lng - from.lng) * degree * Math.cos((from.lat * Math.PI) / 180)
  return Math.round(Math.hypot(north, east))
}

/** How many blocks a place lies east and north of the centre. */
export const blocksTo = ({ lat, lng }: Place) => [(lng - center.lng) / block, (lat - center.lat) / block] as const

/** The middle of what lies within some places, such as the corners of a grid. */
export function middleOf(places: readonly Place[]): Place {
  const between = (field: keyof Place) => {
    const values = places.map((place) => place[field])
    return (Math.min(...values) + Math.max(...values)) / 2
  }
  return { lat: between('lat'), lng: between('lng') }
}

/** The nearest street and a house number on it. */
export function addressOf(place: Place): string {
  const [east, north] = blocksTo(place)
  const off = (number: number) => Math.abs(number - Math.round(number))
  const isAlong = off(north) <= off(east)
  const street = isAlong ? streetAlong(Math.round(north)) : streetAcross(Math.round(east))
  return `${street}${Math.round(Math.abs(isAlong ? east : north) * 20) * 2 + 8}号`
}

/** All platforms have the same streets, along which somebody is always on the way. */
const ways = new Map<string, readonly Place[]>()

/** A way along the streets through the given crossings, with a point about every 40 metres. */
export function way(crossings: readonly (readonly [east: number, north: number])[]): readonly Place[] {
  const key = crossings.join(' ')
  const known = ways.get(key)
  if (known) return known
  const found = crossings.slice(1).flatMap(([east, north], index) => {
    const [fromEast, fromNorth] = crossings[index]!
    const steps = 10 * Math.max(1, Math.abs(east - fromEast) + Math.abs(north - fromNorth))
    return Array.from({ length: steps }, (_, step) =>
      crossing(fromEast + ((east - fromEast) * step) / steps, fromNorth + ((north - fromNorth) * step) / steps),
    )
  })
  ways.set(key, found)
  return found
}

/** Where a place of the world's map lies, in degrees. */
const longitude = (x: number) => x * 360 - 180
const latitude = (y: number) => (Math.atan(Math.sinh(Math.PI * (1 - 2 * y))) * 180) / Math.PI
const worldX = (lng: number) => lng / 360 + 0.5
const worldY = (lat: number) => {
  const sine = Math.sin((lat * Math.PI) / 180)
  return 0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)
}

/** One square of the map, as a simple drawing: streets, every fourth one wide and named. */
export function drawTile(path: string): string {
  const [style = '', zoom = 0, column = 0, row = 0] = path
    .split('/')
    .map((part, index) => (index ? Number(part) : part)) as [string, ...number[]]
  const tiles = 2 ** zoom
  const isSatellite = style === 'satellite'
  const colors: Row = isSatellite
    ? { ground: '#41543f', street: '#7d8577', text: '#fff' }
    : { ground: '#f3f1ec', street: '#fff', text: '#8a8f98' }
  const east = [longitude(column / tiles), longitude((column + 1) / tiles)].map((lng) => (lng - center.lng) / block)
  const north = [latitude((row + 1) / tiles), latitude(row / tiles)].map((lat) => (lat - center.lat) / block)
  const lines: string[] = []
  const step = zoom > 13 ? 1 : zoom > 11 ? 4 : 16
  const width = (number: number) => (number % 4 ? 5 : 10) * (zoom > 14 ? 1.3 : 0.8)
  for (let number = Math.ceil(east[0]! / step - 1) * step; zoom > 8 && number <= east[1]! + step; number += step) {
    const x = (worldX(center.lng + number * block) * tiles - column) * 256
    lines.push(`<path d="M${x} 0V256" stroke-width="${width(number)}"/>`)
  }
  for (let number = Math.ceil(north[0]! / step - 1) * step; zoom > 8 && number <= north[1]! + step; number += step) {
    const y = (worldY(center.lat + number * block) * tiles - row) * 256
    lines.push(`<path d="M0 ${y}H256" stroke-width="${width(number)}"/>`)
    if (number % 4 === 0 && zoom > 13) {
      lines.push(
        `<text x="128" y="${y + 4}" stroke="none" fill="${colors.text}" font-size="11" text-anchor="middle">${streetAlong(number)}</text>`,
      )
    }
  }
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256"><path fill="${colors.ground}" d="M0 0h256v256H0z"/><g stroke="${colors.street}" fill="none">${lines.join('')}</g></svg>`
}
