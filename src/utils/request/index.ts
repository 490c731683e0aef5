/** Sends all requests to the server: adds its URL and the session token, and shows a message for each failure. */
import axios, { type AxiosAdapter, AxiosError, type AxiosResponse, CanceledError } from 'axios'
import { showMessage } from '@/runtime/dialogs'
import { adjustClock } from '../clock'
import { type Expected, readAnswer, readMessage, unanswered } from './answer'
import { findCreated } from './created'
import { ApiError, HttpsError, isEditConflict } from './error'
import { registerWrite } from './write'

export type { Expected } from './answer'
export { ApiError, denialOf, errorText, mayBeStored } from './error'
export { createSubmission, forRecord, keepSubmission, type Submission, type Write } from './idempotency'
export { registerPageData, reloadOutdated } from './outdated'
export { basedOn, type Revised } from './revisions'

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

const parseUrl = (url: string) => new URL(url, globalThis.location?.href)
const pathOf = ({ pathname }: URL) => decodeURI(pathname).toLowerCase()

/**
 * A redirect turns a write into a read, whose response would pass for the result of the write. The native HTTP layer of phones
 * ignores `redirect: 'error'`, but reports the URL that has responded. The login page of a captive portal has another path.
 */
function rejectRedirect(requested: string, responded: string | undefined): void {
  if (!responded) return
  const [from, to] = [parseUrl(requested), parseUrl(responded)]
  const isSamePath = pathOf(from) === pathOf(to)
  if (isSamePath && from.origin === to.origin) return
  const isSecured = isSamePath && from.hostname === to.hostname && from.protocol === 'http:' && to.protocol === 'https:'
  throw isSecured ? new HttpsError(unanswered, to.origin) : new ApiError(unanswered)
}

/** Returns the URL that has responded. Android doesn't follow a redirect from http to https: returns its target. */
function respondedUrl({ status, headers, url }: Response): string {
  const target = status >= 300 && status < 400 && headers.get('Location')
  return target ? new URL(target, url).href : url
}

const client = axios.create({
  adapter: 'fetch',
  env: {
    async fetch(input: RequestInfo | URL, init?: RequestInit) {
      const request = input instanceof Request ? input : { url: String(input), method: init?.method ?? 'GET' }
      const response = await fetch(input, init)
      adjustClock(response.headers.get('Date'))
      if (request.method.toUpperCase() !== 'GET') rejectRedirect(request.url, respondedUrl(response))
      return response
    }
  },
  responseType: 'text',
  transformResponse: [],
  // The token is in a header. Otherwise every request would read the cookies.
  withXSRFToken: false
})

/** Rejects when the timeout expires or the signal aborts. On phones, the native HTTP layer ignores both for writes. */
function bounded<T>(call: Promise<T>, timeout: number, signal?: AbortSignal): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const cancel = () => reject(new CanceledError())
    const timer = setTimeout(() => reject(new AxiosError('', AxiosError.ETIMEDOUT)), timeout)
    signal?.addEventListener('abort', cancel)
    const settled = () => {
      clearTimeout(timer)
      signal?.removeEventListener('abort', cancel)
    }
    call.finally(settled).then(resolve, reject)
  })
}

/** How often the user has left the app. Then phones suspend it and cut its connections, of which it hears only when the user is back. */
let breaks = 0
globalThis.document?.addEventListener('visibilitychange', () => {
  if (document.hidden) breaks++
})

const pairs = (query: Record<string, unknown>) =>
  new URLSearchParams(Object.entries(query).flatMap(([key, value]) => (value === undefined ? [] : [[key, String(value ?? '')]]))).toString()

function address(url: string, query: Record<string, unknown> = {}): string {
  if (!url.startsWith('/')) throw new TypeError(`Not an address of the server: ${url}`)
  const more = pairs(query)
  return session.baseUrl() + url + (more && (url.includes('?') ? '&' : '?')) + more
}

function fixedText(status?: number): string {
  if (!status) return unanswered
  if (status === 403) return '拒绝访问'
  return status < 500 ? '请求错误' : '服务器错误'
}

function failure(error: unknown): ApiError {
  if (error instanceof ApiError) return error
  if (error instanceof AxiosError && error.cause instanceof ApiError) return error.cause
  const { status, data } = (error instanceof AxiosError && error.response) || {}
  return new ApiError(readMessage(data) ?? fixedText(status), status)
}

/** The server's message about a conflict is meant for forms. Here the user has to decide again. */
const messageOf = (error: ApiError) => (isEditConflict(error) ? '该数据刚被他人修改，请核对后重试' : error.message)

/** The caller handles this rejection, which is recognised by the server's message. */
const isForCaller = (error: ApiError) => error.status === 403 && error.message.includes('项目内不存在该用户')

/** Returns the record that an earlier attempt has created at a server without idempotency keys. */
async function fetchCreated(url: string, body: unknown, since: string) {
  if (body instanceof FormData) return undefined
  const newest = { where: '1=1', order: 'CreatedTime desc', take: 20, skip: 0 }
  const rows = await request<object>({ url, query: newest, expected: 'list', quiet: true }).catch(() => [])
  return findCreated(rows, body, since)
}

export async function request<T>({
  url,
  method = 'GET',
  query,
  body,
  expected = 'answer',
  once = method === 'POST' && expected !== 'list',
  isEntered = once && body !== undefined,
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
  const write = isWrite ? registerWrite({ method, url, query, body, once, isEntered }) : undefined
  if (write?.confirmed) return write.confirmed.response as T
  const created = write?.lostSince && isEntered && (await fetchCreated(url, body, write.lostSince))
  if (created) {
    write.accept(200, created)
    return created as T
  }
  const content = write ?? { query, body }
  async function send(): Promise<AxiosResponse<string>> {
    const target = address(url, content.query)
    const call = client.request<string>({
      url: target,
      method,
      data: content.body,
      headers: { Authorization: `Bearer ${sent}` },
      signal,
      timeout,
      ...(method !== 'GET' && { fetchOptions: { redirect: 'error' } }),
      // Only XMLHttpRequest reports the progress of uploads, and sends files unchanged on phones.
      ...((adapter || body instanceof FormData) && { adapter: adapter ?? ['xhr', 'http'] }),
      onUploadProgress: onProgress && (({ loaded, total }) => onProgress(total ? loaded / total : 0))
    })
    const response = await bounded(call, timeout, signal)
    if (method !== 'GET') rejectRedirect(target, response.request?.responseURL)
    return response
  }
  function sendSecurely(caught: unknown) {
    const error = failure(caught)
    if (!(error instanceof HttpsError && useHttps)) throw caught
    useHttps(error.origin)
    return send()
  }
  const breaksBefore = breaks
  function repeatAfterBreak(caught: unknown) {
    const isCutOff = breaks > breaksBefore && !axios.isCancel(caught) && !failure(caught).status
    if (!isCutOff || !isRepeatable) throw caught
    return send()
  }
  try {
    const { data, status } = await send().catch(sendSecurely).catch(repeatAfterBreak)
    const answer = readAnswer(data, status, expected) as T
    write?.accept(status, answer)
    return answer
  } catch (caught) {
    const error = axios.isCancel(caught) ? undefined : failure(caught)
    const isMergedAgain = write?.fail(error)
    if (!error) throw caught
    // A request that was pending during a new login fails with 401 because of its old token. Don't report it.
    const userKnows = error.status === 401 && (sent !== token() || expired(error.message))
    if (!userKnows && !quiet && !isForCaller(error) && !isMergedAgain) showMessage({ text: messageOf(error) })
    throw error
  }
}
