/** Related records. A field with an ID, such as "Parent_ID", is returned to clients with its record in "Parent". */
import { homeOf, isVisible, type RequestContext, type Source, type Stored } from './area'
import { type Fields, type Read, textOf } from './fields'
import { throwHttpError } from './httpError'
import { registrationOf } from './lineProjects/registration'
import { findPerson, mayEnter, type Project, projectLabel, projects, users } from './people'
import { type AnyRow, idsIn, noID, type Row, type Table, table, tablesWith } from './rows'

const suffix = '_ID'
/** The owner's record isn't added: every record of a project or organisation would contain it, and the client already has it. */
const owners = ['ProjectInfo', 'Organization']

const namesIn = (row: Fields): string[] =>
  Object.keys(row)
    .filter(field => field.endsWith(suffix))
    .map(field => field.slice(0, -suffix.length))

/** A cache by field: the table in which its related record was found last, which nearly always contains the next one, too. */
const lastTables = new Map<string, Table>()

function* candidates(field: string, id: string): Generator<Table> {
  const usual = lastTables.get(field)
  if (usual) yield usual
  for (const entity of tablesWith(id)) yield table(entity)
}

/** For each request, whether its user may read the records of a scope. */
const access = new WeakMap<RequestContext, Map<string, boolean>>()

function mayReadIn(call: RequestContext, scope: string): boolean {
  const known = access.get(call) ?? new Map<string, boolean>()
  const isAllowed = known.get(scope) ?? (scope === call.user.ID || mayEnter(call.user, scope))
  access.set(call, known.set(scope, isAllowed))
  return isAllowed
}

/**
 * Returns the fields of a record that the user may read: of people and of other projects the public ones, of records those that have an
 * area of their own, in a project or organisation of the user.
 */
function readableFields(row: Row | undefined, from: Table, call: RequestContext): Fields | undefined {
  if (!row || from.entity === users.entity) return row && { ID: row.ID, ...findPerson(row.ID) }
  const home = homeOf(from)
  const isShown = home && isVisible(home, row as AnyRow, call)
  if (from.entity === projects.entity) return isShown ? (row as AnyRow) : projectLabel(row as Project)
  const scope = from.scopeOf(row.ID) ?? ''
  return isShown && mayReadIn(call, home.rules.under?.scopeOf(scope) ?? scope) ? (row as AnyRow) : undefined
}

/** Whether all records with this ID belong to a project or organisation of the user. Colleagues may refer to each other's projects. */
const isReadable = (id: string, call: RequestContext): boolean =>
  tablesWith(id).every(entity => {
    const scope = table(entity).scopeOf(id) ?? ''
    const above = homeOf({ entity })?.rules.under?.scopeOf(scope) ?? scope
    return mayReadIn(call, above) || (entity === projects.entity && mayReadIn(call, id))
  })

/** Returns the IDs in a value that is an ID, a list or an object, also as JSON text. Other texts may quote the URL of any record. */
function referencesIn(value: unknown): string[] {
  const text = textOf(value)
  return /^\s*([[{"]|[\da-f-]{36}\s*$)/i.test(text) ? idsIn(text) : []
}

/** Whether a field refers to a record that doesn't exist: "ProjectContract_ID" by its ID, or "ProjectContract" by an object. */
function isMissing({ rules }: Stored, field: string, value: unknown): boolean {
  const isObject = value instanceof Object && !Array.isArray(value)
  if (!isObject && !field.endsWith(suffix)) return false
  const name = field.endsWith(suffix) ? field.slice(0, -suffix.length) : field
  const source = rules.relations?.[name] ?? homeOf({ entity: name })?.rows
  const ids = referencesIn(isObject ? (value as Partial<Row>).ID : value).filter(id => id !== noID)
  return source !== undefined && !ids.every(id => [source].flat().some(from => from.find(id)))
}

/**
 * Throws if a changed field refers to a record that doesn't exist, or that the user may not read, in whatever format: others can read what
 * a record refers to. Members from other firms may repeat the references in the registration of their project.
 */
export function checkReferences(area: Stored, call: RequestContext, record: Fields, old: Fields = {}): void {
  const project = projects.find(call.scope)
  const isRepeated = (id: string) =>
    JSON.stringify([old, project && registrationOf(project)])
      .toLowerCase()
      .includes(id)
  for (const [name, value] of Object.entries(record)) {
    if (value === old[name]) continue
    const isWrong = (id: string) => (isMissing(area, name, value) || !isReadable(id, call)) && !isRepeated(id)
    if (referencesIn(value).some(isWrong)) throwHttpError('所选内容不存在或已被删除，请重新选择')
  }
}

/** Finds the record with this ID in the same project or organisation, in the project's organisation, or among those without an owner. */
function findRelated({ rows, rules }: Stored, call: RequestContext, name: string, id: unknown): Fields | null {
  if (typeof id !== 'string' || !id) return null
  const above = rules.under?.scopeOf(call.scope) ?? call.scope
  const places = [call.scope, above, projects.scopeOf(above) ?? '', '']
  const find = (from: Source): Row | undefined => places.map(place => from.find(id, place)).find(Boolean)

  const declared = rules.relations?.[name]
  if (declared) return ([declared].flat().map(find).find(Boolean) as AnyRow | undefined) ?? null

  const field = `${rows.entity}.${name}`
  for (const from of candidates(field, id)) {
    const found = readableFields(find(from), from, call)
    if (!found) continue
    lastTables.set(field, from)
    return found
  }
  return null
}

/** Returns the related records of a row by field name. Fields that the row itself has a value for are left out. */
export function relatedRecords(area: Stored, call: RequestContext, row: AnyRow): Fields {
  const declared = Object.keys(area.rules.relations ?? {})
  const isOwner = (name: string) => owners.includes(name) && row[name + suffix] === call.scope
  const linked = namesIn(row).filter(name => (row[name] ?? null) === null && !isOwner(name))
  return Object.fromEntries([...new Set([...declared, ...linked])].map(name => [name, findRelated(area, call, name, row[name + suffix])]))
}

/** Returns a reader for a related record, for filters and sort orders. `undefined` if no row has such a field. */
export function relationReader(area: Stored, call: RequestContext, name: string): Read<AnyRow> | undefined {
  const key = area.rows.fieldNamed(name + suffix)
  if (!key) return undefined
  const field = key.slice(0, -suffix.length)
  return row => row[field] ?? findRelated(area, call, field, row[key])
}

/**
 * Replaces related records by their IDs before a record is stored. A client may have changed either the related record or its ID, so a
 * changed ID takes precedence. An ID whose record couldn't be found for the client is kept, although the client sends `null` for it.
 */
export function recordsToIDs(area: Stored, call: RequestContext, sent: Fields, old: Fields): Fields {
  const find = (name: string, id: unknown) => findRelated(area, call, name, id)
  const isDeclared = (name: string) => Object.hasOwn(area.rules.relations ?? {}, name)
  const isLink = (name: string, value: unknown): boolean =>
    value instanceof Object
      ? isDeclared(name) || Boolean(find(name, (value as Row).ID))
      : value === null && (isDeclared(name) || (name + suffix in old && !old[name]))

  const stored: Record<string, unknown> = { ...sent }
  for (const [name, value] of Object.entries(sent)) {
    if (!isLink(name, value)) continue
    delete stored[name]
    const key = name + suffix
    const id = (value as Row | null)?.ID ?? null
    const isNewID = sent[key] !== undefined && sent[key] !== old[key]
    if (!isNewID && (id || !old[key] || find(name, old[key]))) stored[key] = id
  }
  return stored
}

/** A table whose records refer to others in a field, and the name of its records in messages. */
type Referrers = [rows: Table, field: string, name: string]

/** Returns a `guard` that rejects the deletion of a record while others refer to it: they would lose what they are about. */
export const keepFor =
  (...referrers: Referrers[]) =>
  ({ ID }: Row, { scope }: RequestContext, isDeletion: boolean): void => {
    const found = isDeletion && referrers.find(([rows, field]) => rows.all(scope).some(row => row[field] === ID))
    if (found) throwHttpError(`该数据已有${found[2]}，不能删除`)
  }
