import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { copyFileSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sqlite from 'node-sqlite3-wasm'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from './testing'

const folder = mkdtempSync(join(tmpdir(), 'start-'))
const busy = createServer()
let site: Caller
beforeAll(async () => {
  site = await (await startServer()).logIn('site')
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

  const { page_count: pages } = db.get('pragma page_count') as { page_count: number }
  db.exec(`pragma max_page_count = ${pages}`)
  const long = 'x'.repeat(1_000_000)
  const full = { status: 507, data: { Message: '服务器磁盘空间不足，数据未保存' } }
  expect(await add(long)).toEqual(full)
  expect(await site.call('PUT', `${calendar}/${kept.ID}`, { Title: long })).toEqual(full)
  expect(await titles()).toEqual(['例会'])

  db.exec('pragma max_page_count = 1000000')
  await site.call('PUT', `${calendar}/${kept.ID}`, { Title: '周例会' })
  expect(db.inTransaction).toBe(false)
  expect(JSON.parse(String(db.get('select body from record where id = ?', [kept.ID])?.body))).toMatchObject({ Title: '周例会' })
})

test.each(['SIGINT', 'SIGTERM'] as const)('after %s, the data file alone contains all records', async signal => {
  const [file, copy] = [join(folder, `${signal}.db`), join(folder, `${signal}-copy.db`)]
  const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    env: { ...process.env, PORT: '0', DIST: folder, DB_FILE: file },
    stdio: ['ignore', 'pipe', 'inherit']
  })
  const [said] = await once(server.stdout, 'data')
  const [address = ''] = /http:\S+/.exec(String(said)) ?? []
  const logIn = await fetch(`${address}/api/Home/Login?name=site&password=demo123`, { method: 'POST' })
  const { Token } = (await logIn.json()) as { Token: string }
  const headers = { Authorization: `Bearer ${Token}`, 'Content-Type': 'application/json' }
  const saved = await fetch(`${address}/api/Calendar`, { method: 'POST', headers, body: JSON.stringify({ Title: '周例会' }) })
  const { ID } = (await saved.json()) as { ID: string }

  server.kill(signal)
  await once(server, 'exit')
  copyFileSync(file, copy)
  const copied = new sqlite.Database(copy)
  copied.exec('pragma locking_mode = exclusive')
  expect(copied.get('select body from record where id = ?', [ID])).toMatchObject({ body: expect.stringContaining('周例会') })
  copied.close()
})

test.each<[string, () => NodeJS.ProcessEnv, string]>([
  ['its data file belongs to another server', () => ({ DB_FILE: process.env.DB_FILE }), '正由另一个服务器使用'],
  [
    'its data file is damaged',
    () => {
      writeFileSync(join(folder, 'bad.db'), 'not a database, but long enough to be read as one'.repeat(20))
      return { DB_FILE: join(folder, 'bad.db') }
    },
    '已损坏'
  ],
  ["it can't write its data file", () => ({ DB_FILE: folder }), '不可写'],
  ['its port is in use', () => ({ DB_FILE: join(folder, 'new.db'), PORT: String((busy.address() as AddressInfo).port) }), '已被占用']
])('the server logs a single sentence and exits if %s', (_, settings, reason) => {
  const { status, stderr } = spawnSync(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    env: { ...process.env, PORT: '0', DIST: folder, ...settings() },
    encoding: 'utf8'
  })
  expect(status).toBe(1)
  expect(stderr).toMatch(new RegExp(`^服务器未能启动：.*${reason}.*\\n$`))
})
