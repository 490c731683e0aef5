/*
 * Drives the process-cost pages of the office in a browser and checks what they show after each
 * save. Most steps run on one user's page, while a second page, opened as admin, plays the
 * director or a colleague. A change made on that second page reaches the first one only through a
 * reload or a new request, so the order of the steps matters. The projects are seeded ones,
 * addressed by the IDs that stableId makes.
 */
import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { stableId } from '../server/seeds/make'
import { agree, tap, visibleElement } from './login'
import {
  field,
  fillField,
  openOffice,
  pickAll,
  pickEntry,
  save,
  tapButton,
  tapMenuAction,
  waitForApprovalStep,
  waitForTitle,
  waitForToast
} from './records'

const project = stableId('QG', '临溪高铁站西广场全过程造价控制')
const folder = 'pagesOA/ProcessCostWorkSpace/ProjectPayment'

async function today(page: Page, label: string): Promise<void> {
  // The picker is confirmed as it opens, so the field gets the picker's initial date.
  await field(page, label).tap()
  await tapButton(page, '确认')
}

/** Approves both steps of a record as the director. */
async function approve(what: string): Promise<void> {
  const page = await openOffice('admin')
  // Hidden copies of the text are skipped, and first() keeps Playwright from failing on several
  // matches.
  await page.getByText('流程审批列表', { exact: true }).filter({ visible: true }).first().tap()
  await tap(page, `.card:has-text("${what}")`)
  // The steps must be approved in this order. Waiting for each result keeps the next tap from
  // hitting the button of the step before.
  for (const step of ['部门经理', '公司领导']) {
    await tapButton(page, '同意')
    await agree(page)
    await waitForApprovalStep(page, step, '通过')
  }
}

test('a planned amount is claimed, approved, invoiced and received, and all pages show the new totals', async () => {
  const page = await openOffice()
  await page.goto(`${inject('url')}/#/${folder}/ProjectPayment?ProjectInfo_ID=${project}`)
  // The plan for this amount isn't approved, so its menu entry for invoicing has the reason as its
  // label.
  await tap(page, '.card:has-text("驻场服务费")')
  // The menu shows why, and so does a tap.
  await tapMenuAction(page, '关联的收款计划未通过审批不能发起开票申请')
  await waitForToast(page, '关联的收款计划未通过审批不能发起开票申请')
  await page.goBack()

  /** The amounts that are expected, claimed, invoiced and received. */
  const sums = async () =>
    (await visibleElement(page, 'main .card').innerText()).match(/[\d,]+\.\d\d/g)?.map(text => Number(text.replaceAll(',', '')))
  await tap(page, '.card:has-text("首期咨询费")')
  // sums reads the card once, without waiting for its amounts. This button shows that the record
  // has loaded.
  await page.getByRole('button', { name: '开票申请', exact: true }).filter({ visible: true }).waitFor()
  // Only differences from these figures are checked, so the test needn't know the seeded amounts.
  const before = (await sums()) ?? []
  await tapButton(page, '开票申请')
  await tap(page, '[aria-label=添加]')
  await fillField(page, '发票名称', '驻场补差')
  await fillField(page, '发票内容', '工程咨询服务')
  await fillField(page, '发票金额', '1000.05')
  await pickAll(page, '申请人', '许静怡')
  await save(page)
  // The list groups the digits: the 1000.05 typed above is found as 1,000.05.
  await tap(page, '.card:has-text("1,000.05")')
  await tapButton(page, '发起审批')
  await fillField(page, '审批标题', '驻场补差开票')
  await pickEntry(page, '审批流程', '开票申请审批')
  await pickAll(page, '部门经理审批人', '何志强')
  await tapButton(page, '确定')
  await waitForToast(page, '审批发起成功')
  // approve looks for the approval's title, so the text must equal the one typed above.
  await approve('驻场补差开票')

  // The approval happened on the director's page. This one offers invoicing only after it has
  // loaded the new state.
  await page.reload()
  await tap(page, '.card:has-text("1,000.05")')
  await tapButton(page, '开票')
  await fillField(page, '发票号', '03329999')
  for (const label of ['开票人', '领取人']) await pickAll(page, label, '许静怡')
  for (const label of ['开票时间', '领取时间']) await today(page, label)
  await save(page)
  await waitForTitle(page, '开票申请')

  await tap(page, '.card:has-text("1,000.05")')
  await tapButton(page, '开票登记')
  await tapButton(page, '收款')
  await fillField(page, '付款单位', '临溪新城建设投资有限公司')
  await today(page, '到账时间')
  // Less than the invoice's 1000.05, so the last check can tell the received total from the
  // invoiced one.
  await fillField(page, '到账金额', '900.05')
  await fillField(page, '收款比例(%)', '90')
  await save(page)
  await tapButton(page, '实收登记')
  await expect.poll(() => visibleElement(page, '.figures').innerText()).toMatch(/900\.05/)
  // Goes back once for each character, four times in all, to the page whose card sums reads.
  for (const _ of '1234') await page.goBack()
  // The card must show exactly four amounts in this order. If they were 5,000.00 and three zeros,
  // the result must be 5000, 1000.05, 1000.05 and 900.05: the planned amount stays the same.
  const [expected = 0, asked = 0, invoiced = 0, received = 0] = before
  await expect.poll(sums).toEqual([expected, asked + 1000.05, invoiced + 1000.05, received + 900.05])
})

test("saving a project's contract unchanged keeps the one that another user has chosen meanwhile", async () => {
  const name = '临溪高铁站西广场综合体全过程造价控制合同'
  const page = await openOffice()
  const other = stableId('QG', '滨江科创中心一期全过程造价控制')
  await page.goto(`${inject('url')}/#/pagesOA/ProcessCostWorkSpace/Contract/Contract?ProjectInfo_ID=${other}`)
  await tapButton(page, '编辑')
  // The form must hold the old contract before the colleague changes it. Otherwise it could start
  // with the new one, and the test would prove nothing.
  await field(page, '合同名称').waitFor()

  const colleague = await openOffice('admin')
  // The address is that of the open form, so the colleague edits the same project.
  await colleague.goto(page.url())
  await pickAll(colleague, '合同名称', name)
  await save(colleague)
  await waitForToast(colleague, '修改成功')

  // Nothing was touched in this form, so saving it mustn't write the old contract back.
  await save(page)
  await waitForToast(page, '修改成功')
  await waitForTitle(page, '合同')
  await visibleElement(page, `main:has-text("${name}")`).waitFor()
})

test('a project that belongs to a stage can be edited there, and has its own name and documents', async () => {
  const [whole, part] = ['滨江科创中心一期全过程造价控制', '滨江科创中心幕墙清单控制价']
  const page = await openOffice()
  const open = (path: string, id: string) => page.goto(`${inject('url')}/#/pagesOA/${path}?ProjectInfo_ID=${id}`)
  await open('ProcessCostWorkSpace/PhaseDistribution/PhaseDistribution', stableId('QG', whole))
  await tap(page, `.well:has-text("${part}")`)
  await tap(page, `button.card:has-text("${part}")`)
  await tapButton(page, '编辑')
  await fillField(page, '计划工时', '77')
  await save(page)
  await waitForToast(page, `${part}修改成功`)

  // The part is a project of its own: its ID is made with another prefix and its own name.
  await open('WorkSpace/ProjectRecords/ProjectRecords', stableId('ZJ', part))
  for (const text of [part, '77', '送审资料移交单']) await visibleElement(page, `main .card:has-text("${text}")`).waitFor()
})

test('a new key point is the first of the list, and deleting it asks with its text', async () => {
  const text = '电梯厅石材改为仿石砖'
  const page = await openOffice()
  await page.goto(`${inject('url')}/#/pagesOA/ProcessCostWorkSpace/ProjectKeyPoint/ProjectKeyPoint?ProjectInfo_ID=${project}`)
  await tap(page, '[aria-label=添加]')
  await fillField(page, '项目要点', text)
  await save(page)
  await waitForTitle(page, '项目要点')
  // The locator is evaluated at each use, so after the deletion it means the card that has moved
  // up.
  const first = visibleElement(page, 'main .card')
  await expect.poll(() => first.innerText()).toContain(text)
  await first.getByRole('button', { name: '删除' }).tap()
  await page.locator(`.van-dialog:has-text("${text}")`).waitFor()
  await agree(page)
  await expect.poll(() => first.innerText()).not.toContain(text)
})

test('a project that was renamed gets its new name on the pages that are already open', async () => {
  const page = await openOffice()
  await page.goto(
    `${inject('url')}/#/pagesOA/ProcessCostWorkSpace/ProjectIndex/ProjectIndex?ProjectInfo_ID=${project}&projectName=${encodeURIComponent('旧名称')}`
  )
  await visibleElement(page, 'header:has-text("旧名称")').waitFor()
  await page.getByText('基本信息', { exact: true }).filter({ visible: true }).tap()
  // The project's number shows that the record has loaded, and with it the current name. Going
  // back earlier could leave the old name in the header.
  await visibleElement(page, 'main:has-text("QG-")').waitFor()
  await page.goBack()
  await visibleElement(page, 'header:has-text("临溪高铁站西广场全过程造价控制")').waitFor()
})
