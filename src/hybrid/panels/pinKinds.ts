/** The types of records that are pinned to the model: how to load them, and how they are displayed. */
import type { AnyRecord } from '@/api/endpoint'
import { getBids, getPinned } from '@/api/ModelViewer'
import { contractCapitals } from '@/common/capitals'
import { changeThreeMoney } from '@/common/money'
import { PaymentType } from '@/common/status'
import { day, days, money } from '@/entities/codecs'
import { parseList } from '@/entities/json'
import { toNumber } from '@/entities/numbers'
import { BidStatus, contractSum } from '@/entities/tender'
import type { DisplayField } from '@/shapes/blocks/blocks'
import { between, combineFilters, type Where, where } from '@/utils/where'
import { created, creator, files, type Lines, textOf } from './lines'
import { elementsOf } from './pinned'

/**
 * What a kind's `load` adds to its request. `toPinQuery` sets `take` to 30 only without dates; a
 * date range is limited by its dates alone.
 */
export interface PinQuery {
  where: Where
  take?: number
}
/**
 * Tests the same field that `elementsOf` parses, since a record without elements could not be
 * given a pin or a colour.
 */
export const onElements = where`RelationComponent!=${null}`
/** Returns a query for the newest records with linked elements, or for those that were created between two dates. */
export const toPinQuery = (days?: readonly [from: string, to: string], linked = onElements): PinQuery =>
  days ? { where: combineFilters(linked, between('CreatedTime', ...days)) } : { where: linked, take: 30 }

/**
 * One kind of record. The chosen entry of `types` goes to both `load` and `lines`, so a kind can
 * vary its request and its labels by it. Kinds without options ignore that argument.
 */
export interface PinKind {
  /** The filter options of the list. The first one is selected at first. */
  types: readonly string[]
  /**
   * Starts from the query of `toPinQuery`. A kind may narrow its filter or override its limit, but
   * should combine filters rather than replace them, or the restriction to linked elements or
   * dates is lost.
   */
  load(ProjectID: string, query: PinQuery, type: string): Promise<readonly AnyRecord[]>
  lines(type: string): Lines<AnyRecord>
}

/** Newest first */
const order = 'CreatedTime desc'
/**
 * Makes a loader for one list of the server. The query is spread last, so its fields win over the
 * defaults here. The loader takes no type, so kinds without options can use it directly as their
 * `load`.
 */
const listOf =
  (list: string) =>
  (ProjectID: string, query: PinQuery): Promise<readonly AnyRecord[]> =>
    getPinned({ ProjectID, list, isRelation: 1, order, ...query })

/**
 * The keys are also the filter options of 合同, in this order, and become the prefix of the labels
 * in `contractLines`. The first entry is the fallback of `contractList`.
 */
const contractLists = { 合同: 'ProjectContract', 变更: 'ProjectAlteration', 补充协议: 'ProjectContractAgreement' }
/** Returns the name of the server's list for contracts, changes or supplementary agreements. */
export const contractList = (type: string): string => contractLists[type as keyof typeof contractLists] ?? contractLists.合同

/** Returns the amount of a contract, change or supplementary agreement. */
const amountOf = (record: AnyRecord): number | undefined =>
  toNumber(record.ConfirmMoney ?? record.AgreementAmount ?? record.ContractSignedMoney)
/**
 * Shows the warning amount as a share of the contract's amount: 80000 of 100000 gives 80.00%. A
 * missing or zero amount gives an empty text, which also avoids a division by zero.
 */
const warningOf = (record: AnyRecord): string => {
  const amount = amountOf(record)
  return amount && record.EarlyWarning ? `${((Number(record.EarlyWarning) / amount) * 100).toFixed(2)}%` : ''
}

/**
 * Added by `contractLines` for 合同 only, not for changes or supplementary agreements.
 */
const signed: DisplayField<AnyRecord> = ['签订时间', 'SignDate', day]
/**
 * One layout serves three lists whose records name the same thing differently, so the facts take
 * the first field that is set. The type is put before the labels, for example 变更编号 for a change.
 */
const contractLines = (type: string): Lines<AnyRecord> => ({
  title: textOf('Name'),
  mark: record => changeThreeMoney(amountOf(record)),
  facts: [
    [`${type}编号`, 'NO'],
    [`${type}类型`, record => record.ContractType ?? record.AlterationType ?? record.AgreementType],
    [`${type}简称`, 'Abbreviation'],
    ['承包方', ({ ContractorName, PartyBName }) => ContractorName ?? PartyBName],
    ...(type === '合同' ? [signed] : []),
    [`${type}金额`, amountOf, money()],
    ['支付比例', ({ PayProportion }) => (PayProportion == null ? '' : `${PayProportion}%`)],
    ['预警线', warningOf],
    ['大写金额', record => contractCapitals(amountOf(record), '')],
    ['支付类型', record => PaymentType[Number(record.PaymentType ?? -1)]]
  ]
})

/**
 * `satisfies` checks each entry but keeps the exact keys, from which `PinKindName` is derived. A
 * new entry therefore extends that type and `isPinKind` by itself.
 */
export const pinKinds = {
  招标规划: {
    types: [],
    // Bids have their own request, which wraps the records in `List`. That is why `listOf` isn't
    // used and the order and relation flag are repeated.
    load: async (ProjectID, query) => (await getBids({ ProjectID, isRelation: 1, order, ...query })).List,
    lines: () => ({
      title: textOf('Title'),
      // A missing status counts as 0, and a number without an entry in `BidStatus` leaves the mark
      // empty.
      mark: record => BidStatus[Number(record.BidStatus ?? 0)] ?? '',
      facts: [
        ['招标范围', 'BidRange'],
        ['计划时间', 'PlanBeginDateTime', days('PlanEndDateTime')],
        ['实际时间', 'ActualStartDateTime', days('ActualEndDateTime')],
        [
          '中标合同名称',
          ({ ProjectContractsInfo }) =>
            parseList<{ Name: string }>(ProjectContractsInfo)
              .map(({ Name }) => `《${Name}》`)
              .join('')
        ],
        ['中标合同金额', contractSum, money()],
        ['招标方式', 'BidMethod'],
        files
      ]
    })
  },
  质量安全问题: {
    types: ['全部', '质量', '安全'],
    // No limit, because the oldest open issues matter most.
    load: (project, query, type) =>
      listOf('ProjectQS')(project, {
        ...query,
        take: undefined,
        where: combineFilters(query.where, type !== '全部' && where`QSType=${type}`)
      }),
    lines: () => ({
      title: textOf('Title'),
      mark: textOf('QSType'),
      facts: [['描述', 'Description'], files]
    })
  },
  合同: {
    types: Object.keys(contractLists),
    // An unknown type loads contracts, because `contractList` falls back to them. The comparison
    // below uses the resolved list, so the extra filter applies in that case too.
    load: (project, query, type) => {
      const list = contractList(type)
      // The list of contracts also contains changes and agreements, which have their own lists.
      const isContract = list === contractLists.合同 && where`DataType=${0}`
      return listOf(list)(project, { ...query, where: combineFilters(query.where, isContract) })
    },
    lines: contractLines
  },
  签证单: {
    types: [],
    load: listOf('ProjectForm'),
    lines: () => ({
      title: textOf('Name'),
      facts: [creator, ['归档状态', ({ IsRecipient }) => (IsRecipient ? '未归档' : '已归档')], created, files]
    })
  },
  自建二维码: {
    types: [],
    load: listOf('QRCodeCustom'),
    // The model's name comes from the first linked element only, even if the others belong to
    // other models.
    lines: () => ({
      title: textOf('Name'),
      mark: textOf('Major'),
      facts: [
        creator,
        created,
        ['专业', 'Major'],
        ['类型', 'Category'],
        ['备注', 'Remark'],
        ['模型名称', record => elementsOf(record)[0]?.ModelName],
        files
      ]
    })
  }
} satisfies Record<string, PinKind>

export type PinKindName = keyof typeof pinKinds
/**
 * Narrows a plain string so that it can index `pinKinds`. A missing name is treated as an empty
 * one, which is no key.
 */
export const isPinKind = (name = ''): name is PinKindName => name in pinKinds
