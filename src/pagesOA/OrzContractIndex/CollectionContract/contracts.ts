/*
 * Describes the organisation's contracts as one record area: list, totals, form, detail and
 * approval. `contractArea` builds it twice, for all contracts and for a single one with its
 * children, which differ in where the list comes from, the form page and the parent's data.
 * Reading goes through `one`, which adds names to the business lines, and `fill` then turns the
 * stored state and remark into what the form edits. `complete` reverses both before saving. The
 * rows in `about` and `terms` are shared by the detail and the approval.
 */
import { getProjectType } from '@/api/commons'
import { type Crud, crud } from '@/api/crud'
import {
  addOrzBusinessContract,
  deleteOrzBusinessContract,
  OrzBusinessContract,
  OrzBusinessContractDetail,
  putOrzBusinessContract
} from '@/api/OrzContractIndex'
import { choicesOf } from '@/common/choices'
import { officeEntry } from '@/common/menu'
import { plainText } from '@/components/richText/plainText'
import { type BusinessContract, businessContract } from '@/entities/businessContract'
import { keys, money } from '@/entities/codecs'
import { openPage } from '@/runtime/stack'
import { recordArea } from '@/shapes/area/area'
import { type AnyOne, type Block, type Fact, long } from '@/shapes/blocks/blocks'
import { all } from '@/utils/where'
import { contractFields } from './parts/fields'

/**
 * Pages are looked up by path, so this has to match the place of the page modules that are opened
 * with it.
 */
const folder = '/pagesOA/OrzContractIndex/CollectionContract'

/**
 * A function, so that the names are looked up at each use and not once when the module loads.
 */
const statuses = () => choicesOf('OrzBusinessContractStatus')
/**
 * `ContractStatus` is a position in `statuses`. With the states A and B, 1 gives B; a missing
 * number becomes -1, which has no name and gives an empty text.
 */
const statusOf = ({ ContractStatus }: BusinessContract) => statuses()[ContractStatus ?? -1] ?? ''

/**
 * The four endpoints for listing, adding, changing and deleting. `contractArea` spreads them
 * first, so that its own `one` and `list` take precedence.
 */
const api = crud(OrzBusinessContract, addOrzBusinessContract, putOrzBusinessContract, deleteOrzBusinessContract)
/** A contract can be read without the names of the business lines; the server tells their codes alone. */
const one: Crud['one'] = async ({ organisation }, ID) => {
  // The contract and the names are fetched together. Only the request for names has a catch, so
  // the contract's own failure still reaches the caller.
  const [contract, names] = await Promise.all([
    OrzBusinessContractDetail({ OrzID: organisation, ID }),
    getProjectType({}, { quiet: true }).catch((): Record<string, string> => ({}))
  ])
  // A code that isn't among the names keeps its place with an empty name, so the choice of
  // business lines stays complete.
  const codes = keys.read(contract.ContractCategory)
  return { ...contract, ContractCategory: codes.map(({ valueCode }) => ({ valueCode, valueName: names[valueCode] ?? '' })) }
}

/**
 * The options of a row come fourth, after label, value and codec, so rows without a codec pass
 * undefined before this.
 */
const ifFilled = { ifFilled: true }

/**
 * Used for a contract in the list and again for each child inside its card, so a change here shows
 * in both.
 */
const card: Block<AnyOne>[] = [
  {
    subject: 'Name',
    rows: [
      ['合同编号', 'ContractCode', undefined, ifFilled],
      ['合同金额(元)', 'ContractAmount', money(), ifFilled]
    ]
  }
]

/**
 * Spread into both the detail's first section and the approval's rows; a row added here appears in
 * each.
 */
const about: Fact<BusinessContract>[] = [
  ['合同编号', 'ContractCode'],
  ['委托单位', 'CustomerUnitName'],
  ['委托联系人', 'DelegateContact']
]
/**
 * Shared like `about`, by the section on the contract's terms and by the approval.
 */
const terms: Fact<BusinessContract>[] = [
  ['签订日期', 'SigningDate'],
  ['有效日期(起)', 'ValidityStartDate'],
  ['有效日期(止)', 'ValidityEndDate'],
  ['付款方', 'Payer'],
  ['收费类型', 'ChargeType'],
  ['收费标准', 'AgentCharges'],
  ['合同份数', 'ContractNumber'],
  long('合同范围', 'ContractRange')
]

/** Whether copies have gone out, or come back; how many and to whom is only of interest then. */
const copies = (
  isSo: 'ContractSend' | 'ContractRetake',
  label: string,
  about: [string, keyof BusinessContract][]
): Fact<BusinessContract>[] => [
  [label, isSo],
  ...about.map(
    ([label, field]): Fact<BusinessContract> => [
      label,
      contract => (contract[isSo] ? businessContract.show(contract, field) : ''),
      undefined,
      ifFilled
    ]
  )
]

/** The organisation's contracts. `below`: one of them with those that belong to it, and the form for a further one. */
const contractArea = (below: boolean) =>
  recordArea(businessContract, {
    name: '',
    api: {
      ...api,
      one,
      ...(below && { list: async of => [await OrzBusinessContractDetail({ OrzID: of.organisation, ...(of.query as { ID: string }) })] })
    },
    pages: { folder, form: below ? 'AddChildContract' : 'AddContract' },
    list: {
      title: '合同管理',
      add: !below && { text: '添加' },
      size: 20,
      totals: {
        // The sums come as fields of the list's answer, so a single row is requested. They cover
        // the whole organisation, since nothing but its ID narrows the request.
        load: ({ organisation }) => OrzBusinessContract({ OrzID: organisation, where: all(), take: 1, skip: 0 }),
        blocks: [
          {
            shares: [
              ['合同总金额(元)', 'TotalContractAmount', money()],
              ['合同未收金额(元)', 'TotalUnReceivedAmount', money()]
            ],
            cells: [
              ['合同总支出(元)', 'TotalExpenditure', money()],
              ['合同总利润(元)', 'TotalProfit', money()]
            ]
          }
        ]
      },
      card,
      inner: {
        // The children are part of the contract's own record, so showing them in the card needs no
        // further request.
        rows: ({ Children }) => Children,
        card: [
          ...card,
          {
            // Only a child that has children itself gets this link. It opens the list below that
            // child, whose `list` takes the `ID` from the query.
            when: ({ HasChidren }) => HasChidren,
            rows: [['子合同', () => '查看', undefined, { go: ({ ID }) => openPage(`${folder}/ChildContract`, { ID }) }]]
          }
        ]
      },
      empty: '暂无相关数据'
    },

    // The server answers with a map of codes to names, while the picker needs options: { A: 'Road'
    // } becomes a single option with code A and name "Road".
    load: async () => Object.entries(await getProjectType()).map(([valueCode, valueName]) => ({ valueCode, valueName })),
    form: ({ values, loaded }) => [
      below && { code: 'ParentName', label: '父级合同', disabled: true, required: false },
      ...contractFields(values, loaded)
    ],
    // Shows the parent's name in a new child's form. It was put into the query by the action that
    // opened the page, and is undefined for a contract without a parent.
    initial: ({ query }) => ({ ParentName: query.ParentName }),
    // Markup comes from elsewhere; here it is read as text, and kept unless that is changed.
    fill: contract => ({ Status: statusOf(contract), Remark: plainText(contract.Remark) }),
    // `Status` is taken out of the values because it exists in the form alone; the server gets
    // `ContractStatus` instead.
    complete({ Status, ...values }, { at, record }) {
      // Compares text with text. If the stored remark reads as "Paid" and the form still says
      // "Paid", the original with its markup is sent. A new contract has no record, so its remark
      // goes out as typed.
      const isKept = record && values.Remark === plainText(record.Remark)
      // The order matters, since later keys replace those from `values`. With the states A, B, B,
      // choosing B sends 2, the last match, and a new contract without a state sends 0.
      return {
        ...values,
        ...(isKept && { Remark: record.Remark }),
        ...(below && { Parent_ID: at.query.Parent_ID, ParentName: at.query.ParentName }),
        ContractStatus: Math.max(0, statuses().lastIndexOf(String(Status)))
      }
    },
    button: '确定',
    back: { added: below ? 2 : 1, edited: 2 },

    blocks: [
      { subject: 'Name', state: ['AuditStatus'], figures: [['合同金额(元)', 'ContractAmount']] },
      {
        title: '基本信息',
        cells: [
          ...about,
          ['联系人电话', 'ContactInfo'],
          ['编号日期', 'CodeDate'],
          ['登记日期', 'RegistrationDate'],
          ['是否为补充合同', 'IsSupplemented'],
          ['合同状态', statusOf],
          long('选择项目类型', 'ContractCategory')
        ]
      },
      {
        title: '业务信息',
        cells: [
          ['经办人', 'Operator'],
          ['所属部门', 'Depart'],
          ['咨询类型', 'ConsultationType'],
          ['专业类型', 'Professional'],
          ['对外业务类型', 'ExternalBusiness']
        ]
      },
      {
        title: '合同信息',
        cells: [['合同类型', 'ContractType'], ['是否签订', ({ SigningDate }) => (SigningDate ? '是' : '否')], ...terms]
      },
      {
        title: '其他',
        cells: [
          ...copies('ContractSend', '合同送出', [
            ['份数', 'ContractSendCount'],
            ['送出时间', 'SendDate'],
            ['接收人', 'SendUserName']
          ]),
          ...copies('ContractRetake', '合同收回', [
            ['份数', 'ContractRetakeCount'],
            ['收回时间', 'RetakeDate'],
            ['接收人', 'RetakeUserName']
          ]),
          ['备注', 'Remark', 'rich', ifFilled]
        ]
      }
    ],
    menu: '其他',
    // Takes only the first of the approval actions. If there is none, `start` is undefined and
    // nothing is added in its place.
    actions: ({ edit, approve: [start], remove }) => [
      {
        text: '添加子合同',
        // These keys are a contract with the child's form: `initial` reads `ParentName`, and
        // `complete` reads both.
        run: ({ ID, Name }) => openPage(`${folder}/AddChildContract`, { Parent_ID: ID, ParentName: Name })
      },
      edit,
      ...(start ? [start] : []),
      remove
    ],
    approval: {
      table: 'OrzBusinessContracts',
      fixed: true,
      // Looked up when it is called, not when the module loads. Without such a menu entry it gives
      // undefined.
      token: () => officeEntry('CollectionContract')?.NavToken,
      rows: [
        ['合同名称', 'Name'],
        ...about,
        ['联系电话', 'ContactInfo'],
        ['是否为补充合同', 'IsSupplemented'],
        ['项目类型', 'ContractCategory'],
        ['专业类型', 'Professional'],
        ['对外业务类型', 'ExternalBusiness'],
        ['合同类型', 'ContractType'],
        ['合同金额', 'ContractAmount'],
        ...terms,
        ['合同送出', 'ContractSend'],
        ['合同收回', 'ContractRetake'],
        ['备注', ({ Remark }) => plainText(Remark)]
      ]
    }
  })

/**
 * All contracts of the organisation, with a button for adding one.
 */
export const contracts = contractArea(false)
/**
 * The list needs the contract's `ID` in the query, and the form needs `Parent_ID` and
 * `ParentName`.
 */
export const contractsBelow = contractArea(true)
