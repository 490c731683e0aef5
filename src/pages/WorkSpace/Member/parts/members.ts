/** People of a project, each with a role and a department. */
import type { NamedID } from '@/entities/user'
import type { ValueOption } from '@/forms/pickers/options'

export const entity = 'ProjectMember'

export const option = ({ ID, Name }: NamedID): ValueOption => ({ valueCode: ID, valueName: Name })
/** The IDs of the chosen options. */
export const chosenIDs = (picked: unknown): string[] => ((picked ?? []) as ValueOption[]).map(({ valueCode }) => valueCode)
