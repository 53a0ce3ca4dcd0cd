/*
 * Staffs the project companies, finds people for the rest of the program and answers requests
 * about signing in, passwords and staff. hire files the departments, then puts each person through
 * employ, which works out the company from the department, so deptId is what places somebody.
 * Those with a username can sign in; a password of their own lies in a separate table and is
 * looked for before the common one. The staff trees are rebuilt from the tables on every request.
 */
import { all, create, sum, update, type Search } from './engine.ts'
import { companies, departments, departmentsBelow, posts } from './organisation.ts'
import { date, day } from './times.ts'
import { isEmployed, Refusal, type Routes, type Row, type World } from './world.ts'

/**
 * Split into single characters, because employ reads the first character of a name as the surname
 * and the rest as the given name.
 */
const surnames = [...'王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗']
const givenNames = '建国 秀英 志强 丽华 伟 敏 桂兰 海涛 玉梅 明 春生 红霞 国庆 小燕 永福 晓东 淑珍 磊 爱民 雪'.split(
  ' ',
)
/**
 * Each of these must be spelt as in givenNames, or the person is entered with sex 1.
 */
const women = new Set('秀英 丽华 敏 桂兰 玉梅 红霞 小燕 淑珍 雪'.split(' '))

/**
 * These have to match the names in posts to the letter: employ looks up the post's id by name and
 * throws when there is none.
 */
const post = { manager: '项目经理', captain: '车队长', inspector: '巡检员', driver: '驾驶员', cleaner: '保洁员' }

/** Who can sign in, all with the same password. */
export const accounts: Row[] = [
  { username: 'manager', realName: '陈志远', sex: 1, postName: post.manager, deptId: '10' },
  { username: 'captain', realName: '刘建军', sex: 1, postName: post.captain, deptId: '11' },
  { username: 'driver', realName: '王大勇', sex: 1, postName: post.driver, deptId: '11' },
]
export const password = '123456'

/** Everybody who can sign in, and the one behind an account. */
export const withAccount = (world: World) => world.every('staff').filter(({ username }) => username)
export const personOf = (world: World, username: unknown) =>
  withAccount(world).find((person) => person.username === username)!

export const staffOf = (world: World, postName: string) =>
  world.table('staff').filter((person) => person.postName === postName)

/** What records tell about the person whose id they hold in a field. */
export const toldOf = (world: World, idField: string, tell: string | ((person: Row) => unknown)) => (row: Row) => {
  const person = world.find('staff', row[idField])
  if (!person) return null
  return typeof tell === 'string' ? (person[tell] as unknown) : tell(person)
}

/** Who leads the vehicles of a company. */
export const captainOf = (world: World, companyId: unknown) =>
  world.every('staff').find((person) => person.postName === post.captain && person.companyId === companyId)!

/** Whoever can sign in with each project company that they see to: the manager has all of them. */
export const withCompanies = (world: World) =>
  withAccount(world).flatMap((person) =>
    (person.postName === post.manager ? companies : companies.filter(({ id }) => id === person.companyId)).map(
      ({ id: companyId, name: companyName }) => ({ person, companyId, companyName }),
    ),
  )

/** Somebody with all that a staff member has; only what is said of them differs. */
export function employ(world: World, person: Row): Row {
  const id = world.nextId()
  // The department must belong to a company: companies[companyId - 1] finds nothing for the group
  // at the top, whose companyId is 0, and reading its name throws.
  const dept = departments.find(({ deptId }) => deptId === person.deptId)!
  const [worked, relative] = [world.between(1, 12), world.pick(givenNames)]
  // Padded so that the whole number is eleven digits long: 42 becomes 13800000042, and the
  // emergency number 13900000042.
  const mobile = String(world.between(0, 99_999_999)).padStart(8, '0')
  const isCertified = world.between(0, 4) > 0
  // Age in days, about 24 to 55 years. At 9000 days adult is 9000 - 7300 = 1700, so somebody drawn
  // with twelve years of work, 4380 days, is entered as having started 1700 days ago.
  const age = world.between(9000, 20_000)
  // Nobody works or drives before they are twenty.
  const adult = age - 20 * 365
  // person is spread last, so that what the caller says, such as the sex or username of an
  // account, wins over what is made up here.
  const employed = {
    id,
    userId: `u${id}`,
    name: person.realName,
    sex: women.has(person.realName.slice(1)) ? 2 : 1,
    mobile: `138${mobile}`,
    emergencyContact: person.realName[0] + relative,
    emergencyPhone: `139${mobile}`,
    deptName: dept.deptName,
    postId: posts.find(({ name }) => name === person.postName)!.id,
    companyId: dept.companyId,
    companyName: companies[dept.companyId - 1]!.name,
    photoFileId: 'portrait',
    jobStatus: 1,
    authFaceStatus: Number(isCertified),
    birthDate: date(-age * day),
    entryDate: date(-Math.min(worked * 365, adult) * day),
    safeWorkCount: 1286,
    driverLicenseTypeId: '3',
    driverLicenseGetTime: date(-adult * day),
    oilRegistWaterMark: 1,
    workbenchDataCode: tiles,
    ...person,
  }
  world.fill('staff', [employed])
  return employed
}

export function hire(world: World) {
  world.fill(
    'departments',
    departments.map((dept) => ({ id: dept.deptId, ...dept })),
  )
  const add = (person: Row) => employ(world, person)
  accounts.forEach(add)
  // Captains are listed for departments 21 and 30 alone, since the account of the captain in
  // department 11 already leads company 1. captainOf takes the first it finds for a company and
  // promises there is one, so each company needs its captain.
  for (const [deptId, postName, count] of [
    ['11', post.driver, 12],
    ['21', post.driver, 8],
    ['21', post.captain, 1],
    ['12', post.cleaner, 14],
    ['13', post.cleaner, 12],
    ['22', post.cleaner, 9],
    ['10', post.inspector, 4],
    ['20', post.inspector, 3],
    ['31', post.cleaner, 8],
    ['30', post.inspector, 2],
    ['31', post.driver, 4],
    ['30', post.captain, 1],
  ] as const) {
    for (let number = 0; number < count; number++) {
      add({ realName: world.pick(surnames) + world.pick(givenNames), deptId, postName })
    }
  }
}

/**
 * Declared below employ, which reads it only when called; hiring somebody while this module is
 * still loading would fail.
 */
const tiles = [
  ['plate_item_04', '今日告警', '#FF4747'],
  ['plate_item_05', '今日排班', '#13B97D'],
  ['plate_item_10', '待处理事件', '#237AE4'],
].map(([code, name, color]) => ({ code, name, color }))

function tree(world: World, parentId = ''): Row[] {
  return world
    .table('departments')
    .filter((dept) => dept.parentId === parentId)
    .map(({ deptId, deptName }) => {
      const staffs = world.table('staff').filter((person) => person.deptId === deptId)
      const children = tree(world, deptId)
      // Counts go up from below: as hired, department 10 has five of its own and adds 14, 14 and
      // 12 from its teams, which makes 45.
      return {
        deptId,
        deptName,
        staffs,
        children,
        number: staffs.length + sum(children, 'number'),
      }
    })
}

/** The same as one flat list, with how many of each department are online. */
function flatTree(world: World): Row[] {
  const staff = world.table('staff')
  const counted = world.table('departments').map(({ deptId, parentId, deptName }) => {
    const below = departmentsBelow(deptId)
    const own = staff.filter((person) => below.includes(person.deptId))
    const deptOnlineStaffNum = own.filter(({ online }) => online).length
    return { id: deptId, parentId, name: deptName, deptStaffNum: own.length, deptOnlineStaffNum }
  })
  // Each person is listed once, under their own department, though counted in every one above it
  // as well. They have a staffId and no id, which sets them apart from the departments.
  const people = staff.map(({ id, deptId, realName, onlineStatus }) => ({
    parentId: deptId,
    name: realName,
    staffId: id,
    onlineStatus,
  }))
  return [...counted, ...people]
}

/** Those of a department and of all below it. */
export const ofDepartment: Search = {
  ignore: ['deptId', 'onJob'],
  where: ({ deptId }, { params }) => !params.deptId || departmentsBelow(params.deptId).includes(deptId),
}

const passwordOf = (world: World, username: string): string => world.find('passwords', username)?.password || password

/** Whoever signs in with this name and this password. */
export const identify = (world: World, username: string, entered: unknown): Row | undefined =>
  entered === passwordOf(world, username) ? personOf(world, username) : undefined

export const peopleRoutes: Routes = {
  'POST /admin-api/system/auth/login'({ world, params }) {
    const person = identify(world, params.username, params.password)
    // A wrong password and an unknown name both come back from identify as undefined and get the
    // same refusal.
    if (!person) throw new Refusal('登录失败，账号密码不正确', 1002000000)
    return {
      accessToken: `token-${person.id}-${world.nextId()}`,
      userId: person.userId,
      staffId: person.id,
      tenant: { id: 1, name: '城市环境服务集团', deptId: '1' },
      deptId: person.deptId,
      deptName: person.deptName,
      postId: person.postId,
      companyId: person.companyId,
      companyName: person.companyName,
    }
  },
  // Whoever is in front of the camera is the one that is looked for, or the user when that is nobody.
  'POST /app-api/system/staff/face-search-living': ({ world, params, user }) =>
    world.find('staff', params.gridStaffId) ?? user,
  'POST /app-api/system/staff/face-biopsy-living': () => true,
  'GET /admin-api/system/auth/companys': () => ({ companys: companies }),
  'GET /admin-api/system/auth/get-permission-info': () => ({
    permissions: ['run_monitor', 'run_control', 'run_setting'],
  }),
  'GET /admin-api/system/tenant/get': () => ({
    id: 1,
    appName: '净巡通',
    about: '<p>净巡通为城市环卫作业人员提供作业登记、审批与监管服务。</p>',
    versionImg: 'icon-star-237AE4',
  }),
  'GET /app-api/system/staff/get'({ world, params }) {
    const person = world.get('staff', params.staffId)
    // Works on a copy, so the jobStatus worked out here is sent without being written to the row.
    return { ...person, jobStatus: Number(isEmployed(person)) }
  },
  'GET /app-api/system/staff/list-all-simple': ({ world }) => tree(world),
  'GET /app-api/system/staff/list-company-staff': ({ world }) => tree(world),
  'GET /app-api/system/staff/dept-staff-tree': ({ world }) => flatTree(world),
  'POST /app-api/system/my/updatePassword'({ world, user, params }) {
    if (params.oldPassword !== passwordOf(world, user.username)) throw new Refusal('旧密码不正确')
    // Filed under the username because passwordOf looks it up by that id; under the userId it
    // would not be found.
    world.add('passwords', { id: user.username, password: params.newPassword })
    return true
  },
  'POST /app-api/system/app-user-info/create-feedback': create('feedback', ({ user }) => ({
    creatorId: user.userId,
    status: 0,
  })),
  'GET /admin-api/system/feedback-item/findFeedbackItem': all('feedback replies'),
  'PUT /app-api/system/staff/update': update('staff'),
}
