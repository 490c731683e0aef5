/**
 * Stores records in memory and in a database file. The memory is a cache, so that searches don't read the disk.
 *
 *   const stations = table<SideStation>('ProjectSideStation')
 *   stations.insert(projectID, { ID: newID(), Name: '一号楼' })
 *
 * Rows are immutable: `update` replaces them. `runInTransaction` runs several writes as one transaction.
 */
import { randomUUID } from 'node:crypto'
import { db } from './database'
import { formerNames, type NameOf, namingTables, withCurrentNames } from './names'

export interface Row {
  readonly ID: string
}
/** A record without a known type. */
export type AnyRow = Row & Readonly<Record<string, unknown>>

export interface Table<T extends Row = AnyRow> {
  entity: string
  /**
   * Returns the rows of one project or organisation, oldest first, as a frozen list. Without an argument, returns all rows. If `scope` is
   * `undefined`, returns none, so that a missing project never reveals the rows of others.
   */
  all(...scope: [scope?: string]): T[]
  /** Returns the row with this ID. Returns `undefined` if `scope` is given, and the row belongs to another one. */
  find(id: string | undefined, scope?: string): T | undefined
  scopeOf(id: string | undefined): string | undefined
  /** Returns the spelling of a field in the rows. `name` is case-insensitive. */
  fieldNamed(name: string): string | undefined
  insert(scope: string, row: T): T
  /** Merges the changes into the row. */
  update(id: string, changes: Partial<T>): T
  remove(id: string): void
}

export const newID = (): string => randomUUID()
/** The ID for "no record". As a project or organisation, it means all that the user belongs to. */
export const noID = '00000000-0000-0000-0000-000000000000'

/** Returns the names of the tables that contain a row with this ID. */
export const tablesWith = (id: string): string[] =>
  db.all('select entity from record where id = ?', [id]).map(({ entity }) => String(entity))

/** Returns the records that have this ID in a field such as "Parent_ID". */
export const linksTo = (id: string): { entity: string; id: string }[] =>
  db
    .all('select entity, id from record where instr(body, ?) > 0', [`_ID":"${id}"`])
    .map(({ entity, id }) => ({ entity: String(entity), id: String(id) }))

/** For each table that the current transaction has written to, a function that clears its cache. */
let written: Set<() => void> | undefined

/** The change of a row, with the data to undo it. */
export interface Change {
  entity: string
  id: string
  scope: string
  /** The row before the change. Missing for a new row. */
  before?: AnyRow
  /** The JSON text of the row after the change. Missing if the row was removed. */
  after?: string
}

/** The first change of each row during `recordChanges`. */
let recording: Map<string, Change> | undefined

const textOf = ({ entity, id }: Change): string | undefined => JSON.stringify(table(entity).find(id))

/** Runs `work`, and returns its result with the changes, which can be passed to `undo`. */
export function recordChanges<R>(work: () => R): { result: R; changes: Change[] } {
  const changes = new Map<string, Change>()
  recording = changes
  try {
    return { result: work(), changes: [...changes.values()].map(change => ({ ...change, after: textOf(change) })) }
  } finally {
    recording = undefined
  }
}

/** Restores all rows as they were. Returns `false`, and restores none, if one of them has been changed again since. */
export function undo(changes: readonly Change[]): boolean {
  if (changes.some(change => textOf(change) !== change.after)) return false
  for (const { entity, id, scope, before } of changes.toReversed()) {
    const rows = table(entity)
    const now = rows.find(id)
    if (!before) rows.remove(id)
    else if (!now) rows.insert(scope, before)
    else rows.update(id, { ...Object.fromEntries(Object.keys(now).map(field => [field, undefined])), ...before })
  }
  return true
}

/** Runs `work` in a database transaction, and rolls back if it throws. `work` must be synchronous. */
export function runInTransaction<R>(work: () => R): R {
  if (written) return work()
  written = new Set()
  try {
    const result = work()
    if (result instanceof Promise) throw new TypeError('Work that waits can not be stored as one')
    if (written.size) db.exec('commit')
    return result
  } catch (error) {
    for (const forget of written) forget()
    // After a full disk, the database has already rolled back the transaction.
    if (db.inTransaction) db.exec('rollback')
    throw error
  } finally {
    written = undefined
  }
}

/** The rows of one scope by ID. The list is created when it is first needed. */
interface ScopeRows<T> {
  byID: Map<string, T>
  list?: T[]
}
/** The cache of a table. */
interface Loaded<T> {
  scopes: Map<string, ScopeRows<T>>
  /** The scope of each row, by the row's ID. */
  scopeOf: Map<string, string>
  /** The spelling of each field, by its name as written and in lower case. */
  fields: Map<string, string>
  /** How many entries of `renamed` the rows contain already. */
  renames: number
}

/** Returns the same list until a row changes, because `order.ts` caches sorted rows by list. */
const listOf = <T>(part: ScopeRows<T>): T[] => (part.list ??= Object.freeze([...part.byID.values()]) as T[])

interface Named {
  name: string
  scope: string
}
/** The current names of people, customers, projects and others, by ID. */
let names: Map<string, Named> | undefined

function loadNames(): Map<string, Named> {
  // Former names come first, in case a record has been restored.
  const rows = Object.entries({ [formerNames]: 'Name', ...namingTables }).flatMap(([entity, field]) =>
    db.all('select id, scope, json_extract(body, ?) as name from record where entity = ?', [`$.${field}`, entity])
  )
  return new Map(rows.map(({ id, scope, name }) => [String(id), { name: String(name ?? ''), scope: String(scope) }]))
}

function findNamed(id: string): Named | undefined {
  names ??= loadNames()
  return names.get(id)
}

/**
 * Returns the names for a row: those of people, and of what belongs to the row's organisation. Users can store any ID, which must not
 * reveal the names of other organisations' customers and projects.
 */
function namesFor(scope: string, { Organization_ID, ProjectInfo_ID }: AnyRow): NameOf {
  const organisationOf = (place: string): string => findNamed(place)?.scope || place
  const home = organisationOf(scope || String(Organization_ID ?? ProjectInfo_ID ?? ''))
  return id => {
    const found = findNamed(id)
    return found && (!found.scope || organisationOf(found.scope) === home) ? found.name : undefined
  }
}

/**
 * The IDs of the records that were renamed while the server runs. Each table updates its rows when it is next used: all at once would
 * delay other requests.
 */
const renamed: string[] = []

function updateNames<T extends Row>(loaded: Loaded<T>): boolean {
  const ids = renamed.slice(loaded.renames)
  loaded.renames = renamed.length
  let hasChanged = false
  for (const [scope, part] of loaded.scopes)
    for (const [key, row] of part.byID) {
      const nameOf = namesFor(scope, row as Row as AnyRow)
      const fresh = ids.reduce((row, id) => withCurrentNames(row, held => (held === id ? nameOf(id) : undefined), id), row)
      if (fresh === row) continue
      part.byID.set(key, fresh)
      part.list = undefined
      hasChanged = true
    }
  return hasChanged
}

/** Adds a row to the cache. It is parsed from the stored text, so that the cache has the same content as after a restart. */
function cacheRow<T extends Row>({ scopes, scopeOf, fields }: Loaded<T>, scope: string, body: string): T {
  const stored = JSON.parse(body)
  const row: T = withCurrentNames(stored, namesFor(scope, stored))
  const { byID } = scopes.get(scope) ?? { byID: new Map<string, T>() }
  scopes.set(scope, { byID: byID.set(row.ID, row) })
  scopeOf.set(row.ID, scope)
  for (const field in row) if (!fields.has(field)) fields.set(field, field).set(field.toLowerCase(), field)
  return row
}

function load<T extends Row>(entity: string): Loaded<T> {
  const loaded: Loaded<T> = { scopes: new Map(), scopeOf: new Map(), fields: new Map(), renames: renamed.length }
  for (const { scope, body } of db.all('select scope, body from record where entity = ? order by rowid', [entity]))
    cacheRow(loaded, String(scope), String(body))
  return loaded
}

function openTable<T extends Row>(entity: string): Table<T> {
  let loaded: Loaded<T> | undefined
  function rows(): Loaded<T> {
    loaded ??= load(entity)
    // Before the first write of a transaction, all names are committed.
    if (loaded.renames < renamed.length && updateNames(loaded) && db.inTransaction) written?.add(forget)
    return loaded
  }
  const forget = () => {
    loaded = undefined
  }

  function find(id = '', scope = rows().scopeOf.get(id) ?? ''): T | undefined {
    return rows().scopes.get(scope)?.byID.get(id)
  }

  function write(id: string, scope: string, sql: string, values: string[]): void {
    const key = `${entity} ${id}`
    if (recording && !recording.has(key)) recording.set(key, { entity, id, scope, before: find(id) as AnyRow | undefined })
    if (written?.size === 0) db.exec('begin')
    written?.add(forget)
    db.run(sql, values)
  }

  const nameField = namingTables[entity]
  /** Updates the records that contain the name of a row, if that has changed. */
  function updateCopiedNames({ ID, ...row }: Row, scope: string): void {
    const name = (row as AnyRow)[nameField ?? '']
    const old = findNamed(ID)
    if (typeof name !== 'string' || name === old?.name) return
    written?.add(() => {
      names = undefined
    })
    names?.set(ID, { name, scope })
    if (old) renamed.push(ID)
  }

  return {
    entity,
    find,
    fieldNamed: name => rows().fields.get(name.toLowerCase()),
    all(...scope) {
      const { scopes } = rows()
      if (!scope.length) return [...scopes.values()].flatMap(listOf)
      const part = scopes.get(scope[0] ?? '')
      return part ? listOf(part) : []
    },
    scopeOf: (id = '') => rows().scopeOf.get(id),
    insert(scope, row) {
      const into = rows()
      const body = JSON.stringify(row)
      write(row.ID, scope, 'insert into record values (?, ?, ?, ?)', [entity, row.ID, scope, body])
      if (nameField) updateCopiedNames(row, scope)
      return cacheRow(into, scope, body)
    },
    update(id, changes) {
      const old = find(id)
      if (!old) throw new Error(`${entity} has no row ${id}`)
      const row = { ...old, ...changes, ID: id }
      const body = JSON.stringify(row)
      const scope = rows().scopeOf.get(id) ?? ''
      write(id, scope, 'update record set body = ? where entity = ? and id = ?', [body, entity, id])
      if (nameField) updateCopiedNames(row, scope)
      return cacheRow(rows(), scope, body)
    },
    remove(id) {
      const { scopes, scopeOf } = rows()
      write(id, scopeOf.get(id) ?? '', 'delete from record where entity = ? and id = ?', [entity, id])
      const part = scopes.get(scopeOf.get(id) ?? '')
      if (part) Object.assign(part, { list: undefined }).byID.delete(id)
      scopeOf.delete(id)
      if (nameField) keepName(id)
    }
  }
}

/** Other records may contain the name of a deleted one in an older version. */
function keepName(id: string): void {
  const former = table<Row & { Name?: string }>(formerNames)
  const { name: Name, scope = '' } = findNamed(id) ?? {}
  if (former.find(id)) former.update(id, { Name })
  else former.insert(scope, { ID: id, Name })
}

const tables = new Map<string, unknown>()

export function table<T extends Row = AnyRow>(entity: string): Table<T> {
  const opened = (tables.get(entity) as Table<T> | undefined) ?? openTable<T>(entity)
  tables.set(entity, opened)
  return opened
}
