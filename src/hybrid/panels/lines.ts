/** How the records of one type are displayed in a list: the text of their rows, and the details when a row is expanded. */
import type { Component } from 'vue'
import type { AnyRecord } from '@/api/endpoint'
import { dateTime, person, text } from '@/entities/codecs'
import type { DisplayField } from '@/shapes/blocks/blocks'
import Files from './Files.vue'

export interface Lines<R> {
  title(record: R): string
  /** Type or state, at the right end of the row */
  mark?(record: R): string
  /** The details that the row doesn't show yet */
  facts: readonly DisplayField<R>[]
}

export const textOf = (field: string) => (record: AnyRecord) => text.read(record[field])

/** Returns the title of a record, which is in one of two fields. */
export const captionOf = ({ Title, Name }: AnyRecord): string => text.read(Title || Name)

/** Display fields that many types share */
export const creator: DisplayField<AnyRecord> = ['创建人', 'CreatedUserInfo', person]
export const created: DisplayField<AnyRecord> = ['创建时间', 'CreatedTime', dateTime]
export const files: DisplayField<AnyRecord> = ['附件', 'AnnexFile', Files as Component]
