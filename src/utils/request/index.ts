/** The one way to the server: its address, the session's token, and one clear message for each failure. */
import axios, { type AxiosAdapter, AxiosError, type AxiosResponse } from 'axios'
import { showMessage } from '@/runtime/dialogs'
import { ApiError } from './error'

export { ApiError, errorText } from './error'

export interface RequestOptions {
  /** From "/api/" or another folder of the server on. */
  url: string
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE'
  /** What follows "?", added to what the address holds already. */
  query?: Record<string, unknown>
  body?: unknown
  /** The caller shows the failure itself. */
  quiet?: boolean
  signal?: AbortSignal
  /** In milliseconds; a minute unless told otherwise. */
  timeout?: number
  onProgress?: (share: number) => void
  /** Another way than the web view's. */
  adapter?: AxiosAdapter
}

export interface Session {
  baseUrl(): string
  token(): string
  /** Asks the user to log in again. */
  expired(message: string): void
}
let session: Session = { baseUrl: () => '', token: () => '', expired: () => {} }
/** main.ts hands down whose calls these are. */
export const useSession = (given: Session): void => {
  session = given
}

const client = axios.create({ timeout: 60_000, adapter: 'fetch' })

const pairs = (query: Record<string, unknown>) =>
  new URLSearchParams(Object.entries(query).flatMap(([key, value]) => (value === undefined ? [] : [[key, String(value ?? '')]]))).toString()

function address(url: string, query: Record<string, unknown> = {}): string {
  if (!url.startsWith('/')) throw new TypeError(`Not an address of the server: ${url}`)
  const more = pairs(query)
  return session.baseUrl() + url + (more && (url.includes('?') ? '&' : '?')) + more
}

function fixedText(status?: number): string {
  if (!status) return '请检查网络设置!'
  if (status === 403) return '拒绝访问'
  return status < 500 ? '请求错误' : '服务器错误'
}

function failure(error: unknown): ApiError {
  const answer: AxiosResponse | undefined = error instanceof AxiosError ? error.response : undefined
  const said = answer?.data?.Message
  return new ApiError((typeof said === 'string' && said) || fixedText(answer?.status), answer?.status)
}

/** The server names this refusal so that its caller can act on it. */
const forCaller = (error: ApiError) => error.status === 403 && error.message.includes('项目内不存在该用户')

export async function request<T>({
  url,
  method = 'GET',
  query,
  body,
  quiet,
  signal,
  timeout,
  onProgress,
  adapter
}: RequestOptions): Promise<T> {
  const { token, expired } = session
  const sent = token()
  try {
    const { data } = await client.request<T>({
      url: address(url, query),
      method,
      data: body,
      headers: { Authorization: `Bearer ${sent}` },
      signal,
      timeout,
      // Only the older way tells how far an upload has come.
      ...((adapter || onProgress) && { adapter: adapter ?? ['xhr', 'http'] }),
      onUploadProgress: onProgress && (({ loaded, total }) => onProgress(total ? loaded / total : 0))
    })
    return data
  } catch (caught) {
    if (axios.isCancel(caught)) throw caught
    const error = failure(caught)
    if (error.status === 401 && sent) {
      // Calls that were under way when the user logged in again speak of the old session.
      if (sent === token()) expired(error.message)
    } else if (!quiet && !forCaller(error)) {
      showMessage({ text: error.message })
    }
    throw error
  }
}
