/** Records name the elements that they are about in `RelationComponent`. */
import { parseList } from '@/entities/json'
import { type Row, table } from '../rows'

interface Linked extends Row {
  /** JSON text of a list of elements. */
  readonly RelationComponent?: unknown
}

/** Records that hang on an element, of one model or of any. */
export const linkedTo = <T extends Linked>(rows: readonly T[], element = '', model = ''): T[] =>
  rows.filter(({ RelationComponent }) => {
    if (typeof RelationComponent !== 'string' || !RelationComponent.includes(`"${element}"`)) return false
    return parseList<{ ModelID?: string; ID?: string }>(RelationComponent).some(
      ({ ModelID, ID }) => ID === element && (!model || ModelID === model)
    )
  })

/** The kinds of records that have a tab of their own with an element. */
export const relationTables = {
  ProjectMembers: table('ProjectMember'),
  ProjectProcessPlans: table('ProjectProcessPlan'),
  ProjectOthers: table('ProjectOther'),
  ProjectFamilyLibraries: table('ProjectFamilyLibrary'),
  ProjectOtherFiles: table('ProjectOtherFile')
}
export const isRelationTable = (name = ''): name is keyof typeof relationTables => Object.hasOwn(relationTables, name)
