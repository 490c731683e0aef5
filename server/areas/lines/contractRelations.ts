/** The organisation's contract that a cost-consulting project is done under, with what has come of it so far. */
import { sumOf } from '@/entities/numbers'
import { service } from '../../area'
import { isInProject } from '../../people'
import { refuse } from '../../refusal'
import { type Row, table } from '../../rows'

interface Contract extends Row {
  ContractAmount: number
  Expenditure: number
  AgentCharges?: string
}
interface Relation extends Row {
  OrzBusinessContract_ID: string
}
interface Invoice extends Row {
  InvoiceAmount: number
  IsReceivable: boolean
}

const contracts = table<Contract>('OrzBusinessContract')
const relations = table<Relation>('CostProjectContractRelation')
const invoices = table<Invoice>('CostProjectInvoice')

const sum = (rows: Invoice[]) => sumOf(rows.map(({ InvoiceAmount }) => InvoiceAmount))

export default service('ProjectContractRelation', {
  'GET {project}/1': ({ user, project }) => {
    if (!isInProject(user, project)) refuse('项目内不存在该用户', 403)
    const contract = contracts.find(relations.all(project)[0]?.OrzBusinessContract_ID)
    if (!contract) return null
    const { ContractAmount, Expenditure, AgentCharges } = contract
    const issued = invoices.all(project)
    const [invoiced, unpaid] = [sum(issued), sum(issued.filter(({ IsReceivable }) => !IsReceivable))]
    return {
      ...contract,
      ChargeNodes: AgentCharges,
      TotalReceivableAmount: ContractAmount,
      TotalUnReceivedAmount: ContractAmount - invoiced + unpaid,
      InvoiceAmount: invoiced,
      UnInvoiceAmount: ContractAmount - invoiced,
      InvoiceUnReceivedAmount: unpaid,
      OverPerAmount: Expenditure,
      Profit: ContractAmount - Expenditure
    }
  }
})
