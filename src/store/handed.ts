/**
 * Records that one page hands to the next, under keys that also the server's messages and older versions of the app know.
 * The next page reads its record once, when it opens; without one it asks the server by the ID in its query.
 */
import { persistedRef, type Stored } from '@/runtime/storage'

const keys = [
  // Projects of the business lines, as the office's list shows them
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
/** The record that was handed over last; with `id`, only that one. */
export function handed<T>(key: HandedKey, id?: string): T | undefined {
  const record = storedRecords[key].value as (T & { ID?: string }) | undefined
  return id && record?.ID !== id ? undefined : record
}
