/**
 * Pages that only show what the server holds, each described in a few lines. One record, a card for each block:
 *
 *   export default defineSheet({
 *     title: '投标报名',
 *     load: at => GetTenderProjectRegistration({ ProjectInfo_ID: at.project }),
 *     blocks: [{ rows: [['项目业主', 'Name'], ['报名时间', 'RegistrationDate', day]] }, { title: '关联附件', files: 'AnnexFile' }]
 *   })
 *
 * or many, a card for each, in one list or in tabs:
 *
 *   export default defineSheet({
 *     title: '工作底稿',
 *     fresh: true,
 *     tabs: [defineCards({
 *       size: 20,
 *       load: (at, page) => getCostProjectDraft({ ProjectInfo_ID: at.project, ...page }),
 *       card: [{ subject: 'Name', rows: [['编制人', 'UserName']], files: 'AnnexFile' }],
 *       opens: (row, at) => openPage('/pagesOA/WorkSpace/WorkingPaper/Detail', { ProjectInfo_ID: at.project, ID: row.ID })
 *     })]
 *   })
 *
 * `load` stands before what depends on its answer, or that has no type.
 */
import { type Component, defineComponent, h } from 'vue'
import type { Listed } from '@/api/endpoint'
import type { Block, UntypedRecord } from '../blocks/blocks'
import type { PageContext } from '../pageContext'
import CardSheet from './CardSheet.vue'
import RecordSheet from './RecordSheet.vue'

/** A word in the bar, and what it does. */
export interface BarAction<R> {
  text: string
  when?(record: R, at: PageContext): unknown
  run(record: R, at: PageContext): unknown
}

interface Common {
  /** Where it isn't the name of the menu entry that opened the page. Of several tabs, the chosen one is told too. */
  title?: string | ((at: PageContext, tab?: string) => string)
  /** Asks again whenever the user comes back. */
  fresh?: boolean
}

export interface RecordPage<R> extends Common {
  load(at: PageContext): Promise<R | '' | null | undefined> | R
  blocks: readonly Block<R>[]
  action?: BarAction<R>
}

export interface Cards<R> {
  /** The name of its tab; of a list alone, what stands over it. */
  text?: string
  /** How many records come at once. Without it the list comes whole. */
  size?: number
  load(at: PageContext, page: { take: number; skip: number }, choice: string): Promise<Listed<R>>
  /** Offered in the bar, the first chosen whenever the tab is opened: `load` and `opens` are told which. */
  choices?: readonly string[]
  /** A field by whose texts the loaded rows can be narrowed down in the bar, with "全部" before them. */
  among?: keyof R & string
  /** Totals above the cards: sent by the server, with the rows or by `load`. A list without `size` can be summed up from its `rows`. */
  totals?: { load?(at: PageContext): Promise<object>; blocks: readonly Block<{ rows: readonly R[] }>[] }
  card: readonly Block<R>[]
  opens?(record: R, at: PageContext, choice: string): unknown
  /** An action behind the card, for who swipes it. The card goes at once, and comes back when the server refuses. */
  swipe?: { text: string; danger?: boolean; run(record: R, at: PageContext): Promise<unknown> }
  /** Said where there is nothing. */
  empty?: string
}

export interface CardPage extends Common {
  /** A project's menu opens the page, and passes the project's ID as `ID`. */
  listed?: true
  tabs: readonly Cards<UntypedRecord>[]
  /**
   * Replaces `choices` in the bar where they are too many. Its `v-model` is the choice that the lists get, its `v-model:name` the text
   * for the user.
   */
  filter?: Component<{ at: PageContext; modelValue: string; name?: string }>
  action?: BarAction<undefined>
}

/** Gives a list of cards its record's type, from what `load` answers. */
export const defineCards = <R extends object>(described: Cards<R>): Cards<UntypedRecord> => described

/** An answer that is a list has no fields of its own: it belongs into `defineCards`, or its record is taken out. */
type One = object & { readonly length?: never }

export function defineSheet<R extends One>(page: RecordPage<R>): Component
export function defineSheet(page: CardPage): Component
export function defineSheet(page: RecordPage<UntypedRecord> | CardPage): Component {
  return defineComponent(() => () => ('tabs' in page ? h(CardSheet, { page }) : h(RecordSheet, { page })))
}
