/*
 * Lays out the places of a made-up city and answers requests about them. The function settle fills
 * the world's tables step by step, from areas, shifts and grids to points, roads, sites and lines,
 * and then ties staff and vehicles to them. Later steps read the rows of earlier ones, some by
 * their position in the table, so both the order of the calls and the order of the rows matter.
 * Places are reckoned in blocks east and north of the centre and turned into coordinates by
 * crossing. The routes at the end read the filled tables, partly through the exported helpers,
 * which need settle to have run.
 */
import dayjs from 'dayjs'
import {
  addressOf,
  blocksTo,
  crossing,
  distance,
  middleOf,
  streetAcross,
  streetAlong,
  way,
  type Place,
} from './city.ts'
import { all, get, page, sum, type Search } from './engine.ts'
import { companies, companyAt, departmentsBelow, posts } from './organisation.ts'
import { personOf, toldOf } from './people.ts'
import { time } from './times.ts'
import { listOf, type Call, type Row, type Routes, type World } from './world.ts'

/** From the province to the neighbourhood; an area's code is its id, and begins like that of the area above. */
const codeLengths = [2, 4, 6, 9, 12]
/**
 * Towns add three digits to the county's code and neighbourhoods three more: 361022001 is the
 * first town of 361022 and 361022001003 its third neighbourhood. The two zeros are fixed text, so
 * a county can hold at most nine towns; a tenth would make a code of ten digits, a length that
 * codeLengths doesn't know.
 */
const areas = [
  ['36', '江东省'],
  ['37', '河东省'],
  ['3610', '东城市'],
  ['3611', '南江市'],
  ['3710', '河州市'],
  ['361022', '东城区'],
  ['361023', '西城区'],
  ['361024', '滨江区'],
  ...[
    ['361022', '解放路街道 中山路街道 迎宾街道 振兴街道 青年路街道'],
    ['361023', '中心街道 文昌街道 科技城街道 环城西街道'],
    ['361024', '滨江街道 园林街道 长青镇 安康镇'],
  ].flatMap(([county, towns]) =>
    towns!
      .split(' ')
      .flatMap((town, index) => [
        [`${county}00${index + 1}`, town],
        ...['幸福', '和平', '光明', '新华', '团结'].map((name, number) => [
          `${county}00${index + 1}00${number + 1}`,
          `${name}${town.endsWith('镇') ? '村' : '社区'}`,
        ]),
      ]),
  ),
].map(([code, areaName]) => {
  // The length of the code tells the level, and cutting it to the length before gives the parent.
  // For 361022 the level is 2, so areaLevel is 3, the id 361022000000 and the parent 361000000000.
  // Provinces have an empty parent.
  const level = codeLengths.indexOf(code!.length)
  const id = code!.padEnd(12, '0')
  return {
    id,
    areaCode: id,
    areaName: areaName!,
    areaLevel: level + 1,
    parentId: level ? code!.slice(0, codeLengths[level - 1]).padEnd(12, '0') : '',
  }
})

/** The platform's shifts are a quarter of a day each, so that one is always running. */
const shifts = ['夜班', '早班', '中班', '晚班'].map((name, quarter) => {
  // The end is the hour at which the next shift begins, so the last one reads 18:00-24:00. The
  // closing second for comparisons comes from spanOf instead.
  const [begin, end] = [quarter * 6, quarter * 6 + 6].map((hour) => `${String(hour).padStart(2, '0')}:00`)
  return {
    id: `shift${quarter + 1}`,
    name,
    quarter,
    period: `${begin}-${end}`,
    durationDesc: `${name} ${begin}-${end}`,
  }
})

/** When a shift begins and ends on a day. */
export function spanOf({ quarter }: Row, workDay: string) {
  // The span stops one second before the next one starts, so no second belongs to two shifts.
  // Quarter 1 runs from 06:00:00 to 11:59:59 on the given day.
  const [first, last] = [quarter * 6, quarter * 6 + 5].map((hour) => `${workDay} ${String(hour).padStart(2, '0')}`)
  return { beginTime: `${first}:00:00`, endTime: `${last}:59:59` }
}

/** Whose turn it is at a moment. */
export const shiftAt = (world: World, moment: string) =>
  world.table('shifts')[Math.floor(Number(moment.slice(11, 13)) / 6)]!
/**
 * The hour is cut from characters 11 and 12 of the moment, so it has to look like YYYY-MM-DD
 * HH:mm:ss. Hour 14 divided by 6 gives index 2, the third shift; this holds only while the table
 * keeps the shifts in the order of their quarters.
 */
export const runningShift = (world: World) => shiftAt(world, time())

/** The district, town and neighbourhood of a place, under the names that sites and facilities use. */
export function areaOf(place: Place) {
  // The company at the place decides the district, the blocks east then pick a town in it and the
  // blocks north a neighbourhood in that town. The same place thus gets the same area each time.
  // The district must be a padded id of twelve digits, because it is compared with parentId.
  const [east, north] = blocksTo(place)
  const { id: companyId, district } = companyAt(east, north)
  const below = (parentId: string, number: number) => {
    // Rounding, dropping the sign and taking the remainder keep the index inside the list: with
    // five towns, -7.3 becomes 7 and then 2, the third town. An area with nothing below it would
    // give undefined here.
    const nodes = areas.filter((area) => area.parentId === parentId)
    return nodes[Math.abs(Math.round(number)) % nodes.length]!
  }
  const town = below(district, east)
  const village = below(town.id, north)
  const nameOf = (id: string) => areas.find((area) => area.id === id)!.areaName
  return {
    companyId,
    proviceId: '360000000000',
    proviceName: '江东省',
    cityId: '361000000000',
    cityName: '东城市',
    countyId: district,
    countyName: nameOf(district),
    townId: town.id,
    townName: town.areaName,
    villageId: village.id,
    villageName: village.areaName,
  }
}

export const fullAddress = (place: Place) => `${areaOf(place).countyName}${addressOf(place)}`

/** Nearest first, each with its metres from the position; without a position they stay as they are. */
export function nearest<T extends Place>(places: T[], { lat, lng }: Row): (T & { distance?: number })[] {
  // A missing coordinate returns the very list that came in, without distances. A zero counts as
  // missing too.
  if (!lat || !lng) return places
  const from = { lat: Number(lat), lng: Number(lng) }
  // Works on copies, so the distance isn't written into the rows of a table and the order of the
  // incoming list stays as it was.
  return places.map((place) => ({ ...place, distance: distance(from, place) })).sort((a, b) => a.distance - b.distance)
}

/** What operations tell about somebody who belongs to a place. */
export const contactOf = ({ id, realName, mobile }: Row) => ({ id, realName, mobile })

/**
 * The rows run from south to north and the names in them from west to east, the same way in which
 * drawGrids counts its rows and columns.
 */
const quarterNames = ['西南 南 东南', '西 中心 东', '西北 北 东北'].map((row) => row.split(' '))

/** Nine quarters with a supervisor each, nine grids with a cleaner each in every quarter. */
function drawGrids(world: World) {
  const staffOf = (companyId: number, post: string) =>
    world.table('staff').filter((person) => person.companyId === companyId && person.postName === post)
  const captain = personOf(world, 'captain')
  // Corners go round from the southwest over the southeast and northeast to the northwest, and
  // size is half a side. Keep this order: gridAt reads the first and third corner, and equipStaff
  // measures from the first.
  const square = (east: number, north: number, size: number) =>
    [
      [-1, -1],
      [1, -1],
      [1, 1],
      [-1, 1],
    ].map(([right, up]) => crossing(east + right! * size, north + up! * size))
  // Makes three further fields out of the id of one role: zhuGuan gives zhuGuanName, zhuGuanPhone
  // and zhuGuanInfo, all looked up through zhuGuanId.
  const told = (role: string) => ({
    [`${role}Name`]: toldOf(world, `${role}Id`, 'realName'),
    [`${role}Phone`]: toldOf(world, `${role}Id`, 'mobile'),
    [`${role}Info`]: toldOf(world, `${role}Id`, contactOf),
  })
  // Counts the grids that each company has received so far in this run. The count chooses the
  // cleaner, so grids have to be drawn in one pass.
  const taken: Record<number, number> = {}
  /** How many grids each company cleans. */
  const sizes: Record<number, number> = { 1: 36, 2: 27, 3: 18 }

  // Grids are numbered from the southwest corner, row by row towards the north, two blocks apart.
  // Number 40 is row 4 and column 4, which lies at 0, 0 and belongs to quarter5.
  for (let number = 0; number < 81; number++) {
    const [row, column] = [Math.floor(number / 9), number % 9]
    const [quarterRow, quarterColumn] = [Math.floor(row / 3), Math.floor(column / 3)] as const
    const [east, north] = [column * 2 - 8, row * 2 - 8]
    const { id: companyId, name: companyName } = companyAt(east, north)
    const parentId = `quarter${quarterRow * 3 + quarterColumn + 1}`
    const name = `${quarterNames[quarterRow]![quarterColumn]}片区`
    const supervisors = staffOf(companyId, '巡检员')
    const supervisor = name === '中心片区' ? captain : supervisors[(quarterRow + quarterColumn) % supervisors.length]!
    const cleaners = staffOf(companyId, '保洁员')
    // Whoever cleans several grids has them side by side.
    const size = sizes[companyId]!
    // The first grid of a company gets 0, so the count runs up to its size minus one.
    taken[companyId] = (taken[companyId] ?? -1) + 1
    // Spreads the cleaners evenly in runs. With 12 cleaners for 36 grids, counts 0 to 2 would go
    // to the first and 33 to 35 to the last. The size must equal the number of grids that
    // companyAt gives the company; a smaller one would run past the end of the cleaners.
    const cleaner = cleaners[Math.floor((taken[companyId] * cleaners.length) / size)]!
    const people = {
      companyId,
      companyName,
      zhuGuanId: supervisor.id,
    }
    // True once in each block of three by three grids, for the one in its middle. The quarter is
    // therefore filled a single time, with the company and supervisor of that grid.
    if (row % 3 === 1 && column % 3 === 1) {
      // Three grids of two blocks make a quarter six blocks wide. Half of that less 0.02 leaves a
      // narrow gap between neighbouring fences; the grids below keep a wider one with 0.94 instead
      // of 1.
      const gpsFence = square(east, north, 2.98)
      world.fill('quarters', [{ id: parentId, parentId: '', gridName: name, gpsFence, ...people }], {
        gridId: 'id',
        ...told('zhuGuan'),
      })
    }
    const id = `grid${number + 1}`
    const gpsFence = square(east, north, 0.94)
    // The figures are worked out from the number, so they come out the same on each start: homes
    // lie between 300 and 799, persons between 900 and 2399. Each fifth grid, beginning with the
    // first, is a back street, and workArea and gridTypeName must use the same test to agree on
    // that.
    const grid = {
      id,
      parentId,
      gridName: `${streetAlong(north)}${streetAcross(east)}网格`,
      gridNo: `WG${String(number + 1).padStart(4, '0')}`,
      gpsFence,
      gridFence: [{ gridId: id, gpsFence }],
      workArea: number % 5 ? '1' : '2',
      gridAttribute: String((number % 4) + 1),
      gridTypeName: number % 5 ? '道路网格' : '背街小巷网格',
      regionName: name,
      regionArea: 0.64,
      homeCount: 300 + ((number * 37) % 500),
      personCount: 900 + ((number * 97) % 1500),
      ...people,
      deptId: cleaner.deptId,
      baoJieId: cleaner.id,
    }
    world.fill('grids', [grid], {
      gridId: 'id',
      peopleCount: 'personCount',
      ...told('zhuGuan'),
      ...told('baoJie'),
    })
  }
}

/** The grid that holds a place; outside of all of them it is the nearest one. */
export function gridAt(grids: Row[], place: Place): Row {
  const away = ({ gpsFence: [southWest, , northEast] }: Row) => distance(southWest, place) + distance(place, northEast)
  // An equal result keeps the earlier grid. The list must not be empty, since reduce has no
  // starting value and would throw.
  return grids.reduce((best, grid) => (away(grid) < away(best) ? grid : best))
}

/** Two places in every grid that inspectors visit; the first lies beside the middle of the grid. */
function markPoints(world: World) {
  const points = world.table('grids').flatMap((grid, index) => {
    // Works out the middle of the grid from its position in the table, with the sums of drawGrids.
    // Sorting or filtering the grids before this step would put points into the wrong places.
    const [east, north] = [(index % 9) * 2 - 8, Math.floor(index / 9) * 2 - 8]
    const landmarks = ['小学', '医院', '菜市场', '地铁站', '公园', '客运站', '商场']
    return [
      { place: crossing(east + 0.08, north + 0.06), pointName: `${streetAlong(north)}${streetAcross(east)}路口` },
      {
        place: crossing(east - 0.6, north + 0.5),
        pointName: `${streetAlong(north)}${streetAcross(east)}${landmarks[index % 7]}`,
      },
    ].map(({ place, pointName }, number) => ({
      id: `point${index * 2 + number + 1}`,
      pointName,
      pointAddres: fullAddress(place),
      ...place,
      gridId: grid.id,
      gridInfo: { id: grid.id, gridId: grid.id, gridName: grid.gridName },
      companyId: grid.companyId,
      status: 0,
    }))
  })
  // A point stores only the id of its grid; the cleaner's details and the supervisor's id are
  // reached through this lookup.
  const gridOf = ({ gridId }: Row) => world.get('grids', gridId)
  world.fill('points', points, {
    inspectionPointsId: 'id',
    baoJieInfo: (point) => gridOf(point).baoJieInfo,
    zhuGuanId: (point) => gridOf(point).zhuGuanId,
  })
}

/** The streets in stretches between two main roads. */
function paveRoads(world: World) {
  // Four stretches of four blocks for each of 17 streets, in both directions, make 136 roads. The
  // bounds match those of the rounds, so each side of a round has a road of the same length.
  const stretches = [-8, -4, 0, 4].flatMap((from) =>
    Array.from({ length: 17 }, (_, index) => index - 8).flatMap((street) => [
      {
        name: `${streetAlong(street)}（${streetAcross(from)}至${streetAcross(from + 4)}）`,
        corners: [
          [from, street],
          [from + 4, street],
        ],
      },
      {
        name: `${streetAcross(street)}（${streetAlong(from)}至${streetAlong(from + 4)}）`,
        corners: [
          [street, from],
          [street, from + 4],
        ],
      },
    ]),
  )
  const roads = stretches.map(({ name, corners }, index) => {
    const [[west, south], [east, north]] = corners as [[number, number], [number, number]]
    // Five points at equal steps, both ends included. The length below and the comparison in
    // planLines read the points at 0 and 4 as the ends, so another number of steps means changing
    // those too.
    const waypoints = [0, 0.25, 0.5, 0.75, 1].map((part) =>
      crossing(west + (east - west) * part, south + (north - south) * part),
    )
    // A street between two companies is everybody's.
    const [one, other] = [-1, 1].map((side) => companyAt((west + east) / 2 + side, (south + north) / 2 + side).id)
    // The middle of the stretch has been looked up one block to the southwest and one to the
    // northeast. Equal ids give the road to that company, different ones leave companyId
    // undefined.
    return {
      id: `road${index + 1}`,
      companyId: one === other ? one : undefined,
      name,
      length: distance(waypoints[0]!, waypoints[4]!),
      workLowSpeed1: 5,
      workUpSpeed1: 15,
      workLowSpeed2: 8,
      workUpSpeed2: 25,
      startSpeed: 5,
      endSpeed: 15,
      roadItemFenceRespVOList: [{ waypoints }],
    }
  })
  world.fill('roads', roads, { roadItemId: 'id' })
}

/** A kind of site: its code, the code by which vehicle maps know it, its name, how many there are. */
const siteKinds: [assetExtend: number | undefined, typeCode: string, typeName: string, count: number][] = [
  [4, '6', '加水点', 16],
  [13, '13', '公厕', 36],
  [10, '10', '中转站', 9],
  [12, '12', '垃圾场', 3],
  [8, '8', '停车场', 12],
  [909, '909', '环卫爱心驿站', 12],
  [14, '14', '路灯', 40],
  [101, '101', '雪场', 3],
  [undefined, '5', '排水点', 8],
  [undefined, '0', '作业场地', 3],
  [undefined, '1', '维修场', 3],
]

/** Positions are kept to the tenth of a metre. */
const rounded = ({ lat, lng }: Place): Place => ({ lat: Number(lat.toFixed(6)), lng: Number(lng.toFixed(6)) })

/** Places around the centre, the first of them within reach of it, all beside a street. */
export function scatter(count: number, turn: number): Place[] {
  // Moves a place to the nearest street and then 0.03 blocks off its line.
  const beside = (blocks: number) => Math.round(blocks) + 0.03
  return Array.from({ length: count }, (_, index) => {
    // The square root keeps the places about equally dense instead of crowding the centre: of 36
    // places, index 9 lies at 0.12 + 8 × 0.5 = 4.12 blocks.
    const radius = 0.12 + 8 * Math.sqrt(index / count)
    // Steps of 2.4 radians, close to the golden angle, keep the places from lining up in rays. The
    // turn rotates the whole pattern, so that lists with different turns don't fall on the same
    // spots.
    const [east, north] = [Math.cos, Math.sin].map((part) => radius * part(index * 2.4 + turn)) as [number, number]
    // Odd places are moved beside a street that runs north and south, even ones beside a street
    // that runs east and west.
    return rounded(index % 2 ? crossing(beside(east), north) : crossing(east, beside(north)))
  })
}

/** Vehicles drive around squares of main roads; the stations that are emptied stand along them, five on each. */
export const rounds = [-8, -4, 0, 4].flatMap((south) =>
  [-8, -4, 0, 4].map((west): [east: number, north: number][] => [
    [west, south],
    [west + 4, south],
    [west + 4, south + 4],
    [west, south + 4],
    [west, south],
  ]),
)

/**
 * Two blocks from the first corner is the middle of the square, so the first corner has to be the
 * southwestern one. The whole round counts as that company's, whatever lies along its edges.
 */
const companyOf = (corners: (typeof rounds)[number]) => companyAt(corners[0]![0] + 2, corners[0]![1] + 2)

/**
 * Used for the sites and for the rows of the asset types, which keeps the two joined by the same
 * id.
 */
const typeIdOf = (typeCode: string) => `siteType${typeCode}`

function buildSites(world: World) {
  const staff = world.table('staff').filter(({ postName }) => postName === '保洁员')
  const site = (
    place: Place,
    index: number,
    [assetExtend, typeCode, typeName, count]: (typeof siteKinds)[number],
    { id: companyId }: Row = companyAt(...blocksTo(place)),
  ): Row => {
    // Managers are taken in turn from the cleaners of the company, so it needs at least one. The
    // company is the one at the place unless the caller names another, as the stations do with
    // that of their round.
    const own = staff.filter((person) => person.companyId === companyId)
    const manager = own[index % own.length]!
    const id = `site${typeCode}-${index + 1}`
    // The spread of areaOf brings a companyId of its own, that of the place. The line that sets
    // companyId must stay below it, or shared sites would belong to one company and stations could
    // lose the one of their round.
    return {
      id,
      equipmentNo: `HW${typeCode.padStart(3, '0')}${String(index + 1).padStart(4, '0')}`,
      equipmentName: `${addressOf(place)}${typeName}`,
      equipmentTypeId: typeIdOf(typeCode),
      equipmentTypeName: typeName,
      assetExtend,
      typeCode,
      ...place,
      address: fullAddress(place),
      ...areaOf(place),
      // What the city has only a few of, all companies use.
      companyId: count > 3 ? companyId : undefined,
      status: index % 17 === 16 ? '2' : '1',
      myTfAsset: index % 7 === 6 ? 0 : 1,
      radius: '50',
      collectTransCount: 2,
      receiptFrequencyDay: 1,
      managerId: manager.id,
      managerName: manager.realName,
      managerTel: manager.mobile,
      images: ['photo-1'],
      sanitationTrashList: [
        { id: `${id}-bin`, sanitationId: id, name: '240升', trashSpecType: '2', trashCount: String(2 + (index % 5)) },
      ],
    }
  }
  // The position of a kind in the list serves as its turn, so each kind gets a pattern of its own.
  // The index starts again for each kind, and ids stay distinct through the type code: site13-1,
  // site10-1.
  const scattered = siteKinds.flatMap((kind, turn) =>
    scatter(kind[3], turn).map((place, index) => site(place, index, kind)),
  )
  // Keeps each 32nd place along a round, from an offset that changes with the round: 6 for the
  // first, 15 for the second, 1 for the fourth. They must come out round by round and five at a
  // time, because planLines cuts the list into fives.
  const stations = rounds
    .flatMap((corners, round) =>
      way(corners)
        .filter((_, index) => index % 32 === (round * 9 + 6) % 32)
        .map((place) => ({ place, company: companyOf(corners) })),
    )
    .map(({ place, company }, index) => site(rounded(place), index, [9, '9', '垃圾驿站', 80], company))
  world.fill('sites', [...scattered, ...stations], {
    assetId: 'id',
    sanitationId: 'id',
    name: 'equipmentName',
    assetName: 'equipmentName',
    sanitationName: 'equipmentName',
    assetTypeId: 'equipmentTypeId',
    assetTypeName: 'equipmentTypeName',
    typeName: 'equipmentTypeName',
    assetExtendType: 'assetExtend',
    sanitationType: 'assetExtend',
    assetLat: 'lat',
    assetLng: 'lng',
    assetAddress: 'address',
    // Public toilets are assets, whose fields have names of their own.
    deep: 'radius',
    mountLocInfoLat: 'lat',
    mountLocInfoLng: 'lng',
    mountLocInfo: 'address',
    sanitationStatus: 'status',
    assetInfoImg: 'images',
  })
}

const workNames: Record<string, string> = { 1: '清扫', 2: '洒水', 3: '清洗', 4: '收运' }

/** Every round is a line for each kind of work: with its stretches of road, or with its stations. */
function planLines(world: World) {
  const roads = world.table('roads')
  const stations = world.table('sites').filter(({ assetExtend }) => assetExtend === 9)
  const lines = rounds.flatMap((corners, round) => {
    // Pairs each corner with the one before it. Five corners, the last equal to the first, give
    // the four sides of the square.
    const sides = corners
      .slice(1)
      .map((corner, index) => [corners[index]!, corner].map(([east, north]) => crossing(east, north)))
    // A road is a side when both its ends lie within five metres of the side's ends. The order of
    // the ends doesn't matter, which is needed because two sides of a round run against the
    // direction in which roads are stored.
    const isSide = ({ roadItemFenceRespVOList: [{ waypoints }] }: Row) =>
      sides.some((ends) =>
        [waypoints[0], waypoints[4]].every((point: Place) => ends.some((end) => distance(end, point) < 5)),
      )
    const own = roads.filter(isSide)
    // Each round gives four lines, one for each work. Type 4 lists stations and no roads: round 2
    // takes those at 10 to 14. The others list roads and no stations, while the mileage in
    // kilometres comes from the roads for all four.
    return Object.entries(workNames).map(([workType, work]) => ({
      id: `line${workType}-${round + 1}`,
      companyId: companyOf(corners).id,
      lineName: `${streetAlong(corners[0]![1])}${streetAcross(corners[0]![0])}${work}线`,
      workType,
      lineType: 1,
      enableStatus: 1,
      workMileage: sum(own, 'length') / 1000,
      corners,
      roadSectionIds: workType === '4' ? '' : own.map(({ id }) => id).join(),
      pointIds:
        workType === '4'
          ? stations
              .slice(round * 5, round * 5 + 5)
              .map(({ id }) => id)
              .join()
          : '',
    }))
  })
  world.fill('lines', lines, { lineId: 'id' })
}

/**
 * Everybody gets the grids they clean or look after, a badge and a superior; whoever has none works in the middle of their
 * company's.
 */
export function equipStaff(world: World, people = world.every('staff')) {
  const [staff, grids] = [world.every('staff'), world.every('grids')]
  const manager = personOf(world, 'manager')
  for (const person of people) {
    // Looks the person up in the whole staff even when only some people are passed, so badge
    // numbers don't depend on the selection. It compares objects, so people must be the rows
    // themselves, not copies.
    const index = staff.indexOf(person)
    // The position in companies is the id less one, so that list must stay in the order of the
    // ids, starting at 1.
    const middle = crossing(...companies[person.companyId - 1]!.middle)
    const fromMiddle = ({ gpsFence }: Row) => distance(gpsFence[0], middle)
    const own = grids.filter(({ baoJieId, zhuGuanId }) => [baoJieId, zhuGuanId].includes(person.id))
    const all = grids.filter(({ companyId }) => companyId === person.companyId)
    // The manager gets all grids of the company, others their own, and whoever has none gets one
    // picked for the middle. The order matters later: the first grid decides a cleaner's superior
    // and the address, which is why the sorting for shifts is done on a copy.
    const ownGrids = person === manager ? all : own.length ? own : [gridAt(all, middle)]
    // A shift keeps to the grids nearest to the middle.
    const shiftGrids = [...ownGrids].sort((one, other) => fromMiddle(one) - fromMiddle(other)).slice(0, 2)
    // A cleaner answers to the supervisor of the first grid, a driver to the head of drivers in
    // the same company. If neither is found it is the manager, who is given no superior at all.
    const superior =
      staff.find(({ id }) => person.postName === '保洁员' && id === ownGrids[0]!.zhuGuanId) ??
      staff.find(
        ({ postName, companyId }) =>
          person.postName === '驾驶员' && postName === '车队长' && companyId === person.companyId,
      ) ??
      manager
    const idsOf = (rows: Row[]) => rows.map(({ id }) => id).join()
    const birthDay = person.birthDate.replace(/-/g, '')
    // Each sixth person goes without a badge, and hasEquipment and assetCount follow from the
    // empty string. Index 5 has none, index 6 has GP100007.
    const badge = index % 6 === 5 ? '' : `GP${100_001 + index}`
    Object.assign(person, {
      gridIds: idsOf(ownGrids),
      gridNames: ownGrids.map(({ gridName }) => gridName),
      lastScheduleGridIds: idsOf(shiftGrids),
      lastScheduleSanitationIds: '',
      workTypes: String((index % 5) + 1),
      elecWorkCard: badge,
      hasEquipment: badge !== '',
      assetCount: badge ? 1 : 0,
      cardNo: `361022${birthDay}${String(index).padStart(2, '0')}${person.sex}X`,
      age: dayjs().diff(person.birthDate, 'year'),
      address: fullAddress(ownGrids[0]!.gpsFence[0]),
      ...(person !== manager && { lederUserId: superior.id, lederUserName: superior.realName }),
    })
  }
}

/** Every vehicle has a terminal and its usual line; some have two to choose from, and those that stand idle none. */
function equipCars(world: World) {
  // Translates a vehicle's typeNum into the workType of the lines. A typeNum that is missing here
  // would match no line and make the reading of corners below fail.
  const works: Record<number, string> = { 27: '1', 28: '2', 29: '4', 30: '3', 31: '1' }
  for (const [index, car] of world.table('cars').entries()) {
    const workTypes = works[car.typeNum]!
    const own = world.table('lines').filter((line) => line.workType === workTypes && line.companyId === car.companyId)
    // A working vehicle whose index ends in 7 keeps two lines, other working ones keep the first,
    // and a carStatus other than 1 keeps none.
    const lines = [own[index % own.length]!, own[(index + 5) % own.length]!].slice(
      0,
      car.carStatus !== 1 ? 0 : index % 10 === 7 ? 2 : 1,
    )
    // Corners are set for idle vehicles too, taken from the line they would have had. Each company
    // therefore needs at least one line for the work of each of its vehicles.
    Object.assign(car, {
      workTypes,
      deviceNum: `GPS${index + 1}`,
      equipmentNo: `GPS${index + 1}`,
      lineId: lines[0]?.id ?? '',
      lineName: lines[0]?.lineName ?? '',
      lines: lines.map(({ id, lineName, workMileage }) => ({ lineId: id, lineName, workMileage })),
      corners: (lines[0] ?? own[index % own.length]!).corners,
    })
  }
}

const supplierKinds: [supplierType: number, names: string][] = [
  [
    1,
    '顺达汽修厂 宏远重卡维修中心 安捷轮胎服务部 通达汽车电器行 鑫源液压维修部 永顺汽修厂 恒力专用车服务站 诚信钣金喷漆 华泰汽车维修 远航柴油机维修 利民汽修 金盾制动维修',
  ],
  [4, '城北加油站 滨江路加油站 人民路加油站 环城东路加油站 工业大道加油站 中心大道加油站'],
  [6, '东城机动车检测站 西城机动车检测站 滨江机动车检测站'],
  [7, '北郊雪场运营公司 南江雪场运营公司'],
]

function nameSuppliers(world: World) {
  const suppliers = supplierKinds.flatMap(([supplierType, names], turn) => {
    const list = names.split(' ')
    // Sites use whole numbers as turns, so the added half gives the suppliers a different pattern
    // from theirs.
    const places = scatter(list.length, turn + 0.5)
    return list.map((supplierName, index) => ({
      supplierName,
      supplierType,
      ...places[index]!,
      address: fullAddress(places[index]!),
      images: ['photo-1'],
    }))
  })
  // Ids are given after the kinds have been joined into one list, so the numbers run on from one
  // kind to the next and don't repeat.
  world.fill(
    'suppliers',
    suppliers.map((supplier, index) => ({ id: `supplier${index + 1}`, ...supplier })),
  )
}

/**
 * Keep the order of the calls: points and roads come after the grids, lines need both roads and
 * sites, staff look up their grids, and vehicles choose from the lines. The staff, the cars and
 * the captain must be in the world before this starts.
 */
export function settle(world: World) {
  world.fill('areas', areas)
  world.fill('shifts', shifts, {
    durationId: 'id',
    classesName: 'name',
    classesPeriod: 'period',
    durationName: 'name',
    durationShortName: 'name',
    durationItemDesc: 'period',
  })
  drawGrids(world)
  markPoints(world)
  paveRoads(world)
  buildSites(world)
  planLines(world)
  nameSuppliers(world)
  equipStaff(world)
  equipCars(world)
  // Each type carries 3 beside its own code. That shared number is the default of the route
  // listByExtend, which then returns all types of sites; a code of its own narrows the answer.
  const types = siteKinds.map(([assetExtend, typeCode, typeName]) => ({
    typeCode,
    typeName,
    assetExtend: [3, assetExtend],
  }))
  // The type of the stations is added by hand because siteKinds doesn't list it; those sites come
  // from the rounds. The types hang below the one root named sites.
  world.fill('asset types', [
    { id: 'sites', parentId: '', typeName: '环卫设施' },
    ...[{ typeCode: '9', typeName: '垃圾驿站', assetExtend: [3, 9] }, ...types].map((type) => ({
      id: typeIdOf(type.typeCode),
      parentId: 'sites',
      ...type,
    })),
  ])
}

/** The middle of what a company cleans. */
export const middleOfCompany = (world: World) =>
  middleOf(world.table('grids').flatMap(({ gpsFence }) => gpsFence as Place[]))

/** The grids that somebody cleans or looks after. In a company where they have none they see to all of them. */
export function ownGrids(world: World, staffId: unknown): Row[] {
  // Relies on the gridIds that equipStaff wrote. The result keeps the order of the table, not that
  // of the ids.
  const grids = world.table('grids')
  const ids = listOf(world.find('staff', staffId)?.gridIds)
  const own = grids.filter(({ id }) => ids.includes(id))
  return own.length ? own : grids
}

/** The grids that are named, those of a person, or all. */
const chosenGrids = ({ world, params }: Call): Row[] =>
  listOf(params.gridIds).length ? world.some('grids', params.gridIds) : ownGrids(world, params.staffId)

/** A department has the grids that its people clean or look after. */
export const gridsOfDepartment: Search = {
  ignore: ['deptId', 'status'],
  // Without a deptId each grid passes. Otherwise it is enough that the cleaner or the supervisor
  // belongs to the department or one below it, whereas the deptId in the row is only the
  // cleaner's.
  where: ({ baoJieId, zhuGuanId }, { world, params: { deptId } }) =>
    !deptId ||
    world.some('staff', [baoJieId, zhuGuanId]).some((person) => departmentsBelow(deptId).includes(person.deptId)),
}

/**
 * Each key is a method and a path, each value the handler that gets the call. The search by parent
 * first checks that parentId isn't empty, or an empty id would return the provinces. The filter by
 * assetExtend compares text, so the number 3 and the word from a query give the same rows.
 */
export const placeRoutes: Routes = {
  'GET /admin-api/system/dept/list-all-simple': ({ world }) =>
    world.table('departments').map(({ deptId, deptName, parentId }) => ({ id: deptId, name: deptName, parentId })),
  'GET /admin-api/system/post/list-all-simple': () => posts,
  'GET /admin-api/master/area/getProvinceList': () => areas.filter(({ areaLevel }) => areaLevel === 1),
  'GET /admin-api/master/area/getAreaListByParentId': ({ params }) =>
    areas.filter(({ parentId }) => parentId && parentId === params.id),

  // A company's maps begin in the middle of what it cleans.
  'GET /admin-api/system/company/card/get': ({ world }) => middleOfCompany(world),
  'GET /admin-api/master/grid/page': page('grids', gridsOfDepartment),
  'GET /admin-api/master/grid/list-all-simple': ({ world }) => [...world.table('quarters'), ...world.table('grids')],
  'GET /app-api/app-master/grid/getGridByUserId': (call) =>
    chosenGrids(call).filter(({ gridName }) => gridName.includes(call.params.gridName ?? '')),
  'POST /app-api/app-master/grid/select-grid': chosenGrids,
  'POST /app-api/app-master/grid/select-grid-fence': (call) =>
    chosenGrids(call).map(({ gridId, gpsFence }) => ({ gridId, gpsFence })),

  // Only stations are emptied by the lines of vehicles.
  'GET /admin-api/master/sanitation/line-page': page('sites', { where: ({ assetExtend }) => assetExtend === 9 }),

  'GET /admin-api/master/road-item/list': all('roads'),
  'GET /admin-api/master/road-item/list-bigscreen': all('roads'),
  'GET /admin-api/master/road-item/page': page('roads'),
  'GET /admin-api/master/road-item/get': get('roads'),

  'GET /admin-api/car/classes-setup/page': page('shifts'),
  'GET /admin-api/personwork/work-duration/list': all('shifts'),
  'GET /admin-api/personwork/work-duration/durationItemList': all('shifts'),

  'GET /admin-api/master/asset-type/list': all('asset types'),
  'GET /admin-api/master/asset-type/listByExtend': ({ world, params: { assetExtend = 3 } }) =>
    world.table('asset types').filter((type) => listOf(type.assetExtend).includes(String(assetExtend))),
}
