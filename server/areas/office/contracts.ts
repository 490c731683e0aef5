/** The organisation's contracts with its clients, with their totals. */
import { businessContract, businessContractSummary } from '@/entities/businessContract'
import { keys } from '@/entities/codecs'
import { roundToCents, sumOf } from '@/entities/numbers'
import { readSummary } from '@/entities/summary'
import { area, type RequestContext } from '../../area'
import { throwHttpError } from '../../httpError'
import type { BusinessContract } from '../../lineProjects/registration'
import { type AnyRow, table } from '../../rows'
import { isChanged } from '../../saving'
import { select } from '../../select'
import { states } from '../../workflow/model'
import { projectTypes } from '../core/system'
import { projectsUnder, receivedUnder } from '../lines/contractRelations'

/**
 * Contracts form a tree through `Parent_ID`. One without it is at the top level.
 */
interface Contract extends BusinessContract {
  Parent_ID?: string | null
  CodeDate?: string
}

const contracts = table<Contract>('OrzBusinessContract')

/**
 * Finds direct children only; deeper levels need another call for each child.
 */
const below = ({ ID }: Contract, { scope }: RequestContext): Contract[] => contracts.all(scope).filter(({ Parent_ID }) => Parent_ID === ID)

/**
 * Rejects invalid input with the first message that applies, then returns the fields that the
 * client must not decide. `old` is absent when a contract is added, so its expenditure starts at
 * 0.
 */
function check(contract: Contract, { scope }: RequestContext, old?: Contract): Partial<Contract> {
  const { Name, CodeDate, Parent_ID, ContractAmount } = contract
  if (!Name?.trim()) throwHttpError('请填写合同名称')
  if (!CodeDate) throwHttpError('请选择编号日期')
  // Only a contract with a parent can have a negative amount, for example a supplement that
  // reduces the price. A missing amount passes, since NaN is not less than 0.
  if (!Parent_ID && Number(ContractAmount) < 0) throwHttpError('合同金额不能小于0')
  // The parent is looked up only for a new contract, because a saved one keeps its old parent
  // whatever the client sends.
  if (Parent_ID && !old && !contracts.find(Parent_ID, scope)) throwHttpError('父级合同不存在')
  // A contract stays where it was added.
  return {
    Expenditure: old?.Expenditure ?? 0,
    EarlierReceipts: old?.EarlierReceipts,
    ...(old && { Parent_ID: old.Parent_ID }),
    // Another amount or client has to be approved again.
    ...(old && isChanged(businessContract, ['ContractAmount', 'CustomerUnitName'], old, contract) && { AuditStatus: states.unsent })
  }
}

/** The totals include all contracts, not only the current page. */
function totals(rows: Contract[]) {
  // With amounts of 1000 and 500, receipts of 600 and expenditure of 300, 900 is not received and
  // the profit is 1200. Profit is based on the contract amounts, not on the receipts.
  const amount = sumOf(rows.map(({ ContractAmount }) => ContractAmount))
  const spent = sumOf(rows.map(({ Expenditure }) => Expenditure))
  return {
    TotalContractAmount: amount,
    TotalUnReceivedAmount: roundToCents(amount - receivedUnder(...rows)),
    TotalExpenditure: spent,
    TotalProfit: roundToCents(amount - spent)
  }
}

/**
 * Expects the business lines with their names, so the contract has to go through `linesOf` first.
 * A code without a known project type gets an empty name.
 */
const summarize = readSummary(businessContract, businessContractSummary)
/** The names of the business lines. The contract contains only their codes. */
const linesOf = ({ ContractCategory }: AnyRow) =>
  keys.read(ContractCategory).map(({ valueCode }) => ({ valueCode, valueName: projectTypes[Number(valueCode)] ?? '' }))

export default area(contracts, {
  fields: businessContract.fields,
  isSigned: true,
  relations: { Parent: contracts },
  approval: { as: ['OrzBusinessContracts'], summary: contract => summarize({ ...contract, ContractCategory: linesOf(contract) }) },
  computed: {
    ReceivedAmount: contract => receivedUnder(contract),
    // Each child also tells whether it has children of its own, so that a client can offer to open
    // it before loading the next level.
    Children: (contract, call) => below(contract, call).map(one => ({ ...one, HasChidren: below(one, call).length > 0 })),
    HasChidren: (contract, call) => below(contract, call).length > 0
  },
  beforeSave: check,
  // Changes pass at once; the conditions below protect only against deletion, which would leave
  // sub-contracts, receipts or projects without their contract.
  guard: (contract, call, isDeletion) => {
    if (!isDeletion) return
    if (below(contract, call).length) throwHttpError('请先删除该合同下的子合同')
    if (receivedUnder(contract)) throwHttpError('该合同已有收款，不能删除')
    if (projectsUnder(contract).length) throwHttpError('该合同已关联项目，不能删除')
  },
  actions: {
    'GET V2': call => {
      // Sub-contracts are needed for the totals although the list shows only the top level.
      const all = contracts.all(call.scope)
      const top = all.filter(({ Parent_ID }) => !Parent_ID)
      // The totals are taken before `select`, so the query's filter and page don't affect them.
      return { data: select(top, call).shown.map(call.shown), ...totals(all) }
    }
  }
})
