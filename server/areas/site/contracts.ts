/** A project's contracts with their changes and agreements, and the plans by which they are paid. */
import { day, number } from '@/entities/codecs'
import { contractSummary, contract as entity, settlementSummary } from '@/entities/contract'
import { parseList } from '@/entities/json'
import { instalmentNumbers, isInstalment, isTaken } from '@/entities/payment'
import { readSummary } from '@/entities/summary'
import { type Area, area, type Fields, type RequestContext } from '../../area'
import {
  additionsOf,
  type Contract,
  contracts,
  contractTypes,
  deductionsOf,
  instalmentName,
  isContract,
  isOfType,
  type Payment,
  parentOf,
  payments,
  paymentsOf,
  settlement,
  totals
} from '../../contracts'
import { throwHttpError } from '../../httpError'
import { withIDs } from '../../rows'
import { isChanged, newRecord } from '../../saving'
import { checkCents } from '../../values'
import { states } from '../../workflow/model'
import { projectMenu } from '../core/menus'

/** The fields of an instalment that its contract's form edits. Its share of the contract is worked out wherever it is shown. */
const planned = ({ PlanAmount, DueDate }: Fields) => ({ PlanAmount: number.read(PlanAmount) ?? null, DueDate: day.read(DueDate) || null })

/** Throws if the form changes or deletes an instalment whose payment was requested after the form was opened. */
function mustStay(instalment: Payment, sent: Fields | undefined): void {
  const [now, then] = [planned({ ...instalment }), sent && planned(sent)]
  if (!then) throwHttpError(`第${instalment.Issue}期已申请支付，不能删除`)
  if (now.PlanAmount !== then.PlanAmount || now.DueDate !== then.DueDate) throwHttpError(`第${instalment.Issue}期已申请支付，不能修改`)
}

/** Payments bear the name of their contract. */
function renamePayments(contract: Contract, oldName: string): void {
  for (const { ID, Name } of paymentsOf(contract))
    if (Name?.startsWith(oldName)) payments.update(ID, { Name: contract.Name + Name.slice(oldName.length) })
}

/** Updates the instalments to those that the form has sent. Payments without an instalment don't change. */
function savePlan(contract: Contract, call: RequestContext): void {
  if (!call.body.ProjectContractPayRecord) return
  const before = paymentsOf(contract).filter(isInstalment)
  const sent = parseList<Fields>(call.body.ProjectContractPayRecord).filter(isInstalment)
  if (sent.some(row => Number(planned(row).PlanAmount) < 0)) throwHttpError('分期金额不能小于0')
  for (const instalment of before) {
    const row = sent.find(({ ID }) => ID === instalment.ID)
    if (isTaken(instalment)) mustStay(instalment, row)
    else if (!row) payments.remove(instalment.ID)
  }

  const plan = sent.map(row => ({ row, known: before.find(({ ID }) => ID === row.ID) }))
  const numbers = instalmentNumbers(plan.map(({ known }) => known ?? {}))
  for (const [place, { row, known }] of plan.entries()) {
    if (known && isTaken(known)) continue
    const Issue = numbers[place] as number
    if (planned(row).PlanAmount !== known?.PlanAmount) checkCents(planned(row).PlanAmount)
    const fields = { ...planned(row), Issue, Sort: Issue, ...(known?.Issue !== Issue && { Name: instalmentName(contract, Issue) }) }
    if (known) payments.update(known.ID, fields)
    else payments.insert(call.scope, { ...newRecord(call), ProjectContract_ID: contract.ID, ...fields } as Payment)
  }
}

/** The URL of the menu entry determines the type of its records. */
function typeOf({ NavToken }: Contract, project: string): number {
  const entry = projectMenu.all(project).find(({ Token }) => Token === NavToken)
  return Number(/"DataType":"?(\d)/.exec(entry?.Url ?? '')?.[1] ?? contractTypes.contract)
}

/** The changes or agreements among the contracts. They have their own endpoint, and other names for the fields of amount and payments. */
const additions = (address: string, type: number, amount: string, paymentsField: string): Area =>
  area(contracts, {
    address,
    readOnly: true,
    visible: isOfType(type),
    computed: {
      ...totals,
      ...settlement,
      [amount]: ({ ContractSignedMoney }) => ContractSignedMoney,
      [paymentsField]: paymentsOf
    },
    actions: { 'GET GroubyInContractor': ({ list }) => list() }
  })

function mustHaveContract(contract: Contract): void {
  if ((parentOf(contract)?.AuditStatus ?? states.agreed) !== states.agreed) throwHttpError('关联合同未审核，不能审批该变更或协议')
}

const summarizeContract = readSummary(entity, contractSummary)
const summarizeSettlement = readSummary(entity, settlementSummary)
const settlementOf = (contract: Contract): Fields =>
  Object.fromEntries(Object.entries(settlement).map(([name, read]) => [name, read(contract)]))

/** Other changes may have been approved since the approval of this one was started. */
const withNewSettlement = (contract: Contract, summary: Fields): Fields =>
  '结算金额' in summary ? { ...summary, ...summarizeSettlement({ ...contract, ...settlementOf(contract) }) } : summary

/** What an approved contract keeps: its amount, its parties and, for a change, its contract. Changes and agreements correct them. */
const approved = ['ContractSignedMoney', 'PartyAName', 'PartyBName', 'ProjectContract'] as const

export default [
  area(contracts, {
    fields: entity.fields,
    isSigned: true,
    approval: {
      as: ['ProjectContracts', 'ProjectContractBalances'],
      beforeAgree: mustHaveContract,
      summary: (record, { TableName }) =>
        TableName === 'ProjectContracts'
          ? summarizeContract(record)
          : summarizeSettlement({ ...record, ...settlementOf(record as unknown as Contract) }),
      refresh: withNewSettlement
    },
    computed: { ...totals, ProjectContractPayRecord: paymentsOf },
    // Applicants for a payment have seen what was paid and deducted so far.
    parts: contract => [...paymentsOf(contract), ...deductionsOf(contract)],
    beforeSave(contract, call, old) {
      const DataType = old ? old.DataType : typeOf(contract, call.scope)
      if (isContract({ ...contract, DataType }) && (contract.ContractSignedMoney ?? 0) < 0) throwHttpError('合同金额不能小于0')
      const parentID = contract.ProjectContract_ID
      if (parentID && parentID !== old?.ProjectContract_ID) {
        const parent = contracts.find(parentID, call.scope)
        // It may have been deleted while the form was open.
        if (!parent || !isContract(parent)) throwHttpError('所选合同不存在或已被删除')
      }
      if (old?.Name && old.Name !== contract.Name) renamePayments(contract, old.Name)
      if (old?.AuditStatus === states.agreed && isChanged(entity, approved, old, contract))
        throwHttpError('合同已审核，金额、甲乙方和关联合同只能通过合同变更或补充协议修改')
      savePlan(contract, call)
      const { ProjectContractMaterials } = call.body
      const materials = ProjectContractMaterials === undefined ? {} : { ProjectContractMaterial: withIDs(ProjectContractMaterials) }
      return { ...materials, DataType }
    },
    actions: {
      'DELETE {ID}': ({ record }) => {
        const own = paymentsOf(record)
        if (own.some(isTaken)) throwHttpError('该合同已有支付申请，不能删除')
        if ([contractTypes.change, contractTypes.agreement].some(type => additionsOf(record, type).length))
          throwHttpError('该合同已有变更或补充协议，不能删除')
        for (const { ID } of own) payments.remove(ID)
        contracts.remove(record.ID)
        return record
      }
    }
  }),
  additions('ProjectAlteration', contractTypes.change, 'ConfirmMoney', 'ProjectAlterationPayRecord'),
  // The endpoint for changes that are pinned to a model.
  additions('ProjectChange', contractTypes.change, 'ConfirmMoney', 'ProjectAlterationPayRecord'),
  additions('ProjectContractAgreement', contractTypes.agreement, 'AgreementAmount', 'ProjectContractPayRecord')
]
