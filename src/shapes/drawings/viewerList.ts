/**
 * Lists of models and drawings, filtered by project stage and by class. A tap opens a viewer. With two kinds, the user can switch between
 * them if the menu entry covers both.
 */
import { type Component, defineComponent, h } from 'vue'
import type { AnyRecord, Flags, ListQuery } from '@/api/endpoint'
import type { Look } from '@/entities/states'
import type { PageContext } from '../pageContext'
import ViewerList from './ViewerList.vue'

export interface Sheet extends AnyRecord {
  Name: string
  CreatedTime?: string
  CreatedUserInfo?: unknown
  /** Size in bytes. */
  Length?: number
}

export interface ViewerKind<R extends Sheet = Sheet> {
  title: string
  /** Label in the switch between two kinds. */
  tag?: string
  /** The class tree for the filter, by its number in `treeModel`, and the field with a record's class. */
  classes: 0 | 1 | 2
  classField: string
  load(query: { ProjectInfo_ID: string } & ListQuery & Flags): Promise<readonly unknown[]>
  order?: string
  size?(record: R): number | undefined
  state(record: R): [text: string, look: Look]
  /** Text beside the record's creator. */
  mark?(record: R): string | false | undefined
  opens(record: R, at: PageContext): unknown
  /** The page that a tap opens, and the files that it loads. They are preloaded while the user looks at the list. */
  viewer?: [page: string, ...files: string[]]
}

export const viewerList = <R extends Sheet>(...kinds: ViewerKind<R>[]): Component => defineComponent(() => () => h(ViewerList, { kinds }))
