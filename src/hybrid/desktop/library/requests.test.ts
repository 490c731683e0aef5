// @vitest-environment node
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { dialogState } from '@/runtime/dialogs'
import { editConflict, setSession } from '@/utils/request'
import { where } from '@/utils/where'
import { receive } from './received'
import { Alajax } from './requests'

/**
 * Has to pass `isGuid`, by which `idIn` finds the record in a URL. Otherwise a deletion would name
 * no revision.
 */
const ID = '1b4e28ba-2fa1-41d2-883f-0016d3cca427'

/** The revision of the record in /list. */
let revision = 'r1'
/** Returns the request as text, except for /empty and /list, rejects requests to /no, and knows the name of one user. */
const server = createServer(async (req, res) => {
  const url = req.url?.replace(/\?ClientKey=.*/, '')
  // Read from the full URL, as the line above may have cut the query. A request without a revision
  // counts as up to date.
  const [, seen = revision] = /BaseRevision=(\w+)/.exec(req.url ?? '') ?? []
  if (seen !== revision) return res.writeHead(409).end(JSON.stringify({ Message: editConflict }))
  if (url === '/Systems/Home/GetNameint?iUserID=7') return res.end('王建国')
  if (url === '/empty') return res.end()
  if (url === '/list') return res.end(JSON.stringify([{ ID, Revision: revision }]))
  const said = { came: `${req.method} ${url}`, type: req.headers['content-type'], body: await text(req) }
  res.writeHead(url === '/no' ? 400 : 200).end(JSON.stringify(url === '/no' ? { Message: '不能保存' } : said))
})
beforeAll(async () => {
  // Port 0 lets the system pick a free one, which is only known once the server listens.
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  setSession({ baseUrl: () => address, token: () => 'secret', onExpired: () => false })
})
afterAll(() => {
  // `close` only stops new connections, so those still open are ended first.
  server.closeAllConnections()
  server.close()
})
beforeEach(() => {
  // The state is shared by the tests, and the last one expects that no message has been shown yet.
  dialogState.message = undefined
})

test('writes send their data as a form, and reads send it in the query', async () => {
  // `null` is sent as an empty field, while `undefined` is left out.
  const fields = { Name: 'a&b=c', RelationComponent: '[]', Remark: null, Missing: undefined }
  const sent = {
    type: expect.stringContaining('application/x-www-form-urlencoded'),
    body: 'Name=a%26b%3Dc&RelationComponent=%5B%5D&Remark='
  }
  expect(await Alajax.put('/one', fields)).toMatchObject({ came: 'PUT /one', ...sent })
  expect(await Alajax.post('/one', fields)).toMatchObject({ came: 'POST /one', ...sent })
  const End = new Date(2024, 2, 6, 10)
  // A list is sent as JSON, but a `Where` as its plain text. The month 2 above is March, and the
  // time is sent as local time without a zone.
  const { body } = await Alajax.put<{ body: string }>('/one', { Files: [{ ID: '1' }], End, where: where`Sort=${1}` })
  expect(Object.fromEntries(new URLSearchParams(body))).toEqual({ Files: '[{"ID":"1"}]', End: '2024-03-06T10:00:00', where: 'Sort=1' })
  const came = 'GET /one?word=a%26b&End=2024-03-06T10%3A00%3A00&where=Sort%3D1'
  expect(await Alajax.get('/one', { word: 'a&b', End, where: where`Sort=${1}` })).toMatchObject({ came, body: '' })
  expect(await Alajax.delete('/one')).toMatchObject({ came: 'DELETE /one', body: '' })
  expect(await Alajax.GetName2('7')).toBe('王建国')
  // An empty response resolves to `undefined` instead of failing as unreadable JSON.
  expect([await Alajax.post('/empty', {}), await Alajax.YqscUrl('/empty', new FormData())]).toEqual([undefined, undefined])
})

test('a record that a colleague has changed is only deleted once the page has received it again', async () => {
  const remove = () => Alajax.delete(`/list/${ID}`)
  await Alajax.get('/list')
  // Stands for the colleague's change: the page still holds r1.
  revision = 'r2'
  await expect(remove()).rejects.toThrow()
  // The second try shows that a rejected deletion doesn't drop the stored revision, which would
  // let the next one through.
  await expect(remove()).rejects.toThrow()
  expect(dialogState.message?.text).toBe('该数据刚被他人修改，请刷新页面后重试')
  await Alajax.get('/list')
  await remove()

  // The user's own change is no conflict, even if its response has no revision.
  await Alajax.get('/list')
  revision = 'r3'
  // Drops the stored r2, so that the deletion names no revision. With r2 it would be rejected, as
  // the server is at r3.
  receive(undefined, ID)
  await remove()
})

test('a rejected request shows a toast, unless the caller handles the error', async () => {
  await expect(Alajax.put('/no', {}, { quiet: true })).rejects.toThrow('不能保存')
  await expect(Alajax.GetAsync('/no')).rejects.toThrow('不能保存')
  // Has to come before the upload, which does show its message.
  expect(dialogState.message).toBeUndefined()
  await expect(Alajax.YqscUrl('/no', new FormData())).rejects.toThrow('不能保存')
  expect(dialogState.message?.text).toBe('不能保存')
})
