import { APIProfile } from '@/network/apis/profile'
import { store } from '@/store'
import { useLatest } from './use-latest'

/** What the tenant says about its app; asked for only when the home tab has not brought it. */
export const useAppInfo = () =>
  useLatest(async () =>
    Object.keys(store.state.appInfo).length ? store.state.appInfo : ((await APIProfile.tenantInfo()).data ?? {}),
  )
