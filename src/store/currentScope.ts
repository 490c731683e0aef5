/** The project and the organisation that the user has chosen in this tab. */
import type { ProjectItem } from '@/entities/project'
import type { NamedID } from '@/entities/user'
import { first, type Received } from '@/runtime/address'
import { endLife, tabRef } from '@/runtime/storage'
import { loginUser, mode } from './keys'

const chosenProject = tabRef<ProjectItem | undefined>('projectInfo', undefined)
const chosenOrganisation = tabRef<NamedID | undefined>('organizationInfo', undefined)

export const currentScope = {
  /** The project that the user works in. None in OA, where each page names its own. */
  get project(): ProjectItem | undefined {
    return mode.value === 'QZ' ? chosenProject.value : undefined
  },
  /** The organisation: the chosen one in OA; in QZ that of the project, else the user's own. */
  get organisation(): string {
    const ID = mode.value === 'OA' ? chosenOrganisation.value?.ID : chosenProject.value?.Organization_ID
    return ID || loginUser.value?.OrganizationsID || ''
  },
  /** Its name, where the user has chosen it. */
  get organisationName(): string {
    return (mode.value === 'OA' && chosenOrganisation.value?.Name) || ''
  }
}

/** A page may show records of another project than the chosen one, as when a message leads there: its query names it. */
export const projectIn = (query: Received): string | undefined => first(query, 'proId', 'ProjectInfo_ID', 'projectID', 'ProjectID')
export const organisationIn = (query: Received): string | undefined => first(query, 'Organization_ID', 'orgID', 'orzID')

/** Makes a project the one of every page that follows. What belonged to another is forgotten. */
export function chooseProject(project: ProjectItem | undefined): void {
  if (chosenProject.value?.ID !== project?.ID) endLife('project')
  chosenProject.value = project
}
export const chooseOrganisation = (organisation: NamedID): void => {
  chosenOrganisation.value = organisation
}
