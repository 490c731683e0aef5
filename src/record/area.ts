/**
 * A record area: a list, a form and a detail page on one kind of record. Each area says what is its own;
 * what all have in common stands here, once.
 */
import { type Component, defineComponent, h } from 'vue'
import type { Crud } from '@/api/crud'
import type { FormField } from '@/components/formList/fields'
import type { Entity, RecordOf } from '@/entities/entity'
import type { SlotName } from '@/store/slots'
import type { Where } from '@/utils/where'
import type { Place } from './place'
import RecordDetail from './RecordDetail.vue'
import RecordForm from './RecordForm.vue'
import RecordList from './RecordList.vue'

export type AnyRow = RecordOf<object>

/** A label and what stands beside it: a field, shown as its kind says, or a text made of the record. */
export type Row<R = AnyRow> = [label: string, from: (keyof R & string) | ((record: R) => string), options?: { below?: boolean }]

/** An entry of a detail's menu. */
export interface Action<R = AnyRow> {
  text: string
  danger?: boolean
  /** Says why it can't be done now. */
  refuse?(record: R): string | undefined
  run(record: R, at: Place): unknown
}

export interface Area<R = AnyRow> {
  entity: Entity<object>
  /** What a record is called: "旁站". */
  name: string
  api: Crud
  slot: SlotName & `SET_${string}`
  /** The folder of its pages, and the names of those that differ. */
  pages: { folder: string; form: string; detail?: string }
  /** The field that names a record. */
  heading?: Exclude<keyof R, symbol | number>
  list: {
    title?: string
    /** Draws a record; takes it as `record`. */
    card: Component
    size?: number
    order?: string
    where?(at: Place): Where
  }
  /** Fields of the form; what the server has to tell first may be awaited. */
  form(at: Place): FormField[] | Promise<FormField[]>
  /** Values of a new record. */
  initial?(at: Place): Partial<R>
  rows: Row<R>[]
  /** The record's table in the workflow, and what its approvers read first. */
  approval?: { table: string; rows: Row<R>[] }
  /** Whether its files can be put into the project's documents. */
  archive?: boolean
  actions?: Action<R>[]
}

/** A record's own name. */
export const nameOf = ({ entity, heading }: Area, record: AnyRow): string => entity.show(record, (heading ?? 'Name') as 'ID')

export function recordArea<F>(
  entity: Entity<F>,
  described: Omit<Area<RecordOf<F>>, 'entity'>
): { list: Component; form: Component; detail: Component } {
  const area = { entity, ...described } as unknown as Area
  const page = (shape: Component) => defineComponent(() => () => h(shape, { area }))
  return { list: page(RecordList), form: page(RecordForm), detail: page(RecordDetail) }
}
