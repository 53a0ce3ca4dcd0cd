import { dictTypes } from '@/common/js/dictionary'
import { show } from '@/common/js/permission-desc'
import { statesOf } from '@/common/record'
import type { SpotCheck } from '@/network/apis/person-manager'
import { openPage, toast } from '@/runtime'

/** How a look at somebody's face ended. */
export const resultOf = statesOf(dictTypes.systemFaceSearchStatus, { 1: 3, 2: 3, 3: 2, 4: 3, other: 4 })

export const gridsOf = ({ gridNames }: Partial<SpotCheck>) => gridNames?.join()

/** Looks for the person with the camera; the result is stored with the check. */
export async function startCheck({ id, taskId, childInfo }: Partial<SpotCheck>) {
  if (!(await show('ACCESS_FINE_LOCATION'))) return
  if (!childInfo?.userId) return toast.info('暂无人员信息')
  openPage('/pages/subpages/personal-manager/personal-face-auth/personal-face-auth', {
    from: 4,
    fromParameter: { channel: 4, targetUserId: childInfo.userId, taskId: id, realTaskId: taskId },
  })
}
