/*
 * Checks the amounts, rates and states that the office's lists derive from project records. Three
 * cost projects, planned at 100 each with 0, 40 and 100 received, are inserted once, and the tests
 * for cost projects only read them. Their expected values come from this shared set, so another
 * project or amount there changes several tests. The tender test adds its own project of type 2,
 * which the cost lists leave out.
 */
import { beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from '../../testing'

interface Owed {
  data: { Name: string; TotalReceivedAmount: number; CollectionStatus: number }[]
  /**
   * The totals are optional because the server omits them when none of the matching projects has a
   * receivable plan.
   */
  TotalReceivableAmount?: number
  TotalUnReceivedAmount?: number
}

let boss: Caller
let site: Caller
/**
 * The boss's organisation is in the address whoever calls. `boss` is read at the time of the call,
 * when `beforeAll` has already set it.
 */
const get = <T>(who: Caller, address: string, query = {}) => who.get<T>(`/api/Orz/${boss.OrzID}/${address}`, query)

beforeAll(async () => {
  const { logIn, people, rows } = await startServer()
  ;[boss, site] = [await logIn('boss'), await logIn('site')]
  for (const [Name, ReceivedAmount, PerAuditStatus] of [
    ['甲', 0, '审核中'],
    ['乙', 40, '审核中'],
    ['丙', 100, '预估已审核']
  ] as const) {
    const ID = rows.newID()
    const project = {
      ID,
      Name,
      ProjectCode: `ZJ-${Name}`,
      ProjectType: 1,
      CreatedBy: '',
      CreatedTime: `2026-0${ReceivedAmount % 7}`,
      PerAuditStatus,
      LabourFees: 10
    }
    // Only 甲 is both pending and assigned to the boss. 乙 is pending with another approver, so the
    // two filters for pending fees give different results.
    people.projects.insert(boss.OrzID, { ...project, PerAuditor_ID: Name === '甲' ? boss.UserID : site.UserID } as typeof project)
    people.projectMembers.insert(ID, { ID: rows.newID(), UserID: boss.UserID })
    rows.table('CostProjectReceivablePlan').insert(ID, { ID: rows.newID(), EstimatedAmount: 100 })
    // The ratio is stored as a share, 0.4 for 乙, while the list of receipts has to return 40.
    rows.table('CostProjectReceivable').insert(ID, { ID: rows.newID(), ReceivedAmount, ReceivedAmountRatio: ReceivedAmount / 100 })
    const invoice = { ID: rows.newID(), ReceivablePlanName: '首期', Recipients: JSON.stringify({ UserID: site.UserID }) }
    rows.table('CostProjectInvoice').insert(ID, invoice)
  }
})

test('the totals include all pages of the list, and users see only projects that they belong to', async () => {
  const list = 'OrzReportCostProjectCollection/NewPro/GetCollectList'
  // With `take` 1 the page contains only 丙, but the totals cover all three: 3 × 100 = 300
  // receivable, and 300 − (0 + 40 + 100) = 160 not received.
  const owed = await boss.get<Owed>(`/api/${boss.OrzID}/${list}`, { where: '1=1 And IsOldProjet=false', take: '1', order: 'ProjectCode' })
  expect(owed).toMatchObject({ data: [{ Name: '丙', CollectionStatus: 3 }], TotalReceivableAmount: 300, TotalUnReceivedAmount: 160 })
  const { data } = await boss.get<Owed>(`/api/${boss.OrzID}/${list}`, { order: 'ProjectCode' })
  // State 3 means completely received, 2 partly and 1 not at all. The names are in the order of
  // their character codes, not of their creation.
  expect(data.map(({ Name, CollectionStatus }) => Name + CollectionStatus)).toEqual(['丙3', '乙2', '甲1'])
  // This user approves the fees of 乙 and 丙 but is a member of neither, so approving alone doesn't
  // make a project visible. The empty list also has no totals.
  expect(await site.get(`/api/${boss.OrzID}/${list}`)).toEqual({ data: [] })
})

test('an invoice contains its project, and the ID of the user who has collected it', async () => {
  // `ProjectList` isn't stored with the invoice. The filter can use it because the server adds the
  // computed fields before it selects rows.
  const invoices = await get<object[]>(boss, 'CostProjectCollection/GetInvoiceList', { where: 'ProjectList!=null' })
  expect(invoices).toHaveLength(3)
  expect(invoices[0]).toMatchObject({ Name: '首期', Recipients: site.UserID, ProjectList: [{ ProjectCode: expect.stringMatching('ZJ-') }] })
})

test('rates of the office are in per cent', async () => {
  const { List } = await get<{ List: object[] }>(boss, 'OrzCostProject/LaborFeeSummaryFilter', { order: 'ProjectCode' })
  // For 乙, 40 of 100 is received, and the fee of 10 is 25% of that 40. 甲 has received nothing to
  // divide its fee by, so its `AmountRate` is null instead of 0.
  expect(List).toMatchObject([{ FinanceRate: 100 }, { FinanceRate: 40, AmountRate: 25 }, { FinanceRate: 0, AmountRate: null }])
  const receipts = await get<{ ReceivedAmountRatio: number }[]>(boss, 'CostProjectCollection/GetReceivableList')
  expect(receipts.map(({ ReceivedAmountRatio }) => ReceivedAmountRatio)).toEqual([0, 40, 100])
})

test('the list of pending fees can be limited to those that the user has to approve', async () => {
  const fees = async (query: object) =>
    (await get<{ List: { Name: string }[] }>(boss, 'OrzCostProject/LaborFeeSummaryFilter', { order: 'ProjectCode', ...query })).List.map(
      ({ Name }) => Name
    )
  expect(await fees({ where: 'PerAuditStatus="审核中"' })).toEqual(['乙', '甲'])
  expect(await fees({ isMyAudit: 'true' })).toEqual(['甲'])
})

test('a tender shows how much of its fee was requested, invoiced and received', async () => {
  // Only the access to the tables is needed from this call. The boss who logged in before the
  // tests has to see the rows inserted through it.
  const { people, rows } = await startServer()
  const [ID, plan, billing] = [rows.newID(), rows.newID(), rows.newID()]
  people.projects.insert(boss.OrzID, { ID, Name: '管廊招标', ProjectType: 2, CreatedBy: '', CreatedTime: '2026' })
  people.projectMembers.insert(ID, { ID: rows.newID(), UserID: boss.UserID })
  rows.table('BidProjectReceivablePlan').insert(ID, { ID: plan, EstimatedAmount: 100 })
  rows.table('BidProjectBilling').insert(ID, { ID: billing, ReceivablePlanID: plan, InvoiceAmount: 80, AuditStatus: 3 })
  // This billing has another audit status and must not count: the audited amount below stays 80
  // instead of 170.
  rows.table('BidProjectBilling').insert(ID, { ID: rows.newID(), ReceivablePlanID: plan, InvoiceAmount: 90, AuditStatus: 4 })
  const planned = async () => (await boss.get<object[]>(`/api/BidPro/${ID}/BidProjectReceivablePlan`))[0]
  const project = async () => (await get<Owed>(boss, 'ProjectInfo/ProjectList', { projectType: '2' })).data[0]

  expect(await planned()).toMatchObject({ AuditedInvoiceAmount: 80, InvoiceAmount: 0, ReceivedAmount: 0, CollectionStatus: 0 })
  expect(await project()).toMatchObject({ BidProjectStatus: 0 })
  // The invoice and the receipt refer to the billing, not to the plan. Their amounts reach the
  // plan only through the billing's `ReceivablePlanID`.
  rows.table('BidProjectInvoice').insert(ID, { ID: rows.newID(), BidProjectBilling_ID: billing, InvoiceAmount: 70 })
  rows.table('BidProjectReceivable').insert(ID, { ID: rows.newID(), BidProjectBilling_ID: billing, ReceivedAmount: 65 })
  expect(await planned()).toMatchObject({ AuditedInvoiceAmount: 80, InvoiceAmount: 70, ReceivedAmount: 65, CollectionStatus: 0 })
  expect(await project()).toMatchObject({ BidProjectStatus: 2 })
  // Lowering the plan to the 65 already received completes it without another receipt. The plan's
  // state goes from 0 to 1, but the project's goes from 2 to 1, so its numbers don't rise with
  // progress.
  rows.table('BidProjectReceivablePlan').update(plan, { EstimatedAmount: 65 })
  expect([await planned(), await project()]).toMatchObject([{ CollectionStatus: 1 }, { BidProjectStatus: 1 }])
})
