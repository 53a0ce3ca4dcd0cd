/*
 * Asks the platform for the user's figures and turns four separate questions into one lookup from
 * menu entry id to number. Each question remembers its answer under a key of its own, so the keys
 * must stay distinct. The lookup reads the answers anew at each call, and an id that it does not
 * list gives 0.
 */
import { APIPersonManager } from '@/network/apis/person-manager'
import { APIWorkbench, type EventCount } from '@/network/apis/workbench'
import { ownStaffId, store } from '@/store'
import { useRemembered } from './use-remembered'

/** The figures that the platform lets this user see, by their codes. */
export const useStatistics = () =>
  useRemembered<{ code: string; count: number }[]>('statistics', [], async () => {
    const { userId = '' } = store.state.loginModel
    return (await APIWorkbench.getRoleConfig({ userId })).data
  })

/** The numbers on the menu entries: what waits for the user there. */
export function useMenuCounts() {
  // Called inside each question, not once at setup, so that one asked again later carries the ids
  // of that moment.
  const login = () => ({ staffId: ownStaffId(), userId: store.state.loginModel.userId ?? '' })
  // One answer serves four entries. With the empty start value `distributionCount` is undefined,
  // so entry 20914 shows 0.
  const events = useRemembered<EventCount>('eventCount', {}, async () => {
    const { staffId, userId } = login()
    return (await APIWorkbench.eventCount({ zhuGuanId: staffId, creatorId: userId })).data
  })
  const training = useRemembered(
    'safeCount',
    0,
    async () => (await APIWorkbench.safeCount({ loginStaffId: login().staffId })).data,
  )
  const checks = useRemembered(
    'personalCheckCount',
    0,
    async () => (await APIPersonManager.personalCheckTodoCount({ staffId: login().staffId })).data,
  )
  const certifications = useRemembered(
    'userCerCount',
    0,
    async () => (await APIWorkbench.userCerCount({ staffId: login().staffId })).data,
  )

  /** By the platform's id of the entry. */
  return (id: string): number =>
    ({
      20914: events.data.distributionCount,
      20915: events.data.handlerCount,
      20916: events.data.checkCount,
      20917: events.data.appealCount,
      209714: training.data,
      300885: checks.data,
      209956: certifications.data,
    })[id] ?? 0
}
