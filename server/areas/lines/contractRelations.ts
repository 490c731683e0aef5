/** The organisation's contract that a project is done under, with what has come of it so far. Each line names that in its own way. */
import { roundToCents, sumOf } from '@/entities/numbers'
import { service } from '../../area'
import { throwHttpError } from '../../httpError'
import { isInProject, type User } from '../../people'
import { newID, type Row, table } from '../../rows'

interface Contract extends Row {
  ContractAmount?: number
  Expenditure?: number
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
const ofLine = (name: string) => ({
  relations: table<Relation>(`${name}ContractRelation`),
  invoices: table<Invoice>(`${name}Invoice`)
})
const cost = ofLine('CostProject')
const processCost = ofLine('CostEditingProject')

const sum = (rows: Invoice[]) => sumOf(rows.map(({ InvoiceAmount }) => InvoiceAmount))
const admit = (user: User, project: string) => isInProject(user, project) || throwHttpError('项目内不存在该用户', 403)

interface Sums {
  unpaid: number
  invoiced: number
  open: number
  unreceived: number
  spent: number
  profit: number
}
/** The contract of a project; `named` tells what its line calls the sums. */
const contractWith =
  ({ relations, invoices }: typeof cost, named: (sums: Sums) => object) =>
  ({ user, project }: { user: User; project: string }) => {
    admit(user, project)
    const contract = contracts.find(relations.all(project)[0]?.OrzBusinessContract_ID)
    if (!contract) return
    const { ContractAmount: due = 0, Expenditure: spent = 0, AgentCharges } = contract
    const issued = invoices.all(project)
    const [invoiced, unreceived] = [sum(issued), sum(issued.filter(({ IsReceivable }) => !IsReceivable))]
    const sums = {
      unpaid: roundToCents(due - invoiced + unreceived),
      invoiced,
      open: roundToCents(due - invoiced),
      unreceived,
      spent,
      profit: roundToCents(due - spent)
    }
    return { ...contract, ChargeNodes: AgentCharges, TotalReceivableAmount: due, ...named(sums) }
  }

export default service('ProjectContractRelation', {
  'GET {project}/1': contractWith(cost, ({ unpaid, invoiced, open, unreceived, spent, profit }) => ({
    TotalUnReceivedAmount: unpaid,
    InvoiceAmount: invoiced,
    UnInvoiceAmount: open,
    InvoiceUnReceivedAmount: unreceived,
    OverPerAmount: spent,
    Profit: profit
  })),
  'GET {project}/7': contractWith(processCost, ({ unpaid, invoiced, open, unreceived, spent, profit }) => ({
    UnTotalReceivedAmount: unpaid,
    TotalInvoiceAmount: invoiced,
    UnTotalInvoiceAmount: open,
    TotalInvoiceUnReceivedAmount: unreceived,
    TotalExpenditure: spent,
    TotalProfit: profit
  })),
  'POST {project}/7': ({ user, project, scope, body }) => {
    admit(user, project)
    const contract = contracts.find(String(body.ID), scope) ?? throwHttpError('请选择合同')
    const { relations } = processCost
    const [old] = relations.all(project)
    const link = { OrzBusinessContract_ID: contract.ID }
    return old ? relations.update(old.ID, link) : relations.insert(project, { ...link, ID: newID() })
  }
})
