// @vitest-environment node
import { createServer, type IncomingMessage } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { dialogState } from '@/runtime/dialogs'
import { ApiError, request, setSession } from '@/utils/request'
import { where } from '@/utils/where'
import { GetBidProjectTenderDoc } from './BidPro'
import { SetMenuValue } from './HomeMenu'
import { addOrzSupplier, getOrzProblemHandling } from './OrzContractIndex'
import { AddProjectOther, getLabels, getPlanList } from './OtherUp'
import { deleteOnlineMeeting } from './QRmobile'
import { getDocument } from './RectificationNotice'
import { deleteSideStation, editInspectionPoint, getSideStationList, getLabels as getStationLabels } from './siteSupervision'
import { uploadFile } from './upload'
import { login } from './user'

const nasty = 'a"b\\c&d=e#f%20+/😀'

let answer: { status: number; body?: unknown; text?: string; location?: string } = { status: 200 }
let came: { verb?: string; path?: string; query?: object; body?: string; headers?: IncomingMessage['headers'] } = {}
const server = createServer(async (req, res) => {
  const { pathname, searchParams } = new URL(req.url ?? '', 'http://server')
  const { ClientKey, ...query } = Object.fromEntries(searchParams)
  const sent = (await text(req)).replace(/,?"ClientKey":"[\d.]+"/, '')
  came = { verb: req.method, path: pathname, query, body: sent, headers: req.headers }
  const { status, body, text: said = JSON.stringify(body), location } = answer
  if (status) res.writeHead(status, { 'Content-Type': 'application/json', ...(location && { Location: location }) }).end(said)
})

let address = ''
const expired = vi.fn(() => true)

beforeAll(async () => {
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  setSession({ baseUrl: () => address, token: () => 'secret', expired })
})
beforeEach(() => {
  answer = { status: 200, body: { ID: 'R' } }
  dialogState.message = undefined
})
afterAll(() => {
  server.closeAllConnections()
  server.close()
})

test.each<[string, () => Promise<unknown>, string, object, unknown?]>([
  [
    'a list asks with its whole argument',
    () => getSideStationList({ projectID: nasty, where: where`Name.Contains(${nasty})`, take: 12, skip: 0 }),
    `GET /api/Pro/${encodeURIComponent(nasty)}/ProjectSideStation`,
    { projectID: nasty, where: `Name.Contains("${nasty.replace(/["\\]/g, '\\$&')}")`, take: '12', skip: '0' }
  ],
  ['two arguments stay apart', () => getPlanList({ take: 1 }, { id: 'P' }), 'GET /api/Pro/P/ProjectOther', { take: '1' }],
  [
    'a flag of the address is no part of the record',
    () => AddProjectOther({ Name: nasty }, { id: 'P', associateFlag: false }),
    'POST /api/Pro/P/ProjectOther',
    { associateFlag: 'false' },
    { Name: nasty }
  ],
  [
    'the ID comes from inside the record',
    () => editInspectionPoint({ ProjectInfo_ID: 'P', ProjectInspectionPoint: { ID: 'I' } }),
    'PUT /api/Pro/P/ProjectInspectionPoint/I',
    {},
    { ProjectInfo_ID: 'P', ProjectInspectionPoint: { ID: 'I' } }
  ],
  ['a deletion sends nothing', () => deleteSideStation({ projectID: 'P', id: 'S' }), 'DELETE /api/Pro/P/ProjectSideStation/S', {}],
  [
    'but for some',
    () => deleteOnlineMeeting({ ProjectID: 'P', ID: 'M' }),
    'DELETE /api/Pro/P/ProjectOnlineMeeting/M',
    {},
    { ProjectID: 'P', ID: 'M' }
  ],
  [
    'fixed pairs go before those of the caller',
    () => GetBidProjectTenderDoc({ ProjectInfo_ID: 'P', take: 20 }),
    'GET /api/BidPro/P/BidProjectTenderDoc',
    { order: 'CreatedTime asc', where: '1=1', ProjectInfo_ID: 'P', take: '20' }
  ],
  [
    'a key stands in the address too',
    () => SetMenuValue({ key: nasty, value: '[]' }),
    'POST /api/RedisManage/SetValue',
    { key: nasty },
    { key: nasty, value: '[]' }
  ],
  ['one name, one area', () => getStationLabels({ projectID: 'P' }), 'GET /api/Pro/P/ProjectSideStation/GetLabels/', {}],
  ['one name, another', () => getLabels({ projectID: 'P', NavToken: 'T' }), 'GET /api/Pro/P/ProjectOther/GetTags', { navToken: 'T' }],
  [
    'the login goes in the query',
    () => login({ name: nasty, password: nasty, deviceToken: '', loginType: 1 }),
    'POST /api/Home/Login',
    { name: nasty, password: nasty, deviceToken: '', loginType: '1' }
  ],
  [
    'problems are those of one project',
    () => getOrzProblemHandling({ OrzID: 'O', ProjectInfo_ID: '00000000-0000-0000-0000-000000000001', take: 5 }),
    'GET /api/Orz/O/OrzProblemHandling',
    { problemContent: '', OrzID: 'O', take: '5', where: 'ProjectInfo_ID=GUID("00000000-0000-0000-0000-000000000001")' }
  ],
  [
    'a printed form is asked for by its date',
    () => getDocument({ Template: 'day.js', CheckDate: '2021-08-01 10:00:00' }),
    'GET /Config/document_js/day.js',
    { Template: 'day.js', _: String(new Date(2021, 7, 1, 10).getTime()) }
  ]
])('%s', async (_, call, address, query, body) => {
  await call()
  expect(`${came.verb} ${came.path}`).toBe(address)
  expect(came.query).toEqual(query)
  expect(came.body && JSON.parse(came.body)).toEqual(body ?? '')
  expect(came.headers?.authorization).toBe('Bearer secret')
})

test.each([
  [400, { Message: '名称重复' }, '名称重复'],
  [403, undefined, '拒绝访问'],
  [403, { Message: '无权删除' }, '无权删除'],
  [403, { Message: '错误：项目内不存在该用户。' }, undefined],
  [404, undefined, '请求错误'],
  [500, undefined, '服务器错误'],
  [500, { Message: '数据库忙' }, '数据库忙'],
  [0, undefined, '请检查网络设置!']
])('%i %o rejects and says %s', async (status, body, message) => {
  answer = { status, body }
  const failed = request({ url: '/api/SysSetting', timeout: status ? undefined : 50 })
  await expect(failed).rejects.toThrow(ApiError)
  await expect(failed).rejects.toMatchObject({ status: status || undefined, message: body?.Message ?? message })
  expect(dialogState.message?.text).toBe(message)
})

const add = () => AddProjectOther({}, { id: 'P', associateFlag: false })
const edit = () => editInspectionPoint({ ProjectInfo_ID: 'P', ProjectInspectionPoint: { ID: 'I' } })
const remove = () => deleteSideStation({ projectID: 'P', id: 'S' })
const list = () => getSideStationList({ projectID: 'P' })
const portal = { status: 200, text: '<html><form>上网认证</form></html>' }
const half = { status: 200, text: '{"ID":"R","Na' }
const moved = { status: 303, location: '/api/Pro/P/ProjectOther/R' }

test.each([
  ['a login page of the Wi-Fi is no new record', add, portal],
  ['nor an edited one', edit, portal],
  ['nor a deletion', remove, portal],
  ['nor a list', list, portal],
  ['half an answer is none', add, half],
  ['nor is it one to an edit', edit, half],
  ['an add without an answer may be lost', add, { status: 200, text: '' }],
  ['and without a record', add, { status: 200, text: '[]' }],
  ['nothing is no list', list, { status: 200, text: '' }],
  ['a redirect saves nothing', edit, moved]
])('%s', async (_, call, given) => {
  answer = given
  await expect(call()).rejects.toThrow('请检查网络设置!')
  expect(dialogState.message?.text).toBe('请检查网络设置!')
})

test.each([
  ['an empty list may answer nothing', list, { status: 204 }, []],
  ['or null', list, { status: 200, body: null }, []],
  ['an edit may answer nothing', edit, { status: 204 }, undefined],
  ['so may some new records', () => addOrzSupplier({ Organization_ID: 'O' }), { status: 200, text: '' }, undefined],
  ['so may a deletion', remove, { status: 200, text: '' }, undefined],
  ['or say a word', remove, { status: 200, text: '删除成功' }, '删除成功']
])('%s', async (_, call, given, told) => {
  answer = given
  expect(await call()).toEqual(told)
})

test('saving ends in time where the phone waits for ever', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  await expect(request({ url: '/api/Pro/P/ProjectOther', method: 'POST', timeout: 50 })).rejects.toThrow('请检查网络设置!')
  vi.unstubAllGlobals()
})

test('a redirect that the phone has followed saves nothing', async () => {
  const respondFrom = (path: string) =>
    vi.stubGlobal('fetch', async () => Object.defineProperty(new Response('{"ID":"I"}'), 'url', { value: address + path }))
  respondFrom('/api/pro/P/ProjectInspectionPoint/I?x=1')
  expect(await edit()).toEqual({ ID: 'I' })
  respondFrom('/login')
  await expect(edit()).rejects.toThrow('请检查网络设置!')
  vi.unstubAllGlobals()
})

test('an unreachable server is told like a missing network', async () => {
  const reachable = address
  address = 'http://127.0.0.1:1'
  await expect(request({ url: '/api/SysSetting' })).rejects.toThrow('请检查网络设置!')
  address = reachable
})

test('a session that has ended is no matter of a message', async () => {
  answer = { status: 401, body: { Message: '登录已过期' } }
  await expect(request({ url: '/api/SysSetting' })).rejects.toMatchObject({ status: 401 })
  expect(expired).toHaveBeenCalledExactlyOnceWith('登录已过期')
  expect(dialogState.message?.text).not.toBe('登录已过期')
})

test('an upload answers its record, and a refused one says why', async () => {
  const record = { FileID: 'F', FileName: '图.jpg', Suffix: '.jpg' }
  answer = { status: 200, body: JSON.stringify(record) }
  const photo = new Blob(['photo'], { type: 'image/jpeg' })
  expect(await uploadFile(photo, { name: '图.jpg', query: { filename: 'water.jpg' } })).toEqual(record)
  expect(came).toMatchObject({ verb: 'POST', path: '/api/File', query: { filename: 'water.jpg' } })
  expect(came.body).toMatch(/name="file"; filename="图.jpg"[\s\S]*photo/)

  answer = { status: 500, body: { Message: '磁盘已满' } }
  await expect(uploadFile(photo)).rejects.toThrow('磁盘已满')
  expect(dialogState.message?.text).toBe('磁盘已满')
})
