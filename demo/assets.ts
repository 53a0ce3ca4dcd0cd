/*
 * Keeps the demo's register of tools and vehicles and answers the calls that look them up, lend
 * them, take them back, give them cards and count them. An asset points to its holder and its
 * place by JSON text, which referredTo turns back into a record. The assets have to be stocked
 * before any are lent, and the seeded loans go through the same functions as the routes, so both
 * change an asset by handOver. A count works on rows of its own and leaves the assets alone until
 * the task is closed with the wish to update them.
 */
import { crossing } from './city.ts'
import { get, page, pageOf, search, type Search } from './engine.ts'
import { companyInTurn, departments } from './organisation.ts'
import { personOf, staffOf } from './people.ts'
import { date, day, past, time } from './times.ts'
import { Refusal, type Call, type Handler, type Row, type Routes, type World } from './world.ts'

/** Where the assets of each company are kept: the store that tools name as their place, and what lies in it. */
const depot = { companyId: 1, address: '东城区建设路12号工具间', ...crossing(0.1, 0.03) }
/**
 * The order matters: machines go to the first area of company 1 and lend falls back on areas[0],
 * which is the same one. In the shelves the address must follow the spread of depot, or the
 * depot's own address would replace it.
 */
const areas: Row[] = [
  { id: 1, assetAreaName: '东城仓库', ...depot },
  { id: 2, parentId: 1, assetAreaName: '一号货架', ...depot, address: `${depot.address}一号货架` },
  { id: 3, parentId: 1, assetAreaName: '二号货架', ...depot, address: `${depot.address}二号货架` },
  { id: 4, assetAreaName: '项目部办公区', companyId: 1, address: '东城区人民路88号二楼', ...crossing(2, 4.03) },
  { id: 5, assetAreaName: '露天停放区', companyId: 1, address: '东城区人民路88号院内', ...crossing(2, 3.97) },
  { id: 6, assetAreaName: '西城仓库', companyId: 2, address: '西城区建设路252号', ...crossing(-6.1, 0.03) },
  { id: 7, assetAreaName: '滨江仓库', companyId: 3, address: '滨江区园林路92号', ...crossing(2.1, -5.97) },
]

/** Whom or what an asset names as JSON; a name from older days refers to nobody. */
export const referredTo = (reference: unknown) =>
  (/^{/.test(String(reference)) ? JSON.parse(String(reference)) : {}) as Row

/** Where the area lies that an asset names as its place. */
export const storeOf = ({ locatId }: Row): Row | undefined => areas.find(({ id }) => id === referredTo(locatId).id)

/** How the platform lays out everything that is no vehicle. */
export const toolFields = [
  { fieldCode: 'purTime', fieldName: '购入日期', fieldCategory: 3 },
  { fieldCode: 'fromId', fieldName: '资产来源', fieldCategory: 3 },
  { fieldCode: 'supplierId', fieldName: '供应商', fieldCategory: 3 },
  { fieldCode: 'invoiceFlag', fieldName: '是否有发票', fieldCategory: 3 },
  { fieldCode: 'name', fieldName: '资产名称', fieldCategory: 1 },
  { fieldCode: 'specCode', fieldName: '规格型号', fieldCategory: 1 },
  { fieldCode: 'unitId', fieldName: '计量单位', fieldCategory: 1 },
  { fieldCode: 'moveAttId', fieldName: '移动属性', fieldCategory: 1 },
  { fieldCode: 'belongStaffId', fieldName: '使用人', fieldCategory: 1 },
  { fieldCode: 'locatId', fieldName: '存放位置', fieldCategory: 1 },
  { fieldCode: 'empOrgId', fieldName: '使用部门', fieldCategory: 1 },
  { fieldCode: 'remark', fieldName: '内部备注', fieldCategory: 2 },
]

const goods = [
  { assetTypeId: 'cart', typeName: '保洁手推车', specCode: 'TC-120' },
  { assetTypeId: 'bin', typeName: '分类垃圾桶', specCode: '240L' },
  { assetTypeId: 'radio', typeName: '对讲机', specCode: 'GP-328' },
  { assetTypeId: 'broom', typeName: '清扫工具套装', specCode: 'QS-8' },
]

/** Cleaners have blowers and washers; some of these are nobody's, and some lie nowhere. */
const machines = [
  { assetTypeId: 'washer', typeName: '高压清洗机', specCode: 'HD-9/50' },
  { assetTypeId: 'blower', typeName: '吹风机', specCode: 'EB-260' },
]
/**
 * Assets 1 to 35 are machines. Among them every seventh has no holder and every fifth no place, so
 * asset 35 lacks both. The fourth task below counts the first 35 assets of company 1, which are
 * just these, so the two numbers go together.
 */
const machineCount = 35

/**
 * The text is a snapshot: a name or mobile that changes in the staff table later does not reach
 * it.
 */
const personReference = ({ id, realName: name, mobile }: Row) => JSON.stringify({ id, name, mobile })
const areaReference = ({ id, assetAreaName: name, address }: Row) => JSON.stringify({ id, name, address })

/** Beside the machines there is all that a depot is full of. */
function stock(world: World) {
  for (const { assetTypeId: id, typeName } of goods) {
    world.table('asset types').push({ id, parentId: id === 'radio' ? 'office' : 'tools', typeName })
  }
  const cleaners = staffOf(world, '保洁员')
  const creatorUserInfo = world.table('staff')[0]!
  const assets = Array.from({ length: 800 }, (_, index) => {
    const number = index + 1
    const isMachine = number <= machineCount
    const kinds = isMachine ? machines : goods
    const kind = kinds[number % kinds.length]!
    // Machines go to cleaners of company 1 alone. The list must not be empty: number % 0 is NaN,
    // which would leave user undefined and make the next line throw.
    const able = isMachine ? cleaners.filter(({ companyId }) => companyId === 1) : cleaners
    const user = able[number % able.length]!
    const own = areas.filter(({ companyId }) => companyId === user.companyId)
    // Five assets are entered per day, going back: asset 1 now, asset 6 a day ago, asset 800
    // almost 160 days ago. The purchase, 200 + index days ago, is earlier in each case.
    const createTime = time((-index * day) / 5)
    // Assets 10, 20 and so on have no card; the first has ZC-10001. At index 0, 3, 6 and so on the
    // supplier is plain text and not JSON, which referredTo would turn into an empty record. The
    // spread of kind brings the type and the model.
    return {
      id: `asset${number}`,
      companyId: user.companyId,
      name: `${kind.typeName}${number}`,
      code: `GJ${String(number).padStart(5, '0')}`,
      snCode: `SN${880_000 + number * 31}`,
      belongStaffId: isMachine && number % 7 === 0 ? '' : personReference(user),
      locatId: isMachine && number % 5 === 0 ? '' : areaReference(own[isMachine ? 0 : number % own.length]!),
      cardNo: index % 10 === 9 ? '' : `ZC-${10_001 + index}`,
      ...{ createTime, updateTime: createTime, creatorUserInfo, assetInfoImg: ['photo-1'] },
      ...{ unitId: 1, moveAttId: 2, fromId: 1, invoiceFlag: 1, purTime: date((-200 - index) * day) },
      supplierId: index % 3 ? JSON.stringify({ id: 'supplier1', name: '顺达汽修厂' }) : '老供应商（纸质档案）',
      ...kind,
    }
  })
  world.fill('assets', assets, { empUserId: 'belongStaffId', areaInfo: storeOf })
}

/** A vehicle is an asset, too. */
const assetOf = (world: World, id: unknown) => world.find('assets', id) ?? world.get('cars', id)

/** From now on somebody has an asset, or nobody, and it is kept in another area when one is named. */
function handOver(asset: Row, user: Row | undefined, empOrgId: unknown, area: Row | undefined) {
  // An empty text means nobody. The department is overwritten each time, so that of an earlier
  // holder does not outlive the handover.
  Object.assign(asset, { belongStaffId: user ? personReference(user) : '', empOrgId, updateTime: time() })
  // Vehicles carry the id of their driver as well, and it must agree with the holder; tools lack
  // the field and do not get one.
  if ('driverId' in asset) asset.driverId = user?.id ?? null
  if (area) asset.locatId = areaReference(area)
}

const counted = { notYet: 1, surplus: 2, missing: 3, normal: 4 }
/**
 * The values of flowStatus on a task. The task list treats over and closed as finished and the
 * other three as unfinished, while only closed bars further changes.
 */
const open = { waiting: 1, going: 2, over: 3, returned: 7, closed: 14 }

/** Washers have parts of their own. */
const partsOf = ({ id, assetTypeId }: Row): Row[] =>
  (assetTypeId === 'washer' ? ['高压水枪', '高压水管'] : []).map((name, index) => ({
    id: `${id}-part${index + 1}`,
    assetInfoName: name,
    assetInfoCode: `${String(id).replace('asset', 'PJ')}-${index + 1}`,
    assetTypeName: '配件',
    assetNum: index + 1,
    inventoryStatus: counted.notYet,
  }))

/** Whose an asset is and where it is kept, as far as the books know. */
function known(world: World, asset: Row): Row {
  // What is not known is left out, as spreading undefined or an empty text adds no key. A
  // department on the asset goes first; when it is empty, that of the holder is used.
  const { id: useUserId } = referredTo(asset.belongStaffId)
  const useDeptId = asset.empOrgId || world.find('staff', useUserId)?.deptId
  const { id: afterAreaId } = referredTo(asset.locatId)
  return {
    ...(useUserId && { useUserId, useHeadId: useUserId }),
    ...(useDeptId && { useDeptId }),
    ...(afterAreaId && { afterAreaId }),
  }
}

/** How somebody has found it. */
const finding = (asset: Row, inventoryStatus: number): Row => ({
  ...{ inventoryStatus, way: 2, assetStatus: 2, feedback: 1, num: inventoryStatus === counted.missing ? 0 : 1 },
  address: referredTo(asset.locatId).address,
  ...{ identificationImg: ['photo-1'], empUserImg: ['photo-2'], assetOverviewImg: ['photo-3'] },
  childRespVOList: partsOf(asset).map((part) => ({ ...part, inventoryStatus: 4, num: part.assetNum, way: 2 })),
})

/**
 * A seeded task covers count assets of one company, beginning at position from in its list, and
 * the first done of them have a result. plan fills in company 1, the manager and position 0 where
 * these are not given.
 */
interface Task {
  flowTitle: string
  flowStatus: number
  /** So many days ago. */
  begun: number
  /**
   * May exceed what the company has; slice stops at the end of the list.
   */
  count: number
  done: number
  companyId?: number
  head?: string
  from?: number
}

const tasks: Task[] = [
  { flowTitle: '年度资产盘点', flowStatus: open.going, begun: 3, count: 800, done: 400 },
  { flowTitle: '工具间月度盘点', flowStatus: open.over, begun: 23, count: 60, done: 54 },
  { flowTitle: '办公设备盘点', flowStatus: open.closed, begun: 43, from: 100, count: 24, done: 24 },
  { flowTitle: '车队工具盘点', flowStatus: open.returned, begun: 10, count: 35, done: 20, head: 'captain' },
  { flowTitle: '班组工具盘点', flowStatus: open.waiting, begun: 1, count: 12, done: 0, head: 'driver' },
  { flowTitle: '年度资产盘点', flowStatus: open.going, begun: 5, count: 150, done: 90, companyId: 2 },
  { flowTitle: '班组工具盘点', flowStatus: open.closed, begun: 36, count: 30, done: 30, companyId: 2 },
  { flowTitle: '年度资产盘点', flowStatus: open.going, begun: 4, count: 120, done: 35, companyId: 3 },
  { flowTitle: '保洁工具盘点', flowStatus: open.closed, begun: 29, count: 40, done: 40, companyId: 3 },
]

/** Counting has gone through the depot in the order of its shelves; a few things were missing or too many. */
function plan(world: World) {
  for (const [index, task] of tasks.entries()) {
    const { flowTitle, flowStatus, begun, count, done, companyId = 1, head = 'manager', from = 0 } = task
    const person = personOf(world, head)
    const id = `count${index + 1}`
    const assets = world.table('assets').filter((asset) => asset.companyId === companyId)
    // A task lasts 14 days: begun 3 days ago it ends in 11, begun 23 days ago it ended 9 days ago.
    world.table('counts').push({
      ...{ id, companyId, flowTitle, flowStatus },
      inventoryHeadId: person.id,
      inventoryHeadName: person.realName,
      useInfo: { mobile: person.mobile },
      inventoryBeginTime: time(-begun * day),
      inventoryEndTime: time((14 - begun) * day),
      createTime: time((-begun - 2) * day),
    })
    for (const [number, asset] of assets.slice(from, from + count).entries()) {
      // Positions 7, 26 and 45 are missing, 11, 34 and 57 surplus. Missing wins where both fit,
      // first at position 425, which lies past the 400 counted in the largest task.
      const result = number % 19 === 7 ? counted.missing : number % 23 === 11 ? counted.surplus : counted.normal
      // The row starts out uncounted, and the finding comes last so that its status and parts
      // replace those. From position done on the condition is false, and spreading false adds
      // nothing.
      world.table('count rows').push({
        id: `${id}-${asset.id}`,
        inventoryId: id,
        assetId: asset.id,
        inventoryStatus: counted.notYet,
        childRespVOList: partsOf(asset),
        ...known(world, asset),
        ...(number < done && finding(asset, result)),
      })
    }
  }
}

/**
 * Ids may be text, so '3' finds area 3. undefined becomes NaN and an empty text 0; neither is an
 * area's id, and the result is undefined.
 */
const areaOf = (areaId: unknown) => areas.find(({ id }) => id === Number(areaId))

/** Whoever takes an asset has it until they bring it back. */
function take(world: World, { useUserId, useDeptId, consumingDetailDOList: items, ...request }: Row): Row {
  const person = world.get('staff', useUserId)
  for (const { assetId, useUserId: itsUser, areaId } of items as Row[]) {
    // An item may name a user of its own, otherwise it goes to the person of the request. Its area
    // goes before that of the request in the same way, while the department is one for all items.
    const user = world.find('staff', itsUser) ?? person
    handOver(assetOf(world, assetId), user, useDeptId, areaOf(areaId) ?? areaOf(request.areaId))
  }
  // What filed works out follows the request and so wins over fields of the same name sent with
  // it. The company is that of the person who asks, whoever gets the single items.
  return world.add('uses', {
    ...request,
    ...filed(world, 'LY', request, person),
    ...{ useUserName: person.realName, useDeptName: nameOf(useDeptId), consumingDetailRespVOList: items },
  })
}

function bringBack(world: World, { returnUserId, returnDeptId, returnDetailDOList: items, ...request }: Row): Row {
  const person = world.get('staff', returnUserId)
  const returned = (items as Row[]).map((item) => {
    const asset = assetOf(world, item.assetId)
    // This must be read before handOver empties belongStaffId, or it would be 1 for everything. It
    // is 3 when somebody had the asset and 1 when nobody did.
    const fromId = asset.belongStaffId ? 3 : 1
    handOver(asset, undefined, '', areaOf(item.areaId) ?? areaOf(request.areaId))
    return { ...item, fromId }
  })
  return world.add('returns', {
    ...request,
    ...filed(world, 'GH', request, person),
    ...{ returnUserName: person.realName, returnDeptName: nameOf(returnDeptId), returnDetailRespVOList: returned },
  })
}

/**
 * Department ids are text, so numbers are converted first. An unknown or absent id gives
 * undefined, and named then keeps the name in the row.
 */
const nameOf = (id: unknown) => departments.find(({ deptId }) => deptId === String(id))?.deptName

const filed = (world: World, letters: string, request: Row, { mobile, companyId, companyName }: Row) => ({
  flowCode: `${letters}${date().replace(/-/g, '')}${world.nextId()}`,
  areaName: areaOf(request.areaId)?.assetAreaName,
  staffUser: { mobile },
  companyId,
  companyName,
})

/** Leaf blowers and other tools go out with the cleaners, and some have come back. */
function lend(world: World) {
  for (const [index, createTime] of past(15, day, 'month', 5).reverse().entries()) {
    const isOwn = ({ companyId }: Row) => companyId === companyInTurn(index)
    const cleaners = staffOf(world, '保洁员').filter(isOwn)
    const { id, realName, deptId } = cleaners[index % cleaners.length]!
    // Positions 0, 2, 4 and so on differ for each loan, so no asset goes out twice here. In
    // company 1 the first 35 positions are the machines, and the even positions hold the odd
    // numbers, which are blowers. The company must own more than index * 2 assets.
    const asset = world.table('assets').filter(isOwn)[index * 2]!
    // A machine may have no place; it then gets the first area, which take writes into the asset.
    const { id: areaId, address: areaAdress } = storeOf(asset) ?? areas[0]!
    const item = {
      assetId: asset.id,
      assetInfoName: asset.name,
      assetTypeName: asset.typeName,
      assetInfoCode: asset.code,
    }
    const about = { createTime, areaId, areaAdress, remark: '' }
    take(world, {
      ...{ ...about, flowTitle: `${asset.name}领用申请`, useUserId: id, useDeptId: deptId },
      consumingDetailDOList: [{ ...item, useUserId: id, useUserName: realName, consumingTime: createTime }],
    })
    // Loans 0, 3, 6 and so on come back; the others stay with their cleaners.
    if (index % 3) continue
    bringBack(world, {
      ...{ ...about, flowTitle: `${asset.name}归还申请`, returnUserId: id, returnDeptId: deptId },
      returnDetailDOList: [{ ...item, num: '1' }],
    })
  }
}

/**
 * The staff must be in the world before this is called. plan is handed over and not run here; its
 * rows show holders and places as they are when it does run.
 */
export function fillAssets(world: World) {
  stock(world)
  lend(world)
  world.fillLater(['counts', 'count rows'], plan)
}

const rowsOf = (world: World, taskId: unknown) =>
  world.table('count rows').filter(({ inventoryId }) => inventoryId === taskId)

/** How many there are of each result. */
function tally(rows: readonly Row[]) {
  const of = (result: number) => rows.filter(({ inventoryStatus }) => Number(inventoryStatus) === result).length
  const notCount = of(counted.notYet)
  const [moreCount, loseCount] = [of(counted.surplus), of(counted.missing)]
  // realityCount is what has been looked at, the missing ones included. With 60 rows filled as
  // plan does it, 54 of them counted, notCount is 6, loseCount 3 (positions 7, 26, 45) and
  // moreCount 2 (11, 34).
  return { totalCount: rows.length, realityCount: rows.length - notCount, notCount, moreCount, loseCount }
}

/** Whose something is and where it is kept, by the names of those to whom it refers. */
const named = (world: World, row: Row): Row => ({
  ...row,
  useUserName: world.find('staff', row.useUserId)?.realName ?? row.useUserName,
  useHeadName: world.find('staff', row.useHeadId)?.realName ?? row.useHeadName,
  useDeptName: nameOf(row.useDeptId) ?? row.useDeptName,
  afterAreaName: areaOf(row.afterAreaId)?.assetAreaName ?? row.afterAreaName,
})

/** What has been counted tells who had it before. */
function describe(row: Row, { world }: Call): Row {
  const asset = world.get('assets', row.assetId)
  // before is the holder at the first count; a row that has none takes the asset's present holder.
  // An empty text passes ?? unchanged and means that nobody had it.
  const user = referredTo(row.before ?? asset.belongStaffId)
  // This tally is about the parts: a washer that was found gives totalCount 2 and realityCount 2,
  // an asset without parts gives zeros. The parts come last because the row brings them along
  // without names.
  return {
    assetInfoName: asset.name,
    assetInfoCode: asset.code,
    assetTypeName: asset.typeName,
    assetNum: 1,
    beforeUseUserName: user.name,
    beforeUseUserPhone: user.mobile,
    useInfo: world.find('staff', row.useUserId) ?? {},
    ...tally(row.childRespVOList ?? []),
    ...named(world, row),
    childRespVOList: (row.childRespVOList ?? []).map((part: Row) => named(world, part)),
  }
}

/** A search text finds an asset by what people know of it. */
const isMeant = (row: Row, key: string) =>
  [row.assetInfoName, row.assetInfoCode, row.beforeUseUserName, row.useUserName].some((text) =>
    String(text ?? '').includes(key),
  )

const taskSearch: Search = {
  ignore: ['appState'],
  // 2 asks for all tasks, 1 for those that are over or closed, and anything else, even no value,
  // for the rest. With appState 0 a returned task gives false === false and is shown.
  where: ({ flowStatus }, { params: { appState } }) =>
    Number(appState) === 2 || (Number(appState) === 1) === [open.over, open.closed].includes(flowStatus),
  show: (task, { world }) => ({ ...task, ...tally(rowsOf(world, task.id)) }),
}

function taskAssets(call: Call) {
  // The key is split off because it also looks at names that describe adds. So the rows are shown
  // first, then filtered, then cut into pages; paging before the filter would leave pages short.
  const { appState, key = '', ...params } = call.params
  // No appState asks for every row, 0 for the uncounted ones and any other value for those with a
  // result.
  const isWanted = ({ inventoryStatus }: Row) =>
    appState === undefined || (Number(inventoryStatus) === counted.notYet) === (Number(appState) === 0)
  const rows = search('count rows', { where: isWanted, show: describe }, { ...call, params })
  return pageOf(
    rows.filter((row) => isMeant(row, key)),
    params,
  )
}

const everything = (world: World): Row[] => [...world.every('assets'), ...world.every('cars')]

/** Tools and vehicles in turn, so that both can be found at the head of a list. */
const assets =
  (options: Search): Handler =>
  (call) => {
    const [tools, cars] = [search('assets', options, call), search('cars', options, call)]
    // Three tools and one car give tool, car, tool, tool, since slice yields nothing once the cars
    // run out. One tool and three cars give tool, car, car, car, the last two from the slice
    // behind the pairs.
    const pairs = tools.flatMap((tool, index) => [tool, ...cars.slice(index, index + 1)])
    return pageOf([...pairs, ...cars.slice(tools.length)], call.params)
  }

/** The asset that carries a card; whoever types instead of scanning has the asset's own code. */
const carrying = (world: World, card: unknown) =>
  card ? everything(world).find(({ cardNo, code }) => cardNo === card || code === card) : undefined

/** The asset that carries a card, in the task that is asked about or in any that is still open. */
function ofCard(call: Call) {
  const { world, params } = call
  // An empty card number ends in carrying with undefined; without that test it would match the
  // first asset that has no card.
  const asset = carrying(world, params.cardNo)
  const isOpen = ({ inventoryId }: Row) =>
    params.taskId !== '0'
      ? inventoryId === params.taskId
      : ![open.over, open.closed].includes(world.get('counts', inventoryId).flowStatus)
  // With taskId '0' any unfinished task will do and the first row in the table wins; with another
  // id it is that task alone, even a closed one. No asset or no such row gives undefined.
  const row = asset && world.table('count rows').find((one) => one.assetId === asset.id && isOpen(one))
  return row && describe(row, call)
}

/** What has been closed stays as it was closed. */
function openTask(world: World, id: unknown) {
  const task = world.get('counts', id)
  // A task that is over still passes, so a result can be corrected until somebody closes the task.
  if (task.flowStatus === open.closed) throw new Refusal('盘点任务已结束')
  return task
}

/** With its last asset a task has been counted. */
function count({ world, params }: Call) {
  const task = openTask(world, params.inventoryId)
  const row = world.get('count rows', params.id)
  // The holder is saved at the first count and kept at later ones, because close may give the
  // asset to somebody else.
  Object.assign(row, { before: row.before ?? world.get('assets', row.assetId).belongStaffId }, params)
  // The row must have its new status by now, since tally reads the table. While rows are left the
  // task is going, even if it was waiting or returned before.
  task.flowStatus = tally(rowsOf(world, task.id)).notCount ? open.going : open.over
  return true
}

/** The books follow what was found, when whoever closes the task wants them to. */
function close({ world, params }: Call) {
  // openTask throws for a closed task before anything is written. flowStatus stands last so that
  // no value in params can replace it.
  Object.assign(openTask(world, params.id), params, { flowStatus: open.closed })
  // Missing and uncounted rows say nothing about holder or place, so their assets stay as they
  // are.
  const isFound = ({ inventoryStatus }: Row) => ![counted.notYet, counted.missing].includes(Number(inventoryStatus))
  if (params.autoUpdate === '1')
    for (const row of rowsOf(world, params.id).filter(isFound)) {
      // Without a known user the asset ends up with nobody, while an unknown area keeps the old
      // place.
      const user = world.find('staff', row.useUserId)
      handOver(world.get('assets', row.assetId), user, row.useDeptId, areaOf(row.afterAreaId))
    }
  return true
}

const isBound = ({ cardNo }: Row) => Boolean(cardNo)

/** A card belongs to one asset; it moves to another one only when the user insists. */
function bind({ world, params: { forceBind, ...binding } }: Call) {
  const asset = assetOf(world, binding.id)
  // The asset itself is left out, so it can be bound again to the card it has. The comparison is
  // by object, so both lookups have to yield the same record.
  const other = everything(world).find((one) => one !== asset && one.cardNo === binding.cardNo)
  if (other && !forceBind) throw new Refusal('该资产卡已绑定其他资产', 1054000023)
  // The other asset gives up the card first; with two holders of one number, carrying would depend
  // on the order of the list.
  if (other) other.cardNo = ''
  const { typeName } = world.find('asset types', binding.assetTypeId) ?? asset
  // Photos are joined: photo-1 on the asset and photo-1 and photo-2 sent make two, as the Set
  // drops the double. The call must send a list, because spreading undefined throws here.
  const assetInfoImg = [...new Set([...(asset.assetInfoImg ?? []), ...binding.assetInfoImg])]
  // typeName and the joined photos follow binding so that they win over what was sent. With
  // empOrgId empty, known goes by the department of the holder.
  Object.assign(asset, binding, { typeName, assetInfoImg, empOrgId: '', updateTime: time() })
  return true
}

const home = '/app-api/app-asset'

export const assetRoutes: Routes = {
  'GET /admin-api/asset/area/list': ({ world }) =>
    areas.filter((area) => world.table('departments').some(({ companyId }) => companyId === area.companyId)),
  [`GET ${home}/info/get-assetType`]: ({ world }) =>
    world
      .table('asset types')
      .filter(({ id }) => world.table('assets').some(({ assetTypeId }) => assetTypeId === id))
      .map(({ id, typeName }) => ({ id, name: typeName })),
  [`GET ${home}/info/page`]: assets({ text: { key: ['name', 'code', 'snCode', 'carNo'] } }),
  [`GET ${home}/info/code-page`]: assets({ text: { key: ['name', 'code', 'snCode', 'cardNo'] }, where: isBound }),
  [`GET ${home}/info/get`]: ({ world, params }) => assetOf(world, params.id),
  [`GET ${home}/info/getInfoByQrcode`]({ world, params }) {
    const asset = carrying(world, params.qrcode)
    return (
      asset && {
        ...asset,
        assetTypeName: asset.typeName,
        assetTypeCode: 'tool',
        empOrgName: nameOf(known(world, asset).useDeptId),
      }
    )
  },
  [`PUT ${home}/info/update`]: bind,
  [`GET ${home}/inventory/page`]: page('counts', taskSearch),
  [`GET ${home}/inventory/detail-list`]: taskAssets,
  [`GET ${home}/inventory/get`](call) {
    const task = call.world.get('counts', call.params.id)
    // The key narrows the rows before the tally, so the figures in this answer cover the matching
    // rows alone, unlike those in the task list.
    const rows = rowsOf(call.world, task.id)
      .map((row) => describe(row, call))
      .filter((row) => isMeant(row, call.params.key ?? ''))
    return { ...task, ...tally(rows), inventoryDetailRespVOList: rows }
  },
  [`GET ${home}/inventory/get-detail-qrcode`]: ofCard,
  [`PUT ${home}/inventory/update-detail`]: count,
  [`GET ${home}/consuming/page`]: page('uses'),
  [`GET ${home}/consuming/get`]: get('uses'),
  [`POST ${home}/consuming/create`]: ({ world, params }) => take(world, params).id,
  [`GET ${home}/return/page`]: page('returns'),
  [`GET ${home}/return/get`]: get('returns'),
  [`POST ${home}/return/create`]: ({ world, params }) => bringBack(world, params).id,
  [`POST ${home}/inventory/submit`]: close,
}
