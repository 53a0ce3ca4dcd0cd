import type { LoginModel } from '@/store'
import { post } from './operation'

/** Signing in. */
export const APILogin = {
  login: post<LoginModel>('/admin-api/system/auth/login'),
}
