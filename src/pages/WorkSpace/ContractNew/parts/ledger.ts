/** The shared description of a project's ledgers: contracts, changes and supplementary agreements. */
import { changeThreeMoney } from '@/common/money'
import { approvalStates } from '@/entities/approvalStates'
import { fixed, money } from '@/entities/codecs'
import { type Amount, type Contract, contractSummary, paidShareOf, settlementSummary, unpaidOf } from '@/entities/contract'
import { openPage } from '@/runtime/stack'
import type { Action, Area, List } from '@/shapes/area/area'
import { auditTabs } from '@/shapes/area/states'
import { addedBy, type DisplayField, hideIfEmpty, longField } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import { hasOpenPayment, paymentsOf } from './application'

/**
 * What distinguishes one ledger from another. `ledgerOf` turns it into a list and a detail.
 */
export interface Ledger {
  /** The kind of its contracts, if they can be added. */
  kind?: number
  name: string
  /**
   * The folder of its pages below `/pages/WorkSpace`.
   */
  folder: string
  /** The labels of its type and its amount. */
  type: string
  sum: string
  /**
   * The field with the amount of a record, `ContractSignedMoney` if omitted. The card, the paid
   * share, the unpaid rest and the checks before a payment all use it.
   */
  amount?: Amount
  /**
   * Without `page`, payments open the page in the `ContractNew` folder.
   */
  pay: { text: string; page?: string; of: Payable }
}
/** The kinds that can be paid: a payment's page finds its record by this. */
export type Payable = 'contracts' | 'changes' | 'agreements'

const dates: DisplayField<Contract>[] = [
  ['签订日期', 'SignDate'],
  ['更新日期', 'UpdatedTime']
]
const parent = hideIfEmpty<Contract>('关联合同', 'ProjectContract.UserName')

/**
 * The parts of an area that a ledger fills in. The caller adds the others, such as `api`.
 */
type Shown = 'name' | 'sharedList' | 'pages' | 'removal' | 'blocks' | 'menu' | 'actions' | 'next' | 'approval'

/** A ledger's list and detail. */
export function ledgerOf(ledger: Ledger): Pick<Area<Contract>, Shown> & { list: List<Contract> } {
  const { name, folder, type, sum, amount = 'ContractSignedMoney', pay } = ledger
  // Decided by what is paid, not by `kind`: the editable changes and agreements are paid as
  // contracts, so they also get the table and the summary of contracts.
  const isContract = pay.of === 'contracts'
  const payment: Action<Contract> = {
    text: pay.text,
    // Returns the first reason that applies, or `false` if a payment can start. A missing amount
    // counts as 0 and is not refused. A record without any planned payments passes the last check,
    // while one whose instalments are all taken fails it, unless it is paid in stages.
    refuse(record) {
      if (record.AuditStatus !== approvalStates.agreed) return '未审批状态，无法发起支付！'
      if ((record[amount] ?? 0) < 0) return '金额为负，无需支付'
      return paymentsOf(record).length > 0 && !hasOpenPayment(record) && '各期次均已申请支付！'
    },
    run: ({ ID: itemId }, { project: proId, token: NavToken }) =>
      openPage(pay.page ?? '/pages/WorkSpace/ContractNew/ContractPayApply', { proId, itemId, of: pay.of, NavToken })
  }
  return {
    name,
    sharedList: defineSharedList('projectManagement', 'SET_CONTRACTNEWLIST', 'ContractNewList'),
    pages: { folder: `/pages/WorkSpace/${folder}`, form: 'addContractNew' },
    removal: { title: '确定删除？' },
    list: {
      title: name,
      tabs: auditTabs,
      order: 'SignDate desc',
      // Changes and agreements contain their contract.
      ...(!isContract && { query: () => ({ isRelation: '1' }) }),
      add: false,
      card: [{ subject: 'Name', gist: [record => changeThreeMoney(record[amount]), 'PartyBName'], who: addedBy }]
    },
    blocks: [
      {
        subject: 'Name',
        shares: [
          [sum, amount, money()],
          ['已支付金额(元)', 'PaidAmount', money()]
        ],
        cells: [
          ['已支付比例(%)', record => paidShareOf(record, amount), fixed()],
          ['未支付金额(元)', record => unpaidOf(record, amount), money()]
        ]
      },
      {
        cells: [
          ['甲方单位', 'PartyAName'],
          ['乙方单位', 'PartyBName'],
          ['甲方经办人', 'PartyAOperator'],
          ['乙方经办人', 'PartyBOperator'],
          ['合同编号', 'NO'],
          [type, 'ContractType'],
          ['合同类别', 'ContractCategory'],
          ['招标类别', 'TenderCategory'],
          ...dates,
          ['支付方式', 'PaymentType'],
          parent,
          longField('付款节点说明', 'PaymentDescription')
        ]
      }
    ],
    menu: '其他',
    // Compared with `undefined` because kind 0 is valid: a test for truthiness would take the edit
    // action from the main contracts.
    actions: ({ edit, approve, remove }) => [...(ledger.kind === undefined ? [] : [edit]), payment, ...approve, remove],
    // Stricter than `refuse`: a record without planned payments isn't offered this step unless it
    // is paid in stages, though the action in the menu still works for it.
    next: ({ start }) => [{ ...payment, when: record => unpaidOf(record, amount) > 0 && hasOpenPayment(record) }, ...start],
    approval: {
      table: isContract ? 'ProjectContracts' : 'ProjectContractBalances',
      rows: isContract ? [...contractSummary, ['类型', () => name]] : settlementSummary
    }
  }
}
