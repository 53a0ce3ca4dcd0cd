import { center, type Row } from './world.ts'

/** The demo city is a grid of streets around its centre; everything that moves keeps to them. */
const block = 0.004

const crossing = (east: number, north: number) => ({ lat: center.lat + north * block, lng: center.lng + east * block })

/** A way along the streets through the given crossings, with a point about every 40 metres. */
export function way(crossings: readonly (readonly [east: number, north: number])[]): { lat: number; lng: number }[] {
  return crossings.slice(1).flatMap(([east, north], index) => {
    const [fromEast, fromNorth] = crossings[index]!
    const steps = 10 * Math.max(1, Math.abs(east - fromEast) + Math.abs(north - fromNorth))
    return Array.from({ length: steps }, (_, step) =>
      crossing(fromEast + ((east - fromEast) * step) / steps, fromNorth + ((north - fromNorth) * step) / steps),
    )
  })
}

const names = ['建设路', '人民路', '工业大道', '滨江路', '学院路', '解放路', '朝阳街', '和平街']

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
      const name = names[(((number / 4) % names.length) + names.length) % names.length]
      lines.push(
        `<text x="128" y="${y + 4}" stroke="none" fill="${colors.text}" font-size="11" text-anchor="middle">${name}</text>`,
      )
    }
  }
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256"><path fill="${colors.ground}" d="M0 0h256v256H0z"/><g stroke="${colors.street}" fill="none">${lines.join('')}</g></svg>`
}
