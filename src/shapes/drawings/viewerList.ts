/**
 * Lists of models and drawings, by stage of the project and by class. What a tap opens belongs to a viewer.
 * With two kinds the user turns from one to the other, where the menu entry is meant for both.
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
  /** In bytes. */
  Length?: number
}

export interface ViewerKind<R extends Sheet = Sheet> {
  title: string
  /** Its label in the switch between two kinds. */
  tag?: string
  /** Which classes the filter offers, as `treeModel` numbers them, and the field that names a record's class. */
  classes: 0 | 1 | 2
  classField: string
  load(query: { ProjectInfo_ID: string } & ListQuery & Flags): Promise<readonly unknown[]>
  order?: string
  size?(record: R): number | undefined
  state(record: R): [text: string, look: Look]
  /** Stands beside the record's creator. */
  mark?(record: R): string | false | undefined
  opens(record: R, at: PageContext): unknown
  /** The app's page that a tap opens, and what it loads by itself. They come while the user chooses. */
  viewer?: [page: string, ...files: string[]]
}

export const viewerList = <R extends Sheet>(...kinds: ViewerKind<R>[]): Component => defineComponent(() => () => h(ViewerList, { kinds }))
