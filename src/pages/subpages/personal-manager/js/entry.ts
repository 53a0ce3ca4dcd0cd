import { reactive, toRef, type Ref } from 'vue'
import { hasValue } from '@/common/js/util'
import { uploadPhotos, type Photo } from '@/composables/photos'
import { proposeMyself } from '@/composables/propose-myself'
import type { Post } from '@/network/apis/personal'
import { ownDepartment, type Id } from '@/store'
import { postChooser } from './staff-filter'

/** Somebody who is being registered. */
export interface Entry {
  /** The texts of the record, by field. */
  form: Record<string, string>
  /** What choices are called that stand in the record as ids. */
  names: Record<string, string>
  /** The sides of the identity card, as stored files. */
  card: { portrait: Id; emblem: Id }
  /** What the post asks for: 1 a driving licence, 2 a grid. */
  extendConfig: number
  /** The photos of each row that takes some. */
  photos: Record<string, Photo[]>
  pickPost: () => Promise<Post | undefined>
}

type Rule = (entry: Entry) => boolean

export interface EntryRow {
  title: string
  field: string
  /** A row without a control shows a text that has no place in the record. */
  control?: 'input' | 'remark' | 'radio' | 'dict' | 'option' | 'day' | 'department' | 'choice' | 'portrait' | 'files'
  placeholder?: string
  type?: 'text' | 'number' | 'digit' | 'tel' | 'password'
  dict?: string
  /** What there is to choose from, where no dictionary says it. */
  options?: readonly { id: string; name: string }[]
  /** Lets the user choose, and takes what they chose. */
  choose?: (entry: Entry) => Promise<void>
  /** The step waits for it. */
  isRequired?: boolean | Rule
  /** The red mark, where it does not stand at what is required. */
  isMarked?: boolean
  /** The row is there only then, and what it holds is sent only then. */
  when?: Rule
  /** Sent also while the row is not there. */
  isKept?: boolean
  /** What it begins with. */
  start?: () => string
  /** Photos are sent right after they are taken. */
  isUploadedAtOnce?: boolean
}

/** What is asked, and how the record is sent. */
export interface EntryEdition {
  steps: { name: string; cards: EntryRow[][] }[]
  /** Everything that the record has, shown or not. */
  record: EntryRow[]
  /** Which field has which side of the identity card. */
  portrait: 'cardPicFront' | 'cardPicOpposite'
  emblem: 'cardPicFront' | 'cardPicOpposite'
  /** The post that is proposed. */
  post?: Post
}

export const takesPhotos = ({ control }: EntryRow) => control === 'portrait' || control === 'files'
const rowsOf = ({ steps }: EntryEdition) => steps.flatMap(({ cards }) => cards.flat())

export const isShown = ({ when }: EntryRow, entry: Entry) => !when || when(entry)
export const isRequired = ({ isRequired: rule = false }: EntryRow, entry: Entry) =>
  typeof rule === 'function' ? rule(entry) : rule

export const isComplete = (rows: readonly EntryRow[], entry: Entry) =>
  rows.every((row) => !isShown(row, entry) || !isRequired(row, entry) || hasValue(entry.form[row.field]))

/** Holds a choice; none empties the field. */
export function take({ form, names }: Entry, field: string, chosen?: { id: string | number; name?: string }) {
  form[field] = String(chosen?.id ?? '')
  names[field] = chosen?.name ?? ''
}

/** A post that asks for nothing needs no licence. */
export function takePost(entry: Entry, post: Post) {
  take(entry, 'postId', post)
  entry.extendConfig = Number(post.extendConfig ?? -1)
  if (entry.extendConfig === 0) entry.form.driverLicenseTypeId = ''
}

/** Whoever registers somebody is proposed as their superior, and their department as the other's. */
export function newEntry(edition: EntryEdition): Entry {
  const department = ownDepartment()
  const rows = [...edition.record, ...rowsOf(edition)]
  const entry: Entry = reactive({
    form: Object.fromEntries(rows.map(({ field, start }) => [field, start?.() ?? ''])),
    names: {},
    card: { portrait: '', emblem: '' },
    extendConfig: 0,
    photos: Object.fromEntries(rows.filter(takesPhotos).map(({ field }) => [field, []])),
    pickPost: postChooser(),
  })
  entry.form.jotStatus = '1'
  if (department) take(entry, 'deptId', { id: department.deptId, name: department.deptName })
  proposeMyself(
    () => entry.form.lederUserId,
    ({ id = '', realName: name }) => take(entry, 'lederUserId', { id, name }),
  )
  if (edition.post) takePost(entry, edition.post)
  return entry
}

/** Colleagues often join together, for the same work. */
const work = 'deptId postId gridId lederUserId entryDate entryTime relationshipStatus trialTime jotStatus'.split(' ')

/** What is said of one person alone, each with what the next one begins with. */
export function personalEntries(edition: EntryEdition, { form, names, card, photos }: Entry): [Ref, unknown][] {
  const rows = [...edition.record, ...rowsOf(edition)].filter(({ field }) => !work.includes(field))
  return [
    ...rows.map(({ field, start }): [Ref, unknown] => [toRef(form, field), start?.() ?? '']),
    ...Object.keys(photos).map((field): [Ref, unknown] => [toRef(photos, field), []]),
    [toRef(names, 'specialPersonType'), ''],
    [toRef(card, 'portrait'), ''],
    [toRef(card, 'emblem'), ''],
  ]
}

/** A phone number like "+86 139-1111 2222", as its owner types it when signing in. */
const accountOf = (mobile = '') => mobile.replace(/^\+86|\D/g, '')

/** Uploads what has not been uploaded yet; answers the record as the platform wants it. */
export async function entryRecord(edition: EntryEdition, entry: Entry) {
  const { form, card, photos } = entry
  const photosOf = (kind: EntryRow['control']) =>
    rowsOf(edition).flatMap(({ control, field }) => (control === kind ? photos[field]! : []))
  const [portraits, files] = [photosOf('portrait'), photosOf('files')]
  await uploadPhotos([...portraits, ...files])

  const sent = (row: EntryRow) => (isShown(row, entry) || row.isKept ? form[row.field] : '')
  return {
    ...Object.fromEntries(edition.record.map((row) => [row.field, sent(row)])),
    [edition.portrait]: card.portrait,
    [edition.emblem]: card.emblem,
    jotStatus: form.jotStatus,
    username: form.username || accountOf(form.mobile),
    photoFileId: portraits.map(({ id }) => id).join(),
    photoFileUrl: portraits.map(({ url }) => url).join(),
    staffFile: files.map(({ id, url, name }) => ({ infraFileId: id, infraFilePath: url, type: 0, name })),
  }
}
