/** The file behind the records. One process at a time: the records live in its memory. */
import { mkdirSync, rmSync } from 'node:fs'
import { dirname, resolve } from 'node:path'
import sqlite from 'node-sqlite3-wasm'
import { claim } from './claim'

export const dataFile = process.env.DB_FILE ?? 'data/site.db'

/** Increase it when records of an older version can no longer be read as they are. */
const VERSION = 1

/** Marks a new file with the version; tells when an old one was written by another. */
function checkVersion(opened: sqlite.Database): void {
  const { user_version: found } = opened.get('pragma user_version') as { user_version: number }
  if (found === VERSION) return
  if (opened.get('select 1 from record limit 1'))
    console.warn(`数据文件 ${dataFile} 来自其他版本，部分内容可能无法正确显示。删除该文件可重新开始。`)
  else opened.exec(`pragma user_version = ${VERSION}`)
}

function open(): sqlite.Database {
  // A process that was killed leaves this folder, and the database would stay locked for ever.
  rmSync(`${dataFile}.lock`, { recursive: true, force: true })
  const opened = new sqlite.Database(dataFile)
  // Only a database that nobody shares can keep a log of what was written, which makes each write some 80 times as fast.
  opened.exec(`pragma locking_mode = exclusive;
    pragma journal_mode = wal;
    pragma synchronous = normal;
    create table if not exists record (
      entity text not null, id text not null, scope text not null, body text not null, unique (entity, id));
    create index if not exists record_id on record (id)`)
  checkVersion(opened)
  return opened
}

// The development server loads this module anew after a change.
const memory = globalThis as { siteDatabase?: sqlite.Database }
memory.siteDatabase?.close()
mkdirSync(dirname(dataFile), { recursive: true })
await claim(resolve(dataFile))
export const db = open()

// The latest records are in the log until the database is closed: without this a copy of the data file would lack them.
if (!memory.siteDatabase) {
  process.once('exit', () => memory.siteDatabase?.close())
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.once(signal, () => process.exit())
}
memory.siteDatabase = db
