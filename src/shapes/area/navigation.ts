/** Navigation between the pages of an area. */
import { createGoBack } from '@/common/pages'
import type { Query } from '@/runtime/address'
import type { PageContext } from '../pageContext'
import type { Area } from './area'

/** Returns the query for other pages of the area: the project, and the query of the list. */
export function queryOf({ api }: Pick<Area, 'api'>, at: PageContext): Query {
  const { pageType, itemId, childrenID, ID, ...opened } = at.query
  return { ...opened, NavToken: at.token, ...(!api.ofOrganisation && { proId: at.project }) }
}

export const pageOf = ({ pages }: Area, page: 'form' | 'detail'): string => `${pages.folder}/${pages[page] ?? 'Detail'}`

/** Returns a function that goes back after an action. It does nothing if the page is a list, which stays open. */
export const createGoBackUnless = (stays: boolean): (() => void) => (stays ? () => {} : createGoBack())

/** Returns the ID of the project or organisation that owns the records. */
export const ownerOf = ({ api }: Pick<Area, 'api'>, at: PageContext): string => (api.ofOrganisation ? at.organisation : at.project)
