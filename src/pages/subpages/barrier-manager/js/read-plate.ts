import { inTime } from '@/common/in-time'
import { APIBarrierManager } from '@/network/apis/barrier-manager'
import type { Id } from '@/store'

/** The plate that a gate has read last; empty where there is none, or no answer. */
export async function readPlate(assetId: Id, tell: (error: unknown) => void = () => {}) {
  const plate = APIBarrierManager.getDeviceCarNo({ assetId }).then(({ data }) => data, tell)
  return (await inTime(plate)) ?? ''
}
