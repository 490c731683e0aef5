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
function refreshText(text: string, nameOf: NameOf): string {
  if (!/^[[{].*ID"/s.test(text)) return text
  try {
    const value: unknown = JSON.parse(text)
    return refreshNames(value, nameOf) ? JSON.stringify(value) : text
  } catch {
    return text
  }
}

/** Updates the names in a parsed value, at any depth. Mutates the value, and returns whether a name has changed. */
export function refreshNames(value: unknown, nameOf: NameOf): boolean {
  if (!value || typeof value !== 'object') return false
  const fields = value as Record<string, unknown>
  let hasChanged = false
  const set = (field: string, text: string) => {
    if (fields[field] === text) return
    fields[field] = text
    hasChanged = true
  }
  for (const field in fields) {
    const held = fields[field]
    if (typeof held !== 'string') hasChanged = refreshNames(held, nameOf) || hasChanged
    else if (!isID(held)) {
      if (!snapshots.has(field)) set(field, refreshText(held, nameOf))
    } else {
      const name = nameOf(held)
      if (name) for (const beside of nameFields(field)) if (isPlain(fields[beside])) set(beside, name)
    }
  }
  return hasChanged
}
