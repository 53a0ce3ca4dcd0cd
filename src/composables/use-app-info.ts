import { store } from '@/store'
import { loginData } from './login-data'
import { useLatest } from './use-latest'

/** What the tenant says about its app. */
export const useAppInfo = () =>
  useLatest(async () => {
    await loginData.tenant.load()
    return store.state.appInfo
  })
