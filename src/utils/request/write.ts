/** What a write carries besides its content, so that it is carried out once, and only on the state that the user has seen. */
import { type ApiError, isEditConflict, isOutdated, mayBeStored } from './error'
import { keyWrite } from './idempotency'
import { markOutdated, reloadOutdated } from './outdated'
import { nameRevision } from './revisions'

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
}

/** Registers a write that is about to be sent. Returns what to send, and takes the outcome. */
export function registerWrite({ method, url, query, body, once, isEntered }: Write) {
  const keyed = once ? keyWrite(method, url, query, body, isEntered) : undefined
  const revision = nameRevision(url, body)
  const { BaseRevision } = revision
  return {
    ...withFields({ ...(keyed && { ClientKey: keyed.key }), ...(BaseRevision ? { BaseRevision } : {}) }, query, revision.body),
    confirmed: keyed?.confirmed,
    lostSince: keyed?.lostSince,
    accept(status: number, response: unknown): void {
      keyed?.settle(status, response)
      revision.accept(response)
    },
    /** Takes the error, or nothing if the request was cancelled. Returns whether the caller saves again without asking the user. */
    fail(error?: ApiError): boolean {
      const forget = keyed?.settle(error?.status)
      const isMergedAgain = isEditConflict(error) && revision.reject()
      if (mayBeStored(error) || (isOutdated(error) && !isMergedAgain)) markOutdated()
      // A form still contains what its retry sends. PUT requests may belong to the loading of a page.
      if (!isEntered && (keyed || method === 'DELETE')) reloadOutdated(forget)
      return isMergedAgain
    }
  }
}
