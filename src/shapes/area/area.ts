/**
 * A record area is the list, the form and the detail of one record type. Its description only contains what is specific to the type.
 * Pagination, saving, messages, and updates of open pages after a change are the same for all areas. docs/pages.md adds one in steps.
 *
 *   export const suppliers = defineRecordArea(supplier, {
 *     name: '供应商',
 *     api: crud(getOrzSupplier, addOrzSupplier, putOrzSupplier, deleteOrzSupplier),
 *     pages: { folder: '/pagesOA/OrzContractIndex/ProducerManage', form: 'Add' },
 *     list: { card: [{ subject: 'Name', rows: [['供应商类别', 'SupplierType']] }] },
 *     form: () => [{ code: 'Name', label: '供应商名称' }, paragraph('Remark', '备注')],
 *     blocks: [{ rows: [['供应商名称', 'Name'], ['备注', 'Remark']] }]
 *   })
 *
 * Its pages are `export default suppliers.list`, `.form` and `.detail`. The URLs of `api` decide whether the records belong to a project
 * or to the organisation, and whether they have a stage or a parent record. For anything else, use a component in `part`, `head` or a
 * form field, or a page of its own with `useRecords` and `useCurrentRecord`.
 */
import { type Component, defineComponent, h } from 'vue'
import type { Crud } from '@/api/crud'
import type { Kind } from '@/approval/start/kinds'
import type { Entity, RecordOf } from '@/entities/entity'
import type { SummaryField } from '@/entities/summary'
import type { FormConfig } from '@/forms/formList/config'
import type { FormEvents } from '@/forms/formList/context'
import type { FormField, FormValues } from '@/forms/formList/fields'
import type { photos } from '@/forms/watermark/photos'
import { defineSharedList, type SharedList } from '@/store/sharedLists'
import type { Where } from '@/utils/where'
import type { Block, UntypedRecord } from '../blocks/blocks'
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
  /** Only opens the next page. Its button isn't filled, because it doesn't complete anything. */
  link?: boolean
  /**
   * Also possible while the approval of the record is pending, because it changes nothing that the approvers decide about. Links always
   * are. All other actions are dimmed then.
   */
  duringApproval?: boolean
  /** Hides the action if it returns a falsy value: the action doesn't apply to the record, or the user lacks the permission. */
  when?(record: R, at: PageContext): unknown
  /** The reason why the action can't be used now. It is dimmed; menus show the reason below its name, buttons when they are tapped. */
  refuse?(record: R, at: PageContext): string | false | undefined
  run(record: R, at: PageContext): unknown
}

export interface Tab {
  text: string
  where?: Where
}

/** Arguments of `form` and the other form callbacks. `form` is reactive: it runs again when a value that it has read changes. */
interface Filling<R, L> {
  at: PageContext
  values: Partial<R>
  editing: boolean
  /** The edited record before the changes. */
  record?: R
  /** The result of `load`. */
  loaded: L
}

type ListParameters = Record<string, string | undefined>

export interface List<R> {
  title?: string | ((at: PageContext) => string)
  /** The blocks of a card, or a component in `part` for cards with controls of their own. */
  card: readonly Block<R>[] | { part: Component<{ record: R; area: Area; at: PageContext }> }
  /** Nested records, each as a card within the card. */
  inner?: {
    rows(record: R): readonly UntypedRecord[]
    card: readonly Block<UntypedRecord>[]
    /** What a tap on a nested record opens, if not its detail. */
    opens?(one: UntypedRecord, record: R, at: PageContext): unknown
  }
  /** What a tap on a card opens, if not the detail; `false` for nothing. */
  opens?: false | ((record: R, at: PageContext) => unknown)
  /** Buttons on each card. */
  buttons?(standard: StandardActions<R>): Action<R>[]

  /** The text of the button that adds a record (添加 by default), and the reason why none can be added now. `false` for no button. */
  add?: false | { text?: string; refuse?(at: PageContext): string | false | undefined }
  /** How many records are loaded at once. */
  size?: number
  order?: string
  where?(at: PageContext): Where
  /** Further query parameters. */
  query?(at: PageContext): ListParameters | Promise<ListParameters>
  /** Tabs above the list. Each shows the number of its records if `api` has `count`. */
  tabs?: Tab[]
  /**
   * Totals above the cards. `load` fetches them for the filter of the chosen tab, again after every change. A list that is loaded as a
   * whole (`size: Infinity`) can be summed up from its `rows` instead.
   */
  totals?: { load?(at: PageContext, where: Where): Promise<object>; blocks: readonly Block<UntypedRecord>[] }
  /** A component above the cards, such as a search. Takes `rows` and `at`; its `v-model` is another filter for the list. */
  head?: Component
  /** A heading between the totals and the cards. */
  caption?: string
  /** The text for an empty list. */
  empty?: string
}

export interface Area<R = AnyRow, L = unknown, Own extends string = never> {
  entity: Entity<object>
  /** The name of the record type, such as "旁站", for the titles of form and detail. */
  name: string
  api: Crud
  /** The shared list for the rows. Only needed if other pages use the same one. */
  sharedList: SharedList
  /** The folder of the area's pages, and the names of form and detail ("Detail" by default). */
  pages: { folder: string; form?: string; detail?: string }
  /** The field with the record's name, `Name` by default; of several, the first one with a value. */
  heading?: (keyof R & string) | readonly (keyof R & string)[]
  /** Missing if there is only one record, which `api.find` returns. */
  list?: List<R>

  /**
   * Loads data that the form needs. For an optional list, set `quiet` and catch the error: its field then has no choices.
   */
  load?(at: PageContext): Promise<L>
  /** The form fields. Falsy entries are ignored. Photos of a `photoField` are stored as attachments. */
  form?(filling: Filling<R, L>): (FormField<(keyof R & string) | NoInfer<Own> | typeof photos> | false | undefined)[]
  /** The codes of form fields that the record doesn't have: `complete` turns their values into fields of the record. */
  formOnly?: readonly Own[]
  /** Values of a new record. */
  initial?(at: PageContext, loaded: L): Partial<R & Record<NoInfer<Own>, unknown>>
  /** Initial values for editing a record, if they differ from the record's own. */
  fill?(record: R, loaded: L): Partial<R & Record<NoInfer<Own>, unknown>>
  /** Functions that update other values when the value of a field changes. */
  follow?: { [Code in keyof R]?: (values: Partial<R>, loaded: L) => void }
  /** Handlers for other events of the form. */
  on?(filling: Filling<R, L>): { [E in keyof FormEvents]?: (...carried: FormEvents[E]) => unknown }
  config?: Partial<FormConfig>
  /** Fields of the record that are saved although they have no form field. */
  besides?: (keyof R & string)[]
  /**
   * Validates the values after the form's own check. By default, a record can't end before it starts. Returns the error message, or `true`
   * if the user has cancelled in a dialog.
   */
  refuse?(filling: Filling<R, L>): string | boolean | undefined | Promise<string | boolean | undefined>
  /** Returns the values to send, with additions that have no form field. */
  complete?(values: Partial<R> & FormValues, filling: Filling<R, L>): Partial<R> & FormValues
  /** The title of the form, if it doesn't follow from `name`. */
  formTitle?: string | ((editing: boolean, at: PageContext) => string)
  /** The text of the form's button, if it isn't 添加 or 修改. */
  button?: string | ((editing: boolean) => string)
  /** The message after a change, if it doesn't contain the record's name. */
  edited?: string
  /** The number of pages to go back after saving: 1 by default, 2 to skip the detail. */
  back?: { added?: number | ((at: PageContext) => number); edited?: number }

  /**
   * The blocks of the detail. The record's name comes first and its attachments last, where no block has them. In an area with
   * `approval`, its state stands beside the name, here and on cards, where the first block has no other state.
   */
  blocks: readonly Block<R>[]
  /** A component below the blocks. Takes `record` and `at`. */
  more?: Component
  /** The question before a record is deleted, if it isn't the usual one. */
  removal?: { caption?: string; title: string }
  /** The message after a deletion. By default there is none. */
  removed?: string
  /** The title of the detail, if it doesn't follow from `name`. */
  detailTitle?: string | ((at: PageContext) => string)
  /** The name of the detail's menu, 更多 by default. If it is set, a single action also gets a menu. */
  menu?: string
  /** The actions in the detail's menu; by default all standard actions. */
  actions?(standard: StandardActions<R>): Action<R>[]
  /** The next step, as a button at the bottom: the first of these actions that can be used. 发起审批 by default. */
  next?(standard: StandardActions<R>): Action<R>[]

  approval?: {
    /** The table name that approvals use. */
    table: string
    /** What approvers read: the summary that is defined beside the entity. The local server reads it, too. */
    rows: readonly SummaryField<R>[]
    /** Stands before the record's name in the title of the approval. */
    title?: string | ((record: R) => string)
    /** By default "office" for the organisation's records, otherwise "project". */
    kind?: Kind
    /** A part of the URL of the office's menu entry whose approval templates are offered; by default the name of the area's folder. */
    entry?: string
    /** Whether the record can't be edited or deleted after its approval. While it is pending, no record can. */
    isFinal?: boolean
  }
  /** Whether the attachments can be archived in the project's documents. */
  archive?: boolean
}

/** The fields that can hold the name of a record. */
export const headingsOf = ({ heading = 'Name' as never }: Area): readonly string[] => [heading].flat()
/** Returns the name of a record. */
export const nameOf = (area: Area, record: AnyRow): string =>
  headingsOf(area)
    .map(field => area.entity.show(record, field as 'ID'))
    .find(Boolean) ?? ''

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

/** Returns a page with a tab for each area. The button adds a record to the area of the selected tab. */
export const areaTabs = (title: string, tabs: readonly (readonly [text: string, described: { area: Area }])[]): Component =>
  defineComponent(() => () => h(AreaTabs, { title, tabs: tabs.map(([text, { area }]) => ({ text, area })) }))
