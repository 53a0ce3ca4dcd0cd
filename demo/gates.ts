/*
 * Turns sites into gates and invents the vehicles that passed them, then answers the requests
 * about both. fillGates reads the sites and the cars in use, so those have to be in the world
 * before it runs. Its visits fill the passages, and a few of them are copied as remote openings.
 * The route that opens a gate shapes its entry with the same record function, so filled and added
 * rows look alike in both lists.
 */
import { page, pageOf, search } from './engine.ts'
import { companies } from './organisation.ts'
import { minute, past, time } from './times.ts'
import { carsInUse } from './vehicles.ts'
import type { Row, Routes, World } from './world.ts'

const guarded = ['10', '12', '8']
/**
 * Name and inOutType both follow index % 3, so the order here fixes the meaning: 1 is out, 2 is
 * in, 3 is both ways.
 */
const ways = ['出口', '进口', '进出口']

export function fillGates(world: World) {
  const sites = world.table('sites').filter(({ typeCode }) => guarded.includes(typeCode))
  const gates = sites.slice(0, 14).map((site, index) => ({
    id: `gate${index + 1}`,
    gateCode: `DZ${String(index + 1).padStart(3, '0')}`,
    gateName: `${site.equipmentName}${ways[index % 3]}道闸`,
    inOutType: (index % 3) + 1,
    // Older gates know only the name of their facility.
    stationName: index % 2 ? site.equipmentName : JSON.stringify({ id: site.id, name: site.equipmentName }),
    equipmentName: site.equipmentName,
    equipmentTypeId: site.equipmentTypeId,
    companyId: site.companyId,
    companyName: companies.find(({ id }) => id === site.companyId)?.name,
    addr: site.address,
    useState: index % 7 === 6 ? 0 : 1,
    hasCamera: index % 4 !== 3,
  }))
  world.fill('gates', gates, { assetId: 'id' })

  const cars = carsInUse(world)
  const visits = past(80, 35 * minute, 'day', gates.length).map((triggerDate, index) => {
    // With 14 gates a step of three reaches each one before any repeats: 0, 3, 6, 9, 12, 1 and so
    // on.
    const gate = gates[(index * 3) % gates.length]!
    const own = cars.filter(({ companyId }) => !gate.companyId || companyId === gate.companyId)
    // Every fifth visit has no known car. An empty own list ends the same way, since index % 0 is
    // NaN and finds nothing.
    const car = index % 5 === 4 ? undefined : own[(index * 3) % own.length]
    return record(gate, {
      id: `passage${index + 1}`,
      carNo: car?.carNo ?? (index % 10 === 9 ? '' : `东A·8${String(index).padStart(4, '0')}`),
      car,
      triggerDate,
      operateState: index % 9 === 8 ? 0 : 1,
      gateTriggerName: '车牌识别',
    })
  })
  world.fill('gate passages', visits)
  // Copies the visits at index 1, 9, 17 and so on, leaving the trigger name of the passages
  // untouched.
  world.fill(
    'gate openings',
    visits.filter((_, index) => index % 8 === 1).map((visit) => ({ ...visit, gateTriggerName: '手机开闸' })),
  )
}

/** What is written down when a vehicle comes to a gate. */
function record(gate: Row, { car, ...visit }: Row): Row {
  // The visit is spread last, so a driver typed in by the caller replaces the one of the car. The
  // car itself is taken out and leaves only driver, phone and the ftSysCar flag.
  const { gateCode, gateName, inOutType, equipmentName, equipmentTypeId, companyId, companyName } = gate
  return {
    gateCode,
    gateName,
    inOutType,
    equipmentName,
    equipmentTypeId,
    companyId,
    companyName,
    driverName: car?.driverUserName,
    phone: car?.driverPhone,
    ftSysCar: car ? 1 : 0,
    imagePath: 'photo-2',
    ...visit,
  }
}

export const gateRoutes: Routes = {
  'GET /admin-api/master/sanitation/findTypeByExtend': ({ world }) =>
    world.table('asset types').filter(({ typeCode }) => guarded.includes(typeCode)),
  'POST /admin-api/asset/gate/findGateAndEzvizDeviceList'(call) {
    const { address, params } = call
    const isWanted = ({ gateCode }: Row) => !params.assectId || gateCode === params.assectId
    // Spreading a false hasCamera adds nothing, so gates such as DZ004 go out without
    // ysyDeviceDTO.
    const show = ({ hasCamera, id: assetId, ...gate }: Row): Row => ({
      ...gate,
      assetId,
      ...(hasCamera && {
        ysyDeviceDTO: { accessToken: 'at.demo', liveAddress: `${address}/server-video/live/clip.mp4` },
      }),
    })
    return pageOf(search('gates', { ignore: ['assectId'], where: isWanted, show }, call), params)
  },
  // Half of the gates have just read a plate.
  'GET /admin-api/asset/gate/getDeviceCarNo'({ world, params }) {
    const { gateCode } = world.get('gates', params.assetId)
    // DZ003 gives 3, which is odd, so the car at index 3 is read; DZ004 gives null.
    return Number(gateCode.slice(2)) % 2 ? world.table('cars')[Number(gateCode.slice(2))]!.carNo : null
  },
  'GET /admin-api/asset/gate/sendGateCommand'({ world, params }) {
    const { assetId, carNo, driverName, phone } = params
    const visit = record(world.get('gates', assetId), {
      car: world.table('cars').find((car) => car.carNo === carNo),
      carNo,
      ...(driverName && { driverName, phone }),
      triggerDate: time(),
      operateState: 1,
      gateTriggerName: '手机开闸',
    })
    // The copy keeps both tables from being handed the same object.
    world.add('gate passages', { ...visit })
    return world.add('gate openings', visit).id
  },
  'POST /admin-api/asset/gate/findGateInOutRecordList': page('gate passages', { time: 'triggerDate' }),
  'POST /admin-api/asset/gate/findGateRemoteOpenList': page('gate openings', { time: 'triggerDate' }),
}
