/**
 * The records: held in memory, with a database file behind them, so that a search needs no disk and a restart loses nothing.
 *
 *   const stations = table<SideStation>('ProjectSideStation')
 *   stations.insert(projectID, { ID: newID(), Name: '一号楼' })
 *
 * A row is never changed in place: `update` puts a new one. What runs inside `together` is stored whole or not at all.
 */
import { randomUUID } from 'node:crypto'
import { db } from './database'

export interface Row {
  readonly ID: string
}
/** A record of which no more is known. */
export type AnyRow = Row & Readonly<Record<string, unknown>>

export interface Table<T extends Row = AnyRow> {
  entity: string
  /** The rows of one project or organisation, oldest first; without one, all there are. */
  all(scope?: string): T[]
  /** Nothing also where the row belongs to another scope than the one given. */
  find(id: string | undefined, scope?: string): T | undefined
  scopeOf(id: string | undefined): string | undefined
  /** The spelling of a field that some row has, by its name in any case. */
  fieldNamed(name: string): string | undefined
  insert(scope: string, row: T): T
  /** Lays the changes over the row. */
  update(id: string, changes: Partial<T>): T
  remove(id: string): void
}

export const newID = (): string => randomUUID()

/** The names of the tables that have a row with this ID. */
export const tablesWith = (id: string): string[] =>
  db.all('select entity from record where id = ?', [id]).map(({ entity }) => String(entity))

/** For each table that the running `together` has written to, how to forget what it holds in memory. */
let written: Set<() => void> | undefined

/** Runs several writes as one: when one fails, none has happened. The work must not wait for anything. */
export function together<R>(work: () => R): R {
  if (written) return work()
  written = new Set()
  try {
    const result = work()
    if (result instanceof Promise) throw new TypeError('Work that waits can not be stored as one')
    if (written.size) db.exec('commit')
    return result
  } catch (error) {
    for (const forget of written) forget()
    // A full disk has ended the transaction already.
    if (db.inTransaction) db.exec('rollback')
    throw error
  } finally {
    written = undefined
  }
}

/** The rows by scope and ID, and each row's scope by its ID. */
interface Held<T> {
  scopes: Map<string, Map<string, T>>
  scopeOf: Map<string, string>
}

/** Takes the row from the stored text: so memory holds what a restart finds, in strings that compare fast. */
function hold<T extends Row>({ scopes, scopeOf }: Held<T>, scope: string, body: string): T {
  const row: T = JSON.parse(body)
  const rows = scopes.get(scope) ?? new Map<string, T>()
  scopes.set(scope, rows.set(row.ID, row))
  scopeOf.set(row.ID, scope)
  return row
}

function load<T extends Row>(entity: string): Held<T> {
  const held: Held<T> = { scopes: new Map(), scopeOf: new Map() }
  for (const { scope, body } of db.all('select scope, body from record where entity = ? order by rowid', [entity]))
    hold(held, String(scope), String(body))
  return held
}

function open<T extends Row>(entity: string): Table<T> {
  let held: Held<T> | undefined
  const rows = () => (held ??= load(entity))
  const forget = () => {
    held = undefined
  }

  function write(sql: string, values: string[]): void {
    if (written?.size === 0) db.exec('begin')
    written?.add(forget)
    db.run(sql, values)
  }

  const spellings = new Map<string, string>()
  function fieldNamed(name: string): string | undefined {
    const wanted = name.toLowerCase()
    const known = spellings.get(wanted)
    if (known) return known
    for (const part of rows().scopes.values())
      for (const row of part.values())
        for (const field in row) {
          if (field.toLowerCase() !== wanted) continue
          spellings.set(wanted, field)
          return field
        }
  }

  function find(id = '', scope = rows().scopeOf.get(id) ?? ''): T | undefined {
    return rows().scopes.get(scope)?.get(id)
  }

  return {
    entity,
    find,
    fieldNamed,
    all(scope) {
      const { scopes } = rows()
      return scope === undefined ? [...scopes.values()].flatMap(part => [...part.values()]) : [...(scopes.get(scope)?.values() ?? [])]
    },
    scopeOf: (id = '') => rows().scopeOf.get(id),
    insert(scope, row) {
      const into = rows()
      const body = JSON.stringify(row)
      write('insert into record values (?, ?, ?, ?)', [entity, row.ID, scope, body])
      return hold(into, scope, body)
    },
    update(id, changes) {
      const old = find(id)
      if (!old) throw new Error(`${entity} has no row ${id}`)
      const body = JSON.stringify({ ...old, ...changes, ID: id })
      write('update record set body = ? where entity = ? and id = ?', [body, entity, id])
      return hold(rows(), rows().scopeOf.get(id) ?? '', body)
    },
    remove(id) {
      write('delete from record where entity = ? and id = ?', [entity, id])
      const { scopes, scopeOf } = rows()
      scopes.get(scopeOf.get(id) ?? '')?.delete(id)
      scopeOf.delete(id)
    }
  }
}

const tables = new Map<string, unknown>()

export function table<T extends Row = AnyRow>(entity: string): Table<T> {
  const opened = (tables.get(entity) as Table<T> | undefined) ?? open<T>(entity)
  tables.set(entity, opened)
  return opened
}
