import type { StageProject } from '@/common/menu'
import type { Query } from '@/runtime/address'
import { usePageQuery } from '@/runtime/page'
import { currentScope } from '@/store/currentScope'
import type { Line } from './lines'

export interface Here {
  project: StageProject
  /** For pages that are no entry of the menu. */
  query: Query
}

/** The project that a hub or a timeline is about; nothing where the page was opened without one. */
export function useHere({ type }: Line): Here | undefined {
  const { ProjectInfo_ID, projectName, Organization_ID = currentScope.organisation } = usePageQuery<string>()
  if (!ProjectInfo_ID) return
  return {
    project: { ID: ProjectInfo_ID, Name: projectName, ProjectType: type, Organization_ID },
    query: { ProjectInfo_ID, projectName, Organization_ID }
  }
}
