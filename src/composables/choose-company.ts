import { showFailure } from '@/common/failure'
import { toast } from '@/runtime'
import { store } from '@/store'
import { loginData } from './login-data'
import { pickOne } from './pick-one'

/** Lets the user work for another project company; from then on every request is about that one. */
export async function chooseCompany() {
  try {
    if (!store.state.companys.length) await loginData.companys.reload().finally(toast.loading())
    if (!store.state.companys.length) return toast.info('暂无项目公司')
    const company = await pickOne(store.state.companys, 'shortName')
    if (!company || String(company.id) === String(store.state.companyModel.id)) return
    store.commit('updateCompanyModel', company)
    await loginData.person.reload()
  } catch (error) {
    showFailure(error)
  }
}
