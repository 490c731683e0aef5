/** Finds the records of a model element. Records contain their elements in `RelationComponent`. */
import { parseList } from '@/entities/json'
import { type Row, table } from '../rows'

interface Linked extends Row {
  /** JSON text of a list of elements. */
  readonly RelationComponent?: unknown
}

/** Returns the records that are linked to an element. Without `model`, in any model. */
export const linkedTo = <T extends Linked>(rows: readonly T[], element = '', model = ''): T[] =>
  rows.filter(({ RelationComponent }) => {
    if (typeof RelationComponent !== 'string' || !RelationComponent.includes(`"${element}"`)) return false
    return parseList<{ ModelID?: string; ID?: string }>(RelationComponent).some(
      ({ ModelID, ID }) => ID === element && (!model || ModelID === model)
    )
  })

/** The record types that have a separate tab on the page of an element. */
export const relationTables = {
  ProjectMembers: table('ProjectMember'),
  ProjectProcessPlans: table('ProjectProcessPlan'),
  ProjectOthers: table('ProjectOther'),
  ProjectFamilyLibraries: table('ProjectFamilyLibrary'),
  ProjectOtherFiles: table('ProjectOtherFile')
}
export const isRelationTable = (name = ''): name is keyof typeof relationTables => Object.hasOwn(relationTables, name)
