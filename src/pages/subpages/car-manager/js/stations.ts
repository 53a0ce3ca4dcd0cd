import type { OutBinding } from '@/network/apis/car'

/** What was done at a station; whatever is not the first of the two is the second. */
export const cleanStates = [
  { name: '全部清运', value: 1 },
  { name: '部分清运', value: 2 },
] as const
export const transferStates = [
  { name: '转入', value: 1 },
  { name: '转出', value: 2 },
] as const
export const stateName = ([first, second]: typeof cleanStates | typeof transferStates, state: unknown) =>
  (Number(state) === 1 ? first : second).name

/** Who is out with which vehicle, as one text: the assistants come in any order. */
export const crewOf = ({ assetId, driverId, assistUserIds }: Partial<OutBinding>) =>
  [assetId, driverId, ...(assistUserIds ?? []).map(({ id }) => String(id)).sort()].join()
