/** Removes what is no longer needed: old sessions, the responses to old writes, uploads that no record contains, and scaled copies of pictures. */
import { readdir, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { setImmediate } from 'node:timers/promises'
import { timeText } from './clock'
import { db } from './database'
import { filesFolder } from './dataFile'
import { storedFiles } from './files'
import { removeOldWrites } from './idempotency'
import { idsIn } from './rows'
import { removeOldSessions } from './sessions'

const DAY = 86_400_000
/** Uploads and copies stay for this time. A form may be saved long after its files were uploaded. */
const UNUSED_TIME = 30 * DAY

/** Searches the records in small steps, so that other requests don't wait. */
async function removeUnusedUploads(): Promise<void> {
  const limit = timeText(Date.now() - UNUSED_TIME)
  const unused = new Set(storedFiles.all().flatMap(({ ID, CreatedTime }) => (CreatedTime < limit ? ID : [])))
  const read = (after: number) =>
    db.all(`select rowid as place, body from record where rowid > ? and entity <> ? order by rowid limit 200`, [after, storedFiles.entity])
  for (let rows = read(0); unused.size && rows.length; rows = read(Number(rows.at(-1)?.place))) {
    for (const { body } of rows) for (const id of idsIn(String(body))) unused.delete(id)
    await setImmediate()
  }
  for (const id of unused) {
    // Another record may have got the file since it was searched.
    if (db.get('select 1 from record where entity <> ? and instr(body, ?)', [storedFiles.entity, id])) continue
    storedFiles.remove(id)
    await rm(join(filesFolder, id), { force: true })
  }
}

/** A copy that is still needed is created again at the next request. */
async function removeOldCopies(): Promise<void> {
  for (const name of await readdir(filesFolder)) {
    if (!/^[\da-f-]{36}-/.test(name)) continue
    const file = join(filesFolder, name)
    if ((await stat(file)).mtimeMs < Date.now() - UNUSED_TIME) await rm(file, { force: true })
  }
}

export async function cleanUp(): Promise<void> {
  removeOldSessions()
  removeOldWrites()
  await removeUnusedUploads()
  await removeOldCopies()
}

/** Cleans up every day. */
export function scheduleCleanUp(): void {
  const run = () => cleanUp().catch(console.error)
  setTimeout(run, 60_000).unref()
  setInterval(run, DAY).unref()
}
