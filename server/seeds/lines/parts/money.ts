/** Receivables of a project. The business lines differ only in the names of the tables. */
import { attachmentsJson } from '../../files'
import { type LineProject, personJson, writer } from '../../line'
import { dateDaysAgo, stableId } from '../../make'
import { companyID, departOf } from '../../people'

/** Stores receivable plans, spread over the project's days. `step` is how far each has come: invoice request, invoice, receipt. */
export function storeReceivables(
  line: 'Cost' | 'Bid' | 'CostEditing',
  { unit, leader, begun, contract }: LineProject,
  project: string,
  fee: number
): void {
  const write = writer(project, leader)
  // The shares add up to 1, and the steps fall from 3 to 0, so each project shows one receivable
  // in every state.
  const shares: [name: string, share: number, step: 0 | 1 | 2 | 3][] = [
    ['首期咨询费', 0.3, 3],
    ['成果交付款', 0.5, 2],
    ['尾款', 0.12, 1],
    ['驻场服务费', 0.08, 0]
  ]
  for (const [turn, [title, share, step]] of shares.entries()) {
    const amount = Math.round(fee * share)
    // Later receivables are filed nearer to today. For a project begun 160 days ago the four come
    // to 128, 88, 48 and 8 days ago.
    const filed = Math.round(begun * (0.8 - turn * 0.25))
    const plan = stableId(project, 'receivable plan', turn)
    const billing = stableId(plan, 'billing')
    const common = {
      ReceivablePlanName: title,
      CommissionedUnit: unit,
      CommissionedUnitID: stableId(companyID, 'customer', unit),
      AnnexFile: attachmentsJson(['contract', `${title}发票`])
    }
    // `personJson` returns text, so it is parsed, extended with the department and turned into
    // text again.
    const applied = {
      ...common,
      InvoiceName: `${unit}咨询费`,
      InvoiceType: '增值税发票',
      TaxNumber: '91330110MA00000000',
      InvoiceContent: '工程咨询服务',
      InvoiceAmount: amount,
      Applicant: JSON.stringify({ ...JSON.parse(personJson(leader)), Depart: departOf(leader) }),
      FiledDate: dateDaysAgo(filed)
    }
    // The number comes from the first four hex digits of the plan's ID, so it stays the same as
    // long as the ID does. They give at most 65535, hence the padding to five digits: `00ff`
    // becomes `033200255`.
    const invoice = {
      InvoiceNo: `0332${String(Number.parseInt(plan.slice(0, 4), 16)).padStart(5, '0')}`,
      InvoicUser: personJson('曹志远'),
      InvoicingDate: dateDaysAgo(filed - 4)
    }
    write(`${line}ProjectReceivablePlan`, {
      ID: plan,
      Name: title,
      // The registrations of these business lines have no contract.
      ...(line === 'Bid' && contract && { ContractCode: contract.code, ContractName: contract.name }),
      EstimatedAmount: amount,
      EstimatedCollectionDate: dateDaysAgo(Math.round(begun * (0.75 - turn * 0.25)) - 15),
      ExpirationReminderDay: 7,
      Payee: personJson('邓丽华'),
      Remark: '',
      AnnexFile: turn % 2 ? '[]' : attachmentsJson(['contract', '收款确认单']),
      AuditStatus: step ? 3 : 0
    })
    // The steps build on each other, so each check ends the work on this plan and leaves the later
    // rows out.
    if (step < 1) continue
    // A request that already led to an invoice has status 3, one still waiting for it has 2.
    write(`${line}ProjectBilling`, {
      ...applied,
      ID: billing,
      ReceivablePlanID: plan,
      Remark: '请开具电子发票。',
      AuditStatus: step > 1 ? 3 : 2
    })
    if (step < 2) continue
    // The column that points to the request carries the name of the line as well, such as
    // `BidProjectBilling_ID`, so it is computed like the table name.
    write(`${line}ProjectInvoice`, {
      ...applied,
      ...invoice,
      ID: stableId(billing, 'invoice'),
      [`${line}ProjectBilling_ID`]: billing,
      Address: '临溪大道 66 号',
      Phone: '0571-88001234',
      BankOfDeposit: '临溪农村商业银行',
      BankAccountNumber: '2010 0000 0000 1234',
      Recipients: personJson('白晓峰'),
      PickUpDate: dateDaysAgo(filed - 6),
      InvoiceRemark: '电子发票已发送。'
    })
    if (step < 3) continue
    // The full amount arrives 18 days after filing. For a project begun 160 days ago that is 110
    // days ago.
    write(`${line}ProjectReceivable`, {
      ...common,
      ...invoice,
      ID: stableId(billing, 'receipt'),
      [`${line}ProjectBilling_ID`]: billing,
      InvoiceAmount: amount,
      PaymentUnit: unit,
      ArrivalDate: dateDaysAgo(filed - 18),
      ReceivedAmount: amount,
      // OA mode expects per cent.
      ReceivedAmountRatio: line === 'CostEditing' ? 100 : 1,
      CollectType: '转账',
      Remark: ''
    })
  }
}
