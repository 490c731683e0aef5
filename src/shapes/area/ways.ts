/** From one page of an area to the next. */
import { createGoBack } from '@/common/pages'
import type { Query } from '@/runtime/address'
import type { PageContext } from '../pageContext'
import type { Action, Area } from './area'

/** The query for the pages of an area: the project, and the query of the list. */
export function queryOf({ api }: Pick<Area, 'api'>, at: PageContext): Query {
  const { pageType, itemId, childrenID, ID, ...opened } = at.query
  return { ...opened, NavToken: at.token, ...(!api.ofOrganisation && { proId: at.project }) }
}

export const pageOf = ({ pages }: Area, page: 'form' | 'detail'): string => `${pages.folder}/${pages[page] ?? 'Detail'}`

/** The way back when something was done: a detail is left, a list stays. */
export const wayOut = (stays: boolean): (() => void) => (stays ? () => {} : createGoBack())

/** Those of some actions that the record allows. */
export const allowed = <R>(actions: readonly Action<R>[] | undefined, record: R, at: PageContext): Action<R>[] =>
  actions?.filter(({ when }) => !when || when(record, at)) ?? []

/** The ID of the project or organisation, for approvals and pickers. */
export const ownerOf = ({ api }: Pick<Area, 'api'>, at: PageContext): string => (api.ofOrganisation ? at.organisation : at.project)
