/**
 * Adds to each write what the server needs to carry it out once, and only on the state that the user has seen. Callers can't forget it.
 *
 * - idempotency.ts gives a write its key. A retry after a lost response has the same one.
 * - revisions.ts names the revision of the record. If it has changed since, the server rejects the write. It reports writes without one.
 * - outdated.ts loads the open pages again if the server may have stored something else than they show.
 *
 * Forms merge an edit with what others have saved before they send it (entities/edit.ts), and again if the server has rejected it. For
 * servers that don't know keys, created.ts looks for the record of the first attempt.
 */
import { type ApiError, isEditConflict, isRejected, mayBeStored } from './error'
import { keyWrite } from './idempotency'
import { markOutdated, reloadOutdated } from './outdated'
import { nameRevision, reportBlindWrite } from './revisions'

type Fields = Record<string, unknown>

/** Adds fields to a request: to a JSON object, otherwise to the query. Servers of another origin may refuse a header. */
function withFields(added: Fields, query: Fields | undefined, body: unknown): { query?: Fields; body?: unknown } {
  const isRecord = Object.prototype.toString.call(body) === '[object Object]'
  return isRecord ? { query, body: { ...(body as object), ...added } } : { query: { ...query, ...added }, body }
}

interface Write {
  method: string
  url: string
  query?: Fields
  body?: unknown
  /** It must not be carried out twice. */
  once: boolean
  isEntered: boolean
  anyState?: boolean | undefined
}

/** Registers a write that is about to be sent. Returns its query and body, and the functions that take its outcome. */
export function registerWrite({ method, url, query, body, once, isEntered, anyState }: Write) {
  const revision = nameRevision(url, body)
  // The retry of a merged edit is merged with what the first attempt has stored, so it changes nothing twice. With a key, the server would
  // reject it once others have built on the first attempt.
  const isIdempotent = revision.isBased && revision.isMerged
  const keyed = once && !isIdempotent ? keyWrite(method, url, query, body, isEntered) : undefined
  const { BaseRevision } = revision
  const content = withFields({ ...(keyed && { ClientKey: keyed.key }), ...(BaseRevision ? { BaseRevision } : {}) }, query, revision.body)
  if (!anyState && !revision.isBased) reportBlindWrite(method, url, content.query, content.body)
  return {
    ...content,
    confirmed: keyed?.confirmed,
    lostSince: keyed?.lostSince,
    accept(status: number, response: unknown): void {
      keyed?.settle(status, response)
      revision.accept(response)
    },
    /** Takes the error, or nothing if the request was cancelled. Returns whether the caller saves again without asking the user. */
    fail(error?: ApiError): boolean {
      const forget = keyed?.settle(error?.status)
      const isMergedAgain = isEditConflict(error) && revision.isMerged
      if (mayBeStored(error) || (isRejected(error) && !isMergedAgain)) markOutdated()
      // A form still contains what its retry sends. PUT requests may belong to the loading of a page.
      if (!isEntered && (keyed || method === 'DELETE')) reloadOutdated(forget)
      return isMergedAgain
    }
  }
}
