/** Sends all requests to the server: adds its URL and the session token, and shows a message for each failure. */
import { type AxiosAdapter, isCancel } from 'axios'
import { showMessage, showMessageNext } from '@/runtime/dialogs'
import { type Expected, readAnswer } from './answer'
import { findCreated, listsOf } from './created'
import { type ApiError, HttpsError, isEditConflict, NoResponseError } from './error'
import { rememberRevised } from './revisions'
import { repeatAfterBreak, toApiError, transmit } from './transport'
import { registerWrite } from './write'

export type { Expected } from './answer'
export { ApiError, denialOf, editConflict, errorText, isEditConflict, isMissing, isOutdated, isRejected, mayBeStored } from './error'
export { forRecord } from './idempotency'
export { type Reload, registerPageData, reloadOutdated } from './outdated'
export { basedOn, forgetRevisions, type Revised } from './revisions'
export { createSubmission, keepSubmission, type Submission, type Write } from './submission'

export interface RequestOptions {
  /** The path on the server, such as "/api/…". */
  url: string
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE'
  /** Query parameters, added to those in the URL. */
  query?: Record<string, unknown>
  body?: unknown
  /** Any response that isn't empty by default. */
  expected?: Expected
  /**
   * The request isn't idempotent by nature: it carries a key, so that the server doesn't carry out a retry twice. True by default
   * for a POST request, unless it expects a list.
   */
  once?: boolean
  /** The body contains what the user has entered, so a retry can differ: it must belong to a submission. True by default for `once`. */
  isEntered?: boolean
  /** The write is right whatever others have changed in its record meanwhile, so it needn't name the state that the user has seen. */
  anyState?: boolean
  /** The request may be sent twice, even to a server that knows no idempotency keys. True by default for `GET`. */
  isRepeatable?: boolean
  /** Shows no message: the caller reports the failure itself. */
  quiet?: boolean
  signal?: AbortSignal
  /** In milliseconds; a minute by default. */
  timeout?: number
  onProgress?: (share: number) => void
  /** Replaces the HTTP client of the web view. */
  adapter?: AxiosAdapter
}

export interface Session {
  baseUrl(): string
  token(): string
  userID?(): string | undefined
  /** Called when the session has expired. Returns whether the user is told without a message of the request. */
  onExpired(message: string): boolean
  /** Called when the server redirects from http to this https origin. `baseUrl` must return it from then on. */
  useHttps?(origin: string): void
}
let session: Session = { baseUrl: () => '', token: () => '', onExpired: () => false }
/** Sets the session of all requests. Called by main.ts. */
export const setSession = (given: Session): void => {
  session = given
}

/** Handles the expired session of an embedded page, which sends its own requests. */
export const reportExpired = (message: string): void => void session.onExpired(message)

const pairs = (query: Record<string, unknown>) =>
  new URLSearchParams(Object.entries(query).flatMap(([key, value]) => (value === undefined ? [] : [[key, String(value ?? '')]]))).toString()

function address(url: string, query: Record<string, unknown> = {}): string {
  if (!url.startsWith('/')) throw new TypeError(`Not an address of the server: ${url}`)
  const more = pairs(query)
  return session.baseUrl() + url + (more && (url.includes('?') ? '&' : '?')) + more
}

const reads = new Map<string, Promise<unknown>>()
/** When the user comes back to a page, several of its parts may load the same data. Equal reads that start together share a response. */
function shareRead<T>(url: string, send: () => Promise<T>): Promise<T> {
  const response = (reads.get(url) as Promise<T> | undefined) ?? send()
  reads.set(url, response)
  queueMicrotask(() => reads.delete(url))
  return response
}

/** The server's message about a conflict is meant for forms. Here the user has to decide again. */
const messageOf = (error: ApiError) => (isEditConflict(error) ? '该数据刚被他人修改，请核对后重试' : error.message)

/** Lists and pages show this rejection themselves. */
const isNoMember = (error: ApiError) => error.status === 403 && error.message.includes('项目内不存在该用户')

/** Returns the record that an earlier attempt has created at a server without idempotency keys. */
async function fetchCreated(url: string, body: unknown, since: string) {
  if (body instanceof FormData) return undefined
  const newest = { where: '1=1', order: 'CreatedTime desc', take: 20, skip: 0 }
  for (const list of listsOf(url)) {
    const rows = await request<object>({ url: list, query: newest, expected: 'list', quiet: true }).catch((error: unknown) => {
      // Without a connection, this can't be found out, and a record that is sent now may be the second one.
      if (error instanceof NoResponseError) throw error
      // There may be no such list.
      return []
    })
    const created = findCreated(rows, body, since, session.userID?.())
    if (created) return created
  }
  return undefined
}

export async function request<T>({
  url,
  method = 'GET',
  query,
  body,
  expected = 'answer',
  once = method === 'POST' && expected !== 'list',
  isEntered = once && body !== undefined,
  anyState,
  isRepeatable = method === 'GET',
  quiet,
  signal,
  timeout = 60_000,
  onProgress,
  adapter
}: RequestOptions): Promise<T> {
  const { token, onExpired: expired, useHttps } = session
  const sent = token()
  const isWrite = once || method === 'PUT' || method === 'DELETE'
  const write = isWrite ? registerWrite({ method, url, query, body, once, isEntered, anyState }) : undefined
  if (write?.confirmed) return write.confirmed.response as T
  const content = write ?? { query, body }
  const send = () =>
    transmit({
      url: address(url, content.query),
      method,
      data: content.body,
      headers: { Authorization: `Bearer ${sent}` },
      signal,
      timeout,
      onProgress,
      adapter
    })
  const sendSecurely = () =>
    send().catch(caught => {
      const error = toApiError(caught)
      if (!(error instanceof HttpsError && useHttps)) throw caught
      useHttps(error.origin)
      return send()
    })
  const fetchResponse = () => (isRepeatable ? repeatAfterBreak(sendSecurely) : sendSecurely())
  const isShared = method === 'GET' && !write && !signal
  try {
    // Actions, which may return nothing, create no record.
    const created = write?.lostSince && isEntered && expected !== 'nothing' && (await fetchCreated(url, body, write.lostSince))
    if (created) {
      write.accept(200, created)
      return created as T
    }
    const { data, status } = await (isShared ? shareRead(address(url, query), fetchResponse) : fetchResponse())
    const answer = readAnswer(data, status, expected) as T
    write?.accept(status, answer)
    if (import.meta.env.DEV) rememberRevised(answer)
    return answer
  } catch (caught) {
    const error = isCancel(caught) ? undefined : toApiError(caught)
    const isMergedAgain = write?.fail(error)
    if (!error) throw caught
    // A request that was pending during a new login fails with 401 because of its old token. Don't report it.
    const userKnows = error.status === 401 && (sent !== token() || expired(error.message))
    const isShown = !userKnows && !quiet && (write || !isNoMember(error)) && !isMergedAgain
    // After a change was saved, its list is loaded again. If that fails, the change is still reported as saved.
    if (isShown) (write ? showMessage : showMessageNext)({ text: messageOf(error) })
    throw error
  }
}
