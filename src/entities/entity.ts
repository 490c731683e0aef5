/**
 * Defines a record type: its name in URLs, and a codec for each field. The TypeScript type of its records is inferred, so a misspelt field
 * doesn't compile.
 */

import type { RawRecord } from './codec'
import { type Codec, dateTime, type Fields, files, flag, optional, person, readFields, text, type ValueOf, writeFields } from './codecs'
import { isSame } from './merge'
import { states } from './states'

/** Names of the approval states, by their codes. */
export const auditStates = ['未提交', '未审核', '审核中', '已审核', '不通过', '撤销'] as const

/** The fields that the server adds to every record. */
const common = {
  ID: text,
  /** Empty in records of the organisation. */
  ProjectInfo_ID: optional,
  CreatedTime: dateTime,
  CreatedUserInfo: person,
  AuditStatus: states(auditStates),
  IsArchive: flag,
  AnnexFile: files
}
type Common = typeof common

export interface Entity<F> {
  /** The record type's name in URLs. */
  readonly name: string
  readonly fields: F & Common
  read(raw: unknown): RecordOf<F>
  /** Reads the values of a form, in which an untouched field of any type contains an empty text. */
  fromForm(values: Record<string, unknown>): Partial<RecordOf<F>>
  /** Converts the fields of a record for a request. The server ignores fields that only it may set. */
  write(record: Partial<RecordOf<F>>): Record<string, unknown>
  /**
   * Returns a whole record to send: unchanged fields exactly as the server has sent them. Only for merged edits: see edit.ts.
   */
  edit(record: RecordOf<F>, values: Partial<RecordOf<F>>): Record<string, unknown>
  show(record: RecordOf<F>, field: keyof F | keyof Common): string
}

export type RecordOf<F> = { [K in keyof (F & Common)]: ValueOf<(F & Common)[K]> }

export function defineEntity<F extends Fields>(name: string, own: F): Entity<F> {
  const fields = { ...common, ...own }
  /** The server's original object for each record that was read. */
  const received = new WeakMap<object, RawRecord>()
  const codec = (key: PropertyKey) => (fields as Record<PropertyKey, Codec<unknown>>)[key]
  return {
    name,
    fields,
    read(raw) {
      const record = readFields(fields, raw)
      received.set(record, raw as RawRecord)
      return record as RecordOf<F>
    },
    fromForm(values) {
      const known = Object.fromEntries(Object.entries(fields).filter(([key]) => key in values))
      return readFields(known, values) as Partial<RecordOf<F>>
    },
    write: record => writeFields(fields, record),
    edit(record, values) {
      const known = record as RawRecord
      const changed = Object.fromEntries(Object.entries(values).filter(([key, value]) => !isSame(value, known[key])))
      const { Revision, ...unchanged } = received.get(record) ?? writeFields(fields, known)
      return { ...unchanged, ...writeFields(fields, changed) }
    },
    show: (record, field) => codec(field)?.show(record[field]) ?? ''
  }
}
