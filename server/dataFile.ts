/** Where the records and files of the local server are stored. */
import { statfsSync } from 'node:fs'
import { dirname, join } from 'node:path'

export const dataFile = process.env.DB_FILE ?? 'data/site.db'
export const filesFolder = join(dirname(dataFile), 'files')

/** With less free space, the largest requests may fail. */
const SCARCE = 20_000_000

/** Whether a write has failed because the disk is full. The database reports this like any other failed write. */
export function isDiskFull({ message }: Error): boolean {
  if (!/disk I\/O error/.test(message)) return /disk is full|ENOSPC/.test(message)
  const { bavail, bsize } = statfsSync(filesFolder)
  return bavail * bsize < SCARCE
}
