/**
 * Updates copied names. Records contain the name of a person, customer or project next to its ID, as the app sends it: {UserID, UserName},
 * {ID, Name}, OperatorID and Operator, CustomerUnit and CustomerUnitName. When a record is loaded, the copy is replaced by the current
 * name, so that lists, filters and sums use the same name everywhere.
 */

/** The tables whose names are copied to other records, each with the field that contains the name. */
export const namingTables: Partial<Record<string, string>> = {
  User: 'UserName',
  ProjectInfo: 'Name',
  ProjectDepart: 'Name',
  SysOrganization: 'Name',
  OrzDepart: 'Name',
  OrzCommissionedUnit: 'Name',
  OrzBusinessContract: 'Name'
}

/** The latest names of deleted records, which other records still contain. */
export const formerNames = 'FormerName'

export type NameOf = (id: string) => string | undefined

/** These fields keep the old names: the summary that was approved, and the data of its messages. */
const snapshots = new Set(['JsonData', 'HideData'])

const irregular: Partial<Record<string, string[]>> = {
  SysUser_ID: ['UserName'],
  ProjectInfo_ID: ['ProjectName', 'ProjectInfoName'],
  valueCode: ['valueName']
}

const found = new Map<string, string[]>()

/** Returns the fields that can contain the name for an ID field: "Operator" and "OperatorName" for "OperatorID". */
function nameFields(idField: string): string[] {
  const known = found.get(idField)
  if (known) return known
  const base = idField.replace(/_?ID$/, '')
  const fields = (irregular[idField] ?? [base, `${base}Name`, `${base}_UserName`]).filter(name => name && name !== idField)
  found.set(idField, fields)
  return fields
}

const isID = (value: string): boolean => value.length === 36 && value[8] === '-'

/** Whether a value is a name, and not JSON text with people. */
const isPlain = (value: unknown): boolean => typeof value === 'string' && !/^[[{]/.test(value)

/** Updates the names in JSON text. Returns any other text unchanged. */
function refreshText(text: string, nameOf: NameOf, id: string): string {
  if (!/^[[{]/.test(text) || !text.includes(id)) return text
  try {
    const value: unknown = JSON.parse(text)
    const fresh = withCurrentNames(value, nameOf, id)
    return fresh === value ? text : JSON.stringify(fresh)
  } catch {
    return text
  }
}

/**
 * Returns a parsed value with the current names, at any depth: the same object if no name has changed. `id` limits the update to texts
 * that contain it.
 */
export function withCurrentNames<T>(value: T, nameOf: NameOf, id = 'ID"'): T {
  if (!value || typeof value !== 'object') return value
  let fresh = value as Record<string, unknown>
  const set = (field: string, held: unknown) => {
    if (fresh[field] === held) return
    if (fresh === value) fresh = (Array.isArray(value) ? [...value] : { ...value }) as typeof fresh
    fresh[field] = held
  }
  for (const field in fresh) {
    const held = fresh[field]
    if (typeof held !== 'string') set(field, withCurrentNames(held, nameOf, id))
    else if (!isID(held)) {
      if (!snapshots.has(field)) set(field, refreshText(held, nameOf, id))
    } else {
      const name = nameOf(held)
      if (name) for (const beside of nameFields(field)) if (isPlain(fresh[beside])) set(beside, name)
    }
  }
  return fresh as T
}
