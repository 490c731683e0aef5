/**
 * Stores records in memory and in a database file. The memory is a cache, so that searches don't read the disk.
 *
 *   const stations = table<SideStation>('ProjectSideStation')
 *   stations.insert(projectID, { ID: newID(), Name: '一号楼' })
 *
 * Rows are immutable: `update` replaces them. `transaction.ts` runs several writes as one.
 */
import { randomUUID } from 'node:crypto'
import { parseList } from '@/entities/json'
import { countRenames, findNamed, namesFor, storeName, withNewNames } from './currentNames'
import { db } from './database'
import { formerNames, namingTables, withCurrentNames } from './names'
import { beginWrite, onRollback } from './transaction'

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

/** Returns the rows of a list inside a record, with an ID for each new one: two users who edit the list at once rely on it. */
export const withIDs = <T extends { ID?: string }>(list: unknown): (T & { ID: string })[] =>
  parseList<T>(list).map(row => ({ ...row, ID: row.ID && row.ID !== noID ? row.ID : newID() }))

/** Returns the IDs that a text contains, in lower case. Lists of a model's elements repeat the ID of the model thousands of times. */
export const idsIn = (text: string): string[] => [...new Set(text.toLowerCase().match(/[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/g))]

/** Returns the names of the tables that contain a row with this ID. */
export const tablesWith = (id: string): string[] =>
  db.all('select entity from record where id = ?', [id]).map(({ entity }) => String(entity))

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
  /** How many renames the rows contain already. */
  renames: number
}

/** Returns the same list until a row changes, because `order.ts` caches sorted rows by list. */
const listOf = <T>(part: ScopeRows<T>): T[] => (part.list ??= Object.freeze([...part.byID.values()]) as T[])

/** Updates the names that have changed since the table was last used. Returns whether it contains any of them. */
function updateNames<T extends Row>(loaded: Loaded<T>): boolean {
  const { renames } = loaded
  loaded.renames = countRenames()
  let hasChanged = false
  for (const [scope, part] of loaded.scopes)
    for (const [key, row] of part.byID) {
      const fresh = withNewNames(row, scope, renames)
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
  const loaded: Loaded<T> = { scopes: new Map(), scopeOf: new Map(), fields: new Map(), renames: countRenames() }
  for (const { scope, body } of db.all('select scope, body from record where entity = ? order by rowid', [entity]))
    cacheRow(loaded, String(scope), String(body))
  return loaded
}

function openTable<T extends Row>(entity: string): Table<T> {
  let loaded: Loaded<T> | undefined
  function rows(): Loaded<T> {
    loaded ??= load(entity)
    if (loaded.renames < countRenames() && updateNames(loaded)) onRollback(forget)
    return loaded
  }
  const forget = () => {
    loaded = undefined
  }

  function find(id = '', scope = rows().scopeOf.get(id) ?? ''): T | undefined {
    return rows().scopes.get(scope)?.byID.get(id)
  }

  function write(id: string, scope: string, sql: string, values: string[]): void {
    beginWrite({ entity, id, scope, before: find(id) as AnyRow | undefined }, forget)
    db.run(sql, values)
  }

  const nameField = namingTables[entity]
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
      if (nameField) storeName(row, (row as Row as AnyRow)[nameField], scope)
      return cacheRow(into, scope, body)
    },
    update(id, changes) {
      const old = find(id)
      if (!old) throw new Error(`${entity} has no row ${id}`)
      const row = { ...old, ...changes, ID: id }
      const body = JSON.stringify(row)
      const scope = rows().scopeOf.get(id) ?? ''
      write(id, scope, 'update record set body = ? where entity = ? and id = ?', [body, entity, id])
      if (nameField) storeName(row, (row as Row as AnyRow)[nameField], scope)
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
