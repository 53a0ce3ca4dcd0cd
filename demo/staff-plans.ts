/*
 * Plans who works on which day, in which shift and at which places, and changes or cancels those
 * plans. The central record is the plan item, one per person and day; `assign` keeps it that way
 * by changing an existing item before it would add another. Creating plans goes straight through
 * `assign`, while replacing somebody goes through `standIn`, which merges two people's work first.
 * `plansOf` gathers the items that an update or a cancellation touches.
 */
import dayjs from 'dayjs'
import { itemsOf } from './attendance.ts'
import { labelOf } from './dictionary.ts'
import { page } from './engine.ts'
import { departmentsBelow } from './organisation.ts'
import { contactOf, gridsOfDepartment } from './places.ts'
import type { PlanItem } from './tables.ts'
import { listOf, type Row, type Routes, type World } from './world.ts'

type Work = Pick<PlanItem, 'durationId' | 'workTypes' | 'gridIds' | 'sanitationIds'>

const plansOf = (world: World, staffIds: unknown, { beginTime, endTime }: Row) =>
  listOf(staffIds).flatMap((id) => itemsOf(world, id, [beginTime, endTime]))

/** Nobody works twice on a day: another plan for it changes the first one. */
function assign(world: World, staffId: string, workDay: string, work: Partial<Work>) {
  // One item at most is expected for the day. Changing it in place keeps its id and whatever
  // fields `work` does not mention.
  const [planned] = itemsOf(world, staffId, [workDay])
  if (planned) Object.assign(planned, work)
  else world.add('plan items', { id: `${staffId}-${workDay}`, staffId, workDay, ...work })
}

/** Whoever stands in for somebody keeps their own shift, and does both their work in it. */
function standIn(world: World, staffId: string, { workDay, durationId, ...work }: PlanItem) {
  // May be undefined when the person has the day off; they then take over the shift of the one
  // they replace.
  const [own] = itemsOf(world, staffId, [workDay])
  const both = (field: 'workTypes' | 'gridIds' | 'sanitationIds') =>
    [...new Set([...listOf(own?.[field]), ...listOf(work[field])])].join()
  assign(world, staffId, workDay, {
    durationId: own?.durationId ?? durationId,
    ...{ workTypes: both('workTypes'), gridIds: both('gridIds'), sanitationIds: both('sanitationIds') },
  })
}

const free = (world: World, gone: readonly PlanItem[]) => gone.forEach((item) => world.remove('plan items', item))

const workTypeName = (codes: string) =>
  listOf(codes)
    .map((code) => labelOf('personwork_work_plan-work_type', code))
    .join()

/** What the day list shows of an item. */
function show(row: Row, { world }: { world: World }): Row {
  const item = row as PlanItem
  const person = world.get('staff', item.staffId)
  const { durationDesc } = world.get('shifts', item.durationId)
  // Grids and sites share one list of names, grids first. Sites are named by `equipmentName`,
  // which is why the name falls back to it.
  const places = [...world.some('grids', item.gridIds), ...world.some('sites', item.sanitationIds)]
  return {
    ...item,
    staffName: person.realName,
    staffInfo: { ...contactOf(person), elecWorkCard: person.elecWorkCard },
    postName: person.postName,
    onlineStatus: person.onlineStatus,
    workTypeName: workTypeName(item.workTypes),
    durationDesc,
    gridName: places.map(({ gridName, equipmentName }) => gridName ?? equipmentName).join('、'),
  }
}

export const staffPlanRoutes: Routes = {
  'POST /app-api/app-personwork/work-plan/plan-item-page': page('plan items', {
    ignore: ['deptIds'],
    where({ staffId }, { world, params }) {
      // A chosen department includes those below it. When none is chosen, the plans of all staff
      // pass.
      const wanted = listOf(params.deptIds).flatMap(departmentsBelow)
      return !wanted.length || wanted.includes(world.get('staff', staffId).deptId)
    },
    show,
  }),
  'POST /admin-api/personwork/work-plan/create-plan-and-item'({ world, params }) {
    const { beginDay, endDay, fixWorkDay, roundWorkDay, planItems } = params
    const pattern: Row[] = JSON.parse(fixWorkDay ?? roundWorkDay)
    // The last day is included: from the 1st to the 3rd the loop runs for 0, 1 and 2.
    for (let index = 0; index <= dayjs(endDay).diff(beginDay, 'day'); index++) {
      const day = dayjs(beginDay).add(index, 'day')
      const workDay = day.format('YYYY-MM-DD')
      // A fixed pattern of seven days starts on Monday: Monday is day 1, and 7 % 7 gives entry 0,
      // while Sunday gives 6. A rotating pattern starts with the first planned day, so with three
      // entries the fourth day is entry 0 again.
      const { rest, durationId } = pattern[(fixWorkDay ? day.day() + 6 : index) % pattern.length]!
      for (const { staffId, workTypes, gridIds, sanitationIds = '' } of planItems as Row[]) {
        // A rest day also removes what had been planned for that day before.
        if (rest) free(world, itemsOf(world, staffId, [workDay]))
        else assign(world, staffId, workDay, { durationId, workTypes, gridIds, sanitationIds })
      }
    }
    for (const { staffId, workTypes, gridIds, sanitationIds = '' } of planItems as Row[]) {
      // Remembers the places and work types on the person, from where `get-default-workScope`
      // offers them again.
      const usual = { workTypes, lastScheduleGridIds: gridIds, lastScheduleSanitationIds: sanitationIds }
      Object.assign(world.get('staff', staffId), usual)
    }
    return true
  },
  'PUT /app-api/app-personwork/work-plan/plan-update'({ world, params }) {
    const { updateType, staffId, staffIds, newStaffId, durationId, gridIds, sanitationIds = '' } = params
    const planned = plansOf(world, staffId || staffIds, params)
    if (updateType === '1') {
      free(world, planned)
      for (const item of planned) standIn(world, newStaffId, item)
    } else {
      // Type 2 changes the shift, and any other type left here changes the places. Leaving out
      // `sanitationIds` then clears the sites.
      const work = updateType === '2' ? { durationId } : { gridIds, sanitationIds }
      for (const item of planned) Object.assign(item, work)
    }
    return true
  },
  'DELETE /admin-api/personwork/work-plan-item/cancle-batch'({ world, params }) {
    free(world, plansOf(world, params.staffIds, params))
    return true
  },

  'POST /app-api/system/staff/get-default-workScope': ({ world, params }) =>
    world
      .some('staff', params.staffIds)
      .map(({ id: staffId, lastScheduleGridIds, lastScheduleSanitationIds, gridIds, workTypes }) => ({
        staffId,
        lastScheduleGridIds,
        lastScheduleSanitationIds,
        gridIds,
        workTypes,
      })),
  'POST /admin-api/personwork/work-plan/select-grid2': page('grids', gridsOfDepartment),
  'POST /admin-api/personwork/work-plan/select-sanitation2': page('sites'),
  'POST /admin-api/personwork/work-plan-item/get_scope_map': ({ world, params }) => ({
    gridInfo: world.some('grids', params.gridIds),
    sanitationInfo: world.some('sites', params.sanitationIds),
  }),
}
