/**
 * The organisation's contract that a project is done under. The project's registration names it, and nothing else does. What has come of
 * a contract so far counts all of its projects. Each line has its own names for these sums.
 */
import { roundToCents, sumOf } from '@/entities/numbers'
import { service } from '../../area'
import { throwHttpError } from '../../httpError'
import { type BusinessContract, contractOf } from '../../lineProjects/registration'
import { isInProject, projects, type User } from '../../people'
import { type AnyRow, table } from '../../rows'
import { type Line, receivables } from './collections'

const contracts = table<BusinessContract>('OrzBusinessContract')

/** The lines whose projects are done under such contracts. */
const lines: Partial<Record<number, Line>> = { 1: 'Cost', 7: 'CostEditing' }

/** The invoices or receipts of all projects under some contracts of an organisation. */
function moneyUnder(signed: BusinessContract[], kind: 'invoices' | 'receipts') {
  const ids = new Set(signed.map(({ ID }) => ID))
  return projects.all(contracts.scopeOf(signed[0]?.ID)).flatMap(project => {
    const line = lines[project.ProjectType]
    return line && ids.has(contractOf(project)?.ID ?? '') ? receivables[line][kind].all(project.ID) : []
  })
}

/** What has come in under some contracts: in their projects, and before there were any. */
export const receivedUnder = (...signed: BusinessContract[]): number =>
  sumOf([
    ...signed.map(({ EarlierReceipts }) => EarlierReceipts),
    ...moneyUnder(signed, 'receipts').map(({ ReceivedAmount }) => ReceivedAmount)
  ])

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
  (named: (sums: Sums) => object) =>
  ({ user, project }: { user: User; project: string }) => {
    if (!isInProject(user, project)) throwHttpError('项目内不存在该用户', 403)
    const found = projects.find(project)
    const contract = found && contractOf(found)
    if (!contract) return
    const { ContractAmount: due = 0, Expenditure: spent = 0, AgentCharges } = contract
    const invoiced = sumOf(moneyUnder([contract], 'invoices').map(({ InvoiceAmount }) => InvoiceAmount))
    const received = sumOf(moneyUnder([contract], 'receipts').map(({ ReceivedAmount }) => ReceivedAmount))
    const sums = {
      unpaid: roundToCents(due - receivedUnder(contract)),
      invoiced,
      open: roundToCents(due - invoiced),
      unreceived: roundToCents(invoiced - received),
      spent,
      profit: roundToCents(due - spent)
    }
    return { ...contract, ChargeNodes: AgentCharges, TotalReceivableAmount: due, ...named(sums) }
  }

const registrations = table<AnyRow>('CostEditingProject')

export default service('ProjectContractRelation', {
  'GET {project}/1': contractWith(({ unpaid, invoiced, open, unreceived, spent, profit }) => ({
    TotalUnReceivedAmount: unpaid,
    InvoiceAmount: invoiced,
    UnInvoiceAmount: open,
    InvoiceUnReceivedAmount: unreceived,
    OverPerAmount: spent,
    Profit: profit
  })),
  'GET {project}/7': contractWith(({ unpaid, invoiced, open, unreceived, spent, profit }) => ({
    UnTotalReceivedAmount: unpaid,
    TotalInvoiceAmount: invoiced,
    UnTotalInvoiceAmount: open,
    TotalInvoiceUnReceivedAmount: unreceived,
    TotalExpenditure: spent,
    TotalProfit: profit
  })),
  'POST {project}/7': ({ user, project, scope, body }) => {
    if (!isInProject(user, project)) throwHttpError('项目内不存在该用户', 403)
    const { ID, Name } = contracts.find(String(body.ID), scope) ?? throwHttpError('请选择合同')
    const registration = registrations.all(project)[0] ?? throwHttpError('请先填写项目基本信息')
    return registrations.update(registration.ID, { Contract_ID: ID, ContractName: Name })
  }
})
