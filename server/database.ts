/** The database file. Only one process may use it, since the server keeps all records in memory. */
import { mkdirSync, rmSync } from 'node:fs'
import sqlite from 'node-sqlite3-wasm'
import { claim } from './claim'
import { dataFile, filesFolder } from './dataFile'
import { beginLog, checkLog, limitLog } from './writeAheadLog'

/** Increase it when records of an older version can no longer be read as they are. */
const VERSION = 2

/** Statements that convert the records of a version for the next one. */
const upgrades: Record<number, string> = {
  // The model package of the demo projects was renamed.
  1: `update record set body = replace(body, '"DemoOfficeTower01"', '"1#综合楼 全专业"') where entity = 'ProjectModel'`
}

/** Stores the version in a new file, and upgrades an existing one. Logs a warning if that isn't possible. */
function checkVersion(opened: sqlite.Database): void {
  let { user_version: found } = opened.get('pragma user_version') as { user_version: number }
  for (let upgrade = upgrades[found]; upgrade; upgrade = upgrades[found]) {
    found += 1
    opened.exec(`begin; ${upgrade}; pragma user_version = ${found}; commit`)
  }
  if (found === VERSION) return
  if (opened.get('select 1 from record limit 1'))
    console.warn(`数据文件 ${dataFile} 来自其他版本，部分内容可能无法正确显示。删除该文件可重新开始，但其中的记录将全部丢失。`)
  else opened.exec(`pragma user_version = ${VERSION}`)
}

function open(file: string): sqlite.Database {
  // A killed process leaves this folder behind, which would lock the database forever.
  rmSync(`${file}.lock`, { recursive: true, force: true })
  checkLog(file)
  const opened = new sqlite.Database(file)
  // Write-ahead logging makes writes some 80 times faster. Here it needs exclusive access.
  opened.exec(`pragma locking_mode = exclusive;
    pragma journal_mode = wal;
    pragma synchronous = normal;
    create table if not exists record (
      entity text not null, id text not null, scope text not null, body text not null, unique (entity, id));
    create index if not exists record_id on record (id);
    create index if not exists record_entity on record (entity)`)
  beginLog(opened)
  checkVersion(opened)
  const { quick_check: found } = opened.get('pragma quick_check(1)') as { quick_check: string }
  if (found !== 'ok') console.warn(`数据文件 ${dataFile} 已部分损坏，有些列表可能无法打开。请停止服务器并恢复备份。（${found}）`)
  return opened
}

// The development server reloads this module after a change.
const memory = globalThis as { siteDatabase?: sqlite.Database }
memory.siteDatabase?.close()
mkdirSync(filesFolder, { recursive: true })
const file = await claim(dataFile)
export const db = open(file)

export function commit(): void {
  db.exec('commit')
  limitLog(db, file)
}

// Closing the database merges the write-ahead log into the file. A copy of the file would otherwise lack the latest records.
if (!memory.siteDatabase) {
  process.once('exit', () => memory.siteDatabase?.close())
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.once(signal, () => process.exit())
}
memory.siteDatabase = db
