/**
 * Sends a request over the network. Detects redirected writes, and ends what a phone would leave pending: its native HTTP layer ignores
 * timeouts and signals for writes, and cuts connections while the user is in another application.
 */
import axios, { type AxiosAdapter, AxiosError, type AxiosRequestConfig, type AxiosResponse, CanceledError } from 'axios'
import { adjustClock } from '../clock'
import { readMessage, unanswered } from './answer'
import { ApiError, HttpsError, NoResponseError } from './error'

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

interface Transfer extends Pick<AxiosRequestConfig, 'data' | 'headers'> {
  /** With the server's origin, if that isn't the page's own. */
  url: string
  method: string
  signal?: AbortSignal
  /** In milliseconds. */
  timeout: number
  onProgress?(share: number): void
  /** Replaces the HTTP client of the web view. */
  adapter?: AxiosAdapter
}

export async function transmit({ onProgress, adapter, ...config }: Transfer): Promise<AxiosResponse<string>> {
  const { url, method, data, timeout, signal } = config
  const isWrite = method !== 'GET'
  const call = client.request<string>({
    ...config,
    ...(isWrite && { fetchOptions: { redirect: 'error' } }),
    // Only XMLHttpRequest reports the progress of uploads, and sends files unchanged on phones.
    ...((adapter || data instanceof FormData) && { adapter: adapter ?? ['xhr', 'http'] }),
    onUploadProgress: onProgress && (({ loaded, total }) => onProgress(total ? loaded / total : 0))
  })
  const response = await bounded(call, timeout, signal)
  if (isWrite) rejectRedirect(url, response.request?.responseURL)
  return response
}

function fixedText(status: number): string {
  if (!status) return unanswered
  if (status === 401) return '请重新登录'
  if (status === 403) return '拒绝访问'
  if (status === 413) return '提交的内容或文件过大，服务器拒绝接收'
  return status < 500 ? '请求错误' : '服务器错误'
}

/** Phones name the reason, Android in English and iPhones in the language of the phone. A wrong date makes each certificate invalid. */
const isUntrusted = (error: unknown) => /\bcert|chain validation|证书/i.test((error as Error).message)

/** Returns the error of a failed request, with a message for the user. */
export function toApiError(error: unknown): ApiError {
  if (error instanceof ApiError) return error
  if (error instanceof AxiosError && error.cause instanceof ApiError) return error.cause
  if (isUntrusted(error)) return new ApiError('服务器证书无效，请检查手机日期和服务器地址')
  const response = error instanceof AxiosError ? error.response : undefined
  if (!response) return new NoResponseError(unanswered)
  const { status, data } = response
  return new ApiError(readMessage(data) ?? fixedText(status), status)
}

/** How often the user has left the app. Then phones suspend it and cut its connections, of which it hears only when the user is back. */
let breaks = 0
globalThis.document?.addEventListener('visibilitychange', () => {
  if (document.hidden) breaks++
})

/** Sends a request again if the phone has cut it off while the user was in another application. */
export async function repeatAfterBreak<T>(send: () => Promise<T>): Promise<T> {
  const breaksBefore = breaks
  return send().catch(error => {
    const isCutOff = breaks > breaksBefore && !axios.isCancel(error) && !toApiError(error).status
    if (!isCutOff) throw error
    return send()
  })
}
