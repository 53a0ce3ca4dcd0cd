/*
 * Takes people through joining and leaving, and keeps the badges and identity cards that belong to
 * them. A registration or a leave is stored as a row and handed in as a bill; the callback given
 * with the bill writes the outcome to the row and, on approval, runs join or leave, which change
 * the staff and what hangs on them. Badge rows say who holds which device, and carry copies that
 * to the person, so it has to run after a badge changes hands. The fill functions and the routes
 * share these helpers, so sample rows and rows made by requests behave alike.
 */
import { decide, staffStates, submitBill } from './approvals.ts'
import { clocksOf, itemsOf } from './attendance.ts'
import { create, get, page, remove } from './engine.ts'
import { posts } from './organisation.ts'
import { accounts, employ, ofDepartment, staffOf } from './people.ts'
import { equipStaff } from './places.ts'
import { backAt, date, day, time } from './times.ts'
import { type Call, isEmployed, Refusal, type Routes, type Row, type World } from './world.ts'

/**
 * Both sides are needed together: everybody on the staff is filled with these, and join falls back
 * to them when a registration lacks either picture.
 */
const cardPictures = { cardPicFront: 'card-emblem', cardPicOpposite: 'card-portrait' }

/** What the cards say that people hold up who want to join; the last one has worked here before. */
const newcomers = [
  { name: '周桂芳', sex: '女', idNumber: '361022198704122328' },
  { name: '郑国强', sex: '男', idNumber: '361022197911053419' },
  { name: '吴秀兰', sex: '女', idNumber: '361022198208172226' },
]
/**
 * Tied to the position in newcomers, so reordering that list changes who counts as having worked
 * here before.
 */
const former = newcomers[2]!.idNumber
/**
 * The fixed number is matched by itself because no staff row has to exist for it; anybody else
 * counts only once their own row is no longer employed.
 */
const isFormer = (world: World, cardNo: unknown) =>
  cardNo === former || world.every('staff').some((person) => person.cardNo === cardNo && !isEmployed(person))

/**
 * An unknown id gives an empty text, so callers can store the result without checking it.
 */
const nameOf = (world: World, staffId: unknown) => (world.find('staff', staffId)?.realName as string) ?? ''

/**
 * Hands in that somebody joins. Once it is approved they stand in the directory, and clean the grid they were given. Whoever
 * is given no department joins the company itself.
 */
function register(world: World, { password = '', entryTime, ...record }: Row, creator: string) {
  // A deptId that is missing or matches no department with a companyId ends at the first of those
  // that have one. At least one such department must exist.
  const own = world.table('departments').filter(({ companyId }) => companyId)
  const { deptId, deptName, companyId } = own.find((dept) => dept.deptId === record.deptId) ?? own[0]!
  // The department fields come after the record, so what was looked up wins over what was sent.
  // The password and entryTime were taken out beforehand: the password stays out of the stored
  // entry, and entryTime only serves when there is no entryDate.
  const entry = world.add('entries', {
    ...record,
    ...{ deptId, deptName, companyId },
    entryDate: record.entryDate ?? entryTime,
    postName: posts.find(({ id }) => id === record.postId)?.name,
    lederUserName: nameOf(world, record.lederUserId),
    cleaningGrid: record.gridId ? { gridName: world.get('grids', record.gridId).gridName } : undefined,
    userInfo: { nickname: creator },
  })
  // The callback is the one place where the entry's flowStatus follows its bill. It also holds on
  // to the password until join can store it.
  submitBill(world, 'entry', `${entry.realName}的入职申请`, creator, entry, (state) => {
    entry.flowStatus = staffStates[state]
    if (state === 'agreed') join(world, entry, password)
  })
  return entry
}

/**
 * The person has to be employed first, since the grid needs their id and the later steps write to
 * their row.
 */
function join(world: World, entry: Row, password: string) {
  const { username, realName, mobile, sex, cardNo, deptId, postName, entryDate, photoFileId } = entry
  // The form sends sex as text while staff rows hold a number: '2' becomes 2. readCard later
  // compares it with the number 1.
  const person = employ(world, { username, realName, mobile, sex: Number(sex), cardNo, deptId, postName, entryDate })
  const grid = world.find('grids', entry.gridId)
  if (grid) grid.baoJieId = person.id
  equipStaff(world, [person])
  const { cardPicFront, cardPicOpposite, emergencyContact, emergencyPhone, lederUserId, lederUserName } = entry
  // Whose card has not been photographed brings it along on the first day.
  const card = cardPicFront && cardPicOpposite ? { cardPicFront, cardPicOpposite } : cardPictures
  // An authFaceStatus of 0 leaves the person to be certified, which the authentication route does
  // by setting it to 1. If just one side of the card was sent, both sides come from cardPictures.
  Object.assign(person, { cardNo, authFaceStatus: 0, photoFileId, ...card })
  Object.assign(person, { emergencyContact, emergencyPhone, lederUserId, lederUserName, staffFile: entry.staffFile })
  // Keyed by the login name, not by the id of the person.
  world.add('passwords', { id: username, password })
  // Comes last so that the badge fields on the person agree with the badges table; somebody
  // without a badge ends with an empty elecWorkCard and an assetCount of 0.
  carry(world, person)
}

/** What somebody is planned for beside their shifts, with the day that it is about. */
const plans = [
  ['car plan items', 'driverId', 'workDay'],
  ['spot checks', 'childId', 'checkTime'],
] as const
/** What somebody looks after or drives, by the fields that say so. */
const duties = [
  ['grids', 'baoJieId'],
  ['grids', 'zhuGuanId'],
  ['quarters', 'zhuGuanId'],
  ['sites', 'managerId', 'managerName', 'managerTel'],
  ['cars', 'driverId'],
] as const

/** Whoever leaves is planned for nothing more from that day on, when what was theirs begins to wait for somebody else. */
function leave(world: World, { staffId, leaveTime }: Row) {
  // Runs on approval. The date of leaving and the removal of plans take effect at once, while
  // duties and badges are left to the callback for leaveTime.
  const person = world.get('staff', staffId)
  person.leftOn = leaveTime
  // As text, '9' sorts after a date such as '2999-01-01', so the span has an open end. Items with
  // a clock-in are kept, as they record work that was begun.
  for (const item of itemsOf(world, staffId, [leaveTime, '9']))
    if (!clocksOf(world, item).beginAttendantTime) world.remove('plan items', item)
  // The rows are copied before the loop because it removes from the same table. Dates are compared
  // as text: '2999-01-01 08:00' is greater than '2999-01-01', so plans on the day of leaving go
  // too.
  for (const [table, field, day] of plans)
    for (const row of [...world.every(table)] as Row[])
      if (row[field] === staffId && row[day] >= leaveTime) world.remove(table, row)
  world.on(leaveTime, () => {
    // The first field of a duty decides whether the row is theirs and is tested once, before
    // anything is cleared. A site therefore loses managerId, managerName and managerTel together.
    for (const [table, ...fields] of duties)
      for (const row of world.every(table))
        if (row[fields[0]] === staffId) for (const field of fields) row[field] = null
    // An empty staffId marks a badge that nobody holds, the same value that the free badges are
    // filled with.
    for (const badge of world.every('badges')) if (badge.staffId === staffId) badge.staffId = ''
    // Needed after the badges were released, or the person would still show a device.
    carry(world, person)
  })
}

/**
 * Used for the sample leaves and by the commit route, so both meet the same check for duplicates.
 */
function submitLeave(world: World, record: Row, sender: string) {
  const isUnderWay = ({ staffId, flowStatus }: Row) =>
    staffId === record.staffId && [staffStates.waiting, staffStates.agreed].includes(flowStatus)
  // Looks at the leaves of the same person and stops at one that is waiting or agreed. A leave in
  // another state does not stand in the way of a new one.
  if (world.every('leaves').some(isUnderWay)) throw new Refusal('该人员已提交离职申请')
  // The leave only takes effect when its bill is agreed; other outcomes change nothing but
  // flowStatus.
  submitBill(world, 'leave', `${record.staffName}的离职申请`, sender, record, (state) => {
    record.flowStatus = staffStates[state]
    if (state === 'agreed') leave(world, record)
  })
}

/** Some who leave: one asked for it yesterday, one has yet to hand it in. */
export const fillLeaves = (world: World) => backAt(time(-day), () => applyToLeave(world))

function applyToLeave(world: World) {
  // Skips three cleaners and takes the next two, so at least five of them are needed.
  const [first, second] = staffOf(world, '保洁员').slice(3)
  for (const [person, remark] of [
    [second!, ''],
    [first!, '返乡照顾家人'],
  ] as const) {
    // The remark decides everything else: with one, the leave has pictures, a date offset of one
    // day and is handed in; with none, it has no pictures, an offset of 15 days and stays at
    // flowStatus 1.
    const record = world.add('leaves', {
      flowStatus: 1,
      staffId: person.id,
      staffName: person.name,
      postId: person.postId,
      postName: person.postName,
      deptId: person.deptId,
      companyId: person.companyId,
      entryTime: person.entryDate,
      leaveTime: date(remark ? day : 15 * day),
      leaveReason: '1',
      images: remark ? ['photo-1', 'photo-2'] : [],
      remark,
      creator: accounts[2]!.realName,
    })
    if (remark) submitLeave(world, record, record.creator)
  }
}

/** A leave can be changed until it is handed in. Where it stands is not for the app to say. */
function postOf(world: World, staffId: unknown) {
  // Gives nothing for an unknown person. Spreading or assigning that adds no fields, so the
  // callers keep the values they already have.
  const person = world.find('staff', staffId)
  return person && { postId: person.postId, postName: person.postName, deptId: person.deptId }
}

/**
 * flowStatus is taken out of what was sent, so a request cannot move a leave along. postOf is
 * assigned last and overrides a post or department that the request names. The record is returned
 * so that the commit route can hand it in.
 */
function changeLeave({ world, params: { flowStatus: _, ...changes } }: Call) {
  const record = world.get('leaves', changes.id)
  // 1 is the state in which a leave is created; anything else means that its bill has been handed
  // in.
  if (record.flowStatus !== 1) throw new Refusal('该离职申请已提交')
  return Object.assign(record, changes, postOf(world, changes.staffId))
}

/** A person's badge is what is bound to them. */
function carry(world: World, person: Row) {
  // Recounts from the badges table instead of adding or subtracting, so calling it twice does no
  // harm. With two badges the first one's deviceNum becomes elecWorkCard and assetCount is 2.
  const own = world.every('badges').filter(({ staffId }) => staffId === person.id)
  const elecWorkCard = (own[0]?.deviceNum as string) ?? ''
  Object.assign(person, { elecWorkCard, hasEquipment: elecWorkCard !== '', assetCount: own.length })
}

/**
 * Needs staff, departments and accounts to be filled already. The pictures go to everybody first,
 * because one person's are blanked right after.
 */
export function fillStaffRecords(world: World) {
  const staff = world.table('staff')
  const manager = accounts[0]!.realName
  for (const person of staff) Object.assign(person, cardPictures)
  // One of those who still have to be certified has no picture of their card.
  const uncertified = staff.find(({ authFaceStatus, username }) => !authFaceStatus && !username)!
  // The empty cardPicOpposite is what readCard searches for when the last look at the staff named
  // nobody.
  Object.assign(uncertified, { cardPicFront: '', cardPicOpposite: '', photoFileId: '' })

  // The empty id makes these badges unbound, so there is something to hand out.
  const free = [1, 2, 3, 4].map((number) => ({ id: '', elecWorkCard: `GP20000${number}` }))
  const badges: Row[] = [...staff.filter(({ elecWorkCard }) => elecWorkCard), ...free]
  // The index keeps the numbers apart: index 2 gives ZC3003, 106480000074 and R7000182, created 22
  // days ago.
  for (const [index, { id, elecWorkCard }] of badges.entries()) {
    world.add('badges', {
      deviceNum: elecWorkCard,
      staffId: id,
      createTime: time(-(20 + index) * day),
      createUserName: manager,
      assetCode: `ZC${String(3001 + index)}`,
      simCardNo: `1064${String(80_000_000 + index * 37)}`,
      thirdValidateCode: `R${String(7_000_000 + index * 91)}`,
    })
  }

  // Shared by both sample registrations, which add their own realName. Values are text, as the
  // form sends them.
  const entry = {
    ...{ sex: '2', cardNo: '361022199002143325', cardExpireTime: '2999-01-01', mobile: '13870001234' },
    ...{ username: '13870001234', ...cardPictures },
    ...{ address: '江东省东城市东城区解放路12号', politicalFace: '1', householdRegisterType: '1' },
    ...{ emergencyContact: '李建华', emergencyPhone: '13870005678', photoFileId: 'portrait', remark: '' },
    ...{ deptId: '12', postId: '5', lederUserId: staff[0]!.id, entryDate: date(3 * day), trialTime: '3' },
    ...{ jotStatus: '1', relationshipStatus: '1', specialPersonType: '', socialSecurityFlag: '1' },
    ...{ socialOrg: '东城区社保中心', providentFundFlag: '0', noFundReason: '3', employerLiabilityInsuranceFlag: '1' },
    staffFile: [{ infraFileId: 'photo-1' }],
  }
  const other = { ...entry, realName: '孙明', sex: '1', cardNo: '361022198811023317' }
  // The bill has to exist before it can be refused: handed in two days ago, decided 1.2 days ago.
  // Its id is read from flowId on the entry that register returned.
  const refused = backAt(time(-2 * day), () => register(world, other, manager))
  backAt(time(-1.2 * day), () => decide(world.get('bills', refused.flowId), 'captain', 'refuse', '健康证已过期'))
  // No decision follows, so this registration is left open.
  backAt(time(-day), () => register(world, { ...entry, realName: '李红霞' }, accounts[2]!.realName))
}

/**
 * Whether the badge is held, shown as 1 or 0, is worked out from staffId on each request and not
 * stored. The installation time is empty for a free badge, and for a newly bound one it is the
 * time of binding, since bind resets createTime.
 */
const showBadge = (row: Row, { world }: Call): Row => ({
  ...row,
  useCount: row.staffId ? 1 : 0,
  status: row.staffId ? 1 : 0,
  equipmentNo: row.deviceNum,
  equipmentName: '智能工牌',
  assetName: '智能工牌',
  assetTypeName: '定位设备',
  deviceModelName: 'W200',
  equipmentModelName: 'W200',
  companyName: world.find('staff', row.staffId)?.companyName,
  deliveryTime: date(-300 * day),
  storageTime: date(-280 * day),
  installTime: row.staffId && row.createTime,
})

/**
 * An unknown number gives undefined instead of an error.
 */
const badge = (call: Call, deviceNum: string) => {
  const found = call.world.every('badges').find((row) => row.deviceNum === deviceNum)
  return found && showBadge(found, call)
}

/** One new device joins those that somebody has; any other list is what they keep. */
function bind({ world, params: { fields, staffId } }: Call) {
  const person = world.get('staff', staffId)
  const given = fields.map(({ deviceNum }: Row) => deviceNum)
  // The number on the entry tells the two kinds of list apart, not its length alone. Somebody with
  // A and B who sends C with number 1 ends with all three; sending just A without that number
  // releases B.
  const isAdded = fields.length === 1 && fields[0].number === 1
  for (const row of world.table('badges')) {
    const [isOwn, isGiven] = [row.staffId === staffId, given.includes(row.deviceNum)]
    if (isAdded && isGiven) {
      // The former holder must be looked up before staffId is overwritten, and recounted after it,
      // or they would keep showing the device.
      const before = world.find('staff', row.staffId)
      Object.assign(row, { staffId, createTime: time() })
      if (before) carry(world, before)
    } else if (!isAdded && isOwn && !isGiven) {
      // An empty list therefore releases all of the person's badges. A listed badge that is not
      // theirs is left alone in this case.
      row.staffId = ''
    }
  }
  // Waits until the loop is done, so the count covers all changes.
  carry(world, person)
  return true
}

/**
 * Nobody can read a card here. Whoever is being certified holds up their own, and in a registration it is the next one of
 * those who want to join.
 */
function readCard({ world, params }: Call) {
  // This type asks for the side with the validity, so no person has to be worked out.
  if (Number(params.ocrType) === 1) return { validDateEnd: '长期' }
  const looks = /staff\/(page|get)$|post\/list-all-simple$/
  // The request itself does not say what the card is for, so the latest look at the staff or at
  // the list of posts decides. One such look must have come before.
  const look = world.requests.filter(({ path }) => looks.test(path)).pop()!
  if (look.path.endsWith('simple')) {
    // The number of reads so far picks the card: one read gives the first newcomer, three the
    // last, four the first again. Reads made while certifying somebody count as well.
    const read = world.requests.filter((request) => /recognize/.test(request.path) && request.params.ocrType === '0')
    return { ...newcomers[(read.length - 1) % newcomers.length], address: '江东省东城市东城区和平路8号' }
  }
  // The person last looked at comes first; without one, the first who is neither certified nor has
  // a picture in cardPicOpposite. If nobody fits, the result is undefined.
  const person =
    world.find('staff', look.params.staffId) ??
    world.table('staff').find(({ authFaceStatus, cardPicOpposite }) => !authFaceStatus && !cardPicOpposite)
  return person && { name: person.realName, idNumber: person.cardNo, sex: person.sex === 1 ? '男' : '女' }
}

/**
 * Codes beginning with 003 are chosen from and others typed, which sets the first words of the
 * placeholder. The word for choosing is cut from the title so that it is not said twice: 网格选择
 * becomes 请选择网格.
 */
const row = (componentCode: string, componentTitle: string, required = 0, defaultValue = '') => ({
  componentCode,
  componentTitle,
  required,
  defaultValue,
  placeholder: `${componentCode.startsWith('003') ? '请选择' : '请输入'}${componentTitle.replace('选择', '')}`,
})
/**
 * Defaults are the words shown to people, not ids.
 */
const template = {
  templateGroupList: [
    {
      formGroupName: '工作安排',
      componentDetailList: [
        row('0030', '组织'),
        row('0030', '岗位', 1, '保洁员'),
        row('0030', '网格选择'),
        row('0031', '入职时间', 1),
        row('0030', '员工关系状态', 1, '劳务派遣'),
        row('0030', '试用期(月)', 0, '3个月'),
        row('0030', '是否购买社保'),
        row('0030', '不购买社保原因'),
      ],
    },
    {
      formGroupName: '个人资料',
      componentDetailList: [
        row('0010', '人员姓名', 1),
        row('0010', '身份证号', 1),
        row('0030', '性别', 1),
        row('0013', '手机号码', 1),
        row('0010', '衣服尺码'),
        row('0041', '工作照'),
        row('0020', '备注'),
      ],
    },
    { formGroupName: '证明材料', componentDetailList: [row('0040', '健康证', 1), row('0040', '其他材料')] },
  ],
}

export const staffRecordRoutes: Routes = {
  'GET /admin-api/system/staff-entry/page': page('entries', ofDepartment),
  'GET /admin-api/system/staff-entry/get': get('entries'),
  'GET /admin-api/system/staff-entry/getBybillId': ({ world, params }) =>
    world.every('entries').find(({ flowId }) => flowId === params.billId),
  'GET /admin-api/system/staff-entry/staffLeaveCheck': ({ world, params }) => isFormer(world, params.cardNo),
  'POST /admin-api/system/staff-entry/create'({ world, params, user }) {
    const { cardNo, username } = params
    // Two people can be registering the same newcomer.
    const waiting = world.every('entries').filter(({ flowStatus }) => flowStatus === staffStates.waiting)
    // An empty card number or login is not compared, so several people may lack one. Agreed
    // entries need no look of their own, since join has put them on the staff.
    for (const person of [...world.table('staff'), ...waiting]) {
      if (cardNo && person.cardNo === cardNo) throw new Refusal('该身份证号已登记')
      if (username && person.username === username) throw new Refusal('该登录账号已存在')
    }
    return register(world, params, user.realName).id
  },
  'GET /admin-api/system/staff/recognizeIdcard2': readCard,
  'GET /admin-api/system/template/get': ({ params }) => (params.id === 'entry' ? template : undefined),

  'GET /admin-api/system/staff-leave/page': page('leaves', ofDepartment),
  'GET /admin-api/system/staff-leave/get': get('leaves'),
  'GET /admin-api/system/staff-leave/getBybillId': ({ world, params }) =>
    world.every('leaves').find(({ flowId }) => flowId === params.billId),
  'POST /admin-api/system/staff-leave/create': create('leaves', ({ world, params, user }) => ({
    flowStatus: 1,
    // What is held without a person stands in the list of whoever holds it.
    deptId: user.deptId,
    ...postOf(world, params.staffId),
    creator: user.name,
  })),
  'PUT /admin-api/system/staff-leave/update': (call) => Boolean(changeLeave(call)),
  'PUT /admin-api/system/staff-leave/commit'(call) {
    // The changes are written before the leave is handed in. changeLeave also refuses a leave that
    // was committed before, so the same one cannot file two bills.
    submitLeave(call.world, changeLeave(call), call.user.name)
    return true
  },
  'DELETE /admin-api/system/staff-leave/delete': remove('leaves'),

  // A grid is idle when nobody cleans it, or whoever does is about to leave.
  'GET /admin-api/system/staff/blackCleaningGrid': page('grids', {
    // A leave in the table counts whatever its flowStatus, so a draft already offers the grid.
    where: ({ baoJieId }, { world }) => !baoJieId || world.table('leaves').some(({ staffId }) => staffId === baoJieId),
  }),

  'GET /admin-api/system/staff/page': page('staff', ofDepartment),
  'PUT /admin-api/system/staff/authentication'({ world, params }) {
    // The status comes after params, so the request cannot set another one. From then on readCard
    // no longer picks this person by itself.
    Object.assign(world.get('staff', params.id), params, { authFaceStatus: 1 })
    return true
  },

  'GET /admin-api/system/staff/getStaffAssetRelForApp': page('badges', { show: showBadge }),
  'GET /admin-api/system/staff/getEquipmentInfoByQRCode': (call) => badge(call, call.params.qrCode),
  'GET /admin-api/system/staff/get-badgeForApp': (call) => badge(call, call.params.equipmentNo),
  'PUT /admin-api/system/staff/updateStaffAssetRel': bind,
}
