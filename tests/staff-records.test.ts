/*
 * Drives the staff pages in a browser against a simulated platform and then checks what that
 * platform was sent or holds. A test usually opens a page as some user, works it through its
 * visible labels, and reads requests or records from the world behind it. Faults are set up in
 * that world before the step that is to meet them. Two tests need no page: they build an entry and
 * look directly at the record or at the steps that are still incomplete. Requests leave some time
 * after a click, so counts that must be reached are polled with until.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { APICommon } from '@/network/apis/common'
import { APIPersonal } from '@/network/apis/personal'
import { entryRecord, isComplete, newEntry, type Entry } from '@/pages/subpages/personal-manager/js/entry'
import { customerEdition, plainEdition } from '@/pages/subpages/personal-manager/js/entry-editions'
import { openPage, pressBack } from '@/runtime'
import { topPage } from '@/runtime/stack'
import { store } from '@/store'
import { button, confirm, openAs, text } from './app'
import { choosePictures, codePhoto, photo, showCode } from './pictures'
import { newWorld, sent, until } from './platform'

/**
 * The directory defaults to the page's own name: 'personal-cer' gives
 * .../personal-cer/personal-cer, while ('equ-bind-list', 'equ-bind') gives
 * .../equ-bind/equ-bind-list.
 */
const pathOf = (name: string, directory = name) => `/pages/subpages/personal-manager/${directory}/${name}`
const wizard = (name = 'personal-entry-register') => pathOf(name, 'personal-entry-register')
const enter = (label: string | RegExp, value: string) => page.getByLabelText(label).fill(value)
/**
 * Finds the row by its 请选择 placeholder, so it serves for a row that has no value yet; one already
 * filled no longer shows that text.
 */
const pick = async (row: string, name: string) => {
  await text(`请选择${row}`).click()
  await button(name).click()
}
/**
 * Takes whatever day the picker offers when it opens, so no test may rely on a particular date.
 */
async function pickDay(row: string) {
  await text(`请选择${row}`).click()
  await button('确定').click()
}

/**
 * Works on the step with the personal data, which must already be open. The card number is a
 * parameter because the platform's answer depends on it.
 */
async function describePerson(cardNo: string) {
  await enter(/人员姓名/, '周桂芳')
  await enter(/身份证号/, cardNo)
  await page.getByRole('radio', { name: '女' }).click()
  await enter(/手机号码/, '13911112222')
}

test('a cleaner is registered; a refusal leaves everything that was entered', async () => {
  const { world } = await openAs('manager', pathOf('personal-entry-register-list'), { pageFrom: 1 })
  // A number that is already registered, kept to provoke the refusal further down.
  const [colleague] = await world.records<{ cardNo: string }>('staff')
  await button('新建人员').click()
  await expect.element(button('下一步')).toBeDisabled()
  await pick('岗位', '保洁员')
  await pickDay('入职时间')
  await pick('员工关系状态', '劳动合同')
  await pick('是否购买社保', '否')
  await pick('不购买社保原因', '新农保')
  await pick('是否购买公积金', '是')
  await pick('是否购买雇主责任险', '是')
  await button('下一步').click()

  // This one choice of picture serves all four uploads that follow.
  choosePictures(await photo())
  await button(/上传人像面/).click()
  await expect.element(page.getByLabelText(/人员姓名/)).toHaveValue('周桂芳')
  // Of the next card only half can be read: nothing stays of the one before, but what was typed does.
  const [name, number] = [page.getByLabelText(/人员姓名/), page.getByLabelText(/身份证号/)]
  await enter(/户籍地址/, '和平路9号')
  const half = { code: 0, msg: '', data: { name: '李红霞' } }
  // Holds for one recognition only, so the upload after the next one is read in the normal way
  // again and fills in the number.
  vi.spyOn(APICommon, 'IDCardIdentification').mockResolvedValueOnce(half)
  await button(/上传人像面/).click()
  await expect.element(name).toHaveValue('李红霞')
  await expect.element(number).toHaveValue('')
  await expect.element(page.getByLabelText(/户籍地址/)).toHaveValue('和平路9号')
  await button(/上传人像面/).click()
  await expect.element(number).not.toHaveValue('')
  await button(/上传国徽面/).click()
  await expect.element(text('2999-01-01')).toBeVisible()
  // Keep the number read from the card before describePerson overwrites it with the colleague's;
  // it is needed again after the refusal.
  const read = (page.getByLabelText(/身份证号/).element() as HTMLInputElement).value
  await describePerson(colleague!.cardNo)
  await enter(/手机号码/, '+86 139-1111 2222')
  await pick('政治面貌', '群众')
  await pick('户籍性质', '本地城镇')
  await enter(/紧急联系人$/, '周建国')
  await enter(/紧急联系人电话/, '0571-88881234')
  await button('下一步').click()

  await button('提交').click()
  await confirm()
  await expect.element(text('该身份证号已登记')).toBeVisible()
  await button('上一步').click()
  // Only the number is corrected. The rest is not typed again, so the second record shows that
  // going back kept it.
  await enter(/身份证号/, read)
  await button('下一步').click()
  // Native clicks on the element itself follow each other without the waiting of the page's own
  // click, so the second comes before a dialog could get in its way.
  const submit = button('提交').element() as HTMLElement
  submit.click()
  submit.click()
  await confirm()
  await expect.element(text(/周桂芳/).first()).toBeVisible()
  const records = await sent(world, 'staff-entry/create')
  // One record was refused and one accepted; a double click that counted twice would make it
  // three.
  expect(records).toHaveLength(2)
  // The mobile goes out as it was typed, but the username made from it has lost the country code,
  // spaces and hyphen: '+86 139-1111 2222' becomes '13911112222'. The reason 新农保 is sent as its
  // code '2'.
  expect(records[1]).toMatchObject({
    ...{ mobile: '+86 139-1111 2222', emergencyPhone: '0571-88881234', username: '13911112222', password: '' },
    ...{ noSocialReason: '2', staffFile: [] },
  })
})

test('whoever joins stands in the directory once both approvers have agreed', async () => {
  // One world is passed to all three openAs calls, so the second approver and the directory meet
  // what was done before them.
  const world = newWorld()
  for (const user of ['captain', 'manager']) {
    await openAs(user, '/pages/home/my-to-do-list/my-to-do-list', {}, world)
    await text('李红霞的入职申请').click()
    await button('提交').click()
    await button('确定').click()
    await expect.element(text('审批成功')).toBeVisible()
  }
  await openAs('manager', pathOf('personal-list'), { pageFrom: 1 }, world)
  await page.getByRole('searchbox').fill('李红霞')
  await text('李红霞').last().click()
  await expect.element(text('未认证')).toBeVisible()
  // Label and value share a parent element, so the superior's name is looked for there and not
  // just anywhere on the page.
  expect(text('上级领导').element().parentElement).toHaveTextContent('陈志远')
})

/**
 * Every conditional field has a value here, even those that exclude each other. A blank in the
 * resulting record therefore means that entryRecord dropped the value, not that it was missing
 * from the start.
 */
const everything = {
  ...{ gridId: 'grid1', driverLicenseTypeId: '2', driverLicenseGetTime: '2020-01-01', specialPersonType: '1,3' },
  ...{ disabilityCert: 'D1', disabilityLevel: '1', disabilityType: '2', socialOrg: '社保中心', noSocialReason: '1' },
  ...{ noFundReason: '2', socialSecurityFlag: '1', providentFundFlag: '0', mobile: '139', username: '' },
}

// Each row holds a title, changes to the entry itself, changes to its form, and the part of the
// record that is expected. For the driver, extendConfig 1 drops gridId but keeps the licence, and
// the empty username is filled from the mobile '139'. The disability fields stay with
// specialPersonType '1,3' and go with '1' alone. Each insurance flag decides whether its reason is
// kept: '0' keeps it, '1' blanks it.
test.each<[string, Partial<Entry>, Record<string, string>, object]>([
  [
    'a driver',
    { extendConfig: 1 },
    {},
    { gridId: '', driverLicenseTypeId: '2', socialOrg: '社保中心', username: '139' },
  ],
  ['a cleaner', { extendConfig: 2 }, {}, { gridId: 'grid1', driverLicenseGetTime: '2020-01-01', noSocialReason: '' }],
  [
    'somebody without a disability',
    {},
    { specialPersonType: '1' },
    { disabilityCert: '', disabilityLevel: '', disabilityType: '' },
  ],
  [
    'somebody without insurance',
    {},
    { socialSecurityFlag: '0' },
    { socialOrg: '', noSocialReason: '1', noFundReason: '2' },
  ],
  ['somebody with a fund', {}, { providentFundFlag: '1' }, { noFundReason: '', disabilityCert: 'D1' }],
])('what is not asked of %s is not sent either', async (_, post, form, expected) => {
  const entry = Object.assign(newEntry(plainEdition), post)
  // Later arguments win, so the row's own form values must come after everything.
  Object.assign(entry.form, everything, form)
  expect(await entryRecord(plainEdition, entry)).toMatchObject(expected)
})

test('the post says what a step waits for, and each edition has its own record', async () => {
  // Gives one boolean for each step of the edition, true where something required is still
  // lacking. The base form has what every post needs, so the differences come from extendConfig
  // and from the extra fields.
  const waits = (extendConfig: number, form = {}) => {
    const entry = Object.assign(newEntry(customerEdition), { extendConfig })
    Object.assign(
      entry.form,
      { postId: '1', realName: '周', cardNo: '1', sex: '1', cardExpireTime: '1', mobile: '1' },
      form,
    )
    return customerEdition.steps.map(({ cards }) => !isComplete(cards.flat(), entry))
  }
  // With 0 the second step waits for username and password. With 1 these satisfy the second step,
  // but the first still lacks something that this form leaves out. With 2 nothing is waited for,
  // even without a login.
  expect(waits(0)).toEqual([false, true, false])
  expect(waits(0, { username: 'a', password: 'b' })).toEqual([false, false, false])
  expect(waits(1, { username: 'a', password: 'b' })).toEqual([true, false, false])
  expect(waits(2)).toEqual([false, false, false])

  const card = { portrait: 'face', emblem: 'emblem' }
  const plain = await entryRecord(plainEdition, { ...newEntry(plainEdition), card })
  const customer = await entryRecord(customerEdition, { ...newEntry(customerEdition), card })
  // The two editions use the same two field names the other way round: the portrait is
  // cardPicOpposite in the plain record and cardPicFront in the customer's. Swapping them in
  // shared code would break one of the two.
  expect(plain).toMatchObject({ cardPicOpposite: 'face', cardPicFront: 'emblem', entryDate: '', jotStatus: '1' })
  expect(customer).toMatchObject({ cardPicOpposite: 'emblem', cardPicFront: 'face', entryTime: expect.any(String) })
  // toMatchObject ignores additional keys, so the absence of this one needs its own check.
  expect(Object.keys(customer)).not.toContain('relationshipStatus')
})

test('a dictionary that did not come when the app began is asked for again', async () => {
  await openAs('manager', pathOf('personal-cer'))
  await expect.element(text('立即认证').first()).toBeVisible()
  // Emptied only after the first page has appeared, when the app has begun. openPage then goes on
  // in that running app, and the sex options can be shown only if the wizard fetches the
  // dictionary itself.
  Object.assign(store.state, { systemDict: [] })
  openPage(wizard('kx-personal-entry-register'))
  await pick('岗位', '保洁员')
  await button('下一步').click()
  await expect.element(page.getByRole('radio', { name: '女' })).toBeVisible()
})

test('after a lost answer the next person has the work of the former one, and nothing else', async () => {
  const world = newWorld()
  // The request reaches the platform and is counted there, but its answer does not come back, so
  // the page cannot know whether the person was registered.
  await world.disturb({ path: 'staff-entry/create', lost: true, times: 1 })
  await openAs('manager', wizard('kx-personal-entry-register'), {}, world)
  await pick('岗位', '保洁员')
  await button('下一步').click()
  await describePerson('361022199008172226')
  await enter(/登陆密码/, 'secret')
  await pickDay('证件有效日期')
  await button('下一步').click()
  await button('提交').click()
  await confirm()
  await expect.element(text('没有收到答复，可能已提交成功')).toBeVisible()
  await button('上一步').click()
  const [number, mobile] = [page.getByLabelText(/身份证号/), page.getByLabelText(/手机号码/)]
  // A number that is only looked over is still that of the same person.
  await number.fill('36102219900817222')
  await number.fill('361022199008172226')
  await expect.element(mobile).toHaveValue('13911112222')

  // The card says that the next one is a woman, too.
  choosePictures(await photo())
  // The number on the card differs from the typed one, so this is a new person and the former
  // one's mobile has to go.
  await button(/上传人像面/).click()
  await expect.element(mobile).toHaveValue('')
  await expect.element(page.getByRole('radio', { name: '女' })).toBeChecked()
  await mobile.fill('13933334444')
  // That this placeholder can be found again shows that the former card's expiry day was cleared
  // as well.
  await pickDay('证件有效日期')
  await button('下一步').click()
  await button('提交').click()
  await confirm()
  await until(async () => expect(await world.requests('staff-entry/create')).toHaveLength(2))
  const [first, second] = await sent<Record<string, string>>(world, 'staff-entry/create')
  // The post is carried over from the first record, while the password 'secret' typed for the
  // first person must not reach the second.
  expect(second).toMatchObject({ postId: first!.postId, sex: '2', mobile: '13933334444', password: '' })
})

test('whoever has left before comes back only if that is meant', async () => {
  const { world } = await openAs('manager', wizard('kx-personal-entry-register'))
  await pick('岗位', '保洁员')
  await button('下一步').click()
  // The trailing space is deliberate: the number must still be recognised as that of somebody who
  // has left.
  await describePerson('361022198208172226 ')
  await pickDay('证件有效日期')
  await button('下一步').click()
  // The order matters. The check for zero requests in the second round also proves that 取消 in the
  // first round sent nothing.
  for (const answer of ['取消', '确定']) {
    await button('提交').click()
    await confirm()
    await expect.element(text('已离职员工重新入职，请确认是否登记?')).toBeVisible()
    expect(await world.requests('staff-entry/create')).toHaveLength(0)
    await page.getByRole('dialog').getByRole('button', { name: answer }).click()
  }
  await until(async () => expect(await world.requests('staff-entry/create')).toHaveLength(1))
})

test('what is typed into a designed form is sent, with the photos of all its rows in order', async () => {
  const { world } = await openAs('manager', wizard('personal-entry-register2'), { formCode: 'entry' })
  // These values come with the form and are never picked here. They return in the record as
  // relationshipStatus '3' and trialTime '3', and so does postId '5'.
  await expect.element(text('劳务派遣')).toBeVisible()
  await expect.element(text('3个月')).toBeVisible()
  await button('下一步').click()
  await enter(/人员姓名/, '周桂芳')
  await enter(/手机号码/, '139')
  await button('下一步').click()
  await world.disturb({ path: '/file/upload', status: 503, times: 1 })
  // The rows are filled from the last to the first, so the order of uploading is not the order of
  // the rows. The expected count 2 - row is 1 after row 1 and 2 after row 0; waiting for it makes
  // row 1 the one that meets the 503.
  for (const row of [1, 0]) {
    choosePictures(await photo(60 + row, 80))
    await button('添加照片').nth(row).click()
    await until(async () => expect(await world.requests('/file/upload')).toHaveLength(2 - row))
  }
  await expect.element(button('点击重试')).toBeVisible()
  await button('提交').click()
  await confirm()
  await until(async () => expect(await world.requests('staff-entry/create')).toHaveLength(1))
  const [record] = await sent(world, 'staff-entry/create')
  expect(record).toMatchObject({
    realName: '周桂芳',
    mobile: '139',
    postId: '5',
    relationshipStatus: '3',
    trialTime: '3',
  })
  // Two files although one upload had failed: submitting must not lose the photo that still shows
  // 点击重试.
  expect(record!.staffFile).toHaveLength(2)
})

test('a designed form stands without the post that it would begin with', async () => {
  const world = newWorld()
  // Fails only once, so the form has to appear without the list of posts, and picking a post
  // afterwards works.
  await world.disturb({ path: 'post/list-all-simple', status: 503, times: 1 })
  await openAs('manager', wizard('personal-entry-register2'), { formCode: 'entry' }, world)
  await expect.element(text('劳务派遣')).toBeVisible()
  await pick('岗位', '保洁员')
  await expect.element(text('保洁员')).toBeVisible()
})

test('whoever has been certified meanwhile is not certified from an old list', async () => {
  const { world } = await openAs('manager', pathOf('personal-cer'))
  await button('立即认证').last().click()
  await expect.element(button('提交')).toBeEnabled()
  const { id } = topPage.value!.query.record<{ id: string }>('data')!
  // Certifies the person past the open page, so what that page was opened with is out of date when
  // 提交 is pressed.
  await APIPersonal.userCer({ id })
  await button('提交').click()
  await confirm()
  await expect.element(text('该人员已认证')).toBeVisible()
  expect(await world.requests('staff/authentication')).toHaveLength(1)
})

test('a certification counts only what was read from the portrait that it sends', async () => {
  const world = newWorld()
  const staff = await world.records<{ realName: string; authFaceStatus: number; cardPicFront: string }>('staff')
  // Somebody not yet certified and without a stored front picture, so that the pictures have to be
  // added in this test.
  const { realName } = staff.find(({ authFaceStatus, cardPicFront }) => !authFaceStatus && !cardPicFront)!
  const cards = () => page.getByRole('article')
  await openAs('manager', pathOf('personal-cer'), {}, world)
  await cards().filter({ hasText: realName }).getByRole('button').click()
  choosePictures(await photo())
  await button(/上传国徽面/).click()
  await until(async () => expect(await world.requests('/file/upload')).toHaveLength(1))
  await button(/上传人像面/).click()
  await until(async () => expect(await world.requests('recognizeIdcard2')).toHaveLength(1))
  await showCode('face')
  await button('添加照片').click()
  await button('拍照').click()
  await button('使用照片').click()
  await expect.element(button('提交')).toBeEnabled()

  // The new portrait never arrives, so the former one and what was read from it still belong
  // together and submitting stays possible.
  await world.disturb({ path: '/file/upload', status: 503, times: 1 })
  await button(/上传人像面/).click()
  await expect.element(text(/服务器不可用/)).toBeVisible()
  await expect.element(button('提交')).toBeEnabled()
  // This time the portrait is uploaded but not read. The earlier reading belongs to another
  // picture and no longer counts, hence the disabled button until a further upload is read too.
  await world.disturb({ path: 'recognizeIdcard2', status: 503, times: 1 })
  await button(/上传人像面/).click()
  await expect.element(button('提交')).toBeDisabled()
  await button(/上传人像面/).click()
  await expect.element(button('提交')).toBeEnabled()
  await button('提交').click()
  await confirm()
  await until(() => expect(topPage.value?.path).toBe(pathOf('personal-cer')))
  await expect.element(text(realName)).not.toBeInTheDocument()
})

test('unbinding one device keeps all others, also those on later pages', async () => {
  const world = newWorld()
  const [manager] = await world.records<{ id: string }>('staff')
  // X0 to X23 are added to what the manager already has, enough to spread the list over more than
  // one page.
  for (let number = 0; number < 24; number++)
    await world.add('badges', { deviceNum: `X${number}`, staffId: manager!.id })
  await openAs('manager', pathOf('equ-bind-list', 'equ-bind'), {}, world)
  await button('设备解绑').first().click()
  await confirm()
  await expect.element(text('解绑成功')).toBeVisible()
  const [{ fields }] = (await sent(world, 'updateStaffAssetRel')) as [{ fields: { deviceNum: string }[] }]
  // The request carries the devices that remain, not the one removed: 23 of those added and one
  // the manager had before. Sending only the page that is loaded would unbind the rest.
  expect(fields).toHaveLength(24)
  expect(fields.map(({ deviceNum }) => deviceNum)).not.toContain('X23')
})

test('a badge is bound to whom a code names; a code that names nobody changes nothing', async () => {
  const { world } = await openAs('manager', pathOf('add-equ-bind', 'equ-bind'), { code: JSON.stringify('GP200001') })
  const staff = await world.records<{ id: string; realName: string }>('staff')
  const { id, realName } = staff[20]!
  // It may come from a picture, also where there is no camera.
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockRejectedValue(new Error())
  await button('扫码').click()
  choosePictures(await codePhoto(JSON.stringify({ staffId: id })))
  await button('相册').click()
  await expect.element(text(realName)).toBeVisible()
  // A readable code without a staffId: the person chosen before has to stay.
  await showCode('{}')
  await button('扫码').click()
  await expect.element(text(realName)).toBeVisible()
  // It has been given to somebody else since it was scanned, and then brought back.
  const giveOther = (...fields: object[]) => APIPersonal.equBind({ staffId: staff[0]!.id, fields })
  await giveOther({ deviceNum: 'GP200001', number: 1 })
  await button('确定').click()
  await confirm()
  // The refusal comes from the state at the time of confirming, not from the state when the badge
  // was scanned, and the page then shows the badge as in use.
  await expect.element(text('该设备已被绑定')).toBeVisible()
  await expect.element(text('使用中')).toBeVisible()
  await giveOther()
  await button('确定').click()
  await confirm()
  await until(() => expect(topPage.value?.path).toBe(pathOf('equ-bind-list', 'equ-bind')))
  const badges = await world.records<{ deviceNum: string; staffId: string }>('badges')
  expect(badges.find(({ deviceNum }) => deviceNum === 'GP200001')!.staffId).toBe(id)
})

test('a badge that the platform does not know is bound to nobody', async () => {
  const world = newWorld()
  // The query is answered, but without any data about the badge.
  await world.disturb({ path: 'getEquipmentInfoByQRCode', lacks: 'everything' })
  const person = (await world.records<{ id: string; realName: string }>('staff'))[20]
  await openAs('manager', pathOf('add-equ-bind', 'equ-bind'), { code: JSON.stringify('GP000000') }, world)
  await showCode(JSON.stringify({ staffId: person!.id }))
  await button('扫码').click()
  // The person is waited for first, so that the disabled button can only be due to the unknown
  // badge.
  await expect.element(text(person!.realName)).toBeVisible()
  await expect.element(button('确定')).toBeDisabled()
})

test('whoever has no superior has none in the directory either, not two dashes', async () => {
  const world = newWorld()
  const [manager] = await world.records<{ id: string }>('staff')
  await openAs('manager', pathOf('personal-detail'), { userId: manager!.id }, world)
  await expect.element(text('上级领导')).toBeVisible()
  // The pattern is anchored at both ends because a plain string would also match if dashes
  // followed the label.
  expect(text('上级领导').element().parentElement).toHaveTextContent(/^上级领导$/)
})

test('somebody whose leaving could not be handed in is kept as a draft, once', async () => {
  const { world } = await openAs('manager', pathOf('personal-leave-list', 'personal-leave'))
  await button('新建离职').click()
  await text('请选择离职人员').click()
  await page.getByRole('searchbox').fill('陈伟')
  await text('陈伟').click()
  await pick('离职原因', '个人原因')
  // Both attempts below fail at the commit, which comes after the draft has been created.
  await world.disturb({ path: 'staff-leave/commit', status: 503, times: 2 })
  for (const attempt of [1, 2]) {
    await button('提交').click()
    await confirm()
    // Wait for each attempt to reach the platform before the next click, or the two could run into
    // each other.
    await until(async () => expect(await world.requests('staff-leave/commit')).toHaveLength(attempt))
  }
  // The second attempt commits the draft made by the first; creating another would leave the same
  // person in the list twice.
  expect(await world.requests('staff-leave/create')).toHaveLength(1)
  // Whose leaving it is cannot be changed any more.
  await text('陈伟').click()
  // Still on the form: the click on the name did not open the choice of a person.
  expect(topPage.value?.path).toBe(pathOf('personal-leave-register', 'personal-leave'))
  pressBack('phone')
  await expect.element(text(/陈伟/)).toBeVisible()
})

test('a leaving that was held without a person can still get one', async () => {
  const { world } = await openAs('manager', pathOf('personal-leave-list', 'personal-leave'))
  await button('新建离职').click()
  // Held with nothing filled in, so the draft has no person yet and the row must stay open to a
  // choice, unlike a draft that already names somebody.
  await button('暂存').click()
  await confirm()
  await button('编辑').first().click()
  await text('请选择离职人员').click()
  await page.getByRole('searchbox').fill('陈伟')
  await text('陈伟').click()
  await pick('离职原因', '个人原因')
  await button('提交').click()
  await confirm()
  // Both conditions are polled together, since the name may be saved before the leaving has moved
  // on from status 1.
  await until(async () => {
    const [leave] = await world.records('leaves')
    expect(leave).toMatchObject({ staffName: '陈伟' })
    expect(leave!.flowStatus).not.toBe(1)
  })
})
