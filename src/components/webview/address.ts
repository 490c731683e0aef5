/**
 * Builds the URL of a web page inside the app from the query of its page. It is built when the page opens, so that no route contains the
 * session. The token is only sent to the current server.
 */
import type { PageQuery } from '@/runtime/address'
import { token } from '@/runtime/secrets'
import { webAddress } from '@/runtime/webview'
import { baseUrl } from '@/store/keys'

/** Models are shown on the whole screen, dashboards below a navigation bar. */
export type Host = 'model' | 'board'

interface Kind {
  /** `Name` in the query of the page */
  Name?: string
  title?: string
  host?: Host
  /** The parameters of the URL in this order: a key of the query, a fixed pair, or the token. */
  pairs: string[]
  /** Whether the page may be on another server, which gets no token. */
  isForeign?: true
}

const plainToken = 'token='
/** Viewer pages search for exactly this text. */
const viewerToken = 'token%20=%20'

const model = ['ids', 'from=pc', viewerToken]

/** The first matching entry is used. */
const kinds: Kind[] = [
  { Name: 'VORizovovaru', pairs: [plainToken] },
  { Name: '自定义二维码', pairs: ['passid', plainToken] },
  { title: '模型管理', host: 'model', pairs: ['projectID', 'BaseUrl', ...model] },
  { title: '看板模型', host: 'model', pairs: ['projectID', 'BaseUrl', ...model] },
  { title: '模型管理', pairs: ['projectID', ...model] },
  // `BaseUrl` must come before the names: the viewer uses the first match, and decodes the URL before it searches.
  { title: '图纸管理', pairs: ['projectID', 'BaseUrl', 'CadName', 'CadFileName', 'editbackground', viewerToken, 'isLogin'] },
  { Name: '材料跟踪', pairs: ['ComponentID', 'name', 'ModelID', 'IsShowAll'] },
  { Name: '视频播放', pairs: ['audio', 'accessToken', 'channelNo', 'deviceSerial'], isForeign: true },
  { Name: '勘察图纸', pairs: ['projectID', 'ID', 'CadName', 'CadFileName', 'editbackground=y'] },
  { pairs: ['passid', plainToken] }
]

const matches = (kind: Kind, query: PageQuery, host: Host) =>
  (!kind.Name || kind.Name === query.Name) && (!kind.title || kind.title === query.title) && (!kind.host || kind.host === host)

/** The app's own pages, by the URLs that menus and servers use for them. */
const ownPages: Record<string, string> = {
  '/hybrid/html/DrawingModel/TKBIMModel.html': '/hybrid/model.html',
  '/hybrid/html/DrawingModel/ConfigCenterModel.html': '/hybrid/timeline.html'
}

/** Returns the URL, or `undefined` if the app must not open the page inside itself. */
export function pageInside(query: PageQuery, host: Host): string | undefined {
  const { Url = '' } = query
  const [requested = '', search = ''] = Url.split(/\?(.*)/s)
  const path = ownPages[requested] ?? requested
  const isOwn = path.startsWith('/hybrid/')
  const origin = isOwn ? location.origin : baseUrl.value
  const page = webAddress(path.startsWith('/') ? origin + path : path)
  const isServers = !isOwn && page?.origin === webAddress(baseUrl.value)?.origin
  const kind = kinds.find(one => matches(one, query, host))
  if (!page || !kind || !(isOwn || isServers || kind.isForeign)) return undefined

  const addressPairs = [...new URLSearchParams(search)].filter(([key]) => key.trim() !== 'token')
  const values: PageQuery = { projectID: query.ProjectID ?? '', ...Object.fromEntries(addressPairs), ...query, BaseUrl: baseUrl.value }
  // Only the first parameter of the original URL is always passed on.
  const keys = new Set([...addressPairs.slice(0, 1).map(([key]) => key), ...kind.pairs])
  const pairs = [...keys].flatMap(key => {
    if (key === plainToken || key === viewerToken) return isServers ? key + token.get() : []
    if (key.includes('=')) return key
    return values[key] ? `${encodeURIComponent(key)}=${encodeURIComponent(values[key])}` : []
  })
  // In the hash, because there may be thousands of elements. Servers reject such long queries, but don't receive the hash.
  const elements = isOwn && query.elements ? `#${query.elements}` : ''
  return [page.href, pairs.join('&')].filter(Boolean).join('?') + elements
}
