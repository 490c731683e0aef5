/*
 * Builds the three ledgers of a site: contracts, changes and supplementary agreements, with their
 * payments. All of them go into the same table, share the columns made by row and are told apart
 * by DataType. Changes and agreements are derived from the largest building contracts and point
 * back to them by ID, so the contract IDs are computed first. Approval state follows from the turn
 * and decides whether payments exist or count as paid.
 */
import { contractCapitals } from '@/common/capitals'
import { contractTypes } from '../../contracts'
import { attachmentsJson } from '../files'
import type { Site } from '../fill'
import { at, dateDaysAgo, list, pickCyclic, stableId } from '../make'
import { contactOf } from '../office/customers'
import { tokenOf } from '../projectMenu'
import { type Seed, store } from '../store'
import { type Contract, contractsOf } from './parts/contracts'
import { auditsOf, payRecords } from './parts/payments'
import { pin } from './parts/pins'

/** The newest records are still in approval. Only approved ones are paid. */
const auditStatus = (turn: number): number => [0, 2, 4, 1, 5][turn] ?? 3

/** A row of one of the three ledgers. Changes and agreements have the parties of their contract. */
const row = (
  site: Site,
  menu: string,
  Name: string,
  contract: Contract,
  turn: number,
  amount: number,
  daysAgo = contract.signed
): Seed => ({
  by: pickCyclic(['许静怡', '唐佳颖', '陈思远'], turn),
  at: at(daysAgo, pickCyclic(['10:40', '14:25', '16:10'], turn)),
  NavToken: tokenOf(menu),
  Name,
  ContractType: turn % 3 ? '总价' : '单价',
  ContractCategory: contract.category,
  TenderCategory: contract.tender,
  PartyAName: site.client,
  PartyAOperator: contactOf(site.client),
  PartyBName: contract.partyB[0],
  PartyBOperator: contract.partyB[1],
  ContractSignedMoney: amount,
  ContractSignedBigMoney: contractCapitals(amount),
  PayProportion: 100,
  EarlyWarning: amount,
  EarlyWarningProportion: 100,
  SignDate: dateDaysAgo(daysAgo),
  PaymentType: contract.payment,
  PaymentDescription: descriptions[contract.payment],
  ProjectState: 0,
  AnnexFile: attachmentsJson(['contract', Name]),
  UpdatedTime: at(Math.max(daysAgo - 2, 0), '09:30'),
  AuditStatus: auditStatus(turn)
})

/**
 * Indexed by a contract's payment type, so the order must match those numbers. It is declared
 * below row, which is fine because row reads it only when called, after the module has loaded.
 */
const descriptions = [
  '合同生效且资料齐全后 28 日内一次付清。',
  '预付 10 %，过程按节点支付，验收合格付至 97 %，余 3 % 为质保金。',
  '预付 10 %，进度款按月计量支付 80 %，结算审定后付至 97 %。'
] as const

/**
 * The share is a fraction of the contract amount. A negative one lowers the price, and zero
 * changes the terms without changing the price.
 */
type Reason = readonly [reason: string, share: number]

/** Reasons that fit each of the three largest contracts. */
const changes: Reason[] = [
  ['节点做法调整', 0.0042],
  ['管线避让增加开孔', 0.0009],
  ['增设检修马道', 0.0051],
  ['防火涂料替换', -0.0016],
  ['材料规格变更', 0.0064],
  ['取消部分装饰构件', -0.0021],
  ['预埋件补设', 0.0028],
  ['运输路线调整', 0.0037],
  ['样板段返工费用', 0.0012]
]
/**
 * Two agreements have a share of zero. They appear in the ledger but get no payment.
 */
const agreements: Reason[] = [
  ['人工费调差', 0.011],
  ['钢材价差调整', 0.018],
  ['工期顺延 45 天', 0.0063],
  ['增加夜间施工措施费', 0.0031],
  ['付款节点调整', 0],
  ['质保期延长至三年', 0.0018],
  ['安全文明施工费提前支付', 0],
  ['甲供材料改为乙供', 0.024],
  ['现场管理费补偿', 0.0047]
]

interface Signed {
  /**
   * The contract's own ID, which its additions store as ProjectContract_ID.
   */
  ID: string
  contract: Contract
}

/** Changes or agreements, spread over the three largest building contracts. */
function additions(site: Site, signed: Signed[], menu: string, DataType: number, code: string, reasons: Reason[]): Seed[] {
  // toSorted works on a copy, so the caller's list keeps its order for the contract ledger.
  const largest = signed
    .filter(({ contract }) => contract.category === '工程类')
    .toSorted((a, b) => b.contract.amount - a.contract.amount)
    .slice(0, 3)
  // The main site gets 9 reasons for 3 contracts, 27 rows in all. Without the extra shift, turns
  // 0, 9 and 18 would pair the same reason with the same contract, since 9 is a multiple of 3.
  // With it they pick contracts 0, 1 and 2. A list of 8 reasons would break this: turn 8 shifts to
  // 9 and lands on contract 0 again.
  return list(site.isMain ? reasons.length * 3 : 2, turn => {
    // Each reason once for each contract.
    const { ID, contract } = pickCyclic(largest, turn + Math.floor(turn / reasons.length))
    const [reason, share] = pickCyclic(reasons, turn)
    // The fields after the spread replace those of the contract, such as its payment terms. Turn 0
    // is 2 days old and has number 060, turn 26 is 106 days old and has 034, so numbers rise with
    // time. The final reversal puts the oldest first, which additionPayments relies on.
    return {
      ...row(site, menu, contract.name + reason, contract, turn, Math.round(contract.amount * share), 2 + turn * 4),
      ID: stableId(ID, code, turn),
      DataType,
      NO: `${code}-${String(60 - turn).padStart(3, '0')}`,
      PaymentType: 0,
      PaymentDescription: descriptions[0],
      ProjectContract_ID: ID,
      ...(turn % 4 === 1 && pin(site, turn))
    }
  }).toReversed()
}

/** Each record has a single payment. The older ones are paid. */
const additionPayments = (seeds: Seed[]): Seed[] =>
  seeds
    .filter(({ ContractSignedMoney }) => Number(ContractSignedMoney) > 0)
    .map(({ ID, by, at, Name, ContractSignedMoney, SignDate, AuditStatus }, turn): Seed => {
      // The index counts only rows with a positive amount, while the limit is a third of all rows.
      // For 27 rows the 9 oldest payable ones are paid. A site with two rows has states 0 and 2,
      // so neither is paid.
      const isPaid = AuditStatus === 3 && turn < seeds.length / 3
      const payment = stableId(String(ID), 'payment')
      const amount = Number(ContractSignedMoney)
      // Here at is the time of the record taken from the seed, not the imported function.
      const paid = { PaymentMoney: amount, ActualPaymentAmount: amount, PayToTime: at, AuditStatus: 3 }
      return {
        ...{ by, at, ID: payment, ProjectContract_ID: ID, Name: `${Name}款`, Issue: 1, Sort: 1 },
        ...{ PlanAmount: amount, DueDate: SignDate, AnnexFile: '[]' },
        ...(isPaid ? { ...paid, ProjectContractPayRecordItems: auditsOf(payment, amount, amount) } : { PaymentMoney: 0, AuditStatus: 0 })
      }
    })

export default function contractLedger(site: Site): void {
  // Starting at turn 5 on other sites skips the five unfinished approval states, so all their
  // contracts are approved and get payments.
  const signed = contractsOf(site).map((contract, turn) => ({
    ID: stableId(site.project, 'contract', contract.name),
    contract,
    turn: site.isMain ? turn : turn + 5
  }))

  // Additions need the complete list of signed contracts, as they look for the largest ones in it.
  for (const seeds of [
    additions(site, signed, '合同变更', contractTypes.change, 'BG', changes),
    additions(site, signed, '补充协议', contractTypes.agreement, 'XY', agreements)
  ]) {
    store('ProjectContract', site.project, seeds)
    store('ProjectContractPayRecord', site.project, additionPayments(seeds))
  }
  // Reversed like the additions, so the contract with the highest number is stored last. Turn 0
  // has HT-127.
  for (const { ID, contract, turn } of signed.toReversed()) {
    if (auditStatus(turn) === 3) store('ProjectContractPayRecord', site.project, payRecords(site.project, ID, contract))
    store('ProjectContract', site.project, [
      {
        ...row(site, '合同台账', `${contract.name}合同`, contract, turn, contract.amount),
        ID,
        DataType: contractTypes.contract,
        NO: `HT-${String(127 - turn)}`,
        Abbreviation: contract.name,
        ProjectContractMaterial: contract.category === '材料设备类' ? materials : [],
        ...(turn % 5 === 0 && pin(site, turn))
      }
    ])
  }
}

/**
 * The same three lines are attached to each contract for materials and equipment, whatever its
 * amount.
 */
const materials = [
  { Name: '主机', Specification: '按技术规格书', SinglePrice: 1_860_000, Unit: '台' },
  { Name: '控制系统', Specification: '含上位软件', SinglePrice: 420_000, Unit: '套' },
  { Name: '安装调试', Specification: '含一年维保', SinglePrice: 310_000, Unit: '项' }
]
