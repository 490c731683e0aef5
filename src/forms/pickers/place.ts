/** Whose records a picker offers. */
import { loginUser, mode, projectInfo } from '@/store/keys'

/** Whoever shows a record that may belong to another project than the open one names both. */
export interface Place {
  ProjectID?: string
  Organization_ID?: string
}

export const projectOf = ({ ProjectID }: Place): string => ProjectID || (projectInfo.value?.ID ?? '')

/** In OA mode the chosen organisation stands where a project stands otherwise. Until one is chosen, it is the user's own. */
export const organisationOf = ({ Organization_ID }: Place): string =>
  Organization_ID ||
  ((mode.value === 'OA' ? projectInfo.value?.ID : projectInfo.value?.Organization_ID) ?? loginUser.value?.OrganizationsID ?? '')
