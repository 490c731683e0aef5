/*
 * Takes one billing of a type 7 project through plan, application, invoice and receipt on a
 * started server, and checks which steps are refused and how the totals move. The steps build on
 * each other's records, so their order can't be changed. Approvals, the contract and its link to
 * the project are written straight into the tables; the rest goes through the API as a user would
 * send it.
 */
import { beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from '../../testing'

const project = '21111111-2222-4333-8444-555555555555'
const api = `/api/ReviewPro/${project}/CostEditingProject`

let admin: Caller
let server: Awaited<ReturnType<typeof startServer>>
beforeAll(async () => {
  server = await startServer()
  admin = await server.logIn('admin')
  const { projects } = server.people
  projects.insert(admin.OrzID, { ID: project, Name: '滨江科创中心', ProjectType: 7, CreatedBy: admin.UserID, CreatedTime: '' })
})

test('a fee is requested, invoiced and received in this order, and the totals of its plan, contract and project include it', async () => {
  // Sets the approved state directly, so no approver or template is needed.
  const approve = (entity: string, id: string) => server.rows.table(`CostEditingProject${entity}`).update(id, { AuditStatus: 3 })
  const { data: plan } = await admin.call<{ ID: string }>('POST', `${api}ReceivablePlan`, { Name: '首期', EstimatedAmount: 80.1 })
  // Sent twice: refused while the plan awaits approval, accepted afterwards. The amount of 100.3
  // is above the plan's 80.1, which doesn't limit a billing.
  const bill = () =>
    admin.call<{ ID: string }>('POST', `${api}Billing`, { Billing: { InvoiceName: '咨询费', InvoiceAmount: 100.3 }, PlanID: plan.ID })
  expect(await bill()).toEqual({ status: 400, data: { Message: '关联的收款计划未通过审批不能发起开票申请' } })
  approve('ReceivablePlan', plan.ID)
  const { data: billing } = await bill()
  const change = (InvoiceAmount: number) => admin.call('PUT', `${api}Billing/${billing.ID}`, { InvoiceAmount })
  // The 500 is the base of the contract's open amounts further down.
  const contract = { ID: server.rows.newID(), Name: '造价控制合同', ContractAmount: 500 }
  server.rows.table('OrzBusinessContract').insert(admin.OrzID, contract)
  server.rows.table('CostEditingProject').insert(project, { ID: project, Contract_ID: contract.ID })
  const planned = async () => (await admin.get<object[]>(`${api}ReceivablePlan`))[0]
  await change(100.3)
  // The billing has an amount but is neither pending nor approved, so the plan counts it as 0.
  expect(await planned()).toMatchObject({ InvoiceAmount: 0, ContractName: '造价控制合同' })
  const site = await server.logIn('site')
  const link = `/api/Orz/${admin.OrzID}/ProjectContractRelation/${project}/7`
  expect((await site.call('POST', link, { ID: contract.ID })).status, 'only members link a contract to their project').toBe(403)
  const dropContract = () => admin.call('DELETE', `/api/Orz/${admin.OrzID}/OrzBusinessContract/${contract.ID}`)
  expect((await dropContract()).data).toEqual({ Message: '该合同已关联项目，不能删除' })
  // An edit can't change the billing's plan or its state.
  const claimed = { ReceivablePlanID: project, IsInvoice: true }
  expect((await admin.call('PUT', `${api}Billing/${billing.ID}`, claimed)).data).toMatchObject({
    ReceivablePlanID: plan.ID,
    IsInvoice: false
  })

  const of = { CostEditingProjectBilling_ID: billing.ID }
  const invoice = (more = {}) => admin.call('POST', `${api}Invoice/Save`, { ...of, InvoiceNo: '7', InvoiceAmount: 100.3, ...more })
  const receive = (ReceivedAmount: number, more = {}) =>
    admin.call('POST', `${api}Receivable/Save`, { ...of, CostEditingProjectReceivable: { ReceivedAmount, ...more } })
  // Reads the current revision, which a save must name to edit an existing invoice or receipt.
  // Without it, a second save is a conflict.
  const seen = async (entity: string) => ({
    BaseRevision: (await admin.get<{ Revision: string }>(`${api}${entity}/${billing.ID}`)).Revision
  })
  // The billing isn't approved yet.
  expect((await invoice()).status).toBe(400)
  approve('Billing', billing.ID)
  // Approved by now, but a receipt also needs an invoice.
  expect((await receive(60)).status).toBe(400)
  expect((await admin.call('POST', `${api}Invoice/Save`, { ...of, InvoiceAmount: '一百' })).status).toBe(400)
  expect((await invoice({ InvoiceAmount: 90.2 })).data).toEqual({ Message: '发票金额与审批通过的开票申请不一致' })
  // There is one invoice and one receipt. A second one doesn't replace the first.
  const steps = [invoice, invoice, () => receive(60), () => receive(70)]
  // The steps run one after another, since the first receipt depends on the invoice and each 409
  // on the save before it.
  const statuses: number[] = []
  for (const step of steps) statuses.push((await step()).status)
  expect(statuses).toEqual([200, 409, 200, 409])

  // Each total counts its own step: the amount that was requested, invoiced or received.
  const underContract = async () => ({
    ...(await admin.get<object>(`/api/Orz/${admin.OrzID}/ProjectContractRelation/${project}/7`)),
    ...(await admin.get<object[]>(`/api/Orz/${admin.OrzID}/OrzBusinessContract`))[0]
  })
  // 60 received is less than the 100.3 invoiced.
  expect(await admin.get(`${api}Invoice/${billing.ID}`)).toMatchObject({ IsReceivable: false })
  // The plan is measured against its own estimate: 60 is below 80.1 too.
  expect(await planned()).toMatchObject({ InvoiceAmount: 100.3, AuditedInvoiceAmount: 100.3, ReceivedAmount: 60, IsReceivable: false })
  // 500 of the contract less 60 received leaves 440.
  expect(await underContract()).toMatchObject({ UnTotalReceivedAmount: 440, ReceivedAmount: 60 })
  // With the revision, the receipt is replaced and not added to: 500 - 110.5 = 389.5, where a sum
  // of both payments would leave 329.5.
  await receive(110.5, await seen('Receivable'))
  expect(await underContract()).toMatchObject({ UnTotalReceivedAmount: 389.5, ReceivedAmount: 110.5 })
  // The contract is still linked, yet the message now names the money received, so that reason
  // takes precedence.
  expect((await dropContract()).data).toEqual({ Message: '该合同已有收款，不能删除' })
  expect((await change(70)).data).toEqual({ Message: '该数据已审核，不能修改或删除' })

  // Leaves out number and amount, which keep their values. The sent `IsReceivable` and `CreatedBy`
  // have no effect: the first is computed, and 110.5 covers 100.3.
  await admin.call('POST', `${api}Invoice/Save`, { ...of, ...(await seen('Invoice')), IsReceivable: false, CreatedBy: project })
  expect(await admin.get(`${api}Invoice/${billing.ID}`)).toMatchObject({ InvoiceNo: '7', IsReceivable: true, CreatedBy: admin.UserID })
  expect(await planned()).toMatchObject({ ReceivedAmount: 110.5, IsReceivable: true })
  // The receipt shows a number that was corrected afterwards.
  const outdated = await seen('Invoice')
  // This save changes the revision, so the next one, which still names the outdated one, is a
  // conflict.
  expect((await invoice({ ...outdated, InvoiceNo: '8' })).status).toBe(200)
  expect((await invoice({ ...outdated, InvoiceNo: '9' })).status).toBe(409)
  expect(await admin.get(`${api}Receivable/${billing.ID}`)).toMatchObject({ InvoiceNo: '8', InvoiceAmount: 100.3 })
  const { data: listed } = await admin.get<{ data: { ID: string }[] }>(`/api/Orz/${admin.OrzID}/ProjectInfo/ProjectList`, {
    projectType: '7'
  })
  // The project list starts from the plan's 80.1, not from the contract's 500. A payment above the
  // plan makes the rest negative: 80.1 - 110.5 = -30.4.
  const sums = { TotalReceivableAmount: 80.1, TotalReceivedAmount: 110.5, TotalUnReceivedAmount: -30.4 }
  expect(listed.find(({ ID }) => ID === project)).toMatchObject(sums)
})
