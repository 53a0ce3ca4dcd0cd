/*
 * Answers the asset board from the tables of other modules and stores nothing itself. Vehicles,
 * sites, tools and badges differ in their fields, so classes says where each kind comes from, and
 * placeOf, userOf and the detail route bring them into one shape. Costs and registers are drawn
 * from finished upkeep, picked by its kind and month.
 */
import dayjs from 'dayjs'
import { referredTo, storeOf } from './assets.ts'
import { lastFix } from './driving.ts'
import { pageOf, sum } from './engine.ts'
import { lastFix as lastSeen } from './field-work.ts'
import { fullAddress } from './places.ts'
import { doneUpkeep } from './upkeep.ts'
import type { Call, Row, Routes, World } from './world.ts'

/** The classes of assets: their code, the list of their places, and what belongs to them. */
const classes: { value: number; name: string; layer: string; of: (world: World) => Row[] }[] = [
  { value: 2, name: '车辆类', layer: 'getCarInfoList', of: (world) => world.table('cars') },
  { value: 3, name: '设施类', layer: 'getFacilitiesInfoList', of: (world) => world.table('sites') },
  { value: 903, name: '工具类', layer: 'getToolsInfoList', of: (world) => world.table('assets') },
  { value: 904, name: '设备类', layer: 'getDeviceInfoList', of: (world) => badges(world) },
  { value: 5, name: '其他类', layer: 'getOtherInfoList', of: () => [] },
]

/**
 * The list above calls this from within a function, because the constant is not set yet when that
 * list is built. The prefix keeps the id apart from those of other rows, and wearerId is what
 * placeOf knows a badge by.
 */
const badges = (world: World): Row[] =>
  world
    .table('staff')
    .filter(({ elecWorkCard }) => elecWorkCard)
    .map(({ id, elecWorkCard }) => ({
      id: `badge${id}`,
      name: '智能工牌',
      code: elecWorkCard,
      typeName: '智能工牌',
      wearerId: id,
    }))

/**
 * Goes through the classes in their order and takes the first match, so ids must be unique across
 * them; an unknown id gives an empty row.
 */
const assetOf = (world: World, id: unknown): Row =>
  classes.flatMap(({ of }) => of(world)).find((asset) => asset.id === id) ?? {}

/** Whoever drives, manages, holds or wears it. */
const userOf = (world: World, { driverId, managerId, belongStaffId, wearerId }: Row) =>
  world.find('staff', driverId ?? managerId ?? wearerId ?? referredTo(belongStaffId).id)

/** Vehicles and badges are where they were seen last, tools in their store, everything else where it stands. */
function placeOf(world: World, asset: Row) {
  if (asset.wearerId) {
    const { lat, lng } = lastSeen(world, asset.wearerId) ?? {}
    return { lat, lng }
  }
  if (asset.corners) {
    // A vehicle without a fix gets undefined coordinates.
    const { lat, lon: lng } = lastFix(asset)?.geoPoint ?? {}
    return { lat, lng }
  }
  const { lat, lng } = storeOf(asset) ?? asset
  if (!lat || !asset.locatId) return { lat, lng }
  // Things that share a store would lie on one spot, so the digits of the id turn each into a
  // direction of its own, the same on every call. Id 5 gives 12 radians, which moves it by about
  // -0.00043 in latitude and +0.00068 in longitude.
  const turn = Number(String(asset.id).replace(/\D/g, '')) * 2.4
  return { lat: lat + 0.0008 * Math.sin(turn), lng: lng + 0.0008 * Math.cos(turn) }
}

const feesOf = (registers: Row[]) => sum(registers, 'finalFee')

const costs =
  (kind: 'protect' | 'repair') =>
  ({ world, params }: Call) => {
    const registers = doneUpkeep(world, kind, params.time.slice(0, 7))
    // There is one row for each type that occurs in the month, in the order of first appearance.
    // Within costs, registers means this list and not the function below.
    return [...new Set(registers.map(({ assetTypeName }) => assetTypeName as string))].map((assetTypeName) => {
      const own = registers.filter((register) => register.assetTypeName === assetTypeName)
      return { assetTypeName, count: own.length, fee: feesOf(own) }
    })
  }
/**
 * The register's own types win over those of its application, which is left out of the answer
 * except for what is copied here.
 */
const registers =
  (kind: 'protect' | 'repair') =>
  ({ world, params }: Call) =>
    pageOf(
      doneUpkeep(world, kind, params.time.slice(0, 7)).map(({ application, ...register }) => ({
        ...register,
        expectFee: application?.expectFee,
        protectType: register.protectType ?? application?.protectType,
        repairType: register.repairType ?? application?.repairType,
        updateTime: register.createTime,
        empUserName: register.empUserInfo?.realName,
      })),
      params,
    )

const home = 'GET /admin-api/report/bigscreen/asset'
const carPrice = 386_000

/**
 * The layer routes are made from classes, so an entry there is enough for a new kind to be
 * counted, found by its id and placed on the map.
 */
export const assetBoardRoutes: Routes = {
  [`${home}/getAssetOverview`]: ({ world }) =>
    classes.map(({ value, name, of }) => ({ value, name, count: of(world).length })),
  [`${home}/getProtectInfoForApp`]: costs('protect'),
  [`${home}/getRepairInfoForApp`]: costs('repair'),
  [`${home}/getProtectRegisterPage`]: registers('protect'),
  [`${home}/getRepairRegisterPage`]: registers('repair'),
  [`${home}/getAssetGxView`]: ({ world }) =>
    Array.from({ length: 12 }, (_, index) => {
      // Index 0 is eleven months ago, index 11 the current month.
      const month = dayjs()
        .startOf('month')
        .subtract(11 - index, 'month')
        .format('YYYY-MM')
      // Vehicles without purTime count in no month; three in the same month give an amount of 3 *
      // 386,000 = 1,158,000.
      const count = world.table('cars').filter(({ purTime }) => purTime?.startsWith(month)).length
      return { month, count, amount: count * carPrice }
    }),
  // Of the six devices at most, the sixth has no live address; the others take turns between mp4
  // and flv, beginning with mp4.
  [`${home}/getDevicePlayInfoForApp`]: ({ world, address }) =>
    world
      .table('sites')
      .filter(({ assetExtend }) => assetExtend === 10)
      .slice(0, 6)
      .map((site, index) => ({
        deviceName: site.equipmentName,
        address: site.address,
        accessToken: `at.${site.id}`,
        liveAddress: index === 5 ? undefined : `${address}/server-video/${index % 2 ? 'live.flv' : 'live/clip.mp4'}`,
      })),

  ...Object.fromEntries(
    classes.map(({ layer, of }) => [
      `${home}/${layer}`,
      ({ world }: Call) => of(world).map((asset) => ({ id: asset.id, ...placeOf(world, asset) })),
    ]),
  ),
  [`${home}/getAssetDetail`]({ world, params }) {
    const asset = assetOf(world, params.id)
    // When nobody is found for the asset, these are undefined, and so is empUserId below.
    const { id, realName: name, mobile, deptName } = userOf(world, asset) ?? {}
    const { lat, lng } = placeOf(world, asset)
    // An address of its own wins; otherwise it is made from the coordinates, and without those
    // there is none.
    const address = asset.address ?? (lat && fullAddress({ lat, lng }))
    return {
      ...asset,
      name: asset.name ?? asset.equipmentName,
      code: asset.code ?? asset.equipmentNo,
      assetTypeName: asset.typeName ?? asset.assetTypeName,
      number: 1,
      empUserId: id && JSON.stringify({ id, name }),
      managerTel: mobile,
      empOrgName: deptName,
      locatId: asset.locatId || JSON.stringify({ id: 1, address }),
    }
  },
  [`${home}/getProtectRepairStatistics`]({ world, params }) {
    const [protects, repairs] = (['protect', 'repair'] as const).map((kind) =>
      doneUpkeep(world, kind).filter(({ assetId }) => assetId === params.assetId),
    ) as [Row[], Row[]]
    return {
      protectCount: protects.length,
      repairCount: repairs.length,
      protectFee: feesOf(protects),
      repairFee: feesOf(repairs),
    }
  },
}
