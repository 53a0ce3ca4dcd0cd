import { expect, test } from 'vitest'
import { APIEventManager } from '@/network/apis/event-manager'
import { APIMainte } from '@/network/apis/mainte'
import { APISafe } from '@/network/apis/safe'
import type { Table } from '../demo/tables'
import { button, confirm, openAs, text } from './app'
import { newWorld } from './platform'

type Row = Record<string, unknown> & { id: string }

interface Case {
  table: Table
  page: string
  /** How the record stands that the form is opened for. */
  isOpen: (row: Row) => boolean
  /** What a colleague does with it meanwhile. */
  goOn: (row: Row) => Promise<unknown>
  send: string
  writes: string
}

const upkeep = '/pages/subpages/mainte-manager'
const safety = '/pages/subpages/safe-manager'
const isDraft = ({ status }: Row) => status === 0

const cases: Record<string, Case> = {
  'an event': {
    table: 'events',
    page: '/pages/subpages/event-manager/event-report/event-report',
    isOpen: ({ eventState }) => eventState === 1,
    goOn: (event) => APIEventManager.reportUpadte({ ...event, eventState: '2' }),
    send: '提交',
    writes: 'event-info/update',
  },
  'a hazard': {
    table: 'hazards',
    page: `${safety}/safe-hazards-report/safe-hazards-report`,
    isOpen: isDraft,
    goOn: (hazard) => APISafe.hazardsReport({ ...hazard, submitFlag: '1' }, 'update'),
    send: '提交',
    writes: 'blackspot/update',
  },
  'an accident': {
    table: 'accidents',
    page: `${safety}/accident-add/accident-add`,
    isOpen: isDraft,
    goOn: ({ id }) => APISafe.accidentReport({ id, name: '追尾', type: '1' }),
    send: '保存',
    writes: 'accident/update',
  },
  'a training': {
    table: 'trainings',
    page: `${safety}/safe-training-result-update/safe-training-result-update`,
    isOpen: ({ status }) => status === 3,
    goOn: ({ id }) => APISafe.trainUpdate({ id, summarizeRemark: '已完成', status: null }),
    send: '过期确认',
    writes: 'train-task/update',
  },
  'a maintenance': {
    table: 'protect-apply',
    page: `${upkeep}/mainte-apply/mainte-apply`,
    isOpen: isDraft,
    goOn: (bill) => APIMainte.mainteApply(bill, 'submit'),
    send: '暂存',
    writes: 'protect-apply/update',
  },
  'a repair': {
    table: 'repair-apply',
    page: `${upkeep}/repair-apply/repair-apply`,
    isOpen: isDraft,
    goOn: (bill) => APIMainte.repairApply(bill, 'submit'),
    send: '暂存',
    writes: 'repair-apply/update',
  },
}

test.each(Object.entries(cases))(
  '%s that a colleague has handed in meanwhile is not sent from an old view',
  async (_, { table, page, isOpen, goOn, send, writes }) => {
    const world = newWorld()
    const row = (await world.records<Row>(table)).find(isOpen)!
    await openAs('manager', page, { data: { id: row.id }, eventId: row.id }, world)
    await expect.element(button(send)).toBeEnabled()
    await goOn(row)
    const before = (await world.requests(writes)).length
    await button(send).click()
    await confirm()
    await expect.element(text('该记录已处理')).toBeVisible()
    expect(await world.requests(writes)).toHaveLength(before)
  },
)
