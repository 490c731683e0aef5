/** Links records to elements of models, and finds them by an element. Records contain their elements in `RelationComponent`. */
import { parseList } from '@/entities/json'
import type { Fields, RequestContext } from '../area'
import { throwHttpError } from '../httpError'
import { type AnyRow, type Row, type Table, table } from '../rows'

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

/** The fields of a record that contain its elements. */
const linkFields = ['RelationComponent', 'RelationModel']

/**
 * Stores the model elements to which a record belongs. This is possible even if the record can't be edited. Clients name the elements that
 * they add and remove, because others may have linked further ones since the record was loaded. Without these names, the list is replaced.
 */
export function linkElements(rows: Table, { body, shown }: RequestContext, record: AnyRow): AnyRow {
  const field = linkFields.find(name => name in body) ?? throwHttpError('没有要保存的内容')
  const isIn = (elements: readonly Fields[], { ModelID, ID }: Fields) =>
    elements.some(other => other.ModelID === ModelID && other.ID === ID)
  const [added, removed] = [parseList<Fields>(body.Added), parseList<Fields>(body.Removed)]
  const kept = parseList<Fields>(record[field]).filter(element => !isIn([...added, ...removed], element))
  const elements = 'Added' in body ? [...added, ...kept] : parseList<Fields>(body[field])
  return shown(
    rows.update(record.ID, {
      [field]: 'Added' in body ? JSON.stringify(elements) : body[field],
      ...(field === 'RelationComponent' && { HasRelationComponent: elements.length > 0 })
    })
  )
}
