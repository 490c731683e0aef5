/**
 * Names beside IDs. Records keep the name of a person, customer or project next to its ID, as phones send it:
 * {UserID, UserName}, {ID, Name}, OperatorID and Operator, CustomerUnit and CustomerUnitName. That copy is only the last known
 * name: whenever a record is loaded, the present one takes its place, so that lists, filters and sums see the same name everywhere.
 */

/** The tables whose records are named elsewhere, each with the field that holds the name. */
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

/** Stays as it was agreed: the summary that approvers have decided on, and what their messages carry. */
const snapshots = new Set(['JsonData', 'HideData'])

const irregular: Partial<Record<string, string[]>> = {
  SysUser_ID: ['UserName'],
  ProjectInfo_ID: ['ProjectName', 'ProjectInfoName'],
  valueCode: ['valueName']
}

const found = new Map<string, string[]>()

/** The fields that may hold the name for the ID in a field: "Operator" and "OperatorName" for "OperatorID". */
function nameFields(idField: string): string[] {
  const known = found.get(idField)
  if (known) return known
  const base = idField.replace(/_?ID$/, '')
  const fields = (irregular[idField] ?? [base, `${base}Name`, `${base}_UserName`]).filter(name => name && name !== idField)
  found.set(idField, fields)
  return fields
}

const isID = (value: string): boolean => value.length === 36 && value[8] === '-'

/** A name, and not the JSON text of whole people. */
const isPlain = (value: unknown): boolean => typeof value === 'string' && !/^[[{]/.test(value)

/** JSON text is only written anew when a name in it has changed. */
function refreshText(text: string, nameOf: NameOf): string {
  if (!/^[[{].*ID"/s.test(text)) return text
  try {
    const value: unknown = JSON.parse(text)
    return refreshNames(value, nameOf) ? JSON.stringify(value) : text
  } catch {
    return text
  }
}

/** Puts the present names into a value that was just parsed, at any depth. Returns whether any has changed. */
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
