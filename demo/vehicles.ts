/*
 * Makes up the fleet of the demo platform with its asset types and alarms, and answers the lists
 * and details of cars. Nearly everything about a car follows from its running number, so the fleet
 * comes out alike each time. `park` needs the drivers and leaders beforehand, because a car takes
 * its company and department from whoever drives it. Alarms come last, since they are drawn from
 * the cars in use, the same selection that other areas can ask for.
 */
import { all, get, page } from './engine.ts'
import { captainOf, personOf, staffOf, toldOf } from './people.ts'
import { after, date, day, minute, past } from './times.ts'
import type { Row, Routes, World } from './world.ts'

/**
 * The order counts: `park` takes the kind at number % 5, so car 1 is of kind 28 and car 5 of kind
 * 27. Another entry would change the kind of most cars.
 */
const carTypes = [
  { typeName: '扫路车', typeNum: 27, vehicelFunction: '道路清扫', specCode: 'DXA5180TSL' },
  { typeName: '洒水车', typeNum: 28, vehicelFunction: '道路洒水', specCode: 'DXA5160GSS' },
  { typeName: '压缩式垃圾车', typeNum: 29, vehicelFunction: '垃圾收运', specCode: 'DXA5250ZYS' },
  { typeName: '清洗车', typeNum: 30, vehicelFunction: '路面清洗', specCode: 'DXA5182GQX' },
  { typeName: '电动保洁车', typeNum: 31, vehicelFunction: '快速保洁', specCode: 'DXA5021TYH' },
]

/**
 * Two levels, tied by `parentId`. The ids of the vehicle kinds are their numbers as texts, which
 * is what `assetTypeId` of a car holds.
 */
const assetTypes = [
  { id: 'cars', typeName: '车辆' },
  ...carTypes.map(({ typeNum, typeName }) => ({
    id: String(typeNum),
    parentId: 'cars',
    typeName,
    typeCode: String(typeNum),
    assetExtend: [1],
  })),
  { id: 'tools', typeName: '工器具' },
  { id: 'blower', parentId: 'tools', typeName: '吹风机' },
  { id: 'washer', parentId: 'tools', typeName: '高压清洗机' },
  { id: 'office', typeName: '办公设备' },
]

/** Some vehicles have stood idle for months. */
export const carsInUse = (world: World) => world.table('cars').filter(({ carStatus }) => carStatus === 1)

/** Whoever leads has vehicles too: one that needs fuel, and an electric one. */
const leaders: Record<number, string> = { 24: 'captain', 25: 'captain', 27: 'manager', 29: 'manager' }

export function park(world: World) {
  world.fill('asset types', assetTypes)
  const drivers = staffOf(world, '驾驶员')
  const cars: Row[] = []
  for (let number = 1; number <= 50; number++) {
    const type = carTypes[number % carTypes.length]!
    // The last drivers belong to a company that came later, and so do their vehicles.
    const usual = number > 42 ? drivers[21 + (Math.ceil(number / 2) % 4)]! : drivers[number % 21]!
    // Up to car 42 each usual driver comes round twice: cars 1 and 22 both fall to index 1. After
    // that neighbours share one: 43 and 44 both get 21 + 22 % 4 = 23, so at least 25 drivers are
    // needed. A leader named for the number goes before either.
    const driver = leaders[number] ? personOf(world, leaders[number]) : usual
    const captain = captainOf(world, driver.companyId)
    // This meets cars 9, 22, 35 and 48, idle for 199 days in the first case and 628 in the last.
    // `carStatus` follows from it.
    const idleSince = number % 13 === 9 ? date(-(100 + 11 * number) * day) : undefined
    // The planning of shifts cuts off the first three characters to get the number, so the prefix
    // has to keep its length.
    const id = `car${number}`
    cars.push({
      id,
      assetId: id,
      carNo: `东A·${10000 + number * 3}`,
      name: `${type.typeName}${number}号`,
      shortName: `${number}号车`,
      code: `ZC${String(number).padStart(5, '0')}`,
      snCode: `LGAX${String(7_300_000 + number * 977)}`,
      vin: `YC6J${20_000 + number}`,
      powerType: number % 5 === 4 ? 2 : 1,
      carUseType: number % 5 === 1 ? 2 : 1,
      carStatus: idleSince ? 2 : 1,
      idleSince,
      fileReadyFlag: 1,
      purTime: date(-(((number * 37) % 50) + 2) * 45 * day),
      fullOil: 200,
      waterCapacity: type.typeNum === 28 ? 9000 : 1500,
      companyId: driver.companyId,
      deptId: driver.deptId,
      driverId: driver.id,
      deviceCount: 3,
      picIds: ['icon-truck-13B97D'],
      userName: captain.realName,
      assetType: { typeName: type.typeName },
      assetTypeId: String(type.typeNum),
      modelId: `model${type.typeNum}`,
      ...type,
    })
  }
  // `driverUserId` is the stored `driverId` under a second name, for reading and writing. The
  // details of the driver are looked up at each reading, so they follow when a car changes hands.
  world.fill('cars', cars, {
    driverUserId: 'driverId',
    driverUserName: toldOf(world, 'driverId', 'realName'),
    driverPhone: toldOf(world, 'driverId', 'mobile'),
    driverUserTel: toldOf(world, 'driverId', 'mobile'),
    empUserId: toldOf(world, 'driverId', ({ id, realName: name }) => JSON.stringify({ id, name })),
    belongStaffId: toldOf(world, 'driverId', ({ id, realName: name, mobile }) => JSON.stringify({ id, name, mobile })),
  })

  for (const [number, beginTime] of past(60, 47 * minute, 'day').entries()) {
    // Idle cars raise no alarms. The draw uses the world's own repeatable numbers, so a further
    // draw before this one would change which cars are met.
    const car = world.pick(carsInUse(world))
    // Driver and plate are copied, so an alarm keeps the driver of its time even if the car gets
    // another one later.
    world.table('car alarms').push({
      id: `alarm${number}`,
      assetId: car.id,
      carNo: car.carNo,
      assetTypeId: car.assetTypeId,
      assetTypeName: car.typeName,
      alarmType: String((number % 8) + 1),
      beginTime,
      endTime: after(beginTime, 6.2 * minute),
      driverId: car.driverId,
      driverName: car.driverUserName,
      driverPhone: car.driverPhone,
    })
  }
}

/** Lists of cars ask for a plate, a kind, or the cars of one person. */
const cars = { text: { carNo: ['carNo'] }, ignore: ['queryType', 'queryUserId', 'key', 'userId'] }
const ofUser = (row: Row, { params }: { params: Row }) => {
  // Without a person all cars pass. An empty `queryUserId` still goes before `userId` and so also
  // lets all pass.
  const person = params.queryUserId ?? params.userId
  return !person || row.driverId === person
}

export const vehicleRoutes: Routes = {
  'GET /app-api/app-asset/info/car-app-page': page('cars', { ...cars, where: ofUser }),
  'GET /admin-api/asset/info/car-page': page('cars', cars),
  'GET /app-api/app-asset/info/car-list': all('cars', { ...cars, where: ofUser }),
  'GET /app-api/app-asset/info/car-list-oil-register': all('cars', { ...cars, where: ofUser }),
  'GET /app-api/app-asset/info/carAssetDetail': get('cars'),
}
