import type { PlanLine, WorkLine } from '@/network/apis/car'
import type { RequestError } from '@/network/request'
import { choose, openPage } from '@/runtime'
import type { Id } from '@/store'

/** Waste is collected at points; all other work is done along roads. */
export const isCollection = (workType?: Id) => String(workType) === '4'

/** A line that is chosen for a plan. */
export interface ChosenLine extends PlanLine {
  /** It was made for the plan that is being filled in; nothing else uses it. */
  isOwn?: boolean
}

/** What the chooser of lines answers: a line of the platform, or one that was made there. */
export type LineChoice = WorkLine & Pick<ChosenLine, 'roadSectionIds' | 'isOwn'>

/** The columns in which lines are chosen, and what part of the width each takes. */
export const lineHeads = { 线路名称: 50, 作业类型: 25, 查看: 10 }

const home = '/pages/subpages/car-manager'

/** What a line was made of here. Lines of the platform name their road sections too, in a text. */
const partsOf = ({ roadSectionIds }: Pick<ChosenLine, 'roadSectionIds'>) =>
  Array.isArray(roadSectionIds) ? roadSectionIds : undefined

/** Lets the user take a line, or make one of road sections or collection points. */
export async function pickLine(workType: Id, line?: ChosenLine): Promise<ChosenLine | undefined> {
  const page = `${home}/car-scheduling-plan/add-scheduling-line-list`
  const params = { prePageForm: { workType }, line: line && { ...line, roadSectionIds: partsOf(line) } }
  const choice = await choose<LineChoice>(page, params, 'selectedData')
  if (!choice) return undefined
  const { id: lineId, lineName, workMileage = 0, isOwn } = choice
  return { lineId, lineName, workMileage, roadSectionIds: partsOf(choice), isOwn }
}

/** Lines of plans that may have been saved although no answer came. */
const driven = new Set<Id>()
export const mayBeDriven = (lineId: Id) => driven.has(lineId)
/** For a plan that could not be sent: what it may drive by now is no longer the form's own. */
export const keepLines =
  (lineIds: readonly (Id | undefined)[]) =>
  (error: RequestError): never => {
    if (error.lost) for (const id of lineIds) if (id) driven.add(id)
    throw error
  }

/** Shows a line on a map, whoever will drive it. */
export function showLine(lineId: Id, workType: Id) {
  if (isCollection(workType)) openPage(`${home}/car-scheduling-plan-point/car-scheduling-plan-point`, { lineId })
  else showRoads({ lineId, type: 0 }, workType)
}

/** A line is of type 0, a road section of type 1. */
export const showRoads = (roads: { lineId: Id; type: 0 | 1 }, workType: Id) =>
  openPage(`${home}/car-scheduling-plan/add-scheduling-line-detail`, { ...roads, prePageForm: { workType } })
