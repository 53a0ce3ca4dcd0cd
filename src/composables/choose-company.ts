import { showFailure } from '@/common/failure'
import { APICommon } from '@/network/apis/common'
import { APIProfile } from '@/network/apis/profile'
import { toast } from '@/runtime'
import { store } from '@/store'
import { pickOne } from './pick-one'

/** Lets the user work for another project company; from then on every request is about that one. */
export async function chooseCompany() {
  try {
    if (!store.state.companys.length) {
      const hide = toast.loading()
      const { data } = await APICommon.companys().finally(hide)
      if (!data?.companys?.length) return toast.info('暂无项目公司')
      store.commit('updateCompanys', data.companys)
    }
    const company = await pickOne(store.state.companys, 'shortName')
    if (!company || String(company.id) === String(store.state.companyModel.id)) return
    store.commit('updateCompanyModel', company)
    const { data } = await APIProfile.userInfo(store.state.loginModel.staffId)
    store.commit('updateUserInfoModel', data ?? {})
  } catch (error) {
    showFailure(error)
  }
}
