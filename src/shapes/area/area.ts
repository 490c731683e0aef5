/**
 * A record area: a list, a form and a detail page on one kind of record. Each area says what is its own;
 * what all have in common stands here, once.
 */
import { type Component, defineComponent, h } from 'vue'
import type { Crud } from '@/api/crud'
import type { Kind } from '@/approval/start/kinds'
import type { Entity, RecordOf } from '@/entities/entity'
import type { FormField, Values } from '@/forms/formList/fields'
import type { Slot } from '@/store/slots'
import type { Where } from '@/utils/where'
import type { StandardActions } from './actions'
import type { Place } from './place'
import RecordDetail from './RecordDetail.vue'
import RecordForm from './RecordForm.vue'
import RecordList from './RecordList.vue'

export type AnyRow = RecordOf<object>

/** A label and what stands beside it: a field, shown as its kind says, or a text made of the record. */
export type Row<R = AnyRow> = [label: string, from: (keyof R & string) | ((record: R) => string), options?: RowOptions]
interface RowOptions {
  /** The value is long, and stands under its label. */
  below?: boolean
  /** Draws the value where text isn't enough; takes `record`. */
  as?: Component
}

/** An entry of a detail's menu. */
export interface Action<R = AnyRow> {
  text: string
  danger?: boolean
  run(record: R, at: Place): unknown
}

export interface Tab {
  text: string
  where?: Where
}

/** What the fields of a form may depend on. A form is drawn anew when a value changes that its fields have read. */
export interface Filling<R, L> extends Place {
  values: Partial<R>
  editing: boolean
  /** What `load` has answered. */
  loaded: L
}

export interface Area<R = AnyRow, L = unknown> {
  entity: Entity<object>
  /** What a record is called: "旁站". */
  name: string
  api: Crud
  /** Where its list publishes the rows, for the pages above. */
  slot: Slot
  /** The folder of its pages, and the names of those that differ. */
  pages: { folder: string; form?: string; detail?: string }
  /** The field that names a record; `Name` unless told. */
  heading?: keyof R & string
  list: {
    title?: string | ((at: Place) => string)
    /** Draws what stands on a record's card; takes it as `record`. */
    card: Component
    size?: number
    order?: string
    where?(at: Place): Where
    /** What the server is told besides the filter and the page. */
    query?(): Record<string, string>
    /** Tabs over the list. Where the api counts, each shows how many records it holds. */
    tabs?: Tab[]
    /** Stands over the rows: a search, a month, totals. Takes the `rows`, and gives a further filter by `v-model`. */
    head?: Component
  }
  /** Asked before the form is drawn. */
  load?(at: Place): Promise<L>
  /** Its fields; what doesn't apply to the values is left out. Photos of a `photoField` are kept behind the attachments. */
  form?(filling: Filling<R, L>): (FormField | false | undefined)[]
  /** What the form's button says, where it isn't 添加 or 修改. */
  button?: string | ((editing: boolean) => string)
  /** Values of a new record. */
  initial?(at: Place): Partial<R>
  /** What the form of a record begins with, where that isn't the record as it is. */
  fill?(record: R, loaded: L): Partial<R> & Values
  /** What else changes when the user changes a value, by its code. */
  follow?: { [Code in keyof R]?: (values: Partial<R>) => void }
  /** Completes what is sent; throws nothing, since the form has been checked. */
  complete?(values: Partial<R> & Values, at: Place): Partial<R> & Values
  /** Said after a change, where the record's name isn't part of it. */
  edited?: string
  /** The title of a detail, where the record's kind isn't part of it. */
  detailTitle?: string
  /** What a detail shows of its record. One that names it here has no heading. */
  rows: Row<R>[]
  /** Stands under the rows of a detail; takes `record` and `at`. */
  more?: Component
  /** The record's table in the workflow, and what its approvers read first. */
  approval?: {
    table: string
    rows: Row<R>[]
    /** A tender is begun by naming one approver. */
    kind?: Kind
    /** Said of a record that hasn't been sent into one. */
    unsent?: string
  }
  /** Whether its files can be put into the project's documents. */
  archive?: boolean
  /** The detail's menu; all standard actions that the area has, unless told. */
  actions?(standard: StandardActions<R>): Action<R>[]
}

/** A record's own name. */
export const nameOf = ({ entity, heading }: Area, record: AnyRow): string => entity.show(record, (heading ?? 'Name') as 'ID')

export function recordArea<F, L = undefined>(
  entity: Entity<F>,
  described: Omit<Area<RecordOf<F>, L>, 'entity'>
): { area: Area; list: Component; form: Component; detail: Component } {
  const area = { entity, ...described } as unknown as Area
  const page = (shape: Component) => defineComponent(() => () => h(shape, { area }))
  return { area, list: page(RecordList), form: page(RecordForm), detail: page(RecordDetail) }
}
