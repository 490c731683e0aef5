/**
 * The records: held in memory, with a database file behind them, so that a search needs no disk and a restart loses nothing.
 *
 *   const stations = table<SideStation>('ProjectSideStation')
 *   stations.insert(projectID, { ID: newID(), Name: '一号楼' })
 *
 * A row is never changed in place: `update` puts a new one. What runs inside `together` is stored whole or not at all.
 */
import { randomUUID } from 'node:crypto'
import { mkdirSync, rmSync } from 'node:fs'
import { dirname } from 'node:path'
import sqlite from 'node-sqlite3-wasm'

export interface Row {
  readonly ID: string
  readonly [field: string]: unknown
}

export interface Table<T extends Row = Row> {
  entity: string
  /** The rows of one project or organisation, oldest first; without one, all there are. */
  all(scope?: string): T[]
  /** Nothing also where the row belongs to another scope than the one given. */
  find(id: string | undefined, scope?: string): T | undefined
  scopeOf(id: string): string | undefined
  insert(scope: string, row: T): T
  /** Lays the changes over the row. */
  update(id: string, changes: Partial<T>): T
  remove(id: string): void
}

export const newID = (): string => randomUUID()

export const dataFile = process.env.DB_FILE ?? 'data/site.db'

function open() {
  mkdirSync(dirname(dataFile), { recursive: true })
  // A killed process leaves this folder, and the database would stay locked for ever.
  rmSync(`${dataFile}.lock`, { recursive: true, force: true })
  const db = new sqlite.Database(dataFile)
  db.exec(`pragma synchronous = normal;
    create table if not exists record (
      entity text not null, id text not null, scope text not null, body text not null, unique (entity, id))`)
  return db
}

// The development server loads this file anew after a change, while the database takes one connection only.
const process_ = globalThis as { siteDatabase?: sqlite.Database }
process_.siteDatabase?.close()
const db = open()
process_.siteDatabase = db

/** Forgets what a table holds in memory, for each table that the running `together` has changed. */
let changed: Set<() => void> | undefined

/** Runs several writes as one: when one fails, none has happened. The work must not wait for anything. */
export function together<R>(work: () => R): R {
  if (changed) return work()
  changed = new Set()
  db.exec('begin')
  try {
    const result = work()
    db.exec('commit')
    return result
  } catch (error) {
    db.exec('rollback')
    for (const forget of changed) forget()
    throw error
  } finally {
    changed = undefined
  }
}

interface Held<T> {
  scopes: Map<string, Map<string, T>>
  scopeOf: Map<string, string>
}

function read<T extends Row>(entity: string): Held<T> {
  const held: Held<T> = { scopes: new Map(), scopeOf: new Map() }
  for (const { scope, body } of db.all('select scope, body from record where entity = ? order by rowid', [entity]))
    hold(held, String(scope), JSON.parse(String(body)))
  return held
}

function hold<T extends Row>({ scopes, scopeOf }: Held<T>, scope: string, row: T): void {
  const rows = scopes.get(scope)
  if (rows) rows.set(row.ID, row)
  else scopes.set(scope, new Map([[row.ID, row]]))
  scopeOf.set(row.ID, scope)
}

const tables = new Map<string, Table>()

export function table<T extends Row = Row>(entity: string): Table<T> {
  const known = tables.get(entity)
  if (known) return known as Table<T>
  const made = makeTable<T>(entity)
  tables.set(entity, made as unknown as Table)
  return made
}

function makeTable<T extends Row>(entity: string): Table<T> {
  let held: Held<T> | undefined
  const rows = () => (held ??= read(entity))
  const forget = () => {
    held = undefined
  }

  function write(sql: string, values: string[]): void {
    changed?.add(forget)
    db.run(sql, values)
  }

  const find: Table<T>['find'] = (id = '', scope = rows().scopeOf.get(id)) =>
    rows()
      .scopes.get(scope ?? '')
      ?.get(id)

  return {
    entity,
    all: scope =>
      [...(scope === undefined ? rows().scopes.values() : [rows().scopes.get(scope) ?? new Map()])].flatMap(part => [...part.values()]),
    find,
    scopeOf: id => rows().scopeOf.get(id),
    insert(scope, row) {
      const into = rows()
      write('insert into record values (?, ?, ?, ?)', [entity, row.ID, scope, JSON.stringify(row)])
      hold(into, scope, row)
      return row
    },
    update(id, changes) {
      const old = find(id)
      if (!old) throw new Error(`${entity} has no row ${id}`)
      const row = { ...old, ...changes, ID: id }
      write('update record set body = ? where entity = ? and id = ?', [JSON.stringify(row), entity, id])
      hold(rows(), rows().scopeOf.get(id) ?? '', row)
      return row
    },
    remove(id) {
      const { scopes, scopeOf } = rows()
      write('delete from record where entity = ? and id = ?', [entity, id])
      scopes.get(scopeOf.get(id) ?? '')?.delete(id)
      scopeOf.delete(id)
    }
  }
}
