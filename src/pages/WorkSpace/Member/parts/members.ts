/** People of a project, each with a role and a department. */
import type { NamedID, ProjectMember } from '@/entities/user'
import type { ValueOption } from '@/forms/pickers/options'

export const entity = 'ProjectMember'

/** What somebody does in the project, and where. */
export const placeOf = ({ ProjectRole, Projectepart }: ProjectMember): string =>
  [ProjectRole?.Name, Projectepart?.Name].filter(Boolean).join('  ')

export const option = ({ ID, Name }: NamedID): ValueOption => ({ valueCode: ID, valueName: Name })
/** What is chosen of options, by their IDs. */
export const chosenIDs = (picked: unknown): string[] => ((picked ?? []) as ValueOption[]).map(({ valueCode }) => valueCode)
