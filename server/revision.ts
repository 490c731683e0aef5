/**
 * Revisions identify the content of records. Each response that contains a record also contains its `Revision`, and a write that concerns
 * an existing record names the one that the user saw as its `BaseRevision`.
 */
import { createHash } from 'node:crypto'
import { homeOf } from './area'
import { type AnyTable, descendantsOf } from './children'
import type { AnyRow, Row, Table } from './rows'

/**
 * What readers leave on a record, and its place in a list. These fields change without anybody editing the record, so they don't count for
 * its revision, and only actions set them.
 */
export const marks: ReadonlySet<string> = new Set(['Readable', 'IsRead', 'IsReminded', 'LikeUserInfo'])
const uncounted = new Set([...marks, 'Sort'])

const digest = (text: string): string => createHash('sha1').update(text).digest('base64url').slice(0, 12)
/** The result stays short for any number of hashes. */
const combine = (hashes: readonly string[]): string => (hashes.length > 1 ? digest(hashes.join()) : hashes.join())

/** Returns a function that hashes rows. They are immutable, so each is hashed only once. */
function createHasher() {
  const hashes = new WeakMap<Row, string>()
  return (row: Row, omitted: readonly string[] = []): string => {
    const content = () => JSON.stringify(row, (field, value) => (uncounted.has(field) || omitted.includes(field) ? undefined : value))
    const hash = hashes.get(row) ?? digest(content())
    hashes.set(row, hash)
    return hash
  }
}
// A row can be a record of its own, without some of its fields, and a part of another record.
const hashRecord = createHasher()
const hashPart = createHasher()

/** Returns the revision of a record's own content. Returns `undefined` if there is no record with this ID. */
export function ownRevision(rows: AnyTable, id: string): string | undefined {
  const row = rows.find(id)
  if (!row) return undefined
  const { parts, copied = [], additions = [] } = homeOf(rows)?.rules ?? {}
  const own = parts?.(row as AnyRow, rows.scopeOf(id) ?? '') ?? []
  return combine([hashRecord(row, [...copied, ...additions]), ...own.map(part => hashPart(part))])
}

const additionsTo = (rows: AnyTable, row: Row): Row[] =>
  (homeOf(rows)?.rules.additions ?? []).flatMap(field => ((row as AnyRow)[field] as Row[] | undefined) ?? [])

function isLastWriter({ ID }: Row, written: Row): boolean {
  const { UpdatedUserInfo, CreatedBy } = written as AnyRow
  return String(UpdatedUserInfo ?? CreatedBy).includes(ID)
}

/**
 * Returns the revision of a record as clients get it. After "~", it also identifies what other users have added to the record: that is
 * deleted with it. What the user has written last doesn't count, because a page may not have loaded the record again after it.
 */
export function revisionOf(rows: AnyTable, id: string, user: Row): string | undefined {
  const row = rows.find(id)
  if (!row) return undefined
  const additions = additionsTo(rows, row).filter(addition => !isLastWriter(user, addition))
  const children = descendantsOf(rows, row).filter(child => !isLastWriter(user, child.row))
  const added = [...additions.map(addition => hashPart(addition)), ...children.map(child => ownRevision(child.rows, child.row.ID) ?? '')]
  return [ownRevision(rows, id), combine(added)].filter(Boolean).join('~')
}

/** Returns the part of a revision that identifies the record's own content. */
export const ownPart = (revision: string): string => revision.replace(/~.*/, '')

/** Adds the revision to each record in the response of an action: to a single one, and to those in a list or in a field of an object. */
export function withRevisions(response: unknown, rows: Table, user: Row, depth = 0): unknown {
  if (!(response instanceof Object) || depth > 2) return response
  if (Array.isArray(response)) return response.map(row => withRevisions(row, rows, user, depth + 1))
  if (!('ID' in response))
    return Object.fromEntries(Object.entries(response).map(([name, value]) => [name, withRevisions(value, rows, user, depth + 1)]))
  const Revision = 'Revision' in response ? undefined : revisionOf(rows, String(response.ID), user)
  return Revision ? { ...response, Revision } : response
}
