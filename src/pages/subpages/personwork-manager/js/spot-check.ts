import { show } from '@/common/js/permission-desc'
import { dictTypes, getSystemDictText } from '@/common/js/dictionary'
import type { SpotCheck } from '@/network/apis/person-manager'
import { openPage, toast } from '@/runtime'

const colors: Record<number, string> = {
  1: 'var(--danger)',
  2: 'var(--danger)',
  3: 'var(--success)',
  4: 'var(--danger)',
}

/** How a look at somebody's face ended. */
export const resultText = (status?: number) => getSystemDictText(dictTypes.systemFaceSearchStatus, status)
export const resultColor = (status?: number) => colors[Number(status)] ?? 'var(--text-faint)'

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
