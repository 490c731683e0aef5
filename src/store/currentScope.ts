/** The project and the organisation that the user has chosen in this tab. */
import type { ProjectItem } from '@/entities/project'
import type { NamedID } from '@/entities/user'
import { first, type PageQuery } from '@/runtime/address'
import { endLife, tabRef } from '@/runtime/storage'
import { loginUser, mode } from './keys'

const chosenProject = tabRef<ProjectItem | undefined>('projectInfo', undefined)
const chosenOrganisation = tabRef<NamedID | undefined>('organizationInfo', undefined)

export const currentScope = {
  /** The user's project. `undefined` in office mode, where each page has the project in its query. */
  get project(): ProjectItem | undefined {
    return mode.value === 'QZ' ? chosenProject.value : undefined
  },
  /** The organisation's ID: in office mode the chosen one; in project mode that of the project, otherwise the user's default. */
  get organisation(): string {
    const ID = mode.value === 'OA' ? chosenOrganisation.value?.ID : chosenProject.value?.Organization_ID
    return ID || loginUser.value?.OrganizationsID || ''
  },
  /** The organisation's name, if the user has chosen it. */
  get organisationName(): string {
    return (mode.value === 'OA' && chosenOrganisation.value?.Name) || ''
  }
}

/**
 * Returns the project that a page's address names. Pages that a project's menu opens are named like their folder, and their `ID` is the
 * project's; that of other pages is a record's.
 */
export const projectOfPage = ({ path, query }: { path: string; query: PageQuery }): string | undefined =>
  first(query, 'proId', 'ProjectInfo_ID', 'projectID', 'ProjectID') ??
  (/^\/pages\/.*\/([^/]+)\/\1$/.test(path) ? first(query, 'ID') : undefined)
export const organisationIn = (query: PageQuery): string | undefined => first(query, 'Organization_ID', 'orgID', 'orzID')

/** Sets the current project, and removes the persisted values of the previous one. */
export function chooseProject(project: ProjectItem | undefined): void {
  if (chosenProject.value?.ID !== project?.ID) endLife('project')
  chosenProject.value = project
}
/** Sets the current organisation of office mode, and removes the persisted values that belong to the previous one. */
export function chooseOrganisation(organisation: NamedID | undefined): void {
  if (chosenOrganisation.value?.ID !== organisation?.ID) endLife('project')
  chosenOrganisation.value = organisation
}
