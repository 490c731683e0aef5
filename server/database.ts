/** The file behind the records. One process at a time: the records live in its memory. */
import { mkdirSync, rmSync } from 'node:fs'
import { dirname } from 'node:path'
import sqlite from 'node-sqlite3-wasm'

export const dataFile = process.env.DB_FILE ?? 'data/site.db'

function open(): sqlite.Database {
  mkdirSync(dirname(dataFile), { recursive: true })
  // A process that was killed while writing leaves this folder, and the database would stay locked for ever.
  rmSync(`${dataFile}.lock`, { recursive: true, force: true })
  const opened = new sqlite.Database(dataFile)
  opened.exec(`pragma synchronous = normal;
    create table if not exists record (
      entity text not null, id text not null, scope text not null, body text not null, unique (entity, id));
    create index if not exists record_id on record (id)`)
  return opened
}

// The development server loads this module anew after a change.
const memory = globalThis as { siteDatabase?: sqlite.Database }
memory.siteDatabase?.close()
export const db = open()
memory.siteDatabase = db
