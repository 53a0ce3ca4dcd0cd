/*
 * Serves the sanitation sites and the suppliers, and derives the fields that a site takes from
 * other records. `equipToilets` works on a world while it is being filled and needs its sites and
 * staff to be there. Creating and updating a site both end in `complete`, which writes the derived
 * fields onto the stored record and returns its id as the answer.
 */
import { allAroundThePhone } from './at-the-phone.ts'
import type { Place } from './city.ts'
import { all, create, get, page, update } from './engine.ts'
import { nearest } from './places.ts'
import { listOf, type Call, type Handler, type Row, type World } from './world.ts'

/** The cleaner and the manager of a toilet are kept as references. */
const reference = ({ id, realName: name }: Row) => JSON.stringify({ name, id })

export function equipToilets(world: World) {
  const toilets = world.table('sites').filter(({ assetExtend }) => assetExtend === 13)
  for (const [index, toilet] of toilets.entries()) {
    const cleaner = reference(world.get('staff', toilet.managerId))
    // The remainders spread the kinds evenly: the first toilet gets `1`, `4` and `6`, the fourth
    // `1`, `4` and `9`. One person serves as both cleaner and manager.
    Object.assign(toilet, {
      toiletsType: String((index % 3) + 1),
      field2: String(4 + (index % 3)),
      field3: String(6 + (index % 4)),
      field4: '1',
      field5: '1',
      district: [toilet.proviceId, toilet.cityId, toilet.countyId, toilet.townId, toilet.villageId],
      empUserId: cleaner,
      managerUserId: cleaner,
      field7: [],
      fromId: '6',
    })
  }
}

/** What a stored site owes to its type and its areas. */
function complete({ world }: Call, site: Row) {
  const { typeName, typeCode, assetExtend } = world.get('asset types', site.equipmentTypeId)
  // A type may carry several codes, and the first one other than 3 counts: 3 and 13 give 13. The
  // conversion to numbers matters, as `equipToilets` compares strictly with 13.
  const kind = listOf(assetExtend)
    .map(Number)
    .find((code) => code !== 3)
  const names = world.some('areas', site.district).map(({ areaName }) => areaName as string)
  // Names are assigned by position, so the areas must run from province down to village. Town and
  // village may be missing and are then blank.
  const [proviceName, cityName, countyName, townName = '', villageName = ''] = names
  // If no area is found, nothing is spread, and names the site already has stay.
  const areas = names.length ? { proviceName, cityName, countyName, townName, villageName } : {}
  Object.assign(site, { equipmentTypeName: typeName, typeCode, assetExtend: kind, ...areas })
  for (const field of ['lat', 'lng']) site[field] = Number(site[field])
  return site.id as unknown
}

const createSite: Handler = (call) => {
  // The empty record comes first because the equipment number is built from its id: 42 gives
  // `HW0000042`.
  const site = call.world.add('sites', {})
  const equipmentNo = `HW${String(site.id).padStart(7, '0')}`
  // `id` and `equipmentNo` stand after the params, so a request cannot overwrite them.
  return complete(call, Object.assign(site, { ...call.params, id: site.id, equipmentNo }))
}
const updateSite: Handler = (call) => {
  // The update has to come first, since `complete` works from the type and the areas in the stored
  // record.
  update('sites')(call)
  return complete(call, call.world.get('sites', call.params.id))
}

export const siteRoutes = allAroundThePhone({
  'GET /admin-api/master/sanitation/page': page('sites'),
  'GET /admin-api/master/sanitation/getSanitationListWithDistance': ({ world, params }) => ({
    distanceConfig: 100,
    sanitationList: nearest(
      world.table('sites').filter(({ assetExtend }) => String(assetExtend) === String(params.assetExtend)) as (Row &
        Place)[],
      params,
    ),
  }),
  'GET /admin-api/master/sanitation/getSanitationVO': get('sites'),
  'POST /admin-api/master/sanitation/create': createSite,
  'PUT /admin-api/master/sanitation/update': updateSite,
  'PUT /app-api/app-master/sanitation/updateSanitationGpsInfo': updateSite,
  'GET /admin-api/asset/sanitation/toilets/get': get('sites'),
  'POST /admin-api/asset/sanitation/toilets/create': createSite,
  'PUT /admin-api/asset/sanitation/toilets/update': updateSite,

  'GET /admin-api/master/supplier/page': page('suppliers'),
  'GET /admin-api/master/supplier/findSupplierByNameList': all('suppliers'),
  'GET /admin-api/master/supplier/get': get('suppliers'),
  'POST /admin-api/master/supplier/create': create('suppliers', ({ world }) => ({ id: world.nextId() })),
  'PUT /admin-api/master/supplier/update': update('suppliers'),
})
