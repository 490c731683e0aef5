/** People of a project, each with a role and a department. */
import { getSysUserInfo } from '@/api/commons'
import type { CallOptions } from '@/api/endpoint'
import type { NamedID, ProjectMember } from '@/entities/user'
import type { ValueOption } from '@/forms/pickers/options'
import { guid, where } from '@/utils/where'

export const entity = 'ProjectMember'

/** Fetches a member of a project. Some servers ignore the filter, and return all members. */
export const fetchMember = async (project: string, id: string, options?: CallOptions): Promise<ProjectMember | undefined> =>
  (await getSysUserInfo({ id: project, where: where`ID=${guid(id)}` }, options)).find(({ ID }) => ID === id)

export const option = ({ ID, Name }: NamedID): ValueOption => ({ valueCode: ID, valueName: Name })
/** The IDs of the chosen options. */
export const chosenIDs = (picked: unknown): string[] => ((picked ?? []) as ValueOption[]).map(({ valueCode }) => valueCode)
