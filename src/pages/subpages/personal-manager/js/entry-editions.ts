/*
 * Describes, as data, what is asked when somebody is registered: two fixed forms and one built
 * from a template. A row names the field it fills, its control and the rules for when it is shown
 * or required; the rules and choosers get the entry passed in, so the rows themselves hold no
 * state and can be shared between editions. newEntry takes the first values from the rows, and
 * entryRecord sends the fields that the record of an edition lists. The template form borrows its
 * rows from the plain one by title, so a change there reaches both.
 */
import { dictTypes, getSystemDict } from '@/common/js/dictionary'
import { $util } from '@/common/js/util'
import { today } from '@/common/period'
import { splitIds } from '@/common/reference'
import { pickPerson } from '@/composables/choosers'
import type { FormTemplate, TemplateComponent } from '@/network/apis/common'
import type { WorkGrid } from '@/network/apis/person-manager/plans'
import type { Post } from '@/network/apis/personal'
import { choose } from '@/runtime'
import type { DictEntry } from '@/store'
import { take, takePost, takesPhotos, type Entry, type EntryEdition, type EntryRow } from './entry'

const home = '/pages/subpages/personal-manager'

/**
 * Goes through takePost and not take, because the post also sets extendConfig, on which the
 * licence, grid and sign-in rows depend.
 */
async function choosePost(entry: Entry) {
  const post = await entry.pickPost()
  if (post) takePost(entry, post)
}

async function chooseLeader(entry: Entry) {
  const person = await pickPerson()
  if (person) take(entry, 'lederUserId', person)
}

async function chooseGrid(entry: Entry) {
  const page = `${home}/personal-entry-grid-list/personal-entry-grid-list`
  const grids = await choose<WorkGrid[]>(page, {}, 'selectedData')
  // An empty list clears the grid, since take then gets undefined and writes empty texts; no
  // answer at all leaves it as it was.
  if (grids) take(entry, 'gridId', grids[0] && { id: grids[0].id, name: grids[0].gridName })
}

async function chooseSpecialTypes(entry: Entry) {
  const page = `${home}/personal-entry-register/special-personal-type`
  const types = await choose<DictEntry[]>(page, { types: entry.form.specialPersonType }, 'onResult')
  if (!types) return
  // Several types share one field: the values 1 and 3 are stored as "1,3", and their labels are
  // joined in the same order.
  const joined = (part: 'value' | 'label') => types.map((type) => type[part]).join()
  take(entry, 'specialPersonType', { id: joined('value'), name: joined('label') })
}

/**
 * takePost copies extendConfig from the post. Until a post is taken it is 0, so neither licence
 * nor grid is asked for, while user name and password are required.
 */
const drives = ({ extendConfig }: Entry) => extendConfig === 1
const cleansGrid = ({ extendConfig }: Entry) => extendConfig === 2
const signsIn = (entry: Entry) => !cleansGrid(entry)
/**
 * The field can hold several values, so it is split first; a plain comparison with '3' would miss
 * "1,3".
 */
const isDisabled = ({ form }: Entry) => splitIds(form.specialPersonType).includes('3')
/**
 * The form holds texts only, so codes are compared as '1' and '0', not as numbers.
 */
const says = (field: string, code: string) => (entry: Entry) => entry.form[field] === code

type Rest = Partial<EntryRow>
const input = (title: string, field: string, rest?: Rest): EntryRow => ({ title, field, control: 'input', ...rest })
const day = (title: string, field: string, rest?: Rest): EntryRow => ({ title, field, control: 'day', ...rest })
/** Whoever is asked for a code has to know it. */
const code = (title: string, field: string, dict: string, when?: EntryRow['when']): EntryRow => ({
  title,
  field,
  control: 'dict',
  dict,
  isRequired: true,
  when,
})
const choice = (title: string, field: string, choose: EntryRow['choose'], rest?: Rest): EntryRow => ({
  title,
  field,
  control: 'choice',
  choose,
  ...rest,
})

const isRequired = true
/**
 * Because of isKept, entryRecord sends these fields even while the rows are hidden. takePost
 * empties the licence class itself when extendConfig is 0.
 */
const licence = { when: drives, isKept: true }

const department: EntryRow = { title: '组织', field: 'deptId', control: 'department' }
/**
 * designedEdition finds the proposed post by this title, so it has to stay equal to the title used
 * in the templates.
 */
const post = choice('岗位', 'postId', choosePost, { isRequired })
const grid = choice('网格选择', 'gridId', chooseGrid, { placeholder: '请选择网格', when: cleansGrid })
const leader = choice('上级领导', 'lederUserId', chooseLeader)
const begin = day('入职时间', 'entryDate', { isRequired })
const trial: EntryRow = {
  title: '试用期(月)',
  field: 'trialTime',
  control: 'option',
  options: [1, 2, 3, 4, 5, 6].map((months) => ({ id: String(months), name: `${months}个月` })),
}
/**
 * The licence part is spread last because code() always sets a when key, here undefined, which
 * would otherwise overwrite the rule.
 */
const licenceClass = { ...code('驾照级别', 'driverLicenseTypeId', 'staff-driver_level'), ...licence }
const licenceDay = day('驾照到期日', 'driverLicenseGetTime', { isRequired, ...licence })

const identity = [
  input('人员姓名', 'realName', { isRequired }),
  input('身份证号', 'cardNo', { isRequired }),
  { ...code('性别', 'sex', 'system_user_sex'), control: 'radio' } as const,
  day('证件有效日期', 'cardExpireTime', { isRequired }),
  input('户籍地址', 'address'),
  input('居住地址', 'resideAddress'),
  input('手机号码', 'mobile', { type: 'tel', isRequired }),
  input('登陆账号', 'username', { isRequired: signsIn }),
  input('登陆密码', 'password', { type: 'password', isRequired: signsIn }),
]
const portrait: EntryRow = { title: '人员相片', field: 'portrait', control: 'portrait' }
const remark: EntryRow = { title: '备注', field: 'remark', control: 'remark' }
const files: EntryRow = { title: '附件上传', field: 'files', control: 'files' }

/**
 * The record is derived from the same rows as the cards, so a row added to a card is also sent.
 * Photo rows stay out of it, since entryRecord sends their files under names of its own.
 */
function fixedEdition(
  organisation: EntryRow[][],
  person: EntryRow[],
  sides: Pick<EntryEdition, 'portrait' | 'emblem'>,
): EntryEdition {
  return {
    ...sides,
    steps: [
      { name: '组织信息', cards: organisation },
      { name: '基本信息', cards: [person] },
      { name: '附件信息', cards: [[files]] },
    ],
    record: [...organisation.flat(), ...person].filter((row) => !takesPhotos(row)),
  }
}

/**
 * Hidden rows are sent empty, even if something was typed before: with socialSecurityFlag '1'
 * socialOrg is sent and noSocialReason is empty, with '0' it is the other way round.
 */
export const plainEdition = fixedEdition(
  [
    [
      department,
      post,
      grid,
      leader,
      begin,
      code('员工关系状态', 'relationshipStatus', dictTypes.staffRelationshipStatus),
      trial,
    ],
    [licenceClass, licenceDay],
    [
      choice('特殊人员', 'specialPersonType', chooseSpecialTypes, { placeholder: '请选择特殊人员类型' }),
      input('残疾人证号', 'disabilityCert', { isRequired, when: isDisabled }),
      code('残疾人等级', 'disabilityLevel', dictTypes.staffDisabilityLevel, isDisabled),
      code('残疾人类别', 'disabilityType', dictTypes.staffDisability, isDisabled),
    ],
    [
      code('是否购买社保', 'socialSecurityFlag', dictTypes.commonTrueFalse),
      input('社保组织', 'socialOrg', { isRequired, when: says('socialSecurityFlag', '1') }),
      code('不购买社保原因', 'noSocialReason', dictTypes.staffNoSocialReason, says('socialSecurityFlag', '0')),
    ],
    [
      code('是否购买公积金', 'providentFundFlag', dictTypes.commonTrueFalse),
      code('不购买公积金原因', 'noFundReason', dictTypes.staffNoBuyFund, says('providentFundFlag', '0')),
    ],
    [code('是否购买雇主责任险', 'employerLiabilityInsuranceFlag', dictTypes.commonTrueFalse)],
  ],
  [
    ...identity,
    code('政治面貌', 'politicalFace', dictTypes.staffPoliticalFace),
    code('户籍性质', 'householdRegisterType', dictTypes.staffHouseholdRegister),
    input('紧急联系人', 'emergencyContact', { isRequired }),
    input('紧急联系人电话', 'emergencyPhone', { type: 'tel', placeholder: '紧急联系人电话', isRequired }),
    input('开户行', 'bankBranchName'),
    input('银行卡号', 'bankCardNo'),
    portrait,
    remark,
  ],
  { portrait: 'cardPicOpposite', emblem: 'cardPicFront' },
)

/** The other editions keep the sides of the card the other way round. */
const turned = { portrait: 'cardPicFront', emblem: 'cardPicOpposite' } as const

/** One customer asks for less, and for how somebody stands who begins. */
export const customerEdition = fixedEdition(
  [
    [
      department,
      post,
      grid,
      leader,
      { ...begin, field: 'entryTime', isRequired: false, start: today },
      { ...code('在岗状态', 'jotStatus', dictTypes.staffJotStatus), isRequired: false },
      trial,
    ],
    [licenceClass, { ...licenceDay, title: '领证时间' }],
  ],
  [...identity, portrait, remark],
  turned,
)

/** Two fields are called otherwise where the platform has designed the form. */
const renamed: Record<string, string> = { entryDate: 'entryTime', noSocialReason: 'noInsuranceReason' }
/**
 * The rows are copied, so plainEdition keeps its own field names; a field that is not listed in
 * renamed stays as it is.
 */
const designable = plainEdition.record.map((row) => ({ ...row, field: renamed[row.field] ?? row.field }))

/** What a designed row begins with. Names of people and places lead to nobody, so only the post is looked up by its name. */
function valueOf({ control, dict = '', options }: EntryRow, text: string) {
  // A template may give the id or the name: "3" and "3个月" both become "3", and a text that matches
  // neither becomes empty.
  if (options) return options.find(({ id, name }) => text === id || text === name)?.id ?? ''
  if (dict) return getSystemDict(dict).find(({ label, value }) => text === label || text === value)?.value ?? ''
  return control === 'choice' || control === 'department' ? '' : text
}

/** A designed row that is called like one of ours works like it; any other one only shows its text. */
function designedRow(component: TemplateComponent, key: string): EntryRow {
  const { componentCode = '', componentTitle: title = '', defaultValue = '', placeholder } = component
  const isMarked = component.required === 1
  if (componentCode === '0020') return remark
  // entryRecord collects photos by control and not by field, so the generated key is enough here.
  if (componentCode === '0041') return { ...portrait, title, field: key, isUploadedAtOnce: true }
  if (componentCode === '0040') return { ...files, title, field: key, isMarked, isUploadedAtOnce: true }
  const known = designable.find((row) => row.title === title)
  // Without a control and outside the record, this row is shown but not sent.
  if (!known) return { title, field: key, placeholder, isMarked, start: () => defaultValue }
  // The template only decides the red mark; with isRequired false, isComplete does not wait for
  // the row. The when rule of the known row still applies, and a password keeps its type so that
  // it stays masked.
  return {
    ...known,
    type: known.type === 'password' ? known.type : $util.getInputType(componentCode),
    placeholder: placeholder || known.placeholder,
    isMarked,
    isRequired: false,
    // Runs only when newEntry or personalEntries asks for it, so the dictionary is not read while
    // the edition is built. In newEntry the step rows come after the record, so this value wins
    // over the record's own for the same field.
    start: () => valueOf(known, defaultValue),
  }
}

/** The kinds of rows that each step can have, by their codes. */
const designedKinds = [/003/, /003|001|^(0020|0041)$/, /^0040$/]

export function designedEdition({ templateGroupList = [] }: FormTemplate, posts: readonly Post[] = []): EntryEdition {
  const components = templateGroupList.map(({ componentDetailList }) => componentDetailList ?? [])
  // All groups are searched before any row is filtered out, so the post is found in whichever step
  // it stands. If no post has that name, none is proposed.
  const postName = components.flat().find(({ componentTitle }) => componentTitle === post.title)?.defaultValue
  return {
    ...turned,
    steps: templateGroupList.map(({ formGroupName: name }, step) => {
      // The position of a group picks its pattern: "0040" passes only in the third step. A group
      // after the third has no pattern and gives an empty card.
      const rows = components[step]!.filter(({ componentCode = '' }) => designedKinds[step]?.test(componentCode))
      // The key is made of the step and the position among the rows that are left, such as "1-0",
      // so it is unique within the form.
      return { name, cards: [rows.map((component, index) => designedRow(component, `${step}-${index}`))] }
    }),
    record: designable,
    post: posts.find(({ name }) => name === postName),
  }
}
