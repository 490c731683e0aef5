/**
 * Defines read-only pages. A page with one record has a card for each block:
 *
 *   export default defineSheet({
 *     title: '投标报名',
 *     load: at => GetTenderProjectRegistration({ ProjectInfo_ID: at.project }),
 *     blocks: [{ rows: [['项目业主', 'Name'], ['报名时间', 'RegistrationDate', day]] }, { title: '关联附件', files: 'AnnexFile' }]
 *   })
 *
 * A page with many records has a card for each, in one list or in tabs:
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
 * Write `load` before the properties that depend on its result. Otherwise their types can't be inferred.
 */
import { type Component, defineComponent, h } from 'vue'
import type { Listed } from '@/api/endpoint'
import type { Block, UntypedRecord } from '../blocks/blocks'
import type { PageContext } from '../pageContext'
import CardSheet from './CardSheet.vue'
import RecordSheet from './RecordSheet.vue'

/** A text button in the navigation bar. */
export interface BarAction<R> {
  text: string
  when?(record: R, at: PageContext): unknown
  run(record: R, at: PageContext): unknown
}

interface Common {
  /** Defaults to the name of the menu entry that opened the page. On a page with tabs, the function gets the selected tab. */
  title?: string | ((at: PageContext, tab?: string) => string)
  /** Reloads the page whenever the user comes back to it. */
  fresh?: boolean
}

export interface RecordPage<R> extends Common {
  load(at: PageContext): Promise<R | '' | null | undefined> | R
  blocks: readonly Block<R>[]
  action?: BarAction<R>
}

export interface Cards<R> {
  /** The name of the tab, or the heading of a single list. */
  text?: string
  /** The page size. Without it, the list is loaded as a whole. */
  size?: number
  load(at: PageContext, page: { take: number; skip: number }, choice: string): Promise<Listed<R>>
  /** Options in the navigation bar. The first one is selected when the tab opens; `load` and `opens` get the selected one. */
  choices?: readonly string[]
  /** A field by whose values the user can filter the loaded rows in the navigation bar. The option "全部" is added. */
  among?: keyof R & string
  /**
   * Totals above the cards, which the server sends with the rows or in response to `load`. Without `size`, they can be computed from the
   * `rows`.
   */
  totals?: { load?(at: PageContext): Promise<object>; blocks: readonly Block<{ rows: readonly R[] }>[] }
  card: readonly Block<R>[]
  opens?(record: R, at: PageContext, choice: string): unknown
  /**
   * An action that appears when the card is swiped. The card disappears at once, and reappears if the server rejects the action. `danger`
   * asks before, and names the record.
   */
  swipe?: { text: string; danger?: boolean; name(record: R): string; run(record: R, at: PageContext): Promise<unknown> }
  /** The text for an empty list. */
  empty?: string
}

export interface CardPage extends Common {
  tabs: readonly Cards<UntypedRecord>[]
  /**
   * Replaces `choices` in the navigation bar if there are too many. Its `v-model` is the choice that the lists get, its `v-model:name` the
   * text that the user sees.
   */
  filter?: Component<{ at: PageContext; modelValue: string; name?: string }>
  action?: BarAction<undefined>
}

/** Defines a list of cards. Its record type is inferred from what `load` returns. */
export const defineCards = <R extends object>(described: Cards<R>): Cards<UntypedRecord> => described

/** A single record. A `load` that returns a list doesn't compile: use `defineCards`, or take the record out of the list. */
type One = object & { readonly length?: never }

export function defineSheet<R extends One>(page: RecordPage<R>): Component
export function defineSheet(page: CardPage): Component
export function defineSheet(page: RecordPage<UntypedRecord> | CardPage): Component {
  return defineComponent(() => () => ('tabs' in page ? h(CardSheet, { page }) : h(RecordSheet, { page })))
}
