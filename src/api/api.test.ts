// @vitest-environment node
import { createServer, type IncomingMessage } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { dialogState, showMessage } from '@/runtime/dialogs'
import { ApiError, createSubmission, request, setSession } from '@/utils/request'
import { where } from '@/utils/where'
import { GetBidProjectTenderDoc } from './BidPro'
import { GetAllPayRecord } from './ConsultingAudit'
import { SetMenuValue } from './HomeMenu'
import { projectInfo } from './menu'
import { addOrzSupplier, getOrzProblemHandling } from './OrzContractIndex'
import { AddProjectOther, getLabels, getPlanList } from './OtherUp'
import { deleteOnlineMeeting } from './QRmobile'
import { getDocument } from './RectificationNotice'
import { deleteSideStation, editInspectionPoint, getSideStationList, getLabels as getStationLabels } from './siteSupervision'
import { GetTenderProjectQuotes } from './TenderPro'
import { uploadFile } from './upload'
import { login } from './user'

/**
 * The quote and the backslash would end or distort a string in a filter, the other signs would
 * split or change a URL, and the emoji takes several bytes when encoded.
 */
const nasty = 'a"b\\c&d=e#f%20+/😀'

/**
 * What the server replies to every request until a test replaces it. `body` is sent as JSON,
 * `text` as it stands, and status 0 means that no reply comes at all.
 */
let answer: { status: number; body?: unknown; text?: string; location?: string } = { status: 200 }
/**
 * The last request that reached the server, without its idempotency key, so that tests can compare
 * exact values.
 */
let came: { verb?: string; path?: string; query?: object; body?: string; headers?: IncomingMessage['headers'] } = {}
/** The idempotency key of the last request. */
let key: string | undefined
const server = createServer(async (req, res) => {
  const { pathname, searchParams } = new URL(req.url ?? '', 'http://server')
  const { ClientKey, ...query } = Object.fromEntries(searchParams)
  const whole = await text(req)
  // Stays undefined for a request without a key in its body, such as a read. Each request
  // overwrites the previous value.
  key = /"ClientKey":"([\d.]+)"/.exec(whole)?.[1]
  // The comma before the key goes too, so the rest is still JSON as long as the key comes last:
  // {"Name":"N","ClientKey":"1.2"} becomes {"Name":"N"}, and a body with nothing but the key
  // becomes {}.
  const sent = whole.replace(/,?"ClientKey":"[\d.]+"/, '')
  came = { verb: req.method, path: pathname, query, body: sent, headers: req.headers }
  // Without `body` and `text`, `said` is undefined and the response is empty, whereas a `body` of
  // null is sent as the text "null".
  const { status, body, text: said = JSON.stringify(body), location } = answer
  // For status 0 the connection stays open without a reply, so only the timeout of the request can
  // end it.
  if (status) res.writeHead(status, { 'Content-Type': 'application/json', ...(location && { Location: location }) }).end(said)
})

let address = ''
const expired = vi.fn(() => true)
/**
 * `baseUrl` is a function because the port is only known once the server listens, and because one
 * test points `address` elsewhere for a while.
 */
const session = { baseUrl: () => address, token: () => 'secret', onExpired: expired }

beforeAll(async () => {
  // Port 0 lets the system choose a free one. The port can't be read before the server listens,
  // hence the wait.
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  setSession(session)
})
beforeEach(() => {
  // The `ID` satisfies calls that expect a new record, and `data` those that expect a list, so the
  // table of URLs needs no responses of its own.
  answer = { status: 200, body: { ID: 'R', data: [] } }
  // The dialog state is shared by the whole file: a message left by one test would be taken for
  // that of the next.
  dialogState.message = undefined
})
afterAll(() => {
  // `close` waits for open connections, and the request that got no reply may still hold one.
  server.closeAllConnections()
  server.close()
})

// Each row holds a title, the call, the expected verb and path, the query, and the body. A row
// without a body expects that none was sent.
test.each<[string, () => Promise<unknown>, string, object, unknown?]>([
  [
    'a list sends its whole argument as the query',
    () => getSideStationList({ projectID: nasty, where: where`Name.Contains(${nasty})`, take: 12, skip: 0 }),
    `GET /api/Pro/${encodeURIComponent(nasty)}/ProjectSideStation`,
    { projectID: nasty, where: `Name.Contains("${nasty.replace(/["\\]/g, '\\$&')}")`, take: '12', skip: '0' }
  ],
  [
    "the second argument fills the URL, and isn't sent in the query",
    () => getPlanList({ take: 1 }, { id: 'P' }),
    'GET /api/Pro/P/ProjectOther',
    { take: '1' }
  ],
  [
    'a flag is sent in the query, not in the record',
    () => AddProjectOther({ Name: nasty }, { id: 'P', associateFlag: false }),
    'POST /api/Pro/P/ProjectOther',
    { associateFlag: 'false' },
    { Name: nasty }
  ],
  [
    'the ID in the URL comes from the nested record',
    () => editInspectionPoint({ ProjectInfo_ID: 'P', ProjectInspectionPoint: { ID: 'I' } }),
    'PUT /api/Pro/P/ProjectInspectionPoint/I',
    {},
    { ProjectInfo_ID: 'P', ProjectInspectionPoint: { ID: 'I' } }
  ],
  ['a deletion has no body', () => deleteSideStation({ projectID: 'P', id: 'S' }), 'DELETE /api/Pro/P/ProjectSideStation/S', {}],
  [
    'some deletions have a body',
    () => deleteOnlineMeeting({ ProjectID: 'P', ID: 'M' }),
    'DELETE /api/Pro/P/ProjectOnlineMeeting/M',
    {},
    { ProjectID: 'P', ID: 'M' }
  ],
  [
    "an endpoint's fixed parameters are added to those of the caller",
    () => GetBidProjectTenderDoc({ ProjectInfo_ID: 'P', take: 20 }),
    'GET /api/BidPro/P/BidProjectTenderDoc',
    { order: 'CreatedTime asc', where: '1=1', ProjectInfo_ID: 'P', take: '20' }
  ],
  [
    'a key is sent in the query and in the body',
    () => SetMenuValue({ key: nasty, value: '[]' }),
    'POST /api/RedisManage/SetValue',
    { key: nasty },
    { key: nasty, value: '[]' }
  ],
  [
    'the labels of side stations have their own endpoint',
    () => getStationLabels({ projectID: 'P' }),
    'GET /api/Pro/P/ProjectSideStation/GetLabels/',
    {}
  ],
  [
    'the labels of tasks have their own endpoint',
    () => getLabels({ projectID: 'P', NavToken: 'T' }),
    'GET /api/Pro/P/ProjectOther/GetTags',
    { navToken: 'T' }
  ],
  [
    'the login is sent in the query',
    () => login({ name: nasty, password: nasty, deviceToken: '', loginType: 1 }),
    'POST /api/Home/Login',
    { name: nasty, password: nasty, deviceToken: '', loginType: '1' }
  ],
  [
    'problems are filtered by project',
    () => getOrzProblemHandling({ OrzID: 'O', ProjectInfo_ID: '00000000-0000-0000-0000-000000000001', take: 5 }),
    'GET /api/Orz/O/OrzProblemHandling',
    { problemContent: '', OrzID: 'O', take: '5', where: 'ProjectInfo_ID=GUID("00000000-0000-0000-0000-000000000001")' }
  ],
  [
    'a document template is requested with its date',
    () => getDocument({ Template: 'day.js', CheckDate: '2021-08-01 10:00:00' }),
    'GET /Config/document_js/day.js',
    { Template: 'day.js', _: String(new Date(2021, 7, 1, 10).getTime()) }
  ]
])('%s', async (_, call, address, query, body) => {
  await call()
  // The path is compared in its encoded form, while the query has already been decoded by
  // `searchParams`. `address` is the column of the table here, not the server's.
  expect(`${came.verb} ${came.path}`).toBe(address)
  expect(came.query).toEqual(query)
  // An empty body is the empty string, which skips JSON.parse, as that would throw on it.
  expect(came.body && JSON.parse(came.body)).toEqual(body ?? '')
  expect(came.headers?.authorization).toBe('Bearer secret')
})

// The last column is the message shown to the user. It is undefined where a read is refused
// because the user isn't a member of the project: that error rejects without a toast.
test.each([
  [400, { Message: '名称重复' }, '名称重复'],
  [403, undefined, '拒绝访问'],
  [403, { Message: '无权删除' }, '无权删除'],
  [403, { Message: '错误：项目内不存在该用户。' }, undefined],
  [404, undefined, '请求错误'],
  [413, undefined, '提交的内容或文件过大，服务器拒绝接收'],
  [500, undefined, '服务器错误'],
  [500, { Message: '数据库忙' }, '数据库忙'],
  [0, undefined, '请检查网络设置!']
])('status %i with %o rejects and shows %s', async (status, body, message) => {
  answer = { status, body }
  // Only the request that never gets a reply needs the short timeout.
  const failed = request({ url: '/api/SysSetting', timeout: status ? undefined : 50 })
  await expect(failed).rejects.toThrow(ApiError)
  // Without a reply the error has no status. It carries the server's own message even where no
  // toast appears, so a page can still display it.
  await expect(failed).rejects.toMatchObject({ status: status || undefined, message: body?.Message ?? message })
  expect(dialogState.message?.text).toBe(message)
})

test('a page shows itself that its reader is no member of the project, but a rejected write shows a message', async () => {
  answer = { status: 403, body: { Message: '项目内不存在该用户' } }
  // The same kind of refusal as in the table above, where a read stayed silent. This one answers a
  // deletion.
  await expect(remove()).rejects.toThrow(ApiError)
  expect(dialogState.message?.text).toBe('项目内不存在该用户')
})

test("a list that can't be loaded after a change is only reported once the user has read that the change was saved", async () => {
  showMessage({ text: '新增成功', duration: 200 })
  answer = { status: 500 }
  await expect(list()).rejects.toThrow(ApiError)
  // The call has already rejected, but the success message keeps its 200 ms. The error only
  // follows afterwards, so the next line has to poll for it.
  expect(dialogState.message?.text).toBe('新增成功')
  await vi.waitFor(() => expect(dialogState.message?.text).toBe('服务器错误'))
})

/**
 * The tables below read these functions while the file is loading, so they must stay above them.
 * The tests further up only use them when they run.
 */
const add = () => AddProjectOther({}, { id: 'P', associateFlag: false })
const edit = () => editInspectionPoint({ ProjectInfo_ID: 'P', ProjectInspectionPoint: { ID: 'I' } })
const remove = () => deleteSideStation({ projectID: 'P', id: 'S' })
const list = () => getSideStationList({ projectID: 'P' })
const quotes = () => GetTenderProjectQuotes({ ProjectInfo_ID: 'P' })
/**
 * The status looks like success, so only the content reveals that the reply doesn't come from the
 * API.
 */
const portal = { status: 200, text: '<html><form>上网认证</form></html>' }
const half = { status: 200, text: '{"ID":"R","Na' }
/**
 * The server answers every path alike, so following this redirect only leads to the same redirect
 * again.
 */
const moved = { status: 303, location: '/api/Pro/P/ProjectOther/R' }

test.each([
  ['adding a record fails if a captive portal responds', add, portal],
  ['editing a record fails if a captive portal responds', edit, portal],
  ['deleting a record fails if a captive portal responds', remove, portal],
  ['loading a list fails if a captive portal responds', list, portal],
  ['adding a record fails if the response is truncated', add, half],
  ['editing a record fails if the response is truncated', edit, half],
  ['adding a record fails if the response is empty', add, { status: 200, text: '' }],
  ['adding a record fails if the response contains no record', add, { status: 200, text: '[]' }],
  ['loading a list fails if the response is empty', list, { status: 200, text: '' }],
  ['loading a list fails if the response is an object without a list', list, { status: 200, body: { Code: 1 } }],
  ['loading a list fails if the response is a text', list, { status: 200, text: '系统繁忙' }],
  ['editing a record fails if the response is a redirect', edit, moved]
])('%s', async (_, call, given) => {
  answer = given
  // None of these replies proves that the server has done its work, so all are reported like a
  // lost connection, even those with status 200.
  await expect(call()).rejects.toThrow('请检查网络设置!')
  expect(dialogState.message?.text).toBe('请检查网络设置!')
})

// The last column is what the caller receives. A bare list [{ ID: 'M' }] moves into the first
// named list, navList, and workList is filled with []. Where at most one record exists, the first
// row is returned, and both [] and an empty response become null.
test.each([
  ['status 204 is an empty list', list, { status: 204 }, []],
  ['null is an empty list', list, { status: 200, body: null }, []],
  [
    'missing lists in an object are empty lists',
    () => projectInfo(),
    { status: 200, body: { navList: null } },
    { navList: [], workList: [] }
  ],
  [
    'missing lists in the rows of a list are empty lists',
    () => GetAllPayRecord({ ProjectInfo_ID: 'P' }),
    { status: 200, body: [{ ID: 'C', Info: null }] },
    [{ ID: 'C', Info: [] }]
  ],
  [
    'a bare list takes the place of the object that wraps it elsewhere',
    () => projectInfo(),
    { status: 200, body: [{ ID: 'M' }] },
    { navList: [{ ID: 'M' }], workList: [] }
  ],
  ['the only record of its kind is returned without its list', quotes, { status: 200, body: [{ ID: 'Q' }] }, { ID: 'Q' }],
  ['without such a record, the list can be empty', quotes, { status: 200, body: [] }, null],
  ['without such a record, the response can be empty', quotes, { status: 200, text: '' }, null],
  ['an edit can have an empty response', edit, { status: 204 }, undefined],
  [
    'some endpoints for new records can have an empty response',
    () => addOrzSupplier({ Organization_ID: 'O' }),
    { status: 200, text: '' },
    undefined
  ],
  ['a deletion can have an empty response', remove, { status: 200, text: '' }, undefined],
  ['a deletion can respond with a text', remove, { status: 200, text: '删除成功' }, '删除成功']
])('%s', async (_, call, given, told) => {
  answer = given
  expect(await call()).toEqual(told)
})

// Only status 400 is a clear refusal, after which nothing was stored and the next attempt gets a
// new key. In the other rows the record may exist, so the key must stay the same for the server to
// recognise the repeat.
test.each([
  ['a gateway error', { status: 502, text: '<html>Bad Gateway</html>' }, '服务器错误', true],
  ['a redirect', moved, '请检查网络设置!', true],
  ['a captive portal', portal, '请检查网络设置!', true],
  ['a rejection', { status: 400, body: { Message: '名称重复' } }, '名称重复', false],
  ['an error message with status 200', { status: 200, body: { Message: '名称重复' } }, '名称重复', true]
])('after %s, the user reads the reason, and only a record that may be stored keeps its key', async (_, given, message, isKept) => {
  // The submission remembers the key between attempts, so both calls must go through the same one.
  const submit = createSubmission()
  answer = given
  await expect(submit(add)).rejects.toThrow(message)
  expect(dialogState.message?.text).toBe(message)
  // Copied now, because the second attempt overwrites `key`.
  const first = key
  answer = { status: 200, body: { ID: 'R' } }
  await submit(add)
  expect(key === first).toBe(isKept)
})

test('a record that may be stored is only sent again once the app could look for it', async () => {
  const submit = createSubmission()
  answer = { status: 500 }
  await expect(submit(add)).rejects.toThrow('服务器错误')
  const methods: string[] = []
  vi.stubGlobal('fetch', async (...sent: Parameters<typeof fetch>) => {
    // Building a Request gives the method whether fetch was called with a URL and options or with
    // a Request.
    methods.push(new Request(...sent).method)
    // fetch itself rejects with a TypeError when there is no connection.
    throw new TypeError('Failed to fetch')
  })
  await expect(submit(add)).rejects.toThrow('请检查网络设置!')
  // The lookup failed, so it is still unknown whether the record exists, and the POST wasn't sent
  // again.
  expect(methods).toEqual(['GET'])
  vi.unstubAllGlobals()
  answer = { status: 200, body: { ID: 'R' } }
  expect(await submit(add)).toEqual({ ID: 'R' })
})

test("saving times out even if the phone's own request never ends", async () => {
  // This promise also ignores an abort signal, so the timeout has to reject by itself instead of
  // relying on fetch to stop.
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  await expect(request({ url: '/api/Pro/P/ProjectOther', method: 'POST', timeout: 50 })).rejects.toThrow('请检查网络设置!')
  vi.unstubAllGlobals()
})

test('saving fails if the phone has followed a redirect to another page', async () => {
  // A constructed Response has an empty, read-only `url`, so the address it seems to come from is
  // defined on the object.
  const respondFrom = (path: string) =>
    vi.stubGlobal('fetch', async () => Object.defineProperty(new Response('{"ID":"I"}'), 'url', { value: address + path }))
  // Other capitals in the path and an added query still count as the requested address.
  respondFrom('/api/pro/P/ProjectInspectionPoint/I?x=1')
  expect(await edit()).toEqual({ ID: 'I' })
  // The body is the same valid record as before, so only the address gives the wrong page away.
  respondFrom('/login')
  await expect(edit()).rejects.toThrow('请检查网络设置!')
  vi.unstubAllGlobals()
})

// An iPhone has already followed the redirect, so its 404 comes from an https address. An Android
// phone hands back the 301 with its Location, still from the http address. `scheme` sets that
// difference.
test.each([
  ['iPhone follows', { status: 404 }, 'https'],
  ['Android phone returns', { status: 301, headers: { Location: 'https://site.example/api/Pro/P/ProjectInspectionPoint/I' } }, 'http']
])('if the server redirects to https, which an %s, the write is sent there', async (_, redirect, scheme) => {
  // Hides the test server within this test. `baseUrl` reads it for each request, so a switch by
  // `useHttps` applies to the next one.
  let server = 'http://site.example'
  function useHttps(origin: string) {
    server = origin
  }
  setSession({ ...session, baseUrl: () => server, useHttps })
  vi.stubGlobal('fetch', async ({ url }: Request) =>
    url.startsWith('https')
      ? new Response('{"ID":"I"}')
      : Object.defineProperty(new Response('', redirect), 'url', { value: url.replace('http', scheme) })
  )
  // The fake fetch returns the record only for https, so this result proves that the write was
  // sent a second time.
  expect(await edit()).toEqual({ ID: 'I' })
  expect(server).toBe('https://site.example')
  vi.unstubAllGlobals()
  setSession(session)
})

test('an unreachable server is reported like a missing connection', async () => {
  const reachable = address
  // Nothing is expected to listen on port 1, so the connection is refused at once instead of
  // timing out.
  address = 'http://127.0.0.1:1'
  await expect(request({ url: '/api/SysSetting' })).rejects.toThrow('请检查网络设置!')
  // `beforeEach` doesn't reset the address, and later tests need the real one.
  address = reachable
})

test('an expired session is handled by the session, without a toast, unless the user has logged in again meanwhile', async () => {
  answer = { status: 401, body: { Message: '登录已过期' } }
  let token = 'old'
  setSession({ ...session, token: () => token })
  // Must start before the token changes: it is sent with the old one, and its 401 arrives when the
  // new one is in use.
  const pending = request({ url: '/api/SysSetting' })
  token = 'new'
  await expect(pending).rejects.toMatchObject({ status: 401 })
  // The 401 concerns a token that has been replaced, so the new session must not be ended.
  expect(expired).not.toHaveBeenCalled()
  setSession(session)
  await expect(request({ url: '/api/SysSetting' })).rejects.toMatchObject({ status: 401 })
  // The mock isn't reset between tests, so this also counts calls from earlier ones. A 401 in a
  // test further up would break it.
  expect(expired).toHaveBeenCalledExactlyOnceWith('登录已过期')
  expect(dialogState.message?.text).not.toBe('登录已过期')
  answer = { status: 401 }
  await expect(request({ url: '/api/SysSetting' })).rejects.toMatchObject({ status: 401 })
  // Without a message from the server, the session gets a default text.
  expect(expired).toHaveBeenLastCalledWith('请重新登录')
})

test('an upload returns its file record, and a rejected one shows the reason', async () => {
  const record = { FileID: 'F', FileName: '图.jpg', Suffix: '.jpg' }
  // The server encodes `body` once more, so the record arrives as JSON text within a JSON string
  // and has to be parsed twice.
  answer = { status: 200, body: JSON.stringify(record) }
  const photo = new Blob(['photo'], { type: 'image/jpeg' })
  expect(await uploadFile(photo, { name: '图.jpg', query: { filename: 'water.jpg' } })).toEqual(record)
  expect(came).toMatchObject({ verb: 'POST', path: '/api/File', query: { filename: 'water.jpg' } })
  // The form carries the name of the file, while water.jpg only appears in the query. The pattern
  // spans the line breaks between the part's headers and its content.
  expect(came.body).toMatch(/name="file"; filename="图.jpg"[\s\S]*photo/)

  answer = { status: 500, body: { Message: '磁盘已满' } }
  await expect(uploadFile(photo)).rejects.toThrow('磁盘已满')
  expect(dialogState.message?.text).toBe('磁盘已满')
})

test('equal reads that start together share a request, and each has its own copy of the response', async () => {
  const received = vi.fn()
  server.on('request', received)
  const read = () => getPlanList({ take: 1 }, { id: 'P' })
  // Both reads start before either has a response, so they share one request. The third starts
  // after it has ended and needs its own, which makes two.
  const [one, other] = await Promise.all([read(), read()])
  await read()
  server.off('request', received)
  expect(received).toHaveBeenCalledTimes(2)
  expect(one).toEqual(other)
  // With a shared object, a change made by one caller would show up in the data of the other.
  expect(one).not.toBe(other)
})
