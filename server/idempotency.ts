/**
 * Carries out each write once. The app sends a key with what isn't idempotent by nature, and repeats it when the response was
 * lost. The same request gets the stored response. A changed one replaces the first attempt: what that has written is undone
 * before the request is carried out again.
 */
import { createHash } from 'node:crypto'
import { deflateRawSync, inflateRawSync } from 'node:zlib'
import { type Change, linksTo, recordChanges, undo } from './changes'
import { timeText } from './clock'
import { throwHttpError } from './httpError'
import type { User } from './people'
import { ownRevision } from './revision'
import { type AnyRow, idsIn, newID, type Row, type Table, table } from './rows'

interface Outcome {
  Response: unknown
  Changes: Change[]
}
interface Handled extends Row {
  Time: string
  /** The hash of the query and the body. */
  Content: string
  /** The `Outcome`, compressed: all rows are in memory, and a large organisation writes some 50,000 times a week. */
  Packed: string
  /** The IDs in the changes, as one text. Missing in rows of older versions, which contain the outcome itself. */
  About?: string
  /** The IDs given to new records. The next attempt uses them again, so that links to them stay valid. */
  NewIDs: string[]
  /** The changes can't be undone any more. */
  IsFinal?: boolean
}
const handled = table<Handled>('HandledRequest')

/** How long a form may stay open before it is sent again. */
const LIFETIME = 7 * 86_400_000
export function removeOldWrites(): void {
  const limit = timeText(Date.now() - LIFETIME)
  for (const { ID, Time } of handled.all()) if (Time < limit) handled.remove(ID)
}

export interface Write {
  user: User
  /** Method and path. */
  endpoint: string
  key: string
  /** Query and body. */
  content: unknown
}

/**
 * For `JSON.stringify`. iPhones send the fields of a retry in another order, and the revision that a retry names may be that of the first
 * attempt: neither makes it another request.
 */
const comparable = (_: string, value: unknown): unknown =>
  value && typeof value === 'object' && !Array.isArray(value)
    ? Object.fromEntries(
        Object.entries(value)
          .filter(([field]) => field !== 'BaseRevision')
          .sort(([a], [b]) => (a < b ? -1 : 1))
      )
    : value

const hash = (value: unknown): string =>
  createHash('sha256')
    .update(JSON.stringify(value, comparable) ?? '')
    .digest('base64')
const idOf = ({ user, endpoint, key }: Write): string => hash([user.ID, endpoint.toLowerCase(), key])

function remember(write: Write, outcome: Outcome, NewIDs: string[]): void {
  const ID = idOf(write)
  if (handled.find(ID)) handled.remove(ID)
  handled.insert(write.user.ID, {
    ID,
    Time: timeText(Date.now()),
    Content: hash(write.content),
    Packed: deflateRawSync(JSON.stringify(outcome)).toString('base64'),
    About: idsOf(outcome.Changes),
    NewIDs
  })
}
const outcomeOf = (row: Handled): Outcome =>
  row.About === undefined ? (row as Handled & Outcome) : JSON.parse(inflateRawSync(Buffer.from(row.Packed, 'base64')).toString())

const idsOf = (changes: readonly Change[]): string => [...new Set(changes.flatMap(({ id, after = '' }) => [id, ...idsIn(after)]))].join(' ')

/** One try of a write. A retry finds what the first attempt has done here. */
export interface Attempt {
  /** Returns the ID for a new record. A retry uses the IDs of the first attempt again, so that links to its records stay valid. */
  createID(): string
  /** The record that the first attempt has created in a table, if that can't be undone any more: it is updated instead. */
  existing(rows: Table): AnyRow | undefined
  /** The revision that the first attempt gave to a record. The user may have seen its result before the retry. */
  revisionOf(id: string): string | undefined
}

export const firstAttempt: Attempt = { createID: newID, existing: () => undefined, revisionOf: () => undefined }

/** Whether other records refer to one that was created by these changes, such as the children of a plan item. Undoing would orphan them. */
function isBuiltOn(changes: readonly Change[]): boolean {
  const own = new Set(changes.map(({ id }) => id))
  const isOther = (link: { entity: string; id: string }) => link.entity !== handled.entity && !own.has(link.id)
  return changes.some(({ id, before }) => !before && linksTo(id).some(isOther))
}

/** Undoes the first attempt, if there was one, and returns the next one. Its new records are added to `NewIDs`. */
function attemptAfter(earlier: Handled | undefined, NewIDs: string[]) {
  const { NewIDs: earlierIDs = [], IsFinal } = earlier ?? {}
  const { Changes } = earlier ? outcomeOf(earlier) : { Changes: [] }
  const revisions = new Map(Changes.map(({ entity, id }) => [id, ownRevision(table(entity), id)]))
  const isUndone = !IsFinal && !isBuiltOn(Changes) && undo(Changes)
  const usedIDs = isUndone ? [...earlierIDs] : []
  let updated: AnyRow | undefined
  const attempt: Attempt = {
    createID() {
      const id = usedIDs.shift() ?? newID()
      NewIDs.push(id)
      return id
    },
    existing(rows) {
      const record = earlierIDs.map(id => rows.find(id)).find(Boolean)
      if (record && !updated) NewIDs.push(record.ID)
      // The other IDs may still belong to the record's parts, so new parts get new IDs.
      if (record) usedIDs.length = 0
      updated ??= record
      return record
    },
    revisionOf: id => revisions.get(id)
  }
  const mustReplace = () => isUndone || updated || throwHttpError('内容已提交，且已有后续处理，请返回刷新后再修改', 409)
  return { attempt, mustReplace }
}

/**
 * Runs `work` unless the write has been handled before, and returns the response. Call it in a transaction.
 *
 * Others may have built on the first attempt, so that it can't be undone. Then a retry with other values can only update the record that
 * the first attempt has created, and is rejected if it does anything else.
 */
export function once(write: Write, work: (attempt: Attempt) => unknown): unknown {
  const earlier = handled.find(idOf(write))
  if (earlier?.Content === hash(write.content)) return outcomeOf(earlier).Response
  const NewIDs: string[] = []
  const { attempt, mustReplace } = attemptAfter(earlier, NewIDs)
  try {
    const { result, changes } = recordChanges(() => work(attempt))
    mustReplace()
    remember(write, { Response: result, Changes: changes.filter(({ entity }) => entity !== handled.entity) }, NewIDs)
    return result
  } catch (error) {
    // What stands in the way of the retry is often the first attempt itself.
    mustReplace()
    throw error
  }
}

/**
 * Keeps retries from undoing earlier writes about a record. Call it when users lose the right to change it: a retry with other values would
 * still remove what they have written.
 */
export function finalise(record: string): void {
  const isAbout = (row: Handled) => (row.About ?? idsOf(outcomeOf(row).Changes)).includes(record)
  for (const row of handled.all()) if (!row.IsFinal && isAbout(row)) handled.update(row.ID, { IsFinal: true })
}

/** Does the same as `once` for an upload, which takes too long for a transaction. */
export async function uploadOnce<R>(
  user: User,
  key: string | undefined,
  content: AsyncIterable<unknown> | Iterable<unknown>,
  store: () => Promise<R>
): Promise<R> {
  if (!key) return store()
  const write = { user, endpoint: 'upload', key, content: '' }
  const earlier = handled.find(idOf(write))
  if (!earlier) {
    const Response = await store()
    remember(write, { Response, Changes: [] }, [])
    return Response
  }
  // The client reads the response only after it has sent the whole file.
  for await (const _ of content);
  return outcomeOf(earlier).Response as R
}
