/** Pass rates by up to three fields of the measurements. */
import { parseList, parseRecord } from '@/entities/json'
import { persistedRef } from '@/runtime/storage'

export const groupFields = { ConstructionPhase: '实测阶段', CheckSize: '检查部位', SubcontractUnit: '分包单位作业班组' }
/** The names of the selected fields, joined by commas. Stored while the report is open. */
export const actualCondition = persistedRef('actualCondition', '')

interface Group {
  Key: string
  Value: unknown
}
interface Row {
  /** The values of the group, in the order of the fields. */
  keys: string[]
  name: string
  values: Record<string, unknown>
}
/** Flattens nested groups into one list. The rows of a group stay together. */
export function rowsOf(groups: readonly Group[], depth: number, keys: string[] = []): Row[] {
  return groups.flatMap(({ Key, Value }) =>
    depth ? rowsOf(parseList(Value), depth - 1, [...keys, Key]) : [{ keys, name: Key, values: parseRecord(Value) ?? {} }]
  )
}
