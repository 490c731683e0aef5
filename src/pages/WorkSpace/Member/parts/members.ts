/** People of a project, each with a role and a department. */
import type { AnyRecord } from '@/api/endpoint'
import type { NamedID, Person } from '@/entities/user'
import type { ValueOption } from '@/forms/pickers/options'

export interface Member extends AnyRecord {
  SysUser?: Person | null
  ProjectRole?: NamedID | null
  Projectepart?: NamedID | null
  CreatedTime?: string
  CreatedUserInfo?: unknown
}
export const entity = 'ProjectMember'

export const titleOf = ({ SysUser, ProjectRole, Projectepart }: Member): string =>
  [SysUser?.UserName, ProjectRole?.Name, Projectepart?.Name].map(part => part ?? '').join('  ')

export const option = ({ ID, Name }: NamedID): ValueOption => ({ valueCode: ID, valueName: Name })
/** What is chosen of options, by their IDs. */
export const chosenIDs = (picked: unknown): string[] => ((picked ?? []) as ValueOption[]).map(({ valueCode }) => valueCode)
