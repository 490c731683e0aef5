/**
 * Each edit and each action names the revision of its record that the user has seen, as `BaseRevision`. The server rejects it with 409 if
 * another user has changed the record since. During development, a write that names no state is reported.
 */
import { isGuid } from '../where'

export interface Revised {
  ID?: string
  Revision?: unknown
}

interface Basis {
  readonly record: Revised
  /** The caller merges the values again after a conflict, without asking the user. */
  readonly isMerged: boolean
}
/** The records of the edits and actions that are running. */
const running = new Set<Basis>()

/** Runs an edit of a record or an action on it: its writes name the record's revision. */
export async function basedOn<T>(record: Revised, work: () => T | Promise<T>, isMerged = false): Promise<T> {
  const basis = { record, isMerged }
  running.add(basis)
  try {
    return await work()
  } finally {
    running.delete(basis)
  }
}

/** By revision: the one that the user's own write has turned it into, if the server has sent it. Own writes are no conflict. */
const successors = new Map<unknown, unknown>()
const latest = ({ Revision }: Revised): unknown =>
  successors.has(Revision) ? latest({ Revision: successors.get(Revision) }) : Revision || undefined

function replace(record: Revised, next?: unknown): void {
  const revision = latest(record)
  if (!revision || revision === next) return
  successors.set(revision, next)
  successors.delete(next)
}

/** The records that the server has sent with a revision, by ID. */
const revised = new Map<string, Revised>()
/** Enough for all open pages. The writes to a forgotten record aren't reported. */
const maxRevised = 5000
const isRevised = (id: unknown) => revised.has(String(id).toLowerCase())

/** Stores the revisions of the records in a response: of a single one, of those in a list, or in a field of an object. */
export function rememberRevised(response: unknown, received = revised, depth = 0): void {
  if (!(response instanceof Object) || depth > 2) return
  const { ID, Revision } = response as Revised
  if (!Revision) for (const value of Object.values(response)) rememberRevised(value, received, depth + 1)
  else if (ID) received.set(ID.toLowerCase(), { ID, Revision })
  if (received.size > maxRevised) received.clear()
}

/** Forgets all records at logout. */
export function forgetRevisions(): void {
  revised.clear()
  successors.clear()
}

const namesState = (...parts: unknown[]) => /\b(BaseRevision|SeenState|Neighbour_ID)\b/.test(JSON.stringify(parts))

/** Reports a write to a record with a revision that names no state: it would replace or delete what the user hasn't seen. */
export function reportBlindWrite(method: string, url: string, query: unknown, body: unknown): void {
  const [path = ''] = url.split('?')
  const inPath = path
    .replace(/^\/api\/\w*(Pro|Orz)\/[^/]+/i, '')
    .split('/')
    .filter(isGuid)
  // The ID in the body of a POST request is that of a parent.
  const rows = inPath.length || method === 'POST' ? [] : ([body].flat() as (Revised | undefined)[])
  const isBlind = inPath.some(isRevised) ? !namesState(body) : rows.some(row => isRevised(row?.ID) && !namesState(row))
  if (isBlind && !namesState(url, query))
    console.error(`${method} ${path} names no state of its record: see common/actOn.ts, or .anyState in api/endpoint.ts.`)
}

/** Returns the running edit or action whose record the write names: last in its path, or in its body. */
function basisOf(url: string, body: unknown): Basis | undefined {
  const { ID, PrimaryKeyValue } = (body ?? {}) as Record<string, unknown>
  const named = [url.split(/[/?]/).findLast(isGuid), ID, PrimaryKeyValue].map(id => String(id).toLowerCase())
  return [...running].findLast(
    ({ record, isMerged }) =>
      record.ID && (named.includes(record.ID.toLowerCase()) || (isMerged && JSON.stringify(body)?.includes(record.ID)))
  )
}

interface NamedRevision {
  readonly BaseRevision?: unknown
  /** The write belongs to an edit or action on a record with a revision. After an own write, it may name none. */
  readonly isBased: boolean
  /** After a conflict, the caller merges the values again. Otherwise the user is told, and acts again once the page shows the new state. */
  readonly isMerged: boolean
  /** The request body. Rows of a list name their own revisions. */
  readonly body: unknown
  /** Takes the response to the write. */
  accept(response: unknown): void
}

/** Returns what a write tells the server about the state that the user has seen. */
export function nameRevision(url: string, body: unknown): NamedRevision {
  const rows = Array.isArray(body) ? (body as Revised[]) : undefined
  const { record = {}, isMerged = false } = rows ? {} : (basisOf(url, body) ?? {})
  const records = rows ?? [record]
  return {
    // The start of an approval names the revision of its summary itself, which the user's own writes make outdated, too.
    BaseRevision: (body as { BaseRevision?: unknown } | undefined)?.BaseRevision ?? latest(record),
    isBased: Boolean(record.Revision),
    isMerged,
    body: rows?.map(({ Revision, ...row }) => ({ ...row, BaseRevision: latest({ Revision }) })) ?? body,
    accept(response) {
      const received = [response].flat() as (Revised | undefined)[]
      for (const one of records) replace(one, received.find(other => other?.ID === one.ID)?.Revision)
    }
  }
}
