/**
 * Carries out each write once. The app sends a key with what isn't idempotent by nature, and repeats it when the response was
 * lost. The same request gets the stored response. A changed one replaces the first attempt: what that has written is undone
 * before the request is carried out again.
 */
import { createHash } from 'node:crypto'
import { timeText } from './clock'
import { throwHttpError } from './httpError'
import type { User } from './people'
import { type AnyRow, type Change, linksTo, newID, type Row, recordChanges, type Table, table, undo } from './rows'

interface Handled extends Row {
  Time: string
  /** The hash of the query and the body. */
  Content: string
  Response: unknown
  Changes: Change[]
  /** The IDs given to new records. The next attempt uses them again, so that links to them stay valid. */
  NewIDs: string[]
}
const handled = table<Handled>('HandledRequest')

/** How long a form may stay open before it is sent again. */
const lifetime = 7 * 86_400_000

export interface Write {
  user: User
  /** Method and path. */
  endpoint: string
  key: string
  /** Query and body. */
  content: unknown
}

/** For `JSON.stringify`. iPhones send the fields of a retry in another order. */
const sortFields = (_: string, value: unknown): unknown =>
  value && typeof value === 'object' && !Array.isArray(value)
    ? Object.fromEntries(Object.entries(value).sort(([a], [b]) => (a < b ? -1 : 1)))
    : value

const hash = (value: unknown): string =>
  createHash('sha256')
    .update(JSON.stringify(value, sortFields) ?? '')
    .digest('base64')
const idOf = ({ user, endpoint, key }: Write): string => hash([user.ID, endpoint.toLowerCase(), key])

function remember(write: Write, entry: Omit<Handled, 'ID' | 'Time' | 'Content'>): void {
  const ID = idOf(write)
  if (handled.find(ID)) handled.remove(ID)
  for (const old of handled.all(write.user.ID)) {
    if (old.Time > timeText(Date.now() - lifetime)) break
    handled.remove(old.ID)
  }
  handled.insert(write.user.ID, { ID, Time: timeText(Date.now()), Content: hash(write.content), ...entry })
}

/** Gives new records their IDs. A retry finds the records of the first attempt here. */
export interface Attempt {
  createID(): string
  /** The record that the first attempt has created in a table, if somebody has built on it since: it is updated instead. */
  existing(rows: Table): AnyRow | undefined
}

export const firstAttempt: Attempt = { createID: newID, existing: () => undefined }

/** Whether other records refer to one that was created by these changes, such as the children of a plan item. Undoing would orphan them. */
function isBuiltOn(changes: readonly Change[]): boolean {
  const own = new Set(changes.map(({ id }) => id))
  const isOther = (link: { entity: string; id: string }) => link.entity !== handled.entity && !own.has(link.id)
  return changes.some(({ id, before }) => !before && linksTo(id).some(isOther))
}

function attemptAfter(earlier: Handled | undefined, NewIDs: string[]): Attempt {
  const usedIDs = [...(earlier?.NewIDs ?? [])]
  let mayCreate = !earlier || (!isBuiltOn(earlier.Changes) && undo(earlier.Changes))
  const keep = (id: string) => {
    NewIDs.push(id)
    return id
  }
  return {
    createID() {
      if (!mayCreate) throwHttpError('内容已提交，且已有后续处理，请返回刷新后再修改', 409)
      return keep(usedIDs.shift() ?? newID())
    },
    existing(rows) {
      const record = usedIDs.map(id => rows.find(id)).find(Boolean)
      if (!record) return undefined
      mayCreate = true
      // The other IDs may still belong to the record's parts, so new parts get new IDs.
      usedIDs.length = 0
      keep(record.ID)
      return record
    }
  }
}

/** Runs `work` unless the write has been handled before, and returns the response. Call it in a transaction. */
export function once(write: Write, work: (attempt: Attempt) => unknown): unknown {
  const earlier = handled.find(idOf(write))
  if (earlier?.Content === hash(write.content)) return earlier.Response
  const NewIDs: string[] = []
  const attempt = attemptAfter(earlier, NewIDs)
  const { result, changes } = recordChanges(() => work(attempt))
  remember(write, { Response: result, Changes: changes, NewIDs })
  return result
}

/** The same for an upload, which takes too long for a transaction. */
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
    remember(write, { Response, Changes: [], NewIDs: [] })
    return Response
  }
  // The client reads the response only after it has sent the whole file.
  for await (const _ of content);
  return earlier.Response as R
}
