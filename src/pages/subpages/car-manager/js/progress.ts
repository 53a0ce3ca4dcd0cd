import { lineColors } from '@/common/map-layers'

/** How often a road section or a collection point has been served, and how often it should be. */
interface Served {
  alreadyCollectionCount?: number
  planCollectionCount?: number
}

/** What was not planned is done as soon as it was served once. */
const stateOf = ({ alreadyCollectionCount: done = 0, planCollectionCount: planned = 0 }: Served) =>
  done <= 0 ? 'open' : done < planned ? 'begun' : 'done'

const colors = { open: lineColors.road, begun: 'rgba(19, 185, 125, 0.40)', done: lineColors.working }
const pictures = { open: 'gray', begun: 'light_green', done: 'green' }

export const progressColor = (served: Served) => colors[stateOf(served)]
export const progressPicture = (served: Served) => `/static/images/car/car_point_${pictures[stateOf(served)]}.png`
export const progressText = ({ alreadyCollectionCount = 0, planCollectionCount = 0 }: Served) =>
  `${alreadyCollectionCount}/${planCollectionCount}`
