/*
 * Runs the approvals of the demo: a record is handed in as a bill, the captain and then the
 * manager decide on it, and the record learns the outcome through the bill's follow callback. The
 * step of a bill is the index of the node whose turn it is; the list of open bills, the buttons
 * and the picture are all derived from it. submitBill calls follow with 'waiting', and decide
 * calls it again when the bill ends.
 */
import { accounts } from './people.ts'
import { after, backAt, hour, now, time } from './times.ts'
import { Refusal, type Call, type Row, type Routes, type World } from './world.ts'

const seconds = () => Math.floor(now() / 1000)

interface Process {
  id: string
  parentId: string
  name: string
  /** The bill's page in the app; without one it is a form on the platform. */
  page?: string
}

/** An accident has a bill for its report, its handling, its compensation and its disposition; the app knows their codes. */
export const accidentProcesses = [
  'NJWK0PW0X6HSXY4LH23PU7D5R',
  'DANBZL1QAVH0CZ8QHU8BB0BGS',
  'OGAYLAGE3B92V00Q6OH82ZKS3',
  'K2CQ739PMOYM7LDWUYTBEWNZ8',
] as const

/**
 * There are two levels only: entries with the parent '0' stand on top, the others directly below
 * one of them. The filter in list looks no further than one parent.
 */
const processes: Process[] = [
  { id: 'car', parentId: '0', name: '车辆' },
  { id: 'mainte', parentId: 'car', name: '保养申请', page: 'mainte-manager/mainte-detail/mainte-detail?from=1' },
  {
    id: 'mainteRegister',
    parentId: 'car',
    name: '保养登记',
    page: 'mainte-manager/mainte-detail/mainte-detail?from=2',
  },
  { id: 'repair', parentId: 'car', name: '维修申请', page: 'mainte-manager/repair-detail/repair-detail?from=1' },
  {
    id: 'repairRegister',
    parentId: 'car',
    name: '维修登记',
    page: 'mainte-manager/repair-detail/repair-detail?from=2',
  },
  { id: 'fuel', parentId: 'car', name: '加油审批' },
  { id: 'event', parentId: '0', name: '事件审核', page: 'event-manager/event-detail/event-detail?from=7' },
  { id: 'safety', parentId: '0', name: '安全' },
  ...accidentProcesses.map((id, index) => ({
    id,
    parentId: 'safety',
    name: ['事故上报', '事故处理', '事故赔偿', '事故处置'][index]!,
    page: 'safe-manager/accident-report-detail/accident-report-detail',
  })),
  { id: 'staff', parentId: '0', name: '人事' },
  { id: 'entry', parentId: 'staff', name: '入职审批', page: 'personal-manager/personal-approval/personal-approval' },
  { id: 'filing', parentId: 'staff', name: '报备审批' },
  { id: 'replacement', parentId: 'staff', name: '补卡审批' },
  { id: 'leave', parentId: 'staff', name: '离职审批', page: 'personal-manager/personal-leave/personal-leave-detail' },
]

/** The nodes of a process, by the account that decides there. */
const nodes = [
  { nodeName: '车队长审批', username: 'captain' },
  { nodeName: '项目经理审批', username: 'manager' },
]

const nameOf = (username: string) => accounts.find((account) => account.username === username)!.realName

/** How a record learns what becomes of its bill. */
type Follow = (state: 'waiting' | 'agreed' | 'refused', bill: Row) => void

const form = '/server_images/other/form.html?id=1'

export const staffStates = { waiting: 2, refused: 4, agreed: 5 }

/** Hands a record in for approval: the first approver finds its bill in their list. */
export function submitBill(
  world: World,
  process: string,
  title: string,
  sender: string,
  record: Row = {},
  follow: Follow = (state) => (record.flowStatus = staffStates[state]),
): Row {
  const { name, page } = processes.find(({ id }) => id === process)!
  const { companyId } = record
  const bill = world.add('bills', {
    ...(companyId && { companyId }),
    follow,
    processId: process,
    processCode: process,
    typeName: name,
    title,
    senderName: sender,
    startTime: seconds(),
    formLink: page ? `/pages/subpages/${page}` : form,
    step: 0,
    history: [{ nodeName: '发起申请', userName: sender, status: 2, dateline: seconds(), opinion: '提交申请' }],
  })
  record.flowId = bill.id
  // By now the bill is in the table and the record has its flowId. The callback runs before
  // submitBill returns, so it must not count on anything the caller does to the bill afterwards.
  follow('waiting', bill)
  return bill
}

/** Hands in what has no approval page in the app: its web form shows what it is about. */
export function submitForm(
  world: World,
  process: 'fuel' | 'filing' | 'replacement',
  title: string,
  sender: string,
  record: Row,
  content: string[],
  follow: Follow = () => {},
) {
  const states = { waiting: 1, agreed: 2, refused: 3 }
  // The record's own status is set first, then the caller's callback is told. Its first call comes
  // from within submitBill, when the bill has no content yet.
  const bill = submitBill(world, process, title, sender, record, (state, bill) => {
    record.approvalStatus = states[state]
    follow(state, bill)
  })
  bill.content = content
}

export function fillBills(world: World) {
  const bill = submitBill(world, 'mainte', '洒水车作业方案', nameOf('driver'))
  // The page link that submitBill took from the process is replaced, so this bill opens as a web
  // form and not as a maintenance application.
  Object.assign(bill, {
    typeName: '平台表单',
    formLink: form,
    content: ['主干道每日洒水增加一次，避开早晚高峰'],
  })
}

/**
 * Step 0 is the captain, 1 the manager; at 2 there is no node left and the bill is closed.
 */
const current = (bill: Row) => nodes[bill.step]
export const isWaitingFor = (bill: Row, username: string) => current(bill)?.username === username

export function decide(bill: Row, username: string, decision: string, opinion: string) {
  // The bill must still be open, and callers see to it that it is this user's turn; the route asks
  // isWaitingFor first.
  const { nodeName } = current(bill)!
  bill.history.push({
    nodeName,
    userName: nameOf(username),
    status: decision === 'agree' ? 2 : 3,
    dateline: seconds(),
    opinion,
  })
  // A refusal skips the nodes that are left: the captain's no takes the bill from step 0 to 2
  // without the manager. Any word but 'agree' counts as a refusal.
  bill.step = decision === 'agree' ? bill.step + 1 : nodes.length
  // The step has to move first: after the captain's agreement the manager's node is current and
  // the record hears nothing, after the manager's there is none and it hears 'agreed'.
  if (!current(bill)) bill.follow(decision === 'agree' ? 'agreed' : 'refused', bill)
}

/** The approvers agree one after the other, some hours after a moment of the past; without a number all of them. */
export function agreeTo(bill: Row, since: string, opinion = '同意', count = nodes.length) {
  // This starts at the first node, so the bill must be undecided. The captain agrees one hour
  // after the given moment, the manager after two; a count of 1 leaves the bill with the manager.
  for (const [index, { username }] of nodes.slice(0, count).entries())
    backAt(after(since, (index + 1) * hour), () => decide(bill, username, 'agree', opinion))
}

const todo = ({ world, user }: Call) => world.table('bills').filter((bill) => isWaitingFor(bill, user.username))
/**
 * The first entry is the sender's and does not count as handling. Entries hold names and not
 * usernames, so two accounts must not share a real name.
 */
const handled = ({ world, user }: Call) =>
  world.table('bills').filter((bill) => bill.history.slice(1).some((node: Row) => node.userName === user.realName))

/** A bill as its row in the list; web forms stand under the platform's own address. */
const show = (
  { id, processId, processCode, typeName, title, senderName, startTime, formLink }: Row,
  address: string,
) => ({
  id,
  processId,
  processCode,
  typeName,
  title,
  senderName,
  startTime,
  formLink: formLink.startsWith('/server_images') ? address + formLink : formLink,
})

/**
 * The filter makes a new array, so sorting it leaves the table's own order alone, on which
 * fillAccidents relies.
 */
function list(bills: Row[], { params, address }: Call) {
  const { rangeTime = '', typeId = '' } = JSON.parse(params.q || '{}') as Record<string, string>
  // An empty range splits into one empty text, and then no limit applies.
  const [from, to] = rangeTime.split(' - ')
  const fitting = bills
    .filter((bill) => {
      const sent = time(bill.startTime * 1000 - Date.now())
      // A type fits by itself or as the parent: 'car' finds the bills of all vehicle processes,
      // 'fuel' only its own.
      const kinds = [bill.processId, processes.find(({ id }) => id === bill.processId)!.parentId]
      return (!from || (sent >= from && sent <= to!)) && (!typeId || kinds.includes(typeId))
    })
    .sort((one, other) => other.startTime - one.startTime)
  // Pages count from 1: page 2 with a limit of 10 takes the positions 10 to 19. The total below
  // counts everything that fits, not just this page.
  const page = fitting.slice((params.page - 1) * params.limit, params.page * params.limit)
  return { data: page.map((bill) => show(bill, address)), total: fitting.length }
}

/** The way of a bill as a picture, with the node where it stands. */
function diagram(bill: Row): string {
  const names = ['发起申请', ...nodes.map(({ nodeName }) => nodeName), '结束']
  const boxes = names.map((name, index) => {
    const top = 20 + index * 130
    // Boxes are 70 high and start 130 apart, which leaves 60 for the line down from the box above;
    // the first has none.
    const way = index ? `<path d="M150 ${top - 60}v60" stroke="#A7AEC1" stroke-width="3"/>` : ''
    // Box 0 is the sender, so step 0 colours box 1, the captain. A closed bill is at step 2 and
    // colours box 3, the end.
    const color = index === bill.step + 1 ? '#237AE4' : '#A7AEC1'
    return `${way}<rect x="40" y="${top}" width="220" height="70" rx="12" fill="${color}"/>
      <text x="150" y="${top + 43}" fill="#fff" font-size="24" text-anchor="middle">${name}</text>`
  })
  const height = names.length * 130
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 ${height}" width="300" height="${height}">${boxes.join('')}</svg>`
}

export const approvalRoutes: Routes = {
  'GET /admin-api/bpm/bill/list/rest/todo': (call) => list(todo(call), call),
  'GET /admin-api/bpm/bill/list/rest/approved': (call) => list(handled(call), call),
  'GET /admin-api/bpm/bill/list/rest/todo/size': (call) => ({ data: todo(call).length }),
  'GET /admin-api/bpm/process/type/list': () => ({ data: processes }),
  'GET /admin-api/bpm/bill/process/rest/edit/*'({ world, user, tail }) {
    const bill = world.get('bills', tail)
    const { content } = bill
    if (!isWaitingFor(bill, user.username)) return { data: { taskId: '', btns: [], content } }
    return {
      data: {
        content,
        selfTaskNames: current(bill)!.nodeName,
        taskId: `${tail}-${bill.step}`,
        btns: ['btn-agree', 'btn-refuse'],
      },
    }
  },
  'GET /admin-api/bpm/bill/process/rest/history/*'({ world, tail }) {
    const bill = world.get('bills', tail)
    const next = current(bill)
    // The node that an open bill waits at is added for the answer only; the history itself holds
    // nothing but what has happened.
    const waiting = next ? [{ nodeName: next.nodeName, userName: nameOf(next.username), status: 1 }] : []
    return { data: [...bill.history, ...waiting] }
  },
  'GET /admin-api/bpm/bill/diagram/rest/run/*': ({ world, tail }) => ({
    type: 'image/svg+xml',
    bytes: Buffer.from(diagram(world.get('bills', tail))),
  }),
  'POST /admin-api/bpm/bill/flow/rest/*'({ world, user, params, tail }) {
    const bill = world.get('bills', params.billId)
    // The task id carries the step: for bill 7 the captain's '7-0' no longer fits once the step is
    // 1, so a form that is sent twice decides once.
    if (!isWaitingFor(bill, user.username) || params.taskId !== `${bill.id}-${bill.step}`)
      throw new Refusal('该单据已处理')
    decide(bill, user.username, tail, params.content)
    return true
  },
  'POST /admin-api/bpm/third/part/bill/convert': ({ params }) => ({ data: decodeURIComponent(params.data) }),
}
