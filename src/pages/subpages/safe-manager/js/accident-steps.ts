import type { DetailRow } from '@/components/detail/rows'
import type { AccidentHandling, AccidentInfo } from '@/network/apis/safe'
import { safeDict } from './safe-util'

/** What follows from an accident, in this order. All but the second are approved, each by a process of its own. */
export const steps: { name: string; processCode?: string }[] = [
  { name: '事故上报', processCode: 'NJWK0PW0X6HSXY4LH23PU7D5R' },
  { name: '责任认定' },
  { name: '事故处理', processCode: 'DANBZL1QAVH0CZ8QHU8BB0BGS' },
  { name: '事故赔偿', processCode: 'OGAYLAGE3B92V00Q6OH82ZKS3' },
  { name: '事故处置', processCode: 'K2CQ739PMOYM7LDWUYTBEWNZ8' },
]

/** How many of the steps an accident has reached. */
export function reachedSteps({ status, accidentHandleAppViewVO: handling }: AccidentInfo) {
  if ([12, 14, 15].includes(Number(status))) return 5
  if (handling?.compensateState) return 4
  if (handling?.handlingState) return 3
  return handling?.positState ? 2 : 1
}

/** A step in which an accident is settled: how it went, what was said about it, and its documents. */
export interface Settlement {
  title: string
  rows: DetailRow<AccidentHandling>[]
  remark: [title: string, field: keyof AccidentHandling]
  /** The kind of its documents. */
  category: number
  bill?: [id: keyof AccidentHandling, status: keyof AccidentInfo]
}

const percent = { unit: '%' }
const progress = (state: keyof AccidentHandling, word: string) => (handling: AccidentHandling) =>
  handling[state] === 2 ? `${word}完成` : `${word}中`
const payment = (flag: keyof AccidentHandling, word: string) => (handling: AccidentHandling) =>
  Number(handling[flag]) === 1 ? word : '不用赔偿'
const none = { missing: '0' }

export const determination: Settlement = {
  title: '责任认定',
  rows: [
    ['认定状态', progress('positState', '认定')],
    ['认定进度', 'positProgress', percent],
    ['责任判定', 'liabilityJudgment', { dict: safeDict.liability }],
    ['伤害程度', 'injuryLevel', { dict: safeDict.injuryLevel }],
  ],
  remark: ['认定说明', 'positRemark'],
  category: 1,
}

export const handling: Settlement = {
  title: '事故处理',
  rows: [
    ['处理状态', progress('handlingState', '处理')],
    ['处理进度', 'handlingProgress', percent],
    ['处理方式', 'handlingType', { dict: safeDict.handlingType }],
    ['公司垫付', 'advancePayment'],
  ],
  remark: ['处理说明', 'handlingRemark'],
  category: 2,
  bill: ['lawsuitBillId', 'lawsuitBillStatus'],
}

export const compensation: Settlement = {
  title: '事故赔偿',
  rows: [
    ['赔偿状态', progress('compensateState', '赔偿')],
    ['赔偿进度', 'compensateProgress', percent],
    ['公司赔偿情况', payment('companyCompensate', '公司赔偿')],
    ['公司赔偿(元)', 'companyPayment', none],
    ['保险赔偿情况', payment('insureCompensate', '赔偿')],
    ['保险赔偿(元)', 'insurePayment', none],
  ],
  remark: ['赔偿说明', 'compensateRemark'],
  category: 3,
  bill: ['indemnifyBillId', 'indemnifyBillStatus'],
}
