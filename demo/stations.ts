/*
 * Keeps what drivers confirm at stations and snow fields, and counts it per site. A Work value
 * names the table, the kind of site and the fields of one sort of confirmation, so the same
 * functions fill, search, count and page all three sorts. A request goes from records or detail
 * through visitsAt to the search, and for lists on to countsOf. The three Work constants are
 * compared by identity, so they have to be passed on as they are and not copied.
 */
import { create, page, search, update } from './engine.ts'
import { personOf, staffOf, withAccount } from './people.ts'
import { crewOf } from './registers.ts'
import type { Table } from './tables.ts'
import { after, between, date, minute, past } from './times.ts'
import { carsInUse } from './vehicles.ts'
import type { Call, Handler, Row, Routes, World } from './world.ts'

/** Something that drivers confirm at a kind of site, and the fields that say where and when. */
interface Work {
  table: Table
  /**
   * Compared with assetExtend of a site, which decides where this work can be done.
   */
  kind: number
  /**
   * The field in the table that holds the id of the site, used by visitsAt as the name of the
   * search parameter.
   */
  site: string
  /**
   * Requests name the time cleanTime or transportTime; visitsAt passes it on under this name,
   * which is how loads are searched by clearDate.
   */
  time: string
}
const collections: Work = { table: 'collections', kind: 9, site: 'stationId', time: 'cleanTime' }
const transfers: Work = { table: 'transfers', kind: 10, site: 'stationId', time: 'transportTime' }
/** Drivers also register them without standing there. */
const loads: Work = { table: 'loads', kind: 12, site: 'rubbishStationId', time: 'clearDate' }

const sitesOf = (world: World, kind: number) => world.table('sites').filter(({ assetExtend }) => assetExtend === kind)

/** Who is out with a vehicle. */
const bindingOf = (world: World, car: Row, index: number) => ({
  ...crewOf(car),
  assistUserIds: staffOf(world, '保洁员')
    .filter(({ companyId }) => companyId === car.companyId)
    .slice(index % 5, (index % 5) + (index % 3))
    .map(({ id, realName }) => ({ id, realName })),
})

export function fillStations(world: World) {
  // The same typeNum that the statistics treat as collecting vehicles.
  const cars = carsInUse(world).filter(({ typeNum }) => typeNum === 29)
  // Fills one table with past records and registers how later ones are made, both through
  // recordsAt, so they look alike.
  const confirm = ({ table, kind, time }: Work, count: number, every: number, more: (index: number) => Row) => {
    const sites = sitesOf(world, kind)
    // The id is made of the table and the moment, so one moment yields the same id however often
    // it is worked out.
    const recordsAt = (moments: string[]) =>
      moments.map((moment, index) => {
        const car = cars[index % cars.length]!
        const own = sites.filter(({ companyId }) => companyId === car.companyId)
        // Steps of 7 through at most 12 sites scatter the visits: with 12 sites, indexes 0, 1 and
        // 2 give sites 0, 7 and 2. A company that has such a vehicle needs at least one site of
        // the kind, or there is nothing to take the id from.
        const { id, equipmentName } = own[(index * 7) % Math.min(12, own.length)]!
        return {
          id: `${table}-${moment}`,
          ...bindingOf(world, car, index),
          stationId: id,
          stationName: equipmentName,
          [time]: moment,
          createTime: moment,
          ...more(index),
        }
      })
    const recent = past(count, every, 'day', cars.length)
    world.fill(table, recordsAt(recent))
    // pop shortens the list, so it must come after the records were made from it. The day of the
    // popped moment, without its time, is where later records start.
    world.tellLater(table, recent.pop()!.slice(0, 10), (from, until) => recordsAt(between(from, until, every)))
  }
  // Every sixth record gets status 2: index 5, 11 and so on.
  confirm(collections, 120, 25 * minute, (index) => ({ cleanStatus: index % 6 === 5 ? 2 : 1 }))
  // Alternates between 1 and 2, which countsOf tells apart as in and out.
  confirm(transfers, 60, 50 * minute, (index) => ({ transportStatus: (index % 2) + 1 }))

  const driver = personOf(world, 'driver')
  // The driver's account must be assigned to one of these trucks, since the binding is built from
  // it.
  const truck = cars.find(({ driverId }) => driverId === driver.id)!
  // Index 1 makes bindingOf take slice(1, 2) of the cleaners in the truck's company, so one helper
  // at most goes along.
  world.fill('bindings', [{ id: 'binding1', type: '1', outTime: date(), ...bindingOf(world, truck, 1) }])

  const [fields, all] = [sitesOf(world, 101), carsInUse(world)]
  // Whoever can sign in has been at the first field today, and one of them still stands there.
  const own = withAccount(world)
    .map(({ id }) => all.find(({ driverId }) => driverId === id)!)
    .reverse()
  const visits = past(24, 140 * minute, 'day', 2 * own.length).map((inTime, index) => {
    // Even visits go through the vehicles of those with an account, odd ones through all vehicles.
    // Index 2 takes own[1], index 3 takes all[15 % all.length].
    const car = index % 2 ? all[(index * 5) % all.length]! : own[(index / 2) % own.length]!
    // Even visits stay at the first field; odd ones move on, index 3 to field 3 % fields.length.
    const field = fields[index % 2 ? index % fields.length : 0]!
    // Index 0 is the vehicle still standing there: no outTime, weight 0 and no pictures of
    // leaving. The others leave after 35 minutes with a weight from 6 to 8; index 3 has 7.5.
    return {
      id: `snow${index + 1}`,
      stationName: field.equipmentName,
      stationAddress: field.address,
      assetId: car.id,
      carNo: car.carNo,
      assetTypeName: car.typeName,
      totalQuality: 12.5,
      driveName: car.driverUserName,
      supplierName: world.table('suppliers').find(({ supplierType }) => supplierType === 7)!.supplierName,
      createTime: inTime,
      inTime,
      outTime: index ? after(inTime, 35 * minute) : undefined,
      weight: index ? 6 + (index % 5) / 2 : 0,
      weightStatus: String((index % 3) + 1),
      fileInIds: ['photo-1', 'photo-2'],
      fileOutIds: index ? ['photo-3'] : [],
    }
  })
  world.fill('snow visits', visits)
}

/** What was confirmed at a site in the time that a request names. */
const visitsAt = ({ table, site, time }: Work, siteId: unknown, call: Call): Row[] =>
  search(
    table,
    {},
    {
      ...call,
      params: { [site]: siteId, [time]: call.params.cleanTime ?? call.params.transportTime },
    },
  )

const countsOf = (work: Work, visits: Row[]): Record<string, number> => {
  // Collections and loads have no direction, so the number of visits is enough.
  if (work !== transfers) return { collectCount: visits.length }
  // Whatever is not 1 counts as out: statuses 1, 2, 1 give 2 in and 1 out.
  const traInCount = visits.filter(({ transportStatus }) => transportStatus === 1).length
  return { traInCount, traOutCount: visits.length - traInCount }
}

/** Where something was confirmed last comes first; "6" asks for more than five. */
const records =
  (work: Work): Handler =>
  (call) => {
    // The rest of the parameters may hold more than counts, such as the time; fits only looks up
    // the names that countsOf returns.
    const { equipmentName = '', pageNo, pageSize, ...wanted } = call.params
    // A missing or empty value lets any count through, while '0' is a text with content and asks
    // for sites without visits.
    const fits = ([name, count]: [string, number]) =>
      !wanted[name] || (wanted[name] === '6' ? count > 5 : count === Number(wanted[name]))
    // visits[0] is taken as the latest, so this relies on the order in which search returns rows.
    // A site without visits gets an empty last, which sorts behind any time, and it stays in the
    // list with counts of 0.
    const stations = sitesOf(call.world, work.kind)
      .filter((site) => site.equipmentName.includes(equipmentName))
      .map((site) => ({ site, visits: visitsAt(work, site.id, call) }))
      .map(({ site, visits }) => ({ last: visits[0]?.createTime ?? '', counts: countsOf(work, visits), site }))
      .filter(({ counts }) => Object.entries(counts).every(fits))
      .sort((one, other) => other.last.localeCompare(one.last))
      .map(({ site, counts }) => ({ ...site, ...counts }))
    // The total is taken before the page is cut. Pages start at 1: page 2 with 10 rows is
    // slice(10, 20).
    return { list: stations.slice((pageNo - 1) * pageSize, pageNo * pageSize), total: stations.length }
  }

/**
 * Only transfers use the key transport; loads share cleanList with collections.
 */
const detail =
  (work: Work): Handler =>
  (call) => ({
    ...call.world.get('sites', call.params.id),
    [work === transfers ? 'transport' : 'cleanList']: visitsAt(work, call.params.id, call),
  })

export const stationRoutes: Routes = {
  'GET /admin-api/car/out-binding/tfBindingInfo': (call) => search('bindings', {}, call)[0],
  'POST /admin-api/car/out-binding/create': create('bindings'),
  'PUT /admin-api/car/out-binding/update': update('bindings'),
  'GET /admin-api/asset/info/carLedger-page': page('cars'),

  'POST /admin-api/car/clean-point-confirm/create': create(collections.table),
  'GET /admin-api/car/clean-point-confirm/record-page': records(collections),
  'GET /admin-api/car/clean-point-confirm/record-detail': detail(collections),
  'POST /admin-api/car/transport-confirm/create': create(transfers.table),
  'GET /admin-api/car/transport-confirm/record-page': records(transfers),
  'GET /admin-api/car/transport-confirm/record-detail': detail(transfers),
  'GET /admin-api/car/clear-register/record-page': records(loads),
  'GET /admin-api/car/clear-register/record-detail': detail(loads),

  'GET /admin-api/car/snow-park-in-out/page': page('snow visits', { time: 'inTime' }),
  'POST /app-api/car/snow-park-regist/create'({ world, params }) {
    const { driveName, supplierName } = params
    // supplierName is left as it was when none is sent, but driveName is written in any case.
    Object.assign(world.get('snow visits', params.parkInOutId), { driveName, ...(supplierName && { supplierName }) })
    // What was sent is also kept as a row of its own, beside the changed visit.
    return world.add('snow entries', params).id
  },
}
