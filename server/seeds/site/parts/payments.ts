import { attachmentsJson } from '../../files'
import { at, dateDaysAgo, list, pickCyclic, stableId } from '../../make'
import type { Seed } from '../../store'
import { type Contract, instalments } from './contracts'

interface Instalment {
  kind: string
  /** The share of the contract's amount in per cent. */
  share: number
}

const plans: Record<Contract['payment'], Instalment[]> = {
  0: [{ kind: '', share: 100 }],
  1: instalments.map(share => ({ kind: '', share })),
  2: [{ kind: '预付款', share: 10 }, ...list(9, turn => ({ kind: '进度款', share: pickCyclic([4.8, 4.4, 5.1, 4.5], turn) }))]
}

/** Returns the amounts of the steps that have audited a payment. */
export const auditsOf = (PayRecordID: string, applied: number, audited: number) =>
  Object.entries({ 监理审核: applied, 造价审核: audited }).map(([Name, Amount]) => ({
    Name,
    ProjectContractPayRecordItemAmounts: [{ Amount, PayRecordID }]
  }))

/** The requested payments, and the planned ones unless the contract is paid by progress. */
export function payRecords(project: string, ID: string, contract: Contract): Seed[] {
  const plan = plans[contract.payment].slice(0, contract.payment === 2 ? contract.applied : undefined)
  const { signed } = contract
  // Contracts without instalments are paid soon. The other payments are spread over the time from the signature until now.
  const newest = contract.payment ? Math.min(1 + (signed % 20), signed / 2) : Math.max(signed - 28, 0)
  const step = (signed - newest) / Math.max(contract.applied, 1)
  return plan.map(({ kind, share }, turn): Seed => {
    const isApplied = turn < contract.applied
    const isNewest = turn === contract.applied - 1
    const daysAgo = Math.round(signed - step * (turn + 1))
    const AuditStatus = isApplied ? (isNewest && contract.applied > 1 ? 2 : 3) : 0
    const PlanAmount = Math.round(contract.amount * share) / 100
    // Audits only reduce the value of works that were measured.
    const audited = contract.payment === 2 ? Math.round(PlanAmount * 0.971) : PlanAmount
    const PayRecordID = stableId(ID, 'payment', turn)
    return {
      by: contract.name === '施工总承包' ? '周立群' : '许静怡',
      at: at(isApplied ? daysAgo : signed, '10:05'),
      ID: PayRecordID,
      ProjectInfo_ID: project,
      ProjectContract_ID: ID,
      Name: `${contract.name}合同${kind || (plan.length > 1 ? '进度款' : '款')}（第 ${turn + 1} 期）`,
      Issue: turn + 1,
      Sort: turn + 1,
      PayType: kind,
      PlanAmount,
      DueDate: dateDaysAgo(daysAgo - 14),
      PaymentMoney: isApplied ? PlanAmount : 0,
      PaymentProportion: isApplied ? share : 0,
      ActualPaymentAmount: AuditStatus === 3 ? audited : null,
      PayToTime: isApplied ? at(daysAgo, '10:05') : null,
      ProjectContractPayRecordItems: isApplied ? auditsOf(PayRecordID, PlanAmount, audited) : [],
      AnnexFile: isApplied ? attachmentsJson(['quantities', `第 ${turn + 1} 期工程量计算表`]) : '[]',
      AuditStatus
    }
  })
}
