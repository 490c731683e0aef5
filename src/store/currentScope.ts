/** The chosen project and organisation. `projectInfo` holds the project in QZ and the organisation in OA; nobody else needs to know. */
import type { ProjectItem } from '@/entities/project'
import type { NamedID } from '@/entities/user'
import { first, type Received } from '@/runtime/address'
import { endLife, persistedRef } from '@/runtime/storage'
import { loginUser, mode } from './keys'

const projectInfo = persistedRef<ProjectItem | undefined>('projectInfo', undefined)

export const currentScope = {
  /** The project that the user works in. None in OA, where each page names its own. */
  get project(): ProjectItem | undefined {
    return mode.value === 'QZ' ? projectInfo.value : undefined
  },
  /** The organisation: the chosen one in OA; in QZ that of the project, else the user's own. */
  get organisation(): string {
    if (mode.value === 'OA' && projectInfo.value) return projectInfo.value.ID
    return this.project?.Organization_ID || loginUser.value?.OrganizationsID || ''
  },
  /** Its name, where the user has chosen it. */
  get organisationName(): string {
    return (mode.value === 'OA' && projectInfo.value?.Name) || ''
  }
}

/** A page may show records of another project than the chosen one, as when a message leads there: its query names it. */
export const projectIn = (query: Received): string | undefined => first(query, 'proId', 'ProjectInfo_ID', 'projectID', 'ProjectID')
export const organisationIn = (query: Received): string | undefined => first(query, 'Organization_ID', 'orgID', 'orzID')

/** Makes a project, in OA an organisation, the one of every page that follows. What belonged to another is forgotten. */
export function choose(one: ProjectItem | NamedID | undefined): void {
  if (projectInfo.value?.ID !== one?.ID) endLife('project')
  projectInfo.value = one
}
