/*
 * These tests drive the approval page in phone browsers and compare what users see with what the
 * server has stored. Setup runs over HTTP: three sessions are shared by the tests, startApproval
 * adds a record and starts its approval, and the returned IDs lead openApproval to the page.
 * Decisions are then made by tapping, with changes by other users slipped in through the sessions.
 * Results are read from the steps on the page, from historyOf or straight from the record. The
 * server's data is shared too, so the tests use their own records or pick existing ones that suit
 * them.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { ApprovalInstance, ApprovalRow, WorkflowStep, WorkflowTask, WorkflowTemplate } from '@/entities/workflow'
import { lockAndUnlock } from './browser'
import { agree, appUrl, logIn, newPhonePage, tap, visibleElement } from './login'
import { detailValue, holdBack, logInAndOpen, logInElsewhere, loseResponse, waitForApprovalStep, waitForToast } from './records'

const approvals = '/api/SystemWorkFlowInstance'

/**
 * The logins run in parallel while the module loads, before a test is registered. If one of them
 * fails, none of the tests in this module can run.
 */
const [site, boss, admin] = await Promise.all([logInElsewhere('site'), logInElsewhere('boss'), logInElsewhere('admin')])
const everywhere = '00000000-0000-0000-0000-000000000000'
const { List } = await site.call<{ List: { ID: string }[] }>(
  `/api/Orz/${everywhere}/ProjectInfo/GetQZProjectByUser?where=1=1&take=1&skip=0`
)
/**
 * The tests need at least one project here, because its ID becomes part of most record paths and
 * of the address of the approval page.
 */
const project = List[0]?.ID

/**
 * Identifies both halves of the setup: `InstanceID` is the approval, `record` is the ID of the
 * record that it is about.
 */
interface Started {
  InstanceID: string
  record: string
}
/** Adds a record as `site` and starts its approval. The given `approvers` decide on the first steps. */
async function startApproval(
  entity: string,
  table: string,
  way: string,
  fields: { Name: string; [field: string]: unknown },
  approvers = [boss]
): Promise<Started> {
  const { call, OrzID } = site
  // The prefix of the entity decides both the path and the level. OrzCustomerOpportunities is
  // added below the organization and gets Level 1, ProjectContract is added below the project and
  // gets Level 0.
  const isOffice = entity.startsWith('Orz')
  const { ID: record } = await call<{ ID: string }>(`/api/${isOffice ? `Orz/${OrzID}` : `Pro/${project}`}/${entity}`, fields)
  const [template] = await call<WorkflowTemplate[]>(`/api/SystemWorkFlowTemplate?where=${encodeURIComponent(`TemplateName="${way}"`)}`)
  // The same values are sent twice: to ask for the first step, and then to start the approval.
  // JsonData holds the fields as they were sent, without the new record's ID.
  const asked = { WorkFlowTemplate_ID: template?.TemplateID, TableName: table, PrimaryKeyValue: record, JsonData: JSON.stringify(fields) }
  const [first] = await call<WorkflowStep[]>(`/api/SystemWorkFlowTemplate/TemplateStep/${template?.TemplateID}`, asked)
  // Approvers are sent only if the step lets them be replaced, and then as one entry with all
  // their IDs, so [boss, admin] share a single step. Otherwise the list is empty, and `approvers`
  // has no effect.
  const Executor = first?.IsReplaceUser ? [{ StepID: first.StepID, Executor: approvers.map(({ UserID }) => UserID) }] : []
  const { InstanceID } = await call<ApprovalInstance>(approvals, { ...asked, InstanceName: fields.Name, Executor, Level: Number(isOffice) })
  return { InstanceID, record }
}

async function historyOf({ InstanceID }: Started): Promise<string[]> {
  const { WorkFlowInstanceTasks } = await site.call<ApprovalInstance>(`${approvals}/${InstanceID}`)
  // The tasks arrive as JSON text. Name and status are joined so that a whole history compares as
  // a short list: a decided step reads 部门经理3 in the tests below, and the one that is waiting ends
  // in 1.
  return (JSON.parse(WorkFlowInstanceTasks) as WorkflowTask[]).map(({ TaskName, TaskStatus }) => `${TaskName}${TaskStatus}`)
}

/** Logs in on a new phone and opens the detail of an approval. */
async function openApproval(name: string, { InstanceID }: Started, mode: '全咨' | 'OA' = '全咨'): Promise<Page> {
  const page = await newPhonePage()
  await logIn(page, name, mode)
  // The tab bar shows that the login is through. Leaving the page earlier could interrupt it.
  await visibleElement(page, '.van-tabbar').waitFor()
  const [path, apiType] =
    mode === 'OA' ? ['/pagesOA/WebOA/ApprovalFormList', 'OrzSysUser'] : ['/pages/WorkSpace/ConsultingAudit', 'ProSysUser']
  // The addresses of the app differ only after the #, and such a change doesn't load the document
  // again. The blank page in between forces a fresh start of the app, straight at the approval.
  await page.goto('about:blank')
  await page.goto(`${appUrl}/#${path}/Detail?ID=${InstanceID}&ProjectID=${project}&apiType=${apiType}&pageType=qzFlowOfWorkYWL`)
  return page
}

/**
 * Looked up anew at each use. `exact` keeps longer labels out, the filter drops buttons on hidden
 * pages, and last() takes the latest in the document if several remain. Its count is therefore 0
 * or 1.
 */
const button = (page: Page, name: string): Locator => page.getByRole('button', { name, exact: true }).filter({ visible: true }).last()
async function tapButtons(page: Page, ...names: string[]): Promise<void> {
  // One after the other, since a tap can bring up the next button. Each tap waits until its button
  // is there.
  for (const name of names) await button(page, name).tap()
}
/** Taps a button of the approval, and confirms its dialog. */
async function decide(page: Page, name: string): Promise<void> {
  // Tests that need something to happen while the dialog is open call tapButtons and `agree`
  // separately instead.
  await tapButtons(page, name)
  await agree(page)
}
/** Selects or deselects people in a field's picker. */
async function togglePeople(page: Page, field: string, ...names: string[]): Promise<string[]> {
  await tapButtons(page, `选择${field}`)
  const picker = page.locator('.full-screen')
  for (const name of names) await picker.getByText(name).tap()
  // Read before the picker closes. The confirm button is left out, so what remains are the people
  // on offer, whether selected or not.
  const offered = await picker.getByRole('main').getByRole('button').filter({ hasNotText: '确定' }).allInnerTexts()
  await picker.getByRole('button', { name: '确定' }).tap()
  // Until the picker is gone, it could catch the next tap.
  await picker.waitFor({ state: 'hidden' })
  return offered
}

test('a contract is approved step by step, the last one with a stamp, and leaves the list of pending approvals', async () => {
  const Name = '幕墙专业分包合同'
  const contract = await startApproval('ProjectContract', 'ProjectContracts', '合同台账审批', { Name, 合同金额: 860_000 })
  const page = await newPhonePage()
  await logIn(page, 'boss')
  await tap(page, 'main .card')
  await tap(page, '.van-tabbar-item:has-text("审批")')
  await tap(page, `.card:has-text("${Name}")`)

  await page.getByPlaceholder('请输入内容').fill('价格与清单相符')
  // Going back with an unsent opinion asks first. Choosing to go on must keep the text, which the
  // stored remark confirms at the end.
  await tapButtons(page, '返回', '继续填写')
  await decide(page, '同意')
  await waitForApprovalStep(page, '部门经理', '通过')
  await waitForApprovalStep(page, '造价负责人', '待审核')
  // The same user decides the next step on the same page, so the opinion on the first step must
  // not be left in the field.
  expect(await page.getByPlaceholder('请输入内容').inputValue()).toBe('')

  // Without a chosen stamp, the tap leads to a message and not to the dialog, which is why
  // `decide` isn't used here.
  await tapButtons(page, '同意')
  await waitForToast(page, '当前节点为用章节点，请选择使用的章!')
  // Stamps can't be chosen in OA mode.
  const office = await openApproval('boss', contract, 'OA')
  await office.getByText('当前为用章节点，请到项目中进行审批！').waitFor()
  // count() doesn't wait. The message above has to be visible first, or the check could pass on a
  // page that is still loading.
  expect(await button(office, '同意').count()).toBe(0)
  await tapButtons(page, '资料专用章')
  await decide(page, '同意')
  await waitForApprovalStep(page, '造价负责人', '通过')
  await page.goBack()
  await visibleElement(page, 'h1 :text-is("审批")').waitFor()
  await expect.poll(() => page.locator('.card', { hasText: Name }).filter({ visible: true }).count()).toBe(0)

  const { WorkFlowInstanceTasks, InstanceAuditStatus } = await site.call<ApprovalInstance>(`${approvals}/${contract.InstanceID}`)
  // The first task belongs to the applicant and is skipped.
  const [, first, second] = JSON.parse(WorkFlowInstanceTasks) as WorkflowTask[]
  // `[{}]` stands for exactly one stamp with any properties, because toMatchObject also compares
  // the length of arrays.
  expect([InstanceAuditStatus, first?.Remark, JSON.parse(second?.UseStamp ?? '')]).toMatchObject([3, '价格与清单相符', [{}]])
})

test('if two approvers decide at the same time, the first decision counts, and the other approver sees a message', async () => {
  const started = await startApproval('ProjectSideStation', 'ProjectSideStations', '旁站审批', { Name: '塔楼夜间浇筑' }, [boss, admin])
  // Both pages load before anybody decides, so each of them shows the step as waiting.
  const [first, second] = await Promise.all([openApproval('boss', started), openApproval('admin', started)])
  await tapButtons(first, '同意')
  // Both dialogs are open before the first one is confirmed. The rejection is thus based on a
  // state that is outdated by the time it is sent.
  await tapButtons(second, '驳回')
  await agree(first)
  await waitForApprovalStep(first, '部门经理', '通过')
  await agree(second)
  await waitForToast(second, '该节点已由李慧敏处理')
  await waitForApprovalStep(second, '公司领导', '待审核')
  // The history has the approval and no trace of the rejection. The next step is still waiting.
  expect(await historyOf(started)).toEqual(['发起人3', '部门经理3', '公司领导1'])
})

test('a decision can be retried after a lost response, and counts once', async () => {
  const started = await startApproval('ProjectContract', 'ProjectContracts', '合同台账审批', { Name: '检测合同', 合同金额: 60_000 })
  const page = await openApproval('boss', started)
  // Applies to the first request only, so the retry gets its response.
  await page.route('**/Next', loseResponse, { times: 1 })
  await decide(page, '同意')
  await waitForToast(page, '请检查网络设置')
  // The dialog is still open after the error, and confirming it again sends the retry.
  await agree(page)
  // The same user approves both steps. Only the first one has been decided.
  await waitForApprovalStep(page, '造价负责人', '待审核')
  // If the retry had counted as a decision of its own, it would have approved the second step as
  // well, and its status wouldn't be 1.
  expect(await historyOf(started)).toEqual(['发起人3', '部门经理3', '造价负责人1'])
})

test('after a lost response, a user who gives up sees whether the decision was stored', async () => {
  const started = await startApproval('ProjectSideStation', 'ProjectSideStations', '旁站审批', { Name: '塔楼底板浇筑' }, [boss, admin])
  const page = await openApproval('boss', started)
  // Without a limit, every further decision request would lose its response too. What the page
  // shows at the end can't come from a successful retry.
  await page.route('**/Next', loseResponse)
  await decide(page, '同意')
  await waitForToast(page, '请检查网络设置')
  await tap(page, '.van-dialog__cancel')
  // Cancelling must make the page load the approval again, since no response has told it about the
  // decision.
  await waitForApprovalStep(page, '部门经理', '通过')
})

test('a returned approval can be started again from its record, and revoked there', async () => {
  const Name = '裙楼屋面防水卷材'
  const started = await startApproval('ProjectSideStation', 'ProjectSideStations', '旁站审批', { Name })
  const approver = await openApproval('boss', started)
  await approver.getByPlaceholder('请输入内容').fill('缺试块照片')
  await decide(approver, '退回')
  await visibleElement(approver, '.steps li:has-text("缺试块照片")').waitFor()

  const page = await newPhonePage()
  await logIn(page, 'site')
  await tap(page, 'main .card')
  await tap(page, '.van-tabbar-item:has-text("工作菜单")')
  await tap(page, '.menu button:has-text("旁站")')
  await tap(page, `.card:has-text("${Name}")`)
  // The hint on the record names who returned it and why, and leads to the approval.
  await tap(page, '.hint:has-text("李慧敏退回"):has-text("缺试块照片")')
  await waitForApprovalStep(page, '部门经理', '退回')
  // A returned approval has ended and can't be revoked. The wait above ensures that the page has
  // loaded before the buttons are counted.
  expect(await button(page, '撤销').count()).toBe(0)
  await page.goBack()

  await tapButtons(page, '发起审批')
  await visibleElement(page, '.van-dialog:has-text("部门经理审批人")').waitFor()
  // The summary in the dialog is outdated once somebody else has edited the record.
  await admin.call(`/api/Pro/${project}/ProjectSideStation/${started.record}`, { Code: 'PZ-77' }, 'PUT')
  // The dialog was opened before the edit, so the start must be refused, and the page must show
  // the new code before the user tries again.
  await tapButtons(page, '确定')
  await waitForToast(page, '该数据刚被他人修改，请核对后再发起审批')
  await visibleElement(page, 'text=PZ-77').waitFor()
  await tapButtons(page, '发起审批')
  await visibleElement(page, '.van-dialog:has-text("部门经理审批人")').waitFor()
  await tapButtons(page, '确定')
  await tap(page, `.card:has-text("${Name}")`)
  await tap(page, '.hint:has-text("待李慧敏审核")')
  await decide(page, '撤销')
  await waitForToast(page, '撤销成功')
  // The app returns to the list, and skips the record's detail.
  await visibleElement(page, 'a[aria-label=添加]').waitFor()
  const { AuditStatus } = await site.call<{ AuditStatus: number }>(`/api/Pro/${project}/ProjectSideStation/${started.record}`)
  // Revoking has to reach the record as well, not just the approval.
  expect(AuditStatus).toBe(5)
})

test('a rejection and its reason reach the pages that the applicant has open', async () => {
  const Title = '幕墙样板验收专题会'
  // startApproval names the approval after `Name`, while the cards of meetings are found by their
  // title. Hence both get the same text.
  const started = await startApproval('ProjectMeetingSummary', 'ProjectMeetingSummaries', '会议纪要审批', { Name: Title, Title })
  const page = await logInAndOpen('会议纪要')
  await tap(page, '.van-tab:has-text("审核中")')
  await tap(page, `.card:has-text("${Title}")`)
  await tap(page, '.hint:has-text("待李慧敏审核")')
  await waitForApprovalStep(page, '部门经理', '待审核')
  // Rejected over HTTP, behind the back of the open pages. Going back must therefore refresh first
  // the record and then the list.
  await boss.call(`${approvals}/${started.InstanceID}/Reject`, { Opinion: '未附签到表' })
  await page.goBack()
  await visibleElement(page, '.hint:has-text("李慧敏"):has-text("未附签到表")').waitFor()
  await page.goBack()
  const card = page.locator('.card', { hasText: Title }).filter({ visible: true })
  // The list is filtered by approvals in progress, so the rejected one has to drop out before the
  // tab is changed.
  await card.waitFor({ state: 'detached' })
  await tap(page, '.van-tab:has-text("全部")')
  await card.locator('.tag:text-is("不通过")').waitFor()
})

test('a step that needs an amount can only be approved after it was entered', async () => {
  const waiting = await boss.call<ApprovalRow[]>(`${approvals}?type=0&level=0&opID=${project}&name=进度款&take=50&skip=0`)
  // The form that a step asks for is taken from the full approval, so each candidate is loaded by
  // its ID.
  const held = await Promise.all(waiting.map(({ InstanceID }) => boss.call<ApprovalInstance>(`${approvals}/${InstanceID}`)))
  // The latest ones may belong to other tests.
  const payment = held.findLast(({ TaskForm }) => TaskForm?.Name === '监理审核')
  // openApproval reads nothing but InstanceID, so the record can stay blank.
  const page = await openApproval('boss', { InstanceID: payment?.InstanceID ?? '', record: '' })
  await page.getByPlaceholder('请输入内容').fill('按实际完成量核减')
  // Fails once. The form must show the error, and must work when it is opened again.
  await page.route('**/ProjectContractPayRecord/*', route => route.fulfill({ status: 500, json: {} }), { times: 1 })
  await tapButtons(page, '监理审核')
  await visibleElement(page, '.none:has-text("加载失败")').waitFor()
  await page.goBack()
  // The failed form has stored no amount, so approving stays blocked.
  expect(await button(page, '同意').isDisabled()).toBe(true)

  await tapButtons(page, '监理审核')
  const amount = page.getByPlaceholder('请输入金额')
  // An amount beyond what may be paid brings up the warning. It is replaced before the form is
  // confirmed.
  await amount.fill('99999999')
  await page.getByText('(金额已超付！)').waitFor()
  await amount.fill('120000.5')
  // The user goes on while the approval is still being loaded again.
  const [released, release] = holdBack()
  // Registered after the page has loaded, so it holds back the reload that follows the entry of
  // the amount. The dialog is opened during that time and confirmed after the release.
  await page.route(`**${approvals}/${payment?.InstanceID}`, async route => {
    await released
    await route.continue()
  })
  await tapButtons(page, '确定')
  await visibleElement(page, 'h1 :text-is("流程审核")').waitFor()
  expect(await page.getByPlaceholder('请输入内容').inputValue()).toBe('按实际完成量核减')
  await tapButtons(page, '同意')
  release()
  await agree(page)
  await waitForApprovalStep(page, '监理审核', '通过')
  const record = await site.call(`/api/Pro/${project}/ProjectContractPayRecord/${payment?.PrimaryKeyValue}`)
  // Compared as text, which finds the amount at any depth of the record and shows that it is
  // stored as a number with its decimal.
  expect(JSON.stringify(record)).toContain('"Amount":120000.5')
})

test('a payment is approved, returned and applied for again with the amounts that its approvers see', async () => {
  const payments = `/api/Pro/${project}/ProjectContractPayRecord`
  // Other tests pay other contracts.
  const where = encodeURIComponent('DataType=0 and AuditStatus=3 and Name="变配电设备采购合同"')
  const contracts = await site.call<{ ID: string; ProjectContractPayRecord: { AuditStatus: number; PlanAmount?: number }[] }[]>(
    `/api/Pro/${project}/ProjectContract?where=${where}`
  )
  // Keeps the planned payments that have no approval status yet and a planned amount above zero,
  // and adds the contract's ID, which the request needs. A row with AuditStatus 3 or without
  // PlanAmount is dropped.
  const planned = contracts.flatMap(({ ID: ProjectContract_ID, ProjectContractPayRecord: plan }) =>
    plan.filter(({ AuditStatus, PlanAmount }) => !AuditStatus && PlanAmount).map(row => ({ ...row, ProjectContract_ID }))
  )
  const [template] = await site.call<WorkflowTemplate[]>(
    `/api/SystemWorkFlowTemplate?where=${encodeURIComponent('TemplateName="支付管理审批"')}`
  )
  const request = { ...planned.at(-1), PaymentMoney: planned.at(-1)?.PlanAmount }
  // This request also starts the approval, but its ID isn't taken from the response. It is looked
  // up by the record afterwards.
  const { ID } = await site.call<{ ID: string }>(`${payments}/PaymentRequest?TemplateID=${template?.TemplateID}`, request)
  const { InstanceID } = await boss.call<ApprovalInstance>(`${approvals}/Instance/${ID}`)
  const page = await openApproval('boss', { InstanceID, record: ID })
  const enter = async (step: string, amount: string) => {
    await tapButtons(page, step)
    await page.getByPlaceholder('请输入金额').fill(amount)
    await tapButtons(page, '确定')
    // The next action may start only once the page shows the amount, as a decision is checked
    // against what was on screen.
    await detailValue(page, `${step}金额`).waitFor()
  }

  // Another approver enters an amount while the dialog is open and the phone is locked.
  await enter('监理审核', '170000')
  await tapButtons(page, '同意')
  await visibleElement(page, '.van-dialog').waitFor()
  const ProjectContractPayRecordItems = [{ Name: '监理审核', ProjectContractPayRecordItemAmounts: [{ Amount: 100_000 }] }]
  await boss.call(`${payments}/AddPayItem`, [{ ID, ProjectContractPayRecordItems }])
  // Unlocking makes the page load the data again, so the amount behind the open dialog changes
  // from 170,000 to 100,000.
  await lockAndUnlock(page)
  await expect.poll(() => detailValue(page, '监理审核金额').innerText()).toContain('100,000.00')
  // The dialog was opened for the old amount. Confirming it must be refused, although the page
  // already shows the new one.
  await agree(page)
  await waitForToast(page, '该数据已有变化，请核对后再操作')
  await decide(page, '同意')
  await waitForApprovalStep(page, '监理审核', '通过')
  // The same person decides the next step, on a page that looks the same.
  await page.getByText('造价审核：待您审核').waitFor()

  // Steps that decide again have no amount yet.
  await enter('造价审核', '90000')
  await decide(page, '退回')
  await visibleElement(page, '.danger:has-text("需先点击监理审核")').waitFor()
  // After the return, amounts from the first round must not be shown as if they still applied.
  expect(await page.locator('dt:text-matches("审核金额")').count()).toBe(0)
  await enter('监理审核', '80000')

  // The applicant revokes the approval after one step has an amount again, so there is something
  // that the new application could wrongly carry over.
  await site.call(`${approvals}/${InstanceID}/Cancel`, {})
  const applicant = await openApproval('site', { InstanceID, record: ID })
  await tapButtons(applicant, '发起合同支付申请')
  await tapButtons(applicant, '保 存')
  await waitForToast(applicant, '发起申请成功！')
  // The same record now leads to the new approval.
  const { JsonData } = await boss.call<ApprovalInstance>(`${approvals}/Instance/${ID}`)
  expect(JsonData).not.toContain('审核金额')
})

test('in OA mode, the approver chooses the next branch and its approvers', async () => {
  const Name = '年度咨询框架协议'
  const started = await startApproval('OrzCustomerOpportunities', 'OrzCustomerOpportunities', '商机管理审批', { Name })
  const page = await openApproval('boss', started, 'OA')
  await tapButtons(page, '财务审核')
  // The result lists everyone on offer, so this checks that the picker holds exactly these two
  // people, in this order. Only the second one is tapped.
  expect(await togglePeople(page, '财务审核审批人', '曹志远')).toEqual([expect.stringMatching('邓丽华'), expect.stringMatching('曹志远')])
  await agree(page)
  await visibleElement(page, '.steps li:has-text("曹志远")').waitFor()
  // The chosen branch is the only one that becomes a task.
  expect(await historyOf(started)).toEqual(['发起人3', '部门经理3', '财务审核1'])
})
