import type { Person } from './user'

/** A project as the QZ list answers it. Its row is the app's current project, kept whole. */
export interface ProjectItem {
  ID: string
  Name: string
  Organization_ID?: string
  /** JSON text of the person who created it. */
  CreatedUserInfo?: string | Person
  /** JSON text of its pictures. */
  Picture?: string
  ProjectStatus?: number
  Province?: string
  City?: string
  Area?: string
  AdminName?: string
  ConsultationType?: string
  /** Address of its first picture. */
  url?: string
}
