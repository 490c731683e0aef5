/**
 * The organisation's contract for a project, with its totals over all projects of that contract. The link is stored only in the
 * project's registration. The business lines use different field names for the totals.
 */
import { roundToCents, sumOf } from '@/entities/numbers'
import { service } from '../../area'
import { throwHttpError } from '../../httpError'
import { type BusinessContract, contractOf } from '../../lineProjects/registration'
import { isInProject, type Project, projects, type User } from '../../people'
import { type AnyRow, table } from '../../rows'
import { type Line, receivables } from './collections'

const contracts = table<BusinessContract>('OrzBusinessContract')

/** Business lines whose projects can have a contract. */
const lines: Partial<Record<number, Line>> = { 1: 'Cost', 7: 'CostEditing' }

/** Returns the projects of the given contracts, which belong to one organisation. */
export function projectsUnder(...signed: BusinessContract[]): Project[] {
  const ids = new Set(signed.map(({ ID }) => ID))
  return projects.all(contracts.scopeOf(signed[0]?.ID)).filter(project => ids.has(contractOf(project)?.ID ?? ''))
}

/** Returns the invoices or receipts of all projects of the given contracts. */
const moneyUnder = (signed: BusinessContract[], kind: 'invoices' | 'receipts') =>
  projectsUnder(...signed).flatMap(({ ID, ProjectType }) => {
    const line = lines[ProjectType]
    return line ? receivables[line][kind].all(ID) : []
  })

/** Returns the total received for the given contracts, including payments from before they had projects. */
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

/** Returns a handler for the contract of a project. `named` maps the totals to the field names of the business line. */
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
