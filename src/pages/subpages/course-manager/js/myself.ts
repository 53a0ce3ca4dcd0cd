import { store } from '@/store'

/** Everything about courses is asked and sent for somebody, whose own record may still be on its way. */
export const myself = () => ({ userId: store.state.userInfoModel.id ?? store.state.loginModel.staffId })
