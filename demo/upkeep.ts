/*
 * The code stands in for the upkeep of vehicles in a demo world: it keeps maintenance and repair
 * records, fills in a past for them and answers the app's requests. An application is stored, then
 * submitted as a bill; agreement to that bill opens a register record, which is completed and
 * submitted as a second bill. The bills report back through callbacks that change the stored
 * objects themselves, so records have to be edited in place and never replaced by copies. Filling
 * the world takes the same path as the requests, only at earlier moments. Reminders and
 * inspections stand apart from this chain and have no bills.
 */
import { agreeTo, decide, submitBill } from './approvals.ts'
import { storeOf } from './assets.ts'
import { way } from './city.ts'
import { page, remove, sum } from './engine.ts'
import { companies, companyInTurn } from './organisation.ts'
import { captainOf } from './people.ts'
import { fullAddress } from './places.ts'
import type { Table } from './tables.ts'
import { after, backAt, date, day, past, time } from './times.ts'
import { carsInUse } from './vehicles.ts'
import type { Call, Row, Routes, World } from './world.ts'

/** Maintenance and repair run alike: an application is approved, then the platform opens its register. */
interface Family {
  /**
   * Table names and request paths are both built from this, as in "repair-apply" and
   * "repair-register".
   */
  path: 'protect' | 'repair'
  /**
   * Goes into the titles of bills, and also decides how the flowCode of a new application begins.
   */
  word: string
  /**
   * The process of the application's bill; the register's bill adds "Register" to it, which makes
   * "mainteRegister" of "mainte".
   */
  process: string
}
const maintenance: Family = { path: 'protect', word: '保养', process: 'mainte' }
const repair: Family = { path: 'repair', word: '维修', process: 'repair' }

/**
 * The status a record gets for each state its bill reports. New records start with 0, which no
 * state leads to, so 0 means that nothing has been submitted yet.
 */
const states = { waiting: 1, agreed: 2, refused: 3 }

/**
 * What a record repeats of its vehicle. An unknown id gives an empty object, so that spreading it
 * leaves the record's own values as they are.
 */
function describe(world: World, assetId: unknown): Row {
  const car = world.find('cars', assetId)
  if (!car) return {}
  const { name: assetName, typeName: assetTypeName, driverUserName: realName, driverPhone: mobile, companyId } = car
  return { companyId, assetName, assetTypeName, empUserInfo: { realName, mobile } }
}

/** A record without an id is a new one. Where it stands is decided by its bill, whatever the app sends. */
function store({ path, word }: Family, world: World, { id, status: _, flowId: __, ...record }: Row) {
  const table = `${path}-apply` as const
  const known = id ? world.get(table, id) : undefined
  // The vehicle's values are spread last, so its company, names and driver win over what the app
  // sends.
  const details = { ...record, ...describe(world, record.assetId) }
  // The known object is changed in place and keeps its status and flowId. Its bill's callback and
  // its register hold on to this very object, and a copy would cut them off.
  if (known) return Object.assign(known, details)
  const flowCode = `${word === '保养' ? 'BY' : 'WX'}${date().replace(/-/g, '')}${world.nextId()}`
  return world.add(table, { ...details, flowCode, flowId: '', status: 0 })
}

/**
 * Runs when an application is agreed to. The register starts at status 0 with the expected fee as
 * its final fee, until somebody enters the real one. It keeps the application itself, by which
 * both are later found together.
 */
function openRegister({ path }: Family, world: World, application: Row) {
  const { flowCode, companyId, assetId, assetName, assetTypeId, assetTypeName, empUserInfo, fields } = application
  const { expectFee, protectMileage, repairMileage, currentMileage } = application
  const known = { companyId, assetId, assetName, assetTypeId, assetTypeName, empUserInfo, fields }
  world.add(`${path}-register`, {
    ...known,
    ...{ protectMileage, repairMileage, currentMileage },
    application,
    applyId: flowCode,
    repairApplyId: flowCode,
    flowId: '',
    status: 0,
    flowCode: `${flowCode}-D`,
    finalFee: expectFee,
    fileIds: [],
  })
}

/**
 * Submits the application and returns its bill, so that callers can decide on it. The callback may
 * run much later; it writes to the record given here, and opens the register only on agreement.
 */
function apply(family: Family, world: World, record: Row, sender: string): Row {
  return submitBill(world, family.process, `${record.assetName}的${family.word}申请`, sender, record, (state) => {
    record.status = states[state]
    if (state === 'agreed') openRegister(family, world, record)
  })
}

/**
 * The second and last bill of the chain: its agreement opens nothing further, but from then on the
 * record counts as done upkeep.
 */
function register(family: Family, world: World, record: Row, sender: string): Row {
  const title = `${record.assetName}的${family.word}登记`
  return submitBill(world, `${family.process}Register`, title, sender, record, (state) => {
    record.status = states[state]
  })
}

/** What has really been done and paid for: neither what is still to be registered nor what was refused. */
export const doneUpkeep = (world: World, path: Family['path'], month = '') =>
  world
    .table(`${path}-register`)
    .filter(({ status, createTime }) => status === states.agreed && createTime.startsWith(month))

/** Both records of a bill, found by a field of either. */
function bothOf({ path }: Family, world: World, find: (record: Row) => boolean) {
  // A register that matches leads to its application. Otherwise the application is sought first,
  // and then the register that holds the same object.
  const registerRespVO = world.every(`${path}-register`).find(find)
  const applyRespVO = world.every(`${path}-apply`).find(find) ?? registerRespVO?.application
  const { application: _, ...own } =
    registerRespVO ?? world.every(`${path}-register`).find(({ application }) => application === applyRespVO) ?? {}
  // An application that has not been agreed to has no register yet; the empty object from above
  // has no id and becomes undefined here.
  return { applyRespVO, registerRespVO: own.id ? own : undefined }
}

/**
 * Table and fee field are fixed when the routes are built; the function returned answers each
 * request.
 */
const statistics =
  (table: Table, fee: string) =>
  ({ world, params }: Call) => {
    // Turning the value into a string first lets an array of two times work as well as a text with
    // a comma between them.
    const [from, to] = String(params.createTime).split(',') as [string, string]
    // Times are compared as text, which follows their order because all parts have a fixed width.
    // Both ends are included, but an end without a time of day would leave out that whole day.
    const bills = world.table(table).filter(({ createTime }) => createTime >= from && createTime <= to)
    return { count: bills.length, fee: sum(bills, fee) }
  }

function billRoutes(family: Family): Routes {
  const [applications, registers] = [`${family.path}-apply`, `${family.path}-register`] as const
  const home = '/app-api/app-asset'
  const withoutApplication = { show: ({ application: _, ...record }: Row) => record }
  return {
    [`GET ${home}/${applications}/page`]: page(applications),
    [`GET ${home}/${applications}/statistics`]: statistics(applications, 'expectFee'),
    [`GET ${home}/${applications}/get`]: ({ world, params }) => bothOf(family, world, ({ id }) => id === params.id),
    [`GET ${home}/${applications}/billForm`]: ({ world, params }) =>
      bothOf(family, world, ({ flowId }) => flowId === params.billId),
    // Saves without submitting. The id is returned because a new application only gets one here.
    [`PUT ${home}/${applications}/update`]: ({ world, params }) => store(family, world, params).id,
    [`PUT ${home}/${applications}/submit`]({ world, params, user }) {
      // Storing comes first, because the bill's title needs the assetName that is copied from the
      // vehicle.
      const record = store(family, world, params)
      apply(family, world, record, user.name)
      return record.id
    },
    [`DELETE ${home}/${applications}/delete`]: remove(applications),
    [`GET ${home}/${registers}/page`]: page(registers, withoutApplication),
    [`GET ${home}/${registers}/statistics`]: statistics(registers, 'finalFee'),
    [`GET ${home}/${registers}/get`]: ({ world, params }) => withoutApplication.show(world.get(registers, params.id)),
    [`GET ${home}/${registers}/billForm`]: ({ world, params }) =>
      bothOf(family, world, ({ flowId }) => flowId === params.billId),
    [`PUT ${home}/${registers}/submit`]({ world, params, user }) {
      // The bill decides on status and flowId, so values for them from the app are dropped before
      // the rest is merged into the stored register.
      const { status: _, flowId: __, ...entered } = params
      const record = Object.assign(world.get(registers, params.id), entered)
      register(family, world, record, user.name)
      return true
    },
  }
}

const ruleModels = ['洒水车例行保养', '扫路车例行保养', '压缩车例行保养'].map((ruleName, index) => ({
  id: `rule${index + 1}`,
  ruleName,
  ruleType: 1,
  specCode: ['DXA5160GSS', 'SX5161TSL', 'YS5180'][index],
  assetTypeName: ['洒水车', '扫路车', '压缩式垃圾车'][index],
  fields: [
    { id: `rule${index + 1}-1`, protectName: '更换机油机滤', dflag: '' },
    { id: `rule${index + 1}-2`, protectName: '检查制动系统', dflag: '' },
    { id: `rule${index + 1}-3`, protectName: '首次保养', dflag: '1' },
  ],
}))

/** What a repair application asks for; each kind of control occurs in one of the two sets. */
const shopFields = [
  { fieldCode: 'happenTime', fieldName: '故障日期', fieldType: 3, required: true },
  { fieldCode: 'repairType', fieldName: '维修方式', fieldType: 11, required: false },
  { fieldCode: 'repairShop', fieldName: '建议修理厂', fieldType: 4, required: false },
  { fieldCode: 'remark', fieldName: '故障描述', fieldType: 1, required: true },
]
/**
 * Given for every asset type except "29", which gets the set above.
 */
const repairFields = [
  { fieldCode: 'failureType', fieldName: '故障类型', fieldType: 4, required: true },
  { fieldCode: 'happenTime', fieldName: '故障时间', fieldType: 13, required: true },
  { fieldCode: 'happenPlace', fieldName: '故障地点', fieldType: 5, required: false },
  { fieldCode: 'repairMileage', fieldName: '上次维修里程', fieldType: 6, required: false },
  { fieldCode: 'tyreRepairOrReplace', fieldName: '轮胎修补或更换', fieldType: 12, required: false },
  { fieldCode: 'plan', fieldName: '计划选择', fieldType: 11, required: false },
  { fieldCode: 'expectFee', fieldName: '预估费用', fieldType: 6, required: false },
  { fieldCode: 'remark', fieldName: '故障描述', fieldType: 1, required: true },
  { fieldCode: 'insuranceNo', fieldName: '保单', fieldType: 8, required: true },
]

/**
 * The fee follows from price and count: "45.5" times "2" gives "91". Whatever is in the last
 * argument replaces the defaults, the fee included.
 */
const item = (name: string, unitPrice: string, count: string, more: Row = {}): Row => ({
  protectName: name,
  repairPart: name,
  unit: '1',
  repairUnit: '1',
  specCode: '',
  brandFactory: '',
  unitPrice,
  count,
  expectFee: String(Number(unitPrice) * Number(count)),
  parts: '',
  remark: '',
  fileIds: [],
  ...more,
})

const works = [
  item('更换机油机滤', '320', '1'),
  item('更换雨刮片', '45.5', '2'),
  item('更换制动片', '460', '1'),
  item('更换轮胎', '1180', '2'),
  item('检修水泵', '780', '1'),
]
const faults = ['制动异响', '轮胎漏气', '水泵故障', '电路故障'].map((name, index) => ({
  id: `fault${index + 1}`,
  name,
}))

function applicationOf(car: Row, turn = 0): Row {
  // The digits after "car" vary the mileages: "car12" gives 12, and so 12120 at the last
  // maintenance and 15344 now.
  const number = Number(car.id.slice(3))
  // Two neighbouring works, starting again at the end of the list: turn 4 takes the fifth and the
  // first, 780 and 320. They are copied so that a change to one application does not reach the
  // shared list.
  const fields = [0, 1].map((one) => ({ ...works[(turn + one) % works.length]! }))
  const fault = faults[turn % faults.length]!
  return {
    assetId: car.id,
    assetTypeId: car.assetTypeId,
    specCode: car.specCode,
    empUserId: car.driverId,
    empUserName: car.driverUserName,
    protectTime: time(day),
    protectMileage: 12_000 + number * 10,
    currentMileage: 15_200 + number * 12,
    ruleId: 'rule1',
    ruleName: `${car.typeName}例行保养`,
    ruleType: 1,
    rules: ['rule1-1', 'rule1-2'],
    protectType: '1',
    repairType: '1',
    repairShop: 'supplier1',
    repairShopName: '顺达汽修厂',
    expectTime: '4',
    expectFee: sum(fields, 'expectFee'),
    repairUserName: car.userName,
    repairMileage: 11_800,
    failureType: fault.id,
    failureTypeName: fault.name,
    happenTime: time(-day),
    happenPlace: fullAddress(way(car.corners)[10]!),
    remark: turn ? `作业中发现${fault.name}` : '刹车时有异响',
    tyreRepairOrReplace: '0',
    fileIds: ['photo-1'],
    fields,
  }
}

/** A vehicle is looked after: somebody applies, it is done, and what it has cost is registered. */
function lookAfter(family: Family, world: World, car: Row, turn: number, moment: string) {
  // The application is also made up inside, so that its times count from the earlier moment and
  // not from today.
  const bill = backAt(moment, () =>
    apply(family, world, store(family, world, applicationOf(car, turn)), car.driverUserName),
  )
  // This has to come before the next step, since agreement is what opens the register. That one is
  // then taken from the front of its table, where the newest record is expected.
  agreeTo(bill, moment)
  const done = after(moment, day)
  const record = Object.assign(world.table(`${family.path}-register`)[0]!, {
    ...{ protectType: '1', repairType: String((turn % 2) + 1), finalTime: String((turn % 3) + 1) },
  })
  // The work is registered a day after the application, or now if that day is not over yet.
  agreeTo(
    backAt(done, () => register(family, world, record, car.driverUserName)),
    done,
  )
}

/**
 * Vehicles, assets and staff must be in the world already, as everything here is derived from
 * them.
 */
export function fillUpkeep(world: World) {
  const cars = carsInUse(world)
  for (const [family, begin] of [
    [maintenance, 1],
    [repair, 3],
  ] as const) {
    // Sixty moments six days apart cover about a year, with at least five in this month. They are
    // numbered from the latest but lived through from the oldest, so that the newest records are
    // added last.
    for (const [index, moment] of [...past(60, 6 * day, 'month', 5).entries()].reverse()) {
      const own = cars.filter(({ companyId }) => companyId === companyInTurn(index))
      // With index 4, begin 3 and five vehicles this picks number 7 % 5 = 2, at turn 7. A company
      // without vehicles in use would pick nothing and break the filling.
      lookAfter(family, world, own[(begin + index) % own.length]!, index + begin, moment)
    }

    // The latest ones have come as far as each state.
    const [draft, refused, waiting, done] = [11, 6, 31, 26].map((number) =>
      store(family, world, applicationOf(world.get('cars', `car${number}`))),
    ) as [Row, Row, Row, Row]
    // The draft is never submitted and so keeps status 0; the missing time leaves it visibly
    // unfinished.
    draft.expectTime = ''
    decide(apply(family, world, refused, '王大勇'), 'captain', 'refuse', '价格偏高，请重新询价')
    apply(family, world, waiting, '王大勇')
    // Only the application is agreed to, which leaves a fresh register that is still to be filled
    // in.
    agreeTo(apply(family, world, done, '王大勇'), time())
  }

  // Vehicles of the types that the rules are for.
  for (const [index, number] of [6, 10, 7, 21, 20, 17, 46, 50].entries()) {
    const car = world.get('cars', `car${number}`)
    // The order of the numbers above matters, as the three rules take turns: cars 6, 21 and 46 get
    // the first, 10, 20 and 50 the second, 7 and 17 the third.
    const model = ruleModels[index % ruleModels.length]!
    world.table('protect-remind').push({
      id: `remind${index}`,
      protectName: '更换机油机滤',
      protectDetail: '更换机油、机滤，检查油底壳',
      ruleName: model.ruleName,
      ruleId: model.id,
      ruleType: 1,
      proId: `${model.id}-1`,
      assetId: car.id,
      assetName: car.name,
      assetTypeId: car.assetTypeId,
      assetTypeName: car.typeName,
      specCode: car.specCode,
      empUserId: car.driverId,
      empUserName: car.driverUserName,
      expectFee: index ? 320 : undefined,
      cycle: 3,
      unit: '2',
      createTime: time(-index * day),
    })
  }

  // Up to eight assets of the first company and three of each other.
  const assets = companies.flatMap(({ id }, index) =>
    world
      .table('assets')
      .filter(({ companyId }) => companyId === id)
      .slice(0, index ? 3 : 8),
  )
  // As many moments are kept within the month as there are assets, so none falls before its begin,
  // even on its first day.
  const created = past(assets.length, day / 2, 'month', assets.length)
  for (const [index, asset] of assets.entries()) {
    const isDone = index % 3 === 2
    // An asset without a store gets no place at all: name and coordinates are left out together
    // below.
    const { assetAreaName: assetLocatName, lat, lng } = storeOf(asset) ?? {}
    const { realName, mobile } = captainOf(world, asset.companyId)
    world.table('inspect-register').push({
      id: `inspect${index + 1}`,
      companyId: asset.companyId,
      inspectTaskId: 'task1',
      taskName: '工具月度巡检',
      status: isDone ? 1 : 0,
      inspectResult: isDone ? '1' : '',
      remark: isDone ? '设备完好' : '',
      assetImgs: isDone ? ['photo-1'] : [],
      assetName: asset.name,
      assetCode: asset.code,
      assetTypeName: asset.typeName,
      ...(assetLocatName && { assetLocatName, lat, lng }),
      beginTime: time(-day),
      endTime: time(5 * day),
      createTime: created[index],
      taskUserInfo: { realName, mobile },
    })
  }
}

/**
 * The two families have different paths, so neither set of routes overwrites the other. Pages of
 * rules count from 1: page 2 of size 2 holds just the third rule.
 */
export const upkeepRoutes: Routes = {
  ...billRoutes(maintenance),
  ...billRoutes(repair),
  'GET /admin-api/asset/protect-rule/page': ({ params: { pageNo, pageSize } }) => ({
    list: ruleModels.slice((pageNo - 1) * pageSize, pageNo * pageSize),
  }),
  'GET /admin-api/asset/protect-rule/get': ({ params }) => ruleModels.find(({ id }) => id === params.id),
  'GET /admin-api/asset/protect-apply/getProtectMileage': ({ params }) => 12_000 + String(params.assetId).length * 100,
  'GET /admin-api/asset/repair-apply/getRepairMileage': () => 11_800,
  'GET /app-api/app-asset/protect-remind/page': page('protect-remind'),
  'GET /app-api/app-asset/repair-apply-field-group/getByAssetTypeId': ({ params }) => ({
    fields: params.assetTypeId === '29' ? shopFields : repairFields,
  }),
  'GET /app-api/app-asset/repair-failure-type/getAllInUse': () => faults,
  'GET /app-api/app-asset/maintenance-owner/getByAssetTypeId': () => ({ ownerId: 'owner1', ownerName: '刘建军' }),
  'GET /app-api/app-asset/inspect-register/page': page('inspect-register'),
  'GET /app-api/app-asset/inspect-register/get': ({ world, params }) => world.get('inspect-register', params.id),
  'PUT /app-api/app-asset/inspect-register/update'({ world, params }) {
    // The status comes last, so that sending in an inspection completes it whatever status the app
    // sends.
    Object.assign(world.get('inspect-register', params.id), params, { status: 1 })
    return true
  },
}
