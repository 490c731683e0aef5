/**
 * Handover records, which one page passes to the next. Messages of the server and older versions of the app use the same keys. A page
 * reads its record once, when it opens; if there is none, it fetches the record by the ID in its query.
 */
import { persistedRef, type Stored } from '@/runtime/storage'

const keys = [
  // Projects of the business lines, from the office's list
  'ZbProjectInfos',
  'TbProjectInfos',
  'TzProjectInfos',
  'JlProjectInfos',
  'ProcessCost',
  'ProgressInfos',
  // Records, from a list to their detail
  'PerformanceDatas1',
  'BidProjectPerformance',
  'DocumentSettlementFee',
  'DepositReleased',
  'Collection',
  'LaborFeeSummaryFilter',
  'EnquiryManage',
  'NotificationDetail',
  'QuantityWorkTaskList',
  'OAhtmlContent',
  // Files, from a record to the viewer
  'ViewedFiles'
] as const
export type HandedKey = (typeof keys)[number]

const storedRecords = Object.fromEntries(keys.map(key => [key, persistedRef<unknown>(key, undefined)])) as Record<
  HandedKey,
  Stored<unknown>
>

export const handOver = (key: HandedKey, record: unknown): void => {
  storedRecords[key].value = record
}
/** Returns the last record under this key, or `undefined` if `id` is given and the record has another ID. */
export function handed<T>(key: HandedKey, id?: string): T | undefined {
  const record = storedRecords[key].value as (T & { ID?: string }) | undefined
  return id && record?.ID !== id ? undefined : record
}
