import { mentionFailure, showFailure } from '@/common/failure'
import { getSystemDict } from '@/common/js/dictionary'
import { APICommon } from '@/network/apis/common'
import { APIProfile } from '@/network/apis/profile'
import type { RequestError } from '@/network/request'
import { toast } from '@/runtime'
import { store, type DictEntry } from '@/store'

/**
 * A question that is asked once in a login, and again until it has been answered. An answer that comes after the login has
 * ended, or after the question has been asked anew, is dropped.
 */
export function oncePerLogin<T>(question: () => Promise<T>, keep: (answer: T) => void) {
  let asker: object | undefined
  let answer = Promise.resolve()
  let latest = 0

  async function ask() {
    const own = ++latest
    const login = store.state.loginModel
    const isCurrent = () => own === latest && login === store.state.loginModel
    try {
      const found = await question()
      if (isCurrent()) keep(found)
    } catch (error) {
      if (isCurrent()) {
        asker = undefined
        throw error
      }
    }
    // Whoever has been overtaken goes on with the newer answer.
    if (own !== latest) await answer
  }

  function reload() {
    asker = store.state.loginModel
    answer = ask()
    return answer
  }
  return { load: () => (asker === store.state.loginModel ? answer : reload()), reload }
}

/** What the whole app needs to know about the login. */
export const loginData = {
  dictionary: oncePerLogin(APICommon.systemDict, ({ data }) => store.commit('updateSystemDict', data ?? [])),
  companys: oncePerLogin(APICommon.companys, ({ data }) => store.commit('updateCompanys', data?.companys ?? [])),
  tenant: oncePerLogin(APIProfile.tenantInfo, ({ data }) => data && store.commit('updateAppInfo', data)),
  permissions: oncePerLogin(
    APICommon.getPermissionInfo,
    ({ data }) => data?.permissions && store.commit('updateUserPermissions', data.permissions),
  ),
  person: oncePerLogin(
    () => APIProfile.userInfo(store.state.loginModel.staffId),
    ({ data }) => store.commit('updateUserInfoModel', data ?? {}),
  ),
}

/**
 * Who signs what is sent: asked for again where no answer has come since the sign-in. An account that is not on the staff, for
 * which some platforms refuse, signs as itself.
 */
export async function signedInPerson() {
  const { owner } = store.state
  // A busy platform refuses, too, and is asked once more.
  for (let tries = 2; tries && !store.state.userInfoModel.id; tries--)
    await loginData.person.load().catch((error: RequestError) => {
      if (!error.isVerdict) throw error
    })
  // Whoever has signed in meanwhile signs nothing of this.
  if (owner !== store.state.owner) throw { errMsg: '', code: 401 } satisfies RequestError
  const { userId = store.state.loginModel.userId, realName } = store.state.userInfoModel
  return { userId, realName }
}

/** Asks for what is still missing; one part that fails does not hold up the others. */
export function loadLoginData(tell: (error: unknown) => void = mentionFailure) {
  if (!store.state.loginModel.accessToken) return
  for (const part of Object.values(loginData)) void part.load().catch(tell)
}

/** Forms read once who fills them in and what there is to choose from: a sign-in waits for both, though not for ever. */
export async function openingData(patience = 10_000) {
  loadLoginData()
  const needed = [loginData.person, loginData.dictionary].map((part) => part.load())
  await Promise.race([Promise.allSettled(needed), new Promise((resolve) => setTimeout(resolve, patience))])
}

/** The entries of one dictionary type. Where there are none, the platform is asked anew. */
export async function loadDict(type: string): Promise<DictEntry[]> {
  if (!getSystemDict(type).length) await loginData.dictionary.reload()
  return getSystemDict(type)
}

/** The same for what can do without them: a failure tells the user, and there are none. */
export async function dictEntries(type: string): Promise<DictEntry[]> {
  if (!getSystemDict(type).length) await loadDict(type).catch(showFailure).finally(toast.loading())
  return getSystemDict(type)
}
