import { keptEdition } from '@/common/edition'
import { APIMainte, type UpkeepBill } from '@/network/apis/mainte'
import type { Params } from '@/network/request'
import { applyStatusInfo, registerStatusInfo } from './mainte-util'

interface BillKind {
  title: string
  word: '保养' | '维修'
  statusInfo: typeof applyStatusInfo
  /** What can be done with a bill that is open for changes, by its status; every other one is only looked at. */
  actions: Record<number, readonly string[]>
  mileage: keyof UpkeepBill
  costs: readonly [title: string, field: keyof UpkeepBill]
  form: string
  detail: string
  /** Applications are made and deleted here; registers come from the platform. */
  application?: {
    history: string
    remove: (parameter: Params) => Promise<unknown>
    load: (parameter: Params) => Promise<{ data?: { status?: number } }>
  }
}

const pathOf = (page: string) => `/pages/subpages/mainte-manager/${page}/${page}`

export const loadMainte = async (row: Params) => ({ data: (await APIMainte.mainteDetail(row)).data?.applyRespVO })
export const loadRepair = async (row: Params) => ({ data: (await APIMainte.repairApplyDetail(row)).data?.applyRespVO })

const maintenance = { word: '保养', mileage: 'protectMileage' } as const
const repair = { word: '维修', mileage: 'repairMileage' } as const
const applications = {
  statusInfo: applyStatusInfo,
  costs: ['预计费用', 'expectFee'],
  actions: { 0: ['编辑', '删除'], 3: ['编辑', '删除'] },
} as const
const registers = (name: string) =>
  ({
    statusInfo: registerStatusInfo,
    costs: ['实际费用', 'finalFee'],
    actions: { 0: [name], 3: [name, '详情'] },
  }) as const

const kinds: Record<string, BillKind> = {
  1: {
    ...maintenance,
    ...applications,
    title: '车辆保养申请',
    form: pathOf('mainte-apply'),
    detail: pathOf('mainte-detail'),
    application: { history: '保养记录', remove: APIMainte.mainteDelete, load: loadMainte },
  },
  3: {
    ...maintenance,
    ...registers('保养登记'),
    title: '车辆保养登记',
    form: pathOf('mainte-register'),
    detail: pathOf('mainte-register-detail'),
  },
  5: {
    ...repair,
    ...applications,
    title: '车辆维修申请',
    form: pathOf('repair-apply'),
    detail: pathOf('repair-detail'),
    application: { history: '维修记录', remove: APIMainte.repairApplyDelete, load: loadRepair },
  },
  7: {
    ...repair,
    ...registers('维修登记'),
    title: '车辆维修登记',
    form: pathOf('repair-register'),
    detail: pathOf('repair-register-detail'),
  },
}

/** The page with the bills of a kind, in the edition that the user works with. */
export const billsOf = (from: string) => `${pathOf('mainte-list')}?from=${from}&pageFrom=${keptEdition('2')}`

/** Maintenance and repair, each with its application and its register: the four kinds of bills, as menus number them. */
export const billKind = (from: string) => kinds[from] ?? kinds[1]!
