/** Whose records a picker offers. */
import { chosen } from '@/store/chosen'

/** Whoever shows a record that may belong to another project than the open one names both. */
export interface Place {
  ProjectID?: string
  Organization_ID?: string
}

export const projectOf = ({ ProjectID }: Place): string => ProjectID || (chosen.project?.ID ?? '')

export const organisationOf = ({ Organization_ID }: Place): string => Organization_ID || chosen.organisation
