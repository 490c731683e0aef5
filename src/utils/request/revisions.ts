/**
 * Each edit and each action names the revision of its record that the user has seen, as `BaseRevision`. The server rejects it with 409 if
 * somebody else has changed the record since.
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
  /** The request body. Rows of a list name their own revisions. */
  readonly body: unknown
  /** Takes the response to the write. */
  accept(response: unknown): void
  /** Call it after a conflict. Returns whether the caller merges again. Otherwise the user is told, and may repeat the write. */
  reject(): boolean
}

/** Returns what a write tells the server about the state that the user has seen. */
export function nameRevision(url: string, body: unknown): NamedRevision {
  const rows = Array.isArray(body) ? (body as Revised[]) : undefined
  const { record = {}, isMerged = false } = rows ? {} : (basisOf(url, body) ?? {})
  const records = rows ?? [record]
  return {
    // The start of an approval names the revision of its summary itself, which the user's own writes make outdated, too.
    BaseRevision: (body as { BaseRevision?: unknown } | undefined)?.BaseRevision ?? latest(record),
    body: rows?.map(({ Revision, ...row }) => ({ ...row, BaseRevision: latest({ Revision }) })) ?? body,
    accept(response) {
      const received = [response].flat() as (Revised | undefined)[]
      for (const one of records) replace(one, received.find(other => other?.ID === one.ID)?.Revision)
    },
    reject() {
      if (!isMerged) for (const one of records) replace(one)
      return isMerged
    }
  }
}
