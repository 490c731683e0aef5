/**
 * The write-ahead log of the database file. After a crash, the database would apply it to any file with this name, also to a backup that has
 * replaced the original. So each log starts with a number: the one that follows the number in its file.
 */
import { randomInt } from 'node:crypto'
import { closeSync, openSync, readSync, statSync } from 'node:fs'
import type { Database } from 'node-sqlite3-wasm'
import { dataFile } from './dataFile'

/** In bytes. A larger log is merged into the file. */
const LIMIT = 4_000_000

/** The position of the `application_id` on the first page of the file; in the log, those of its first page number and first page. */
const [ID, PAGE_NUMBER, PAGE] = [68, 32, 56]

const logOf = (file: string): string => `${file}-wal`
const sizeOf = (file: string): number => statSync(file, { throwIfNoEntry: false })?.size ?? 0

/** Returns the number at a position in a file, or 0 if the file ends before. */
function numberAt(file: string, position: number): number {
  const opened = openSync(file, 'r')
  const number = Buffer.alloc(4)
  readSync(opened, number, 0, 4, position)
  closeSync(opened)
  return number.readInt32BE()
}

/** Throws if the log of a killed server belongs to another file than the present one. */
export function checkLog(file: string): void {
  const log = logOf(file)
  if (!sizeOf(log) || !sizeOf(file)) return
  const number = numberAt(log, PAGE_NUMBER) === 1 ? numberAt(log, PAGE + ID) : 0
  // An interrupted merge may have stored the log's own number in the file.
  if (!number || [number - 1, number].includes(numberAt(file, ID))) return
  throw new Error(`数据文件 ${dataFile} 已被替换，而 ${dataFile}-wal 属于原来的文件。若已恢复备份，请删除 ${dataFile}-wal 后重新启动`)
}

/** Merges the log into the file, and begins a new one. Without the space for that, the old log goes on: it contains all records. */
function renewLog(db: Database): void {
  try {
    const { application_id: number } = db.get('pragma application_id') as { application_id: number }
    db.exec(`pragma wal_checkpoint(truncate); pragma application_id = ${(number || randomInt(1e9)) + 1}`)
  } catch (error) {
    console.error(error)
  }
}

/** Begins the log of a file that was just opened. The file gets a new number, too, which none of its backups has. */
export function beginLog(db: Database): void {
  db.exec('pragma wal_autocheckpoint = 0')
  renewLog(db)
  renewLog(db)
}

/** Merges the log into the file if it has become large. */
export function limitLog(db: Database, file: string): void {
  if (sizeOf(logOf(file)) > LIMIT) renewLog(db)
}
