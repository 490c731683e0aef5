/**
 * A record area: the list, the form and the detail of one kind of record, from one description. It says what is the
 * kind's own; paging, saving once, messages, and every open page following each change come by themselves.
 *
 *   export const suppliers = recordArea(supplier, {
 *     name: '供应商',
 *     api: crud(getOrzSupplier, addOrzSupplier, putOrzSupplier, deleteOrzSupplier),
 *     pages: { folder: '/pagesOA/OrzContractIndex/ProducerManage', form: 'Add' },
 *     list: { card: [{ subject: 'Name', rows: [['供应商类别', 'SupplierType']] }] },
 *     form: () => [{ code: 'Name', label: '供应商名称' }, paragraph('Remark', '备注')],
 *     blocks: [{ rows: [['供应商名称', 'Name'], ['备注', 'Remark']] }]
 *   })
 *
 * Its pages are `export default suppliers.list`, `.form` and `.detail` at their routes. Whether the records are a
 * project's or the organisation's, and under which stage or parent they stand, is read from the addresses of the api.
 * What isn't told here is a component of the area's own, in `part`, `head` or a field; what would need an exception is
 * a page of its own, with `useRecords` and `useCurrentRecord`.
 */
import { type Component, defineComponent, h } from 'vue'
import type { Crud } from '@/api/crud'
import type { Kind } from '@/approval/start/kinds'
import type { Entity, RecordOf } from '@/entities/entity'
import type { FormConfig } from '@/forms/formList/config'
import type { FormEvents } from '@/forms/formList/context'
import type { FormField, FormValues } from '@/forms/formList/fields'
import type { photos } from '@/forms/watermark/photos'
import { defineSharedList, type SharedList } from '@/store/sharedLists'
import type { Where } from '@/utils/where'
import type { Block, DisplayField, UntypedRecord } from '../blocks/blocks'
import type { PageContext } from '../pageContext'
import AreaTabs from './AreaTabs.vue'
import type { StandardActions } from './actions'
import RecordDetail from './RecordDetail.vue'
import RecordForm from './RecordForm.vue'
import RecordList from './RecordList.vue'

export type AnyRow = RecordOf<object>

/** An entry of a detail's menu, or a button on a card. */
export interface Action<R = AnyRow> {
  text: string
  danger?: boolean
  /** False for a record that the action isn't meant for, or a user without the right: it is left out. */
  when?(record: R, at: PageContext): unknown
  /** Why the action can't be used now. A menu shows it dimmed, and this text when it is tapped. */
  refuse?(record: R, at: PageContext): string | false | undefined
  run(record: R, at: PageContext): unknown
}

export interface Tab {
  text: string
  where?: Where
}

/** The arguments of `form` and of other functions about it. Fields are asked for anew when a value changes that they have read. */
interface Filling<R, L> {
  at: PageContext
  values: Partial<R>
  editing: boolean
  /** The record that is changed, as it was. */
  record?: R
  /** The result of `load`. */
  loaded: L
}

export interface List<R> {
  title?: string | ((at: PageContext) => string)
  /** The blocks of a card, or a component for cards with controls of their own. */
  card: readonly Block<R>[] | Component<{ record: R; area: Area; at: PageContext }>
  /** A quiet card within the card for each of the records that the record holds. */
  inner?: {
    rows(record: R): readonly UntypedRecord[]
    card: readonly Block<UntypedRecord>[]
    /** Where it isn't the detail of a record of the same kind. */
    opens?(one: UntypedRecord, record: R, at: PageContext): unknown
  }
  /** Where a card leads, if not to the detail; false: nowhere. */
  opens?: false | ((record: R, at: PageContext) => unknown)
  /** On each card, beside what it opens. */
  buttons?(standard: StandardActions<R>): Action<R>[]

  /** The name of the button that adds a record, 添加 by default, and the reason why no record can be added now; false: never here. */
  add?: false | { text?: string; refuse?(at: PageContext): string | false | undefined }
  /** How many records are loaded at once. */
  size?: number
  order?: string
  where?(at: PageContext): Where
  /** Further query parameters. */
  query?(at: PageContext): Record<string, string | undefined>
  /** Tabs over the list. Where the api counts, each shows how many records it holds. */
  tabs?: Tab[]
  /**
   * Totals above the cards. `load` fetches them for the filter of the chosen tab, again after every change. A list that is loaded as a
   * whole (`size: Infinity`) can be summed up from its `rows` instead.
   */
  totals?: { load?(at: PageContext, where: Where): Promise<object>; blocks: readonly Block<UntypedRecord>[] }
  /** Stands over the cards: a search, a month. Takes `rows` and `at`, and gives a further filter by `v-model`. */
  head?: Component
  /** A heading over the cards, below the totals. */
  caption?: string
  /** Said where there are no records. */
  empty?: string
}

export interface Area<R = AnyRow, L = unknown, Own extends string = never> {
  entity: Entity<object>
  /** The name of the kind: "旁站". It stands in the titles of form and detail. */
  name: string
  api: Crud
  /** The list of the store in which the rows are published, where it has a name. */
  sharedList: SharedList
  /** The folder of its pages, and the names of those that it has; a detail is called "Detail" by default. */
  pages: { folder: string; form?: string; detail?: string }
  /** The field that names a record; `Name` by default. */
  heading?: keyof R & string
  /** None where there is only one record: `api.find` finds it. */
  list?: List<R>

  /** Loaded before the form is drawn. For a list that it can do without, ask quietly and catch the failure: its field then offers nothing. */
  load?(at: PageContext): Promise<L>
  /** Its fields; what doesn't apply to the values is left out. Photos of a `photoField` are kept behind the attachments. */
  form?(filling: Filling<R, L>): (FormField<(keyof R & string) | NoInfer<Own> | typeof photos> | false | undefined)[]
  /** The codes of form fields that the record doesn't have: `complete` turns their values into fields of the record. */
  formOnly?: readonly Own[]
  /** Values of a new record. */
  initial?(at: PageContext, loaded: L): Partial<R & Record<NoInfer<Own>, unknown>>
  /** Initial values of the form of an existing record, where they differ from it. */
  fill?(record: R, loaded: L): Partial<R & Record<NoInfer<Own>, unknown>>
  /** Updates other values when the user changes one, by its code. */
  follow?: { [Code in keyof R]?: (values: Partial<R>, loaded: L) => void }
  /** Handlers for other events of the form. */
  on?(filling: Filling<R, L>): { [E in keyof FormEvents]?: (...carried: FormEvents[E]) => unknown }
  config?: Partial<FormConfig>
  /** Fields of the record that the form sets without a field of their own. */
  besides?: (keyof R & string)[]
  /** After the form's own check: a text says what is wrong with the values, `true` that the user was asked and declined. */
  refuse?(filling: Filling<R, L>): string | boolean | undefined | Promise<string | boolean | undefined>
  /** Completes what is sent. */
  complete?(values: Partial<R> & FormValues, filling: Filling<R, L>): Partial<R> & FormValues
  /** Where the form isn't titled by what a record is called. */
  formTitle?: string | ((editing: boolean, at: PageContext) => string)
  /** The text of the form's button, where it isn't 添加 or 修改. */
  button?: string | ((editing: boolean) => string)
  /** Said after a change, where the record's name isn't part of it. */
  edited?: string
  /** How many pages are left when a record was saved; 2 goes past the detail. One by default. */
  back?: { added?: number | ((at: PageContext) => number); edited?: number }

  /**
   * The blocks of the detail. The record's name comes first and its attachments last, where no block has them. In an area with
   * `approval`, its state stands beside the name, here and on cards, where the first block has no other state.
   */
  blocks: readonly Block<R>[]
  /** Stands under the blocks, where more has to be asked for; takes `record` and `at`. */
  more?: Component
  /** The question before a record is deleted, where it isn't the usual one. */
  removal?: { caption?: string; title: string }
  /** Said after that, where the shorter list doesn't say enough. */
  removed?: string
  /** The title of a detail, where the record's kind isn't part of it. */
  detailTitle?: string | ((at: PageContext) => string)
  /** The name of the button that opens the detail's menu, 更多 by default. With a name, a single action has a menu, too. */
  menu?: string
  /** The detail's menu; by default all standard actions that the area has. */
  actions?(standard: StandardActions<R>): Action<R>[]
  /** The step that is due, as a button at the bottom: the first of them that can be used. By default it is 发起审批. */
  next?(standard: StandardActions<R>): Action<R>[]

  approval?: {
    /** The record's table in the workflow. */
    table: string
    /** The rows for its approvers. */
    rows: readonly DisplayField<R>[]
    /** The title of the approval, where it isn't the record's name. */
    title?: string
    /** "office" for the organisation's records, else "project". A tender is begun by naming one approver. */
    kind?: Kind
    /** The menu entry whose ways are offered, where it isn't the one that opened the page. */
    token?(): string | undefined
    /** The record can't be edited while its approval is pending, or "final": nor after it. It is never deleted meanwhile. */
    fixed?: true | 'final'
  }
  /** Whether its files can be put into the project's documents. */
  archive?: boolean
}

/** A record's own name. */
export const nameOf = ({ entity, heading }: Area, record: AnyRow): string => entity.show(record, (heading ?? 'Name') as 'ID')

type Described<R, L, Own extends string> = Omit<Area<R, L, Own>, 'entity' | 'sharedList'> & { sharedList?: SharedList }

export function defineRecordArea<F, L = undefined, const Own extends string = never>(
  entity: Entity<F>,
  described: Described<RecordOf<F>, L, Own>
): { area: Area; list: Component; form: Component; detail: Component } {
  const area = {
    entity,
    sharedList: defineSharedList('areas', `SET_${described.pages.folder}`, described.pages.folder),
    ...described
  } as unknown as Area
  const page = (shape: Component) => defineComponent(() => () => h(shape, { area }))
  return { area, list: page(RecordList), form: page(RecordForm), detail: page(RecordDetail) }
}

/** The lists of several areas behind the tabs of one page. What is added is of the chosen tab's kind. */
export const areaTabs = (title: string, tabs: readonly (readonly [text: string, described: { area: Area }])[]): Component =>
  defineComponent(() => () => h(AreaTabs, { title, tabs: tabs.map(([text, { area }]) => ({ text, area })) }))
