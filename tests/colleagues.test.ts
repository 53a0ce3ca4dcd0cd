/*
 * Checks what happens when two people work on the same record: one has it open in the app while a
 * colleague changes it through the API functions. Both share one simulated world, so the
 * colleague's call alters what the open page will find when it sends. The tables drafts and races
 * describe the forms as data: where the record lies, which state it needs, how the colleague goes
 * on and which requests count as writing. The tests run through these tables and expect a message
 * instead of a second write, a stale form or a false success.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { APICommon } from '@/network/apis/common'
import { APIEventManager } from '@/network/apis/event-manager'
import { APIMainte } from '@/network/apis/mainte'
import { APISafe } from '@/network/apis/safe'
import { openPage } from '@/runtime'
import { topPage } from '@/runtime/stack'
import type { Table } from '../demo/tables'
import { button, confirm, openAs, text } from './app'
import { newWorld, until } from './platform'

type Row = Record<string, unknown> & { id: string }

interface Case {
  table: Table
  page: string
  /** How the record stands that the form is opened for. */
  isOpen: (row: Row) => boolean
  /** What a colleague does with it meanwhile. */
  goOn: (row: Row) => Promise<unknown>
  /**
   * Label of the button that sends the form. The field after it is the part of the request path by
   * which the form's writes are counted.
   */
  send: string
  writes: string
}

const upkeep = '/pages/subpages/mainte-manager'
const safety = '/pages/subpages/safe-manager'
const isDraft = ({ status }: Row) => status === 0

/**
 * The names serve as keys as well as test titles: the deletion test looks three of them up again,
 * so renaming one here means renaming it there.
 */
const drafts: Record<string, Case> = {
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

/** It can be changed again, though only by those who have seen why it was refused. */
const refused: Case = {
  ...drafts['a maintenance']!,
  // A refusal takes three steps in this order: hand the bill in, read its detail for the flowId,
  // then refuse the task of that flow. The flowId is read after the submission, and the task's id
  // is the flowId followed by "-0".
  async goOn(bill) {
    await APIMainte.mainteApply(bill, 'submit')
    const { flowId: billId } = (await APIMainte.mainteDetail({ id: bill.id })).data!.applyRespVO!
    await APICommon.approval({ billId, taskId: `${billId}-0` }, 'refuse')
  },
  send: '提交',
  writes: 'protect-apply/submit',
}

test.each(Object.entries({ ...drafts, 'a refused maintenance': refused }))(
  '%s that a colleague has handed in meanwhile is not sent from an old view',
  async (_, { table, page, isOpen, goOn, send, writes }) => {
    const world = newWorld()
    const row = (await world.records<Row>(table)).find(isOpen)!
    // The id is passed both inside data and as eventId, so that one call serves forms that read
    // either.
    await openAs('captain', page, { data: { id: row.id }, eventId: row.id }, world)
    // The colleague may act only after the form has loaded. Otherwise the page would open with the
    // new state and there would be no old view to send.
    await expect.element(button(send)).toBeEnabled()
    await goOn(row)
    // Counted after goOn, because the colleague's own change can go to the same path. Only a write
    // by the open form would raise the number from here on.
    const before = (await world.requests(writes)).length
    await button(send).click()
    await confirm()
    await expect.element(text('该记录已处理')).toBeVisible()
    expect(await world.requests(writes)).toHaveLength(before)
  },
)

test.each(Object.entries(drafts))(
  '%s that a colleague has handed in is not filled in from an old list',
  async (_, { table, page, isOpen, goOn }) => {
    const world = newWorld()
    const row = (await world.records<Row>(table)).find(isOpen)!
    await openAs('captain', '/pages/profile/profile', {}, world)
    await goOn(row)
    // row was read before goOn, so the form receives what an old list would still hold. It has to
    // notice this itself, say so and return to the page beneath it.
    openPage(page, { data: row, eventId: row.id })
    await expect.element(text('该记录已处理')).toBeVisible()
    await until(() => expect(topPage.value!.path).toBe('/pages/profile/profile'))
  },
)

test.each([
  ['a hazard', '/pages/subpages/safe-manager/safe-hazards/safe-hazards', APISafe.hazardsDelete],
  ['an event', '/pages/subpages/event-manager/event-list/event-list', APIEventManager.deleteEvent],
  ['a maintenance', `${upkeep}/mainte-list/mainte-list`, APIMainte.mainteDelete],
])('%s that a colleague has deleted leaves the list in which it was opened', async (name, list, remove) => {
  const { table, isOpen } = drafts[name]!
  const { world } = await openAs('captain', list, { from: '1' })
  await expect.element(button('编辑').first()).toBeVisible()
  const before = button('编辑').length
  // Deletes every record in the open state, since the test does not know which of them the last
  // button belongs to. The list on screen still shows them.
  for (const { id } of (await world.records<Row>(table)).filter(isOpen)) await remove({ id })
  await button('编辑').last().click()
  await expect.element(text(/加载失败|暂无数据/)).toBeVisible()
  await button('返回').last().click()
  // The count falls by exactly one: the list drops the row whose record turned out to be gone.
  await until(() => expect(button('编辑').length).toBe(before - 1))
})

const fill = (field: string, value: string) => screen.getByLabelText(field).fill(value)
const pick = async (row: string, choice: string) => {
  await text(row).last().click()
  await button(choice).click()
}

/**
 * The button is left out because these forms are all sent with 提交. fill is optional, as the appeal
 * is sent without entering anything.
 */
interface Race extends Omit<Case, 'send'> {
  fill?: () => Promise<void>
}

const races: Record<string, Race> = {
  'the handling of an event': {
    table: 'events',
    page: '/pages/subpages/event-manager/event-detail/event-detail',
    isOpen: ({ eventState }) => eventState === 3,
    async fill() {
      await pick('*分配审查', '无效')
      await pick('*事件判断', '不在辖区')
    },
    goOn: ({ id }) => APIEventManager.handler({ id, eventId: id, handleTime: '2026-01-01 08:00:00' }),
    writes: 'event-hand-record/create',
  },
  'an appeal': {
    table: 'events',
    page: '/pages/subpages/event-manager/event-appeal-audit-page/event-appeal-audit-page',
    isOpen: ({ eventState }) => eventState === 5,
    goOn: ({ id }) => APIEventManager.audit({ id, handleState: '7', appealTime: '2026-01-01 08:00:00' }),
    writes: 'event-hand-record/update',
  },
  'the minutes of a meeting': {
    table: 'meetings',
    page: `${safety}/upload-meeting-minutes/upload-meeting-minutes`,
    isOpen: ({ status }) => status === 3,
    async fill() {
      await fill('实际参会人数', '4')
      await fill('*会议总结', '人人有责')
    },
    goOn: ({ id }) => APISafe.uploadMeetingMinutes({ id, summarizeRemark: '已传达' }),
    writes: 'upload/minutes',
  },
}

test.each(Object.entries(races))(
  '%s that never arrived is no success because a colleague has done the same',
  async (_, { table, page, isOpen, fill, goOn, writes }) => {
    const world = newWorld()
    const row = (await world.records<Row>(table)).find(isOpen)!
    await openAs('manager', page, { id: row.id, eventId: row.id, from: '3' }, world)
    await fill?.()
    // The 504 is used up by the first submission. The form cannot know whether its write arrived,
    // and says so.
    await world.disturb({ path: writes, status: 504, times: 1 })
    await button('提交').click()
    await confirm()
    await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
    await goOn(row)
    // By now the record looks just as it would if the first attempt had worked, but the colleague
    // did it. The form must report both possibilities rather than claim success.
    await button('提交').click()
    await expect.element(text('上次提交可能已成功。该记录已处理')).toBeVisible()
  },
)
