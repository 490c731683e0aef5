/*
 * Checks that records survive a full disk, a stop and a crash, and that the server reports a data
 * file or port it can't use. The first test calls a server inside the test process, where
 * functions of `node:fs` can be replaced. The others start `server/main.ts` as a process of its
 * own, to send it signals or read its output. They share a temporary folder, and several need the
 * data files that earlier tests leave there, so they must run together and in this order.
 */
import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import fs, { copyFileSync, mkdtempSync, readFileSync, rmSync, type StatsFs, symlinkSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import { syncBuiltinESMExports } from 'node:module'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { setTimeout } from 'node:timers/promises'
import sqlite from 'node-sqlite3-wasm'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { urlOf } from '../tests/site'
import { type Caller, startServer } from './testing'

const folder = mkdtempSync(join(tmpdir(), 'start-'))
/**
 * Occupies a port until the end, for the last case of the last test.
 */
const busy = createServer()
let server: Awaited<ReturnType<typeof startServer>>
let site: Caller
beforeAll(async () => {
  server = await startServer()
  site = await server.logIn('site')
  await new Promise<void>(done => busy.listen(0, '127.0.0.1', done))
})
afterAll(() => {
  busy.close()
  rmSync(folder, { recursive: true })
})

test('after a write fails because the disk is full, the server returns only stored data', async () => {
  const { db } = await import('./database')
  const calendar = '/api/Calendar'
  const add = (Title: string) => site.call<{ ID: string }>('POST', calendar, { Title })
  const titles = async () => (await site.get<{ Title: string }[]>(calendar)).map(({ Title }) => Title)
  const { data: kept } = await add('例会')

  // Makes writes fail as on a full disk. Because the database may report this only as an I/O
  // error, the server also looks at the free space, which is 0 * 4096 bytes here.
  const write = vi.spyOn(fs, 'writeSync').mockImplementation(() => {
    throw Object.assign(new Error('ENOSPC: no space left on device, write'), { code: 'ENOSPC' })
  })
  const space = vi.spyOn(fs, 'statfsSync').mockReturnValue({ bavail: 0, bsize: 4096 } as StatsFs)
  // Named imports from `node:fs` keep the old functions until this call. It is needed again after
  // the mocks are removed.
  syncBuiltinESMExports()
  const full = { status: 507, data: { Message: '服务器磁盘空间不足，数据未保存' } }
  expect(await add('月会')).toEqual(full)
  expect(await site.call('PUT', `${calendar}/${kept.ID}`, { Title: '月会' })).toEqual(full)
  // A login is refused in the same way as the changes to the calendar.
  expect(await server.call('', 'POST', '/api/Home/Login?name=boss&password=demo123')).toEqual(full)
  // Neither the new entry nor the new title may be visible, although both were sent.
  expect(await titles()).toEqual(['例会'])

  write.mockRestore()
  space.mockRestore()
  syncBuiltinESMExports()
  await site.call('PUT', `${calendar}/${kept.ID}`, { Title: '周例会' })
  // A failed write must not leave a transaction open, or later writes would become part of it.
  expect(db.inTransaction).toBe(false)
  // Reads the database itself, because a response doesn't prove that the row was stored.
  expect(JSON.parse(String(db.get('select body from record where id = ?', [kept.ID])?.body))).toMatchObject({ Title: '周例会' })
})

/** Starts the server in its own process, and logs a user in. Its output is collected in `said`. */
async function startProcess(settings: NodeJS.ProcessEnv, ...flags: string[]) {
  // With port 0 the system picks a free one, and the address is read from the output. `settings`
  // come last, so a test can replace these defaults.
  const started = spawn(process.execPath, ['--import', 'tsx', ...flags, 'server/main.ts'], {
    env: { ...process.env, PORT: '0', DIST: folder, ...settings },
    stdio: ['ignore', 'pipe', 'pipe']
  })
  const said: string[] = []
  started.stderr.on('data', text => said.push(String(text)))
  const address = await urlOf(started.stdout)
  const logIn = await fetch(`${address}/api/Home/Login?name=site&password=demo123`, { method: 'POST' })
  const { Token } = (await logIn.json()) as { Token: string }
  const call = (path: string, asked: RequestInit & { duplex?: 'half' } = {}) =>
    fetch(address + path, { ...asked, headers: { Authorization: `Bearer ${Token}`, ...asked.headers } })
  return { started, said, call }
}
const json = { 'Content-Type': 'application/json' }

test.each(['SIGINT', 'SIGTERM'] as const)('after %s, the data file alone contains all records', async signal => {
  const [file, copy] = [join(folder, `${signal}.db`), join(folder, `${signal}-copy.db`)]
  const { started, call } = await startProcess({ DB_FILE: file })
  const saved = await call('/api/Calendar', { method: 'POST', headers: json, body: JSON.stringify({ Title: '周例会' }) })
  const { ID } = (await saved.json()) as { ID: string }

  started.kill(signal)
  await once(started, 'exit')
  // Copies the data file without any log beside it. A record that was still only in the log would
  // be missing from the copy.
  copyFileSync(file, copy)
  const copied = new sqlite.Database(copy)
  // This must come before the first read: with exclusive locking, SQLite needs no shared memory to
  // open a file in WAL mode.
  copied.exec('pragma locking_mode = exclusive')
  expect(copied.get('select body from record where id = ?', [ID])).toMatchObject({ body: expect.stringContaining('周例会') })
  copied.close()
})

test('the server tells at its start that a part of the data file is damaged', async () => {
  const file = join(folder, 'SIGTERM-copy.db')
  const content = readFileSync(file)
  // The page with the last record, which no table needs for the login.
  const page = Math.floor(content.lastIndexOf('周例会') / 4096)
  // Overwrites the start of the page, where SQLite keeps the page's header. If the text is at byte
  // 50,000, the page is 12 and bytes 49,152 to 49,251 are replaced.
  content.fill(7, page * 4096, page * 4096 + 100)
  writeFileSync(file, content)
  const { started, said } = await startProcess({ DB_FILE: file })
  started.kill()
  expect(said.join()).toContain('已部分损坏')
})

test('after a crash, the server has all records', async () => {
  const settings = { DB_FILE: join(folder, 'SIGINT.db') }
  const { started, call } = await startProcess(settings)
  await call('/api/Calendar', { method: 'POST', headers: json, body: JSON.stringify({ Title: '月会' }) })
  // A process can't handle SIGKILL, so nothing is tidied up before it ends.
  started.kill('SIGKILL')
  await once(started, 'exit')

  const next = await startProcess(settings)
  expect(await (await next.call('/api/Calendar')).text()).toContain('月会')
  // Killed again on purpose: the last test needs the log that a crash leaves beside this file.
  next.started.kill('SIGKILL')
  await once(next.started, 'exit')
})

test('models of older demo data open after an update', async () => {
  const file = join(folder, 'SIGINT-copy.db')
  const old = new sqlite.Database(file)
  // Turns the copy back into older data: the lower version number, and the former value in the
  // model's record. The quotes are part of the search, so only whole JSON strings are replaced.
  old.exec(`pragma locking_mode = exclusive; pragma user_version = 1;
    update record set body = replace(body, '"1#综合楼 全专业"', '"DemoOfficeTower01"') where entity = 'ProjectModel'`)
  const model = old.get(`select id, scope from record where body like '%"DemoOfficeTower01"%'`)
  old.close()

  const { started, said, call } = await startProcess({ DB_FILE: file })
  const elements = await (await call(`/api/Pro/${model?.scope}/ProjectModel/AllTree?modelID=${model?.id}`)).json()
  started.kill()
  // Nothing may be logged as an error while the old data is opened.
  expect(said).toEqual([])
  expect(elements).not.toEqual([])
})

/** Makes the time limits of HTTP servers a thousand times shorter. */
const hurry = `import http from 'node:http'
  import { syncBuiltinESMExports } from 'node:module'
  const { createServer } = http
  http.createServer = ({ requestTimeout = 300_000, ...options }, listener) =>
    createServer({ ...options, requestTimeout: requestTimeout / 1000, headersTimeout: 60, connectionsCheckingInterval: 20 }, listener)
  syncBuiltinESMExports()`

test('an upload that takes longer than five minutes arrives', async () => {
  // The second import runs before the server's code, so the server is created with the short
  // limits. Node's default of 300,000 ms becomes 300 ms, while the body below takes at least 900
  // ms, which corresponds to 15 minutes.
  const { started, call } = await startProcess(
    { DB_FILE: join(folder, 'slow.db') },
    '--import',
    `data:text/javascript,${encodeURIComponent(hurry)}`
  )
  async function* body() {
    yield '--x\r\nContent-Disposition: form-data; name="file"; filename="video.mp4"\r\n\r\n'
    for (const part of ['one', 'two', 'three']) {
      await setTimeout(300)
      yield part
    }
    yield '\r\n--x--\r\n'
  }
  const headers = { 'Content-Type': 'multipart/form-data; boundary=x' }
  // The body is a stream, so it is sent piece by piece. `fetch` in Node requires `duplex` for
  // this.
  const stored = await call('/api/File', {
    method: 'POST',
    headers,
    body: Readable.toWeb(Readable.from(body())) as BodyInit,
    duplex: 'half'
  })
  // The three parts have 3 + 3 + 5 = 11 bytes.
  expect(await stored.json()).toMatchObject({ Length: 11 })
  started.kill()
})

// The settings are functions because they must run within the test: the port is known only after
// `beforeAll`, and the copied files exist only after the earlier tests.
test.each<[string, () => NodeJS.ProcessEnv, string]>([
  [
    'its data file belongs to another server, which has opened it by another path',
    () => {
      // The server from `beforeAll` has this file open. The link gives it a second path, so
      // comparing paths wouldn't reveal the conflict.
      symlinkSync(process.env.DB_FILE ?? '', join(folder, 'link.db'))
      return { DB_FILE: join(folder, 'link.db') }
    },
    '正由另一个服务器使用'
  ],
  [
    'its data file is damaged',
    () => {
      writeFileSync(join(folder, 'bad.db'), 'not a database, but long enough to be read as one'.repeat(20))
      return { DB_FILE: join(folder, 'bad.db') }
    },
    '已损坏'
  ],
  [
    'its data file was replaced by a backup after a crash, but not the log beside it',
    () => {
      // The log left by the crash belongs to the previous content of this file and doesn't fit the
      // copy.
      copyFileSync(join(folder, 'SIGINT-copy.db'), join(folder, 'SIGINT.db'))
      return { DB_FILE: join(folder, 'SIGINT.db') }
    },
    '已被替换'
  ],
  ["it can't write its data file", () => ({ DB_FILE: folder }), '不可写'],
  ['its port is in use', () => ({ DB_FILE: join(folder, 'new.db'), PORT: String((busy.address() as AddressInfo).port) }), '已被占用']
])('the server logs a single sentence and exits if %s', (_, settings, reason) => {
  const { status, stderr } = spawnSync(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    env: { ...process.env, PORT: '0', DIST: folder, ...settings() },
    encoding: 'utf8'
  })
  expect(status).toBe(1)
  // The pattern covers the whole output, and a dot doesn't match a line break, so a stack trace or
  // a second message fails.
  expect(stderr).toMatch(new RegExp(`^服务器未能启动：.*${reason}.*\\n$`))
})
