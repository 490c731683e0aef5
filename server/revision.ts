/**
 * Revisions identify the content of records. Each response that contains a record also contains its `Revision`, and a write that concerns
 * an existing record names the one that the user saw as its `BaseRevision`.
 */
import { createHash } from 'node:crypto'
import { homeOf } from './area'
import type { AnyRow, Row, Table } from './rows'

/**
 * What readers leave on a record, and its place in a list. These fields change without anybody editing the record, so they don't count for
 * its revision, and only actions set them.
 */
export const marks: ReadonlySet<string> = new Set(['Readable', 'IsRead', 'IsReminded', 'LikeUserInfo'])
const uncounted = new Set([...marks, 'Sort'])

/** Rows are immutable, so each is hashed only once. */
const hashes = new WeakMap<Row, string>()
function hashOf(row: Row): string {
  const content = () => JSON.stringify(row, (field, value) => (uncounted.has(field) ? undefined : value))
  const hash = hashes.get(row) ?? createHash('sha1').update(content()).digest('base64url').slice(0, 12)
  hashes.set(row, hash)
  return hash
}

/** A table of records with revisions. */
export type Revised = Pick<Table<Row>, 'entity' | 'find' | 'scopeOf'>

/** Returns the revision of a stored record, or `undefined` if there is none with this ID. */
export function revisionOf(rows: Revised, id: string): string | undefined {
  const row = rows.find(id)
  if (!row) return undefined
  const { parts, copied = [] } = homeOf(rows)?.rules ?? {}
  const own = copied.length ? { ...row, ...Object.fromEntries(copied.map(field => [field, undefined])) } : row
  return [own, ...(parts?.(row as AnyRow, rows.scopeOf(id) ?? '') ?? [])].map(hashOf).join('.')
}

/** Adds the revision to each record in the response of an action: to a single one, and to those in a list or in a field of an object. */
export function withRevisions(response: unknown, rows: Table, depth = 0): unknown {
  if (!(response instanceof Object) || depth > 2) return response
  if (Array.isArray(response)) return response.map(row => withRevisions(row, rows, depth + 1))
  if (!('ID' in response))
    return Object.fromEntries(Object.entries(response).map(([name, value]) => [name, withRevisions(value, rows, depth + 1)]))
  const Revision = 'Revision' in response ? undefined : revisionOf(rows, String(response.ID))
  return Revision ? { ...response, Revision } : response
}
