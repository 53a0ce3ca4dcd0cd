import { loginData } from '@/composables/login-data'
import { useLatest } from '@/composables/use-latest'
import { store } from '@/store'

/** What the tenant says about its app. */
export const useAppInfo = () =>
  useLatest(async () => {
    await loginData.tenant.load()
    return store.state.appInfo
  })
