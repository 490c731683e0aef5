/** People of a project, each with a role and a department. */
import type { NamedID, ProjectMember } from '@/entities/user'
import type { ValueOption } from '@/forms/pickers/options'

export const entity = 'ProjectMember'

/** A member's role and department. */
export const placeOf = ({ ProjectRole, Projectepart }: ProjectMember): string =>
  [ProjectRole?.Name, Projectepart?.Name].filter(Boolean).join('  ')

export const option = ({ ID, Name }: NamedID): ValueOption => ({ valueCode: ID, valueName: Name })
/** The IDs of the chosen options. */
export const chosenIDs = (picked: unknown): string[] => ((picked ?? []) as ValueOption[]).map(({ valueCode }) => valueCode)
