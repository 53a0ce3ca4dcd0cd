import { dial, isOnline, permissions, system } from '@/device'
import { ask } from '@/runtime'
import { settings } from '@/settings'
import { dateFormatter } from '../period'
import { requestAndroidPermission } from './permission-desc'

interface Position {
  lat: number | string
  lng: number | string
}

interface Corner {
  longitude: number | string
  latitude: number | string
}

/** True for what holds nothing that could be listed; so every number is empty. Forms ask `hasValue`. */
function isEmpty(value: unknown): boolean {
  // Inherited keys count too.
  for (const _ in value as object) return false
  return true
}

/** Present and not the empty text: 0 and false are values. */
export const hasValue = (value: unknown) =>
  value !== undefined && value !== null && value !== '' && !Number.isNaN(value)

/** Whether a form has all of the named fields; an empty list is not filled. */
export const filled = <T extends object>(form: T, fields: readonly (keyof T)[]) =>
  fields.every((field) => hasValue(form[field]) && !(Array.isArray(form[field]) && !form[field].length))

/**
 * The fields of a form that a stored record has, as the texts that inputs hold, so that a stored 0 counts as filled. What
 * the form keeps as a list or a number is left to it.
 */
export const textFields = <T extends object>(record: object, form: T): Partial<T> =>
  Object.fromEntries(
    Object.entries(form)
      .filter(([name, value]) => typeof value === 'string' && hasValue(record[name as never]))
      .map(([name]) => [name, String(record[name as never])]),
  ) as Partial<T>

export function deepCopy<T>(value: T): T {
  if (Array.isArray(value)) return value.map(deepCopyValue) as T
  if (!value || typeof value !== 'object') return {} as T
  return Object.fromEntries(Object.entries(value).map(([key, held]) => [key, deepCopyValue(held)])) as T
}
const deepCopyValue = (value: unknown) => (value && typeof value === 'object' ? deepCopy(value) : value)

const radians = (degrees: number | string) => (Number(degrees) * Math.PI) / 180

/** Metres between two positions, to one decimal. */
function getDistance(from: Position, to: Position): number {
  const [latitude, otherLatitude] = [radians(from.lat), radians(to.lat)]
  const half = (difference: number) => Math.sin(difference / 2) ** 2
  const angle =
    2 *
    Math.asin(
      Math.sqrt(
        half(latitude - otherLatitude) +
          Math.cos(latitude) * Math.cos(otherLatitude) * half(radians(from.lng) - radians(to.lng)),
      ),
    )
  return Math.round(angle * 6378.137 * 10000) / 10
}

/** Whether a point lies in an area. It decides attendance, so a point on a corner or a level edge is inside. */
function isPointInPolygon(lng: number | string, lat: number | string, points: readonly Corner[]): boolean {
  const [x, y] = [Number(lng), Number(lat)]
  const corners = points.map((point) => [Number(point.longitude), Number(point.latitude)] as const)
  let isInside = false
  for (const [index, [x1, y1]] of corners.entries()) {
    const [x2, y2] = corners[(index + 1) % corners.length]!
    const [west, east] = [Math.min(x1, x2), Math.max(x1, x2)]
    if ((x === x1 && y === y1) || (y1 === y2 && y === y1 && west <= x && x <= east)) return true
    // An edge counts at its lower end only, so that a corner between two edges is not crossed twice.
    if (y < Math.min(y1, y2) || y >= Math.max(y1, y2) || x < west) continue
    if (x >= east || x2 + ((y - y2) / (y1 - y2)) * (x1 - x2) < x) isInside = !isInside
  }
  return isInside
}

async function makePhoneCall(number: string | number) {
  if (await requestAndroidPermission('CALL_PHONE')) dial(number)
}

let isTipShown = false

async function showNetworkAuthorizedTips() {
  if (isTipShown || !system.os) return
  isTipShown = true
  const content =
    system.os === 'ios'
      ? `1、检查手机是否连接Wi-Fi网络\n2、检查手机是否开启蜂窝网络\n3、手机设置-下滑找到‘${settings.appName}’app - 查看是否授权‘无线数据’`
      : '1、检查手机是否连接Wi-Fi网络\n2、检查手机是否开启移动网络'
  await ask({ title: '当前网络不可用', content, showCancel: false, isGlobal: true })
  isTipShown = false
}

function isObject(value: unknown): boolean {
  try {
    const parsed: unknown = typeof value === 'string' ? JSON.parse(value) : undefined
    return typeof parsed === 'object' && parsed !== null
  } catch {
    return false
  }
}

/** What a designed row is typed with, by its code. */
const keyboards: Record<string, 'number' | 'digit' | 'tel'> = { '0011': 'number', '0012': 'digit', '0013': 'tel' }

/** The small rules that every page shares. */
export const $util = {
  isEmpty,
  isObject,
  getDistance,
  isPointInPolygon,
  makePhoneCall,
  showNetworkAuthorizedTips,
  dateFormatter,
  isPhoneNumber: (value: string | number) => /^1\d{10}$/.test(String(value)),
  keepTwoDecimal: (value: unknown) => (value ? Math.round(100 * Number(value)) / 100 : 0),
  isTemplate: (code: string | readonly string[], part: string) => code.includes(part),
  getInputType: (code: unknown) => keyboards[code as string] ?? 'text',
  checkNetworkAuthorized() {
    if (!isOnline()) void showNetworkAuthorizedTips()
  },
  /** 1 the camera may be used, -1 it may not, 0 the user has not decided. */
  async checkAppEnableCameraAuthorized() {
    const state = await permissions.camera()
    return { authorized: 1, denied: -1, 'not determined': 0 }[state]
  },
}
