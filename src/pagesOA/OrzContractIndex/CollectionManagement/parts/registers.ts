/** Receivables, invoices and receipts of the organisation, each from three business lines. */
import type { AnyRecord, Flags, Listed, ListQuery } from '@/api/endpoint'
import {
  getBidProjectCollectionCollect,
  getBidProjectCollectionInvoice,
  getBidProjectCollectionReceivable,
  getCostProjectCollectionInvoice,
  getCostProjectCollectionReceivable,
  getOrzCostEditingProjectCollect,
  getOrzCostEditingProjectInvoice,
  getOrzCostEditingProjectReceivable,
  getOrzReportCostProjectCollection
} from '@/api/OrzContractIndex'
import { officeEntry } from '@/components/frame/organisation'
import { parseList } from '@/entities/json'
import { openPage } from '@/runtime/stack'
import type { PageContext } from '@/shapes/pageContext'
import { loadRecord } from '@/shapes/sheet/record'
import type { Cards } from '@/shapes/sheet/sheet'
import { handOver } from '@/store/handed'
import { combineFilters, guid, where } from '@/utils/where'

/**
 * The position of a name is the number of its business line throughout: it selects the entry in
 * `lists` and travels to the detail as `current`. A new line has to take the same position in each
 * register.
 */
const lineNames = ['造价咨询', '全过程造价编审', '招标代理']

/**
 * One signature for the endpoints of all lines, so that `fetchRegister` can call them by position.
 */
type FetchList = (query: { OrzID: string } & ListQuery & Flags) => Promise<Listed<AnyRecord>>

interface Register {
  /** Its menu entry in OA mode. */
  entry: string
  /**
   * The last part of the detail page's path, which `opens` appends to the folder.
   */
  detail: string
  /** In the order of `lineNames`. */
  lists: readonly FetchList[]
}

/**
 * Adds its condition to the caller's filter instead of replacing it, so searching and looking up
 * by ID are limited in the same way.
 */
const currentCost: FetchList = ({ where: filter, ...query }) =>
  getOrzReportCostProjectCollection({ ...query, where: combineFilters(filter, where`IsOldProjet=${false}`) })

/**
 * `satisfies` checks each register but keeps the exact keys, so a misspelt `registers.project`
 * fails to compile.
 */
export const registers = {
  projects: {
    entry: 'ProjectCollection',
    detail: 'CollectionDetail',
    lists: [currentCost, getOrzCostEditingProjectCollect, getBidProjectCollectionCollect]
  },
  invoices: {
    entry: 'InvoiceRegister',
    detail: 'InvoiceDetail',
    lists: [getCostProjectCollectionInvoice, getOrzCostEditingProjectInvoice, getBidProjectCollectionInvoice]
  },
  receipts: {
    entry: 'CollectionRegister',
    detail: 'ReceivableDetail',
    lists: [getCostProjectCollectionReceivable, getOrzCostEditingProjectReceivable, getBidProjectCollectionReceivable]
  }
} satisfies Record<string, Register>

/**
 * Serves both the paged list and the lookup of one record, which differ only in `query`.
 */
async function fetchRegister(
  { entry, lists }: Register,
  line: number,
  { organisation: OrzID }: PageContext,
  query: ListQuery
): Promise<Listed<AnyRecord>> {
  // The request carries the ID of the menu entry, so this has to be awaited first. Without an
  // entry it is undefined, and the request is still made.
  const WorkNav_ID = (await officeEntry(entry))?.ID
  // The filter that matches everything comes before the spread, so one in `query` replaces it. A
  // line without an endpoint, such as -1 or NaN, gives an empty list.
  return (await lists[line]?.({ OrzID, WorkNav_ID, where: where`1=1`, ...query })) ?? []
}

/** A tab of the list: its business lines, and the page of a record. */
export const listOf = (register: Register): Pick<Cards<AnyRecord>, 'size' | 'choices' | 'load' | 'opens'> => ({
  size: 20,
  choices: lineNames,
  // The chosen tab arrives as its name: "招标代理" is at 2 and so calls the third endpoint.
  load: (at, page, line) => fetchRegister(register, lineNames.indexOf(line), at, page),
  opens(record, _, line) {
    // Handed over before the page opens, under the same key that `ofRegister` gives to
    // `loadRecord`.
    handOver('Collection', record)
    openPage(`/pagesOA/OrzContractIndex/CollectionManagement/${register.detail}`, { Item_ID: record.ID, current: lineNames.indexOf(line) })
  }
})

/** The record of a detail. */
export const ofRegister = (register: Register): ((at: PageContext) => Promise<AnyRecord | undefined>) =>
  loadRecord('Collection', at => fetchRegister(register, Number(at.query.current), at, { where: where`ID=${guid(at.query.Item_ID)}` }))

/**
 * Empty parts are dropped with their slash: "P7" and "Bridge" give "P7/Bridge", and a project
 * without a code gives "Bridge".
 */
export const codeAndName = ({ ProjectCode, Name }: AnyRecord): string => [ProjectCode, Name].filter(Boolean).join('/')

/** The projects of an invoice or a receipt, newest first. */
export const linkedProjects = ({ ProjectList }: AnyRecord, name: (project: AnyRecord) => unknown): string =>
  parseList<AnyRecord>(ProjectList).toReversed().map(name).join('\n')
