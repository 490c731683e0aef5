/** From one page of an area to the next. */
import { wayBack } from '@/common/pages'
import type { Query } from '@/runtime/address'
import type { At } from '../place'
import type { Action, Area } from './area'

/** What the pages of an area are opened with: whose records they show, and what the list was opened with. */
export function queryOf({ api }: Pick<Area, 'api'>, at: At): Query {
  const { pageType, itemId, childrenID, ID, ...opened } = at.query
  return { ...opened, NavToken: at.token, ...(!api.ofOrganisation && { proId: at.project }) }
}

export const pageOf = ({ pages }: Area, page: 'form' | 'detail'): string => `${pages.folder}/${pages[page] ?? 'Detail'}`

/** The way back when something was done: a detail is left, a list stays. */
export const wayOut = (stays: boolean): (() => void) => (stays ? () => {} : wayBack())

/** Those of some actions that the record allows. */
export const allowed = <R>(actions: readonly Action<R>[] | undefined, record: R, at: At): Action<R>[] =>
  actions?.filter(({ when }) => !when || when(record, at)) ?? []

/** Whose records they are, as approvals and pickers name it. */
export const ownerOf = ({ api }: Pick<Area, 'api'>, at: At): string => (api.ofOrganisation ? at.organisation : at.project)
