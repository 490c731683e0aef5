import type { Person } from './user'

/** A row of the project list in project mode. The whole row is stored as the current project. */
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
  /** URL of the first picture. */
  url?: string
}
