/** How records of one kind stand in a list: what each line says, and what it opens to. */
import type { Component } from 'vue'
import type { AnyRecord } from '@/api/endpoint'
import { dateTime, person, text } from '@/entities/codecs'
import type { DisplayField } from '@/shapes/blocks/blocks'
import Files from './Files.vue'

export interface Lines<R> {
  title(record: R): string
  /** At the right: kind or state. */
  mark?(record: R): string
  /** The rows that aren't in the line already. */
  facts: readonly DisplayField<R>[]
}

export const textOf = (field: string) => (record: AnyRecord) => text.read(record[field])

/** What a record is called, whichever of the two fields its kind has. */
export const captionOf = ({ Title, Name }: AnyRecord): string => text.read(Title || Name)

/** Rows of many kinds. */
export const creator: DisplayField<AnyRecord> = ['创建人', 'CreatedUserInfo', person]
export const created: DisplayField<AnyRecord> = ['创建时间', 'CreatedTime', dateTime]
export const files: DisplayField<AnyRecord> = ['附件', 'AnnexFile', Files as Component]
