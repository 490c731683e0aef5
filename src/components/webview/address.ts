/**
 * The address of a web page inside the app, from what its opener asks for. It is built when the page opens, so that the
 * session stands in no route, and its token goes to the stored server and to nobody else.
 */
import type { Received } from '@/runtime/address'
import { token } from '@/runtime/secrets'
import { webAddress } from '@/runtime/webview'
import { baseUrl } from '@/store/keys'

/** Models have the whole screen; boards have a bar with a title. */
export type Host = 'model' | 'board'

interface Kind {
  /** The query that asks for it. */
  Name?: string
  title?: string
  host?: Host
  /** The parameters for the page, in this order: a key of the query, a pair, or the token. */
  pairs: string[]
  /** May lie on another server, which then isn't told who looks. */
  isForeign?: true
}

const plainToken = 'token='
/** Viewer pages look for it behind these very characters. */
const viewerToken = 'token%20=%20'

const model = ['ids', 'from=pc', viewerToken]

/** The first that matches holds. */
const kinds: Kind[] = [
  { Name: 'VORizovovaru', pairs: [plainToken] },
  { Name: '自定义二维码', pairs: ['passid', plainToken] },
  { title: '模型管理', host: 'model', pairs: ['projectID', 'BaseUrl', ...model] },
  { title: '看板模型', host: 'model', pairs: ['projectID', 'BaseUrl', ...model] },
  { title: '模型管理', pairs: ['projectID', ...model] },
  // The server comes before the names: the viewer believes the first it finds, and decodes before it looks.
  { title: '图纸管理', pairs: ['projectID', 'BaseUrl', 'CadName', 'CadFileName', 'editbackground', viewerToken, 'isLogin'] },
  { Name: '材料跟踪', pairs: ['ComponentID', 'name', 'ModelID', 'IsShowAll'] },
  { Name: '视频播放', pairs: ['audio', 'accessToken', 'channelNo', 'deviceSerial'], isForeign: true },
  { Name: '勘察图纸', pairs: ['projectID', 'ID', 'CadName', 'CadFileName', 'editbackground=y'] },
  { pairs: ['passid', plainToken] }
]

const matches = (kind: Kind, query: Received, host: Host) =>
  (!kind.Name || kind.Name === query.Name) && (!kind.title || kind.title === query.title) && (!kind.host || kind.host === host)

/** The app's own pages, by the addresses under which menus and servers know them. */
const ownPages: Record<string, string> = {
  '/hybrid/html/DrawingModel/TKBIMModel.html': '/hybrid/model.html',
  '/hybrid/html/DrawingModel/ConfigCenterModel.html': '/hybrid/timeline.html'
}

/** Nothing where the app must not open the address inside itself. */
export function pageInside(query: Received, host: Host): string | undefined {
  const { Url = '' } = query
  const [known = '', search = ''] = Url.split(/\?(.*)/s)
  const place = ownPages[known] ?? known
  const isOwn = place.startsWith('/hybrid/')
  const page = webAddress(place.startsWith('/') ? (isOwn ? location.origin : baseUrl.value) + place : place)
  const isServers = !isOwn && page?.origin === webAddress(baseUrl.value)?.origin
  const kind = kinds.find(one => matches(one, query, host))
  if (!page || !kind || !(isOwn || isServers || kind.isForeign)) return undefined

  const addressPairs = [...new URLSearchParams(search)].filter(([key]) => key.trim() !== 'token')
  const values: Received = { projectID: query.ProjectID ?? '', ...Object.fromEntries(addressPairs), ...query, BaseUrl: baseUrl.value }
  // Of the pairs in the address itself only the first is certain to pass.
  const keys = new Set([...addressPairs.slice(0, 1).map(([key]) => key), ...kind.pairs])
  const pairs = [...keys].flatMap(key => {
    if (key === plainToken || key === viewerToken) return isServers ? key + token.get() : []
    if (key.includes('=')) return key
    return values[key] ? `${encodeURIComponent(key)}=${encodeURIComponent(values[key])}` : []
  })
  // There may be thousands: servers refuse such long queries, and don't see what stands behind the hash.
  const elements = isOwn && query.elements ? `#${query.elements}` : ''
  return [page.href, pairs.join('&')].filter(Boolean).join('?') + elements
}
