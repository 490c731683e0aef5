/** The one way to the server: its address, the session's token, and one clear message for each failure. */
import axios, { type AxiosAdapter, AxiosError, CanceledError } from 'axios'
import { showMessage } from '@/runtime/dialogs'
import { type Expected, readAnswer, readMessage, unanswered } from './answer'
import { ApiError, isEditConflict } from './error'

export type { Expected } from './answer'
export { ApiError, errorText } from './error'

export interface RequestOptions {
  /** From "/api/" or another folder of the server on. */
  url: string
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE'
  /** Parameters after "?", added to those in the address. */
  query?: Record<string, unknown>
  body?: unknown
  /** Some answer by default. */
  expected?: Expected
  /** The caller shows the failure itself. */
  quiet?: boolean
  signal?: AbortSignal
  /** In milliseconds; a minute by default. */
  timeout?: number
  onProgress?: (share: number) => void
  /** Another way than the web view's. */
  adapter?: AxiosAdapter
}

export interface Session {
  baseUrl(): string
  token(): string
  /** The server wants a login. Answers whether the user gets to know by itself. */
  expired(message: string): boolean
}
let session: Session = { baseUrl: () => '', token: () => '', expired: () => false }
/** main.ts hands down whose calls these are. */
export const setSession = (given: Session): void => {
  session = given
}

const client = axios.create({ adapter: 'fetch', responseType: 'text', transformResponse: [] })

/** Ends a call in time and with its signal. On phones, what writes heeds neither by itself. */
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
  const { status, data } = (error instanceof AxiosError && error.response) || {}
  return new ApiError(readMessage(data) ?? fixedText(status), status)
}

/** The caller handles these rejections, which the server names by their messages. */
const forCaller = (error: ApiError) => isEditConflict(error) || (error.status === 403 && error.message.includes('项目内不存在该用户'))

export async function request<T>({
  url,
  method = 'GET',
  query,
  body,
  expected = 'answer',
  quiet,
  signal,
  timeout = 60_000,
  onProgress,
  adapter
}: RequestOptions): Promise<T> {
  const { token, expired } = session
  const sent = token()
  try {
    const call = client.request<string>({
      url: address(url, query),
      method,
      data: body,
      headers: { Authorization: `Bearer ${sent}` },
      signal,
      timeout,
      // A redirect would turn saving into reading, and what is read there would pass for saved.
      ...(method !== 'GET' && { fetchOptions: { redirect: 'error' } }),
      // Only the older way tells how far a file has come, and leaves it whole on phones.
      ...((adapter || body instanceof FormData) && { adapter: adapter ?? ['xhr', 'http'] }),
      onUploadProgress: onProgress && (({ loaded, total }) => onProgress(total ? loaded / total : 0))
    })
    const { data, status } = await bounded(call, timeout, signal)
    return readAnswer(data, status, expected) as T
  } catch (caught) {
    if (axios.isCancel(caught)) throw caught
    const error = failure(caught)
    // Calls that were under way when the user logged in again speak of the old session.
    const userKnows = error.status === 401 && (sent !== token() || expired(error.message))
    if (!userKnows && !quiet && !forCaller(error)) showMessage({ text: error.message })
    throw error
  }
}
