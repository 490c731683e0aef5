/** The ledgers of a project: its contracts, what was changed in them, and what was agreed later. */
import dayjs from 'dayjs'
import { type Component, defineComponent, h } from 'vue'
import { DeleteProjectContract } from '@/api/ApprovalFormList'
import { addContract, getDyConstructChange, getProjectContract, getProjectContractAgreement, setContract } from '@/api/ContractNew'
import { crud } from '@/api/crud'
import { isFree } from '@/approval/record'
import { contractCapitals } from '@/common/capitals'
import { $tip } from '@/common/tip'
import { fixed, money } from '@/entities/codecs'
import { type Contract, contract, contractAgreement, contractChange } from '@/entities/contract'
import type { FormField } from '@/forms/formList/fields'
import { usePage } from '@/runtime/page'
import { openPage } from '@/runtime/stack'
import { type Action, type Area, type List, recordArea } from '@/shapes/area/area'
import { attachments, line } from '@/shapes/area/fields'
import { auditTabs } from '@/shapes/area/states'
import { addedBy, type Fact, long } from '@/shapes/blocks/blocks'
import { slot } from '@/store/slots'
import { where } from '@/utils/where'

type Amount = 'ContractSignedMoney' | 'ConfirmMoney' | 'AgreementAmount'

interface Ledger {
  /** Of a ledger that contracts are added to. */
  kind?: number
  name: string
  folder: string
  /** What it calls its type and its amount. */
  type: string
  sum: string
  amount?: Amount
  /** What counts as paid. */
  paid: 'PaidAmount' | 'PaymentAmount'
  pay: { text: string; page?: string; of: Payable }
}
/** What can be paid: a payment's page finds its record by this. */
export type Payable = 'contracts' | 'changes' | 'agreements'

const sign: Fact<Contract>[] = [
  ['签订日期', 'SignDate'],
  ['更新日期', 'UpdatedTime']
]
const of = (record: Contract, amount: Amount) => record[amount] ?? 0
const unpaid = (record: Contract, { amount = 'ContractSignedMoney', paid }: Ledger) => of(record, amount) - (record[paid] ?? 0)
const ratio = (record: Contract, { amount = 'ContractSignedMoney', paid }: Ledger) => (100 * (record[paid] ?? 0)) / of(record, amount) || 0

/** What its approvers read of a contract. */
const contractFacts = (ledger: Ledger): Fact<Contract>[] => [
  ['合同编号', 'NO'],
  ['合同名称', 'Name'],
  ['招标类别', 'TenderCategory'],
  ['合同类别', 'ContractCategory'],
  ['甲方单位', 'PartyAName'],
  ['甲方经纪人', 'PartyAOperator'],
  ['乙方单位', 'PartyBName'],
  ['乙方经纪人', 'PartyBOperator'],
  ['合同类型', 'ContractType'],
  ['合同金额', 'ContractSignedMoney'],
  ['已支付比例(%)', record => ratio(record, ledger)],
  ['未支付金额', record => unpaid(record, ledger)],
  ['支付方式', 'PaymentType'],
  ['已支付金额', ledger.paid],
  ...sign,
  ['类型', () => ledger.name]
]
/** Changes and agreements are decided on as part of the contract's settlement. */
const settlementFacts: Fact<Contract>[] = [
  ['合同编号', 'NO'],
  ['合同名称', 'Name'],
  ...Object.entries({
    合同金额: 'ContractTotalAmout',
    变更金额: 'ChangeAmout',
    协议金额: 'AgreeAmout',
    结算调整金额: 'AdjustBalanceAmout',
    结算金额: 'TotalBalanceAmout'
  }).map(
    ([label, field]): Fact<Contract> => [
      label,
      record => (record as object as Record<string, unknown>)[field],
      undefined,
      { ifFilled: true }
    ]
  )
]

/** All that the ledgers have in common. */
function shared(ledger: Ledger): Omit<Area<Contract>, 'entity' | 'api' | 'list'> & { list: List<Contract> } {
  const { name, folder, type, sum, amount = 'ContractSignedMoney', paid, pay } = ledger
  const isContract = pay.of === 'contracts'
  const payment: Action<Contract> = {
    text: pay.text,
    run({ ID: itemId, AuditStatus }, { project: proId }) {
      if (AuditStatus !== 3) return $tip.toast('未审批状态，无法发起支付！')
      openPage(pay.page ?? '/pages/WorkSpace/ContractNew/ContractPayApply', { proId, itemId, of: pay.of })
    }
  }
  return {
    name,
    slot: slot('projectManagement', 'SET_CONTRACTNEWLIST', 'ContractNewList'),
    pages: { folder: `/pages/WorkSpace/${folder}`, form: 'addContractNew' },
    removal: { title: '删除后将无法恢复', text: '确定删除？' },
    list: {
      title: name,
      tabs: auditTabs,
      order: 'SignDate desc',
      // Changes and agreements bring their contract along.
      ...(!isContract && { query: () => ({ isRelation: '1' }) }),
      add: false,
      card: [{ subject: 'Name', state: ['AuditStatus'], who: addedBy }]
    },
    blocks: [
      {
        subject: 'Name',
        state: ['AuditStatus'],
        shares: [
          [sum, amount, money()],
          ['已支付金额(元)', paid, money()]
        ],
        cells: [
          ['已支付比例(%)', record => ratio(record, ledger), fixed()],
          ['未支付金额(元)', record => unpaid(record, ledger), money()]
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
          ...sign,
          ['支付方式', 'PaymentType'],
          long('付款节点说明', 'PaymentDescription')
        ]
      }
    ],
    menu: '其他',
    actions: ({ edit, approve, remove }) => [...(ledger.kind === undefined ? [] : [edit]), payment, ...approve, remove],
    next: ({ approve: [start, follow] }) => [
      { ...payment, when: ({ AuditStatus }) => AuditStatus === 3 },
      ...(start && follow ? [{ ...start, when: isFree }, follow] : [])
    ],
    approval: {
      table: isContract ? 'ProjectContracts' : 'ProjectContractBalances',
      fixed: true,
      unsent: '该合同未提交审批！',
      rows: isContract ? contractFacts(ledger) : settlementFacts
    }
  }
}

const required = false
const placeholder = '请选择'
const tenders = ['公开招标', '邀请招标', '竞争性谈判', '竞争性磋商', '单一来源', '询价', '招标', '直接委托']
const form = (values: Partial<Contract>): FormField[] => [
  { code: 'NO', label: '合同编号', placeholder: '请输入合同编号' },
  { code: 'ContractType', label: '合同类型', el: 'picks', list: ['总价', '单价'] },
  { code: 'Name', label: '合约名称', placeholder: '请输入合同名称' },
  { code: 'ContractCategory', label: '合同类别', el: 'picks', list: ['工程类', '材料设备类', '服务类', '其他'] },
  { code: 'Abbreviation', label: '合同简称', placeholder: '请输入合同简称', required },
  { code: 'TenderCategory', label: '招标类别', el: 'select', list: tenders, placeholder, required },
  { code: 'PartyAName', label: '甲方单位', el: 'orz_depart_one', placeholder, required },
  line('PartyAOperator', '甲方经办人'),
  { code: 'PartyBName', label: '乙方单位', el: 'orz_depart_one', placeholder, required },
  line('PartyBOperator', '乙方经办人'),
  { code: 'ContractSignedMoney', label: '合同金额', el: 'Multiline', placeholder: '请输入小写金额', maxlength: 11 },
  { code: 'PayProportion', label: '支付比例', type: 'number', placeholder: '请输入比例', disabled: !values.PaymentType, required },
  {
    ...{ code: 'EarlyWarningProportion', label: '预警线比例', type: 'number', placeholder: '请输入比例', required },
    warning: ({ EarlyWarningProportion, ContractSignedMoney }) =>
      EarlyWarningProportion && !ContractSignedMoney ? '请先填写合同金额！' : undefined
  },
  { code: 'SignDate', label: '签订日期', el: 'date', placeholder },
  { code: 'ProjectContractMaterials', label: '材料信息', el: 'addFlow4', placeholder: '请输入', required },
  { code: 'PaymentDescription', label: '付款节点说明', el: 'textArea', placeholder: '请输入说明。。。', required },
  { code: 'ProjectContractPayRecord', label: '支付类型', el: 'payType', list: ['期次', '金额(元)', '比例(%)', '截止时间'], required },
  attachments
]

const { list: getContracts, remove } = crud(getProjectContract, undefined, undefined, DeleteProjectContract)

/** A ledger that contracts are added to; its menu entry names the kind. */
function kept(kind: number, name: string, type: string) {
  const ledger: Ledger = { kind, name, type, folder: 'ContractNew', sum: '合同金额(元)', paid: 'PaidAmount', pay: payContract }
  const { list, ...rest } = shared(ledger)
  return recordArea(contract, {
    ...rest,
    api: crud(getProjectContract, addContract, setContract, DeleteProjectContract),
    list: {
      ...list,
      order: 'CreatedTime desc',
      add: { text: '增加' },
      where: () => where`DataType=${kind}`
    },
    formTitle: editing => `${editing ? '编辑' : '添加'}合同`,
    initial: () => ({ SignDate: dayjs().format('YYYY-MM-DD'), PayProportion: 100, EarlyWarningProportion: 100, PaymentType: 0 }),
    fill: ({ ProjectContractMaterial }) => ({ ProjectContractMaterials: ProjectContractMaterial }),
    form: ({ values }) => form(values),
    besides: ['PaymentType'],
    on: ({ values }) => ({
      CallbackPayType: chosen => {
        values.PaymentType = chosen
      }
    }),
    complete: (values, { at }) => ({
      ...values,
      ContractSignedBigMoney: capitals(values.ContractSignedMoney),
      EarlyWarning: Math.round((values.ContractSignedMoney ?? 0) * (values.EarlyWarningProportion ?? 100)) / 100,
      navtoken: at.token,
      ProjectState: 0
    }),
    back: { edited: 2 }
  })
}
const capitals = (amount?: number) => (amount ? contractCapitals(amount) : '')

const payContract: Ledger['pay'] = { text: '发起合同支付申请', of: 'contracts' }
const kinds = [kept(0, '合同台账', '合同类型'), kept(1, '合同变更', '变更类型'), kept(2, '补充协议', '协议类型')]
const ofKind = (shape: 'list' | 'form' | 'detail'): Component =>
  defineComponent(() => {
    const { DataType = 0 } = usePage().query
    return () => h((kinds[Number(DataType)] ?? (kinds[0] as (typeof kinds)[0]))[shape])
  })
export const contracts = { list: ofKind('list'), form: ofKind('form'), detail: ofKind('detail') }

/** The same contracts to look up: nothing is added here, and what is applied for counts as paid. */
export const allContracts = recordArea(contract, {
  ...shared({
    ...{ name: '合同台账', type: '合同类型', folder: 'ContractIndex', sum: '合同金额(元)' },
    ...{ paid: 'PaymentAmount', pay: payContract }
  }),
  api: { list: getContracts, remove }
})
export const agreements = recordArea(contractAgreement, {
  ...shared({
    ...{ name: '补充协议', type: '协议类型', folder: 'DyConstructAgree', sum: '协议金额(元)', amount: 'AgreementAmount' },
    ...{ paid: 'PaidAmount', pay: { text: '发起协议支付申请', of: 'agreements' } }
  }),
  api: crud(getProjectContractAgreement, undefined, undefined, DeleteProjectContract)
})
export const changes = recordArea(contractChange, {
  ...shared({
    ...{ name: '合同变更', type: '变更类型', folder: 'DyConstructChange', sum: '变更金额(元)', amount: 'ConfirmMoney', paid: 'PaidAmount' },
    pay: { text: '发起变更支付申请', of: 'changes', page: '/pages/WorkSpace/DyConstructChange/ContractPayApply' }
  }),
  api: crud(getDyConstructChange, undefined, undefined, DeleteProjectContract)
})
