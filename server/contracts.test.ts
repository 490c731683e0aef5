/*
 * Compares the contract totals that several API pages return with sums computed here from the
 * stored records. `expectTotals` reads contracts and payments from the tables, works out the
 * totals of each contract, checks the pages against them and returns the ledger for further
 * checks. The first test applies it to the seeded demo project. The second builds one contract and
 * calls it again after changes, decisions and payments. Both use the server, users and payment
 * template from `beforeAll`, and the steps of the second test depend on the order in which they
 * run.
 */
import './testing'
import { beforeAll, expect, test } from 'vitest'
import { parseList } from '@/entities/json'
import { sumOf } from '@/entities/numbers'
import { auditedAmount } from '@/entities/payment'
import { seed } from './seeds'
import { mainProject } from './seeds/projects'
import { approvals, createStep, decide, project, setUpApprovals } from './workflow/testing'

type Stored = Record<string, unknown> & { ID: string }

let here: Awaited<ReturnType<typeof setUpApprovals>>
let template: string
beforeAll(async () => {
  seed()
  here = await setUpApprovals()
  const form = (Name: string) => ({ TaskForm: { Name, OperateUrl: '/' } })
  // The same user decides both steps, so a payment needs two successful calls of `decide` before
  // its status becomes 3.
  template = here.template([createStep('造价', [here.boss], form('造价审核')), createStep('支付', [here.boss], form('支付审定'))], {
    TableNames: ['ProjectContractPayRecords']
  })
})

const total = (rows: readonly Stored[], field: string): number => sumOf(rows.map(row => row[field]))
/**
 * This and `isTaken` restate the rules for statuses instead of importing them from the server, so
 * a wrong rule there shows up as a difference. Status 4, which `decide` returns after a rejection,
 * is in neither.
 */
const agreed = ({ AuditStatus }: Stored): boolean => AuditStatus === 3
const isTaken = ({ AuditStatus }: Stored): boolean => [1, 2, 3].includes(Number(AuditStatus))
/**
 * The expectations compare arrays by position, so both sides are sorted the same way first.
 */
const byID = (a: Stored, b: Stored): number => a.ID.localeCompare(b.ID)

/** Compares the totals on all pages of a project with sums over its stored records. Returns its contracts with their totals. */
async function expectTotals(scope: string): Promise<Stored[]> {
  const stored = (entity: string) => here.server.rows.table<Stored>(entity).all(scope)
  const [contracts, payments] = [stored('ProjectContract'), stored('ProjectContractPayRecord')]
  const ofType = (type: number) => contracts.filter(({ DataType }) => DataType === type)
  // Payments are matched by the ID of the row itself: what is paid for a change belongs to the
  // change, not to its contract. Changes and agreements count only once approved. A contract of
  // 1000.1 with an approved agreement of 20 and a pending change of 50.05 has a `TotalAmount` of
  // 1020.1.
  const sums = ({ ID, ContractSignedMoney }: Stored) => {
    const [own, under] = [payments.filter(row => row.ProjectContract_ID === ID), contracts.filter(row => row.ProjectContract_ID === ID)]
    const [ChangeAmount, AgreeAmount] = [1, 2].map(type =>
      total(
        under.filter(row => row.DataType === type && agreed(row)),
        'ContractSignedMoney'
      )
    )
    return {
      ID,
      ChangeAmount,
      AgreeAmount,
      TotalAmount: sumOf([ContractSignedMoney, ChangeAmount, AgreeAmount]),
      PaymentAmount: total(own.filter(isTaken), 'PaymentMoney'),
      PaidAmount: total(own.filter(agreed), 'ActualPaymentAmount')
    }
  }
  const get = (address: string, where = '') => here.site.get<Stored[]>(`/api/Pro/${scope}/${address}`, where ? { where } : {})
  const report = <T>(address: string, where = '') => here.site.get<T>(`/api/${scope}/${address}`, where ? { where } : {})

  // The ledger, the search for contracts, their summary and the pins of the model read the same list.
  const ledger = await get('ProjectContract', 'DataType=0')
  // `toMatchObject` ignores additional fields of the response, but the arrays must have the same
  // length, so a missing or surplus contract fails too.
  expect(ledger.toSorted(byID)).toMatchObject(ofType(0).map(sums).toSorted(byID))
  for (const [type, address, amount] of [
    [1, 'ProjectAlteration/GroubyInContractor', 'ConfirmMoney'],
    [1, 'ProjectAlteration', 'ConfirmMoney'],
    [2, 'ProjectContractAgreement', 'AgreementAmount']
  ] as const) {
    // These addresses return the signed amount of an addition under a name of their own, which the
    // expectation adds to the usual totals.
    const additions = await get(address)
    expect(additions.toSorted(byID)).toMatchObject(
      ofType(type)
        .map(row => ({ ...sums(row), [amount]: row.ContractSignedMoney }))
        .toSorted(byID)
    )
    // The general list must return the same additions in the same order, since neither side is
    // sorted here.
    const registered = await get('ProjectContract', `DataType=${type}`)
    expect(registered.map(({ ID, PaidAmount }) => [ID, PaidAmount])).toEqual(additions.map(({ ID, PaidAmount }) => [ID, PaidAmount]))
  }

  const statistics = await report<Stored[]>('Report/ProjectPaymentSummary')
  // Contracts count with any status, changes and agreements only when approved.
  const counted = [...ofType(0), ...contracts.filter(row => row.DataType && agreed(row))]
  expect(total(statistics, 'ConfirmMoney')).toBe(total(counted, 'ContractSignedMoney'))
  // The report's `PaymentMoney` is checked against the audited amounts from the payments' items,
  // not against their field of the same name.
  const audited = payments
    .filter(isTaken)
    .map(payment => auditedAmount({ ProjectContractPayRecordItems: parseList(payment.ProjectContractPayRecordItems) }))
  expect(total(statistics, 'PaymentMoney')).toBe(sumOf(audited))
  expect(total(statistics, 'HandFillAmount')).toBe(total(payments.filter(agreed), 'ActualPaymentAmount'))

  // The address contains no project, so the filter has to select it.
  const paid = await here.site.get<Stored[]>('/api/ProjectReportV2/NewContractPayment', { where: `ProjectInfo_ID=GUID("${scope}")` })
  expect(sumOf([total(paid, 'ContractAmount'), total(paid, 'AlterationAmount'), total(paid, 'AgreementAmount')])).toBe(
    total(ledger, 'TotalAmount')
  )
  const visas = await report<Stored[]>('Panel/Visa')
  expect(total(visas, 'ConfirmedAmount')).toBe(total(ledger, 'ChangeAmount'))
  // The contract in the second test has an empty `Abbreviation`. The page must show its `Name`
  // instead.
  expect(visas.map(({ Name }) => Name)).not.toContain('')
  // The page covers contracts with at least one change, whatever the status of that change.
  const changed = ledger.filter(({ ID }) => ofType(1).some(row => row.ProjectContract_ID === ID))
  expect(total(visas, 'PaidAmount')).toBe(total(changed, 'PaidAmount'))

  const tendered = await report<{ ContractSignedMoneySum: number }>('ReportByContractAndBid/ContractMoney', 'ProjectBidStart!=null')
  const byStage = await report<{ ContractSignedMoney: { ProjectContracts: number[] }[] }[]>('ReportByContractAndBid/ByBidProjectStageMoney')
  expect(sumOf(byStage.flatMap(({ ContractSignedMoney }) => ContractSignedMoney.flatMap(({ ProjectContracts }) => ProjectContracts)))).toBe(
    tendered.ContractSignedMoneySum
  )
  return ledger
}

test('all pages show the same totals for the demo data, and no contract is overpaid', async () => {
  const ledger = await expectTotals(mainProject)
  const { versionList, dataList } = await here.site.get<{ versionList: Stored[]; dataList: Record<string, { Total: number }>[] }>(
    `/api/${mainProject}/Report/InvestmentControl2`
  )
  // Only rows without a parent are added up. Each holds its totals by version ID, and the last
  // version is the one compared.
  const contracted = dataList.filter(({ ParentID }) => !ParentID).map(item => item[versionList.at(-1)?.ID ?? '']?.Total)
  expect(sumOf(contracted)).toBe(total(ledger, 'ContractSignedMoney'))

  const additions = await here.site.get<Stored[]>(`/api/Pro/${mainProject}/ProjectContract`, { where: 'DataType!=0' })
  for (const { ID, Name, ContractSignedMoney, PaidAmount, ChangeAmount, AgreeAmount } of ledger) {
    const paidFor = (type: number) =>
      total(
        additions.filter(row => row.ProjectContract_ID === ID && row.DataType === type),
        'PaidAmount'
      )
    // The three remainders are checked separately, so that money left in the contract can't hide
    // an overpaid change: with 50 approved and 60 paid, the second is -10. Payments for changes
    // that aren't approved lower it as well.
    const open = [Number(ContractSignedMoney) - Number(PaidAmount), Number(ChangeAmount) - paidFor(1), Number(AgreeAmount) - paidFor(2)]
    // The name is part of the comparison so that a failure tells which contract is overpaid.
    expect([Name, Math.min(...open) >= 0]).toEqual([Name, true])
  }
})

test('the totals of a contract include its changes, agreements, and payments that are rejected, reduced or paid in full', async () => {
  const { site, boss, insert } = here
  const api = `/api/Pro/${project}`
  const contract = insert('ProjectContract', project, {
    ...{ Name: '桩基合同', Abbreviation: '', DataType: 0, AuditStatus: 0, ContractSignedMoney: 1000.1 }
  })
  // The instalments add up to the contract's 1000.1.
  const plan = [100.1, 200, 300, 400].map(PlanAmount => ({ PlanAmount }))
  await site.call('PUT', `${api}/ProjectContract/${contract}`, { ProjectContractPayRecord: plan })
  const { update } = here.server.rows.table<Stored>('ProjectContract')
  update(contract, { AuditStatus: 3 })
  const addition = (DataType: number, ContractSignedMoney: number, AuditStatus: number) =>
    insert('ProjectContract', project, { Name: '增补', ProjectContract_ID: contract, DataType, ContractSignedMoney, AuditStatus })
  const change = addition(1, 50.05, 2)
  addition(2, 20, 3)
  expect(await expectTotals(project)).toMatchObject([{ ChangeAmount: 0, AgreeAmount: 20, TotalAmount: 1020.1 }])
  // The approvers see the amount of the change, and the contract total including it.
  const settlement = { ChangeAmout: 50.05, ContractTotalAmout: 1000.1, AdjustBalanceAmout: 70.05, TotalBalanceAmout: 1070.15 }
  expect(await site.get(`${api}/ProjectAlteration/${change}`)).toMatchObject(settlement)
  update(change, { AuditStatus: 3 })
  // The approval must not change the result. Before it, the adjustment is the approved 20 plus the
  // pending 50.05; afterwards, both are approved sums and the change isn't added again: 70.05
  // either way.
  expect(await site.get(`${api}/ProjectAlteration/${change}`)).toMatchObject(settlement)
  expect(await expectTotals(project)).toMatchObject([{ ChangeAmount: 50.05, TotalAmount: 1070.15 }])

  // The approvers of two pending changes see the total after the other one was approved. What they have decided stays.
  const balance = here.template([createStep('经理', [boss])], { TableNames: ['ProjectContractBalances'] })
  // Creates a change and starts its approval. `read` returns the amount shown to the approver,
  // which is inside a JSON text in the response.
  const decideOn = async (amount: number) => {
    const ID = addition(1, amount, 0)
    const request = { TableName: 'ProjectContractBalances', PrimaryKeyValue: ID, WorkFlowTemplate_ID: balance }
    const { InstanceID } = (await site.call<{ InstanceID: string }>('POST', approvals, request)).data
    const path = `${approvals}/${InstanceID}`
    const read = async () => JSON.parse((await boss.get<{ JsonData: string }>(path)).JsonData).结算金额
    return { ID, read, agree: () => decide(boss, path, 'Next') }
  }
  const [one, other] = [await decideOn(50), await decideOn(30)]
  // Each approver sees 1070.15 plus the own change, but not the other pending one.
  expect([await one.read(), await other.read()]).toEqual(['1,120.15', '1,100.15'])
  update(contract, { AuditStatus: 2 })
  // `decide` returns the server's message if the decision is refused, otherwise the new status.
  expect(await one.agree()).toBe('关联合同未审核，不能审批该变更或协议')
  update(contract, { AuditStatus: 3 })
  // The calls run from left to right. Once the first change is approved, the second shows 1070.15
  // + 50 + 30 = 1150.15.
  expect([await one.agree(), await other.read(), await other.agree()]).toEqual([3, '1,150.15', 3])
  expect([await one.read(), await other.read()]).toEqual(['1,120.15', '1,150.15'])
  for (const { ID } of [one, other]) here.server.rows.table('ProjectContract').remove(ID)

  const payments = `${api}/ProjectContractPayRecord`
  const { ProjectContractPayRecord: instalments } = await site.get<{ ProjectContractPayRecord: Stored[] }>(
    `${api}/ProjectContract/${contract}`
  )
  // Applies for an instalment that exists already, and returns the path of the approval that this
  // has started. The approval is found by the ID of the payment.
  async function apply(place: number, PaymentMoney: number): Promise<string> {
    const body = { ...instalments[place], ProjectContract_ID: contract, PaymentMoney }
    const { data } = await site.call<Stored>('POST', `${payments}/PaymentRequest?TemplateID=${template}`, body)
    return `${approvals}/${(await boss.get<{ InstanceID: string }>(`${approvals}/Instance/${data.ID}`)).InstanceID}`
  }
  // The first decision completes the first step. The second is refused until the amount to be paid
  // has been entered, which may be lower than the amount applied for.
  async function settlePayment(place: number, path: string, ActualPaymentAmount: number): Promise<void> {
    await decide(boss, path, 'Next')
    expect(await decide(boss, path, 'Next')).toBe('请先填写支付审定金额')
    await boss.call('POST', `${payments}/Payment`, [{ ID: instalments[place]?.ID, ActualPaymentAmount }])
    expect(await decide(boss, path, 'Next')).toBe(3)
  }

  const rejected = await apply(0, 100.1)
  expect(await expectTotals(project)).toMatchObject([{ PaymentAmount: 100.1, PaidAmount: 0 }])
  // A rejected application no longer counts, so its instalment can be applied for again below.
  expect(await decide(boss, rejected, 'Reject')).toBe(4)
  expect(await expectTotals(project)).toMatchObject([{ PaymentAmount: 0, PaidAmount: 0 }])

  await settlePayment(1, await apply(1, 200), 150.3)
  await settlePayment(0, await apply(0, 100.1), 100.1)
  // Applied for: 200 + 100.1 = 300.1. Paid: 150.3 + 100.1 = 250.4, as the first of them was
  // reduced.
  expect(await expectTotals(project)).toMatchObject([{ PaymentAmount: 300.1, PaidAmount: 250.4 }])
})
