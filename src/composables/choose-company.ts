import { showFailure } from '@/common/failure'
import { store } from '@/store'
import { pickFrom } from './pick-one'
import { loginData } from './login-data'

async function loadCompanies() {
  if (!store.state.companys.length) await loginData.companys.reload()
  return { data: store.state.companys }
}

/** Lets the user work for another project company; from then on every request is about that one. */
export async function chooseCompany() {
  const company = await pickFrom(loadCompanies, 'shortName', undefined, '暂无项目公司')
  if (!company || String(company.id) === String(store.state.companyModel.id)) return
  store.commit('updateCompanyModel', company)
  await loginData.person.reload().catch(showFailure)
}
