/** The ledgers of a project. Contracts can be added to three of them; the others are read-only. */
import { type Component, defineComponent, h } from 'vue'
import { DeleteProjectContract } from '@/api/ApprovalFormList'
import { addContract, getDyConstructChange, getProjectContract, getProjectContractAgreement, setContract } from '@/api/ContractNew'
import { crud } from '@/api/crud'
import { contractCapitals } from '@/common/capitals'
import { today } from '@/common/dates'
import { approvalStates } from '@/entities/approvalStates'
import { contract, contractAgreement, contractChange, paymentTypes } from '@/entities/contract'
import { roundToCents } from '@/entities/numbers'
import { isInstalment } from '@/entities/payment'
import type { ValueOption } from '@/forms/pickers/options'
import { usePage } from '@/runtime/page'
import { defineRecordArea } from '@/shapes/area/area'
import { where } from '@/utils/where'
import { contractFields, parentField, settledFields } from './fields'
import { type Ledger, ledgerOf } from './ledger'

/**
 * The read-only ledger of contracts needs only these two, so there is nothing to add or edit with.
 */
const { list: getContracts, remove } = crud(getProjectContract, undefined, undefined, DeleteProjectContract)

/** The approved contracts of a project, to which changes and agreements can belong. */
async function approvedContracts(ProjectInfo_ID: string): Promise<ValueOption[]> {
  // `DataType` 0 is the kind of the contracts themselves, so a change can't belong to another
  // change.
  const approved = where`DataType=${0} And AuditStatus=${approvalStates.agreed}`
  const contracts = await getProjectContract({ ProjectInfo_ID, where: approved, order: 'CreatedTime desc' })
  return contracts.map(contract.read).map(({ ID, Name }) => ({ valueCode: ID, valueName: Name }))
}

/** A ledger to which contracts can be added. Its menu entry determines their type. */
function editableLedger(kind: number, name: string, type: string) {
  const ledger: Ledger = { kind, name, type, folder: 'ContractNew', sum: '合同金额(元)', pay: payContract }
  // `list` is taken out so that its shared settings can be extended below instead of being
  // replaced.
  const { list, ...rest } = ledgerOf(ledger)
  // Unlike in `ledgerOf`, this is true only for kind 0.
  const isContract = kind === 0
  return defineRecordArea(contract, {
    ...rest,
    api: crud(getProjectContract, addContract, setContract, DeleteProjectContract),
    list: {
      ...list,
      order: 'CreatedTime desc',
      add: { text: '增加' },
      // The three kinds share one endpoint, and only this condition keeps them apart.
      where: () => where`DataType=${kind}`
    },
    formTitle: editing => `${editing ? '编辑' : '添加'}合同`,
    // A function, so each new form gets the current date. The warning ratio of 100 makes the whole
    // amount the limit.
    initial: () => ({ SignDate: today(), PayProportion: 100, EarlyWarningProportion: 100, PaymentType: paymentTypes.atOnce }),
    // The record and the form name the materials differently. Payments that aren't instalments
    // stay out of the form.
    fill: ({ ProjectContractMaterial, ProjectContractPayRecord }) => ({
      ProjectContractMaterials: ProjectContractMaterial,
      ProjectContractPayRecord: ProjectContractPayRecord.filter(isInstalment)
    }),
    // `undefined` leaves the parent field out of the form. An empty list is truthy, so a change in
    // a project without approved contracts still shows the field, but as optional.
    load: async ({ project }) => (isContract ? undefined : approvedContracts(project)),
    form({ values, loaded, record }) {
      const fields = [...(loaded ? [parentField(loaded)] : []), ...contractFields(values, !isContract)]
      return record?.AuditStatus === approvalStates.agreed ? settledFields(fields) : fields
    },
    besides: ['PaymentType'],
    // The picker of the payment type reports its choice here. `PaymentType` has no field of its
    // own, which is why `besides` names it. Once it is set, the form enables the payment ratio.
    on: ({ values }) => ({
      CallbackPayType: chosen => {
        values.PaymentType = chosen
      }
    }),
    // The warning amount follows from the ratio: 500.30 at 80 % gives 400.24. A missing amount
    // counts as 0 and a missing ratio as 100.
    complete: (values, { at }) => ({
      ...values,
      ContractSignedBigMoney: contractCapitals(values.ContractSignedMoney, ''),
      EarlyWarning: roundToCents(((values.ContractSignedMoney ?? 0) * (values.EarlyWarningProportion ?? 100)) / 100),
      navtoken: at.token,
      ProjectState: 0
    }),
    back: { edited: 2 }
  })
}

/**
 * Must stand before `kinds`, whose calls of `editableLedger` read it while the module loads.
 */
const payContract: Ledger['pay'] = { text: '发起合同支付申请', of: 'contracts' }
/**
 * The position of each ledger is its `DataType`, so the order must not change.
 */
const kinds = [
  editableLedger(0, '合同台账', '合同类型'),
  editableLedger(1, '合同变更', '变更类型'),
  editableLedger(2, '补充协议', '协议类型')
] as const
/**
 * The three kinds share their pages, so the component picks the ledger by the query during its
 * setup. A missing `DataType` counts as 0, and an unknown one, such as 7 or a word, falls back to
 * the contracts.
 */
const ofKind = (shape: 'list' | 'form' | 'detail'): Component =>
  defineComponent(() => {
    const { DataType = 0 } = usePage().query
    return () => h((kinds[Number(DataType)] ?? kinds[0])[shape])
  })
export const contracts = { list: ofKind('list'), form: ofKind('form'), detail: ofKind('detail') }

/** The same contracts, read-only. */
export const allContracts = defineRecordArea(contract, {
  ...ledgerOf({
    name: '合同台账',
    folder: 'ContractIndex',
    type: '合同类型',
    sum: '合同金额(元)',
    pay: payContract
  }),
  api: { list: getContracts, remove }
})
/**
 * Without a `kind`, there is no edit action. Shares and payments are reckoned from
 * `AgreementAmount`.
 */
export const agreements = defineRecordArea(contractAgreement, {
  ...ledgerOf({
    name: '补充协议',
    folder: 'DyConstructAgree',
    type: '协议类型',
    sum: '协议金额(元)',
    amount: 'AgreementAmount',
    pay: { text: '发起协议支付申请', of: 'agreements' }
  }),
  api: crud(getProjectContractAgreement, undefined, undefined, DeleteProjectContract)
})
/**
 * Read-only as well, but with a payment page of its own and `ConfirmMoney` as the amount. Removal
 * uses the same endpoint as for contracts.
 */
export const changes = defineRecordArea(contractChange, {
  ...ledgerOf({
    name: '合同变更',
    folder: 'DyConstructChange',
    type: '变更类型',
    sum: '变更金额(元)',
    amount: 'ConfirmMoney',
    pay: { text: '发起变更支付申请', of: 'changes', page: '/pages/WorkSpace/DyConstructChange/ContractPayApply' }
  }),
  api: crud(getDyConstructChange, undefined, undefined, DeleteProjectContract)
})
