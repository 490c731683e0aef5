/*
 * Drives contract payments through calls to a test server, from the request over the amounts
 * entered during approval to what contract, reports and lists show afterwards. The server and a
 * two-step approval template are built once and shared, so rows left by one test are still there
 * for the next. That is why the tests work on contracts of their own, which addContract creates,
 * and why those that read the whole project depend on their place in the file. Some states, such
 * as an approved contract, are written straight into the tables instead of being reached through
 * calls.
 */
import { beforeAll, expect, test } from 'vitest'
import { editConflict } from '@/utils/request/error'
import { type Answer, approvals, createStep, decide, project, setUpApprovals } from '../../workflow/testing'

const api = `/api/Pro/${project}`

let here: Awaited<ReturnType<typeof setUpApprovals>>
let way: string
beforeAll(async () => {
  here = await setUpApprovals()
  const form = (Name: string) => ({ TaskForm: { Name, OperateUrl: '/' } })
  // The first step takes its amount through AddPayItem and the second through Payment. The boss
  // approves both, so a refused entry in the first test is due to the current step and not to the
  // person.
  way = here.template([createStep('造价', [here.boss], form('造价审核')), createStep('支付', [here.boss], form('支付审定'))], {
    TableNames: ['ProjectContractPayRecords']
  })
})

interface Payment {
  ID: string
  Issue: number
  /**
   * Follows the settled amount once a payment is approved: 200 planned and 165 paid becomes 165,
   * and the other 35 moves to a new instalment.
   */
  PlanAmount: number
  PaymentMoney?: number
  /**
   * The tests see 0 before a request, 2 while the approval runs and 3 once it is through. An
   * instalment with 4 can be edited again.
   */
  AuditStatus: number
  ProjectContractPayRecordItems?: unknown[]
}
interface Contract {
  ID: string
  /**
   * Sent back as BaseRevision, so that the server can refuse a request that is based on an
   * outdated contract.
   */
  Revision: string
  /**
   * Counts what was requested, while PaidAmount counts what was settled: 180 and 0 right after a
   * request for 180.
   */
  PaymentAmount: number
  PaidAmount: number
  ProjectContractPayRecord: Payment[]
}

/**
 * Numbers start at 1 in each call, also for rows that are appended to an existing plan. The server
 * assigns the final numbers on saving.
 */
const createInstalments = (...amounts: number[]) =>
  amounts.map((PlanAmount, turn) => ({ Issue: turn + 1, PlanAmount, Ratio: 50, DueDate: null }))

/** Creates an approved contract with two instalments. */
async function addContract(): Promise<Contract> {
  const body = { Name: '桩基合同', ContractSignedMoney: 500, ProjectContractPayRecord: createInstalments(200, 300) }
  const { data } = await here.site.call<Contract>('POST', `${api}/ProjectContract`, body)
  // Replaces the contract's own approval, without which a payment request is refused. The returned
  // data was read before this update, so tests that need the current revision read the contract
  // again.
  here.server.rows.table('ProjectContract').update(data.ID, { AuditStatus: 3 })
  return data
}
const read = ({ ID }: Contract) => here.site.get<Contract>(`${api}/ProjectContract/${ID}`)

/**
 * A refused call returns its Message in the same place as a payment, so callers can check either.
 * The default template is looked up at call time, after beforeAll has set it.
 */
async function requestPayment(body: object, template = way) {
  const { data } = await here.site.call<Payment & { Message?: string }>(
    'POST',
    `${api}/ProjectContractPayRecord/PaymentRequest?TemplateID=${template}`,
    body
  )
  return data
}

// Follows the instalment of 200 to its settlement with a different amount at each stage, so that a
// mix-up shows: 180 requested, 170 audited, 165 paid.
test('an instalment can be requested once, and each approver enters only the amount of the current step', async () => {
  const { site, boss } = here
  const contract = await addContract()
  const [first] = contract.ProjectContractPayRecord
  const { Revision: BaseRevision } = await read(contract)
  // The amount is sent as text and must come back as a number. The paid amount is sent too, but
  // the applicant can't set it, so it has to stay null.
  const body = { ...first, ProjectContract_ID: contract.ID, PaymentMoney: '180', ActualPaymentAmount: 180, BaseRevision }
  const payment = await requestPayment({ ...body, ClientKey: 'k1' })
  expect(payment).toMatchObject({ ID: first?.ID, PaymentMoney: 180, ActualPaymentAmount: null, AuditStatus: 2, PlanAmount: 200 })
  // The same ClientKey marks a retry, which gets the first answer again. Without the key, the next
  // call counts as a second request for the same instalment.
  expect(await requestPayment({ ...body, ClientKey: 'k1' })).toEqual(payment)
  expect((await requestPayment(body)).Message).toBe('该期次已被选过，请重新输入')
  // The applicant has seen the contract without that payment.
  const second = contract.ProjectContractPayRecord[1]
  // Spreading the second instalment replaces the ID but keeps the old BaseRevision. That
  // instalment is still free, so only the revision check can refuse the request.
  expect((await requestPayment({ ...body, ...second })).Message).toMatch('刚被他人修改')
  expect(await read(contract)).toMatchObject({ PaymentAmount: 180, PaidAmount: 0 })

  const records = `${api}/ProjectContractPayRecord`
  const items = (Name: string, Amount: unknown) => [{ Name, ProjectContractPayRecordItemAmounts: [{ Amount }] }]
  // Sends the payment as the request returned it, with the given fields on top, and returns just
  // the HTTP status.
  const enter = async (who: typeof site, action: string, fields: object) =>
    (await who.call<Payment[]>('POST', `${records}/${action}`, [{ ...payment, ...fields }])).status
  const audited = { ProjectContractPayRecordItems: items('造价审核', '170') }
  // The applicant isn't an approver of the step.
  expect(await enter(site, 'AddPayItem', audited)).toBe(403)
  // Text that isn't a number, a negative amount and a fraction of a cent are refused.
  for (const wrong of ['约', -170, 170.005])
    expect(await enter(boss, 'AddPayItem', { ProjectContractPayRecordItems: items('造价审核', wrong) })).toBe(400)
  // The contract is renamed while the approver enters the amount.
  const { Revision: seen } = await boss.get<Contract>(`${records}/${payment.ID}`)
  // The payment's name contains the contract's name, so this changes the payment as well. Names
  // are declared as copied in the payments area, and an entry based on the older revision must
  // still pass.
  await site.call('PUT', `${api}/ProjectContract/${contract.ID}`, { Name: '灌注桩合同' })
  expect(await enter(boss, 'AddPayItem', { ...audited, BaseRevision: seen })).toBe(200)
  // The entry just made changed the payment itself, so the same revision is outdated now. This
  // shows that the check still works and merely ignores the rename.
  expect(await enter(boss, 'AddPayItem', { ...audited, BaseRevision: seen })).toBe(409)
  const repeat = async (body: object) => (await boss.call('POST', `${records}/AddPayItem?ClientKey=k2`, body)).status
  expect(await repeat([{ ...payment, ...audited }])).toBe(200)
  // The paid amount belongs to the second step, and the approval is still in the first.
  expect(await enter(boss, 'Payment', { ActualPaymentAmount: 999 })).toBe(403)

  // Decisions are addressed to the approval instance, which is found by the payment's ID.
  const path = `${approvals}/${(await boss.get<Answer>(`${approvals}/Instance/${payment.ID}`)).InstanceID}`
  await decide(boss, path, 'Next')
  // The step is over: a retry without an amount doesn't withdraw it.
  expect(await repeat([])).toBe(409)
  // The empty list that is sent along must not wipe the audited 170, which is read back below.
  expect(await enter(boss, 'Payment', { ActualPaymentAmount: 165, ProjectContractPayRecordItems: [] })).toBe(200)
  expect(await decide(boss, path, 'Next')).toBe(3)
  // An approved contract without payments can be deleted, as the last test shows, so it is the
  // payment that prevents it here.
  expect((await site.call('DELETE', `${api}/ProjectContract/${contract.ID}`)).status).toBe(400)
  expect(await site.get(`${records}/${payment.ID}`)).toMatchObject({
    ActualPaymentAmount: 165,
    ProjectContractPayRecordItems: [{ Name: '造价审核', ProjectContractPayRecordItemAmounts: [{ Amount: 170 }] }],
    ProjectContract: { Name: '灌注桩合同', PaidAmount: 165 },
    instance: { WorkFlowInstanceTasks: [{}, {}, {}, {}] }
  })

  // The rest of the instalment can be requested like any other, also after the contract was renamed.
  await site.call('PUT', `${api}/ProjectContract/${contract.ID}`, { Name: '打桩合同' })
  // The remainder is 200 - 165 = 35. It goes to the end with the next free number, and the plan
  // still adds up to 165 + 300 + 35 = 500.
  expect((await read(contract)).ProjectContractPayRecord).toMatchObject([
    { PlanAmount: 165, AuditStatus: 3 },
    { Issue: 2, PlanAmount: 300, Name: '打桩合同（第2期）' },
    { Issue: 3, PlanAmount: 35, Name: '打桩合同（第3期）', AuditStatus: 0 }
  ])

  // What was settled is due, not the audit before it: nothing stays open. What was applied for isn't audited.
  const statistics = await site.get(`/api/${project}/Report/ProjectPaymentSummary`)
  // The report covers the whole project, so these numbers rely on this being the first test that
  // settles a payment.
  expect(statistics).toMatchObject([{ PaymentMoney: 170, ActualAmount: 165, HandFillAmount: 165 }])

  const where = 'ProjectContract!=null and ProjectContract.AuditStatus=3 And AuditStatus=3'
  // The condition and the order apply to payments, but skip and take count contracts.
  const groups = await site.get(`${api}/ProjectPaymentSummary/GetAllPayRecord`, { where, order: 'PayToTime desc', take: '10', skip: '0' })
  expect(groups).toMatchObject([{ Contracts: { ID: contract.ID }, Info: [{ ID: payment.ID }] }])
})

test('a payment is settled with the amounts that its approvers have seen', async () => {
  const { site, boss, admin, template } = here
  const form = (Name: string) => ({ TaskForm: { Name, OperateUrl: '/' } })
  // Two approvers per step make it possible that one changes an amount while the other is
  // deciding.
  const steps = [createStep('造价', [boss, admin], form('造价审核')), createStep('支付', [boss, admin], form('支付审定'))]
  const both = template(steps, { TableNames: ['ProjectContractPayRecords'] })
  const contract = await addContract()
  const body = { ...contract.ProjectContractPayRecord[0], ProjectContract_ID: contract.ID, PaymentMoney: 180 }
  const { ID } = await requestPayment(body, both)
  // JsonData is the summary shown to approvers, as JSON text. SeenState stands for what they saw
  // and is sent back with the decision.
  const find = async () => {
    const { InstanceID, JsonData, SeenState } = await boss.get<Answer>(`${approvals}/Instance/${ID}`)
    return { path: `${approvals}/${InstanceID}`, summary: JSON.parse(JsonData), SeenState }
  }
  // Sends no base revision, so nothing stops the second approver from overwriting the first one's
  // amount. The decision has to notice it.
  const audit = (who: typeof site, Amount: number) => {
    const items = [{ Name: '造价审核', ProjectContractPayRecordItemAmounts: [{ Amount }] }]
    return who.call('POST', `${api}/ProjectContractPayRecord/AddPayItem`, [{ ID, ProjectContractPayRecordItems: items }])
  }
  const pay = (ActualPaymentAmount: number) => boss.call('POST', `${api}/ProjectContractPayRecord/Payment`, [{ ID, ActualPaymentAmount }])

  // Another approver of the same step enters an amount between look and decision.
  await audit(boss, 170)
  const { path, SeenState, summary } = await find()
  expect(summary).toMatchObject({ '申请金额（元）': 180, 造价审核金额: 170 })
  await audit(admin, 100)
  // The boss saw 170, but 100 is stored by now. decide returns the message of a refusal, or else
  // the new status, which is 2 as long as a step remains.
  expect(await decide(boss, path, 'Next', { SeenState })).toBe('该数据已有变化，请核对后再操作')
  expect(await decide(boss, path, 'Next', { SeenState: (await find()).SeenState })).toBe(2)

  // A returned payment is settled again.
  await pay(165)
  // If there is no current task, JSON.parse throws on the empty text and the test fails here.
  const { TaskID } = JSON.parse((await boss.get<Answer>(path)).CurrentTask ?? '')
  expect(await decide(boss, path, `ReturnBy/${TaskID}`, { ToStepID: '造价' })).toBe(2)
  // Returning to the first step discards the audited amount, so the summary no longer has its
  // entry.
  expect((await find()).summary).not.toHaveProperty('造价审核金额')
  await audit(boss, 90)
  // The calls run one after the other. The first passes with the new 90, and the second is refused
  // because the return also discarded the 165 entered before it.
  expect([await decide(boss, path, 'Next'), await decide(boss, path, 'Next')]).toEqual([2, '请先填写支付审定金额'])

  // So is one that was revoked after its amount had been entered.
  await pay(90)
  expect(await decide(site, path, 'Cancel')).toBe(5)
  // Starts the next approval directly instead of through PaymentRequest. Starting it has to clear
  // the old amounts in this case too.
  const request = { TableName: 'ProjectContractPayRecords', PrimaryKeyValue: ID, WorkFlowTemplate_ID: both, JsonData: '{}' }
  expect((await site.call('POST', approvals, request)).status).toBe(200)
  expect(await site.get(`${api}/ProjectContractPayRecord/${ID}`)).toMatchObject({
    ActualPaymentAmount: null,
    ProjectContractPayRecordItems: []
  })
})

test('an approved change that makes a contract cheaper counts when the contract is paid', async () => {
  const { boss, insert, server } = here
  const contract = await addContract()
  const [, second] = contract.ProjectContractPayRecord
  // Still in approval, so the change doesn't reduce the contract yet.
  const change = { Name: '甩项', DataType: 1, ContractSignedMoney: -50, ProjectContract_ID: contract.ID, AuditStatus: 2 }
  const ID = insert('ProjectContract', project, change)
  const request = { ...second, ProjectContract_ID: contract.ID, PaymentMoney: 250 }
  const { Revision } = await read(contract)
  // The change is approved between reading the contract and requesting the payment. The contract's
  // own row stays untouched, so its revision has to cover its changes as well.
  server.rows.table('ProjectContract').update(ID, { AuditStatus: 3 })
  expect(await requestPayment({ ...request, BaseRevision: Revision })).toEqual({ Message: editConflict })

  const now = await read(contract)
  // The signed amount isn't overwritten. The deduction is kept beside it, and 500 - 50 = 450 is
  // what approvers see.
  expect(now).toMatchObject({ ContractSignedMoney: 500, DeductionAmount: 50 })
  const payment = await requestPayment({ ...request, BaseRevision: now.Revision })
  const { InstanceID, JsonData } = await boss.get<Answer>(`${approvals}/Instance/${payment.ID}`)
  expect(JSON.parse(JsonData)).toMatchObject({ '申请金额（元）': 250, 扣减后合同金额: 450 })
  const path = `${approvals}/${InstanceID}`
  await decide(boss, path, 'Next')
  await boss.call('POST', `${api}/ProjectContractPayRecord/Payment`, [{ ID: payment.ID, ActualPaymentAmount: 250 }])
  // Paying 250 of 300 would leave 50, but that is just what the change took off: 200 + 250 = 450
  // uses up the reduced contract.
  expect(await decide(boss, path, 'Next')).toBe(3)
  // Nothing is left of the instalment of 300.
  expect((await read(contract)).ProjectContractPayRecord.map(({ PlanAmount }) => PlanAmount)).toEqual([200, 250])
  // The tables are shared, and the last test expects a single group of changes.
  server.rows.table('ProjectContract').remove(ID)
})

test('an approved contract keeps its amount and its parties, which a change corrects', async () => {
  const contract = await addContract()
  const save = async (fields: object) =>
    (await here.site.call<{ Message?: string }>('PUT', `${api}/ProjectContract/${contract.ID}`, fields)).data.Message
  const refusal = '合同已审核，金额、甲乙方和关联合同只能通过合同变更或补充协议修改'
  expect([await save({ ContractSignedMoney: 5000 }), await save({ PartyBName: '别的公司' })]).toEqual([refusal, refusal])
  // The form sends unchanged fields too. The same amount written as text and a party that was
  // empty before don't count as changes, and other fields stay editable.
  expect(await save({ ContractSignedMoney: '500.00', PartyBName: null, PayProportion: 80 })).toBeUndefined()
})

// The columns are the case, the contract's AuditStatus, the request and the refusal. The last case
// uses an ID that exists but belongs to no instalment.
test.each([
  ['a contract without approval', 0, { PaymentMoney: 1 }, '未审批状态，无法发起支付！'],
  ['an amount of 0', 3, { PayType: '预付款', PaymentMoney: 0 }, '申请金额必须大于0'],
  ['an unknown type of payment', 3, { PayType: '质保金', PaymentMoney: 1 }, '支付类型填写有误'],
  ['an instalment of another contract', 3, { ID: project, PaymentMoney: 1 }, '该期次不存在']
])("a payment can't be requested for %s", async (_, AuditStatus, body, message) => {
  const contract = await addContract()
  here.server.rows.table('ProjectContract').update(contract.ID, { AuditStatus })
  expect((await requestPayment({ ProjectContract_ID: contract.ID, ...body })).Message).toBe(message)
  // A request by payment type would add a third row, so two rows show that a refused one leaves
  // nothing behind.
  expect((await read(contract)).ProjectContractPayRecord).toHaveLength(2)
})

test("an instalment can't be edited or deleted once its payment was requested", async () => {
  const contract = await addContract()
  // Returns the refusal, or else the plan as it is stored after saving.
  const save = async (rows: object[]) => {
    const { data } = await here.site.call<{ Message?: string }>('PUT', `${api}/ProjectContract/${contract.ID}`, {
      ProjectContractPayRecord: rows
    })
    return data.Message ?? (await planOf()).map(({ Issue, PlanAmount, AuditStatus }) => [Issue, PlanAmount, AuditStatus])
  }
  const planOf = async () => (await read(contract)).ProjectContractPayRecord
  const [first, second] = await planOf()
  // The appended rows are sent with the numbers 1 and 2 and get 3 and 4.
  expect(await save([first ?? {}, { ...second, PlanAmount: '250' }, ...createInstalments(150, 100)])).toEqual([
    [1, 200, 0],
    [2, 250, 0],
    [3, 150, 0],
    [4, 100, 0]
  ])

  const rows = await planOf()
  const taken = rows[3]
  // Read before the request, so the plan saved with it below is outdated.
  const { Revision: BaseRevision } = await read(contract)
  await requestPayment({ ...taken, ProjectContract_ID: contract.ID, PaymentMoney: 100 })
  const outdated = { BaseRevision, ProjectContractPayRecord: rows }
  expect((await here.site.call('PUT', `${api}/ProjectContract/${contract.ID}`, outdated)).status).toBe(409)
  // Rows missing from the list are deleted, which isn't possible for the requested fourth one.
  expect(await save(rows.slice(0, 3))).toBe('第4期已申请支付，不能删除')
  for (const change of [{ PlanAmount: 1 }, { DueDate: '2027-03-01' }])
    expect(await save([...rows.slice(0, 3), { ...taken, ...change }])).toBe('第4期已申请支付，不能修改')
  // An instalment with a payment keeps its number.
  expect(await save([rows[0], rows[2], taken, ...createInstalments(50)] as object[])).toEqual([
    [1, 200, 0],
    [2, 150, 0],
    [4, 100, 2],
    [5, 50, 0]
  ])
  // Number and name have changed, but it is still the same row.
  expect((await planOf())[1]).toMatchObject({ ID: rows[2]?.ID, Name: '桩基合同（第2期）' })

  here.server.rows.table('ProjectContractPayRecord').update(taken?.ID ?? '', { AuditStatus: 4 })
  // With status 4 the row can be edited and renumbered again, and the rows left out are deleted.
  expect(await save([{ ...taken, PlanAmount: 500 }])).toEqual([[1, 500, 4]])
})

test.each([
  ['the requested amount', [], 180],
  ['the amount of the last approver', [175, 170], 170]
])('without a step that sets the paid amount, the approval accepts %s', async (_, amounts, PaidAmount) => {
  const { boss, template } = here
  const contract = await addContract()
  const audits = ['监理审核', '造价审核']
  const steps = audits.map(Name => createStep(Name, [boss], { TaskForm: { Name, OperateUrl: '/' } }))
  const body = { ...contract.ProjectContractPayRecord[0], ProjectContract_ID: contract.ID, PaymentMoney: 180 }
  const { ID } = await requestPayment(body, template(steps, { TableNames: ['ProjectContractPayRecords'] }))
  const { InstanceID } = await boss.get<Answer>(`${approvals}/Instance/${ID}`)
  for (const [i, Name] of audits.entries()) {
    const ProjectContractPayRecordItems = [{ Name, ProjectContractPayRecordItemAmounts: [{ Amount: amounts[i] }] }]
    // Without an amount for the step, the approver just passes it on, and the requested 180
    // stands.
    if (amounts[i]) await boss.call('POST', `${api}/ProjectContractPayRecord/AddPayItem`, [{ ID, ProjectContractPayRecordItems }])
    await decide(boss, `${approvals}/${InstanceID}`, 'Next')
  }
  expect(await read(contract)).toMatchObject({ PaidAmount })
})

test('progress payments can be requested for several periods, other types of payment only once', async () => {
  const contract = await addContract()
  // Names no instalment, so the request creates a payment of the given type.
  const stage = (PayType: string, Issue: number) => requestPayment({ ProjectContract_ID: contract.ID, PayType, Issue, PaymentMoney: 10 })
  expect([await stage('进度款', 1), await stage('进度款', 2), await stage('预付款', 1)]).toMatchObject([
    { Issue: 1 },
    { Issue: 2 },
    { Issue: 1 }
  ])
  // Progress payments are refused only for a period already taken. For the other type a new number
  // such as 5 doesn't help.
  for (const [kind, issue] of [
    ['进度款', 2],
    ['预付款', 5]
  ] as const)
    expect((await stage(kind, issue)).Message).toBe('该期次已被选过，请重新输入')
  expect((await stage('进度款', 2.5)).Message).toBe('期次必须是大于0的整数')

  // A rejected payment can't be sent into another approval after its stage was requested again.
  const rejected = await stage('尾款', 1)
  const { InstanceID } = await here.boss.get<Answer>(`${approvals}/Instance/${rejected.ID}`)
  // The rejection frees the stage, so the same request is accepted once more.
  await decide(here.boss, `${approvals}/${InstanceID}`, 'Reject')
  expect(await stage('尾款', 1)).toMatchObject({ AuditStatus: 2 })
  // Goes straight to the approvals, past the check in PaymentRequest, so starting an approval must
  // check the stage itself.
  const request = { TableName: 'ProjectContractPayRecords', PrimaryKeyValue: rejected.ID, WorkFlowTemplate_ID: way, JsonData: '{}' }
  expect((await here.site.call('POST', approvals, request)).data).toEqual({ Message: '该期次已被选过，请重新输入' })
})

test('the menu entry determines the type of a new ledger entry, and changes can be deleted like contracts', async () => {
  const { server, site, insert } = here
  // The type is part of the address of the menu entry. A token without an entry gives type 0.
  const menu = { Token: 'changes', Url: '/WorkSpace/ContractNew/{"DataType":1}', Name: '变更登记', ModuleKey: '' }
  insert('ProjectMenu', project, menu)
  const add = async (navtoken: string) => (await site.call<Contract>('POST', `${api}/ProjectContract`, { navtoken })).data
  expect([await add('changes'), await add('x')]).toMatchObject([{ DataType: 1 }, { DataType: 0 }])
  const change = insert('ProjectContract', project, { Name: '净高调整', DataType: 1, AuditStatus: 0 })
  // A change belongs to a contract that exists, and only changes can reduce an amount.
  const wrong = [{ ProjectContract_ID: server.rows.newID() }, { ProjectContract_ID: change }, { navtoken: 'x', ContractSignedMoney: '-1' }]
  for (const body of wrong) expect((await site.call('POST', `${api}/ProjectContract`, { navtoken: 'changes', ...body })).status).toBe(400)

  expect(await site.get(`${api}/ProjectAlteration/${change}`)).toMatchObject({ Name: '净高调整' })
  const contract = await addContract()
  const drop = (ID: string) => site.call('DELETE', `${api}/ProjectContract/${ID}`)
  // Both types keep the contract from being deleted. The loop ends with 1, so the row is a change
  // again when it is deleted below.
  for (const DataType of [2, 1]) {
    server.rows.table('ProjectContract').update(change, { ProjectContract_ID: contract.ID, DataType })
    expect(await drop(contract.ID)).toEqual({ status: 400, data: { Message: '该合同已有变更或补充协议，不能删除' } })
  }
  expect(await drop(change)).toMatchObject({ status: 200, data: { Name: '净高调整' } })
  expect((await drop(contract.ID)).status).toBe(200)
  const [instalment] = contract.ProjectContractPayRecord
  // The instalments are deleted together with their contract.
  expect((await site.call('GET', `${api}/ProjectContractPayRecord/${instalment?.ID}`)).status).toBe(404)
  expect(await site.get(`${api}/ProjectAlteration/GroubyInContractor`)).toMatchObject([{ DataType: 1, NavToken: 'changes' }])
})
