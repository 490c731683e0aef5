/** Navigation between the pages of an area. */
import { refetchOutdated } from '@/api/crud'
import { createGoBack } from '@/common/pages'
import { $tip } from '@/common/tip'
import type { Query } from '@/runtime/address'
import type { PageContext } from '../pageContext'
import type { Action, Area } from './area'

/** Returns the query for other pages of the area: the project, and the query of the list. */
export function queryOf({ api }: Pick<Area, 'api'>, at: PageContext): Query {
  const { pageType, itemId, childrenID, ID, ...opened } = at.query
  return { ...opened, NavToken: at.token, ...(!api.ofOrganisation && { proId: at.project }) }
}

export const pageOf = ({ pages }: Area, page: 'form' | 'detail'): string => `${pages.folder}/${pages[page] ?? 'Detail'}`

/** Returns a function that goes back after an action. It does nothing if the page is a list, which stays open. */
export const createGoBackUnless = (stays: boolean): (() => void) => (stays ? () => {} : createGoBack())

/** Returns the actions that are meant for the record, whether they can be used now or not. */
export const applicableActions = <R>(actions: readonly Action<R>[] = [], record: R, at: PageContext): Action<R>[] =>
  actions.filter(({ when }) => !when || when(record, at))

/** Returns the actions that can be used now. */
export const usableActions = <R>(actions: readonly Action<R>[] | undefined, record: R, at: PageContext): Action<R>[] =>
  applicableActions(actions, record, at).filter(({ refuse }) => !refuse?.(record, at))

/**
 * Runs an action, or shows why it can't be used: the record may have changed since the action was offered. If only the server knows
 * that, open pages fetch the record again.
 */
export async function runAction<R extends { ID: string }>({ refuse, run }: Action<R>, record: R, at: PageContext): Promise<void> {
  const refusal = refuse?.(record, at)
  if (refusal) return $tip.toast(refusal)
  await Promise.resolve(run(record, at)).catch(refetchOutdated(record.ID))
}

/** Returns the ID of the project or organisation that owns the records. */
export const ownerOf = ({ api }: Pick<Area, 'api'>, at: PageContext): string => (api.ofOrganisation ? at.organisation : at.project)
