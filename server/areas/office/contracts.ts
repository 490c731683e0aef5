/** The organisation's contracts with its clients, and what they come to. */
import { businessContract } from '@/entities/businessContract'
import { area, type RequestContext } from '../../area'
import { select } from '../../generic'
import { throwHttpError } from '../../httpError'
import { type Row, table } from '../../rows'

interface Contract extends Row {
  Name: string
  Parent_ID?: string | null
  CodeDate?: string
  ContractAmount?: number
  /** The income and expenses so far. */
  ReceivedAmount: number
  Expenditure: number
}

const contracts = table<Contract>('OrzBusinessContract')

const below = ({ ID }: Contract, { scope }: RequestContext): Contract[] => contracts.all(scope).filter(({ Parent_ID }) => Parent_ID === ID)

function check(contract: Contract, { scope }: RequestContext, old?: Contract): Partial<Contract> {
  const { Name, CodeDate, Parent_ID } = contract
  if (!Name?.trim()) throwHttpError('请填写合同名称')
  if (!CodeDate) throwHttpError('请选择编号日期')
  if (Parent_ID && !old && !contracts.find(Parent_ID, scope)) throwHttpError('父级合同不存在')
  // Money is booked elsewhere, and a contract stays where it was added.
  return { ReceivedAmount: old?.ReceivedAmount ?? 0, Expenditure: old?.Expenditure ?? 0, ...(old && { Parent_ID: old.Parent_ID }) }
}

/** Over all contracts, whichever are shown; added up in cents. */
function totals(rows: Contract[]) {
  const sum = (field: 'ContractAmount' | 'ReceivedAmount' | 'Expenditure') =>
    rows.reduce((total, row) => total + Math.round((row[field] ?? 0) * 100), 0)
  const [amount, received, spent] = [sum('ContractAmount'), sum('ReceivedAmount'), sum('Expenditure')]
  return {
    TotalContractAmount: amount / 100,
    TotalUnReceivedAmount: (amount - received) / 100,
    TotalExpenditure: spent / 100,
    TotalProfit: (amount - spent) / 100
  }
}

export default area(contracts, {
  fields: businessContract.fields,
  relations: { Parent: contracts },
  approval: { as: ['OrzBusinessContracts'], fixed: true },
  computed: {
    Children: (contract, call) => below(contract, call).map(one => ({ ...one, HasChidren: below(one, call).length > 0 })),
    HasChidren: (contract, call) => below(contract, call).length > 0
  },
  beforeSave: check,
  guard: (contract, call, isLast) => {
    if (isLast && below(contract, call).length) throwHttpError('请先删除该合同下的子合同')
  },
  actions: {
    'GET V2': call => {
      const all = contracts.all(call.scope)
      const top = all.filter(({ Parent_ID }) => !Parent_ID)
      return { data: select(top, call).shown.map(call.shown), ...totals(all) }
    }
  }
})
