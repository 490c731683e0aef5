/*
 * Defines how the organisation's contracts are listed, shown, filled in and approved, once for the
 * contracts themselves and once for those below a given contract. Both come from `contractArea`,
 * and the page modules take `list` and `form` from the results. The state of a contract is a name
 * in the form but a position in the organisation's settings when stored, so `fill` and `complete`
 * have to stay each other's inverse. The business lines likewise gain names in `find` and lose
 * them in `edit`.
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
import { approvalStates } from '@/entities/approvalStates'
import { businessContract, businessContractSummary } from '@/entities/businessContract'
import { keys, money } from '@/entities/codecs'
import { openPage } from '@/runtime/stack'
import { defineRecordArea } from '@/shapes/area/area'
import { type Block, hideIfEmpty, type UntypedRecord } from '@/shapes/blocks/blocks'
import { combineFilters } from '@/utils/where'
import { blocks, folder, statuses, statusOf } from './parts/facts'
import { approvedFields, contractFields } from './parts/fields'

const api = crud(OrzBusinessContract, addOrzBusinessContract, putOrzBusinessContract, deleteOrzBusinessContract)
/**
 * Adds the names of the business lines, since the server returns only their codes. If they can't be loaded, the contract is shown without
 * them.
 */
const find: Crud['find'] = async ({ organisation }, ID) => {
  // Both requests run at once. The catch belongs to the names alone, so a failure to load the
  // contract itself still rejects.
  const [contract, names] = await Promise.all([
    OrzBusinessContractDetail({ OrzID: organisation, ID }),
    getProjectType({}, { quiet: true }).catch((): Record<string, string> => ({}))
  ])
  // With the names { A: 'Road' }, the codes A and B become the options A "Road" and B with an
  // empty name, so no code is lost.
  const codes = keys.read(contract.ContractCategory)
  return { ...contract, ContractCategory: codes.map(({ valueCode }) => ({ valueCode, valueName: names[valueCode] ?? '' })) }
}
/** Sends the codes of the business lines without the names that `find` has added. */
const edit: Crud['edit'] = (at, id, contract: { ContractCategory?: unknown }) => {
  // The new value follows the spread, so that it replaces the one with names.
  const { ContractCategory: codes } = businessContract.fields
  return api.edit(at, id, { ...contract, ContractCategory: codes.write(codes.read(contract.ContractCategory)) })
}

const card: Block<UntypedRecord>[] = [
  {
    subject: 'Name',
    state: ['AuditStatus', businessContract.fields.AuditStatus],
    rows: [hideIfEmpty('合同编号', 'ContractCode'), hideIfEmpty('合同金额(元)', 'ContractAmount', money())]
  }
]

/** The organisation's contracts. `below` is a contract with its child contracts, and the form for a new one. */
const contractArea = (below: boolean) =>
  defineRecordArea(businessContract, {
    name: '',
    api: {
      ...api,
      find,
      edit,
      ...(below && { list: async at => [await OrzBusinessContractDetail({ OrzID: at.organisation, ...(at.query as { ID: string }) })] })
    },
    pages: { folder, form: below ? 'AddChildContract' : 'AddContract' },
    list: {
      title: '合同管理',
      add: !below && { text: '添加' },
      size: 20,
      totals: {
        // The totals are fields of the list's own answer, so one row is enough. No filter of the
        // list is passed on.
        load: ({ organisation }) => OrzBusinessContract({ OrzID: organisation, where: combineFilters(), take: 1, skip: 0 }),
        blocks: [
          {
            // The totals are those of the organisation, even above a single contract.
            ...(below && { title: '全部合同' }),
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
        rows: ({ Children }) => Children,
        card: [
          ...card,
          {
            // A child with children of its own links to the same kind of list one level down.
            // `list` there reads this `ID` from the query.
            when: ({ HasChidren }) => HasChidren,
            rows: [['子合同', () => '查看', undefined, { go: ({ ID }) => openPage(`${folder}/ChildContract`, { ID }) }]]
          }
        ]
      },
      empty: '暂无相关数据'
    },

    // Turns the map of codes to names into options: { A: 'Road' } gives one option with the code A
    // and the name "Road". `form` receives them as `loaded`.
    load: async () => Object.entries(await getProjectType()).map(([valueCode, valueName]) => ({ valueCode, valueName })),
    // `record` is missing for a new contract. An existing child is recognised by its `ParentName`,
    // so its amount may be negative in the form of `contracts` too.
    form: ({ values, loaded, record }) => {
      // A sub-contract can make its contract cheaper.
      const fields = contractFields(values, loaded, below || Boolean(record?.ParentName))
      return [
        below && { code: 'ParentName', label: '父级合同', disabled: true, required: false },
        ...(record?.AuditStatus === approvalStates.agreed ? approvedFields(fields) : fields)
      ]
    },
    // The fields about copies are kept while they are switched off.
    besides: ['ContractSendCount', 'SendDate', 'SendUserName', 'ContractRetakeCount', 'RetakeDate', 'RetakeUserName'],
    formOnly: ['Status'],
    // The name comes from the query that the action for adding a child has set.
    initial: ({ query }) => ({ ParentName: query.ParentName }),
    fill: contract => ({ Status: statusOf(contract) }),
    // Later spreads win here. With the states A, B, B, choosing B sends 2, and a new contract
    // without a state sends 0. If the name is still the one the record had, its number is sent
    // back as it was, so a stored 1 stays 1 although the last B is at 2.
    complete({ Status, ...values }, { at, record }) {
      return {
        ...values,
        ...(below && { Parent_ID: at.query.Parent_ID, ParentName: at.query.ParentName }),
        ContractStatus: Math.max(0, statuses().lastIndexOf(String(Status))),
        // The organisation may have removed the contract's state from its settings.
        ...(record && Status === statusOf(record) && { ContractStatus: record.ContractStatus })
      }
    },
    button: '确定',
    back: { added: below ? 2 : 1, edited: 2 },

    blocks,
    menu: '其他',
    // `refuse` gives false for a contract without children, and otherwise the message that tells
    // the user to delete those first.
    actions: ({ edit, start, remove }) => [
      {
        text: '添加子合同',
        duringApproval: true,
        // `initial` and `complete` read these two keys back from the query, so they must be
        // renamed together.
        run: ({ ID, Name }) => openPage(`${folder}/AddChildContract`, { Parent_ID: ID, ParentName: Name })
      },
      edit,
      ...start,
      { ...remove, refuse: ({ Children }) => Children.length > 0 && '请先删除该合同下的子合同' }
    ],
    approval: {
      table: 'OrzBusinessContracts',
      rows: businessContractSummary
    }
  })

export const contracts = contractArea(false)
export const contractsBelow = contractArea(true)
