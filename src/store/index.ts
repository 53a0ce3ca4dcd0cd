import { computed, reactive } from 'vue'
import { push, storage } from '@/device'
import { ask, openPage, relaunch } from '@/runtime'
import { pageStack } from '@/runtime/stack'

export type Id = string | number
/** The id of an attachment, or a record that holds it. */
export type FileId = Id | { infraFileId: Id }

/** The platform's answer to a sign-in. */
export interface LoginModel {
  accessToken: string
  userId: Id
  staffId: Id
  tenant: { id: Id; name: string; deptId?: Id }
  deptId: Id
  deptName: string
  postId: Id
  companyId: Id
  companyName: string
}

/** The signed-in staff member. */
export interface UserInfo {
  id: Id
  userId: Id
  realName: string
  mobile: string
  sex: number
  deptId: Id
  deptName: string
  postName: string
  companyName: string
  photoFileId: string
  safeWorkCount: number
  age: number
  /** How many devices they use. */
  assetCount: number
  /** Whether their device reports, and where they are. */
  online: boolean
  address: string
  jobStatus: number
  birthDate: string
  entryDate: string
  driverLicenseTypeId: string
  driverLicenseGetTime: string
  staffFile: FileId[]
  extendConfig: string
  oilRegistWaterMark: number
  /** The statistics tiles that the user may see. */
  workbenchDataCode: { code: string; name: string; color: string }[]
}

export interface Company {
  id: Id
  name: string
  shortName?: string
}

export interface DictEntry {
  dictType: string
  value: string
  label: string
}

/** A picture that the platform wants shown: at launch, or as a letter on the home tab. */
export interface LaunchPage {
  showFlag: number
  url: string
  urlDetail: string
  audioUrl: string
}

export interface AppInfo {
  appName: string
  about: string
  versionImg: string
}

interface State {
  /** Whose state this is: a server, and somebody's account there. */
  owner: string
  loginModel: Partial<LoginModel>
  userInfoModel: Partial<UserInfo>
  companyModel: Partial<Company>
  companys: Company[]
  systemDict: DictEntry[]
  advertModel: Partial<LaunchPage>
  /** The board tab is the way in; what is opened from it can only be read. */
  readonly isFromBoard: boolean
  userPermissions: string[]
  appInfo: Partial<AppInfo>
}

const signedOut = (): Omit<State, 'isFromBoard'> => ({
  owner: '',
  loginModel: {},
  userInfoModel: {},
  companyModel: {},
  companys: [],
  systemDict: [],
  advertModel: {},
  userPermissions: [],
  appInfo: {},
})

const state: State = reactive({
  ...signedOut(),
  isFromBoard: computed(() => pageStack.tab?.path === '/pages/board/board'),
})

/** Numbers are ids too. */
const hasId = (company?: Partial<Company>): company is Company => Boolean(company) && String(company!.id ?? '') !== ''
const isEmpty = (value: object | undefined): value is undefined => !value || Object.keys(value).length === 0

/** Takes the new value and stores it; an empty one brings back what is stored. */
function mirrored<K extends 'userInfoModel' | 'systemDict'>(field: K, key: string) {
  /** What is no list in place of one would break every page, also after a restart. */
  const isUsable = (value?: State[K]): value is State[K] =>
    !isEmpty(value) && Array.isArray(value) === Array.isArray(state[field])
  return (value: State[K]) => {
    if (isUsable(value)) {
      state[field] = value
      storage.set(key, value)
    } else {
      const stored = storage.get<State[K]>(key)
      if (isUsable(stored)) state[field] = stored
    }
  }
}

function chooseCompany(company: Company) {
  state.companyModel = company
  storage.set('CompanyModelKey', company)
}

/** The edition of the pages that are still open after the platform has ended the login. */
let edition: unknown

const mutations = {
  /** Who signs in again on the same server goes on where they were; nobody else finds anything of theirs. */
  updateLoginModel(login: Partial<LoginModel>) {
    const owner = `${storage.get('ServiceIPKey') ?? ''} ${login.userId ?? ''}`
    if (owner !== state.owner) Object.assign(state, signedOut(), { owner })
    else if (edition !== undefined) storage.set('pageFrom', edition)
    state.loginModel = login
    const chosen = [storage.get<Company>('CompanyModelKey'), state.companyModel].find(hasId)
    chooseCompany(chosen ?? { id: login.companyId ?? '', name: login.companyName ?? '' })
    // What was known before the platform ended the login is stored again.
    if (!isEmpty(state.userInfoModel)) mutations.updateUserInfoModel(state.userInfoModel)
    if (!isEmpty(state.systemDict)) mutations.updateSystemDict(state.systemDict)
  },
  updateUserInfoModel: mirrored('userInfoModel', 'UserInfoModelKey'),
  updateCompanys(list: Company[]) {
    // No list takes nothing away.
    if (!list[0]) return
    state.companys = list
    const { loginModel, companyModel } = state
    const find = (id: unknown) => list.find((company) => String(company.id) === String(id))
    if (!hasId(companyModel)) return chooseCompany(list[0])
    if (find(companyModel.id) || String(companyModel.id) === String(loginModel.companyId)) return
    // The open pages are about a company that the user does not work for any more.
    chooseCompany(find(loginModel.companyId) ?? list[0])
    relaunch('/pages/home/home')
  },
  updateCompanyModel(company: Partial<Company>) {
    const chosen = [company, storage.get<Company>('CompanyModelKey'), state.companys[0]].find(hasId)
    if (chosen) chooseCompany(chosen)
  },
  updateSystemDict: mirrored('systemDict', 'SystemModelKey'),
  updateAdvertModel: (record: Partial<LaunchPage>) => void (state.advertModel = record),
  updateUserPermissions: (list: string[]) => void (state.userPermissions = list),
  updateAppInfo: (info: Partial<AppInfo>) => void (state.appInfo = info),

  /**
   * Ends the login. When the platform has ended it, the user signs in again on top of the open pages: a form that they
   * were filling in is still there afterwards.
   */
  logout(expired = false) {
    if (expired && !state.loginModel.accessToken) return
    edition = expired ? storage.get('pageFrom') : undefined
    if (expired) state.loginModel = {}
    else Object.assign(state, signedOut(), { appInfo: state.appInfo })
    storage.clear(['ServiceIPKey', 'LoginAccountKey'])
    push.deleteAlias(1)
    if (!expired) return relaunch('/pages/login/login')
    void ask({ title: '登陆失效，请重新登陆', showCancel: false, isGlobal: true })
    const ended = state.loginModel
    setTimeout(() => ended === state.loginModel && openPage('/pages/login/login', { isExpired: 1 }), 1000)
  },
}
type Mutations = typeof mutations

/** The signed-in person, as the platform's records know them. */
export const ownStaffId = () => state.loginModel.staffId ?? ''

/**
 * What lists, figures and forms begin with: that of the person's record, since people change teams while they are signed
 * in. Another project company has no such department, and would seem to be without records.
 */
export function ownDepartment(): { deptId: Id; deptName?: string } | undefined {
  const { companyId } = state.loginModel
  const { deptId, deptName } = state.userInfoModel.deptId ? state.userInfoModel : state.loginModel
  const isElsewhere = companyId && hasId(state.companyModel) && String(state.companyModel.id) !== String(companyId)
  return deptId && !isElsewhere ? { deptId, deptName } : undefined
}

/** The state of the login. Pages read `state` and change it only by the named mutations. */
export const store = {
  state: state as Readonly<State>,
  commit<K extends keyof Mutations>(name: K, ...argument: Parameters<Mutations[K]>) {
    ;(mutations[name] as (...argument: Parameters<Mutations[K]>) => void)(...argument)
  },
}
