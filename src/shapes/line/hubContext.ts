import type { StageProject } from '@/common/menu'
import type { Query } from '@/runtime/address'
import { usePageQuery } from '@/runtime/page'
import { currentScope } from '@/store/currentScope'
import { NoProject } from '../pageContext'
import type { Line } from './lines'

export interface HubContext {
  readonly project: StageProject
  /** The page query for pages without a menu entry. */
  readonly query: Query
}

/** Returns the project of a hub or timeline. Throws if the page was opened without one. */
export function useHubContext({ type }: Line): HubContext {
  const query = usePageQuery<string>()
  const { ProjectInfo_ID, Organization_ID = currentScope.organisation } = query
  if (!ProjectInfo_ID) throw new NoProject()
  // Getters, because the project can be renamed while the page is open.
  return {
    get project() {
      return { ID: ProjectInfo_ID, Name: query.projectName, ProjectType: type, Organization_ID }
    },
    get query() {
      return { ProjectInfo_ID, projectName: query.projectName, Organization_ID }
    }
  }
}
