import { APIBarrierManager } from '@/network/apis/barrier-manager'
import type { Id } from '@/store'

/** Nobody waits long at a gate for what it can do without. */
const patience = 5000

/** The plate that a gate has read last; empty where there is none, or no answer. */
export const readPlate = (assetId: Id, tell: (error: unknown) => void = () => {}): Promise<string> =>
  Promise.race([
    APIBarrierManager.getDeviceCarNo({ assetId }).then(
      ({ data }) => data ?? '',
      (error) => (tell(error), ''),
    ),
    new Promise<string>((resolve) => setTimeout(resolve, patience, '')),
  ])
