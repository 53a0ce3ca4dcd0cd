import { showFailure } from '@/common/failure'
import { clockOf } from '@/common/period'
import { APICar, type VideoClip, type VideoEquipment } from '@/network/apis/car'
import { openPage, stay, toast } from '@/runtime'
import type { Id } from '@/store'

/** The channels of the six cameras; 0 or nothing where there is no camera. */
export const channelsOf = (equipment: VideoEquipment = {}): Id[] =>
  ([1, 2, 3, 4, 5, 6] as const).map((slot) => equipment[`point${slot}Channel`] || 0)

const firstChannel = (equipment?: VideoEquipment): Id => channelsOf(equipment).find(Boolean) ?? 0

/** A recording that is still going on has no end. */
export const clipTimes = ({ startTime, stopTime }: Partial<VideoClip>) => `${clockOf(startTime)}～${clockOf(stopTime)}`

/** What the user is told when a vendor or a vehicle does not answer. */
export const videoFailure = { errMsg: '获取视频失败，请稍后重试' }

export type Span = readonly [startTime: string, stopTime: string]

/** What a vehicle's cameras recorded in a span of time, with the equipment that plays it. */
export async function loadClips(assetId: Id | undefined, [startTime, stopTime]: Span) {
  const { data: equipment } = await APICar.carControlVideoInfo({ assetId })
  if (!equipment?.equipmentNo) return { equipment, clips: [] }
  const { data: clips } = await APICar.carControlVideoList({
    startTime,
    stopTime,
    quality: '2',
    deviceSerial: equipment.equipmentNo,
    channelNo: firstChannel(equipment),
  })
  return { equipment, clips: clips ?? [] }
}

/** Plays a recording. What has recorded it is asked for where the page does not know it. */
export async function playClip(data: VideoClip, assetId?: Id, equipment?: VideoEquipment) {
  const isStill = stay()
  try {
    const assetData = equipment ?? (await APICar.carControlVideoInfo({ assetId }).finally(toast.loading())).data
    if (isStill()) openPage('/pages/subpages/car-manager/car-control-video/car-control-video', { data, assetData })
  } catch (error) {
    showFailure(error)
  }
}
