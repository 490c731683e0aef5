import type { StageProject } from '@/common/menu'
import type { Query } from '@/runtime/address'
import { usePageQuery } from '@/runtime/page'
import { currentScope } from '@/store/currentScope'
import { NoProject } from '../pageContext'
import type { Line } from './lines'

export interface HubContext {
  project: StageProject
  /** The page query for pages without a menu entry. */
  query: Query
}

/** Returns the project of a hub or timeline. Throws if the page was opened without one. */
export function useHubContext({ type }: Line): HubContext {
  const { ProjectInfo_ID, projectName, Organization_ID = currentScope.organisation } = usePageQuery<string>()
  if (!ProjectInfo_ID) throw new NoProject()
  return {
    project: { ID: ProjectInfo_ID, Name: projectName, ProjectType: type, Organization_ID },
    query: { ProjectInfo_ID, projectName, Organization_ID }
  }
}
